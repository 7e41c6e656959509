/*
 * The buttons and the combo box paint themselves from state kept in the objects. The base button
 * draws face and edge from m_isPressed and the state that comes with the draw request; the two
 * derived buttons call it first, then centre a bitmap or an icon on the face and draw the focus
 * last. A mouse release runs from the derived handler to the base one and on to CButton, and as
 * that call may delete the button, all work on members comes before it. The combo box hangs an
 * allocated Item on each entry, reads it to draw and select, and frees it when the entry goes.
 */
#include "Command/Weld/WeldButtons.h"

#include "MFC/DC.h"
#include "Pravik/CommonUIUtil.h"
#include "Windows/Drawing/Icon.h"
#include "Windows/Drawing/SystemColors.h"

// --- The face --------------------------------------------------------------------------------------------------------

IMPLEMENT_DYNAMIC(QVxWeldBitmapButton, CButton)

BEGIN_MESSAGE_MAP(QVxWeldBitmapButton, CButton)
ON_WM_LBUTTONDOWN()
ON_WM_LBUTTONUP()
ON_WM_RBUTTONDOWN()
END_MESSAGE_MAP()

void QVxWeldBitmapButton::SetPressed(bool on)
{
    // Before the window exists only the flag is kept; the first DrawItem reads it, so nothing has
    // to be repainted.
    m_isPressed = on;
    if (m_hWnd)
        Invalidate();
}

// WindowFromPoint wants screen coordinates, so the copy of the point is converted first. It also
// gives false when another window covers the button at that place.
bool QVxWeldBitmapButton::IsUnderMouse(CPoint point) const
{
    ClientToScreen(&point);
    return ::WindowFromPoint(point) == m_hWnd;
}

void QVxWeldBitmapButton::OnLButtonDown(UINT keys, CPoint point)
{
    // Pairs with TakeMouseDown: a release counts for the toggle button only if the press was here
    // too.
    m_isMouseDown = true;
    CButton::OnLButtonDown(keys, point);
}

void QVxWeldBitmapButton::OnLButtonUp(UINT keys, CPoint point)
{
    m_isMouseDown = false;
    CButton::OnLButtonUp(keys, point); // may delete the button
}

// The dialog's menu opens.
void QVxWeldBitmapButton::OnRButtonDown(UINT keys, CPoint point)
{
    // The message carries client coordinates of its receiver, so the point is moved into the
    // parent's. With the button at (40, 30), a click at (5, 6) arrives there as (45, 36). It is
    // posted, so the parent handles it after this handler is done.
    CPoint inParent = point;
    MapWindowPoints(GetParent(), &inParent, 1);
    GetParent()->PostMessage(WM_RBUTTONDOWN, keys, MAKELPARAM(inParent.x, inParent.y));
    CButton::OnRButtonDown(keys, point);
}

void QVxWeldBitmapButton::DrawItem(DRAWITEMSTRUCT* draw)
{
    CDC* const dc = CDC::FromHandle(draw->hDC);
    // Two reasons to look pressed: the lasting state of the button, and the mouse or key holding
    // it down right now.
    const bool isDown = m_isPressed || draw->itemState & ODS_SELECTED;
    // Fills the whole rectangle, so derived classes have to call this before they draw anything of
    // their own.
    dc->FillSolidRect(draw->rcItem, GetSysColor(COLOR_3DFACE));
    dc->DrawFrameControl(draw->rcItem, DFC_BUTTON,
                         DFCS_BUTTONPUSH | (isDown ? UINT(DFCS_PUSHED) : 0u) |
                             (draw->itemState & ODS_DISABLED ? UINT(DFCS_INACTIVE) : 0u));
}

// The face comes by value, so the caller's rectangle stays as it is. A face of 30 by 24 gets a
// focus frame of 24 by 18.
static void DrawWeldButtonFocus(CDC& dc, CRect face)
{
    face.DeflateRect(3, 3);
    dc.DrawFocusRect(face);
}

// --- With a picture --------------------------------------------------------------------------------------------------

IMPLEMENT_DYNAMIC(QVxWeldArrowButton, QVxWeldBitmapButton)

