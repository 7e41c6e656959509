#include "Pravik/ComboBoxEx.h"

void QojComboBoxEx::SetBitmaps(std::span<const UINT> ids, COLORREF transparent)
{
    m_images.Create(m_imageSize.cx, m_imageSize.cy, ILC_MASK, int(ids.size()), 1);
    for (const UINT id : ids) {
        CBitmap bitmap;
        bitmap.LoadBitmap(id);
        m_images.Add(&bitmap, transparent);
    }
    SetImageList(&m_images);
}
