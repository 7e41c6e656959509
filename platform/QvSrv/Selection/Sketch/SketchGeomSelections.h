// Selections of the points and curves of plane sketches, and of places on curves.
#pragma once

#include "QvSrv/Selection/Sketch/SketchSelection.h"

// A selected sketch point. The geometry is kept by the base as an occurrence, and the place is
// where it was picked.
class WUxPointSelection : public WUxSketchGeomSelection
{
    DECLARE_SELECTION(WUxSketchGeomSelection)

public:
    WUxPointSelection(const TQuRef<KYxPlanarSketch>& sketch, const KYxSketchOccGeom& point, const VOxScenePath& path,
                      const PkGePoint3d& place)
        : WUxSketchGeomSelection(sketch, point, path, place)
    {
    }

    // Empty when the selection holds no point or its geometry is of another kind, so callers must
    // test it.
    TQuRef<KYxPoint2> GetPoint() const { return TQuRefCast<KYxPoint2>(GetGeometry()); }
};

// A selected curve as a whole; the selections of loops and ellipses build on it.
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

// Behaves like its base and differs in its record: type 441 where a plain curve has 438, so that
// code which goes by the type can tell them apart.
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
    std::unique_ptr<PkGeEntity3d> AllocPkGeRep() const override; // the place
    // GetNode() gives the whole curve here, so allowing deletion would remove the curve and not
    // just a place on it.
    bool CanDelete() const override { return false; }
};

// The middle of a curve. The selection keeps the curve, and the drawing and the geometric
// representation both derive the middle from it.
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
    // As with a place on a curve, the node behind this is the entire curve.
    bool CanDelete() const override { return false; }
    // Draws a marker at the middle instead of the curve; a curve that yields no middle draws
    // nothing.
    void Draw(VOxGraphicsContext* context, bool isPreview) override;
};

// The curves that something of the model has left in the sketch.
class WUxProjectionSelection : public WUxSketchSelection
{
public:
    TQuRef<KYxNode> GetNode() const override { return m_projection; }

protected:
    // The node comes first and the sketch second, unlike in the point and curve selections above.
    // It is protected because the class serves only as a base.
    WUxProjectionSelection(const TQuRef<KYxNode>& projection, const TQuRef<KYxPlanarSketch>& sketch,
                           const VOxScenePath& path, const PkGePoint3d& point)
        : WUxSketchSelection(sketch, path, point), m_projection(projection)
    {
    }

    // The geometries of the projection, since the node itself is not a curve; empty if the node is
    // no KYxProjection.
    std::vector<TQuRef<KYxNode>> GetShownNodes() const override;

private:
    // Held as a general node, so GetShownNodes() has to cast it before it can ask for geometries.
    TQuRef<KYxNode> m_projection;
};

// Those of an outline.
class WUxLoopProjectionSelection : public WUxProjectionSelection
{
    DECLARE_SELECTION(WUxProjectionSelection)

public:
    WUxLoopProjectionSelection(const TQuRef<KYxNode>& loop, const TQuRef<KYxPlanarSketch>& sketch,
                               const VOxScenePath& path, const PkGePoint3d& point)
        : WUxProjectionSelection(loop, sketch, path, point)
    {
    }
};

// Those at which the sketch's plane cuts bodies.
class WUxProjectCutEdgesSelection : public WUxProjectionSelection
{
    DECLARE_SELECTION(WUxProjectionSelection)

public:
    WUxProjectCutEdgesSelection(const TQuRef<KYxNode>& cut, const TQuRef<KYxPlanarSketch>& sketch,
                                const VOxScenePath& path, const PkGePoint3d& point)
        : WUxProjectionSelection(cut, sketch, path, point)
    {
    }
};
