// Static controls: texts, frames, lines and pictures.
#include "Windows/Controls/Control.h"
#include "Windows/Controls/ControlClasses.h"
#include "Windows/Controls/ControlDrawing.h"
#include "Windows/Controls/Static.h"
#include "Windows/Drawing/Icon.h"

namespace {

// What is drawn follows from the type bits of the window style, read afresh at each paint. The two
// picture handles are kept but not destroyed here, so they stay the property of whoever set them.
class StaticControl : public Control
{
public:
    using Control::Control;

    LRESULT OnMessage(UINT message, WPARAM wParam, LPARAM lParam) override;

private:
    // The types are numbers that share the low style bits, not separate flags, so they have to be
    // masked out and compared as a whole.
    DWORD Type() const { return Style() & SS_TYPEMASK; }
    bool IsPicture() const { return Type() == SS_ICON || Type() == SS_BITMAP; }
    // A bitmap takes precedence when both handles are set, and the result is null when neither is.
    const Image* Picture() const { return m_bitmap ? &m_bitmap->image : m_icon ? &m_icon->image : nullptr; }
    LRESULT SetImage(UINT type, LPARAM handle);

    void Paint(HDC dc, const RECT& client, HBRUSH background) override;
    void PaintText(HDC dc, RECT client) const;
    void PaintPicture(HDC dc, const RECT& client) const;
    bool PaintShape(HDC dc, const RECT& client) const;
    void AskOwnerToDraw(HDC dc, const RECT& client) const;

