/*
 * Shows a line of text in a child window of a view and ties its visibility to the view's
 * rendering. A flag is cleared before the scene is rendered and set by Show; if it is still clear
 * afterwards, the window hides. Create comes first, then SetText, then Show, which refuses while
 * there is no window or no text.
 */
#include "Scene/Special/SectionToolTip.h"

#include "MFC/DC.h"
#include "VO/SceneView.h"
#include "Windows/Drawing/SystemColors.h"
#include "Windows/Input.h"

IMPLEMENT_DYNAMIC(QVxATToolTip, CWnd)

BEGIN_MESSAGE_MAP(QVxATToolTip, CWnd)
ON_WM_PAINT()
ON_WM_NCHITTEST()
END_MESSAGE_MAP()

BOOL QVxATToolTip::Create(VOxSceneView& view)
{
    view.AddTransientObserver(this);
    return CWnd::Create({}, {}, WS_CHILD | WS_CLIPSIBLINGS, CRect(), &view, 0);
}

void QVxATToolTip::OnPostRenderScene(VOxGraphicsContext&)
{
    if (!m_isWanted && m_hWnd && IsWindowVisible())
        ShowWindow(SW_HIDE);
}

void QVxATToolTip::SetText(const CString& text, COLORREF color)
{
    m_text = text;
    m_text.TrimRight();
    m_color = color;
    // The text is compared with what the window already holds, so that setting the same text
    // during each drawing causes no repaint.
    if (CString shown; m_hWnd && (GetWindowText(shown), shown != m_text)) {
        SetWindowText(m_text);
        Invalidate();
    }
}

CRect QVxATToolTip::GetPlace() const
{
    CClientDC dc(const_cast<QVxATToolTip*>(this));
    dc.SelectStockObject(DEFAULT_GUI_FONT);
    // The extra 6 by 4 pixels are twice the offset (3, 2) at which OnPaint puts the text: a text
    // of 80 by 13 gets a window of 86 by 17.
    const CSize size = dc.GetTextExtent(m_text) + CSize(6, 4);
    CPoint corner = m_anchor;
    if (m_placement == Centered)
        corner -= CSize(size.cx / 2, size.cy / 2);
    else if (m_placement == BelowCursor)
        corner.y += GetSystemMetrics(SM_CYCURSOR) * 7 / 10;
    return {corner, size};
}

bool QVxATToolTip::Show(CPoint point, EPlacement placement)
{
    if (!m_hWnd || m_text.empty())
        return false;
    m_isWanted = true;
    m_placement = placement;
    m_anchor = point;
    if (placement == BelowCursor) {
        GetCursorPos(&m_anchor);
        GetParent()->ScreenToClient(&m_anchor);
    }
    // It is shown while the view is drawn: what stays where it is must not have that drawn again.
    CRect before;
    // GetWindowRect answers in screen coordinates, while GetPlace works in those of the parent, so
    // the rectangle is converted before the two are compared.
    GetWindowRect(&before);
    GetParent()->ScreenToClient(&before);
    if (const CRect place = GetPlace(); place != before || !IsWindowVisible())
        SetWindowPos(&wndTop, place.left, place.top, place.Width(), place.Height(),
                     SWP_NOACTIVATE | SWP_NOOWNERZORDER | SWP_SHOWWINDOW);
    return true;
}

void QVxATToolTip::OnPaint()
{
    CPaintDC dc(this);
    CRect client;
    GetClientRect(&client);
    dc.FillSolidRect(client, GetSysColor(COLOR_INFOBK));
    CBrush frame(RGB(0, 0, 0));
    dc.FrameRect(client, &frame);
    dc.SelectStockObject(DEFAULT_GUI_FONT);
    dc.SetBkMode(TRANSPARENT);
    dc.SetTextColor(m_color == kUsualColor ? GetSysColor(COLOR_INFOTEXT) : m_color);
    dc.TextOut(3, 2, m_text);
}
