/*
 * Writes a quantity with about four significant digits, or more where the document's decimals ask
 * for them. DisplayQuantity settles the decimals and adds the unit's name; FormatQuantity finds
 * the place of the first digit and chooses between plain and exponent form.
 */
#include "WyKernel/QuantityText.h"

#include "WyKernel/UnitConversion.h"
#include "WyKernel/UnitUtil.h"

std::wstring KYxUnitUtil::FormatQuantity(const KYxUnitContext& context, const KYxUnitComplex& unit, double value)
{
    constexpr int kDigits = 4, kSmallestPlace = -4; // below it stands "2.4e-5"
    const double shown = KYxUnitConversion::FromInternal(unit, value);
    // Zero, infinity and NaN have no usable logarithm and count as place 0.
    const int place = std::isnormal(shown) ? int(std::floor(std::log10(std::abs(shown)))) : 0; // of the first digit
    const int own = context.DisplaySettings() ? context.DisplaySettings()->linearPrecision : 0;
    // For 0.188 the place is -1, so 3 + 1 - 1 = 3 decimals.
    const int decimals = std::max(own, kDigits - 1 - place - (place < 0)); // the zero of "0.188" is a digit too
    if (place >= kSmallestPlace)
        return FormatNumeric(context, shown, decimals);
    // For 2.4e-5 the place is -5 and decimals at least 7, which leaves 2 or more for the 2.4.
    return FormatNumeric(context, shown / std::pow(10, place), decimals + place) + L"e" + std::to_wstring(place);
}

std::wstring KYxUnitUtil::DisplayQuantity(const KYxUnitContext& context, const KYxUnitComplex& unit, double value,
                                          int decimals)
{
    KYxUnitContext own = context;
    if (KYxUnitDisplaySettings* settings = own.DisplaySettings(); settings && decimals >= 0)
        settings->linearPrecision = static_cast<uint16_t>(decimals);
    const bool hasName = !unit.IsEmpty() && unit.GetSimpleUnit().Code() != KYxUnitSimple::Constant;
    return FormatQuantity(own, unit, value) + (hasName ? L" " + unit.GetText() : L"");
}
