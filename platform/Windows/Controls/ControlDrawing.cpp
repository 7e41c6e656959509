/*
 * Supplies the system's measurements and draws the standard parts of controls: edges, focus
 * rectangles, buttons, check marks, arrows and disabled pictures or texts. Edges are built from
 * one-pixel fills in system colours, ring by ring from the outside. DrawFrameControl is the way in
 * to the rounded parts: it opens a cairo canvas on the device context, and chooses a helper by
 * type and state. The helpers share DrawBox for filled outlines and DrawStroke for lines, and most
 * marks are first fitted into a centred square so that they keep their shape in any rectangle.
 */
#include "Windows/Controls/ControlDrawing.h"

#include "Windows/Drawing/DeviceContext.h"
#include "Windows/Drawing/Icon.h"
#include "Windows/Screen.h"

#include <cairo.h>

#include <numbers>

// The size of the screen comes from the screen image at each call; the other measurements are
// fixed pixel counts. An unknown metric gives 0, so a caller can't tell it from a real 0.
int GetSystemMetrics(int metric)
{
    switch (metric) {
    case SM_CXSCREEN:
    case SM_CXVIRTUALSCREEN:
    case SM_CXMAXTRACK:
        return GetScreenImage().width;
    case SM_CYSCREEN:
    case SM_CYVIRTUALSCREEN:
    case SM_CYMAXTRACK:
        return GetScreenImage().height;
    case SM_CXVSCROLL:
    case SM_CYHSCROLL:
    case SM_CYVSCROLL:
    case SM_CXHSCROLL:
        return 17;
    case SM_CYCAPTION:
        return 27;
    case SM_CYSMCAPTION:
        return 23;
    case SM_CXBORDER:
    case SM_CYBORDER:
    case SM_CMONITORS:
        return 1;
    case SM_CXDLGFRAME:
    case SM_CYDLGFRAME:
        return 3;
    case SM_CXFRAME:
    case SM_CYFRAME:
    case SM_CXDOUBLECLK:
    case SM_CYDOUBLECLK:
    case SM_CXDRAG:
    case SM_CYDRAG:
        return 4;
    case SM_CXICON:
    case SM_CYICON:
    case SM_CXCURSOR:
    case SM_CYCURSOR:
        return 32;
    case SM_CYMENU:
        return 20;
    case SM_CXMIN:
        return 136;
    case SM_CYMIN:
        return 39;
    case SM_CXEDGE:
    case SM_CYEDGE:
        return 2;
    case SM_CXSMICON:
    case SM_CYSMICON:
        return 16;
    case SM_CXMENUCHECK:
    case SM_CYMENUCHECK:
        return 15;
    default:
        return 0;
    }
}

// --- Edges ----------------------------------------------------------------------------------------------------------

static void DrawSides(HDC dc, RECT& rect, UINT sides, int topLeft, int bottomRight)
{
    // A copy, so the sides below still use the old values when rect is changed at the end.
    const auto [left, top, right, bottom] = rect;
    const auto draw = [&](UINT side, const RECT& area, int color) {
        if (sides & side)
            FillRect(dc, area, GetSysColorBrush(color));
    };
    // The order decides the corners: right and bottom come last, so the top right and bottom left
    // pixels get the bottomRight colour.
    draw(BF_LEFT, {left, top, left + 1, bottom}, topLeft);
    draw(BF_TOP, {left, top, right, top + 1}, topLeft);
    draw(BF_RIGHT, {right - 1, top, right, bottom}, bottomRight);
    draw(BF_BOTTOM, {left, bottom - 1, right, bottom}, bottomRight);
    // Shrinks by one pixel at each side that was drawn, ready for the next ring: {0, 0, 20, 10}
    // with all sides becomes {1, 1, 19, 9}. A side left out stays where it is.
    rect = {left + !!(sides & BF_LEFT), top + !!(sides & BF_TOP), right - !!(sides & BF_RIGHT),
            bottom - !!(sides & BF_BOTTOM)};
}

