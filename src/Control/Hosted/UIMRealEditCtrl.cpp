/*
 * Ties the shared value-entry logic to an edit window in a panel. Text, state and selection go
 * through the window, while value changes, recent items and other events go out as notifications.
 * Parsing, range checks and text changes add rules to those of the base class: for the field's own
 * parameter, the target's veto and display texts. Menu commands and the parameter list can end the
 * window, so its serial is checked before it is used again.
 */
#include "Control/Hosted/UIMRealEditCtrl.h"

#include "Control/Hosted/UIMRealParser.h"
#include "Control/ValueEntry/Resources.h"
#include "MFC/CmdTarget.h"
#include "Pravik/Dialog.h"
#include "QvSrv/Dimension/ModifyToleranceReq.h"
#include "Util/UIUtil.h"
#include "ZOUI/Frame/PanelManager.h"
#include "ky/Parameters/ParamUtil.h"

QVxUIMRealEditCtrl::QVxUIMRealEditCtrl(JEVxRealEditWnd& window, const TQuRef<KYxFragment>& fragment,
                                       const TQuRef<KYxUnitManager>& unitManager, const KYxUnitComplex& expectedUnit,
                                       EValueType valueType)
    : QVxPopupRealEditCtrl(fragment, nullptr, nullptr, unitManager, expectedUnit, valueType, {}, {}), m_window(window)
{
}

QVxUIMRealEditCtrl::~QVxUIMRealEditCtrl()
{
    NotifyTarget(RVEC_DESTROYED);
}

QVxUIMRealEditCtrl* QVxUIMRealEditCtrl::FromWindow(const CWnd* window)
{
    // Goes from window to parser to control; a window of another kind, or one with a different
    // parser, gives null.
    const auto* edit = dynamic_cast<const JEVxRealEditWnd*>(window);
    const auto* parser = edit ? dynamic_cast<const QVxUIMRealParserImpl*>(edit->GetRealParser()) : nullptr;
    return parser ? parser->GetCtrl() : nullptr;
}

JEVxDialog* QVxUIMRealEditCtrl::GetTopDialog() const
{
    return m_window.GetOwner() ? m_window.GetOwner()->GetTopDialog() : nullptr;
}

CWnd* QVxUIMRealEditCtrl::GetParentWindow() const
{
    return ZOxPanelManager::Get().GetHost(GetTopDialog());
}

LRESULT QVxUIMRealEditCtrl::Notify(NMHDR& header, int code) const
{
    // Filled as for a WM_NOTIFY from the edit window: handle, control id, code. Without an owner
    // the answer is 0, which GetMRUItems takes as no items.
    header = {m_window.m_hWnd, uintptr_t(m_window.GetDlgCtrlID()), code};
    return m_window.GetOwner() ? m_window.GetOwner()->SendNotifyMessage(header) : 0;
}

QVxSendRVECData& QVxUIMRealEditCtrl::GetSendRVECDataObject()
{
    // One object serves all requests made here and is reset each time, so a request must be used
    // before the next is made.
    static QVxSendRVECData request;
    request.Init();
    return request;
}

// --- Names -----------------------------------------------------------------------------------------------------------

void QVxUIMRealEditCtrl::SetName(const CString& name)
{
    m_window.SetParameterName(name);
    m_window.UpdateToolTip();
}

CString QVxUIMRealEditCtrl::GetParameterName() const
{
    // A field named Depth with the parameter d5 gives "Depth d5".
    return GetParameter() ? GetName() + L" " + GetParameter()->GetName() : GetName();
}

void QVxUIMRealEditCtrl::GetParameterNames(std::vector<std::wstring>& names) const
{
    // The field's own parameter is left out, as ParseCurrentValue would refuse it. Names are added
    // to what the list already holds.
    for (const TQuRef<KYxScalar>& parameter : KYxParamUtil::GetNamedParameters(GetListedFragment()))
        if (parameter->GetScalarType() == KYxScalar::RealScalar && parameter != GetParameter())
            names.push_back(parameter->GetName());
}

// --- The value -------------------------------------------------------------------------------------------------------

// A parameter can't be set to itself.
bool QVxUIMRealEditCtrl::ParseCurrentValue(double& value)
{
    // Compares the whole text without regard to case: for the parameter d5, "D5" is refused here,
    // while "d5*2" goes on to the base class.
    if (GetParameter() && GetValueText().CompareNoCase(GetParameter()->GetName()) == 0)
        return false;
    return QVxRealEditCtrlBase::ParseCurrentValue(value);
}

bool QVxUIMRealEditCtrl::IsRangeValid(double value)
{
    if (!QVxRealEditCtrlBase::IsRangeValid(value))
        return false;
    QVxValueRangeCheck check{value};
    // The target gets the address of the check and answers by changing isValid in it.
    NotifyTarget(RVEC_RANGE_CHECK, &check);
    return check.isValid;
}

