/*
 * Writes the text of a parameter's dimension in the form that the settings of its database ask
 * for. ZExMakeDimensionText looks up these settings, builds a Writer for this one call and picks
 * one of its forms, or takes the parameter's name and equation directly. A parameter for which no
 * settings are found gets its plain value. The frame is decided apart from the text, but from the
 * same settings.
 */
#include "Ze/DimensionText.h"

#include "WyKernel/Fragment.h"
#include "WyKernel/UnitUtil.h"
#include "Ze/Annotation/DimTextItem.h"
#include "Ze/ToleranceText.h"
#include "ky/Component/DimensionSettings.h"

#include <algorithm>
#include <cmath>

namespace {
using Info = KYxRealToleranceInfo;

// Holds the parameter by reference, so it must not outlive it. It keeps two unit contexts, m_units
// for ordinary texts and m_exact for the precise value.
class Writer
{
public:
    Writer(const KYxReal& parameter, bool hasStacks)
        : m_parameter(parameter), m_hasStacks(hasStacks), m_fragment(parameter.GetFragment()),
          m_units(m_fragment ? m_fragment->GetUnitManager() : nullptr), m_exact(m_units)
    {
        // Only the exact context asks for the full value, which is what sets PreciseValue apart
        // from Value.
        if (KYxUnitDisplaySettings* settings = m_exact.DisplaySettings())
            settings->fullValue = true;
    }

    std::wstring Value() const
    {
        return Write(m_units, m_parameter.GetNominalValue(), m_parameter.GetTolerance().precision);
    }
    std::wstring PreciseValue() const { return Write(m_exact, m_parameter.GetNominalValue()); }

