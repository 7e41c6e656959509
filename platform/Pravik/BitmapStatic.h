// A picture of the resources in a dialog. Pixels of one colour show what is behind it.
#pragma once

#include "MFC/GdiObject.h"
#include "MFC/Static.h"

class QojBitmapStatic : public CStatic
{
public:
    static constexpr COLORREF kTransparentColorMagenta = 0xFF00FF;
    static constexpr COLORREF kTransparentColorGray = 0xC0C0C0;

    explicit QojBitmapStatic(COLORREF transparent = kTransparentColorMagenta) : m_transparent(transparent) {}

    using CStatic::SetBitmap;
    void SetBitmap(UINT id);

private:
    COLORREF m_transparent;
    CBitmap m_bitmap;
};
