/*
 * Steps a number with two arrows and keeps it in step with the text of a buddy window. Mouse
 * presses, the repeat timer and the buddy's arrow keys all end in Step, which reads the current
 * number, asks the listener, stores the result and reports it as a scroll message. To get the
 * keys, SetBuddy replaces the buddy's window procedure with BuddyProcedure, which finds its spin
 * button through the map in SpinsOfBuddies. The map entry and the replaced procedure must
 * therefore be set and removed together, as SetBuddy does.
 */
#include "Windows/Controls/SpinControl.h"

#include "Windows/Controls/ControlClasses.h"
#include "Windows/Controls/ControlDrawing.h"
#include "Windows/Input.h"
#include "Windows/Text/Format.h"

#include <algorithm>
#include <map>
#include <utility>

namespace {

const bool s_spinIsRegistered = RegisterControl<SpinControl>(UPDOWN_CLASS);

constexpr uintptr_t kRepeatTimer = 1;
constexpr UINT kFirstRepeat = 400; // milliseconds
constexpr UINT kNextRepeat = 60;

// The spin buttons whose buddies hand them their arrow keys.
std::map<HWND, SpinControl*>& SpinsOfBuddies()
{
    static std::map<HWND, SpinControl*> spins;
    return spins;
}

} // namespace

LRESULT SpinControl::OnMessage(UINT message, WPARAM wParam, LPARAM lParam)
{
    const int value = static_cast<int>(lParam);
    switch (message) {
    case WM_CREATE: {
        const auto& creation = *reinterpret_cast<const CREATESTRUCT*>(lParam);
        // Upright arrows are never wider than a scroll bar, whatever place they were given.
        if (!Has(UDS_HORZ) && creation.cx > GetSystemMetrics(SM_CXVSCROLL))
            SetWindowPos(m_window, nullptr, 0, 0, GetSystemMetrics(SM_CXVSCROLL), creation.cy,
                         SWP_NOMOVE | SWP_NOZORDER | SWP_NOACTIVATE);
        if (Has(UDS_AUTOBUDDY))
            SetBuddy(GetWindow(m_window, GW_HWNDPREV));
        return 0;
    }
    case WM_DESTROY:
        // Gives the buddy its own procedure back. Otherwise its next message would reach
        // BuddyProcedure with a spin button that is gone.
        SetBuddy(nullptr);
        return 0;

    case UDM_SETBUDDY:
        return LRESULT(SetBuddy(reinterpret_cast<HWND>(wParam)));
    case UDM_GETBUDDY:
        return LRESULT(m_buddy);
    case UDM_SETRANGE: // the high word is the lower limit
        m_upper = int16_t(LOWORD(lParam));
        m_lower = int16_t(HIWORD(lParam));
        return 0;
    case UDM_GETRANGE:
        return MAKELPARAM(m_upper, m_lower);
    case UDM_SETRANGE32:
        m_lower = static_cast<int>(wParam);
        m_upper = value;
        return 0;
    case UDM_GETRANGE32:
        if (wParam)
            *reinterpret_cast<int*>(wParam) = m_lower;
        if (lParam)
            *reinterpret_cast<int*>(lParam) = m_upper;
        return 0;
    case UDM_SETPOS:
    case UDM_SETPOS32: {
        const int old = m_position;
        SetPosition(message == UDM_SETPOS ? int16_t(LOWORD(lParam)) : value);
        return old;
    }
    case UDM_GETPOS: {
        BOOL isError = FALSE;
        const int position = ReadPosition(&isError);
        return MAKELPARAM(position, isError);
    }
    case UDM_GETPOS32:
        return ReadPosition(reinterpret_cast<BOOL*>(lParam));
    case UDM_SETBASE:
        if (wParam != 10 && wParam != 16)
            return 0;
        return std::exchange(m_base, static_cast<int>(wParam));
    case UDM_GETBASE:
        return m_base;

    case WM_LBUTTONDOWN:
    // The second of two quick presses arrives as a double click and has to step as well.
    case WM_LBUTTONDBLCLK:
        m_pressed = DirectionAt(PointOf(lParam));
        if (m_pressed == 0)
            return 0;
        if (m_buddy && Has(UDS_ARROWKEYS))
            SetFocus(m_buddy);
        // Step comes after the capture and the timer because it calls the listener. If that takes
        // the capture away, WM_CAPTURECHANGED stops a timer that already runs; one started
        // afterwards would go on stepping.
        SetCapture(m_window);
        SetTimer(m_window, kRepeatTimer, kFirstRepeat, nullptr);
        Redraw();
        Step(m_pressed);
        return 0;
    case WM_TIMER: {
        // Setting a timer with the same id replaces it, which turns the long first wait into the
        // short repeat. While the mouse is off the pressed arrow the timer runs on, but nothing
        // steps.
        SetTimer(m_window, kRepeatTimer, kNextRepeat, nullptr);
        POINT point;
        GetCursorPos(&point);
        ScreenToClient(m_window, &point);
        if (m_pressed && DirectionAt(point) == m_pressed)
            Step(m_pressed);
        return 0;
    }
    case WM_LBUTTONUP:
        // The release brings WM_CAPTURECHANGED, which does the cleanup. It stands there so that
        // losing the capture in another way ends the press too.
        if (m_pressed)
            ReleaseCapture();
        return 0;
    case WM_CAPTURECHANGED:
        KillTimer(m_window, kRepeatTimer);
        m_pressed = 0;
        Redraw();
        return 0;
    }
    return HandleCommon(message, wParam, lParam);
}

