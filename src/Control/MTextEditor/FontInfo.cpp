/*
 * Builds two maps between English and localised typeface names from the system's font collection,
 * and looks names up in them. Both lookups call Init, which fills the maps at the first call. The
 * keys are compared exactly, so a name in another case comes back untranslated.
 */
#include "Control/MTextEditor/FontInfo.h"

#include "MFC/String.h"
#include "Windows/Text/FontCollection.h"

PkFontInfo* PkFontInfo::Get()
{
    static PkFontInfo info;
    return &info;
}

PkFontInfo* pkFontInfo()
{
    return PkFontInfo::Get();
}

std::wstring PkFontInfo::TypefaceEnglishToNative(std::wstring_view english)
{
    Init();
    const auto found = m_englishToNative.find(std::wstring(english));
    return found != m_englishToNative.end() ? found->second : std::wstring(english);
}

std::wstring PkFontInfo::TypefaceNativeToEnglish(std::wstring_view native)
{
    Init();
    const auto found = m_nativeToEnglish.find(std::wstring(native));
    return found != m_nativeToEnglish.end() ? found->second : std::wstring(native);
}

void PkFontInfo::Init()
{
    if (!m_isInitialised)
        FillFontNameMaps();
    m_isInitialised = true;
}

void PkFontInfo::FillFontNameMaps()
{
    const auto isEnglish = [](const CString& locale) { return locale.CompareNoCase(L"en-us") == 0; };
    CString native = GetUserDefaultLocaleName();
    if (isEnglish(native))
        native = GetSystemDefaultLocaleName();
    // An English user locale gives way to the system's. If that is English too, the maps stay
    // empty and names answer themselves.
    if (isEnglish(native))
        return;
    for (const FontFamilyNames& family : GetSystemFontCollection()) {
        const CString english = family.Find(L"en-us"), localised = family.Find(native);
        // Skips families that lack either name or have the same one in both languages.
        if (english.IsEmpty() || localised.IsEmpty() || english.CompareNoCase(localised) == 0)
            continue;
        m_nativeToEnglish[localised] = english;
        m_englishToNative[english] = localised;
    }
}
