/*
 * Ties a select button to a picking step through two observers. One watches the step: it presses
 * the button, renews the prompt, swaps the selection set or lets go when the step is destroyed.
 * The other, the synchronizer, watches the current set and copies its count and filled state to
 * the button. SetSelectorState starts and ends the tie, releasing the old step before taking the
 * new one. Named filters are kept in the button and written into the step's own filter when one is
 * activated.
 */
#include "Control/Hosted/UIMSelectButton.h"

#include "KU/SelectionFilter.h"
#include "Pravik/Dialog.h"
#include "Scene/Selector/SelectorState.h"
#include "WJ/PreferenceColorUtil.h"

// --- The button follows a selection set -----------------------------------------------------------------------------

QVxUIMSelectButtonSynchronizer::QVxUIMSelectButtonSynchronizer(SmartPtr<ZOxSelectionSet> selections,
                                                               QVxUIMSelectButton& button)
    : m_selections(std::move(selections)), m_button(button)
{
    // Shows what the set already holds, as the observer hears only of later changes.
    Update();
    m_selections->AddObserver(this);
}

// The set may end with its last reference, which is no reason to disable the button.
QVxUIMSelectButtonSynchronizer::~QVxUIMSelectButtonSynchronizer()
{
    // The set can outlive this object and would go on calling it. m_selections still holds the set
    // here, as members are released after the destructor's body.
    m_selections->RemoveObserver(this);
}

void QVxUIMSelectButtonSynchronizer::OnSetDeleted()
{
    m_button.EnableWindow(FALSE);
}

void QVxUIMSelectButtonSynchronizer::Update()
{
    // Both values are read from the set and not from what was added or removed, so one selection
    // and a whole set take the same path. With 3 selected the label gets 3 and the button is
    // filled; with 0 it is not filled.
    m_button.UpdateButtonLabelCount(m_selections->GetCount());
    m_button.SetFilledState(!m_selections->IsEmpty());
}

// --- And a picking step ----------------------------------------------------------------------------------------------

QVxUIMSelectButton::~QVxUIMSelectButton()
{
    // The step may outlive the button, whose observer is a member and would be left registered.
    SetSelectorState(nullptr);
}

void QVxUIMSelectButton::SetSelectorState(QVxSelectorState* state)
{
    // The filters must go before DetachSelector, since the step's filter is reached through
    // m_state. They belong to the old step: those of a new one are to be added after this call.
    if (m_state) {
        if (!m_filters.empty()) // otherwise the step keeps the filter that it came with
            RemoveAllSelectionFilters();
        DetachSelector();
    }
    if (state)
        AttachSelector(*state);
}

void QVxUIMSelectButton::AttachSelector(QVxSelectorState& state)
{
    // Must be set before SetPrompt, which would otherwise store the key but give the step no text.
    m_state = &state;
    ResetSelectionSet(state.GetSelectionSet());
    state.SetFlag(QVxSelectorState::EnterToCommit);
    state.RegisterObserver(&m_observer);
    SetPrompt(GetDefaultPromptKey());
}

void QVxUIMSelectButton::DetachSelector()
{
    // Callers make sure that there is a step. m_state is already null when UnregisterObserver
    // runs, so whatever that call sets off finds the button without one.
    m_synchronizer.reset();
    std::exchange(m_state, nullptr)->UnregisterObserver(&m_observer);
}

void QVxUIMSelectButton::ResetSelectionSet(const SmartPtr<ZOxSelectionSet>& selections)
{
    // The old synchronizer goes first, so that two never write to the same button. With a null set
    // none follows, and OnClear then does nothing.
    m_synchronizer.reset();
    if (!selections)
        return;
    m_synchronizer = std::make_unique<QVxUIMSelectButtonSynchronizer>(selections, *this);
    // The colour is put on the set itself; a button without one leaves the set's colour alone.
    if (GetColorIndex() != kNoColor)
        selections->SetColor(QojPreferenceColorUtil::GetPreferenceColorFromIndex(GetColorIndex()));
}

void QVxUIMSelectButton::QVxUIMSelectorStateObserver::OnSelectorActivated(QVxSelectorState*)
{
    if (m_button.m_followsState)
        m_button.SetDownState(true);
}

void QVxUIMSelectButton::QVxUIMSelectorStateObserver::OnSelectorTerminated(QVxSelectorState*)
{
    if (m_button.m_followsState)
        m_button.SetDownState(false);
}

