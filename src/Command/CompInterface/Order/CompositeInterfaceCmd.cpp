/*
 * Joins interfaces into a composite and takes members out of one again. In both directions a
 * command decides when it can run and when the context menu offers it, while its state turns what
 * was picked into a change request. The tests at the top look at one selection at a time; the
 * update handlers apply them to the whole preselection. Joining makes one request for all
 * interfaces, taking out makes a composite of one request per member, whose order matters.
 */
#include "Command/CompInterface/Order/CompositeInterfaceCmd.h"

#include "Command/CompInterface/Order/Resources.h"
#include "MFC/CmdUI.h"
#include "QvQeObjects/InterfaceEntry.h"
#include "QvSrv/Interface/InterfaceRequests.h"
#include "QvSrv/Selection/Assembly/CompInterfaceSelection.h"
#include "QvSrv/Style/CompositeRequests.h"
#include "Scene/Selector/Resources.h"
#include "ZOUI/MenuContext.h"

#include <algorithm>

namespace {
using InterfaceSelection = SmartPtr<QVxCompInterfaceSelection>;

// Without a path, or with a path that leads to no entry, the interface counts as not locked. An
// entry that is there but isn't an atomic definition counts as locked, so CanBeGrouped refuses it.
bool IsLocked(QVxCompInterfaceSelection& selection)
{
    const auto* path = static_cast<const QExAbsPath*>(selection.GetHierPath(typeid(QExAbsPath)));
    if (!path || path->IsEmpty() || !path->Entry())
        return false;
    const auto entry = TQuRefCast<QVxAtomicInterfaceDefEntry>(path->Entry());
    return !entry || entry->GetState() & QVxAtomicInterfaceDefEntry::Locked;
}

// A member is recognised by a failure: GetInterfaceId gives no id when its last argument is false.
// CanLeaveComposite then asks again with true to get an id for the same selection.
bool IsMember(const QVxCompInterfaceSelection& selection)
{
    KYxInterfaceId id;
    QOxQueryCompInterface* query = nullptr;
    return !selection.GetInterfaceId(id, query, false);
}

bool CanBeGrouped(QVxCompInterfaceSelection& selection)
{
    KYxInterfaceId id;
    QOxQueryCompInterface* query = nullptr;
    // The order counts: query is null until GetInterfaceId has succeeded, so the tests that use it
    // have to stand behind that call. The false also keeps out interfaces that are members
    // already.
    return selection.CanDelete() && !IsLocked(selection) && selection.GetInterfaceId(id, query, false) &&
           query->GetInterfaceKind(id) == QOxQueryCompInterface::Atomic && !query->HasNumericValues(id) &&
           !query->IsReadOnly(id);
}

bool CanLeaveComposite(const QVxCompInterfaceSelection& selection)
{
    KYxInterfaceId id;
    QOxQueryCompInterface* query = nullptr;
    // IsMember and the call with true belong together: the first shows that the selection is
    // inside a composite, the second supplies the id and the query for the last two tests.
    return selection.CanDelete() && IsMember(selection) && selection.GetInterfaceId(id, query, true) &&
           !query->HasNumericValues(id) && !query->IsReadOnly(id);
}
} // namespace

// --- Joining ---------------------------------------------------------------------------------------------------------

QVxCreateCompositeCompInterfaceCmdState::QVxCreateCompositeCompInterfaceCmdState()
    : QVxInterfaceChangeState(L"QVxCreateCompositeCompInterfaceSelectionSet", MSG_SELECT_OBJECTS)
{
}

// The picked interfaces go into a single request, so they are joined in one step and not pair by
// pair.
SmartPtr<ZOxChangeRequest> QVxCreateCompositeCompInterfaceCmdState::MakeRequest(const KYxInterfaceIds& picked)
{
    return MakeCounted<QVxCompositeInterfaceReq>(L"", picked);
}

// Messages that aren't listed here go straight on to the map of ZOxDocStateCmd. An entry in a map
// of QVxInterfaceSetCmd, from which the class derives, would be passed over.
BEGIN_MESSAGE_MAP(QVxCreateCompositeCompInterfaceCmd, ZOxDocStateCmd)
ON_COMMAND(ID_GROUP_INTERFACES, OnCommand)
ON_UPDATE_COMMAND_UI(ID_GROUP_INTERFACES, OnUpdateCommand)
ON_FRAMEWORK_EVENT(ZOX_MENU_EDIT, OnExtendContextMenu)
END_MESSAGE_MAP()

