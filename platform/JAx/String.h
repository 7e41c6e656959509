// Conversions of text.
#pragma once

#include "Windows/Text/Format.h"

#include <string>
#include <string_view>

namespace JAx {

inline std::string MakeNarrowString(std::wstring_view text) // as UTF-8
{
    return ToUtf8(text);
}

inline std::wstring MakeWideString(std::string_view text) // from UTF-8; what isn't valid becomes U+FFFD
{
    return FromUtf8(text);
}

template <class... Arguments> std::wstring FormatString16(std::wstring_view format, const Arguments&... arguments)
{
    return FormatText(format, {FormatArgument(arguments)...});
}

} // namespace JAx
