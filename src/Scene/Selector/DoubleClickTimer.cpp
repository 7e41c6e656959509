#include "Scene/Selector/DoubleClickTimer.h"

#include "Windows/Message.h"
#include "Windows/Window.h"

#include <set>

namespace {
// To a window, timers with the same id are one timer: it runs until the last of those who started it stops it.
std::multiset<std::pair<HWND, UINT>>& GetRunningTimers()
{
    static std::multiset<std::pair<HWND, UINT>> timers;
    return timers;
}
} // namespace

void QVxDoubleClickTimer::Start(CPoint click, HWND window)
{
    constexpr int kTolerance = 10;
    if ((m_window && m_window != window) || ((m_window || m_hasFired) && !m_square.PtInRect(click)))
        Stop(false);
    if (m_window || m_hasFired || !IsWindow(window))
        return;
    SetTimer(window, m_timerId, m_milliseconds, nullptr);
    GetRunningTimers().emplace(window, m_timerId);
    m_window = window;
    m_square = {click.x - kTolerance, click.y - kTolerance, click.x + kTolerance, click.y + kTolerance};
}

bool QVxDoubleClickTimer::Stop(bool hasFired)
{
    m_hasFired = hasFired;
    const HWND window = std::exchange(m_window, nullptr);
    if (!window)
        return false;
    auto& running = GetRunningTimers();
    running.erase(running.find({window, m_timerId}));
    return IsWindow(window) && (running.contains({window, m_timerId}) || KillTimer(window, m_timerId));
}
