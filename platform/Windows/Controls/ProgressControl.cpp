/*
 * Keeps a position within a range and draws the part of the bar that it covers. Messages set
 * range, position and step, and every change of position passes through SetPosition, which asks
 * for a redraw, clamps the value and hands back the old one. Paint works out the filled part from
 * the fields each time.
 */
#include "Windows/Controls/ProgressControl.h"

#include "Windows/Controls/ControlClasses.h"
#include "Windows/Drawing/SystemColors.h"

#include <algorithm>
#include <utility>

namespace {
const bool s_progressIsRegistered = RegisterControl<ProgressControl>(PROGRESS_CLASS);
} // namespace

LRESULT ProgressControl::OnMessage(UINT message, WPARAM wParam, LPARAM lParam)
{
    const int value = static_cast<int>(wParam);
    const auto setRange = [&](int lower, int upper) {
        const LRESULT old = MAKELPARAM(m_lower, m_upper);
        m_lower = lower;
        // An upper limit below the lower one is raised to it, as std::clamp needs them in order:
        // 50 and 20 become 50 and 50.
        m_upper = std::max(lower, upper);
        // The old position may lie outside the new range, so it is clamped again.
        SetPosition(m_position);
        return old;
    };
    switch (message) {
    case PBM_SETRANGE:
        return setRange(LOWORD(lParam), HIWORD(lParam));
    case PBM_SETRANGE32:
        return setRange(value, static_cast<int>(lParam));
    case PBM_GETRANGE:
        return wParam ? m_lower : m_upper;
    case PBM_SETPOS:
        return SetPosition(value);
    case PBM_DELTAPOS:
        return SetPosition(m_position + value);
    case PBM_GETPOS:
        return m_position;
    case PBM_SETSTEP:
        return std::exchange(m_step, value);
    case PBM_STEPIT: {
        // Behind the end it starts again.
        const int next = m_position + m_step;
        // From 0 to 100, position 95 and step 10 give 105, and the bar goes on at 5.
        return SetPosition(next > m_upper ? m_lower + (next - m_upper) % std::max(1, m_upper - m_lower) : next);
    }
    }
    return HandleCommon(message, wParam, lParam);
}

int ProgressControl::SetPosition(int position)
{
    Redraw();
    return std::exchange(m_position, std::clamp(position, m_lower, m_upper));
}

void ProgressControl::Paint(HDC dc, const RECT& client, HBRUSH background)
{
    FillRect(dc, client, GetSysColorBrush(COLOR_3DLIGHT));
    // An empty range counts as no progress, which also avoids a division by zero.
    const double part = m_upper > m_lower ? double(m_position - m_lower) / (m_upper - m_lower) : 0;
    RECT done{1, 1, client.right - 1, client.bottom - 1};
    if (Style() & PBS_VERTICAL)
        done.top = done.bottom - static_cast<LONG>((done.bottom - done.top) * part + 0.5);
    else
        done.right = done.left + static_cast<LONG>((done.right - done.left) * part + 0.5);
    FillRect(dc, done, GetSysColorBrush(COLOR_HIGHLIGHT));
    FrameRect(dc, client, GetSysColorBrush(COLOR_3DSHADOW));
}
