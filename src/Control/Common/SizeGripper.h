// Shows in the corner of a dialog that its size can be changed. The dialog's frame does it.
#pragma once

#include "MFC/Wnd.h"

class QVxSizeGripper : public CWnd
{
    DECLARE_MESSAGE_MAP()

public:
    virtual BOOL Create(DWORD style, CWnd* parent, UINT id);

    void OnPaint();
};
