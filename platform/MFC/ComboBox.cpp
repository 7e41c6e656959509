/*
 * Creates the combo box's window and copies an item's text into a string that is first sized to
 * fit.
 */
#include "MFC/ComboBox.h"

#include "Windows/Controls/ControlClasses.h"

IMPLEMENT_DYNCREATE(CComboBox, CWnd)

BOOL CComboBox::Create(DWORD style, const RECT& rect, CWnd* parent, UINT id)
{
    return CWnd::Create(WC_COMBOBOX, {}, style, rect, parent, id);
}

void CComboBox::GetLBText(int index, CString& text) const
{
    const int length = GetLBTextLen(index);
    text.clear();
    // CB_ERR is -1, so a bad index leaves the text empty, just as an empty item does.
    if (length <= 0)
        return;
    text.resize(length);
    GetLBText(index, text.data());
}
