/*
 * Writes and reads the text of a transcript line: document number, request name, name=value
 * arguments and an end mark. The append functions build a line from left to right and quote words
 * where needed; Words takes them apart again for ReadHead, FindArgument and SplitList. Both sides
 * share IsPlain, so a change to it affects writing and reading together. Lists are words joined by
 * spaces and then stored as a single value.
 */
#include "ZOSrv/TranscriptLine.h"

#include <charconv>

namespace {

constexpr std::wstring_view kEnd = L" ;";

// Characters that a word may have without quotes. Space, equals sign, quote, backslash and
// semicolon must stay out, since they separate words or have a meaning in the line.
bool IsPlain(wchar_t character)
{
    return (character >= L'0' && character <= L'9') || (character >= L'a' && character <= L'z') ||
           (character >= L'A' && character <= L'Z') ||
           std::wstring_view(L"_.+-:/#").find(character) != std::wstring_view::npos;
}

// Control characters, line and paragraph separators, and what is no character by itself. Where
// wchar_t has 16 bits, a character above 0xFFFF is two surrogates and both are escaped: U+1F600
// becomes \xd83d;\xde00; in the line.
bool BreaksLines(wchar_t character)
{
    const auto code = static_cast<uint32_t>(character);
    return code < 0x20 || (code >= 0x7F && code < 0xA0) || code == 0x2028 || code == 0x2029 ||
           (code >= 0xD800 && code < 0xE000) || code > 0x10FFFF;
}

void AppendQuoted(std::wstring& line, std::wstring_view word)
{
    // An empty word needs its quotes, because Take refuses a bare word of no length.
    if (!word.empty() && std::ranges::all_of(word, IsPlain)) {
        line += word;
        return;
    }
    line += L'"';
    for (const wchar_t character : word) {
        if (BreaksLines(character)) {
            char digits[8];
            const auto end = std::to_chars(digits, std::end(digits), static_cast<uint32_t>(character), 16).ptr;
            // The semicolon ends the digits, so what follows can't join them: a tab before a 1 is
            // \x9;1 in the line.
            line.append(L"\\x").append(digits, end).append(L";");
            continue;
        }
        if (character == L'"' || character == L'\\')
            line += L'\\';
        line += character;
    }
    line += L'"';
}

// Takes words out of a line, one after the other.
class Words
{
public:
    explicit Words(std::wstring_view text) : m_rest(text) {}

    bool Skip(wchar_t character)
    {
        if (!m_rest.starts_with(character))
            return false;
        m_rest.remove_prefix(1);
        return true;
    }

    // Reads a bare or a quoted word. False if a bare one has no characters, or a quoted one has a
    // bad escape or no closing quote; what was read by then is consumed.
    bool Take(std::wstring& word)
    {
        word.clear();
        if (!Skip(L'"')) {
            const size_t length = std::ranges::find_if_not(m_rest, IsPlain) - m_rest.begin();
            word = m_rest.substr(0, length);
            m_rest.remove_prefix(length);
            return length > 0;
        }
        while (!m_rest.empty()) {
            const wchar_t character = m_rest.front();
            m_rest.remove_prefix(1);
            if (character == L'"')
                return true;
            if (character != L'\\')
                word += character;
            else if (!TakeEscaped(word))
                return false;
        }
        return false;
    }

    bool IsAtEnd() const { return m_rest.empty(); }

private:
    bool TakeEscaped(std::wstring& word)
    {
        if (m_rest.empty())
            return false;
        if (!Skip(L'x')) {
            word += m_rest.front();
            m_rest.remove_prefix(1);
            return true;
        }
        uint32_t code = 0;
        const size_t end = m_rest.find(L';');
        // Up to eight hex digits fit into 32 bits.
        if (end == std::wstring_view::npos || end > 8)
            return false;
        const std::string digits(m_rest.begin(), m_rest.begin() + end);
        const auto result = std::from_chars(digits.data(), digits.data() + end, code, 16);
        m_rest.remove_prefix(end + 1);
        word += static_cast<wchar_t>(code);
        return result.ec == std::errc() && result.ptr == digits.data() + end;
    }

