#include "Fusari/WeldData.h"

#include "Fusari/Resources.h"
#include "WyKernel/UnitUtil.h"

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
    data.m_contour = weld->GetDefinition().contour;
    const KYxUnitContext context(data.m_units);
    for (size_t i = 0; i < data.m_texts.size(); ++i) {
        const TQuRef<KYxReal> parameter = weld->GetParameter(KYxWeldValue(i));
        data.m_texts[i].clear();
        if (!parameter)
            continue;
        const KYxUnitComplex unit = data.m_system.UnitOf(parameter->GetUnit().BaseType());
        data.m_texts[i] = KYxUnitUtil::FormatNumeric(context, parameter->GetValue() / unit.InternalFactor());
    }
    if (std::wstring& second = data.m_texts[size_t(KYxWeldValue::Size)]; second.empty())
        second = data.GetText(KYxWeldValue::SmallLeg);
    return {};
}

bool KYxWeldmentUtil::IsR14FilletWeldFeature(const KYxWeldSide& side)
{
    return side && side.GetTypeId() == KYxFilletWeld::g_guid;
}
