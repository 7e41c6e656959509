// Copying pixels between device contexts with raster operations, masks and transparency.
#include "Windows/DeviceContext.h"

#include <cairo.h>

// The result of a raster operation's table for each combination of pattern, source and destination.
static uint32_t CombinePixels(uint8_t table, uint32_t pattern, uint32_t source, uint32_t pixel)
{
    uint32_t result = 0;
    // Each i is one combination of three bits: 4 for the pattern, 2 for the source, 1 for the
    // destination. Whole pixels are combined at once, and the results of the set table bits are
    // joined. SRCCOPY has the table 0xCC, bits 2, 3, 6 and 7, which are those where i contains 2:
    // the source remains.
    for (int i = 0; i < 8; ++i)
        if (table >> i & 1)
            result |= (i & 4 ? pattern : ~pattern) & (i & 2 ? source : ~source) & (i & 1 ? pixel : ~pixel);
    // The operation runs over the alpha bits too and could clear them, so the result is made
    // opaque.
    return result | 0xFF000000;
}

static uint8_t TableOf(DWORD operation)
{
    // Windows keeps the table in bits 16 to 23 of the operation: 0x00CC0020 gives 0xCC.
    return static_cast<uint8_t>(operation >> 16);
}

// An area of a device context as the target sees it: black and white become the target's text and background colour,
// and colours turn white where they are the source's background and black elsewhere.
static Image Capture(const DeviceContextHandle& source, const RECT& area, const DeviceContextHandle& target)
{
    const Image& image = source.Target();
    // Working on a copy lets a blit within one image read its source before any of it is
    // overwritten, even where both areas overlap.
    Image copy(area.right - area.left, area.bottom - area.top);
    const bool fromMask = source.IsMonochrome(), toMask = target.IsMonochrome();
    const uint32_t text = PixelOf(target.state.textColor), background = PixelOf(target.state.background);
    const uint32_t transparent = PixelOf(source.state.background);
    for (int y = 0; y < copy.height; ++y)
        for (int x = 0; x < copy.width; ++x) {
            const int fromX = area.left + x, fromY = area.top + y;
            // What lies outside the source's image reads as opaque black.
            uint32_t pixel = image.Contains(fromX, fromY) ? image.At(fromX, fromY) : 0xFF000000;
            // In a monochrome source, whatever isn't black counts as white. When both sides are of
            // the same kind, neither branch applies and pixels pass unchanged.
            if (fromMask && !toMask)
                pixel = pixel & 0xFFFFFF ? background : text;
            else if (!fromMask && toMask)
                pixel = pixel == transparent ? 0xFFFFFFFF : 0xFF000000;
            copy.At(x, y) = pixel;
        }
    return copy;
}

// Combines the pixels of `source` with those at the target; `table` tells the operation of each.
template <class Tables> static void Combine(DeviceContextHandle& dc, POINT at, const Image& source, Tables tables)
{
    const Ink brush = Ink::OfBrush(dc, *dc.state.brush);
    const bool keepsAlpha = dc.KeepsAlpha();
    // Clipping cuts the area into rectangles, but source and table are still looked up relative to
    // `at`, so what is cut off doesn't shift the rest.
    Region region = RECT{at.x, at.y, at.x + source.width, at.y + source.height};
    region &= dc.Clip();
    Image& image = dc.Target();
    for (const RECT& rect : region.Rects())
        for (int y = rect.top; y < rect.bottom; ++y)
            for (int x = rect.left; x < rect.right; ++x) {
                const uint32_t pixel = source.At(x - at.x, y - at.y);
                const uint8_t table = tables(x - at.x, y - at.y);
                uint32_t& to = image.At(x, y);
                // A plain copy bypasses CombinePixels where the target keeps alpha, as that would
                // make the pixel opaque. Where the brush has no pixel, the destination stands in
                // for the pattern, so PATCOPY leaves the colour there as it was.
                if (table == TableOf(SRCCOPY) && keepsAlpha)
                    to = pixel;
                else
                    to = CombinePixels(table, brush.At(x, y).value_or(to), pixel, to);
            }
}

BOOL PatBlt(HDC dc, int x, int y, int width, int height, DWORD operation)
{
    if (!dc || width <= 0 || height <= 0)
        return FALSE;
    // Combine wants a source, so it gets an image of the right size. The tables of pattern
    // operations don't depend on it: PATCOPY is 0xF0, with the same answer whether i contains 2 or
    // not.
    Combine(*dc, dc->ToImage(x, y), Image(width, height), [&](int, int) { return TableOf(operation); });
    return TRUE;
}

