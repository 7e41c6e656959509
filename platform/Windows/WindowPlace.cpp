// Where windows lie, in which order, whether they show, and which one is at a point.
#include "Windows/WindowTree.h"

#include "Windows/Drawing/Gdi.h"
#include "Windows/Drawing/SystemColors.h"
#include "Windows/Screen.h"

// --- Rectangles ----------------------------------------------------------------------------------------------------

namespace {

RECT Moved(const RECT& rect, POINT by)
{
    return {rect.left + by.x, rect.top + by.y, rect.right + by.x, rect.bottom + by.y};
}

SIZE SizeOf(const RECT& rect)
{
    return {rect.right - rect.left, rect.bottom - rect.top};
}

// The right and bottom edges lie outside, so two windows side by side never both claim a pixel,
// and an empty rectangle contains nothing.
bool Contains(const RECT& rect, POINT point)
{
    return point.x >= rect.left && point.x < rect.right && point.y >= rect.top && point.y < rect.bottom;
}

} // namespace

// Calls GetCorner, which calls this again for the parent, until the desktop, which has no parent,
// starts from 0, 0. A child at 10 whose parent has its corner at 100 and its client area 4 further
// in lies at 114.
POINT GetClientCorner(const Window& window)
{
    const POINT corner = GetCorner(window);
    return {corner.x + window.client.left, corner.y + window.client.top};
}

POINT GetCorner(const Window& window)
{
    const POINT origin = window.parent ? GetClientCorner(*window.parent) : POINT{};
    return {origin.x + window.rect.left, origin.y + window.rect.top};
}

RECT GetScreenRect(const Window& window)
{
    // Only the size is taken from `rect`: GetCorner already adds its left and top, which count
    // from the parent's client area.
    const SIZE size = SizeOf(window.rect);
    return Moved({0, 0, size.cx, size.cy}, GetCorner(window));
}

RECT GetClientOnScreen(const Window& window)
{
    return Moved(window.client, GetCorner(window));
}

BOOL GetWindowRect(HWND handle, RECT* rect)
{
    const Window* window = FindWindowData(handle);
    *rect = window ? GetScreenRect(*window) : RECT{};
    return window != nullptr;
}

BOOL GetClientRect(HWND handle, RECT* rect)
{
    const Window* window = FindWindowData(handle);
    const SIZE size = window ? SizeOf(window->client) : SIZE{};
    *rect = {0, 0, size.cx, size.cy};
    return window != nullptr;
}

// A handle that names no window counts as the screen, with its origin at 0, 0. From a client
// corner at 100, 50 to one at 30, 20 every point moves by 70, 30. The answer packs this shift, x
// in the low word and y in the high one.
int MapWindowPoints(HWND from, HWND to, POINT* points, UINT count)
{
    const Window* source = FindWindowData(from);
    const Window* target = FindWindowData(to);
    const POINT start = source ? GetClientCorner(*source) : POINT{};
    const POINT end = target ? GetClientCorner(*target) : POINT{};
    const POINT by{start.x - end.x, start.y - end.y};
    for (UINT i = 0; i < count; ++i)
        points[i] = {points[i].x + by.x, points[i].y + by.y};
    return int(MAKELPARAM(by.x, by.y));
}

int MapWindowPoints(HWND from, HWND to, RECT* rect)
{
    POINT corner;
    const int by = MapWindowPoints(from, to, &corner, 1);
    *rect = Moved(*rect, corner);
    return by;
}

BOOL ClientToScreen(HWND window, POINT* point)
{
    // For an unknown window the shift is zero and the point stays as it was; only the answer tells
    // the difference.
    MapWindowPoints(window, nullptr, point, 1);
    return IsWindow(window);
}

BOOL ScreenToClient(HWND window, POINT* point)
{
    MapWindowPoints(nullptr, window, point, 1);
    return IsWindow(window);
}

BOOL AdjustWindowRectEx(RECT* rect, DWORD style, BOOL, DWORD exStyle)
{
    const RECT margins = GetFrameMargins(style, exStyle);
    *rect = {rect->left - margins.left, rect->top - margins.top, rect->right + margins.right,
             rect->bottom + margins.bottom};
    return TRUE;
}

