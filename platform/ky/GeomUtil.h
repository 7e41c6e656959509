// Cuts endless planes and lines to the size of a box, so that they can be shown.
#pragma once

#include "pkge232/BBox.h"
#include "pkge232/Curves3d.h"

namespace KYxGeomUtil {

// The corners of the polygon in which the plane cuts the box, in order; none when it misses it.
std::vector<PkGePoint3d> Trim(const PkGePlanarEnt& plane, const BBox& box);

// The part of the line that is inside the box; false when it misses it.
bool Projection(const PkGeLinearEnt3d& line, const BBox& box, PkGePoint3d& start, PkGePoint3d& end);

} // namespace KYxGeomUtil
