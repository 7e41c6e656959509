/*
 * Keeps pictures of one size, each in a bitmap of its own that the list owns, and draws them or
 * turns them into icons. Pictures come in cut from a strip or scaled from an icon, and both ways
 * go through CreateBitmapFromImage. Transparency is settled while a picture is added: a clear
 * pixel becomes 0 and no mask is kept. Lookups go through FindImageOf, whose null for a missing
 * list or picture becomes the caller's failure value.
 */
#include "Windows/Drawing/ImageList.h"

#include "Windows/Controls/ControlDrawing.h"

struct ImageListHandle
{
    int width = 0;
    int height = 0;
    COLORREF background = CLR_NONE;
    std::vector<std::unique_ptr<BitmapHandle>> images;
    HandleObjects objects;
};

static const BitmapHandle* FindImageOf(HIMAGELIST list, int index)
{
    return list && index >= 0 && index < int(list->images.size()) ? list->images[index].get() : nullptr;
}

static void Append(HIMAGELIST list, Image image)
{
    list->images.emplace_back(CreateBitmapFromImage(std::move(image)));
}

HIMAGELIST ImageList_Create(int width, int height, UINT, int, int)
{
    if (width <= 0 || height <= 0)
        return nullptr;
    auto* list = new ImageListHandle;
    list->width = width;
    list->height = height;
    return list;
}

BOOL ImageList_Destroy(HIMAGELIST list)
{
    delete list;
    return list != nullptr;
}

HandleObjects& ImageList_GetObjects(HIMAGELIST list)
{
    // Needs a list: unlike the count and the size, this doesn't check for null.
    return list->objects;
}

int ImageList_GetImageCount(HIMAGELIST list)
{
    return list ? int(list->images.size()) : 0;
}

BOOL ImageList_GetIconSize(HIMAGELIST list, int* width, int* height)
{
    if (!list)
        return FALSE;
    *width = list->width;
    *height = list->height;
    return TRUE;
}

BOOL ImageList_GetImageInfo(HIMAGELIST list, int index, IMAGEINFO* info)
{
    if (!FindImageOf(list, index))
        return FALSE;
    *info = {list->images[index].get(), nullptr, {0, 0, list->width, list->height}};
    return TRUE;
}

// Adds each picture of the bitmap; `isClear` tells which of its pixels are transparent.
template <class IsClear> static int AddPictures(HIMAGELIST list, HBITMAP bitmap, IsClear isClear)
{
    if (!list || !bitmap)
        return -1;
    const int first = ImageList_GetImageCount(list);
    const Image& strip = bitmap->image;
    // Columns left over at the right are dropped: with pictures 16 wide, a strip of 40 gives those
    // at 0 and 16, and the last 8 columns are lost.
    for (int left = 0; left + list->width <= strip.width; left += list->width) {
        Image image(list->width, list->height);
        // A strip lower than the list leaves the remaining rows at 0, so they are clear; a higher
        // one is cut off.
        for (int y = 0; y < std::min(list->height, strip.height); ++y)
            for (int x = 0; x < list->width; ++x)
                image.At(x, y) = isClear(left + x, y) ? 0 : strip.At(left + x, y);
        Append(list, std::move(image));
    }
    // A strip narrower than one picture adds nothing, hence the -1.
    return ImageList_GetImageCount(list) > first ? first : -1;
}

int ImageList_Add(HIMAGELIST list, HBITMAP bitmap, HBITMAP mask)
{
    return AddPictures(list, bitmap, [&](int x, int y) {
        // A mask pixel that isn't black makes the picture clear there; the alpha byte doesn't
        // count. Without a mask, or beyond its edges, pixels are kept.
        return mask && mask->image.Contains(x, y) && mask->image.At(x, y) & 0xFFFFFF;
    });
}

int ImageList_AddMasked(HIMAGELIST list, HBITMAP bitmap, COLORREF transparent)
{
    // PixelOf sets full alpha, so a half-transparent pixel of that colour doesn't match.
    return AddPictures(list, bitmap, [&](int x, int y) { return bitmap->image.At(x, y) == PixelOf(transparent); });
}

int ImageList_ReplaceIcon(HIMAGELIST list, int index, HICON icon)
{
    if (!list || !icon || (index != -1 && !FindImageOf(list, index)))
        return -1;
    Image image = ScaleImage(icon->image, list->width, list->height);
    if (index == -1) {
        Append(list, std::move(image));
        return ImageList_GetImageCount(list) - 1;
    }
    // Frees the earlier bitmap, so an hbmImage that ImageList_GetImageInfo gave out for this index
    // is no longer valid.
    list->images[index].reset(CreateBitmapFromImage(std::move(image)));
    return index;
}

BOOL ImageList_Remove(HIMAGELIST list, int index)
{
    // Removing a single picture moves those behind it down by one index.
    if (list && index == -1)
        list->images.clear();
    else if (FindImageOf(list, index))
        list->images.erase(list->images.begin() + index);
    else
        return FALSE;
    return TRUE;
}

COLORREF ImageList_SetBkColor(HIMAGELIST list, COLORREF color)
{
    return std::exchange(list->background, color);
}

BOOL ImageList_Draw(HIMAGELIST list, int index, HDC dc, int x, int y, UINT flags)
{
    const BitmapHandle* picture = FindImageOf(list, index);
    if (!picture || !dc)
        return FALSE;
    const RECT place{x, y, x + list->width, y + list->height};
    if (list->background != CLR_NONE && !(flags & ILD_TRANSPARENT)) {
        BrushHandle brush;
        brush.color = list->background;
        FillRect(dc, place, &brush);
    }
    // If both blend flags are set, ILD_BLEND50 wins.
    DrawImage(dc, place, picture->image, flags & ILD_BLEND50 ? 128 : flags & ILD_BLEND25 ? 192 : 255);
    return TRUE;
}

HICON ImageList_GetIcon(HIMAGELIST list, int index, UINT flags)
{
    if (!FindImageOf(list, index))
        return nullptr;
    auto* bitmap = CreateBitmapFromImage(Image(list->width, list->height));
    bitmap->hasAlpha = true;
    HDC dc = CreateCompatibleDC(nullptr);
    SelectObject(dc, bitmap);
    // ILD_TRANSPARENT keeps the list's background colour out of the icon.
    ImageList_Draw(list, index, dc, 0, 0, flags | ILD_TRANSPARENT);
    DeleteDC(dc);
    // The pixels move into the icon, so the bitmap deleted next is just an empty shell.
    HICON icon = CreateIconFromImage(std::move(bitmap->image));
    DeleteObject(bitmap);
    return icon;
}
