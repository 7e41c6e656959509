/*
 * Moves browser entries by drag and drop, with the dragged paths travelling in a global memory
 * block and not in the command. OnPopulateData writes the block at the start of a drag, and
 * OnAcceptData reads it back, judges the target and, once the drop is accepted, supplies the
 * change request. Both find the reorder handler from the paths anew, and return 1 if they took the
 * event and 0 if not.
 */
#include "Command/Browser/FolderDragDropCmd.h"

#include "Command/Browser/FolderScope.h"
#include "QvSrv/Browser/FolderClipboardFormat.h"
#include "QvSrv/Browser/FolderReorderHandler.h"
#include "Util/BrowserFolderUtil.h"
#include "ZOSrv/Linked/DataObject.h"
#include "ZOSrv/Linked/SourceObject.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Resources.h"

IMPLEMENT_DYNAMIC(QVxFolderDragDropCmd, ZOxDocCmd)
BEGIN_MESSAGE_MAP(QVxFolderDragDropCmd, ZOxDocCmd)
ON_FRAMEWORK_EVENT(ID_POPULATE_DATA, OnPopulateData)
ON_FRAMEWORK_EVENT(ID_ACCEPT_DATA, OnAcceptData)
ON_FRAMEWORK_EVENT(ID_LEAVE_DROP, OnLeaveDrop)
END_MESSAGE_MAP()

int QVxFolderDragDropCmd::OnPopulateData(void* sourceObject)
{
    auto& source = *static_cast<ZOxSourceObject*>(sourceObject);
    // The operation is a set of bits; without the Drag bit the source stays unpopulated.
    if (!(source.GetOperation() & ZOxSourceObject::Drag))
        return 0;
    std::vector<QExAbsPath> paths;
    QVxBrowserFolderUtil::ConvertSelectionsToBrowserPaths(source.GetSelectionSet()->GetSelections(), paths);
    const auto handler = QVxReorderUtil::GetReorderHandler(GetDocument(), paths);
    if (!handler || !handler->AdmitsDocument(GetDocument()) || !handler->AdmitsPaths(paths) ||
        !handler->Admits(GetDocument(), paths))
        return 0;
    // Allocated after the checks, so that no refusal leaves a block behind. From SetHGlobal on,
    // the source object holds it.
    const HGLOBAL block = FolderClipboardFormat::Write(paths);
    if (!block)
        return 0;
    source.SetIsPopulated(true);
    source.SetHGlobal(block);
    source.SetClipboardFormat(FolderClipboardFormat::GetFormat());
    source.SetDropEffect(ZOxSourceObject::DropMove);
    return 1;
}

int QVxFolderDragDropCmd::OnAcceptData(void* dataObject)
{
    auto& data = *static_cast<ZOxDataObject*>(dataObject);
    const QExAbsPath target =
        data.GetSelection() ? QVxBrowserFolderUtil::GetSelectionsPath(data.GetSelection()) : QExAbsPath();
    // Must come before front() below, which needs at least one entry in the target's path.
    if (target.IsEmpty())
        return 0;
    const std::vector<QExAbsPath> paths =
        FolderClipboardFormat::Read(data.GetDataObject(), target.GetEntries().front());
    const auto handler = QVxReorderUtil::GetReorderHandler(GetDocument(), paths);
    if (!handler || !handler->AdmitsDocument(GetDocument()))
        return 0;

    // A folder takes the entries into itself, and DoDragOverFolder gets the data object to answer
    // through. Beside any other entry, the handler decides.
    if (FolderScope::GetFolder(target)) {
        if (!QVxBrowserFolderUtil::DoDragOverFolder(GetDocument(), &data, target, paths))
            return 0;
    } else {
        // Side and drop type both derive from this one bit, so the mark and the move agree: with
        // Below set they are Behind and BottomZone, otherwise Before and TopZone.
        const bool isBelow = data.GetPosition() & ZOxDataObject::Below;
        const auto side = isBelow ? KYxBrowserPlace::Behind : KYxBrowserPlace::Before;
        if (!handler->CanDrop(paths, target, side))
            return 0;
        data.SetDropType(QVxBrowserFolderUtil::ConvertDropZoneToDropType(isBelow ? QVxBrowserFolderUtil::BottomZone
                                                                                 : QVxBrowserFolderUtil::TopZone));
        data.SetAccepted(true);
        data.SetDropEffect(ZOxSourceObject::DropMove);
        // Without GetAccept the call only reports that a drop is possible, and no request is made.
        if (data.GetAccept())
            data.SetChangeRequestInfo(handler->MakeRequest(GetDocument(), paths, target, side));
    }
    // Holds for both branches. The request was built from paths, so emptying the selections takes
    // nothing from it.
    if (data.GetAccept()) {
        GetActiveDocument()->GetPreSelectionSet()->RemoveAll();
        GetActiveDocument()->GetDrawSelectionSet()->RemoveAll();
    }
    return 1;
}

int QVxFolderDragDropCmd::OnLeaveDrop(void*)
{
    return 0; // nothing is kept of what was dragged over the document
}
