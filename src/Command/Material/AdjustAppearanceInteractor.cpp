#include "Command/Material/AdjustAppearanceInteractor.h"

#include "Command/Input/WAxSelect.h"

int WAxAdjustAppearanceInteractor::s_nOverrideMode = 0;

WAxAdjustAppearanceInteractor::WAxAdjustAppearanceInteractor(WAxCommand* command) : WAxTavrineInteractor(command) {}

WAxAdjustAppearanceInteractor::~WAxAdjustAppearanceInteractor() = default;

bool WAxAdjustAppearanceInteractor::OnActivate()
{
    return m_select != nullptr; // nothing could be picked
}

void WAxAdjustAppearanceInteractor::OnTerminate() {}

void WAxAdjustAppearanceInteractor::InputEventSink(WAxInput&, WAxEventArgs&) {}

ZOxSelectionSet::List WAxAdjustAppearanceInteractor::Selections() const
{
    return m_select ? m_select->GetSelectionSet()->GetSelections() : ZOxSelectionSet::List();
}

SmartPtr<ZOxSelectionSet> WAxAdjustAppearanceInteractor::SelectionSet() const
{
    return m_select ? m_select->GetSelectionSet() : nullptr;
}

void WAxAdjustAppearanceInteractor::ClearSelections()
{
    if (m_select)
        m_select->Clear(true, nullptr);
}

TQuRef<ZOxRenderingStyle> WAxAdjustAppearanceInteractor::GetRenderStyleForEditPreview() const
{
    return {};
}

bool WAxAdjustAppearanceInteractor::IsOKEnabled() const
{
    return WAxTavrineInteractor::IsOKEnabled() && m_isAppearanceChosen && !Selections().empty();
}

SmartPtr<ZOxChangeRequest> WAxAdjustAppearanceInteractor::DoCreateRequest(PreviewType)
{
    return {};
}

void WAxAdjustAppearanceInteractor::OnChangeMiniToolbar() {}

void WAxAdjustAppearanceInteractor::UpdatePreview() {}
