// What a sketch fills, for the steps that are made of it.
#pragma once

#include "ky/Sketch/ProfileRegions.h"

namespace kyx {

// Before the first step is made of the sketch: from then on it remembers what its outlines are, see ProfileMemory.h.
void BeginOutlines(KYxPlanarSketch& sketch);

// The borders of what it fills. They don't cross: one that lies in another makes a hole there, one in the hole a solid
// again. Holes may leave nothing. Without a value the sketch has no outline, or only such as would be holes.
using Borders = std::optional<std::vector<ProfileBorder>>;
Borders FindBorders(const KYxPlanarSketch& sketch);
// The same after a change: outlines that are new are judged as they lie now.
Borders JudgeOutlines(const KYxPlanarSketch& sketch);

} // namespace kyx
