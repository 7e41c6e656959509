/*
 * Supplies the geometry of selected sketch objects and draws the marker of a midpoint. Places on
 * curves are computed anew on each call from the visible curve, so they follow the curve if it
 * changes. Where there is no curve to compute from, the result is null and nothing is drawn.
 */
#include "QvSrv/Selection/Sketch/Sketch3dSelection.h"

#include "QvSrv/Selection/Resources.h"
#include "VOData/GraphicsContext.h"
#include "ky/Sketch3d/SketchUtil3d.h"

#include <optional>

constinit const VOxSelectionRecord J4xSketch3dSelection::kRecord{.type = 427, .name = MSG_QV_SKETCH3D};
constinit const VOxSelectionRecord J4xSketch3dObjectSelection::kRecord{
    .type = 426, .name = MSG_QV_SKETCH3D, .rank = Face};
constinit const VOxSelectionRecord J4xSketch3dGeomSelection::kRecord{.type = 425, .name = MSG_QV_SKETCH3D_GEOMETRY};
constinit const VOxSelectionRecord J4xPointSelection::kRecord{
    .type = 420, .name = MSG_QV_SKETCH3D_POINT, .word = L"3D sketch point", .rank = Point};
constinit const VOxSelectionRecord J4xCurveSelection::kRecord{
    .type = 413, .name = MSG_QV_SKETCH3D_CURVE, .word = L"3D sketch curve", .rank = Curve};
constinit const VOxSelectionRecord J4xCurvePointSelection::kRecord{
    .type = 412, .name = MSG_QV_SKETCH3D_CURVE_POINT, .word = L"3D sketch curve point", .rank = Point};
constinit const VOxSelectionRecord J4xMidPointSelection::kRecord{
    .type = 419, .name = MSG_QV_SKETCH3D_MIDPOINT, .word = L"3D sketch midpoint", .rank = Point};

bool J4xSketch3dSelection::IsOnActiveSketch() const
{
    // A selection without a sketch is never on the active one, which also keeps its geometry from
    // being deleted.
    return m_sketch && m_sketch->HasState(KYxSketch3d::Edited);
}

std::unique_ptr<PkGeEntity3d> J4xSketch3dGeomSelection::AllocPkGeRep() const
{
    // Curves go first because their visible shape is wanted; other geometry is handed out as it
    // is.
    const auto curve = TQuRefCast<KYxCurve3>(m_geometry);
    if (curve)
        return KYxSketchUtil3d::GetVisibleCurve(*curve);
    return m_geometry ? m_geometry->GetGeometry() : nullptr;
}

std::unique_ptr<PkGeEntity3d> J4xCurvePointSelection::AllocPkGeRep() const
{
    const std::unique_ptr<PkGeCurve3d> curve = GetCurve() ? KYxSketchUtil3d::GetVisibleCurve(*GetCurve()) : nullptr;
    // The picked point may lie a little off the curve, so the nearest point on it is returned
    // instead.
    return curve ? std::make_unique<PkGePosition3d>(curve->closestPointTo(ClosestPoint())) : nullptr;
}

static std::optional<PkGePoint3d> FindMiddle(const TQuRef<KYxCurve3>& curve)
{
    // Unbounded curves are turned away, as they have no middle.
    const std::unique_ptr<PkGeCurve3d> shape =
        curve && curve->IsBounded() ? KYxSketchUtil3d::GetVisibleCurve(*curve) : nullptr;
    if (!shape)
        return {};
    double start = 0, end = 0;
    shape->getInterval(start, end);
    // This is halfway in the curve's parameter, not always in its length: an interval from 2 to 6
    // is evaluated at 4.
    return shape->evalPoint((start + end) / 2);
}

std::unique_ptr<PkGeEntity3d> J4xMidPointSelection::AllocPkGeRep() const
{
    const std::optional<PkGePoint3d> middle = FindMiddle(GetCurve());
    return middle ? std::make_unique<PkGePosition3d>(*middle) : nullptr;
}

void J4xMidPointSelection::Draw(VOxGraphicsContext* context, bool)
{
    // The same search as in AllocPkGeRep, so the marker sits exactly on the point that is handed
    // out.
    const std::optional<PkGePoint3d> middle = FindMiddle(GetCurve());
    if (!middle)
        return;
    constexpr double kSize = 8; // pixels
    JOxDrawTarget* target = context->GetDrawTarget();
    // The matrix is changed between push and pop so that it doesn't affect what is drawn next. The
    // early return above comes before the push, which keeps the two paired.
    target->Push(0, 0);
    target->SetModelingMatrix(NetXform());
    target->DrawMarker(*middle, kSize);
    target->Pop(0);
}
