// Bodies as bytes and back, for results that take long to compute.
#pragma once

#include "Vy-Qoj/Entity.h"

#include <span>
#include <string>
#include <vector>

namespace vyx {
// Versions of one body share what they have in common, also here. What nobody can compute again is kept for good.
std::string write_bodies(std::span<const VYxBODY> bodies, bool canBeComputed = true);
// One for each owner (see VYxMaker). Empty when the bytes are damaged, or hold what can be computed and are from a time
// when bodies were made otherwise.
std::vector<VYxBODY> read_bodies(std::string_view bytes, std::span<const uint64_t> owners);
} // namespace vyx
