/*
 * Writes values as texts in a document's units and sorts parameters by what they measure. Where a
 * text has to read back as the same value, it is parsed again and given more digits until it does.
 */
#include "QvSrv/Dimension/UnitUtil.h"

#include "WyKernel/Real.h"
#include "WyKernel/UnitUtil.h"
#include "ZOSrv/SceneDoc.h"

QVxUnitUtil::EUnitType QVxUnitUtil::GetUnitType(const TQuRef<KYxReal>& parameter)
{
    // A missing parameter gets an empty dimension, which matches none of the three below and so
    // gives AnyUnit.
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
    // Starts far from any ordinary value, so that the loop writes at least one text.
    double readBack = std::numeric_limits<double>::max();
    value = KYxUnitUtil::RoundRest(value);
    // With precision 2 and resolution 0.001, 0.126 is first written as 0.13, which is off by
    // 0.004; the next pass writes 0.126 and the loop ends. After 20 passes the last text is
    // returned even if it is still off.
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
    return unit.GetSimpleUnit().IsImperialLength();
}

bool QVxUnitUtil::IsImperialCurrentUnitSystem(const KYxUnitContext& units)
{
    return units.System().Length().IsImperialLength();
}

std::wstring QVxUnitUtil::ConvertValueFormat(KYxUnitContext units, double value, KYxUnit::EnglishLengthDisplay display)
{
    // Has to be set before formatting, which takes its settings from these units.
    if (KYxUnitDisplaySettings* settings = units.DisplaySettings())
        settings->fullValue = true;
    return KYxUnitUtil::FormatLength(units, value, display);
}
