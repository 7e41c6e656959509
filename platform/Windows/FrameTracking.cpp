// What the mouse does to a window's frame: moving, sizing, closing and scrolling.
#include "Windows/WindowTree.h"

#include "Windows/Drawing/SystemColors.h"
#include "Windows/Screen.h"

// --- Scroll bars ---------------------------------------------------------------------------------------------------

RECT GetScrollBarRect(const Window& window, int bar)
{
    // The bars lie just outside the client area, the vertical one to its right and the horizontal
    // one below it.
    const RECT client = GetClientOnScreen(window);
    return bar == SB_VERT
               ? RECT{client.right, client.top, client.right + GetSystemMetrics(SM_CXVSCROLL), client.bottom}
               : RECT{client.left, client.bottom, client.right, client.bottom + GetSystemMetrics(SM_CYHSCROLL)};
}

static DWORD StyleOfBar(int bar)
{
    // Any other value stands for both bars at once.
    return bar == SB_VERT ? WS_VSCROLL : bar == SB_HORZ ? WS_HSCROLL : WS_VSCROLL | WS_HSCROLL;
}

int SetScrollInfo(HWND handle, int bar, const SCROLLINFO& info, BOOL redraw)
{
    const std::shared_ptr<Window> window = HoldWindow(handle);
    if (!window || (bar != SB_HORZ && bar != SB_VERT))
        return 0;
    // Range, page and position are taken in this order because each is limited by those before it.
    SCROLLINFO& own = window->bars[bar];
    if (info.fMask & SIF_RANGE) {
        own.nMin = info.nMin;
        own.nMax = std::max(info.nMin, info.nMax);
    }
    if (info.fMask & SIF_PAGE)
        own.nPage = std::min(info.nPage, UINT(own.nMax - own.nMin + 1));
    if (info.fMask & SIF_POS)
        own.nPos = info.nPos;
    // The last position leaves a full page in view: for 0 to 99 with a page of 10 it is 90. The
    // inner max keeps the upper limit from falling below nMin when the range has shrunk under an
    // earlier page. This runs whatever the mask says, so a smaller range also pulls the position
    // back.
    own.nPos = std::clamp(own.nPos, own.nMin, std::max(own.nMin, own.nMax - std::max(int(own.nPage) - 1, 0)));
    if (info.fMask & (SIF_RANGE | SIF_PAGE)) {
        // A bar is needed when the range holds more than one page: 0 to 99 needs it with a page of
        // 99, but not with 100. A page of 0 counts as 1.
        const bool isNeeded = own.nMax - own.nMin >= std::max(int(own.nPage), 1);
        // With SIF_DISABLENOSCROLL a bar that isn't needed is left as it is instead of being
        // hidden.
        if (isNeeded || !(info.fMask & SIF_DISABLENOSCROLL))
            ShowScrollBar(handle, bar, isNeeded);
    }
    if (redraw && (window->style & StyleOfBar(bar)))
        RedrawFrame(handle);
    // The position after limiting, which may differ from the one passed in.
    return own.nPos;
}

BOOL GetScrollInfo(HWND handle, int bar, SCROLLINFO* info)
{
    const Window* window = FindWindowData(handle);
    if (!window || (bar != SB_HORZ && bar != SB_VERT))
        return FALSE;
    const SCROLLINFO& own = window->bars[bar];
    // Fields that the mask doesn't ask for keep the caller's values.
    if (info->fMask & SIF_RANGE) {
        info->nMin = own.nMin;
        info->nMax = own.nMax;
    }
    if (info->fMask & SIF_PAGE)
        info->nPage = own.nPage;
    if (info->fMask & SIF_POS)
        info->nPos = own.nPos;
    if (info->fMask & SIF_TRACKPOS)
        info->nTrackPos = own.nTrackPos;
    return TRUE;
}

