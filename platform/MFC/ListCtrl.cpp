/*
 * Carries out the list view calls that need a structure filled in, a result converted or a handle
 * turned into an object. Items and columns travel in LVITEM and LVCOLUMN, whose mask tells the
 * control which fields count. Window and image list handles that come back go through FromHandle,
 * so callers get an object that they must not delete.
 */
#include "MFC/ListCtrl.h"

#include "MFC/Edit.h"
#include "Windows/Controls/ControlClasses.h"

// The run-time chain names CWnd as the base, though the C++ base is COwnerDrawnWnd.
IMPLEMENT_DYNCREATE(CHeaderCtrl, CWnd)
IMPLEMENT_DYNCREATE(CListCtrl, CWnd)

BOOL CListCtrl::Create(DWORD style, const RECT& rect, CWnd* parent, UINT id)
{
    return CWnd::Create(WC_LISTVIEW, {}, style, rect, parent, id);
}

// --- Columns -------------------------------------------------------------------------------------------------------

int CListCtrl::InsertColumn(int index, const CString& title, int format, int width, int subItem)
{
    LVCOLUMN column;
    column.mask = LVCF_TEXT | LVCF_FMT;
    column.pszText = const_cast<wchar_t*>(title.c_str());
    column.fmt = format;
    // The control ignores a field without its mask bit, so bit and value are set together.
    if (width >= 0) {
        column.mask |= LVCF_WIDTH;
        column.cx = width;
    }
    if (subItem >= 0) {
        column.mask |= LVCF_SUBITEM;
        column.iSubItem = subItem;
    }
    return InsertColumn(index, &column);
}

CHeaderCtrl* CListCtrl::GetHeaderCtrl() const
{
    // The cast gives null when the object for the handle isn't a CHeaderCtrl.
    return dynamic_cast<CHeaderCtrl*>(FromHandle(HWND(SendMessage(LVM_GETHEADER))));
}

// --- Items ---------------------------------------------------------------------------------------------------------

int CListCtrl::InsertItem(int index, const wchar_t* text, int image)
{
    LVITEM item;
    item.mask = LVIF_TEXT | LVIF_IMAGE;
    item.iItem = index;
    item.pszText = const_cast<wchar_t*>(text);
    item.iImage = image;
    return InsertItem(&item);
}

BOOL CListCtrl::SetItem(int index, int subItem, UINT mask, const wchar_t* text, int image, UINT state, UINT stateMask,
                        LPARAM data)
{
    // The values follow the order of LVITEM's fields. The two zeros are the text capacity, which
    // matters only for reading, and the indent.
    const LVITEM item{mask, index, subItem, state, stateMask, const_cast<wchar_t*>(text), 0, image, data, 0};
    return SetItem(&item);
}

CString CListCtrl::GetItemText(int index, int subItem) const
{
    // The control doesn't tell a text's length, so the buffer grows until there is room to spare.
    for (std::wstring text(128, L'\0');; text.resize(2 * text.size())) {
        LVITEM item;
        item.iSubItem = subItem;
        item.pszText = text.data();
        item.cchTextMax = static_cast<int>(text.size());
        const auto length = static_cast<size_t>(SendMessage(LVM_GETITEMTEXT, index, LPARAM(&item)));
        // A result that fills the buffer may be cut off. With 128 places at most 127 characters
        // fit before the null: a length of 126 is returned, while 127 tries again with 256.
        if (length < text.size() - 1)
            return text.substr(0, length);
    }
}

BOOL CListCtrl::SetItemText(int index, int subItem, const wchar_t* text)
{
    LVITEM item;
    item.iSubItem = subItem;
    item.pszText = const_cast<wchar_t*>(text);
    return Send(LVM_SETITEMTEXT, index, &item);
}

uintptr_t CListCtrl::GetItemData(int index) const
{
    LVITEM item;
    item.mask = LVIF_PARAM;
    item.iItem = index;
    GetItem(&item);
    return item.lParam;
}

BOOL CListCtrl::SetItemData(int index, uintptr_t data)
{
    return SetItem(index, 0, LVIF_PARAM, nullptr, 0, 0, 0, static_cast<LPARAM>(data));
}

BOOL CListCtrl::SetItemState(int index, UINT state, UINT mask)
{
    LVITEM item;
    item.state = state;
    item.stateMask = mask;
    return Send(LVM_SETITEMSTATE, index, &item);
}

BOOL CListCtrl::SetCheck(int index, BOOL checked)
{
    // State image 1 is the empty box and 2 the checked one. The macro shifts the number left by 12
    // bits, so checked gives 0x2000 and unchecked 0x1000.
    return SetItemState(index, INDEXTOSTATEIMAGEMASK(checked ? 2 : 1), LVIS_STATEIMAGEMASK);
}

BOOL CListCtrl::SortItems(PFNLVCOMPARE compare, uintptr_t argument)
{
    return SendMessage(LVM_SORTITEMS, argument, LPARAM(compare)) != 0;
}

BOOL CListCtrl::SortItemsEx(PFNLVCOMPARE compare, uintptr_t argument)
{
    return SendMessage(LVM_SORTITEMSEX, argument, LPARAM(compare)) != 0;
}

// --- Places and looks ----------------------------------------------------------------------------------------------

int CListCtrl::HitTest(CPoint point, UINT* flags) const
{
    LVHITTESTINFO test;
    test.pt = point;
    const int index = HitTest(&test);
    if (flags)
        *flags = test.flags;
    return index;
}

BOOL CListCtrl::GetItemRect(int index, RECT* rect, UINT part) const
{
    // The rectangle is input first: its left tells the control which part is wanted, and the
    // answer overwrites it.
    rect->left = static_cast<LONG>(part);
    return Send(LVM_GETITEMRECT, index, rect);
}

BOOL CListCtrl::GetSubItemRect(int index, int subItem, int part, CRect& rect) const
{
    // Here the input takes two fields, left for the part and top for the subitem, so both must be
    // set before sending.
    rect.left = part;
    rect.top = subItem;
    return SendMessage(LVM_GETSUBITEMRECT, index, LPARAM(static_cast<RECT*>(&rect))) != 0;
}

CImageList* CListCtrl::GetImageList(int which) const
{
    return CImageList::FromHandle(HIMAGELIST(SendMessage(LVM_GETIMAGELIST, which)));
}

CImageList* CListCtrl::SetImageList(CImageList* images, int which)
{
    // Null images take the list away from the control. The result is the list used before, or null
    // if there was none.
    return CImageList::FromHandle(
        HIMAGELIST(SendMessage(LVM_SETIMAGELIST, which, LPARAM(images ? images->GetSafeHandle() : nullptr))));
}

CEdit* CListCtrl::EditLabel(int index)
{
    return dynamic_cast<CEdit*>(FromHandle(HWND(SendMessage(LVM_EDITLABEL, index))));
}

CEdit* CListCtrl::GetEditControl() const
{
    return dynamic_cast<CEdit*>(FromHandle(HWND(SendMessage(LVM_GETEDITCONTROL))));
}
