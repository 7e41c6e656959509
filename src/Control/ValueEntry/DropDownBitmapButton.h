// A button with a picture, whose menu of pictures opens only from its right part or with the Down key.
#pragma once

#include "WJ/BitmapPopup.h"

class QVxDropDownBitmapButton : public QVxBitmapPopup
{
    DECLARE_MESSAGE_MAP()

public:
    QVxDropDownBitmapButton(CWnd* parent, std::vector<QVxBitmapMenu::BitmapInfo> bitmaps, UINT initialBitmap,
                            COLORREF transparent)
        : QVxBitmapPopup(parent, std::move(bitmaps), initialBitmap, transparent)
    {
    }

    void OnLButtonDown(UINT keys, CPoint point);
    void OnLButtonUp(UINT keys, CPoint point);
    void OnKeyDown(UINT key, UINT repeats, UINT flags);
    UINT OnGetDlgCode() { return 0x2000 | DLGC_WANTALLKEYS; } // a button that hears of all keys
};
