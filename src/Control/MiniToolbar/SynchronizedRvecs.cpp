/*
 * Keeps one value the same in a mini-toolbar field and in a dialog's field or list cell, and hands
 * it to the command that a derived class stands for. What is typed on either side enters
 * UpdateFrom as a Typed step, which checks it, copies it across and starts a pause; a Paused or
 * Committed step then passes a valid text to Commit. The sink turns the controller's reports of
 * measuring, picked parameters and shown dimensions into calls on the value. While text is copied
 * between the fields m_isUpdating is set, and the event handlers return at once, so that the copy
 * isn't taken for typing.
 */
#include "Control/MiniToolbar/SynchronizedRvecs.h"

#include "Control/Dimension/Resources.h"
#include "Control/Hosted/UIMRealEditCtrl.h"
#include "Control/ValueEntry/RealEditCtrl.h"
#include "Control/ValueEntry/SelectParamDlg.h"
#include "Windows/Input.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/MVZInfo.h"
#include "ZOSrv/Preferences/Reg.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Controls/ListCtrl.h"
#include "ZOUI/UIUtil.h"
#include "ZrkYU/Event.h"
#include "ky/Parameters/ParamUtil.h"

#include <algorithm>

using MTB = ZOxMiniToolbar;
using Event = ZOxMiniToolbarNotifier;
using Manager = ZOxRvecControllerMgr;

namespace {

constexpr int kWheelStep = 15; // degrees

// Tells the fixed commands from the entries that stand for a value: ShowCommandsInMenu stops
// removing at the first one from the end, and ProcessMTBEventForAPI treats the two kinds
// differently.
bool IsCommand(const MTB::Item& entry)
{
    return entry.name == MTB::MeasureCmdId || entry.name == MTB::ShowDimensionsCmdId ||
           entry.name == MTB::ToleranceCmdId || entry.name == MTB::ListParametersCmdId;
}

} // namespace

// --- The sink ------------------------------------------------------------------------------------------------------

BEGIN_MESSAGE_MAP(QVxRvecUiEventSink, QVxEditUiEventSink)
ON_FRAMEWORK_EVENT(RVEC_PARAMETER_TOUCHED, OnParameterTouched)
ON_FRAMEWORK_EVENT(RVEC_MEASURED_FOR_TARGET, OnMeasured)
ON_FRAMEWORK_EVENT(RVEC_MEASURE_STARTED, OnMeasureStarted)
ON_FRAMEWORK_EVENT(RVEC_MEASURE_ENDED, OnMeasureEnded)
ON_FRAMEWORK_EVENT(RVEC_SHOW_DIMENSIONS, OnShowDimensions)
ON_FRAMEWORK_EVENT(RVEC_DIMENSIONS_SHOWN, OnDimensionsShown)
ON_FRAMEWORK_EVENT(RVEC_CONTROLLER_ENDED, OnControllerEnded)
ON_FRAMEWORK_EVENT(RVEC_CONTROLLER_WANTED, OnControllerWanted)
ON_FRAMEWORK_EVENT(RVEC_MENU_BUTTON_PRESSED, OnEditClicked)
ON_FRAMEWORK_EVENT(RVEC_CLICKED, OnEditClicked)
ON_FRAMEWORK_EVENT(RVEC_MENU_CLOSED, OnEditLeft)
ON_FRAMEWORK_EVENT(RVEC_RECENT_VALUE_CHOSEN, OnEditLeft)
ON_FRAMEWORK_EVENT(RVEC_LIST_CLOSED, OnEditLeft)
ON_FRAMEWORK_EVENT(RVEC_TOLERANCE_CLOSED, OnEditLeft)
ON_FRAMEWORK_EVENT(RVEC_TEXT_CHANGED, OnDialogText)
ON_FRAMEWORK_EVENT(RVEC_DESTROYED, OnDialogEditDestroyed)
ON_FRAMEWORK_EVENT(RVEC_KEY_IN_VIEW, OnKeyInView)
ON_FRAMEWORK_EVENT(RVEC_CLICK_IN_VIEW, OnClickInView)
END_MESSAGE_MAP()

