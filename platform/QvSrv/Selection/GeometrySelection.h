// The bases of the selections of model objects and their geometry, whichever module they come from.
#pragma once

#include "VOData/Selection.h"
#include "Vy-Qoj/Entity.h"
#include "pkge232/Curves3d.h"

class VYxShape;
struct YUxEvent;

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
        MeasuredFace = 3,
        MeasuredLoop = 5, // of curves, or the region inside it
        MeasuredPart = 8, // that stands in a component of the assembly, and bodies
        MeasuredComponent = 9,
    };
    // More exactly, for each of these.
    enum EPointType : int
    {
        OtherPoint = 1,
        VertexPoint = 3,
        CenterPoint = 5,
    };
    enum ECurveType : int
    {
        StraightCurve = 1,
        EndlessLine = 2,
        ArcCurve = 4,
        CircleCurve = 5,
        EllipseCurve = 6, // and a piece of one
        FreeCurve = 7,
        RadiusLine = 8,
        DiameterLine = 9,
    };
    enum EFaceType : int
    {
        EndlessPlane = 1,
        PlanarFace = 2, // also the type of regions
        CylinderFace = 4,
        ConeFace = 5,
        SphereFace = 6,
        TorusFace = 7,
        OtherFace = 8,
    };
    // How it lies in space, whatever it belongs to.
    enum EGeomCode : int
    {
        VertexGeom = 0,
        StraightEdgeGeom = 1,
        PointGeom = 7,
        LineGeom = 8,
        RoundGeom = 9,
        OtherCurveGeom = 10,
        EndlessPlaneGeom = 12,
        PlaneGeom = 13,
        OtherGeom = 14,
    };
    virtual void SetTypes() {}
    int GetMainType() const { return m_mainType; }
    int GetSubType() const { return m_subType; }
    int GetRdGeomType() const { return m_geomType; }
    bool IsMeasuredPoint() const { return m_geomType == VertexGeom || m_geomType == PointGeom; }
    bool HasMeasuredDirection() const // a straight line or a plane: there are angles between two of them
    {
        return m_geomType == StraightEdgeGeom || m_geomType == LineGeom || m_geomType == EndlessPlaneGeom ||
               m_geomType == PlaneGeom;
    }

    // What is measured, in the coordinates of the scene or of the component that holds it. Where there is no such form,
    // it is the origin, or null.
    virtual PkGePoint3d MakePoint(bool /*inNode*/ = false) const { return {}; }
    virtual std::unique_ptr<PkGeLinearEnt3d> MakeLine(bool inNode = false) const; // of a straight curve
    virtual std::unique_ptr<PkGeCurve3d> MakeCurve(int /*mainType*/, bool /*inNode*/ = false) const { return nullptr; }
    virtual std::unique_ptr<PkGeSurface> MakeSurface(bool /*inNode*/ = false) const
    {
        return nullptr;
    } // without bounds
    virtual double MakeValue() const { return 0; }  // the length of curves, the area of what has one
    virtual VYxBODY MakeBody() const { return {}; } // that stands for it where only bodies are compared
    virtual VYxShape MakeShape() const; // exactly, in the scene: its point or curve, unless a class knows better

    // Whether there is something between the two that can be measured.
    virtual bool CanMeasureAgainst(const SmartPtr<VOxSelection>& other) const;
    virtual bool SelectionAllowed(const YUxEvent& event) const; // the mouse is on it

protected:
    using VOxSelection::VOxSelection;

    void SetTypes(int mainType, int subType, int geomType)
    {
        m_mainType = mainType;
        m_subType = subType;
        m_geomType = geomType;
    }

private:
    int m_mainType = NotMeasured, m_subType = 0, m_geomType = OtherGeom;
};

class QVxObjectSelection : public QVxMeasureableSelection, public IQVxCanBeInUserFolderSelection
{
    DECLARE_SELECTION(QVxMeasureableSelection)

public:
    virtual TQuRef<TQuIDed> GetSelectionObject() const { return {}; } // empty for a piece of geometry

    bool AllowInFolder() const override;
    bool IsHealthy() const override;
    TQuRef<TQuIDed> GetPatient() const override { return GetSelectionObject(); }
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

    // All as that form says.
    void SetTypes() override;
    PkGePoint3d MakePoint(bool inNode = false) const override;
    std::unique_ptr<PkGeCurve3d> MakeCurve(int mainType, bool inNode = false) const override;
    std::unique_ptr<PkGeSurface> MakeSurface(bool inNode = false) const override;
    double MakeValue() const override;
    VYxShape MakeShape() const override;

protected:
    using QVxObjectSelection::QVxObjectSelection;
    using QVxObjectSelection::SetTypes;

    // From the coordinates of the form to the scene.
    virtual PkGeMatrix3d GetGeometryXform() const { return NetXform(); }
    // The piece of a body that the form lies on. A face or loop is measured as that, within its bounds.
    virtual VYxENTITY GetMeasuredEntity() const { return {}; }

    // The form, unless it is measured beyond its ends.
    virtual std::unique_ptr<PkGeEntity3d> AllocMeasuredForm() const { return AllocPkGeRep(); }

private:
    std::unique_ptr<PkGeEntity3d> MakeForm(bool inNode) const;
};
