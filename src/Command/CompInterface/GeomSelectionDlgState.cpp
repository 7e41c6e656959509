/*
 * Runs a modal step of a command in which a dialog and the view work together. The command owns
 * the resolver and the edit listener; the dialog state owns the dialog, the observer and three
 * controllers that take values from the view. Children change in two steps: ActivateSubState notes
 * the next one in m_pending and asks the resolver to activate the state again, and ActivatePending
 * then makes it m_active. Events from the dialog and its edits arrive through the message map and
 * either end the command or switch to a controller and back.
 */
#include "Command/CompInterface/GeomSelectionDlgState.h"

#include "Command/CompInterface/Dialog/Resources.h"
#include "Command/CompInterface/GeomSelectionDlg.h"
#include "Command/CompInterface/GeomSelectionState.h"
#include "Command/CompInterface/Resources.h"
#include "Control/Common/DialogKeys.h"
#include "Control/ValueEntry/ValueDelivery.h"
#include "Scene/Edit/EditListener.h"
#include "WyKernel/UnitSystem.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Command/SceneDocUI.h"
#include "ZOUI/Frame/View.h"

// --- The command -----------------------------------------------------------------------------------------------------

BEGIN_MESSAGE_MAP(QVxGeomSelectionCmd, ZOxDocStateCmd)
END_MESSAGE_MAP()

QVxGeomSelectionCmd::QVxGeomSelectionCmd(ZOxSceneDoc* document, QVxEditListener* listener)
    : ZOxDocStateCmd(document, true), m_listener(listener)
{
}

// Defaulted here because the header only declares QVxEditListener, and unique_ptr needs the
// complete type to delete it. The resolver goes before the listener, as members are destroyed in
// reverse order.
QVxGeomSelectionCmd::~QVxGeomSelectionCmd() = default;

void QVxGeomSelectionCmd::AddEditListener()
{
    AddListener(m_listener.get());
}

// Both steps may give null: the command may have no dialog state, and the state has a picking step
// only while that runs.
UINT QVxGeomSelectionCmd::GetCursorShape()
{
    const QVxGeomSelectionDlgState* state = GetGeomSelectionDlgState();
    const QVxGeomSelectionState* picking = state ? state->GetGeomSelectionState() : nullptr;
    return picking ? picking->GetCursorShape() : IDC_PICK_FOR_NOTHING;
}

// --- While nothing can be picked -------------------------------------------------------------------------------------

BEGIN_MESSAGE_MAP(QVxGeomSelectionEventTarget, ZOxDocEventTarget)
ON_EVENT(WM_KEYDOWN, OnKeyDown)
END_MESSAGE_MAP()

UINT QVxGeomSelectionEventTarget::GetCursorShape() const
{
    return m_owner.GetGeomSelectionCmd().GetCursorShape();
}

YUxTargetStatus QVxGeomSelectionEventTarget::OnActivate()
{
    SetStatusText(0);
    return ZOxDocEventTarget::OnActivate();
}

// The prompt of whoever could pick before goes.
YUxTargetStatus QVxGeomSelectionEventTarget::OnGetStatusText(YUxEvent*)
{
    SetStatusText(0);
    return {};
}

YUxTargetStatus QVxGeomSelectionEventTarget::OnKeyDown(YUxEvent* event)
{
    m_owner.OnKeyInView(event->wParam);
    return {};
}

// --- The state -------------------------------------------------------------------------------------------------------

