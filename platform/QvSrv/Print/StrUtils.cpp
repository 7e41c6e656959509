#include "QvSrv/Print/StrUtils.h"

#include "JAx/String.h"
#include "WyKernel/UnitUtil.h"

#include <algorithm>
#include <cmath>
#include <cwctype>

std::wstring QVxStrUtils::FormatDouble2String(double value, int decimals)
{
    const int exponent = value != 0 && std::isfinite(value) ? int(std::floor(std::log10(std::abs(value)))) : 0;
    if (-exponent > decimals)
        decimals = std::min(3 - exponent, 15);
    return JAx::FormatString16(L"%." + std::to_wstring(decimals) + L"f", value);
}

double QVxStrUtils::FormatString2Double(std::wstring_view text)
{
    std::wstring number(text);
    std::ranges::replace(number, L',', L'.');
    return std::wcstod(number.c_str(), nullptr);
}

std::wstring QVxStrUtils::ExtractUnitString(std::wstring_view text)
{
    for (size_t start = 0; start < text.size(); ++start) {
        if (std::iswspace(text[start]) || (start > 0 && (std::iswalpha(text[start - 1]) || text[start - 1] == L'_')))
            continue;
        KYxUnitComplex unit;
        if (KYxUnitUtil::ParseUnit(text.substr(start), unit) && !unit.IsEmpty())
            return std::wstring(text.substr(start, text.find_last_not_of(L' ') + 1 - start));
    }
    return {};
}

std::wstring QVxStrUtils::ConvertDoubleCM2DocUnitStr(double centimetres, std::wstring_view unit, int decimals)
{
    KYxUnitComplex parsed;
    const double factor = KYxUnitUtil::ParseUnit(unit, parsed) ? parsed.InternalFactor() : 1;
    return FormatDouble2String(centimetres / factor, decimals) + L" " + std::wstring(unit);
}
