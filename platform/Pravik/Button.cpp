/*
 * Loads a button's icon or bitmap from the resources; a bitmap that can't be loaded leaves the
 * button without a picture.
 */
#include "Pravik/Button.h"

#include "MFC/ExtensionModule.h"
#include "Windows/Drawing/Icon.h"
#include "Windows/System/Resource.h"

void QojButton::SetIcon(UINT id)
{
    CButton::SetIcon(LoadIconW(AfxFindResourceHandle(id, RT_GROUP_ICON), id));
}

void QojButton::SetBitmap(UINT id, COLORREF transparent)
{
    m_bitmap.DeleteObject();
    if (m_bitmap.LoadBitmap(id))
        std::ranges::replace(static_cast<HBITMAP>(m_bitmap)->image.pixels, PixelOf(transparent), 0u);
    CButton::SetBitmap(m_bitmap);
}
