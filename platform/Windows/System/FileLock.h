// Who reads a file, changes it and writes it again holds its lock meanwhile: so nobody else's change gets lost. It
// waits for others, and lies in a file beside, since the file itself is replaced.
#pragma once

#include <filesystem>

class FileLock
{
public:
    explicit FileLock(const std::filesystem::path& path); // empty: nothing is locked
    FileLock(const FileLock&) = delete;
    FileLock& operator=(const FileLock&) = delete;
    ~FileLock();

private:
    int m_file = -1;
};
