/*
 * Keeps the screen as one image in memory, on which windows draw through device contexts.
 * CreateWindowDC ties a context to that image and to the visible pixels of a window, and ReleaseDC
 * adds those pixels to the pending changes if something was drawn. TakeScreenChanges hands the
 * changes over and starts afresh. SetScreenSize replaces the image and fits the windows into it.
 * The second half paints frames, captions and scroll bars through such contexts, with the geometry
 * in functions of its own.
 */
#include "Windows/Screen.h"

#include "Windows/Controls/ControlClasses.h"
#include "Windows/Controls/ControlDrawing.h"
#include "Windows/Drawing/DeviceContext.h"
#include "Windows/WindowTree.h"

// Created at first use. The reference to the pointer itself lets SetScreenSize exchange the image,
// while contexts that are still open keep the former one alive through their own share.
static std::shared_ptr<Image>& Screen()
{
    constexpr int width = 1280, height = 800;
    static auto screen = std::make_shared<Image>(width, height, PixelOf(GetSysColor(COLOR_BACKGROUND)));
    return screen;
}

static Region& Changes()
{
    // Starts with the whole screen, so the first TakeScreenChanges reports everything.
    static Region changes = RECT{0, 0, Screen()->width, Screen()->height};
    return changes;
}

Image& GetScreenImage()
{
    return *Screen();
}

const Image& TakeScreenPicture()
{
    UpdateWindow(GetDesktopWindow());
    return GetScreenImage();
}

Region TakeScreenChanges()
{
    return std::exchange(Changes(), {});
}

void SetScreenSize(int width, int height)
{
    if (width == Screen()->width && height == Screen()->height)
        return;
    Screen() = std::make_shared<Image>(width, height, PixelOf(GetSysColor(COLOR_BACKGROUND)));
    Window& desktop = *Windows().desktop;
    desktop.rect = desktop.client = {0, 0, width, height};
    Changes() = desktop.rect;
    for (const HWND window : GetChildWindows(nullptr)) {
        RECT place;
        GetWindowRect(window, &place);
        if (IsZoomed(window)) {
            place = desktop.rect;
        } else {
            // Moves the window without resizing it. On a width of 800, a window 300 wide at 700
            // goes to 500. One that is wider than the screen starts at 0 and sticks out on the
            // right, because the outer maximum wins.
            const int left = std::max(0, std::min(place.left, width - (place.right - place.left)));
            const int top = std::max(0, std::min(place.top, height - (place.bottom - place.top)));
            place = {left, top, left + place.right - place.left, top + place.bottom - place.top};
        }
        MoveWindow(window, place.left, place.top, place.right - place.left, place.bottom - place.top);
    }
    // Comes after the moves, when the windows have their new places on the new image.
    ExposeScreen(desktop.rect);
}

// --- Device contexts of windows -------------------------------------------------------------------------------------

HDC CreateWindowDC(HWND window, bool withFrame, const Region& visible)
{
    auto* dc = new DeviceContextHandle;
    dc->window = window;
    dc->surface = Screen();
    dc->visible = visible;
    // The corner is the point on the screen where the coordinates of the context begin: the outer
    // corner of the window with its frame, otherwise that of its client area.
    if (withFrame) {
        RECT rect;
        GetWindowRect(window, &rect);
        dc->corner = {rect.left, rect.top};
    } else if (window) {
        ClientToScreen(window, &dc->corner);
    }
    dc->UpdateClip();
    return dc;
}

static HDC OpenWindowDC(HWND window, bool withFrame)
{
    // No window means the whole screen; a handle that is no longer a window gives no context.
    if (!window)
        return CreateWindowDC(nullptr, false, RECT{0, 0, Screen()->width, Screen()->height});
    return IsWindow(window) ? CreateWindowDC(window, withFrame, GetVisibleRegion(window, withFrame)) : nullptr;
}

HDC GetDC(HWND window)
{
    return OpenWindowDC(window, false);
}

HDC GetWindowDC(HWND window)
{
    return OpenWindowDC(window, true);
}

