// Copying pixels between device contexts with raster operations, masks and transparency.
#include "Windows/Drawing/DeviceContext.h"

#include <cairo.h>

// The result of a raster operation's table for each combination of pattern, source and destination.
static uint32_t CombinePixels(uint8_t table, uint32_t pattern, uint32_t source, uint32_t pixel)
{
    uint32_t result = 0;
    for (int i = 0; i < 8; ++i)
        if (table >> i & 1)
            result |= (i & 4 ? pattern : ~pattern) & (i & 2 ? source : ~source) & (i & 1 ? pixel : ~pixel);
    return result | 0xFF000000;
}

constexpr uint8_t kNoChange = 0xAA;

static uint8_t TableOf(DWORD operation)
{
    return static_cast<uint8_t>(operation >> 16);
}

// An area of a device context as the target sees it: black and white become the target's text and background colour,
// and colours turn white where they are the source's background and black elsewhere.
static Image Capture(const DeviceContextHandle& source, const RECT& area, const DeviceContextHandle& target)
{
    const Image& image = source.Target();
    Image copy(area.right - area.left, area.bottom - area.top, 0xFF000000);
    const bool fromMask = source.IsMonochrome(), toMask = target.IsMonochrome();
    const uint32_t text = PixelOf(target.state.textColor), background = PixelOf(target.state.background);
    const uint32_t transparent = PixelOf(source.state.background);
    const int left = std::max(0, int(area.left)), right = std::min(image.width, int(area.right));
    for (int y = std::max(0, int(area.top)); left < right && y < std::min(image.height, int(area.bottom)); ++y) {
        const uint32_t* from = &image.pixels[size_t(y) * image.width + left];
        uint32_t* to = &copy.At(left - area.left, y - area.top);
        if (fromMask == toMask)
            std::copy_n(from, right - left, to);
        else if (fromMask)
            std::transform(from, from + (right - left), to,
                           [=](uint32_t pixel) { return pixel & 0xFFFFFF ? background : text; });
        else
            std::transform(from, from + (right - left), to,
                           [=](uint32_t pixel) { return pixel == transparent ? 0xFFFFFFFF : 0xFF000000; });
    }
    return copy;
}

// The operation for each pixel: one, or one where the mask is set and another where it isn't.
struct Operation
{
    DWORD operation;
    const Image* mask = nullptr;
    POINT maskCorner = {};

    uint8_t At(int x, int y) const
    {
        x += maskCorner.x;
        y += maskCorner.y;
        return TableOf(!mask || (mask->Contains(x, y) && mask->At(x, y) & 0xFFFFFF) ? operation : operation >> 8);
    }
    bool IsCopy() const { return !mask && TableOf(operation) == TableOf(SRCCOPY); }
};

static void Combine(DeviceContextHandle& dc, POINT at, const Image& source, const Operation& operation)
{
    const Ink brush = Ink::OfBrush(dc, *dc.state.brush);
    const uint32_t opaque = dc.KeepsAlpha() ? 0 : 0xFF000000;
    Region region = RECT{at.x, at.y, at.x + source.width, at.y + source.height};
    region &= dc.Clip();
    Image& image = dc.Target();
    for (const RECT& rect : region.Rects())
        for (int y = rect.top; y < rect.bottom; ++y) {
            const uint32_t* from = &source.pixels[size_t(y - at.y) * source.width + rect.left - at.x];
            uint32_t* to = &image.At(rect.left, y);
            if (operation.IsCopy()) {
                std::transform(from, from + (rect.right - rect.left), to,
                               [=](uint32_t pixel) { return pixel | opaque; });
                continue;
            }
            for (int x = rect.left; x < rect.right; ++x, ++from, ++to) {
                const uint8_t table = operation.At(x - at.x, y - at.y);
                if (table == TableOf(SRCCOPY))
                    *to = *from | opaque;
                else if (table != kNoChange)
                    *to = CombinePixels(table, brush.At(x, y).value_or(*to), *from, *to);
            }
        }
}

BOOL PatBlt(HDC dc, int x, int y, int width, int height, DWORD operation)
{
    if (!dc || width <= 0 || height <= 0)
        return FALSE;
    Combine(*dc, dc->ToImage(x, y), Image(width, height), {operation});
    return TRUE;
}

BOOL BitBlt(HDC dc, int x, int y, int width, int height, HDC source, int sourceX, int sourceY, DWORD operation)
{
    return MaskBlt(dc, x, y, width, height, source, sourceX, sourceY, nullptr, 0, 0, operation);
}

BOOL MaskBlt(HDC dc, int x, int y, int width, int height, HDC source, int sourceX, int sourceY, HBITMAP mask, int maskX,
             int maskY, DWORD operation)
{
    if (!dc || width <= 0 || height <= 0)
        return FALSE;
    if (!source)
        return PatBlt(dc, x, y, width, height, operation);
    const POINT from = source->ToImage(sourceX, sourceY);
    const Image pixels = Capture(*source, {from.x, from.y, from.x + width, from.y + height}, *dc);
    Combine(*dc, dc->ToImage(x, y), pixels, {operation, mask ? &mask->image : nullptr, {maskX, maskY}});
    return TRUE;
}

BOOL TransparentBlt(HDC dc, int x, int y, int width, int height, HDC source, int sourceX, int sourceY, int sourceWidth,
                    int sourceHeight, COLORREF transparent)
{
    if (!dc || !source || width <= 0 || height <= 0 || sourceWidth <= 0 || sourceHeight <= 0)
        return FALSE;
    const POINT from = source->ToImage(sourceX, sourceY);
    Image pixels = Capture(*source, {from.x, from.y, from.x + sourceWidth, from.y + sourceHeight}, *dc);
    std::ranges::replace(pixels.pixels, PixelOf(transparent), 0u);
    DrawImage(dc, {x, y, x + width, y + height}, ScaleImage(pixels, width, height, false));
    return TRUE;
}

void DrawImage(HDC dc, const RECT& target, const Image& image, int alpha)
{
    if (!dc || image.IsEmpty() || target.right <= target.left || target.bottom <= target.top)
        return;
    const int width = target.right - target.left, height = target.bottom - target.top;
    const bool fits = width == image.width && height == image.height; // as views of the model do, which are large
    const Image scaled = fits ? Image() : ScaleImage(image, width, height);
    cairo_surface_t* surface = cairo_image_surface_create_for_data(
        reinterpret_cast<unsigned char*>(const_cast<uint32_t*>((fits ? image : scaled).pixels.data())),
        CAIRO_FORMAT_ARGB32, width, height, width * 4);
    {
        const Canvas canvas(*dc);
        cairo_set_source_surface(canvas, surface, target.left, target.top);
        cairo_paint_with_alpha(canvas, alpha / 255.0);
    }
    cairo_surface_destroy(surface);
}
