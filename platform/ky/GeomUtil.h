// Cuts endless planes and lines to the size of a box, so that they can be shown, and draws splines as their handles
// bend them.
#pragma once

#include "pkge232/BBox.h"
#include "pkge232/Curves3d.h"
#include "pkge232/Spline3d.h"

namespace KYxGeomUtil {

// The corners of the polygon in which the plane cuts the box, in order; none when it misses it.
std::vector<PkGePoint3d> Trim(const PkGePlanarEnt& plane, const BBox& box);

// The part of the line that is inside the box; false when it misses it.
bool Projection(const PkGeLinearEnt3d& line, const BBox& box, PkGePoint3d& start, PkGePoint3d& end);

// A segment about a fit point. The spline follows its direction there, the farther the longer it is.
struct SplineHandle
{
    ptrdiff_t fitPoint; // its place among them; beyond the last it bends nothing
    PkGeVector3d span;
};
PkGeSpline3d GenerateCurve(const std::vector<PkGePoint3d>& fitPoints, const std::vector<SplineHandle>& handles);
// How long a handle is with which the spline bends least: as far as to the more distant neighbour.
double GetHandleLength(const std::vector<PkGePoint3d>& fitPoints, ptrdiff_t fitPoint);

} // namespace KYxGeomUtil
