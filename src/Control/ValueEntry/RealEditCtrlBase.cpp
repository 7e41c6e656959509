#include "Control/ValueEntry/RealEditCtrlBase.h"

#include "KU/Document.h"
#include "MFC/CmdTarget.h"
#include "QvSrv/Dimension/ModifyToleranceReq.h"
#include "QvSrv/Dimension/UnitUtil.h"
#include "Vy-Qoj/Geometry.h"
#include "WyKernel/UnitEquationParser.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/Preferences/Reg.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Command/SceneDocUI.h"
#include "ZOUI/Uia.h"

QVxRealEditCtrlBase::QVxRealEditCtrlBase(CString* name, CString* valueText, const KYxUnitComplex& expectedUnit,
                                         const CString& mruKey, const CString& mruValue, EValueType valueType)
    : m_expectedUnit(expectedUnit), m_valueType(valueType), m_name(name ? name : &m_ownName),
      m_valueText(valueText ? *valueText : m_ownValueText), m_mruKey(mruKey), m_mruValue(mruValue)
{
}

// --- The value

bool QVxRealEditCtrlBase::GetValueAsReal(double& value)
{
    if (const std::optional<double> shown = GetShownValue())
        value = *shown;
    else if (AllowEmptyValue() && IsEmptyValue())
        value = GetDefaultValue();
    else
        return AreUnitsValid(nullptr) && ParseCurrentValue(value); // "50 deg" is no length
    return true;
}

CString QVxRealEditCtrlBase::GetValueText() const
{
    if (HasDisplayText())
        return m_savedText;
    if (!IsCreated())
        return m_valueText;
    CString text;
    GetWindowText_Base(text);
    return text;
}

void QVxRealEditCtrlBase::SetValueText(const CString& text)
{
    if (HasDisplayText())
        m_savedText = text;
    else if (IsCreated())
        SetWindowText_Base(text);
    else
        m_valueText = text;
}

void QVxRealEditCtrlBase::SetValue(const CString& text)
{
    SetValueText(text);
    m_shownValue.reset();
}

void QVxRealEditCtrlBase::SetValue(double value)
{
    ShowValue(value, QVxUnitUtil::WriteExactly(MakeUnitContext(), value, m_expectedUnit, _get_resabs(),
                                               IsBehaviorAllowed(PlainNumbers)));
}

void QVxRealEditCtrlBase::ShowValue(double value, const CString& text)
{
    m_comingValue = value;
    SetValueText(text);
    if (const std::optional<double> shown = std::exchange(m_comingValue, std::nullopt))
        m_shownValue = {GetValueText(), *shown}; // the text box hasn't told of its text
}

std::optional<double> QVxRealEditCtrlBase::GetShownValue() const
{
    return m_shownValue && GetValueText() == m_shownValue->text ? std::optional(m_shownValue->value) : std::nullopt;
}

void QVxRealEditCtrlBase::SetValueAndState(const CString& text, bool isInvalid)
{
    SetValue(text);
    SetCtrlState(isInvalid ? Invalid : Valid);
}

void QVxRealEditCtrlBase::SetCtrlState(EState state)
{
    if (std::exchange(m_state, state) != state)
        _OnCtrlStateChanged();
}

void QVxRealEditCtrlBase::SetAllowEmptyValue(bool allow, double value)
{
    m_emptyValue = allow ? std::optional(value) : std::nullopt;
}

bool QVxRealEditCtrlBase::HasMouseWheelScrollStep() const
{
    return std::abs(m_wheelStep) > vyx::get_resabs();
}

double QVxRealEditCtrlBase::_get_resabs() const
{
    return vyx::get_resabs();
}

bool QVxRealEditCtrlBase::GetLimit(const QVxValueLimit& stored, double& limit, bool& isInclusive)
{
    if (!stored.isSet)
        return false;
    limit = stored.value;
    isInclusive = stored.isInclusive;
    return true;
}

// --- What the user types

void QVxRealEditCtrlBase::_OnTextBoxTextChanged()
{
    if (m_isSettingDisplayText)
        return;
    CString text;
    GetWindowText_Base(text);
    if (!_IsInitializing())
        TakeText(text);
    ZOxUia::Get()->NotifyRvecValueChanged(GetWindow_Base(), text);
}

void QVxRealEditCtrlBase::TakeText(const CString& text)
{
    if (m_displayText && text != *m_displayText)
        m_displayText.reset(); // typed over: this is the value now
    if (!m_displayText)
        m_valueText = text;
    if (const std::optional<double> shown = std::exchange(m_comingValue, std::nullopt))
        m_shownValue = {text, *shown};

    QVxValueTextChange change{m_valueText, Validate()};
    NotifyTarget(RVEC_TEXT_CHANGED, &change);
    SetCtrlState(change.state);
}

QVxRealEditCtrlBase::EState QVxRealEditCtrlBase::Validate()
{
    if (HasDisplayText() || (AllowEmptyValue() && IsEmptyValue()))
        return Valid;
    double value = GetDefaultValue();
    if (!ParseCurrentValue(value))
        return Invalid;
    _SendChangeNotification(value);
    const bool hasForbiddenUnits = IsBehaviorAllowed(PlainNumbers) && IsValueWithUnits();
    return IsRangeValid(value) && AreUnitsValid(nullptr) && !hasForbiddenUnits ? Valid : Invalid;
}

