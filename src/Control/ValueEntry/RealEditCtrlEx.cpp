/*
 * Keeps a value field's text, its number and the dialog in step. Text that the user ends goes
 * through Commit, which checks and notes it, then asks the dialog with ValueChanged; a handled
 * answer leads to Refresh, which asks for the dialog's number and writes it through ShowLastValue.
 * A cancelled edit can go back to m_committedText and m_committedValue, while m_lastValue may run
 * ahead of them as OnChange follows the typing. m_isRefreshing keeps OnChange from taking the
 * control's own writing for typing.
 */
#include "Control/ValueEntry/RealEditCtrlEx.h"

#include "Control/ValueEntry/Resources.h"
#include "JAx/Message.h"
#include "WyKernel/UnitEquationParser.h"
#include "ZOUI/UIUtil.h"
#include "Ze/UnitUtil.h"

BEGIN_MESSAGE_MAP(QVxRealEditCtrlEx, QVxRealEditCtrl)
ON_CONTROL_REFLECT(EN_KILLFOCUS, OnKillFocus)
ON_MESSAGE(QVxEnhancedCtrls::FocusLeft, HandleLostFocus)
END_MESSAGE_MAP()

QVxRealEditCtrlEx::QVxRealEditCtrlEx(UINT spinId, const CString& mruKey, const CString& mruValue)
    : QVxRealEditCtrlEx(KYxUnitComplex(), Length, spinId, mruKey, mruValue)
{
    m_followsStandard = true;
    RefreshFormatByStandard();
}

QVxRealEditCtrlEx::QVxRealEditCtrlEx(const KYxUnitComplex& expectedUnit, EValueType valueType, UINT spinId,
                                     const CString& mruKey, const CString& mruValue)
    : QVxRealEditCtrl(expectedUnit, valueType, spinId, mruKey, mruValue), QVxCommittingCtrl(static_cast<CWnd&>(*this))
{
    SetFlyOutPresent(false);
}

QVxRealEditCtrlEx::QVxRealEditCtrlEx(const TQuRef<KYxFragment>& fragment, CString& name, CString& valueText,
                                     const TQuRef<KYxUnitManager>& unitManager, const KYxUnitComplex& expectedUnit,
                                     EValueType valueType, UINT spinId, const CString& mruKey, const CString& mruValue)
    : QVxRealEditCtrl(fragment, name, valueText, unitManager, expectedUnit, valueType, spinId, mruKey, mruValue),
      QVxCommittingCtrl(static_cast<CWnd&>(*this)), m_committedText(valueText)
{
    SetFlyOutPresent(false);
    QVxRealEditCtrl::GetValueAsReal(m_committedValue);
    m_lastValue = m_committedValue;
}

bool QVxRealEditCtrlEx::Attach(UINT id, CWnd* parent, bool notifyOnChange)
{
    if (!parent || !(QVxEnhancedCtrls::RecreateControl(this, id, parent) || SubclassDlgItem(id, parent)))
        return false;
    SetAllowMeasureCommand(!GetDrawingDimEdit());
    SetAllowShowDimsCommand(!GetDrawingDimEdit());
    m_notifiesOfValuesOnly = notifyOnChange;
    RefreshFormatByStandard();
    return true;
}

void QVxRealEditCtrlEx::Initialize()
{
    // Asked before the base class may rewrite the text; afterwards its own change would look like
    // an edit by the user.
    const bool isCommitted = m_committedText == GetBoundValueText();
    QVxRealEditCtrl::Initialize();
    if (isCommitted)
        m_committedText = GetValueText(); // may begin with the parameter's name now
    SetToolTipState(false);
}

// --- How values are shown --------------------------------------------------------------------------------------------

void QVxRealEditCtrlEx::SetFormatSettings(bool hasOwnFormat, const KYxUnitDisplaySettings* settings, int mode)
{
    m_followsStandard = false;
    m_hasOwnFormat = hasOwnFormat;
    m_displaySettings = settings ? std::optional(*settings) : std::nullopt;
    m_displayMode = mode;
}

