/*
 * Reads numbers as people type or paste them: unusual blanks and minus signs are replaced first,
 * then a first comma that is surely a decimal one becomes a point, and the rest is left to wcstod.
 */
#include "Windows/Text/TypedNumber.h"

#include <algorithm>
#include <cmath>
#include <cwchar>
#include <cwctype>

std::wstring WithTypedSigns(std::wstring_view text)
{
    constexpr std::wstring_view kBlanks = L"\u00A0\u2007\u2009\u202F"; // protected and thin ones
    std::wstring typed(text);
    for (wchar_t& character : typed)
        if (kBlanks.find(character) != kBlanks.npos)
            character = L' ';
        else if (character == L'\u2212')
            character = L'-';
    return typed;
}

// `comma` must be the index of a comma in the text. The digits directly on both sides decide.
CommaMeaning FindCommaMeaning(std::wstring_view text, size_t comma)
{
    constexpr std::wstring_view kDigits = L"0123456789";
    const size_t start = text.substr(0, comma).find_last_not_of(kDigits) + 1;
    const size_t end = std::min(text.find_first_not_of(kDigits, comma + 1), text.size());
    const bool isInName = start > 0 && (std::iswalpha(text[start - 1]) || text[start - 1] == L'_'); // "max(d0,5)"
    if (start == comma || end == comma + 1 || isInName)
        return CommaMeaning::Separates;
    // Exactly three digits behind it and no 0 in front: "1,234" is unclear, while "0,125" and
    // "1,25" are decimal.
    const bool mayBeThousands = text[start] != L'0' && end == comma + 4;
    return mayBeThousands ? CommaMeaning::Unclear : CommaMeaning::Decimal;
}

std::wstring WithDecimalPoint(std::wstring_view text)
{
    std::wstring number = WithTypedSigns(text);
    if (const size_t comma = text.find(L','); comma != text.npos)
        if (FindCommaMeaning(text, comma) == CommaMeaning::Decimal)
            number[comma] = L'.';
    return number;
}

std::optional<double> ReadTypedNumber(std::wstring_view text)
{
    const std::wstring number = WithDecimalPoint(text);
    wchar_t* end = nullptr;
    const double value = std::wcstod(number.c_str(), &end);
    // Something must have been read, and only blanks may follow, so "12 px" is no number.
    const bool isRead = end != number.c_str() && std::wcsspn(end, L" \t\r\n") == std::wcslen(end);
    return isRead && std::isfinite(value) ? std::optional(value) : std::nullopt;
}
