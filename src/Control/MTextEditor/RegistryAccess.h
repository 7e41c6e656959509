// An open key of the registry, for reading numbers; or, as a CRegistryWriteAccess, for writing them.
#pragma once

#include "Windows/System/Registry.h"

#include <string_view>

class CRegistryAccess
{
public:
    CRegistryAccess() = default;
    CRegistryAccess(HKEY root, std::wstring_view path) { Open(root, path); }
    CRegistryAccess(const CRegistryAccess&) = delete;
    CRegistryAccess& operator=(const CRegistryAccess&) = delete;
    virtual ~CRegistryAccess() { Close(); }

    virtual bool Open(HKEY root, std::wstring_view path);
    void Close();
    bool IsOpen() const { return m_key; }

    DWORD ValueType(std::wstring_view name) const; // REG_NONE: there is none
    DWORD GetDWORD(std::wstring_view name) const;  // 0 for what is no number
    bool SetDWORD(std::wstring_view name, DWORD value);

protected:
    HKEY m_key = nullptr;
};

class CRegistryWriteAccess : public CRegistryAccess
{
public:
    CRegistryWriteAccess() = default;
    CRegistryWriteAccess(HKEY root, std::wstring_view path) { Open(root, path); }

    bool Open(HKEY root, std::wstring_view path) override; // makes the key when it isn't there
};
