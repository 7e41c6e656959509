/*
 * Translates between selections, paths of browser entries and the items of the browser view. Most
 * work starts from a path: selections are turned into one by GetSelectionsPath, and the last entry
 * of a path is what is meant, with its ancestors before it. Dragging goes from the mouse position
 * to a zone and from there to a drop type, an insert type or a request. The functions that open
 * items or ask whether they are open look up the document's browser view on each call and do
 * without it if there is none.
 */
#include "Util/BrowserFolderUtil.h"

#include "JuSrv/PluvoFolderEntry.h"
#include "QE/DocManager.h"
#include "QvSrv/Browser/BrowserFolderUtil.h"
#include "QvSrv/Document/ModelStateUtil.h"
#include "QvSrv/Selection/Part/FeatureSelection.h"
#include "ZOSrv/Linked/DataObject.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Browser/BrowserView.h"

ZOxBrowserView* QVxBrowserFolderUtil::GetBrowserView(const ZOxSceneDoc* document)
{
    // Without a document the position is null from the start, so the loop is skipped and the
    // result is null.
    for (POSITION position = document ? document->GetFirstViewPosition() : nullptr; position;)
        if (auto* browser = dynamic_cast<ZOxBrowserView*>(document->GetNextView(position)))
            return browser;
    return nullptr;
}

// --- Selections as paths ---------------------------------------------------------------------------------------------

QExAbsPath QVxBrowserFolderUtil::GetSelectionsPath(const SmartPtr<ZOxSelection>& selection)
{
    // The selection itself must not be null, as it is dereferenced here. The path is returned as a
    // copy, so callers can pop entries from it without changing the selection.
    const auto* path = dynamic_cast<const QExAbsPath*>(selection->GetHierPath(typeid(QExAbsPath), true));
    return path ? *path : QExAbsPath();
}

TQuRef<QExEntry> QVxBrowserFolderUtil::PopLastEntry(QExAbsPath& path)
{
    // Read before the pop, which would make the entry's parent the last one.
    const TQuRef<QExEntry> entry = path.Entry();
    if (!path.IsEmpty())
        path.Pop();
    return entry;
}

TQuRef<QExEntry> QVxBrowserFolderUtil::GetSelectionsEntry(const SmartPtr<ZOxSelection>& selection)
{
    return GetSelectionsPath(selection).Entry();
}

void QVxBrowserFolderUtil::GetSelectionsEntryAndParent(const SmartPtr<ZOxSelection>& selection, TQuRef<QExEntry>& entry,
                                                       TQuRef<QExEntry>& parent)
{
    QExAbsPath path = GetSelectionsPath(selection);
    // The order matters: the first call shortens the path, so that the second one finds the
    // parent. For root/A/B the entry is B and the parent A.
    entry = PopLastEntry(path);
    parent = PopLastEntry(path);
}

std::vector<SmartPtr<ZOxSelection>>
QVxBrowserFolderUtil::BuildNonFolderSelections(const SmartPtr<ZOxSelectionSet>& selections)
{
    // Folders add their contents to this set themselves, through all levels, while other
    // selections go in as they are. The set that was passed in stays unchanged.
    const auto contents = MakeCounted<ZOxSelectionSet>();
    for (const SmartPtr<ZOxSelection>& selection : selections->GetSelections())
        if (const auto folder = DynamicCast<QVxUserBrowserFolderSelection>(selection))
            folder->BuildNonFolderSelectionSetRecursively(contents);
        else
            contents->Add(selection);
    return contents->GetSelections();
}

bool QVxBrowserFolderUtil::ContainsFolderSelection(const SmartPtr<ZOxSelectionSet>& selections)
{
    return std::ranges::any_of(selections->GetSelections(), [](const SmartPtr<ZOxSelection>& selection) {
        return DynamicCast<QVxUserBrowserFolderSelection>(selection) != nullptr;
    });
}

