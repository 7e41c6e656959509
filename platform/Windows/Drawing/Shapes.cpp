// Points, lines and filled shapes.
#include "Windows/Drawing/DeviceContext.h"

#include <cairo.h>

COLORREF SetPixel(HDC dc, int x, int y, COLORREF color)
{
    // The clip region is in image coordinates, so the point is converted before the test.
    const POINT at = dc->ToImage(x, y);
    if (!dc->Clip().Contains(at))
        return CLR_INVALID;
    dc->Target().At(at.x, at.y) = PixelOf(color);
    return color;
}

COLORREF GetPixel(HDC dc, int x, int y)
{
    const POINT at = dc->ToImage(x, y);
    return dc->Clip().Contains(at) ? ColorOf(std::as_const(*dc).Target().At(at.x, at.y)) : CLR_INVALID;
}

// --- Lines ----------------------------------------------------------------------------------------------------------

// Lengths of dashes and gaps in turn.
static std::span<const int> DashesOf(UINT style)
{
    // Dashes are at even indexes and gaps at odd ones, which Plot relies on; each pattern
    // therefore needs an even count.
    static constexpr int dash[] = {18, 6}, dot[] = {3, 3}, dashDot[] = {9, 6, 3, 6}, dashDotDot[] = {9, 3, 3, 3, 3, 3};
    switch (style) {
    case PS_DASH:
        return dash;
    case PS_DOT:
        return dot;
    case PS_DASHDOT:
        return dashDot;
    case PS_DASHDOTDOT:
        return dashDotDot;
    default:
        // No pattern means a solid line.
        return {};
    }
}

// Draws thin lines pixel by pixel, the dashes running on from one line to the next.
class ThinLine
{
public:
    explicit ThinLine(DeviceContextHandle& dc)
        : m_dc(dc), m_ink(Ink::OfPen(dc)), m_dashes(DashesOf(dc.state.pen->lopnStyle))
    {
    }

    // Without the last pixel, which belongs to the next line.
    void Draw(POINT from, POINT to)
    {
        // Bresenham's algorithm with dy kept negative, so one error value serves both directions.
        // From (0,0) to (4,2), dx is 4, dy is -2 and the error starts at 2; the pixels are (0,0),
        // (1,1), (2,1) and (3,2).
        const int dx = std::abs(to.x - from.x), dy = -std::abs(to.y - from.y);
        const int stepX = from.x < to.x ? 1 : -1, stepY = from.y < to.y ? 1 : -1;
        int error = dx + dy;
        while (from != to) {
            Plot(from);
            const int twice = 2 * error;
            // Both tests use the same doubled error, so one pass can step in x and in y and give a
            // diagonal move.
            if (twice >= dy) {
                error += dy;
                from.x += stepX;
            }
            if (twice <= dx) {
                error += dx;
                from.y += stepY;
            }
        }
    }

private:
    void Plot(POINT at)
    {
        std::optional<uint32_t> pen = m_ink.At(at.x, at.y);
        if (!m_dashes.empty()) {
            // In a gap, the background colour is drawn in OPAQUE mode and nothing otherwise.
            if (m_dash % 2)
                pen =
                    m_dc.state.backgroundMode == OPAQUE ? std::optional(PixelOf(m_dc.state.background)) : std::nullopt;
            // Counted before the clip test, so hidden pixels use up the pattern too and the dashes
            // stay in place however the line is clipped.
            if (++m_done == m_dashes[m_dash]) {
                m_done = 0;
                m_dash = (m_dash + 1) % m_dashes.size();
            }
        }
        if (!pen || !m_dc.Clip().Contains(at))
            return;
        m_dc.Target().At(at.x, at.y) = *pen;
    }

    DeviceContextHandle& m_dc;
    Ink m_ink;
    std::span<const int> m_dashes;
    // Index into m_dashes of the dash or gap being drawn.
    size_t m_dash = 0;
    // Pixels of it already passed; kept between calls of Draw, so the pattern runs round corners.
    int m_done = 0;
};

