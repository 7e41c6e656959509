// The class of combo boxes.
#pragma once

#include "MFC/OwnerDrawnWnd.h"
#include "Windows/Controls/ListBox.h"

// A thin layer over the window: the inline methods send one CB_ message apiece, and the class has
// no fields, so items and selection live in the control. Indexes count from 0, and CB_ERR (-1)
// reports a failure.
class CComboBox : public COwnerDrawnWnd
{
    DECLARE_DYNCREATE(CComboBox)

public:
    BOOL Create(DWORD style, const RECT& rect, CWnd* parent, UINT id);

    int GetCount() const { return Send(CB_GETCOUNT); }
    // Answers the new item's index. In a sorted box that needn't be the last one, so use the
    // answer for SetItemData.
    int AddString(const CString& text) { return Send(CB_ADDSTRING, 0, text.c_str()); }
    // Index -1 appends. The text goes where it is told, even in a sorted box.
    int InsertString(int index, const CString& text) { return Send(CB_INSERTSTRING, index, text.c_str()); }
    int DeleteString(UINT index) { return Send(CB_DELETESTRING, index); }
    void ResetContent() { Send(CB_RESETCONTENT); }

    int GetLBTextLen(int index) const { return Send(CB_GETLBTEXTLEN, index); }
    int GetLBText(int index, wchar_t* buffer) const { return Send(CB_GETLBTEXT, index, buffer); }
    void GetLBText(int index, CString& text) const;
    // CB_ERR turns into the highest uintptr_t here, which can't be told from stored data of -1.
    uintptr_t GetItemData(int index) const { return SendMessage(CB_GETITEMDATA, index); }
    int SetItemData(int index, uintptr_t data) { return SendMessage(CB_SETITEMDATA, index, data); }
    void* GetItemDataPtr(int index) const { return reinterpret_cast<void*>(SendMessage(CB_GETITEMDATA, index)); }
    int SetItemDataPtr(int index, void* data) { return Send(CB_SETITEMDATA, index, data); }

    int GetCurSel() const { return Send(CB_GETCURSEL); }
    // Index -1 clears the selection, and the answer is then CB_ERR though nothing failed. The
    // parent gets no CBN_SELCHANGE for a change made this way.
    int SetCurSel(int index) { return Send(CB_SETCURSEL, index); }
    // Matches the beginning of an item, ignoring case. The search starts behind startAfter and
    // wraps around; -1 searches from the first item.
    int FindString(int startAfter, const CString& text) const { return Send(CB_FINDSTRING, startAfter, text.c_str()); }
    int FindStringExact(int startAfter, const CString& text) const
    {
        return Send(CB_FINDSTRINGEXACT, startAfter, text.c_str());
    }
    // Searches as FindString does and selects the match; without one the selection stays.
    int SelectString(int startAfter, const CString& text) { return Send(CB_SELECTSTRING, startAfter, text.c_str()); }

    DWORD GetEditSel() const { return Send(CB_GETEDITSEL); } // low word: start, high word: end
    // Both ends are cut to 16 bits: 0 and -1 become 0xFFFF0000, which selects the whole text.
    BOOL SetEditSel(int start, int end) { return SendMessage(CB_SETEDITSEL, 0, MAKELPARAM(start, end)); }
    BOOL LimitText(int length) { return Send(CB_LIMITTEXT, length); }
    BOOL SetCueBanner(const CString& text) { return Send(CB_SETCUEBANNER, 0, text.c_str()); }

    void ShowDropDown(BOOL show = TRUE) { Send(CB_SHOWDROPDOWN, show); }
    BOOL GetDroppedState() const { return Send(CB_GETDROPPEDSTATE); }
    void GetDroppedControlRect(RECT* rect) const { Send(CB_GETDROPPEDCONTROLRECT, 0, rect); }
    int GetDroppedWidth() const { return Send(CB_GETDROPPEDWIDTH); }
    int SetDroppedWidth(UINT width) { return Send(CB_SETDROPPEDWIDTH, width); }
    // Index -1 means the selection field instead of the list's items.
    int GetItemHeight(int index) const { return Send(CB_GETITEMHEIGHT, index); }
    int SetItemHeight(int index, UINT height) { return SendMessage(CB_SETITEMHEIGHT, index, height); }
    int GetTopIndex() const { return Send(CB_GETTOPINDEX); }
    BOOL SetMinVisibleItems(int count) { return Send(CB_SETMINVISIBLE, count); }
    BOOL GetComboBoxInfo(COMBOBOXINFO* info) const { return Send(CB_GETCOMBOBOXINFO, 0, info); }
};
