/*
 * Puts a check box before each item of a list box. The list box holds the texts and m_marks the
 * ticks, by the same index; WindowProc keeps the two in step. Clicks on a box and the space key
 * end in Toggle, which tells the parent. OnChildNotify draws the box and leaves the rest of the
 * item to DrawItem.
 */
#include "MFC/CheckListBox.h"

#include "MFC/DC.h"
#include "Windows/Drawing/SystemColors.h"
#include "Windows/Input.h"

IMPLEMENT_DYNCREATE(CCheckListBox, CListBox)

BEGIN_MESSAGE_MAP(CCheckListBox, CListBox)
ON_WM_LBUTTONDOWN()
ON_WM_LBUTTONDBLCLK()
ON_WM_KEYDOWN()
END_MESSAGE_MAP()

static constexpr int kCheckWidth = 17;

BOOL CCheckListBox::PreCreateWindow(CREATESTRUCT& creation)
{
    // With owner drawing alone the list would keep no texts, and DrawItem asks for them.
    creation.style |= LBS_OWNERDRAWFIXED | LBS_HASSTRINGS;
    return CListBox::PreCreateWindow(creation);
}

// A control from a dialog template doesn't come through PreCreateWindow, so it gets the styles
// here, and marks for the items it already has. GetCount can be −1 on failure, hence the lower
// limit.
void CCheckListBox::PreSubclassWindow()
{
    CListBox::PreSubclassWindow();
    ModifyStyle(0, LBS_OWNERDRAWFIXED | LBS_HASSTRINGS);
    m_marks.resize(std::max(0, GetCount()));
}

void CCheckListBox::SetCheck(int index, int check)
{
    // An index without an item throws. Unlike Toggle, this doesn't notify the parent.
    m_marks.at(index).check = check;
    Invalidate();
}

void CCheckListBox::Enable(int index, BOOL enable)
{
    m_marks.at(index).isEnabled = enable;
    Invalidate();
}

// The marks follow the items.
LRESULT CCheckListBox::WindowProc(UINT message, WPARAM wParam, LPARAM lParam)
{
    // The list box goes first, as its result is the place of the new item, which sorting may
    // decide. When "b" lands between "a" and "c", the result is 1 and the mark of "c" moves to 2.
    // Failures are negative and leave the marks alone.
    const LRESULT result = CListBox::WindowProc(message, wParam, lParam);
    if ((message == LB_ADDSTRING || message == LB_INSERTSTRING) && result >= 0)
        m_marks.insert(m_marks.begin() + result, Mark());
    else if (message == LB_DELETESTRING && result >= 0)
        m_marks.erase(m_marks.begin() + wParam);
    else if (message == LB_RESETCONTENT)
        m_marks.clear();
    return result;
}

// --- Ticking -------------------------------------------------------------------------------------------------------

// A selected item takes the other selected ones along.
void CCheckListBox::Toggle(int index)
{
    if (!m_marks.at(index).isEnabled)
        return;
    // Both 1 and 2 become 0, and 0 becomes 1. The other selected items take this value rather than
    // each turning over: ticks 1, 0, 1 with the first one clicked become 0, 0, 0.
    const int check = !m_marks[index].check;
    const bool isForAll = GetSel(index) > 0;
    for (int i = 0; i < GetCount(); ++i)
        if (i == index || (isForAll && GetSel(i) > 0 && m_marks[i].isEnabled))
            m_marks[i].check = check;
    Invalidate();
    // Sent once, after all marks have changed, so the parent reads the final state.
    GetParent()->SendMessage(WM_COMMAND, MAKEWPARAM(GetDlgCtrlID(), CLBN_CHKCHANGE), LPARAM(m_hWnd));
}

void CCheckListBox::OnLButtonDown(UINT keys, CPoint point)
{
    BOOL isOutside = FALSE;
    const int index = static_cast<int>(ItemFromPoint(point, isOutside));
    // Right of the check column a click only selects, as in a plain list.
    if (isOutside || index < 0 || index >= GetCount() || point.x >= kCheckWidth) {
        CListBox::OnLButtonDown(keys, point);
        return;
    }
    SetFocus();
    // A selected item skips the list's own handling, which could drop the rest of the selection
    // before Toggle uses it.
    if (GetSel(index) <= 0)
        CListBox::OnLButtonDown(keys, point);
    Toggle(index);
}

void CCheckListBox::OnKeyDown(UINT key, UINT repeats, UINT flags)
{
    // Space doesn't reach the list box here, so it can't change the selection.
    if (key == VK_SPACE && GetCaretIndex() >= 0 && GetCaretIndex() < GetCount())
        Toggle(GetCaretIndex());
    else
        CListBox::OnKeyDown(key, repeats, flags);
}

// --- Drawing -------------------------------------------------------------------------------------------------------

BOOL CCheckListBox::OnChildNotify(UINT message, WPARAM wParam, LPARAM lParam, LRESULT* result)
{
    if (message != WM_DRAWITEM)
        return CListBox::OnChildNotify(message, wParam, lParam, result);
    // A copy, as the rectangle and state are changed below for DrawItem.
    DRAWITEMSTRUCT item = *reinterpret_cast<const DRAWITEMSTRUCT*>(lParam);
    // For an empty list the id is UINT(−1), which is past the end, so no box is drawn.
    if (item.itemID < m_marks.size()) {
        const Mark& mark = m_marks[item.itemID];
        CRect box(item.rcItem);
        box.right = box.left + kCheckWidth;
        CDC* const dc = CDC::FromHandle(item.hDC);
        dc->FillSolidRect(box, GetSysColor(COLOR_WINDOW));
        const UINT kind = mark.check == 2 ? UINT(DFCS_BUTTON3STATE) : UINT(DFCS_BUTTONCHECK);
        const bool isEnabled = mark.isEnabled && IsWindowEnabled();
        dc->DrawFrameControl(box, DFC_BUTTON,
                             kind | (mark.check ? UINT(DFCS_CHECKED) : 0u) | (isEnabled ? 0u : UINT(DFCS_INACTIVE)));
        // An item from 0 to 100 leaves DrawItem the part from 17 on, so the highlight doesn't
        // cover the box.
        item.rcItem.left = box.right;
        if (!isEnabled)
            item.itemState |= ODS_DISABLED;
    }
    DrawItem(&item);
    return TRUE;
}

void CCheckListBox::DrawItem(DRAWITEMSTRUCT* draw)
{
    CDC* const dc = CDC::FromHandle(draw->hDC);
    const bool isSelected = draw->itemState & ODS_SELECTED, isDisabled = draw->itemState & ODS_DISABLED;
    CRect rect(draw->rcItem);
    dc->FillSolidRect(rect, GetSysColor(isSelected ? COLOR_HIGHLIGHT : COLOR_WINDOW));
    if (draw->itemID >= m_marks.size())
        return;
    // Disabled goes before selected, so such an item stays grey on the highlight.
    dc->SetTextColor(GetSysColor(isDisabled ? COLOR_GRAYTEXT : isSelected ? COLOR_HIGHLIGHTTEXT : COLOR_WINDOWTEXT));
    dc->SetBkMode(TRANSPARENT);
    CString text;
    GetText(static_cast<int>(draw->itemID), text);
    rect.left += 2;
    // Without DT_NOPREFIX an ampersand in the text would underline the next letter.
    dc->DrawText(text, rect, DT_SINGLELINE | DT_VCENTER | DT_NOPREFIX);
    if (draw->itemState & ODS_FOCUS)
        dc->DrawFocusRect(draw->rcItem);
}
