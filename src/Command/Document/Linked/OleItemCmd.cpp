/*
 * Runs a command on a single selected linked or embedded object. The menu and the command both go
 * through GetOnlyItem and hand its result to ExtendMenu or Run of the derived class, so neither is
 * called for a selection that doesn't qualify. Process is there for derived classes that change
 * the document.
 */
#include "Command/Document/Linked/OleItemCmd.h"

#include "JAx/Message.h"
#include "KU/SelectionSet.h"
#include "MFC/CmdUI.h"
#include "QvVoObjects/OleImageNode.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/Linked/OleClientItem.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Frame/View.h"

IMPLEMENT_DYNAMIC(QVxOleItemCmd, ZOxDocCmd)

SmartPtr<QVxOleLinkEmbedEntrySelection> QVxOleItemCmd::GetOnlyItem(const ZOxSelectionSet& selections) const
{
    const auto& selected = selections.GetSelections();
    auto only = selected.size() == 1 ? DynamicCast<QVxOleLinkEmbedEntrySelection>(*selected.begin()) : nullptr;
    const ZOxOleClientItem* item = only ? only->GetCntrItem() : nullptr;
    // An item of another document is refused to commands that change the document. A selection
    // without an item passes, so Run and ExtendMenu have to expect a null item.
    return item && ChangesDocument() && item->GetDocument() != GetEditedDocument() ? nullptr : only;
}

ZOxSceneDoc* QVxOleItemCmd::GetEditedDocument() const
{
    return KAxDocUtil::GetServerDocument(GetActiveDocument());
}

void QVxOleItemCmd::OnActivate()
{
    ZOxDocCmd::OnActivate();
    if (const SmartPtr<QVxOleLinkEmbedEntrySelection> selection = GetOnlyItem(*GetPreSelectionSet()))
        Run(*selection);
}

int QVxOleItemCmd::OnExtendContextMenu(ZOxCtxMenuExtender* extender)
{
    if (const SmartPtr<QVxOleLinkEmbedEntrySelection> selection = GetOnlyItem(*extender->GetSelectionSet()))
        ExtendMenu(*selection, *extender->GetMenuContext());
    return 0;
}

void QVxOleItemCmd::OnUpdateAlwaysEnabled(CCmdUI* ui)
{
    ui->Enable(TRUE);
}

void QVxOleItemCmd::AppendCommand(ZOxMenuContext& menu, UINT id, uint32_t text)
{
    // The position equals the number of entries, which is one past the last, so the new entry goes
    // to the end.
    menu.InsertMenuW(UINT(menu.GetMenu()->GetMenuItemCount()), MF_BYPOSITION, id, JAxUtil::LoadJAxMessage(text));
}

TQuRef<QVxOleImageNode> QVxOleItemCmd::GetPicture(QVxOleLinkEmbedEntrySelection& selection)
{
    const auto* path = static_cast<const VOxScenePath*>(selection.GetHierPath(typeid(VOxScenePath)));
    return path ? TQuRefCast<QVxOleImageNode>(path->Top()) : nullptr;
}

bool QVxOleItemCmd::Process(ZOxChangeRequest& request)
{
    if (GetEditedDocument()->ProcessChangeRequest(request).IsError())
        return false;
    UpdateViews(ZOX_UPDATE_SCENE);
    return true;
}
