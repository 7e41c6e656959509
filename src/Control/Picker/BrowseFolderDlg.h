// Lets the user choose a folder, among all of the computer and from the locations of the project.
#pragma once

#include "Control/Common/ResizableDlg.h"
#include "ZOUI/Controls/LocListCtrl.h"

#include <filesystem>

class QVxBrowseFolderDlg : public QVxResizableDlg
{
    DECLARE_MESSAGE_MAP()

public:
    enum EResult
    {
        Chosen = 1,
        Cancelled = 2,
        Busy = 3, // it is open already
    };

    explicit QVxBrowseFolderDlg(CWnd* parent);

    EResult Browse();
    const CString& GetPath() const { return m_path; } // the folder that was chosen last

    BOOL OnInitDialog() override;

protected:
    void OnOK() override;

private:
    void AddFolder(const std::filesystem::path& path, const CString& name, HTREEITEM parent);
    void FillFolder(HTREEITEM item); // when it is opened first
    void SelectFolder(const std::filesystem::path& path);
    std::filesystem::path GetSelectedFolder() const; // empty when none is selected
    std::filesystem::path GetWantedFolder() const;   // the typed one, which may begin at the selected one

    void OnFolderExpanding(NMHDR* header, LRESULT* result);
    void OnFolderSelected(NMHDR* header, LRESULT* result);
    void OnLocationSelected(NMHDR* header, LRESULT* result);

    CImageList m_images;
    CTreeCtrl m_tree;
    ZOxLocListCtrl m_locations;
    std::vector<std::filesystem::path> m_folders; // the items' data is the number in it
    CString m_path;
    bool m_isBusy = false;
    bool m_isSyncing = false; // one tree follows the other
};
