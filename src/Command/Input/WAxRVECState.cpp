/*
 * Turns what happens in a value field into actions on the triad whose dimension it edits. The sink
 * receives the events of the field and its controller through the message map and works on the
 * state's members directly. Text from a pick is written at once, while measured text waits in
 * m_pendingText until measuring ends. Both go through WriteText, which uses the selection saved
 * when the menu opened, so that selection may be dropped only after writing. Entering the field
 * activates the triad's field object, and leaving it returns that object to its primary state.
 */
#include "Command/Input/WAxRVECState.h"

#include "Command/Input/Triad.h"
#include "Control/Hosted/UIMRealEditCtrl.h"
#include "MFC/Wnd.h"
#include "Util/UIUtil.h"

// --- What the field and its controller report ------------------------------------------------------------------------

BEGIN_MESSAGE_MAP(QVxWAxRvecUiEventSink, CCmdTarget)
ON_FRAMEWORK_EVENT(RVEC_PARAMETER_TOUCHED, OnParameterTouched)
ON_FRAMEWORK_EVENT(RVEC_MEASURED_FOR_TARGET, OnMeasured)
ON_FRAMEWORK_EVENT(RVEC_MEASURE_STARTED, OnMeasureStarted)
ON_FRAMEWORK_EVENT(RVEC_MEASURE_ENDED, OnMeasureEnded)
ON_FRAMEWORK_EVENT(RVEC_SHOW_DIMENSIONS, OnShowDimensions)
ON_FRAMEWORK_EVENT(RVEC_DIMENSIONS_SHOWN, OnDimensionsShown)
ON_FRAMEWORK_EVENT(RVEC_CONTROLLER_ENDED, OnControllerEnded)
ON_FRAMEWORK_EVENT(RVEC_MENU_BUTTON_PRESSED, OnMenuChosen)
ON_FRAMEWORK_EVENT(RVEC_CLICKED, OnEntered)
ON_FRAMEWORK_EVENT(RVEC_MENU_CLOSED, OnLeft)
ON_FRAMEWORK_EVENT(RVEC_RECENT_VALUE_CHOSEN, OnLeft)
ON_FRAMEWORK_EVENT(RVEC_LIST_CLOSED, OnLeft)
ON_FRAMEWORK_EVENT(RVEC_TOLERANCE_CLOSED, OnLeft)
ON_FRAMEWORK_EVENT(RVEC_MENU_OPENING, OnMenuOpening)
ON_FRAMEWORK_EVENT(RVEC_TEXT_CHANGED, OnTextChanged)
ON_FRAMEWORK_EVENT(RVEC_RANGE_CHECK, OnRangeCheck)
ON_FRAMEWORK_EVENT(RVEC_DESTROYED, OnDestroyed)
END_MESSAGE_MAP()

void QVxWAxRvecUiEventSink::OnParameterTouched(const QVxRVECPickData* pick)
{
    if (pick->kind)
        m_state.InsertText(pick->text);
}

void QVxWAxRvecUiEventSink::OnMeasured(const QVxRVECData* data)
{
    // The record kind has to be tested before the cast, because only an Answer is a
    // QVxReceiveRVECData. Other records give null and are ignored. A later answer replaces an
    // earlier one.
    const auto* answer =
        data->record == QVxRVECData::EKind::Answer ? static_cast<const QVxReceiveRVECData*>(data) : nullptr;
    if (answer && answer->isReceived)
        m_state.m_pendingText = answer->text;
}

void QVxWAxRvecUiEventSink::OnMeasureStarted()
{
    m_state.m_field.RemovePreview();
    m_state.m_field.OnMeasuring(true);
}

void QVxWAxRvecUiEventSink::OnMeasureEnded()
{
    m_state.m_field.OnMeasuring(false);
    // Taken out and cleared in one go, so a measured text is used once and can't turn up again
    // after the next measuring. Without an answer, or with an empty one, the field keeps its text.
    const std::optional<std::wstring> text = std::exchange(m_state.m_pendingText, std::nullopt);
    if (text && !text->empty()) {
        m_state.WriteText(*text);
        QVxUIUtil::SetRVECFocus(m_state.m_edit, true, false);
    }
    // Only now, since WriteText above still needs the saved selection.
    m_state.m_pendingEdit.reset();
}

void QVxWAxRvecUiEventSink::OnShowDimensions()
{
    m_isShowingDimensions = true;
    m_state.m_field.RemovePreview();
}

void QVxWAxRvecUiEventSink::OnDimensionsShown()
{
    m_state.m_field.MakePreview();
}

void QVxWAxRvecUiEventSink::OnControllerEnded()
{
    const WAxInteractor* interactor = m_state.m_field.GetInteractor();
    // The exchange stands first so that the flag is cleared even when there is no interactor or
    // its command doesn't control the transaction.
    if (std::exchange(m_isShowingDimensions, false) && interactor && interactor->CommandControlsTransactionWrapper())
        m_state.m_field.RemovePreview();
}

