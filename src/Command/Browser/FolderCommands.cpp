/*
 * Turns the browser selection into folder changes: a new folder at the selected place, removal of
 * selected folders, or the folder's contents selected in its stead. Creating and deleting follow
 * one path: the pre-selection becomes paths, a virtual method makes a request from them, the
 * document processes it, and only on success is the selection cleared. The update handlers decide
 * whether a command is enabled and the menu handlers whether it is offered, each by tests of its
 * own, so a changed rule may be needed in both. FolderScope gives the folder entry and the parent
 * behind a path.
 */
#include "Command/Browser/FolderCommands.h"

#include "Command/Browser/FolderScope.h"
#include "Command/Browser/Resources.h"
#include "MFC/CmdUI.h"
#include "QvQeObjects/BrowserHelper.h"
#include "QvQeObjects/BrowserUtil.h"
#include "QvSrv/Selection/Part/FeatureSelection.h"
#include "Scene/Special/Browser/FolderSelection.h"
#include "Util/BrowserFolderUtil.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Browser/BrowserView.h"
#include "ZOUI/MenuContext.h"

using Util = QVxBrowserFolderUtil;

// --- New folders -----------------------------------------------------------------------------------------------------

IMPLEMENT_DYNAMIC(QVxCreateFolderCmd, ZOxDocCmd)
BEGIN_MESSAGE_MAP(QVxCreateFolderCmd, ZOxDocCmd)
ON_COMMAND(ID_CREATE_FOLDER, OnCommand)
ON_UPDATE_COMMAND_UI(ID_CREATE_FOLDER, OnUpdateCommand)
ON_FRAMEWORK_EVENT(ZOX_MENU_FOLDERS, OnExtendBrowserContextMenu)
END_MESSAGE_MAP()

void QVxCreateFolderCmd::OnActivate()
{
    // A null request and a failed one both end here, with the selection as it was and no label
    // opened for editing.
    const SmartPtr<IQVxFolderRequest> request = BuildFolderRequest(GetPreSelectionSet());
    if (!request || GetDocument()->ProcessChangeRequest(*request).IsError())
        return;
    // The views are updated before the rename, which needs the new folder's entry in the browser.
    // The request must live until then, since RenameNewFolder reads the new path from it after
    // processing.
    GetPreSelectionSet()->RemoveAll();
    GetActiveDocument()->UpdateViews();
    FolderScope::RenameNewFolder(GetActiveDocument(), *request);
}

void QVxCreateFolderCmd::OnUpdateCommand(CCmdUI* ui)
{
    // The base class goes first. DoOnUpdateCommand in the derived class below only ever disables,
    // so it can narrow what the base class allows but not widen it.
    ZOxDocCmd::OnUpdateCommand(ui);
    DoOnUpdateCommand(ui);
}

int QVxCreateFolderCmd::OnExtendBrowserContextMenu(void* data)
{
    // The event passes an untyped pointer, so the cast is right only while the message map ties
    // this method to an event that sends a ZOxCtxMenuExtender.
    const auto& extender = *static_cast<ZOxCtxMenuExtender*>(data);
    if (ShouldDisplayContextMenu(extender))
        extender.GetMenuContext()->AppendMenuResource(IDM_CREATE_FOLDER);
    return 0;
}

SmartPtr<IQVxFolderRequest> QVxQExCreateFolderCmd::BuildFolderRequest(const SmartPtr<ZOxSelectionSet>& selected)
{
    // Only the first selection sets the place: with three entries selected, the paths of the
    // second and third are not looked at.
    const QExAbsPath place = selected->IsEmpty() ? QExAbsPath() : Util::GetSelectionsPath(selected->GetFirst());
    return place.IsEmpty() ? nullptr : MakeCounted<QVxQExFolderRequest>(place);
}

