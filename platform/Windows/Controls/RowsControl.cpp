/*
 * Answers the window messages that controls made of rows share and hands the rest to HandleCommon.
 * Derived classes supply layout, scrolling and keys through the virtual methods. The scroll
 * position lives in m_top and m_left: SetScrollBars clamps it directly, while the message handlers
 * and ShowRow only ask ScrollTo for a new one.
 */
#include "Windows/Controls/RowsControl.h"

#include "Windows/Drawing/SystemColors.h"

#include <algorithm>

RowsControl::RowsControl(HWND window) : Control(window)
{
    m_colorMessage = WM_CTLCOLORLISTBOX;
}

LRESULT RowsControl::HandleRows(UINT message, WPARAM wParam, LPARAM lParam)
{
    switch (message) {
    case WM_SIZE:
        Arrange();
        return 0;
    case WM_PAINT:
        if (!m_isArranged)
            Arrange();
        break;
    case WM_GETDLGCODE:
        return DLGC_WANTARROWS | DLGC_WANTCHARS;
    case WM_SETFOCUS:
    case WM_KILLFOCUS:
        Redraw();
        SendNotify(message == WM_SETFOCUS ? NM_SETFOCUS : NM_KILLFOCUS);
        return 0;
    case WM_MOUSEWHEEL:
        // A full notch of 120 scrolls three rows. Multiplying before dividing lets a delta of 40
        // still move one row.
        ScrollTo(m_top - 3 * GET_WHEEL_DELTA_WPARAM(wParam) / WHEEL_DELTA, m_left);
        return 0;
    case WM_VSCROLL:
        ScrollTo(ScrolledPosition(SB_VERT, LOWORD(wParam), 1), m_left);
        return 0;
    case WM_HSCROLL:
        ScrollTo(m_top, ScrolledPosition(SB_HORZ, LOWORD(wParam), SideStep()));
        return 0;
    case WM_KEYDOWN:
        if (OnKey(static_cast<int>(wParam)))
            return 0;
        break;
    case WM_CHAR:
        OnCharacter(static_cast<wchar_t>(wParam));
        return 0;
    case WM_TIMER:
        if (wParam != kEditTimer)
            break;
        // A window timer repeats until it is killed, and a click may start only one edit.
        KillTimer(m_window, kEditTimer);
        OnEditTimer();
        return 0;
    }
    return HandleCommon(message, wParam, lParam);
}

void RowsControl::ShowRow(int row)
{
    // With m_top 10 and 5 rows per page, row 17 gives 17 - 5 + 1 = 13, so it becomes the last of
    // rows 13 to 17.
    if (row < m_top)
        ScrollTo(row, m_left);
    else if (row >= m_top + RowsPerPage())
        ScrollTo(row - RowsPerPage() + 1, m_left);
}

void RowsControl::SetScrollBars(int rowCount, int width, bool areShown)
{
    const auto setBar = [&](int bar, int length, int page, int& position) {
        // 100 rows with 20 per page allow positions up to 80; without rows the position becomes 0.
        position = std::clamp(position, 0, std::max(0, length - page));
        if (areShown)
            SetScrollInfo(m_window, bar, {SIF_RANGE | SIF_PAGE | SIF_POS, 0, length - 1, UINT(page), position}, TRUE);
    };
    // A bar that appears takes room from the other one.
    for (int pass = 0; pass < 2; ++pass) {
        setBar(SB_VERT, rowCount, RowsPerPage(), m_top);
        setBar(SB_HORZ, width, static_cast<int>(Client().right), m_left);
    }
}

bool RowsControl::IsDrag(POINT client) const
{
    return std::abs(client.x - m_pressedAt.x) > GetSystemMetrics(SM_CXDRAG) ||
           std::abs(client.y - m_pressedAt.y) > GetSystemMetrics(SM_CYDRAG);
}

void RowsControl::FillColor(HDC dc, const RECT& rect, COLORREF color)
{
    SetDCBrushColor(dc, color);
    FillRect(dc, rect, static_cast<HBRUSH>(GetStockObject(DC_BRUSH)));
}
