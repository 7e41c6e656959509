/*
 * Keeps the record of how a panel's command ends and, for commands with select buttons, chooses
 * the picking step that runs. Keys and panel buttons write into the record; it is sent after a
 * successful Apply or on termination, and emptied. The complex state answers OnNextState with the
 * step just chosen, or else with an inert selector that keeps the command going until a step is
 * cancelled.
 */
#include "Control/Hosted/UIMDialogState.h"

#include "Control/Hosted/UIMCommand.h"
#include "Control/Hosted/UIMDialog.h"
#include "Control/Hosted/UIMSelectButton.h"
#include "Scene/Selector/InertSelector.h"
#include "ZOUI/Command/TargetStateResolver.h"

// --- The panel's link to the command ---------------------------------------------------------------------------------

QVxUIMDialogState::QVxUIMDialogState(QVxUIMCommand* owner) : m_owner(owner)
{
    if (m_owner)
        m_owner->SetDialogState(this);
}

QVxUIMDialogState::~QVxUIMDialogState()
{
    if (m_dialog)
        m_dialog->DisconnectCmdTarget();
    // A newer state may have registered with the command; its link must stay.
    if (m_owner && m_owner->GetDialogState() == this)
        m_owner->SetDialogState(nullptr);
}

CWnd* QVxUIMDialogState::GetDialogBesideView() const
{
    return m_dialog;
}

void QVxUIMDialogState::OnEnterToCommit()
{
    if (!m_dialog)
        return;
    m_dialog->SetCommitError(true);
    const JEVxWnd* ok = m_dialog->GetItem(IDOK);
    // With OK missing or disabled, or the contextual commit available, the record stays as it was,
    // though the error mark above is already set.
    if (!ok || !ok->IsWindowEnabled() ||
        ZOxContextualCommands::Get().IsContextualCommandAvailable(ZOX_CONTEXTUAL_COMMIT))
        return;
    m_end.reason = ZOxMVZ::Enter;
    m_end.isByShortcut = true;
}

void QVxUIMDialogState::OnEscToCancel()
{
    m_end.reason = ZOxMVZ::Escape;
    m_end.isByShortcut = true;
}

void QVxUIMDialogState::OnPostExecuteRequest(bool hasSucceeded, bool isDone)
{
    if (!isDone)
        return;
    // Apply is reported at once; the reset below then keeps its reason and shortcut flag out of
    // the next end.
    if (hasSucceeded && m_end.reason == ZOxMVZ::Apply)
        MVZSendEndData();
    m_end = {};
}

void QVxUIMDialogState::OnTerminate(int64_t)
{
    if (m_dialog && m_end.reason == ZOxMVZ::NoReason)
        m_dialog->OnCommandExit(); // nobody has used the panel for it
    MVZSendEndData();
}

void QVxUIMDialogState::MVZSendEndData()
{
    // Emptied before the sending, so a reason is used for one report. A recorded validity of zero
    // makes the preview be asked now.
    const ZOxCommandEndMVZData end = std::exchange(m_end, {});
    if (!m_dialog)
        return;
    const ZOxMVZ::EPreviewValidity validity = end.validity ? end.validity : MVZGetPreviewValidity();
    ZOxMVZ::PP_CommandEnd(m_dialog->GetName(), end.GetEndReason(), validity);
}

// --- The picking steps behind its select buttons ---------------------------------------------------------------------

BEGIN_MESSAGE_MAP(QVxUIMComplexState, QVxUIMDialogState)
ON_FRAMEWORK_EVENT(JEVXN_SELECTBUTTON, OnSelectButtonClicked)
END_MESSAGE_MAP()

QVxUIMComplexState::QVxUIMComplexState(QVxUIMCommand* owner) : QVxUIMDialogState(owner) {}

QVxUIMComplexState::~QVxUIMComplexState() = default;

YUxEventTarget* QVxUIMComplexState::OnActivate()
{
    // A cancel from an earlier activation would otherwise still count.
    m_isEnding = false;
    if (!m_inertSelector) {
        m_inertSelector = std::make_unique<QVxInertSelector>();
        m_inertSelector->SetFlag(QVxSelectorState::EnterToCommit);
        m_inertSelector->ResetCursor();
        m_inertSelector->SetStatusStr({}); // in the place of the prompt of the step before
        m_inertSelector->SetUseStatusStr(true);
    }
    return QVxUIMDialogState::OnActivate();
}

void QVxUIMComplexState::OnTerminate(int64_t reason)
{
    QVxUIMDialogState::OnTerminate(reason);
    m_nextState = nullptr;
}

void QVxUIMComplexState::OnChildFinished(ZOxState*, int64_t reason)
{
    // Any other reason clears the flag, so a completed step leads back to the inert selector.
    m_isEnding = reason == yux::kCancel;
}

// While the panel is open something must run, or the command would be over.
ZOxState* QVxUIMComplexState::OnNextState(ZOxState*)
{
    if (m_nextState)
        return m_nextState;
    return m_isEnding ? nullptr : m_inertSelector.get();
}

ZOxState* QVxUIMComplexState::GetSelStateForButton(UINT buttonId) const
{
    const auto* button = GetDialog() ? dynamic_cast<QVxUIMSelectButton*>(GetDialog()->GetItem(int(buttonId))) : nullptr;
    return button ? button->SelectorState() : nullptr;
}

void QVxUIMComplexState::OnSelectButtonClicked(JEVxSelectButtonNotification* notification)
{
    if (!IsActive() || !notification->byUser)
        return;
    ZOxState* chosen =
        notification->isPressed ? GetSelStateForButton(UINT(notification->hdr.idFrom)) : m_inertSelector.get();
    // A pressed button without a selector leaves the running step alone.
    if (chosen)
        Run(*chosen);
}

void QVxUIMComplexState::Run(ZOxState& step)
{
    // Set just for the length of ReActivate, in which OnNextState must find the step. Cleared
    // afterwards, so that the end of the step leads to the inert selector instead of starting it
    // again.
    m_nextState = &step;
    GetResolver()->ReActivate(this, yux::kReplaced);
    m_nextState = nullptr;
}
