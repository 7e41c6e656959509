/*
 * Turns the values of a weld into formatted texts. GetWeldFeatureData first writes those that have
 * a parameter, then derives others from them: spacing or pitch, the leg from a throat, and the
 * second leg from the first. Units, precision and the choice of naming sizes must be set on the
 * data before that call, since the texts are made at once and don't follow later changes.
 */
#include "Fusari/WeldData.h"

#include "Fusari/Resources.h"
#include "WyKernel/UnitUtil.h"

#include <numbers>

KYxWeldData::KYxWeldData(const TQuRef<KYxUnitManager>& units)
    : m_units(units), m_system(units ? units->System() : KYxUnitSystem())
{
}

bool KYxWeldData::IsIntermittent() const
{
    return !GetText(KYxWeldValue::Length).empty();
}

JAxResult KYxWeldmentUtil::GetWeldFeatureData(const TQuRef<KYxWeldFeature>& weld, KYxWeldData& data, const BodyMap&)
{
    if (!weld)
        return JAxResult(MSG_WELD_GONE);
    data.m_type = weld->GetWeldKind();
    const KYxWeldDefinition definition = weld->GetDefinition();
    data.m_contour = definition.contour;
    const KYxUnitContext context(data.m_units);
    // The parameter only lends its unit here, so that a derived value can be written like the one
    // it comes from.
    const auto write = [&](KYxWeldValue place, const KYxReal& parameter, double value) {
        const KYxUnitComplex unit = data.m_system.UnitOf(parameter.GetUnit().BaseType());
        data.m_texts[size_t(place)] =
            KYxUnitUtil::FormatNumeric(context, value / unit.InternalFactor(), data.m_precision);
    };
    data.m_texts = {};
    for (size_t i = 0; i < data.m_texts.size(); ++i)
        if (const TQuRef<KYxReal> parameter = weld->GetParameter(KYxWeldValue(i)))
            write(KYxWeldValue(i), *parameter, parameter->GetValue());
    // Some standards write the pitch, others what is left between the beads.
    const TQuRef<KYxReal> length = weld->GetParameter(KYxWeldValue::Length),
                          pitch = weld->GetParameter(KYxWeldValue::Pitch),
                          spacing = weld->GetParameter(KYxWeldValue::Spacing);
    // A length of 50 with a pitch of 150 leaves a spacing of 100, and the reverse. If all three
    // are there, the pitch decides.
    if (length && pitch)
        write(KYxWeldValue::Spacing, *pitch, pitch->GetValue() - length->GetValue());
    else if (length && spacing)
        write(KYxWeldValue::Pitch, *spacing, spacing->GetValue() + length->GetValue());
    const TQuRef<KYxReal> size = weld->GetParameter(KYxWeldValue::SmallLeg);
    if (definition.isThroatGiven && !data.m_namesSize && size) {
        const double leg = weld->GetLeg(); // 0 while there is no bead: the corner was most likely a right one
        write(KYxWeldValue::SmallLeg, *size, leg > 0 ? leg : size->GetValue() * std::numbers::sqrt2);
    }
    data.m_sizeLetter = !data.m_namesSize ? L"" : definition.isThroatGiven ? L"a" : L"z";
    // This comes after the leg was derived from the throat, as it copies that text.
    if (std::wstring& second = data.m_texts[size_t(KYxWeldValue::Size)]; second.empty() || definition.isThroatGiven)
        second = data.GetText(KYxWeldValue::SmallLeg);
    return {};
}

bool KYxWeldmentUtil::IsR14FilletWeldFeature(const KYxWeldSide& side)
{
    return side && side.GetTypeId() == KYxFilletWeld::g_guid;
}
