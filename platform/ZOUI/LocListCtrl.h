// The locations of the application's project as a tree: the workspace, its libraries, and folders that are used often.
#pragma once

#include "MFC/TreeCtrl.h"

#include <memory>
#include <vector>

class ZOxProjectPathInfo
{
public:
    ZOxProjectPathInfo(CString name, CString path) : m_name(std::move(name)), m_path(std::move(path)) {}

    const CString& Name() const { return m_name; }
    const CString& Path() const { return m_path; }

private:
    CString m_name;
    CString m_path;
};

class ZOxLocListCtrl : public CTreeCtrl
{
    DECLARE_DYNAMIC(ZOxLocListCtrl)

public:
    // The pictures of folders and of the groups above them, from the tree's image list.
    void SetFolderImage(int index) { m_folderImage = index; }
    void SetGroupImage(int index) { m_groupImage = index; }

    void Initialize();                                    // shows the project's locations
    const ZOxProjectPathInfo* GetSelectedProject() const; // null for a group
    // Selects the location that is the folder, or the nearest one above it. False when there is none.
    bool UpdateLocation(const CString& path);
    bool MarkFirstResolved(const CString& path); // draws the location that UpdateLocation would select in bold

private:
    HTREEITEM FindLocation(const CString& path) const;

    std::vector<std::unique_ptr<ZOxProjectPathInfo>> m_locations;
    int m_folderImage = 0;
    int m_groupImage = 0;
    HTREEITEM m_marked = nullptr;
};
