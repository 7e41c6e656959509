// A picture from the resources in which one colour is transparent.
#pragma once

#include "MFC/GdiObject.h"

class QojMaskedBitmap
{
public:
    explicit QojMaskedBitmap(UINT id, COLORREF transparent = RGB(255, 0, 255));

    CSize GetSize() const;
    void Draw(CDC& dc, POINT topLeft) const;

private:
    CBitmap m_bitmap;
    const COLORREF m_transparent;
};
