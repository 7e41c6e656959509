/*
 * Turns calls on tree items into tree-view messages. Most item methods fill a TVITEM whose mask
 * names the fields that count, and pass it to GetItem or SetItem; the tree itself keeps all the
 * data, and an HTREEITEM is the only key to it. Image lists and the label's edit control come back
 * as objects through FromHandle.
 */
#include "MFC/TreeCtrl.h"

#include "MFC/Edit.h"
#include "Windows/Controls/ControlClasses.h"

#include <cstring>

IMPLEMENT_DYNCREATE(CTreeCtrl, CWnd)

BOOL CTreeCtrl::Create(DWORD style, const RECT& rect, CWnd* parent, UINT id)
{
    return CWnd::Create(WC_TREEVIEW, {}, style, rect, parent, id);
}

// --- Items ---------------------------------------------------------------------------------------------------------

HTREEITEM CTreeCtrl::InsertItem(const TVINSERTSTRUCT* insert)
{
    return HTREEITEM(SendMessage(TVM_INSERTITEM, 0, LPARAM(insert)));
}

HTREEITEM CTreeCtrl::InsertItem(const CString& text, HTREEITEM parent, HTREEITEM after)
{
    // Picture 0 is used for both states, not "no picture".
    return InsertItem(text, 0, 0, parent, after);
}

HTREEITEM CTreeCtrl::InsertItem(const CString& text, int image, int selectedImage, HTREEITEM parent, HTREEITEM after)
{
    TVINSERTSTRUCT insert;
    insert.hParent = parent;
    insert.hInsertAfter = after;
    // The control reads only the fields named here, so a new field below needs its flag too.
    insert.item.mask = TVIF_TEXT | TVIF_IMAGE | TVIF_SELECTEDIMAGE;
    insert.item.pszText = const_cast<wchar_t*>(text.c_str());
    insert.item.iImage = image;
    insert.item.iSelectedImage = selectedImage;
    return InsertItem(&insert);
}

HTREEITEM CTreeCtrl::GetNextItem(HTREEITEM item, UINT which) const
{
    return HTREEITEM(SendMessage(TVM_GETNEXTITEM, which, LPARAM(item)));
}

CString CTreeCtrl::GetItemText(HTREEITEM item) const
{
    // The control doesn't tell a text's length, so the buffer grows until there is room to spare.
    for (std::wstring text(128, L'\0');; text.resize(2 * text.size())) {
        TVITEM info;
        info.mask = TVIF_TEXT;
        info.hItem = item;
        info.pszText = text.data();
        info.cchTextMax = static_cast<int>(text.size());
        GetItem(&info);
        // A text that fills the buffer may have been cut, so it is asked for again. With 128
        // characters of room, a length of 126 is accepted, while 127 leads to a second try with
        // 256. An item that can't be read leaves the zeros and gives an empty text.
        if (const size_t length = std::char_traits<wchar_t>::length(info.pszText); length < text.size() - 1)
            return text.substr(0, length);
    }
}

BOOL CTreeCtrl::SetItemText(HTREEITEM item, const CString& text)
{
    TVITEM info;
    info.mask = TVIF_TEXT;
    info.hItem = item;
    info.pszText = const_cast<wchar_t*>(text.c_str());
    return SetItem(&info);
}

BOOL CTreeCtrl::GetItemImage(HTREEITEM item, int& image, int& selectedImage) const
{
    TVITEM info;
    info.mask = TVIF_IMAGE | TVIF_SELECTEDIMAGE;
    info.hItem = item;
    const BOOL isRead = GetItem(&info);
    // Both are written whatever GetItem returned, so callers look at the result before they use
    // them.
    image = info.iImage;
    selectedImage = info.iSelectedImage;
    return isRead;
}

BOOL CTreeCtrl::SetItemImage(HTREEITEM item, int image, int selectedImage)
{
    TVITEM info;
    info.mask = TVIF_IMAGE | TVIF_SELECTEDIMAGE;
    info.hItem = item;
    info.iImage = image;
    info.iSelectedImage = selectedImage;
    return SetItem(&info);
}

uintptr_t CTreeCtrl::GetItemData(HTREEITEM item) const
{
    TVITEM info;
    info.mask = TVIF_PARAM;
    info.hItem = item;
    GetItem(&info);
    return info.lParam;
}

BOOL CTreeCtrl::SetItemData(HTREEITEM item, uintptr_t data)
{
    TVITEM info;
    info.mask = TVIF_PARAM;
    info.hItem = item;
    // lParam is signed and as wide as a pointer, so a pointer kept as item data survives the way
    // there and back.
    info.lParam = static_cast<LPARAM>(data);
    return SetItem(&info);
}

BOOL CTreeCtrl::SetItemState(HTREEITEM item, UINT state, UINT mask)
{
    TVITEM info;
    info.mask = TVIF_STATE;
    info.hItem = item;
    info.state = state;
    // Only bits in the mask change: state 0 with mask TVIS_BOLD takes the bold away and leaves the
    // rest.
    info.stateMask = mask;
    return SetItem(&info);
}

// --- Places and looks ----------------------------------------------------------------------------------------------

HTREEITEM CTreeCtrl::HitTest(TVHITTESTINFO* test) const
{
    return HTREEITEM(SendMessage(TVM_HITTEST, 0, LPARAM(test)));
}

HTREEITEM CTreeCtrl::HitTest(CPoint point, UINT* flags) const
{
    TVHITTESTINFO test;
    // The point is in the tree's client coordinates.
    test.pt = point;
    const HTREEITEM item = HitTest(&test);
    // The flags tell which part was hit, such as the button or the label; they are also filled
    // when there is no item there.
    if (flags)
        *flags = test.flags;
    return item;
}

BOOL CTreeCtrl::GetItemRect(HTREEITEM item, RECT* rect, BOOL textOnly) const
{
    // Copied as bytes, because a RECT may be less strictly aligned than a handle. A handle of 8
    // bytes covers left and top.
    std::memcpy(static_cast<void*>(rect), &item, sizeof item); // the message finds the item in the place of the answer
    // FALSE for an item that isn't visible, for instance under a collapsed parent; the rectangle
    // is then not to be used.
    return SendMessage(TVM_GETITEMRECT, textOnly, LPARAM(rect)) != 0;
}

CImageList* CTreeCtrl::GetImageList(UINT which) const
{
    return CImageList::FromHandle(HIMAGELIST(SendMessage(TVM_GETIMAGELIST, which)));
}

CImageList* CTreeCtrl::SetImageList(CImageList* images, int which)
{
    // Null takes the list away from the tree. The former list is returned, and the tree doesn't
    // destroy it.
    return CImageList::FromHandle(
        HIMAGELIST(SendMessage(TVM_SETIMAGELIST, which, LPARAM(images ? images->GetSafeHandle() : nullptr))));
}

CEdit* CTreeCtrl::EditLabel(HTREEITEM item)
{
    // Null if the object for the window isn't a CEdit. The cast needs the full class, hence the
    // include of Edit.h.
    return dynamic_cast<CEdit*>(FromHandle(HWND(SendMessage(TVM_EDITLABEL, 0, LPARAM(item)))));
}

CEdit* CTreeCtrl::GetEditControl() const
{
    return dynamic_cast<CEdit*>(FromHandle(HWND(SendMessage(TVM_GETEDITCONTROL))));
}
