/*
 * Draws a bitmap from the resources with one colour left out. When the resource can't be loaded,
 * the size is 0 by 0 and Draw does nothing.
 */
#include "Pravik/MaskedBitmap.h"

#include "MFC/DC.h"

QojMaskedBitmap::QojMaskedBitmap(UINT id, COLORREF transparent) : m_transparent(transparent)
{
    m_bitmap.LoadBitmap(id);
}

CSize QojMaskedBitmap::GetSize() const
{
    BITMAP info;
    return m_bitmap.GetBitmap(&info) ? CSize(info.bmWidth, info.bmHeight) : CSize();
}

void QojMaskedBitmap::Draw(CDC& dc, POINT topLeft) const
{
    const CSize size = GetSize();
    CDC source;
    if (size.cx == 0 || !source.CreateCompatibleDC(&dc))
        return;
    source.SelectObject(const_cast<CBitmap*>(&m_bitmap));
    dc.TransparentBlt(topLeft.x, topLeft.y, size.cx, size.cy, &source, 0, 0, size.cx, size.cy, m_transparent);
}
