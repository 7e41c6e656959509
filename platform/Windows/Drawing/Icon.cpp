/*
 * Loads, draws and keeps icons and cursors, which share one handle type, and adapts bitmaps from
 * resources. LoadCursorW and LoadIconW go through a cache whose entries are shared and survive
 * DestroyIcon, while LoadImageW hands out new objects unless a bitmap is asked for as LR_SHARED.
 * Without a module, icons are painted here with cairo and cursors are blank images that carry just
 * their id. The current cursor is a plain pointer that SetCursor swaps, so its object must outlive
 * its use.
 */
#include "Windows/Drawing/Icon.h"

#include "Windows/Drawing/DeviceContext.h"
#include "Windows/Drawing/SystemColors.h"
#include "Windows/System/Resource.h"

#include <cairo.h>

#include <numbers>

HICON CreateIconFromImage(Image image)
{
    auto* icon = new CursorHandle;
    icon->image = std::move(image);
    return icon;
}

BOOL DestroyIcon(HICON icon)
{
    return DeleteObject(icon);
}

static HICON LoadPicture(HINSTANCE module, UINT type, UINT id)
{
    std::optional<ResourceImage> source = FindImage(module, type, id);
    if (!source)
        return nullptr;
    HICON icon = CreateIconFromImage(std::move(source->image));
    icon->hotSpot = source->hotSpot;
    icon->id = id;
    return icon;
}

static Image Adapt(Image image, int width, int height, UINT flags)
{
    // The old value is taken by copy because the first pixel is itself among those replaced; a
    // reference to it would change during the search.
    const auto replace = [&](uint32_t from, int color) {
        std::ranges::replace(image.pixels, from, PixelOf(GetSysColor(color)));
    };
    if (flags & LR_LOADTRANSPARENT) // the colour of the first pixel becomes that of windows
        replace(image.At(0, 0), COLOR_WINDOW);
    if (flags & LR_LOADMAP3DCOLORS) {
        replace(PixelOf(RGB(128, 128, 128)), COLOR_3DSHADOW);
        replace(PixelOf(RGB(192, 192, 192)), COLOR_3DFACE);
        replace(PixelOf(RGB(223, 223, 223)), COLOR_3DLIGHT);
    }
    // Scaling comes last: it can blend neighbouring colours, and the exact matches above would
    // then miss them.
    return ScaleImage(image, width ? width : image.width, height ? height : image.height);
}

// The signs of message boxes: a mark on a round or triangular ground.
static Image DrawSystemIcon(UINT id)
{
    struct Sign
    {
        COLORREF ground;
        const wchar_t* mark;
    };
    const Sign sign = id == IDI_HAND          ? Sign{RGB(196, 43, 28), L"\u00D7"}
                      : id == IDI_EXCLAMATION ? Sign{RGB(247, 183, 0), L"!"}
                      : id == IDI_QUESTION    ? Sign{RGB(0, 103, 192), L"?"}
                      : id == IDI_ASTERISK    ? Sign{RGB(0, 103, 192), L"i"}
                                              : Sign{RGB(110, 120, 130), L""};
    // Handles on the stack must not reach DeleteObject. The bitmap is declared before the context,
    // so it outlives the context it is selected into.
    BitmapHandle bitmap;
    bitmap.image = Image(32, 32);
    DeviceContextHandle dc;
    SelectObject(&dc, &bitmap);
    {
        const Canvas cairo(dc);
        cairo_set_source_rgb(cairo, (sign.ground & 0xFF) / 255.0, (sign.ground >> 8 & 0xFF) / 255.0,
                             (sign.ground >> 16 & 0xFF) / 255.0);
        if (id == IDI_EXCLAMATION) {
            cairo_move_to(cairo, 16, 3);
            cairo_line_to(cairo, 30, 28);
            cairo_line_to(cairo, 2, 28);
            cairo_close_path(cairo);
            cairo_set_line_join(cairo, CAIRO_LINE_JOIN_ROUND);
            cairo_set_line_width(cairo, 3);
            // Keeps the path for the stroke, whose round joins soften the corners and widen the
            // triangle by half the line, 1.5 pixels.
            cairo_fill_preserve(cairo);
            cairo_stroke(cairo);
        } else {
            cairo_arc(cairo, 16, 16, 14, 0, 2 * std::numbers::pi);
            cairo_fill(cairo);
        }
    }
    FontHandle font;
    font.font.lfHeight = -22;
    font.font.lfWeight = FW_BOLD;
    SelectObject(&dc, &font);
    SetTextColor(&dc, id == IDI_EXCLAMATION ? RGB(0, 0, 0) : RGB(255, 255, 255));
    SetBkMode(&dc, TRANSPARENT);
    // Starting at 4 moves the middle of the mark from 16 down to 18, where the triangle is wider.
    RECT rect{0, id == IDI_EXCLAMATION ? 4 : 0, 32, 32};
    DrawTextW(&dc, sign.mark, rect, DT_SINGLELINE | DT_CENTER | DT_VCENTER | DT_NOCLIP);
    return std::move(bitmap.image);
}

