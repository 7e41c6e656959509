/*
 * Copies a piece of the source into a temporary bitmap and has CommonUIUtil draw that with one
 * colour left out. The source is left with that colour as its background colour.
 */
#include "Control/Common/ControlUtil.h"

#include "Pravik/CommonUIUtil.h"

void QVxControlUtil::DrawTransparentBitmap(CDC& destination, CDC& source, int x, int y, int width, int height,
                                           COLORREF transparent)
{
    CDC memory;
    memory.CreateCompatibleDC(&source);
    CBitmap bitmap;
    bitmap.CreateCompatibleBitmap(&source, width, height);
    CBitmap* before = memory.SelectObject(&bitmap);
    memory.BitBlt(0, 0, width, height, &source, 0, 0, SRCCOPY);
    // A bitmap can be selected into one device context at a time, so it is released before another
    // uses it.
    memory.SelectObject(before);
    CommonUIUtil::DrawTransparentBitmap(&destination, {x, y, x + width, y + height}, bitmap, transparent, 0);
    source.SetBkColor(transparent);
    destination.SetBkColor(RGB(255, 255, 255));
    destination.SetTextColor(RGB(0, 0, 0));
}
