// The class of list boxes.
#pragma once

#include "MFC/OwnerDrawnWnd.h"
#include "Windows/Controls/ListBox.h"

// Turns method calls into list box messages; the control holds the items and the selection, and
// the class adds no fields of its own. Indices count from 0, and a failed request comes back as
// the control's negative error value, LB_ERR being -1.
class CListBox : public COwnerDrawnWnd
{
    DECLARE_DYNCREATE(CListBox)

public:
    BOOL Create(DWORD style, const RECT& rect, CWnd* parent, UINT id);

    int GetCount() const { return Send(LB_GETCOUNT); }
    // In a sorted list box the text goes to its sorted place, so rely on the returned index, not
    // on the old count.
    int AddString(const CString& text) { return Send(LB_ADDSTRING, 0, text.c_str()); }
    // Puts the text at the index even in a sorted list box; -1 appends it.
    int InsertString(int index, const CString& text) { return Send(LB_INSERTSTRING, index, text.c_str()); }
    int DeleteString(UINT index) { return Send(LB_DELETESTRING, index); }
    void ResetContent() { Send(LB_RESETCONTENT); }

    int GetTextLen(int index) const { return Send(LB_GETTEXTLEN, index); }
    int GetText(int index, wchar_t* buffer) const { return Send(LB_GETTEXT, index, buffer); }
    void GetText(int index, CString& text) const;
    // Returned at full pointer width. LB_ERR can't be told from stored data of -1.
    uintptr_t GetItemData(int index) const { return SendMessage(LB_GETITEMDATA, index); }
    int SetItemData(int index, uintptr_t data) { return SendMessage(LB_SETITEMDATA, index, data); }

    int GetCurSel() const { return Send(LB_GETCURSEL); }
    int SetCurSel(int index) { return Send(LB_SETCURSEL, index); }
    int GetSel(int index) const { return Send(LB_GETSEL, index); }
    // This message takes the flag first and the index second. Index -1 applies the flag to all
    // items.
    int SetSel(int index, BOOL select = TRUE) { return SendMessage(LB_SETSEL, select, index); }
    int GetSelCount() const { return Send(LB_GETSELCOUNT); }
    int GetSelItems(int count, int* indices) const { return Send(LB_GETSELITEMS, count, indices); }
    int GetCaretIndex() const { return Send(LB_GETCARETINDEX); }

    // Matches the beginning of an item, without regard to case. The search wraps round, and -1
    // starts it at the first item.
    int FindString(int startAfter, const CString& text) const { return Send(LB_FINDSTRING, startAfter, text.c_str()); }
    int FindStringExact(int startAfter, const CString& text) const
    {
        return Send(LB_FINDSTRINGEXACT, startAfter, text.c_str());
    }
    int SelectString(int startAfter, const CString& text) { return Send(LB_SELECTSTRING, startAfter, text.c_str()); }

    int GetItemHeight(int index) const { return Send(LB_GETITEMHEIGHT, index); }
    int SetItemHeight(int index, UINT height) { return SendMessage(LB_SETITEMHEIGHT, index, height); }
    int GetItemRect(int index, RECT* rect) const { return Send(LB_GETITEMRECT, index, rect); }
    UINT ItemFromPoint(POINT point, BOOL& isOutside) const;
};
