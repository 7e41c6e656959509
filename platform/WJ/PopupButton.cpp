#include "WJ/PopupButton.h"

#include "MFC/Menu.h"

BEGIN_MESSAGE_MAP(QVxPopupButton, CButton)
ON_CONTROL_REFLECT(BN_CLICKED, OnClicked)
END_MESSAGE_MAP()

void QVxPopupButton::OnClicked()
{
    NM_POPUPINFO info;
    const uintptr_t id = GetDlgCtrlID();
    info.hdr = {m_hWnd, id, POPUPN_GETINFO};
    CMenu menu;
    if (!GetParent()->SendMessage(WM_NOTIFY, id, reinterpret_cast<LPARAM>(&info)) ||
        !menu.LoadMenu(static_cast<UINT>(info.menuId)))
        return;
    CRect button;
    GetWindowRect(&button);
    const CPoint corner =
        info.place == NM_POPUPINFO::Right ? CPoint(button.right, button.top) : CPoint(button.left, button.bottom);
    CWnd* owner = info.isForBuddy ? GetNextWindow(GW_HWNDPREV) : GetParent();
    menu.GetSubMenu(0)->TrackPopupMenu(TPM_LEFTALIGN, corner.x, corner.y, owner ? owner : GetParent());
}
