#include "Jo/SeenPlane.h"

std::optional<PkGePoint3d> JOxFindSeenPoint(const JOxViewTransform& view, double x, double y, const PkGePlane& plane)
{
    PkGePoint3d point;
    const bool isSeen =
        view.GetRay(x, y).intersectWith(plane, point) && view.ToDevice(point).z >= view.GetNearestDistance();
    return isSeen ? std::optional(point) : std::nullopt;
}
