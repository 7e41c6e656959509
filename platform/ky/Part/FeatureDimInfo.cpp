/*
 * Lays a dimension into a plane: the frame is built from the plane's axes, then anchors and text
 * are brought into it.
 */
#include "ky/Part/FeatureDimInfo.h"

#include <algorithm>

void KYxFeatureDimInfo::PlaceIn(const PkGePlane& plane, std::vector<PkGePoint3d> points, const PkGePoint3d& text)
{
    PkGePoint3d origin;
    PkGeVector3d x, y;
    plane.getCoordSystem(origin, x, y);
    frame.setCoordSystem(origin, x, y, x.crossProduct(y));
    const PkGeMatrix3d toFrame = frame.inverse();
    const auto bring = [&](const PkGePoint3d& point) {
        const PkGePoint3d inside = toFrame * point;
        // Dropping z projects the point onto the plane: (3, 4, 7) in the frame becomes (3, 4, 0).
        return PkGePoint3d{inside.x, inside.y, 0};
    };
    std::ranges::transform(points, points.begin(), bring);
    anchors = std::move(points);
    textPoint = bring(text);
}
