#include "Pravik/Button.h"

#include "MFC/ExtensionModule.h"
#include "Windows/Icon.h"
#include "Windows/Resource.h"

void QojButton::SetIcon(UINT id)
{
    CButton::SetIcon(LoadIconW(AfxFindResourceHandle(id, RT_GROUP_ICON), id));
}

void QojButton::SetBitmap(UINT id, COLORREF transparent)
{
    m_bitmap.DeleteObject();
    if (!m_bitmap.LoadBitmap(id))
        return;
    for (uint32_t& pixel : static_cast<HBITMAP>(m_bitmap)->image.pixels)
        if (pixel == PixelOf(transparent))
            pixel = 0;
    CButton::SetBitmap(m_bitmap);
}
