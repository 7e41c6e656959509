/*
 * Keeps a vector of check marks beside the items of an owner-drawn combo box and shows the checked
 * texts, joined, in its field. WindowProc watches the messages that add and remove items, so that
 * the marks stay in step with them. A click reaches the marks from the open list through
 * List::WindowProc and ToggleInList, or from the field of the closed box through OnLButtonDown;
 * both report it to the parent as WM_COMMAND with code 0. Windows writes the chosen item's text
 * into the field by itself, so OnCloseUp and OnCtlColor put the joined text back.
 */
#include "Control/Common/CheckComboBox.h"

#include "MFC/DC.h"
#include "Windows/Drawing/SystemColors.h"
#include "Windows/Input.h"

IMPLEMENT_DYNAMIC(QVxCheckComboBox, ZOxComboBox)

BEGIN_MESSAGE_MAP(QVxCheckComboBox, ZOxComboBox)
ON_WM_CTLCOLOR()
ON_WM_LBUTTONDOWN()
ON_WM_LBUTTONDBLCLK()
ON_CONTROL_REFLECT(CBN_CLOSEUP, OnCloseUp)
ON_CONTROL_REFLECT(CBN_EDITUPDATE, OnEditChange)
ON_CONTROL_REFLECT(CBN_EDITCHANGE, OnEditChange)
END_MESSAGE_MAP()

CString QVxCheckComboBox::s_separator = L"|";

BOOL QVxCheckComboBox::Create(DWORD style, const RECT& rect, CWnd* parent, UINT id)
{
    // Clearing bit 0 turns CBS_DROPDOWNLIST (3) into CBS_DROPDOWN (2), whose field is an edit that
    // can hold a joined text. CBS_HASSTRINGS lets GetLBText return texts although the box is
    // owner-drawn.
    constexpr DWORD kOtherKinds = 0xD;
    return ZOxComboBox::Create((style & ~kOtherKinds) | CBS_DROPDOWN | CBS_OWNERDRAWVARIABLE | CBS_HASSTRINGS, rect,
                               parent, id);
}

// The check marks follow the items.
LRESULT QVxCheckComboBox::WindowProc(UINT message, WPARAM wParam, LPARAM lParam)
{
    // The marks go first, so that a drawing request during the reset finds none and DrawItem
    // leaves at once.
    if (message == CB_RESETCONTENT)
        m_checks.clear();
    const LRESULT result = ZOxComboBox::WindowProc(message, wParam, lParam);
    // The result is the place the item really got, which a sorted box or an insertion at −1
    // decides itself; errors are negative and leave the marks alone. A deletion returns the
    // remaining count instead, so its index comes from wParam.
    if ((message == CB_ADDSTRING || message == CB_INSERTSTRING) && result >= 0)
        m_checks.insert(m_checks.begin() + result, false);
    else if (message == CB_DELETESTRING && result >= 0)
        m_checks.erase(m_checks.begin() + wParam);
    return result;
}

bool QVxCheckComboBox::SetCheck(int index, bool check)
{
    const bool before = std::exchange(m_checks.at(index), check);
    // The list has a handle here once OnCtlColor has subclassed it. Neither the parent nor the
    // other marks learn of the change from this method.
    if (before != check) {
        Invalidate(FALSE);
        if (m_list.m_hWnd)
            m_list.Invalidate(FALSE);
    }
    return before;
}

CString QVxCheckComboBox::GetCheckedText() const
{
    CString all, text;
    if (GetCheck(0)) {
        GetLBText(0, all);
        return all;
    }
    // With the items All, A, B, C and marks on A and C this gives "A|C"; without marks the text
    // stays empty.
    for (int i = 1; i < GetCount(); ++i)
        if (GetCheck(i)) {
            GetLBText(i, text);
            all += all.IsEmpty() ? text : s_separator + text;
        }
    return all;
}

// --- The field -----------------------------------------------------------------------------------------------------

