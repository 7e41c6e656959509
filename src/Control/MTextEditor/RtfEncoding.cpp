#include "Control/MTextEditor/RtfEncoding.h"

#include "Windows/Text/CodePage.h"
#include "Windows/Text/Format.h"

namespace {

void AddPlain(std::wstring& rtf, wchar_t character)
{
    if (character == L'\\' || character == L'{' || character == L'}')
        rtf += L'\\';
    rtf += character;
}

} // namespace

std::wstring EncodeForRtf(std::wstring_view text, int codePage)
{
    std::wstring rtf;
    for (const wchar_t character : text) {
        if (character < 0x80) {
            AddPlain(rtf, character);
            continue;
        }
        for (const char byte : PkCodePage::FromUnicode({&character, 1}, codePage))
            rtf += uint8_t(byte) < 0x80 ? std::wstring(1, byte) : FormatText(L"\\'%02x", {uint8_t(byte)});
    }
    return rtf;
}

std::wstring EncodeForRtf(std::wstring_view text)
{
    std::wstring rtf;
    for (const wchar_t character : text) {
        if (character < 0x80) {
            AddPlain(rtf, character);
            continue;
        }
        for (const char16_t unit : ToUtf16({&character, 1}))
            rtf += FormatText(L"\\u%d?", {int16_t(unit)});
    }
    return rtf;
}
