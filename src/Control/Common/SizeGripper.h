// The corner of a dialog by which its size can be dragged.
#pragma once

#include "ZOUI/Controls/SizeGrip.h"

class QVxSizeGripper : public ZOxSizeGrip
{
public:
    virtual BOOL Create(DWORD style, CWnd* parent, UINT id);
};
