/*
 * Turns a picked item of stored graphics into a selection of a sketch curve, point or dimension.
 * The helpers find the sketch through the item's source node and the geometry through its model
 * proxies; a missing node or proxy gives an empty reference. The constructors pass these results
 * and the real path to the ordinary selection class, and the item, context and unconverted cache
 * path to QVxCachedSelInterface. A point selection without a point is a regular case, which its
 * methods test for.
 */
#include "QvSrv/Selection/Sketch/SketchCacheSelection.h"

#include "QvSrv/Selection/Resources.h"
#include "QvSrv/Sketch/SketchUtil.h"
#include "QvVoObjects/DimensionStateAttr.h"

constinit const VOxSelectionRecord WUxCacheCurveSelection::kRecord{
    .type = 430, .name = MSG_QV_SKETCH_CURVE, .rank = Curve};
constinit const VOxSelectionRecord WUxCachePointSelection::kRecord{
    .type = 431, .name = MSG_QV_SKETCH_POINT, .rank = Point};
constinit const VOxSelectionRecord WUxCacheDimensionSelection::kRecord{
    .type = 432, .name = MSG_QV_SKETCH_DIMENSION, .rank = Annotation};

namespace {
TQuRef<KYxPlanarSketch> SketchOf(const VOxCachedRenderItem& item)
{
    const auto node = TQuRefCast<WUxSketchNode>(item.GetSource());
    return node ? node->GetSketch() : nullptr;
}

TQuRef<KYxCurve2> CurveOf(const VOxCachedRenderItem& item)
{
    const auto proxy = item.FindModelProxy<QVxCurve2ModelProxy>();
    return proxy ? proxy->GetCurve() : nullptr;
}

// The end of the curve that was picked; empty for its middle.
TQuRef<KYxPoint2> PointOf(const VOxCachedRenderItem& item)
{
    // A point proxy settles the result, even if its point is empty; the curve is tried only when
    // the item has no such proxy.
    if (const auto proxy = item.FindModelProxy<QVxPoint2ModelProxy>())
        return proxy->GetPoint();
    const TQuRef<KYxCurve2> curve = CurveOf(item);
    if (!curve || !curve->IsOpen())
        return {};
    const auto distanceTo = [&](const TQuRef<KYxPoint2>& end) {
        return item.IntersectPt().distanceTo({end->GetPosition().x, end->GetPosition().y, 0});
    };
    const double start = distanceTo(curve->GetStartPoint()), end = distanceTo(curve->GetEndPoint());
    const double between = curve->GetStartPoint()->GetPosition().distanceTo(curve->GetEndPoint()->GetPosition());
    // The limit is a quarter of the straight distance between the ends, not of the curve's length.
    // With ends at (0,0) and (8,0) it is 2: a pick at (1.5,0) gives the start, one at (4,0) is 4
    // from both and gives empty.
    if (std::min(start, end) > between / 4)
        return {};
    // Equal distances are at least half of the distance between the ends, so a tie gets this far
    // only when the ends coincide.
    return start <= end ? curve->GetStartPoint() : curve->GetEndPoint();
}

TQuRef<KYxDimensionConstraint2> DimensionOf(const VOxCachedRenderItem& item)
{
    const auto proxy = item.FindModelProxy<QVxDimensionModelProxy>();
    return proxy ? proxy->GetDimension() : nullptr;
}

// Where it is seen: in a block, once in each of the block's places.
KYxSketchOccGeom PlaceOf(const TQuRef<KYxGeometry2>& geometry, const VOxScenePath& cachePath)
{
    const VOxScenePath path = QVxCachedGraphicsUtil::CachePathToRealPath(cachePath);
    return KYxSketchOccGeom(geometry, QVxSketchUtil::GetSketchOccPath(path));
}
} // namespace

using Util = QVxCachedGraphicsUtil;

// The bases are built before m_type, so GetCurve() can already be asked here; without a curve the
// type is Other.
WUxCacheCurveSelection::WUxCacheCurveSelection(const VOxCachedRenderItem& item,
                                               const SmartPtr<QIxCacheSelectionContext>& context,
                                               const VOxScenePath& cachePath)
    : WUxCurveSelection(SketchOf(item), PlaceOf(CurveOf(item), cachePath), Util::CachePathToRealPath(cachePath),
                        item.IntersectPt()),
      QVxCachedSelInterface(item, context, cachePath),
      m_type(GetCurve() ? GetCurve()->GetGeometryType() : KYxCurve2::Other)
{
}

WUxCachePointSelection::WUxCachePointSelection(const VOxCachedRenderItem& item,
                                               const SmartPtr<QIxCacheSelectionContext>& context,
                                               const VOxScenePath& cachePath)
    : WUxPointSelection(SketchOf(item), PlaceOf(PointOf(item), cachePath), Util::CachePathToRealPath(cachePath),
                        item.IntersectPt()),
      QVxCachedSelInterface(item, context, cachePath)
{
}

std::wstring WUxCachePointSelection::GetTypeName() const
{
    return GetPoint() ? WUxPointSelection::GetTypeName() : GetTypeNameString(MSG_QV_SKETCH_MIDPOINT);
}

std::unique_ptr<PkGeEntity3d> WUxCachePointSelection::AllocPkGeRep() const
{
    if (GetPoint())
        return WUxPointSelection::AllocPkGeRep();
    // The matrices act from right to left: the pick goes out through NetXform() and back through
    // the inverse of GetOccNetXForm(), which leaves it in the coordinates that GetOccNetXForm()
    // starts from.
    return std::make_unique<PkGePosition3d>(GetOccNetXForm().inverse() * NetXform() * ClosestPoint());
}

WUxCacheDimensionSelection::WUxCacheDimensionSelection(const VOxCachedRenderItem& item,
                                                       const SmartPtr<QIxCacheSelectionContext>& context,
                                                       const VOxScenePath& cachePath)
    : WUxDimensionSelection(SketchOf(item), DimensionOf(item), Util::CachePathToRealPath(cachePath),
                            item.IntersectPt()),
      QVxCachedSelInterface(item, context, cachePath)
{
}
