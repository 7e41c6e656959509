/*
 * Fills the combo box's image list from the resources. Bitmaps start a new list, while icons go
 * behind what is there.
 */
#include "Pravik/ComboBoxEx.h"

#include "MFC/ExtensionModule.h"
#include "Windows/Drawing/Icon.h"
#include "Windows/System/Resource.h"

void QojComboBoxEx::SetBitmaps(std::span<const UINT> ids, COLORREF transparent)
{
    m_images.Create(m_imageSize.cx, m_imageSize.cy, ILC_MASK, int(ids.size()), 1);
    for (const UINT id : ids) {
        CBitmap bitmap;
        bitmap.LoadBitmap(id);
        // The list copies the picture, so the bitmap may go at the end of each turn.
        m_images.Add(&bitmap, transparent);
    }
    SetImageList(&m_images);
}

void QojComboBoxEx::SetIcons(std::span<const UINT> ids)
{
    if (!m_images.m_hImageList)
        m_images.Create(m_imageSize.cx, m_imageSize.cy, ILC_MASK, int(ids.size()), 1);
    for (const UINT id : ids)
        m_images.Add(LoadIconW(AfxFindResourceHandle(id, RT_GROUP_ICON), id));
    SetImageList(&m_images);
}
