// What of the windows is to be painted, and where on the screen each may draw.
#include "Windows/WindowTree.h"

#include "Windows/Drawing/Gdi.h"
#include "Windows/Screen.h"

namespace {

// What the window covers on the screen, without looking at those above it.
Region AreaOf(const Window& window)
{
    // A shape is kept relative to the window's corner, so it is moved to the screen before it cuts
    // the rectangle.
    Region area = GetScreenRect(window);
    if (window.shape) {
        Region shape = *window.shape;
        const POINT corner = GetCorner(window);
        shape.Offset(corner.x, corner.y);
        area &= shape;
    }
    return area;
}

// Takes the area in screen coordinates and adds what falls on the window to its update region,
// which is kept relative to the window's corner. With the corner at (100, 50), the screen point
// (120, 60) is stored as (20, 10). Without the frame only the client area counts.
void Invalidate(Window& window, const Region& screen, bool erases, bool frame, bool withChildren)
{
    if (!window.IsVisible())
        return;
    Region part = frame ? AreaOf(window) : Region(GetClientOnScreen(window));
    part &= screen;
    if (part.IsEmpty())
        return;
    // Without this FindWindowToPaint wouldn't even search the tree.
    Windows().mayNeedPaint = true;
    if (withChildren) {
        // Children get no more than what lies in the client area, but there their frames count
        // too.
        Region inside = GetClientOnScreen(window);
        inside &= part;
        for (Window* child : window.children)
            Invalidate(*child, inside, erases, true, true);
    }
    const POINT corner = GetCorner(window);
    part.Offset(-corner.x, -corner.y);
    window.update |= part;
    // Added to what is pending: a later call without erasing must not cancel an earlier one that
    // asked for it.
    window.erases |= erases;
    window.updatesFrame |= frame;
}

// Takes the area out of the update region. The flags for background and frame stay as long as some
// part is left to paint, since they hold for the region as a whole.
void Validate(Window& window, const Region& screen, bool withChildren)
{
    Region part = screen;
    const POINT corner = GetCorner(window);
    part.Offset(-corner.x, -corner.y);
    window.update -= part;
    if (window.update.IsEmpty())
        window.erases = window.updatesFrame = false;
    if (withChildren)
        for (Window* child : window.children)
            Validate(*child, screen, true);
}

Region UpdateOnScreen(const Window& window)
{
    Region update = window.update;
    const POINT corner = GetCorner(window);
    update.Offset(corner.x, corner.y);
    return update;
}

// Depth first, a parent before its children, because it may draw over them.
Window* FindToPaint(Window& window)
{
    // A frozen window keeps its update region, and its children aren't looked at either.
    if (!window.IsVisible() || window.isFrozen)
        return nullptr;
    if (!window.update.IsEmpty()) {
        Region visible = GetVisibleRegion(window.handle, true);
        visible &= UpdateOnScreen(window);
        if (!visible.IsEmpty())
            return &window;
        // Others cover it. It is exposed when they go.
        window.update = Region();
        window.erases = window.updatesFrame = false;
    }
    // The children of a minimized window wait with their regions untouched.
    if (!window.IsMinimized())
        for (Window* child : window.children)
            if (Window* found = FindToPaint(*child))
                return found;
    return nullptr;
}

} // namespace

// Starts at the desktop, so that all visible windows which meet the area are painted there, with
// frame and background.
void ExposeScreen(const Region& area)
{
    Invalidate(*Windows().desktop, area, true, true, true);
}

// In screen coordinates: the window's own area, less its children if it clips them, less the
// siblings above it and above each ancestor, and cut to the client area of every parent. It is
// empty when the window or an ancestor below the desktop is frozen. Transparent windows take
// nothing away.
Region GetVisibleRegion(HWND handle, bool withFrame)
{
    const Window* window = FindWindowData(handle);
    if (!window || !IsWindowVisible(handle))
        return {};
    Region visible = AreaOf(*window);
    if (!withFrame)
        visible &= GetClientOnScreen(*window);
    if (window->style & WS_CLIPCHILDREN)
        for (const Window* child : window->children)
            if (child->IsVisible() && !(child->exStyle & WS_EX_TRANSPARENT))
                visible -= AreaOf(*child);
    for (const Window* each = window; each->parent; each = each->parent) {
        if (each->isFrozen)
            return {};
        if (each->style & WS_CLIPSIBLINGS)
            for (const Window* above : each->parent->children) {
                // Siblings are listed from the top down, so those after the window lie below it
                // and don't cover it.
                if (above == each)
                    break;
                if (above->IsVisible() && !(above->exStyle & WS_EX_TRANSPARENT))
                    visible -= AreaOf(*above);
            }
        visible &= GetClientOnScreen(*each->parent);
    }
    return visible;
}

