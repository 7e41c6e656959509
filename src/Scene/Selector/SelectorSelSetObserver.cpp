/*
 * Sorts changes to a step's selection set by how they arrive: sets that were removed or lost go
 * straight to the state, while a single added or removed selection is posted to the view for the
 * target. Single changes that happen during the target's own selecting are dropped, so a pick
 * doesn't return as an outside change.
 */
#include "Scene/Selector/SelectorSelSetObserver.h"

#include "Scene/Selector/SelectorState.h"
#include "Scene/Selector/SelectorTarget.h"
#include "VO/SceneView.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Command/SceneDocUI.h"

void QVxSelectorSelSetObserver::OnRemove(SmartPtr<ZOxSelectionSet> selections)
{
    m_state->OnRemoved(selections);
}

void QVxSelectorSelSetObserver::OnLost(SmartPtr<ZOxSelectionSet> selections)
{
    m_state->OnRemoved(selections);
    if (m_target)
        m_target->OnPicksLost();
}

void QVxSelectorSelSetObserver::OnOutsideChange(const SmartPtr<ZOxSelection>& selection, bool isRemoval)
{
    if (!m_target || m_target->DoingSelect() || m_state->IsSuspendedNotifyTarget(selection))
        return;
    VOxSceneView* view = m_target->GetGraphicsView();
    if (!view)
        return;

    // The command's active listener is cancelled before the change is posted; the document's
    // static command keeps its own.
    ZOxCommand* command = m_target->GetCommand();
    if (command && command->IsListenerActive() && command != view->GetDocument()->UI()->GetStaticCommand())
        command->TerminateListener(yux::kCancel);

    // Applied after the current message; by then the target may be gone, and nobody else may hold the selection.
    const auto change = std::make_shared<const QVxOutsideSelection>(QVxOutsideSelection{selection, isRemoval});
    view->PostMessage(YUX_OUTSIDE_SELECTION, reinterpret_cast<WPARAM>(m_target), reinterpret_cast<LPARAM>(change.get()),
                      {m_target->GetSerial(), change});
}
