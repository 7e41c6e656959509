/*
 * Runs commands that work on picked component interfaces. The root state registers a named
 * selection set and makes a selector that fills it; both last only until the root state
 * terminates. When the selector is done, the change state turns the picks into ids, gets a request
 * for them from the derived class and has the document process it.
 */
#include "Command/CompInterface/InterfaceSetState.h"

#include "KU/SelectionSetMgr.h"
#include "Scene/Part/EditTargetFilter.h"
#include "Scene/Special/CompInterfaceFilter.h"
#include "ZOSrv/ChangeRequest.h"
#include "ZOSrv/EditContext.h"
#include "ZOSrv/SceneDoc.h"

// --- The picks -------------------------------------------------------------------------------------------------------

QVxInterfaceSelState::QVxInterfaceSelState(const SmartPtr<ZOxSelectionSet>& picks, UINT prompt)
    : QVxSelectorState(picks, &m_ownFilter, AutoCtrl | UsePreSelection)
{
    SetStatusText(prompt);
}

YUxEventTarget* QVxInterfaceSelState::OnActivate()
{
    // The filter isn't cleared first, because it already holds what the root state's
    // AddFilterItems put in before this selector was activated.
    m_ownFilter.Add(
        MakeCounted<QVxDisallowOtherInstancesOfEditTargetFilter>(nullptr, GetEditContext()->GetScenePath()));
    GetEditContext()->CompleteFilter(&m_ownFilter);
    return QVxSelectorState::OnActivate();
}

YUxTargetStatus QVxInterfaceSelState::OnAccept(const SmartPtr<ZOxSelectionSet>&, YUxEvent*)
{
    return !GetSelectionSet()->IsEmpty() ? yux::kDone : yux::kContinue;
}

YUxEventTarget* QVxInterfaceSetState::OnActivate()
{
    m_picks = GetSelectionSetMgr()->Add(m_setName);
    m_selector = std::make_unique<QVxInterfaceSelState>(m_picks, m_prompt);
    AddFilterItems(m_selector->GetOwnFilter());
    return nullptr;
}

void QVxInterfaceSetState::OnTerminate(int64_t)
{
    // The selector was built on the set of picks, so it goes before the set does.
    m_selector.reset();
    GetSelectionSetMgr()->Remove(m_setName, m_picks);
    m_picks = nullptr;
}

void QVxInterfaceSetState::AddFilterItems(ZOxSelectionFilter& filter) const
{
    filter.Add(MakeCounted<QVxCompInterfaceFilter>(true, KYxInterfaceUtil::Any, true));
}

// --- The change ------------------------------------------------------------------------------------------------------

void QVxInterfaceChangeState::OnChildFinished(ZOxState* child, int64_t reason)
{
    // If the selector ends for another reason, such as a cancel, nothing is changed.
    if (child != GetSelector() || (reason != yux::kDone && reason != yux::kNext))
        return;
    const KYxInterfaceIds picked = QVxGetInterfaceIds(GetPicks());
    if (const SmartPtr<ZOxChangeRequest> request = picked.empty() ? nullptr : MakeRequest(picked))
        GetDocument()->ProcessChangeRequest(*request); // tells the user why it refuses

    // This runs even if no request was made or the document refused it, so no highlight or pick is
    // left over from the attempt.
    ZOxSelectionSetMgr& sets = *GetActiveDocument()->GetSelectionSetMgr();
    for (const SmartPtr<ZOxSelectionSet>& each :
         {sets.GetDrawSelectionSet(), sets.GetPreviewSelectionSet(), sets.GetPreSelectionSet(), GetPicks()})
        each->RemoveAll();
    GetActiveDocument()->UpdateAllViews();
}

KYxInterfaceIds QVxGetInterfaceIds(const SmartPtr<ZOxSelectionSet>& selections)
{
    KYxInterfaceIds interfaces;
    for (const SmartPtr<ZOxSelection>& each : selections->GetSelections()) {
        KYxInterfaceId id;
        QOxQueryCompInterface* query = nullptr;
        // Selections of other types and those that yield no id are skipped, so the result may be
        // shorter than the set, or empty.
        if (const auto interface = DynamicCast<QVxCompInterfaceSelection>(each);
            interface && interface->GetInterfaceId(id, query, true))
            interfaces.push_back(id);
    }
    return interfaces;
}
