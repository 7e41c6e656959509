/*
 * Reads a character code at the start of a text and answers the one character it stands for, or
 * nothing. Both functions check the prefix first and leave the digits to HexadecimalValue.
 */
#include "QOBSrv/TextCodes.h"

#include "Windows/Text/CodePage.h"

namespace {

// Needs at least count digits and ignores what follows them; "00E9" gives 233, in either case of
// letters.
std::optional<unsigned> HexadecimalValue(std::wstring_view digits, size_t count)
{
    if (digits.size() < count)
        return {};
    unsigned value = 0;
    for (const wchar_t digit : digits.substr(0, count)) {
        if (digit >= L'0' && digit <= L'9')
            value = value * 16 + (digit - L'0');
        else if ((digit | 0x20) >= L'a' && (digit | 0x20) <= L'f')
            value = value * 16 + ((digit | 0x20) - L'a' + 10);
        else
            return {};
    }
    return value;
}

} // namespace

std::optional<wchar_t> QOBx::TextEditor::getCIF(std::wstring_view text)
{
    if (!text.starts_with(L"\\U+"))
        return {};
    const std::optional<unsigned> value = HexadecimalValue(text.substr(3), 4);
    return value ? std::optional(wchar_t(*value)) : std::nullopt;
}

std::optional<wchar_t> QOBx::TextEditor::getMIF(std::wstring_view text)
{
    // Indexed by the digit after "\M+" less one: 1 takes 932, 5 takes 936.
    static constexpr int kPages[] = {932, 950, 949, 1361, 936};
    if (!text.starts_with(L"\\M+") || text.size() < 4 || text[3] < L'1' || text[3] > L'5')
        return {};
    const std::optional<unsigned> value = HexadecimalValue(text.substr(4), 4);
    if (!value)
        return {};
    // The high byte goes first, as double-byte code pages have it: "82A0" becomes 82, A0.
    const char bytes[] = {char(*value >> 8), char(*value)};
    const std::wstring character = PkCodePage::ToUnicode({bytes, 2}, kPages[text[3] - L'1']);
    return character.size() == 1 ? std::optional(character[0]) : std::nullopt;
}
