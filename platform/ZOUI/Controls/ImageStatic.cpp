#include "ZOUI/Controls/ImageStatic.h"

#include "MFC/DC.h"
#include "Windows/Drawing/SystemColors.h"

IMPLEMENT_DYNAMIC(ZOxImageStatic, CStatic)

BEGIN_MESSAGE_MAP(ZOxImageStatic, CStatic)
ON_WM_PAINT()
END_MESSAGE_MAP()

void ZOxImageStatic::ShowImage(Image image, bool keepsShape)
{
    m_image = std::move(image);
    m_keepsShape = keepsShape;
    if (m_hWnd)
        Invalidate();
}

void ZOxImageStatic::OnPaint()
{
    CPaintDC dc(this);
    CRect frame;
    GetClientRect(frame);
    dc.FillSolidRect(frame, GetSysColor(COLOR_3DFACE));
    if (m_image.IsEmpty())
        return;
    if (m_keepsShape) {
        const double scale = std::min(double(frame.Width()) / m_image.width, double(frame.Height()) / m_image.height);
        const CSize margin(frame.Width() - static_cast<int>(m_image.width * scale),
                           frame.Height() - static_cast<int>(m_image.height * scale));
        frame.DeflateRect(margin.cx / 2, margin.cy / 2);
    }
    DrawImage(dc, frame, m_image);
}
