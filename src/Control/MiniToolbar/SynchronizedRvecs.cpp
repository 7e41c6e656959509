#include "Control/MiniToolbar/SynchronizedRvecs.h"

#include "Control/MiniToolbar/NonWAxMiniToolbar.h"
#include "Control/ValueEntry/RealEditCtrl.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/SceneDoc.h"
#include "ZrkYU/Event.h"
#include "ZOSrv/MVZInfo.h"
#include "ZOSrv/Reg.h"

#include <algorithm>

using MTB = ZOxMiniToolbar;
using Event = ZOxMiniToolbarNotifier;
using Manager = ZOxRvecControllerMgr;

namespace {

constexpr int kWheelStep = 15; // degrees

// While a value writes its fields and tells of them, it ignores what comes back.
class UpdateScope
{
public:
    explicit UpdateScope(bool& flag) : m_flag(flag), m_before(std::exchange(flag, true)) {}
    UpdateScope(const UpdateScope&) = delete;
    UpdateScope& operator=(const UpdateScope&) = delete;
    ~UpdateScope() { m_flag = m_before; }

private:
    bool& m_flag;
    bool m_before;
};

} // namespace

// --- The sink ------------------------------------------------------------------------------------------------------

BEGIN_MESSAGE_MAP(QVxRvecUiEventSink, QVxEditUiEventSink)
ON_FRAMEWORK_EVENT(RVEC_PARAMETER_TOUCHED, OnParameterTouched)
ON_FRAMEWORK_EVENT(RVEC_MEASURED_FOR_TARGET, OnMeasured)
ON_FRAMEWORK_EVENT(RVEC_MEASURE_STARTED, OnMeasureStarted)
ON_FRAMEWORK_EVENT(RVEC_MEASURE_ENDED, OnMeasureEnded)
ON_FRAMEWORK_EVENT(RVEC_SHOW_DIMENSIONS, OnShowDimensions)
ON_FRAMEWORK_EVENT(RVEC_DIMENSIONS_SHOWN, OnDimensionsShown)
ON_FRAMEWORK_EVENT(RVEC_MENU_BUTTON_PRESSED, OnEditClicked)
ON_FRAMEWORK_EVENT(RVEC_CLICKED, OnEditClicked)
ON_FRAMEWORK_EVENT(RVEC_TEXT_CHANGED, OnDialogText)
ON_FRAMEWORK_EVENT(RVEC_DESTROYED, OnDialogEditDestroyed)
ON_FRAMEWORK_EVENT(RVEC_KEY_IN_VIEW, OnKeyInView)
ON_FRAMEWORK_EVENT(RVEC_CLICK_IN_VIEW, OnClickInView)
END_MESSAGE_MAP()

void QVxRvecUiEventSink::OnUpdateTimer(const std::wstring& text)
{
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
    m_isTouched = pick->kind && !pick->text.empty();
    if (m_isTouched)
        m_value.InsertText(pick->text);
}

void QVxRvecUiEventSink::OnMeasured(const QVxRVECData* data)
{
    const auto* answer =
        data->record == QVxRVECData::EKind::Answer ? static_cast<const QVxReceiveRVECData*>(data) : nullptr;
    if (answer && answer->isReceived)
        m_measured = answer->text;
}

void QVxRvecUiEventSink::OnMeasureStarted()
{
    m_measured.reset();
    m_value.m_toolbar.NotifyRvecRollbackPreview(m_value.m_edit.GetMTBItem());
}

void QVxRvecUiEventSink::OnMeasureEnded()
{
    if (const std::optional<std::wstring> text = std::exchange(m_measured, std::nullopt))
        m_value.InsertText(*text);
}

// A feature is picked next, and the preview could be in the way.
void QVxRvecUiEventSink::OnShowDimensions()
{
    m_value.m_toolbar.NotifyRvecRollbackPreview(m_value.m_edit.GetMTBItem());
}

void QVxRvecUiEventSink::OnDimensionsShown()
{
    m_value.SetFocus(Manager::NoSource, false);
    m_value.m_toolbar.NotifyRvecGeneratePreview(m_value.m_edit.GetMTBItem());
}

void QVxRvecUiEventSink::OnEditClicked(void* edit)
{
    m_value.m_manager.SetUiSource(edit && edit == m_value.m_dialogEdit ? Manager::Dialog : Manager::MiniToolbar);
    m_value.m_toolbar.ActivateRvecState(&m_value.m_controller);
}

void QVxRvecUiEventSink::OnDialogText()
{
    m_value.OnDialogEvent();
}

void QVxRvecUiEventSink::OnDialogEditDestroyed()
{
    m_value.m_dialogEdit = nullptr; // the toolbar has its text
}

