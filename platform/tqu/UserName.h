// Names that users give to bodies and files.
#pragma once

#include <string_view>

namespace TQu {
// Whether it can also be a part of a file's name.
bool IsSuitableUserName(std::wstring_view name);
} // namespace TQu
