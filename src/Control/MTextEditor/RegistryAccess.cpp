/*
 * Holds one registry key at a time and moves numbers through it. Open closes the former key first
 * and leaves a null handle on failure; reading then yields 0 or REG_NONE, and writing false.
 */
#include "Control/MTextEditor/RegistryAccess.h"

#include "JAx/PrefReg.h"

bool CRegistryAccess::Open(HKEY root, std::wstring_view path)
{
    Close();
    constexpr uint32_t kRead = 0x20019;
    if (JAxPref_Reg::OpenKey(root, path, m_key, kRead).IsError())
        m_key = nullptr;
    return m_key;
}

bool CRegistryWriteAccess::Open(HKEY root, std::wstring_view path)
{
    Close();
    if (JAxPref_Reg::CreateKey(root, path, m_key).IsError())
        m_key = nullptr;
    return m_key;
}

void CRegistryAccess::Close()
{
    // Clearing the handle below lets Close run twice, as when the destructor follows an explicit
    // call.
    if (m_key)
        JAxPref_Reg::CloseKey(m_key);
    m_key = nullptr;
}

DWORD CRegistryAccess::ValueType(std::wstring_view name) const
{
    RegistryValue value;
    return m_key && RegQueryValueEx(m_key, name, &value) == ERROR_SUCCESS ? value.Type() : REG_NONE;
}

DWORD CRegistryAccess::GetDWORD(std::wstring_view name) const
{
    uint32_t value = 0;
    if (m_key)
        JAxPref_Reg::Read(m_key, name, value); // leaves it 0 when there is no such number
    return value;
}

bool CRegistryAccess::SetDWORD(std::wstring_view name, DWORD value)
{
    return m_key && JAxPref_Reg::Write(m_key, name, uint32_t(value)).IsOk();
}
