/*
 * Holds a working copy of a rule's data for a page and computes the named values from it on
 * demand. GetState builds the computed state from the copy and keeps it; SetRuleStyle and Set drop
 * it, so that the next lookup sees the new values. The state is made and dropped while nothing is
 * recorded, which keeps it out of undo.
 */
#include "QvSrv/SheetMetal/RuleStylePageData.h"

#include "WyKernel/UnitUtil.h"
#include "ZOSrv/SceneDoc.h"
#include "ky/Component/Component.h"
#include "tqu/Unrecorded.h"

QVxSheetMetalRuleStylePageData::QVxSheetMetalRuleStylePageData(const TQuRef<ZUxSheetMetalRuleStyle>& style,
                                                               ZOxSceneDoc* document)
    : m_document(document)
{
    SetRuleStyle(style);
}

// The state is left out: the copy makes its own when a name is first looked up.
QVxSheetMetalRuleStylePageData::QVxSheetMetalRuleStylePageData(const QVxSheetMetalRuleStylePageData& other)
    : m_document(other.m_document), m_style(other.m_style), m_data(other.m_data)
{
}

QVxSheetMetalRuleStylePageData::~QVxSheetMetalRuleStylePageData()
{
    const TQuUnrecorded unrecorded;
    // Dropped by hand while the guard above still exists; the members are destroyed only after the
    // body, when recording would be on again.
    m_state.reset();
}

void QVxSheetMetalRuleStylePageData::SetRuleStyle(const TQuRef<ZUxSheetMetalRuleStyle>& style)
{
    const TQuUnrecorded unrecorded;
    m_state.reset();
    m_style = style;
    // Without a style the page starts from default data.
    m_data = style ? style->GetData() : ZUxSheetMetalRuleData();
}

void QVxSheetMetalRuleStylePageData::Set(std::wstring& value, const std::wstring& text)
{
    const TQuUnrecorded unrecorded;
    // The old state was computed from the old text, so it goes before the value changes.
    m_state.reset();
    value = text;
}

TQuRef<ZOxMaterialStyle> QVxSheetMetalRuleStylePageData::GetMaterialStyle() const
{
    return TQuRefCast<ZOxMaterialStyle>(KUxStylesManager::FindStyle(m_document->GetTQuDb(), m_data.material));
}

void QVxSheetMetalRuleStylePageData::SetMaterialStyle(const TQuRef<ZOxMaterialStyle>& style)
{
    // Only the name is kept, and no style means an empty name.
    m_data.material.name = style ? style->GetStyleName() : std::wstring();
}

TQuRef<ZUxSheetMetalUnfoldStyle> QVxSheetMetalRuleStylePageData::GetUnfoldStyle() const
{
    return TQuRefCast<ZUxSheetMetalUnfoldStyle>(KUxStylesManager::FindStyle(m_document->GetTQuDb(), m_data.unfoldRule));
}

void QVxSheetMetalRuleStylePageData::SetUnfoldStyle(const TQuRef<ZUxSheetMetalUnfoldStyle>& style)
{
    m_data.unfoldRule.name = style ? style->GetStyleName() : std::wstring();
}

KYxUnitComplex QVxSheetMetalRuleStylePageData::GetDistanceUnit() const
{
    const TQuRef<KYxComponent> component = KYxComponent::Of(m_document->GetTQuDb());
    const TQuRef<KYxUnitManager> units = component ? component->GetUnitManager() : nullptr;
    // Without a component or its units, the length unit of a default unit system serves.
    return units ? units->System().Length() : KYxUnitSystem().Length();
}

// The state is made when somebody asks for a name: typing changes the values more often.
const ZUxSheetMetalRuleStyleState& QVxSheetMetalRuleStylePageData::GetState() const
{
    if (!m_state) {
        const TQuUnrecorded unrecorded;
        const TQuRef<KYxComponent> component = KYxComponent::Of(m_document->GetTQuDb());
        // Without a component the state gets no fragment.
        m_state = TQuOwned<ZUxSheetMetalRuleStyleState>(TQuNew<ZUxSheetMetalRuleStyleState>(
            TQu::TransientSegment(), component ? component->GetFragment() : nullptr, m_style));
        m_state->CopyToFragment(m_data.GetValues()); // what can't be computed isn't known
    }
    return *m_state;
}

KYxReal* QVxSheetMetalRuleStylePageData::Find(const std::wstring& name, void* pageData)
{
    // The signature is that of a lookup callback, so the page data comes as a bare pointer. It
    // must point to an object of exactly this class, as the cast can't check it.
    const ZUxSheetMetalRuleStyleState& state = static_cast<QVxSheetMetalRuleStylePageData*>(pageData)->GetState();
    return KYxUnitUtil::CurrentVariableLookupFn(name, state.GetFragment().get());
}
