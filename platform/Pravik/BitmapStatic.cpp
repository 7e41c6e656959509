/*
 * Puts a bitmap from the resources into a static control, with the pixels of the transparent
 * colour set to zero.
 */
#include "Pravik/BitmapStatic.h"

void QojBitmapStatic::SetBitmap(UINT id)
{
    CStatic::SetBitmap(nullptr);
    m_bitmap.DeleteObject();
    if (!m_bitmap.LoadBitmap(id))
        return;
    std::ranges::replace(static_cast<HBITMAP>(m_bitmap)->image.pixels, PixelOf(m_transparent), 0u);
    CStatic::SetBitmap(m_bitmap);
}
