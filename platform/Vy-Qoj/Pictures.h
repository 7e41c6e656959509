// How pictures lie on the faces of a body.
#pragma once

#include "Vy-Qoj/Entity.h"

#include <vector>

namespace vyx {
// Those of the faces on which a picture has to be turned by 90°, so that it runs alike on both sides of their common
// edges. False when there are none.
bool get_uv_inconsistent_faces(const std::vector<VYxFACE>& faces, std::vector<VYxFACE>& inconsistent);
} // namespace vyx