    HBITMAP m_bitmap = nullptr;
    HICON m_icon = nullptr;
};

const bool s_staticIsRegistered = RegisterControl<StaticControl>(WC_STATIC);

// Puts the handle into the slot for its type and returns the one it displaces, so that the caller
// can free it. Any type but IMAGE_BITMAP goes to the icon slot.
LRESULT StaticControl::SetImage(UINT type, LPARAM handle)
{
    const LRESULT old = type == IMAGE_BITMAP ? LRESULT(std::exchange(m_bitmap, reinterpret_cast<HBITMAP>(handle)))
                                             : LRESULT(std::exchange(m_icon, reinterpret_cast<HICON>(handle)));
    // The control becomes as large as its picture, unless that is to stand in its middle.
    if (const Image* picture = Picture(); picture && IsPicture() && !(Style() & SS_CENTERIMAGE))
        SetWindowPos(m_window, nullptr, 0, 0, picture->width, picture->height,
                     SWP_NOMOVE | SWP_NOZORDER | SWP_NOACTIVATE);
    // Needed besides the resizing, because a new picture of the same size, or one in a centred
    // control, leaves the bounds as they were.
    Redraw();
    return old;
}

LRESULT StaticControl::OnMessage(UINT message, WPARAM wParam, LPARAM lParam)
{
    const bool notifies = Style() & SS_NOTIFY;
    switch (message) {
    case WM_GETDLGCODE:
        return DLGC_STATIC;
    // HTTRANSPARENT passes the mouse on to the window beneath, such as the dialog, so a control
    // without SS_NOTIFY lets clicks through.
    case WM_NCHITTEST:
        return notifies ? HTCLIENT : HTTRANSPARENT;
    case WM_SETTEXT: {
        // The text has to be stored before the redraw, which reads it back from the window.
        const LRESULT result = HandleCommon(message, wParam, lParam);
        Redraw();
        return result;
    }
    case WM_LBUTTONDOWN:
    case WM_LBUTTONDBLCLK:
        if (notifies)
            SendCommand(message == WM_LBUTTONDOWN ? STN_CLICKED : STN_DBLCLK);
        return 0;
    case WM_ENABLE:
        HandleCommon(message, wParam, lParam);
        if (notifies)
            SendCommand(wParam ? STN_ENABLE : STN_DISABLE);
        return 0;
    case STM_SETIMAGE:
        return SetImage(UINT(wParam), lParam);
    case STM_GETIMAGE:
        return wParam == IMAGE_BITMAP ? LRESULT(m_bitmap) : LRESULT(m_icon);
    case STM_SETICON:
        // This message carries the icon in wParam, where STM_SETIMAGE has the picture type.
        return SetImage(IMAGE_ICON, LPARAM(wParam));
    case STM_GETICON:
        return LRESULT(m_icon);
    default:
        return HandleCommon(message, wParam, lParam);
    }
}

// Owner-drawn and shape types return before the background is filled, so the inside of a frame is
// not painted here.
void StaticControl::Paint(HDC dc, const RECT& client, HBRUSH background)
{
    SetBkMode(dc, TRANSPARENT);
    if (Type() == SS_OWNERDRAW)
        return AskOwnerToDraw(dc, client);
    if (PaintShape(dc, client))
        return;
    FillRect(dc, client, background);
    if (IsPicture())
        PaintPicture(dc, client);
    else
        PaintText(dc, client);
}

void StaticControl::PaintText(HDC dc, RECT client) const
{
    const DWORD type = Type();
    UINT format = type == SS_CENTER ? DT_CENTER : type == SS_RIGHT ? DT_RIGHT : DT_LEFT;
    // DT_HIDEPREFIX still consumes the ampersand but draws no underline: "&Name" appears as
    // "Name".
    format |= Style() & SS_NOPREFIX ? DT_NOPREFIX : DT_HIDEPREFIX;
    // An ellipsis style forces a single line and wins over wrapping. The word ellipsis is treated
    // like the end ellipsis.
    if (Style() & SS_ELLIPSISMASK)
        format |= DT_SINGLELINE | ((Style() & SS_ELLIPSISMASK) == SS_PATHELLIPSIS ? DT_PATH_ELLIPSIS : DT_END_ELLIPSIS);
    else if (type == SS_SIMPLE || Style() & SS_CENTERIMAGE)
        format |= DT_SINGLELINE;
    else if (type != SS_LEFTNOWORDWRAP)
        format |= DT_WORDBREAK;
    // DT_VCENTER works on single lines only. SS_CENTERIMAGE has ensured DT_SINGLELINE in one of
    // the branches above.
    if (Style() & SS_CENTERIMAGE)
        format |= DT_VCENTER;
    if (!IsEnabled())
        SetTextColor(dc, GetSysColor(COLOR_GRAYTEXT));
    DrawTextW(dc, GetWindowText(m_window), client, format);
}

void StaticControl::PaintPicture(HDC dc, const RECT& client) const
{
    const Image* picture = Picture();
    if (!picture)
        return;
    // The picture keeps its own size. In a client 100 wide, a picture 32 wide starts at 34; one
    // 120 wide starts at -10 and loses the same amount on both sides.
    const bool isCentered = Style() & SS_CENTERIMAGE;
    const int left = isCentered ? (client.right - picture->width) / 2 : 0;
    const int top = isCentered ? (client.bottom - picture->height) / 2 : 0;
    DrawImage(dc, {left, top, left + picture->width, top + picture->height}, *picture);
}

bool StaticControl::PaintShape(HDC dc, const RECT& client) const
{
    RECT rect = client;
    // Relies on black, grey and white having consecutive values in both groups: SS_GRAYFRAME is
    // SS_BLACKFRAME + 1 and so gets COLOR_BTNSHADOW.
    const auto color = [](DWORD first, DWORD type) {
        return GetSysColorBrush(type == first ? COLOR_WINDOWFRAME : type == first + 1 ? COLOR_BTNSHADOW : COLOR_WINDOW);
    };
    switch (const DWORD type = Type()) {
    case SS_BLACKRECT:
    case SS_GRAYRECT:
    case SS_WHITERECT:
        FillRect(dc, rect, color(SS_BLACKRECT, type));
        return true;
    case SS_BLACKFRAME:
    case SS_GRAYFRAME:
    case SS_WHITEFRAME:
        FrameRect(dc, rect, color(SS_BLACKFRAME, type));
        return true;
    case SS_ETCHEDHORZ:
        DrawEdge(dc, rect, BDR_SUNKENOUTER, BF_TOP | BF_FLAT);
        return true;
    case SS_ETCHEDVERT:
        DrawEdge(dc, rect, BDR_SUNKENOUTER, BF_LEFT | BF_FLAT);
        return true;
    case SS_ETCHEDFRAME:
        DrawEdge(dc, rect, BDR_SUNKENOUTER, BF_RECT | BF_FLAT);
        return true;
    default:
        return false;
    }
}

// SendMessage returns only after the owner has handled the message, so the structure can live on
// the stack and the device context is still valid while the owner draws.
void StaticControl::AskOwnerToDraw(HDC dc, const RECT& client) const
{
    DRAWITEMSTRUCT item;
    item.CtlType = ODT_STATIC;
    item.CtlID = UINT(Id());
    item.itemAction = ODA_DRAWENTIRE;
    item.itemState = FlagIf(!IsEnabled(), ODS_DISABLED);
    item.hwndItem = m_window;
    item.hDC = dc;
    item.rcItem = client;
    SendMessage(Listener(), WM_DRAWITEM, item.CtlID, reinterpret_cast<LPARAM>(&item));
}

} // namespace
