/*
 * Lets automated tests read and type values in the dialog. The dialog's element makes a value
 * child, which types by simulated input, so a value takes the same way as one from the keyboard.
 * In the other direction, the dialog reports a committed text through PostValueChanged, which
 * raises the event on that child.
 */
#include "Control/Hosted/MFCHUDFieldDialogAccessible.h"

#include "Windows/Input.h"
#include "ZOUI/MiniToolbar/HeadsUpDisplay.h"

namespace {
constexpr DWORD kTimeToType = 500; // milliseconds
}

QVxMFCHUDFieldDialogAccessible::QVxMFCHUDFieldDialogAccessible(const QVxMFCHUDFieldDialog& dialog)
    : UiaControlAccessible(dialog, L"QVxMFCHUDFieldDialogAccessible", Control)
{
    SetStaticText(L"HUDFieldDialog");
    new QVxMFCHUDFieldDialogValueAccessible(*this); // belongs to this element
}

CRect QVxMFCHUDFieldDialogAccessible::GetRect() const
{
    CRect rect;
    if (const QVxMFCHUDFieldDialog* dialog = GetControl()) {
        dialog->GetClientRect(&rect);
        dialog->ClientToScreen(&rect);
    }
    return rect;
}

void QVxMFCHUDFieldDialogAccessible::PostValueChanged(const std::wstring& value)
{
    // Relies on the value element from the constructor being the first child.
    UiaAccessible::PostPropertyChangedEvent(*GetChild(0), UiaEvent::ValueProperty, {}, value);
}

QVxMFCHUDFieldDialogValueAccessible::QVxMFCHUDFieldDialogValueAccessible(QVxMFCHUDFieldDialogAccessible& dialog)
    : UiaAccessibleBase(L"QVxMFCHUDFieldDialogValueAccessible", Value, &dialog), m_dialog(dialog)
{
    SetStaticText(L"Edit");
}

void QVxMFCHUDFieldDialogValueAccessible::SetValue(const std::wstring& text)
{
    QVxMFCHUDFieldDialog* dialog = m_dialog.GetControl();
    if (!dialog)
        return;
    const ZOxHeadsUpDisplay& display = *ZOxHeadsUpDisplay::GetHeadsUpDisplay();
    // Clearing the text can destroy the dialog, so the handle is copied while it can still be
    // read.
    const HWND window = dialog->m_hWnd;
    // Emptied first, so that the typed text replaces the old value.
    if (display.IsEditing())
        dialog->_SetFieldControlText(display.GetActiveField(), {});
    if (!IsWindow(window))
        return; // who has the display took it away, and this element went with it
    Input::Write(text);
    PumpMessagesFor(kTimeToType); // what comes next counts on the value
}
