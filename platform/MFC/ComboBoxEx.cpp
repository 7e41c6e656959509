/*
 * Creates a combo box of the extended class and exchanges its image list.
 */
#include "MFC/ComboBoxEx.h"

#include "Windows/Controls/ControlClasses.h"

IMPLEMENT_DYNCREATE(CComboBoxEx, CComboBox)

BOOL CComboBoxEx::Create(DWORD style, const RECT& rect, CWnd* parent, UINT id)
{
    return CWnd::Create(WC_COMBOBOXEX, {}, style, rect, parent, id);
}

CImageList* CComboBoxEx::SetImageList(CImageList* images)
{
    // Answers the list that was set before, or null. Null for `images` leaves the items without
    // pictures.
    return CImageList::FromHandle(
        HIMAGELIST(SendMessage(CBEM_SETIMAGELIST, 0, LPARAM(images ? images->GetSafeHandle() : nullptr))));
}
