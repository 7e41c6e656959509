// Equal holes that were drawn about a middle along an axis, as those for the bolts of a flange: that of a larger bore,
// also with a keyway or flats, or a hexagon, of a window, or the middle one or two of their row. Along that axis they
// go with it and keep their distances, and another distance is taken to both sides of it: so that what is screwed on
// there still fits.
#pragma once

#include "ky/Sketch/SketchHoles.h"

namespace kyx {

struct BoltHoles
{
    using Variable = EquationSolver::Variable;
    struct Place // of a hole
    {
        std::vector<Variable> variables; // of the middle, then those of the hole, which lies in their middle
        size_t middles;                  // so many are of the middle
        double drawn;

        double GetMissing(const double* v) const; // from where it was drawn beside the middle
    };

    int axis;
    double distance;                            // from the middle to each, as drawn
    std::vector<const SketchOutline*> outlines; // of the holes
    std::vector<const SketchOutline*> bores;    // in their middle
    std::vector<Place> places;

    std::vector<Variable> GetVariables() const;

    struct Wish
    {
        std::vector<Variable> variables;
        EquationSolver::Equation missing;
        double cost;
    };
    std::vector<Wish> FindWishes() const; // which refer to the places
};
std::vector<BoltHoles> FindBoltHoles(const std::vector<SketchOutline>& outlines, const std::vector<SketchHole>& holes,
                                     const SketchValues& drawn);

void AddWishes(EquationSolver& solver, const std::vector<BoltHoles>& all);

} // namespace kyx
