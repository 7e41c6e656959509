// The class of tree controls.
#pragma once

#include "MFC/ImageList.h"
#include "MFC/Wnd.h"
#include "Windows/Controls/TreeView.h"

// Enough here, since the class appears only as a pointer.
class CEdit;

// The short methods each send one message or narrow a general one: walking the tree goes through
// GetNextItem, selecting through Select, and check marks through the item state. Nothing is
// cached, so every answer is the control's present one. A handle is valid until its item is
// deleted.
class CTreeCtrl : public CWnd
{
    DECLARE_DYNCREATE(CTreeCtrl)

public:
    BOOL Create(DWORD style, const RECT& rect, CWnd* parent, UINT id);

    // The other two overloads end here.
    HTREEITEM InsertItem(const TVINSERTSTRUCT* insert);
    HTREEITEM InsertItem(const CString& text, HTREEITEM parent = TVI_ROOT, HTREEITEM after = TVI_LAST);
    HTREEITEM InsertItem(const CString& text, int image, int selectedImage, HTREEITEM parent = TVI_ROOT,
                         HTREEITEM after = TVI_LAST);
    // Takes the item's whole branch with it.
    BOOL DeleteItem(HTREEITEM item) { return SendMessage(TVM_DELETEITEM, 0, LPARAM(item)) != 0; }
    // TVI_ROOT stands for the invisible parent of all top-level items, so its branch is the entire
    // tree.
    BOOL DeleteAllItems() { return DeleteItem(TVI_ROOT); }

    UINT GetCount() const { return static_cast<UINT>(SendMessage(TVM_GETCOUNT)); }
    // Null when there is no such item, which ends a loop over siblings or children.
    HTREEITEM GetNextItem(HTREEITEM item, UINT which) const; // TVGN_...
    // The first top-level item; the others follow through GetNextSiblingItem.
    HTREEITEM GetRootItem() const { return GetNextItem(nullptr, TVGN_ROOT); }
    HTREEITEM GetChildItem(HTREEITEM item) const { return GetNextItem(item, TVGN_CHILD); }
    HTREEITEM GetParentItem(HTREEITEM item) const { return GetNextItem(item, TVGN_PARENT); }
    HTREEITEM GetNextSiblingItem(HTREEITEM item) const { return GetNextItem(item, TVGN_NEXT); }
    HTREEITEM GetPrevSiblingItem(HTREEITEM item) const { return GetNextItem(item, TVGN_PREVIOUS); }
    HTREEITEM GetFirstVisibleItem() const { return GetNextItem(nullptr, TVGN_FIRSTVISIBLE); }
    // The given item must itself be visible. Visible here means that no parent is collapsed, so
    // the next one may lie below the window's edge.
    HTREEITEM GetNextVisibleItem(HTREEITEM item) const { return GetNextItem(item, TVGN_NEXTVISIBLE); }
    HTREEITEM GetPrevVisibleItem(HTREEITEM item) const { return GetNextItem(item, TVGN_PREVIOUSVISIBLE); }
    HTREEITEM GetSelectedItem() const { return GetNextItem(nullptr, TVGN_CARET); }
    HTREEITEM GetDropHilightItem() const { return GetNextItem(nullptr, TVGN_DROPHILITE); }
    // Looks for a real child, so an item that shows a button but has no children inserted yet
    // gives false.
    BOOL ItemHasChildren(HTREEITEM item) const { return GetChildItem(item) != nullptr; }

    // A null item clears the selection or the drop mark.
    BOOL Select(HTREEITEM item, UINT which) { return SendMessage(TVM_SELECTITEM, which, LPARAM(item)) != 0; }
    BOOL SelectItem(HTREEITEM item) { return Select(item, TVGN_CARET); }
    BOOL SelectDropTarget(HTREEITEM item) { return Select(item, TVGN_DROPHILITE); }
    BOOL Expand(HTREEITEM item, UINT how) { return SendMessage(TVM_EXPAND, how, LPARAM(item)) != 0; } // TVE_...
    BOOL EnsureVisible(HTREEITEM item) { return SendMessage(TVM_ENSUREVISIBLE, 0, LPARAM(item)) != 0; }

    // The mask and hItem must be set before the call, and for a text also the buffer and its size.
    BOOL GetItem(TVITEM* item) const { return SendMessage(TVM_GETITEM, 0, LPARAM(item)) != 0; }
    BOOL SetItem(const TVITEM* item) { return SendMessage(TVM_SETITEM, 0, LPARAM(item)) != 0; }
    CString GetItemText(HTREEITEM item) const;
    BOOL SetItemText(HTREEITEM item, const CString& text);
    BOOL GetItemImage(HTREEITEM item, int& image, int& selectedImage) const;
    BOOL SetItemImage(HTREEITEM item, int image, int selectedImage);
    uintptr_t GetItemData(HTREEITEM item) const;
    BOOL SetItemData(HTREEITEM item, uintptr_t data);
    // Bits outside the mask are not to be relied on, so ask for all that are needed.
    UINT GetItemState(HTREEITEM item, UINT mask) const { return SendMessage(TVM_GETITEMSTATE, WPARAM(item), mask); }
    BOOL SetItemState(HTREEITEM item, UINT state, UINT mask);
    // Bits 12 to 15 hold the number of the state image: 1 is an empty box, 2 a checked one, 0
    // none. 0x2000 >> 12 is 2, so the item is checked.
    BOOL GetCheck(HTREEITEM item) const { return GetItemState(item, TVIS_STATEIMAGEMASK) >> 12 == 2; }
    BOOL SetCheck(HTREEITEM item, BOOL checked = TRUE)
    {
        // State image 2 or 1, shifted by 12 bits. The mask keeps other states, such as bold or
        // expanded, as they are.
        return SetItemState(item, checked ? 0x2000 : 0x1000, TVIS_STATEIMAGEMASK);
    }

    // Sorts the direct children by their text; deeper levels keep their order.
    BOOL SortChildren(HTREEITEM item) { return SendMessage(TVM_SORTCHILDREN, 0, LPARAM(item)) != 0; }
    // The caller's function compares the lParam values of two items, so the item data must be set
    // before.
    BOOL SortChildrenCB(TVSORTCB* sort) { return SendMessage(TVM_SORTCHILDRENCB, 0, LPARAM(sort)) != 0; }

    // The caller fills in the point; the control adds the flags and the item.
    HTREEITEM HitTest(TVHITTESTINFO* test) const;
    HTREEITEM HitTest(CPoint point, UINT* flags = nullptr) const;
    BOOL GetItemRect(HTREEITEM item, RECT* rect, BOOL textOnly) const;
    UINT GetVisibleCount() const { return static_cast<UINT>(SendMessage(TVM_GETVISIBLECOUNT)); }

    CImageList* GetImageList(UINT which) const;
    CImageList* SetImageList(CImageList* images, int which);

    // The tree must have the focus before this is called.
    CEdit* EditLabel(HTREEITEM item);
    CEdit* GetEditControl() const;
    // TRUE drops what was typed, FALSE keeps it.
    BOOL EndEditLabelNow(BOOL cancel) { return SendMessage(TVM_ENDEDITLABELNOW, cancel) != 0; }
};
