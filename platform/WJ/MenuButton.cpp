#include "WJ/MenuButton.h"

#include "MFC/DC.h"
#include "Windows/Drawing/SystemColors.h"

BEGIN_MESSAGE_MAP(QojMenuButton, QojButton)
ON_WM_PAINT()
ON_CONTROL_REFLECT(BN_CLICKED, OnClicked)
END_MESSAGE_MAP()

BEGIN_MESSAGE_MAP(CMFCMenuButton, QojButton)
ON_WM_PAINT()
ON_WM_LBUTTONUP()
ON_CONTROL_REFLECT(BN_CLICKED, OnClicked)
END_MESSAGE_MAP()

namespace {

void DrawArrow(CWnd& button)
{
    CRect place;
    button.GetClientRect(&place);
    const CPoint middle(place.right - CMFCMenuButton::kArrowWidth / 2, place.CenterPoint().y);
    const COLORREF color = GetSysColor(button.IsWindowEnabled() ? COLOR_BTNTEXT : COLOR_GRAYTEXT);
    CClientDC dc(&button);
    for (int row = 0; row < 3; ++row)
        dc.FillSolidRect({middle.x - 2 + row, middle.y - 1 + row, middle.x + 3 - row, middle.y + row}, color);
}

int Open(CMenu& menu, CWnd& button, UINT flags)
{
    CRect place;
    button.GetWindowRect(&place);
    return menu.TrackPopupMenu(TPM_LEFTALIGN | flags, place.left, place.bottom, button.GetParent());
}

} // namespace

void QojMenuButton::OnPaint()
{
    QojButton::OnPaint();
    DrawArrow(*this);
}

void QojMenuButton::OnClicked()
{
    CMenu menu;
    if (menu.LoadMenu(m_menuId))
        Open(*menu.GetSubMenu(0), *this, 0);
}

void CMFCMenuButton::OnPaint()
{
    QojButton::OnPaint();
    DrawArrow(*this);
}

void CMFCMenuButton::OnLButtonUp(UINT keys, CPoint point)
{
    CRect client;
    GetClientRect(&client);
    m_isOnArrow = point.x >= client.right - kArrowWidth;
    const HWND button = m_hWnd;
    QojButton::OnLButtonUp(keys, point);
    if (IsWindow(button))
        m_isOnArrow = false;
}

BOOL CMFCMenuButton::OnClicked()
{
    m_nMenuResult = 0;
    if (!m_menu || (m_bDefaultClick && !m_isOnArrow))
        return FALSE; // the dialog hears of it
    m_nMenuResult = Open(*m_menu, *this, TPM_RETURNCMD);
    return m_nMenuResult == 0;
}
