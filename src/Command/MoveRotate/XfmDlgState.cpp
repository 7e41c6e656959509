/*
 * Runs one session with the triad: it puts the triad into the scene, lets manipulators and child
 * states change the pending transforms, and turns each finished move into a step that can be
 * undone. Pending transforms become the base ones in AcceptPendingMove, which also adds them to
 * m_history and copies them to the command state. Undo either drops what is pending or goes back
 * one entry in the history. OK, Apply and Cancel meet in End, which notes the button and asks for
 * a change to no child. The objects made in OnActivate refer to each other, so OnTerminate takes
 * them down in a fixed order.
 */
#include "Command/MoveRotate/XfmDlgState.h"

#include "Command/MoveRotate/Resources.h"
#include "Command/MoveRotate/XfmCmdState.h"
#include "Command/MoveRotate/XfmManipulators.h"
#include "Command/MoveRotate/XfmReferenceSelectors.h"
#include "Command/MoveRotate/XfmTriadSelection.h"
#include "Command/MoveRotate/XfmTriadSelectorState.h"
#include "Control/Dimension/RVECController.h"
#include "Control/MiniToolbar/NonWAxMiniToolbar.h"
#include "KU/SelectionSetMgr.h"
#include "MFC/App.h"
#include "MFC/CmdUI.h"
#include "QvVoObjects/Part/PartNode.h"
#include "QvVoObjects/SceneNodeUtil.h"
#include "Scene/Edit/EditListener.h"
#include "Scene/Selector/Resources.h"
#include "VOData/DataUtil.h"
#include "WJ/Dialog.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/EditContext.h"
#include "ZOSrv/Preferences/Preferences.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOSrv/Util.h"
#include "ZOUI/Command/Command.h"
#include "ZOUI/Command/ContextualCommands.h"
#include "ZOUI/Command/EventTarget.h"
#include "ZOUI/Command/TargetStateResolver.h"
#include "ZOUI/Frame/View.h"
#include "ZOUI/MenuContext.h"
#include "ZOUI/Resources.h"
#include "tqu/TxnMgr.h"

using T = WAxTriadTypes;

namespace {
constexpr wchar_t kSelectionSetName[] = L"TriadSegmentSelName";

ZOxPartPreferences& Preferences()
{
    return *KAxUtil::GetPreferences()->GetPartPreferences();
}
} // namespace

// The triads are no part of the model: they are out of the scene while it goes back or forth, and there again
// afterwards. Before a commit that would become a part of the undo step.
class QVx3dXfmDlgStateTxnObserver : public TQuTxnObserver
{
public:
    explicit QVx3dXfmDlgStateTxnObserver(QVx3dXfmDlgState& state) : m_state(state) {}

    // Hide and show come in pairs, but pairs may be nested: both methods look at
    // m_areNodesVisible, and a repeated call does nothing.
    void OnPreAbort(const TQuTxn&, uint32_t) override { m_state.HideTriadNodes(); }
    void OnPostAbort(uint32_t) override { m_state.ShowTriadNodes(); }
    JAxResult OnPreUndo(const TQuTxn&) override { return Hide(); }
    void OnPostUndo(const TQuTxn&) override { m_state.ShowTriadNodes(); }
    JAxResult OnPreRedo(const TQuTxn&) override { return Hide(); }
    void OnPostRedo(const TQuTxn&) override { m_state.ShowTriadNodes(); }

private:
    // The answer is always Ok, so the triads never hold up an undo or redo.
    JAxResult Hide()
    {
        m_state.HideTriadNodes();
        return JAxResult::Ok();
    }

    // The state owns this observer and so outlives it.
    QVx3dXfmDlgState& m_state;
};

// Enter in the view means OK. The other steps hear of it too.
class QVx3dXfmDlgState::KeyListener : public ZOxEventTarget
{
    DECLARE_MESSAGE_MAP()

public:
    explicit KeyListener(QVx3dXfmDlgState& state) : m_state(state) {}

    YUxTargetStatus OnKeyDown(YUxEvent* event)
    {
        // The message map leads this to OnOkCmd, so Enter gets the same check of typed values and
        // the same acceptance of a pending move.
        if (event->wParam == VK_RETURN)
            PostCommand(&m_state, DIALOG_CONFIRMED);
        return {};
    }

private:
    QVx3dXfmDlgState& m_state;
};

