#include "Control/ValueEntry/RealEditCtrlAccessible.h"

QVxRealEditCtrlAccessible::QVxRealEditCtrlAccessible(const QVxRealEditCtrl& edit)
    : UiaControlAccessible(edit, L"QVxRealEditCtrlAccessible", Control)
{
    SetStaticText(L"QVxRealEditCtrl");
    // They belong to this element.
    new QVxRealEditCtrlValueAccessible(*this);
    new QVxRealEditCtrlInvokeAccessible(*this);
}

QVxRealEditCtrlValueAccessible::QVxRealEditCtrlValueAccessible(QVxRealEditCtrlAccessible& edit)
    : UiaAccessibleBase(L"QVxRealEditCtrlValueAccessible", Value, &edit), m_edit(edit)
{
}

std::wstring QVxRealEditCtrlValueAccessible::GetText() const
{
    const QVxRealEditCtrl* edit = m_edit.GetControl();
    return edit ? std::wstring(edit->AtrributeName()) : std::wstring();
}

std::wstring QVxRealEditCtrlValueAccessible::GetValue() const
{
    CString text;
    if (const QVxRealEditCtrl* edit = m_edit.GetControl())
        edit->GetWindowText(text);
    return text;
}

void QVxRealEditCtrlValueAccessible::SetValue(const std::wstring& value)
{
    if (QVxRealEditCtrl* edit = m_edit.GetControl())
        edit->SetWindowText(value);
}

QVxRealEditCtrlInvokeAccessible::QVxRealEditCtrlInvokeAccessible(QVxRealEditCtrlAccessible& edit)
    : UiaAccessibleBase(L"QVxRealEditCtrlInvokeAccessible", Button, &edit), m_edit(edit)
{
    SetStaticText(L"QVxRealEditCtrlButton");
}

void QVxRealEditCtrlInvokeAccessible::Invoke()
{
    QVxRealEditCtrl* edit = m_edit.GetControl();
    if (!edit)
        return;
    CRect rect;
    edit->GetWindowRect(&rect);
    edit->SendMessage(WM_CONTEXTMENU, reinterpret_cast<WPARAM>(edit->m_hWnd), MAKELPARAM(rect.right - 1, rect.top));
}
