// The code pages of texts, the character sets of the fonts that go with them, and the languages that use them.
#pragma once

#include <cstdint>
#include <string>
#include <string_view>

class PkCodePage
{
public:
    static int CharSetToCodePage(int charSet);  // 1252 for the default set, for symbols, and for what nobody knows
    static int CodePageToCharSet(int codePage); // 1, the default set, for what nobody knows

    // Languages are numbered as the system numbers them: 0x0407 is German.
    static uint32_t CodePageToLanguage(int codePage); // the one that it is named after; 0: none
    static int LanguageToCodePage(uint32_t language);
    static int LCIDToCharSet(uint32_t language);

    // Characters that the code page lacks become "?".
    static std::string FromUnicode(std::wstring_view text, int codePage);
    static std::wstring ToUnicode(std::string_view bytes, int codePage); // empty when the bytes are no text
    static bool IsLeadByte(uint8_t byte, int codePage);                  // the first of two for one character
};
