// The messages of combo boxes whose items have pictures. They know those of other combo boxes too.
#pragma once

#include "Windows/Controls/ListBox.h"
#include "Windows/Drawing/ImageList.h"

enum : UINT
{
    CBEIF_TEXT = 0x1,
    CBEIF_IMAGE = 0x2,
    CBEIF_SELECTEDIMAGE = 0x4,
    CBEIF_OVERLAY = 0x8,
    CBEIF_INDENT = 0x10,
    CBEIF_LPARAM = 0x20,
};

struct COMBOBOXEXITEMW
{
    UINT mask = 0;
    intptr_t iItem = 0; // -1: at the end
    wchar_t* pszText = nullptr;
    int cchTextMax = 0;
    int iImage = -1;
    int iSelectedImage = -1;
    int iOverlay = 0;
    int iIndent = 0; // steps of 10 pixels
    LPARAM lParam = 0;
};
using COMBOBOXEXITEM = COMBOBOXEXITEMW;

enum : UINT
{
    CBEM_SETIMAGELIST = 0x0402,
    CBEM_GETIMAGELIST = 0x0403,
    CBEM_INSERTITEM = 0x040B,
    CBEM_SETITEM = 0x040C,
    CBEM_GETITEM = 0x040D,
};
