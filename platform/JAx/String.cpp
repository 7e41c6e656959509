#include "JAx/String.h"

#include <codecvt>
#include <locale>

using Converter = std::wstring_convert<std::codecvt_utf8<wchar_t>>;

std::string JAx::MakeNarrowString(std::wstring_view text)
{
    return Converter("?", L"\xFFFD").to_bytes(text.data(), text.data() + text.size());
}

std::wstring JAx::MakeWideString(std::string_view text)
{
    return Converter("?", L"\xFFFD").from_bytes(text.data(), text.data() + text.size());
}
