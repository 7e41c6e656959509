// Round ends that a hand has drawn nearly true, holes nearly in a row or about their centre are meant so. Before values
// lead a sketch elsewhere it is made exact, or a hair would decide what gives way. What is exact stays so. Nothing
// moves there that was typed or imported: such holes stay as far off each other as they are.
#pragma once

#include "ky/Sketch/SketchSystem.h"

class KYxPlanarSketch;
class KYxSketch3d;

namespace kyx {

// Its points begin there.
void MakeExact(SketchSystem& system, const KYxPlanarSketch& sketch);
void KeepExact(SketchSystem& system, const KYxPlanarSketch& sketch);

// Nobody draws by eye in space.
inline void MakeExact(SketchSystem&, const KYxSketch3d&) {}
inline void KeepExact(SketchSystem&, const KYxSketch3d&) {}

} // namespace kyx
