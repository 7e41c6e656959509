// What sketches have to know when the plane under them is another one, though it has the same name.
#pragma once

class KYxPlane;

namespace kyx {
// The plane looks elsewhere, since the user has made it from something else: sketches on it, and on what was extruded
// there, stand upright again, as on another face.
void PutSketchesAnew(const KYxPlane& plane);
} // namespace kyx
