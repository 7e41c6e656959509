/*
 * Reads the pieces of format codes from a text and converts plain text and numbers to and from
 * their coded form. The scanner's methods consume what they accept from the front of the text, so
 * each starts where the last one stopped. EscapeCodeText and UnescapeCodeText are counterparts,
 * and WriteCodeNumber writes numbers in a form that ReadNumber understands.
 */
#include "Control/MTextEditor/FormatCodeScanner.h"

#include "QOBSrv/TextCodes.h"
#include "Windows/Text/Format.h"

#include <algorithm>
#include <cwctype>

namespace {

constexpr std::wstring_view kEscaped = L"\\{}|;";

} // namespace

wchar_t FormatCodeScanner::Next()
{
    const wchar_t next = Peek();
    Advance(1);
    return next;
}

bool FormatCodeScanner::Skip(wchar_t character)
{
    if (!m_text.starts_with(character))
        return false;
    Advance(1);
    return true;
}

std::wstring_view FormatCodeScanner::ReadUntil(std::wstring_view ends)
{
    // The end character stays unread. If there is none, the whole rest is taken. The result is a
    // view into the scanned text and lives no longer than that.
    const std::wstring_view read = m_text.substr(0, m_text.find_first_of(ends));
    Advance(read.size());
    return read;
}

int FormatCodeScanner::ReadInteger()
{
    constexpr int64_t kLargest = 0x7FFFFFFF;
    int64_t value = 0;
    while (std::iswdigit(Peek()))
        value = std::min(value * 10 + (Next() - L'0'), kLargest);
    return int(value);
}

FormatCodeScanner::Number FormatCodeScanner::ReadNumber(bool isInList)
{
    std::string digits;
    if (Skip(L'-'))
        digits += '-';
    const auto readDigits = [&] {
        while (std::iswdigit(Peek()))
            digits += char(Next());
    };
    readDigits();
    // A comma counts as a decimal point except in a list, where it separates: "2,5" is 2.5 or else
    // 2 followed by 5. The point is taken only with a digit after it, so "2." reads 2 and leaves
    // the point.
    const bool isPoint = Peek() == L'.' || (Peek() == L',' && !isInList);
    if (isPoint && m_text.size() > 1 && std::iswdigit(m_text[1])) {
        Advance(1);
        digits += '.';
        readDigits();
    }
    // What is larger is no length of a text, and its twips couldn't be counted.
    constexpr double kLargest = 100000;
    const double value = std::clamp(std::strtod(digits.c_str(), nullptr), -kLargest, kLargest);
    return {.value = value, .isRelative = Skip(L'x') || Skip(L'X')};
}

std::wstring EscapeCodeText(std::wstring_view text)
{
    std::wstring code;
    for (const wchar_t character : text) {
        if (kEscaped.find(character) != kEscaped.npos)
            code += L'\\';
        if (character < 0x80)
            code += character;
        else
            for (const char16_t unit : ToUtf16({&character, 1}))
                code += FormatText(L"\\U+%04X", {int(unit)});
    }
    return code;
}

std::wstring UnescapeCodeText(std::wstring_view code)
{
    constexpr size_t kCodeLength = 7;
    // Collected as UTF-16, so that the two halves of a pair from neighbouring codes join into one
    // character at the end.
    std::u16string text;
    while (!code.empty()) {
        if (const auto character = QOBx::TextEditor::getCIF(code)) {
            text += char16_t(*character);
            code.remove_prefix(kCodeLength);
            continue;
        }
        // Drops the backslash and takes the next character as it is in the same round, so an
        // escaped backslash can't start another escape. Before other characters the backslash
        // stays.
        if (code[0] == L'\\' && code.size() > 1 && kEscaped.find(code[1]) != kEscaped.npos)
            code.remove_prefix(1);
        text += ToUtf16(code.substr(0, 1));
        code.remove_prefix(1);
    }
    return FromUtf16(text);
}

std::wstring WriteCodeNumber(double value, int digits)
{
    std::wstring text = FormatText(digits == 4 ? L"%0.4g" : L"%g", {value});
    // ReadNumber knows no exponents, so such a number is written out: 0.00001 comes as "1e-05",
    // becomes "0.000010000" and loses its trailing zeros. For 100000 the point is left over and
    // goes too.
    if (text.find(L'e') == text.npos)
        return text;
    text = FormatText(L"%.9f", {value});
    text.erase(text.find_last_not_of(L'0') + 1);
    if (text.ends_with(L'.'))
        text.pop_back();
    return text;
}
