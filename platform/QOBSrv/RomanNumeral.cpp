#include "QOBSrv/RomanNumeral.h"

#include <string>

int QOBx::RomanValue(std::wstring_view numeral)
{
    static constexpr struct
    {
        std::wstring_view small, large;
        int value;
    } kSigns[] = {{L"m", L"M", 1000}, {L"cm", L"CM", 900}, {L"d", L"D", 500},  {L"cd", L"CD", 400}, {L"c", L"C", 100},
                  {L"xc", L"XC", 90}, {L"l", L"L", 50},    {L"xl", L"XL", 40}, {L"x", L"X", 10},    {L"ix", L"IX", 9},
                  {L"v", L"V", 5},    {L"iv", L"IV", 4},   {L"i", L"I", 1}};

    constexpr size_t kLongest = 15; // MMMDCCCLXXXVIII
    if (numeral.size() > kLongest)
        return 0;
    const bool isSmall = !numeral.empty() && numeral[0] >= L'a';
    int value = 0;
    std::wstring_view rest = numeral;
    for (const auto& sign : kSigns)
        for (; rest.starts_with(isSmall ? sign.small : sign.large); rest.remove_prefix(sign.small.size()))
            value += sign.value;
    if (!rest.empty() || value >= 4000)
        return 0;

    // There is one way to write each value: "iiii", "vv" and "ivi" are none.
    std::wstring only;
    int left = value;
    for (const auto& sign : kSigns)
        for (; left >= sign.value; left -= sign.value)
            only += isSmall ? sign.small : sign.large;
    return only == numeral ? value : 0;
}
