/*
 * Judges where dragged browser entries may go and prepares the request that moves them. A drop
 * zone or drop type becomes a side of the target, a reorder handler checks the move, and only then
 * is a request handed back through info, for the caller to run. The drop functions don't ask
 * IsEditedIn or CanAllowAddRemove, which answer separate questions.
 */
#include "QvSrv/Browser/BrowserFolderUtil.h"

#include "QvSrv/Browser/FolderClipboardFormat.h"
#include "QvVoObjects/PathUtil.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/EditContext.h"
#include "ZOSrv/Linked/DataObject.h"
#include "ZOSrv/Linked/SourceObject.h"
#include "ZOSrv/SceneDoc.h"

KYxBrowserPlace::ESide SrvQVxBrowserFolderUtil::ConvertDropZoneToInsertType(uint32_t zone)
{
    // Each zone but 1 and 2 comes out as behind, even 0. Who needs to know that the mouse is
    // nowhere must test the zone itself, as CanAllowAddRemove does.
    return zone == 1 ? KYxBrowserPlace::Before : zone == 2 ? KYxBrowserPlace::Inside : KYxBrowserPlace::Behind;
}

bool SrvQVxBrowserFolderUtil::IsEditedIn(const ZOxSceneDoc* document, const QExAbsPath& path)
{
    if (!document || !path.IsValid() || KAxDocUtil::DocumentOf(path.Entry()) != document)
        return false;
    ZOxSceneDoc* shown = KAxDocUtil::GetEditingDocument(const_cast<ZOxSceneDoc*>(document));
    const VOxScenePath edited = shown->GetEditContext()->GetScenePath();
    // Nothing inside the document is being edited in place, so all its entries count.
    if (edited.IsEmpty())
        return true;
    QExAbsPath scope;
    // The edited place is translated into browser entries, and the path must begin with them. If
    // it can't be translated, the answer is no.
    return QVxPathUtil::PathToPath(shown, edited, scope) && scope.IsOnlyStartOf(path);
}

static bool LetsChildrenChange(QExAbsPath parent)
{
    const auto* folder = dynamic_cast<const IQExFolderEntry*>(parent.Entry().get());
    // A parent that isn't a folder has no say and doesn't object.
    return !folder || folder->CanChangeChildren();
}

bool SrvQVxBrowserFolderUtil::CanAllowAddRemove(const std::vector<QExAbsPath>& paths, const QExAbsPath& target,
                                                uint32_t zone)
{
    const auto parentOf = [](QExAbsPath path) {
        if (!path.IsEmpty())
            path.Pop();
        return path;
    };
    const bool isInside = ConvertDropZoneToInsertType(zone) == KYxBrowserPlace::Inside;
    // Onto folder F the new parent is F itself; above or below an entry in F it is F too, as the
    // parent of the target.
    const QExAbsPath newParent = isInside ? target : parentOf(target);
    const bool isIntoFolder = dynamic_cast<const IQExFolderEntry*>(newParent.Entry().get());
    // The old parent of each entry must let it go as well as the new one take it. Only a folder
    // that is to go into another folder is asked whether it can.
    return zone != 0 && LetsChildrenChange(newParent) && std::ranges::all_of(paths, [&](const QExAbsPath& path) {
               const auto* folder = dynamic_cast<const IQExFolderEntry*>(path.Entry().get());
               return LetsChildrenChange(parentOf(path)) && (!isIntoFolder || !folder || folder->CanMoveIntoFolder());
           });
}

int SrvQVxBrowserFolderUtil::ReorderToFolderHelper(ZOxSceneDoc* document, const QVxFolderReorderHandler* handler,
                                                   ZOxDataObject* data, const QExAbsPath& target,
                                                   const std::vector<QExAbsPath>& paths, uint32_t zone, bool accept,
                                                   ZOxProcessChangeRequestInfo& info)
{
    // Owns a handler found here until the function returns, as the other variable is only a plain
    // pointer.
    std::unique_ptr<QVxFolderReorderHandler> found;
    if (!handler) {
        found = QVxReorderUtil::GetReorderHandler(document, paths);
        handler = found.get();
    }
    const KYxBrowserPlace::ESide side = ConvertDropZoneToInsertType(zone);
    if (!handler || !handler->CanDrop(paths, target, side))
        return 0;
    // The side is the index, so the order here must follow the values of ESide.
    constexpr uint32_t kPlaces[] = {ZOxDataObject::Above, ZOxDataObject::Below, ZOxDataObject::Onto};
    data->SetDropType(kPlaces[side]);
    data->SetDropEffect(ZOxSourceObject::DropMove);
    data->SetAccepted(true);
    // While the user is still dragging, info stays as it was.
    if (accept)
        info = handler->MakeRequest(document, paths, target, side);
    return 1;
}

bool SrvQVxBrowserFolderUtil::ReorderItem(ZOxSceneDoc* document, ZOxDataObject* data,
                                          const SmartPtr<ZOxSelection>& target, uint32_t dropType,
                                          ZOxProcessChangeRequestInfo& info)
{
    const auto* path = dynamic_cast<const QExAbsPath*>(target->GetHierPath(typeid(QExAbsPath)));
    if (!path || path->IsEmpty())
        return false;
    // The first entry of the target's path is the root under which the dragged entries are looked
    // up. Data that Read can't use gives no paths, and for these no handler is found.
    const std::vector<QExAbsPath> paths =
        FolderClipboardFormat::Read(data->GetDataObject(), path->GetEntries().front());
    const std::unique_ptr<QVxFolderReorderHandler> handler = QVxReorderUtil::GetReorderHandler(document, paths);
    // Onto counts as below here, so this way doesn't lead into a folder.
    const auto side = dropType == ZOxDataObject::Above ? KYxBrowserPlace::Before : KYxBrowserPlace::Behind;
    if (!handler || !handler->CanDrop(paths, *path, side))
        return false;
    info = handler->MakeRequest(document, paths, *path, side);
    return true;
}
