// Collects the text that a converter writes.
#pragma once

#include <string>
#include <string_view>
#include <utility>

class CStringStream
{
public:
    virtual ~CStringStream() = default;

    virtual void PutChar(wchar_t character) { m_text += character; }
    virtual void PutString(std::wstring_view text) { m_text += text; }
    std::wstring GetString() { return std::exchange(m_text, {}); } // and starts anew

private:
    std::wstring m_text;
};
