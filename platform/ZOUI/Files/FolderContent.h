// What lists of folders and files show: sorted, without what is hidden or can't be read.
#pragma once

#include <filesystem>
#include <string>
#include <vector>

struct FolderContent
{
    std::vector<std::wstring> folders, files;

    explicit FolderContent(const std::filesystem::path& folder);
};
