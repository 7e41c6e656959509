// An outline that doesn't cross itself turns once around. Where a dimension would turn it over, or fold a part of it
// over the rest, it wouldn't any more.
#pragma once

class KYxPlanarSketch;

namespace kyx {
class SketchSystem;

// The system has no solution that does so to a closed outline of lines and arcs.
void KeepOutlines(const KYxPlanarSketch& sketch, SketchSystem& system);

} // namespace kyx
