// Rows of small pictures of one size, as trees, lists and buttons show them.
#pragma once

#include "Windows/Drawing/Icon.h"

struct ImageListHandle;
using HIMAGELIST = ImageListHandle*;

enum : UINT
{
    ILC_MASK = 0x1,
    ILC_COLOR = 0x0,
    ILC_COLOR8 = 0x8,
    ILC_COLOR16 = 0x10,
    ILC_COLOR24 = 0x18,
    ILC_COLOR32 = 0x20
};
enum : UINT
{
    ILD_NORMAL = 0x0,
    ILD_TRANSPARENT = 0x1,
    ILD_BLEND25 = 0x2,
    ILD_BLEND50 = 0x4,
    ILD_IMAGE = 0x20
};

struct IMAGEINFO
{
    HBITMAP hbmImage = nullptr; // stays the list's
    HBITMAP hbmMask = nullptr;
    RECT rcImage; // where the picture lies in the bitmap
};

HIMAGELIST ImageList_Create(int width, int height, UINT flags, int initial, int grow);
BOOL ImageList_Destroy(HIMAGELIST list);
HandleObjects& ImageList_GetObjects(HIMAGELIST list);
int ImageList_GetImageCount(HIMAGELIST list);
BOOL ImageList_GetIconSize(HIMAGELIST list, int* width, int* height);
BOOL ImageList_GetImageInfo(HIMAGELIST list, int index, IMAGEINFO* info);
// A bitmap as wide as several pictures adds them all. The answer is the index of the first, -1 when none was added.
int ImageList_Add(HIMAGELIST list, HBITMAP bitmap, HBITMAP mask);
int ImageList_AddMasked(HIMAGELIST list, HBITMAP bitmap, COLORREF transparent);
int ImageList_ReplaceIcon(HIMAGELIST list, int index, HICON icon); // -1 adds it
BOOL ImageList_Remove(HIMAGELIST list, int index);                 // -1 removes all
COLORREF ImageList_SetBkColor(HIMAGELIST list, COLORREF color);
BOOL ImageList_Draw(HIMAGELIST list, int index, HDC dc, int x, int y, UINT flags);
HICON ImageList_GetIcon(HIMAGELIST list, int index, UINT flags); // the caller destroys it