BEGIN_MESSAGE_MAP(QVxGeomSelectionDlgState, ZOxComplexState)
ON_FRAMEWORK_EVENT(DIALOG_CONFIRMED, OnDialogOk)
ON_FRAMEWORK_EVENT(DIALOG_CANCELLED, OnDialogCancel)
ON_FRAMEWORK_EVENT(RVEC_MEASURE_STARTED, OnValueTaken)
ON_FRAMEWORK_EVENT(RVEC_SHOW_DIMENSIONS, OnValueTaken)
ON_FRAMEWORK_EVENT(RVEC_CONTROLLER_WANTED, OnControllerWanted)
ON_FRAMEWORK_EVENT(RVEC_KEY_IN_VIEW, OnKeyForController)
ON_FRAMEWORK_EVENT(RVEC_MENU_BUTTON_PRESSED, OnRVECFlyout)
ON_FRAMEWORK_EVENT(RVEC_MENU_CLOSED, OnRVECFlyoutCancelledOrMRU)
ON_FRAMEWORK_EVENT(RVEC_RECENT_VALUE_CHOSEN, OnRVECFlyoutCancelledOrMRU)
END_MESSAGE_MAP()

QVxGeomSelectionDlgState::QVxGeomSelectionDlgState(QVxGeomSelectionCmd* command)
    : m_command(command), m_controllers{{{IDC_GEOM_VALUE}, {IDC_GEOM_MAXIMUM}, {IDC_GEOM_MINIMUM}}}
{
}

QVxGeomSelectionDlgState::~QVxGeomSelectionDlgState()
{
    // The window has to go while the dialog object is still whole; in the destructor of CWnd the
    // overrides of the derived dialog are no longer reached.
    if (m_dialog && m_dialog->m_hWnd)
        m_dialog->DestroyWindow();
}

void QVxGeomSelectionDlgState::SetDialog(std::unique_ptr<QVxGeomSelectionDlg> dialog)
{
    m_dialog = std::move(dialog);
}

CWnd* QVxGeomSelectionDlgState::GetDialogBesideView() const
{
    return m_dialog.get();
}

bool QVxGeomSelectionDlgState::IsFinished() const
{
    return m_dialog && m_dialog->IsDone();
}

YUxEventTarget* QVxGeomSelectionDlgState::OnActivate()
{
    // ActivateSubState sends the resolver through this state again, so activation is not a
    // one-time event. The observer is kept until OnTerminate and holds a pointer to
    // m_originPreview.
    if (!m_observer)
        m_observer = std::make_unique<QVxGeomSelSetObserver>(GetActiveDocument(), &m_originPreview);
    return ZOxComplexState::OnActivate();
}

void QVxGeomSelectionDlgState::OnTerminate(int64_t reason)
{
    m_observer.reset();
    ZOxComplexState::OnTerminate(reason);
}

void QVxGeomSelectionDlgState::ActivateSubState(ZOxState* state, int64_t reason)
{
    // Set before ReActivate, during which the pending child may already be asked for.
    m_pending = state;
    if (const ZOxSceneDoc* document = GetActiveDocument())
        document->UI()->UpdateViews(ZOX_UPDATE_SELECTION);
    if (ZOxTargetStateResolver* resolver = GetResolver())
        resolver->ReActivate(this, reason);
}

ZOxState* QVxGeomSelectionDlgState::ActivatePending()
{
    // Emptying m_pending means that a request is used once; without a new ActivateSubState the
    // next call would leave no active child.
    m_active = std::exchange(m_pending, nullptr);
    // The way back matters only while a controller runs. Switching from one controller to another
    // keeps it.
    if (!IsController(m_active))
        m_returnTo = nullptr;
    UpdateViews(ZOX_UPDATE_SCENE); // the child before may have shown dimensions
    return m_active;
}

// --- What the user defines -------------------------------------------------------------------------------------------

void QVxGeomSelectionDlgState::SetMateOpposedSolution(bool isOpposed, bool notify)
{
    m_engine->SetMateOpposedSolution(isOpposed);
    // Setting the same type again makes the derived state renew what depends on it.
    if (notify)
        SetConstraintType(GetConstraintType());
}

size_t QVxGeomSelectionDlgState::GetMatchList(std::vector<std::wstring>& names) const
{
    names = m_matchNames;
    return names.size();
}

