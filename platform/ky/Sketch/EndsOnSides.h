// What was drawn onto a side, not to its corner, as a rib onto its base or a fillet onto two walls: outlines go on
// there, so they stay joined. Construction lines bound nothing, and go their own way.
#pragma once

#include "ky/Sketch/SketchWay.h"

#include <algorithm>
#include <set>

namespace kyx {

struct EndOnSide
{
    const SketchWay* side;
    std::vector<EquationSolver::Variable> variables; // the end, and then those of the side
    EquationSolver::Equation off;                    // by how far it isn't on the side, or where that would go on
    EquationSolver::Equation within; // how far that has to go there; negative when it doesn't reach so far

    EquationSolver::Variable GetEnd() const { return variables[0]; }
    bool IsFixed(const EquationSolver& solver) const
    {
        return std::ranges::all_of(variables, [&](auto each) { return solver.IsFixed(each); });
    }
};
std::vector<EndOnSide> FindEndsOnSides(const std::vector<SketchWay>& ways);
// All that hangs together with what ends on a circle, as a keyway on its bore: it has its place from there.
std::set<const SketchWay*> FindSidesAtCircles(const std::vector<SketchWay>& ways);

} // namespace kyx
