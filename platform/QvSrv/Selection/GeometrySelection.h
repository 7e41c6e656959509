// The bases of the selections of model objects and their geometry, whichever module they come from.
#pragma once

#include "VOData/Selection.h"
#include "pkge232/Curves3d.h"

class QVxMeasureableSelection : public VOxSelection
{
    DECLARE_SELECTION(VOxSelection)

protected:
    using VOxSelection::VOxSelection;
};

class QVxObjectSelection : public QVxMeasureableSelection
{
    DECLARE_SELECTION(QVxMeasureableSelection)

public:
    virtual TQuRef<TQuIDed> GetSelectionObject() const { return {}; } // empty for a piece of geometry

    const JAxHierPath* GetHierPath(const std::type_info& type, bool allowDerived = true) override
    {
        if (type == typeid(QExAbsPath))
            if (const QExAbsPath* path = FindBrowserPath(GetSelectionObject()))
                return path;
        return QVxMeasureableSelection::GetHierPath(type, allowDerived);
    }

protected:
    using QVxMeasureableSelection::QVxMeasureableSelection;
};

class QVxGeometrySelection : public QVxObjectSelection
{
    DECLARE_SELECTION(QVxObjectSelection)

public:
    // The point, curve, plane or other surface that is selected, in the coordinates of its component. Null when it has
    // no such form.
    virtual std::unique_ptr<PkGeEntity3d> AllocPkGeRep() const { return nullptr; }

protected:
    using QVxObjectSelection::QVxObjectSelection;
};
