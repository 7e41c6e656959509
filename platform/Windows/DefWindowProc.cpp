// What a window does with a message that it doesn't handle itself.
#include "Windows/WindowTree.h"

#include "Windows/Drawing/Icon.h"
#include "Windows/Drawing/SystemColors.h"
#include "Windows/Input.h"
#include "Windows/Screen.h"
#include "Windows/System/Help.h"

#include <cwchar>

namespace {

// A window that isn't a child has nobody above it and gets 0, which callers read as "no answer". A
// parent that also ends up in DefWindowProc passes these messages on in turn, so they climb until
// a window answers or a window that isn't a child is reached.
LRESULT PassToParent(const Window& window, UINT message, WPARAM wParam, LPARAM lParam)
{
    return window.IsChild() ? SendMessage(window.parent->handle, message, wParam, lParam) : 0;
}

// Turns the window's rectangle into that of its client area, in place, since WM_NCCALCSIZE expects
// the answer in the rectangle that it brought.
void CalculateClientArea(const Window& window, RECT& rect)
{
    const RECT margins = GetFrameMargins(window.style, window.exStyle);
    rect = {rect.left + margins.left, rect.top + margins.top, rect.right - margins.right, rect.bottom - margins.bottom};
    // The scroll bars lie inside the frame at the right and the bottom, so the left and top of the
    // client area don't depend on them.
    if (window.style & WS_VSCROLL)
        rect.right -= GetSystemMetrics(SM_CXVSCROLL);
    if (window.style & WS_HSCROLL)
        rect.bottom -= GetSystemMetrics(SM_CYHSCROLL);
}

// Takes a screen point. The order of the tests decides where areas overlap: the scroll bars and
// the close button come before the sizing border, whose wide corner zones could otherwise claim
// their clicks.
int HitFrame(const Window& window, POINT point)
{
    const RECT rect = GetScreenRect(window);
    if (!IsIn(rect, point))
        return HTNOWHERE;
    if (IsIn(GetClientOnScreen(window), point))
        return HTCLIENT;
    if (window.style & WS_VSCROLL && IsIn(GetScrollBarRect(window, SB_VERT), point))
        return HTVSCROLL;
    if (window.style & WS_HSCROLL && IsIn(GetScrollBarRect(window, SB_HORZ), point))
        return HTHSCROLL;
    if (IsIn(GetCloseButton(window.handle), point))
        return HTCLOSE;
    // A maximized window can't be sized by its edges, so its border falls through to the caption
    // test below.
    if (window.style & WS_THICKFRAME && !(window.style & WS_MAXIMIZE)) {
        // Corners reach four borders along each edge, to be easier to hit. With a border of 4 and
        // a window at 100, 50, the point 110, 52 lies in the top border and left of 116, so it is
        // HTTOPLEFT; a point at 120, 52 in a wide window is only HTTOP.
        const int border = GetSystemMetrics(SM_CXFRAME), corner = 4 * border;
        const bool left = point.x < rect.left + border, right = point.x >= rect.right - border;
        const bool top = point.y < rect.top + border, bottom = point.y >= rect.bottom - border;
        const bool nearLeft = point.x < rect.left + corner, nearRight = point.x >= rect.right - corner;
        const bool nearTop = point.y < rect.top + corner, nearBottom = point.y >= rect.bottom - corner;
        // The corners must be tested before the edges, because a point in a corner zone also lies
        // on an edge.
        if ((top && nearLeft) || (left && nearTop))
            return HTTOPLEFT;
        if ((top && nearRight) || (right && nearTop))
            return HTTOPRIGHT;
        if ((bottom && nearLeft) || (left && nearBottom))
            return HTBOTTOMLEFT;
        if ((bottom && nearRight) || (right && nearBottom))
            return HTBOTTOMRIGHT;
        if (left || right)
            return left ? HTLEFT : HTRIGHT;
        if (top || bottom)
            return top ? HTTOP : HTBOTTOM;
    }
    // WS_CAPTION consists of two bits, one of them WS_BORDER, so a test for nonzero would take a
    // window with a plain border for one with a title.
    const bool hasCaption = (window.style & WS_CAPTION) == WS_CAPTION;
    return hasCaption && point.y < GetClientOnScreen(window).top ? HTCAPTION : HTBORDER;
}

// The result is the answer to WM_SETCURSOR: TRUE says that the cursor is set and that no one else
// needs to choose one.
BOOL ShowCursorFor(const Window& window, int hitCode)
{
    const auto system = [](UINT id) {
        SetCursor(LoadCursorW(nullptr, id));
        return TRUE;
    };
    switch (hitCode) {
    case HTLEFT:
    case HTRIGHT:
        return system(IDC_SIZEWE);
    case HTTOP:
    case HTBOTTOM:
        return system(IDC_SIZENS);
    case HTTOPLEFT:
    case HTBOTTOMRIGHT:
        return system(IDC_SIZENWSE);
    case HTTOPRIGHT:
    case HTBOTTOMLEFT:
        return system(IDC_SIZENESW);
    case HTCLIENT:
        // A class without a cursor leaves the choice to the program, so the present cursor stays
        // and the answer is FALSE.
        if (!window.windowClass || !window.windowClass->info.hCursor)
            return FALSE;
        SetCursor(window.windowClass->info.hCursor);
        return TRUE;
    default:
        return system(IDC_ARROW);
    }
}

BOOL EraseBackground(const Window& window, HDC dc)
{
    // A window without a parent is filled with the desktop colour, whatever brush its class has.
    // Without a brush, FALSE tells the sender that the background is still to be drawn.
    const HBRUSH brush = window.parent ? window.windowClass->info.hbrBackground : GetSysColorBrush(COLOR_BACKGROUND);
    if (!brush)
        return FALSE;
    RECT client;
    GetClientRect(window.handle, &client);
    FillRect(dc, client, brush);
    return TRUE;
}

// The text background and the returned brush use the same colour index, so the cells behind the
// letters don't stand out from the filled area. The brush belongs to the system and must not be
// deleted by the receiver.
HBRUSH GetControlColors(UINT message, HDC dc)
{
    const bool isField = message == WM_CTLCOLOREDIT || message == WM_CTLCOLORLISTBOX;
    const int background = isField ? COLOR_WINDOW : message == WM_CTLCOLORSCROLLBAR ? COLOR_SCROLLBAR : COLOR_BTNFACE;
    SetTextColor(dc, GetSysColor(isField ? COLOR_WINDOWTEXT : COLOR_BTNTEXT));
    SetBkColor(dc, GetSysColor(background));
    return GetSysColorBrush(background);
}

// Splits WM_WINDOWPOSCHANGED into WM_MOVE and WM_SIZE. The handler of the first may destroy the
// window, which is why IsWindow is asked before the second.
void TellOfNewPlace(const Window& window, const WINDOWPOS& position)
{
    const HWND handle = window.handle;
    const RECT client = window.client;
    // WM_MOVE reports the corner of the client area, not that of the window: a window at 100, 50
    // whose client area starts at 4, 23 reports 104, 73.
    if (!(position.flags & SWP_NOMOVE))
        SendMessage(handle, WM_MOVE, 0, MAKELPARAM(window.rect.left + client.left, window.rect.top + client.top));
    if (!(position.flags & SWP_NOSIZE) && IsWindow(handle))
        SendMessage(handle, WM_SIZE,
                    window.IsMinimized()         ? SIZE_MINIMIZED
                    : window.style & WS_MAXIMIZE ? SIZE_MAXIMIZED
                                                 : SIZE_RESTORED,
                    MAKELPARAM(client.right - client.left, client.bottom - client.top));
}

// The low four bits of a system command aren't part of its number, so they are masked off here.
// 0xF012 is SC_MOVE, which is 0xF010, with a 2 that goes on to DragFrame.
void RunSystemCommand(const Window& window, UINT command, POINT screen)
{
    switch (command & 0xFFF0) {
    case SC_MOVE:
    case SC_SIZE:
        // For sizing, the low bits say which edge is dragged, so a bare SC_SIZE does nothing. A
        // bare SC_MOVE needs no edge and starts the drag with 0.
        if (command & 0xF || command == SC_MOVE)
            DragFrame(window.handle, command & 0xF, screen);
        break;
    case SC_CLOSE:
        // Only asks the window to close; its window procedure may still refuse by not passing
        // WM_CLOSE on.
        SendMessage(window.handle, WM_CLOSE, 0, 0);
        break;
    case SC_MINIMIZE:
        ShowWindow(window.handle, SW_MINIMIZE);
        break;
    case SC_MAXIMIZE:
        ShowWindow(window.handle, SW_SHOWMAXIMIZED);
        break;
    case SC_RESTORE:
        ShowWindow(window.handle, SW_RESTORE);
        break;
    }
}

// The window must have a system menu, which the caller checks with GetSystemMenu. The menu is kept
// between openings, so its items are enabled or greyed anew each time.
void ShowSystemMenu(const Window& window, POINT screen)
{
    const HMENU menu = GetSystemMenu(window.handle);
    const auto enable = [&](UINT command, bool isPossible) {
        EnableMenuItem(menu, command, MF_BYCOMMAND | (isPossible ? UINT(MF_ENABLED) : UINT(MF_GRAYED)));
    };
    if (window.style & (WS_MAXIMIZEBOX | WS_MINIMIZEBOX)) { // otherwise the program's choice stays
        enable(SC_RESTORE, window.style & (WS_MAXIMIZE | WS_MINIMIZE));
        enable(SC_MAXIMIZE, window.style & WS_MAXIMIZEBOX && !(window.style & WS_MAXIMIZE));
        enable(SC_MINIMIZE, window.style & WS_MINIMIZEBOX && !window.IsMinimized());
    }
    // Sent after the items are set, so that the program has the last word on them. TRUE in the
    // high word marks the menu as a system menu.
    SendMessage(window.handle, WM_INITMENUPOPUP, WPARAM(menu), MAKELPARAM(0, TRUE));
    // TPM_RETURNCMD makes the call return the chosen command, or 0 if the menu was cancelled.
    // Posting it lets this handler finish before the command runs, which may close the window.
    if (const int command = TrackPopupMenu(menu, TPM_RETURNCMD | TPM_RIGHTBUTTON, screen.x, screen.y, window.handle))
        PostMessage(window.handle, WM_SYSCOMMAND, command, MAKELPARAM(screen.x, screen.y));
}

// F1 asks for help about the control that has the focus.
void AskForHelp(const Window& window)
{
    // The structure lives on the stack, which is enough because SendMessage returns only after the
    // handler is done. When WM_HELP climbs to a parent, it still names the control where it began.
    HELPINFO info;
    info.iCtrlId = int(window.id);
    info.hItemHandle = window.handle;
    GetCursorPos(&info.MousePos);
    SendMessage(window.handle, WM_HELP, 0, reinterpret_cast<LPARAM>(&info));
}

LRESULT HandleKey(const Window& window, UINT message, WPARAM key)
{
    const HWND handle = window.handle;
    // Alt+F4 arrives at the window with the focus, often a control, so the close command goes to
    // its root window. The position -1 tells the receiver of WM_CONTEXTMENU that the menu was
    // asked for by key and not by mouse.
    if (message == WM_KEYDOWN && key == VK_F1)
        AskForHelp(window);
    else if (message == WM_SYSKEYDOWN && key == VK_F4)
        PostMessage(GetAncestor(handle, GA_ROOT), WM_SYSCOMMAND, SC_CLOSE, 0);
    else if ((message == WM_KEYUP && key == VK_APPS) ||
             (message == WM_SYSKEYDOWN && key == VK_F10 && GetKeyState(VK_SHIFT) < 0))
        SendMessage(handle, WM_CONTEXTMENU, reinterpret_cast<WPARAM>(handle), -1);
    return 0;
}

// The size includes the closing zero, the result doesn't: "Hello" with a size of 4 gives "Hel" and
// returns 3. A size of 0 must leave early, because size - 1 would wrap around to a huge number.
LRESULT CopyText(const std::wstring& text, size_t size, wchar_t* buffer)
{
    if (!size)
        return 0;
    const size_t count = text.copy(buffer, size - 1);
    buffer[count] = 0;
    return LRESULT(count);
}

} // namespace

