/*
 * Wraps the trackbar control: creation, and a range set in two steps.
 */
#include "MFC/SliderCtrl.h"

#include "Windows/Controls/ControlClasses.h"

IMPLEMENT_DYNCREATE(CSliderCtrl, CWnd)

BOOL CSliderCtrl::Create(DWORD style, const RECT& rect, CWnd* parent, UINT id)
{
    return CWnd::Create(TRACKBAR_CLASS, {}, style, rect, parent, id);
}

void CSliderCtrl::SetRange(int minimum, int maximum, BOOL redraw)
{
    // This end goes in without a redraw; the caller's choice acts once both ends are set.
    SetRangeMin(minimum);
    SetRangeMax(maximum, redraw);
}
