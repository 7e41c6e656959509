/*
 * Creates the tab control and packs texts and sizes into the forms that its messages take.
 */
#include "MFC/TabCtrl.h"

#include "Windows/Controls/ControlClasses.h"

IMPLEMENT_DYNCREATE(CTabCtrl, CWnd)

BOOL CTabCtrl::Create(DWORD style, const RECT& rect, CWnd* parent, UINT id)
{
    return CWnd::Create(WC_TABCONTROL, {}, style, rect, parent, id);
}

int CTabCtrl::InsertItem(int index, const CString& text, int image)
{
    TCITEM item;
    item.mask = TCIF_TEXT | TCIF_IMAGE;
    // The structure also serves for reading, hence the cast; inserting doesn't write to the text.
    item.pszText = const_cast<wchar_t*>(text.c_str());
    item.iImage = image;
    return InsertItem(index, &item);
}

CSize CTabCtrl::SetItemSize(CSize size)
{
    // Width in the low word, height in the high one: 80 by 24 is 0x00180050. The old size comes
    // back packed the same way.
    const LRESULT old = SendMessage(TCM_SETITEMSIZE, 0, MAKELPARAM(size.cx, size.cy));
    return {LOWORD(old), HIWORD(old)};
}
