// The bases of the selections of model objects and their geometry, whichever module they come from.
#pragma once

#include "QvSrv/Selection/SelectionType.h"
#include "VOData/Selection.h"
#include "pkge232/Curves3d.h"

// Dump_Name of these selections gives two texts: a word for what is selected, and what it is called in the model.
class QVxMeasureableSelection : public VOxSelection
{
    QVX_SELECTION_TYPE(QVxSelectionType::Measureable, VOxSelection)

protected:
    using VOxSelection::VOxSelection;
};

class QVxObjectSelection : public QVxMeasureableSelection
{
    QVX_SELECTION_TYPE(QVxSelectionType::Object, QVxMeasureableSelection)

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
    QVX_SELECTION_TYPE(QVxSelectionType::Geometry, QVxObjectSelection)

public:
    // The point, curve, plane or other surface that is selected, in the coordinates of its component. Null when it has
    // no such form.
    virtual std::unique_ptr<PkGeEntity3d> AllocPkGeRep() const { return nullptr; }

protected:
    using QVxObjectSelection::QVxObjectSelection;
};