BEGIN_MESSAGE_MAP(QVx3dXfmDlgState::KeyListener, ZOxEventTarget)
ON_EVENT(WM_KEYDOWN, OnKeyDown)
END_MESSAGE_MAP()

BEGIN_MESSAGE_MAP(QVx3dXfmDlgState, ZOxComplexState)
ON_FRAMEWORK_EVENT(DIALOG_CONFIRMED, OnOkCmd)
ON_FRAMEWORK_EVENT(DIALOG_CANCELLED, OnCancelCmd)
ON_FRAMEWORK_EVENT(ID_APPLY, OnApplyCmd)
ON_FRAMEWORK_EVENT(ID_XFM_UNDO, OnUndoCmd)
ON_COMMAND(ID_EDIT_UNDO, OnUndoKey)
ON_UPDATE_COMMAND_UI(ID_EDIT_UNDO, OnUpdateUndoKey)
ON_FRAMEWORK_EVENT(ID_XFM_REDEFINE, OnToggleRedefineCmd)
ON_COMMAND(ID_XFM_MENU_OK, OnOkMenuCmd)
ON_COMMAND(ID_XFM_MENU_REDEFINE, OnToggleRedefineMenuCmd)
ON_UPDATE_COMMAND_UI(ID_XFM_MENU_REDEFINE, OnUpdateRedefine)
ON_COMMAND(ID_XFM_MENU_TRIAD_ONLY, OnToggleTriadOnlyMenuCmd)
ON_UPDATE_COMMAND_UI(ID_XFM_MENU_TRIAD_ONLY, OnUpdateTriadOnly)
ON_COMMAND(ID_XFM_MENU_KEEP_PENDING, OnToggleKeepPendingMenuCmd)
ON_UPDATE_COMMAND_UI(ID_XFM_MENU_KEEP_PENDING, OnUpdateKeepPending)
END_MESSAGE_MAP()

// --- Life ------------------------------------------------------------------------------------------------------------

QVx3dXfmDlgState::QVx3dXfmDlgState(QVx3dXfmCmdState& owner)
    : m_cmdState(owner), m_txnObserver(std::make_unique<QVx3dXfmDlgStateTxnObserver>(*this))
{
}

// The observer and KeyListener are defined in this source, so the code that deletes them has to
// stand here too.
QVx3dXfmDlgState::~QVx3dXfmDlgState() = default;

