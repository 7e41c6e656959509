// Loads libraries that come with the application and may be missing.
#pragma once

#include "Windows/System/Library.h"

#include <string_view>

namespace JAxUtil {
HMODULE
LoadLibraryW(std::wstring_view fileName); // beside the programs; null: it isn't there. FreeLibrary gives it back
} // namespace JAxUtil
