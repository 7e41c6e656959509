// For whom a body was made.
#pragma once

#include "Vy-Qoj/Entity.h"

namespace vyx {
uint64_t get_owner(const VYxENTITY& entity); // see VYxMaker; 0: nobody
} // namespace vyx
