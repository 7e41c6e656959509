// The names that resources have in their scripts: whoever works the application by them can call commands by name.
#pragma once

#include "Windows/Types.h"

#include <optional>
#include <string_view>

// Of a command, dialog or control of the open library, such as "ID_UNDO"; nothing when it has no such name.
std::optional<UINT> FindNumber(HMODULE module, std::string_view name);
