/*
 * Draws a push button with two states of its own, pressed and filled, and reports them to the
 * parent by WM_NOTIFY. A click arrives as a reflected notification, flips the pressed state and
 * ends in TellDownState, where SetDownState ends too. Keys and focus changes go to the owner
 * instead. The caption of a linked control is kept without its count, so a new count is built from
 * the bare text.
 */
#include "Control/Common/SelectButton.h"

#include "Control/Common/Resources.h"
#include "MFC/DC.h"
#include "Pravik/CommonUIUtil.h"
#include "Pravik/UIMagnifier.h"
#include "Windows/Drawing/SystemColors.h"

// Windows reports the second of two quick clicks as BN_DOUBLECLICKED; with the same handler it
// flips the state like the first.
BEGIN_MESSAGE_MAP(QVxSelectButton, QojButton)
ON_WM_SETFOCUS()
ON_WM_KILLFOCUS()
ON_CONTROL_REFLECT(BN_CLICKED, OnClicked)
ON_CONTROL_REFLECT(BN_DOUBLECLICKED, OnClicked)
END_MESSAGE_MAP()

QVxSelectButton::QVxSelectButton(UINT bitmapId)
{
    constexpr int kSize = 16;
    if (const HBITMAP scaled = CommonUIUtil::GetHBitmapFromMatchedImage(bitmapId)) {
        CBitmap bitmap;
        bitmap.Attach(scaled);
        m_images.Create(kSize, kSize, ILC_COLOR32 | ILC_MASK, 2, 4);
        m_images.AddBitmap(bitmap, RGB(255, 255, 255));
        return;
    }
    m_images.Create(kSize, kSize, ILC_COLOR24 | ILC_MASK, 2, 4);
    m_images.AddBitmap(bitmapId, RGB(0xC0, 0xC0, 0xC0));
}

void QVxSelectButton::PreSubclassWindow()
{
    QojButton::PreSubclassWindow();
    // DrawItem is called for owner-drawn buttons, so this replaces whatever type the dialog
    // template gave.
    ModifyStyle(BS_TYPEMASK, BS_OWNERDRAW);
}

// --- States ----------------------------------------------------------------------------------------------------------

void QVxSelectButton::SetDownState(bool isDown)
{
    m_isDown = isDown;
    TellDownState(false);
}

void QVxSelectButton::SetFilledState(bool isFilled)
{
    // The new state is stored in any case. Without a change, or before the window exists, nobody
    // is told.
    if (std::exchange(m_isFilled, isFilled) == isFilled || !m_hWnd)
        return;
    QVxSelectButtonFilled notice{{}, isFilled};
    PrepNMHDR(notice.hdr, QVXN_SELECT_BUTTON_FILLED);
    Invalidate();
    Notify(GetParent(), notice.hdr);
}

void QVxSelectButton::SetColor(const JOxColor& color)
{
    m_color = color;
    if (m_hWnd)
        Invalidate();
}

// The parent hears of the click, too.
BOOL QVxSelectButton::OnClicked()
{
    // A button that keeps its state still reports the click, with isDown unchanged. It then takes
    // a call of SetDownState to change it.
    if (!m_keepsDownState)
        m_isDown = !m_isDown;
    TellDownState(true);
    return FALSE;
}

// --- The count -------------------------------------------------------------------------------------------------------

void QVxSelectButton::SetLinkedControlID(int id)
{
    if (id == m_linkedControl)
        return;
    CWnd* parent = GetParent();
    // The previous control gets its bare caption back, or the last count would stay on it.
    if (CWnd* before = m_linkedControl == -1 ? nullptr : parent->GetDlgItem(m_linkedControl))
        before->SetWindowText(m_labelText);
    m_linkedControl = id;
    if (const CWnd* label = id == -1 ? nullptr : parent->GetDlgItem(id))
        label->GetWindowText(m_labelText);
}

void QVxSelectButton::UpdateButtonLabelCount(int count)
{
    // The selection set may outlive the dialog's windows.
    CWnd* label = m_linkedControl == -1 || !m_hWnd ? nullptr : GetParent()->GetDlgItem(m_linkedControl);
    if (!label)
        return;
    // "Faces" with 4 becomes "Faces (4)", an empty caption "(4)". The label is measured in its own
    // font and resized to fit, without being moved.
    const CString text = m_labelText + (m_labelText.IsEmpty() ? L"(" : L" (") + std::to_wstring(count) + L")";
    CClientDC dc(label);
    dc.SelectObject(label->GetFont());
    const CSize size = dc.GetTextExtent(text);
    label->SetWindowPos(nullptr, 0, 0, size.cx, size.cy, SWP_NOMOVE | SWP_NOZORDER | SWP_NOACTIVATE);
    label->SetWindowText(text);
}

// --- Notifications ---------------------------------------------------------------------------------------------------

void QVxSelectButton::PrepNMHDR(NMHDR& header, int code) const
{
    header = {m_hWnd, uintptr_t(GetDlgCtrlID()), code};
}

LRESULT QVxSelectButton::Notify(CWnd* receiver, NMHDR& header) const
{
    // SendMessage returns when the receiver is done, so the notices can live on the caller's
    // stack. Without a receiver the answer is 0, which for a key means not taken.
    return receiver ? receiver->SendMessage(WM_NOTIFY, header.idFrom, reinterpret_cast<LPARAM>(&header)) : 0;
}

