#pragma once

#include <filesystem>
#include <string_view>

// For the user's temporary files. Empty when there is none.
std::filesystem::path JAxGetTempFolder();

// A file through which something passes from one document to another. It has a folder of its own, so that it can be
// called as what comes of it, and goes with this.
class JAxPassingFile
{
public:
    explicit JAxPassingFile(const std::filesystem::path& name);
    JAxPassingFile(const JAxPassingFile&) = delete;
    JAxPassingFile& operator=(const JAxPassingFile&) = delete;
    ~JAxPassingFile();

    const std::filesystem::path& GetPath() const { return m_path; } // empty when it can't get a folder

private:
    std::filesystem::path m_path;
};

// A file that somebody has typed or that a setting names. Backslashes separate folders too, and what would be on drive
// C, with or without its folder Temp, is in the folder for temporary files.
std::filesystem::path JAxGetLocalPath(std::wstring_view name);
