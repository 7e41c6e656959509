/*
 * Keeps one set of highlight options for each colour scheme in memory and moves it to and from a
 * registry key. Value names are the scheme's name, a space and the kind, so a scheme called Slate
 * has "Slate AmAxis".
 */
#include "ZOSrv/Preferences/HighlightOptions.h"

#include "ZOSrv/Preferences/Preferences.h"
#include "ZOSrv/Util.h"

#include <algorithm>
#include <map>

namespace {
// Indexed by EKind, so the order must be the same; the assertion below compares only the counts.
constexpr const wchar_t* kHighlightNames[] = {L"AmAxis",    L"AmComponent", L"AmConstraint", L"AmEdge",   L"AmFace",
                                              L"AmFeature", L"AmPattern",   L"AmWeldbead",   L"AmCommon", L"PmAxis",
                                              L"PmEdge",    L"PmFace",      L"PmFeature",    L"PmCommon"};
static_assert(std::size(kHighlightNames) == ZOxHighlightOptions::KindCount);
constexpr wchar_t kTranslucencyName[] = L"ComponentTranslucency";
constexpr uint32_t kTranslucencyUnit = 1000000; // the registry knows no fractions
} // namespace

ZOxHighlightOptions* ZOxHighlightOptions::GetCurrent()
{
    // Map nodes don't move, so pointers handed out earlier stay valid when another scheme is
    // added.
    static std::map<std::wstring, ZOxHighlightOptions> all;
    const ZOxColorScheme* scheme = KAxUtil::GetPreferences()->GetColorSchemePreferences()->GetCurrentScheme();
    ZOxHighlightOptions& options = all[scheme->GetItem().displayName];
    options.m_scheme = scheme->GetItem().displayName;
    return &options;
}

void ZOxHighlightOptions::ReadDebugHighlightOpts(HKEY key)
{
    // A value that is missing or no number never reaches set, and the member keeps what it had.
    const auto read = [&](const wchar_t* name, const auto& set) {
        RegistryValue value;
        if (RegQueryValueEx(key, m_scheme + L" " + name, &value) == ERROR_SUCCESS)
            if (const auto* number = std::get_if<uint32_t>(&value.data))
                set(*number);
    };
    for (size_t kind = 0; kind < KindCount; ++kind)
        read(kHighlightNames[kind], [&](uint32_t options) { m_options[kind] = options; });
    read(kTranslucencyName,
         [&](uint32_t number) { m_translucency = std::min(float(number) / kTranslucencyUnit, 1.0f); });
}

void ZOxHighlightOptions::WriteDebugHighlightOpts(HKEY key) const
{
    for (size_t kind = 0; kind < KindCount; ++kind)
        RegSetValueEx(key, m_scheme + L" " + kHighlightNames[kind], {m_options[kind]});
    // Adding 0.5 rounds instead of cutting off: 0.3 is written as 300000.
    RegSetValueEx(key, m_scheme + L" " + kTranslucencyName, {uint32_t(m_translucency * kTranslucencyUnit + 0.5f)});
}