// A length is only the starting point; ConfigureEdits in the dialog sets the unit that fits the
// constraint type.
KYxUnitComplex QVxGeomSelectionDlgState::DefUnit(const TQuRef<KYxUnitManager>& units)
{
    return units->System().Length();
}

// --- OK and Cancel ---------------------------------------------------------------------------------------------------

void QVxGeomSelectionDlgState::OnKeyInView(WPARAM key)
{
    if (m_dialog && !m_isClosing)
        QVxPressDialogButton(*m_dialog, key);
}

void QVxGeomSelectionDlgState::OnCommandApplyEdit()
{
    if (m_dialog)
        m_dialog->OnCommandApplyEdit();
}

void QVxGeomSelectionDlgState::OnCommandFinishEdit()
{
    if (m_dialog)
        m_dialog->OnCommandFinishEdit();
}

int QVxGeomSelectionDlgState::OnDialogOk()
{
    JAxResult result;
    ApplyInterface(result);
    if (result.IsError())
        m_dialog->StayOpen(); // the user knows why, and can correct it
    else
        End(yux::kDone);
    return 1;
}

int QVxGeomSelectionDlgState::OnDialogCancel()
{
    CancelInterface();
    End(yux::kCancel);
    return 1;
}

void QVxGeomSelectionDlgState::End(int64_t reason)
{
    // Set before Finish, because children end during it and must not start others, and keys must
    // no longer reach the dialog. The handlers touch no member after this call.
    m_isClosing = true;
    m_command->GetEventContext()->Finish(reason); // and with it this state
}

// --- Values from the view --------------------------------------------------------------------------------------------

void QVxGeomSelectionDlgState::InitRVECStates()
{
    // The edits are found by their ids, so the dialog needs its window first. A control of another
    // class would give the controller a null edit.
    for (Controller& each : m_controllers) {
        each.controller.SetRVEC(dynamic_cast<QVxRealEditCtrlBase*>(m_dialog->GetDlgItem(int(each.edit))));
        each.controller.SetNonRVECTarget(this);
        each.controller.SetFinishOnSatisfied(true);
    }
}

bool QVxGeomSelectionDlgState::IsController(const ZOxState* state) const
{
    // Compares addresses, so null is never a controller.
    return std::ranges::any_of(m_controllers, [&](const Controller& each) { return &each.controller == state; });
}

void QVxGeomSelectionDlgState::OnValueTaken()
{
    m_dialog->SetGeomButtonDownStates(false, false, false);
}

void QVxGeomSelectionDlgState::OnKeyForController(YUxEvent* event)
{
    OnKeyInView(event->wParam);
}

void QVxGeomSelectionDlgState::OnRVECFlyout(QVxRealEditCtrl* edit)
{
    OnControllerWanted(edit);
}

// The menu of an edit can also be opened without its button.
void QVxGeomSelectionDlgState::OnControllerWanted(QVxRealEditCtrlBase* edit)
{
    // An edit that belongs to none of the controllers changes nothing.
    for (Controller& each : m_controllers)
        if (each.controller.GetRVEC() == edit)
            return ActivateController(each.controller);
}

void QVxGeomSelectionDlgState::ActivateController(QVxRVECController& controller)
{
    // Comes before the test for activity, so that a running controller also follows a change
    // between angle and other types.
    controller.SetMeasureType(GetConstraintType() == KYxAssyTypes::Angle ? QVxRVECController::MeasureAngle
                                                                         : QVxRVECController::MeasureByValue);
    if (controller.IsActive())
        return;
    // Only a child that is no controller is remembered. Going from picking to the value and on to
    // the maximum still leads back to picking.
    if (!IsController(m_active))
        m_returnTo = m_active;
    ActivateSubState(&controller, yux::kReplaced);
}

void QVxGeomSelectionDlgState::OnRVECFlyoutCancelledOrMRU()
{
    // Taken out first, so a second event of this kind does not switch again.
    if (ZOxState* state = std::exchange(m_returnTo, nullptr))
        ActivateSubState(state, yux::kReplaced);
}
