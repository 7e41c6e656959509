/*
 * Records requests in a static list: ShellExecute appends those whose path exists, and
 * TakeShellRequests hands over the list and leaves it empty.
 */
#include "Windows/Shell.h"

static std::vector<ShellRequest>& Requests()
{
    static std::vector<ShellRequest> requests;
    return requests;
}

bool ShellExecute(std::wstring_view verb, const std::filesystem::path& path)
{
    std::error_code error;
    // With an error code the test does not throw; a path that cannot be examined counts as
    // missing.
    if (!std::filesystem::exists(path, error))
        return false;
    Requests().push_back({std::wstring(verb), {path}});
    return true;
}

std::vector<ShellRequest> TakeShellRequests()
{
    return std::exchange(Requests(), {});
}