void QVxQExCreateFolderCmd::DoOnUpdateCommand(CCmdUI* ui)
{
    // The folder is looked up only if the first selection is a user folder, so CanChangeChildren
    // is not asked for other kinds. With nothing selected, first and folder are null, and Holds is
    // true of an empty set, so this method then leaves the command as it was.
    const SmartPtr<ZOxSelectionSet> selected = GetPreSelectionSet();
    const SmartPtr<ZOxSelection> first = selected->GetFirst();
    const IQExFolderEntry* folder = first && first->IsA<QVxUserBrowserFolderSelection>()
                                        ? FolderScope::GetFolder(Util::GetSelectionsPath(first))
                                        : nullptr;
    if (!FolderScope::Holds(GetDocument(), selected) || (folder && !folder->CanChangeChildren()))
        ui->Enable(FALSE);
}

// --- Deleting folders ------------------------------------------------------------------------------------------------

IMPLEMENT_DYNAMIC(QVxDeleteFolderCmd, ZOxDocCmd)
BEGIN_MESSAGE_MAP(QVxDeleteFolderCmd, ZOxDocCmd)
ON_COMMAND(ID_DELETE_FOLDER, OnCommand)
ON_UPDATE_COMMAND_UI(ID_DELETE_FOLDER, OnUpdateCommand)
ON_FRAMEWORK_EVENT(ZOX_MENU_DELETE, OnExtendBrowserContextMenu)
END_MESSAGE_MAP()

namespace {
// Used both when the command runs and when the derived class updates its state, so that the two
// agree on the kinds.
bool IsDeletableKind(const SmartPtr<ZOxSelection>& selection)
{
    return selection->IsA<QVxUserBrowserFolderSelection, QVxPluvoBrowserFolderSelection>();
}
} // namespace

void QVxDeleteFolderCmd::OnActivate()
{
    // Selections of another kind or without a path are passed over instead of stopping the
    // command. Of two folders and a body, the two folder paths go into a single request.
    std::vector<QExAbsPath> folders;
    for (const SmartPtr<ZOxSelection>& selection : GetPreSelectionSet()->GetSelections())
        if (const QExAbsPath path = Util::GetSelectionsPath(selection); IsDeletableKind(selection) && !path.IsEmpty())
            folders.push_back(path);
    const SmartPtr<ZOxChangeRequest> request = folders.empty() ? nullptr : BuildDeleteFolderRequest(folders);
    if (request && GetDocument()->ProcessChangeRequest(*request).IsOk())
        GetPreSelectionSet()->RemoveAll();
}

void QVxDeleteFolderCmd::OnUpdateCommand(CCmdUI* ui)
{
    ZOxDocCmd::OnUpdateCommand(ui);
    DoOnUpdateCommand(ui);
}

int QVxDeleteFolderCmd::OnExtendBrowserContextMenu(void* data)
{
    const auto& extender = *static_cast<ZOxCtxMenuExtender*>(data);
    // Only the first selection decides on the menu entry. A user folder gets it without being
    // asked whether it can be deleted, which DoOnUpdateCommand of the derived class checks; the
    // other kind must have a folder entry that agrees to it.
    const SmartPtr<ZOxSelection> first = extender.GetSelectionSet()->GetFirst();
    const IQExFolderEntry* folder = first ? FolderScope::GetFolder(Util::GetSelectionsPath(first)) : nullptr;
    if (first && (first->IsA<QVxUserBrowserFolderSelection>() ||
                  (first->IsA<QVxPluvoBrowserFolderSelection>() && folder && folder->CanBeDeleted())))
        extender.GetMenuContext()->AppendMenuResource(IDM_DELETE_FOLDER);
    return 0;
}

SmartPtr<ZOxChangeRequest> QVxQExDeleteFolderCmd::BuildDeleteFolderRequest(const std::vector<QExAbsPath>& folders)
{
    return MakeCounted<QVxQExDeleteFolderRequest>(folders);
}

