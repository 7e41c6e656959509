/*
 * Measures how a curve bends and how long it is from its first derivative alone, so that it works
 * for any kind of curve. The curvature builds on the second derivative, which is a difference of
 * first ones, and the equal steps come from a table of summed lengths.
 */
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
        // The side of -1 mirrors the formula at the end of the curve. With a first derivative of
        // t² at t = 1 and a step of 1, the values 1, 0 and 1 give -4 · -1/2 = 2, which is exact.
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
    // Only the part of the bend across the curve counts, and speed is already squared. A circle of
    // radius 2 run by its angle has a bend of 2 and a speed of 4, which gives 1/2.
    return (bend - way * (bend.dotProduct(way) / speed)) * (1 / speed);
}

std::vector<double> PkGeEqualSteps(const PkGeCurve3d& curve, size_t count)
{
    double start, end;
    curve.getInterval(start, end);
    if (count == 0 || !curve.hasEnds())
        return {};
    // The length up to each of many places, by Simpson's rule.
    const size_t pieces = std::max<size_t>(64, 4 * count);
    const double piece = (end - start) / double(pieces);
    std::vector<double> lengths{0};
    double speed = curve.evalDerivative(start).length();
    for (size_t i = 0; i < pieces; ++i) {
        const double middle = curve.evalDerivative(start + (double(i) + 0.5) * piece).length(),
                     next = curve.evalDerivative(start + double(i + 1) * piece).length();
        lengths.push_back(lengths.back() + (speed + 4 * middle + next) * piece / 6);
        speed = next;
    }
    std::vector<double> parameters{start};
    size_t at = 0;
    for (size_t step = 1; step < count; ++step) {
        const double wanted = lengths.back() * double(step) / double(count);
        // The wanted lengths grow, so the search goes on from the last piece. Between lengths of 4
        // and 6, a wanted 5 lies halfway through the piece.
        while (at + 1 < pieces && lengths[at + 1] < wanted)
            ++at;
        const double length = lengths[at + 1] - lengths[at];
        const double part = length > 0 ? (wanted - lengths[at]) / length : 0;
        parameters.push_back(start + (double(at) + part) * piece);
    }
    parameters.push_back(end);
    return parameters;
}
