#include "MFC/Edit.h"

#include "Windows/Controls/ControlClasses.h"

IMPLEMENT_DYNCREATE(CEdit, CWnd)

BOOL CEdit::Create(DWORD style, const RECT& rect, CWnd* parent, UINT id)
{
    return CWnd::Create(WC_EDIT, {}, style, rect, parent, id);
}

void CEdit::SetSel(int start, int end, BOOL noScroll)
{
    SendMessage(EM_SETSEL, start, end);
    if (!noScroll)
        SendMessage(EM_SCROLLCARET);
}

void CEdit::GetSel(int& start, int& end) const
{
    SendMessage(EM_GETSEL, WPARAM(&start), LPARAM(&end));
}

void CEdit::ReplaceSel(const wchar_t* text, BOOL canUndo)
{
    SendMessage(EM_REPLACESEL, canUndo, LPARAM(text));
}

int CEdit::GetLine(int index, wchar_t* buffer, int length) const
{
    *reinterpret_cast<uint16_t*>(buffer) = static_cast<uint16_t>(length);
    return int(SendMessage(EM_GETLINE, index, LPARAM(buffer)));
}

int CEdit::CharFromPos(CPoint point) const
{
    return int(SendMessage(EM_CHARFROMPOS, 0, MAKELPARAM(point.x, point.y)));
}

void CEdit::SetMargins(UINT left, UINT right)
{
    SendMessage(EM_SETMARGINS, EC_LEFTMARGIN | EC_RIGHTMARGIN, MAKELPARAM(left, right));
}

BOOL CEdit::SetCueBanner(const wchar_t* text, BOOL withFocus)
{
    return BOOL(SendMessage(EM_SETCUEBANNER, withFocus, LPARAM(text)));
}