void QVxBrowserFolderUtil::ConvertSelectionsToBrowserPaths(const std::vector<SmartPtr<ZOxSelection>>& selections,
                                                           std::vector<QExAbsPath>& paths)
{
    // Every path is compared with all the others, so the order of the selections doesn't matter.
    // From A/B, A and C only A and C remain. Null selections are skipped here, because
    // GetSelectionsPath can't take them. The results are appended to what the caller already has
    // in paths.
    std::vector<QExAbsPath> all;
    for (const SmartPtr<ZOxSelection>& selection : selections)
        if (selection)
            all.push_back(GetSelectionsPath(selection));
    std::ranges::copy_if(all, std::back_inserter(paths), [&](const QExAbsPath& path) {
        // An empty path, from a selection without an entry, must not count as lying above the
        // others, or it could push them all out.
        return std::ranges::none_of(
            all, [&](const QExAbsPath& other) { return !other.IsEmpty() && other.IsOnlyStartOf(path); });
    });
}

static bool AllowsDeletingChildren(const TQuRef<QExEntry>& entry)
{
    // An entry that isn't a folder has no say in this and therefore allows it.
    const auto* folder = dynamic_cast<const IQExFolderEntry*>(entry.get());
    return !folder || folder->CanChangeChildren();
}

bool QVxBrowserFolderUtil::ParentAllowDeleteChild(const QExAbsPath* parent, const QExAbsPath* child)
{
    // Null paths, or a child that isn't deeper than the parent, leave nothing to forbid.
    if (!parent || !child || child->GetEntries().size() <= parent->GetEntries().size())
        return true;
    // The parent's length is the index of the entry right below it: with 2 entries in the parent
    // and 4 in the child, entry 2 of the child decides. This expects the child's path to begin
    // with the parent's.
    return AllowsDeletingChildren(child->GetEntries()[parent->GetEntries().size()]);
}

bool QVxBrowserFolderUtil::ParentAllowDeleteChild(const SmartPtr<ZOxSelection>& selection)
{
    const QExAbsPath path = GetSelectionsPath(selection);
    // Here the first entry of the path stands for the parent, so entry 1 is asked. A path with
    // fewer than two entries has nothing below it.
    return path.GetEntries().size() < 2 || AllowsDeletingChildren(path.GetEntries()[1]);
}

// --- Dragging --------------------------------------------------------------------------------------------------------

QVxBrowserFolderUtil::EDropZone QVxBrowserFolderUtil::GetDropZone(const ZOxDataObject* data)
{
    auto* browser = dynamic_cast<ZOxBrowserView*>(data->GetDropWindow());
    CRect item;
    if (!browser || !browser->GetItemRect(browser->HitTest(data->GetPoint()), item))
        return NoZone;
    // The division is one of integers. With a height of 20 the limits are 6 and 13: y from 0 to 6
    // is the top zone, 7 to 13 the middle and 14 upwards the bottom.
    const int height = item.Height(), y = data->GetPoint().y - item.top;
    return y <= height / 3 ? TopZone : y > 2 * height / 3 ? BottomZone : MiddleZone;
}

uint32_t QVxBrowserFolderUtil::ConvertDropZoneToDropType(uint32_t zone)
{
    switch (zone) {
    case TopZone:
        return ZOxDataObject::Above;
    case MiddleZone:
        return ZOxDataObject::Onto;
    case BottomZone:
        return ZOxDataObject::Below;
    default:
        return 0;
    }
}

KYxBrowserPlace::ESide QVxBrowserFolderUtil::GetInsertType(const ZOxDataObject* data)
{
    return SrvQVxBrowserFolderUtil::ConvertDropZoneToInsertType(GetDropZone(data));
}

int QVxBrowserFolderUtil::DoDragOverFolder(ZOxSceneDoc* document, ZOxDataObject* data, const QExAbsPath& target,
                                           const std::vector<QExAbsPath>& paths)
{
    const EDropZone zone = GetDropZone(data);
    // Asked first, so that no request is built for a drop that isn't allowed; 0 tells the caller
    // so.
    if (!SrvQVxBrowserFolderUtil::CanAllowAddRemove(paths, target, zone))
        return 0;
    ZOxProcessChangeRequestInfo info;
    const int result = SrvQVxBrowserFolderUtil::ReorderToFolderHelper(document, nullptr, data, target, paths, zone,
                                                                      data->GetAccept(), info);
    // While the user is only hovering, the info is thrown away; the data object gets it once the
    // drop is accepted.
    if (data->GetAccept())
        data->SetChangeRequestInfo(info);
    return result;
}

