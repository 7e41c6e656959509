// What the mouse points at on a plane.
#pragma once

#include "Jo/ViewTransform.h"

#include <optional>

// Nothing where the view looks along the plane, nor above the horizon of a perspective: the plane's point there lies
// behind the eye.
std::optional<PkGePoint3d> JOxFindSeenPoint(const JOxViewTransform& view, const PkGeLine3d& ray,
                                            const PkGePlane& plane);
std::optional<PkGePoint3d> JOxFindSeenPoint(const JOxViewTransform& view, double x, double y, const PkGePlane& plane);

// A drag on a plane, step by step. Above the horizon of a perspective it waits.
class JOxSeenDrag
{
public:
    // The ray from which this step goes; none while it waits.
    std::optional<PkGeLine3d> Step(const JOxViewTransform& view, const PkGePlane& plane, const PkGeLine3d& from,
                                   const PkGeLine3d& to);

private:
    std::optional<PkGeLine3d> m_left; // where the mouse went above the horizon
};
