#include "Ze/SizeText.h"

#include "WyKernel/FractionText.h"
#include "WyKernel/UnitUtil.h"
#include "Ze/DimensionStyle.h"

#include <algorithm>
#include <cmath>

namespace {
constexpr int kMostDecimals = 8, kMostHalvings = 7;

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

    int GetFinest() const { return kind == Decimals ? kMostDecimals : kind == Fractions ? kMostHalvings : 6; }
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

std::wstring WriteNominal(NumberForm form, const KYxUnitContext& context, double value, ZExPrecision precision)
{
    if (form.kind == NumberForm::Fractions) {
        if (const int halvings = precision.GetFraction(value, form.unit); halvings >= 0)
            return form.Write(context, value, halvings);
        form.kind = NumberForm::Decimals;
    }
    return form.Write(context, value, std::clamp(precision.number, 0, form.GetFinest()));
}

std::wstring WriteIn(NumberForm form, const KYxUnitContext& context, double value, const ZExTolerance& tolerance,
                     const ZExToleranceText::Stack& stack, ZExPrecision precision, int tolerancePrecision)
{
    const std::wstring nominal = WriteNominal(form, context, value, precision);
    const int finest = form.GetFinest();
    int exact = tolerance.GetPrecision(
        std::clamp(tolerancePrecision, 0, finest), finest, value, [&](int each) { return form.GetStep(each); },
        form.kind == NumberForm::Fractions);
    if (exact > finest) {
        form.kind = NumberForm::Decimals;
        const int usual = ZExDimensionStyleData().linearTolerancePrecision; // who wants 1/128 doesn't want 7 decimals
        exact = tolerance.GetDecimals(std::clamp(tolerancePrecision, 0, usual), value, form.unit);
    }
    const auto number = [&](double each) {
        return tolerance.IsNothing() && each == value ? nominal : form.Write(context, each, exact);
    };
    return ZExToleranceText(number, number, stack).Write(nominal, value, tolerance);
}

// What a second unit adds to the first.
ZExTolerance WithoutWords(ZExTolerance tolerance)
{
    if (tolerance.method == ZExDimStyle::eMaximum || tolerance.method == ZExDimStyle::eMinimum)
        tolerance.method = ZExDimStyle::ePlain;
    tolerance.fit.clear();
    tolerance.secondFit.clear();
    return tolerance;
}
} // namespace

int ZExPrecision::GetFraction(double value, double unit) const
{
    if (isFraction)
        return std::clamp(number, 0, kMostHalvings);
    const double size = value / unit, error = std::pow(10, -std::clamp(number, 0, kMostDecimals)) / 2;
    for (int halvings = 0; halvings <= kMostHalvings; ++halvings) {
        const double parts = std::ldexp(size, halvings);
        if (std::abs(std::ldexp(std::round(parts) - parts, -halvings)) < error)
            return halvings;
    }
    return -1;
}

ZExPrecision ZExPrecision::InOtherUnit() const
{
    return isFraction ? ZExPrecision{ZExDimensionStyleData().linearPrecision} : *this;
}

std::wstring ZExWriteSize(const ZExSize& size, const ZExDimensionStyleData& style,
                          const KYxUnitDisplaySettings& settings, const ZExToleranceText::Stack& stack)
{
    KYxUnitContext context(nullptr);
    context.SetDisplaySettings(settings);
    const bool isInRadians = size.isAngle && size.unit == 1;
    const bool isInOtherUnit = // that of the part instead of the style's
        !size.isAngle && size.unit != ZExUnitUtil::GetTransientDefaultLengthUnit(style.lengthUnit)->InternalFactor();
    const bool isDecimal =
        size.isAngle ? isInRadians || style.isAngularDecimal : isInOtherUnit || !style.isLinearFractional;
    const NumberForm form{isDecimal      ? NumberForm::Decimals
                          : size.isAngle ? NumberForm::Minutes
                                         : NumberForm::Fractions,
                          size.unit,
                          !size.isAngle ? L""
                          : isInRadians ? L" rad"
                                        : L"°"};
    const std::wstring text =
        WriteIn(form, context, size.value, size.tolerance, stack,
                isInOtherUnit ? size.precision.InOtherUnit() : size.precision, size.tolerancePrecision);
    if (size.isAngle || !style.showsAlternateUnits)
        return text;
    const NumberForm alternate{style.isAlternateFractional ? NumberForm::Fractions : NumberForm::Decimals,
                               ZExUnitUtil::GetTransientDefaultLengthUnit(style.alternateUnit)->InternalFactor()};
    if (alternate.unit == form.unit && (isInOtherUnit || alternate.kind == form.kind))
        return text;
    return text + L" [" +
           WriteIn(alternate, context, size.value, WithoutWords(size.tolerance), stack, size.alternatePrecision,
                   size.alternateTolerancePrecision) +
           L"]";
}
