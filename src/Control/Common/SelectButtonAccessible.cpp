/*
 * Exposes the button, its menu and the menu's button to UI Automation as one element with two
 * children. While recording, clicks, the opening of the menu and the chosen number become events.
 * On replay, Invoke and SetValue turn them back into clicks and menu choices.
 */
#include "Control/Common/SelectButtonAccessible.h"

#include "ZOUI/Uia.h"

// The menu button's window must exist by now, because its handle goes into the child element.
QVxSelectButtonWithMenuAccessible::QVxSelectButtonWithMenuAccessible(const QVxSelectButtonWithMenu& button)
    : UiaControlAccessible(button, {}, Button), m_menu(new QVxMenuAccessible(*this)),
      m_menuButton(new QVxSelectMenuButtonAccessible(button.GetMenuButton(), *this))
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
    // The flag drops one click and is cleared by it, so the user's next click counts again.
    if (ZOxUia::Get()->IsRecording() && !std::exchange(m_swallowsClick, false))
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
    // Text that is no number gives 0, which RunMenuItem ignores, just like the 0 recorded for a
    // menu closed without a choice.
    button->RunMenuItem(int(std::wcstol(number.c_str(), nullptr, 10)));
}

QVxSelectMenuButtonAccessible::QVxSelectMenuButtonAccessible(HWND window, QVxSelectButtonWithMenuAccessible& button)
    : UiaAccessibleBase({}, Button, &button), m_window(window), m_button(button)
{
}

std::wstring QVxSelectMenuButtonAccessible::_GenerateAutomationId() const
{
    return m_button.GetAutomationId() + L"_MenuButton_" + std::to_wstring(::GetDlgCtrlID(m_window));
}

void QVxSelectMenuButtonAccessible::Invoke()
{
    if (!ZOxUia::Get()->IsReplaying()) {
        // An open menu waits; the client must be free to choose from it.
        ::PostMessage(m_window, BM_CLICK, 0, 0);
        return;
    }
    // The choice was recorded too, so only the picking starts.
    const QVxSelectButtonWithMenu* button = m_button.GetControl();
    // A click flips the state, so a button that is already pressed must be left alone.
    if (button && !button->GetDownState())
        m_button.Invoke();
}

void QVxSelectMenuButtonAccessible::PostMenuInvokeEvent(bool clicksButton)
{
    if (!ZOxUia::Get()->IsRecording())
        return;
    UiaAccessible::PostEvent(*this, UiaEvent::Invoked);
    // ActivatePopupMenu clicks the button right after this if it was up, so the flag has to be set
    // first.
    if (clicksButton)
        m_button.SwallowNextClick();
}