// Sends a message, so the window may be gone afterwards: the caller must hold its data and ask
// IsWindow before going on.
void UpdateClientArea(Window& window)
{
    // The window answers in its parent's coordinates.
    NCCALCSIZE_PARAMS parameters;
    parameters.rgrc[0] = parameters.rgrc[1] = window.rect;
    SendMessage(window.handle, WM_NCCALCSIZE, TRUE, reinterpret_cast<LPARAM>(&parameters));
    const RECT& client = parameters.rgrc[0];
    // Stored from the window's own corner, so a mere move leaves it valid. The maximum keeps the
    // area from turning inside out when the frame is wider than the window: with the window at
    // 100, a left edge of 104 and a right edge of 102 give 4 and 4, an empty area.
    window.client = {client.left - window.rect.left, client.top - window.rect.top,
                     std::max(client.left, client.right) - window.rect.left,
                     std::max(client.top, client.bottom) - window.rect.top};
}

// --- Order ---------------------------------------------------------------------------------------------------------

namespace {

bool IsTopmost(const Window& window)
{
    return window.exStyle & WS_EX_TOPMOST;
}

// Also by way of other windows.
bool IsOwnedBy(const Window* each, const Window& owner)
{
    // Climbs from owner to owner and ends with null when the chain runs out. A window does not
    // count as owned by itself.
    while (each && each->owner != owner.handle)
        each = FindWindowData(each->owner);
    return each;
}

// Sets the topmost style first, because the limits on the place further down depend on it.
// HWND_TOP leaves the style as it is.
void PlaceInOrder(Window& window, HWND insertAfter)
{
    std::vector<Window*>& siblings = window.parent->children;
    if (insertAfter == HWND_TOPMOST)
        window.exStyle |= WS_EX_TOPMOST;
    if (insertAfter == HWND_NOTOPMOST || insertAfter == HWND_BOTTOM)
        window.exStyle &= ~WS_EX_TOPMOST;
    // Taken out before any place is looked up, since erasing would make the iterators invalid.
    std::erase(siblings, &window);

    // The front is the start for whatever names no sibling. The place is then kept within the
    // window's own group: with two topmost windows ahead of A and B, an ordinary window sent to
    // the top lands at index 2, and a topmost one sent behind B lands there too.
    auto place = siblings.begin();
    if (insertAfter == HWND_BOTTOM)
        place = siblings.end();
    else if (const Window* above = FindWindowData(insertAfter); above && above->parent == window.parent)
        place = std::ranges::find(siblings, above) + 1;
    // Nothing comes between the topmost windows.
    if (!IsTopmost(window))
        place = std::max(place, std::ranges::find_if_not(siblings, [](Window* each) { return IsTopmost(*each); }));
    else
        place = std::min(place, std::ranges::find_if_not(siblings, [](Window* each) { return IsTopmost(*each); }));
    siblings.insert(place, &window);

    // What a window owns stays above it.
    if (!window.IsTopLevel())
        return;
    // The loop walks a copy, because it erases from and inserts into `siblings` as it goes. Only
    // windows below this one need a look; those above are already right.
    const std::vector<Window*> order = siblings;
    const auto self = std::ranges::find(order, &window);
    for (auto below = order.end(); below-- > self + 1;)
        if (IsOwnedBy(*below, window)) {
            std::erase(siblings, *below);
            siblings.insert(std::ranges::find(siblings, &window), *below);
        }
}

// Only windows with a sizing frame have limits. If the limits contradict each other the minimum
// wins: 90 with a maximum of 80 and a minimum of 100 becomes 100.
SIZE LimitSize(const Window& window, SIZE size)
{
    if (!(window.style & WS_THICKFRAME))
        return size;
    MINMAXINFO info;
    // The defaults are filled in before the message, so a window that does not answer it keeps the
    // system's limits.
    info.ptMaxSize = {GetSystemMetrics(SM_CXSCREEN), GetSystemMetrics(SM_CYSCREEN)};
    info.ptMinTrackSize = {GetSystemMetrics(SM_CXMIN), GetSystemMetrics(SM_CYMIN)};
    info.ptMaxTrackSize = {GetSystemMetrics(SM_CXMAXTRACK), GetSystemMetrics(SM_CYMAXTRACK)};
    SendMessage(window.handle, WM_GETMINMAXINFO, 0, reinterpret_cast<LPARAM>(&info));
    return {std::max(std::min(size.cx, info.ptMaxTrackSize.x), info.ptMinTrackSize.x),
            std::max(std::min(size.cy, info.ptMaxTrackSize.y), info.ptMinTrackSize.y)};
}

} // namespace