// Leaves the list as it is, which a typed text would not.
void QVxCheckComboBox::FillField(const CString& text)
{
    const int current = GetCurSel();
    m_isFilling = true;
    SetWindowText(text);
    m_isFilling = false;
    // LB_SETCURSEL goes straight to the list, because CB_SETCURSEL would also overwrite the field
    // just filled.
    COMBOBOXINFO info;
    if (GetComboBoxInfo(&info) && info.hwndList)
        ::SendMessage(info.hwndList, LB_SETCURSEL, current, 0);
}

BOOL QVxCheckComboBox::OnCloseUp()
{
    // GetCheckedText reads mark 0 and would throw in a box without items.
    FillField(m_checks.empty() ? CString() : GetCheckedText());
    return FALSE;
}

HBRUSH QVxCheckComboBox::OnCtlColor(CDC* dc, CWnd* control, UINT type)
{
    // MFC passes the control type as the distance from WM_CTLCOLORMSGBOX, here 2 for a list box
    // and 1 for an edit below. The list's first request for colours reveals its window, which is
    // then subclassed so that its clicks arrive in List::WindowProc.
    if (type == WM_CTLCOLORLISTBOX - WM_CTLCOLORMSGBOX && control != this && !m_list.m_hWnd)
        m_list.SubclassWindow(control->m_hWnd);
    CString text;
    GetWindowText(text);
    if (type == WM_CTLCOLOREDIT - WM_CTLCOLORMSGBOX && !text.IsEmpty() && !m_isFilling) {
        // An open box wants an empty field. The comparison ends the cycle in which filling causes
        // a repaint and that asks for colours again.
        const CString wanted = GetDroppedState() || m_checks.empty() ? CString() : GetCheckedText();
        if (text != wanted)
            FillField(wanted);
    }
    return ZOxComboBox::OnCtlColor(dc, control, type);
}

// --- Toggling ------------------------------------------------------------------------------------------------------

void QVxCheckComboBox::Tell(int notification) const
{
    // SendMessage returns after the parent has handled the command, so the parent may have removed
    // items or destroyed the box by then.
    GetParent()->SendMessage(WM_COMMAND, MAKEWPARAM(GetDlgCtrlID(), notification), LPARAM(m_hWnd));
}

LRESULT QVxCheckComboBox::List::WindowProc(UINT message, WPARAM wParam, LPARAM lParam)
{
    if (message == WM_LBUTTONUP)
        return 0; // it would choose the item and close the list
    // The second press of a fast pair arrives as a double click and has to toggle as well.
    if (message == WM_LBUTTONDOWN || message == WM_LBUTTONDBLCLK) {
        BOOL isOutside = FALSE;
        const int index = static_cast<int>(ItemFromPoint(CPoint(lParam), isOutside));
        CRect place;
        // The handle is copied because the parent may destroy the windows during the toggle;
        // afterwards no member may be read until IsWindow confirms it.
        const HWND list = m_hWnd;
        // ItemFromPoint names the nearest item even for a point in the blank space below the last
        // one, so the item's rectangle decides.
        if (!isOutside && GetItemRect(index, place) != LB_ERR && place.PtInRect(CPoint(lParam)))
            m_owner.ToggleInList(index);
        if (!IsWindow(list))
            return 0;
    }
    return CListBox::WindowProc(message, wParam, lParam);
}

void QVxCheckComboBox::ToggleInList(int index)
{
    const HWND combo = m_hWnd;
    // IsWindow comes first, so that the marks aren't read once the window is gone.
    const auto isThere = [&] { return IsWindow(combo) && index < static_cast<int>(m_checks.size()); };
    m_list.SetCurSel(index); // the parent asks which one it is
    Tell(CBN_SELCHANGE);
    if (!isThere())
        return;
    SetCheck(index, !GetCheck(index));
    Tell(0);
    if (isThere())
        Align(index);
}

