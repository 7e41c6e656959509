// Solids between two outlines.
#pragma once

#include "Vy-Qoj/Modeling.h"

namespace vyx {
// From one closed chain of curves straight to another one, in a plane beside it. Faces: bottom, top, side1, side2, …
VYxBODY create_loft(const std::vector<OutlineCurve>& from, const std::vector<OutlineCurve>& to,
                    const VYxMaker& maker = {});
} // namespace vyx
