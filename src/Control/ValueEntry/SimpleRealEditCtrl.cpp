/*
 * Shows a number as text with its unit, reads it back and checks it against two limits. m_value
 * holds the number last set, and Parse returns exactly that as long as the text is still what
 * Write makes of it; other text is evaluated in m_unit. ValueOK and GetValue rest on FindFault,
 * where an empty message means no fault, while AreUnitsValid needs only Parse. On losing the focus
 * the edit checks nothing itself but notifies its owner.
 */
#include "Control/ValueEntry/SimpleRealEditCtrl.h"

#include "Control/ValueEntry/Resources.h"
#include "JAx/Message.h"
#include "KU/Document.h"
#include "MFC/Dialog.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/UIUtil.h"

#include <cmath>

namespace {

KYxUnitContext ContextOfActiveDocument()
{
    ZOxSceneDoc* document = KAxDocUtil::GetActiveDocument();
    return KYxUnitContext(document ? KYxUnitManager::Of(document->GetTQuDb()) : TQuRef<KYxUnitManager>());
}

KYxUnitComplex UnitOf(const KYxUnitSystem& units, bool isAngle)
{
    return isAngle ? units.Angle() : units.Length();
}

} // namespace

BEGIN_MESSAGE_MAP(QVxSimpleRealEditCtrl, CEdit)
ON_CONTROL_REFLECT(EN_KILLFOCUS, OnKillFocus)
END_MESSAGE_MAP()

QVxSimpleRealEditCtrl::QVxSimpleRealEditCtrl(double lower, double upper, bool isInclusive,
                                             QVxRealEditCtrlBase::EValueType valueType)
    : m_lower(lower), m_upper(upper), m_isInclusive(isInclusive), m_isAngle(valueType == QVxRealEditCtrlBase::Angle),
      m_context(ContextOfActiveDocument()), m_unit(UnitOf(m_context.System(), m_isAngle))
{
}

std::wstring QVxSimpleRealEditCtrl::Write(double value) const
{
    return m_unit.ReconstructString(m_context, value, KYxUnitSimple::ValueWithUnit);
}

void QVxSimpleRealEditCtrl::SetValue(double value)
{
    m_value = value;
    SetWindowText(Write(value));
}

bool QVxSimpleRealEditCtrl::Parse(double& value) const
{
    CString text;
    GetWindowText(text);
    // If a third is shown as 0.333, reading the text would give 0.333 and look like a change; the
    // comparison gives back the stored number instead.
    if (text != Write(m_value))
        return KYxUnitUtil::EqnIsDouble(text, value, m_context, &m_unit);
    value = m_value; // with all its digits
    return true;
}

std::wstring QVxSimpleRealEditCtrl::FindFault(double& value) const
{
    if (!Parse(value))
        return JAxUtil::LoadJAxMessage(MSG_VALUE_UNREADABLE_TIP);
    const bool isInRange = m_isInclusive ? m_lower <= value && value <= m_upper : m_lower < value && value < m_upper;
    return isInRange ? std::wstring() : JAx::LoadJAxMessage(MSG_VALUE_OUT_OF_RANGE_TIP);
}

void QVxSimpleRealEditCtrl::ShowError(const std::wstring& message)
{
    // The message box takes the focus, so the edit gets it back only afterwards. With everything
    // selected, the next key replaces the text.
    ZOxUIUtil::MessageBoxDummy(message);
    SetFocus();
    SetSel(0, -1);
}

bool QVxSimpleRealEditCtrl::ValueOK() const
{
    double value = 0;
    return FindFault(value).empty();
}

// False means either that the text has a fault or that the number is within 1e-10 of m_value; in
// the second case value is filled in all the same. m_value stays as it is until SetValue.
bool QVxSimpleRealEditCtrl::GetValue(double& value)
{
    constexpr double kSame = 1e-10;
    if (const std::wstring fault = FindFault(value); !fault.empty()) {
        ShowError(fault);
        return false;
    }
    return std::abs(value - m_value) >= kSame;
}

bool QVxSimpleRealEditCtrl::AreUnitsValid(bool showError)
{
    double value = 0;
    const bool areValid = Parse(value);
    if (!areValid && showError)
        ShowError(JAxUtil::LoadJAxMessage(MSG_VALUE_UNREADABLE_TIP));
    return areValid;
}

void QVxSimpleRealEditCtrl::ChangeUnits(const KYxUnitSystem& units)
{
    // Rewriting the text raises EN_CHANGE just as typing does. SendMessage returns only once the
    // parent has handled it, so the parent knows in time which changes aren't the user's.
    GetParent()->SendMessage(kChangingUnits, 0, TRUE);
    m_unit = UnitOf(units, m_isAngle);
    SetValue(m_value);
    GetParent()->SendMessage(kChangingUnits, 0, FALSE);
}

BOOL QVxSimpleRealEditCtrl::OnKillFocus()
{
    const CWnd* next = GetFocus();
    // GetFocus gives null when the focus went to another thread's window. The owner isn't notified
    // then, nor when the user is leaving for Cancel.
    if (!next || !next->GetDlgCtrlID() || next->GetDlgCtrlID() == IDCANCEL)
        return FALSE;
    const uintptr_t id = GetDlgCtrlID();
    NMHDR header{m_hWnd, id, NM_KILLFOCUS};
    return GetOwner()->SendMessage(WM_NOTIFY, id, reinterpret_cast<LPARAM>(&header)) != 0;
}