int ReleaseDC(HWND, HDC dc)
{
    // A context on another image, such as one opened before SetScreenSize replaced the screen,
    // changes nothing that is shown. The whole visible region is added, not just the pixels drawn.
    // This must precede DeleteDC, which ends the context.
    if (dc && dc->surface == Screen() && dc->isDrawnOn)
        Changes() |= dc->visible;
    return DeleteDC(dc);
}

int GetDeviceCaps(HDC, int which)
{
    switch (which) {
    case HORZRES:
        return GetSystemMetrics(SM_CXSCREEN);
    case VERTRES:
        return GetSystemMetrics(SM_CYSCREEN);
    case BITSPIXEL:
        return 32;
    case LOGPIXELSX:
    case LOGPIXELSY:
        return 96;
    default:
        return 0;
    }
}

// --- Frames ---------------------------------------------------------------------------------------------------------

static bool HasCaption(DWORD style)
{
    // WS_CAPTION consists of two bits, WS_BORDER and WS_DLGFRAME. Testing for either would give a
    // caption to a window that has only a border.
    return (style & WS_CAPTION) == WS_CAPTION;
}

static int GetCaptionHeight(DWORD exStyle)
{
    return GetSystemMetrics(exStyle & WS_EX_TOOLWINDOW ? SM_CYSMCAPTION : SM_CYCAPTION);
}

RECT GetFrameMargins(DWORD style, DWORD exStyle)
{
    // The first style that fits decides, so a sizing frame wins over a dialog frame and that over
    // a plain border. The edges of the extended style are added on top. A caption implies
    // WS_DLGFRAME, hence at least the dialog border.
    int border = style & WS_THICKFRAME                                  ? GetSystemMetrics(SM_CXFRAME)
                 : style & WS_DLGFRAME || exStyle & WS_EX_DLGMODALFRAME ? GetSystemMetrics(SM_CXDLGFRAME)
                 : style & WS_BORDER                                    ? GetSystemMetrics(SM_CXBORDER)
                                                                        : 0;
    if (exStyle & WS_EX_CLIENTEDGE)
        border += GetSystemMetrics(SM_CXEDGE);
    if (exStyle & WS_EX_STATICEDGE)
        border += GetSystemMetrics(SM_CXBORDER);
    return {border, border + (HasCaption(style) ? GetCaptionHeight(exStyle) : 0), border, border};
}

static DWORD StyleOf(HWND window)
{
    return DWORD(GetWindowLongPtr(window, GWL_STYLE));
}

static DWORD ExStyleOf(HWND window)
{
    return DWORD(GetWindowLongPtr(window, GWL_EXSTYLE));
}

RECT GetCloseButton(HWND window)
{
    const DWORD style = StyleOf(window);
    if (!HasCaption(style) || !(style & WS_SYSMENU))
        return {};
    RECT rect;
    GetWindowRect(window, &rect);
    const int height = GetCaptionHeight(ExStyleOf(window));
    // The button is one and a half times as wide as high and lies one pixel inside the window.
    // With a caption height of 20 and a window whose right is 500 and top 100, it is {469, 101,
    // 499, 121}.
    return {rect.right - 1 - height * 3 / 2, rect.top + 1, rect.right - 1, rect.top + 1 + height};
}

