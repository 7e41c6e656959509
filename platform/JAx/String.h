// Conversions of text.
#pragma once

#include <string>
#include <string_view>

namespace JAx {

std::string MakeNarrowString(std::wstring_view text); // as UTF-8
std::wstring MakeWideString(std::string_view text);   // what isn't valid becomes U+FFFD

} // namespace JAx