BOOL DrawEdge(HDC dc, RECT& rect, UINT edge, UINT flags)
{
    // The rings shrink this copy. The caller's rectangle changes just with BF_ADJUST.
    RECT inside = rect;
    // Flat edges use one colour all around, so raised and sunken look the same.
    if (flags & BF_FLAT) {
        DrawSides(dc, inside, flags, COLOR_3DSHADOW, COLOR_3DSHADOW);
        if (edge & (BDR_RAISEDINNER | BDR_SUNKENINNER))
            DrawSides(dc, inside, flags, COLOR_3DFACE, COLOR_3DFACE);
    } else {
        // The outer ring has to come before the inner one, since DrawSides moves the rectangle
        // inwards. An edge with both, such as raised outer and raised inner, takes two pixels at
        // each side.
        if (edge & BDR_RAISEDOUTER)
            DrawSides(dc, inside, flags, COLOR_3DLIGHT, COLOR_3DDKSHADOW);
        else if (edge & BDR_SUNKENOUTER)
            DrawSides(dc, inside, flags, COLOR_3DSHADOW, COLOR_3DHILIGHT);
        if (edge & BDR_RAISEDINNER)
            DrawSides(dc, inside, flags, COLOR_3DHILIGHT, COLOR_3DSHADOW);
        else if (edge & BDR_SUNKENINNER)
            DrawSides(dc, inside, flags, COLOR_3DDKSHADOW, COLOR_3DLIGHT);
    }
    // Fills what the rings have left over, so it can't cover them.
    if (flags & BF_MIDDLE)
        FillRect(dc, inside, GetSysColorBrush(COLOR_3DFACE));
    if (flags & BF_ADJUST)
        rect = inside;
    return TRUE;
}

BOOL DrawFocusRect(HDC dc, const RECT& rect)
{
    // Every other pixel is inverted, so that drawing it again takes it away.
    const auto invert = [&](int x, int y) {
        if ((x + y) % 2 == 0)
            InvertRect(dc, {x, y, x + 1, y + 1});
    };
    // Each pixel of the frame may be inverted just once, or the second time would undo the first.
    // So the bottom row is skipped when it is also the top row.
    for (int x = rect.left; x < rect.right; ++x) {
        invert(x, rect.top);
        if (rect.bottom - 1 > rect.top)
            invert(x, rect.bottom - 1);
    }
    // The corners belong to the rows above, so the columns start one pixel below the top and end
    // one above the bottom. A single column isn't drawn twice either.
    for (int y = rect.top + 1; y < rect.bottom - 1; ++y) {
        invert(rect.left, y);
        if (rect.right - 1 > rect.left)
            invert(rect.right - 1, y);
    }
    return TRUE;
}

// --- Buttons, marks and arrows --------------------------------------------------------------------------------------

