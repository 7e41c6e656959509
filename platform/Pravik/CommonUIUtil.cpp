/*
 * Prepares pictures for controls by working on the pixels behind bitmap and icon handles. Scaling
 * and flipping change a bitmap in its place, while the drawing functions use a copy whose
 * transparent colour has become zero, so the caller's bitmap stays as it was.
 */
#include "Pravik/CommonUIUtil.h"

#include "MFC/DC.h"
#include "Pravik/UIMagnifier.h"

static Image WithoutColor(const CBitmap& bitmap, COLORREF transparent)
{
    Image image = static_cast<HBITMAP>(bitmap)->image;
    std::ranges::replace(image.pixels, PixelOf(transparent), 0u);
    return image;
}

// Null also comes back when the resource can't be loaded.
HBITMAP CommonUIUtil::GetHBitmapFromMatchedImage(UINT bitmapId)
{
    const auto* magnifier = QOxQojUIMagnifier::Get();
    CBitmap bitmap;
    if (magnifier->GetScale(QOxQojUIMagnifier::Horizontal) == 1 || !bitmap.LoadBitmap(bitmapId))
        return nullptr;
    ScaleBmp(bitmap);
    // Detached, so that the local object's destructor doesn't delete what the caller gets.
    return static_cast<HBITMAP>(bitmap.Detach());
}

void CommonUIUtil::ScaleBmp(CBitmap& bitmap)
{
    if (!bitmap.m_hObject)
        return;
    const auto* magnifier = QOxQojUIMagnifier::Get();
    Image& image = static_cast<HBITMAP>(bitmap)->image;
    // Colours that stand for transparent pixels must stay as they are.
    image = ScaleImage(image, magnifier->Scale(image.width, QOxQojUIMagnifier::Horizontal),
                       magnifier->Scale(image.height, QOxQojUIMagnifier::Vertical), false);
}

void CommonUIUtil::FlipBitmapVertically(HBITMAP bitmap)
{
    if (!bitmap)
        return;
    Image& image = bitmap->image;
    // The two rows move towards each other: of five rows, 0 and 4 are swapped, then 1 and 3, and
    // row 2 stays.
    for (int top = 0, bottom = image.height - 1; top < bottom; ++top, --bottom) {
        const auto row = [&](int index) { return image.pixels.begin() + ptrdiff_t(index) * image.width; };
        std::swap_ranges(row(top), row(top + 1), row(bottom));
    }
}

void CommonUIUtil::DrawTransparentBitmap(CDC* dc, const RECT& rect, const CBitmap& bitmap, COLORREF transparent,
                                         UINT alignment)
{
    if (!bitmap.GetSafeHandle())
        return;
    const Image image = WithoutColor(bitmap, transparent);
    // Negative when the picture is larger than the rectangle: 20 pixels centred in 16 give -4, and
    // the picture starts 2 before the edge.
    const CSize space = CRect(rect).Size() - CSize(image.width, image.height);
    const CPoint corner(rect.left + (alignment & CenterHorizontally ? space.cx / 2 : 0),
                        rect.top + (alignment & CenterVertically ? space.cy / 2 : 0));
    DrawImage(*dc, CRect(corner, CSize(image.width, image.height)), image);
}

void CommonUIUtil::DrawStretchedImageWithState(CDC* dc, const RECT& rect, const CBitmap& bitmap, COLORREF transparent,
                                               bool isDisabled)
{
    if (!bitmap.GetSafeHandle())
        return;
    const Image image = WithoutColor(bitmap, transparent);
    DrawImage(*dc, rect, isDisabled ? MakeDisabledImage(image) : image);
}

CSize CommonUIUtil::GetIconSize(HICON icon)
{
    return icon ? CSize(icon->image.width, icon->image.height) : CSize();
}

bool CommonUIUtil::QojGetIconInfo(HICON icon, CBitmap& color, CBitmap& mask)
{
    if (!icon)
        return false;
    Image transparent(icon->image.width, icon->image.height);
    // The mask is white where the icon's alpha is zero and black elsewhere, so a half transparent
    // pixel counts as opaque.
    std::ranges::transform(icon->image.pixels, transparent.pixels.begin(),
                           [](uint32_t pixel) { return pixel >> 24 ? 0xFF000000u : 0xFFFFFFFFu; });
    // Both objects may still hold bitmaps, whose handles have to be freed before Attach puts
    // others in their place.
    color.DeleteObject();
    mask.DeleteObject();
    color.Attach(CreateBitmapFromImage(icon->image));
    mask.Attach(CreateBitmapFromImage(std::move(transparent)));
    static_cast<HBITMAP>(color)->hasAlpha = true;
    return true;
}

HICON CommonUIUtil::CreateDisabledIcon(HICON icon)
{
    return icon ? CreateIconFromImage(MakeDisabledImage(icon->image)) : nullptr;
}
