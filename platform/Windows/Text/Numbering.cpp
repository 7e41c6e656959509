#include "Windows/Text/Numbering.h"

#include "Windows/Text/TextFormat.h"

#include <algorithm>
#include <cwctype>

static std::wstring RomanNumber(int number)
{
    static constexpr std::pair<int, std::wstring_view> signs[] = {
        {1000, L"M"}, {900, L"CM"}, {500, L"D"}, {400, L"CD"}, {100, L"C"}, {90, L"XC"}, {50, L"L"},
        {40, L"XL"},  {10, L"X"},   {9, L"IX"},  {5, L"V"},    {4, L"IV"},  {1, L"I"}};
    std::wstring text;
    for (const auto& [value, sign] : signs)
        for (; number >= value; number -= value)
            text += sign;
    return text;
}

static std::wstring LetterNumber(int number) // Z is followed by AA
{
    std::wstring text;
    for (; number > 0; number = (number - 1) / 26)
        text.insert(text.begin(), wchar_t(L'A' + (number - 1) % 26));
    return text;
}

static std::wstring ToLower(std::wstring text)
{
    std::ranges::transform(text, text.begin(), std::towlower);
    return text;
}

std::wstring FormatNumbering(int type, int number)
{
    switch (type) {
    case PFN_BULLET:
        return L"\u2022";
    case PFN_ARABIC:
        return std::to_wstring(number);
    case PFN_LCLETTER:
        return ToLower(LetterNumber(number));
    case PFN_UCLETTER:
        return LetterNumber(number);
    case PFN_LCROMAN:
        return ToLower(RomanNumber(number));
    case PFN_UCROMAN:
        return RomanNumber(number);
    default:
        return {};
    }
}