void QVxRealEditCtrlBase::NotifyTarget(UINT id, void* data)
{
    if (m_notifyTarget)
        m_notifyTarget->OnCmdMsg(id, CN_RELAYED_EVENT, data, nullptr);
}

// --- Display text

void QVxRealEditCtrlBase::CacheDisplayText(const CString& text)
{
    if (!HasDisplayText())
        m_savedText = GetValueText();
    m_displayText = text;
}

void QVxRealEditCtrlBase::SetDisplayText(const CString& text, bool select)
{
    CacheDisplayText(text);
    WriteDisplayText(text);
    if (!select)
        return;
    if (!text.IsEmpty())
        SetSel_Base(0, text.GetLength());
    SetFocus_Base();
}

void QVxRealEditCtrlBase::WriteDisplayText(const CString& text)
{
    m_isSettingDisplayText = true;
    SetWindowText_Base(text);
    m_isSettingDisplayText = false;
}

void QVxRealEditCtrlBase::ClearDisplayText(bool select)
{
    if (const std::optional<CString> shown = std::exchange(m_displayText, std::nullopt)) {
        CString text;
        GetWindowText_Base(text);
        if (text == *shown) {
            SetWindowText_Base(m_savedText);
            if (select && !m_savedText.IsEmpty())
                SetSel_Base(0, m_savedText.GetLength());
        }
    }
    if (select)
        SetFocus_Base();
}

// --- Recent values

void QVxRealEditCtrlBase::SetMRUNames(const CString& key, const CString& value)
{
    m_mruKey = key;
    m_mruValue = value;
}

void QVxRealEditCtrlBase::GetMRUNames(CString& key, CString& value) const
{
    key = m_mruKey;
    value = m_mruValue;
}

void QVxRealEditCtrlBase::SetMRU(const CString& value)
{
    CString trimmed = value;
    if (trimmed.Trim().IsEmpty() || m_mruKey.IsEmpty() || m_mruValue.IsEmpty())
        return;
    // The list is one for all documents, which may have other units.
    const auto nameUnits = [this](const CString& text) -> CString {
        return KYxUnitEquationParser::NameUnits(text, MakeUnitContext(), m_expectedUnit);
    };
    trimmed = nameUnits(trimmed);
    NM_QVMRUVALUEINFO listed;
    if (GetMRUItems(listed, RVECN_RECENT_VALUES))
        for (const std::wstring& each : listed.values)
            if (trimmed.CompareNoCase(nameUnits(each)) == 0)
                return;
    ZOxReg::SetMRU(m_mruKey, m_mruValue, trimmed);
}

// --- The menu's commands

void QVxRealEditCtrlBase::SetToleranceRequest(RVECModifyToleranceReq* request)
{
    m_toleranceRequest = request;
    if (request && request->HasToleranceValues())
        SyncToleranceValues();
}

bool QVxRealEditCtrlBase::SetupForToleranceCmd()
{
    double value = 0;
    if (!m_toleranceRequest || !GetValueAsReal(value))
        return false;
    m_toleranceRequest->SetNominalValue(value);
    m_toleranceRequest->SetCurrentValue(value);
    if (m_toleranceRequest->GetReal() || m_toleranceRequest->IsPrepared())
        return true;

    m_toleranceRequest->SetUnits(m_expectedUnit, m_unitManager);
    if (m_toleranceRequest->HasToleranceValues())
        return true;
    const KYxUnitContext units = MakeUnitContext();
    int precision = -1;
    if (const KYxUnitDisplaySettings* settings = units.DisplaySettings()) {
        if (m_expectedUnit.GetSimpleUnit().Type() == KYxUnitSimple::Length)
            precision = settings->linearPrecision;
        else if (m_expectedUnit.GetSimpleUnit().Type() == KYxUnitSimple::Angle)
            precision = settings->angularPrecision;
    }
    const std::wstring zero = KYxUnitUtil::FormatNumeric(units, 0, precision);
    m_toleranceRequest->SetUpperTolerance(zero);
    m_toleranceRequest->SetLowerTolerance(zero);
    m_toleranceRequest->SetPrecision(precision);
    m_toleranceRequest->SetToleranceType(KYxRealToleranceInfo::Default);
    m_toleranceRequest->SetToleranceSetting(KYxRealToleranceInfo::Nominal);
    return true;
}

bool QVxRealEditCtrlBase::CanAllowNewParameterSelection() const
{
    ZOxSceneDoc* active = KAxDocUtil::GetActiveDocument();
    if (!active)
        return false;
    const ZOxCommand* command = active->UI() ? active->UI()->GetActiveCommand() : nullptr;
    if (command && command->IsExternal())
        return false;
    ZOxSceneDoc* edited = KAxDocUtil::GetServerDocument(active);
    return KAxDocUtil::DocumentOf(m_fragment) == edited && edited->GetDocumentType() != QOxDocument::DrawingDocument;
}
