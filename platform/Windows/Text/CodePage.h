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

    // Characters that the code page lacks become "?".
    static std::string FromUnicode(std::wstring_view text, int codePage);
    static std::wstring ToUnicode(std::string_view bytes, int codePage); // empty when the bytes are no text
    static bool IsLeadByte(uint8_t byte, int codePage);                  // the first of two for one character
};
