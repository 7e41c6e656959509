// The folders of the user's project as a tree, below the project's name.
#pragma once

#include "MFC/TreeCtrl.h"

#include <vector>

class ZOxProjectPathInfo
{
public:
    explicit ZOxProjectPathInfo(CString path) : m_path(std::move(path)) {}

    const CString& Path() const { return m_path; }

private:
    CString m_path;
};

class ZOxLocListCtrl : public CTreeCtrl
{
    DECLARE_DYNAMIC(ZOxLocListCtrl)

public:
    // From the tree's image list.
    void SetFolderImage(int index) { m_folderImage = index; }
    void SetProjectImage(int index) { m_projectImage = index; }

    void Initialize();
    const ZOxProjectPathInfo* GetSelectedProject() const; // null when no folder is selected
    void UpdateLocation(const CString& path);             // selects the folder that the path is or lies in, or none
    void MarkFirstResolved(const CString& path);          // shows the same folder in bold, and no other

private:
    HTREEITEM FindLocation(const CString& path) const;

    std::vector<ZOxProjectPathInfo> m_locations; // the items' data is the number in it, from 1
    int m_folderImage = 0;
    int m_projectImage = 0;
};
