/*
 * A button that shows the chosen one of several bitmaps and opens a menu with all of them. Mouse,
 * keyboard and BM_CLICK all lead to DisplayMenu, which selects the picked entry and then reports
 * it to the target, or else to the parent. Menu commands are the index of a bitmap plus one, in
 * both classes. Setters end in Change, which brings size, picture and tip up to date once there is
 * a window.
 */
#include "WJ/BitmapPopup.h"

#include "MFC/DC.h"
#include "Pravik/CommonUIUtil.h"
#include "Pravik/UIMagnifier.h"
#include "Windows/Drawing/SystemColors.h"
#include "Windows/Input.h"

// --- The menu ------------------------------------------------------------------------------------------------------

static void Load(const QVxBitmapMenu::BitmapInfo& info, CBitmap& bitmap)
{
    if (info.module)
        bitmap.Attach(LoadBitmapW(info.module, info.bitmapId));
    else
        bitmap.LoadBitmap(info.bitmapId);
    if (info.isFlipped)
        CommonUIUtil::FlipBitmapVertically(bitmap);
    // Scaling happens here, so sizes taken from a loaded bitmap are already those on the screen.
    CommonUIUtil::ScaleBmp(bitmap);
}

static CSize SizeOf(const CBitmap& bitmap)
{
    BITMAP info;
    return bitmap.GetBitmap(&info) ? CSize(info.bmWidth, info.bmHeight) : CSize();
}

QVxBitmapMenu::QVxBitmapMenu(const std::vector<BitmapInfo>& bitmaps, int columns, bool fillsRowsFirst,
                             COLORREF transparent)
    : m_bitmaps(bitmaps), m_transparent(transparent)
{
    CreatePopupMenu();
    const int count = static_cast<int>(bitmaps.size());
    // Rounded up: 7 bitmaps in 3 columns need (7 + 2) / 3 = 3 rows. There has to be at least one
    // column.
    const int rows = (count + columns - 1) / columns;
    for (int column = 0; column < columns; ++column)
        for (int row = 0; row < rows; ++row) {
            // A menu fills downwards, so entries are appended column by column whatever the order.
            // For 7 bitmaps in 3 columns, row 1 of column 2 shows index 1 * 3 + 2 = 5 when rows
            // are filled first; otherwise it would be 2 * 3 + 1 = 7, which doesn't exist and is
            // left out.
            const int index = fillsRowsFirst ? row * columns + column : column * rows + row;
            const UINT flags = MF_OWNERDRAW | (row == 0 && column > 0 ? UINT(MF_MENUBREAK) : 0u);
            // Ids start at 1, because 0 is what TrackPopupMenu returns when nothing was chosen.
            if (index < count)
                AppendMenu(flags, index + 1, JAxUtil::LoadJAxMessage(bitmaps[index].tooltipId));
        }
}

void QVxBitmapMenu::MeasureItem(MEASUREITEMSTRUCT* item)
{
    CBitmap bitmap;
    Load(m_bitmaps.at(item->itemID - 1), bitmap);
    item->itemWidth = SizeOf(bitmap).cx + 2 * kMargin;
    item->itemHeight = SizeOf(bitmap).cy + 2 * kMargin;
}

void QVxBitmapMenu::DrawItem(DRAWITEMSTRUCT* item)
{
    CDC* const dc = CDC::FromHandle(item->hDC);
    CBitmap bitmap;
    Load(m_bitmaps.at(item->itemID - 1), bitmap);
    CommonUIUtil::DrawTransparentBitmap(dc, item->rcItem, bitmap, m_transparent, CommonUIUtil::Center);
    CRect frame(item->rcItem);
    if (item->itemState & ODS_SELECTED)
        dc->DrawEdge(frame, BDR_SUNKENOUTER, BF_RECT);
}

// --- The button ----------------------------------------------------------------------------------------------------

IMPLEMENT_DYNAMIC(QVxBitmapPopup, CButton)

BEGIN_MESSAGE_MAP(QVxBitmapPopup, CButton)
ON_WM_LBUTTONUP()
ON_WM_GETDLGCODE()
ON_WM_KEYDOWN()
ON_MESSAGE(BM_CLICK, OnClick)
ON_WM_MENUSELECT()
END_MESSAGE_MAP()

QVxBitmapPopup::QVxBitmapPopup(CCmdTarget* target, std::vector<QVxBitmapMenu::BitmapInfo> bitmaps, UINT initialBitmap,
                               COLORREF transparent)
    : m_target(target), m_transparent(transparent)
{
    SetBitmapIds(std::move(bitmaps), initialBitmap);
}

void QVxBitmapPopup::PreSubclassWindow()
{
    CButton::PreSubclassWindow();
    // Makes Windows leave the painting to DrawItem, whatever style the button came with. The size
    // is set here because Change does nothing before the window exists.
    SetButtonStyle(BS_OWNERDRAW);
    Fit();
}

