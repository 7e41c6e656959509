// The memory that the kernel keeps for later bodies.
#pragma once

#include <cstdint>

namespace vyx {

uint64_t FreeListMemory(); // with what bodies use now
uint64_t FreeListAllocatedMemory();

} // namespace vyx
