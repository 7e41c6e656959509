/*
 * Builds selections of sketch curves and points from a picked item of the stored graphics. The
 * helpers look up sketch, curve and point through the item's source and proxies, and any of them
 * may come back null. The constructors give the sketch selection a real path made from the cache
 * path, while the cached interface keeps the cache path itself. A point selection without a point
 * stands for the middle of a curve.
 */
#include "QvSrv/Selection/Sketch/Sketch3dCacheSelection.h"

#include "QvSrv/Selection/Resources.h"
#include "ky/Sketch3d/Spline3.h"

constinit const VOxSelectionRecord J4xCacheCurveSelection::kRecord{
    .type = 408, .name = MSG_QV_SKETCH3D_CURVE, .word = L"3D sketch curve", .rank = Curve};
constinit const VOxSelectionRecord J4xCachePointSelection::kRecord{
    .type = 665, .name = MSG_QV_SKETCH3D_POINT, .word = L"3D sketch point", .rank = Point};

namespace {
TQuRef<KYxSketch3d> SketchOf(const VOxCachedRenderItem& item)
{
    const auto node = TQuRefCast<J4xSketch3dNode>(item.GetSource());
    return node ? node->GetSketch() : nullptr;
}

TQuRef<KYxCurve3> CurveOf(const VOxCachedRenderItem& item)
{
    const auto proxy = item.FindModelProxy<J4xCurve3ModelProxy>();
    return proxy ? proxy->GetCurve() : nullptr;
}

// The end of the curve that was picked; empty for its middle.
TQuRef<KYxPoint3> PointOf(const VOxCachedRenderItem& item)
{
    // A point proxy settles it at once; the distances below matter only when a curve was hit.
    if (const auto proxy = item.FindModelProxy<J4xPoint3ModelProxy>())
        return proxy->GetPoint();
    const TQuRef<KYxCurve3> curve = CurveOf(item);
    // Curves without bounds have no ends to compare with.
    if (!curve || !curve->IsBounded())
        return {};
    const PkGePoint3d start = curve->GetStartPoint()->GetPoint(), end = curve->GetEndPoint()->GetPoint();
    const double toStart = item.IntersectPt().distanceTo(start), toEnd = item.IntersectPt().distanceTo(end);
    // An end counts within a quarter of the straight distance between the ends. For ends at 0 and
    // 100 on a line the limit is 25: a pick at 20 gives the start, one at 40 the middle. If both
    // ends coincide the limit is 0, so only a pick exactly there gives an end.
    if (std::min(toStart, toEnd) > start.distanceTo(end) / 4)
        return {};
    return toStart <= toEnd ? curve->GetStartPoint() : curve->GetEndPoint();
}

J4xCacheCurveSelection::EGeometryType TypeOf(const TQuRef<KYxCurve3>& curve)
{
    // 0 stands in for a missing curve, so null needs no test of its own.
    switch (curve ? curve->GetFilterBit() : 0) {
    case KYxCurve3::Lines:
        return J4xCacheCurveSelection::Line;
    case KYxCurve3::Circles:
        return J4xCacheCurveSelection::Circle;
    case KYxCurve3::Ellipses:
        return J4xCacheCurveSelection::Ellipse;
    case KYxCurve3::Splines:
        return J4xCacheCurveSelection::Spline;
    default:
        return J4xCacheCurveSelection::Other;
    }
}
} // namespace

using Util = QVxCachedGraphicsUtil;

// The type is worked out once from the curve and kept, so it can be asked for without going back
// to the item.
J4xCacheCurveSelection::J4xCacheCurveSelection(const VOxCachedRenderItem& item,
                                               const SmartPtr<QIxCacheSelectionContext>& context,
                                               const VOxScenePath& cachePath)
    : J4xCurveSelection(SketchOf(item), CurveOf(item), Util::CachePathToRealPath(cachePath), item.IntersectPt()),
      QVxCachedSelInterface(item, context, cachePath), m_type(TypeOf(CurveOf(item)))
{
}

J4xCachePointSelection::J4xCachePointSelection(const VOxCachedRenderItem& item,
                                               const SmartPtr<QIxCacheSelectionContext>& context,
                                               const VOxScenePath& cachePath)
    : J4xPointSelection(SketchOf(item), PointOf(item), Util::CachePathToRealPath(cachePath), item.IntersectPt()),
      QVxCachedSelInterface(item, context, cachePath)
{
}

std::wstring J4xCachePointSelection::GetTypeName() const
{
    return GetPoint() ? J4xPointSelection::GetTypeName() : GetTypeNameString(MSG_QV_SKETCH3D_MIDPOINT);
}

std::unique_ptr<PkGeEntity3d> J4xCachePointSelection::AllocPkGeRep() const
{
    if (GetPoint())
        return J4xPointSelection::AllocPkGeRep();
    // Read from the right: NetXform takes the picked point outwards, then the inverse takes the
    // occurrence's transform off again. If the path moves by 12 in all and the occurrence by 10, a
    // point at 1 comes out at 3.
    return std::make_unique<PkGePosition3d>(GetOccNetXForm().inverse() * NetXform() * ClosestPoint());
}