void QVxUIMSelectButton::QVxUIMSelectorStateObserver::OnSelectionSetChanged(QVxSelectorState* state)
{
    // The step now uses another set, so the synchronizer is made anew and the new set gets the
    // button's colour too.
    m_button.ResetSelectionSet(state->GetSelectionSet());
}

void QVxUIMSelectButton::QVxUIMSelectorStateObserver::OnFlagsChanged(QVxSelectorState*, uint32_t oldFlags,
                                                                     uint32_t newFlags)
{
    // The exclusive or leaves just the flags that changed. These two decide between the prompt for
    // one item and that for several, so going from neither to SelectOne renews it, and a change of
    // other flags does not.
    if ((oldFlags ^ newFlags) & (QVxSelectorState::SelectOne | QVxSelectorState::ReplaceOnPick))
        m_button.UpdatePrompt();
}

void QVxUIMSelectButton::QVxUIMSelectorStateObserver::OnSelectorDestroyed(QVxSelectorState*)
{
    // Detaching first makes m_state null, so the removal below clears the button's filters without
    // reaching into the step. SetSelectorState uses the opposite order because its step is still
    // alive.
    m_button.DetachSelector();
    m_button.RemoveAllSelectionFilters(); // the state's own filter may have gone before it
}

// --- Prompt ----------------------------------------------------------------------------------------------------------

void QVxUIMSelectButton::SetPrompt(const std::wstring& key)
{
    // Kept so that a change of flags can rebuild the text. AttachSelector puts the default key
    // here, so a key of one's own has to be set after the step.
    m_promptKey = key;
    UpdatePrompt();
}

void QVxUIMSelectButton::UpdatePrompt()
{
    if (!m_state || m_promptKey.empty())
        return;
    const bool several = !m_state->IsFlagOn(QVxSelectorState::SelectOne | QVxSelectorState::ReplaceOnPick);
    m_state->SetUseStatusStr(true);
    m_state->SetStatusStr(JEVxPropertyPanelContext::LoadSelectButtonPrompt(m_promptKey, several));
}

// --- Filters ---------------------------------------------------------------------------------------------------------

void QVxUIMSelectButton::AddSelectionFilter(const std::wstring& name, FilterItems items)
{
    // The base gets only the name; OnActivateFilter uses it to find the items here.
    m_filters.try_emplace(name, std::move(items));
    AddFilter(name);
}

void QVxUIMSelectButton::RemoveSelectionFilter(const std::wstring& name)
{
    m_filters.erase(name);
    RemoveFilter(name);
}

void QVxUIMSelectButton::RemoveAllSelectionFilters()
{
    m_filters.clear();
    RemoveAllFilters();
    // Empties the step's filter as well; without a step this does nothing.
    SetFilterItems({});
}

void QVxUIMSelectButton::SetFilterItems(const FilterItems& items)
{
    ZOxSelectionFilter* filter = m_state ? m_state->GetFilter() : nullptr;
    if (!filter)
        return;
    // Cleared first, so that the items replace the earlier ones instead of joining them.
    filter->Clear();
    for (const SmartPtr<ZOxFilterItem>& item : items)
        filter->Add(item);
}

void QVxUIMSelectButton::OnActivateFilter(const std::wstring& name)
{
    // An unknown name leaves the step's filter as it is.
    if (const auto found = m_filters.find(name); found != m_filters.end())
        SetFilterItems(found->second);
}

void QVxUIMSelectButton::OnActivateDefaultFilter()
{
    // By default the items of all named filters apply together: filters of 2 and 3 items give 5,
    // with an item that is in both added twice.
    FilterItems all;
    for (const auto& [name, items] : m_filters)
        all.insert(all.end(), items.begin(), items.end());
    SetFilterItems(all);
}

void QVxUIMSelectButton::OnClear()
{
    // Empties the set and not the button, whose label follows when the set reports the removal.
    if (m_synchronizer)
        m_synchronizer->Clear();
}

// --- Factory ---------------------------------------------------------------------------------------------------------

const QVxUIMSelectButtonFactory* QVxUIMSelectButtonFactory::Get()
{
    // Made at the first call and shared by all callers, who must not delete it.
    static const QVxUIMSelectButtonFactory factory;
    return &factory;
}

std::unique_ptr<JEVxWnd> QVxUIMSelectButtonFactory::Create(const std::wstring& className, JEVxWndContainer* container,
                                                           const std::wstring& name) const
{
    // Null for any other class name.
    return IsClassSelectButton(className) ? std::make_unique<QVxUIMSelectButton>(container, name) : nullptr;
}
