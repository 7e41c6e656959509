// Pictures for controls: scaled, transparent, disabled.
#pragma once

#include "MFC/GdiObject.h"
#include "Windows/Drawing/Icon.h"

class CDC;

class CommonUIUtil
{
public:
    enum EAlignment : UINT // of a picture in its rectangle
    {
        TopLeft = 0,
        CenterHorizontally = 1,
        CenterVertically = 2,
        Center = CenterHorizontally | CenterVertically,
    };

    // The picture as large as the user interface is; null while that isn't scaled, and the plain one fits. The caller
    // deletes it.
    static HBITMAP GetHBitmapFromMatchedImage(UINT bitmapId);
    static void ScaleBmp(CBitmap& bitmap); // the same, in its place

    static void FlipBitmapVertically(HBITMAP bitmap); // upside down, in its place

    static void DrawTransparentBitmap(CDC* dc, const RECT& rect, const CBitmap& bitmap, COLORREF transparent,
                                      UINT alignment = TopLeft);
    // Fills the rectangle with the picture, which is grey when its control is disabled.
    static void DrawStretchedImageWithState(CDC* dc, const RECT& rect, const CBitmap& bitmap, COLORREF transparent,
                                            bool isDisabled);

    static CSize GetIconSize(HICON icon);
    // The icon's picture and the black and white mask of what is transparent. False without an icon.
    static bool QojGetIconInfo(HICON icon, CBitmap& color, CBitmap& mask);
    static HICON CreateDisabledIcon(HICON icon); // null without an icon; the caller destroys it
};
