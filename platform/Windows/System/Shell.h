// Requests to the desktop. They wait until whoever shows the application takes them, and hands them on or not.
#pragma once

#include <filesystem>
#include <optional>
#include <string>
#include <vector>

struct ShellRequest
{
    // "explore": show the folder; "select": show the file in its folder; "open": what belongs to the address; "print":
    // give the file to who prints it; "start": run the program, with its arguments, in a folder
    std::wstring verb;
    std::vector<std::filesystem::path> arguments;

    bool operator==(const ShellRequest&) const = default;
};

// False, and nothing is asked for, when there is no such file or folder.
bool ShellExecute(std::wstring_view verb, const std::filesystem::path& path);

// The address of a page, or of a file. It is one argument, whatever stands in it. False for programs: a link in a text
// of somebody else must not run them.
bool ShellOpen(std::wstring_view address);
// The file of an address, if it is one: "file:///home/my%20notes" as well as a plain path.
std::optional<std::filesystem::path> FileOfAddress(std::wstring_view address);

// A program that the user has chosen, with its arguments, in the folder. False when there is none.
bool ShellStart(const std::filesystem::path& program, std::wstring_view arguments, const std::filesystem::path& folder);

std::vector<ShellRequest> TakeShellRequests(); // those since the last call