static void DrawCaption(HDC dc, HWND window, const RECT& frame, int height)
{
    const HWND active = GetActiveWindow();
    // The caption also looks active while a child of the window is the active one.
    const bool isActive = active == window || IsChild(window, active);
    const RECT bar{frame.left + 1, frame.top + 1, frame.right - 1, frame.top + 1 + height};
    FillRect(dc, bar, GetSysColorBrush(isActive ? COLOR_ACTIVECAPTION : COLOR_INACTIVECAPTION));

    RECT close = GetCloseButton(window), place{bar.left + 8, bar.top, bar.right - 8, bar.bottom};
    if (close.right > close.left) {
        RECT outer;
        GetWindowRect(window, &outer);
        // GetCloseButton answers in screen coordinates, but this context begins at the outer
        // corner of the window. The title then ends where the button starts.
        close = {close.left - outer.left, close.top - outer.top, close.right - outer.left, close.bottom - outer.top};
        DrawFrameControl(dc, close, DFC_CAPTION, isActive ? 0u : UINT(DFCS_INACTIVE));
        place.right = close.left;
    }
    SelectObject(dc, GetStockObject(DEFAULT_GUI_FONT));
    SetBkMode(dc, TRANSPARENT);
    SetTextColor(dc, GetSysColor(isActive ? COLOR_CAPTIONTEXT : COLOR_INACTIVECAPTIONTEXT));
    DrawTextW(dc, GetWindowText(window), place, DT_SINGLELINE | DT_VCENTER | DT_END_ELLIPSIS | DT_NOPREFIX);
}

// Whether a field with an edge is white inside. An edit control that only shows its text is as gray as a disabled one.
static bool IsWritable(HWND window)
{
    return IsWindowEnabled(window) && !(GetClassName(window) == WC_EDIT && StyleOf(window) & ES_READONLY);
}

// The edge around something to type or choose in: one line, blue while it has the focus.
static void DrawFieldEdge(HDC dc, HWND window, RECT& rect)
{
    const bool isEnabled = IsWindowEnabled(window), hasFocus = GetFocus() == window;
    BrushHandle line;
    line.color = !isEnabled ? RGB(204, 204, 204) : hasFocus ? GetSysColor(COLOR_HIGHLIGHT) : RGB(140, 140, 140);
    FrameRect(dc, rect, &line);
    // Each of the two lines takes a pixel from every side, and the caller's rectangle shrinks with
    // them: {0, 0, 100, 20} ends as {2, 2, 98, 18}.
    rect = {rect.left + 1, rect.top + 1, rect.right - 1, rect.bottom - 1};
    FrameRect(dc, rect, GetSysColorBrush(IsWritable(window) ? COLOR_WINDOW : COLOR_BTNFACE));
    rect = {rect.left + 1, rect.top + 1, rect.right - 1, rect.bottom - 1};
}

void DrawWindowFrame(HWND window)
{
    const DWORD style = StyleOf(window), exStyle = ExStyleOf(window);
    RECT outer, client;
    GetWindowRect(window, &outer);
    GetClientRect(window, &client);
    MapWindowPoints(window, nullptr, &client);
    client = {client.left - outer.left, client.top - outer.top, client.right - outer.left, client.bottom - outer.top};

    HDC dc = GetWindowDC(window);
    // Keeps the client area out of the clip, so that filling the whole window rectangle below does
    // not paint over its contents.
    ExcludeClipRect(dc, client.left, client.top, client.right, client.bottom);
    RECT rect{0, 0, outer.right - outer.left, outer.bottom - outer.top};
    FillRect(dc, rect,
             GetSysColorBrush(exStyle & WS_EX_CLIENTEDGE && IsWritable(window) ? COLOR_WINDOW : COLOR_BTNFACE));
    const int captionHeight = HasCaption(style) ? GetCaptionHeight(exStyle) : 0;
    if (style & (WS_THICKFRAME | WS_DLGFRAME | WS_BORDER) || exStyle & WS_EX_DLGMODALFRAME)
        FrameRect(dc, rect, GetSysColorBrush(style & WS_CHILD ? COLOR_BTNSHADOW : COLOR_WINDOWFRAME));
    if (captionHeight)
        DrawCaption(dc, window, rect, captionHeight);
    if (exStyle & WS_EX_CLIENTEDGE) {
        // The margins without the client edge tell where that edge begins, inside border and
        // caption.
        const RECT frame = GetFrameMargins(style, exStyle & ~WS_EX_CLIENTEDGE);
        RECT inside{frame.left, frame.top, rect.right - frame.right, rect.bottom - frame.bottom};
        DrawFieldEdge(dc, window, inside);
    } else if (exStyle & WS_EX_STATICEDGE) {
        DrawEdge(dc, rect, BDR_SUNKENOUTER, BF_RECT);
    }

    SCROLLINFO info;
    const bool isEnabled = IsWindowEnabled(window);
    // The bars lie just outside the client area, to its right and below it. Where both exist, the
    // corner between them keeps the ground colour.
    if (style & WS_VSCROLL && GetScrollInfo(window, SB_VERT, &info))
        DrawScrollBar(dc, {client.right, client.top, client.right + GetSystemMetrics(SM_CXVSCROLL), client.bottom},
                      true, info, isEnabled);
    if (style & WS_HSCROLL && GetScrollInfo(window, SB_HORZ, &info))
        DrawScrollBar(dc, {client.left, client.bottom, client.right, client.bottom + GetSystemMetrics(SM_CYHSCROLL)},
                      false, info, isEnabled);
    ReleaseDC(window, dc);
}

