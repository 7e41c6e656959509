/*
 * Opens a submenu under the button when the mouse goes down, and keeps the button pressed until
 * the menu closes. SetPopupMenu has to come first: without a loaded menu nothing opens, and the
 * button is just released again.
 */
#include "Control/MTextEditor/PopupMenuButton.h"

IMPLEMENT_DYNAMIC(CPopupMenuButton, CPictureButton)

BEGIN_MESSAGE_MAP(CPopupMenuButton, CPictureButton)
ON_WM_LBUTTONDOWN()
END_MESSAGE_MAP()

void CPopupMenuButton::SetPopupMenu(CWnd* owner, UINT menuId, int submenu)
{
    m_owner = owner;
    m_menu.DestroyMenu();
    m_menu.LoadMenu(menuId);
    m_submenu = submenu;
}

// The menu takes the mouse, so the button has to be let go for it.
void CPopupMenuButton::OnLButtonDown(UINT keys, CPoint point)
{
    const HWND window = m_hWnd;
    CPictureButton::OnLButtonDown(keys, point);
    SetPressedState(true);
    DoMenuPopup();
    if (!::IsWindow(window))
        return;
    SetPressedState(false);
    PostMessage(WM_LBUTTONUP, keys, MAKELPARAM(point.x, point.y));
}

void CPopupMenuButton::DoMenuPopup()
{
    CMenu* const menu = m_menu.GetSubMenu(m_submenu);
    // m_isOpen turns away a second call that arrives while the menu runs its own message loop.
    if (m_isOpen || !menu || !OnPopupMenu(menu))
        return;
    CRect rect;
    GetWindowRect(&rect);
    m_isOpen = true;
    menu->TrackPopupMenu(TPM_LEFTALIGN, rect.left, rect.bottom, m_owner ? m_owner : GetParent());
    m_isOpen = false;
}