void QVxRvecUiEventSink::OnUpdateTimer(const std::wstring& text)
{
    // InsertText has changed one field only and sends the whole result along. It has to be in both
    // before the flush, because UpdateFrom reads the text back from a field.
    if (!text.empty())
        m_value.SetTextInControls(text);
    FlushPendingUpdate();
}

void QVxRvecUiEventSink::CommitFromSource(int source)
{
    m_value.UpdateFrom(source, QVxSynchronizedRvecs::EStep::Paused);
}

void QVxRvecUiEventSink::OnParameterTouched(const QVxRVECPickData* pick)
{
    // A pick without a kind or a text clears the mark again, so that the next click in the view
    // selects the whole value.
    m_isTouched = pick->kind && !pick->text.empty();
    if (m_isTouched)
        m_value.InsertText(pick->text);
}

void QVxRvecUiEventSink::OnMeasured(const QVxRVECData* data)
{
    // The record kind says which type the data really has, so the cast is made for an Answer only.
    // The text is just kept here; OnMeasureEnded inserts it.
    const auto* answer =
        data->record == QVxRVECData::EKind::Answer ? static_cast<const QVxReceiveRVECData*>(data) : nullptr;
    if (answer && answer->isReceived)
        m_measured = answer->text;
}

void QVxRvecUiEventSink::OnMeasureStarted()
{
    // A result left from before would otherwise be inserted if this measuring ends without an
    // answer.
    m_measured.reset();
    // Taken before the preview is rolled back and before the user clicks in the view, while the
    // selection is still the one that the result is to replace.
    m_beforeMeasure.emplace(m_value.GetEdit(m_value.GetSource()));
    m_value.RollbackPreview();
    m_value.OnMeasuring(true);
}

// The user has clicked elsewhere since measuring began. The result is for what was selected then.
void QVxRvecUiEventSink::OnMeasureEnded()
{
    m_value.OnMeasuring(false);
    // Both are emptied as they are read, so a second end without a new start inserts nothing.
    const std::optional<std::wstring> text = std::exchange(m_measured, std::nullopt);
    const std::optional<QVxSavedSelection> before = std::exchange(m_beforeMeasure, std::nullopt);
    // Only ever sets the mark: a parameter touched before stays noted when nothing was measured.
    m_isTouched |= text.has_value();
    if (text && before)
        m_value.InsertText(*text, *before);
    else if (text)
        m_value.InsertText(*text);
}

// A feature is picked next, and the preview could be in the way.
void QVxRvecUiEventSink::OnShowDimensions()
{
    m_isShowingDimensions = true;
    m_value.RollbackPreview();
}

void QVxRvecUiEventSink::OnDimensionsShown()
{
    // Brings back what OnShowDimensions rolled back. The focus then returns to the field in which
    // the user worked, without selecting its text.
    m_value.GeneratePreview();
    m_value.SetFocus(Manager::NoSource, false);
}

void QVxRvecUiEventSink::OnControllerEnded()
{
    // The controller also ends when no dimensions were asked for; the flag lets OnDimensionsHidden
    // run just once for each time they were.
    if (std::exchange(m_isShowingDimensions, false))
        m_value.OnDimensionsHidden();
}

void QVxRvecUiEventSink::OnControllerWanted()
{
    m_value.ActivateController();
}

void QVxRvecUiEventSink::OnEditClicked(void* edit)
{
    // The test for null matters: without a dialog field m_dialogEdit is null too, and a null edit
    // would count as the dialog's.
    m_value.m_manager.SetUiSource(edit && edit == m_value.m_dialogEdit ? Manager::Dialog : Manager::MiniToolbar);
    m_value.ActivateState(true);
}

void QVxRvecUiEventSink::OnEditLeft()
{
    m_value.OnLeft();
}

void QVxRvecUiEventSink::OnDialogText()
{
    m_value.OnDialogEvent(false);
}

void QVxRvecUiEventSink::OnDialogEditDestroyed()
{
    m_value.m_dialogEdit = nullptr; // the toolbar has its text
}

