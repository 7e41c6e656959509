// Whether a place only moves and turns what stands there. Files can hold anything.
#pragma once

#include "pkge232/Geometry3d.h"

#include <cmath>

namespace kyx {

inline bool IsRigid(const PkGeMatrix3d& place)
{
    constexpr double kSlack = 1e-3;
    PkGePoint3d origin;
    PkGeVector3d x, y, z;
    place.getCoordSystem(origin, x, y, z);
    return std::abs(x.length() - 1) <= kSlack && (y.crossProduct(z) - x).length() <= kSlack &&
           (z.crossProduct(x) - y).length() <= kSlack;
}

} // namespace kyx