BOOL SetWindowPos(HWND handle, HWND insertAfter, int x, int y, int width, int height, UINT flags)
{
    // Handlers called from here may destroy the window. Holding it keeps the data readable until
    // the IsWindow checks end the work. The desktop has no parent and cannot be moved.
    const std::shared_ptr<Window> window = HoldWindow(handle);
    if (!window || !window->parent)
        return FALSE;
    WINDOWPOS position{handle, insertAfter, x, y, std::max(width, 0), std::max(height, 0), flags};
    const SIZE oldSize = SizeOf(window->rect);
    // Parts that shall stay are filled with their present values, so the window reads a complete
    // position in WM_WINDOWPOSCHANGING, and the new rectangle can be built without asking these
    // flags again.
    if (flags & SWP_NOMOVE) {
        position.x = window->rect.left;
        position.y = window->rect.top;
    }
    if (flags & SWP_NOSIZE) {
        position.cx = oldSize.cx;
        position.cy = oldSize.cy;
    } else {
        // Limited before WM_WINDOWPOSCHANGING, so what the window writes there is final. With
        // SWP_NOSIZE the limits are not asked at all.
        const SIZE limited = LimitSize(*window, {position.cx, position.cy});
        position.cx = limited.cx;
        position.cy = limited.cy;
    }
    if (!(flags & SWP_NOSENDCHANGING)) {
        SendMessage(handle, WM_WINDOWPOSCHANGING, 0, reinterpret_cast<LPARAM>(&position));
        if (!IsWindow(handle))
            return FALSE;
    }

    // Both the old and the new rectangle go into `changed`: a window moved from 0-100 to 50-150
    // uncovers 0-50 and covers 100-150.
    const bool wasVisible = window->IsVisible();
    const RECT oldRect = window->rect, oldClient = window->client;
    Region changed;
    if (wasVisible)
        changed |= GetScreenRect(*window);

    // From here on `position` counts rather than the arguments, as the window may have changed the
    // place, the order and the flags.
    window->rect = {position.x, position.y, position.x + position.cx, position.y + position.cy};
    if (!(position.flags & SWP_NOZORDER))
        PlaceInOrder(*window, position.hwndInsertAfter);
    if (position.flags & SWP_SHOWWINDOW)
        window->style |= WS_VISIBLE;
    if (position.flags & SWP_HIDEWINDOW)
        window->style &= ~WS_VISIBLE;
    // A move alone needs no new client area. SWP_FRAMECHANGED asks for one at the same size, as
    // when a change of style alters the frame.
    if (SizeOf(window->rect) != oldSize || (position.flags & SWP_FRAMECHANGED)) {
        UpdateClientArea(*window);
        if (!IsWindow(handle))
            return FALSE;
    }
    const bool isInPlace =
        window->rect == oldRect && wasVisible == window->IsVisible() && position.flags & SWP_NOZORDER;
    // When nothing changed, neither painting nor WM_WINDOWPOSCHANGED follows.
    const bool isSame = isInPlace && window->client == oldClient && !(position.flags & SWP_FRAMECHANGED);
    if (window->IsVisible())
        changed |= GetScreenRect(*window);
    if (!isSame && !(position.flags & SWP_NOREDRAW)) {
        // What lies below a window that only has another frame would be painted over it, when this happens as it
        // paints.
        if (isInPlace)
            RedrawWindow(handle, nullptr, nullptr, RDW_INVALIDATE | RDW_ERASE | RDW_FRAME | RDW_ALLCHILDREN);
        else
            ExposeScreen(changed);
    }

    // The flags are brought in line with what happened. If the frame grew inside an unchanged
    // rectangle, SWP_NOSIZE is cleared, so that the window learns of its new client size.
    if (!isSame) {
        if (window->rect.left == oldRect.left && window->rect.top == oldRect.top)
            position.flags |= SWP_NOMOVE;
        if (SizeOf(window->rect) == oldSize && SizeOf(window->client) == SizeOf(oldClient))
            position.flags |= SWP_NOSIZE;
        else
            position.flags &= ~SWP_NOSIZE;
        SendMessage(handle, WM_WINDOWPOSCHANGED, 0, reinterpret_cast<LPARAM>(&position));
    }
    // The caller's own flags decide here, not those the window may have edited. The handle is
    // checked again because WM_WINDOWPOSCHANGED may have ended the window.
    if (!(flags & (SWP_NOACTIVATE | SWP_HIDEWINDOW)) && IsWindow(handle) && window->IsTopLevel() && window->IsVisible())
        ActivateWindow(handle, WA_ACTIVE);
    return IsWindow(handle);
}

