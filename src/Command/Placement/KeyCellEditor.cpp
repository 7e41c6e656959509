/*
 * Sends a combo box's loss of focus and its key presses as WM_NOTIFY to the window that owns it,
 * and lets the answer decide: a key that the owner answers with nonzero doesn't reach the combo
 * box.
 */
#include "Command/Placement/KeyCellEditor.h"

#include "Control/ValueEntry/EditNotify.h"

BEGIN_MESSAGE_MAP(QVxKeyCellEditor, CComboBox)
ON_CONTROL_REFLECT(CBN_KILLFOCUS, OnKillFocus)
ON_CONTROL_REFLECT(CBN_SELCHANGE, OnChoice)
ON_CONTROL_REFLECT(CBN_SELENDOK, OnChoice)
ON_CONTROL_REFLECT(CBN_SELENDCANCEL, OnChoice)
END_MESSAGE_MAP()

LRESULT QVxKeyCellEditor::Notify(NMHDR& header, int code) const
{
    header = {m_hWnd, uintptr_t(GetDlgCtrlID()), code};
    return GetOwner()->SendMessage(WM_NOTIFY, header.idFrom, reinterpret_cast<LPARAM>(&header));
}

BOOL QVxKeyCellEditor::OnKillFocus()
{
    NMHDR header;
    return Notify(header, NM_KILLFOCUS) != 0;
}

BOOL QVxKeyCellEditor::PreTranslateMessage(MSG* message)
{
    // The header stands first in the key record, so from its address the owner also gets at the
    // key and its flags.
    if (message->message == WM_KEYDOWN)
        if (NM_QVKEYDOWN key{{}, UINT(message->wParam), HIWORD(message->lParam)}; Notify(key.hdr, RVECN_KEYDOWN))
            return TRUE;
    return CComboBox::PreTranslateMessage(message);
}
