#include "Control/MTextEditor/RtfScanner.h"

#include "Windows/Text/CodePage.h"
#include "Windows/Text/Format.h"

#include <algorithm>
#include <cwctype>

namespace {

bool IsLetter(wchar_t character)
{
    return (character | 0x20) >= L'a' && (character | 0x20) <= L'z';
}

int HexadecimalValue(wchar_t digit)
{
    if (std::iswdigit(digit))
        return digit - L'0';
    const wchar_t letter = digit | 0x20;
    return letter >= L'a' && letter <= L'f' ? letter - L'a' + 10 : 0;
}

} // namespace

wchar_t RtfScanner::Next()
{
    const wchar_t next = Peek();
    Advance(1);
    return next;
}

void RtfScanner::Advance(size_t count)
{
    m_text.remove_prefix(std::min(count, m_text.size()));
}

bool RtfScanner::Skip(wchar_t character)
{
    if (!m_text.starts_with(character))
        return false;
    Advance(1);
    return true;
}

RtfWord RtfScanner::ReadWord()
{
    size_t length = 0;
    while (length < m_text.size() && IsLetter(m_text[length]))
        ++length;
    RtfWord word{.name = m_text.substr(0, length), .parameter = {}};
    if (word.name.empty())
        return word;
    Advance(length);

    const bool isNegative = m_text.size() > 1 && m_text[0] == L'-' && std::iswdigit(m_text[1]);
    if (isNegative)
        Advance(1);
    if (std::iswdigit(Peek())) {
        constexpr int64_t kLargest = 0x7FFFFFFF;
        int64_t value = 0;
        while (std::iswdigit(Peek()))
            value = std::min(value * 10 + (Next() - L'0'), kLargest);
        word.parameter = int(isNegative ? -value : value);
    }
    Skip(L' ');
    return word;
}

void RtfScanner::SkipGroup()
{
    for (int depth = 0; !IsAtEnd() && (depth > 0 || !IsAtGroupEnd());) {
        const wchar_t character = Next();
        if (character == L'\\')
            Next();
        else if (character == L'{')
            ++depth;
        else if (character == L'}')
            --depth;
    }
}

void RtfScanner::SkipFallback()
{
    constexpr size_t kEscapeLength = 4; // \'e9
    if (m_text.starts_with(L"\\'"))
        Advance(kEscapeLength);
    else if (!IsAtGroupEnd() && Peek() != L'{' && Peek() != L'\\')
        Advance(1);
}

RtfScanner::Bytes RtfScanner::ReadBytes(int codePage)
{
    const auto readByte = [this] {
        const int high = HexadecimalValue(Next());
        return char(high * 16 + HexadecimalValue(Next()));
    };
    Bytes read{.bytes = {readByte()}, .text = {}};
    if (PkCodePage::IsLeadByte(uint8_t(read.bytes[0]), codePage)) {
        if (m_text.starts_with(L"\\'")) {
            Advance(2);
            read.bytes += readByte();
        } else if (!IsAtGroupEnd() && Peek() != L'{' && Peek() != L'\\' && Peek() < 0x80) {
            read.bytes += char(Next());
        }
    }
    read.text = PkCodePage::ToUnicode(read.bytes, codePage);
    return read;
}

std::wstring RtfScanner::ReadPlainText(int codePage)
{
    std::u16string text;
    for (int depth = 0; !IsAtEnd() && (depth > 0 || !IsAtGroupEnd());) {
        const wchar_t character = Next();
        if (character == L'{') {
            ++depth;
            if (m_text.starts_with(L"\\*"))
                SkipGroup();
        } else if (character == L'}') {
            --depth;
        } else if (character == L'\\') {
            const RtfWord word = ReadWord();
            if (word.name == L"u") {
                text += char16_t(word.ValueOr(0));
                SkipFallback();
            } else if (word.name == L"tab") {
                text += u'\t';
            } else if (word.name.empty()) {
                const wchar_t symbol = Next();
                if (symbol == L'\'')
                    text += ToUtf16(ReadBytes(codePage).text);
                else if (symbol == L'~')
                    text += u'\u00A0';
                else if (symbol)
                    text += ToUtf16({&symbol, 1});
            }
        } else if (character != L'\r' && character != L'\n') {
            text += ToUtf16({&character, 1});
        }
    }
    return FromUtf16(text);
}
