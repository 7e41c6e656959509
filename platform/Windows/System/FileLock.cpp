/*
 * Holds an exclusive flock from construction to destruction, where closing the descriptor releases
 * it.
 */
#include "Windows/System/FileLock.h"

#include <fcntl.h>
#include <sys/file.h>
#include <unistd.h>

static int OpenLock(const std::filesystem::path& path)
{
    if (path.empty())
        return -1;
    // For "a/b.txt" this is "a/.b.txt.lock".
    const std::filesystem::path lock = path.parent_path() / ("." + path.filename().string() + ".lock");
    const int file = open(lock.c_str(), O_CREAT | O_RDWR | O_CLOEXEC, 0666);
    // A lock file that can't be written is opened for reading, which is enough for flock.
    return file < 0 ? open(lock.c_str(), O_RDONLY | O_CLOEXEC) : file; // a colleague's
}

FileLock::FileLock(const std::filesystem::path& path) : FileLock(OpenLock(path)) {}

FileLock::FileLock(int file) : m_file(file)
{
    // Blocks until the present holder lets go.
    if (m_file >= 0)
        flock(m_file, LOCK_EX);
}

FileLock FileLock::OfFolder(const std::filesystem::path& folder)
{
    return FileLock(open(folder.c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC));
}

FileLock::~FileLock()
{
    if (m_file >= 0)
        close(m_file);
}