// While the value is open, Enter and Esc mean the same in the view as in its field.
void QVxRvecUiEventSink::OnKeyInView(const YUxEvent* event)
{
    if (event->wParam == VK_RETURN || event->wParam == VK_ESCAPE)
        m_value.m_toolbar.NotifyKey(m_value.m_edit.GetMTBItem(), int(event->wParam), event->lParam);
}

// The view took the focus: what is typed next is still for the value. It replaces that, or goes on after a parameter
// that the click has put in.
void QVxRvecUiEventSink::OnClickInView()
{
    m_value.SetFocus(Manager::NoSource, !std::exchange(m_isTouched, false));
}

// --- From one field to the other, and to the command ---------------------------------------------------------------

QVxSynchronizedRvecs::QVxSynchronizedRvecs(Manager& manager, QVxNonWAxMiniToolbar& toolbar, const std::wstring& item)
    : m_manager(manager), m_toolbar(toolbar), m_edit(&toolbar, item)
{
    m_controller.SetNonRVECTarget(&m_sink);
    m_controller.UseAlternateTarget(true);
}

void QVxSynchronizedRvecs::SetDialogEdit(QVxRealEditCtrlBase* edit)
{
    m_dialogEdit = edit;
    m_controller.SetRVEC(edit);
}

void QVxSynchronizedRvecs::UpdateFrom(int source, EStep step)
{
    const bool isFromDialog = source == Manager::Dialog && m_dialogEdit;
    CString text;
    if (isFromDialog)
        m_dialogEdit->GetWindowText_Base(text);
    else
        m_edit.GetWindowText_Base(text);
    const bool isValid = !text.IsEmpty() && m_edit.IsInputValueValid(text);
    {
        const UpdateScope scope(m_isUpdating);
        if (isFromDialog) {
            m_edit.SetValueAndState(text, !isValid);
            m_dialogEdit->SetCtrlState(isValid ? QVxRealEditCtrlBase::Valid : QVxRealEditCtrlBase::Invalid);
        } else {
            m_edit.SetValueState(!isValid);
            WriteDialogEdit(text, isValid);
        }
        RefreshToolTip();
    }
    if (!isValid)
        return m_sink.CancelPendingUpdate();
    if (step == EStep::Typed)
        return m_sink.ScheduleUpdate(source);

    m_committedText = text;
    if (step == EStep::Committed)
        SetFocus(Manager::NoSource, true);
    m_toolbar.NotifyRvecCommitValue(m_edit.GetMTBItem(), text);
}

void QVxSynchronizedRvecs::WriteDialogEdit(const CString& text, bool isValid)
{
    if (!m_dialogEdit)
        return;
    if (m_dialogEdit->HasDisplayText())
        m_dialogEdit->ClearDisplayText(false);
    CString shown;
    m_dialogEdit->GetWindowText_Base(shown);
    if (shown != text && !m_dialogEdit->IsValueDriven())
        m_dialogEdit->SetWindowText_Base(text);
    m_dialogEdit->SetCtrlState(isValid ? QVxRealEditCtrlBase::Valid : QVxRealEditCtrlBase::Invalid);
}

void QVxSynchronizedRvecs::SetTextInControls(const CString& text)
{
    const UpdateScope scope(m_isUpdating);
    m_edit.SetWindowText_Base(text);
    WriteDialogEdit(text, true);
}

void QVxSynchronizedRvecs::OnDialogEvent()
{
    if (!m_isUpdating)
        UpdateFrom(Manager::Dialog, EStep::Typed);
}

void QVxSynchronizedRvecs::CancelEditing()
{
    if (!m_sink.IsUpdatePending())
        return;
    m_sink.CancelPendingUpdate();
    if (!m_committedText.IsEmpty())
        SetTextInControls(m_committedText);
    UpdateMtbEditCtrl();
}

void QVxSynchronizedRvecs::RefreshToolTip()
{
    if (m_dialogEdit)
        m_toolbar.SetItemInfo(m_edit.GetMTBItem(), MTB::Tooltip, m_dialogEdit->GetToolTipText());
}

// --- Focus ---------------------------------------------------------------------------------------------------------

void QVxSynchronizedRvecs::SetFocus(int source, bool selectAll)
{
    if (source == Manager::NoSource)
        source = m_manager.GetUiSource();
    QVxRealEditCtrlBase& edit = source == Manager::Dialog && m_dialogEdit ? *m_dialogEdit : m_edit;
    if (!edit.IsWindowEnabled_Base())
        return;
    edit.SetFocus_Base();
    if (selectAll)
        edit.SelectFully();
}

