// Runs a window timer for one click, and remembers the square in which the next one makes it a double click.
#pragma once

#include "MFC/Rect.h"

class QVxDoubleClickTimer
{
public:
    static constexpr UINT kTimerId = 33;

    QVxDoubleClickTimer(UINT timerId, UINT milliseconds) : m_timerId(timerId), m_milliseconds(milliseconds) {}
    QVxDoubleClickTimer(const QVxDoubleClickTimer&) = delete;
    QVxDoubleClickTimer& operator=(const QVxDoubleClickTimer&) = delete;
    ~QVxDoubleClickTimer() { Stop(false); }

    void Start(CPoint click, HWND window); // a second click outside the square starts anew
    bool Stop(bool hasFired);              // false: there was no timer to stop
    UINT GetTimerId() const { return m_timerId; }

private:
    UINT m_timerId;
    UINT m_milliseconds;
    HWND m_window = nullptr; // while the timer runs
    bool m_hasFired = false;
    CRect m_square;
};
