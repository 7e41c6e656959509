// Static helpers around the model browser: what selections stand for in it, where dragged entries land, what is open.
#pragma once

#include "KU/SelectionSet.h"
#include "QE/Entry.h"
#include "ky/Browser/BrowserOrder.h"

class ZOxBrowserView;
class ZOxDataObject;
class ZOxSceneDoc;

class QVxBrowserFolderUtil
{
public:
    static ZOxBrowserView* GetBrowserView(const ZOxSceneDoc* document); // the first one, or null

    // --- Selections as paths. Without a browser entry the path is empty.
    static QExAbsPath GetSelectionsPath(const SmartPtr<ZOxSelection>& selection);
    static TQuRef<QExEntry> GetSelectionsEntry(const SmartPtr<ZOxSelection>& selection);
    static void GetSelectionsEntryAndParent(const SmartPtr<ZOxSelection>& selection, TQuRef<QExEntry>& entry,
                                            TQuRef<QExEntry>& parent);
    static TQuRef<QExEntry> PopLastEntry(QExAbsPath& path);
    // Instead of each of the user's folders what is in it.
    static std::vector<SmartPtr<ZOxSelection>> BuildNonFolderSelections(const SmartPtr<ZOxSelectionSet>& selections);
    // Leaves out what lies below another selection.
    static void ConvertSelectionsToBrowserPaths(const std::vector<SmartPtr<ZOxSelection>>& selections,
                                                std::vector<QExAbsPath>& paths);

    // Whether folders on the way from the parent to the child let their entries be deleted.
    static bool ParentAllowDeleteChild(const QExAbsPath* parent, const QExAbsPath* child);
    static bool ParentAllowDeleteChild(const SmartPtr<ZOxSelection>& selection);

    // --- Dragging over an entry
    enum EDropZone : uint32_t
    {
        NoZone = 0,
        TopZone = 1, // thirds of the entry's height
        MiddleZone = 2,
        BottomZone = 3,
    };
    static EDropZone GetDropZone(const ZOxDataObject* data);
    static uint32_t ConvertDropZoneToDropType(uint32_t zone);
    static uint32_t GetDropType(const ZOxDataObject* data) { return ConvertDropZoneToDropType(GetDropZone(data)); }
    // Whether the entries can be dropped on the folder, or beside it. When they are, the data object gets the request.
    static int DoDragOverFolder(ZOxSceneDoc* document, ZOxDataObject* data, const QExAbsPath& target,
                                const std::vector<QExAbsPath>& paths);

    // --- What is open
    // Opens the folder of the model states as it is in the other document, or at all.
    static void ExpandModelStateBrowserEntry(ZOxSceneDoc* from, ZOxSceneDoc* to, bool keepsChildStates);
    static void ExpandPathToActiveModelState(ZOxSceneDoc* document);
    static void ExpandPathToModelState(ZOxSceneDoc* document, uint32_t repId);
    static bool IsModelStateFolderExpanded(ZOxSceneDoc* document);
    static void ExpandPluvoBrowserEntry(ZOxSceneDoc* document);
    static bool IsPluvoBrowserEntryExpanded(ZOxSceneDoc* document);

    // --- For other modules
    static bool ContainsFolderSelection(const SmartPtr<ZOxSelectionSet>& selections);
    static KYxBrowserPlace::ESide GetInsertType(const ZOxDataObject* data);
    static void ExpandRepresentationFolderEntry(ZOxSceneDoc* document);
};
