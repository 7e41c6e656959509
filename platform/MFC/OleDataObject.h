// What another program, or this one, offers on the clipboard.
#pragma once

#include "Windows/Clipboard.h"

class COleDataObject
{
public:
    void AttachClipboard() { m_isAttached = true; } // before it, and after Release, it offers nothing
    void Release() { m_isAttached = false; }

    bool IsDataAvailable(UINT format) const { return m_isAttached && IsClipboardFormatAvailable(format); }
    HGLOBAL GetGlobalData(UINT format) const; // a copy, which the caller frees; null when there is none

private:
    bool m_isAttached = false;
};
