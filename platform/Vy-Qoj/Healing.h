// Repairs bodies that others have made badly.
#pragma once

#include "Vy-Qoj/Entity.h"

namespace vyx {
// A version of the body without faults (see find_faults), whose faces have their names. The body itself when it has
// none; empty when it can't be repaired.
VYxBODY BodyAutoHeal(const VYxBODY& body);
} // namespace vyx