YUxEventTarget* QVx3dXfmDlgState::OnActivate()
{
    // Activated again without OnTerminate in between, the state keeps its triad, history and
    // children.
    if (m_isReady)
        return nullptr;
    if (const SmartPtr<ZOxSelectionSet> selected = GetPreSelectionSet())
        selected->RemoveAll();

    const ZOxSceneDoc* document = KAxDocUtil::GetServerDocument(GetActiveDocument());
    const TQuRef<KYxComponent> model = KYxComponent::Of(document->GetTQuDb());
    m_moveData = std::make_unique<QVx3dXfmMoveData>(KYxUnitManager::Of(document->GetTQuDb()));
    // Setting the value to itself isn't idle: it copies the flag into the new move data and tells
    // a derived state of it. So m_moveData has to exist by now.
    m_cmdState.SetMoveTriadOnly(m_cmdState.IfMoveTriadOnly());
    m_moveData->model = model;
    // Needed before CreateMainTriad, because MakePath and Attach both read the parent; without one
    // the triad isn't attached.
    m_moveData->sceneParent = VOxDataUtil::GetSceneTagMap().GetScene<QVxComponentNode>(model);
    CreateMainTriad();

    m_moveData->pendingTriadXform = m_cmdState.GetInitialXformOfTriad();
    m_moveData->pendingObjectXform = m_cmdState.GetInitialXformOfObject();
    // The starting place is accepted and becomes the first entry of the history. It isn't a step
    // itself but the place to which undoing the first step returns: after two moves there are
    // three entries.
    AcceptWithObject();
    m_history.push_back(GetBaseStep());
    CommitAppliedTransforms();
    UpdateMainTriad();
    // Comes after the commit, so a derived state can read the applied transforms, and before the
    // selection set exists, so no segment is selected yet.
    m_cmdState.OnActivateEvent();

    m_triadSelectionSet = MakeCounted<ZOxSelectionSet>();
    m_triadSelectionSet->SetColor(
        KAxUtil::GetPreferences()->GetColorSchemePreferences()->GetCurrentScheme()->GetPrimarySelectColor());
    GetSelectionSetMgr()->Add(kSelectionSetName, m_triadSelectionSet);

    m_editListener = std::make_unique<QVxEditListener>(m_triadSelectionSet);
    // The manipulators keep references to this state and to the move data, and the listener gets
    // plain pointers to them; OnTerminate relies on this order in reverse.
    m_axialMoveManipulator = std::make_unique<QVx3dXfmAxialMoveManipulator>(*this, *m_moveData);
    m_axialRotateManipulator = std::make_unique<QVx3dXfmAxialRotateManipulator>(*this, *m_moveData);
    m_planarMoveManipulator = std::make_unique<QVx3dXfmPlanarMoveManipulator>(*this, *m_moveData);
    m_freeMoveManipulator = std::make_unique<QVx3dXfmFreeMoveManipulator>(*this, *m_moveData);
    m_editListener->AddSetManipulator(m_axialMoveManipulator.get());
    m_editListener->AddSetManipulator(m_axialRotateManipulator.get());
    m_editListener->AddSetManipulator(m_planarMoveManipulator.get());
    m_editListener->AddSetManipulator(m_freeMoveManipulator.get());
    GetCommand()->AddListener(m_editListener.get());
    m_keyListener = std::make_unique<KeyListener>(*this);
    GetCommand()->AddListener(m_keyListener.get());

    // Set directly, since there is nothing to replace yet; OnNextState picks it up. The selector
    // takes the selection set, which therefore has to be made earlier.
    m_pendingChild = GetTriadSelector();
    BuildMiniToolbar();
    RefreshTriadItems();
    RefreshMiniToolbar();
    // Last, because until now SetNextChild only notes a child and must not start a change of
    // states.
    m_isReady = true;
    return nullptr;
}

void QVx3dXfmDlgState::OnTerminate(int64_t)
{
    // The command holds plain pointers to the listeners, so they are taken from it before they are
    // deleted. The edit listener then goes before the manipulators that it points to.
    if (ZOxCommand* command = GetCommand()) {
        command->RemoveListener(m_keyListener.get());
        command->RemoveListener(m_editListener.get());
    }
    m_keyListener.reset();
    m_editListener.reset();
    m_axialMoveManipulator.reset();
    m_axialRotateManipulator.reset();
    m_planarMoveManipulator.reset();
    m_freeMoveManipulator.reset();

    Deselect();
    if (ZOxSelectionSetMgr* sets = GetSelectionSetMgr())
        sets->Remove(kSelectionSetName, m_triadSelectionSet);
    m_triadSelectionSet = nullptr;
    DestroyMiniToolbar();
    // Both triads must leave the scene while m_moveData is still there, for DetachTriadNode finds
    // the parent in it.
    RemovePreviewTriad();
    DestroyMainTriad();
    // The triads are gone but the move data isn't, so a derived state can still ask for the
    // pending transforms here.
    m_cmdState.OnTerminateEvent();

    // The selectors refer to the move data and so go before it.
    m_triadSelector.reset();
    m_pointSelector.reset();
    m_lineSelector.reset();
    m_planeSelector.reset();
    m_moveData.reset();
    m_pendingChild = m_currentChild = nullptr;
    m_isReady = false;
}

// --- Children --------------------------------------------------------------------------------------------------------

void QVx3dXfmDlgState::SetNextChild(ZOxState* state, int64_t reason)
{
    m_pendingChild = state;
    // Before the state is ready, or without a resolver, the child just waits for the next
    // OnNextState.
    if (ZOxTargetStateResolver* resolver = m_isReady ? GetResolver() : nullptr)
        resolver->ReActivate(this, reason);
}

ZOxState* QVx3dXfmDlgState::OnNextState(ZOxState*)
{
    // Each pending child is handed out once. With none left m_currentChild becomes null, and
    // IsTriadStepActive answers false.
    return m_currentChild = std::exchange(m_pendingChild, nullptr);
}

