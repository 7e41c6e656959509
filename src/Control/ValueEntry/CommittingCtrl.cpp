#include "Control/ValueEntry/CommittingCtrl.h"

#include "MFC/PropertySheet.h"
#include "Util/UIUtil.h"

#include <algorithm>

using namespace QVxEnhancedCtrls;

void QVxCommittingCtrl::Send(CWnd* receiver, UINT message, MsgData& data) const
{
    if (receiver)
        receiver->SendMessage(message, m_control.GetDlgCtrlID(), reinterpret_cast<LPARAM>(&data));
}

QVxCommittingCtrl::MsgData QVxCommittingCtrl::Ask(UINT message, double value) const
{
    MsgData data{.value = value};
    Send(m_control.GetParent(), message, data);
    return data;
}

bool QVxCommittingCtrl::OnEndKey(UINT key)
{
    const uint64_t serial = m_control.GetSerial();
    const bool isUsedUp =
        key == VK_RETURN ? !OnEndEditHandler(true) : key == VK_ESCAPE && IsEdited() && OnEndEditHandler(false);
    return isUsedUp || !SerialNumber::IsAlive(serial);
}

void QVxCommittingCtrl::OnFocusLost()
{
    const CWnd* next = CWnd::GetFocus();
    const CWnd* parent = m_control.GetParent();
    const CWnd* dialog = QVxUIUtil::GetTopOwningDialog(&m_control);
    const CWnd* sheet = dynamic_cast<const CPropertyPage*>(parent) ? parent->GetParent() : nullptr;
    const auto contains = [next](const CWnd* window) { return window && window->IsChild(next); };
    const bool isStillHere = next == &m_control || contains(&m_control); // the box has an edit inside
    if (next && !isStillHere && (contains(dialog) || contains(parent) || contains(sheet)))
        CommitSoon(next);
}

void QVxCommittingCtrl::OnListClosed()
{
    const CWnd* edit = CWnd::GetFocus();
    if (m_control.IsChild(edit) && IsEdited())
        CommitSoon(edit);
}

void QVxCommittingCtrl::CommitSoon(const CWnd* next)
{
    if (m_leaving == m_control.m_hWnd)
        return;
    m_leaving = m_control.m_hWnd;
    m_control.PostMessage(FocusLeft, 0, reinterpret_cast<LPARAM>(next->m_hWnd));
}

// Two controls that are both wrong would take the focus from each other for ever.
bool QVxCommittingCtrl::IsOtherWrong() const
{
    for (HWND each = ::GetFocus(); each; each = ::GetParent(each)) // which may be the edit of a box
        if (auto* other = dynamic_cast<QVxCommittingCtrl*>(CWnd::FromHandlePermanent(each)))
            return other != this && !other->IsValid(false);
    return false;
}

LRESULT QVxCommittingCtrl::HandleLostFocus(WPARAM, LPARAM window)
{
    const HWND self = m_control.m_hWnd;
    if (m_leaving != self)
        return TRUE; // the dialog has been confirmed meanwhile
    const uint64_t serial = m_control.GetSerial();
    const HWND handle = reinterpret_cast<HWND>(window);
    CWnd* next = IsWindow(handle) ? CWnd::FromHandle(handle) : nullptr;
    const bool isAsked = m_control.IsWindowEnabled() && !IsValidationSkipped();
    if (isAsked && !CommitOnLeaving() && IsWindow(self) && !IsOtherWrong())
        BringUserBack(next);
    if (SerialNumber::IsAlive(serial))
        m_leaving = nullptr;
    return TRUE;
}

void QVxCommittingCtrl::BringUserBack(CWnd* from)
{
    const HWND self = m_control.m_hWnd;
    MsgData data{.window = from};
    Send(m_control.GetParent(), SetFocusBack, data);
    if (!data.handled && IsWindow(self))
        m_control.SetFocus();
}

bool QVxCommittingCtrl::CommitOrGoBack()
{
    const HWND self = m_control.m_hWnd;
    m_leaving = nullptr;
    if (!self || !m_control.IsWindowEnabled() || !IsEdited() || CommitOnLeaving())
        return true;
    if (IsWindow(self))
        BringUserBack(CWnd::GetFocus());
    return false;
}

bool QVxCommittingCtrl::CanBeTaken()
{
    return !m_control.m_hWnd || !m_control.IsWindowEnabled() || !IsEdited() || IsValid(false);
}

bool QVxCommittingCtrl::CommitAll(const CWnd& dialog)
{
    std::vector<HWND> windows; // the dialog may make others when it hears of a value
    for (HWND each = GetWindow(dialog.m_hWnd, GW_CHILD); each; each = GetWindow(each, GW_HWNDNEXT))
        windows.push_back(each);
    return std::ranges::all_of(windows, [](HWND each) {
        auto* control = IsWindow(each) ? dynamic_cast<QVxCommittingCtrl*>(CWnd::FromHandlePermanent(each)) : nullptr;
        return !control || control->CommitOrGoBack();
    });
}

bool QVxCommittingCtrl::IsValidationSkipped()
{
    MsgData data = Ask(SkipValidate);
    CWnd* dialog = QVxUIUtil::GetTopOwningDialog(&m_control);
    if (!(data.handled && data.skip) && dialog != m_control.GetParent())
        Send(dialog, SkipValidate, data = {});
    if (data.handled && data.skip)
        return true;
    const CWnd* focus = CWnd::GetFocus();
    return focus && focus->GetDlgCtrlID() == IDCANCEL;
}
