// Equal holes about a bore, as those for the bolts of a flange: a pair with the bore between them, or more. They go
// along with it and keep their distances, and another distance is taken to both sides of it: so that what is screwed
// on there still fits.
#pragma once

#include "ky/Sketch/SketchHoles.h"

namespace kyx {

struct BoltHoles
{
    using Variable = EquationSolver::Variable;
    struct Place // of a hole along an axis
    {
        std::vector<Variable> variables; // of the bore, then those of the hole, which lies in their middle
        double drawn;

        double GetMissing(const double* v) const; // from where it was drawn beside the bore
    };

    std::vector<const SketchOutline*> outlines; // of the holes
    double distance;                            // from the bore to each, as drawn
    std::array<std::vector<Place>, 2> places;

    std::vector<Variable> GetVariables(int axis) const;
};
std::vector<BoltHoles> FindBoltHoles(const std::vector<SketchOutline>& outlines, const std::vector<SketchHole>& holes,
                                     const SketchValues& drawn);

void AddWishes(EquationSolver& solver, const std::vector<BoltHoles>& all);

} // namespace kyx
