// A row of small pictures of one size as an object.
#pragma once

#include "MFC/GdiObject.h"
#include "Windows/Drawing/ImageList.h"

// Owns a native image list and forwards picture operations to it. Create and Attach give the
// object a list, and the destructor destroys it. An object that FromHandle makes for a list
// without one is a mere view that lives as long as that list.
class CImageList : public CObject
{
    DECLARE_DYNCREATE(CImageList)

public:
    HIMAGELIST m_hImageList = nullptr;

    CImageList() = default;
    CImageList(const CImageList&) = delete;
    CImageList& operator=(const CImageList&) = delete;
    ~CImageList() override { DeleteImageList(); }

    static CImageList* FromHandle(HIMAGELIST list);
    HIMAGELIST GetSafeHandle() const { return m_hImageList; }
    void SetHandle(HIMAGELIST list) { m_hImageList = list; } // without any claim on it
    BOOL Attach(HIMAGELIST list);
    HIMAGELIST Detach();
    BOOL DeleteImageList();

    BOOL Create(int width, int height, UINT flags, int initial, int grow);
    // The pictures of a bitmap resource, each as wide as told.
    BOOL Create(UINT bitmapId, int width, int grow, COLORREF transparent);

    int GetImageCount() const { return ImageList_GetImageCount(m_hImageList); }
    BOOL GetImageInfo(int index, IMAGEINFO* info) const { return ImageList_GetImageInfo(m_hImageList, index, info); }
    // Pixels of the transparent color become the mask. The result is the index of the first new
    // picture, or -1 on failure.
    int Add(CBitmap* bitmap, COLORREF transparent) { return ImageList_AddMasked(m_hImageList, *bitmap, transparent); }
    int Add(CBitmap* bitmap, CBitmap* mask);
    // Index -1 makes ImageList_ReplaceIcon append the icon instead of replacing a picture.
    int Add(HICON icon) { return ImageList_ReplaceIcon(m_hImageList, -1, icon); }
    int Replace(int index, HICON icon) { return ImageList_ReplaceIcon(m_hImageList, index, icon); }
    BOOL Remove(int index) { return ImageList_Remove(m_hImageList, index); }
    COLORREF SetBkColor(COLORREF color) { return ImageList_SetBkColor(m_hImageList, color); }
    BOOL Draw(HDC dc, int index, POINT point, UINT flags);
    // The icon is a new one that the caller has to destroy.
    HICON ExtractIcon(int index) { return ImageList_GetIcon(m_hImageList, index, ILD_NORMAL); }
};
