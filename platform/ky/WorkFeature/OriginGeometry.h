// The planes YZ, XZ and XY, the axes X, Y and Z, and the centre point that a part and every coordinate system have, in
// this order.
#pragma once

#include "ky/Sketch3d/Line3.h"
#include "ky/Sketch3d/Point3.h"
#include "ky/WorkFeature/Plane.h"

namespace kyx {

// Calls `function.operator()<Feature>(name, geometry)` for each, with the class that shows it.
template <class Function> void ForEachOfOrigin(const PkGeMatrix3d& matrix, Function&& function)
{
    PkGePoint3d origin;
    PkGeVector3d x, y, z;
    matrix.getCoordSystem(origin, x, y, z);
    function.template operator()<KYxPlane>(L"YZ Plane", PkGePlane(origin, x));
    function.template operator()<KYxPlane>(L"XZ Plane", PkGePlane(origin, y));
    function.template operator()<KYxPlane>(L"XY Plane", PkGePlane(origin, z));
    function.template operator()<KYxLine3>(L"X Axis", PkGeLineSeg3d(origin, origin + x));
    function.template operator()<KYxLine3>(L"Y Axis", PkGeLineSeg3d(origin, origin + y));
    function.template operator()<KYxLine3>(L"Z Axis", PkGeLineSeg3d(origin, origin + z));
    function.template operator()<KYxPoint3>(L"Center Point", PkGePosition3d(origin));
}

} // namespace kyx
