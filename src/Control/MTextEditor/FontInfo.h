// Translates between the English names of typefaces, which texts hold, and those that the user's system shows.
#pragma once

#include <string>
#include <string_view>
#include <unordered_map>

class PkFontInfo
{
public:
    static PkFontInfo* Get();

    // A name without a translation answers itself. The system's fonts are looked up once.
    std::wstring TypefaceEnglishToNative(std::wstring_view english);
    std::wstring TypefaceNativeToEnglish(std::wstring_view native);

private:
    PkFontInfo() = default;
    void Init();
    void FillFontNameMaps();

    std::unordered_map<std::wstring, std::wstring> m_nativeToEnglish, m_englishToNative;
    bool m_isInitialised = false;
};

PkFontInfo* pkFontInfo();
