// An outline that doesn't cross itself turns once around. Where a dimension would turn it over, or fold a part of it
// over the rest, it wouldn't any more. It still would where it only passes through itself, as a notch does that is
// deeper than its plate.
#pragma once

class KYxPlanarSketch;

namespace kyx {
class SketchSystem;

// The system has no solution that does so to a closed outline of lines and arcs, nor one with which it crosses or
// touches itself unless it may. Where one was refused for that `isCrossed` becomes true; it has to last as long as the
// system.
void KeepOutlines(const KYxPlanarSketch& sketch, SketchSystem& system, bool mayCross, bool& isCrossed);

} // namespace kyx
