// Reads a text with format codes: its characters, and the arguments of its codes.
#pragma once

#include <algorithm>

#include <string>
#include <string_view>

class FormatCodeScanner
{
public:
    explicit FormatCodeScanner(std::wstring_view text) : m_text(text) {}

    bool IsAtEnd() const { return m_text.empty(); }
    wchar_t Peek() const { return m_text.empty() ? L'\0' : m_text.front(); }
    std::wstring_view Rest() const { return m_text; }

    void Advance(size_t count) { m_text.remove_prefix(std::min(count, m_text.size())); }
    wchar_t Next(); // 0 at the end
    bool Skip(wchar_t character);

    // Up to one of the characters, which stays, or to the end.
    std::wstring_view ReadUntil(std::wstring_view ends);
    int ReadInteger();

    struct Number
    {
        double value = 0;
        bool isRelative = false; // a factor of the present value
    };
    // A comma may stand for the point, but not between the numbers of a list.
    Number ReadNumber(bool isInList = false);

private:
    std::wstring_view m_text;
};

// The texts of a hyperlink's code, in which a backslash stands before what would end them. Of other characters it is
// part.
std::wstring EscapeCodeText(std::wstring_view text);
std::wstring UnescapeCodeText(std::wstring_view text);

// With so many significant digits, and never with an exponent, which no code reads.
std::wstring WriteCodeNumber(double value, int digits = 6);
