/*
 * Gives the controls their shared behaviour and two text helpers, for comparing and for copying
 * into message buffers. A control passes on what it doesn't handle itself; on WM_PAINT,
 * HandleCommon prepares the device context, asks the listener for colours and calls the control's
 * Paint. Text is measured in a device context of its own with the same font, so sizes are
 * available outside painting too. The line height is kept until WM_SETFONT brings another font.
 * Commands and notifications go to the same listener as the question for colours.
 */
#include "Windows/Controls/Control.h"

#include "Windows/Drawing/Icon.h"
#include "Windows/Drawing/SystemColors.h"

#include <algorithm>
#include <cwctype>
#include <utility>

namespace {

// A device context of the screen for measuring text.
class MeasureContext
{
public:
    explicit MeasureContext(HFONT font) : m_dc(CreateCompatibleDC(nullptr))
    {
        SelectObject(m_dc, font ? font : GetStockObject(DEFAULT_GUI_FONT));
    }
    ~MeasureContext() { DeleteDC(m_dc); }
    operator HDC() const { return m_dc; }

private:
    HDC m_dc;
};

} // namespace

int CompareText(std::wstring_view a, std::wstring_view b)
{
    // Kind first, then the lower-case letter: "a-" comes before "A1", as a sign ranks 0 and a
    // digit 1.
    const auto rank = [](wchar_t c) {
        return std::pair(std::iswalpha(c) ? 2 : std::iswdigit(c) ? 1 : 0, std::towlower(c));
    };
    for (size_t i = 0; i < a.size() && i < b.size(); ++i)
        if (rank(a[i]) != rank(b[i]))
            return rank(a[i]) < rank(b[i]) ? -1 : 1;
    // One text begins with the other, or they are the same: the shorter comes first.
    return a.size() < b.size() ? -1 : a.size() > b.size();
}

void CopyText(std::wstring_view text, wchar_t* buffer, int size)
{
    if (!buffer || size <= 0)
        return;
    // The size includes the final zero: "hello" in a buffer of 4 becomes "hel". Without a buffer
    // or room nothing is written.
    text = text.substr(0, size - 1);
    std::ranges::copy(text, buffer).out[0] = 0;
}

WNDCLASS MakeControlClass(std::wstring_view name, UINT style)
{
    WNDCLASS result;
    result.style = style;
    result.hCursor = LoadCursorW(nullptr, IDC_ARROW);
    result.lpszClassName = name;
    return result;
}

LRESULT Control::HandleCommon(UINT message, WPARAM wParam, LPARAM lParam)
{
    switch (message) {
    case WM_SETFONT:
        m_font = reinterpret_cast<HFONT>(wParam);
        // Forgotten before OnFontChanged, so that a control measuring there gets the new font's
        // height.
        m_lineHeight = 0;
        OnFontChanged();
        if (lParam)
            Redraw();
        return 0;
    case WM_GETFONT:
        return reinterpret_cast<LRESULT>(m_font);
    case WM_ERASEBKGND:
        return 1; // Paint fills it
    case WM_PAINT: {
        PAINTSTRUCT paint;
        const HDC dc = BeginPaint(m_window, &paint);
        // Undoes the font, the colours and whatever Paint selects.
        const int saved = SaveDC(dc);
        SelectObject(dc, m_font ? m_font : GetStockObject(DEFAULT_GUI_FONT));
        // The listener may also set text and background colour in dc while answering. Answer 0
        // means the window colour.
        const LRESULT brush = SendMessage(Listener(), m_colorMessage, WPARAM(dc), LPARAM(m_window));
        Paint(dc, Client(), brush ? reinterpret_cast<HBRUSH>(brush) : GetSysColorBrush(COLOR_WINDOW));
        RestoreDC(dc, saved);
        EndPaint(m_window, &paint);
        return 0;
    }
    case WM_ENABLE:
    case WM_SETFOCUS:
    case WM_KILLFOCUS:
    case WM_SIZE:
        Redraw();
        return 0;
    default:
        return DefWindowProc(m_window, message, wParam, lParam);
    }
}

RECT Control::Client() const
{
    RECT client;
    GetClientRect(m_window, &client);
    return client;
}

int Control::ScrolledPosition(int bar, UINT code, int lineStep) const
{
    SCROLLINFO info;
    GetScrollInfo(m_window, bar, &info);
    // A page is at least one line, so paging moves even when nPage is 0: from 10 with a line step
    // of 3 to 13.
    const int page = std::max(lineStep, static_cast<int>(info.nPage));
    switch (code) {
    case SB_LINEUP:
        return info.nPos - lineStep;
    case SB_LINEDOWN:
        return info.nPos + lineStep;
    case SB_PAGEUP:
        return info.nPos - page;
    case SB_PAGEDOWN:
        return info.nPos + page;
    case SB_TOP:
        return info.nMin;
    case SB_BOTTOM:
        return info.nMax;
    case SB_THUMBTRACK:
    case SB_THUMBPOSITION:
        return info.nTrackPos;
    default:
        return info.nPos;
    }
}

SIZE Control::MeasureText(std::wstring_view text) const
{
    SIZE size;
    GetTextExtentPoint32W(MeasureContext(m_font), text, size);
    return size;
}

int Control::LineHeight() const
{
    if (!m_lineHeight) {
        TEXTMETRIC metrics;
        GetTextMetricsW(MeasureContext(m_font), metrics);
        m_lineHeight = metrics.tmHeight;
    }
    return m_lineHeight;
}

void Control::SendCommand(int notification) const
{
    SendMessage(Listener(), WM_COMMAND, MAKEWPARAM(Id(), notification), LPARAM(m_window));
}

LRESULT Control::SendNotify(NMHDR& header, int code) const
{
    // The header may be the first member of a larger structure such as NMUPDOWN, whose other
    // members the caller fills in beforehand.
    header = {m_window, static_cast<uintptr_t>(Id()), code};
    return SendMessage(Listener(), WM_NOTIFY, header.idFrom, reinterpret_cast<LPARAM>(&header));
}

LRESULT Control::SendNotify(int code) const
{
    NMHDR header;
    return SendNotify(header, code);
}
