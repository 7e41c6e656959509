// Reads and writes preferences: the registry with results instead of status codes.
#pragma once

#include "JAx/Result.h"
#include "Windows/System/Registry.h"

#include <concepts>

class JAxPref_Reg
{
public:
    static constexpr uint32_t kReadWrite = 0x2001F;

    static JAxResult OpenKey(HKEY parent, std::wstring_view path, HKEY& key, uint32_t access = kReadWrite);
    static JAxResult CreateKey(HKEY parent, std::wstring_view path, HKEY& key);
    static void CloseKey(HKEY key);

    static bool Exists(HKEY key, std::wstring_view name);
    // Fails, and leaves the value as it was, when there is none of that name and type.
    static JAxResult Read(HKEY key, std::wstring_view name, uint32_t& value);
    static JAxResult Read(HKEY key, std::wstring_view name, bool& value);
    static JAxResult Read(HKEY key, std::wstring_view name, std::wstring& value);
    static JAxResult Write(HKEY key, std::wstring_view name, uint32_t value);
    static JAxResult Write(HKEY key, std::wstring_view name, std::same_as<bool> auto value) // not what only converts
    {
        return Write(key, name, uint32_t(value));
    }
    static JAxResult Write(HKEY key, std::wstring_view name, std::wstring_view value);
    static JAxResult DeleteValue(HKEY key, std::wstring_view name);
};