// The parent may delete the button when it hears of it.
void QVxSelectButton::TellDownState(bool isByUser)
{
    if (!m_hWnd)
        return;
    Invalidate();
    QVxSelectButtonDown notice{{}, m_isDown, isByUser};
    PrepNMHDR(notice.hdr, QVXN_SELECT_BUTTON_DOWN);
    Notify(GetParent(), notice.hdr);
}

BOOL QVxSelectButton::PreTranslateMessage(MSG* message)
{
    // TRUE ends the handling of the message, so a key that the owner takes doesn't reach the
    // button's window procedure.
    return message->message == WM_KEYDOWN ? OnKeyDownMessage(*message) : CWnd::PreTranslateMessage(message);
}

bool QVxSelectButton::OnKeyDownMessage(const MSG& message)
{
    NMKEY notice{{}, UINT(message.wParam), HIWORD(message.lParam)};
    PrepNMHDR(notice.hdr, NM_KEYDOWN);
    return Notify(GetOwner(), notice.hdr) != 0;
}

void QVxSelectButton::OnSetFocus(CWnd* old)
{
    QojButton::OnSetFocus(old);
    NMHDR notice;
    PrepNMHDR(notice, NM_SETFOCUS);
    Notify(GetOwner(), notice);
}

void QVxSelectButton::OnKillFocus(CWnd* next)
{
    QojButton::OnKillFocus(next);
    NMHDR notice;
    PrepNMHDR(notice, NM_KILLFOCUS);
    Notify(GetOwner(), notice);
}

// --- Drawing ---------------------------------------------------------------------------------------------------------

void QVxSelectButton::DrawItem(DRAWITEMSTRUCT* draw)
{
    CDC& dc = *CDC::FromHandle(draw->hDC);
    CRect rect = draw->rcItem;
    // The look follows m_isDown and not the item state from Windows, so holding the mouse down
    // changes nothing until the click is complete.
    if (m_isDown) {
        CBitmap pattern;
        pattern.LoadBitmap(IDB_SELECT_BUTTON_DOWN);
        CBrush brush;
        brush.CreatePatternBrush(pattern);
        dc.FillRect(rect, &brush);
    } else {
        CBrush brush(dc.GetBkColor());
        dc.FillRect(rect, &brush);
    }
    DrawContents(dc, rect);
    dc.DrawEdge(&rect, m_isDown ? EDGE_SUNKEN : EDGE_RAISED, BF_RECT);

    // DrawEdge has left the rectangle as it was, so the focus frame is measured from the outside:
    // an edge of 2 pixels puts it 3 pixels in.
    rect.DeflateRect(GetSystemMetrics(SM_CXEDGE) + 1, GetSystemMetrics(SM_CYEDGE) + 1);
    if (GetFocus() == this)
        dc.DrawFocusRect(rect);
}

HICON QVxSelectButton::GetIconFromImageList()
{
    return m_images.GetImageList()->ExtractIcon(IsDrawFilled() ? 0 : 1);
}

// The picture, then the text, then the bar below both.
void QVxSelectButton::DrawContents(CDC& dc, const CRect& rect)
{
    constexpr int kBarLift = 2;
    CString text;
    GetWindowText(text);
    // Picture, gap and text are centred as one block. In 100 by 24 pixels, a picture of 16 by 16,
    // a gap of 2 and a text 40 wide put left at 21, top at 4 and textLeft at 39. A colour lifts
    // picture and text by 2, which puts the bar at 2 + 16 + 1 = 19. The pressed state moves
    // everything right and down by 1.
    const CSize image = m_images.GetImageSize(), extent = dc.GetTextExtent(text);
    const int gap = GetSystemMetrics(SM_CYEDGE), shift = m_isDown ? 1 : 0;
    const bool hasColor = m_color != JOxColor::notAColor;
    const int lift = hasColor ? kBarLift : 0;
    const int left = rect.left + (rect.Width() - image.cx - gap - extent.cx) / 2 + shift;
    const int top = rect.top + (rect.Height() - image.cy) / 2 + shift - lift;
    const int textLeft = left + image.cx + gap;

    const UINT state = IsWindowEnabled() ? DSS_NORMAL : DSS_DISABLED;
    if (const HICON icon = GetIconFromImageList()) {
        dc.DrawState({left, top}, image, icon, state);
        DestroyIcon(icon);
    }
    if (!text.IsEmpty()) {
        dc.SetBkMode(TRANSPARENT);
        dc.DrawState({textLeft, rect.top + (rect.Height() - extent.cy) / 2 + shift - lift}, extent, text, state);
    }
    if (hasColor) {
        const int height = QOxQojUIMagnifier::Get()->Scale(2, QOxQojUIMagnifier::Vertical);
        const int barTop = top + image.cy + 1;
        // The fraction is cut off: 1 gives 255, and 0.5 gives 127.
        const auto part = [](float value) { return int(value * 255); };
        dc.FillSolidRect(CRect(left + 1, barTop, textLeft + extent.cx - 1, barTop + height),
                         RGB(part(m_color.red), part(m_color.green), part(m_color.blue)));
    }
}
