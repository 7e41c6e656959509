// The prompts for a file and for a folder. Like message boxes they are answered from outside.
#pragma once

#include "MFC/String.h"
#include "ZOUI/DocManagerUI.h"

class CWnd;

class ZOxFileDialog
{
public:
    // The filter holds pairs of a text and a pattern, each followed by "|", and ends with one more.
    ZOxFileDialog(bool isOpen, const CString& defaultExtension = {}, const CString& fileName = {}, DWORD flags = 0,
                  const CString& filter = {}, CWnd* parent = nullptr);
    virtual ~ZOxFileDialog() = default;

    virtual intptr_t DoModal(); // IDOK or IDCANCEL

    void SetTitle(const CString& title) { m_title = title; }
    void SetInitialDir(const CString& folder) { m_folder = folder; }

    const CString& GetPathName() const { return m_path; }
    CString GetFileName() const;  // without the folder
    CString GetFileTitle() const; // and without the extension
    CString GetFileExt() const;   // without the dot
    CString GetFolderPath() const;

private:
    bool m_isOpen;
    CString m_extension;
    DWORD m_flags;
    CString m_filter;
    CString m_title;
    CString m_folder;
    CString m_path;
};

class ZOxFolderDialog
{
public:
    ZOxFolderDialog(CWnd* parent, const CString& startFolder, const CString& title);

    intptr_t DoModal(); // IDOK or IDCANCEL
    const CString& GetFolder() const { return m_folder; }

private:
    CString m_folder;
    CString m_title;
};
