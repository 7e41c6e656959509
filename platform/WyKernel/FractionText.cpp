/*
 * Writes numbers as text by first rounding them to a whole count of the smallest part shown and
 * then splitting that count by integer division, so that a carry reaches the larger parts.
 */
#include "WyKernel/FractionText.h"

#include "WyKernel/UnitUtil.h"

#include <cmath>
#include <fmt/xchar.h>
#include <numeric>

std::wstring KYxUnitUtil::FormatFraction(double value, int powerOfTwo)
{
    // With 14.5 and power 2 there are 58 quarters: 14 whole and 2 left, shortened by 2 to "14
    // 1/2". A whole of 0 is written only when there is no fraction.
    const int64_t finest = int64_t(1) << powerOfTwo;
    const auto parts = static_cast<int64_t>(Round(std::abs(value) * double(finest)));
    const int64_t whole = parts / finest, rest = parts % finest, common = std::gcd(rest, finest);
    std::wstring text = whole || !rest ? std::to_wstring(whole) : std::wstring();
    if (rest)
        text += (whole ? L" " : L"") + std::to_wstring(rest / common) + L"/" + std::to_wstring(finest / common);
    return WithSign(value, text);
}

std::wstring KYxUnitUtil::FormatDegrees(double degrees, int precision)
{
    const int decimals = std::max(precision - 2, 0);
    const auto perSecond = static_cast<int64_t>(std::pow(10, decimals));
    // 12.51 at precision 2 is 45036 seconds: 12 degrees and 1836 left, which are 30 minutes and 36
    // seconds. At precision 3 the count is in tenths of a second.
    const int64_t perDegree = precision == 0 ? 1 : precision == 1 ? 60 : 3600 * perSecond;
    const auto parts = static_cast<int64_t>(Round(std::abs(degrees) * double(perDegree)));
    const int64_t rest = parts % perDegree, perMinute = precision == 1 ? 1 : 60 * perSecond;
    std::wstring text = fmt::format(L"{}°", parts / perDegree);
    if (precision > 0)
        text += fmt::format(L"{:02}'", rest / perMinute);
    if (precision > 1)
        text += fmt::format(L"{:02}", rest % perMinute / perSecond);
    if (decimals > 0)
        text += fmt::format(L".{:0{}}", rest % perSecond, decimals);
    return WithSign(degrees, text + (precision > 1 ? L"\"" : L""));
}