// Icons and cursors that are loaded by their id are kept and shared.
static HCURSOR LoadShared(HINSTANCE module, UINT type, UINT id)
{
    static std::map<std::tuple<HINSTANCE, UINT, UINT>, std::unique_ptr<CursorHandle>> loaded;
    // The type belongs in the key because ids overlap: IDC_ARROW and IDI_APPLICATION are both
    // 32512. A failed load leaves null in the map, so the next call tries again.
    std::unique_ptr<CursorHandle>& cursor = loaded[{module, type, id}];
    if (!cursor) {
        cursor.reset(module                  ? LoadPicture(module, type, id)
                     : type == RT_GROUP_ICON ? CreateIconFromImage(DrawSystemIcon(id))
                                             : CreateIconFromImage(Image(32, 32))); // drawn by the desktop
        if (!cursor)
            return nullptr;
        cursor->isShared = true;
        // Needed for the system's pictures, as only LoadPicture sets the id by itself.
        cursor->id = id;
    }
    return cursor.get();
}

HCURSOR LoadCursorW(HINSTANCE module, UINT id)
{
    return LoadShared(module, RT_GROUP_CURSOR, id);
}

HICON LoadIconW(HINSTANCE module, UINT id)
{
    return LoadShared(module, RT_GROUP_ICON, id);
}

static HBITMAP LoadAdapted(HINSTANCE module, UINT id, int width, int height, UINT flags)
{
    // Owns the unscaled bitmap just until its adapted copy is made.
    const std::unique_ptr<BitmapHandle> bitmap(LoadBitmapW(module, id));
    return bitmap ? CreateBitmapFromImage(Adapt(bitmap->image, width, height, flags)) : nullptr;
}

HGDIOBJ LoadImageW(HINSTANCE module, UINT id, UINT type, int width, int height, UINT flags)
{
    if (type == IMAGE_BITMAP && flags & LR_SHARED) {
        static std::map<std::tuple<HINSTANCE, UINT, UINT>, std::unique_ptr<BitmapHandle>> loaded;
        // The flags are part of the key since they change the colours; width and height are not,
        // because a shared bitmap keeps its own size.
        std::unique_ptr<BitmapHandle>& bitmap = loaded[{module, id, flags}];
        if (!bitmap)
            bitmap.reset(LoadAdapted(module, id, 0, 0, flags));
        if (bitmap)
            bitmap->isShared = true;
        return bitmap.get();
    }
    if (type == IMAGE_BITMAP)
        return LoadAdapted(module, id, width, height, flags);
    HICON icon = LoadPicture(module, type == IMAGE_ICON ? RT_GROUP_ICON : RT_GROUP_CURSOR, id);
    // Passes no flags, so the colour replacements apply to bitmaps alone.
    if (icon)
        icon->image = Adapt(icon->image, width, height, 0);
    return icon;
}

BOOL DrawIconEx(HDC dc, int x, int y, HICON icon, int width, int height)
{
    if (!dc || !icon)
        return FALSE;
    DrawImage(dc, {x, y, x + (width ? width : icon->image.width), y + (height ? height : icon->image.height)},
              icon->image);
    return TRUE;
}

static HCURSOR& CurrentCursor()
{
    static HCURSOR cursor = LoadCursorW(nullptr, IDC_ARROW);
    return cursor;
}

HCURSOR SetCursor(HCURSOR cursor)
{
    // Answers the previous cursor, so that a caller can put it back later.
    return std::exchange(CurrentCursor(), cursor);
}

HCURSOR GetCursor()
{
    return CurrentCursor();
}