// A child that was only replaced ends with another reason, and who follows it is known already.
void QVx3dXfmDlgState::OnChildFinished(ZOxState* child, int64_t reason)
{
    // Once End has asked for no child, the code below must not put the triad selector in its
    // place.
    if (reason != yux::kDone || m_isEnding)
        return;
    // The test for null matters: selectors are made on first use, so a null child would equal one
    // that doesn't exist yet and pass for a picker.
    const bool wasPicker =
        child && (child == m_pointSelector.get() || child == m_lineSelector.get() || child == m_planeSelector.get());
    if (wasPicker) {
        // A picked reference ends the redefinition. With the mode off and nothing selected, the
        // choice below falls to the triad selector.
        Deselect();
        SetRedefineMode(false);
        RefreshRedefineItem();
        m_cmdState.OnTriadSegmentSelectionChangeEvent();
        RefreshMiniToolbar();
    }
    // In redefine mode a child other than the triad selector is followed by the picker for the
    // selected segment. If typed coordinates end with an arrow selected, GetReferencePicker gives
    // null and the triad selector follows.
    ZOxState* picker = m_moveData->redefineMode && child != m_triadSelector.get() ? GetReferencePicker() : nullptr;
    m_pendingChild = picker ? picker : GetTriadSelector();
}

void QVx3dXfmDlgState::LeaveValueEntry()
{
    // Only typed entry is left this way; for another child, or none, the cast gives null and
    // nothing changes.
    if (dynamic_cast<QVxRVECController*>(m_currentChild))
        SetNextChild(GetTriadSelector(), yux::kDone);
}

QVx3dXfmTriadSelectorState* QVx3dXfmDlgState::GetTriadSelector()
{
    // Made on first use and kept until OnTerminate, so m_currentChild can be compared with it by
    // address. The three getters below work alike.
    if (!m_triadSelector)
        m_triadSelector = std::make_unique<QVx3dXfmTriadSelectorState>(*this, *m_moveData, m_triadSelectionSet);
    return m_triadSelector.get();
}

QVx3dXfmPointSelectorState* QVx3dXfmDlgState::GetPointSelector()
{
    if (!m_pointSelector)
        m_pointSelector = std::make_unique<QVx3dXfmPointSelectorState>(*this, *m_moveData);
    return m_pointSelector.get();
}

QVx3dXfmLineSelectorState* QVx3dXfmDlgState::GetLineSelector()
{
    if (!m_lineSelector)
        m_lineSelector = std::make_unique<QVx3dXfmLineSelectorState>(*this, *m_moveData);
    return m_lineSelector.get();
}

QVx3dXfmPlaneSelectorState* QVx3dXfmDlgState::GetPlaneSelector()
{
    if (!m_planeSelector)
        m_planeSelector = std::make_unique<QVx3dXfmPlaneSelectorState>(*this, *m_moveData);
    return m_planeSelector.get();
}

// Arrows have none: in their place coordinates are typed.
ZOxState* QVx3dXfmDlgState::GetReferencePicker()
{
    // The origin is one zone and is compared as a whole; the rotations and planes are masks over
    // several zones, so there one common bit decides.
    const EHotZone zone = GetSelectedHotZone();
    if (zone == T::OriginSphere)
        return GetPointSelector();
    if (zone & T::kAxialRotations)
        return GetLineSelector();
    if (zone & T::kPlanes)
        return GetPlaneSelector();
    return nullptr;
}

// --- The selected segment --------------------------------------------------------------------------------------------

SmartPtr<QVx3dXfmTriadSelection> QVx3dXfmDlgState::GetSelectedTriadSelection() const
{
    // Null also before the selection set is made and after it is released, so the command state
    // can ask for the segment at those times too.
    return m_triadSelectionSet ? DynamicCast<QVx3dXfmTriadSelection>(m_triadSelectionSet->GetFirst()) : nullptr;
}

QVx3dXfmDlgState::EHotZone QVx3dXfmDlgState::GetSelectedHotZone() const
{
    const SmartPtr<QVx3dXfmTriadSelection> selected = GetSelectedTriadSelection();
    return selected ? EHotZone(selected->HotZone()) : T::None;
}

int QVx3dXfmDlgState::GetSelectedHotZoneKind() const
{
    const SmartPtr<QVx3dXfmTriadSelection> selected = GetSelectedTriadSelection();
    return selected ? int(selected->GetHotZoneKind()) : 0;
}

