// What a sketch keeps of the shape in which it was drawn, where its values leave that open.
//
// Directions stay, then the order of what faces each other, and then as many lengths and distances as can be: long ones
// change rather than short ones, so walls keep their thickness. Nothing vanishes or passes another side.
#pragma once

#include "ky/Sketch/SketchSolver.h"
#include "pkge232/Geometry3d.h"

#include <array>
#include <vector>

namespace kyx {

// From one point to another: x, y and z of the first, then of the second.
struct SketchWay
{
    using Ends = std::array<SketchSolver::Variable, 6>;

    Ends ends{};
    PkGePoint3d start{}, end{}; // as drawn
    double size = 0;            // with one it changes as one of that length would, and in all directions alike
    enum class Kind
    {
        Other,
        Line,
        Arc
    } kind = Kind::Other; // from end to end of one in a plane
};

void AddWishes(SketchSolver& solver, const std::vector<SketchWay>& ways);

} // namespace kyx
