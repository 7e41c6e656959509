// Roman numerals.
#pragma once

#include <string_view>

namespace QOBx {
int RomanValue(std::wstring_view numeral); // 0: it is none. Its letters are all small or all large.
}
