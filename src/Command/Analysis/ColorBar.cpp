/*
 * Paints a strip of colours taken from VOxValueScale, either as a gradient or as bands with a
 * white line at the right of each. SetGradient switches between the two and repaints at once if
 * the window exists.
 */
#include "Command/Analysis/ColorBar.h"

#include "MFC/DC.h"
#include "VOData/FaceColoring.h"

#include <algorithm>
#include <cmath>

BEGIN_MESSAGE_MAP(QVxATColorBar, CStatic)
ON_WM_PAINT()
END_MESSAGE_MAP()

void QVxATColorBar::SetGradient(bool isGradient)
{
    m_isGradient = isGradient;
    if (m_hWnd)
        RedrawWindow();
}

void QVxATColorBar::OnPaint()
{
    CPaintDC dc(this);
    CRect rect;
    GetClientRect(&rect);
    dc.FillSolidRect(rect, GetSysColor(COLOR_BTNFACE));
    DrawColorBar(dc, rect);
}

// Every band is as wide as the next, in whole pixels.
void QVxATColorBar::DrawColorBar(CDC& dc, const CRect& rect) const
{
    const int count = VOxValueScale::CountBands(m_isGradient), bands = VOxValueScale::CountBands(false);
    // The width is cut to a multiple of the band count: with 7 bands, 100 pixels become 98 and
    // each band gets 14. A gradient may have more colours than pixels, so its step is at least 1.
    const int width = rect.Width() / bands * bands, right = rect.left + width;
    const int step = std::max(int(std::lround(double(width) / count)), 1);
    for (int band = 0, left = rect.left; band < count && left < right; ++band, left += step) {
        const JOxColor color = VOxValueScale::GetBandColor(band, m_isGradient);
        const CRect place(left, rect.top, std::min(left + step, right), rect.bottom);
        dc.FillSolidRect(place, RGB(color.red * 255, color.green * 255, color.blue * 255));
        if (!m_isGradient)
            dc.FillSolidRect(place.right - 1, place.top, 1, place.Height(), RGB(255, 255, 255));
    }
}