void QVxCreateCompositeCompInterfaceCmd::OnUpdateCommand(CCmdUI* ui)
{
    ZOxDocStateCmd::OnUpdateCommand(ui);
    // This can just take away what the base class has allowed. Selections that aren't interfaces
    // don't count against the command, and with an empty set all_of is true, so the answer of the
    // base class stands.
    if (!std::ranges::all_of(GetPreSelectionSet()->GetSelections(), [](const SmartPtr<ZOxSelection>& each) {
            const InterfaceSelection interface = DynamicCast<QVxCompInterfaceSelection>(each);
            return !interface || CanBeGrouped(*interface);
        }))
        ui->Enable(false);
}

int QVxCreateCompositeCompInterfaceCmd::OnExtendContextMenu(ZOxCtxMenuExtender* extender)
{
    const SmartPtr<ZOxSelectionSet>& selected = extender->GetSelectionSet();
    // The test for an empty set is needed because all_of is true for one. The conditions are
    // looser than those of OnUpdateCommand: a locked or read-only interface passes here, but
    // disables the command there.
    if (selected && !selected->IsEmpty() &&
        std::ranges::all_of(selected->GetSelections(), [](const SmartPtr<ZOxSelection>& each) {
            const InterfaceSelection interface = DynamicCast<QVxCompInterfaceSelection>(each);
            const TQuRef<QVxCompInterfaceNode> node = interface ? interface->GetInterfaceNode() : nullptr;
            return node && node->GetConstraintType() != KYxInterfaceUtil::Composite && !IsMember(*interface);
        }))
        extender->GetMenuContext()->AppendMenuResource(IDM_GROUP_INTERFACES);
    return 0;
}

// --- Taking out ------------------------------------------------------------------------------------------------------

QVxRemoveCompInterfaceMemberCmdState::QVxRemoveCompInterfaceMemberCmdState()
    : QVxInterfaceChangeState(L"QVxRemoveCompInterfaceMemberSelectionSet", MSG_PICK_INTERFACE_TO_REMOVE)
{
}

SmartPtr<ZOxChangeRequest> QVxRemoveCompInterfaceMemberCmdState::MakeRequest(const KYxInterfaceIds& picked)
{
    // Each comes to stand right behind the composite: the last one first, and they keep their order.
    KYxInterfaceIds members = picked;
    // With members at positions 5, 6 and 7 the requests come as 7, 6, 5. Behind the composite
    // stand first 7, then 6 7, then 5 6 7. In ascending order they would end up reversed.
    std::ranges::stable_sort(members, std::greater(),
                             [](const KYxInterfaceId& each) { return each.owner->GetPosition(); });
    const SmartPtr<ZOxCompositChangeRequest> composite =
        QVxCompositeRequests::CreateRemoveCompInterfaceMembersCompositeRequest();
    for (const KYxInterfaceId& each : members)
        composite->AddRequest(MakeCounted<QVxReorderInterfaceDefReq>(each));
    return composite;
}

BEGIN_MESSAGE_MAP(QVxRemoveCompInterfaceMemberCmd, ZOxDocStateCmd)
ON_COMMAND(ID_REMOVE_INTERFACE_MEMBER, OnCommand)
ON_UPDATE_COMMAND_UI(ID_REMOVE_INTERFACE_MEMBER, OnUpdateCommand)
ON_FRAMEWORK_EVENT(ZOX_MENU_FIRST, OnExtendContextMenu)
END_MESSAGE_MAP()

void QVxRemoveCompInterfaceMemberCmd::OnUpdateCommand(CCmdUI* ui)
{
    ZOxDocStateCmd::OnUpdateCommand(ui);
    // Stricter than for joining: here a selection that isn't an interface disables the command
    // too.
    if (!std::ranges::all_of(GetPreSelectionSet()->GetSelections(), [](const SmartPtr<ZOxSelection>& each) {
            const InterfaceSelection interface = DynamicCast<QVxCompInterfaceSelection>(each);
            return interface && CanLeaveComposite(*interface);
        }))
        ui->Enable(false);
}

int QVxRemoveCompInterfaceMemberCmd::OnExtendContextMenu(ZOxCtxMenuExtender* extender)
{
    // One member among the selected is enough for the menu item, even when OnUpdateCommand then
    // disables the command because another selection can't leave. An empty set gives no item.
    if (std::ranges::any_of(GetPreSelectionSet()->GetSelections(), [](const SmartPtr<ZOxSelection>& each) {
            const InterfaceSelection interface = DynamicCast<QVxCompInterfaceSelection>(each);
            return interface && IsMember(*interface);
        }))
        extender->GetMenuContext()->AppendMenuResource(IDM_REMOVE_INTERFACE_MEMBER);
    return 0;
}
