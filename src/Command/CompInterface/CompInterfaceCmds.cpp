/*
 * Runs the commands that add a component interface and edit a selected one, both through a dialog
 * state that holds the geometry selection and its filter. Adding makes that state at once, without
 * an interface; editing first runs a pick state and then makes the dialog state for what was
 * picked. The shared base class takes the selection set and filter from the dialog state, and the
 * edit command falls back on the pick state while there is none.
 */
#include "Command/CompInterface/CompInterfaceCmds.h"

#include "Browser/Resources.h"
#include "Command/CompInterface/Resources.h"
#include "MFC/CmdUI.h"
#include "QE/AbsPath.h"
#include "QvQeObjects/InterfaceEntry.h"
#include "Scene/Edit/EditListener.h"
#include "Scene/Special/CompInterfaceFilter.h"
#include "Util/ModelingChange.h"
#include "ZOSrv/EditContext.h"
#include "ZOSrv/InPlaceEditor.h"
#include "ZOUI/DocUtil.h"
#include "ZOUI/MenuContext.h"

// --- Both ------------------------------------------------------------------------------------------------------------

BEGIN_MESSAGE_MAP(QVxCompInterfaceCmd, QVxGeomSelectionCmd)
ON_FRAMEWORK_EVENT(ZOX_MENU_VIEW, OnSceneViewExtendContextMenu)
END_MESSAGE_MAP()

QVxCompInterfaceCmd::QVxCompInterfaceCmd(ZOxSceneDoc* document)
    : QVxGeomSelectionCmd(document, new QVxEditListener(MakeCounted<ZOxSelectionSet>()))
{
}

// Null while there is no dialog state, so callers must allow for that; the edit command overrides
// this to give the pick state's set instead.
SmartPtr<ZOxSelectionSet> QVxCompInterfaceCmd::GetSelectionSet()
{
    const QVxCompInterfaceDlgState* state = GetCompInterfaceDlgState();
    return state ? state->GetGeomSelectionSet() : nullptr;
}

ZOxSelectionFilter* QVxCompInterfaceCmd::GetSelectionFilter()
{
    const QVxCompInterfaceDlgState* state = GetCompInterfaceDlgState();
    return state ? state->GetGeomSelectionFilter() : nullptr;
}

int QVxCompInterfaceCmd::OnSceneViewExtendContextMenu(ZOxCtxMenuExtender* extender)
{
    QVxCompInterfaceDlgState* state = GetCompInterfaceDlgState();
    // Gives 0 without a dialog state, otherwise 1 or 0 as the state reports.
    return state && state->ExtendSceneContextMenu(extender->GetMenuContext());
}

bool QVxCompInterfaceCmd::IsDocumentEdited() const
{
    return !GetDocument()->GetInPlaceEditor()->IsConnected();
}

bool QVxCompInterfaceCmd::IsAppropiateContext() const
{
    if (!IsDocumentEdited() || !ZOxDocUtil::IsCommandEnabledInLWMode(GetActiveDocument()))
        return false;
    // Walks the enumeration by number, which works only while its values run from 0 without gaps
    // and Count stays last. A single active context is enough to refuse.
    for (size_t i = 0; i < size_t(ZOxSceneDoc::ECommandContext::Count); ++i)
        if (GetDocument()->FindActiveContext(ZOxSceneDoc::ECommandContext(i)))
            return false;
    return true;
}

// --- A new one -------------------------------------------------------------------------------------------------------

YUxEventTarget* QVxAddCompInterfaceCmdState::OnActivate()
{
    // The null stands for no existing interface, where the edit command passes the picked one. The
    // state is made before the listener is added, because the command's selection set and filter
    // come from it.
    m_dlgState = std::make_unique<QVxCompInterfaceDlgState>(&m_command, nullptr);
    m_command.AddEditListener();
    return nullptr;
}

BEGIN_MESSAGE_MAP(QVxAddCompInterfaceCmd, QVxCompInterfaceCmd)
ON_COMMAND(ID_ADD_COMPONENT_INTERFACE, OnCommand)
ON_UPDATE_COMMAND_UI(ID_ADD_COMPONENT_INTERFACE, OnUpdateCommand)
ON_FRAMEWORK_EVENT(ZOX_MENU_EDIT, OnExtendContextMenu)
END_MESSAGE_MAP()