BEGIN_MESSAGE_MAP(QVxWeldArrowButton, QVxWeldBitmapButton)
ON_WM_LBUTTONUP()
END_MESSAGE_MAP()

void QVxWeldArrowButton::SetBitmap(HBITMAP bitmap)
{
    // The old bitmap is freed before the new one is attached, so the new one must not be the one
    // already held.
    m_bitmap.DeleteObject();
    m_bitmap.Attach(bitmap);
    if (m_hWnd)
        Invalidate();
}

bool QVxWeldArrowButton::SetChecked(bool on)
{
    SetPressed(on);
    return true;
}

void QVxWeldArrowButton::OnLButtonUp(UINT keys, CPoint point)
{
    // The look changes before the base call, because that call reports the click and the parent
    // then already finds the new state in IsChecked.
    if (m_togglesOnClick && IsUnderMouse(point))
        SetPressed(!m_isPressed);
    QVxWeldBitmapButton::OnLButtonUp(keys, point);
}

void QVxWeldArrowButton::DrawItem(DRAWITEMSTRUCT* draw)
{
    QVxWeldBitmapButton::DrawItem(draw);
    CDC* const dc = CDC::FromHandle(draw->hDC);
    const CRect face(draw->rcItem);
    BITMAP info;
    // Without a bitmap, or when its size can't be read, only the face and the focus are drawn.
    if (m_bitmap.GetSafeHandle() && m_bitmap.GetBitmap(&info)) {
        // The picture moves with the pressed face. In a face 30 wide, a bitmap of 16 starts at 7,
        // or at 9 when pressed.
        const int shift = m_isPressed || draw->itemState & ODS_SELECTED ? 2 : 0;
        const CPoint corner(face.left + (face.Width() - info.bmWidth) / 2 + shift,
                            face.top + (face.Height() - info.bmHeight) / 2 + shift);
        CommonUIUtil::DrawStretchedImageWithState(dc, CRect(corner, CSize(info.bmWidth, info.bmHeight)), m_bitmap,
                                                  RGB(255, 255, 255), draw->itemState & ODS_DISABLED);
    }
    if (draw->itemState & ODS_FOCUS)
        DrawWeldButtonFocus(*dc, face);
}

// --- With an icon ----------------------------------------------------------------------------------------------------

IMPLEMENT_DYNAMIC(QVxWeldToggleButton, QVxWeldBitmapButton)

BEGIN_MESSAGE_MAP(QVxWeldToggleButton, QVxWeldBitmapButton)
ON_WM_LBUTTONUP()
END_MESSAGE_MAP()

QVxWeldToggleButton::~QVxWeldToggleButton()
{
    DestroyIcon(m_icon);
}

void QVxWeldToggleButton::SetIcon(HICON icon)
{
    // The member gets the new icon before the old one is destroyed. The same icon must not be set
    // twice, or the one kept would be gone.
    DestroyIcon(std::exchange(m_icon, icon));
    if (m_hWnd)
        Invalidate();
}

bool QVxWeldToggleButton::SetChecked(bool on)
{
    SetPressed(on);
    return true;
}

void QVxWeldToggleButton::OnLButtonUp(UINT keys, CPoint point)
{
    // TakeMouseDown comes first so that the flag is cleared even when the mouse is let go beside
    // the button, and that press can't count for a later release.
    if (TakeMouseDown() && IsUnderMouse(point))
        SetPressed(!m_isPressed);
    QVxWeldBitmapButton::OnLButtonUp(keys, point);
}

void QVxWeldToggleButton::DrawItem(DRAWITEMSTRUCT* draw)
{
    QVxWeldBitmapButton::DrawItem(draw);
    CDC* const dc = CDC::FromHandle(draw->hDC);
    const CRect face(draw->rcItem);
    if (m_icon) {
        const bool isDown = m_isPressed || draw->itemState & ODS_SELECTED;
        const CSize size = CommonUIUtil::GetIconSize(m_icon);
        const int shift = isDown ? 2 : 0;
        dc->DrawIcon(
            {face.left + (face.Width() - size.cx) / 2 + shift, face.top + (face.Height() - size.cy) / 2 + shift},
            m_icon);
    }
    if (draw->itemState & ODS_FOCUS)
        DrawWeldButtonFocus(*dc, face);
}

