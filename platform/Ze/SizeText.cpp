#include "Ze/SizeText.h"

#include "WyKernel/FractionText.h"
#include "WyKernel/UnitUtil.h"
#include "Ze/DimensionStyle.h"

#include <algorithm>
#include <cmath>

namespace {
// The numbers of one unit.
struct NumberForm
{
    enum EKind
    {
        Decimals,
        Fractions,
        Minutes,
    };

    EKind kind;
    double unit;
    const wchar_t* sign = L""; // behind decimals

    int GetFinest() const { return kind == Decimals ? 8 : kind == Fractions ? 7 : 6; }
    double GetStep(int precision) const // as inside
    {
        constexpr int kSeconds = 2;
        const int parts = std::min(precision, kSeconds);
        return unit / (kind == Decimals    ? std::pow(10, precision)
                       : kind == Fractions ? std::exp2(precision)
                                           : std::pow(60, parts) * std::pow(10, precision - parts));
    }
    std::wstring Write(const KYxUnitContext& context, double value, int precision) const
    {
        constexpr double kMost = 1e9;
        const double number = value / unit;
        if (kind == Decimals || std::abs(number) > kMost)
            return KYxUnitUtil::FormatNumeric(context, number, precision) + sign;
        return kind == Fractions ? KYxUnitUtil::FormatFraction(number, precision)
                                 : KYxUnitUtil::FormatDegrees(number, precision);
    }
};

std::wstring WriteIn(NumberForm form, const ZExSize& size, const KYxUnitContext& context,
                     const ZExToleranceText::Stack& stack, int precision, int tolerancePrecision)
{
    const int finest = form.GetFinest();
    const std::wstring text = form.Write(context, size.value, std::clamp(precision, 0, finest));
    int exact = size.tolerance.GetPrecision(std::clamp(tolerancePrecision, 0, finest), finest, size.value,
                                            [&](int each) { return form.GetStep(each); });
    if (exact > finest) { // no fraction is as fine as that
        form.kind = NumberForm::Decimals;
        exact = size.tolerance.GetDecimals(0, size.value, form.unit);
    }
    const auto number = [&](double value) { return form.Write(context, value, exact); };
    return ZExToleranceText(number, number, stack).Write(text, size.value, size.tolerance);
}
} // namespace

std::wstring ZExWriteSize(const ZExSize& size, const ZExDimensionStyleData& style,
                          const KYxUnitDisplaySettings& settings, const ZExToleranceText::Stack& stack)
{
    KYxUnitContext context(nullptr);
    context.SetDisplaySettings(settings);
    const bool isInRadians = size.isAngle && size.unit == 1;
    const bool isDecimal = size.isAngle ? isInRadians || style.isAngularDecimal : !style.isLinearFractional;
    const NumberForm form{isDecimal      ? NumberForm::Decimals
                          : size.isAngle ? NumberForm::Minutes
                                         : NumberForm::Fractions,
                          size.unit,
                          !size.isAngle ? L""
                          : isInRadians ? L" rad"
                                        : L"°"};
    const std::wstring text = WriteIn(form, size, context, stack, size.precision, size.tolerancePrecision);
    if (size.isAngle || !style.showsAlternateUnits)
        return text;
    const NumberForm alternate{style.isAlternateFractional ? NumberForm::Fractions : NumberForm::Decimals,
                               ZExUnitUtil::GetTransientDefaultLengthUnit(style.alternateUnit)->InternalFactor()};
    return text + L" [" +
           WriteIn(alternate, size, context, stack, size.alternatePrecision, size.alternateTolerancePrecision) + L"]";
}
