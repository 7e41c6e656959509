// Shows the folders when a prompt for a file is left to the user, who goes through them or types a path.
#pragma once

#include "MFC/ComboBox.h"
#include "MFC/Dialog.h"
#include "MFC/ListBox.h"

#include <filesystem>

class ZOxFileBrowser : public CDialog
{
    DECLARE_MESSAGE_MAP()

public:
    enum class Purpose
    {
        Open,
        Save,
        Folder // OK without a name takes the one that is shown
    };

    // Starts at the path: a folder with a proposed name, or only one of both. For the filter see ZOxFileDialog.
    ZOxFileBrowser(std::wstring_view title, Purpose purpose, const std::filesystem::path& start,
                   std::wstring_view filter = {});

    const std::filesystem::path& GetPath() const { return m_path; } // after IDOK

    BOOL OnInitDialog() override;

protected:
    void OnOK() override; // a folder is entered

private:
    struct FileType
    {
        std::wstring name;
        std::string patterns; // "*.txt;*.csv"

        bool Includes(const std::wstring& file) const;
    };

    std::wstring GetChosenExtension() const;
    void Show(const std::filesystem::path& folder);
    void OnSelect();
    void OnUp() { Show(m_folder.parent_path()); }
    void OnTypeChosen() { Show(m_folder); }

    CString m_title;
    Purpose m_purpose;
    std::filesystem::path m_folder, m_path;
    std::vector<FileType> m_types;
    CListBox m_list;
    CComboBox m_typeBox;
};
