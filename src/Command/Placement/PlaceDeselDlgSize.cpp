// The controls follow the size of the dialog, which never gets smaller than its template.
#include "Command/Placement/PlaceDeselDlg.h"

#include "Command/Placement/Resources.h"
#include "MFC/DC.h"

static constexpr int kGrip = 16, kGripMargin = 4;

void QVxPlaceDeselDlg::OnSize(UINT type, int width, int height)
{
    QVxDialog::OnSize(type, width, height);
    // m_client is the size that the controls were last laid out for; while it is empty there is
    // nothing to measure a change from. The lower limits keep a minimised window, which reports 0
    // by 0, from squeezing the controls.
    if (GetManualResize() && m_client != CSize())
        MoveControls({std::max<int>(width, m_minimumClient.cx), std::max<int>(height, m_minimumClient.cy)});
}

void QVxPlaceDeselDlg::MoveControls(CSize client)
{
    const int dx = client.cx - m_client.cx, dy = client.cy - m_client.cy;
    // The difference of the halves, not half the difference, so that rounding doesn't add up: from
    // 401 over 402 to 403 the steps are 1 and 0, where dx / 2 would give 0 twice.
    const int half = m_isTableOnly ? dx : client.cx / 2 - m_client.cx / 2;
    m_client = client;
    // By how much the edges of each control move.
    const struct
    {
        int id;
        int left, top, right, bottom;
    } controls[] = {
        {IDC_MEMBER_TABS, 0, 0, dx, dy},
        {IDC_MEMBER_KEYS, 0, 0, half, dy},
        {IDC_MEMBER_TREE, 0, 0, half, dy},
        {IDC_MEMBER_CUSTOM_VALUES, half, 0, dx, dy},
        {IDC_MEMBER_FILE_FRAME, 0, dy, dx, dy},
        {IDC_MEMBER_FILE, 0, dy, dx, dy},
        {IDC_MEMBER_BROWSE, dx, dy, dx, dy},
        {IDC_MEMBER_TABLE, 0, 0, dx, dy},
        {IDOK, dx, dy, dx, dy},
        {IDCANCEL, dx, dy, dx, dy},
        {IDC_MEMBER_NEW_ROW, dx, dy, dx, dy},
        {IDC_MEMBER_HELP_ITEM, 0, dy, 0, dy},
        {IDC_MEMBER_REFRESH, 0, dy, 0, dy},
    };
    for (const auto& [id, left, top, right, bottom] : controls) {
        CWnd* const control = GetDlgItem(id);
        if (!control)
            continue;
        CRect place;
        control->GetWindowRect(&place);
        ScreenToClient(&place);
        // Without a repaint for each control; RedrawWindow below does it once for all.
        control->MoveWindow({place.left + left, place.top + top, place.right + right, place.bottom + bottom}, FALSE);
    }
    m_keyList.FitColumns();
    if (!m_isTableOnly)
        m_customList.FitColumns();
    RedrawWindow(nullptr, nullptr, RDW_INVALIDATE | RDW_ERASE | RDW_ALLCHILDREN | RDW_FRAME);
}

void QVxPlaceDeselDlg::OnGetMinMaxInfo(MINMAXINFO* info)
{
    QVxDialog::OnGetMinMaxInfo(info);
    if (!GetManualResize() || m_minimumClient == CSize())
        return;
    CRect window, client;
    GetWindowRect(&window);
    GetClientRect(&client);
    // The limit applies to the whole window, so the frame is added: a window of 416 x 339 around a
    // client area of 400 x 300 adds 16 x 39.
    const CSize minimum = window.Size() - client.Size() + m_minimumClient;
    info->ptMinTrackSize = {minimum.cx, minimum.cy};
}

// --- The corner by which the user drags it ---------------------------------------------------------------------------

void QVxPlaceDeselDlg::OnPaint()
{
    QVxDialog::OnPaint();
    if (!GetManualResize())
        return;
    CClientDC dc(this);
    CRect client;
    GetClientRect(&client);
    const CPoint corner(client.right - kGripMargin, client.bottom - kGripMargin);
    dc.DrawFrameControl({corner.x - kGrip, corner.y - kGrip, corner.x, corner.y}, DFC_SCROLL, DFCS_SCROLLSIZEGRIP);
}

LRESULT QVxPlaceDeselDlg::OnNcHitTest(CPoint screen)
{
    constexpr int kCorner = kGrip + kGripMargin;
    CRect window;
    GetWindowRect(&window);
    // Reaches 16 + 4 = 20 pixels inward from the edges of the window. Windows lets the user size
    // the dialog wherever HTBOTTOMRIGHT is the answer.
    const CRect corner(window.right - kCorner, window.bottom - kCorner, window.right + 1, window.bottom + 1);
    return corner.PtInRect(screen) ? LRESULT(HTBOTTOMRIGHT) : QVxDialog::OnNcHitTest(screen);
}
