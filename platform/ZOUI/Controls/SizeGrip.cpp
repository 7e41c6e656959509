/*
 * Draws a grip as large as a scroll bar's corner and turns a press on it into a sizing command for
 * the parent. Create puts it in place once. After that the owner has to pass on its size changes
 * through OnParentSize, as nothing here watches the parent.
 */
#include "ZOUI/Controls/SizeGrip.h"

#include "MFC/DC.h"
#include "Windows/Drawing/SystemColors.h"

IMPLEMENT_DYNAMIC(ZOxSizeGrip, CWnd)

BEGIN_MESSAGE_MAP(ZOxSizeGrip, CWnd)
ON_WM_PAINT()
ON_WM_LBUTTONDOWN()
ON_WM_SETCURSOR()
END_MESSAGE_MAP()

BOOL ZOxSizeGrip::Create(CWnd* dialog)
{
    const CRect place(0, 0, GetSystemMetrics(SM_CXVSCROLL), GetSystemMetrics(SM_CYHSCROLL));
    if (!CWnd::Create({}, {}, WS_CHILD | WS_VISIBLE, place, dialog, 0xFFFF))
        return FALSE;
    CRect client;
    dialog->GetClientRect(client);
    // The window was created at 0, 0; this moves it into the corner.
    OnParentSize(SIZE_RESTORED, client.Width(), client.Height());
    return TRUE;
}

void ZOxSizeGrip::OnParentSize(UINT type, int width, int height)
{
    if (!m_hWnd)
        return;
    CRect grip;
    GetClientRect(grip);
    SetWindowPos(&wndTop, width - grip.Width(), height - grip.Height(), 0, 0,
                 SWP_NOSIZE | SWP_NOACTIVATE | (type == SIZE_MAXIMIZED ? SWP_HIDEWINDOW : SWP_SHOWWINDOW));
}

void ZOxSizeGrip::OnPaint()
{
    CPaintDC dc(this);
    CRect client;
    GetClientRect(client);
    dc.FillSolidRect(client, GetSysColor(COLOR_3DFACE));
    dc.DrawFrameControl(client, DFC_SCROLL, DFCS_SCROLLSIZEGRIP);
}

void ZOxSizeGrip::OnLButtonDown(UINT, CPoint point)
{
    ClientToScreen(&point);
    // The low bits of SC_SIZE name the edge to drag, here the lower right corner, and the point
    // must be in screen coordinates.
    GetParent()->SendMessage(WM_SYSCOMMAND, SC_SIZE | UINT(WMSZ_BOTTOMRIGHT), MAKELPARAM(point.x, point.y));
}

BOOL ZOxSizeGrip::OnSetCursor(CWnd*, UINT, UINT)
{
    SetCursor(LoadCursorW(nullptr, IDC_SIZENWSE));
    return TRUE;
}
