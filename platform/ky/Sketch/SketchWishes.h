// What a sketch keeps of the shape in which it was drawn, where its values leave that open:
// 1. Sides that were level or upright stay so, and then the others keep their direction, too. Only one that is square
//    or parallel to no other turns when more would change without that, as where a trapezoid gets a longer top.
// 2. Nothing vanishes or passes what it faces, and sides in one line with the wall between them stay in it.
// 3. As few lengths and distances between facing sides as can be change, and rather long ones: so walls keep their
//    thickness, also between a side and a round hole. Of equal ones the first that was drawn stays.
#pragma once

#include "ky/EquationSolver.h"
#include "pkge232/Geometry3d.h"

#include <array>
#include <vector>

namespace kyx {

// From one point to another: x, y and z of the first, then of the second.
struct SketchWay
{
    using Ends = std::array<EquationSolver::Variable, 6>;

    Ends ends{};
    PkGePoint3d start{}, end{}; // as drawn
    double size = 0;            // with one it changes as one of that length would, and in all directions alike
    enum class Kind
    {
        Other,
        Line,
        Arc, // from end to end of one in a plane
        Circle
    } kind = Kind::Other;
    std::array<EquationSolver::Variable, 2> center{}; // of a circle, whose way is its radius
};

// Lengths and distances keep at least this part of what they were.
void AddWishes(EquationSolver& solver, const std::vector<SketchWay>& ways, double least);

// The sides that run alike or square to others keep their direction.
void HoldDirections(EquationSolver& solver, const std::vector<SketchWay>& ways);

bool IsWithin(const std::vector<const SketchWay*>& outline, const PkGePoint3d& point); // as drawn

} // namespace kyx
