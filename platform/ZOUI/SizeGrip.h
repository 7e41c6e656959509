// The grip in the lower right corner of a dialog, by which the user changes its size.
#pragma once

#include "MFC/Wnd.h"

class ZOxSizeGrip : public CWnd
{
    DECLARE_DYNAMIC(ZOxSizeGrip)
    DECLARE_MESSAGE_MAP()

public:
    BOOL Create(CWnd* parent);                           // visible, in its corner
    void OnParentSize(UINT type, int width, int height); // of the parent's client area

    void OnPaint();
    LRESULT OnNcHitTest(CPoint screen);
};