BOOL MoveWindow(HWND window, int x, int y, int width, int height, BOOL repaint)
{
    return SetWindowPos(window, nullptr, x, y, width, height,
                        SWP_NOZORDER | SWP_NOACTIVATE | (repaint ? 0u : SWP_NOREDRAW));
}

BOOL BringWindowToTop(HWND window)
{
    // Without SWP_NOACTIVATE, so a visible top-level window also becomes the active one.
    return SetWindowPos(window, HWND_TOP, 0, 0, 0, 0, SWP_NOSIZE | SWP_NOMOVE);
}

// --- Shape ---------------------------------------------------------------------------------------------------------

namespace {
int KindOf(const Region& region)
{
    return region.IsEmpty() ? NULLREGION : region.Rects().size() == 1 ? SIMPLEREGION : COMPLEXREGION;
}
} // namespace

int SetWindowRgn(HWND handle, HRGN region, BOOL redraw)
{
    Window* window = FindWindowData(handle);
    if (!window || !window->parent)
        return 0;
    // The window keeps a copy and the handle is deleted, so the caller must not use it again.
    // After an answer of 0 it still belongs to the caller.
    window->shape = region ? std::optional(region->region) : std::nullopt;
    if (region)
        DeleteObject(region);
    // The whole rectangle is exposed, not just the new shape, since the former shape may have
    // shown other parts.
    if (redraw && window->IsVisible())
        ExposeScreen(GetScreenRect(*window));
    return 1;
}

int GetWindowRgn(HWND handle, HRGN copy)
{
    const Window* window = FindWindowData(handle);
    if (!window || !window->shape)
        return 0;
    // The caller gets a copy to change freely. Without a shape it is left untouched.
    copy->region = *window->shape;
    return KindOf(copy->region);
}

// --- Points --------------------------------------------------------------------------------------------------------

namespace {

bool Covers(const Window& window, POINT screen)
{
    if (!window.IsVisible() || !Contains(GetScreenRect(window), screen))
        return false;
    // The shape counts from the window's corner: with the corner at 200, 100 the screen point 210,
    // 130 is looked up as 10, 30.
    const POINT corner = GetCorner(window);
    return !window.shape || window.shape->Contains({screen.x - corner.x, screen.y - corner.y});
}

WindowHit HitWindow(const std::shared_ptr<Window>& window, POINT screen, bool forInput)
{
    if (!Covers(*window, screen))
        return {};
    // Asked before the children, so enabled controls in a disabled window get no input either. A
    // disabled top-level window still takes the hit, with HTNOWHERE, or the press would fall
    // through to the window below.
    if (!window->IsEnabled() && forInput)
        return window->IsChild() ? WindowHit() : WindowHit{window->handle, HTNOWHERE};
    // Children come from the topmost down and the first hit wins. The list holds handles, each
    // held anew, because a WM_NCHITTEST handler may destroy a sibling.
    if (!window->IsMinimized() && Contains(GetClientOnScreen(*window), screen))
        for (const HWND child : GetChildWindows(window->handle))
            if (const std::shared_ptr<Window> held = HoldWindow(child))
                if (const WindowHit hit = HitWindow(held, screen, forInput); hit.window)
                    return hit;
    const int code = int(SendMessage(window->handle, WM_NCHITTEST, 0, MAKELPARAM(screen.x, screen.y)));
    // An empty hit makes the caller's loop go on with the next window below.
    return code == HTTRANSPARENT ? WindowHit() : WindowHit{window->handle, code};
}

} // namespace

WindowHit HitTest(POINT screen, bool forInput)
{
    for (const HWND window : GetChildWindows(nullptr))
        if (const std::shared_ptr<Window> held = HoldWindow(window))
            if (const WindowHit hit = HitWindow(held, screen, forInput); hit.window)
                return hit;
    return {};
}

