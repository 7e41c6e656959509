/*
 * Builds the registry path once, on first use, and keeps it.
 */
#include "QOBSrv/TextRegistry.h"

#include "JAx/Util.h"

const std::wstring& QOBx::ZedadaroTextRegistryKey()
{
    static const std::wstring key = JAxUtil::GetFullSoftwareKey() + L"\\" + JAxUtil::GetSystemKeyString() + L"\\Text";
    return key;
}