// Builds the menu at the first request and keeps it in the window, which goes on owning it.
// Changes that a program makes to it therefore last, while a later change of WS_THICKFRAME doesn't
// add or remove the Size item.
HMENU GetSystemMenu(HWND handle)
{
    Window* const window = FindWindowData(handle);
    if (!window || !(window->style & WS_SYSMENU))
        return nullptr;
    if (!window->systemMenu) {
        auto menu = std::make_unique<MenuHandle>();
        AppendMenuW(menu.get(), MF_STRING, SC_RESTORE, L"&Restore");
        AppendMenuW(menu.get(), MF_STRING, SC_MOVE, L"&Move");
        if (window->style & WS_THICKFRAME)
            AppendMenuW(menu.get(), MF_STRING, SC_SIZE, L"&Size");
        AppendMenuW(menu.get(), MF_STRING, SC_MINIMIZE, L"Mi&nimize");
        AppendMenuW(menu.get(), MF_STRING, SC_MAXIMIZE, L"Ma&ximize");
        AppendMenuW(menu.get(), MF_SEPARATOR);
        AppendMenuW(menu.get(), MF_STRING, SC_CLOSE, L"&Close\tAlt+F4");
        window->systemMenu = std::move(menu);
    }
    return window->systemMenu.get();
}

