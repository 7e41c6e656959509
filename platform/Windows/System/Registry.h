// The settings of the user and the machine: a tree of keys with named values, kept in a file.
//
// The file is replaced as a whole, so that a crash leaves the old or the new settings. Names are compared without case.
#pragma once

#include "Windows/Types.h"

#include <cstddef>
#include <filesystem>
#include <optional>
#include <string>
#include <string_view>
#include <variant>
#include <vector>

using HKEY = struct RegistryKeyHandle*;
inline const HKEY HKEY_CLASSES_ROOT = reinterpret_cast<HKEY>(0x80000000);
inline const HKEY HKEY_CURRENT_USER = reinterpret_cast<HKEY>(0x80000001);
inline const HKEY HKEY_LOCAL_MACHINE = reinterpret_cast<HKEY>(0x80000002);

using LSTATUS = int32_t;
enum : LSTATUS
{
    ERROR_SUCCESS = 0,
    ERROR_FILE_NOT_FOUND = 2,
    ERROR_ACCESS_DENIED = 5,
    ERROR_INVALID_HANDLE = 6,
    ERROR_WRITE_FAULT = 29,
    ERROR_NO_MORE_ITEMS = 259,
};

enum RegistryValueType : DWORD
{
    REG_NONE = 0,
    REG_SZ = 1,
    REG_EXPAND_SZ = 2,
    REG_BINARY = 3,
    REG_DWORD = 4,
    REG_MULTI_SZ = 7,
    REG_QWORD = 11,
};

struct RegistryValue
{
    std::variant<std::wstring, uint32_t, uint64_t, std::vector<std::byte>, std::vector<std::wstring>> data;
    bool expands = false; // a text with %VARIABLES%

    RegistryValueType Type() const;
    bool operator==(const RegistryValue&) const = default;
};

// Keys are paths below an open key: L"Software\\Company\\Product".
LSTATUS RegOpenKeyEx(HKEY key, std::wstring_view path, HKEY* opened); // fails when it isn't there
LSTATUS RegCreateKeyEx(HKEY key, std::wstring_view path, HKEY* opened);
LSTATUS RegCloseKey(HKEY key);
LSTATUS RegDeleteKey(HKEY key, std::wstring_view path); // with all that is below
LSTATUS RegEnumKeyEx(HKEY key, DWORD index, std::wstring* name);

LSTATUS RegQueryValueEx(HKEY key, std::wstring_view name, RegistryValue* value); // an empty name: the key's default
LSTATUS RegSetValueEx(HKEY key, std::wstring_view name, const RegistryValue& value);
LSTATUS RegDeleteValue(HKEY key, std::wstring_view name);
LSTATUS RegEnumValue(HKEY key, DWORD index, std::wstring* name, RegistryValue* value);

// One value by the path of its key, without opening it.
std::optional<RegistryValue> ReadRegistryValue(HKEY root, std::wstring_view path, std::wstring_view name);
LSTATUS WriteRegistryValue(HKEY root, std::wstring_view path, std::wstring_view name, const RegistryValue& value);

// Where the settings are kept: the user's configuration folder unless set. An empty path keeps them in memory only.
void SetRegistryFile(const std::filesystem::path& path);
std::filesystem::path GetRegistryFile();
