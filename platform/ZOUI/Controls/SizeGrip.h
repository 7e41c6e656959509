// The grip in the lower right corner of a dialog, by which the user changes its size.
#pragma once

#include "MFC/Wnd.h"

class ZOxSizeGrip : public CWnd
{
    DECLARE_DYNAMIC(ZOxSizeGrip)
    DECLARE_MESSAGE_MAP()

public:
    BOOL Create(CWnd* dialog);
    void OnParentSize(UINT type, int width, int height); // stays in the corner; a maximised dialog has no grip

    void OnPaint();
    void OnLButtonDown(UINT keys, CPoint point);
    BOOL OnSetCursor(CWnd* window, UINT hitTest, UINT message);
};
