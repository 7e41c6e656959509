/*
 * Runs a dialog beside the view as one step of a command, so that neither outlives the other.
 * OnActivate opens the window, OnNextState hands out steps for the view while the phase is Open,
 * and the dialog's answer goes through End, which tells the derived state and then reactivates the
 * resolver. OnTerminate closes what is left. Handlers called on the way may end the step or delete
 * it, so m_phase and the serial number are checked again after them.
 */
#include "Control/Common/DialogState.h"

#include "Control/Common/DialogKeys.h"
#include "ZOSrv/DocUtil.h"
#include "ZOUI/Command/Command.h"
#include "ZOUI/Command/SceneDocUI.h"
#include "ZOUI/Command/TargetStateResolver.h"
#include "tqu/TxnMgr.h"

// --- What happens meanwhile ------------------------------------------------------------------------------------------

// Tells the step of changes, once for all that one message makes.
class QVxDialogState::ModelObserver : public TQuTxnObserver, public JAxQOxAsyncSupport
{
public:
    explicit ModelObserver(QVxDialogState& owner) : m_owner(owner) {}

private:
    void OnPostCommit(const TQuTxn&) override { TellLater(); }
    void OnPostAbort(uint32_t) override { TellLater(); }
    void OnPostUndo(const TQuTxn&) override { TellLater(); }
    void OnPostRedo(const TQuTxn&) override { TellLater(); }

    void TellLater()
    {
        // The flag is set before the worker starts, so three commits in a row start one worker,
        // not three.
        if (std::exchange(m_isToldLater, true))
            return;
        JAxAsyncProvider::StartAsyncWorker(
            [this] {
                // Cleared before the call, so that a change made inside OnModelChanged is told as
                // well.
                m_isToldLater = false;
                m_owner.OnModelChanged();
            },
            {this});
    }

    QVxDialogState& m_owner;
    bool m_isToldLater = false;
};

BEGIN_MESSAGE_MAP(QVxDialogState::WaitingTarget, ZOxDocEventTarget)
ON_EVENT(WM_KEYDOWN, OnKeyDown)
END_MESSAGE_MAP()

YUxTargetStatus QVxDialogState::WaitingTarget::OnActivate()
{
    SetStatusText(0);
    return ZOxDocEventTarget::OnActivate();
}

// The dialog says it all: the prompt of whoever could pick before goes.
YUxTargetStatus QVxDialogState::WaitingTarget::OnGetStatusText(YUxEvent*)
{
    SetStatusText(0);
    return {};
}

YUxTargetStatus QVxDialogState::WaitingTarget::OnKeyDown(YUxEvent* event)
{
    m_owner.OnKeyInView(event->wParam);
    return {};
}

ZOxState* QVxDialogState::GetStepInView(ZOxState*)
{
    return &m_waiting;
}

void QVxDialogState::OnKeyInView(WPARAM key)
{
    if (IsOpen())
        QVxPressDialogButton(*m_dialog, key);
}

void QVxPressDialogButton(CDialog& dialog, WPARAM key)
{
    const int id = key == VK_RETURN ? IDOK : key == VK_ESCAPE ? IDCANCEL : 0;
    const CWnd* button = id ? dialog.GetDlgItem(id) : nullptr;
    // A dialog without such a button still gets the command, but a disabled button blocks it.
    // Posting lets the key's handler return before the dialog can close.
    if (id && (!button || button->IsWindowEnabled()))
        dialog.PostMessage(WM_COMMAND, WPARAM(id));
}

// --- The step --------------------------------------------------------------------------------------------------------

BEGIN_MESSAGE_MAP(QVxDialogState, ZOxComplexState)
ON_FRAMEWORK_EVENT(DIALOG_CONFIRMED, OnConfirmed)
ON_FRAMEWORK_EVENT(DIALOG_CANCELLED, OnCancelled)
END_MESSAGE_MAP()

QVxDialogState::QVxDialogState() = default;
// Defaulted here because unique_ptr can delete a ModelObserver only where that class is complete.
QVxDialogState::~QVxDialogState() = default;

void QVxDialogState::SetDialog(std::unique_ptr<QVxDialog> dialog)
{
    m_dialog = std::move(dialog);
}

YUxEventTarget* QVxDialogState::OnActivate()
{
    // The phase test comes first: activated again while the dialog is open, the state neither
    // calls OnOpen nor creates a second window. Null is returned in any case; OnNextState tells
    // from the phase whether there is a step to run.
    if (m_phase != Phase::Closed || !OnOpen() || !m_dialog || !m_dialog->CreateModeless())
        return nullptr;
    m_phase = Phase::Open;
    m_modelObserver = std::make_unique<ModelObserver>(*this);
    m_dialog->ShowWindow(SW_SHOW);
    return nullptr;
}

void QVxDialogState::OnTerminate(int64_t)
{
    // The phase changes first, so that whatever DestroyWindow sets off finds the step closed, and
    // End does nothing.
    m_phase = Phase::Closed;
    m_modelObserver.reset();
    if (m_dialog && m_dialog->m_hWnd)
        m_dialog->DestroyWindow();
}

ZOxState* QVxDialogState::OnNextState(ZOxState* finished)
{
    return IsOpen() ? GetStepInView(finished) : nullptr;
}

// Who cancels in the view, cancels the dialog.
void QVxDialogState::OnChildFinished(ZOxState*, int64_t reason)
{
    if (IsOpen() && reason == yux::kCancel)
        m_dialog->SendMessage(WM_COMMAND, IDCANCEL);
}

void QVxDialogState::StayOpen()
{
    if (m_phase != Phase::Answered)
        return; // the command has ended meanwhile
    // Back at Open, the phase keeps End from reactivating the resolver after OnAnswered, and lets
    // the next answer in.
    m_phase = Phase::Open;
    m_dialog->StayOpen();
}

void QVxDialogState::End(bool isConfirmed)
{
    if (!IsOpen())
        return;
    // From here a second answer is dropped by the test above, until StayOpen reopens the step.
    m_phase = Phase::Answered;
    // Kept in a local variable, since this object may be gone after the calls below. IsAlive has
    // to be asked before any member is read.
    const uint64_t serial = GetSerial();
    if (isConfirmed)
        KAxDocUtil::BringToFront(GetActiveDocument());
    // A command that interrupts this one would take what follows for its own.
    ZOxCommand* command = GetCommand();
    while (command && command->IsSuspended() && command->GetDocUI()->GetActiveCommand() != command) {
        command->GetDocUI()->TerminateActiveContext(yux::kCancel);
        if (!SerialNumber::IsAlive(serial) || m_phase != Phase::Answered)
            return;
    }
    OnAnswered(isConfirmed);
    if (SerialNumber::IsAlive(serial) && m_phase == Phase::Answered && GetResolver())
        GetResolver()->ReActivate(this, isConfirmed ? yux::kDone : yux::kCancel);
}
