// Equal slots or windows in a row, which stay in it as round holes do: each as a whole, whatever length one of them
// gets.
#pragma once

#include "ky/Sketch/SketchHoles.h"

namespace kyx {

struct OpeningsInRow // two neighbours
{
    struct Ends // on one side of the row
    {
        EquationSolver::Variable one, other;
        double drawn; // from the one to the other
    };

    int axis; // across the row
    std::array<Ends, 2> ends;

    double GetMissing(const SketchValues& now) const; // by how far the other one is beside its place in the row
};
std::vector<OpeningsInRow> FindOpeningRows(const std::vector<SketchOutline>& outlines,
                                           const std::vector<SketchHole>& holes, const SketchValues& drawn);

} // namespace kyx
