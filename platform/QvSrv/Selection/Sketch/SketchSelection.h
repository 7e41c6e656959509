// The bases of the selections of what plane sketches hold.
#pragma once

#include "QvSrv/Selection/Sketch/SketchSelectionBase.h"
#include "QvVoObjects/Sketch/SketchNode.h"
#include "ky/Sketch/IGeometry2.h"

class WUxSketchSelection : public QVxSketchSelectionBase
{
    DECLARE_SELECTION(QVxSketchSelectionBase)

public:
    const TQuRef<KYxPlanarSketch>& GetSketch() const { return m_sketch; }
    virtual TQuRef<KYxPlanarSketch> GetOwningSketch() const; // that holds what is selected; empty when that is gone
    KYxSketchOccPath GetSketchOccPath() const;               // the instances on the path
    // Whether any sketch on the path is being edited.
    bool IsOnActiveSketch() const;
    bool CanDelete() const override;             // while the sketch that holds it is edited
    TQuRef<WUxSketchNode> GetSketchNode() const; // that shows the sketch at the end of the path; empty when it is gone

protected:
    // The path ends with the node of the sketch, and the point is in its coordinates.
    WUxSketchSelection(const TQuRef<KYxPlanarSketch>& sketch, const VOxScenePath& path, const PkGePoint3d& point)
        : QVxSketchSelectionBase(path, point), m_sketch(sketch)
    {
    }

private:
    TQuRef<KYxPlanarSketch> m_sketch;
};

// Points and curves.
class WUxSketchGeomSelection : public WUxSketchSelection
{
    DECLARE_SELECTION(WUxSketchSelection)

public:
    const KYxSketchOccGeom& GetSketchGeomOccGeom() const { return m_geometry; }
    const TQuRef<KYxGeometry2>& GetGeometry() const { return m_geometry.GetGeometry(); }

    TQuRef<KYxNode> GetNode() const override { return GetGeometry(); }
    TQuRef<KYxPlanarSketch> GetOwningSketch() const override;
    std::unique_ptr<PkGeEntity3d> AllocPkGeRep() const override;

protected:
    WUxSketchGeomSelection(const TQuRef<KYxPlanarSketch>& sketch, const KYxSketchOccGeom& geometry,
                           const VOxScenePath& path, const PkGePoint3d& point)
        : WUxSketchSelection(sketch, path, point), m_geometry(geometry)
    {
    }

    TQuRef<KYxCurve2> GetGeometryAsCurve() const { return TQuRefCast<KYxCurve2>(GetGeometry()); }

private:
    KYxSketchOccGeom m_geometry;
};

// A whole sketch.
class WUxSketchObjectSelection : public WUxSketchSelection
{
    DECLARE_SELECTION(WUxSketchSelection)

public:
    WUxSketchObjectSelection(const TQuRef<KYxPlanarSketch>& sketch, const VOxScenePath& path, const PkGePoint3d& point,
                             bool isInEditOnly = false)
        : WUxSketchSelection(sketch, path, point), m_isInEditOnly(isInEditOnly)
    {
    }

    bool IsInEditOnly() const { return m_isInEditOnly; } // it can be selected only while it is edited

    TQuRef<KYxNode> GetNode() const override { return GetSketch(); }
    bool CanDelete() const override; // unless it is being edited

protected:
    bool IsWholeStep() const override { return true; }

private:
    bool m_isInEditOnly;
};

// What the sketch shows for a client of the document, or what belongs to several of its objects.
class WUxSketchFragmentSelection : public WUxSketchSelection
{
    DECLARE_SELECTION(WUxSketchSelection)

public:
    WUxSketchFragmentSelection(const TQuRef<KYxPlanarSketch>& sketch, const TQuRef<KYxNode>& node,
                               const VOxScenePath& path, const PkGePoint3d& point)
        : WUxSketchSelection(sketch, path, point), m_node(node)
    {
    }

    TQuRef<KYxNode> GetNode() const override { return m_node; }

private:
    TQuRef<KYxNode> m_node;
};