    // The parameter's own tolerance goes first: a standard one counts only while the own method is
    // plain. It then becomes a symmetric pair, so that 0.1 is written as +0.1 and −0.1.
    std::wstring WithTolerance(const KYxStandardTolerances& standard) const
    {
        const double size = m_parameter.GetNominalValue();
        ZExTolerance tolerance = ZExTolerance::Of(m_parameter);
        if (const KYxStandardTolerance* const found = FindStandard(standard);
            found && tolerance.method == ZExDimStyle::ePlain) {
            const double deviation = Read(found->tolerance);
            tolerance = {ZExDimStyle::eSymmetric, {{deviation, -deviation}}};
        }
        // Both numbers have as many decimals as one of them needs.
        const auto [upper, lower] = tolerance.deviations.value_or(KYxStandardToleranceTables::Deviations());
        // Limits and deviations are counted apart. With a size of 12.345 mm, ±0.1 mm and a
        // precision of 2, the limits 12.445 and 12.245 need three decimals, while the deviations
        // stay at two.
        const int ofLimits = std::max(GetDecimals(size + upper), GetDecimals(size + lower)),
                  ofDeviations = std::max(GetDecimals(upper), GetDecimals(lower));
        const auto limit = [&](double value) { return Write(m_units, value, ofLimits); };
        const auto deviation = [&](double value) { return Number(value, ofDeviations); };
        return ZExToleranceText(limit, deviation, m_hasStacks ? ZExDimTextItem::Stack : nullptr)
            .Write(Value(), size, tolerance);
    }

private:
    std::wstring Write(KYxUnitContext context, double value, int precision = -1) const
    {
        // A negative precision leaves the decimals to the context. Otherwise both settings are
        // changed, so that lengths and angles need no distinction here.
        if (KYxUnitDisplaySettings* settings = context.DisplaySettings(); settings && precision >= 0)
            settings->linearPrecision = settings->angularPrecision = uint16_t(precision);
        const KYxUnit::EnglishLengthDisplay display = m_parameter.GetLengthDisplay();
        const KYxUnitSimple unit = m_parameter.GetUnit().GetSimpleUnit();
        // Fractions, or feet and inches, are used only if the parameter's unit is an imperial
        // length and also the document's unit of length. A parameter in inches in a document in
        // millimetres is written the ordinary way.
        const bool isChosen = display == KYxUnit::Fractional || display == KYxUnit::FeetAndInches;
        return isChosen && unit.IsImperialLength() && unit == context.System().Length()
                   ? KYxUnitUtil::FormatLength(context, value, display)
                   : KYxUnitUtil::ConvertAndDisplayDouble(context, nullptr, m_parameter.GetUnit(), value);
    }
    // With as many decimals as the document wants, and more where they count.
    int GetDecimals(double value) const
    {
        constexpr double kResolution = 1e-5; // centimetres or radians
        const double unit = m_parameter.GetUnit().InternalFactor();
        int decimals = GetPrecision();
        // Adds decimals until rounding moves the value by no more than the resolution. With
        // millimetres and a precision of 2, 1.23456 cm is 12.3456 mm: 12.35 and 12.346 are too far
        // off, so the result is 4.
        for (double scale = std::pow(10, decimals);
             std::abs(std::round(value / unit * scale) / scale * unit - value) > kResolution; scale *= 10)
            ++decimals;
        return decimals;
    }
    std::wstring Number(double value, int decimals) const // in the unit of the parameter
    {
        return KYxUnitUtil::FormatNumeric(m_units, value / m_parameter.GetUnit().InternalFactor(), decimals);
    }
    double Read(const std::wstring& text) const
    {
        double value = 0;
        KYxUnitUtil::EqnIsDouble(text, value, m_fragment ? m_fragment->GetUnitManager() : nullptr, m_fragment,
                                 &m_parameter.GetUnit());
        return value;
    }
    bool IsAngle() const { return m_parameter.GetUnit().GetSimpleUnit().Type() == KYxUnitSimple::Angle; }
    int GetPrecision() const
    {
        const int own = m_parameter.GetTolerance().precision;
        const KYxUnitDisplaySettings* settings = m_units.DisplaySettings();
        // The parameter's own precision wins if it isn't negative, then that of the document for
        // the kind of unit. With neither, the result is 0.
        return own >= 0 || !settings ? std::max(own, 0)
               : IsAngle()           ? settings->angularPrecision
                                     : settings->linearPrecision;
    }
    const KYxStandardTolerance* FindStandard(const KYxStandardTolerances& standard) const
    {
        if (!standard.areUsed)
            return nullptr;
        const std::vector<KYxStandardTolerance>& all = IsAngle() ? standard.angular : standard.linear;
        // A standard tolerance belongs to a number of decimals: a length shown with two takes the
        // first linear entry of precision 2. The result points into the given tolerances and is
        // valid only as long as they are.
        const auto found = std::ranges::find(all, GetPrecision(), &KYxStandardTolerance::precision);
        return found == all.end() ? nullptr : &*found;
    }

    const KYxReal& m_parameter;
    const bool m_hasStacks;
    // The order of these members matters: m_units is initialised from m_fragment, and m_exact from
    // m_units.
    const TQuRef<KYxFragment> m_fragment;
    const KYxUnitContext m_units;
    KYxUnitContext m_exact;
};
} // namespace

static const KYxDimensionSettings* FindSettings(const KYxReal& parameter)
{
    const TQuDatabase* database = TQu::DatabaseOf(&parameter);
    return database ? KYxDimensionSettings::Of(*database).get() : nullptr;
}

std::wstring ZExMakeDimensionText(const KYxReal& parameter, bool hasStacks)
{
    const KYxDimensionSettings* const settings = FindSettings(parameter);
    const Writer writer(parameter, hasStacks);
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

bool ZExHasDimensionFrame(const KYxReal& parameter)
{
    const KYxDimensionSettings* const settings = FindSettings(parameter);
    // The display is the one for which the text comes from WithTolerance, so a frame never
    // surrounds a mere name or expression.
    return parameter.GetTolerance().type == Info::Basic && settings &&
           settings->GetDisplay() == KYxDimensionSettings::Tolerance;
}
