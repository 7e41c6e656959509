#include "Pravik/ScalingImageListHelper.h"

#include "MFC/ExtensionModule.h"
#include "Pravik/UIMagnifier.h"
#include "Windows/Resource.h"

BOOL ScalingImageListHelper::Create(int width, int height, UINT flags, int initial, int grow)
{
    const auto* magnifier = QOxQojUIMagnifier::Get();
    m_size = CSize(magnifier->Scale(width, QOxQojUIMagnifier::Horizontal),
                   magnifier->Scale(height, QOxQojUIMagnifier::Vertical));
    m_images.DeleteImageList();
    return m_images.Create(m_size.cx, m_size.cy, flags, initial, grow);
}

int ScalingImageListHelper::Add(const Image& image)
{
    const HICON icon = CreateIconFromImage(ScaleImage(image, m_size.cx, m_size.cy));
    const int index = m_images.Add(icon);
    DestroyIcon(icon);
    return index;
}

int ScalingImageListHelper::AddBitmap(const CBitmap& bitmap, COLORREF mask)
{
    if (!bitmap.GetSafeHandle())
        return -1;
    Image image = static_cast<HBITMAP>(bitmap)->image;
    std::ranges::replace(image.pixels, PixelOf(mask), 0u);
    return Add(image);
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

int ScalingImageListHelper::AddIcon(UINT iconId)
{
    return AddIcon(LoadIconW(AfxFindResourceHandle(iconId, RT_GROUP_ICON), iconId));
}
