// Tips for the parts of a control. Which part the mouse is over the control tells in OnToolHitTest, and its text when
// it gets TTN_NEEDTEXT.
#pragma once

#include "MFC/ToolTipCtrl.h"

class QVxPartToolTip
{
public:
    void OnMouseMove(CWnd& control, CPoint point);
    bool IsFrom(const NMHDR& header) const { return header.hwndFrom == m_tip.m_hWnd; }

private:
    CToolTipCtrl m_tip;
    intptr_t m_part = -1;
};
