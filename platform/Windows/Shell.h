// Requests to the desktop's file manager. There is no desktop here: what the program asks for is recorded instead.
#pragma once

#include <filesystem>
#include <string>
#include <vector>

struct ShellRequest
{
    std::wstring verb; // "explore": show the folder; "select": show the file in its folder
    std::vector<std::filesystem::path> arguments;

    bool operator==(const ShellRequest&) const = default;
};

// False, and nothing is asked for, when there is no such file or folder.
bool ShellExecute(std::wstring_view verb, const std::filesystem::path& path);

std::vector<ShellRequest> TakeShellRequests(); // those since the last call
