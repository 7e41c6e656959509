#include "pkge232/Curvature3d.h"

#include <algorithm>

// From the first one at three places. That has no error on splines of the third degree, and else one of a millionth at
// most. At the ends all three lie on the curve.
PkGeVector3d PkGeSecondDerivative(const PkGeCurve3d& curve, double parameter)
{
    constexpr double kStep = 1e-4; // of the curve
    double start, end;
    curve.getInterval(start, end);
    const double step = curve.hasEnds() ? (end - start) * kStep : kStep;
    if (step <= 0)
        return {};
    const auto from = [&](double side) {
        const PkGeVector3d here = curve.evalDerivative(parameter), next = curve.evalDerivative(parameter + side * step),
                           last = curve.evalDerivative(parameter + side * 2 * step);
        return ((next - here) * 4 - (last - here)) * (side / (2 * step));
    };
    if (parameter - step < start)
        return from(1);
    if (parameter + step > end)
        return from(-1);
    return (curve.evalDerivative(parameter + step) - curve.evalDerivative(parameter - step)) * (0.5 / step);
}

PkGeVector3d PkGeCurvature(const PkGeCurve3d& curve, double parameter)
{
    const PkGeVector3d way = curve.evalDerivative(parameter), bend = PkGeSecondDerivative(curve, parameter);
    const double speed = way.lengthSqrd();
    if (speed == 0)
        return {};
    return (bend - way * (bend.dotProduct(way) / speed)) * (1 / speed);
}