QVx3dXfmDlgState::EAxisType QVx3dXfmDlgState::GetSelectedAxisIndex() const
{
    return T::GetAxisType(GetSelectedHotZone());
}

bool QVx3dXfmDlgState::IsTriadStepActive() const
{
    // Also guards what follows: after OnTerminate there is no current child, and m_moveData is
    // gone as well.
    if (!m_currentChild)
        return false;
    // While a picker works for a selected segment this is false, which keeps CreatePreviewTriad
    // and UpdatePreviewTriad from acting.
    return m_currentChild == m_triadSelector.get() || dynamic_cast<QVxRVECController*>(m_currentChild) ||
           (m_moveData->redefineMode && !GetSelectedTriadSelection());
}

bool QVx3dXfmDlgState::IsMovingExistingObject() const
{
    return m_cmdState.IfMovingExistingObject();
}

void QVx3dXfmDlgState::Deselect()
{
    if (m_triadSelectionSet)
        m_triadSelectionSet->RemoveAll();
}

// --- The triads ------------------------------------------------------------------------------------------------------

VOxScenePath QVx3dXfmDlgState::MakePath(const TQuRef<VOxSceneNode>& node) const
{
    VOxScenePath path = GetEditContext()->GetScenePath();
    if (path.IsEmpty()) { // nothing is edited in place
        path.Push(GetActiveDocument()->GetSceneRoot());
        path.Push(m_moveData->sceneParent);
    }
    path.Push(node);
    return path;
}

void QVx3dXfmDlgState::Attach(const TQuRef<QVx3dXfmTriadNode>& node)
{
    if (!m_moveData->sceneParent)
        return;
    m_moveData->sceneParent->AddChild(node);
    // Visibility is given for a path, so it needs the whole way down to this node and not just the
    // parent.
    QVxSceneNodeUtil::MakeNodeOccurenceVisible(*node, MakePath(node));
}

void QVx3dXfmDlgState::DetachTriadNode(const TQuRef<QVx3dXfmTriadNode>& node)
{
    if (!m_moveData->sceneParent)
        return;
    // The reverse of Attach: the attribute goes while the node still hangs below its parent.
    QVxSceneNodeUtil::RemoveOccurenceVisibilityAttribute(*node);
    m_moveData->sceneParent->RemoveChild(node);
}

void QVx3dXfmDlgState::CreateMainTriad()
{
    if (m_mainTriad)
        return;
    m_mainTriad = TQuOwned(new QVx3dXfmTriadNode(T::None, QVx3dXfmTriadNode::kAllSegments, 1));
    m_mainTriadPath = MakePath(m_mainTriad);
    Attach(m_mainTriad);
    // Tells the transaction observer that there is something to hide.
    m_areNodesVisible = true;
}

void QVx3dXfmDlgState::DestroyMainTriad()
{
    if (!m_mainTriad)
        return;
    DetachTriadNode(m_mainTriad);
    m_mainTriad.reset();
    m_mainTriadPath.Clear();
    m_areNodesVisible = false;
    UpdateViews(ZOX_UPDATE_SCENE);
}

void QVx3dXfmDlgState::UpdateMainTriad()
{
    if (!m_mainTriad)
        return;
    m_mainTriad->SetSelectableSegments(m_cmdState.GetSelectableTriadSegments());
    // The main triad is drawn at the base place and the preview at the pending one, so during a
    // move the user sees both where it began and where it would end.
    m_mainTriad->UpdateDisplayList(m_moveData->baseTriadXform);
    UpdateViews(ZOX_UPDATE_SCENE);
}

TQuRef<VOxDisplayListItem> QVx3dXfmDlgState::FindMainTriadItem(EHotZone zone) const
{
    return m_mainTriad ? m_mainTriad->FindPart(zone) : nullptr;
}

void QVx3dXfmDlgState::CreatePreviewTriad()
{
    // An existing preview is kept, so this may be called on every move.
    if (m_previewTriad || !IsTriadStepActive())
        return;
    m_previewTriad = TQuOwned(new QVx3dXfmTriadNode(GetSelectedHotZone(), QVx3dXfmTriadNode::kAllSegments, 1, true));
    Attach(m_previewTriad);
}

