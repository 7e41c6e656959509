/*
 * Notes whether a key was pressed since code last set the value, and keeps the edit red as long as
 * its value contradicts the others.
 */
#include "Command/CompInterface/GeomSelectionRealEditCtrl.h"

void QVxGeomSelectionRealEditCtrl::SetValueFromCode(const CString& text)
{
    m_isTyped = false;
    QVxRealEditCtrl::SetValue(text);
}

void QVxGeomSelectionRealEditCtrl::SetValue(double value)
{
    m_isTyped = false;
    QVxRealEditCtrl::SetValue(value);
}

bool QVxGeomSelectionRealEditCtrl::OnKeyDownMessage(MSG* message)
{
    m_isTyped = true;
    return QVxRealEditCtrl::OnKeyDownMessage(message);
}

void QVxGeomSelectionRealEditCtrl::SetContradictsOthers(bool contradicts)
{
    m_contradictsOthers = contradicts;
    // A disabled edit isn't searched for faults, so only a contradiction can make it red.
    SetCtrlState(contradicts || (IsWindowEnabled() && !FindFault().empty()) ? Invalid : Valid);
}

// While the text changes, the dialog learns of it before the edit has found its state.
void QVxGeomSelectionRealEditCtrl::_OnTextBoxTextChanged()
{
    QVxRealEditCtrl::_OnTextBoxTextChanged();
    if (m_contradictsOthers)
        SetCtrlState(Invalid);
}
