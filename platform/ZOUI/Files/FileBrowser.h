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
    void SetChosenType(int type) { m_type = type; } // before it opens; from 0 on
    std::filesystem::path GetNamedPath() const;     // what the user has typed or chosen in the list

    void OnOK() override; // a folder is entered
    virtual void OnNameChange() {}
    virtual void OnTypeChange(int) {}
    virtual bool Accept(const std::filesystem::path&) { return true; } // false: it stays open

private:
    struct FileType
    {
        std::wstring name;
        std::string patterns; // "*.txt;*.csv"

        bool Includes(const std::wstring& file) const;
    };

    void Show(const std::filesystem::path& folder);
    bool IsFileWithoutExtension(const std::filesystem::path& path) const;
    void OnSelect();
    void OnUp() { Show(m_folder.parent_path()); }
    void OnTypeChosen();

    CString m_title;
    CString m_wanted; // the name that was there before a folder was selected
    Purpose m_purpose;
    std::filesystem::path m_folder, m_path;
    std::vector<FileType> m_types;
    int m_type = 0; // the one that is chosen at first
    CListBox m_list;
    CComboBox m_typeBox;
};
