// Reads the parts that an RTF document is made of.
#pragma once

#include <cstddef>
#include <optional>
#include <string>
#include <string_view>

struct RtfWord
{
    std::wstring_view name; // empty: a control symbol, which is still to be read
    std::optional<int> parameter;

    int ValueOr(int missing) const { return parameter.value_or(missing); }
    bool IsOn() const { return ValueOr(1) != 0; }
};

class RtfScanner
{
public:
    explicit RtfScanner(std::wstring_view text) : m_text(text) {}

    bool IsAtEnd() const { return m_text.empty(); }
    bool IsAtGroupEnd() const { return m_text.empty() || m_text.front() == L'}'; }
    wchar_t Peek() const { return m_text.empty() ? L'\0' : m_text.front(); }
    wchar_t Next(); // 0 at the end
    bool Skip(wchar_t character);
    void Advance(size_t count);
    std::wstring_view Rest() const { return m_text; }

    RtfWord ReadWord();  // behind its backslash; a blank that ends it is read too
    void SkipGroup();    // to the brace that ends it, which stays
    void SkipFallback(); // the character for readers that know no Unicode

    // Behind \', and with the escapes that belong to the same character.
    struct Bytes
    {
        std::string bytes;
        std::wstring text; // empty when they are none in the code page
    };
    Bytes ReadBytes(int codePage);

    // What a reader sees of the group, without its formats. It stops before the brace that ends it.
    std::wstring ReadPlainText(int codePage);

private:
    std::wstring_view m_text;
};
