// Device contexts: what is selected into them and where they may draw.
#include "Windows/Drawing/DeviceContext.h"

#include <cairo.h>

static HBITMAP DefaultBitmap()
{
    static BitmapHandle bitmap;
    if (!bitmap.isShared) {
        bitmap.isShared = true;
        bitmap.bitsPixel = 1;
        bitmap.image = Image(1, 1, 0xFF000000);
    }
    return &bitmap;
}

DeviceContextHandle::DeviceContextHandle()
{
    state.pen = static_cast<HPEN>(GetStockObject(BLACK_PEN));
    state.brush = static_cast<HBRUSH>(GetStockObject(WHITE_BRUSH));
    state.font = static_cast<HFONT>(GetStockObject(SYSTEM_FONT));
    state.bitmap = DefaultBitmap();
}

RECT DeviceContextHandle::ToImage(const RECT& rect) const
{
    const POINT from = ToImage(rect.left, rect.top), to = ToImage(rect.right, rect.bottom);
    return {from.x, from.y, to.x, to.y};
}

void DeviceContextHandle::UpdateClip()
{
    const Image& target = std::as_const(*this).Target();
    m_clip = RECT{0, 0, target.width, target.height};
    if (surface)
        m_clip &= visible;
    if (state.region) {
        Region region = *state.region;
        region.Offset(corner.x, corner.y);
        m_clip &= region;
    }
}

HDC CreateCompatibleDC(HDC)
{
    auto* dc = new DeviceContextHandle;
    dc->UpdateClip();
    return dc;
}

BOOL DeleteDC(HDC dc)
{
    delete dc;
    return dc != nullptr;
}

HBITMAP CreateCompatibleBitmap(HDC dc, int width, int height)
{
    return CreateBitmap(width, height, 1, dc && dc->IsMonochrome() ? 1 : 32, nullptr);
}

int SaveDC(HDC dc)
{
    if (!dc)
        return 0;
    dc->saved.push_back(dc->state);
    return static_cast<int>(dc->saved.size());
}

BOOL RestoreDC(HDC dc, int saved)
{
    const int index = !dc ? -1 : saved < 0 ? int(dc->saved.size()) + saved : saved - 1;
    if (index < 0 || index >= int(dc->saved.size()))
        return FALSE;
    dc->state = dc->saved[index];
    dc->saved.resize(index);
    dc->UpdateClip();
    return TRUE;
}

HGDIOBJ SelectObject(HDC dc, HGDIOBJ object)
{
    if (!dc || !object)
        return nullptr;
    if (auto* pen = dynamic_cast<HPEN>(object))
        return std::exchange(dc->state.pen, pen);
    if (auto* brush = dynamic_cast<HBRUSH>(object))
        return std::exchange(dc->state.brush, brush);
    if (auto* font = dynamic_cast<HFONT>(object))
        return std::exchange(dc->state.font, font);
    if (auto* bitmap = dynamic_cast<HBITMAP>(object); bitmap && !dc->surface) {
        HBITMAP old = std::exchange(dc->state.bitmap, bitmap);
        dc->UpdateClip();
        return old;
    }
    if (auto* region = dynamic_cast<HRGN>(object))
        SelectClipRgn(dc, region);
    return nullptr;
}

COLORREF SetTextColor(HDC dc, COLORREF color)
{
    return std::exchange(dc->state.textColor, color);
}

COLORREF GetTextColor(HDC dc)
{
    return dc->state.textColor;
}

COLORREF SetBkColor(HDC dc, COLORREF color)
{
    return std::exchange(dc->state.background, color);
}

COLORREF GetBkColor(HDC dc)
{
    return dc->state.background;
}

COLORREF SetDCPenColor(HDC dc, COLORREF color)
{
    return std::exchange(dc->state.penColor, color);
}

COLORREF SetDCBrushColor(HDC dc, COLORREF color)
{
    return std::exchange(dc->state.brushColor, color);
}

int SetBkMode(HDC dc, int mode)
{
    return std::exchange(dc->state.backgroundMode, mode);
}

UINT SetTextAlign(HDC dc, UINT align)
{
    return std::exchange(dc->state.textAlign, align);
}

// --- Clipping -------------------------------------------------------------------------------------------------------

static int Complexity(const Region& region)
{
    const size_t rects = region.Rects().size();
    return rects == 0 ? NULLREGION : rects == 1 ? SIMPLEREGION : COMPLEXREGION;
}

int SelectClipRgn(HDC dc, HRGN region)
{
    dc->state.region.reset();
    if (region)
        dc->state.region = region->region;
    dc->UpdateClip();
    return Complexity(dc->Clip());
}

// The clipping region in device coordinates, to be narrowed.
static Region& RestrictedRegion(HDC dc)
{
    if (!dc->state.region) {
        dc->state.region = dc->Clip();
        dc->state.region->Offset(-dc->corner.x, -dc->corner.y);
    }
    return *dc->state.region;
}

int IntersectClipRect(HDC dc, int left, int top, int right, int bottom)
{
    RestrictedRegion(dc) &= RECT{left, top, right, bottom};
    dc->UpdateClip();
    return Complexity(dc->Clip());
}

int ExcludeClipRect(HDC dc, int left, int top, int right, int bottom)
{
    RestrictedRegion(dc) -= RECT{left, top, right, bottom};
    dc->UpdateClip();
    return Complexity(dc->Clip());
}