    std::wstring_view m_rest;
};

template <class T> std::wstring Format(T value)
{
    char digits[40];
    const auto end = std::to_chars(digits, std::end(digits), value).ptr;
    return {digits, end};
}

template <class T> bool Parse(std::wstring_view text, T& value)
{
    const std::string digits(text.begin(), text.end());
    T number{};
    const auto result = std::from_chars(digits.data(), digits.data() + digits.size(), number);
    // The number has to use up the whole text: 12x stops at the x and is refused, and the caller's
    // value keeps what it had.
    if (digits.empty() || result.ec != std::errc() || result.ptr != digits.data() + digits.size())
        return false;
    value = number;
    return true;
}

} // namespace

void transcript::AppendWord(std::wstring& line, std::wstring_view word)
{
    line += L' ';
    AppendQuoted(line, word);
}

void transcript::AppendArgument(std::wstring& line, std::wstring_view name, std::wstring_view value)
{
    AppendWord(line, name);
    line += L'=';
    AppendQuoted(line, value);
}

void transcript::Complete(std::wstring& line)
{
    line += kEnd;
}

bool transcript::IsComplete(std::wstring_view line)
{
    return line.ends_with(kEnd);
}

std::optional<transcript::LineHead> transcript::ReadHead(std::wstring_view line)
{
    Words words(line);
    std::wstring number;
    LineHead head;
    if (!words.Take(number) || !ParseNumber(number, head.document) || !words.Skip(L' ') || !words.Take(head.name))
        return std::nullopt;
    return head;
}

std::optional<std::wstring> transcript::FindArgument(std::wstring_view line, std::wstring_view name)
{
    Words words(line);
    std::wstring word, value;
    words.Take(word); // the document
    words.Skip(L' ');
    words.Take(word); // the request
    // Values are taken whole, so a name inside a quoted one isn't mistaken for an argument: in 3
    // Move to="a b=2" b=1 ; the name b finds 1. The end mark stops the loop, as its semicolon is
    // no word. Of two arguments with the same name the first counts.
    while (words.Skip(L' ') && words.Take(word) && words.Skip(L'=') && words.Take(value))
        if (word == name)
            return value;
    return std::nullopt;
}

std::wstring transcript::JoinList(const std::vector<std::wstring>& values)
{
    std::wstring text;
    for (const std::wstring& value : values)
        AppendWord(text, value);
    // Drops the space that AppendWord put before the first value. One empty value gives a pair of
    // quotes, which tells it from an empty list.
    return text.empty() ? text : text.substr(1);
}

bool transcript::SplitList(std::wstring_view text, std::vector<std::wstring>& values)
{
    std::vector<std::wstring> split;
    if (!text.empty()) {
        Words words(text);
        // After a space there must be another word, so a doubled or trailing space fails.
        do {
            if (!words.Take(split.emplace_back()))
                return false;
        } while (words.Skip(L' '));
        if (!words.IsAtEnd())
            return false;
    }
    values = std::move(split);
    return true;
}

std::wstring transcript::FormatNumber(int32_t value)
{
    return Format(value);
}

std::wstring transcript::FormatNumber(uint32_t value)
{
    return Format(value);
}

std::wstring transcript::FormatNumber(float value)
{
    return Format(value);
}

std::wstring transcript::FormatNumber(double value)
{
    return Format(value);
}

bool transcript::ParseNumber(std::wstring_view text, int32_t& value)
{
    return Parse(text, value);
}

bool transcript::ParseNumber(std::wstring_view text, uint32_t& value)
{
    return Parse(text, value);
}

bool transcript::ParseNumber(std::wstring_view text, double& value)
{
    double number = 0;
    // from_chars reads inf and nan as numbers too; they are refused here.
    if (!Parse(text, number) || !std::isfinite(number))
        return false;
    value = number;
    return true;
}
