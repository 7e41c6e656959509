// The class of spin buttons: two arrows that step the number in the control beside them.
#pragma once

#include "MFC/Wnd.h"
#include "Windows/Controls/CommonControls.h"

class CSpinButtonCtrl : public CWnd
{
    DECLARE_DYNCREATE(CSpinButtonCtrl)

public:
    BOOL Create(DWORD style, const RECT& rect, CWnd* parent, UINT id);

    int GetPos32(BOOL* isError = nullptr) const
    {
        return static_cast<int>(SendMessage(UDM_GETPOS32, 0, LPARAM(isError)));
    }
    int GetPos() const { return static_cast<int>(SendMessage(UDM_GETPOS)); } // the high word isn't 0 without a number
    int SetPos(int position) { return static_cast<int>(SendMessage(UDM_SETPOS32, 0, position)); }
    void SetRange(int lower, int upper) { SetRange32(lower, upper); }
    void SetRange32(int lower, int upper) { SendMessage(UDM_SETRANGE32, lower, upper); }
    void GetRange(int& lower, int& upper) const { SendMessage(UDM_GETRANGE32, WPARAM(&lower), LPARAM(&upper)); }
    CWnd* SetBuddy(CWnd* buddy);
    CWnd* GetBuddy() const;
};
