#include "QvSrv/Dimension/UnitUtil.h"

#include "WyKernel/Real.h"
#include "WyKernel/UnitUtil.h"
#include "ZOSrv/SceneDoc.h"

#include <numeric>

namespace {

std::wstring WriteDecimal(KYxUnitContext units, double number)
{
    if (KYxUnitDisplaySettings* settings = units.DisplaySettings())
        settings->fullValue = true;
    return KYxUnitUtil::FormatNumeric(units, number);
}

// "14 1/2"; the number isn't negative.
std::wstring WriteFraction(const KYxUnitContext& units, double number)
{
    constexpr int kFinest = 128;
    const double parts = std::round(number * kFinest);
    if (std::abs(parts / kFinest - number) > 1e-9 || parts > 1e12)
        return WriteDecimal(units, number);
    const auto whole = static_cast<int64_t>(parts) / kFinest;
    const auto rest = static_cast<int64_t>(parts) % kFinest;
    if (!rest)
        return std::to_wstring(whole);
    const int64_t common = std::gcd(rest, int64_t(kFinest));
    const std::wstring fraction = std::to_wstring(rest / common) + L"/" + std::to_wstring(kFinest / common);
    return whole ? std::to_wstring(whole) + L" " + fraction : fraction;
}

} // namespace

QVxUnitUtil::EUnitType QVxUnitUtil::GetUnitType(const TQuRef<KYxReal>& parameter)
{
    const KYxDimension dimension = parameter ? parameter->GetUnit().BaseType() : KYxDimension{};
    constexpr KYxDimension volume{3}, length{1}, mass{0, 1};
    return dimension == volume ? VolumeUnit : dimension == length ? LengthUnit : dimension == mass ? MassUnit : AnyUnit;
}

std::wstring QVxUnitUtil::GetParameterValue(const ZOxSceneDoc& document, const TQuRef<KYxReal>& parameter)
{
    const KYxUnitContext units(KYxUnitManager::Of(document.GetTQuDb()));
    return parameter
               ? parameter->GetUnit().ReconstructString(units, parameter->GetValue(), KYxUnitSimple::ValueWithUnit)
               : std::wstring();
}

std::wstring QVxUnitUtil::WriteExactly(KYxUnitContext units, double value, const KYxUnitComplex& unit,
                                       double resolution, bool withoutUnit)
{
    constexpr int kMostDigits = 20;
    const KYxExprNumeric number(unit, value);
    std::wstring text;
    double readBack = std::numeric_limits<double>::max();
    for (int i = 0; i < kMostDigits && std::abs(value - readBack) > resolution; ++i) {
        text = number.ReconstructString(units, withoutUnit);
        KYxUnitUtil::IsValidEqn(text, readBack, units, &unit, nullptr, true);
        if (KYxUnitDisplaySettings* settings = units.DisplaySettings()) {
            ++settings->linearPrecision;
            ++settings->angularPrecision;
        }
    }
    return text;
}

bool QVxUnitUtil::IsImperialUnit(const KYxUnitComplex& unit)
{
    switch (unit.GetSimpleUnit().Code()) {
    case KYxUnitSimple::Inch:
    case KYxUnitSimple::Foot:
    case KYxUnitSimple::Yard:
    case KYxUnitSimple::Mile:
        return true;
    default:
        return false;
    }
}

bool QVxUnitUtil::IsImperialCurrentUnitSystem(const KYxUnitContext& units)
{
    return IsImperialUnit(units.System().Length());
}

std::wstring QVxUnitUtil::ConvertValueFormat(const KYxUnitContext& units, double value,
                                             KYxUnit::EnglishLengthDisplay display)
{
    const double size = std::abs(value);
    const KYxUnitSimple inch(KYxUnitSimple::Inch), foot(KYxUnitSimple::Foot), unit = units.System().Length();
    switch (display) {
    case KYxUnit::Fractional:
        return KYxUnitUtil::WithSign(value, WriteFraction(units, size / unit.InternalFactor())) + L" " + unit.GetText();
    case KYxUnit::FeetAndInches: {
        const double feet = std::floor(size / foot.InternalFactor() + 1e-9);
        const double rest = std::max(size - feet * foot.InternalFactor(), 0.0) / inch.InternalFactor();
        return KYxUnitUtil::WithSign(value, WriteDecimal(units, feet) + L"' " + WriteFraction(units, rest) + L"\"");
    }
    default:
        return WriteDecimal(units, value / unit.InternalFactor()) + L" " + unit.GetText();
    }
}
