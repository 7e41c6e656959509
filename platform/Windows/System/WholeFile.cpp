#include "Windows/System/WholeFile.h"

#include <cerrno>
#include <fstream>

#include <fcntl.h>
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

// Another program may be writing the same file. What is there already and no file is left for the error that follows.
fs::path MakeFileBeside(const fs::path& target)
{
    for (int number = 1;; ++number) {
        fs::path next = target;
        next += number == 1 ? ".new" : "." + std::to_string(number) + ".new";
        const int file = open(next.c_str(), O_CREAT | O_EXCL | O_WRONLY | O_CLOEXEC, 0666);
        std::error_code error;
        if (file >= 0)
            close(file);
        else if (errno == EEXIST && fs::is_regular_file(next, error))
            continue;
        return next;
    }
}

std::error_code LastError()
{
    return {errno ? errno : EIO, std::generic_category()};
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

    const fs::path next = MakeFileBeside(target);
    errno = 0;
    std::ofstream file(next, std::ios::binary);
    if (!file)
        return LastError();
    write(file);
    file.close();
    if (!file)
        error = LastError();
    if (!error && fs::exists(old))
        fs::permissions(next, old.permissions(), ignored); // who may read it is the user's choice
    if (!error)
        fs::rename(next, target, error);
    if (error)
        fs::remove(next, ignored);
    return error;
}

std::error_code WriteWholeFile(const fs::path& path, std::string_view content)
{
    return WriteWholeFile(path, [&](std::ostream& file) { file << content; });
}