void QVxBitmapPopup::Change()
{
    if (!m_hWnd)
        return;
    Fit();
    Invalidate();
    if (m_toolTip && GetCurrent())
        m_toolTip->UpdateTipText(CString(JAxUtil::LoadJAxMessage(GetCurrent()->tooltipId)), this);
}

const QVxBitmapMenu::BitmapInfo* QVxBitmapPopup::GetCurrent() const
{
    // The index is valid whenever there are bitmaps: SetBitmapIds puts it back to 0 and
    // SetSelected refuses what is out of range.
    return m_bitmaps.empty() ? nullptr : &m_bitmaps[m_current];
}

void QVxBitmapPopup::SetBitmapIds(std::vector<QVxBitmapMenu::BitmapInfo> bitmaps, UINT initialBitmap)
{
    m_bitmaps = std::move(bitmaps);
    // The old index may lie beyond the new list. If the initial bitmap isn't in it, the first one
    // stays selected, and the Change below is the only one.
    m_current = 0;
    SetCurrentBitmap(initialBitmap);
    Change();
}

UINT QVxBitmapPopup::GetCurrentBitmap() const
{
    return GetCurrent() ? GetCurrent()->bitmapId : 0;
}

void QVxBitmapPopup::SetCurrentBitmap(UINT bitmapId)
{
    const auto found = std::ranges::find(m_bitmaps, bitmapId, &QVxBitmapMenu::BitmapInfo::bitmapId);
    if (found != m_bitmaps.end())
        SetSelected(static_cast<int>(found - m_bitmaps.begin()));
}

bool QVxBitmapPopup::SetSelected(int index)
{
    if (index < 0 || index >= NumberOfSelections())
        return false;
    m_current = index;
    Change();
    return true;
}

CString QVxBitmapPopup::GetUniqueIdOfSelected(int index) const
{
    return index >= 0 && index < NumberOfSelections() ? std::to_wstring(m_bitmaps[index].bitmapId) : std::wstring();
}

void QVxBitmapPopup::SetToolTipCtrl(CToolTipCtrl* toolTip)
{
    m_toolTip = toolTip;
    // Registered with an empty text, which Change then replaces by the tip of the current bitmap.
    toolTip->AddTool(this, CString());
    Change();
}

void QVxBitmapPopup::ShowDropArrow(bool show)
{
    m_showsArrow = show;
    Change();
}

void QVxBitmapPopup::SizeToFirstBitmap(bool size)
{
    m_fitsFirst = size;
    Change();
}

void QVxBitmapPopup::Fit()
{
    if (!m_fitsFirst || m_bitmaps.empty())
        return;
    // The size comes from the first bitmap rather than the current one, so the button doesn't
    // change its size with the selection.
    CBitmap first;
    Load(m_bitmaps.front(), first);
    const CSize size = SizeOf(first) + CSize(2 * QVxBitmapMenu::kMargin + SplitWidth(), 2 * QVxBitmapMenu::kMargin);
    SetWindowPos(nullptr, 0, 0, size.cx, size.cy, SWP_NOMOVE | SWP_NOZORDER | SWP_NOACTIVATE);
}

int QVxBitmapPopup::SplitWidth() const
{
    constexpr int kArrowWidth = 13;
    // Being 0 without an arrow, the width can be added or subtracted without asking whether there
    // is one.
    return m_showsArrow ? QOxQojUIMagnifier::Get()->Scale(kArrowWidth, QOxQojUIMagnifier::Horizontal) : 0;
}

// --- Choosing ------------------------------------------------------------------------------------------------------

void QVxBitmapPopup::ExecuteCurrentCommand()
{
    // Lives only during the call, so a receiver mustn't keep the pointer.
    QVxPickedBitmap picked{this, GetCurrentBitmap()};
    CCmdTarget* const target = m_target ? m_target : GetParent();
    target->OnCmdMsg(ID_PICKED_BITMAP, CN_RELAYED_EVENT, &picked, nullptr);
}

void QVxBitmapPopup::DisplayMenu()
{
    if (m_bitmaps.empty())
        return;
    CRect button;
    GetWindowRect(button);
    QVxBitmapMenu menu(m_bitmaps, m_columns, m_fillsRowsFirst, m_transparent);
    // With TPM_RETURNCMD the choice comes back as the result, after the menu has closed. The
    // button is the owner, so OnMenuSelect hears which entry is under the mouse. The selection
    // changes before the event goes out, so that a receiver finds the new one.
    if (const int command = menu.TrackPopupMenu(TPM_RETURNCMD, button.left, button.bottom, this)) {
        SetSelected(command - 1);
        ExecuteCurrentCommand(); // whoever hears it may close the dialog
    }
}

