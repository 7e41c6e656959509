/*
 * Sums the letters of a Roman numeral from right to left, then writes the sum back with
 * FormatNumbering and accepts it only if that gives the same text.
 */
#include "QOBSrv/RomanNumeral.h"

#include "Windows/Text/Numbering.h"
#include "Windows/Text/TextFormat.h"

int QOBx::RomanValue(std::wstring_view numeral)
{
    constexpr std::wstring_view kSmall = L"ivxlcdm", kLarge = L"IVXLCDM";
    static constexpr int kValues[] = {1, 5, 10, 50, 100, 500, 1000};
    constexpr size_t kLongest = 15; // MMMDCCCLXXXVIII
    if (numeral.empty() || numeral.size() > kLongest)
        return 0;
    const bool isSmall = numeral[0] >= L'a';
    int value = 0, next = 0;
    for (size_t i = numeral.size(); i-- > 0;) {
        const size_t sign = (isSmall ? kSmall : kLarge).find(numeral[i]);
        if (sign == std::wstring_view::npos)
            return 0;
        // A letter smaller than its right neighbour is subtracted: "xiv" gives 5, then 5 - 1 = 4,
        // then 14.
        value += kValues[sign] < next ? -kValues[sign] : kValues[sign];
        next = kValues[sign];
    }
    // There is one way to write each value: "iiii", "vv" and "ivi" are none.
    const bool isProper =
        value > 0 && value < 4000 && FormatNumbering(isSmall ? PFN_LCROMAN : PFN_UCROMAN, value) == numeral;
    return isProper ? value : 0;
}
