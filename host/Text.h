// Numbers as scenarios print them.
#pragma once

#include "Windows/Format.h"

#include <string>

// At most six significant digits, no trailing zeros.
std::wstring FormatNumber(double value);

std::string Quote(std::wstring_view text); // for the output