// The tip of the entry under the mouse.
void QVxBitmapPopup::OnMenuSelect(UINT item, UINT flags, HMENU menu)
{
    if (!m_menuTip.m_hWnd)
        m_menuTip.Create({}, this);
    // Before all else, so that the old tip also goes when the menu closes, which Windows tells by
    // the flags 0xFFFF, or when the mouse is on something without a bitmap.
    m_menuTip.Cancel();
    CRect place;
    if (flags == 0xFFFF || item == 0 || item > m_bitmaps.size())
        return;
    // The message names the entry by its id, but its rectangle is asked for by position.
    for (int i = 0; i < GetMenuItemCount(menu); ++i)
        if (GetMenuItemID(menu, i) == item)
            GetMenuItemRect(menu, i, place);
    m_menuTip.SetWindowText(JAxUtil::LoadJAxMessage(m_bitmaps[item - 1].tooltipId));
    m_menuTip.SetWindowPos(&wndTopMost, place.right, place.bottom, 0, 0, SWP_NOSIZE | SWP_NOACTIVATE);
    constexpr UINT kDelay = 1000;
    m_menuTip.ShowDelayed(kDelay);
}

void QVxBitmapPopup::OnLButtonUp(UINT keys, CPoint point)
{
    // The base class tells the parent about the click, which may destroy the button. So the handle
    // is copied and tested before a member is used again.
    const HWND button = m_hWnd;
    // Has to be read first, as the base class releases the button. It isn't pushed when the mouse
    // was let go outside, and then no menu opens.
    const bool wasPressed = GetState() & BST_PUSHED;
    CButton::OnLButtonUp(keys, point);
    if (wasPressed && IsWindow(button))
        DisplayMenu();
}

void QVxBitmapPopup::OnKeyDown(UINT key, UINT repeats, UINT flags)
{
    if (key == VK_DOWN || key == VK_SPACE)
        DisplayMenu();
    else
        CButton::OnKeyDown(key, repeats, flags);
}

LRESULT QVxBitmapPopup::OnClick(WPARAM, LPARAM)
{
    DisplayMenu();
    return 0;
}

// --- Drawing -------------------------------------------------------------------------------------------------------

void QVxBitmapPopup::DrawButtonUpOrDown(bool isDown)
{
    m_isDown = isDown;
    Invalidate();
    // Paints at once instead of waiting for the next WM_PAINT.
    UpdateWindow();
}

void QVxBitmapPopup::DrawItem(DRAWITEMSTRUCT* draw)
{
    CDC* const dc = CDC::FromHandle(draw->hDC);
    const bool isDown = m_isDown || draw->itemState & ODS_SELECTED, isDisabled = draw->itemState & ODS_DISABLED;
    const UINT state = (isDown ? UINT(DFCS_PUSHED) : 0u) | (isDisabled ? UINT(DFCS_INACTIVE) : 0u);
    CRect face(draw->rcItem), arrow(face);
    dc->FillSolidRect(face, GetSysColor(COLOR_3DFACE));
    dc->DrawFrameControl(face, DFC_BUTTON, DFCS_BUTTONPUSH | state);
    // Splits the button into the picture on the left and the arrow on the right; the focus frame
    // below goes around the left part only.
    face.right = arrow.left = face.right - SplitWidth();
    if (m_showsArrow) {
        dc->FillSolidRect({arrow.left, arrow.top + 3, arrow.left + 1, arrow.bottom - 3}, GetSysColor(COLOR_3DSHADOW));
        DrawArrow(dc, arrow, isDisabled);
    }
    if (const auto* current = GetCurrent()) {
        CBitmap bitmap;
        Load(*current, bitmap);
        const CSize size = SizeOf(bitmap);
        // Centred, and one pixel further right and down while pressed, as isDown counts as 1: a
        // bitmap 24 wide on a face of 40 starts at 8, or at 9 when pressed.
        const CPoint corner(face.left + (face.Width() - size.cx) / 2 + isDown,
                            face.top + (face.Height() - size.cy) / 2 + isDown);
        CommonUIUtil::DrawStretchedImageWithState(dc, CRect(corner, size), bitmap, m_transparent, isDisabled);
    }
    if (draw->itemState & ODS_FOCUS) {
        face.DeflateRect(3, 3);
        dc->DrawFocusRect(face);
    }
}

void QVxBitmapPopup::DrawArrow(CDC* dc, const CRect& place, bool isDisabled)
{
    const CPoint middle = place.CenterPoint();
    const COLORREF color = GetSysColor(isDisabled ? COLOR_GRAYTEXT : COLOR_BTNTEXT);
    // Three rows of 5, 3 and 1 pixels make a triangle that points down: row 0 goes from middle.x -
    // 2 up to, but not including, middle.x + 3.
    for (int row = 0; row < 3; ++row)
        dc->FillSolidRect({middle.x - 2 + row, middle.y - 1 + row, middle.x + 3 - row, middle.y + row}, color);
}
