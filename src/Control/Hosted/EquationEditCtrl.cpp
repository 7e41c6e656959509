/*
 * Gives the edit a menu with copy and paste. The release of the right button is caught before it
 * is dispatched, so the edit's built-in menu doesn't come up as well. The items are gathered
 * first, and no menu opens when there are none.
 */
#include "Control/Hosted/EquationEditCtrl.h"

#include "Control/ValueEntry/MenuData.h"
#include "Control/ValueEntry/Resources.h"
#include "JAx/Message.h"
#include "MFC/Menu.h"
#include "Windows/Message.h"
#include "Windows/System/Clipboard.h"

BEGIN_MESSAGE_MAP(QVxEquationEditCtrl, CEdit)
ON_WM_CONTEXTMENU()
END_MESSAGE_MAP()

size_t QVxEquationEditCtrl::GetContextMenuItems(RECMenuData* menu)
{
    if (!menu)
        return 0;
    int start = 0, end = 0;
    GetSel(start, end);
    // A caret without a selection has start equal to end, so the flag for copying is false then.
    menu->AddItem(ID_VALUE_COPY, JAxUtil::LoadJAxMessage(MSG_VALUE_COPY), start < end);
    menu->AddItem(ID_VALUE_PASTE, JAxUtil::LoadJAxMessage(MSG_VALUE_PASTE), IsClipboardFormatAvailable(CF_TEXT) != 0);
    return menu->GetCount();
}

BOOL QVxEquationEditCtrl::PreTranslateMessage(MSG* message)
{
    if (message->message != WM_RBUTTONUP)
        return CEdit::PreTranslateMessage(message);
    OnContextMenu(this, PointOf(GetMessagePos()));
    return TRUE;
}

void QVxEquationEditCtrl::OnContextMenu(CWnd*, CPoint screen)
{
    SetFocus();
    RECMenuData data;
    if (!GetContextMenuItems(&data))
        return;
    CMenu menu;
    menu.CreatePopupMenu();
    data.FillMenu(menu);
    // The window can be destroyed while the menu is open. The handle is kept in a local, so the
    // test afterwards reads no member.
    const HWND self = m_hWnd;
    const int command = menu.TrackPopupMenu(TPM_RETURNCMD | TPM_NONOTIFY, screen.x, screen.y, this);
    if (!command || !::IsWindow(self))
        return;
    if (GetFocus() != this)
        SetFocus();
    if (command == ID_VALUE_COPY)
        Copy();
    else if (command == ID_VALUE_PASTE)
        Paste();
}
