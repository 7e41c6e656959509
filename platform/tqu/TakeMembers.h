// How a copy gets what its original has.
#pragma once

#include "tqu/IDed.h"

#include <initializer_list>
#include <string_view>

namespace TQu {
// All that the original of the same class has saved, except references, which the copy has got when it was made, and
// what is its own. Whoever adds a member needs to say nothing for it to be copied.
void TakeMembers(TQuIDed& copy, const TQuIDed& original, std::initializer_list<std::string_view> own);
} // namespace TQu