QVxAddCompInterfaceCmd::QVxAddCompInterfaceCmd(ZOxSceneDoc* document) : QVxCompInterfaceCmd(document)
{
    SetRootState(&m_rootState);
}

void QVxAddCompInterfaceCmd::OnUpdateCommand(CCmdUI* ui)
{
    ZOxCommand::OnUpdateCommand(ui);
    // Stricter than the edit command, which doesn't ask about active contexts or modeling changes
    // when it updates.
    if (!IsAppropiateContext() || !IsModelingChangeAllowed(*GetDocument()))
        ui->Enable(FALSE);
}

int QVxAddCompInterfaceCmd::OnExtendContextMenu(ZOxCtxMenuExtender* extender)
{
    // Offered only with nothing selected, whereas the edit entry needs exactly one interface, so
    // the two don't appear for the same selection.
    if (IsAppropiateContext() && GetPreSelectionSet()->IsEmpty())
        extender->GetMenuContext()->AppendMenuResource(IDM_ADD_COMPONENT_INTERFACE);
    return 0;
}

// --- The selected one ------------------------------------------------------------------------------------------------

QVxEditCompInterfaceSelState::QVxEditCompInterfaceSelState()
    : QVxSelectorState(MakeCounted<ZOxSelectionSet>(), &m_ownFilter, 0)
{
    // The base class received the address of m_ownFilter before that member was constructed; its
    // contents are put in only by OnActivate.
    SetStatusText(MSG_PICK_INTERFACE);
}

SmartPtr<QVxCompInterfaceSelection> QVxEditCompInterfaceSelState::GetPick() const
{
    // Null when nothing is picked or the first selection is of another kind, which ends the
    // command in OnNextState.
    return DynamicCast<QVxCompInterfaceSelection>(GetSelectionSet()->GetFirst());
}

YUxEventTarget* QVxEditCompInterfaceSelState::OnActivate()
{
    // SelectOne fits GetPick, which reads only the first selection.
    SetFlags(SelectOne | AutoCtrl | UsePreSelection | VelocitySelect);
    // Emptied first because the state can be activated again, and each time would otherwise add
    // one more filter. The base class is activated last, when flags and filter are complete.
    m_ownFilter.Clear();
    m_ownFilter.Add(MakeCounted<QVxCompInterfaceFilter>(true, KYxInterfaceUtil::Any, true));
    GetEditContext()->CompleteFilter(&m_ownFilter);
    return QVxSelectorState::OnActivate();
}

YUxTargetStatus QVxEditCompInterfaceSelState::OnSelect(const SmartPtr<VOxSelection>& candidate,
                                                       const SmartPtr<ZOxSelectionSet>& highlight)
{
    // The filter can't tell whether a given interface may be edited, so candidates are also put to
    // CanEdit, the test that OnUpdateCommand uses. A refused one gets a default status and never
    // reaches the base class.
    return QVxEditCompInterfaceCmd::CanEdit(candidate) ? QVxSelectorState::OnSelect(candidate, highlight)
                                                       : YUxTargetStatus();
}

ZOxState* QVxEditCompInterfaceCmdState::OnNextState(ZOxState* finished)
{
    // The sequence is null, pick state, dialog state, end. The first call has no finished state
    // and starts the pick; after the pick, the dialog state follows. When the dialog state
    // finishes, edited is null and so is the result.
    if (!finished)
        return &m_pickState;
    const SmartPtr<QVxCompInterfaceSelection> edited = finished == &m_pickState ? m_pickState.GetPick() : nullptr;
    if (!edited)
        return nullptr;
    m_dlgState = std::make_unique<QVxCompInterfaceDlgState>(&m_command, edited);
    m_command.AddEditListener();
    // The picked selection is still held by edited, so the pick state's set can be emptied here.
    m_pickState.GetSelectionSet()->RemoveAll();
    return m_dlgState.get();
}

void QVxEditCompInterfaceCmdState::OnTerminate(int64_t)
{
    // Also runs when the command ends during the pick: the reset then does nothing, and the pick
    // is still cleared for the next start.
    m_dlgState.reset();
    m_pickState.GetSelectionSet()->RemoveAll();
}

