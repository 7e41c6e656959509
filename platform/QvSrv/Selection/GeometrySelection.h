// The bases of the selections of model objects and their geometry, whichever module they come from.
#pragma once

#include "VOData/Selection.h"
#include "Vy-Qoj/Entity.h"
#include "pkge232/Curves3d.h"

class QVxMeasureableSelection : public VOxSelection
{
    DECLARE_SELECTION(VOxSelection)

public:
    // What a measurement takes it for. SetTypes finds it out; until then it can't be measured.
    enum EMainType : int
    {
        NotMeasured = 0,
        MeasuredPoint = 1,
        MeasuredCurve = 2,
        MeasuredLoop = 5,
        MeasuredPart = 8,
        MeasuredComponent = 9,
    };
    virtual void SetTypes() {}
    int GetMainType() const { return m_mainType; }
    int GetSubType() const { return m_subType; }
    int GetRdGeomType() const { return m_geomType; } // 1, 8, 12 and 13 have a direction

    // What is measured, in the coordinates of the scene or of the picked node. Each class has one of these forms.
    virtual PkGePoint3d MakePoint(bool /*inNode*/ = false) const { return {}; }
    virtual std::unique_ptr<PkGeCurve3d> MakeCurve(int /*mainType*/, bool /*inNode*/ = false) const { return nullptr; }
    virtual double MakeValue() const { return 0; }  // a length
    virtual VYxBODY MakeBody() const { return {}; } // that stands for it where only bodies are compared

protected:
    using VOxSelection::VOxSelection;

    void SetTypes(int mainType, int subType, int geomType)
    {
        m_mainType = mainType;
        m_subType = subType;
        m_geomType = geomType;
    }

private:
    int m_mainType = NotMeasured, m_subType = 0, m_geomType = 0;
};

class QVxObjectSelection : public QVxMeasureableSelection, public IQVxCanBeInUserFolderSelection
{
    DECLARE_SELECTION(QVxMeasureableSelection)

public:
    virtual TQuRef<TQuIDed> GetSelectionObject() const { return {}; } // empty for a piece of geometry

    bool AllowInFolder() const override;
    bool IsThere() const override { return QVxMeasureableSelection::IsThere() && !GetSelectionObject().IsMissing(); }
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
