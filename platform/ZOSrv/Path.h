// The paths of documents. Behind the file may stand in angle brackets which of its representations is meant:
// "frame.qmb<Short>".
#pragma once

#include <string>

class JAxPath
{
public:
    explicit JAxPath(std::wstring path) : m_path(std::move(path)) {}

    int GetFileType() const; // that of QOxDocument, by the name of the file; 0: another program made it
    bool FileTypeIsZedadaroDocument() const { return GetFileType() != 0; }

    static std::wstring RepName(const std::wstring& path); // empty: the primary one
    static std::wstring PhysicalFilePath(const std::wstring& path);
    static void SplitInputPath(const std::wstring& path, std::wstring& file, std::wstring& rep);
    static bool FileExists(const std::wstring& path);
    static void ResolvePathFromSysDir(std::wstring& path); // one that isn't whole begins in the current folder
    // "%Workspace%" stands for the folder of the user's project, as it is at the time.
    static std::wstring ResolvePathAbstractionInString(std::wstring text);

private:
    std::wstring m_path;
};