void QVxQExDeleteFolderCmd::DoOnUpdateCommand(CCmdUI* ui)
{
    // Lives outside the lambda because all_of takes its predicate by value; the reference capture
    // lets the calls share it. The first parent that isn't empty is stored and later ones must
    // equal it: folders A/F1 and A/F2 pass, while A/F1 and B/F3 disable the command.
    QExAbsPath commonParent;
    const auto canDelete = [&](const SmartPtr<ZOxSelection>& selection) {
        const QExAbsPath path = Util::GetSelectionsPath(selection), parent = FolderScope::GetParent(path);
        const IQExFolderEntry* folder = FolderScope::GetFolder(path);
        // Null when the parent isn't a folder, and then it sets no condition. A parent that is one
        // must allow its children to change, as deletion takes a child from it.
        const IQExFolderEntry* above = FolderScope::GetFolder(parent);
        if (!IsDeletableKind(selection) || path.IsEmpty() || (folder && !folder->CanBeDeleted()) ||
            (above && !above->CanChangeChildren()))
            return false;
        if (commonParent.IsEmpty())
            commonParent = parent;
        return parent.IsEmpty() || parent == commonParent;
    };
    const SmartPtr<ZOxSelectionSet> selected = GetPreSelectionSet();
    if (!FolderScope::Holds(GetDocument(), selected) || !std::ranges::all_of(selected->GetSelections(), canDelete))
        ui->Enable(FALSE);
}

// --- What is in them -------------------------------------------------------------------------------------------------

IMPLEMENT_DYNAMIC(QVxFolderSelectChildrenCmd, ZOxDocCmd)
BEGIN_MESSAGE_MAP(QVxFolderSelectChildrenCmd, ZOxDocCmd)
ON_COMMAND(ID_SELECT_FOLDER_CHILDREN, OnCommand)
ON_UPDATE_COMMAND_UI(ID_SELECT_FOLDER_CHILDREN, OnUpdateCommand)
ON_FRAMEWORK_EVENT(ZOX_MENU_FOLDERS, OnExtendBrowserContextMenu)
END_MESSAGE_MAP()

void QVxFolderSelectChildrenCmd::OnActivate()
{
    const SmartPtr<ZOxSelectionSet> selected = GetPreSelectionSet();
    if (selected->GetCount() != 1)
        return;
    const SmartPtr<ZOxSelection> folder = selected->GetFirst();
    // Filled apart from the pre-selection, so that returning for something that isn't a folder
    // leaves the selection untouched.
    const auto contents = MakeCounted<ZOxSelectionSet>();
    // The two folder selections collect their own contents. Another selection whose path ends with
    // a folder entry gives its direct browser children, without those for which no selection can
    // be made. The path declared in the last condition is still in scope in the final else.
    if (const auto ofUser = DynamicCast<QVxUserBrowserFolderSelection>(folder))
        ofUser->BuildNonFolderSelectionSetRecursively(contents);
    else if (const auto imported = DynamicCast<QVxPluvoBrowserFolderSelection>(folder))
        imported->BuildNonFolderSelectionSetRecursively(contents);
    else if (const QExAbsPath path = Util::GetSelectionsPath(folder); !FolderScope::GetFolder(path))
        return;
    else
        for (const QExAbsPath& child : QExBrowserUtil::GetBrowserChildrenPaths(path))
            if (const SmartPtr<ZOxSelection> selection = QVxBrowserHelper::MakeSelection(child))
                contents->Add(selection);
    selected->SetSelections(contents);

    // By now the selection is already changed; without a browser view only the expanding is left
    // out.
    ZOxBrowserView* browser = Util::GetBrowserView(GetActiveDocument());
    if (!browser)
        return;
    for (const SmartPtr<ZOxSelection>& selection : contents->GetSelections()) {
        const QExAbsPath path = Util::GetSelectionsPath(selection);
        if (path.IsEmpty())
            break;
        // Contents may come from nested folders, so the parent of the entry is expanded, not just
        // the folder that was selected.
        browser->ExpandItem(FolderScope::GetParent(path), true);
    }
}

int QVxFolderSelectChildrenCmd::OnExtendBrowserContextMenu(void* data)
{
    const auto& extender = *static_cast<ZOxCtxMenuExtender*>(data);
    if (extender.GetSelectionSet()->GetCount() != 1)
        return 0;
    const QExAbsPath path = Util::GetSelectionsPath(extender.GetSelectionSet()->GetFirst());
    // An empty folder doesn't get the menu entry, since there would be nothing to select in its
    // place.
    if (FolderScope::GetFolder(path) && !QExBrowserUtil::GetBrowserChildrenPaths(path).empty())
        extender.GetMenuContext()->AppendMenuResource(IDM_SELECT_FOLDER_CHILDREN);
    return 0;
}