// --- Update regions ------------------------------------------------------------------------------------------------

BOOL RedrawWindow(HWND handle, const RECT* client, const Region* region, UINT flags)
{
    Window* window = handle ? FindWindowData(handle) : Windows().desktop;
    if (!window)
        return FALSE;
    // The region goes before the rectangle. Both are in client coordinates and are moved to the
    // screen below; the whole window is there already.
    Region area = region ? *region : client ? Region(*client) : Region(GetScreenRect(*window));
    if (region || client) {
        const POINT corner = GetClientCorner(*window);
        area.Offset(corner.x, corner.y);
    }
    // RDW_NOCHILDREN goes first, then RDW_ALLCHILDREN. With neither, the children are included
    // unless the window clips them, since it would otherwise draw over them.
    const bool withChildren =
        !(flags & RDW_NOCHILDREN) && ((flags & RDW_ALLCHILDREN) || !(window->style & WS_CLIPCHILDREN));
    if ((flags & RDW_INVALIDATE) && IsWindowVisible(window->handle))
        Invalidate(*window, area, flags & RDW_ERASE, flags & RDW_FRAME, withChildren);
    else if (flags & RDW_VALIDATE)
        Validate(*window, area, withChildren);
    if (flags & (RDW_UPDATENOW | RDW_ERASENOW))
        UpdateWindow(window->handle);
    return TRUE;
}

BOOL InvalidateRect(HWND window, const RECT* client, BOOL erase)
{
    return RedrawWindow(window, client, nullptr, RDW_INVALIDATE | (erase ? RDW_ERASE : 0u));
}

BOOL UpdateWindow(HWND handle)
{
    if (!IsWindowVisible(handle))
        return FALSE;
    // Looks the window up again for each round, because a paint handler may destroy it. Children
    // that need painting are served in the same loop.
    while (Window* window = FindWindowData(handle)) {
        const Window* next = FindToPaint(*window);
        if (!next)
            break;
        SendPaint(next->handle);
    }
    return TRUE;
}

HWND FindWindowToPaint()
{
    WindowTree& tree = Windows();
    if (!tree.mayNeedPaint)
        return nullptr;
    const Window* next = FindToPaint(*tree.desktop);
    // Once nothing is found, further calls return at once until Invalidate sets the flag again.
    tree.mayNeedPaint = next;
    return next ? next->handle : nullptr;
}

void SendPaint(HWND handle)
{
    // Keeps the data alive while the handler runs, even if it destroys the window.
    const std::shared_ptr<Window> window = HoldWindow(handle);
    if (!window)
        return;
    window->paints = false;
    // BeginPaint sets the flag during this call, which tells afterwards whether the handler used
    // it.
    SendMessage(handle, WM_PAINT, 0, 0);
    // A handler that draws without BeginPaint would be called for ever.
    if (!window->paints)
        Validate(*window, UpdateOnScreen(*window), false);
}

// --- Painting ------------------------------------------------------------------------------------------------------

HDC BeginPaint(HWND handle, PAINTSTRUCT* paint)
{
    *paint = {};
    const std::shared_ptr<Window> window = HoldWindow(handle);
    if (!window)
        return nullptr;
    window->paints = true;
    // The frame comes first, while the update region is still whole. The 1 stands for the entire
    // frame.
    if (window->updatesFrame)
        SendMessage(handle, WM_NCPAINT, 1, 0);
    Region area = GetVisibleRegion(handle, false);
    area &= UpdateOnScreen(*window);
    // Read before the flags are reset. They and the region are cleared before the background is
    // erased, so what a handler invalidates from there on is kept for the next WM_PAINT.
    const bool erases = window->erases;
    window->update = Region();
    window->erases = window->updatesFrame = false;

    paint->hdc = CreateWindowDC(handle, false, area);
    paint->rcPaint = area.Bounds();
    MapWindowPoints(nullptr, handle, &paint->rcPaint);
    // A result of 0 means that nobody erased the background; fErase then leaves it to the caller.
    if (erases)
        paint->fErase = !SendMessage(handle, WM_ERASEBKGND, reinterpret_cast<WPARAM>(paint->hdc), 0);
    return paint->hdc;
}

BOOL EndPaint(HWND window, const PAINTSTRUCT* paint)
{
    ReleaseDC(window, paint->hdc);
    return TRUE;
}
