/*
 * Draws pane 0 at the left and the indicators at the right, and lets a notice cover the text of
 * pane 0 for a while. Changes are stored first and the window is invalidated if there is one, so
 * texts set earlier appear with the first painting. A notice brings a MessageTranslator that takes
 * it away at the next key or mouse press.
 */
#include "ZOUI/Frame/StatusBar.h"

#include "MFC/DC.h"
#include "Windows/Drawing/SystemColors.h"

#include <algorithm>

IMPLEMENT_DYNAMIC(ZOxStatusBar, CWnd)

BEGIN_MESSAGE_MAP(ZOxStatusBar, CWnd)
ON_WM_PAINT()
END_MESSAGE_MAP()

void ZOxStatusBar::OnPaint()
{
    constexpr int kIndicatorWidth = 140, kMargin = 8;
    CPaintDC dc(this);
    CRect client;
    GetClientRect(client);
    dc.FillSolidRect(client, GetSysColor(COLOR_BTNFACE));
    dc.FillSolidRect({client.left, client.top, client.right, client.top + 1}, GetSysColor(COLOR_BTNSHADOW));

    dc.SelectStockObject(DEFAULT_GUI_FONT);
    dc.SetBkMode(TRANSPARENT);
    dc.SetTextColor(GetSysColor(COLOR_BTNTEXT));
    // Pane 0 always exists, so the subtraction cannot wrap. With 3 panes in 1000 pixels, pane 0
    // ends at 720 and the indicators start at 720 and 860.
    int left = client.right - kIndicatorWidth * int(m_panes.size() - 1);
    const auto draw = [&](const CString& text, int from, int to) {
        CRect place(from + kMargin, client.top + 1, to - kMargin, client.bottom);
        dc.DrawText(text, place, DT_SINGLELINE | DT_VCENTER | DT_END_ELLIPSIS | DT_NOPREFIX);
    };
    draw(m_notice.empty() ? m_panes.front().text : m_notice, client.left, left);
    for (size_t i = 1; i < m_panes.size(); ++i, left += kIndicatorWidth)
        draw(m_panes[i].text, left, left + kIndicatorWidth);
}

BOOL ZOxStatusBar::SetPaneText(int index, std::wstring_view text, BOOL redraw)
{
    if (index < 0 || size_t(index) >= m_panes.size())
        return FALSE;
    m_panes[index].text = text;
    if (redraw && m_hWnd)
        Invalidate();
    return TRUE;
}

CString ZOxStatusBar::GetPaneText(int index) const
{
    return index >= 0 && size_t(index) < m_panes.size() ? m_panes[index].text : CString();
}

namespace {
bool EndsNotice(UINT message)
{
    constexpr UINT kInputs[] = {WM_KEYDOWN,       WM_SYSKEYDOWN,    WM_LBUTTONDOWN,   WM_MBUTTONDOWN,  WM_RBUTTONDOWN,
                                WM_LBUTTONDBLCLK, WM_MBUTTONDBLCLK, WM_RBUTTONDBLCLK, WM_NCLBUTTONDOWN};
    return std::ranges::count(kInputs, message) > 0;
}
} // namespace

void ZOxStatusBar::ShowNotice(std::wstring_view text)
{
    if (text == m_notice)
        return;
    m_notice = text;
    m_noticeEnd.reset();
    if (!text.empty())
        m_noticeEnd = std::make_unique<MessageTranslator>([this](const MSG& message) {
            // This releases the translator that holds the lambda, so no captured value may be used
            // after it.
            if (EndsNotice(message.message))
                ShowNotice({});
            return false;
        });
    if (m_hWnd)
        Invalidate();
}

void ZOxStatusBar::InitIndicators(std::vector<UINT> ids)
{
    // Keeps pane 0 with its text and drops the former indicators.
    m_panes.resize(1);
    for (const UINT id : ids)
        m_panes.push_back({id, {}});
    if (m_hWnd)
        Invalidate();
}

void ZOxStatusBar::SetIDText(UINT id, std::wstring_view text, BOOL redraw)
{
    // Pane 0 has id 0 and is found by it; an unknown id changes nothing.
    const auto pane = std::ranges::find(m_panes, id, &Pane::id);
    if (pane != m_panes.end())
        SetPaneText(int(pane - m_panes.begin()), text, redraw);
}
