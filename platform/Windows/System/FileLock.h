// Who reads a file, changes it and writes it again holds its lock meanwhile: so nobody else's change gets lost. It
// waits for others, and lies in a file beside, since the file itself is replaced.
#pragma once

#include <filesystem>

class FileLock
{
public:
    explicit FileLock(const std::filesystem::path& path); // empty: nothing is locked
    // For files beside which nothing is to be left: who holds it has the whole folder for the moment.
    static FileLock OfFolder(const std::filesystem::path& folder);
    FileLock(const FileLock&) = delete;
    FileLock& operator=(const FileLock&) = delete;
    ~FileLock();

private:
    explicit FileLock(int file);

    int m_file; // -1: none
};
