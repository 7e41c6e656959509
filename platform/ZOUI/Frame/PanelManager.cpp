/*
 * Shows the dialogs of commands in a strip at the right of the main frame, each inside a host
 * window that draws the caption and the close button. AddPanel only creates the host; Arrange
 * gives it its place and shows or hides it, and ShowPanel, RemovePanel and
 * ShowPanelOfFrontDocument ask the frame for a new layout. Hosts are kept in the order they were
 * added, so a search from the end finds the newest one of the active document.
 */
#include "ZOUI/Frame/PanelManager.h"

#include "MFC/DC.h"
#include "Windows/Drawing/SystemColors.h"
#include "ZOSrv/DocUtil.h"
#include "ZOUI/Frame/MainFrame.h"
#include "ZOUI/Util.h"

#include <algorithm>

// --- Frames ----------------------------------------------------------------------------------------------------------

IMPLEMENT_DYNAMIC(ZOxPanelHost, CWnd)

BEGIN_MESSAGE_MAP(ZOxPanelHost, CWnd)
ON_WM_PAINT()
ON_WM_SIZE()
ON_WM_LBUTTONUP()
END_MESSAGE_MAP()

int ZOxPanelHost::GetWantedWidth() const
{
    CRect size(0, 0, m_size.cx, m_size.cy);
    // MapDialogRect needs the dialog's window to turn dialog units into pixels; before it exists
    // the width comes back unconverted.
    if (m_panel.m_hWnd)
        m_panel.MapDialogRect(size);
    return size.Width();
}

CRect ZOxPanelHost::GetCloseButton() const
{
    CRect client;
    GetClientRect(client);
    // A square as wide as the caption is high: in a client area 300 wide it spans x 276 to 300, y
    // 0 to 24.
    return CRect(client.right - kCaptionHeight, 0, client.right, kCaptionHeight);
}

void ZOxPanelHost::OnPaint()
{
    CPaintDC dc(this);
    CRect client;
    GetClientRect(client);
    dc.FillSolidRect(client, GetSysColor(COLOR_BTNFACE));
    CRect caption(client.left, client.top, client.right, kCaptionHeight);
    dc.FillSolidRect(caption, GetSysColor(COLOR_INACTIVECAPTION));
    dc.SelectObject(GetFont());
    dc.SetBkMode(TRANSPARENT);
    CString title;
    m_panel.GetWindowText(title);
    caption.left += 8;
    caption.right -= kCaptionHeight;
    dc.DrawText(title, caption, DT_LEFT | DT_VCENTER | DT_SINGLELINE | DT_END_ELLIPSIS);
    CRect close = GetCloseButton();
    dc.DrawText(L"\u00D7", close, DT_CENTER | DT_VCENTER | DT_SINGLELINE);
}

void ZOxPanelHost::OnSize(UINT type, int width, int height)
{
    CWnd::OnSize(type, width, height);
    if (m_panel.m_hWnd)
        m_panel.MoveWindow(0, kCaptionHeight, width, std::max(0, height - kCaptionHeight));
}

void ZOxPanelHost::OnLButtonUp(UINT, CPoint point)
{
    // Only the panel is told. It may answer by having this host removed, so nothing after the call
    // may touch members.
    if (GetCloseButton().PtInRect(point))
        m_panel.SendMessage(WM_COMMAND, IDCANCEL);
}

// --- All of them -----------------------------------------------------------------------------------------------------

ZOxPanelManager& ZOxPanelManager::Get()
{
    static ZOxPanelManager manager;
    return manager;
}

CWnd* ZOxPanelManager::AddPanel(JEVxDialog& panel, CSize size)
{
    ZOxMainFrame* frame = ZOxUtil::GetMainFrameWindow();
    if (!frame)
        return nullptr;
    auto host = std::make_unique<ZOxPanelHost>(panel, size, KAxDocUtil::GetActiveDocument());
    // The empty rectangle leaves the size to Arrange. If creation fails, the unique_ptr deletes
    // the host and the list stays as it was.
    if (!host->CreateEx(0, AfxRegisterWndClass(0), {}, WS_CHILD | WS_VISIBLE | WS_CLIPCHILDREN, CRect(), frame, 0))
        return nullptr;
    host->SetFont(frame->GetFont());
    return m_hosts.emplace_back(std::move(host)).get();
}

void ZOxPanelManager::ShowPanel(JEVxDialog&)
{
    if (ZOxMainFrame* frame = ZOxUtil::GetMainFrameWindow())
        frame->RecalcLayout();
}

void ZOxPanelManager::RemovePanel(JEVxDialog& panel)
{
    const auto found = std::ranges::find_if(m_hosts, [&](const auto& host) { return &host->GetPanel() == &panel; });
    if (found == m_hosts.end())
        return;
    // Taken out of the list before its window is destroyed, so that a lookup or layout during
    // DestroyWindow no longer finds it.
    const std::unique_ptr<ZOxPanelHost> host = std::move(*found);
    m_hosts.erase(found);
    host->DestroyWindow();
    if (ZOxMainFrame* frame = ZOxUtil::GetMainFrameWindow(); frame && frame->m_hWnd)
        frame->RecalcLayout();
}

ZOxPanelHost* ZOxPanelManager::GetHost(const JEVxDialog* panel) const
{
    const auto found = std::ranges::find_if(m_hosts, [&](const auto& host) { return &host->GetPanel() == panel; });
    return found == m_hosts.end() ? nullptr : found->get();
}

ZOxPanelHost* ZOxPanelManager::GetFrontHost() const
{
    // With hosts for documents A, B, A in that order, an active A gives the third and an active B
    // the second.
    const auto found = std::ranges::find(m_hosts.rbegin(), m_hosts.rend(), KAxDocUtil::GetActiveDocument(),
                                         [](const auto& host) { return host->GetDocument(); });
    return found == m_hosts.rend() ? nullptr : found->get();
}

void ZOxPanelManager::ShowPanelOfFrontDocument()
{
    const ZOxPanelHost* front = GetFrontHost();
    // A host is right when it is visible exactly if it is the front one; when that holds for all,
    // no layout is needed.
    const auto isRight = [&](const auto& host) { return bool(host->IsWindowVisible()) == (host.get() == front); };
    ZOxMainFrame* frame = ZOxUtil::GetMainFrameWindow();
    if (frame && !std::ranges::all_of(m_hosts, isRight))
        frame->RecalcLayout();
}

void ZOxPanelManager::Arrange(CRect& area)
{
    ZOxPanelHost* front = GetFrontHost();
    if (!front || !front->m_hWnd) {
        for (const auto& host : m_hosts)
            host->ShowWindow(SW_HIDE);
        return;
    }
    // At most half the area goes to the panel: of 1000 pixels a wish for 300 gets 300, one for 700
    // gets 500.
    const int width = std::min<int>(front->GetWantedWidth(), area.Width() / 2);
    const CRect place(area.right - width, area.top, area.right, area.bottom);
    for (const auto& host : m_hosts) {
        host->MoveWindow(place);
        host->ShowWindow(host.get() == front ? SW_SHOW : SW_HIDE);
    }
    area.right = place.left;
}
