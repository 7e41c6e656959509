// For whoever hands on input later than it was made.
#pragma once

#include "Windows/Types.h"

#include <optional>

namespace Input {

// When the user did what comes next, as GetTickCount counts. Null: he does it now.
void SetTime(std::optional<DWORD> time);

} // namespace Input
