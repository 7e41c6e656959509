// Pictures for controls: scaled, transparent, disabled.
#pragma once

#include "MFC/GdiObject.h"
#include "Windows/Icon.h"

class CDC;

// The colour and mask bitmaps of an icon; who asks for them deletes them.
struct ICONINFO
{
    BOOL fIcon = TRUE; // otherwise a cursor, with its hot spot
    DWORD xHotspot = 0;
    DWORD yHotspot = 0;
    HBITMAP hbmMask = nullptr;
    HBITMAP hbmColor = nullptr;
};

class CommonUIUtil
{
public:
    // Where a picture lies in its rectangle: digits for x and y. 3: centred both ways.
    enum EAlignment : UINT
    {
        TopLeft = 0,
        CenterHorizontally = 1,
        CenterVertically = 2,
        Center = CenterHorizontally | CenterVertically,
    };

    // The picture that was drawn for the current scaling; null when there is none, and the caller scales the plain one.
    // The caller deletes it.
    static HBITMAP GetHBitmapFromMatchedImage(UINT bitmapId, int group);
    static void ScaleBmp(CBitmap& bitmap); // to the current scaling, in its place

    static void DrawTransparentBitmap(CDC* dc, const RECT& rect, const CBitmap& bitmap, COLORREF transparent,
                                      UINT alignment = TopLeft);
    // Fills the rectangle. A picture of a control that is disabled is grey.
    static void DrawStretchedImageWithState(CDC* dc, const RECT& rect, const CBitmap& bitmap, COLORREF transparent,
                                            bool isDisabled);

    static CSize GetIconSize(HICON icon);
    static bool QojGetIconInfo(HICON icon, ICONINFO& info);
    static HICON CreateDisabledIcon(HICON icon); // null without an icon; the caller destroys it
};
