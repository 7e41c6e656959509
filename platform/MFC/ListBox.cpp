/*
 * Creates the list box window and implements the calls that need two messages or an unpacked
 * result.
 */
#include "MFC/ListBox.h"

#include "Windows/Controls/ControlClasses.h"

IMPLEMENT_DYNCREATE(CListBox, CWnd)

BOOL CListBox::Create(DWORD style, const RECT& rect, CWnd* parent, UINT id)
{
    return CWnd::Create(WC_LISTBOX, {}, style, rect, parent, id);
}

void CListBox::GetText(int index, CString& text) const
{
    const int length = GetTextLen(index);
    text.clear();
    // An invalid index gives LB_ERR, which is -1, and leaves the text empty.
    if (length <= 0)
        return;
    // The control writes length characters and a closing null; the null lands on the string's own
    // terminator, so length needs no extra 1.
    text.resize(length);
    GetText(index, text.data());
}

UINT CListBox::ItemFromPoint(POINT point, BOOL& isOutside) const
{
    const LRESULT found = SendMessage(LB_ITEMFROMPOINT, 0, MAKELPARAM(point.x, point.y));
    isOutside = HIWORD(found);
    return LOWORD(found);
}