void QVxSynchronizedRvecs::ActivateInput()
{
    bool hasFocus = false;
    m_toolbar.GetItemInfo(m_edit.GetMTBItem(), MTB::HasFocus, hasFocus);
    if (!hasFocus)
        SetFocus(Manager::MiniToolbar, true);
    m_toolbar.ActivateRvecState(&m_controller);
}

// --- What the user does to the item --------------------------------------------------------------------------------

void QVxSynchronizedRvecs::ProcessMTBEvent(Event::EEventType type, const Event::EventArgs& args)
{
    if (m_isUpdating)
        return;
    if (type == Event::TextChanged)
        UpdateFrom(Manager::MiniToolbar, EStep::Typed);
    else if (type == Event::WheelTurned)
        OnWheel(args.rotation);
    else if (type == Event::Clicked)
        OnMenuEntry(args.item);
}

void QVxSynchronizedRvecs::OnWheel(int rotation)
{
    const int steps = rotation / kWheelStep;
    double value = 0;
    if (!steps || !m_edit.HasMouseWheelScrollStep() || !m_edit.GetValueAsReal(value))
        return;
    value -= m_edit.GetMouseWheelScrollStep() * steps;
    if (!m_edit.IsRangeValid(value))
        return;
    m_edit.SetValue(value);
    {
        const UpdateScope scope(m_isUpdating);
        m_toolbar.NotifyRvecTextChange(m_edit.GetMTBItem(), m_edit.GetValueText());
    }
    UpdateFrom(Manager::MiniToolbar, EStep::Typed);
}

void QVxSynchronizedRvecs::OnMenuEntry(const std::wstring& entry)
{
    const MTB::Item* item = m_toolbar.FindItem(m_edit.GetMTBItem() + L"::" + entry);
    if (!item)
        return;
    if (entry == MTB::ListParametersCmdId)
        return ListParameters();
    if (entry == MTB::ToleranceCmdId)
        return EditTolerance();
    if (entry == MTB::ShowDimensionsCmdId)
        return ShowDimensions();
    WAxMVZInfo::Set(WAxMVZInfo::RecentValue);
    m_edit.SetWindowText_Base(item->GetText());
    {
        const UpdateScope scope(m_isUpdating);
        m_toolbar.NotifyRvecTextChange(m_edit.GetMTBItem(), m_edit.GetValueText());
    }
    UpdateFrom(Manager::MiniToolbar, EStep::Committed);
}

void QVxSynchronizedRvecs::ShowDimensions()
{
    WAxMVZInfo::Set(WAxMVZInfo::ShowDimensions);
    m_toolbar.ActivateRvecState(&m_controller); // the command lets it work in the view
    m_controller.GetMessageTarget()->OnCmdMsg(RVEC_SHOW_DIMENSIONS, CN_RELAYED_EVENT, nullptr, nullptr);
}

void QVxSynchronizedRvecs::EditTolerance()
{
    if (!m_edit.SetupForToleranceCmd())
        return;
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
    if (const HWND field = m_toolbar.GetItemWindow(m_edit.GetMTBItem())) {
        request.requester = CWnd::FromHandle(field);
        GetWindowRect(field, &request.rect);
    }
    document->OnCmdMsg(RVEC_LIST_PARAMETERS, CN_RELAYED_EVENT, &request, nullptr);
    if (answer.isReceived)
        InsertText(answer.text);
}

void QVxSynchronizedRvecs::InsertText(const std::wstring& text)
{
    constexpr UINT kDelay = 10; // the command that brought the text ends first
    const int source = m_manager.IsUiSource(Manager::Dialog) && m_dialogEdit ? Manager::Dialog : Manager::MiniToolbar;
    QVxRealEditCtrlBase& edit = source == Manager::Dialog ? *m_dialogEdit : m_edit;
    const UpdateScope scope(m_isUpdating);
    SetFocus(source, false);
    edit.ReplaceSel_Base(text, true);
    CString result;
    edit.GetWindowText_Base(result);
    m_sink.ScheduleUpdate(source, result, kDelay);
}

// --- Recent values -------------------------------------------------------------------------------------------------

std::vector<std::wstring> QVxSynchronizedRvecs::GetMRUValues() const
{
    CString key, value;
    m_edit.GetMRUNames(key, value);
    std::vector<std::wstring> values = ZOxReg::GetMRUs(key, value);
    std::erase_if(values, [this](const std::wstring& each) {
        return !const_cast<QVxMtbEditCtrl&>(m_edit).IsInputValueValid(each);
    });
    return values;
}

void QVxSynchronizedRvecs::CommitValueToMRU()
{
    if (m_edit.IsWindowEnabled_Base() && m_edit.IsCurrentValueValid())
        m_edit.SetMRU(m_edit.GetValueText());
}
