/*
 * Runs a button in two parts: the left one shows the current character and sends it again on a
 * click, the right one opens the character menu. The current character is kept in the table of
 * m_menu, which drawing, menu and outside selection share. A press on the arrow runs the whole
 * menu inside OnLButtonDown, while a click on the left part is completed in OnLButtonUp. Both can
 * notify a target that destroys the button, so they check the window before going on.
 */
#include "Control/Picker/CharacterPopup.h"

#include "Control/Picker/Lists/Resources.h"
#include "MFC/DC.h"
#include "Pravik/CommonUIUtil.h"
#include "Pravik/UIMagnifier.h"
#include "Windows/Input.h"

IMPLEMENT_DYNAMIC(QVxCharacterPopup, CButton)

BEGIN_MESSAGE_MAP(QVxCharacterPopup, CButton)
ON_WM_MOUSEMOVE()
ON_WM_MOUSELEAVE()
ON_WM_LBUTTONDOWN()
ON_WM_LBUTTONUP()
ON_WM_MENUSELECT()
END_MESSAGE_MAP()

static constexpr CSize kArrow(7, 4);

void QVxCharacterPopup::PreSubclassWindow()
{
    CButton::PreSubclassWindow();
    SetButtonStyle(BS_OWNERDRAW);
}

bool QVxCharacterPopup::IsPointInDropDown(CPoint point, CRect& dropDown) const
{
    GetClientRect(dropDown);
    // The arrow's 7 and a margin of 5 are scaled together, then one pixel is added. Unscaled, a
    // button 60 wide has its drop-down part start at 47.
    dropDown.left = dropDown.right - QOxQojUIMagnifier::Get()->Scale(kArrow.cx + 5, QOxQojUIMagnifier::Horizontal) - 1;
    return dropDown.PtInRect(point);
}

// --- Selection from outside ----------------------------------------------------------------------------------------

bool QVxCharacterPopup::SetSelected(int index)
{
    // A selection from outside doesn't notify the target. It may also come before the window
    // exists, hence the check below.
    m_menu.SetCurrentCharacter(index, false);
    if (m_hWnd)
        RedrawWindow();
    return true;
}

CString QVxCharacterPopup::GetUniqueIdOfSelected(int index) const
{
    // Group 2 and kind 5 give "2_5"; an index without a character gives "null".
    const QVxCharDesc* character = m_menu.GetCharacter(index);
    return character ? std::to_wstring(character->group) + L"_" + std::to_wstring(character->kind)
                     : std::wstring(L"null");
}

// --- Mouse ---------------------------------------------------------------------------------------------------------

void QVxCharacterPopup::Press(bool isDown)
{
    SetState(isDown);
    // Paints at once, so the pressed look is there before the menu takes over.
    RedrawWindow();
}

void QVxCharacterPopup::OnMouseMove(UINT keys, CPoint point)
{
    CRect dropDown;
    // Only the arrow part turns the button hot, but it then stays hot until the mouse leaves the
    // whole button. The flag also keeps leave tracking from being requested on each move.
    if (!m_isHot && IsPointInDropDown(point, dropDown)) {
        m_isHot = true;
        TRACKMOUSEEVENT leave{TME_LEAVE, m_hWnd};
        TrackMouseEvent(&leave);
        Invalidate();
    }
    CButton::OnMouseMove(keys, point);
}

void QVxCharacterPopup::OnMouseLeave()
{
    m_isHot = false;
    // Leaving also ends a press, so a later release doesn't send the character.
    Press(false);
}

void QVxCharacterPopup::OnLButtonDown(UINT, CPoint point)
{
    Press(true);
    CRect dropDown;
    if (!IsPointInDropDown(point, dropDown))
        return;
    ClientToScreen(dropDown);
    // The handle is copied because the choice may destroy this object, after which m_hWnd can't be
    // read.
    const HWND button = m_hWnd;
    m_menu.SelectCharacter(this, {dropDown.left, dropDown.bottom});
    if (IsWindow(button))
        Press(false);
}