namespace {
constexpr COLORREF kAccent = RGB(0, 103, 192);
constexpr COLORREF kAccentPressed = RGB(0, 78, 148);
constexpr COLORREF kWhite = RGB(255, 255, 255);

// The colours of a part in one of its states.
struct Look
{
    // The mark is 0 where the part has none; DrawBox uses the other two.
    COLORREF fill, border, mark;
};

void SetSource(cairo_t* cairo, COLORREF color)
{
    // A COLORREF has red in its lowest byte, and cairo wants parts of 1: RGB(0, 103, 192) becomes
    // about 0, 0.40 and 0.75.
    cairo_set_source_rgb(cairo, (color & 0xFF) / 255.0, (color >> 8 & 0xFF) / 255.0, (color >> 16 & 0xFF) / 255.0);
}

void DrawBox(cairo_t* cairo, const RECT& rect, double radius, const Look& look)
{
    // Half a pixel inwards, the one-pixel outline runs through the middle of the pixels and stays
    // sharp; on whole coordinates it would blur over two.
    const double left = rect.left + 0.5, top = rect.top + 0.5, right = rect.right - 0.5, bottom = rect.bottom - 0.5;
    constexpr double quarter = std::numbers::pi / 2;
    cairo_new_path(cairo);
    // Four quarter circles, from the bottom right clockwise; cairo joins each to the one before
    // with a straight line. The radius must not exceed half of the shorter side less one pixel.
    cairo_arc(cairo, right - radius, bottom - radius, radius, 0, quarter);
    cairo_arc(cairo, left + radius, bottom - radius, radius, quarter, 2 * quarter);
    cairo_arc(cairo, left + radius, top + radius, radius, 2 * quarter, 3 * quarter);
    cairo_arc(cairo, right - radius, top + radius, radius, 3 * quarter, 4 * quarter);
    cairo_close_path(cairo);
    SetSource(cairo, look.fill);
    // Keeps the path, which the outline needs again. The outline comes second so that the fill
    // doesn't cover its inner half.
    cairo_fill_preserve(cairo);
    SetSource(cairo, look.border);
    cairo_set_line_width(cairo, 1);
    cairo_stroke(cairo);
}

// A line through points that are given in parts of the rectangle.
void DrawStroke(cairo_t* cairo, const RECT& rect, std::initializer_list<std::pair<double, double>> points,
                COLORREF color, double width)
{
    // With an empty path the first cairo_line_to just sets the starting point, so the loop needs
    // no special case.
    cairo_new_path(cairo);
    for (const auto& [x, y] : points)
        cairo_line_to(cairo, rect.left + x * (rect.right - rect.left), rect.top + y * (rect.bottom - rect.top));
    SetSource(cairo, color);
    cairo_set_line_width(cairo, width);
    cairo_set_line_cap(cairo, CAIRO_LINE_CAP_ROUND);
    cairo_set_line_join(cairo, CAIRO_LINE_JOIN_ROUND);
    cairo_stroke(cairo);
}

RECT CenteredSquare(const RECT& rect, int most)
{
    // Never larger than the rectangle: 20 by 13 with at most 8 gives 8 pixels at left (20 - 8) / 2
    // = 6 and top (13 - 8) / 2 = 2.
    const int size = std::min({rect.right - rect.left, rect.bottom - rect.top, most});
    const int left = (rect.left + rect.right - size) / 2, top = (rect.top + rect.bottom - size) / 2;
    return {left, top, left + size, top + size};
}

void DrawArrow(cairo_t* cairo, const RECT& rect, UINT direction, COLORREF color)
{
    const RECT box = CenteredSquare(rect, 8);
    switch (direction) {
    case DFCS_SCROLLUP:
        return DrawStroke(cairo, box, {{0, 0.75}, {0.5, 0.25}, {1, 0.75}}, color, 1.4);
    case DFCS_SCROLLLEFT:
        return DrawStroke(cairo, box, {{0.75, 0}, {0.25, 0.5}, {0.75, 1}}, color, 1.4);
    case DFCS_SCROLLRIGHT:
        return DrawStroke(cairo, box, {{0.25, 0}, {0.75, 0.5}, {0.25, 1}}, color, 1.4);
    // Down, also for any direction not listed. In a full box of 8 the line goes from (0, 2) to (4,
    // 6) to (8, 2).
    default:
        return DrawStroke(cairo, box, {{0, 0.25}, {0.5, 0.75}, {1, 0.25}}, color, 1.4);
    }
}

void DrawGrip(cairo_t* cairo, const RECT& rect)
{
    SetSource(cairo, GetSysColor(COLOR_BTNSHADOW));
    // One, two and three dots from top to bottom, all starting at the right edge: a triangle in
    // the bottom right corner. They form one path, filled at once below.
    for (int row = 0; row < 3; ++row)
        for (int column = 0; column <= row; ++column)
            cairo_rectangle(cairo, rect.right - 4 - 4 * column, rect.bottom - 12 + 4 * row, 2, 2);
    cairo_fill(cairo);
}

void DrawPushButton(cairo_t* cairo, const RECT& rect, UINT state)
{
    // The first state that fits wins: a disabled button shows neither press nor hover, and a
    // pressed one no hover.
    if (state & DFCS_INACTIVE)
        DrawBox(cairo, rect, 3, {RGB(245, 245, 245), RGB(222, 222, 222), 0});
    else if (state & (DFCS_PUSHED | DFCS_CHECKED))
        DrawBox(cairo, rect, 3, {RGB(204, 228, 247), kAccent, 0});
    else if (state & DFCS_HOT)
        DrawBox(cairo, rect, 3, {RGB(229, 241, 251), kAccent, 0});
    else if (state & DFCS_DEFAULT)
        DrawBox(cairo, rect, 3, {RGB(253, 253, 253), kAccent, 0});
    else
        DrawBox(cairo, rect, 3, {RGB(253, 253, 253), RGB(190, 190, 190), 0});
}

void DrawMark(cairo_t* cairo, const RECT& rect, UINT state)
{
    const bool round = state & DFCS_BUTTONRADIO, marked = state & DFCS_CHECKED;
    const RECT box = CenteredSquare(rect, 13);
    // The look of an empty, enabled box; the states below change what differs. Disabled comes
    // first, so a press doesn't show there.
    Look look{kWhite, RGB(120, 120, 120), kWhite};
    if (state & DFCS_INACTIVE)
        look = {marked ? RGB(190, 190, 190) : RGB(247, 247, 247), RGB(190, 190, 190), kWhite};
    else if (marked)
        look.fill = look.border = state & DFCS_PUSHED ? kAccentPressed : kAccent;
    else if (state & DFCS_PUSHED)
        look.fill = RGB(204, 228, 247);
    // Half of the side less one pixel makes the box a full circle: 13 pixels give a radius of 6,
    // as the outline itself is 12 wide.
    DrawBox(cairo, box, round ? (box.right - box.left - 1) / 2.0 : 2, look);
    if (!marked)
        return;
    // The stroke in DrawBox has cleared the path, so the dot starts a new one. The dash of the
    // third state appears only together with DFCS_CHECKED.
    if (round) {
        cairo_arc(cairo, (box.left + box.right) / 2.0, (box.top + box.bottom) / 2.0, 2.6, 0, 2 * std::numbers::pi);
        SetSource(cairo, look.mark);
        cairo_fill(cairo);
    } else if (state & DFCS_BUTTON3STATE) {
        DrawStroke(cairo, box, {{0.3, 0.5}, {0.7, 0.5}}, look.mark, 1.6);
    } else {
        DrawStroke(cairo, box, {{0.24, 0.52}, {0.43, 0.7}, {0.77, 0.32}}, look.mark, 1.6);
    }
}
} // namespace

