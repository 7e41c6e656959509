#include "MFC/Static.h"

#include "Windows/Controls/ControlClasses.h"

IMPLEMENT_DYNCREATE(CStatic, CWnd)

BOOL CStatic::Create(std::wstring_view text, DWORD style, const RECT& rect, CWnd* parent, UINT id)
{
    return CWnd::Create(WC_STATIC, text, style, rect, parent, id);
}

HBITMAP CStatic::SetBitmap(HBITMAP bitmap)
{
    return HBITMAP(SendMessage(STM_SETIMAGE, IMAGE_BITMAP, LPARAM(bitmap)));
}

HBITMAP CStatic::GetBitmap() const
{
    return HBITMAP(SendMessage(STM_GETIMAGE, IMAGE_BITMAP));
}

HICON CStatic::SetIcon(HICON icon)
{
    return HICON(SendMessage(STM_SETIMAGE, IMAGE_ICON, LPARAM(icon)));
}

HICON CStatic::GetIcon() const
{
    return HICON(SendMessage(STM_GETIMAGE, IMAGE_ICON));
}
