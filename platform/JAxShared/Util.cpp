/*
 * Reads a user setting, the keyboard, environment variables and the file system for simple
 * answers. A missing setting, variable or file is an ordinary result and not an error.
 */
#include "JAxShared/Util.h"

#include "JAx/Util.h"
#include "Windows/Input.h"
#include "Windows/System/Path.h"

#include <cstdlib>
#include <filesystem>

int JAxSharedUtil::GetSpreadSheetUIEditor()
{
    const std::wstring key = JAxUtil::GetFullSoftwareKey() + L'\\' + JAxUtil::GetSystemKeyString() + L'\\' +
                             JAxUtil::GetSystemPreferencesKeyString();
    const auto value = ReadRegistryValue(HKEY_CURRENT_USER, key, L"SpreadSheetUIEditor");
    const auto* const editor = value ? std::get_if<uint32_t>(&value->data) : nullptr;
    // Without a number in the registry it is OleEditor. The stored value is unsigned, so
    // 0xFFFFFFFF becomes -1, NoEditor.
    return editor ? int(*editor) : OleEditor;
}

bool JAxSharedUtil::IsKeyPressed(int virtualKey)
{
    // The high bit of the state is set while the key is down, which makes the number negative.
    return GetKeyState(virtualKey) < 0;
}

bool JAxSharedUtil::GetEnvVar(const char* name, std::string& value)
{
    const char* const found = std::getenv(name);
    // When the variable isn't defined, value keeps what the caller had in it.
    if (found)
        value = found;
    return found;
}

bool JAxSharedUtil::EnvVarExistsAndEquals(const char* name, std::string_view value)
{
    const char* const found = std::getenv(name);
    return found && found == value;
}

bool JAxSharedUtil::VerifyFileExists(const std::wstring& path)
{
    std::error_code error;
    // A folder answers false, and so does a path that can't be examined; the error code keeps that
    // from throwing.
    return std::filesystem::is_regular_file(ToPath(path), error);
}
