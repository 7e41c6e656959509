// A short text that tells whether solids are still as they were, for comparisons with an earlier time.
#pragma once

#include "Vy-Qoj/Entity.h"

#include <span>

namespace vyx {
std::string entity_checksum(std::span<const VYxBODY> bodies);
// What differs, in words; empty when the texts describe the same solids. Numbers may differ by what computing them
// leaves open.
std::string compare_entity_checksums(const std::string& current, const std::string& baseline);
} // namespace vyx