BEGIN_MESSAGE_MAP(QVxEditCompInterfaceCmd, QVxCompInterfaceCmd)
ON_COMMAND(ID_EDIT_COMPONENT_INTERFACE, OnCommand)
ON_COMMAND(ID_FINISH_COMPONENT_INTERFACE, OnCommandFinishEdit)
ON_UPDATE_COMMAND_UI(ID_EDIT_COMPONENT_INTERFACE, OnUpdateCommand)
ON_FRAMEWORK_EVENT(ZOX_MENU_EDIT, OnExtendContextMenu)
END_MESSAGE_MAP()

QVxEditCompInterfaceCmd::QVxEditCompInterfaceCmd(ZOxSceneDoc* document) : QVxCompInterfaceCmd(document)
{
    SetRootState(&m_rootState);
}

bool QVxEditCompInterfaceCmd::CanEdit(const SmartPtr<ZOxSelection>& selection)
{
    const auto interface = DynamicCast<QVxCompInterfaceSelection>(selection);
    KYxInterfaceId id;
    QOxQueryCompInterface* query = nullptr;
    // The order matters: GetInterfaceId fills id and query, which the last operand uses, so that
    // one may run only after it has succeeded.
    if (!interface || !interface->CanEdit() || !interface->GetInterfaceId(id, query, true) ||
        query->HasNumericValues(id))
        return false;
    // The path comes back untyped, so the type asked for by typeid and the type in the cast must
    // stay the same.
    const auto* browser = static_cast<const QExAbsPath*>(interface->GetHierPath(typeid(QExAbsPath)));
    const auto entry =
        browser && !browser->IsEmpty() ? TQuRefCast<QVxAtomicInterfaceDefEntry>(browser->Entry()) : nullptr;
    // Without such a browser entry nothing can lock the interface, and it counts as editable. With
    // one, the Locked bit alone refuses, whatever other state bits are set.
    return !entry || !(entry->GetState() & QVxAtomicInterfaceDefEntry::Locked);
}

SmartPtr<ZOxSelectionSet> QVxEditCompInterfaceCmd::GetSelectionSet()
{
    // The switch from pick to dialog happens here: once the dialog state exists, selections go to
    // its geometry set and no longer to the pick.
    return GetCompInterfaceDlgState() ? QVxCompInterfaceCmd::GetSelectionSet()
                                      : m_rootState.GetPickState().GetSelectionSet();
}

ZOxSelectionFilter* QVxEditCompInterfaceCmd::GetSelectionFilter()
{
    return GetCompInterfaceDlgState() ? QVxCompInterfaceCmd::GetSelectionFilter()
                                      : m_rootState.GetPickState().GetFilter();
}

void QVxEditCompInterfaceCmd::OnUpdateCommand(CCmdUI* ui)
{
    ZOxCommand::OnUpdateCommand(ui);
    if (!IsDocumentEdited() || !CanEdit(GetPreSelectionSet()->GetFirst()))
        ui->Enable(FALSE);
}

void QVxEditCompInterfaceCmd::OnCommandFinishEdit()
{
    // The finish command can arrive when no dialog state exists, and is then ignored.
    if (QVxCompInterfaceDlgState* state = GetCompInterfaceDlgState())
        state->OnCommandFinishEdit();
}

int QVxEditCompInterfaceCmd::OnExtendContextMenu(ZOxCtxMenuExtender* extender)
{
    const SmartPtr<ZOxSelectionSet> selected = GetPreSelectionSet();
    const auto only =
        selected->GetCount() == 1 ? DynamicCast<QVxCompInterfaceSelection>(selected->GetFirst()) : nullptr;
    const TQuRef<QVxCompInterfaceNode> node = only ? only->GetInterfaceNode() : nullptr;
    // Composite interfaces don't get the menu entry. CanEdit isn't asked here, so an entry that is
    // shown may still be disabled by OnUpdateCommand.
    if (node && node->GetConstraintType() != KYxInterfaceUtil::Composite)
        extender->GetMenuContext()->AppendMenuResource(IDM_EDIT_COMPONENT_INTERFACE);
    return 0;
}