HWND WindowFromPoint(POINT screen)
{
    // Not for input, so disabled windows are found too.
    const HWND hit = HitTest(screen, false).window;
    return hit ? hit : GetDesktopWindow();
}

// --- Shown ---------------------------------------------------------------------------------------------------------

namespace {

// Maximised windows fill the screen, minimised ones keep their place and show nothing.
void ChangeState(const std::shared_ptr<Window>& window, DWORD state)
{
    constexpr DWORD states = WS_MINIMIZE | WS_MAXIMIZE;
    if ((window->style & states) == state)
        return;
    // Only a normal window's place is remembered. One that is maximised, then minimised, then
    // restored thus returns to where it was before the first step.
    const bool wasNormal = !(window->style & states);
    if (wasNormal)
        window->restored = window->rect;
    // The style changes before SetWindowPos, so the window already has it when it is asked for its
    // client area. SWP_FRAMECHANGED forces that question even if the size stays the same.
    window->style = (window->style & ~states) | state;
    RECT place = window->restored;
    if (state == WS_MAXIMIZE)
        GetClientRect(window->parent->handle, &place);
    else if (state == WS_MINIMIZE)
        place = {window->restored.left, window->restored.top, window->restored.left + GetSystemMetrics(SM_CXMIN),
                 window->restored.top + GetSystemMetrics(SM_CYMIN)};
    SetWindowPos(window->handle, nullptr, place.left, place.top, place.right - place.left, place.bottom - place.top,
                 SWP_NOZORDER | SWP_NOACTIVATE | SWP_FRAMECHANGED);
}

} // namespace

BOOL ShowWindow(HWND handle, int command)
{
    const std::shared_ptr<Window> window = HoldWindow(handle);
    if (!window || !window->parent)
        return FALSE;
    const bool wasVisible = window->IsVisible();
    const bool shows = command != SW_HIDE;
    // WM_SHOWWINDOW is sent only for a real change, and before anything is altered.
    if (shows != wasVisible) {
        SendMessage(handle, WM_SHOWWINDOW, shows, 0);
        if (!IsWindow(handle))
            return wasVisible;
    }
    // The state changes before a hidden window is shown, so it appears at its final place.
    // Commands without a case, such as SW_SHOW, keep the state.
    switch (command) {
    case SW_SHOWMAXIMIZED:
        ChangeState(window, WS_MAXIMIZE);
        break;
    case SW_SHOWMINIMIZED:
    case SW_MINIMIZE:
        ChangeState(window, WS_MINIMIZE);
        break;
    case SW_SHOWNORMAL:
    case SW_RESTORE:
        ChangeState(window, 0);
        break;
    }
    if (!IsWindow(handle))
        return wasVisible;

    // SW_MINIMIZE does not activate, but SW_SHOWMINIMIZED does. Without activation the order stays
    // as well, so showing a child does not raise it.
    const bool activates = shows && !window->IsChild() && command != SW_SHOWNA && command != SW_SHOWNOACTIVATE &&
                           command != SW_MINIMIZE && !(window->exStyle & WS_EX_NOACTIVATE);
    UINT flags = SWP_NOSIZE | SWP_NOMOVE | (shows ? SWP_SHOWWINDOW : SWP_HIDEWINDOW);
    if (!activates)
        flags |= SWP_NOACTIVATE | SWP_NOZORDER;
    // A window that is already visible still comes here when the command activates, and is raised.
    if (shows != wasVisible || activates)
        SetWindowPos(handle, HWND_TOP, 0, 0, 0, 0, flags);
    // Comes after the style is cleared, so the window already counts as hidden when focus and
    // capture move on.
    if (!shows && wasVisible)
        LeaveWindow(handle);
    return wasVisible;
}

BOOL IsWindowVisible(HWND handle)
{
    const Window* window = FindWindowData(handle);
    if (!window)
        return FALSE;
    // One hidden ancestor, up to and including the desktop, is enough to hide the window.
    for (; window; window = window->parent)
        if (!window->IsVisible())
            return FALSE;
    return TRUE;
}

BOOL IsIconic(HWND handle)
{
    const Window* window = FindWindowData(handle);
    return window && window->IsMinimized();
}

BOOL IsZoomed(HWND handle)
{
    const Window* window = FindWindowData(handle);
    return window && (window->style & WS_MAXIMIZE);
}
