// What cuts have left of a face or an edge.
#pragma once

#include "Vy-Qoj/Entity.h"

#include <vector>

namespace vyx {
// What is there now of what the id names: itself, or the pieces into which that was cut since. Where the cut is gone
// that told it apart from others, all of these.
std::vector<VYxENTITY> find_pieces(const VYxBODY& body, const _GeomId& id);
// The name of the face or edge before it was cut: by that one finds all its pieces.
_GeomId get_whole(const _GeomId& id);
bool is_piece_of(const _GeomId& piece, const _GeomId& larger); // by their names; also when they are the same
} // namespace vyx
