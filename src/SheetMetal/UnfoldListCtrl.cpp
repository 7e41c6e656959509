/*
 * Sets up a flat list and puts it where the dialog template has a placeholder item, whose id,
 * position and size it takes over.
 */
#include "SheetMetal/UnfoldListCtrl.h"

#include "Control/Common/ApplicationFont.h"
#include "MFC/Wnd.h"

QVxUnfoldListCtrl::QVxUnfoldListCtrl()
{
    SetLevelWidth(0);
    SetIndicatorWidth(0);
    SetHeaderFont(GetApplicationFontNameAndSize());
}

bool QVxUnfoldListCtrl::CreateInPlaceOf(CWnd& page, UINT id)
{
    CWnd* const item = page.GetDlgItem(int(id));
    CRect place;
    item->GetWindowRect(&place);
    page.ScreenToClient(&place);
    if (!Create(page, id, WS_CHILD | WS_TABSTOP | WS_BORDER))
        return false;
    ::SetWindowPos(Handle(), item->m_hWnd, place.left, place.top, place.Width(), place.Height(), SWP_NOACTIVATE);
    // Goes last: the item's window is what the list is inserted behind, so that the list inherits
    // its place in the tab order.
    item->DestroyWindow();
    return true;
}
