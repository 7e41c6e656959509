/*
 * Builds a two-level tree, the project with its folders below it, and translates between tree
 * items and paths. Initialize fills the tree and m_locations in step, because the number stored
 * with an item is what leads back to its folder. FindLocation is the search behind both selecting
 * a folder and showing it in bold.
 */
#include "ZOUI/Controls/LocListCtrl.h"

#include "Windows/System/Path.h"
#include "ZOSrv/Preferences/Preferences.h"
#include "ZOSrv/Util.h"

#include <filesystem>

IMPLEMENT_DYNAMIC(ZOxLocListCtrl, CTreeCtrl)

void ZOxLocListCtrl::Initialize()
{
    DeleteAllItems();
    m_locations.clear();
    const ZOxProjectPreferences* const project = KAxUtil::GetPreferences()->GetProjectPreferences();
    const HTREEITEM root = InsertItem(project->GetName(), m_projectImage, m_projectImage);
    for (const std::wstring& folder : project->GetLocations()) {
        m_locations.emplace_back(folder);
        const HTREEITEM item = InsertItem(FromPath(ToPath(folder).filename()), m_folderImage, m_folderImage, root);
        // Taken after the folder was added, so the first one gets 1; 0 is left to mean no folder
        // in GetSelectedProject.
        SetItemData(item, m_locations.size());
    }
    Expand(root, TVE_EXPAND);
}

const ZOxProjectPathInfo* ZOxLocListCtrl::GetSelectedProject() const
{
    const HTREEITEM selected = GetSelectedItem();
    const uintptr_t number = selected ? GetItemData(selected) : 0;
    return number ? &m_locations[number - 1] : nullptr;
}

// The deepest one, as project folders may lie in one another.
HTREEITEM ZOxLocListCtrl::FindLocation(const CString& path) const
{
    const std::filesystem::path wanted = ToPath(path).lexically_normal();
    HTREEITEM found = nullptr;
    size_t longest = 0;
    for (HTREEITEM item = GetChildItem(GetRootItem()); item; item = GetNextSiblingItem(item)) {
        const CString& folder = m_locations[GetItemData(item) - 1].Path();
        // For C:\a\b the folder C:\a gives "b", C:\a\b itself gives ".", C:\c gives a path that
        // begins with "..", and a folder on another drive gives an empty one.
        const std::filesystem::path rest = wanted.lexically_relative(ToPath(folder));
        if (!rest.empty() && *rest.begin() != ".." && folder.size() >= longest) {
            found = item;
            longest = folder.size();
        }
    }
    return found;
}

void ZOxLocListCtrl::UpdateLocation(const CString& path)
{
    SelectItem(FindLocation(path));
}

void ZOxLocListCtrl::MarkFirstResolved(const CString& path)
{
    // Null when no folder matches, and then the loop takes the bold from every folder.
    const HTREEITEM marked = FindLocation(path);
    for (HTREEITEM item = GetChildItem(GetRootItem()); item; item = GetNextSiblingItem(item))
        SetItemState(item, item == marked ? UINT(TVIS_BOLD) : 0, TVIS_BOLD);
}
