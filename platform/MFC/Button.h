// The class of push buttons, check boxes, radio buttons and group boxes.
#pragma once

#include "MFC/OwnerDrawnWnd.h"
#include "Windows/Controls/Button.h"

// Apart from Create, the methods send messages to the window, so the state lives in the control
// and the window must exist.
class CButton : public COwnerDrawnWnd
{
    DECLARE_DYNCREATE(CButton)

public:
    BOOL Create(std::wstring_view text, DWORD style, const RECT& rect, CWnd* parent, UINT id);

    // 0 is unticked, 1 ticked, 2 undetermined.
    int GetCheck() const { return int(SendMessage(BM_GETCHECK)); }
    void SetCheck(int check) { SendMessage(BM_SETCHECK, check); }
    // Bits: the lowest two are the tick, 4 is pressed.
    UINT GetState() const { return UINT(SendMessage(BM_GETSTATE)); }
    // Changes the look only and clicks nothing.
    void SetState(BOOL pressed) { SendMessage(BM_SETSTATE, pressed); }
    void SetButtonStyle(UINT style, BOOL redraw = TRUE) { SendMessage(BM_SETSTYLE, style, redraw); }

    HBITMAP SetBitmap(HBITMAP bitmap);
    HICON SetIcon(HICON icon);
};