void QVxRvecUiEventSink::OnKeyInView(const YUxEvent* event)
{
    m_value.OnKeyInView(int(event->wParam), event->lParam);
}

// The view took the focus: what is typed next is still for the value. It replaces that, or goes on after what the
// click has put in.
void QVxRvecUiEventSink::OnClickInView()
{
    m_value.SetFocus(Manager::NoSource, !m_isTouched);
    // GetKeyState is negative while the button is down. If this is called twice for one click, the
    // mark survives the first call and is cleared once the button is up.
    if (GetKeyState(VK_LBUTTON) >= 0) // the end of measuring tells of the click too, before the button is up
        m_isTouched = false;
}

// --- From one field to the other, and to the command ---------------------------------------------------------------

QVxSynchronizedRvecs::QVxSynchronizedRvecs(Manager& manager, ZOxMiniToolbar& toolbar, const std::wstring& item)
    : m_manager(manager), m_toolbar(toolbar), m_edit(&toolbar, item)
{
    // The sink is declared before the controller and so is destroyed after it: the controller
    // never has a target that is gone.
    m_controller.SetNonRVECTarget(&m_sink);
    m_controller.UseAlternateTarget(true);
}

void QVxSynchronizedRvecs::SetDialogEdit(QVxRealEditCtrlBase* edit)
{
    // A dialog shows the value in a field or in a cell, not in both, so setting the one forgets
    // the other.
    m_dialogEdit = edit;
    m_cell = {};
    m_controller.SetRVEC(edit);
}

void QVxSynchronizedRvecs::SetDialogWnd(CWnd* field, int column)
{
    auto* edit = dynamic_cast<QVxRealEditCtrlBase*>(field);
    // The cell has to be set after this call, which clears it. For a list the field stays null
    // unless the lookup finds a hosted edit.
    SetDialogEdit(edit ? edit : QVxUIMRealEditCtrl::FromWindow(field));
    if (const auto* list = dynamic_cast<const ZOxListCtrl*>(field))
        m_cell = ListCell(*list, column);
}

QVxRealEditCtrlBase* QVxSynchronizedRvecs::GetDialogEdit() const
{
    // The cell's editor exists only while the cell is edited; at other times this gives null,
    // although HasDialogSide is true.
    return m_dialogEdit ? m_dialogEdit
                        : dynamic_cast<QVxRealEditCtrl*>(CWnd::FromHandlePermanent(m_cell.GetEditorWindow()));
}

// Reads the text from the source, marks and fills the other side, then either waits or commits. An
// invalid text is copied as well, but it is marked and never reaches Commit, so the command keeps
// the last valid one.
void QVxSynchronizedRvecs::UpdateFrom(int source, EStep step)
{
    const bool isFromDialog = source == Manager::Dialog && HasDialogSide();
    const bool isFromCell = isFromDialog && !m_dialogEdit;
    CString text;
    // The toolbar has had the cell's text since the Typed step. If "12" is typed in row 3 and the
    // user then goes to row 4, the pause still takes "12" and not what row 4 contains.
    if (isFromCell) // after a pause the user may be in another row
        text = step == EStep::Paused ? m_edit.GetValueText() : m_cell.GetText();
    else
        GetEdit(source).GetWindowText_Base(text);
    // An empty text counts as invalid without IsValid being asked.
    const bool isValid = !text.IsEmpty() && IsValid(text);
    if (step == EStep::Typed)
        m_typedRow = m_cell.GetRow();
    {
        // Released before Commit, since SetDisplayText and ClearDisplayText do nothing while it is
        // set and a command that calls them from Commit would not be heard.
        const JAxScopedFlag updating = BeginUpdate();
        if (isFromDialog) {
            m_edit.SetValueAndState(text, !isValid);
            if (m_dialogEdit)
                m_dialogEdit->SetCtrlState(isValid ? QVxRealEditCtrlBase::Valid : QVxRealEditCtrlBase::Invalid);
        } else {
            m_edit.SetValueState(!isValid);
            // Text typed in the toolbar belongs to the row that was active then: typed at row 3,
            // it isn't written into row 4 after the pause. Without a list both numbers are -1, and
            // the dialog's field is written.
            if (step != EStep::Paused || m_cell.GetRow() == m_typedRow)
                WriteDialogSide(text, isValid);
        }
        RefreshToolTip();
        OnValidated(text, isValid);
    }
    if (isValid && step == EStep::Typed)
        return m_sink.ScheduleUpdate(source);
    // After a commit the pause must not commit a second time, and an invalid text must stop the
    // update that an earlier valid one has scheduled.
    m_sink.CancelPendingUpdate();
    if (!isValid)
        return;
    if (step == EStep::Committed && !isFromCell) // the user may have left the cell for another field
        SetFocus(Manager::NoSource, true);
    Commit(text);
}

