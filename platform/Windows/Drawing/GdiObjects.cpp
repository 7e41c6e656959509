// Pens, brushes, bitmaps and regions: how they are made, and those that the system owns.
#include "Windows/Drawing/Icon.h"
#include "Windows/Drawing/SystemColors.h"
#include "Windows/System/Resource.h"

#include <cstring>

// The caller owns what the Create functions here return and gives it back through DeleteObject.
HPEN CreatePen(int style, int width, COLORREF color)
{
    auto* pen = new PenHandle;
    static_cast<LOGPEN&>(*pen) = {UINT(style), width, color};
    return pen;
}

HBRUSH CreateSolidBrush(COLORREF color)
{
    auto* brush = new BrushHandle;
    brush->color = color;
    return brush;
}

HBRUSH CreateHatchBrush(int hatch, COLORREF color)
{
    HBRUSH brush = CreateSolidBrush(color);
    brush->style = BS_HATCHED;
    brush->hatch = hatch;
    return brush;
}

HBRUSH CreatePatternBrush(HBITMAP bitmap)
{
    if (!bitmap)
        return nullptr;
    HBRUSH brush = CreateSolidBrush(0);
    brush->style = BS_PATTERN;
    brush->pattern = bitmap->image;
    return brush;
}

HFONT CreateFontIndirectW(const LOGFONTW& font)
{
    auto* handle = new FontHandle;
    handle->font = font;
    return handle;
}

static HRGN CreateRegion(const Region& region)
{
    auto* handle = new RegionHandle;
    handle->region = region;
    return handle;
}

HRGN CreateRectRgn(int left, int top, int right, int bottom)
{
    return CreateRegion(RECT{left, top, right, bottom});
}

HRGN CreateRoundRectRgn(int left, int top, int right, int bottom, int cornerWidth, int cornerHeight)
{
    return CreateRegion(Region::RoundRect({left, top, right, bottom}, {cornerWidth, cornerHeight}));
}

// Shared objects also answer TRUE but stay alive, so a caller may pass in what it got from
// GetStockObject or GetSysColorBrush.
BOOL DeleteObject(HGDIOBJ object)
{
    if (!object)
        return FALSE;
    if (!object->isShared)
        delete object;
    return TRUE;
}

// The casts find out what kind of object it is; brushes, regions, icons and null match none and
// give 0. At most size bytes are written, so a caller that passes 4 for a pen gets the style
// alone.
int GetObjectW(HGDIOBJ object, int size, void* buffer)
{
    const auto copy = [&](const auto& from) {
        std::memcpy(buffer, &from, std::min<size_t>(size, sizeof from));
        return static_cast<int>(std::min<size_t>(size, sizeof from));
    };
    if (const auto* pen = dynamic_cast<HPEN>(object))
        return copy(static_cast<const LOGPEN&>(*pen));
    if (const auto* font = dynamic_cast<HFONT>(object))
        return copy(font->font);
    const auto* bitmap = dynamic_cast<HBITMAP>(object);
    if (!bitmap)
        return 0;
    const Image& image = bitmap->image;
    // A row is rounded up to whole 16-bit words: 17 pixels of 1 bit give (17 + 15) / 16 * 2 = 4
    // bytes.
    return copy(BITMAP{0, image.width, image.height, (image.width * bitmap->bitsPixel + 15) / 16 * 2, 1,
                       WORD(bitmap->bitsPixel)});
}

// --- What belongs to the system -------------------------------------------------------------------------------------

template <class Handle> static HGDIOBJ Share(Handle* object)
{
    // Owns the objects until the program ends. Without isShared, DeleteObject would free an object
    // that this list frees again. The template gives each handle type a list of its own.
    static std::vector<std::unique_ptr<GdiObject>> all;
    object->isShared = true;
    all.emplace_back(object);
    return object;
}

