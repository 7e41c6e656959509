/*
 * Gathers the selected browser entries in a new folder. A visitor first puts the selection into
 * the order of the browser tree. The first entry that may be in a folder then fixes the parent,
 * and each later one is asked to move directly below the last accepted one. These moves and the
 * request for the folder go to the document as one composite. Entries that could not be moved are
 * selected again, and the user may keep the folder without them or undo it. Derived commands
 * supply the folder request and the final check for enabling.
 */
#include "Command/Browser/AddToFolderCmd.h"

#include "Command/Browser/FolderScope.h"
#include "Command/Browser/Resources.h"
#include "MFC/CmdUI.h"
#include "QE/DocManager.h"
#include "QvQeObjects/BrowserHelper.h"
#include "QvQeObjects/BrowserUtil.h"
#include "QvSrv/Browser/BrowserFolderUtil.h"
#include "QvSrv/Style/CompositeRequests.h"
#include "Util/BrowserFolderUtil.h"
#include "VOData/Selection.h"
#include "ZOSrv/Linked/DataObject.h"
#include "ZOSrv/Linked/SourceObject.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOSrv/UndoRequest.h"
#include "ZOUI/Browser/BrowserView.h"
#include "ZOUI/Dialogs/ErrorReportDlg.h"
#include "ZOUI/MenuContext.h"
#include "ZOUI/Resources.h"
#include "ky/Resources.h"

using BrowserUtil = QVxBrowserFolderUtil;

// --- The order of the browser ----------------------------------------------------------------------------------------

QVxSortEntrySelectionVisitor::QVxSortEntrySelectionVisitor(Selections selections) : m_selections(std::move(selections))
{
    // m_paths runs parallel to m_selections: Visit finds a path and uses its index to get the
    // selection, so neither may be reordered.
    std::ranges::transform(m_selections, std::back_inserter(m_paths), &BrowserUtil::GetSelectionsPath);
}

void QVxSortEntrySelectionVisitor::Visit(const QExContext& context, const TQuRef<QExEntry>& entry)
{
    QExAbsPath path = context.path;
    path.Push(entry);
    // The results gather in the order of the traversal, not of the clicks. Selections whose path
    // is not met are left out, and of two with the same path only the first is taken.
    if (const auto found = std::ranges::find(m_paths, path); found != m_paths.end())
        m_sorted.push_back(m_selections[found - m_paths.begin()]);
}

bool QVxSortEntrySelectionVisitor::OnDecideToVisitChildren(const QExContext& context, const TQuRef<QExEntry>& entry)
{
    QExAbsPath path = context.path;
    path.Push(entry);
    // Opens only the branches that lead to a selected entry. For a selected A/B/C the children of
    // A and of A/B are visited, and other branches are skipped.
    return std::ranges::any_of(m_paths, [&](const QExAbsPath& selected) { return path.IsOnlyStartOf(selected); });
}

// --- The command -----------------------------------------------------------------------------------------------------

IMPLEMENT_DYNAMIC(QVxAddToFolderCmd, ZOxDocCmd)
BEGIN_MESSAGE_MAP(QVxAddToFolderCmd, ZOxDocCmd)
ON_COMMAND(ID_ADD_TO_FOLDER, OnCommand)
ON_UPDATE_COMMAND_UI(ID_ADD_TO_FOLDER, OnUpdateCommand)
ON_FRAMEWORK_EVENT(ZOX_MENU_FOLDERS, OnExtendBrowserContextMenu)
END_MESSAGE_MAP()

namespace {
bool AllowsInFolder(const SmartPtr<ZOxSelection>& selection)
{
    // Selections without this interface give null and are refused, as are those with no path in
    // the browser.
    const auto* inFolder = dynamic_cast<const IQVxCanBeInUserFolderSelection*>(selection.get());
    return inFolder && inFolder->AllowInFolder() && !BrowserUtil::GetSelectionsPath(selection).IsEmpty();
}
} // namespace

