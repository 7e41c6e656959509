// The classes of list views and of their column header.
#pragma once

#include "MFC/ImageList.h"
#include "MFC/OwnerDrawnWnd.h"
#include "Windows/Controls/ListView.h"

// Gives list views and their column header typed methods in place of messages. CListCtrl sends
// LVM_ messages and CHeaderCtrl HDM_ messages; neither adds fields, so the controls hold the
// state. Short methods pass their arguments straight on, while the longer forms fill in a
// structure and end in the same messages. GetHeaderCtrl leads from a list to its header.
class CEdit;

class CHeaderCtrl : public COwnerDrawnWnd
{
    DECLARE_DYNCREATE(CHeaderCtrl)

public:
    int GetItemCount() const { return static_cast<int>(SendMessage(HDM_GETITEMCOUNT)); }
    BOOL GetItem(int index, HDITEM* item) const { return SendMessage(HDM_GETITEM, index, LPARAM(item)) != 0; }
    BOOL SetItem(int index, HDITEM* item) { return SendMessage(HDM_SETITEM, index, LPARAM(item)) != 0; }
    BOOL GetItemRect(int index, RECT* rect) const { return SendMessage(HDM_GETITEMRECT, index, LPARAM(rect)) != 0; }
};

class CListCtrl : public COwnerDrawnWnd
{
    DECLARE_DYNCREATE(CListCtrl)

public:
    BOOL Create(DWORD style, const RECT& rect, CWnd* parent, UINT id);

    // Columns
    int InsertColumn(int index, const LVCOLUMN* column) { return Send(LVM_INSERTCOLUMN, index, column); }
    // A width or subItem of -1 means not given and is left out of the request.
    int InsertColumn(int index, const CString& title, int format = LVCFMT_LEFT, int width = -1, int subItem = -1);
    BOOL DeleteColumn(int index) { return Send(LVM_DELETECOLUMN, index); }
    BOOL GetColumn(int index, LVCOLUMN* column) const { return Send(LVM_GETCOLUMN, index, column); }
    BOOL SetColumn(int index, const LVCOLUMN* column) { return Send(LVM_SETCOLUMN, index, column); }
    int GetColumnWidth(int index) const { return Send(LVM_GETCOLUMNWIDTH, index); }
    // LVSCW_AUTOSIZE and LVSCW_AUTOSIZE_USEHEADER are negative widths that let the control
    // measure.
    BOOL SetColumnWidth(int index, int width) { return SendMessage(LVM_SETCOLUMNWIDTH, index, width) != 0; }
    CHeaderCtrl* GetHeaderCtrl() const;

    // Items
    int GetItemCount() const { return Send(LVM_GETITEMCOUNT); }
    // The position comes from item->iItem, so the index in the message is 0. The result is the new
    // item's index, or -1.
    int InsertItem(const LVITEM* item) { return Send(LVM_INSERTITEM, 0, item); }
    int InsertItem(int index, const wchar_t* text, int image = I_IMAGENONE); // the text may be LPSTR_TEXTCALLBACK
    int InsertItem(int index, const CString& text, int image = I_IMAGENONE)
    {
        return InsertItem(index, text.c_str(), image);
    }
    BOOL DeleteItem(int index) { return Send(LVM_DELETEITEM, index); }
    BOOL DeleteAllItems() { return Send(LVM_DELETEALLITEMS); }
    // The caller sets mask, iItem and iSubItem first; text also needs a buffer and its size.
    BOOL GetItem(LVITEM* item) const { return Send(LVM_GETITEM, 0, item); }
    BOOL SetItem(const LVITEM* item) { return Send(LVM_SETITEM, 0, item); }
    // Only the arguments named by mask count; the others may be 0 or null, as in SetItemData.
    BOOL SetItem(int index, int subItem, UINT mask, const wchar_t* text, int image, UINT state, UINT stateMask,
                 LPARAM data);
    CString GetItemText(int index, int subItem) const;
    BOOL SetItemText(int index, int subItem, const wchar_t* text); // the same
    BOOL SetItemText(int index, int subItem, const CString& text) { return SetItemText(index, subItem, text.c_str()); }
    uintptr_t GetItemData(int index) const;
    BOOL SetItemData(int index, uintptr_t data);
    UINT GetItemState(int index, UINT mask) const { return SendMessage(LVM_GETITEMSTATE, index, mask); }
    // Changes just the bits in mask; index -1 means all items.
    BOOL SetItemState(int index, UINT state, UINT mask);
    // Compares with state image 2, the one SetCheck sets for a checked item.
    BOOL GetCheck(int index) const { return GetItemState(index, LVIS_STATEIMAGEMASK) == INDEXTOSTATEIMAGEMASK(2); }
    BOOL SetCheck(int index, BOOL checked = TRUE);

    // Selection
    int GetNextItem(int after, int flags) const { return SendMessage(LVM_GETNEXTITEM, after, flags); }
    UINT GetSelectedCount() const { return Send(LVM_GETSELECTEDCOUNT); }
    int SetSelectionMark(int index) { return SendMessage(LVM_SETSELECTIONMARK, 0, index); }

    int FindItem(const LVFINDINFO* find, int startAfter = -1) const { return Send(LVM_FINDITEM, startAfter, find); }
    // The function returns a negative number, 0 or a positive one for before, equal or after;
    // argument reaches it unchanged.
    BOOL SortItems(PFNLVCOMPARE compare, uintptr_t argument);   // by the items' data
    BOOL SortItemsEx(PFNLVCOMPARE compare, uintptr_t argument); // by their indices

    // Places
    int HitTest(LVHITTESTINFO* test) const { return Send(LVM_HITTEST, 0, test); }
    int HitTest(CPoint point, UINT* flags = nullptr) const;
    int SubItemHitTest(LVHITTESTINFO* test) const { return Send(LVM_SUBITEMHITTEST, 0, test); }
    BOOL GetItemRect(int index, RECT* rect, UINT part) const;
    BOOL GetSubItemRect(int index, int subItem, int part, CRect& rect) const;
    // With partlyOk an item that is partly in view causes no scrolling.
    BOOL EnsureVisible(int index, BOOL partlyOk) { return SendMessage(LVM_ENSUREVISIBLE, index, partlyOk) != 0; }
    BOOL Scroll(CSize size) { return SendMessage(LVM_SCROLL, size.cx, size.cy) != 0; }
    int GetTopIndex() const { return Send(LVM_GETTOPINDEX); }
    int GetCountPerPage() const { return Send(LVM_GETCOUNTPERPAGE); }
    int GetStringWidth(const CString& text) const { return Send(LVM_GETSTRINGWIDTH, 0, text.c_str()); }
    BOOL RedrawItems(int first, int last) { return SendMessage(LVM_REDRAWITEMS, first, last) != 0; }
    BOOL Update(int index) { return Send(LVM_UPDATE, index); }

    // Looks
    DWORD GetExtendedStyle() const { return Send(LVM_GETEXTENDEDLISTVIEWSTYLE); }
    // The 0 is a mask that stands for all styles, so bits missing from style are switched off. To
    // add one, combine it with GetExtendedStyle first.
    DWORD SetExtendedStyle(DWORD style) { return SendMessage(LVM_SETEXTENDEDLISTVIEWSTYLE, 0, style); }
    CImageList* GetImageList(int which) const;
    CImageList* SetImageList(CImageList* images, int which);

    CEdit* EditLabel(int index);
    CEdit* GetEditControl() const;
};
