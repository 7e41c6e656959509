// An image list whose pictures are as much larger as the user interface is.
#pragma once

#include "MFC/ImageList.h"

class ScalingImageListHelper
{
public:
    BOOL Create(int width, int height, UINT flags, int initial, int grow); // unscaled pixels

    // The index of the first new picture, -1 when there is none. A bitmap may hold several side by side. Pixels of the
    // mask colour are transparent.
    int AddBitmap(const CBitmap& bitmap, COLORREF mask);
    int AddBitmap(UINT bitmapId, COLORREF mask);
    int AddIcon(HICON icon);

    CSize GetImageSize() const { return m_size; } // scaled
    CImageList* GetImageList() { return &m_images; }

private:
    int Add(const Image& image);

    CImageList m_images;
    CSize m_size;
};
