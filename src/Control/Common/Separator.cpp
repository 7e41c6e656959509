/*
 * Paints a static control as its caption and an etched line in the space that the alignment
 * leaves: right of a left-aligned caption, left of a right-aligned one, on both sides of a centred
 * one.
 */
#include "Control/Common/Separator.h"

#include "MFC/DC.h"

IMPLEMENT_DYNAMIC(QVxSeparator, CStatic)

BEGIN_MESSAGE_MAP(QVxSeparator, CStatic)
ON_WM_PAINT()
END_MESSAGE_MAP()

void QVxSeparator::SetOffset(int offset)
{
    if (offset >= 0)
        m_offset = offset;
}

void QVxSeparator::OnPaint()
{
    CPaintDC dc(this);
    dc.SelectObject(GetFont());
    CRect area;
    GetClientRect(&area);
    // Another caption may have stood there.
    const LRESULT ground = GetParent()->SendMessage(WM_CTLCOLORSTATIC, WPARAM(HDC(dc)), LPARAM(m_hWnd));
    ::FillRect(dc, area, reinterpret_cast<HBRUSH>(ground));
    CString caption;
    GetWindowText(caption);
    const int width = area.Width(), text = caption.IsEmpty() ? 0 : dc.GetTextExtent(caption).cx;
    const auto drawLine = [&](int left, int length) {
        constexpr int kThickness = 2;
        CRect line(CPoint(left, area.Height() / 2), CSize(length, kThickness));
        DrawEdge(dc, line, EDGE_ETCHED, BF_TOP);
    };

    const DWORD align = GetStyle() & SS_TYPEMASK;
    const int gaps = align == SS_CENTER ? 2 * m_offset : m_offset;
    // With a width of 200, a caption of 60 and an offset of 10, a left-aligned caption gets a line
    // from 70 to 200, a centred one lines from 0 to 60 and from 140 to 200. If caption and gaps
    // don't fit, there is no line.
    if (gaps + text <= width) {
        if (!text)
            drawLine(0, width);
        else if (align == SS_CENTER) {
            const int length = (width - text) / 2 - m_offset;
            drawLine(0, length);
            drawLine(length + gaps + text, length);
        } else
            drawLine(align == SS_RIGHT ? 0 : gaps + text, width - gaps - text);
    }

    dc.SetBkMode(TRANSPARENT);
    // The parent may set the text colour while it answers WM_CTLCOLORSTATIC, so the grey has to
    // come after that.
    if (!IsWindowEnabled())
        dc.SetTextColor(GetSysColor(COLOR_GRAYTEXT));
    dc.DrawText(caption, &area,
                (align == SS_CENTER  ? UINT(DT_CENTER)
                 : align == SS_RIGHT ? UINT(DT_RIGHT)
                                     : UINT(DT_LEFT)) |
                    (GetStyle() & SS_NOPREFIX ? UINT(DT_NOPREFIX) : 0u));
}
