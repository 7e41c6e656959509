/*
 * Opens the properties dialog that fits a picked interface or interface result. The command state
 * first lets its selector find a pick, then makes a dialog state for it, which runs the dialog to
 * its end on activation. The kind of the selection decides which of three dialogs appears. The
 * command itself is disabled when something locked is selected, and the menu offers it for a
 * single selection.
 */
#include "Command/CompInterface/Properties/InterfacePropCmd.h"

#include "Command/CompInterface/Properties/InterfacePropDlgs.h"
#include "Command/CompInterface/Properties/Resources.h"
#include "MFC/CmdUI.h"
#include "QvQeObjects/InterfaceEntry.h"
#include "QvSrv/Selection/Assembly/CompInterfaceSelection.h"
#include "Scene/Special/CompInterfaceFilter.h"
#include "Scene/Special/InterfaceResultFilter.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/MenuContext.h"

// --- The steps -------------------------------------------------------------------------------------------------------

YUxEventTarget* QVxInterfacePropDlgState::OnActivate()
{
    std::unique_ptr<QVxInterfacePropDlg> dialog;
    if (const auto interface = DynamicCast<QVxCompInterfaceSelection>(m_picked)) {
        KYxInterfaceId id;
        QOxQueryCompInterface* query = nullptr;
        // Without an id there is nothing to show, and the step ends with no dialog.
        if (!interface->GetInterfaceId(id, query, true))
            return nullptr;
        if (interface->IsA<QVxCompositeCompInterfaceSelection>())
            dialog = std::make_unique<QVxCompositeInterfaceDefPropDlg>(*this, interface->CanDelete());
        else
            dialog = std::make_unique<QVxAtomicInterfaceDefPropDlg>(*this, interface->CanEdit(), *query, id);
    } else if (QVxInterfaceResultSelectUtil::GetInterfaceResult(m_picked))
        dialog = std::make_unique<QVxInterfaceResultPropDlg>(
            *this, QVxInterfaceResultSelectUtil::CanEditInterfaceResult(m_picked));
    // A pick that is neither an interface nor a result leaves the pointer empty. DoModal returns
    // when the dialog is closed, so the dialog can be destroyed at the end of this function and no
    // event target has to be returned.
    if (dialog)
        dialog->DoModal();
    return nullptr;
}

QVxInterfacePropCmdState::QVxInterfacePropCmdState()
    : QVxInterfaceSetState(L"QVxInterfacePropSelectionSet", MSG_PICK_INTERFACE_FOR_PROPERTIES)
{
}

void QVxInterfacePropCmdState::AddFilterItems(ZOxSelectionFilter& filter) const
{
    // The filters of the base class stay; the two below widen the choice by further interfaces and
    // by results.
    QVxInterfaceSetState::AddFilterItems(filter);
    filter.Add(MakeCounted<QVxCompInterfaceFilter>(false, KYxInterfaceUtil::Any, true)); // those can be read
    filter.Add(MakeCounted<QVxInterfaceResultFilter>());
}

void QVxInterfacePropCmdState::OnTerminate(int64_t reason)
{
    // The state is owned here, while OnNextState hands out a bare pointer to it. It therefore has
    // to live until the command ends or another pick replaces it.
    m_dialog.reset();
    QVxInterfaceSetState::OnTerminate(reason);
}

// With null the base class chooses the first state. After the selector the dialog state follows,
// made from the first pick. After the dialog state finished is no longer the selector, so picked
// is null and the sequence ends.
ZOxState* QVxInterfacePropCmdState::OnNextState(ZOxState* finished)
{
    if (!finished)
        return QVxInterfaceSetState::OnNextState(finished);
    const auto picked = finished == GetSelector() ? DynamicCast<VOxSelection>(GetPicks()->GetFirst()) : nullptr;
    if (!picked)
        return nullptr;
    m_dialog = std::make_unique<QVxInterfacePropDlgState>(picked);
    return m_dialog.get();
}

// --- The command -----------------------------------------------------------------------------------------------------

BEGIN_MESSAGE_MAP(QVxInterfacePropCmd, ZOxDocStateCmd)
ON_COMMAND(ID_INTERFACE_PROPERTIES, OnCommand)
ON_UPDATE_COMMAND_UI(ID_INTERFACE_PROPERTIES, OnUpdateCommand)
ON_FRAMEWORK_EVENT(ZOX_MENU_PROPERTIES, OnExtendContextMenu)
END_MESSAGE_MAP()

namespace {
// An interface is judged by its entry alone and never reaches the test for results. Without a path
// or an atomic entry it counts as not locked, other than in the command that joins interfaces.
bool IsLockedByModule(const SmartPtr<ZOxSelection>& selection)
{
    if (const auto interface = DynamicCast<QVxCompInterfaceSelection>(selection)) {
        const auto* path = static_cast<const QExAbsPath*>(interface->GetHierPath(typeid(QExAbsPath)));
        const auto entry = path ? TQuRefCast<QVxAtomicInterfaceDefEntry>(path->Entry()) : nullptr;
        return entry && entry->GetState() & QVxAtomicInterfaceDefEntry::Locked;
    }
    const auto result = QVxInterfaceResultSelectUtil::GetInterfaceResult(DynamicCast<VOxSelection>(selection));
    return result && result->IsLocked();
}
} // namespace

void QVxInterfacePropCmd::OnUpdateCommand(CCmdUI* ui)
{
    ZOxDocStateCmd::OnUpdateCommand(ui);
    // One locked selection among several is enough to disable the command. With nothing selected
    // any_of is false, and the answer of the base class stands.
    if (std::ranges::any_of(GetPreSelectionSet()->GetSelections(), &IsLockedByModule))
        ui->Enable(false);
}

int QVxInterfacePropCmd::OnExtendContextMenu(ZOxCtxMenuExtender* extender)
{
    const SmartPtr<ZOxSelectionSet>& selected = extender->GetSelectionSet();
    // The count is tested before the first selection is taken, so none or several leave the
    // pointer empty and the menu without the item. A locked selection still gets the item, since
    // the lock is tested in OnUpdateCommand.
    const auto only = selected && selected->GetCount() == 1 ? DynamicCast<VOxSelection>(selected->GetFirst()) : nullptr;
    if (only &&
        (DynamicCast<QVxCompInterfaceSelection>(only) || QVxInterfaceResultSelectUtil::IsInterfaceResultSel(only)))
        extender->GetMenuContext()->AppendMenuResource(IDM_INTERFACE_PROPERTIES);
    return 0;
}