BOOL ShowScrollBar(HWND handle, int bar, BOOL show)
{
    const std::shared_ptr<Window> window = HoldWindow(handle);
    if (!window)
        return FALSE;
    const DWORD style = show ? window->style | StyleOfBar(bar) : window->style & ~StyleOfBar(bar);
    // An unchanged style ends here, so SetScrollInfo can call this each time without setting off a
    // new frame layout.
    if (style == window->style)
        return TRUE;
    window->style = style;
    // Nothing moves; SWP_FRAMECHANGED has the client area worked out anew, as the bar takes space
    // from it or gives it back.
    return SetWindowPos(handle, nullptr, 0, 0, 0, 0,
                        SWP_NOSIZE | SWP_NOMOVE | SWP_NOZORDER | SWP_NOACTIVATE | SWP_FRAMECHANGED);
}

namespace {

void PressScrollBar(const Window& window, int bar, POINT screen)
{
    // The trackers below outlive this call, so they capture the handle and not the reference to
    // the window.
    const HWND handle = window.handle;
    const bool isVertical = bar == SB_VERT;
    const UINT message = isVertical ? WM_VSCROLL : WM_HSCROLL;
    const RECT rect = GetScrollBarRect(window, bar);
    const ScrollBarParts parts = GetScrollBarParts(rect, isVertical, window.bars[bar]);
    const auto along = [isVertical](POINT point) { return isVertical ? point.y : point.x; };
    // Beside the thumb, the press scrolls once by a line or a page; the tracker then just waits
    // for the release to report the end.
    if (!IsIn(parts.thumb, screen)) {
        const UINT code = IsIn(parts.back, screen)                                     ? SB_LINEUP
                          : IsIn(parts.forward, screen)                                ? SB_LINEDOWN
                          : along(screen) < along({parts.thumb.left, parts.thumb.top}) ? SB_PAGEUP
                                                                                       : SB_PAGEDOWN;
        SendMessage(handle, message, code, 0);
        SetMouseTracker([=](POINT, bool isReleased) {
            if (isReleased)
                SendMessage(handle, message, SB_ENDSCROLL, 0);
        });
        return;
    }

    // A copy from the moment of the press: the drag is measured from here, so rounding doesn't add
    // up and a position set by the handler doesn't shift it.
    const SCROLLINFO start = window.bars[bar];
    // The pixels the thumb can travel: the space between the arrows less its own length. With 168
    // between them and a thumb of 28, that is 140.
    const int track = along({parts.forward.left, parts.forward.top}) - along({parts.back.right, parts.back.bottom}) -
                      (along({parts.thumb.right, parts.thumb.bottom}) - along({parts.thumb.left, parts.thumb.top}));
    // How many positions lie beyond nMin: 0 to 99 with a page of 10 gives 90.
    const int range = start.nMax - start.nMin + 1 - std::max(1, int(start.nPage));
    SetMouseTracker([=](POINT point, bool isReleased) {
        // Looked up at each event, as the window may have been destroyed during the drag.
        Window* scrolled = FindWindowData(handle);
        if (!scrolled)
            return;
        // With 140 pixels for 90 positions, a move of 70 gives 45. The product is formed in 64
        // bits so that a large range can't overflow it, and a thumb without room to travel doesn't
        // move.
        const int moved = track > 0 ? int(int64_t(along(point) - along(screen)) * range / track) : 0;
        const int position = std::clamp(start.nPos + moved, start.nMin, start.nMin + range);
        // The message has just 16 bits for the position; the full value can be read with
        // SIF_TRACKPOS. nPos isn't touched here: the window sets it in answer to the message.
        scrolled->bars[bar].nTrackPos = position;
        SendMessage(handle, message, MAKEWPARAM(isReleased ? SB_THUMBPOSITION : SB_THUMBTRACK, position), 0);
        if (isReleased)
            SendMessage(handle, message, SB_ENDSCROLL, 0);
    });
}

// --- Moving and sizing ---------------------------------------------------------------------------------------------

// The dragged edge of WM_SIZING for a place on the frame; 0: the window moves.
UINT EdgeOf(int hitCode)
{
    switch (hitCode) {
    case HTLEFT:
        return WMSZ_LEFT;
    case HTRIGHT:
        return WMSZ_RIGHT;
    case HTTOP:
        return WMSZ_TOP;
    case HTTOPLEFT:
        return WMSZ_TOPLEFT;
    case HTTOPRIGHT:
        return WMSZ_TOPRIGHT;
    case HTBOTTOM:
        return WMSZ_BOTTOM;
    case HTBOTTOMLEFT:
        return WMSZ_BOTTOMLEFT;
    case HTBOTTOMRIGHT:
        return WMSZ_BOTTOMRIGHT;
    default:
        return 0;
    }
}

RECT Dragged(RECT rect, UINT edge, int dx, int dy)
{
    // Edge 0 shifts the four sides alike and keeps the size; a corner such as WMSZ_TOPLEFT moves
    // the two sides that meet there.
    const bool moves = edge == 0;
    if (moves || edge == WMSZ_LEFT || edge == WMSZ_TOPLEFT || edge == WMSZ_BOTTOMLEFT)
        rect.left += dx;
    if (moves || edge == WMSZ_RIGHT || edge == WMSZ_TOPRIGHT || edge == WMSZ_BOTTOMRIGHT)
        rect.right += dx;
    if (moves || edge == WMSZ_TOP || edge == WMSZ_TOPLEFT || edge == WMSZ_TOPRIGHT)
        rect.top += dy;
    if (moves || edge == WMSZ_BOTTOM || edge == WMSZ_BOTTOMLEFT || edge == WMSZ_BOTTOMRIGHT)
        rect.bottom += dy;
    return rect;
}

} // namespace

