/*
 * Creates windows of the button class and hands them pictures by message.
 */
#include "MFC/Button.h"

#include "Windows/Controls/ControlClasses.h"

IMPLEMENT_DYNCREATE(CButton, CWnd)

BOOL CButton::Create(std::wstring_view text, DWORD style, const RECT& rect, CWnd* parent, UINT id)
{
    return CWnd::Create(WC_BUTTON, text, style, rect, parent, id);
}

// The answer is the bitmap shown before, null if none; the button doesn't delete it.
HBITMAP CButton::SetBitmap(HBITMAP bitmap)
{
    return HBITMAP(SendMessage(BM_SETIMAGE, IMAGE_BITMAP, LPARAM(bitmap)));
}

HICON CButton::SetIcon(HICON icon)
{
    return HICON(SendMessage(BM_SETIMAGE, IMAGE_ICON, LPARAM(icon)));
}
