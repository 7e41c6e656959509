/*
 * Switches the suppression of the selected interfaces. GetSuppressState sums up a list of
 * interfaces as one state, and both the request and the check mark of the menu item rest on it, so
 * what the user sees agrees with what the command will do. The update handler also disables the
 * command when a selection can't be switched.
 */
#include "Command/CompInterface/Order/SuppressInterfaceCmd.h"

#include "Command/CompInterface/Order/Resources.h"
#include "MFC/CmdUI.h"
#include "QvSrv/Interface/InterfaceRequests.h"
#include "QvSrv/Selection/Assembly/CompInterfaceSelection.h"
#include "Util/Util.h"
#include "ZOUI/MenuContext.h"

#include <algorithm>

QVxSuppressCompInterfaceCmdState::QVxSuppressCompInterfaceCmdState()
    : QVxInterfaceChangeState(L"QVxSuppressCompInterfaceSelectionSet", MSG_PICK_INTERFACE_TO_SUPPRESS)
{
}

SmartPtr<ZOxChangeRequest> QVxSuppressCompInterfaceCmdState::MakeRequest(const KYxInterfaceIds& picked)
{
    // Mixed counts as not active: with one of three suppressed, areActive is false, just as when
    // all three are.
    const bool areActive = QVxSuppressCompInterfaceCmd::GetSuppressState(picked) == QVxSuppressCompInterfaceCmd::Active;
    return MakeCounted<QVxSuppressInterfaceReq>(picked, areActive);
}

BEGIN_MESSAGE_MAP(QVxSuppressCompInterfaceCmd, ZOxDocStateCmd)
ON_COMMAND(ID_SUPPRESS_INTERFACES, OnCommand)
ON_UPDATE_COMMAND_UI(ID_SUPPRESS_INTERFACES, OnUpdateCommand)
ON_FRAMEWORK_EVENT(ZOX_MENU_FIRST, OnExtendContextMenu)
END_MESSAGE_MAP()

QVxSuppressCompInterfaceCmd::ESuppressState
QVxSuppressCompInterfaceCmd::GetSuppressState(const KYxInterfaceIds& interfaces)
{
    // One suppressed of three gives Mixed, three of three Suppressed, none of three Active. An
    // empty list has to be caught separately, or it would pass for Active.
    const auto suppressed =
        std::ranges::count_if(interfaces, [](const KYxInterfaceId& each) { return each.owner->IsSuppressed(); });
    if (interfaces.empty() || (suppressed > 0 && suppressed < std::ssize(interfaces)))
        return Mixed;
    return suppressed > 0 ? Suppressed : Active;
}

void QVxSuppressCompInterfaceCmd::OnUpdateCommand(CCmdUI* ui)
{
    ZOxDocStateCmd::OnUpdateCommand(ui);
    const SmartPtr<ZOxSelectionSet> selected = GetPreSelectionSet();
    if (!std::ranges::all_of(selected->GetSelections(), [](const SmartPtr<ZOxSelection>& each) {
            const auto interface = DynamicCast<QVxCompInterfaceSelection>(each);
            return interface && interface->CanToggleSuppression();
        }))
        ui->Enable(false);
    const ESuppressState state = GetSuppressState(QVxGetInterfaceIds(selected));
    if (state == Mixed)
        QVxUtil::UpdateCmdUIMenuIntermidiate(ui);
    // MFC takes 0 as unchecked, 1 as checked and 2 as indeterminate; the comparison with
    // Suppressed supplies the 0 or 1.
    ui->SetCheck(state == Mixed ? 2 : state == Suppressed);
}

int QVxSuppressCompInterfaceCmd::OnExtendContextMenu(ZOxCtxMenuExtender* extender)
{
    const SmartPtr<ZOxSelectionSet> selected = GetPreSelectionSet();
    // all_of is true for an empty set, so that case is excluded first.
    if (!selected->IsEmpty() && std::ranges::all_of(selected->GetSelections(), [](const SmartPtr<ZOxSelection>& each) {
            return each->IsA<QVxCompInterfaceSelection>();
        }))
        extender->GetMenuContext()->AppendMenuResource(IDM_SUPPRESS_INTERFACES);
    return 0;
}
