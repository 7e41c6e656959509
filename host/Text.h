// Numbers as scenarios print them, and as steps have them.
#pragma once

#include "Windows/Text/Format.h"
#include "WyKernel/Unit.h"

#include <cmath>
#include <string>

// At most six significant digits, no trailing zeros.
std::wstring FormatNumber(double value);

// As it can be typed: with all its digits, but without the traces of rounding behind them.
std::wstring WriteNumber(double value);

std::wstring WriteLength(double centimetres, const KYxUnitSimple& unit); // the same with its unit: "9 mm"

// Each behind a blank. What is computed leaves a trace where there should be nothing.
template <class... Numbers> std::string FormatNumbers(Numbers... numbers)
{
    std::wstring text;
    ((text += L" " + FormatNumber(std::abs(numbers) < 1e-9 ? 0 : numbers)), ...);
    return ToUtf8(text);
}

std::string Quote(std::wstring_view text);      // for the output
std::wstring QuoteWord(std::wstring_view text); // as one word of a step or text command, whatever it holds
