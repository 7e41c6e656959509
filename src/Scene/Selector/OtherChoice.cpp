/*
 * Tries out on the picking state what a click on each candidate would select, and from that
 * decides whether Select Other is offered and what it lists. The candidates are the state's last
 * selection set: PrepareCandidates thins it out in place and Show then passes it on, so they are
 * called in that order. Each trial changes what the state previews, so PreviewAgain has to follow.
 */
#include "Scene/Selector/OtherChoice.h"

#include "Scene/Selector/Resources.h"
#include "Scene/Selector/SelectOther.h"
#include "Scene/Selector/SelectSorter.h"
#include "Scene/Selector/SelectorState.h"
#include "VO/SceneView.h"
#include "VO/SelectionOptions.h"
#include "VOData/Selection.h"

bool QVxOtherChoice::HasSeveralCandidates(const SmartPtr<ZOxSelectionSet>& candidates) const
{
    // The count must exceed 0 or 1: a single candidate is enough after a hidden one or in a sorted
    // pick, otherwise it takes two.
    return candidates && candidates->GetCount() > (m_isHidden || VOxSelectionOptions::UseSortedSelection() ? 0 : 1);
}

bool QVxOtherChoice::IsAllowed() const
{
    return !m_state->IsFlagOn(QVxSelectorState::NoExternalSel | QVxSelectorState::NoExternalSelButBrowser);
}

bool QVxOtherChoice::ShowSelectOther(const SmartPtr<VOxSelection>& highlighted) const
{
    const SmartPtr<ZOxSelectionSet> candidates = m_state->GetLastSelectionSet();
    if (!HasSeveralCandidates(candidates) || !IsAllowed())
        return false;

    // Set during the trials and the renewed preview, so that the state can tell them from real
    // clicks.
    m_state->SetFlag(QVxSelectorState::CheckingSelectOther);
    const auto choices = MakeCounted<ZOxSelectionSet>();
    bool isFirst = true, isPrevented = false;
    // Loops over a copy, which stays valid whatever OnSelect does to the set.
    for (const SmartPtr<ZOxSelection>& selection : ZOxSelectionSet::List(candidates->GetSelections())) {
        const auto candidate = DynamicCast<VOxSelection>(selection);
        if (!candidate)
            continue;
        // The call stands before the || so that each candidate is asked, even after one has
        // prevented the list. Only the first scene selection gets true.
        isPrevented = candidate->PreventsSelectOther(std::exchange(isFirst, false)) || isPrevented;
        if (candidate->TriggersSelectOther())
            m_state->OnSelect(candidate, choices);
    }
    PreviewAgain(highlighted);
    m_state->ClearFlag(QVxSelectorState::CheckingSelectOther);
    return !isPrevented && HasSeveralCandidates(choices);
}

void QVxOtherChoice::PreviewAgain(const SmartPtr<VOxSelection>& highlighted) const
{
    const auto highlight = MakeCounted<ZOxSelectionSet>();
    if (highlighted)
        m_state->OnSelect(highlighted, highlight);
    else
        m_state->OnChangeSelect(highlight, nullptr);
}

void QVxOtherChoice::AskAfterHover(VOxSceneView& view)
{
    m_isAfterHover = true;
    view.PostMessage(WM_COMMAND, ID_SELECT_OTHER);
}

bool QVxOtherChoice::PrepareCandidates(bool isAfterHover, const SmartPtr<VOxSelection>& highlighted) const
{
    const SmartPtr<ZOxSelectionSet> candidates = m_state->GetLastSelectionSet();
    // For a StaticCmd the candidates stay as they were picked, with no trial.
    if (!m_state->IsFlagOn(QVxSelectorState::StaticCmd)) {
        ZOxSelectionSet::List choices;
        for (const SmartPtr<ZOxSelection>& selection : ZOxSelectionSet::List(candidates->GetSelections())) {
            // A new set for each trial: if it stays empty, a click on this candidate would select
            // nothing, and it is dropped.
            const auto highlight = MakeCounted<ZOxSelectionSet>();
            if (const auto candidate = DynamicCast<VOxSelection>(selection))
                m_state->OnSelect(candidate, highlight);
            if (!highlight->IsEmpty())
                choices.push_back(selection);
        }
        candidates->SetSelections(std::move(choices));
        PreviewAgain(highlighted);
    }
    return isAfterHover ? !candidates->IsEmpty() : HasSeveralCandidates(candidates);
}

void QVxOtherChoice::Show(VOxSceneView* view, const PkGePoint3d& point, bool isAfterHover) const
{
    QVxAnotherPickContext pick(view, point);
    pick.filter = m_state->GetFilter();
    pick.sorter = m_state->GetSorter();
    pick.adjustor = m_state->GetAdjustor();
    if (m_state->IsFlagOn(QVxSelectorState::SelectOtherThroughState))
        pick.state = m_state;
    QVxSelectOther::Get().Show(m_state->GetLastSelectionSet(), view, !isAfterHover,
                               m_state->IsFlagOn(QVxSelectorState::StaticCmd), pick);
}

void QVxOtherChoice::Preview(const SmartPtr<ZOxSelectionSet>& preview, const SmartPtr<ZOxSelectionSet>& entry)
{
    // Visibility is saved only when the set changes. Saving it at each entry would store the true
    // that is set below, and EndPreview could no longer restore the old value.
    if (m_preview != preview) {
        EndPreview();
        m_preview = preview;
        m_wasAlwaysVisible = preview->IsAlwaysVisible();
    }
    preview->SetAlwaysVisible(true);
    preview->SetSelections(entry);
}

void QVxOtherChoice::EndPreview()
{
    if (m_preview)
        m_preview->SetAlwaysVisible(m_wasAlwaysVisible);
    m_preview = nullptr;
}
