/*
 * Finds the browser entries of model states and lets the user pick a state from a popup menu. The
 * path of an entry is that of the folder with the entry pushed onto it, so both searches start at
 * the folder and give an empty path when it is missing.
 */
#include "QvSrv/Document/ModelStateUtil.h"

#include "MFC/Menu.h"
#include "QE/DocManager.h"
#include "QvQeObjects/ModelStateEntry.h"
#include "Windows/Input.h"
#include "ZOSrv/Representation.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Frame/MainFrame.h"
#include "ZOUI/Util.h"

QExAbsPath QVxModelStateUtil::FindModelStateFolderEntryPath(ZOxSceneDoc* document)
{
    const QExDocManager* browser = document ? QExDocManager::Of(document->GetTQuDb()) : nullptr;
    if (browser)
        browser->GetRoot()->GetChildren(); // makes the folder
    return browser && browser->modelStatesFolder ? browser->modelStatesFolder->BuildPaths().front() : QExAbsPath();
}

QExAbsPath QVxModelStateUtil::FindModelStateEntryPath(ZOxSceneDoc* document, uint32_t repId)
{
    QExAbsPath path = FindModelStateFolderEntryPath(document);
    if (path.IsEmpty())
        return path;
    // Only direct children of the folder are looked at. Without a match the result is empty, not
    // the path of the folder.
    for (const TQuRef<QExEntry>& child : path.Entry()->GetChildren())
        if (const auto state = TQuRefCast<QVxModelStateEntry>(child); state && state->GetRepID() == repId) {
            path.Push(child);
            return path;
        }
    return {};
}

bool QVxModelStateUtil::Choose(const ZOxSceneDoc& document, std::wstring& state, const std::wstring& title)
{
    // The primary state comes first, as GetAll doesn't contain it. The positions in this list
    // decide the command ids below.
    std::vector<std::wstring> names{ZOxModelState::GetPrimaryName(document)};
    for (const TQuRef<ZOxModelState>& each : ZOxModelState::GetAll(document))
        names.push_back(each->GetName());
    CMenu menu;
    menu.CreatePopupMenu();
    if (!title.empty()) {
        // The title takes the id after the last state: with three names the states have 1 to 3 and
        // the title 4. It is greyed, so it can't be chosen.
        menu.AppendMenu(MF_STRING | MF_GRAYED, names.size() + 1, NameForMenu(title));
        menu.AppendMenu(MF_SEPARATOR);
    }
    const std::wstring active = ZOxModelState::GetActiveName(document);
    // Ids start at 1 because TrackPopupMenu returns 0 when nothing was chosen.
    for (size_t i = 0; i < names.size(); ++i)
        menu.AppendMenu(MF_STRING | (names[i] == active ? MF_CHECKED : 0u), i + 1, NameForMenu(names[i]));
    CPoint cursor;
    GetCursorPos(&cursor);
    const int chosen =
        menu.TrackPopupMenu(TPM_RETURNCMD | TPM_NONOTIFY, cursor.x, cursor.y, ZOxUtil::GetMainFrameWindow());
    // The id 2 stands for names[1]. Without a choice the caller's state stays as it was.
    if (chosen > 0)
        state = names[size_t(chosen) - 1];
    return chosen > 0;
}
