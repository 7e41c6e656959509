#include "Control/Picker/BitmapButton.h"

IMPLEMENT_DYNCREATE(QVxBitmapButton, QojButton)

BEGIN_MESSAGE_MAP(QVxBitmapButton, QojButton)
ON_WM_CREATE()
ON_WM_SYSCOLORCHANGE()
END_MESSAGE_MAP()

bool QVxBitmapButton::ApplyBitmap()
{
    m_isApplied = true;
    if (!m_bitmapId)
        return false;
    SetBitmap(m_bitmapId, m_transparent);
    return true;
}

void QVxBitmapButton::PreSubclassWindow()
{
    QojButton::PreSubclassWindow();
    if (!m_isApplied && IsWindow(m_hWnd))
        ApplyBitmap();
}

int QVxBitmapButton::OnCreate(CREATESTRUCT* creation)
{
    if (QojButton::OnCreate(creation) == -1)
        return -1;
    ApplyBitmap(); // what was set before the window was there is lost
    return 0;
}

void QVxBitmapButton::OnSysColorChange()
{
    QojButton::OnSysColorChange();
    ApplyBitmap();
}

bool QVxBitmapButton::SetBitmapResource(UINT bitmapId, COLORREF transparent)
{
    if (!m_bitmapId)
        return false;
    m_bitmapId = bitmapId;
    m_transparent = transparent;
    const bool isApplied = ApplyBitmap();
    Invalidate();
    return isApplied;
}