BOOL DrawFrameControl(HDC dc, const RECT& rect, UINT type, UINT state)
{
    if (!dc)
        return FALSE;
    const Canvas cairo(*dc);
    const COLORREF text = GetSysColor(state & DFCS_INACTIVE ? COLOR_GRAYTEXT : COLOR_BTNTEXT);
    // The low five bits name the part, the higher ones its state. Without the mask a pushed
    // DFCS_BUTTONPUSH would no longer compare equal and would be drawn as a check mark.
    const UINT part = state & 0x1F;
    switch (type) {
    case DFC_BUTTON:
        if (part == DFCS_BUTTONPUSH)
            DrawPushButton(cairo, rect, state);
        else
            DrawMark(cairo, rect, state);
        return TRUE;
    case DFC_SCROLL:
        if (part == DFCS_SCROLLSIZEGRIP) {
            DrawGrip(cairo, rect);
            return TRUE;
        }
        // An arrow at rest gets no background; what the caller has painted shows through.
        if (state & (DFCS_PUSHED | DFCS_HOT)) {
            SetSource(cairo, state & DFCS_PUSHED ? RGB(204, 228, 247) : RGB(229, 241, 251));
            cairo_rectangle(cairo, rect.left, rect.top, rect.right - rect.left, rect.bottom - rect.top);
            cairo_fill(cairo);
        }
        // The arrow of a combo box has its own part number but looks like the one for scrolling
        // down.
        DrawArrow(cairo, rect, part == DFCS_SCROLLCOMBOBOX ? DFCS_SCROLLDOWN : part, text);
        return TRUE;
    case DFC_MENU:
        if (part == DFCS_MENUCHECK)
            DrawStroke(cairo, CenteredSquare(rect, 13), {{0.15, 0.55}, {0.4, 0.8}, {0.85, 0.25}}, text, 1.6);
        else if (part == DFCS_MENUBULLET)
            DrawBox(cairo, CenteredSquare(rect, 6), 2.5, {text, text, 0});
        else
            DrawArrow(cairo, rect, DFCS_SCROLLRIGHT, text);
        return TRUE;
    case DFC_CAPTION: {
        const RECT box = CenteredSquare(rect, 10);
        DrawStroke(cairo, box, {{0, 0}, {1, 1}}, text, 1.1);
        DrawStroke(cairo, box, {{0, 1}, {1, 0}}, text, 1.1);
        return TRUE;
    }
    default:
        return FALSE;
    }
}

// --- Disabled -------------------------------------------------------------------------------------------------------

BOOL DrawIconState(HDC dc, const RECT& rect, HICON icon, UINT state)
{
    if (!dc || !icon)
        return FALSE;
    // A width or height that isn't positive stands for the picture's own, so a caller can give
    // just a position. Each is decided alone.
    const SIZE size = {rect.right > rect.left ? rect.right - rect.left : icon->image.width,
                       rect.bottom > rect.top ? rect.bottom - rect.top : icon->image.height};
    DrawImage(dc, {rect.left, rect.top, rect.left + size.cx, rect.top + size.cy},
              state & DSS_DISABLED ? MakeDisabledImage(icon->image) : icon->image);
    return TRUE;
}

BOOL DrawTextState(HDC dc, const RECT& rect, std::wstring_view text, UINT state)
{
    if (!dc)
        return FALSE;
    const COLORREF color = GetTextColor(dc);
    if (state & DSS_DISABLED)
        SetTextColor(dc, GetSysColor(COLOR_GRAYTEXT));
    // DrawTextW takes a rectangle it may change, and the caller's is const.
    RECT place = rect;
    // Without a width the rectangle is just a starting point, and clipping would hide the whole
    // text.
    DrawTextW(dc, text, place, rect.right > rect.left ? UINT(DT_SINGLELINE) : DT_SINGLELINE | DT_NOCLIP);
    SetTextColor(dc, color);
    return TRUE;
}

Image MakeDisabledImage(const Image& image)
{
    // Works on a copy; the icon's own image must stay as it is for enabled drawing.
    Image gray = image;
    for (uint32_t& pixel : gray.pixels) {
        // Half transparent and without colour.
        const uint32_t alpha = (pixel >> 24) / 2;
        // Brightness with weights 3, 6 and 1 for red, green and blue, halved along with alpha to
        // keep the two in proportion. Opaque red, 0xFFFF0000, gives alpha 127 and 765 / 10 / 2 =
        // 38: 0x7F262626.
        const uint32_t light = ((pixel >> 16 & 0xFF) * 3 + (pixel >> 8 & 0xFF) * 6 + (pixel & 0xFF)) / 10 / 2;
        pixel = alpha << 24 | light << 16 | light << 8 | light;
    }
    return gray;
}