BOOL BitBlt(HDC dc, int x, int y, int width, int height, HDC source, int sourceX, int sourceY, DWORD operation)
{
    // Without a mask, the table in bits 16 to 23 holds for the whole area.
    return MaskBlt(dc, x, y, width, height, source, sourceX, sourceY, nullptr, 0, 0, operation);
}

BOOL MaskBlt(HDC dc, int x, int y, int width, int height, HDC source, int sourceX, int sourceY, HBITMAP mask, int maskX,
             int maskY, DWORD operation)
{
    if (!dc || width <= 0 || height <= 0)
        return FALSE;
    // The mask plays no part then.
    if (!source)
        return PatBlt(dc, x, y, width, height, operation);
    // From here on the source area is in pixels of its image, which is what Capture reads.
    const POINT from = source->ToImage(sourceX, sourceY);
    const Image pixels = Capture(*source, {from.x, from.y, from.x + width, from.y + height}, *dc);
    Combine(*dc, dc->ToImage(x, y), pixels, [&](int column, int row) {
        const int atX = maskX + column, atY = maskY + row;
        if (!mask || (mask->image.Contains(atX, atY) && mask->image.At(atX, atY) & 0xFFFFFF))
            return TableOf(operation);
        // Black mask pixels, and places beyond the mask, take the table from bits 24 to 31. With
        // 0xAACC0020, white ones copy the source (0xCC) and the others leave the destination as it
        // is (0xAA).
        return TableOf(operation >> 8);
    });
    return TRUE;
}

BOOL StretchBlt(HDC dc, int x, int y, int width, int height, HDC source, int sourceX, int sourceY, int sourceWidth,
                int sourceHeight, DWORD operation)
{
    // Negative sizes, which mirror the picture in Windows, are refused here.
    if (!dc || !source || width <= 0 || height <= 0 || sourceWidth <= 0 || sourceHeight <= 0)
        return FALSE;
    const POINT from = source->ToImage(sourceX, sourceY);
    const Image pixels = Capture(*source, {from.x, from.y, from.x + sourceWidth, from.y + sourceHeight}, *dc);
    // Colours are converted at the source's size and scaled afterwards, so the raster operation
    // sees pixels of the target's size, one for each place.
    Combine(*dc, dc->ToImage(x, y), ScaleImage(pixels, width, height, dc->state.stretchMode == HALFTONE),
            [&](int, int) { return TableOf(operation); });
    return TRUE;
}

BOOL TransparentBlt(HDC dc, int x, int y, int width, int height, HDC source, int sourceX, int sourceY, int sourceWidth,
                    int sourceHeight, COLORREF transparent)
{
    if (!dc || !source || width <= 0 || height <= 0 || sourceWidth <= 0 || sourceHeight <= 0)
        return FALSE;
    const POINT from = source->ToImage(sourceX, sourceY);
    Image pixels = Capture(*source, {from.x, from.y, from.x + sourceWidth, from.y + sourceHeight}, *dc);
    // Has to happen before scaling, since a pixel mixed with its neighbours would no longer equal
    // the colour. Zero is full transparency, so DrawImage leaves the target visible there.
    std::ranges::replace(pixels.pixels, PixelOf(transparent), 0u);
    DrawImage(dc, {x, y, x + width, y + height}, ScaleImage(pixels, width, height, false));
    return TRUE;
}

void DrawImage(HDC dc, const RECT& target, const Image& image, int alpha)
{
    if (!dc || image.IsEmpty() || target.right <= target.left || target.bottom <= target.top)
        return;
    const Image scaled = ScaleImage(image, target.right - target.left, target.bottom - target.top);
    // Cairo uses the pixels in place, so `scaled` has to outlive the surface. The cast only
    // satisfies the parameter's type: the surface is a source here and isn't drawn on. Rows follow
    // each other without gaps, 4 bytes a pixel.
    cairo_surface_t* surface = cairo_image_surface_create_for_data(
        reinterpret_cast<unsigned char*>(const_cast<uint32_t*>(scaled.pixels.data())), CAIRO_FORMAT_ARGB32,
        scaled.width, scaled.height, scaled.width * 4);
    {
        // The block ends the canvas before the surface it paints from is given up.
        const Canvas canvas(*dc);
        cairo_set_source_surface(canvas, surface, target.left, target.top);
        // Works on top of the image's own transparency: 255 leaves that alone, 128 about halves
        // it.
        cairo_paint_with_alpha(canvas, alpha / 255.0);
    }
    cairo_surface_destroy(surface);
}
