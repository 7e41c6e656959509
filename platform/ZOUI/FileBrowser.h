// Shows the folders when a prompt for a file is left to the user, who goes through them or types a path.
#pragma once

#include "MFC/Dialog.h"
#include "MFC/ListBox.h"

#include <filesystem>

class ZOxFileBrowser : public CDialog
{
    DECLARE_MESSAGE_MAP()

public:
    // Starts at the path: a folder with a proposed name, or only one of both.
    ZOxFileBrowser(std::wstring_view title, bool isForSaving, const std::filesystem::path& start);

    const std::filesystem::path& GetPath() const { return m_path; } // after IDOK

    BOOL OnInitDialog() override;

protected:
    void OnOK() override; // a folder is entered

private:
    void Show(const std::filesystem::path& folder);
    void OnSelect();
    void OnUp() { Show(m_folder.parent_path()); }

    CString m_title;
    bool m_isForSaving;
    std::filesystem::path m_folder, m_path;
    CListBox m_list;
};