void QVxSynchronizedRvecs::WriteDialogSide(const CString& text, bool isValid)
{
    // This switch holds back the list alone; a dialog's field is still written below.
    if (!ZOxDontSyncListCtrl::DontSyncListCtrl())
        m_cell.SetText(text);
    if (!m_dialogEdit)
        return;
    if (m_dialogEdit->HasDisplayText())
        m_dialogEdit->ClearDisplayText(false);
    CString shown;
    m_dialogEdit->GetWindowText_Base(shown);
    // A field that has the text already isn't written again, and one whose value is driven keeps
    // its own. The state is set in both cases.
    if (shown != text && !m_dialogEdit->IsValueDriven())
        m_dialogEdit->SetWindowText_Base(text);
    m_dialogEdit->SetCtrlState(isValid ? QVxRealEditCtrlBase::Valid : QVxRealEditCtrlBase::Invalid);
}

void QVxSynchronizedRvecs::SetTextInControls(const CString& text)
{
    ShowText(text, true);
}

void QVxSynchronizedRvecs::ShowText(const CString& text, bool isValid)
{
    const JAxScopedFlag updating = BeginUpdate();
    CString shown;
    m_edit.GetWindowText_Base(shown);
    if (shown != text)
        m_edit.SetWindowText_Base(text);
    m_edit.SetValueState(!isValid);
    WriteDialogSide(text, isValid);
}

void QVxSynchronizedRvecs::SetDisplayText(const std::wstring& text)
{
    // The command may answer from OnTyped or OnValidated, in the middle of an update; its text
    // would then replace what the user is typing.
    if (m_isUpdating)
        return;
    const JAxScopedFlag updating = BeginUpdate();
    // Otherwise the pause would end later and hand the displayed text to the command as if it had
    // been typed.
    m_sink.CancelPendingUpdate();
    m_edit.SetValueAndState(text, false);
    m_cell.SetText(text);
    if (m_dialogEdit) {
        m_dialogEdit->SetDisplayText(text, false);
        m_dialogEdit->SetCtrlState(QVxRealEditCtrlBase::Valid);
    }
}

void QVxSynchronizedRvecs::ClearDisplayText()
{
    // Goes back to the command's text even if that is empty, unlike CancelEditing, which leaves
    // the fields alone then.
    if (!m_isUpdating)
        ShowText(GetCommittedText(), true);
}

void QVxSynchronizedRvecs::TellTyped()
{
    // For changes that the code itself makes in the toolbar's field. Both callers, OnWheel and
    // OnMenuEntry, go on with UpdateFrom, which doesn't call OnTyped.
    const JAxScopedFlag updating = BeginUpdate();
    OnTyped(m_edit.GetValueText());
}

void QVxSynchronizedRvecs::OnDialogEvent(bool commitsImmediately)
{
    // What WriteDialogSide puts into the field may come back here as a text change; it must not
    // start a new round.
    if (m_isUpdating || !HasDialogSide())
        return;
    if (HasListControl())
        m_manager.SetUiSource(Manager::Dialog); // fields tell that themselves
    UpdateFrom(Manager::Dialog, commitsImmediately ? EStep::Committed : EStep::Typed);
}

