// Push buttons, check boxes, radio buttons and group boxes.
#include "Windows/Controls/Button.h"
#include "Windows/Controls/Control.h"
#include "Windows/Controls/ControlClasses.h"
#include "Windows/Controls/ControlDrawing.h"
#include "Windows/DialogWindow.h"
#include "Windows/Drawing/Icon.h"
#include "Windows/Input.h"

namespace {

// One class plays all kinds of buttons and reads its kind from the style each time, so BM_SETSTYLE
// takes effect at once. Mouse and space bar start a press, which m_isPressed remembers, while
// m_isPushed is how the button looks meanwhile. A press that ends properly leads to Click, which
// changes the check and then tells the parent. The drawing derives from these fields, the style
// and the focus.
class ButtonControl : public Control
{
public:
    using Control::Control;

    LRESULT OnMessage(UINT message, WPARAM wParam, LPARAM lParam) override;

private:
    // The types are numbers and not flags, so they are compared after masking and not tested bit
    // by bit.
    DWORD Type() const { return Style() & BS_TYPEMASK; }
    bool IsRadio() const { return Type() == BS_RADIOBUTTON || Type() == BS_AUTORADIOBUTTON; }
    bool IsMark() const // has a box or a circle to check
    {
        // The kinds of check boxes are numbered in a row, with BS_RADIOBUTTON among them. A
        // push-like one has no mark: PaintPushButton shows its check as a pushed button.
        return !(Style() & BS_PUSHLIKE) &&
               (IsRadio() || (Type() >= BS_CHECKBOX && Type() <= BS_AUTO3STATE && Type() != BS_RADIOBUTTON));
    }

    bool IsDefault() const;
    void RedrawDefaultButton() const;
    void SetCheck(UINT check);
    void SetPushed(bool pushed);
    void Click();
    void CheckOnlyThisOfGroup();

    void Paint(HDC dc, const RECT& client, HBRUSH background) override;
    void PaintGroupBox(HDC dc, const RECT& client, HBRUSH background) const;
    void PaintMark(HDC dc, const RECT& client, HBRUSH background) const;
    void PaintPushButton(HDC dc, const RECT& client, HBRUSH background) const;
    void AskOwnerToDraw(HDC dc, const RECT& client) const;
    void PaintFace(HDC dc, RECT rect, UINT align) const;

