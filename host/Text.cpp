#include "Text.h"

#include <cwchar>

std::wstring FormatNumber(double value)
{
    wchar_t text[32];
    std::swprintf(text, std::size(text), L"%.6g", value == 0 ? 0.0 : value); // no negative zero
    return text;
}

std::string Quote(std::wstring_view text)
{
    return "\"" + ToUtf8(text) + "\"";
}
