#include "Control/Common/PartToolTip.h"

void QVxPartToolTip::OnMouseMove(CWnd& control, CPoint point)
{
    TOOLINFO tool;
    const intptr_t part = control.OnToolHitTest(point, &tool);
    const intptr_t before = std::exchange(m_part, part);
    if (before == part)
        return;
    if (!m_tip.m_hWnd)
        m_tip.Create(&control);
    if (before != -1)
        m_tip.DelTool(&control, uintptr_t(before));
    if (part == -1)
        return;
    tool.uFlags = TTF_SUBCLASS;
    tool.uId = uintptr_t(part);
    m_tip.SendMessage(TTM_ADDTOOL, 0, LPARAM(&tool));
}
