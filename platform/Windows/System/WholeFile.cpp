#include "Windows/System/WholeFile.h"

#include <cerrno>
#include <climits>
#include <fstream>

#include <fcntl.h>
#include <sys/file.h>
#include <sys/sendfile.h>
#include <sys/stat.h>
#include <sys/xattr.h>
#include <unistd.h>

namespace fs = std::filesystem;

namespace {
// Where the path leads, through links whose target may be missing. Replacing a link itself would cut it off.
fs::path FollowLinks(fs::path target)
{
    std::error_code error;
    for (int links = 0; links < 40 && fs::is_symlink(target, error); ++links)
        target = target.parent_path() / fs::read_symlink(target, error);
    return target;
}

bool IsOpenAt(int file, const fs::path& path)
{
    struct stat open, there;
    return !fstat(file, &open) && !lstat(path.c_str(), &there) && open.st_dev == there.st_dev &&
           open.st_ino == there.st_ino;
}

// Whoever writes a new file has it locked. One that nobody holds was left by an application that has been killed.
bool RemoveLeftOver(const fs::path& path)
{
    const int file = open(path.c_str(), O_RDONLY | O_NOFOLLOW | O_NONBLOCK | O_CLOEXEC);
    if (file < 0)
        return false;
    const bool isRemoved = !flock(file, LOCK_EX | LOCK_NB) && IsOpenAt(file, path) && !unlink(path.c_str());
    close(file);
    return isRemoved;
}

// Under a name that no user gives. Another program may be writing the same file. -1: errno tells why there is none.
int MakeFileBeside(const fs::path& target, fs::path& next)
{
    constexpr size_t kRoom = 16; // for what is added
    std::string name = target.filename().string();
    if (name.size() > NAME_MAX - kRoom) {
        name.resize(NAME_MAX - kRoom);
        while ((name.back() & 0xC0) == 0x80) // the rest of a letter
            name.pop_back();
        name.pop_back();
    }
    for (int number = 1;;) {
        next = target.parent_path() / ("." + name);
        next += number == 1 ? ".new" : "." + std::to_string(number) + ".new";
        const int file = open(next.c_str(), O_CREAT | O_EXCL | O_RDWR | O_CLOEXEC, 0666);
        std::error_code error;
        if (file >= 0) {
            flock(file, LOCK_EX);
            if (IsOpenAt(file, next))
                return file;
            close(file); // somebody took it for a left one
        } else if (errno != EEXIST || !fs::is_regular_file(next, error))
            return -1;
        else if (!RemoveLeftOver(next))
            ++number;
    }
}

std::error_code LastError()
{
    return {errno ? errno : EIO, std::generic_category()};
}

// Who may read and write the file is the user's choice, and that of colleagues with whom he shares it.
bool TakeRights(int file, const fs::path& target)
{
    struct stat old;
    if (stat(target.c_str(), &old))
        return false;
    const bool hasSameOwner = !fchown(file, old.st_uid, old.st_gid);
    if (!hasSameOwner && fchown(file, uid_t(-1), old.st_gid))
        return false;
    constexpr char kAccessList[] = "system.posix_acl_access";
    char list[0x1000];
    const ssize_t size = getxattr(target.c_str(), kAccessList, list, sizeof(list));
    if (size < 0 && errno != ENODATA && errno != ENOTSUP)
        return false;
    // A list says nothing of who owns the file now: he could be locked out.
    if (size > 0 && (!hasSameOwner || fsetxattr(file, kAccessList, list, size_t(size), 0)))
        return false;
    return !fchmod(file, old.st_mode & 07777);
}

// For files that the user may write but not replace. Nothing of the old content goes before there is room for the new.
std::error_code WriteInto(const fs::path& target, int next)
{
    struct stat old, whole;
    const int file = open(target.c_str(), O_WRONLY | O_CLOEXEC);
    if (file < 0 || fstat(file, &old) || fstat(next, &whole))
        return LastError();
    std::error_code error;
    if (const int reason = whole.st_size > old.st_size ? posix_fallocate(file, 0, whole.st_size) : 0) {
        error = {reason, std::generic_category()};
        whole.st_size = old.st_size;
    }
    for (off_t done = 0; !error && done < whole.st_size;)
        if (sendfile(file, next, &done, size_t(whole.st_size - done)) <= 0)
            error = LastError();
    if ((ftruncate(file, whole.st_size) || fsync(file)) && !error)
        error = LastError();
    close(file);
    return error;
}

void StoreNames(const fs::path& folder)
{
    const int file = open(folder.empty() ? "." : folder.c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC);
    if (file < 0)
        return;
    fsync(file);
    close(file);
}
} // namespace

bool IsProtectedFile(const fs::path& path)
{
    // Whoever administers the machine may write everything: a file that is protected means him too.
    using enum fs::perms;
    std::error_code error;
    const fs::file_status status = fs::status(path, error);
    return fs::exists(status) && ((status.permissions() & (owner_write | group_write | others_write)) == none ||
                                  access(path.c_str(), W_OK) != 0);
}

std::error_code WriteWholeFile(const fs::path& path, const std::function<void(std::ostream&)>& write)
{
    const fs::path target = FollowLinks(path);
    std::error_code error, ignored;
    const fs::file_status old = fs::status(target, ignored);
    if (fs::exists(old) && !fs::is_regular_file(old))
        return std::make_error_code(fs::is_directory(old) ? std::errc::is_a_directory : std::errc::invalid_argument);
    if (IsProtectedFile(target))
        return std::make_error_code(std::errc::permission_denied);

    fs::path next;
    int file = MakeFileBeside(target, next);
    if (file < 0 && fs::exists(old) && (errno == EACCES || errno == EROFS)) // he may write the file all the same
        file = MakeFileBeside(fs::temp_directory_path(ignored) / target.filename(), next);
    if (file < 0)
        return LastError();
    errno = 0;
    std::ofstream stream(next, std::ios::binary);
    write(stream);
    stream.close();
    // Some file systems store the new name before the content: after a power failure the file would be empty.
    if (!stream || fsync(file))
        error = LastError();
    else if (fs::exists(old) && !TakeRights(file, target))
        error = WriteInto(target, file);
    else if (!rename(next.c_str(), target.c_str()))
        next.clear();
    else
        error = fs::exists(old) ? WriteInto(target, file) : LastError();
    if (next.empty())
        StoreNames(target.parent_path());
    else
        fs::remove(next, ignored);
    close(file);
    return error;
}

std::error_code WriteWholeFile(const fs::path& path, std::string_view content)
{
    return WriteWholeFile(path, [&](std::ostream& file) { file << content; });
}