void QVxSynchronizedRvecs::CancelEditing()
{
    // Has to be asked before the edit is ended, because there is no editor window afterwards.
    const bool wasInCell = m_cell.GetEditorWindow() != nullptr;
    if (wasInCell)
        m_cell.GetList()->EndEditCell(FALSE);
    bool isWrong = false;
    m_toolbar.GetItemInfo(GetItem(), MTB::Invalid, isWrong);
    // Only an update that waits, a cell that was open or a text marked as wrong leaves something
    // to undo. Otherwise the fields are not touched.
    if (!m_sink.IsUpdatePending() && !wasInCell && !isWrong)
        return;
    m_sink.CancelPendingUpdate();
    if (const CString text = GetCommittedText(); !text.IsEmpty())
        SetTextInControls(text);
    // SetTextInControls marks its text as valid without checking, and with no committed text the
    // old one is still there. The mark is therefore worked out anew from what the field now has.
    UpdateMtbEditCtrl();
}

void QVxSynchronizedRvecs::RefreshToolTip()
{
    if (m_dialogEdit)
        m_toolbar.SetItemInfo(GetItem(), MTB::Tooltip, m_dialogEdit->GetToolTipText());
}

// --- The cell of a list --------------------------------------------------------------------------------------------

QVxSynchronizedRvecs::ListCell::ListCell(const ZOxListCtrl& list, int column) : m_list(list.m_hWnd), m_column(column) {}

ZOxListCtrl* QVxSynchronizedRvecs::ListCell::GetList() const
{
    // The handle is looked up at each call instead of keeping a pointer, so a list that has been
    // destroyed gives null.
    return dynamic_cast<ZOxListCtrl*>(CWnd::FromHandlePermanent(m_list));
}

HWND QVxSynchronizedRvecs::ListCell::GetEditorWindow() const
{
    const ZOxListCtrl* list = GetList();
    ZOxListCtrl::Cell edited;
    // An editor that is open in another column of the same list doesn't count.
    return list && list->GetEditingCell(edited) && edited.column == m_column ? list->GetEditorWindow() : nullptr;
}

int QVxSynchronizedRvecs::ListCell::GetRow() const
{
    const ZOxListCtrl* list = GetList();
    return list ? list->GetActiveRow() : -1;
}

CString QVxSynchronizedRvecs::ListCell::GetText() const
{
    const HWND editor = GetEditorWindow();
    // While the cell is edited its item still has the old text, and the editor has the new one.
    // The list must exist here; UpdateFrom makes sure of that with HasDialogSide.
    return editor ? CString(::GetWindowText(editor)) : GetList()->GetItemText(GetRow(), m_column);
}

void QVxSynchronizedRvecs::ListCell::SetText(const CString& text) const
{
    ZOxListCtrl* list = GetList();
    if (!list)
        return;
    if (const HWND editor = GetEditorWindow(); editor && ::GetWindowText(editor) != text)
        ::SetWindowText(editor, text);
    if (list->GetItemText(GetRow(), m_column) != text) // it is seen again after Esc
        list->SetItemText(GetRow(), m_column, text);
}

// --- Focus ---------------------------------------------------------------------------------------------------------

int QVxSynchronizedRvecs::GetSource() const
{
    // A list whose cell isn't being edited has no field to work in, so the toolbar's is used even
    // if the dialog was the last source.
    return m_manager.IsUiSource(Manager::Dialog) && GetDialogEdit() ? Manager::Dialog : Manager::MiniToolbar;
}

// Never fails: when the dialog has no field at the moment, the toolbar's stands in for it.
QVxRealEditCtrlBase& QVxSynchronizedRvecs::GetEdit(int source)
{
    QVxRealEditCtrlBase* edit = source == Manager::Dialog ? GetDialogEdit() : nullptr;
    return edit ? *edit : m_edit;
}

void QVxSynchronizedRvecs::SetFocus(int source, bool selectAll)
{
    // NoSource means the field that the manager knows as the user's current one. If it is
    // disabled, neither focus nor selection changes.
    QVxRealEditCtrlBase& edit = GetEdit(source == Manager::NoSource ? m_manager.GetUiSource() : source);
    if (!edit.IsWindowEnabled_Base())
        return;
    edit.SetFocus_Base();
    if (selectAll)
        edit.SelectFully();
}

