/*
 * Holds the records of the point, curve and projection selections, and the methods that work out a
 * place on a curve. Curve points and midpoints are computed from the curve's occurrence on each
 * call and not stored, so they follow the curve. Projections instead report the geometries they
 * have produced.
 */
#include "QvSrv/Selection/Sketch/SketchGeomSelections.h"

#include "QvSrv/Selection/Resources.h"
#include "VOData/GraphicsContext.h"
#include "ky/Sketch/DerivedCurves2.h"

constinit const VOxSelectionRecord WUxPointSelection::kRecord{
    .type = 452, .name = MSG_QV_SKETCH_POINT, .word = L"sketch point", .rank = Point};
constinit const VOxSelectionRecord WUxCurveSelection::kRecord{
    .type = 438, .name = MSG_QV_SKETCH_CURVE, .word = L"sketch curve", .rank = Curve};
constinit const VOxSelectionRecord WUxEllipseSelection::kRecord{
    .type = 441, .name = MSG_QV_SKETCH_CURVE, .word = L"sketch curve", .rank = Curve};
constinit const VOxSelectionRecord WUxCurvePointSelection::kRecord{
    .type = 437, .name = MSG_QV_SKETCH_CURVE_POINT, .word = L"sketch curve point", .rank = Point};
constinit const VOxSelectionRecord WUxMidPointSelection::kRecord{
    .type = 449, .name = MSG_QV_SKETCH_MIDPOINT, .word = L"sketch midpoint", .rank = Point};
constinit const VOxSelectionRecord WUxLoopProjectionSelection::kRecord{
    .type = 448, .name = MSG_QV_PROJECTED_LOOP, .rank = Curve};
constinit const VOxSelectionRecord WUxProjectCutEdgesSelection::kRecord{
    .type = 454, .name = MSG_QV_PROJECTED_CUT_EDGES, .rank = Curve};

std::unique_ptr<PkGeEntity3d> WUxCurvePointSelection::AllocPkGeRep() const
{
    const std::unique_ptr<PkGeCurve3d> curve = KYxICurve2(GetSketchGeomOccGeom()).GetCurve3d();
    if (!curve)
        return nullptr;
    // The curve comes from the occurrence, so the picked point must pass through the occurrence's
    // transform before the two can be compared.
    const PkGePoint3d picked = GetSketchGeomOccGeom().GetTransform() * ClosestPoint();
    // Projecting onto the curve puts the result on it even if the pick was a little beside it.
    return std::make_unique<PkGePosition3d>(curve->closestPointTo(picked));
}

std::unique_ptr<PkGeEntity3d> WUxMidPointSelection::AllocPkGeRep() const
{
    const std::optional<PkGePoint3d> middle = KYxICurve2(GetSketchGeomOccGeom()).GetMidpoint();
    return middle ? std::make_unique<PkGePosition3d>(*middle) : nullptr;
}

void WUxMidPointSelection::Draw(VOxGraphicsContext* context, bool)
{
    const std::optional<PkGePoint3d> middle = KYxICurve2(GetSketchGeomOccGeom()).GetMidpoint();
    // Leaving before Push keeps Push and Pop paired.
    if (!middle)
        return;
    constexpr double kSize = 8; // pixels
    JOxDrawTarget* target = context->GetDrawTarget();
    target->Push(0, 0);
    // The middle is in the occurrence's coordinates, so this matrix must be set before the marker
    // is drawn.
    target->SetModelingMatrix(GetOccNetXForm());
    target->DrawMarker(*middle, kSize);
    target->Pop(0);
}

std::vector<TQuRef<KYxNode>> WUxProjectionSelection::GetShownNodes() const
{
    const auto projection = TQuRefCast<KYxProjection>(m_projection);
    if (!projection)
        return {};
    // Kept in a variable because both iterators below must come from the same vector.
    const std::vector<TQuRef<KYxGeometry2>> geometries = projection->GetGeometries();
    return {geometries.begin(), geometries.end()};
}
