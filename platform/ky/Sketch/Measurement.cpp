/*
 * Builds measurements for the solver: variables, an equation for a length, and the side on which
 * things lie now. The side comes from the current values, or from the caller where the distance is
 * too small to tell. With a cosine given, the equation yields an angle instead.
 */
#include "ky/Sketch/Measurement.h"

#include <cmath>
#include <numbers>

namespace {
using kyx::Measurement;
using kyx::SketchSystem;

constexpr double kApart = 1e-8; // nearer, nothing tells a side

Measurement Make(std::vector<SketchSystem::Variable> variables, SketchSystem::Equation length,
                 SketchSystem::Equation cosine, const PkGeVector3d& side)
{
    if (!cosine)
        return {std::move(variables), std::move(length), side};
    const auto angle = [length = std::move(length), cosine = std::move(cosine)](const double* v) {
        const double value = std::atan2(length(v), cosine(v));
        // The jump of atan2 at half a turn is moved away to −π/2: −3.1 becomes about 3.18, next to
        // 3.1.
        return value < -std::numbers::pi / 2 ? value + 2 * std::numbers::pi : value; // a little more than half a turn
    };
    return {std::move(variables), angle, side};
}
} // namespace

namespace kyx {

Measurement MeasureAlong(const SketchSystem& system, std::vector<SketchSystem::Variable> variables,
                         SketchSystem::Equation distance, const PkGeVector3d& known, SketchSystem::Equation cosine)
{
    const double now = distance(system.GetValues(variables).data());
    // The sign is fixed once: a distance of −5 now measures 5, and turns negative on crossing
    // over.
    const double side = (std::abs(now) > kApart ? now : known.x) < 0 ? -1 : 1;
    return Make(std::move(variables),
                [distance = std::move(distance), side](const double* v) { return distance(v) * side; },
                std::move(cosine), {side, 0, 0});
}

Measurement MeasureBetween(const SketchSystem& system, std::vector<SketchSystem::Variable> variables, WayBetween way,
                           const PkGeVector3d& known, SketchSystem::Equation cosine)
{
    const PkGeVector3d now = way(system.GetValues(variables).data());
    const PkGeVector3d side = now.length() > kApart ? now / now.length() : known;
    // A length has no slope where it vanishes, and the solver looks a little farther than that.
    const auto length = [way = std::move(way), side](const double* v) {
        constexpr double kNear = 2e-5;
        const PkGeVector3d between = way(v);
        // Near zero the part along the fixed side is used, which runs on smoothly into negative
        // values, where a length would rise again.
        return between.length() < kNear ? between.dotProduct(side) : between.length();
    };
    return Make(std::move(variables), length, std::move(cosine), side);
}

} // namespace kyx
