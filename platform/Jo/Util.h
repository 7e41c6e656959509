// Planes in a view.
#pragma once

#include "Jo/DrawTarget.h"
#include "pkge232/Curves3d.h"

namespace JOxUtil {

// Moves a plane along its normal by so many pixels of the target.
inline PkGePlane OffsetPlane(const PkGePlane& plane, double pixels, const JOxDrawTarget& target)
{
    const double distance = target.WorldToDevice(plane.pointOnPlane()).z;
    return PkGePlane(plane.pointOnPlane() + plane.normal() * target.DeviceToWorld(pixels, distance), plane.normal());
}

inline PkGePlane TransformPlane(PkGePlane plane, const PkGeMatrix3d& matrix)
{
    plane.transformBy(matrix);
    return plane;
}

} // namespace JOxUtil
