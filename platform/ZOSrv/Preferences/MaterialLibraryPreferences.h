// The material libraries that the user has opened beside those of the application, and those from which he chooses.
#pragma once

#include "ZOSrv/Preferences/Preferences.h"

#include <algorithm>

class ZOxMaterialLibraryPreferences : public ZOxPreferenceGroup
{
public:
    ZOxMaterialLibraryPreferences() : ZOxPreferenceGroup(L"MaterialLibraries") {}

    std::vector<std::wstring> GetPaths() const { return GetTexts(L"Open"); }
    void Add(const std::wstring& path)
    {
        std::vector<std::wstring> paths = GetPaths();
        if (std::ranges::count(paths, path))
            return;
        paths.push_back(path);
        SetTexts(L"Open", std::move(paths));
    }
    void Remove(const std::wstring& path)
    {
        std::vector<std::wstring> paths = GetPaths();
        if (std::erase(paths, path))
            SetTexts(L"Open", std::move(paths));
    }

    // Empty: he has chosen none yet.
    std::wstring GetActive(std::wstring_view collection) const { return GetText(collection); }
    void SetActive(std::wstring_view collection, const std::wstring& path) { SetText(collection, path); }
};
