/*
 * Reads and writes preference values below the current user's registry key, and works out the
 * defaults that depend on folders or on other values. Each getter asks the registry anew, so a
 * change is seen at the next call without any notification. The groups build on the typed
 * accessors of ZOxPreferenceGroup, which fall back when a value is missing or has another type.
 */
#include "ZOSrv/Preferences/Preferences.h"

#include "JAx/Util.h"
#include "Windows/System/Path.h"
#include "ZOSrv/IBLMgr.h"
#include "ZOSrv/Util.h"

std::wstring ZOxPreferenceGroup::GetKey() const
{
    return JAxUtil::GetPreferencesPath() + L'\\' + m_name;
}

uint32_t ZOxPreferenceGroup::GetNumber(std::wstring_view name, uint32_t otherwise) const
{
    const auto value = ReadRegistryValue(HKEY_CURRENT_USER, GetKey(), name);
    const auto* number = value ? std::get_if<uint32_t>(&value->data) : nullptr;
    return number ? *number : otherwise;
}

void ZOxPreferenceGroup::SetNumber(std::wstring_view name, uint32_t value)
{
    WriteRegistryValue(HKEY_CURRENT_USER, GetKey(), name, {value});
}

std::wstring ZOxPreferenceGroup::GetText(std::wstring_view name, std::wstring_view otherwise) const
{
    const auto value = ReadRegistryValue(HKEY_CURRENT_USER, GetKey(), name);
    const auto* text = value ? std::get_if<std::wstring>(&value->data) : nullptr;
    return text ? *text : std::wstring(otherwise);
}

void ZOxPreferenceGroup::SetText(std::wstring_view name, std::wstring_view value)
{
    WriteRegistryValue(HKEY_CURRENT_USER, GetKey(), name, {std::wstring(value)});
}

// No default can be passed here: a list never set and one set to nothing both come back empty.
std::vector<std::wstring> ZOxPreferenceGroup::GetTexts(std::wstring_view name) const
{
    const auto value = ReadRegistryValue(HKEY_CURRENT_USER, GetKey(), name);
    const auto* texts = value ? std::get_if<std::vector<std::wstring>>(&value->data) : nullptr;
    return texts ? *texts : std::vector<std::wstring>();
}

void ZOxPreferenceGroup::SetTexts(std::wstring_view name, std::vector<std::wstring> values)
{
    WriteRegistryValue(HKEY_CURRENT_USER, GetKey(), name, {std::move(values)});
}

// Beside the settings, or with those that nobody keeps.
static std::filesystem::path GetSettingsFolder()
{
    const std::filesystem::path settings = GetRegistryFile();
    return settings.empty() ? std::filesystem::temp_directory_path() : settings.parent_path();
}

std::wstring VOxDisplayPreferences::GetIBLEnvironmentDir() const
{
    const std::wstring& folder = ZOxIBLMgr::GetDefaultFolder();
    // Appending an empty path component leaves a separator at the end, which callers expect of
    // this folder.
    return GetText(L"EnvironmentFolder", folder.empty() ? FromPath(GetSettingsFolder() / "Environments" / "") : folder);
}

// Not const, because asking may write: a missing or zero style is stored as 1 and returned as 1,
// while 3 stays 3.
uint32_t VOxDisplayPreferences::GetManipulatorStyle()
{
    constexpr wchar_t kName[] = L"Manipulator Style";
    const uint32_t style = GetNumber(kName, 0);
    if (!style)
        SetNumber(kName, 1);
    return std::max(style, 1u);
}

VOxDisplayPreferences* VOxDisplayPreferences::GetDisplayPreferences()
{
    return KAxUtil::GetPreferences()->GetDisplayPreferences();
}

ZOxColorSchemePreferences::ZOxColorSchemePreferences() : ZOxPreferenceGroup(L"ColorScheme")
{
    const ZOxColorScheme::Background sky{{0.88f, 0.91f, 0.94f, 1}, {0.76f, 0.82f, 0.89f, 1}, {0.96f, 0.97f, 0.98f, 1}};
    // The registry keeps only an index into this list, so reordering it would change what users
    // have chosen. Index 0 is the fallback, and 1 is the default.
    m_schemes = {
        {L"Application", sky},
        {L"Daylight", sky},
        {L"Paper", {{1, 1, 1, 1}, {0.93f, 0.93f, 0.93f, 1}, {1, 1, 1, 1}}},
        {L"Sandstone", {{0.93f, 0.89f, 0.82f, 1}, {0.86f, 0.8f, 0.7f, 1}, {0.97f, 0.95f, 0.91f, 1}}},
        {L"Slate", {{0.55f, 0.6f, 0.65f, 1}, {0.42f, 0.48f, 0.54f, 1}, {0.72f, 0.76f, 0.8f, 1}}},
    };
}

const ZOxColorScheme* ZOxColorSchemePreferences::GetCurrentScheme() const
{
    const uint32_t index = GetCurrentSchemeIndex();
    // With these five schemes, a stored index of 7 gives the first one. The pointer leads into the
    // vector, so adding or removing schemes can invalidate it.
    return &m_schemes[index < m_schemes.size() ? index : 0];
}

std::wstring ZOxFilePreferences::GetTemplateDir() const
{
    const std::wstring support = JAxUtil::GetCompatibilitySupportPathName();
    // Without a support folder the default stays empty, which means no templates, rather than
    // becoming a relative "Templates/".
    return GetText(L"Templates", support.empty() ? support : support + L"Templates/");
}

// --- Spelling --------------------------------------------------------------------------------------------------------

std::wstring ZOxSpellCheckPreferences::GetSpellCheckMainDictionaryFolderPath() const
{
    return GetText(L"MainFolder", JAxUtil::GetCompatibilitySupportPathName());
}

std::wstring ZOxSpellCheckPreferences::GetSpellCheckCustomDictionaryFolderPath() const
{
    return GetText(L"CustomFolder", FromPath(GetSettingsFolder() / ""));
}

std::wstring ZOxSpellCheckPreferences::GetSpellCheckCustomDictionaryPath() const
{
    // The name is simply appended, so the folder must end with a separator. Once a file has been
    // chosen, the folder no longer matters here.
    return GetText(L"CustomDictionary", GetSpellCheckCustomDictionaryFolderPath() + L"Custom.cus");
}

std::vector<std::wstring> ZOxSpellCheckUtil::GetCustomDictionaries()
{
    const std::wstring folder =
        KAxUtil::GetPreferences()->GetSpellCheckPreferences()->GetSpellCheckCustomDictionaryFolderPath();
    std::vector<std::wstring> paths;
    // With an error code, a folder that can't be opened yields an empty list instead of an
    // exception.
    std::error_code error;
    for (const auto& entry : std::filesystem::directory_iterator(ToPath(folder), error))
        if (entry.path().extension() == ".cus")
            paths.push_back(FromPath(entry.path()));
    // Directory iteration has no specified order; sorting gives the same list each time.
    std::ranges::sort(paths);
    return paths;
}
