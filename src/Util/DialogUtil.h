// Static helpers for standard controls: items with data, searches in which case counts, check boxes, pictures.
#pragma once

#include "MFC/ComboBox.h"
#include "MFC/ListBox.h"
#include "MFC/ListCtrl.h"

#include <concepts>

class CButton;

// The focus moves from one control to another.
class QVxDialogFocusChangeData
{
public:
    QVxDialogFocusChangeData(UINT oldFocus, UINT newFocus) : m_oldFocus(oldFocus), m_newFocus(newFocus) {}

    UINT GetOldFocus() const { return m_oldFocus; }
    UINT GetNewFocus() const { return m_newFocus; }

private:
    UINT m_oldFocus;
    UINT m_newFocus;
};

// A Box is a combo box or a list box. Indices are −1 for none.
class QVxDialogUtil
{
public:
    // --- Items
    template <class Box> static bool AddStringWithData(Box& box, const CString& text, uintptr_t data)
    {
        return SetData(box, box.AddString(text), data);
    }
    template <class Box> static bool InsertStringWithData(Box& box, int index, const CString& text, uintptr_t data)
    {
        return SetData(box, box.InsertString(index, text), data);
    }
    static bool ChangeString(CComboBox& box, const CString& oldText, const CString& newText);
    template <class Box> static void DeleteFirstString(Box& box, const CString& text) // case doesn't count
    {
        if (const int index = box.FindStringExact(-1, text); index >= 0)
            box.DeleteString(index);
    }

    template <class Box> requires(!std::derived_from<Box, CListCtrl>)
    static int FindFirstData(const Box& box, uintptr_t data)
    {
        for (int i = 0; i < box.GetCount(); ++i)
            if (box.GetItemData(i) == data)
                return i;
        return -1;
    }
    static int FindFirstData(const CListCtrl& list, uintptr_t data);

    // --- The selected item
    template <class Box> static uintptr_t GetCurSelData(const Box& box) // the control's error value when there is none
    {
        return box.GetItemData(box.GetCurSel());
    }
    template <class Box> static CString GetCurSelString(const Box& box)
    {
        const int index = box.GetCurSel();
        return index < 0 ? CString() : GetItemText(box, index);
    }
    template <class Box> static bool SetCurSelData(Box& box, uintptr_t data) // false: no item has it
    {
        const int index = FindFirstData(box, data);
        return index >= 0 && box.SetCurSel(index) >= 0;
    }

    // --- Searches in which case counts. They begin behind the start index, go round, and come to the start last.
    template <class Box> static int FindStringExact_CaseSensitive(const Box& box, int start, const CString& text)
    {
        return Find(box, start, [&](const CString& item) { return item == text; });
    }
    template <class Box> static int FindString_CaseSensitive(const Box& box, int start, const CString& text)
    {
        return Find(box, start, [&](const CString& item) { return item.starts_with(text); });
    }
    template <class Box> static int SelectStringExact_CaseSensitive(Box& box, int start, const CString& text)
    {
        const int index = FindStringExact_CaseSensitive(box, start, text);
        return index < 0 ? -1 : box.SetCurSel(index);
    }
    template <class Box> static int SelectString_CaseSensitive(Box& box, int start, const CString& text)
    {
        const int index = FindString_CaseSensitive(box, start, text);
        return index < 0 ? -1 : box.SetCurSel(index);
    }

    // --- Other windows
    static bool GetChecked(const CButton& button); // false for a third state
    static void SetCheck(CButton& button, bool check);
    static void ShowWindow(CWnd& window, bool show);

    // --- Pictures of the resource libraries. They stay the system's.
    static HBITMAP GetBitmap(UINT id);
    static HICON GetIcon(UINT id); // null without an application
    static HICON GetShowPreviewIcon();

private:
    template <class Box> static bool SetData(Box& box, int index, uintptr_t data)
    {
        return index >= 0 && box.SetItemData(index, data) >= 0;
    }

    static CString GetItemText(const CComboBox& box, int index)
    {
        CString text;
        box.GetLBText(index, text);
        return text;
    }
    static CString GetItemText(const CListBox& box, int index)
    {
        CString text;
        box.GetText(index, text);
        return text;
    }

    template <class Box, class Matches> static int Find(const Box& box, int start, const Matches& matches)
    {
        const int count = box.GetCount();
        if (start == -1)
            start = count - 1;
        if (start < 0 || start >= count)
            return -1;
        for (int i = 1; i <= count; ++i)
            if (const int index = (start + i) % count; matches(GetItemText(box, index)))
                return index;
        return -1;
    }
};
