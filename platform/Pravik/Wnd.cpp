/*
 * Ties window controls to C++ items and passes what happens in them up to the dialog. A container
 * makes a control or takes an existing one, gets the matching object from the dialog and
 * subclasses the control, so that its messages run through the item. Focus and changes then go
 * from the item's owner to the top dialog, while a press ends at the owner unless that overrides
 * the handler. Containers own their items, and an item takes its control with it; its pointer back
 * to the owner is a plain one.
 */
#include "Pravik/Wnd.h"

#include "Pravik/Dialog.h"
#include "Windows/Controls/Button.h"
#include "Windows/Controls/ControlClasses.h"
#include "Windows/Styles.h"

#include <algorithm>

// --- Items -----------------------------------------------------------------------------------------------------------

IMPLEMENT_DYNAMIC(JEVxWnd, CWnd)

BEGIN_MESSAGE_MAP(JEVxWnd, CWnd)
ON_WM_SETFOCUS()
ON_WM_LBUTTONDOWN()
END_MESSAGE_MAP()

JEVxWnd::~JEVxWnd()
{
    // Derived parts are gone by now, so messages sent during this call reach no override of
    // theirs.
    DestroyWindow();
}

void JEVxWnd::SetWindowTextW(const CString& text, bool notify)
{
    // The earlier value is restored, not just cleared, so a nested call leaves the outer one's
    // setting intact.
    const bool before = std::exchange(m_isSettingText, !notify);
    SetWindowText(text);
    m_isSettingText = before;
}

void JEVxWnd::SetToolTip(const CString& text)
{
    m_toolTip = text;
    if (JEVxDialog* dialog = m_owner ? m_owner->GetTopDialog() : nullptr)
        dialog->ShowToolTip(*this);
}

void JEVxWnd::OnSetFocus(CWnd* old)
{
    CWnd::OnSetFocus(old);
    if (m_owner)
        m_owner->OnItemFocused(*this);
}

void JEVxWnd::OnLButtonDown(UINT keys, CPoint point)
{
    // The owner's handler may destroy this item. The serial number, taken beforehand, tells
    // afterwards without touching a member.
    const uint64_t serial = GetSerial();
    if (m_owner)
        m_owner->OnItemPressed(*this);
    if (SerialNumber::IsAlive(serial))
        CWnd::OnLButtonDown(keys, point);
}

LRESULT JEVxWnd::Notify(NMHDR& header, UINT code)
{
    header.hwndFrom = m_hWnd;
    header.idFrom = GetDlgCtrlID();
    header.code = code;
    return m_owner ? m_owner->SendNotifyMessage(header) : 0;
}

// --- Containers ------------------------------------------------------------------------------------------------------

JEVxWndContainer::~JEVxWndContainer() = default;

JEVxWnd* JEVxWndContainer::GetItem(int id) const
{
    const auto found = std::ranges::find_if(m_items, [&](const auto& item) { return item->GetDlgCtrlID() == id; });
    return found == m_items.end() ? nullptr : found->get();
}

JEVxWnd* JEVxWndContainer::GetItem(const std::wstring& name) const
{
    const auto found = std::ranges::find_if(m_items, [&](const auto& item) { return item->GetName() == name; });
    // Without the test for an empty name, the first unnamed item would match.
    return found == m_items.end() || name.empty() ? nullptr : found->get();
}

JEVxWnd* JEVxWndContainer::FindItemOf(HWND control) const
{
    const auto found = std::ranges::find_if(m_items, [&](const auto& item) { return item->m_hWnd == control; });
    // An item without a window has a null handle too, so null must not count as a match.
    return found == m_items.end() || !control ? nullptr : found->get();
}

LRESULT JEVxWndContainer::SendNotifyMessage(NMHDR& header)
{
    const JEVxDialog* dialog = GetTopDialog();
    // Sent, not posted: the header may live on the caller's stack, and the dialog's answer is
    // returned.
    return dialog ? dialog->SendMessage(WM_NOTIFY, header.idFrom, reinterpret_cast<LPARAM>(&header)) : 0;
}