void QVxSynchronizedRvecs::ActivateInput()
{
    bool hasFocus = false;
    m_toolbar.GetItemInfo(GetItem(), MTB::HasFocus, hasFocus);
    // A field that has the focus already keeps its selection, so a user in the middle of typing
    // doesn't overwrite the value.
    if (!hasFocus)
        SetFocus(Manager::MiniToolbar, true);
    ActivateState(true);
}

// --- What the user does to the item --------------------------------------------------------------------------------

void QVxSynchronizedRvecs::ProcessMTBEvent(Event::EEventType type, const Event::EventArgs& args)
{
    if (m_isUpdating)
        return;
    if (type == Event::TextChanged) {
        m_controller.OnTyped();
        UpdateFrom(Manager::MiniToolbar, EStep::Typed);
    } else if (type == Event::Clicked)
        OnMenuEntry(args.item);
}

void QVxSynchronizedRvecs::OnWheel(int rotation)
{
    // Whole steps only, and the rest is dropped: a rotation of 14 does nothing, 30 gives two
    // steps. With a scroll step of 0.5 a value of 10 then becomes 9, as turning by a positive
    // amount lowers it.
    const int steps = rotation / kWheelStep;
    double value = 0;
    if (!steps || !m_edit.HasMouseWheelScrollStep() || !m_edit.GetValueAsReal(value))
        return;
    value -= m_edit.GetMouseWheelScrollStep() * steps;
    // A value beyond the range is not cut to the limit; the old one stays.
    if (!m_edit.IsRangeValid(value))
        return;
    m_edit.SetValue(value);
    TellTyped();
    UpdateFrom(Manager::MiniToolbar, EStep::Typed);
}

void QVxSynchronizedRvecs::OnMenuEntry(const std::wstring& entry)
{
    const MTB::Item* item = m_toolbar.FindItem(GetItem() + L"::" + entry);
    if (!item)
        return;
    if (entry == MTB::ListParametersCmdId)
        return ListParameters();
    if (entry == MTB::ToleranceCmdId)
        return EditTolerance();
    if (entry == MTB::ShowDimensionsCmdId)
        return ShowDimensions();
    if (entry == MTB::MeasureCmdId)
        return Measure();
    // An entry that is no command stands for its text, which replaces the whole value and is
    // committed without waiting for the pause.
    WAxMVZInfo::Set(WAxMVZInfo::RecentValue);
    m_edit.SetWindowText_Base(item->GetText());
    TellTyped();
    UpdateFrom(Manager::MiniToolbar, EStep::Committed);
}

// Nobody is there to answer the command that lists parameters, or to see the focus.
void QVxSynchronizedRvecs::ProcessMTBEventForAPI(Event::EEventType type, const Event::EventArgs& args)
{
    if (m_isUpdating)
        return;
    const MTB::Item* entry = m_toolbar.FindItem(GetItem() + L"::" + args.item);
    if (type != Event::Clicked || !entry)
        return ProcessMTBEvent(type, args);
    // A value entry only fills the field here. The Committed step of OnMenuEntry, which would also
    // move the focus, is not run.
    if (!IsCommand(*entry)) {
        m_edit.SetValue(entry->GetText());
        return;
    }
    if (args.item != MTB::ListParametersCmdId)
        return OnMenuEntry(args.item);
    // Stands in for the RVEC_LIST_PARAMETERS command with a dialog of its own, placed at the item
    // if that has a window. Nothing is inserted unless it is confirmed with a parameter chosen.
    QVxSelectParamDlg dialog(m_edit.GetFragment());
    if (const HWND field = m_toolbar.GetItemWindow(GetItem())) {
        CRect place;
        ::GetWindowRect(field, &place);
        dialog.SetPosRect(place);
    }
    if (dialog.InitializeParameterList(true, false) && dialog.DoModal() == IDOK && dialog.GetParam())
        InsertText(dialog.GetParamName());
}