void QVx3dXfmDlgState::UpdatePreviewTriad()
{
    if (!m_previewTriad || !IsTriadStepActive())
        return;
    m_previewTriad->UpdateDisplayList(m_moveData->pendingTriadXform);
    UpdateViews(ZOX_UPDATE_SCENE);
    // A pending move can be undone before it is accepted, so the item has to follow already here
    // and not only at the end of the step.
    EnableUndoItem(CanUndo());
    RefreshApplyItem();
}

void QVx3dXfmDlgState::RemovePreviewTriad()
{
    if (!m_previewTriad)
        return;
    DetachTriadNode(m_previewTriad);
    m_previewTriad.reset();
    UpdateViews(ZOX_UPDATE_SCENE);
}

// The command may change the model when this state has ended already.
void QVx3dXfmDlgState::HideTriadNodes()
{
    // The exchange comes last in the condition, so the flag changes only when there is a scene to
    // change. If an abort follows inside an undo, the second call finds false and detaches nothing
    // twice.
    if (!m_moveData || !m_moveData->sceneParent || !std::exchange(m_areNodesVisible, false))
        return;
    if (m_mainTriad)
        DetachTriadNode(m_mainTriad);
    if (m_previewTriad)
        DetachTriadNode(m_previewTriad);
}

void QVx3dXfmDlgState::ShowTriadNodes()
{
    // Mirrors HideTriadNodes: it attaches only what was hidden before.
    if (!m_moveData || !m_moveData->sceneParent || std::exchange(m_areNodesVisible, true))
        return;
    if (m_mainTriad)
        Attach(m_mainTriad);
    if (m_previewTriad)
        Attach(m_previewTriad);
}

// --- Steps -----------------------------------------------------------------------------------------------------------

QVx3dXfmDlgState::Step QVx3dXfmDlgState::GetBaseStep() const
{
    // The triad-only setting is kept with the places, so that undo can bring it back as well.
    return {m_moveData->baseTriadXform, m_moveData->baseObjectXform, m_moveData->moveTriadOnly};
}

void QVx3dXfmDlgState::AcceptWithObject()
{
    // Raised for this one call only; later acceptances follow the triad-only setting again.
    m_moveData->forceObjectAccept = true;
    m_moveData->Accept();
    m_moveData->forceObjectAccept = false;
}

void QVx3dXfmDlgState::CommitAppliedTransforms()
{
    // Written as a friend: the results have to live in the command state, because this object is
    // deleted when the run ends.
    m_cmdState.m_appliedXformOfTriad = m_moveData->baseTriadXform;
    m_cmdState.m_appliedXformOfObject = m_moveData->baseObjectXform;
}

void QVx3dXfmDlgState::FinishDragStep(bool fireEvent)
{
    RefreshMiniToolbar();
    // The event below comes after this, so a derived state finds the segment deselected and the
    // new place applied.
    AcceptPendingMove();
    if (fireEvent)
        m_cmdState.OnTriadSegmentSelectionChangeEvent();
    RefreshApplyItem();
}

void QVx3dXfmDlgState::AcceptPendingMove()
{
    LeaveValueEntry();
    RemovePreviewTriad();
    Deselect();
    // Without a real change no entry is added; otherwise the user would have to undo a step that
    // moved nothing. The rest runs in any case, so this also serves to tidy up after a click. A
    // drag from x = 0 to x = 30 turns a history of one entry into two, with the base at 30.
    if (m_moveData->IsMovePending()) {
        m_moveData->Accept();
        m_history.push_back(GetBaseStep());
    }
    m_moveData->originInputMode = QVx3dXfmMoveData::NoOriginInput;
    EnableUndoItem(CanUndo());
    RefreshTriadItems();
    UpdateMainTriad();
    // Must precede OnEndMoveSequence, which takes the applied transform as the last applied one.
    CommitAppliedTransforms();
    m_cmdState.OnEndMoveSequence();
}

bool QVx3dXfmDlgState::CanUndo() const
{
    // A pending move counts even if no step has been finished yet.
    return GetMoveStepCount() > 0 || m_moveData->IsMovePending();
}

// Only then the document's own steps are taken back.
BOOL QVx3dXfmDlgState::OnUndoKey()
{
    // Asked before the undo, since taking back the only step makes the answer false, and the key
    // would then reach the document as well.
    const bool canUndo = CanUndo();
    OnUndoCmd();
    return canUndo;
}

