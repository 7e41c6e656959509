#include "JAx/PrefReg.h"

#include "JAx/Resources.h"
#include "JAx/Util.h"

namespace {

JAxResult ResultOf(LSTATUS status, uint32_t message, std::wstring_view name)
{
    return status == ERROR_SUCCESS ? JAxResult::Ok() : JAxResult(message, {std::wstring(name)});
}

template <class T> JAxResult ReadAs(HKEY key, std::wstring_view name, T& value)
{
    RegistryValue found;
    const LSTATUS status = RegQueryValueEx(key, name, &found);
    const T* const data = std::get_if<T>(&found.data);
    if (status != ERROR_SUCCESS || !data)
        return JAxResult(MSG_JAX_NO_PREFERENCE, {std::wstring(name)});
    value = *data;
    return JAxResult::Ok();
}

} // namespace

JAxResult JAxPref_Reg::OpenKey(HKEY parent, std::wstring_view path, HKEY& key, uint32_t /*access*/)
{
    key = nullptr;
    return ResultOf(RegOpenKeyEx(parent, path, &key), MSG_JAX_NO_PREFERENCE, path);
}

JAxResult JAxPref_Reg::CreateKey(HKEY parent, std::wstring_view path, HKEY& key)
{
    key = nullptr;
    return ResultOf(RegCreateKeyEx(parent, path, &key), MSG_JAX_PREFERENCE_NOT_WRITTEN, path);
}

void JAxPref_Reg::CloseKey(HKEY key)
{
    if (key)
        RegCloseKey(key);
}

bool JAxPref_Reg::Exists(HKEY key, std::wstring_view name)
{
    RegistryValue value;
    return RegQueryValueEx(key, name, &value) == ERROR_SUCCESS;
}

JAxResult JAxPref_Reg::Read(HKEY key, std::wstring_view name, uint32_t& value)
{
    return ReadAs(key, name, value);
}

JAxResult JAxPref_Reg::Read(HKEY key, std::wstring_view name, bool& value)
{
    uint32_t number = 0;
    const JAxResult result = ReadAs(key, name, number);
    if (result.IsOk())
        value = number != 0;
    return result;
}

JAxResult JAxPref_Reg::Read(HKEY key, std::wstring_view name, std::wstring& value)
{
    return ReadAs(key, name, value);
}

JAxResult JAxPref_Reg::Write(HKEY key, std::wstring_view name, uint32_t value)
{
    return ResultOf(RegSetValueEx(key, name, {value}), MSG_JAX_PREFERENCE_NOT_WRITTEN, name);
}

JAxResult JAxPref_Reg::Write(HKEY key, std::wstring_view name, std::wstring_view value)
{
    return ResultOf(RegSetValueEx(key, name, {std::wstring(value)}), MSG_JAX_PREFERENCE_NOT_WRITTEN, name);
}

JAxResult JAxPref_Reg::DeleteValue(HKEY key, std::wstring_view name)
{
    return ResultOf(RegDeleteValue(key, name), MSG_JAX_NO_PREFERENCE, name);
}

JAxResult JAxUtil::GetAppRegistryKey(HKEY root, HKEY& key)
{
    return JAxPref_Reg::CreateKey(root, GetFullSoftwareKey(), key);
}

JAxResult JAxUtil::GetSystemKey(HKEY root, HKEY& key)
{
    return JAxPref_Reg::CreateKey(root, GetFullSoftwareKey() + L'\\' + GetSystemKeyString(), key);
}