// What is chosen may pick in the view, also where picks for other inputs go on beside a triad.
void QVxWAxRvecUiEventSink::OnMenuChosen()
{
    WAxInteractor* interactor = m_state.m_field.GetInteractor();
    const bool picksGoOn = interactor && interactor->KeepTriadQuasiActive();
    // Switched off just around Activate, so that the triad becomes the active input in full, and
    // switched on again below.
    if (picksGoOn)
        interactor->KeepTriadQuasiActive(false);
    m_state.m_field.Activate(true);
    if (!picksGoOn)
        return;
    interactor->KeepTriadQuasiActive(true);
    m_state.m_controller.SetFinishOnSatisfied(true);
    // Whether the choice starts showing dimensions or measuring is known only later, so the check
    // is put off. If neither is going on by then, nothing will be picked and the field goes back
    // to its primary state.
    JAxAsyncProvider::StartAsyncWorker(
        [this, interactor] {
            if (!m_isShowingDimensions && !interactor->IsMeasuring())
                m_state.m_field.ReturnToPrimaryState();
        },
        {this, interactor});
}

void QVxWAxRvecUiEventSink::OnEntered()
{
    m_state.m_field.Activate(true);
}

void QVxWAxRvecUiEventSink::OnLeft()
{
    m_state.m_pendingEdit.reset();
    m_state.m_field.ReturnToPrimaryState();
}

void QVxWAxRvecUiEventSink::OnMenuOpening()
{
    // Cleared first, so that without an edit no selection from an earlier menu is left over.
    m_state.m_pendingEdit.reset();
    if (m_state.m_edit)
        m_state.m_pendingEdit.emplace(*m_state.m_edit);
}

void QVxWAxRvecUiEventSink::OnTextChanged(QVxValueTextChange* change)
{
    // The triad can only make the verdict stricter: a text that the field itself found invalid
    // stays invalid and isn't passed to the triad.
    if (change->state != QVxRealEditCtrlBase::Invalid &&
        !m_state.m_triad.IsValueValid(m_state.m_field.GetDimension(), change->text, WAxTriadValueRestriction::Typing))
        change->state = QVxRealEditCtrlBase::Invalid;
}

void QVxWAxRvecUiEventSink::OnRangeCheck(QVxValueRangeCheck* check)
{
    check->isValid =
        m_state.m_triad.IsRangeValid(m_state.m_field.GetDimension(), check->value, WAxTriadValueRestriction::Typing);
}

void QVxWAxRvecUiEventSink::OnDestroyed()
{
    // From here on GetParameter gives null, and WriteText and CommitMRUValue return early.
    m_state.m_edit = nullptr; // the controller knows
}

// --- The state -------------------------------------------------------------------------------------------------------

QVxWAxRVECState::QVxWAxRVECState(CWnd* control, WAxTriad& triad, uint32_t dimension)
    : m_triad(triad), m_field(&triad, dimension)
{
    // The sink is connected before the edit, so it hears the controller from the first edit on. It
    // is declared before the controller in the class and therefore outlives it.
    m_controller.SetNonRVECTarget(&m_sink);
    m_controller.UseAlternateTarget(true);
    SetEdit(GetEditOf(control));
}

QVxRealEditCtrlBase* QVxWAxRVECState::GetEditOf(CWnd* control)
{
    QVxRealEditCtrlBase* ofPanel = QVxUIMRealEditCtrl::FromWindow(control);
    return ofPanel ? ofPanel : dynamic_cast<QVxRealEditCtrlBase*>(control);
}

void QVxWAxRVECState::SetEdit(QVxRealEditCtrlBase* edit)
{
    // Both change together, or the controller would go on working with a field that the state has
    // given up.
    m_edit = edit;
    m_controller.SetRVEC(edit);
}

void QVxWAxRVECState::SetDefaultPromptCallback(std::function<CString()> callback)
{
    m_controller.SetDefaultPromptCallback(std::move(callback));
}

TQuRef<KYxReal> QVxWAxRVECState::GetParameter() const
{
    return m_edit ? m_edit->GetParameter() : nullptr;
}

void QVxWAxRVECState::InsertText(const std::wstring& text)
{
    WriteText(text);
    // Cleared after WriteText has used the selection. Dropping the measured text as well keeps
    // OnMeasureEnded from writing it over this one.
    m_pendingEdit.reset();
    m_pendingText.reset();
    QVxUIUtil::SetRVECFocus(m_edit, true, true);
}

// Over what was selected when the menu opened, or else over what is selected now. The field gets it after the message
// that brings the text.
void QVxWAxRVECState::WriteText(const CString& text)
{
    if (!m_edit)
        return;
    const QVxSavedSelection selection = m_pendingEdit ? *m_pendingEdit : QVxSavedSelection(*m_edit);
    // With "10 mm" in the field and "10" selected, the text "25" gives "25 mm". A value-driven
    // field has its whole content replaced and would get "25".
    const CString result = m_edit->IsValueDriven() ? text : selection.Replace(text);
    CString shown;
    m_edit->GetWindowText_Base(shown);
    // An unchanged text isn't sent, which spares the field a needless change.
    if (shown != result)
        QVxUIUtil::SetRVECTextAsync(m_edit, result);
}

void QVxWAxRVECState::CommitMRUValue()
{
    const uint32_t dimension = m_field.GetDimension();
    if (!m_edit || m_triad.Locked() || !m_edit->IsWindowEnabled_Base() || m_edit->IsValueDriven() ||
        m_triad.HasDisplayText(m_field.GetHotZone()) || !m_triad.GetValueState(dimension))
        return;
    // The text comes from the triad, not from the window, so half-typed input doesn't get into the
    // list of recent values.
    m_edit->SetMRU(m_triad.GetDimensionText(dimension));
}
