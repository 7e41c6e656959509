/*
 * Keeps two switches of the dialog font as numbers in the current user's registry. Reading and
 * writing build the same path, Display below the system preferences, so each sees what the other
 * stored.
 */
#include "JAx/UserFont.h"

#include "JAx/Util.h"
#include "Windows/System/Registry.h"

namespace {

std::wstring GetPath()
{
    return JAxUtil::GetFullSoftwareKey() + L'\\' + JAxUtil::GetSystemKeyString() + L'\\' +
           JAxUtil::GetSystemPreferencesKeyString() + L"\\Display";
}

bool Read(const wchar_t* name)
{
    const auto value = ReadRegistryValue(HKEY_CURRENT_USER, GetPath(), name);
    const auto* number = value ? std::get_if<uint32_t>(&value->data) : nullptr;
    // A missing value or one of another type counts as off, any number but 0 as on.
    return number && *number != 0;
}

} // namespace

bool JAxUtil::UserFontEnabled()
{
    return Read(L"UserFont");
}

bool JAxUtil::UserFontSizeEnabled()
{
    return Read(L"UserFontSize");
}

int JAxUtil::DefaultFontSize()
{
    return 9;
}

void JAxUtil::SetUserFont(bool isEnabled, bool hasOwnSize)
{
    WriteRegistryValue(HKEY_CURRENT_USER, GetPath(), L"UserFont", {uint32_t(isEnabled)});
    WriteRegistryValue(HKEY_CURRENT_USER, GetPath(), L"UserFontSize", {uint32_t(hasOwnSize)});
}