HWND SpinControl::SetBuddy(HWND buddy)
{
    const HWND old = std::exchange(m_buddy, buddy);
    if (m_buddyProcedure && IsWindow(old))
        SetWindowLongPtr(old, GWLP_WNDPROC, intptr_t(m_buddyProcedure));
    m_buddyProcedure = nullptr;
    SpinsOfBuddies().erase(old);
    if (!buddy)
        return old;

    if (Has(UDS_ARROWKEYS)) {
        // The entry comes before the procedure, since BuddyProcedure looks it up with at(), which
        // throws when there is none.
        SpinsOfBuddies()[buddy] = this;
        m_buddyProcedure = WNDPROC(SetWindowLongPtr(buddy, GWLP_WNDPROC, intptr_t(&BuddyProcedure)));
    }
    if (!Has(UDS_ALIGNLEFT | UDS_ALIGNRIGHT))
        return old;

    // The arrows take their place from the buddy.
    RECT rect;
    GetWindowRect(buddy, &rect);
    MapWindowPoints(nullptr, GetParent(m_window), &rect);
    const int width = GetSystemMetrics(SM_CXVSCROLL);
    const int height = rect.bottom - rect.top;
    const bool isRight = Has(UDS_ALIGNRIGHT);
    // Both share the buddy's former place. With a width of 17, a buddy from 10 to 110 shrinks to
    // 10 to 93 and right-aligned arrows take 93 to 110; left-aligned ones take 10 to 27.
    MoveWindow(buddy, rect.left + (isRight ? 0 : width), rect.top, rect.right - rect.left - width, height);
    MoveWindow(m_window, isRight ? rect.right - width : rect.left, rect.top, width, height);
    return old;
}

void SpinControl::SetPosition(int position)
{
    // The lower limit may be the greater number, as it is by default, but std::clamp needs them in
    // order.
    const auto [least, greatest] = std::minmax(m_lower, m_upper);
    m_position = std::clamp(position, least, greatest);
    if (m_buddy && Has(UDS_SETBUDDYINT))
        SetWindowText(m_buddy, FormatText(m_base == 16 ? L"0x%04X" : L"%d", {m_position}));
}