void QVxSynchronizedRvecs::Measure()
{
    static QVxSendRVECData request; // the measure tool may look at it later
    // The object is static and still has the contents of the last request.
    request.Init();
    request.kind = m_edit.GetEType();
    if (request.kind == QVxRealEditCtrlBase::Number)
        return;
    WAxMVZInfo::Set(WAxMVZInfo::Measure);
    // No result is waited for here: it comes through the sink, in OnMeasured, and is inserted when
    // measuring ends.
    m_controller.GetMessageTarget()->OnCmdMsg(RVEC_MEASURE, CN_RELAYED_EVENT, &request, nullptr);
}

void QVxSynchronizedRvecs::ShowDimensions()
{
    WAxMVZInfo::Set(WAxMVZInfo::ShowDimensions);
    m_controller.GetMessageTarget()->OnCmdMsg(RVEC_SHOW_DIMENSIONS, CN_RELAYED_EVENT, nullptr, nullptr);
}

void QVxSynchronizedRvecs::EditTolerance()
{
    // The toolbar's field borrows the tolerance request and the unit from the dialog's, but only
    // where it has none of its own.
    if (m_dialogEdit) {
        if (!m_edit.GetToleranceRequest())
            m_edit.SetToleranceRequest(m_dialogEdit->GetToleranceRequest());
        if (m_edit.GetExpectedUnit().IsEmpty())
            m_edit.SetExpectedUnit(m_dialogEdit->GetExpectedUnit());
    }
    if (!m_edit.SetupForToleranceCmd())
        return;
    // The tolerance command is to work on the toolbar's field, so the controller is given that one
    // for the call and gets the dialog's back, or null, afterwards.
    m_controller.SetRVEC(&m_edit);
    m_controller.GetMessageTarget()->OnCmdMsg(RVEC_TOLERANCE, CN_RELAYED_EVENT, nullptr, nullptr);
    m_controller.SetRVEC(m_dialogEdit);
}

void QVxSynchronizedRvecs::ListParameters()
{
    ZOxSceneDoc* document = KAxDocUtil::GetActiveServerDocument();
    if (!document)
        return;
    QVxReceiveRVECData& answer = QVxRealEditCtrl::GetReceiveRVECDataObject();
    QVxSendRVECData request;
    request.kind = m_edit.GetEType();
    request.fragment = m_edit.GetFragment();
    if (const HWND field = m_toolbar.GetItemWindow(GetItem())) {
        request.requester = CWnd::FromHandle(field);
        GetWindowRect(field, &request.rect);
    }
    document->OnCmdMsg(RVEC_LIST_PARAMETERS, CN_RELAYED_EVENT, &request, nullptr);
    // The answer isn't part of the request but an object shared through QVxRealEditCtrl, filled in
    // while the command runs.
    if (answer.isReceived)
        InsertText(answer.text);
}

namespace {
constexpr UINT kTakingDelay = 10; // the command that brings a text ends first
} // namespace

// Changes only the field in which the user works. The scheduled update carries the whole result,
// and OnUpdateTimer writes it to both sides and commits it.
void QVxSynchronizedRvecs::InsertText(const std::wstring& text)
{
    const int source = GetSource();
    QVxRealEditCtrlBase& edit = GetEdit(source);
    const JAxScopedFlag updating = BeginUpdate();
    // Selecting everything here would make the text replace the whole value instead of the user's
    // selection.
    SetFocus(source, false);
    edit.ReplaceSel_Base(text, true);
    CString result;
    edit.GetWindowText_Base(result);
    m_sink.ScheduleUpdate(source, result, kTakingDelay);
}

void QVxSynchronizedRvecs::InsertText(const std::wstring& text, const QVxSavedSelection& selection)
{
    const int source = GetSource();
    QVxRealEditCtrlBase& edit = GetEdit(source);
    const JAxScopedFlag updating = BeginUpdate();
    SetFocus(source, false);
    const CString result = selection.Replace(text);
    edit.SetWindowText_Base(result);
    // Puts the caret behind the inserted text: with a start of 2 and "7.5" it goes to 5. A
    // negative start counts as 0.
    const int end = std::max(selection.start, 0) + int(text.size());
    edit.SetSel_Base(end, end);
    m_sink.ScheduleUpdate(source, result, kTakingDelay);
}

