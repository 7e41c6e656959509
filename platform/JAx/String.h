// Conversions of text.
#pragma once

#include "Windows/Format.h"

#include <string>
#include <string_view>

namespace JAx {

std::string MakeNarrowString(std::wstring_view text); // as UTF-8
std::wstring MakeWideString(std::string_view text);   // what isn't valid becomes U+FFFD

template <class... Arguments> std::wstring FormatString16(std::wstring_view format, const Arguments&... arguments)
{
    return FormatText(format, {FormatArgument(arguments)...});
}

} // namespace JAx
