/*
 * Turns the values of a sheet-metal style into parameters in a fragment of their own, apart from
 * those of the component. A state creates that fragment in its constructor, CopyToFragment fills
 * it, and the destructor deletes the parameters again.
 */
#include "QiKy/RuleStyle.h"

#include "WyKernel/UnitUtil.h"
#include "tqu/ValueImpl.h"

TQU_META_IMPL(ZUxSheetMetalRuleStyle, KYxNode)
TQU_META_IMPL(ZUxRuleStyleOverrideAttr, KYxAttribute)
TQU_META_IMPL(ZUxPrivateParameterStyleAttr, KYxAttribute)
TQU_META_IMPL(ZUxSheetMetalRuleStyleState, TQuIDed)
TQU_META_IMPL(ZUxUserSettingsAttribute, KYxAttribute)

ZUxSheetMetalRuleStyle::ZUxSheetMetalRuleStyle(const std::wstring& name)
{
    SetName(name);
}

ZUxUserSettingsAttribute::ZUxUserSettingsAttribute() = default;

ZUxPrivateParameterStyleAttr::ZUxPrivateParameterStyleAttr(const TQuRef<ZUxSheetMetalRuleStyle>& style)
    : m_style(this, style, "style")
{
}

ZUxRuleStyleOverrideAttr::ZUxRuleStyleOverrideAttr(const TQuRef<ZUxSheetMetalRuleStyle>& style)
    : m_style(this, style, "style")
{
}

ZUxSheetMetalRuleStyleState::ZUxSheetMetalRuleStyleState(const TQuRef<KYxFragment>& component,
                                                         const TQuRef<ZUxSheetMetalRuleStyle>& style)
    : m_style(style)
{
    // Without a component there is no fragment, and both CopyToFragment and the destructor do
    // nothing. The new fragment shares the component's owner and unit manager but lives in the
    // transient segment.
    if (component)
        m_fragment = TQuOwned<KYxFragment>(
            TQuNew<KYxFragment>(TQu::TransientSegment(), component->GetOwner(), component->GetUnitManager()));
}

ZUxSheetMetalRuleStyleState::~ZUxSheetMetalRuleStyleState()
{
    if (!m_fragment.get())
        return;
    // Collected before any is deleted, so that the loop over the variables is finished by then.
    std::vector<TQuRef<KYxScalar>> values;
    for (const auto& [id, value] : m_fragment->GetVariables())
        values.push_back(value);
    for (auto value = values.rbegin(); value != values.rend(); ++value) // what names others goes first
        TQuRefDeleteTarget(*value);
}

void ZUxSheetMetalRuleStyleState::CopyToFragment()
{
    // Goes in the style's order, because an equation may name the values before it.
    if (m_fragment.get() && m_style)
        for (const ZUxRuleValue& value : m_style->GetValues()) {
            KYxUnitComplex unit;
            TQuRef<KYxReal> real;
            if (KYxUnitUtil::ParseUnit(value.unit, unit) &&
                m_fragment->NewUserParameter(value.name, value.equation, unit, real).IsOk())
                real->SetDocumentParameter(true);
        }
}