// With All, A, B, checking A and then B checks All, and clearing B clears it again. A toggled All
// passes its own state to the others.
void QVxCheckComboBox::Align(int toggled)
{
    const int count = static_cast<int>(m_checks.size());
    if (toggled == 0) {
        for (int i = 1; i < count; ++i)
            SetCheck(i, GetCheck(0));
        return;
    }
    // A single other item isn't all.
    SetCheck(0, count > 2 && std::ranges::all_of(m_checks.begin() + 1, m_checks.end(), std::identity()));
}

// The check box in the field of a closed box.
void QVxCheckComboBox::OnLButtonDown(UINT keys, CPoint point)
{
    const int current = GetCurSel();
    CRect client;
    GetClientRect(client);
    // DrawItem gives the box the same width, so the area that reacts matches the picture.
    client.right = client.left + GetCheckWidth();
    if (GetDroppedState() || current < 0 || !client.PtInRect(point)) {
        ZOxComboBox::OnLButtonDown(keys, point);
        return;
    }
    // The base class, which would otherwise take the focus on a click, is bypassed here.
    if (GetFocus() != this)
        SetFocus();
    SetCheck(current, !GetCheck(current));
    Tell(0);
}

// --- Drawing -------------------------------------------------------------------------------------------------------

static TEXTMETRIC GetMetrics(CWnd& window)
{
    CClientDC dc(&window);
    dc.SelectObject(window.GetFont());
    TEXTMETRIC metrics;
    dc.GetTextMetrics(&metrics);
    return metrics;
}

int QVxCheckComboBox::GetCheckWidth()
{
    const TEXTMETRIC metrics = GetMetrics(*this);
    // A font 16 high without external leading gives a width of 22, and an item height of 18 in
    // MeasureItem.
    return metrics.tmHeight + 6 + metrics.tmExternalLeading;
}

void QVxCheckComboBox::MeasureItem(MEASUREITEMSTRUCT* measure)
{
    const TEXTMETRIC metrics = GetMetrics(*this);
    measure->itemHeight = metrics.tmHeight + 2 + metrics.tmExternalLeading;
    // Index −1 means the field, whose height is set on the first request only.
    if (!std::exchange(m_hasFieldHeight, true))
        SetItemHeight(-1, measure->itemHeight);
}

void QVxCheckComboBox::DrawItem(DRAWITEMSTRUCT* draw)
{
    const int index = static_cast<int>(draw->itemID);
    // An empty field arrives as itemID 0xFFFFFFFF, which is −1 here. Selecting the first item
    // brings a new request with a valid index; without items there is nothing to select.
    if (index < 0 || index >= static_cast<int>(m_checks.size())) {
        if (!m_checks.empty())
            SetCurSel(0);
        return;
    }
    CDC* const dc = CDC::FromHandle(draw->hDC);
    const bool isEnabled = IsWindowEnabled(), isSelected = draw->itemState & ODS_SELECTED;
    CRect box(draw->rcItem), label(box);
    box.right = label.left = box.left + GetCheckWidth();
    dc->FillSolidRect(box, GetSysColor(COLOR_WINDOW));
    box.DeflateRect(0, 1);
    dc->DrawFrameControl(box, DFC_BUTTON,
                         DFCS_BUTTONCHECK | (GetCheck(index) ? UINT(DFCS_CHECKED) : 0u) |
                             (isEnabled ? 0u : UINT(DFCS_INACTIVE)));

    dc->FillSolidRect(label, GetSysColor(!isEnabled ? COLOR_3DFACE : isSelected ? COLOR_HIGHLIGHT : COLOR_WINDOW));
    dc->SetTextColor(GetSysColor(!isEnabled ? COLOR_GRAYTEXT : isSelected ? COLOR_HIGHLIGHTTEXT : COLOR_WINDOWTEXT));
    dc->SetBkMode(TRANSPARENT);
    CString text;
    GetLBText(index, text);
    dc->DrawText(std::wstring(L" ") + text, label, DT_SINGLELINE | DT_VCENTER | DT_END_ELLIPSIS | DT_NOPREFIX);
    if (isSelected && draw->itemState & ODS_FOCUS)
        dc->DrawFocusRect(label);
}