int GetClipBox(HDC dc, RECT& box)
{
    const POINT shift = dc->ToImage(0, 0);
    box = dc->Clip().Bounds();
    box = {box.left - shift.x, box.top - shift.y, box.right - shift.x, box.bottom - shift.y};
    return Complexity(dc->Clip());
}

BOOL RectVisible(HDC dc, const RECT& rect)
{
    Region region = dc->ToImage(rect);
    region &= dc->Clip();
    return !region.IsEmpty();
}

// --- Pixels ---------------------------------------------------------------------------------------------------------

static bool IsHatched(int hatch, int x, int y)
{
    x &= 7;
    y &= 7;
    switch (hatch) {
    case HS_HORIZONTAL:
        return y == 0;
    case HS_VERTICAL:
        return x == 0;
    case HS_FDIAGONAL:
        return x == y;
    case HS_BDIAGONAL:
        return x + y == 7;
    case HS_CROSS:
        return x == 0 || y == 0;
    default:
        return x == y || x + y == 7;
    }
}

Ink Ink::OfBrush(const DeviceContextHandle& dc, const BrushHandle& brush)
{
    Ink ink;
    ink.m_origin = dc.corner;
    if (&brush == GetStockObject(DC_BRUSH))
        return Ink(dc.state.brushColor);
    if (brush.style == BS_PATTERN)
        ink.m_pattern = &brush.pattern;
    else if (brush.style != BS_HOLLOW)
        ink.m_color = PixelOf(brush.color);
    if (brush.style == BS_HATCHED) {
        ink.m_hatch = brush.hatch;
        if (dc.state.backgroundMode == OPAQUE)
            ink.m_background = PixelOf(dc.state.background);
    }
    return ink;
}

Ink Ink::OfPen(const DeviceContextHandle& dc)
{
    if (dc.state.pen == GetStockObject(DC_PEN))
        return Ink(dc.state.penColor);
    return dc.state.pen->lopnStyle == PS_NULL ? Ink() : Ink(dc.state.pen->lopnColor);
}

std::optional<uint32_t> Ink::At(int x, int y) const
{
    if (m_pattern) {
        const auto wrap = [](int value, int size) { return (value % size + size) % size; };
        return m_pattern->At(wrap(x - m_origin.x, m_pattern->width), wrap(y - m_origin.y, m_pattern->height)) |
               0xFF000000;
    }
    return m_hatch < 0 || IsHatched(m_hatch, x - m_origin.x, y - m_origin.y) ? m_color : m_background;
}

void FillArea(DeviceContextHandle& dc, const RECT& area, const Ink& ink)
{
    Region region = area;
    region &= dc.Clip();
    Image& image = dc.Target();
    for (const RECT& rect : region.Rects())
        for (int y = rect.top; y < rect.bottom; ++y) {
            if (ink.IsSolid()) {
                std::fill_n(&image.At(rect.left, y), rect.right - rect.left, *ink.At(rect.left, y));
                continue;
            }
            for (int x = rect.left; x < rect.right; ++x)
                if (const std::optional<uint32_t> pen = ink.At(x, y))
                    image.At(x, y) = *pen;
        }
}

void FillShape(DeviceContextHandle& dc, const RECT& bounds, const Ink& ink, const std::function<void(cairo_t*)>& shape)
{
    Region region = bounds;
    region &= dc.Clip();
    if (region.IsEmpty() || ink.IsNothing())
        return;
    const RECT box = region.Bounds();
    cairo_surface_t* mask = cairo_image_surface_create(CAIRO_FORMAT_A8, box.right - box.left, box.bottom - box.top);
    cairo_t* cairo = cairo_create(mask);
    cairo_translate(cairo, -box.left, -box.top);
    cairo_set_antialias(cairo, CAIRO_ANTIALIAS_NONE);
    shape(cairo);
    cairo_destroy(cairo);
    cairo_surface_flush(mask);

    const unsigned char* covered = cairo_image_surface_get_data(mask);
    const int stride = cairo_image_surface_get_stride(mask);
    Image& image = dc.Target();
    for (const RECT& rect : region.Rects())
        for (int y = rect.top; y < rect.bottom; ++y)
            for (int x = rect.left; x < rect.right; ++x)
                if (covered[(y - box.top) * stride + x - box.left])
                    if (const std::optional<uint32_t> pen = ink.At(x, y))
                        image.At(x, y) = *pen;
    cairo_surface_destroy(mask);
}

Canvas::Canvas(DeviceContextHandle& dc)
{
    Image& image = dc.Target();
    cairo_surface_t* surface =
        cairo_image_surface_create_for_data(reinterpret_cast<unsigned char*>(image.pixels.data()), CAIRO_FORMAT_ARGB32,
                                            image.width, image.height, image.width * 4);
    m_cairo = cairo_create(surface);
    cairo_surface_destroy(surface);
    for (const RECT& rect : dc.Clip().Rects())
        cairo_rectangle(m_cairo, rect.left, rect.top, rect.right - rect.left, rect.bottom - rect.top);
    cairo_clip(m_cairo);
    const POINT origin = dc.ToImage(0, 0);
    cairo_translate(m_cairo, origin.x, origin.y);
}

Canvas::~Canvas()
{
    cairo_destroy(m_cairo);
}