static void DrawLines(DeviceContextHandle& dc, std::vector<POINT> points, bool closed)
{
    if (points.size() < 2 || dc.state.pen->lopnStyle == PS_NULL)
        return;
    // The points are the function's own copy, so they can be converted in place.
    for (POINT& point : points)
        point = dc.ToImage(point.x, point.y);
    // Gives the thin line its closing edge, which also draws the pixel that the edge before left
    // out.
    if (closed)
        points.push_back(points.front());
    const int width = dc.state.pen->lopnWidth;
    // Widths 0 and 1 both give a line of one pixel.
    if (width <= 1) {
        ThinLine line(dc);
        for (size_t i = 1; i < points.size(); ++i)
            line.Draw(points[i - 1], points[i]);
        return;
    }
    // Adding 0.5 puts the points at pixel centres. The first cairo_line_to only sets the starting
    // point, as the path is still empty.
    FillShape(dc, dc.Clip().Bounds(), Ink::OfPen(dc), [&](cairo_t* cairo) {
        for (const POINT& point : points)
            cairo_line_to(cairo, point.x + 0.5, point.y + 0.5);
        if (closed)
            cairo_close_path(cairo);
        cairo_set_line_width(cairo, width);
        cairo_set_line_cap(cairo, CAIRO_LINE_CAP_ROUND);
        cairo_set_line_join(cairo, CAIRO_LINE_JOIN_ROUND);
        cairo_stroke(cairo);
    });
}

BOOL MoveToEx(HDC dc, int x, int y, POINT* old)
{
    if (old)
        *old = dc->state.position;
    dc->state.position = {x, y};
    return TRUE;
}

BOOL LineTo(HDC dc, int x, int y)
{
    // Starts at the current position and then moves it, so successive calls join up; the end pixel
    // is left to the next line.
    DrawLines(*dc, {dc->state.position, {x, y}}, false);
    dc->state.position = {x, y};
    return TRUE;
}

BOOL Polyline(HDC dc, const POINT* points, int count)
{
    DrawLines(*dc, {points, points + count}, false);
    return TRUE;
}

BOOL Polygon(HDC dc, const POINT* points, int count)
{
    if (count < 2)
        return FALSE;
    FillShape(*dc, dc->Clip().Bounds(), Ink::OfBrush(*dc, *dc->state.brush), [&](cairo_t* cairo) {
        for (int i = 0; i < count; ++i) {
            const POINT at = dc->ToImage(points[i].x, points[i].y);
            cairo_line_to(cairo, at.x + 0.5, at.y + 0.5);
        }
        // Parts that the outline goes round twice stay unfilled.
        cairo_set_fill_rule(cairo, CAIRO_FILL_RULE_EVEN_ODD);
        cairo_fill(cairo);
    });
    // The outline comes after the filling, which would otherwise cover its inner half.
    DrawLines(*dc, {points, points + count}, true);
    return TRUE;
}

// --- Areas ----------------------------------------------------------------------------------------------------------

int FillRect(HDC dc, const RECT& rect, HBRUSH brush)
{
    if (!brush)
        return 0;
    FillArea(*dc, dc->ToImage(rect), Ink::OfBrush(*dc, *brush));
    return 1;
}

int FrameRect(HDC dc, const RECT& rect, HBRUSH brush)
{
    // The four sides are strips one pixel thick that lie inside the rectangle.
    const auto [left, top, right, bottom] = rect;
    for (const RECT& side : {RECT{left, top, right, top + 1}, RECT{left, bottom - 1, right, bottom},
                             RECT{left, top, left + 1, bottom}, RECT{right - 1, top, right, bottom}})
        if (!FillRect(dc, side, brush))
            return 0;
    return 1;
}

BOOL InvertRect(HDC dc, const RECT& rect)
{
    Region region = dc->ToImage(rect);
    region &= dc->Clip();
    // The parts don't overlap, so a pixel is inverted just once. Alpha is set back to full:
    // 0xFF102030 becomes 0xFFEFDFCF, and a second call restores it.
    for (const RECT& part : region.Rects())
        for (int y = part.top; y < part.bottom; ++y)
            for (int x = part.left; x < part.right; ++x)
                dc->Target().At(x, y) = ~dc->Target().At(x, y) | 0xFF000000;
    return TRUE;
}