// --- What is open ----------------------------------------------------------------------------------------------------

static void Expand(const ZOxSceneDoc* document, const QExAbsPath& path)
{
    if (ZOxBrowserView* browser = QVxBrowserFolderUtil::GetBrowserView(document))
        browser->ExpandItem(path, true);
}

static bool IsExpanded(const ZOxSceneDoc* document, const QExAbsPath& path)
{
    ZOxBrowserView* browser = QVxBrowserFolderUtil::GetBrowserView(document);
    // Without a browser view everything counts as closed.
    return browser && browser->IsExpanded(path);
}

void QVxBrowserFolderUtil::ExpandModelStateBrowserEntry(ZOxSceneDoc* from, ZOxSceneDoc* to, bool keepsChildStates)
{
    const QExAbsPath fromFolder = QVxModelStateUtil::FindModelStateFolderEntryPath(from);
    const QExAbsPath toFolder = QVxModelStateUtil::FindModelStateFolderEntryPath(to);
    ZOxBrowserView *fromView = GetBrowserView(from), *toView = GetBrowserView(to);
    // Checked before anything is opened, since the code below takes the last entries of both paths
    // and uses both views.
    if (fromFolder.IsEmpty() || toFolder.IsEmpty() || !fromView || !toView)
        return;

    toView->ExpandItem(toFolder, true);
    if (!keepsChildStates)
        return;
    // Takes the folder's path by value, so that pushing the child leaves the caller's path as it
    // is.
    const auto below = [](QExAbsPath folder, size_t index) {
        folder.Push(folder.Entry()->GetChildren()[index]);
        return folder;
    };
    // Children are matched by position, not by name. With 3 in one document and 5 in the other,
    // the first 3 are set and the last 2 stay as they are.
    const size_t common = std::min(fromFolder.Entry()->GetChildren().size(), toFolder.Entry()->GetChildren().size());
    for (size_t i = 0; i < common; ++i)
        toView->ExpandItem(below(toFolder, i), fromView->IsExpanded(below(fromFolder, i)));
    // Comes after the loop, which may just have closed an item on the way to the active state.
    ExpandPathToActiveModelState(to);
}

void QVxBrowserFolderUtil::ExpandPathToActiveModelState(ZOxSceneDoc* document)
{
    ExpandPathToModelState(document, document->GetYAZxRep()->RepID());
}

void QVxBrowserFolderUtil::ExpandPathToModelState(ZOxSceneDoc* document, uint32_t repId)
{
    QExAbsPath path = QVxModelStateUtil::FindModelStateEntryPath(document, repId);
    // The state's own entry is taken off, so that its parent is opened and not the state. If no
    // entry was found, nothing happens.
    if (PopLastEntry(path))
        Expand(document, path);
}

bool QVxBrowserFolderUtil::IsModelStateFolderExpanded(ZOxSceneDoc* document)
{
    return IsExpanded(document, QVxModelStateUtil::FindModelStateFolderEntryPath(document));
}

void QVxBrowserFolderUtil::ExpandRepresentationFolderEntry(ZOxSceneDoc* document)
{
    const QExDocManager* browser = QExDocManager::Of(document->GetTQuDb());
    if (browser && browser->representationsFolder)
        Expand(document, browser->representationsFolder->BuildPaths().front());
}

void QVxBrowserFolderUtil::ExpandPluvoBrowserEntry(ZOxSceneDoc* document)
{
    Expand(document, JUxPluvoFolderEntry::GetPluvoFolderPath(document));
}

bool QVxBrowserFolderUtil::IsPluvoBrowserEntryExpanded(ZOxSceneDoc* document)
{
    return IsExpanded(document, JUxPluvoFolderEntry::GetPluvoFolderPath(document));
}
