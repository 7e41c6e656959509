/*
 * Keeps a timer for one spot: a click near the last one leaves the timer, or its fired state, as
 * it is, while one outside the square starts afresh.
 */
#include "Control/Common/DoubleClickTimer.h"

#include "Windows/Message.h"
#include "Windows/Window.h"

void QVxDoubleClickTimer::Start(CPoint click, HWND window)
{
    constexpr int kTolerance = 10;
    if ((m_window && m_window != window) || ((m_window || m_hasFired) && !m_square.PtInRect(click)))
        Stop(false);
    if (m_window || m_hasFired || !IsWindow(window))
        return;
    SetTimer(window, m_timerId, m_milliseconds, nullptr);
    m_window = window;
    // PtInRect leaves out the right and bottom edges: after a click at x = 100, 90 to 109 count as
    // near.
    m_square = {click.x - kTolerance, click.y - kTolerance, click.x + kTolerance, click.y + kTolerance};
}

bool QVxDoubleClickTimer::Stop(bool hasFired)
{
    m_hasFired = hasFired;
    const HWND window = std::exchange(m_window, nullptr);
    return IsWindow(window) && KillTimer(window, m_timerId);
}
