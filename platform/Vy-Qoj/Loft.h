// Solids between two outlines.
#pragma once

#include "Vy-Qoj/Modeling.h"

namespace vyx {
// From one closed chain of curves straight to another one, in a plane beside it. Faces: bottom, top, side1, side2, …
// Matched: each curve goes to that with the same place in the other chain. Otherwise the nearest ones are looked for.
VYxBODY create_loft(const std::vector<OutlineCurve>& from, const std::vector<OutlineCurve>& to,
                    const VYxMaker& maker = {}, bool areMatched = false);
} // namespace vyx
