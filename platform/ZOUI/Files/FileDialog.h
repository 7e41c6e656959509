// The prompts for a file and for a folder. Like message boxes they are answered from outside.
#pragma once

#include "MFC/Dialog.h"
#include "Windows/Question.h"

#include <filesystem>

enum : DWORD // what a file prompt accepts
{
    OFN_OVERWRITEPROMPT = 0x2,
    OFN_HIDEREADONLY = 0x4,
    OFN_FILEMUSTEXIST = 0x1000,
};

// A prompt can have controls of its own, which stand below the files: those of the template. A derived class deals with
// them as in any dialog. An answer that was given beforehand is a path, and has a line for each control that it fills:
// "3444=B2" is the text of an edit, and "3442=on" clicks a button.
class ZOxFileDialog : public CDialog
{
    DECLARE_MESSAGE_MAP()

public:
    // A name without an extension gets the default one, and opens the file of an offered type that is there. One to
    // save gets that of the chosen type, also when it ends in another than the offered ones. The filter holds pairs of
    // a text and patterns, each followed by "|": "Texts|*.txt;*.csv|All files|*.*|". The first pair says which files
    // are shown until the user chooses.
    ZOxFileDialog(bool isOpen, const CString& defaultExtension = {}, const CString& fileName = {}, DWORD flags = 0,
                  const CString& filter = {}, UINT controls = 0);

    void SetTitle(const CString& title) { m_title = title; }
    // Without a folder the user sees the one of the document that was in front last and has a file.
    static void StartBeside(const std::wstring& document);
    void SetInitialDir(const CString& folder) { m_folder = folder; }

    intptr_t DoModal() override; // IDOK or IDCANCEL

    static bool MayReplace(const std::wstring& path, const std::wstring& title = {}); // asks when the file is there
    using Time = std::filesystem::file_time_type;
    static Time TimeOf(const std::wstring& path); // the least one for a file that isn't there

    // While the prompt is open the path is what stands in it.
    const CString& GetPathName() const { return m_path; }
    Time GetTime() const { return m_time; } // that the file had before the user was asked about it
    CString GetFileName() const;            // without the folder
    CString GetFileExt() const;             // without the dot

    int GetFilterIndex() const { return m_filterIndex; } // of the chosen pair, from 1 on
    void SetFilterIndex(int index) { m_filterIndex = index; }

    BOOL PreTranslateMessage(MSG* message) override;

protected:
    // Of prompts with controls of their own.
    virtual BOOL OnFileNameOK() { return FALSE; } // TRUE: the prompt stays open
    virtual void OnFileNameChange() {}
    virtual void OnTypeChange() {}

private:
    class Window;

    Question GetQuestion() const;
    void SetPath(const std::filesystem::path& path);
    std::vector<std::wstring> GetOfferedExtensions() const;
    bool IsAcceptable(); // tells or asks the user

    bool m_isOpen;
    CString m_extension;
    CString m_path;
    Time m_time{};
    DWORD m_flags;
    CString m_filter;
    int m_filterIndex = 1;
    CString m_title;
    CString m_folder;
};

class ZOxFolderDialog
{
public:
    ZOxFolderDialog(const CString& startFolder, const CString& title) : m_folder(startFolder), m_title(title) {}

    intptr_t DoModal(); // IDOK or IDCANCEL
    const CString& GetFolder() const { return m_folder; }

private:
    CString m_folder;
    CString m_title;
};
