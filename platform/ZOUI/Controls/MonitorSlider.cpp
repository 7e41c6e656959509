/*
 * Tells a listener of the start and the end of a drag, judged by the mouse capture.
 */
#include "ZOUI/Controls/MonitorSlider.h"

IMPLEMENT_DYNAMIC(ZOxMonitorSlider, CSliderCtrl)

BEGIN_MESSAGE_MAP(ZOxMonitorSlider, CSliderCtrl)
ON_WM_LBUTTONDOWN()
ON_WM_CAPTURECHANGED()
END_MESSAGE_MAP()

void ZOxMonitorSlider::OnLButtonDown(UINT, CPoint)
{
    // Whether the control took the capture shows only after its own handling.
    Default();
    if (GetCapture() != this || m_isDragged)
        return;
    m_isDragged = true;
    if (m_listener)
        m_listener->OnDragStarted();
}

void ZOxMonitorSlider::OnCaptureChanged(CWnd*)
{
    Default();
    if (std::exchange(m_isDragged, false) && m_listener)
        m_listener->OnDragEnded();
}
