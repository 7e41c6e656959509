// What cuts have left of a face or an edge.
#pragma once

#include "Vy-Qoj/Entity.h"

#include <vector>

namespace vyx {
// All its pieces, whichever of them the id names; the whole one when it wasn't cut.
std::vector<VYxENTITY> find_pieces(const VYxBODY& body, const _GeomId& id);
} // namespace vyx
