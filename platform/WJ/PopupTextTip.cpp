#include "WJ/PopupTextTip.h"

#include "MFC/DC.h"
#include "Windows/Drawing/SystemColors.h"

static constexpr uintptr_t kShowTimer = 1;

IMPLEMENT_DYNAMIC(QVxPopupTextTip, CWnd)

BEGIN_MESSAGE_MAP(QVxPopupTextTip, CWnd)
ON_WM_PAINT()
ON_WM_TIMER()
ON_WM_NCHITTEST()
END_MESSAGE_MAP()

BOOL QVxPopupTextTip::Create(CPoint screen, CWnd* owner, DWORD style)
{
    return CreateEx(WS_EX_TOPMOST | WS_EX_TOOLWINDOW | WS_EX_NOACTIVATE, {}, {}, WS_POPUP | style, screen.x, screen.y,
                    0, 0, owner->GetSafeHwnd(), 0);
}

void QVxPopupTextTip::ShowDelayed(UINT milliseconds)
{
    if (milliseconds)
        SetTimer(kShowTimer, milliseconds);
    else
        Show();
}

void QVxPopupTextTip::Cancel()
{
    KillTimer(kShowTimer);
    ShowWindow(SW_HIDE);
}

void QVxPopupTextTip::OnTimer(uintptr_t)
{
    KillTimer(kShowTimer);
    Show();
}

void QVxPopupTextTip::Show()
{
    CString text;
    GetWindowText(text);
    CClientDC dc(this);
    dc.SelectStockObject(DEFAULT_GUI_FONT);
    CRect size;
    dc.DrawText(text, size, DT_CALCRECT | DT_NOPREFIX);
    SetWindowPos(&wndTopMost, 0, 0, size.Width() + 2 * m_margin, size.Height() + 2 * m_margin,
                 SWP_NOMOVE | SWP_NOACTIVATE | SWP_SHOWWINDOW);
    Invalidate();
}

void QVxPopupTextTip::OnPaint()
{
    CPaintDC dc(this);
    CRect client;
    GetClientRect(client);
    dc.FillSolidRect(client, GetSysColor(COLOR_INFOBK));
    CBrush frame(GetSysColor(COLOR_3DSHADOW));
    dc.FrameRect(client, &frame);
    dc.SelectStockObject(DEFAULT_GUI_FONT);
    dc.SetTextColor(GetSysColor(COLOR_INFOTEXT));
    dc.SetBkMode(TRANSPARENT);
    client.DeflateRect(m_margin, m_margin);
    CString text;
    GetWindowText(text);
    dc.DrawText(text, client, DT_NOPREFIX);
}