// Makes a new object at each call; GetStockObject keeps the first one for each value. BLACK_BRUSH
// and DC_BRUSH therefore look alike but are separate objects, as are BLACK_PEN and DC_PEN.
static HGDIOBJ MakeStockObject(StockObject which)
{
    switch (which) {
    case WHITE_BRUSH:
        return CreateSolidBrush(RGB(255, 255, 255));
    case LTGRAY_BRUSH:
        return CreateSolidBrush(RGB(192, 192, 192));
    case GRAY_BRUSH:
        return CreateSolidBrush(RGB(128, 128, 128));
    case DKGRAY_BRUSH:
        return CreateSolidBrush(RGB(64, 64, 64));
    case BLACK_BRUSH:
    case DC_BRUSH:
        return CreateSolidBrush(RGB(0, 0, 0));
    case NULL_BRUSH: {
        HBRUSH brush = CreateSolidBrush(0);
        brush->style = BS_HOLLOW;
        return brush;
    }
    case WHITE_PEN:
        return CreatePen(PS_SOLID, 1, RGB(255, 255, 255));
    case BLACK_PEN:
    case DC_PEN:
        return CreatePen(PS_SOLID, 1, RGB(0, 0, 0));
    case NULL_PEN:
        return CreatePen(PS_NULL, 1, 0);
    case SYSTEM_FONT:
    case DEFAULT_GUI_FONT: {
        LOGFONTW font;
        font.lfHeight = -12;
        font.lfWeight = FW_NORMAL;
        SetFaceName(font, L"Segoe UI");
        return CreateFontIndirectW(font);
    }
    }
    return nullptr;
}

HGDIOBJ GetStockObject(StockObject which)
{
    static std::map<StockObject, HGDIOBJ> objects;
    // The first lookup of a value inserts null, which marks it as not made yet; the reference then
    // stores the new object straight into the map.
    HGDIOBJ& object = objects[which];
    if (!object)
        object = Share(MakeStockObject(which));
    return object;
}

// The colours are constants, which is why GetSysColorBrush can keep one brush per index for good.
COLORREF GetSysColor(int color)
{
    switch (color) {
    case COLOR_SCROLLBAR:
    case COLOR_MENU:
    case COLOR_BTNFACE:
    case COLOR_ACTIVEBORDER:
    case COLOR_INACTIVEBORDER:
        return RGB(240, 240, 240);
    case COLOR_BACKGROUND:
        return RGB(58, 74, 92);
    case COLOR_ACTIVECAPTION:
    case COLOR_GRADIENTACTIVECAPTION:
    case COLOR_WINDOW:
    case COLOR_BTNHIGHLIGHT:
    case COLOR_HIGHLIGHTTEXT:
        return RGB(255, 255, 255);
    case COLOR_INACTIVECAPTION:
        return RGB(243, 243, 243);
    case COLOR_WINDOWFRAME:
        return RGB(100, 100, 100);
    case COLOR_APPWORKSPACE:
        return RGB(171, 171, 171);
    case COLOR_HIGHLIGHT:
    case COLOR_MENUHILIGHT:
        return RGB(0, 103, 192);
    case COLOR_HOTLIGHT:
        return RGB(0, 102, 204);
    case COLOR_BTNSHADOW:
        return RGB(160, 160, 160);
    case COLOR_3DDKSHADOW:
        return RGB(105, 105, 105);
    case COLOR_3DLIGHT:
        return RGB(227, 227, 227);
    case COLOR_GRAYTEXT:
    case COLOR_INACTIVECAPTIONTEXT:
        return RGB(109, 109, 109);
    case COLOR_INFOBK:
        return RGB(255, 255, 225);
    default:
        return RGB(0, 0, 0); // the texts
    }
}

HBRUSH GetSysColorBrush(int color)
{
    static std::map<int, HGDIOBJ> brushes;
    HGDIOBJ& brush = brushes[color];
    if (!brush)
        brush = Share(CreateSolidBrush(GetSysColor(color)));
    return static_cast<HBRUSH>(brush);
}

// --- Bitmaps --------------------------------------------------------------------------------------------------------

HBITMAP CreateBitmapFromImage(Image image)
{
    auto* bitmap = new BitmapHandle;
    // Alpha is the top byte of a pixel, so a value below 0xFF000000 is not fully opaque:
    // 0x80FFFFFF counts, 0xFF000000 doesn't. The test must come before the move, which takes the
    // pixels away.
    bitmap->hasAlpha = std::ranges::any_of(image.pixels, [](uint32_t pixel) { return pixel < 0xFF000000; });
    bitmap->image = std::move(image);
    return bitmap;
}