int SpinControl::ReadPosition(BOOL* isError)
{
    if (isError)
        *isError = FALSE;
    if (!m_buddy || !Has(UDS_SETBUDDYINT))
        return m_position;
    const std::wstring text = GetWindowText(m_buddy);
    wchar_t* end = nullptr;
    const long value = std::wcstol(text.c_str(), &end, m_base);
    const auto [least, greatest] = std::minmax(m_lower, m_upper);
    // The whole text must be a number within the limits. For 0 to 100, an empty text, "12a" and
    // "250" are all errors, and m_position keeps its last good value.
    const bool isNumber = end != text.c_str() && *end == 0 && value >= least && value <= greatest;
    if (isNumber)
        m_position = static_cast<int>(value);
    else if (isError)
        *isError = TRUE;
    return m_position;
}

void SpinControl::Step(int direction)
{
    NMUPDOWN step;
    step.iPos = ReadPosition(nullptr);
    // The upper arrow moves toward m_upper: with limits 100 and 0 it counts down.
    step.iDelta = m_lower <= m_upper ? direction : -direction;
    // An answer other than 0 forbids the step. The listener may also change iDelta, which is why
    // the new position is computed only afterwards.
    if (SendNotify(step.hdr, UDN_DELTAPOS) != 0 || !IsWindow(m_window))
        return;
    int position = step.iPos + step.iDelta;
    const auto [least, greatest] = std::minmax(m_lower, m_upper);
    // However far the step goes past a limit, it lands on the opposite one: for 0 to 10, 11
    // becomes 0 and -1 becomes 10. Without UDS_WRAP, SetPosition stops at the nearer limit.
    if (Has(UDS_WRAP) && (position < least || position > greatest))
        position = position < least ? greatest : least;
    SetPosition(position);
    SendMessage(Listener(), Has(UDS_HORZ) ? WM_HSCROLL : WM_VSCROLL, MAKEWPARAM(SB_THUMBPOSITION, m_position),
                LPARAM(m_window));
}

int SpinControl::DirectionAt(POINT client) const
{
    const RECT area = Client();
    if (client.x < 0 || client.y < 0 || client.x >= area.right || client.y >= area.bottom)
        return 0;
    // The halves must match those in Paint. In a height of 21, rows 0 to 9 are the upper arrow and
    // 10 to 20 the lower.
    const bool isPositive = Has(UDS_HORZ) ? client.x >= area.right / 2 : client.y < area.bottom / 2;
    return isPositive ? 1 : -1;
}

LRESULT SpinControl::BuddyProcedure(HWND buddy, UINT message, WPARAM wParam, LPARAM lParam)
{
    SpinControl& spin = *SpinsOfBuddies().at(buddy);
    if (message == WM_KEYDOWN && (wParam == VK_UP || wParam == VK_DOWN)) {
        spin.Step(wParam == VK_UP ? 1 : -1);
        return 0;
    }
    // Copied first, because SetBuddy clears the member and WM_DESTROY must still reach the buddy's
    // own procedure.
    const WNDPROC procedure = spin.m_buddyProcedure;
    if (message == WM_DESTROY)
        spin.SetBuddy(nullptr);
    return CallWindowProc(procedure, buddy, message, wParam, lParam);
}

void SpinControl::Paint(HDC dc, const RECT& client, HBRUSH background)
{
    FillRect(dc, client, background); // lists have their rows below it
    // An arrow looks pushed while m_pressed holds its direction, even when the mouse has moved off
    // it.
    const auto draw = [&](const RECT& rect, UINT arrow, int direction) {
        DrawFrameControl(dc, rect, DFC_SCROLL,
                         arrow | FlagIf(m_pressed == direction, DFCS_PUSHED) | FlagIf(!IsEnabled(), DFCS_INACTIVE));
    };
    if (Has(UDS_HORZ)) {
        const LONG middle = client.right / 2;
        draw({0, 0, middle, client.bottom}, DFCS_SCROLLLEFT, -1);
        draw({middle, 0, client.right, client.bottom}, DFCS_SCROLLRIGHT, 1);
    } else {
        const LONG middle = client.bottom / 2;
        draw({0, 0, client.right, middle}, DFCS_SCROLLUP, 1);
        draw({0, middle, client.right, client.bottom}, DFCS_SCROLLDOWN, -1);
    }
}