void QVxAddToFolderCmd::OnActivate()
{
    const QExDocManager* entries = QExDocManager::Of(GetActiveDocument()->GetTQuDb());
    if (GetPreSelectionSet()->IsEmpty() || !entries)
        return;
    QVxSortEntrySelectionVisitor sorter(GetPreSelectionSet()->GetSelections());
    QExContext(entries->GetPathTranslator()).Traverse(sorter);
    if (sorter.GetSorted().empty())
        return;
    // The first allowed entry in browser order stays where it is, and its parent becomes the
    // parent of the folder. Refused entries before it end up in the failed list.
    const auto first = std::ranges::find_if(sorter.GetSorted(), AllowsInFolder);
    if (first == sorter.GetSorted().end()) {
        JAxResult(MSG_KY_NO_PLACE_IN_BROWSER).PostResult();
        return;
    }

    // previous and previousPath follow the last accepted entry. If B is refused among A, B and C,
    // then C is placed below A.
    SmartPtr<ZOxSelection> previous = *first;
    QExAbsPath previousPath = BrowserUtil::GetSelectionsPath(previous);
    const QExAbsPath parent = FolderScope::GetParent(previousPath);
    std::vector<TQuRef<QExEntry>> inFolder{previousPath.Entry()};
    std::vector<QExAbsPath> failed;
    const SmartPtr<ZOxCompositChangeRequest> composite = QVxCompositeRequests::CreateAddToFolderCompositeRequest();
    ZOxBrowserView* browser = BrowserUtil::GetBrowserView(GetActiveDocument());
    for (const SmartPtr<ZOxSelection>& selection : sorter.GetSorted()) {
        if (selection == *first)
            continue;
        const QExAbsPath path = BrowserUtil::GetSelectionsPath(selection);
        ZOxProcessChangeRequestInfo info;
        if (!AllowsInFolder(selection) ||
            !GetEntryAddToFolderRequest(browser, selection, previous, path, previousPath, info)) {
            failed.push_back(path);
            continue;
        }
        inFolder.push_back(path.Entry());
        previous = selection;
        previousPath = path;
        // An entry that is already in the right place succeeds without a request, so there may be
        // nothing to add.
        if (info.GetRequest())
            composite->AddRequest(info.GetRequest());
    }

    const SmartPtr<IQVxFolderRequest> request = BuildFolderRequest(parent, inFolder);
    // The folder comes last in the composite, after the moves that bring its entries next to each
    // other.
    composite->AddRequest(request);
    // The selection is left as it was, so the user can try again.
    if (GetDocument()->ProcessChangeRequest(*composite).IsError())
        return;
    GetPreSelectionSet()->RemoveAll();
    GetActiveDocument()->UpdateAllViews();
    // Renaming starts only if all entries got in; otherwise the user has to decide first whether
    // the folder stays.
    if (failed.empty())
        FolderScope::RenameNewFolder(GetActiveDocument(), *request);
    else
        OfferToKeepRest(failed, *request);
}

void QVxAddToFolderCmd::OfferToKeepRest(const std::vector<QExAbsPath>& failed, const IQVxFolderRequest& request)
{
    // Selecting the refused entries shows the user which ones the report is about. A path that
    // yields no selection is passed over.
    for (const QExAbsPath& path : failed)
        if (const SmartPtr<ZOxSelection> selection = QVxBrowserHelper::MakeSelection(path))
            GetPreSelectionSet()->Add(selection);
    GetActiveDocument()->UpdateAllViews();

    // Only Cancel undoes the folder; any other answer keeps it with the entries that were
    // accepted.
    if (ZOxErrorReportCancelIgnoreDlg(request.GetRequestIdentityString(), CWnd::GetActiveWindow()).DoModal() !=
        IDCANCEL)
        return;
    const auto undo = MakeCounted<ZOxUndoRequest>(); // recorded, or replay would make what the user has refused
    undo->Choose(GetActiveDocument());
    GetActiveDocument()->ProcessNoTxnRequest(*undo);
}

