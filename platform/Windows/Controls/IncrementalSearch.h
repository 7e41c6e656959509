// What the user types into a list or tree to get to an item: letters that follow each other quickly are one text.
#pragma once

#include "Windows/Input.h"
#include "Windows/Message.h"

#include <string>

class IncrementalSearch
{
public:
    // The text to look for, and whether it is a new one, which starts behind the current item.
    const std::wstring& Add(wchar_t character)
    {
        const DWORD now = GetMessageTime();
        if (now - m_last > 2 * GetDoubleClickTime())
            m_text.clear();
        m_last = now;
        // The same letter again means the next item with it.
        if (m_text != std::wstring(1, character))
            m_text += character;
        return m_text;
    }
    bool StartsBehindCurrent() const { return m_text.size() == 1; }

private:
    std::wstring m_text;
    DWORD m_last = 0;
};