JEVxWnd* JEVxWndContainer::AddItem(const std::wstring& className, const std::wstring& name, HWND control)
{
    const JEVxDialog* dialog = GetTopDialog();
    return AddItem(dialog ? dialog->MakeItem(className, this, name) : nullptr, control);
}

JEVxWnd* JEVxWndContainer::AddItem(std::unique_ptr<JEVxWnd> item, HWND control)
{
    if (!item || !control || !item->SubclassWindow(control))
        return nullptr;
    // The list may move its pointers as it grows, but the item stays put, so the returned address
    // holds until the item is removed.
    return m_items.emplace_back(std::move(item)).get();
}

JEVxWnd* JEVxWndContainer::CreateItem(const std::wstring& className, const std::wstring& name, int id,
                                      const CString& text, const RECT& rect)
{
    struct Control
    {
        const wchar_t* itemClass;
        const wchar_t* windowClass;
        DWORD style;
    };
    static const Control controls[] = {
        {JEVxItemClass::Edit, WC_EDIT, WS_BORDER | WS_TABSTOP | ES_AUTOHSCROLL},
        {JEVxItemClass::RealEdit, WC_EDIT, WS_BORDER | WS_TABSTOP | ES_AUTOHSCROLL},
        {JEVxItemClass::SelectButton, WC_BUTTON, WS_TABSTOP},
        {JEVxItemClass::Button, WC_BUTTON, WS_TABSTOP},
        {JEVxItemClass::ComboBox, WC_COMBOBOX, WS_TABSTOP | CBS_DROPDOWNLIST},
    };
    // Classes are compared by their text. "Edit" gets a bordered edit control; "Label" is not in
    // the list and becomes a static one, as does any other unlisted class.
    const auto* control = std::ranges::find(controls, className, &Control::itemClass);
    const bool isLabel = control == std::end(controls);
    const CWnd* parent = GetContainerWnd();
    // The list's end must not be dereferenced, hence isLabel is asked first. A rect from 10 to 110
    // gives a width of 100.
    const HWND made = CreateWindowEx(0, isLabel ? WC_STATIC : control->windowClass, text,
                                     WS_CHILD | WS_VISIBLE | (isLabel ? SS_NOTIFY : control->style), rect.left,
                                     rect.top, rect.right - rect.left, rect.bottom - rect.top, parent->m_hWnd, id);
    ::SendMessage(made, WM_SETFONT, parent->SendMessage(WM_GETFONT), FALSE);
    return AddItem(className, name, made);
}

void JEVxWndContainer::RemoveItem(JEVxWnd* item)
{
    const auto found = std::ranges::find_if(m_items, [&](const auto& each) { return each.get() == item; });
    if (found == m_items.end())
        return;
    // The item leaves the list first and dies at the end of the function, so lookups made while
    // its window is destroyed no longer find it.
    const std::unique_ptr<JEVxWnd> removed = std::move(*found);
    m_items.erase(found);
}

// Derived containers call this in their own destructors, while GetTopDialog() still has its
// override.
void JEVxWndContainer::RemoveAllItems()
{
    while (!m_items.empty())
        RemoveItem(m_items.back().get());
}

void JEVxWndContainer::OnItemFocused(JEVxWnd& item)
{
    JEVxDialog* dialog = GetTopDialog();
    // A dialog is a container too; passing the call to itself would recurse without end.
    if (dialog && dialog != this)
        dialog->OnItemFocused(item);
}

void JEVxWndContainer::OnItemPressed(JEVxWnd&) {}

void JEVxWndContainer::OnItemChanged(JEVxWnd& item, UINT code)
{
    JEVxDialog* dialog = GetTopDialog();
    if (dialog && dialog != this)
        dialog->OnItemChanged(item, code);
}
