// The class of progress bars.
#pragma once

#include "MFC/Wnd.h"
#include "Windows/Controls/CommonControls.h"

class CProgressCtrl : public CWnd
{
    DECLARE_DYNCREATE(CProgressCtrl)

public:
    // Takes the 32-bit message too, so both setters treat their bounds alike.
    void SetRange(short lower, short upper) { SetRange32(lower, upper); }
    void SetRange32(int lower, int upper) { SendMessage(PBM_SETRANGE32, lower, upper); }
    int GetPos() const { return static_cast<int>(SendMessage(PBM_GETPOS)); }
    // Returns the position before the change, as PBM_SETPOS answers with it.
    int SetPos(int position) { return static_cast<int>(SendMessage(PBM_SETPOS, position)); }
};