void QVxRealEditCtrlEx::RefreshFormatByStandard()
{
    if (!m_followsStandard)
        return;
    const KYxUnitPtr unit = ZExUnitUtil::GetTransientDefaultLengthUnit(ZExUIUnitUtil::GetUIDisplayUnits());
    const std::optional<KYxUnitDisplaySettings> settings = ZExUIUnitUtil::GetUIDisplaySettings();
    if (*unit == GetExpectedUnit() && (!settings || settings == m_displaySettings))
        return;
    // Qualified, because the override would clear m_followsStandard and so end the following.
    QVxRealEditCtrl::SetExpectedUnit(*unit);
    if (settings)
        m_displaySettings = settings;
    if (m_hWnd)
        Refresh(false);
}

void QVxRealEditCtrlEx::SetExpectedUnit(const KYxUnitComplex& unit)
{
    m_followsStandard = false;
    QVxRealEditCtrl::SetExpectedUnit(unit);
}

void QVxRealEditCtrlEx::SetValue(double value)
{
    m_lastValue = value;
    Refresh(false);
}

void QVxRealEditCtrlEx::SetCommittedText(const CString& text)
{
    m_committedText = text;
    QVxRealEditCtrl::SetValue(text);
    // For a wrong text this gives back m_lastValue, so the number before it stays the committed
    // one.
    GetValueAsReal(m_committedValue);
    m_lastValue = m_committedValue;
}

void QVxRealEditCtrlEx::ShowLastValue()
{
    // Writing the text can bring OnChange, which would read a number back from rounded digits and
    // lose the rest of m_lastValue.
    m_isRefreshing = true;
    if (m_hasOwnFormat) {
        KYxUnitContext units = MakeUnitContext();
        if (KYxUnitDisplaySettings* settings = m_displaySettings ? units.DisplaySettings() : nullptr)
            *settings = *m_displaySettings;
        ShowValue(m_lastValue, GetExpectedUnit().ReconstructString(units, m_lastValue, m_displayMode));
    } else {
        // The override would come back here through Refresh without end, hence the base class's.
        QVxRealEditCtrl::SetValue(m_lastValue);
    }
    m_isRefreshing = false;
    // Taken from the field, as the format decides the text. If 2.34567 is shown as 2.35, then 2.35
    // is the committed text and 2.34567 the committed value; Commit finds the text unchanged and
    // returns before it could reduce the number to 2.35.
    m_committedText = GetValueText();
    m_committedValue = m_lastValue;
}

void QVxRealEditCtrlEx::Refresh(bool askDialog)
{
    const bool isInUse = m_hWnd && CWnd::GetFocus() == this;
    int start = 0, end = 0;
    if (isInUse)
        GetSel(start, end);
    if (askDialog)
        if (const MsgData data = Ask(QVxEnhancedCtrls::GetValue); data.handled)
            m_lastValue = data.answer;
    ShowLastValue();
    // A selection from 0 to 4 is set again, while a bare caret at 2 goes to the end of the new
    // text.
    if (isInUse)
        start < end ? SetSel(start, end) : SetSel(GetWindowTextLength(), GetWindowTextLength());
}

// --- Whether it is right ---------------------------------------------------------------------------------------------

std::wstring QVxRealEditCtrlEx::FindFault()
{
    // The base class's fault goes first. An empty field isn't tried as a simple expression.
    std::wstring fault = QVxRealEditCtrl::FindFault();
    if (fault.empty() && !IsFreeTextAllowed() && !IsEmptyValue() &&
        !KYxUnitEquationParser::ParseSimpleExpression(GetValueText(), MakeUnitContext()))
        fault = JAxUtil::LoadJAxMessage(MSG_VALUE_NOT_SIMPLE);
    return fault;
}

bool QVxRealEditCtrlEx::IsValid(bool showErrors)
{
    const std::wstring fault = FindFault();
    if (showErrors && !fault.empty())
        ZOxUIUtil::MessageBoxDummy(fault);
    return fault.empty();
}

