// What a dimension measures, computed from variables of the solver. Things that come together part again to the side
// from which they came: that is where they are now, or the one that is known when nothing else tells it.
#pragma once

#include "ky/Sketch/SketchSystem.h"
#include "pkge232/Geometry3d.h"

namespace kyx {

struct Measurement
{
    std::vector<SketchSystem::Variable> variables{};
    SketchSystem::Equation value{}; // null: there is nothing to measure
    PkGeVector3d side{};            // on which the second lies of the first; null where there is only one
};

// Along a line, where there are two sides, and the other one is below 0. With a cosine it is an angle, and this its
// sine.
Measurement MeasureAlong(const SketchSystem& system, std::vector<SketchSystem::Variable> variables,
                         SketchSystem::Equation distance, const PkGeVector3d& known,
                         SketchSystem::Equation cosine = {});

// The length of a way that can have any direction, or again an angle.
using WayBetween = std::function<PkGeVector3d(const double* values)>;
Measurement MeasureBetween(const SketchSystem& system, std::vector<SketchSystem::Variable> variables, WayBetween way,
                           const PkGeVector3d& known, SketchSystem::Equation cosine = {});

} // namespace kyx
