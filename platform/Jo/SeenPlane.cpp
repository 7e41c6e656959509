/*
 * Intersects rays with a plane and drops hits nearer than the view allows; a drag uses this to
 * hold back steps that have no such hit.
 */
#include "Jo/SeenPlane.h"

#include <utility>

std::optional<PkGePoint3d> JOxFindSeenPoint(const JOxViewTransform& view, const PkGeLine3d& ray, const PkGePlane& plane)
{
    PkGePoint3d point;
    const bool isSeen = ray.intersectWith(plane, point) && view.ToDevice(point).z >= view.GetNearestDistance();
    return isSeen ? std::optional(point) : std::nullopt;
}

std::optional<PkGePoint3d> JOxFindSeenPoint(const JOxViewTransform& view, double x, double y, const PkGePlane& plane)
{
    return JOxFindSeenPoint(view, view.GetRay(x, y), plane);
}

std::optional<PkGeLine3d> JOxSeenDrag::Step(const JOxViewTransform& view, const PkGePlane& plane,
                                            const PkGeLine3d& from, const PkGeLine3d& to)
{
    // Only the first start is kept while waiting, so the step that ends the wait spans the whole
    // gap.
    if (!m_left)
        m_left = from;
    if (view.IsPerspective() && !JOxFindSeenPoint(view, to, plane))
        return std::nullopt;
    return std::exchange(m_left, std::nullopt);
}
