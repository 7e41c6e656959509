// Where curves cross that lie in the XY plane, or are seen in it.
#pragma once

#include "pkge232/Curves3d.h"

#include <memory>
#include <vector>

namespace kyx {

// Within which the solver brings points together, in centimetres.
constexpr double kTouching = 1e-6;

struct CurveCrossing
{
    double parameter = 0, parameterOfOther = 0;
    PkGePoint3d place;
};
// In the order in which the first curve passes them. Curves that end on each other or lie on each other don't cross,
// nor do those that only touch: if these places are wanted they come last. Both have ends.
std::vector<CurveCrossing> FindCrossings(const PkGeCurve3d& curve, const PkGeCurve3d& other, bool withTouches = false);

std::unique_ptr<PkGeCurve3d> MakeArc(const PkGePoint3d& center, const PkGePoint3d& start, const PkGePoint3d& end);

} // namespace kyx
