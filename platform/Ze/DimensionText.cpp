#include "Ze/DimensionText.h"

#include "WyKernel/Fragment.h"
#include "WyKernel/UnitUtil.h"
#include "ky/Component/DimensionSettings.h"

#include <algorithm>

namespace {
using Info = KYxRealToleranceInfo;

class Writer
{
public:
    explicit Writer(const KYxReal& parameter)
        : m_parameter(parameter), m_deviations(parameter.GetDeviations()), m_fragment(parameter.GetFragment()),
          m_units(m_fragment ? m_fragment->GetUnitManager() : nullptr), m_exact(m_units)
    {
        if (KYxUnitDisplaySettings* settings = m_exact.DisplaySettings())
            settings->fullValue = true;
    }

    std::wstring Value() const
    {
        return Write(m_units, m_parameter.GetNominalValue(), m_parameter.GetTolerance().precision);
    }
    std::wstring PreciseValue() const { return Write(m_exact, m_parameter.GetNominalValue()); }

    std::wstring WithTolerance(const KYxStandardTolerances& standard) const
    {
        const Info& tolerance = m_parameter.GetTolerance();
        const std::wstring& fit = tolerance.holeClass.empty() ? tolerance.shaftClass : tolerance.holeClass;
        switch (tolerance.type) {
        case Info::Basic:
            return Value();
        case Info::Symmetric:
            return Value() + Symmetric(m_deviations->upper);
        case Info::Deviation:
            return Value() + L" " + Deviations();
        case Info::LimitsStacked:
        case Info::LimitsLinear:
            return Limits();
        case Info::Maximum:
            return Value() + L" MAX";
        case Info::Minimum:
            return Value() + L" MIN";
        case Info::FitsStacked:
        case Info::FitsLinear:
            return Value() + L" " + fit;
        case Info::FitsLimits:
            return Value() + L" " + fit + (m_deviations ? L" (" + Limits() + L")" : L"");
        case Info::FitsTolerance:
            return Value() + L" " + fit + (m_deviations ? L" (" + Deviations() + L")" : L"");
        case Info::Default:
            break;
        }
        const KYxStandardTolerance* found = FindStandard(standard);
        return found ? Value() + Symmetric(Read(found->tolerance)) : Value();
    }

private:
    std::wstring Write(KYxUnitContext context, double value, int precision = -1) const
    {
        if (KYxUnitDisplaySettings* settings = context.DisplaySettings(); settings && precision >= 0)
            settings->linearPrecision = settings->angularPrecision = uint16_t(precision);
        const KYxUnit::EnglishLengthDisplay display = m_parameter.GetLengthDisplay();
        const bool isChosen = display == KYxUnit::Fractional || display == KYxUnit::FeetAndInches;
        return isChosen && m_parameter.GetUnit().GetSimpleUnit().IsImperialLength()
                   ? KYxUnitUtil::FormatLength(context, value, display)
                   : KYxUnitUtil::ConvertAndDisplayDouble(context, nullptr, m_parameter.GetUnit(), value);
    }
    std::wstring Number(double value) const // in the unit of the parameter
    {
        return KYxUnitUtil::FormatNumeric(m_exact, value / m_parameter.GetUnit().InternalFactor());
    }
    double Read(const std::wstring& text) const
    {
        double value = 0;
        KYxUnitUtil::EqnIsDouble(text, value, m_fragment ? m_fragment->GetUnitManager() : nullptr, m_fragment,
                                 &m_parameter.GetUnit());
        return value;
    }
    std::wstring Symmetric(double deviation) const { return L" ±" + Number(std::abs(deviation)); }
    std::wstring Deviations() const
    {
        const auto write = [this](double value) { return (value > 0 ? L"+" : L"") + Number(value); };
        return write(m_deviations->upper) + L"/" + write(m_deviations->lower);
    }
    std::wstring Limits() const
    {
        return Write(m_exact, m_parameter.GetNominalValue() + m_deviations->lower) + L" – " +
               Write(m_exact, m_parameter.GetNominalValue() + m_deviations->upper);
    }
    const KYxStandardTolerance* FindStandard(const KYxStandardTolerances& standard) const
    {
        const KYxUnitDisplaySettings* settings = m_units.DisplaySettings();
        if (!standard.areUsed || !settings)
            return nullptr;
        const bool isAngle = m_parameter.GetUnit().GetSimpleUnit().Type() == KYxUnitSimple::Angle;
        const int own = m_parameter.GetTolerance().precision;
        const int precision = own >= 0 ? own : isAngle ? settings->angularPrecision : settings->linearPrecision;
        const std::vector<KYxStandardTolerance>& all = isAngle ? standard.angular : standard.linear;
        const auto found = std::ranges::find(all, precision, &KYxStandardTolerance::precision);
        return found == all.end() ? nullptr : &*found;
    }

    const KYxReal& m_parameter;
    const std::optional<KYxStandardToleranceTables::Deviations> m_deviations; // always there, but for fits
    const TQuRef<KYxFragment> m_fragment;
    const KYxUnitContext m_units;
    KYxUnitContext m_exact;
};
} // namespace

std::wstring ZExMakeDimensionText(const KYxReal& parameter)
{
    const TQuDatabase* database = TQu::DatabaseOf(&parameter);
    const TQuRef<KYxDimensionSettings> settings = database ? KYxDimensionSettings::Of(*database) : nullptr;
    const Writer writer(parameter);
    switch (settings ? settings->GetDisplay() : KYxDimensionSettings::Value) {
    case KYxDimensionSettings::Name:
        return parameter.GetName();
    case KYxDimensionSettings::Expression:
        return parameter.GetName() + L" = " + parameter.GetEquation();
    case KYxDimensionSettings::Tolerance:
        return writer.WithTolerance(settings->GetStandardTolerances());
    case KYxDimensionSettings::PreciseValue:
        return writer.PreciseValue();
    default:
        return writer.Value();
    }
}
