#include "Windows/System/FileLock.h"

#include <fcntl.h>
#include <sys/file.h>
#include <unistd.h>

FileLock::FileLock(const std::filesystem::path& path)
{
    if (path.empty())
        return;
    const std::filesystem::path lock = path.parent_path() / ("." + path.filename().string() + ".lock");
    m_file = open(lock.c_str(), O_CREAT | O_RDWR | O_CLOEXEC, 0666);
    if (m_file < 0)
        m_file = open(lock.c_str(), O_RDONLY | O_CLOEXEC); // a colleague's
    if (m_file >= 0)
        flock(m_file, LOCK_EX);
}

FileLock::~FileLock()
{
    if (m_file >= 0)
        close(m_file);
}