bool QVxRealEditCtrlEx::GetValueAsReal(double& value)
{
    value = m_lastValue;
    return IsValid(false) && QVxRealEditCtrl::GetValueAsReal(value);
}

bool QVxRealEditCtrlEx::OnChange()
{
    QVxRealEditCtrl::OnChange();
    if (_IsInitializing() || m_isRefreshing || HasDisplayText())
        return false;
    double value = 0;
    const bool isValid = GetValueAsReal(value);
    if (!isValid)
        SetCtrlState(Invalid);
    if (!m_notifiesOfValuesOnly || !isValid)
        return false;
    // True means that the text changed but not its number. With 10 held, a text read as 10 gives
    // true; one read as 12 stores 12 and gives false.
    return std::exchange(m_lastValue, value) == value;
}

// --- The user is done ------------------------------------------------------------------------------------------------

bool QVxRealEditCtrlEx::OnKeyDownMessage(MSG* message)
{
    // While the auto-complete list is open, keys go past OnEndKey to the base class, so they don't
    // end the edit.
    return (!IsAutoCompleteDropDownActive() && OnEndKey(static_cast<UINT>(message->wParam))) ||
           QVxRealEditCtrl::OnKeyDownMessage(message);
}

BOOL QVxRealEditCtrlEx::OnKillFocus()
{
    const BOOL isHandled = QVxRealEditCtrl::OnEditKillFocus();
    if (!IsAutoCompleteDropDownActive())
        OnFocusLost();
    return isHandled;
}

bool QVxRealEditCtrlEx::IsEdited() const
{
    return GetValueText().CompareNoCase(m_committedText) != 0;
}

bool QVxRealEditCtrlEx::Commit()
{
    const CString text = GetValueText();
    if (text == m_committedText)
        return true;
    if (!IsValid(true))
        return false;
    GetValueAsReal(m_lastValue);
    // Noted before the dialog hears of it: its handler may set another value, which notes made
    // afterwards would overwrite.
    m_committedText = text;
    m_committedValue = m_lastValue;
    if (IsFlyOutPresent() && !HasDisplayText())
        SetMRU(text);

    // The dialog may destroy this field while it answers, so the window is tested before it is
    // used again. An emptied field is not refreshed, which would fill it with a number.
    const HWND self = m_hWnd;
    const MsgData answer = Ask(QVxEnhancedCtrls::ValueChanged, m_lastValue);
    if (answer.handled && !text.IsEmpty() && IsWindow(self))
        Refresh(true);
    return true;
}

void QVxRealEditCtrlEx::GoBack()
{
    SetFocus();
    SetSel(0, -1);
}

bool QVxRealEditCtrlEx::OnEndEditHandler(bool commit)
{
    if (commit && Commit())
        return true;
    if (!commit) {
        const MsgData answer = Ask(QVxEnhancedCtrls::GetValue);
        if (answer.handled)
            SetValue(answer.answer);
        else
            ShowValue(m_committedValue, m_committedText); // the dialog hears that it is back
        // ShowValue runs without m_isRefreshing, so OnChange may have read a rounded number from
        // the text; this puts the full one back.
        m_lastValue = m_committedValue;
    }
    GoBack();
    return !commit;
}

bool QVxRealEditCtrlEx::CommitOnLeaving()
{
    if (Commit())
        return true;
    SetSel(0, -1);
    return false;
}

bool QVxRealEditCtrlEx::SetText(const CString& text)
{
    constexpr UINT kTextSet = 1697, kDone = EN_KILLFOCUS;
    CString changed = text;
    const int id = GetDlgCtrlID();
    // SendMessage returns after the parent has handled it, so the pointer to a local is good for
    // that long and the parent may write through it.
    GetParent()->SendMessage(kTextSet, id, reinterpret_cast<LPARAM>(&changed));
    SetWindowText(changed);
    // Names the field and EN_KILLFOCUS as if the focus had left; an MFC parent reflects this to
    // OnKillFocus.
    GetParent()->SendMessage(WM_COMMAND, MAKEWPARAM(id, kDone), reinterpret_cast<LPARAM>(m_hWnd));
    return true;
}