    // One of the first three BST_ values. The pushed and focus bits are added when BM_GETSTATE
    // asks.
    UINT m_check = BST_UNCHECKED;
    // Follows the pointer in and out during a press with the mouse; BM_SETSTATE can set it without
    // any press.
    bool m_isPushed = false;
    bool m_isPressed = false; // by mouse or space, until it is let go
    // The pointer is over it, until WM_MOUSELEAVE comes.
    bool m_isHot = false;
    // Neither is freed here. When both are set, the bitmap is the one that is drawn.
    HBITMAP m_bitmap = nullptr;
    HICON m_icon = nullptr;
};

// Exists for its initialiser, which registers the class under the name that windows are created
// with.
const bool s_buttonIsRegistered = RegisterControl<ButtonControl>(WC_BUTTON);

// --- State ----------------------------------------------------------------------------------------------------------

// Enter pushes the button that has the focus, or the default button while no other push button has it.
bool ButtonControl::IsDefault() const
{
    return HasFocus() || (Type() == BS_DEFPUSHBUTTON && !IsPushButton(GetFocus()));
}

void ButtonControl::RedrawDefaultButton() const
{
    // The answer has the button's id in its low word and DC_HASDEFID in its high word if there is
    // one. That button looks different depending on where the focus is, so it needs redrawing
    // although nothing about itself has changed.
    const LRESULT answer = SendMessage(GetParent(m_window), DM_GETDEFID, 0, 0);
    if (HIWORD(answer) == DC_HASDEFID)
        InvalidateRect(GetDlgItem(GetParent(m_window), LOWORD(answer)), nullptr, TRUE);
}

void ButtonControl::SetCheck(UINT check)
{
    // The arrow keys move within a group, and Tab enters it where it is checked.
    if (IsRadio())
        SetWindowLongPtr(m_window, GWL_STYLE, check ? Style() | WS_TABSTOP : Style() & ~WS_TABSTOP);
    // Comes after the style, since the tab stop has to be right even when the check stays: a radio
    // button created with WS_TABSTOP loses it when it is told to be unchecked.
    if (m_check == check)
        return;
    m_check = check;
    Redraw();
}

void ButtonControl::SetPushed(bool pushed)
{
    // Moving the mouse during a press calls this again and again, so an unchanged state costs no
    // redraw.
    if (m_isPushed == pushed)
        return;
    m_isPushed = pushed;
    Redraw();
}

void ButtonControl::CheckOnlyThisOfGroup()
{
    // A group starts with a control of that style and ends before the next one.
    const std::vector<HWND> siblings = GetChildWindows(GetParent(m_window));
    const auto self = std::ranges::find(siblings, m_window);
    const auto startsGroup = [](HWND window) { return (GetWindowLongPtr(window, GWL_STYLE) & WS_GROUP) != 0; };
    auto first = self;
    // Stops at the first child of the parent if none before this button starts a group.
    while (first != siblings.begin() && !startsGroup(*first))
        --first;
    // The first one may carry WS_GROUP itself, hence its exception. With A, B, C and D, where A
    // and D start groups, a click on C goes back to A, visits A, B and C and stops at D. Other
    // controls in between are passed over, and so are radio buttons that aren't automatic.
    for (auto each = first; each != siblings.end() && (each == first || !startsGroup(*each)); ++each)
        if (*each != m_window && GetClassName(*each) == WC_BUTTON &&
            (GetWindowLongPtr(*each, GWL_STYLE) & BS_TYPEMASK) == BS_AUTORADIOBUTTON)
            SendMessage(*each, BM_SETCHECK, BST_UNCHECKED, 0);
    SetCheck(BST_CHECKED);
}

void ButtonControl::Click()
{
    // The check changes before the parent hears of the click, so it can ask for the new state
    // right away. Types that aren't automatic change nothing here: their parent sets the check
    // itself.
    switch (Type()) {
    case BS_AUTOCHECKBOX:
        // An indeterminate box becomes unchecked.
        SetCheck(m_check == BST_UNCHECKED ? BST_CHECKED : BST_UNCHECKED);
        break;
    case BS_AUTO3STATE:
        // Goes round from unchecked to checked, indeterminate and back: 0, 1, 2, 0.
        SetCheck((m_check + 1) % 3);
        break;
    case BS_AUTORADIOBUTTON:
        CheckOnlyThisOfGroup();
        break;
    }
    SendCommand(BN_CLICKED); // the parent may destroy the button
}

// --- Messages -------------------------------------------------------------------------------------------------------

LRESULT ButtonControl::OnMessage(UINT message, WPARAM wParam, LPARAM lParam)
{
    // A copy, because handlers of the parent may destroy the button while a message is under way.
    // IsWindow can then still be asked about the handle without touching a member.
    const HWND window = m_window;
    // While the mouse is captured, points come from outside as well and can be negative.
    const auto isInside = [&] {
        const RECT client = Client();
        const POINT point = PointOf(lParam);
        return point.x >= 0 && point.y >= 0 && point.x < client.right && point.y < client.bottom;
    };
    switch (message) {
    case WM_GETDLGCODE:
        if (Type() == BS_GROUPBOX)
            return DLGC_STATIC;
        // The dialog learns from this how keys treat the button. Check boxes and owner-drawn ones
        // say no more than that they are buttons.
        return DLGC_BUTTON | (IsRadio()                    ? UINT(DLGC_RADIOBUTTON)
                              : Type() == BS_DEFPUSHBUTTON ? UINT(DLGC_DEFPUSHBUTTON)
                              : Type() == BS_PUSHBUTTON    ? UINT(DLGC_UNDEFPUSHBUTTON)
                                                           : 0u);
    case WM_NCHITTEST:
        // Lets the mouse through to the controls inside the frame, which are siblings and not
        // children.
        return Type() == BS_GROUPBOX ? LRESULT(HTTRANSPARENT) : HandleCommon(message, wParam, lParam);
    case WM_SETTEXT: {
        const LRESULT result = HandleCommon(message, wParam, lParam);
        Redraw();
        return result;
    }

    case WM_LBUTTONDBLCLK:
        // With BS_NOTIFY the second press is only reported. It doesn't set m_isPressed, so letting
        // go afterwards is no further click. Otherwise it counts as an ordinary press, and quick
        // clicks aren't lost.
        if (Style() & BS_NOTIFY) {
            SendCommand(BN_DOUBLECLICKED);
            return 0;
        }
        [[fallthrough]];
    case WM_LBUTTONDOWN:
        SetFocus(window);
        // The change of focus sends messages whose handlers may have destroyed the button.
        if (!IsWindow(window))
            return 0;
        // Brings the release here even if it happens outside, so the press can end.
        SetCapture(window);
        m_isPressed = true;
        SetPushed(true);
        return 0;
    case WM_MOUSEMOVE:
        // Dragging out releases the look and dragging back restores it. A press by the space bar
        // has no capture, so the mouse doesn't disturb it.
        if (m_isPressed && GetCapture() == window)
            SetPushed(isInside());
        if (!m_isHot) {
            m_isHot = true;
            // A request is good for one WM_MOUSELEAVE, so each entry makes a new one.
            TRACKMOUSEEVENT leave{TME_LEAVE, window};
            TrackMouseEvent(&leave);
            Redraw();
        }
        return 0;
    case WM_MOUSELEAVE:
        m_isHot = false;
        Redraw();
        return 0;
    case WM_LBUTTONUP: {
        // Worked out first, as the next lines reset the press and giving up the capture sends
        // messages. A release whose press began elsewhere is no click.
        const bool isClick = m_isPressed && isInside();
        m_isPressed = false;
        SetPushed(false);
        if (GetCapture() == window)
            ReleaseCapture();
        if (isClick && IsWindow(window))
            Click();
        return 0;
    }
    case WM_CAPTURECHANGED:
        SetPushed(false);
        return 0;
    case WM_KEYDOWN:
        if (wParam != VK_SPACE)
            return HandleCommon(message, wParam, lParam);
        // Repeated WM_KEYDOWN messages of a held key change nothing more; the click waits for the
        // key to come up.
        m_isPressed = true;
        SetPushed(true);
        return 0;
    case WM_KEYUP: {
        if (wParam != VK_SPACE)
            return HandleCommon(message, wParam, lParam);
        // False when the key went down while another control had the focus, so that no click
        // arises here.
        const bool isClick = std::exchange(m_isPressed, false);
        SetPushed(false);
        if (isClick)
            Click();
        return 0;
    }
    case WM_SETFOCUS:
    case WM_KILLFOCUS:
        // Gives up a press that has begun: the key may come up in another window, and this button
        // would stay pushed.
        if (message == WM_KILLFOCUS) {
            m_isPressed = false;
            SetPushed(false);
        }
        HandleCommon(message, wParam, lParam);
        // The look of a default button moves between the focused push button and the dialog's own
        // default, which is redrawn along with it.
        if (IsPushButton(window))
            RedrawDefaultButton();
        if (Style() & BS_NOTIFY)
            SendCommand(message == WM_SETFOCUS ? BN_SETFOCUS : BN_KILLFOCUS);
        return 0;

    case BM_CLICK:
        // Acts at once, without focus, capture or a pushed look in between.
        Click();
        return 0;
    case BM_GETCHECK:
        return m_check;
    case BM_SETCHECK:
        // Sends no BN_CLICKED, so a parent can set the check from its own handler without calling
        // itself.
        SetCheck(UINT(wParam));
        return 0;
    case BM_GETSTATE:
        // Checked, pushed and focused together give 1 + 4 + 8 = 13.
        return m_check | FlagIf(m_isPushed, BST_PUSHED) | FlagIf(HasFocus(), BST_FOCUS);
    case BM_SETSTATE:
        SetPushed(wParam);
        return 0;
    case BM_SETSTYLE:
        // The low word holds what is particular to buttons. The high word stays, with WS_TABSTOP,
        // WS_GROUP and the other general styles.
        SetWindowLongPtr(window, GWL_STYLE, (Style() & 0xFFFF0000) | LOWORD(wParam));
        Redraw();
        return 0;
    case BM_GETIMAGE:
        return wParam == IMAGE_BITMAP ? LRESULT(m_bitmap) : LRESULT(m_icon);
    case BM_SETIMAGE:
        Redraw();
        // The handle set before goes back to the caller, who can then destroy it.
        if (wParam == IMAGE_BITMAP)
            return LRESULT(std::exchange(m_bitmap, reinterpret_cast<HBITMAP>(lParam)));
        return LRESULT(std::exchange(m_icon, reinterpret_cast<HICON>(lParam)));
    default:
        return HandleCommon(message, wParam, lParam);
    }
}

// --- Drawing --------------------------------------------------------------------------------------------------------

void ButtonControl::Paint(HDC dc, const RECT& client, HBRUSH background)
{
    // Text leaves the background visible between its letters. For owner-drawn buttons nothing is
    // filled here; their whole area is the owner's.
    SetBkMode(dc, TRANSPARENT);
    if (Type() == BS_GROUPBOX)
        PaintGroupBox(dc, client, background);
    else if (Type() == BS_OWNERDRAW)
        AskOwnerToDraw(dc, client);
    else if (IsMark())
        PaintMark(dc, client, background);
    else
        PaintPushButton(dc, client, background);
}

void ButtonControl::PaintGroupBox(HDC dc, const RECT& client, HBRUSH background) const
{
    // Only frame and title: what stands inside are other windows.
    const std::wstring text = GetWindowText(m_window);
    const int height = LineHeight();
    BrushHandle line;
    line.color = RGB(214, 214, 214);
    FrameRect(dc, {client.left, client.top + height / 2, client.right, client.bottom}, &line);
    if (text.empty())
        return;
    RECT title{client.left + 9, client.top, client.right - 9, client.top + height};
    RECT measured = title;
    DrawTextW(dc, text, measured, DT_SINGLELINE | DT_CALCRECT);
    // A title that is too long ends 9 pixels before the right edge, so the frame's corner stays
    // visible.
    title.right = std::min(title.right, measured.right);
    // Interrupts the frame behind the title, 3 pixels wider on both sides. Has to come between the
    // frame and the text.
    FillRect(dc, {title.left - 3, title.top, title.right + 3, title.bottom}, background);
    if (!IsEnabled())
        SetTextColor(dc, GetSysColor(COLOR_GRAYTEXT));
    DrawTextW(dc, text, title, DT_SINGLELINE | DT_HIDEPREFIX);
}

// Picture and text, next to each other in the middle or at the side that the style asks for.
void ButtonControl::PaintFace(HDC dc, RECT rect, UINT align) const
{
    const bool isEnabled = IsEnabled();
    // These two styles mean a picture alone. Without them a picture that was set stands beside the
    // text.
    const std::wstring text = Style() & (BS_BITMAP | BS_ICON) ? L"" : GetWindowText(m_window);
    const Image* picture = m_bitmap ? &m_bitmap->image : m_icon ? &m_icon->image : nullptr;
    if (picture) {
        const Image shown = isEnabled ? *picture : MakeDisabledImage(*picture);
        const int gap = text.empty() ? 0 : 4;
        const int width = shown.width + gap + (text.empty() ? 0 : int(MeasureText(text).cx));
        // Picture, gap and text are centred as one block. In 100 pixels, a picture of 16, the gap
        // of 4 and a text of 40 make 60, so the picture starts at 20 and the text at 40.
        const int left = align & DT_CENTER ? (rect.left + rect.right - width) / 2 : int(rect.left);
        const int top = (rect.top + rect.bottom - shown.height) / 2;
        DrawImage(dc, {left, top, left + shown.width, top + shown.height}, shown);
        rect.left = left + shown.width + gap;
        // The text's place follows from the picture now; centring it again would move it away.
        align = DT_LEFT;
    }
    if (!isEnabled)
        SetTextColor(dc, GetSysColor(COLOR_GRAYTEXT));
    const UINT format = align | DT_HIDEPREFIX;
    if (!(Style() & BS_MULTILINE)) {
        DrawTextW(dc, text, rect, format | DT_SINGLELINE | DT_VCENTER);
        return;
    }
    // DT_VCENTER works for single lines only, so wrapped text is measured first and moved down by
    // half of what is left: 26 pixels in 40 start 7 lower. Text that is too high starts at the
    // top.
    RECT measured = rect;
    const int height = DrawTextW(dc, text, measured, format | DT_WORDBREAK | DT_CALCRECT);
    rect.top += std::max(0, int(rect.bottom - rect.top - height) / 2);
    DrawTextW(dc, text, rect, format | DT_WORDBREAK);
}

void ButtonControl::PaintMark(HDC dc, const RECT& client, HBRUSH background) const
{
    constexpr int size = 13, gap = 5;
    FillRect(dc, client, background);
    // The indeterminate state has a frame of its own, while the checked flag is set for any check
    // other than 0.
    UINT state = IsRadio() ? DFCS_BUTTONRADIO : m_check == BST_INDETERMINATE ? DFCS_BUTTON3STATE : DFCS_BUTTONCHECK;
    state |= FlagIf(m_check, DFCS_CHECKED) | FlagIf(m_isPushed, DFCS_PUSHED) | FlagIf(!IsEnabled(), DFCS_INACTIVE);
    const bool isTextLeft = Style() & BS_LEFTTEXT;
    const int left = isTextLeft ? int(client.right) - size : int(client.left);
    DrawFrameControl(dc, {left, client.top, left + size, client.bottom}, DFC_BUTTON, state);

    // The text gets what the mark leaves: 13 pixels and a gap of 5 go off at the mark's side.
    RECT face = client;
    (isTextLeft ? face.right : face.left) += isTextLeft ? -(size + gap) : size + gap;
    PaintFace(dc, face, DT_LEFT);
    if (HasFocus()) {
        const SIZE text = MeasureText(GetWindowText(m_window));
        const int middle = (client.top + client.bottom) / 2;
        // Surrounds the text and not the whole control, and stops where the face ends. Rounding up
        // below keeps an odd height whole: 15 becomes 7 above and 8 below the middle.
        DrawFocusRect(dc, {face.left - 2, middle - text.cy / 2, std::min(face.right, face.left + text.cx + 2),
                           middle + (text.cy + 1) / 2});
    }
}

void ButtonControl::PaintPushButton(HDC dc, const RECT& client, HBRUSH background) const
{
    FillRect(dc, client, background); // behind the rounded corners
    // The first that applies wins: disabled, pushed or checked, under the pointer, default.
    // Checked matters for push-like check boxes and radio buttons.
    UINT state = DFCS_BUTTONPUSH;
    if (!IsEnabled())
        state |= DFCS_INACTIVE;
    else if (m_isPushed || m_check)
        state |= DFCS_PUSHED;
    else if (m_isHot)
        state |= DFCS_HOT;
    else if (IsDefault())
        state |= DFCS_DEFAULT;
    DrawFrameControl(dc, client, DFC_BUTTON, state);
    SetTextColor(dc, GetSysColor(COLOR_BTNTEXT));
    // BS_CENTER is the left and the right bit together, so it serves as the mask. Neither or both
    // of them mean the middle.
    const DWORD side = Style() & BS_CENTER;
    PaintFace(dc, {client.left + 4, client.top + 1, client.right - 4, client.bottom - 1},
              side == BS_LEFT    ? DT_LEFT
              : side == BS_RIGHT ? DT_RIGHT
                                 : DT_CENTER);
    if (HasFocus())
        DrawFocusRect(dc, {client.left + 3, client.top + 3, client.right - 3, client.bottom - 3});
}

void ButtonControl::AskOwnerToDraw(HDC dc, const RECT& client) const
{
    // Can live on the stack, as SendMessage returns after the owner has drawn.
    DRAWITEMSTRUCT item;
    item.CtlType = ODT_BUTTON;
    item.CtlID = UINT(Id());
    // Partial redraws aren't asked for: the owner draws everything from itemState each time.
    item.itemAction = ODA_DRAWENTIRE;
    item.itemState = FlagIf(m_isPushed, ODS_SELECTED) | FlagIf(!IsEnabled(), ODS_DISABLED) |
                     FlagIf(HasFocus(), ODS_FOCUS) | FlagIf(m_isHot, ODS_HOTLIGHT);
    item.hwndItem = m_window;
    item.hDC = dc;
    item.rcItem = client;
    SendMessage(Listener(), WM_DRAWITEM, item.CtlID, reinterpret_cast<LPARAM>(&item));
}

} // namespace
