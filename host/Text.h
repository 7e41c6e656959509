// Text and numbers between files, which are UTF-8, and the program.
#pragma once

#include <string>
#include <string_view>

std::string ToUtf8(std::wstring_view text);
std::wstring FromUtf8(std::string_view text);

// At most six significant digits, no trailing zeros.
std::wstring FormatNumber(double value);
