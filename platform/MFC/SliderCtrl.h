// The class of sliders.
#pragma once

#include "MFC/Wnd.h"
#include "Windows/Controls/CommonControls.h"

// Each method is one message to the trackbar, and the range and position live in the control, not
// here.
class CSliderCtrl : public CWnd
{
    DECLARE_DYNCREATE(CSliderCtrl)

public:
    BOOL Create(DWORD style, const RECT& rect, CWnd* parent, UINT id);

    int GetPos() const { return static_cast<int>(SendMessage(TBM_GETPOS)); }
    // TRUE has the control redraw at the new position.
    void SetPos(int position) { SendMessage(TBM_SETPOS, TRUE, position); }
    int GetRangeMin() const { return static_cast<int>(SendMessage(TBM_GETRANGEMIN)); }
    int GetRangeMax() const { return static_cast<int>(SendMessage(TBM_GETRANGEMAX)); }
    // Asks twice, once for each end.
    void GetRange(int& minimum, int& maximum) const { minimum = GetRangeMin(), maximum = GetRangeMax(); }
    void SetRangeMin(int minimum, BOOL redraw = FALSE) { SendMessage(TBM_SETRANGEMIN, redraw, minimum); }
    void SetRangeMax(int maximum, BOOL redraw = FALSE) { SendMessage(TBM_SETRANGEMAX, redraw, maximum); }
    void SetRange(int minimum, int maximum, BOOL redraw = FALSE);
    // One tick for so many positions; it shows with the TBS_AUTOTICKS style.
    void SetTicFreq(int frequency) { SendMessage(TBM_SETTICFREQ, frequency); }
};
