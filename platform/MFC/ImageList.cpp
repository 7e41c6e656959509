/*
 * Keeps a CImageList and its native list linked in both directions: m_hImageList leads to the
 * list, and the list's attached entry leads back, which is how FromHandle finds the object. Attach
 * sets both links and Detach clears them.
 */
#include "MFC/ImageList.h"

#include "MFC/ExtensionModule.h"
#include "Windows/System/Resource.h"

IMPLEMENT_DYNCREATE(CImageList, CObject)

CImageList* CImageList::FromHandle(HIMAGELIST list)
{
    return list ? afx::ObjectOf<CImageList>(list, ImageList_GetObjects(list)) : nullptr;
}

BOOL CImageList::Attach(HIMAGELIST list)
{
    if (!list)
        return FALSE;
    DeleteImageList();
    m_hImageList = list;
    ImageList_GetObjects(list).attached = this;
    return TRUE;
}

HIMAGELIST CImageList::Detach()
{
    // A temporary object made by FromHandle isn't the attached one and must leave the owner's link
    // alone.
    if (m_hImageList && ImageList_GetObjects(m_hImageList).attached == this)
        ImageList_GetObjects(m_hImageList).attached = nullptr;
    return std::exchange(m_hImageList, nullptr);
}

BOOL CImageList::DeleteImageList()
{
    return ImageList_Destroy(Detach());
}

BOOL CImageList::Create(int width, int height, UINT flags, int initial, int grow)
{
    return Attach(ImageList_Create(width, height, flags, initial, grow));
}

BOOL CImageList::Create(UINT bitmapId, int width, int grow, COLORREF transparent)
{
    CBitmap bitmap;
    BITMAP info;
    if (!bitmap.LoadBitmap(bitmapId) || !bitmap.GetBitmap(&info))
        return FALSE;
    // A bitmap of 64 by 16 with width 16 gives room for 64 / 16 = 4 pictures, 16 high. Width must
    // not be 0. The mask is needed for the transparent color.
    return Create(width, info.bmHeight, ILC_MASK, info.bmWidth / width, grow) && Add(&bitmap, transparent) >= 0;
}

int CImageList::Add(CBitmap* bitmap, CBitmap* mask)
{
    return ImageList_Add(m_hImageList, *bitmap, mask ? HBITMAP(*mask) : nullptr);
}

BOOL CImageList::Draw(HDC dc, int index, POINT point, UINT flags)
{
    return ImageList_Draw(m_hImageList, index, dc, point.x, point.y, flags);
}
