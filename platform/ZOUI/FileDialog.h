// The prompts for a file and for a folder. Like message boxes they are answered from outside.
#pragma once

#include "MFC/String.h"

enum : DWORD // what a file prompt accepts
{
    OFN_OVERWRITEPROMPT = 0x2,
    OFN_HIDEREADONLY = 0x4,
    OFN_FILEMUSTEXIST = 0x1000,
};

class ZOxFileDialog
{
public:
    // A name without an extension gets the default one. The filter holds pairs of a text and patterns, each followed
    // by "|": "Texts|*.txt;*.csv|All files|*|". The first pair says which files are shown until the user chooses.
    ZOxFileDialog(bool isOpen, const CString& defaultExtension = {}, const CString& fileName = {}, DWORD flags = 0,
                  const CString& filter = {});
    virtual ~ZOxFileDialog() = default;

    void SetTitle(const CString& title) { m_title = title; }
    void SetInitialDir(const CString& folder) { m_folder = folder; }

    virtual intptr_t DoModal(); // IDOK or IDCANCEL

    const CString& GetPathName() const { return m_path; }
    CString GetFileName() const;   // without the folder
    CString GetFileTitle() const;  // without the extension, too
    CString GetFileExt() const;    // without the dot
    CString GetFolderPath() const; // without a separator at the end

private:
    bool IsAcceptable() const; // tells or asks the user

    bool m_isOpen;
    CString m_extension;
    CString m_path;
    DWORD m_flags;
    CString m_filter;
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
