// Drawing for controls that paint themselves.
#pragma once

#include "MFC/DC.h"

struct QVxControlUtil
{
    // The source's upper left part, without the pixels of one colour. The destination keeps white as its background
    // and black as its text colour.
    static void DrawTransparentBitmap(CDC& destination, CDC& source, int x, int y, int width, int height,
                                      COLORREF transparent);
};
