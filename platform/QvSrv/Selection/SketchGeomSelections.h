// Selections of the points and curves of plane sketches, and of places on curves.
#pragma once

#include "QvSrv/Selection/SketchSelection.h"

// The point is held by the base as general geometry, and GetPoint casts it back at each call, so
// it gives null when the geometry isn't a point.
class WUxPointSelection : public WUxSketchGeomSelection
{
    DECLARE_SELECTION(WUxSketchGeomSelection)

public:
    // Here point is the geometry that was picked, and place is the position in space where it was
    // hit.
    WUxPointSelection(const TQuRef<KYxPlanarSketch>& sketch, const KYxSketchOccGeom& point, const VOxScenePath& path,
                      const PkGePoint3d& place)
        : WUxSketchGeomSelection(sketch, point, path, place)
    {
    }

    TQuRef<KYxPoint2> GetPoint() const { return TQuRefCast<KYxPoint2>(GetGeometry()); }
};

// Selections from stored graphics derive from this class and hand it empty geometry, so callers of
// GetCurve shouldn't count on getting a curve.
class WUxCurveSelection : public WUxSketchGeomSelection
{
    DECLARE_SELECTION(WUxSketchGeomSelection)

public:
    WUxCurveSelection(const TQuRef<KYxPlanarSketch>& sketch, const KYxSketchOccGeom& curve, const VOxScenePath& path,
                      const PkGePoint3d& point)
        : WUxSketchGeomSelection(sketch, curve, path, point)
    {
    }

    TQuRef<KYxCurve2> GetCurve() const { return GetGeometryAsCurve(); }
};

// Holds the same data as the selection of another curve; only the class tells an ellipse apart.
class WUxEllipseSelection : public WUxCurveSelection
{
    DECLARE_SELECTION(WUxCurveSelection)

public:
    using WUxCurveSelection::WUxCurveSelection;
};

// The place on the curve where it was picked.
class WUxCurvePointSelection : public WUxSketchGeomSelection
{
    DECLARE_SELECTION(WUxSketchGeomSelection)

public:
    WUxCurvePointSelection(const TQuRef<KYxPlanarSketch>& sketch, const KYxSketchOccGeom& curve,
                           const VOxScenePath& path, const PkGePoint3d& point)
        : WUxSketchGeomSelection(sketch, curve, path, point)
    {
    }

    TQuRef<KYxCurve2> GetCurve() const { return GetGeometryAsCurve(); }
    // The inherited version would give the geometry of the whole curve.
    std::unique_ptr<PkGeEntity3d> AllocPkGeRep() const override; // the place
    // The place is no object of the model. What the selection holds is the curve, which must not
    // go when only a place on it was picked.
    bool CanDelete() const override { return false; }
};

// Derives from the geometry selection and not from WUxCurveSelection, so code that casts to the
// latter to find curves passes over middles.
class WUxMidPointSelection : public WUxSketchGeomSelection
{
    DECLARE_SELECTION(WUxSketchGeomSelection)

public:
    WUxMidPointSelection(const TQuRef<KYxPlanarSketch>& sketch, const KYxSketchOccGeom& curve, const VOxScenePath& path,
                         const PkGePoint3d& point)
        : WUxSketchGeomSelection(sketch, curve, path, point)
    {
    }

    TQuRef<KYxCurve2> GetCurve() const { return GetGeometryAsCurve(); }
    std::unique_ptr<PkGeEntity3d> AllocPkGeRep() const override; // the middle of the curve
    // As with a picked place, the geometry held is the whole curve, and the middle can't be
    // deleted by itself.
    bool CanDelete() const override { return false; }
    // The drawing of WUxSketchSelection shows the items of the selected node, which isn't the same
    // as marking one spot on it.
    void Draw(VOxGraphicsContext* context, bool isPreview) override;
};

// The curves that an outline of the model has left in the sketch.
class WUxLoopProjectionSelection : public WUxSketchSelection
{
    DECLARE_SELECTION(WUxSketchSelection)

public:
    // The loop comes before the sketch here, while the geometry selections above take the sketch
    // first.
    WUxLoopProjectionSelection(const TQuRef<KYxNode>& loop, const TQuRef<KYxPlanarSketch>& sketch,
                               const VOxScenePath& path, const PkGePoint3d& point)
        : WUxSketchSelection(sketch, path, point), m_loop(loop)
    {
    }

    // Comparing, hashing, drawing and OnTarget in the base work from this node, so two loops in
    // one sketch are different selections.
    TQuRef<KYxNode> GetNode() const override { return m_loop; }

private:
    TQuRef<KYxNode> m_loop;
};

// The curves at which the sketch's plane cuts bodies.
class WUxProjectCutEdgesSelection : public WUxSketchSelection
{
    DECLARE_SELECTION(WUxSketchSelection)

public:
    // The cut precedes the sketch, in the same order as for loops.
    WUxProjectCutEdgesSelection(const TQuRef<KYxNode>& cut, const TQuRef<KYxPlanarSketch>& sketch,
                                const VOxScenePath& path, const PkGePoint3d& point)
        : WUxSketchSelection(sketch, path, point), m_cut(cut)
    {
    }

    // Returning the cut and not the sketch limits the drawing and the box to the items of this
    // cut.
    TQuRef<KYxNode> GetNode() const override { return m_cut; }

private:
    TQuRef<KYxNode> m_cut;
};
