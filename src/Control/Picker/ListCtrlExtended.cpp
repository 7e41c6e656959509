/*
 * Keeps a prompt as the last row, behind the real items, and turns a click or a space on it into a
 * call for a new item. Initialize adds that row; from then on drawing, mouse and keys tell it from
 * the others by its position alone. Derived classes must therefore insert new items before it and
 * leave it in place.
 */
#include "Control/Picker/ListCtrlExtended.h"

#include "JAx/Message.h"
#include "MFC/DC.h"
#include "Windows/Drawing/SystemColors.h"
#include "Windows/Input.h"

BEGIN_MESSAGE_MAP(QVxListCtrlExtended, ZOxListCtrl)
ON_WM_LBUTTONDOWN()
ON_WM_KEYDOWN()
END_MESSAGE_MAP()

QVxListCtrlExtended::QVxListCtrlExtended(uint32_t promptId) : m_prompt(JAxUtil::LoadJAxMessage(promptId)) {}

void QVxListCtrlExtended::Initialize()
{
    ZOxListCtrl::Initialize();
    InsertItem(GetItemCount(), L"");
}

CRect QVxListCtrlExtended::GetLastRect() const
{
    CRect rect;
    const int last = GetItemCount() - 1;
    // A page counts only rows that fit completely, so the bound also admits one cut off at the
    // bottom: with top row 5 and 10 per page, 5 to 14 are whole and 15 still passes.
    if (last <= GetTopIndex() + GetCountPerPage())
        GetItemRect(last, rect, LVIR_BOUNDS);
    return rect;
}

void QVxListCtrlExtended::OnLButtonDown(UINT keys, CPoint point)
{
    if (GetLastRect().PtInRect(point))
        OnMakeNewItem();
    else
        ZOxListCtrl::OnLButtonDown(keys, point);
}

void QVxListCtrlExtended::OnKeyDown(UINT key, UINT repeats, UINT flags)
{
    const int row = GetActiveRow();
    if (key == VK_SPACE && IsLast(row))
        OnMakeNewItem();
    else if (key == VK_DELETE && row >= 0 && !IsLast(row))
        OnRemoveItem(row);
    else
        ZOxListCtrl::OnKeyDown(key, repeats, flags);
}

// --- Drawing ---------------------------------------------------------------------------------------------------------

int QVxListCtrlExtended::DrawRow(CDC* dc, int row)
{
    if (!IsLast(row))
        return ZOxListCtrl::DrawRow(dc, row);
    if (const CRect rect = GetLastRect(); dc->RectVisible(rect))
        DrawPrompt(*dc, rect, m_prompt, IsLast(GetActiveRow()) && GetFocus() == this);
    return 1;
}

void QVxListCtrlExtended::DrawPrompt(CDC& dc, const CRect& rect, const CString& prompt, bool hasFocus)
{
    // FillSolidRect also changes the background colour, so the whole state is saved for the
    // caller.
    const int saved = dc.SaveDC();
    dc.FillSolidRect(rect, GetSysColor(COLOR_WINDOW));
    dc.SetTextColor(GetSysColor(COLOR_GRAYTEXT));
    CRect place = rect;
    dc.DrawText(std::wstring_view(prompt), place, DT_SINGLELINE | DT_CENTER | DT_VCENTER | DT_NOPREFIX);
    if (hasFocus)
        dc.DrawFocusRect(rect);
    dc.RestoreDC(saved);
}

void QVxListCtrlExtended::DrawCell(CDC* dc, const RECT& rect, int row, int column, int state)
{
    // The second cell of the active row stands out, except when it is drawn with a nonzero state
    // during editing.
    const bool isMarked = column == 1 && row == GetActiveRow() && !(state && IsEditing());
    const COLORREF before = dc->GetTextColor();
    if (isMarked)
        dc->SetTextColor(GetSysColor(COLOR_HIGHLIGHT));
    ZOxListCtrl::DrawCell(dc, rect, row, column, state);
    dc->SetTextColor(before);
}
