/*
 * Turns numbers and text into what scenarios print and what steps can take. FormatNumber rounds
 * for reading, while WriteNumber, and WriteLength through it, keep the value; the two quoting
 * functions differ in that only QuoteWord doubles inner quotes.
 */
#include "Text.h"

#include <algorithm>
#include <cwchar>

std::wstring FormatNumber(double value)
{
    wchar_t text[32];
    std::swprintf(text, std::size(text), L"%.6g", value == 0 ? 0.0 : value); // no negative zero
    return text;
}

std::wstring WriteNumber(double value)
{
    constexpr double kTrace = 1e-12;
    const double most = kTrace * std::max(1.0, std::abs(value));
    wchar_t text[32] = L"0";
    // Adds digits until the text reads back as the value within the trace. 0.30000000000000004
    // stops at six digits as "0.3", while a third needs twelve. A value of at most 1e-12 never
    // enters the loop and stays "0".
    for (int digits = 6; digits <= 17 && std::abs(std::wcstod(text, nullptr) - value) > most; ++digits)
        std::swprintf(text, std::size(text), L"%.*g", digits, value);
    return text;
}

std::wstring WriteLength(double centimetres, const KYxUnitSimple& unit)
{
    return WriteNumber(centimetres / unit.InternalFactor()) + L" " + unit.GetText();
}

std::string Quote(std::wstring_view text)
{
    return "\"" + ToUtf8(text) + "\"";
}

std::wstring QuoteWord(std::wstring_view text)
{
    std::wstring word = L"\"";
    // A quote inside is doubled, so that it doesn't end the word: a"b becomes "a""b".
    for (const wchar_t each : text)
        word.append(each == L'"' ? 2 : 1, each);
    return word + L'"';
}