// --- Scroll bars ----------------------------------------------------------------------------------------------------

ScrollBarParts GetScrollBarParts(const RECT& bar, bool isVertical, const SCROLLINFO& info)
{
    const int start = isVertical ? bar.top : bar.left, end = isVertical ? bar.bottom : bar.right;
    // At most half the bar, so that the two arrows cannot overlap when it is very short.
    const int arrow = std::min(GetSystemMetrics(SM_CYVSCROLL), (end - start) / 2);
    const auto part = [&](int from, int to) {
        return isVertical ? RECT{bar.left, from, bar.right, to} : RECT{from, bar.top, to, bar.bottom};
    };
    ScrollBarParts parts{part(start, start + arrow), part(end - arrow, end), {}};
    const int track = end - start - 2 * arrow, range = info.nMax - info.nMin + 1;
    const int page = std::max(1, int(info.nPage));
    // Without a thumb when everything fits on a page or the track is too short for the smallest
    // thumb. This also keeps the divisor range - page above zero and the bounds of the clamp in
    // order.
    if (range <= page || track < 8)
        return parts;
    // A track of 200 with nMin 0, nMax 99 and nPage 25 gives a thumb of 50. At nPos 30 it begins
    // 150 * 30 / 75 = 60 pixels behind the arrow, and at 75 it touches the other arrow. The
    // products are taken in 64 bits, as they can exceed an int.
    const int thumb = std::clamp(int(int64_t(track) * page / range), 8, track);
    const int from = start + arrow + int(int64_t(track - thumb) * (info.nPos - info.nMin) / (range - page));
    parts.thumb = part(from, from + thumb);
    return parts;
}

void DrawScrollBar(HDC dc, const RECT& bar, bool isVertical, const SCROLLINFO& info, bool isEnabled)
{
    const ScrollBarParts parts = GetScrollBarParts(bar, isVertical, info);
    const bool canScroll = info.nMax - info.nMin >= std::max(1, int(info.nPage)); // also without room for a thumb
    const UINT state = isEnabled && canScroll ? 0u : UINT(DFCS_INACTIVE);
    FillRect(dc, bar, GetSysColorBrush(COLOR_SCROLLBAR));
    DrawFrameControl(dc, parts.back, DFC_SCROLL, state | (isVertical ? DFCS_SCROLLUP : DFCS_SCROLLLEFT));
    DrawFrameControl(dc, parts.forward, DFC_SCROLL, state | (isVertical ? DFCS_SCROLLDOWN : DFCS_SCROLLRIGHT));
    BrushHandle thumb;
    thumb.color = RGB(194, 194, 194);
    const int inset = 3;
    const RECT& place = parts.thumb;
    // A state of zero means enabled and scrollable. The thumb is inset across the bar only, so its
    // ends stay where GetScrollBarParts put them.
    if (!state && place.right > place.left)
        FillRect(dc,
                 isVertical ? RECT{place.left + inset, place.top, place.right - inset, place.bottom}
                            : RECT{place.left, place.top + inset, place.right, place.bottom - inset},
                 &thumb);
}
