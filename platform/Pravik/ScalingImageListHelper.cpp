/*
 * Fills an image list with pictures enlarged by the user interface's magnification. Create fixes
 * the scaled size and has to come first, because the other methods cut and scale their pictures to
 * it.
 */
#include "Pravik/ScalingImageListHelper.h"

#include "Pravik/UIMagnifier.h"
#include "Windows/System/Resource.h"

BOOL ScalingImageListHelper::Create(int width, int height, UINT flags, int initial, int grow)
{
    const auto* magnifier = QOxQojUIMagnifier::Get();
    m_size = CSize(magnifier->Scale(width, QOxQojUIMagnifier::Horizontal),
                   magnifier->Scale(height, QOxQojUIMagnifier::Vertical));
    // Frees the list of an earlier call, so that Create can be repeated with another size.
    m_images.DeleteImageList();
    return m_images.Create(m_size.cx, m_size.cy, flags, initial, grow);
}

int ScalingImageListHelper::Add(const Image& image)
{
    const HICON icon = CreateIconFromImage(ScaleImage(image, m_size.cx, m_size.cy));
    // The image list keeps its own copy of the icon, so the handle is destroyed right after.
    const int index = m_images.Add(icon);
    DestroyIcon(icon);
    return index;
}

int ScalingImageListHelper::AddBitmap(const CBitmap& bitmap, COLORREF mask)
{
    if (!bitmap.GetSafeHandle())
        return -1;
    // Works on a copy; the caller's bitmap keeps its mask colour.
    Image strip = static_cast<HBITMAP>(bitmap)->image;
    std::ranges::replace(strip.pixels, PixelOf(mask), 0u);

    // Pictures may stand side by side.
    const int width = std::clamp(strip.height * m_size.cx / std::max(m_size.cy, 1), 1, strip.width);
    int first = -1;
    // For a list of 24 by 24, a strip of 64 by 16 gives a width of 16 * 24 / 24 = 16 and so four
    // pictures. Columns left over at the end that don't fill a picture are dropped.
    for (int left = 0; left + width <= strip.width; left += width) {
        Image image(width, strip.height);
        for (int y = 0; y < strip.height; ++y)
            std::copy_n(&strip.At(left, y), width, &image.At(0, y));
        const int index = Add(image);
        first = first < 0 ? index : first;
    }
    return first;
}

int ScalingImageListHelper::AddBitmap(UINT bitmapId, COLORREF mask)
{
    CBitmap bitmap;
    bitmap.LoadBitmap(bitmapId);
    return AddBitmap(bitmap, mask);
}

int ScalingImageListHelper::AddIcon(HICON icon)
{
    return icon ? Add(icon->image) : -1;
}