// Spares the message when no part of the window can be seen. The 1 in place of a region stands for
// the whole frame.
void RedrawFrame(HWND window)
{
    if (GetVisibleRegion(window, true).IsEmpty())
        return;
    SendMessage(window, WM_NCPAINT, 1, 0);
}

LRESULT DefWindowProc(HWND handle, UINT message, WPARAM wParam, LPARAM lParam)
{
    // Holding the window keeps its data alive to the end of this call, even when WM_CLOSE or a
    // handler called from here destroys it. The helpers above take plain references and rely on
    // this.
    const std::shared_ptr<Window> window = HoldWindow(handle);
    if (!window)
        return 0;
    switch (message) {
    // Life and text
    case WM_NCCREATE:
        window->text = reinterpret_cast<const CREATESTRUCT*>(lParam)->lpszName;
        return TRUE;
    case WM_CLOSE:
        DestroyWindow(handle);
        return 0;
    case WM_SETTEXT:
        window->text = lParam ? reinterpret_cast<const wchar_t*>(lParam) : L"";
        // Only a caption shows the text in the frame, so other windows need no repaint of it here.
        if ((window->style & WS_CAPTION) == WS_CAPTION)
            RedrawFrame(handle);
        return TRUE;
    case WM_GETTEXTLENGTH:
        return LRESULT(window->text.size());
    case WM_GETTEXT:
        return CopyText(window->text, wParam, reinterpret_cast<wchar_t*>(lParam));
    case WM_GETICON:
        // The mask leaves index 0 or 1, for the small and the big icon. ICON_SMALL2, which is 2,
        // thus gets the small one.
        return reinterpret_cast<LRESULT>(window->icons[wParam & 1]);
    case WM_SETICON:
        // The previous icon goes back to the sender, who can then restore or destroy it.
        return reinterpret_cast<LRESULT>(std::exchange(window->icons[wParam & 1], reinterpret_cast<HICON>(lParam)));

    // Place
    case WM_NCCALCSIZE:
        CalculateClientArea(*window, *reinterpret_cast<RECT*>(lParam));
        return 0;
    case WM_WINDOWPOSCHANGED:
        TellOfNewPlace(*window, *reinterpret_cast<const WINDOWPOS*>(lParam));
        return 0;
    case WM_SYSCOMMAND:
        RunSystemCommand(*window, UINT(wParam), PointOf(lParam));
        return 0;

    // Painting
    case WM_PAINT: {
        PAINTSTRUCT paint;
        // Even with nothing to draw, this pair is needed: it marks the window as painted, and
        // without it WM_PAINT would come again and again.
        BeginPaint(handle, &paint);
        EndPaint(handle, &paint);
        return 0;
    }
    case WM_ERASEBKGND:
        return EraseBackground(*window, reinterpret_cast<HDC>(wParam));
    case WM_NCPAINT:
        DrawWindowFrame(handle);
        return 0;
    case WM_NCACTIVATE:
        RedrawFrame(handle);
        return TRUE;
    case WM_SETREDRAW:
        window->isFrozen = !wParam;
        Windows().mayNeedPaint = true;
        return 0;
    case WM_CTLCOLORMSGBOX:
    case WM_CTLCOLOREDIT:
    case WM_CTLCOLORLISTBOX:
    case WM_CTLCOLORBTN:
    case WM_CTLCOLORDLG:
    case WM_CTLCOLORSCROLLBAR:
    case WM_CTLCOLORSTATIC:
        return reinterpret_cast<LRESULT>(GetControlColors(message, reinterpret_cast<HDC>(wParam)));

    // Activation
    case WM_ACTIVATE:
        // The control that last had the focus gets it back, provided that it is still a visible
        // child; otherwise the window takes the focus itself. A minimized window takes none.
        if (LOWORD(wParam) != WA_INACTIVE && !window->IsMinimized())
            SetFocus(IsChild(handle, window->lastFocus) && IsWindowVisible(window->lastFocus) ? window->lastFocus
                                                                                              : handle);
        return 0;
    case WM_MOUSEACTIVATE:
        // The parent is asked first, so it can keep a click in a child from activating the window.
        if (const LRESULT answer = PassToParent(*window, message, wParam, lParam))
            return answer;
        return MA_ACTIVATE;
    case WM_CANCELMODE:
        if (GetCapture() == handle)
            ReleaseCapture();
        return 0;

    // Mouse
    case WM_NCHITTEST:
        return HitFrame(*window, PointOf(lParam));
    case WM_SETCURSOR:
        // A parent that answers TRUE has set the cursor, and this window must not replace it.
        if (PassToParent(*window, message, wParam, lParam))
            return TRUE;
        return ShowCursorFor(*window, GET_X_LPARAM(lParam));
    case WM_NCLBUTTONDOWN:
        PressFrame(handle, int(wParam), PointOf(lParam));
        return 0;
    case WM_NCLBUTTONDBLCLK:
        // A minimized window is restored by a double click anywhere on its frame. Both cases go
        // through WM_SYSCOMMAND, so a program can intercept them like a choice from the menu.
        if (window->IsMinimized())
            SendMessage(handle, WM_SYSCOMMAND, SC_RESTORE, lParam);
        else if (wParam == HTCAPTION && (window->style & WS_MAXIMIZEBOX) && !window->IsChild())
            SendMessage(handle, WM_SYSCOMMAND, window->style & WS_MAXIMIZE ? SC_RESTORE : SC_MAXIMIZE, lParam);
        return 0;
    case WM_RBUTTONUP: {
        // WM_RBUTTONUP brings client coordinates but WM_CONTEXTMENU carries screen ones. The
        // message for the frame below already has screen coordinates and needs no conversion.
        POINT screen = PointOf(lParam);
        ClientToScreen(handle, &screen);
        return SendMessage(handle, WM_CONTEXTMENU, reinterpret_cast<WPARAM>(handle), MAKELPARAM(screen.x, screen.y));
    }
    case WM_NCRBUTTONUP:
        if (wParam == HTCAPTION && GetSystemMenu(handle)) {
            ShowSystemMenu(*window, PointOf(lParam));
            return 0;
        }
        return SendMessage(handle, WM_CONTEXTMENU, reinterpret_cast<WPARAM>(handle), lParam);
    case WM_CONTEXTMENU:
    case WM_MOUSEWHEEL:
    case WM_HELP:
        // The parameters go up unchanged, so a parent can tell from the handle in WM_CONTEXTMENU
        // which child was clicked.
        return PassToParent(*window, message, wParam, lParam);

    // Keys
    case WM_KEYF1:
        AskForHelp(*window);
        return 0;
    case WM_KEYDOWN:
    case WM_KEYUP:
    case WM_SYSKEYDOWN:
        return HandleKey(*window, message, wParam);
    default:
        return 0;
    }
}
