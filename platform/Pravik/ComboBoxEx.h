// A combo box that makes the pictures of its items from bitmap resources.
#pragma once

#include "MFC/ComboBoxEx.h"

#include <span>

class QojComboBoxEx : public CComboBoxEx
{
public:
    explicit QojComboBoxEx(CSize imageSize = {16, 16}) : m_imageSize(imageSize) {}

    void SetBitmaps(std::span<const UINT> ids, COLORREF transparent); // in the place of those before
    void SetIcons(std::span<const UINT> ids);                         // behind those before
    int GetImageCount() const { return m_images.m_hImageList ? m_images.GetImageCount() : 0; }

private:
    CSize m_imageSize;
    CImageList m_images;
};