void QVxUIMRealEditCtrl::SetValueAndState(const CString& text, bool isInvalid)
{
    QVxRealEditCtrlBase::SetValueAndState(text, isInvalid && !HasDisplayText());
    m_window.UpdateToolTip();
}

void QVxUIMRealEditCtrl::SetWindowText_Base(const CString& text)
{
    m_window.SetWindowTextW(FormatWindowText(text), true);
}

// A display text stays until there is a value in its place.
void QVxUIMRealEditCtrl::_OnTextBoxTextChanged()
{
    if (HasDisplayText()) {
        CString text;
        GetWindowText_Base(text);
        double value = 0;
        // Take the display text "Varies": if "Var" is typed and gives no value, nothing changes
        // yet, while "12" goes on to the base class. The unchanged display text goes on too.
        if (text != GetDisplayText() && !QVxRealEditCtrlBase::ParseCurrentValue(text, MakeValueContext(), value))
            return;
    }
    QVxRealEditCtrlBase::_OnTextBoxTextChanged();
}

void QVxUIMRealEditCtrl::_OnCtrlStateChanged()
{
    m_window.SetState(GetCtrlState() == Valid ? JEVxEdit::Normal : JEVxEdit::Error);
}

void QVxUIMRealEditCtrl::_SendChangeNotification(double value)
{
    // The header comes first in the structure, so the receiver of the NMHDR can reach the value
    // behind it.
    NM_QVVALUECHANGE change{{}, value};
    Notify(change.hdr, RVECN_VALUE_CHANGED);
}

// --- Selected text ---------------------------------------------------------------------------------------------------

bool QVxUIMRealEditCtrl::FullySelected() const
{
    int start = 0, end = 0;
    m_window.GetSel(start, end);
    // An empty field has start and end at 0 and does not count as selected.
    return start == 0 && end > 0 && end == m_window.GetWindowTextLength();
}

void QVxUIMRealEditCtrl::CollapseSelection()
{
    int start = 0, end = 0;
    m_window.GetSel(start, end);
    m_window.SetSel(end, end);
}

// --- The menu --------------------------------------------------------------------------------------------------------

bool QVxUIMRealEditCtrl::GetMRUItems(NM_QVMRUVALUEINFO& values, int code)
{
    values.values.clear();
    const bool hasAny = Notify(values.hdr, code) != 0;
    // The receiver may fill in more than the limit; the rest is dropped.
    values.values.resize(std::min(values.values.size(), NM_QVMRUVALUEINFO::kMaxValues));
    return hasAny;
}

void QVxUIMRealEditCtrl::OnContextMenu()
{
    RECMenuData data;
    GetPopupMRUItems(&data);
    JEVxContextMenu menu;
    for (const RECMenuItem& item : data.GetItems()) {
        if (item.id == ID_VALUE_TOLERANCE && HasDisplayText())
            continue; // there is no value that it could be of
        // Added before the test for a separator, as an entry left empty stands for one.
        JEVxContextMenuItem& entry = menu.emplace_back();
        if (item.IsSeparator())
            continue;
        entry = {
            JEVxContextMenuItem::Int2String(item.id), item.label, item.description, {}, item.isEnabled, item.isChecked};
        if (item.id == ID_VALUE_TOLERANCE) {
            entry.command = L"ID_RVEC_TOLERANCE_CMD";
            entry.isChecked = GetToleranceRequest()->GetTolerance().type != KYxRealToleranceInfo::Default;
        }
    }
    m_window.SetContextMenu(std::move(menu));
    // Sent last, so the target finds the finished menu at the window.
    NotifyTarget(RVEC_MENU_OPENING);
}

void QVxUIMRealEditCtrl::OnContextMenuItemSelected(int command)
{
    const uint64_t window = m_window.GetSerial();
    RECMenuData data;
    GetPopupMRUItems(&data);
    if (command != ID_VALUE_NEW_PARAMETER)
        NotifyTarget(RVEC_MENU_BUTTON_PRESSED, static_cast<QVxRealEditCtrlBase*>(this));
    // The target may have closed the panel in answer; the control must not be touched then.
    if (!SerialNumber::IsAlive(window))
        return;
    RunMenuCommand(command, data);
    if (IsRecentValue(UINT(command)) && SerialNumber::IsAlive(window))
        QVxUIUtil::SetRVECFocus(this, true, false);
}

void QVxUIMRealEditCtrl::OnMouseLeftButtonDown()
{
    NotifyTarget(RVEC_CLICKED, HudField());
}

QVxSendRVECData& QVxUIMRealEditCtrl::MakeMeasureRequest()
{
    QVxSendRVECData& request = GetSendRVECDataObject();
    request.requester = &m_window;
    return request;
}

void QVxUIMRealEditCtrl::ListParameters()
{
    const uint64_t window = m_window.GetSerial();
    m_window.PopupEditor();
    // PopupEditor may return after the window is gone.
    if (SerialNumber::IsAlive(window))
        NotifyTarget(RVEC_LIST_CLOSED);
}
