/*
 * Carries an update handler's wishes to a menu item, found by position, or to a control. An item
 * that opens a submenu isn't touched; m_pOther is used then, if set. DoUpdate lets the target call
 * these setters first and may settle the enabled state itself afterwards.
 */
#include "MFC/CmdUI.h"

#include "MFC/Menu.h"
#include "MFC/Wnd.h"
#include "Windows/Controls/Button.h"

void CCmdUI::Enable(BOOL on)
{
    m_wasEnableChanged = true;
    if (m_pMenu && !m_pSubMenu) {
        m_pMenu->EnableMenuItem(m_nIndex, MF_BYPOSITION | (on ? MF_ENABLED : MF_DISABLED | MF_GRAYED));
    } else if (m_pOther) {
        m_pOther->EnableWindow(on);
    }
}

void CCmdUI::SetCheck(int check)
{
    if (m_pMenu && !m_pSubMenu)
        m_pMenu->CheckMenuItem(m_nIndex, MF_BYPOSITION | (check ? MF_CHECKED : MF_UNCHECKED));
    else if (m_pOther && m_pOther->SendMessage(WM_GETDLGCODE) & DLGC_BUTTON)
        m_pOther->SendMessage(BM_SETCHECK, WPARAM(check));
}

void CCmdUI::SetRadio(BOOL on)
{
    SetCheck(on != 0);
}

void CCmdUI::SetText(std::wstring_view text)
{
    // The low byte of the present state goes back in with the text, so a checked or grayed item
    // stays so.
    if (m_pMenu && !m_pSubMenu)
        m_pMenu->ModifyMenu(m_nIndex, MF_BYPOSITION | (m_pMenu->GetMenuState(m_nIndex, MF_BYPOSITION) & 0xFF), m_nID,
                            text);
    else if (m_pOther)
        m_pOther->SetWindowText(text);
}

BOOL CCmdUI::DoUpdate(CCmdTarget* target, BOOL disableWithoutHandler)
{
    if (!m_nID || m_nID == 0xFFFF)
        return TRUE;
    m_wasEnableChanged = false;
    const BOOL wasUpdated = target->OnCmdMsg(m_nID, CN_UPDATE_COMMAND_UI, this, nullptr);
    // A handler that only called SetCheck or SetText hasn't decided this, so the existence of a
    // command handler does. With `info` passed, that handler isn't run.
    if (disableWithoutHandler && !m_wasEnableChanged) {
        AFX_CMDHANDLERINFO info;
        Enable(target->OnCmdMsg(m_nID, CN_COMMAND, this, &info));
    }
    return wasUpdated;
}
