// What the mouse points at on a plane.
#pragma once

#include "Jo/ViewTransform.h"

#include <optional>

// Nothing where the view looks along the plane, nor above the horizon of a perspective: the plane's point there lies
// behind the eye.
std::optional<PkGePoint3d> JOxFindSeenPoint(const JOxViewTransform& view, double x, double y, const PkGePlane& plane);
