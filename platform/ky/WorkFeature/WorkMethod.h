// The ways to make a work plane, axis or point from other geometry. The feature computes itself with them, and the
// command its preview.
#pragma once

#include "pkge232/Curves3d.h"

#include <cstdint>
#include <memory>
#include <span>
#include <vector>

// Files and transcripts hold the numbers.
enum class KYxWorkMethod : uint32_t
{
    // Planes
    PlaneOffset = 1,          // from a plane, at a distance
    PlaneAtAngle = 2,         // through a line, turned about it out of a plane
    PlaneThroughPoints = 3,   // three
    PlaneThroughLines = 4,    // two that lie in one plane
    PlaneNormalToLine = 5,    // through a point
    PlaneParallelThrough = 6, // to a plane, through a point
    PlaneMidway = 7,          // between parallel planes, or halving the angle of others
    PlaneTangentParallel = 8, // to a surface, parallel to a plane
    PlaneTangentThroughLine = 9,
    PlaneTangentThroughPoint = 10,
    PlaneNormalToCurve = 11, // at a point
    PlaneOfTorus = 12,       // its middle
    PlaneOnPlane = 13,

    // Axes
    AxisOnLine = 101,
    AxisThroughPoints = 102,   // two
    AxisOfPlanes = 103,        // where two meet
    AxisOfSurface = 104,       // of revolution
    AxisNormalToPlane = 105,   // through a point
    AxisNormalToSurface = 106, // through a point
    AxisProjected = 107,       // a line, onto a plane
    AxisOfCurve = 108,         // a circle, an ellipse or another closed one
    AxisParallelThrough = 109, // to a line, through a point

    // Points
    PointOnPoint = 201,
    PointOfPlanes = 202,        // where three meet
    PointOfLines = 203,         // where two meet
    PointOnSurface = 204,       // where a line meets it
    PointOfCurveAndPlane = 205, // where they meet
    PointOfTorus = 206,         // its centre
    PointOfSphere = 207,        // its centre
    PointOfLoop = 208,          // the centre of a closed chain of curves
};
constexpr KYxWorkMethod TQuLast(KYxWorkMethod)
{
    return KYxWorkMethod::PointOfLoop;
}

namespace kyx {

enum class EWorkKind : uint8_t
{
    None, // of a number that is no method
    Plane,
    Axis,
    Point,
};
EWorkKind KindOf(KYxWorkMethod method);

enum class EWorkValue : uint8_t
{
    None,
    Length,
    Angle,
};
EWorkValue ValueOf(KYxWorkMethod method);      // what it needs besides geometry
bool NeedsOnlyDirection(KYxWorkMethod method); // of the line that it takes

using WorkInput = const PkGeEntity3d*;
using WorkResult = std::unique_ptr<PkGeEntity3d>; // a plane, a line segment or a point

enum class EWorkFit : uint8_t
{
    None,    // the method has no use for one of the inputs
    Partial, // more is needed
    Complete,
};
// Whether the method can use all the inputs, in any order.
EWorkFit Fit(KYxWorkMethod method, std::span<const WorkInput> inputs);

// All that the method gives for the inputs: for a cylinder between two parallel planes there are two. They keep their
// places while the model changes and the inputs go the same way (KYxWorkWays). Empty when there is none.
std::vector<WorkResult> Solve(KYxWorkMethod method, std::span<const WorkInput> inputs, double value);

} // namespace kyx