void DragFrame(HWND handle, UINT edge, POINT start)
{
    // The rectangle at the press. Each step is worked out from it and the whole way of the mouse,
    // so changes made by a WM_SIZING handler don't pile up.
    RECT before;
    GetWindowRect(handle, &before);
    SendMessage(handle, WM_ENTERSIZEMOVE, 0, 0);
    SetMouseTracker([=](POINT point, bool isReleased) {
        if (!IsWindow(handle))
            return;
        RECT rect = Dragged(before, edge, point.x - start.x, point.y - start.y), now;
        GetWindowRect(handle, &now);
        // A mouse event that changes nothing sends no message and moves nothing.
        if (rect != now) {
            // The handler gets a pointer to the rectangle and may correct it before the window is
            // moved.
            SendMessage(handle, edge ? WM_SIZING : WM_MOVING, edge, reinterpret_cast<LPARAM>(&rect));
            // The rectangle is in screen coordinates up to here, but MoveWindow takes those of the
            // parent.
            MapWindowPoints(nullptr, GetAncestor(handle, GA_PARENT), &rect);
            MoveWindow(handle, rect.left, rect.top, rect.right - rect.left, rect.bottom - rect.top);
        }
        // Sent even if the window didn't move, to match the WM_ENTERSIZEMOVE from the start.
        if (isReleased)
            SendMessage(handle, WM_EXITSIZEMOVE, 0, 0);
    });
}

void PressFrame(HWND handle, int hitCode, POINT screen)
{
    const std::shared_ptr<Window> window = HoldWindow(handle);
    if (!window)
        return;
    if (hitCode == HTVSCROLL || hitCode == HTHSCROLL)
        PressScrollBar(*window, hitCode == HTVSCROLL ? SB_VERT : SB_HORZ, screen);
    else if (hitCode == HTCLOSE)
        SetMouseTracker([handle](POINT point, bool isReleased) {
            // Closing waits for the release, and the mouse must still be on the button then, so
            // the user can change their mind by moving off it.
            if (isReleased && IsIn(GetCloseButton(handle), point))
                SendMessage(handle, WM_SYSCOMMAND, SC_CLOSE, MAKELPARAM(point.x, point.y));
        });
    else if (hitCode == HTCAPTION || EdgeOf(hitCode))
        SendMessage(handle, WM_SYSCOMMAND, (hitCode == HTCAPTION ? SC_MOVE : SC_SIZE) | EdgeOf(hitCode),
                    MAKELPARAM(screen.x, screen.y));
}
