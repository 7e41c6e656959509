/*
 * Runs the toggle button of a selection and its label and menu. Clicks and calls from the program
 * meet in ChangeDownState, which changes the check and notifies the owner; only a press by the
 * user releases the panel's other select buttons first. The label is rebuilt from the original
 * text whenever the count or the filled state changes.
 */
#include "Pravik/SelectButton.h"

#include "JAx/Message.h"
#include "MFC/Menu.h"
#include "Pravik/Dialog.h"
#include "Pravik/Resources.h"

#include <algorithm>

BEGIN_MESSAGE_MAP(JEVxSelectButton, JEVxButton)
ON_CONTROL_REFLECT(BN_CLICKED, OnClicked)
ON_WM_CONTEXTMENU()
END_MESSAGE_MAP()

void JEVxSelectButton::PreSubclassWindow()
{
    JEVxButton::PreSubclassWindow();
    // BS_CHECKBOX, unlike the automatic style, doesn't toggle itself on a click, so the check
    // changes only through ChangeDownState.
    SendMessage(BM_SETSTYLE, BS_CHECKBOX | BS_PUSHLIKE, TRUE);
    GetWindowText(m_label);
}

// In tables too.
void JEVxSelectButton::ReleaseOthers(const JEVxWndContainer& container)
{
    // Each release notifies the owner, whose answer may remove items or this button. Hence the
    // check and the fresh size on every pass.
    const uint64_t serial = GetSerial();
    for (size_t i = 0; SerialNumber::IsAlive(serial) && i < container.GetItems().size(); ++i) {
        JEVxWnd* item = container.GetItems()[i].get();
        if (auto* other = dynamic_cast<JEVxSelectButton*>(item); other && other != this)
            other->ChangeDownState(false, false);
        else if (const auto* inner = dynamic_cast<const JEVxWndContainer*>(item))
            ReleaseOthers(*inner);
    }
}

void JEVxSelectButton::ChangeDownState(bool isDown, bool byUser)
{
    // Setting the present state again sends no notification.
    if (GetDownState() == isDown)
        return;
    const uint64_t serial = GetSerial();
    if (isDown && byUser)
        ReleaseOthers(*GetOwner()->GetTopDialog());
    if (!SerialNumber::IsAlive(serial))
        return;
    // The check changes before the notification, so that whoever receives it reads the new state.
    SetCheck(isDown);
    JEVxSelectButtonNotification notification{{}, isDown, byUser};
    Notify(notification.hdr, JEVXN_SELECTBUTTON);
}

void JEVxSelectButton::SetFilledState(bool isFilled)
{
    m_isFilled = isFilled;
    UpdateLabel();
}

void JEVxSelectButton::UpdateButtonLabelCount(size_t count)
{
    m_count = count;
    UpdateLabel();
}

void JEVxSelectButton::UpdateLabel()
{
    // A count takes precedence over the tick: "Faces" with 3 picked reads "Faces (3)", and with a
    // count of 0 but filled it gets the tick.
    CString text = m_label;
    if (m_count)
        text += L" (" + std::to_wstring(m_count) + L")";
    else if (m_isFilled)
        text += L" \u2713";
    CString shown;
    GetWindowText(shown);
    if (shown != text)
        SetWindowText(text);
}

// --- Filters ---------------------------------------------------------------------------------------------------------

void JEVxSelectButton::AddFilter(const std::wstring& name)
{
    if (std::ranges::find(m_filters, name) == m_filters.end())
        m_filters.push_back(name);
}

void JEVxSelectButton::ActivateFilter(const std::wstring& name)
{
    // A name that was never added, or was removed, is ignored.
    if (std::ranges::find(m_filters, name) != m_filters.end())
        OnActivateFilter(name);
}

void JEVxSelectButton::OnContextMenu(CWnd*, CPoint screen)
{
    constexpr UINT kClear = 1, kAll = 2, kFirstFilter = 3;
    CMenu menu;
    menu.CreatePopupMenu();
    menu.AppendMenu(m_isFilled || m_count ? MF_STRING : MF_STRING | MF_GRAYED, kClear,
                    JAxUtil::LoadJAxMessage(MSG_PANEL_CLEAR_SELECTION));
    if (!m_filters.empty()) {
        menu.AppendMenu(MF_SEPARATOR);
        menu.AppendMenu(MF_STRING, kAll, JAxUtil::LoadJAxMessage(MSG_PANEL_ALL_KINDS));
        for (size_t i = 0; i < m_filters.size(); ++i)
            menu.AppendMenu(MF_STRING, kFirstFilter + i, m_filters[i]);
    }
    const uint64_t serial = GetSerial();
    const UINT chosen = menu.TrackPopupMenu(TPM_RETURNCMD, screen.x, screen.y, this);
    if (!SerialNumber::IsAlive(serial) || !chosen)
        return;
    // The list may have shrunk while the menu was open, so the index is checked again. The name is
    // passed as a copy and stays valid if the handler changes the filters.
    if (chosen == kClear)
        OnClear();
    else if (chosen == kAll)
        OnActivateDefaultFilter();
    else if (chosen - kFirstFilter < m_filters.size())
        OnActivateFilter(std::wstring(m_filters[chosen - kFirstFilter]));
}