// --- Contours --------------------------------------------------------------------------------------------------------

IMPLEMENT_DYNAMIC(QVxWeldComboBox, CComboBox)

void QVxWeldComboBox::AddSymbolItem(HBITMAP bitmap, uint32_t type)
{
    // A negative index means that the entry wasn't added; then no Item is allocated, as nothing
    // would ever free it.
    if (const int index = AddString({}); index >= 0)
        SetItemDataPtr(index, new Item{bitmap, type});
}

const QVxWeldComboBox::Item* QVxWeldComboBox::GetItem(int index) const
{
    // The bounds check also covers the -1 that GetCurSel gives without a selection, so callers
    // only test for null.
    return index >= 0 && index < GetCount() ? static_cast<const Item*>(GetItemDataPtr(index)) : nullptr;
}

uint32_t QVxWeldComboBox::GetSelectedType() const
{
    const Item* const item = GetItem(GetCurSel());
    return item ? item->type : 0;
}

bool QVxWeldComboBox::SelectType(uint32_t type)
{
    // The first entry of the type wins. When none has it, the selection stays as it was.
    for (int i = 0; i < GetCount(); ++i)
        if (GetItem(i)->type == type)
            return SetSelected(i);
    return false;
}

bool QVxWeldComboBox::SetSelected(int index)
{
    // Selecting by code sends the parent no notice of a change; whoever needs one has to see to
    // it.
    SetCurSel(index);
    return true;
}

CString QVxWeldComboBox::GetUniqueIdOfSelected(int index) const
{
    const Item* const item = GetItem(index);
    return item ? std::to_wstring(item->type) : std::wstring();
}

void QVxWeldComboBox::DeleteItem(DELETEITEMSTRUCT* deleted)
{
    // Frees what AddSymbolItem allocated, but not the bitmap, which the Item only borrows.
    delete reinterpret_cast<Item*>(deleted->itemData);
}

void QVxWeldComboBox::DrawItem(DRAWITEMSTRUCT* draw)
{
    CDC* const dc = CDC::FromHandle(draw->hDC);
    const bool isSelected = draw->itemState & ODS_SELECTED, isDisabled = draw->itemState & ODS_DISABLED;
    // The highlight goes before the disabled colour when an entry is both.
    dc->FillSolidRect(draw->rcItem, GetSysColor(isSelected   ? COLOR_HIGHLIGHT
                                                : isDisabled ? COLOR_INACTIVEBORDER
                                                             : COLOR_WINDOW));
    if (draw->itemState & ODS_FOCUS)
        dc->DrawFocusRect(draw->rcItem);
    // The closed box of an empty list can be drawn with an item number of -1; that gives null
    // here, and only background and focus are left.
    const Item* const item = GetItem(int(draw->itemID));
    if (!item || !item->bitmap)
        return;
    const CRect place(CPoint(draw->rcItem.left + 5, draw->rcItem.top), CSize(kPictureWidth, kItemHeight));
    if (!isSelected) {
        CommonUIUtil::DrawTransparentBitmap(dc, place, *CBitmap::FromHandle(item->bitmap), RGB(255, 255, 255));
        return;
    }
    CBitmap inverted; // white lines on the highlight
    // A copy, since the bitmap belongs to someone else and is drawn again when the entry isn't
    // selected.
    Image image = item->bitmap->image;
    // Alpha stays and each colour channel becomes alpha minus itself: 0xFFFFFFFF turns into
    // 0xFF000000, and 0xFF000000 into 0xFFFFFFFF. No channel may exceed its alpha, or the
    // subtraction would borrow from the next one.
    for (uint32_t& pixel : image.pixels)
        pixel = (pixel & 0xFF000000) | ((pixel >> 24) * 0x010101 - (pixel & 0xFFFFFF));
    inverted.Attach(CreateBitmapFromImage(std::move(image)));
    // The white ground has become black by now, so black is handed over here where the plain
    // picture has white.
    CommonUIUtil::DrawTransparentBitmap(dc, place, inverted, RGB(0, 0, 0));
}