// --- The menu ------------------------------------------------------------------------------------------------------

void QVxSynchronizedRvecs::ShowCommandsInMenu()
{
    const std::wstring& item = GetItem();
    // Removes from the end up to the last command, so the commands have to come first in the menu.
    // With four commands, a separator and three values, the indexes 7 to 4 go. The item is looked
    // up again each time because its entries change.
    while (!m_toolbar.FindItem(item)->entries.empty() && !IsCommand(m_toolbar.FindItem(item)->entries.back()))
        m_toolbar.RemoveChildItem(item, int(m_toolbar.FindItem(item)->entries.size()) - 1);
    const auto enable = [&](const wchar_t* command, bool isEnabled) {
        m_toolbar.SetItemInfo(item + L"::" + command, MTB::Enabled, isEnabled);
    };
    // Given this structure, MFC finds the handler without calling it, so the command is enabled
    // exactly when a target would take it.
    AFX_CMDHANDLERINFO handler; // only asks for it
    enable(MTB::MeasureCmdId,
           m_controller.GetMessageTarget()->OnCmdMsg(RVEC_MEASURE, CN_RELAYED_EVENT, nullptr, &handler));
    enable(MTB::ShowDimensionsCmdId,
           ZOxUIUtil::IsCommandEnabled(ID_SHOW_DIMENSIONS) || ZOxUIUtil::IsCommandEnabled(ID_SHOW_ASSEMBLY_DIMENSIONS));
    // Either field will do, since EditTolerance copies the dialog's request to the toolbar's
    // field.
    enable(MTB::ToleranceCmdId, m_edit.GetToleranceRequest() || (m_dialogEdit && m_dialogEdit->GetToleranceRequest()));
    enable(MTB::ListParametersCmdId, KYxParamUtil::HasNamedParameter(m_edit.GetFragment()));
}

void QVxSynchronizedRvecs::AddRecentValuesToMenu()
{
    const std::vector<std::wstring> recent = GetMRUValues();
    if (recent.empty())
        return;
    AddMenuSeparator();
    // The numbers start at 0 at each call, so old entries have to go first, as in
    // ShowCommandsInMenu, or names would repeat.
    for (size_t i = 0; i < recent.size(); ++i)
        AddMenuEntry(GetItem() + L"_CHILD_" + std::to_wstring(i), recent[i]);
}

void QVxSynchronizedRvecs::AddMenuEntry(const std::wstring& entry, const std::wstring& text)
{
    // The entry has to exist before its text can be set through the path of item and entry.
    m_toolbar.AddChildItem(GetItem(), entry);
    m_toolbar.SetItemInfo(GetItem() + L"::" + entry, MTB::Text, text);
}

void QVxSynchronizedRvecs::AddMenuSeparator()
{
    const std::vector<MTB::Item>& entries = m_toolbar.FindItem(GetItem())->entries;
    if (!entries.empty() && entries.back().type != MTB::Separator)
        m_toolbar.AddChildItem(GetItem(), GetItem() + L"_CHILD_SEP", true);
}

// --- Recent values -------------------------------------------------------------------------------------------------

std::vector<std::wstring> QVxSynchronizedRvecs::GetMRUValues() const
{
    // Lets a derived class choose the names under which values are stored before they are read.
    UpdateMRUNames();
    CString key, value;
    m_edit.GetMRUNames(key, value);
    std::vector<std::wstring> values = ZOxReg::GetMRUs(key, value);
    // Stored values may not suit this field now, for example its range. They are left out of the
    // returned list only. The cast is needed because IsValid isn't const.
    std::erase_if(values,
                  [this](const std::wstring& each) { return !const_cast<QVxSynchronizedRvecs*>(this)->IsValid(each); });
    return values;
}

void QVxSynchronizedRvecs::CommitValueToMRU()
{
    UpdateMRUNames();
    const CString text = m_edit.GetValueText();
    // A disabled field, an empty text or an invalid one leaves the stored values as they are.
    if (m_edit.IsWindowEnabled_Base() && !text.IsEmpty() && IsValid(text))
        m_edit.SetMRU(text);
}