bool QVxAddToFolderCmd::GetEntryAddToFolderRequest(ZOxBrowserView* browser, const SmartPtr<ZOxSelection>& selection,
                                                   const SmartPtr<ZOxSelection>& previous, const QExAbsPath& path,
                                                   const QExAbsPath& previousPath,
                                                   ZOxProcessChangeRequestInfo& info) const
{
    if (path.IsEmpty())
        return false;
    // The entry already follows the previous one, so it counts as accepted and info stays without
    // a request.
    if (QExBrowserUtil::GetPrevSiblingEntryPath(path) == previousPath)
        return true;

    // As if the user dragged it there: near the lower edge of the previous entry.
    const auto dragged = MakeCounted<ZOxSelectionSet>();
    dragged->Add(selection);
    ZOxSourceObject source(dragged, ZOxSourceObject::Drag);
    // The handlers of the document are asked to fill the source. If none does, there is nothing to
    // move and the entry is refused.
    GetDocument()->OnCmdMsg(ID_POPULATE_DATA, CN_RELAYED_EVENT, &source, nullptr);
    if (!source.IsPopulated())
        return false;
    CPoint point(-1, -1);
    CRect item;
    // The point lies a sixth of the height above the lower edge: for an item from 100 to 118 that
    // is 118 - 18 / 6 = 115. Without a browser view or a rectangle for the item it stays at (-1,
    // -1).
    if (browser && browser->GetItemRect(browser->GetHandleFromPath(previousPath), item))
        point = {item.left, item.bottom - item.Height() / 6};
    ZOxDataObject data(source.MakeDataObject(), previous, browser, point, ZOxDataObject::Below, true);
    return SrvQVxBrowserFolderUtil::ReorderItem(GetDocument(), &data, previous, ZOxDataObject::Below, info);
}

void QVxAddToFolderCmd::OnUpdateCommand(CCmdUI* ui)
{
    // The base sets the state first, and the derived command may then change it.
    ZOxDocCmd::OnUpdateCommand(ui);
    DoOnUpdateCommand(ui);
}

int QVxAddToFolderCmd::OnExtendBrowserContextMenu(void* data)
{
    // The event passes an untyped pointer; for this menu event it has to be the extender.
    const auto& extender = *static_cast<ZOxCtxMenuExtender*>(data);
    if (ShouldDisplayContextMenu(extender))
        extender.GetMenuContext()->AppendMenuResource(IDM_ADD_TO_FOLDER);
    return 0;
}

bool QVxAddToFolderCmd::CanGoIntoFolder(const SmartPtr<ZOxSelectionSet>& selected)
{
    const auto parentOf = [](const SmartPtr<ZOxSelection>& selection) {
        return FolderScope::GetParent(BrowserUtil::GetSelectionsPath(selection));
    };
    // The menu asks for more than OnActivate does: all entries must be allowed and have the same
    // parent as the first. The test for an empty set is needed because all_of would be true for
    // it.
    return !selected->IsEmpty() &&
           std::ranges::all_of(selected->GetSelections(), [&](const SmartPtr<ZOxSelection>& selection) {
               return AllowsInFolder(selection) && parentOf(selection) == parentOf(selected->GetFirst());
           });
}

bool QVxAddToFolderCmd::ShouldDisplayContextMenu(const ZOxCtxMenuExtender& extender)
{
    return CanGoIntoFolder(extender.GetSelectionSet());
}

// --- Entries of the browser ------------------------------------------------------------------------------------------

SmartPtr<IQVxFolderRequest> QVxQExAddToFolderCmd::BuildFolderRequest(const QExAbsPath& parent,
                                                                     const std::vector<TQuRef<QExEntry>>& entries)
{
    return MakeCounted<QVxQExFolderRequest>(parent, entries);
}

void QVxQExAddToFolderCmd::DoOnUpdateCommand(CCmdUI* ui)
{
    const SmartPtr<ZOxSelectionSet> selected = GetPreSelectionSet();
    // From here on the command is only ever disabled; each plain return keeps the state that the
    // base has set.
    if (!FolderScope::Holds(GetDocument(), selected)) {
        ui->Enable(FALSE);
        return;
    }
    QExAbsPath parent;
    for (const SmartPtr<ZOxSelection>& selection : selected->GetSelections()) {
        // One refused entry does not disable the command, since OnActivate sorts such entries out
        // and reports them.
        if (!AllowsInFolder(selection))
            return;
        const QExAbsPath path = BrowserUtil::GetSelectionsPath(selection);
        // A selected folder that may not be put into another one disables the command for the
        // whole selection.
        if (const IQExFolderEntry* folder = FolderScope::GetFolder(path); folder && !folder->CanMoveIntoFolder()) {
            ui->Enable(FALSE);
            return;
        }
        // Set by the first selection only, so the check after the loop is about the parent of that
        // one.
        if (parent.IsEmpty())
            parent = FolderScope::GetParent(path);
        if (parent.IsEmpty())
            return;
    }
    // The new folder would change the children of the parent, so a parent folder that forbids this
    // disables the command. A parent that is not a folder sets no such limit.
    if (const IQExFolderEntry* folder = FolderScope::GetFolder(parent); folder && !folder->CanChangeChildren())
        ui->Enable(FALSE);
}
