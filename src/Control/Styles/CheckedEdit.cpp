/*
 * Keeps the last accepted text in m_accepted, so that an abandoned edit can be undone and a
 * changed one recognised. ShowText sets that text without a check; OnEndEditHandler renews it once
 * FindFault has nothing to say.
 */
#include "Control/Styles/CheckedEdit.h"

#include "ZOUI/UIUtil.h"

BEGIN_MESSAGE_MAP(QVxCheckedEdit, CEdit)
ON_CONTROL_REFLECT(EN_KILLFOCUS, OnKillFocus)
ON_MESSAGE(QVxEnhancedCtrls::FocusLeft, HandleLostFocus)
END_MESSAGE_MAP()

CString QVxCheckedEdit::GetText() const
{
    CString text;
    GetWindowText(text);
    return text;
}

void QVxCheckedEdit::ShowText(const CString& text)
{
    m_accepted = text;
    SetWindowText(text);
}

bool QVxCheckedEdit::IsValid(bool showErrors)
{
    const CString fault = FindFault();
    if (fault.IsEmpty())
        return true;
    if (showErrors) {
        ZOxUIUtil::MessageBoxDummy(fault);
        SetFocus();
        SetSel(0, -1);
    }
    return false;
}

bool QVxCheckedEdit::OnEndEditHandler(bool commit)
{
    if (!commit)
        SetWindowText(m_accepted);
    else if (!IsValid(true))
        return false;
    // Reads the control in both cases, after a commit and after Esc, so IsEdited gives false from
    // here on.
    m_accepted = GetText();
    SetSel(0, -1);
    return true;
}

BOOL QVxCheckedEdit::PreTranslateMessage(MSG* message)
{
    return (message->message == WM_KEYDOWN && OnEndKey(UINT(message->wParam))) || CEdit::PreTranslateMessage(message);
}

BOOL QVxCheckedEdit::OnKillFocus()
{
    OnFocusLost();
    return FALSE;
}
