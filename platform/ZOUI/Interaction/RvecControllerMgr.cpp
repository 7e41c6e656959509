/*
 * Makes the value behind a toolbar item on the first request for it and hands edits, focus, texts
 * and input events on to the values. The map by item owns them. Calls that concern all values walk
 * the map in the order of the items, while calls about a modifier first look for the value that
 * says it stands for that modifier and dimension. The search for the active value looks into the
 * inputs that the values name, so OnInputGone has to come before the next search once an input is
 * destroyed.
 */
#include "ZOUI/Interaction/RvecControllerMgr.h"

#include "ZOUI/Interaction/Interactor.h"
#include "ZOUI/Interaction/RvecDataSource.h"

#include <algorithm>

// A count instead of a flag lets scopes nest: with two open, the end of the inner one leaves 1,
// and lists still keep their texts.
int ZOxDontSyncListCtrl::s_count = 0;

ZOxSynchronizedRvecs* ZOxRvecControllerMgr::RegisterRvec(const std::wstring& item)
{
    if (ZOxSynchronizedRvecs* value = GetRvecByControlId(item))
        return value;
    std::unique_ptr<ZOxSynchronizedRvecs> value = m_makeValue(item);
    // Null from the factory isn't stored, so the next call for the item asks the factory again.
    return value ? (m_values[item] = std::move(value)).get() : nullptr;
}

ZOxSynchronizedRvecs* ZOxRvecControllerMgr::GetRvecByControlId(const std::wstring& item) const
{
    const auto found = m_values.find(item);
    return found == m_values.end() ? nullptr : found->second.get();
}

void ZOxRvecControllerMgr::UpdateRvecStates()
{
    for (const auto& [item, value] : m_values)
        value->UpdateMtbEditCtrl();
}

bool ZOxRvecControllerMgr::IsEditInProgress() const
{
    return std::ranges::any_of(m_values, [](const auto& each) { return each.second->IsEditInProgress(); });
}

void ZOxRvecControllerMgr::CommitEditingValues()
{
    for (const auto& [item, value] : m_values)
        value->CommitEditing();
}

void ZOxRvecControllerMgr::CommitMRUValues()
{
    for (const auto& [item, value] : m_values)
        value->CommitValueToMRU();
}

void ZOxRvecControllerMgr::CancelEditing()
{
    for (const auto& [item, value] : m_values)
        value->CancelEditing();
}

// --- Values of an interactor's inputs --------------------------------------------------------------------------------

ZOxSynchronizedRvecs* ZOxRvecControllerMgr::MatchingRvec(const WAxRvecModifierDataSource& source) const
{
    const auto found = std::ranges::find_if(
        m_values, [&](const auto& each) { return each.second->IsOf(source.Modifier(), source.Dimension()); });
    // A source without a modifier gives null here, whatever a value answers for a null input.
    return source.Modifier() && found != m_values.end() ? found->second.get() : nullptr;
}

ZOxSynchronizedRvecs* ZOxRvecControllerMgr::GetActiveRvec() const
{
    const auto isActive = [](const auto& each) {
        const auto* modifier = dynamic_cast<const WAxModifier*>(each.second->GetInput());
        const WAxInteractor* interactor = modifier ? modifier->Interactor() : nullptr;
        // Fields of one modifier differ by dimension: while dimension 1 is active, the field of
        // dimension 0 doesn't match, even though its modifier is the active input.
        return interactor && each.second->IsOf(modifier, modifier->ActiveDimension()) &&
               (modifier == interactor->QuasiActiveModifier() || modifier == interactor->ActiveInput());
    };
    const auto found = std::ranges::find_if(m_values, isActive);
    return found == m_values.end() ? nullptr : found->second.get();
}

void ZOxRvecControllerMgr::SetFocus(EUiSource source, bool selectAll)
{
    if (ZOxSynchronizedRvecs* value = GetActiveRvec()) {
        // Set before the call, so that whatever the value does on getting the focus already sees
        // the new source. Without an active value the old source stays.
        m_source = source;
        value->SetFocus(source, selectAll);
    }
}

void ZOxRvecControllerMgr::SetDisplayText(const WAxRvecModifierDataSource& source, const std::wstring& text)
{
    if (ZOxSynchronizedRvecs* value = MatchingRvec(source))
        value->SetDisplayText(text);
}

void ZOxRvecControllerMgr::ClearDisplayText(const WAxRvecModifierDataSource& source)
{
    if (ZOxSynchronizedRvecs* value = MatchingRvec(source))
        value->ClearDisplayText();
}

void ZOxRvecControllerMgr::OnInputEvent(WAxInput& input, const WAxEventArgs& args)
{
    // The loop doesn't stop at the first match, since several values can belong to one input, one
    // for each dimension.
    for (const auto& [item, value] : m_values)
        if (value->GetInput() == &input)
            value->OnInputEvent(args);
}

void ZOxRvecControllerMgr::OnInputGone(const WAxInput* input)
{
    // The input is only compared by address and not looked into.
    for (const auto& [item, value] : m_values)
        if (value->GetInput() == input)
            value->SetDataSource(nullptr);
}