void QVxCharacterPopup::OnLButtonUp(UINT keys, CPoint point)
{
    CRect dropDown;
    // The pushed state has to be read before Press clears it.
    const bool sendsAgain = !IsPointInDropDown(point, dropDown) && GetState() & BST_PUSHED;
    Press(false);
    const HWND button = m_hWnd;
    CButton::OnLButtonUp(keys, point);
    if (sendsAgain && IsWindow(button))
        m_menu.SetCurrentCharacter(m_menu.GetCurrentCharacter(), true);
}

void QVxCharacterPopup::OnMenuSelect(UINT item, UINT flags, HMENU menu)
{
    // With these flags the system reports that the menu has closed.
    constexpr UINT kCloses = 0xFFFF;
    if (flags == kCloses || flags & MF_POPUP)
        return m_tip.End();
    if (flags & MF_SEPARATOR)
        return m_tip.Hide();
    CRect place;
    // The button's own rectangle serves if no item has this id. Both rectangles are in screen
    // coordinates.
    GetWindowRect(place);
    for (int i = 0; i < GetMenuItemCount(menu); ++i)
        if (GetMenuItemID(menu, i) == item)
            GetMenuItemRect(menu, i, place);
    m_tip.Show(this, m_menu.GetCharacter(static_cast<int>(item) - 1), place);
}

// --- Drawing -------------------------------------------------------------------------------------------------------

void QVxCharacterPopup::DrawItem(DRAWITEMSTRUCT* draw)
{
    CDC* const dc = CDC::FromHandle(draw->hDC);
    CRect all(draw->rcItem), left(all), dropDown;
    // Called for the rectangle alone; the point and the answer don't matter.
    IsPointInDropDown({}, dropDown);
    // The parts share one pixel column, which the drop-down part covers because it is drawn later.
    left.right = dropDown.left + 1;
    const QVxCharacterTable& table = m_menu.GetTable();
    dc->FillSolidRect(all, GetSysColor(COLOR_BTNFACE));
    dc->FillSolidRect(left, GetSysColor(table.IsCurrentCommon() ? COLOR_BTNSHADOW : COLOR_BTNFACE));
    if (const QVxCharDesc* current = table.GetCurrentCharacter())
        CommonUIUtil::DrawTransparentBitmap(dc, left, *CBitmap::FromHandle(current->bitmap()), RGB(255, 255, 255),
                                            CommonUIUtil::Center);
    DrawDropDown(dc, dropDown, draw->itemState);
    DrawBorder(dc, all, draw->itemState);
}

void QVxCharacterPopup::DrawDropDown(CDC* dc, const CRect& place, UINT state) const
{
    dc->FillSolidRect(place, GetSysColor(COLOR_BTNFACE));
    CBitmap arrow;
    arrow.LoadBitmap(IDB_DROP_ARROW);
    const auto* magnifier = QOxQojUIMagnifier::Get();
    const CSize size(magnifier->Scale(kArrow.cx, QOxQojUIMagnifier::Horizontal),
                     magnifier->Scale(kArrow.cy, QOxQojUIMagnifier::Vertical));
    // Centres the arrow: a width of 7 in a place 13 wide leaves 3 on the left.
    const CPoint corner(place.left + (place.Width() - size.cx) / 2, place.top + (place.Height() - size.cy) / 2);
    CommonUIUtil::DrawStretchedImageWithState(dc, CRect(corner, size), arrow, RGB(255, 255, 255), state & ODS_DISABLED);
    DrawBorder(dc, place, state);
    if (GetFocus() != this)
        return;
    CRect focus(place);
    focus.DeflateRect(GetSystemMetrics(SM_CXEDGE) + 1, GetSystemMetrics(SM_CYEDGE) + 1);
    dc->DrawFocusRect(focus);
}

void QVxCharacterPopup::DrawBorder(CDC* dc, CRect place, UINT state) const
{
    // Being pressed wins over being hot or focused, and those two get a thinner raised edge than
    // the button at rest.
    const UINT edge = state & ODS_SELECTED             ? UINT(BDR_SUNKENOUTER)
                      : m_isHot || (state & ODS_FOCUS) ? UINT(BDR_RAISEDINNER)
                                                       : UINT(EDGE_RAISED);
    dc->DrawEdge(place, edge, BF_RECT);
}
