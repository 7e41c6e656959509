#include "Control/Common/SelectButtonAccessible.h"

#include "ZOUI/Uia.h"

QVxSelectButtonWithMenuAccessible::QVxSelectButtonWithMenuAccessible(const QVxSelectButtonWithMenu& button)
    : UiaControlAccessible(button, {}, Button), m_menu(new QVxMenuAccessible(*this))
{
    CString text;
    button.GetWindowText(text);
    SetStaticText(text);
}

std::wstring QVxSelectButtonWithMenuAccessible::_GenerateAutomationId() const
{
    const QVxSelectButtonWithMenu* button = GetControl();
    return L"QVxSelectButtonWithMenuAccessible_" + std::to_wstring(button ? button->GetDlgCtrlID() : 0);
}

void QVxSelectButtonWithMenuAccessible::Invoke()
{
    if (QVxSelectButtonWithMenu* button = GetControl())
        button->SendMessage(BM_CLICK);
}

void QVxSelectButtonWithMenuAccessible::OnButtonClicked()
{
    if (ZOxUia::Get()->IsRecording())
        UiaAccessible::PostEvent(*this, UiaEvent::Invoked);
}

void QVxSelectButtonWithMenuAccessible::PostMenuItemSelected(int number)
{
    if (ZOxUia::Get()->IsRecording())
        UiaAccessible::PostPropertyChangedEvent(*m_menu, UiaEvent::ValueProperty, {}, std::to_wstring(number));
}

QVxSelectButtonWithMenuAccessible::QVxMenuAccessible::QVxMenuAccessible(QVxSelectButtonWithMenuAccessible& button)
    : UiaAccessibleBase({}, Value, &button), m_button(button)
{
}

void QVxSelectButtonWithMenuAccessible::QVxMenuAccessible::SetValue(const std::wstring& number)
{
    QVxSelectButtonWithMenu* button = m_button.GetControl();
    if (!button)
        return;
    button->SendMessage(WM_CANCELMODE); // an open menu closes
    button->RunMenuItem(int(std::wcstol(number.c_str(), nullptr, 10)));
}