BOOL QVx3dXfmDlgState::OnUpdateUndoKey(CCmdUI* ui)
{
    if (CanUndo())
        ui->Enable(true);
    // False passes the question on, so the item can show whether the document has something to
    // undo.
    return CanUndo();
}

void QVx3dXfmDlgState::OnUndoCmd()
{
    if (!CanUndo())
        return;
    // Read before anything is changed, for it decides below whether a move is dropped or a
    // finished step is taken back.
    const bool isPending = m_moveData->IsMovePending();
    LeaveValueEntry();
    if (m_previewTriad) {
        RemovePreviewTriad();
        Deselect();
    }
    // Read before the last entry is removed from the history.
    const bool movedTriadOnly = m_history.back().movesTriadOnly;
    if (isPending)
        m_moveData->Revert();
    else {
        // The last entry is the present place, so it is dropped and the one below it is the goal.
        // With places x = 0, 10 and 25, the 25 goes and 10 becomes pending, then base. The
        // acceptance adds no entry, so repeated undo works its way down to the start.
        m_history.pop_back();
        m_moveData->pendingTriadXform = m_history.back().triad;
        m_moveData->pendingObjectXform = m_history.back().object;
        AcceptWithObject(); // it goes back too, even if the user lets only the triad move by now
    }
    // Has to come before SetMoveTriadOnly below, which refuses while a sequence is open.
    m_cmdState.OnEndMoveSequence();
    m_moveData->originInputMode = QVx3dXfmMoveData::NoOriginInput;
    RefreshMiniToolbar();
    UpdateMainTriad();
    if (movedTriadOnly != m_cmdState.IfMoveTriadOnly())
        m_cmdState.SetMoveTriadOnly(movedTriadOnly);
    EnableUndoItem(CanUndo());
    RefreshApplyItem();
    RefreshTriadItems();
    // Before the event, so that a derived state reads the restored transforms in it.
    CommitAppliedTransforms();
    m_cmdState.OnUndoMoveSequenceEvent();
    UpdateViews(ZOX_UPDATE_SCENE);
}

// --- The end ---------------------------------------------------------------------------------------------------------

void QVx3dXfmDlgState::StopDrag()
{
    // A drag still running would go on changing the pending transforms after they have been
    // accepted or reverted.
    if (m_editListener->IsStateActive())
        GetCommand()->TerminateListener(yux::kCancel);
}

// Only what was cancelled ends with that reason: the framework doesn't run such a state again.
void QVx3dXfmDlgState::End(uint32_t button)
{
    // Noted before the change of states is asked for, because that change may finish this state
    // and the command then reads the button.
    m_cmdState.m_finalButtonPressed = QVx3dXfmCmdState::EButtonType(button);
    // Keeps OnChildFinished from choosing another child when the current one ends.
    m_isEnding = true;
    SetNextChild(nullptr, button == QVx3dXfmCmdState::Cancel ? yux::kCancel : yux::kDone);
}

void QVx3dXfmDlgState::OnOkCmd()
{
    // With a wrong value typed in, the state stays open and nothing is accepted.
    if (GoToWrongValue())
        return;
    StopDrag();
    // A preview stands for a move not yet accepted. Without this the command would read the place
    // before that move.
    if (m_previewTriad)
        AcceptPendingMove();
    End(QVx3dXfmCmdState::Ok);
}

void QVx3dXfmDlgState::OnApplyCmd()
{
    if (GoToWrongValue())
        return;
    StopDrag();
    if (m_previewTriad)
        AcceptPendingMove();
    // Differs from OK only in the noted button; whether to run again is left to the command.
    End(QVx3dXfmCmdState::Apply);
}

void QVx3dXfmDlgState::OnCancelCmd()
{
    StopDrag();
    // Only the pending move is taken back. Steps accepted earlier remain in the applied
    // transforms, so it is the button that tells the command of a cancelled run.
    m_moveData->Revert();
    End(QVx3dXfmCmdState::Cancel);
}

// --- Ways of moving --------------------------------------------------------------------------------------------------

bool QVx3dXfmDlgState::CanToggleRedefine() const
{
    // Leaving the mode is always possible. Entering it needs every segment to be selectable, so a
    // mask that lacks a single one bars it, and there must be no pending move.
    return m_moveData->redefineMode ||
           (!m_moveData->IsMovePending() && m_cmdState.GetSelectableTriadSegments() == QVx3dXfmTriadNode::kAllSegments);
}

