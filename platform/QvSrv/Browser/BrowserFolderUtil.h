// What dragging entries into the folders of the browser does.
#pragma once

#include "KU/Selection.h"
#include "QvSrv/Browser/FolderReorderHandler.h"

class ZOxDataObject;

class SrvQVxBrowserFolderUtil
{
public:
    // Of the thirds of an entry's height, as the mouse is over them: 1 above, 2 onto, 3 below.
    static KYxBrowserPlace::ESide ConvertDropZoneToInsertType(uint32_t zone);

    // Whether the entry belongs to the document, in the place in which the user edits that.
    static bool IsEditedIn(const ZOxSceneDoc* document, const QExAbsPath& path);

    // Whether the folders concerned let the entries out, and in there.
    static bool CanAllowAddRemove(const std::vector<QExAbsPath>& paths, const QExAbsPath& target, uint32_t zone);
    // Tells the data object whether the entries can be dropped on the folder, which is the result too. When they are to
    // be, it also makes the request. Without a handler it finds one.
    static int ReorderToFolderHelper(ZOxSceneDoc* document, const QVxFolderReorderHandler* handler, ZOxDataObject* data,
                                     const QExAbsPath& target, const std::vector<QExAbsPath>& paths, uint32_t zone,
                                     bool accept, ZOxProcessChangeRequestInfo& info);
    // The request for what is dragged there, as if it were dropped beside what is selected.
    static bool ReorderItem(ZOxSceneDoc* document, ZOxDataObject* data, const SmartPtr<ZOxSelection>& target,
                            uint32_t dropType, ZOxProcessChangeRequestInfo& info);
};
