// The files that a replay writes: beside its transcript, and over nothing that the user has.
#pragma once

#include <filesystem>
#include <map>
#include <string>

class ZOxReplayedFiles
{
public:
    explicit ZOxReplayedFiles(std::filesystem::path folder);
    ~ZOxReplayedFiles();
    ZOxReplayedFiles(const ZOxReplayedFiles&) = delete;
    ZOxReplayedFiles& operator=(const ZOxReplayedFiles&) = delete;

    static ZOxReplayedFiles* GetCurrent(); // null while nothing is replayed

    std::wstring Need(const std::wstring& file);       // what to write instead of the file that the lines name
    std::wstring Find(const std::wstring& file) const; // what was written instead, or the file itself
    bool HasWritten(const std::wstring& file) const;

private:
    std::filesystem::path m_folder;
    std::map<std::filesystem::path, std::filesystem::path> m_files; // by those that the user has
    ZOxReplayedFiles* m_outer;                                      // a request may replay another transcript
};
