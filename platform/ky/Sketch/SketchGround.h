// What sketches lie on: its corners, and that it is another one, though it has the same name.
#pragma once

#include "pkge232/Geometry3d.h"

#include <vector>

class KYxPlanarSketch;
class KYxPlane;

namespace kyx {
// The plane looks elsewhere, since the user has made it from something else: sketches on it, and on what was extruded
// there, stand upright again, as on another face.
void PutSketchesAnew(const KYxPlane& plane);
// Of the face on which the sketch lies, as the steps before it have left that. In the part.
std::vector<PkGePoint3d> FindCornersBelow(const KYxPlanarSketch& sketch);
} // namespace kyx