HBITMAP CreateBitmap(int width, int height, int planes, int bitsPixel, const void* bits)
{
    if (width <= 0 || height <= 0)
        return nullptr;
    auto* bitmap = new BitmapHandle;
    // Opaque black is what remains when no bits are given.
    bitmap->image = Image(width, height, 0xFF000000);
    bitmap->bitsPixel = planes * bitsPixel;
    if (!bits)
        return bitmap;
    const auto* row = static_cast<const uint8_t*>(bits);
    const int bytes = (width * bitmap->bitsPixel + 15) / 16 * 2;
    for (int y = 0; y < height; ++y, row += bytes)
        for (int x = 0; x < width; ++x) {
            uint32_t& pixel = bitmap->image.At(x, y);
            // The shift binds tighter than the &, and the leftmost pixel is the highest bit: x =
            // 10 tests 0x80 >> 2 = 0x20 in byte 1. With 32 bits the bytes are blue, green, red,
            // and the fourth is ignored in favour of full opacity.
            if (bitmap->bitsPixel == 1)
                pixel = row[x / 8] & 0x80 >> x % 8 ? 0xFFFFFFFF : 0xFF000000;
            else if (bitmap->bitsPixel == 32)
                pixel = 0xFF000000 | row[4 * x + 2] << 16 | row[4 * x + 1] << 8 | row[4 * x];
        }
    return bitmap;
}

// Where a row of the image, counted from the top, lies in the bits; null when it isn't among the rows.
static uint8_t* FindRow(uint8_t* bits, const BITMAPINFOHEADER& info, int y, int firstRow, int rows)
{
    // With a positive height the top row is stored last: for biHeight 10, y = 0 is row 9, and with
    // firstRow 5 it lands in row 4 of the buffer.
    const int row = (info.biHeight > 0 ? info.biHeight - 1 - y : y) - firstRow;
    if (row < 0 || row >= rows)
        return nullptr;
    // Rows are padded to 4 bytes here, not to 2 as in CreateBitmap: 3 pixels of 24 bits take (72 +
    // 31) / 32 * 4 = 12 bytes.
    return bits + size_t(row) * ((info.biWidth * info.biBitCount + 31) / 32 * 4);
}

// Meant to be called twice: without bits it describes the image as 32-bit rows from the bottom,
// then with bits it copies in the layout that info asks for. The buffer must have room for the
// requested rows, padding included.
int GetDIBits(HBITMAP bitmap, int firstRow, int rows, void* bits, BITMAPINFOHEADER& info)
{
    if (!bitmap)
        return 0;
    const Image& image = bitmap->image;
    if (!bits) {
        info = {};
        info.biWidth = image.width;
        info.biHeight = image.height;
        info.biSizeImage = uint32_t(image.width) * image.height * 4;
        return image.height;
    }
    const int step = info.biBitCount / 8;
    if (step != 3 && step != 4)
        return 0;
    int copied = 0;
    for (int y = 0; y < std::min(image.height, std::abs(info.biHeight)); ++y) {
        uint8_t* to = FindRow(static_cast<uint8_t*>(bits), info, y, firstRow, rows);
        if (!to)
            continue;
        // Copies the low bytes of each pixel, which on a little-endian machine are blue, green and
        // red; a step of 3 just drops the alpha.
        for (int x = 0; x < std::min(image.width, info.biWidth); ++x, to += step)
            std::memcpy(to, &image.pixels[size_t(y) * image.width + x], step);
        ++copied;
    }
    return copied;
}

HBITMAP CopyImage(HBITMAP bitmap, int width, int height)
{
    if (!bitmap)
        return nullptr;
    const Image& image = bitmap->image;
    auto* copy = new BitmapHandle;
    copy->bitsPixel = bitmap->bitsPixel;
    copy->hasAlpha = bitmap->hasAlpha;
    // Each side falls back by itself: a 16 x 16 image with width 32 and height 0 becomes 32 x 16.
    copy->image = ScaleImage(image, width ? width : image.width, height ? height : image.height);
    return copy;
}

HBITMAP LoadBitmapW(HINSTANCE module, UINT id)
{
    // Looks the image up anew at each call, so every success is a separate bitmap for the caller
    // to delete.
    std::optional<ResourceImage> source = FindImage(module, RT_BITMAP, id);
    return source ? CreateBitmapFromImage(std::move(source->image)) : nullptr;
}
