/*
 * Creates the static control and exchanges its picture.
 */
#include "MFC/Static.h"

#include "Windows/Controls/ControlClasses.h"

IMPLEMENT_DYNCREATE(CStatic, CWnd)

BOOL CStatic::Create(std::wstring_view text, DWORD style, const RECT& rect, CWnd* parent, UINT id)
{
    return CWnd::Create(WC_STATIC, text, style, rect, parent, id);
}

HBITMAP CStatic::SetBitmap(HBITMAP bitmap)
{
    // Hands back the bitmap shown until now, which the control doesn't delete.
    return HBITMAP(SendMessage(STM_SETIMAGE, IMAGE_BITMAP, LPARAM(bitmap)));
}
