/*
 * Maps each file that a transcript names to a substitute path in the replay's folder. Need() makes
 * the entries, while Find() and HasWritten() only look them up, all by whole path. The newest
 * living object is the current one and puts back the outer one when it goes, so nested objects
 * must be destroyed in reverse order.
 */
#include "ZOSrv/ReplayedFiles.h"

#include "Windows/System/Path.h"
#include "ZOSrv/DocManager.h"

#include <algorithm>
#include <ranges>
#include <utility>

namespace fs = std::filesystem;

namespace {
ZOxReplayedFiles*& CurrentFiles()
{
    static ZOxReplayedFiles* current = nullptr;
    return current;
}
} // namespace

ZOxReplayedFiles::ZOxReplayedFiles(fs::path folder)
    : m_folder(std::move(folder)), m_outer(std::exchange(CurrentFiles(), this))
{
}

ZOxReplayedFiles::~ZOxReplayedFiles()
{
    CurrentFiles() = m_outer;
}

ZOxReplayedFiles* ZOxReplayedFiles::GetCurrent()
{
    return CurrentFiles();
}

std::wstring ZOxReplayedFiles::Need(const std::wstring& file)
{
    const fs::path wanted = ToPath(ZOxDocManager::GetWholePath(file));
    // A line may also name a substitute, which stands for itself and doesn't get another one.
    for (const auto& [ofUser, own] : m_files)
        if (ofUser == wanted || own == wanted)
            return FromPath(own);
    fs::path path = m_folder / wanted.filename();
    std::error_code ignored;
    // With a.txt in the folder, "a (2).txt" is tried next, then "a (3).txt". An error counts as
    // not existing and ends the search.
    for (int i = 2; fs::exists(path, ignored); ++i)
        path = m_folder / (wanted.stem().string() + " (" + std::to_string(i) + ")" + wanted.extension().string());
    m_files.emplace(wanted, path);
    return FromPath(path);
}

std::wstring ZOxReplayedFiles::Find(const std::wstring& file) const
{
    const auto found = m_files.find(ToPath(ZOxDocManager::GetWholePath(file)));
    return found == m_files.end() ? file : FromPath(found->second);
}

bool ZOxReplayedFiles::HasWritten(const std::wstring& file) const
{
    return std::ranges::count(m_files | std::views::values, ToPath(ZOxDocManager::GetWholePath(file))) > 0;
}