void QVx3dXfmDlgState::OnToggleRedefineCmd()
{
    SetRedefineMode(!m_moveData->redefineMode);
    RefreshRedefineItem();
    if (m_moveData->IsMovePending())
        AcceptPendingMove();
    // AcceptPendingMove has removed the preview already if there was a move; this covers a preview
    // that was shown without one.
    if (m_previewTriad) {
        RemovePreviewTriad();
        Deselect();
    }
    RefreshApplyItem();
    RefreshMiniToolbar();
    UpdateViews(ZOX_UPDATE_SCENE);
}

void QVx3dXfmDlgState::ToggleMoveTriadOnly()
{
    // For an object that doesn't exist yet the call does nothing.
    if (IsMovingExistingObject())
        OnToggleTriadOnlyMenuCmd();
}

// --- The menu --------------------------------------------------------------------------------------------------------

void QVx3dXfmDlgState::OnToggleTriadOnlyMenuCmd()
{
    // Goes through the command state and not straight to the move data, so that both keep the same
    // value and an open sequence can refuse the change.
    m_cmdState.SetMoveTriadOnly(!m_cmdState.IfMoveTriadOnly());
}

void QVx3dXfmDlgState::OnToggleKeepPendingMenuCmd()
{
    // A preference and not a member of this state, so the choice outlasts the run.
    Preferences().SetKeepDragPending(!Preferences().GetKeepDragPending());
}

void QVx3dXfmDlgState::OnUpdateRedefine(CCmdUI* ui)
{
    ui->SetCheck(m_moveData->redefineMode);
    ui->Enable(CanToggleRedefine());
}

void QVx3dXfmDlgState::OnUpdateTriadOnly(CCmdUI* ui)
{
    ui->SetCheck(m_moveData->moveTriadOnly);
    // Greyed while a move is pending, in line with SetMoveTriadOnly, which refuses during a
    // sequence.
    ui->Enable(!m_moveData->IsMovePending());
}

void QVx3dXfmDlgState::OnUpdateKeepPending(CCmdUI* ui)
{
    ui->SetCheck(Preferences().GetKeepDragPending());
    ui->Enable();
}

void QVx3dXfmDlgState::OnExtendContextMenu(ZOxMenuContext* menu)
{
    // Without the mini toolbar the menu stays as it came, with no separator left behind.
    if (!m_miniToolbar)
        return;
    menu->AppendMenuResource(IDM_SEPARATOR);
    menu->AppendMenuResource(IDM_XFM_REDEFINE);
    // Left out altogether, not greyed, when the command has fixed the setting. Apply below is
    // treated alike.
    if (m_cmdState.IfMoveTriadOnlyEnabled())
        menu->AppendMenuResource(IDM_XFM_TRIAD_ONLY);
    menu->AppendMenuResource(IDM_XFM_KEEP_PENDING);
    const auto offer = [&](UINT id) { ZOxContextualCommands::Get().InsertContextualCommand(UINT(-1), menu, id); };
    if (m_cmdState.IfRepeatable())
        offer(ZOX_CONTEXTUAL_APPLY);
    offer(ZOX_CONTEXTUAL_OK);
    offer(ZOX_CONTEXTUAL_CANCEL);
}

bool QVx3dXfmDlgState::OnUpdateContextualCmd(UINT id, CCmdUI* ui)
{
    // False for other commands, so that someone else can answer for them.
    if (id != ZOX_CONTEXTUAL_APPLY && id != ZOX_CONTEXTUAL_OK && id != ZOX_CONTEXTUAL_CANCEL)
        return false;
    // OK and Cancel are always enabled, Apply only in a repeatable run.
    ui->Enable(id != ZOX_CONTEXTUAL_APPLY || m_cmdState.IfRepeatable());
    return true;
}

bool QVx3dXfmDlgState::OnContextualCmd(UINT id)
{
    if (id == ZOX_CONTEXTUAL_APPLY)
        OnApplyCmd();
    else if (id == ZOX_CONTEXTUAL_OK)
        OnOkCmd();
    else if (id == ZOX_CONTEXTUAL_CANCEL)
        OnCancelCmd();
    else
        return false;
    // True means that the command was known, even when a wrong value kept OK or Apply from ending
    // the state.
    return true;
}
