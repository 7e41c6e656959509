// An edit for one length or angle between two limits, without parameters, recent values or a menu.
#pragma once

#include "Control/ValueEntry/RealEditCtrlBase.h"
#include "MFC/Edit.h"

class QVxSimpleRealEditCtrl : public CEdit
{
    DECLARE_MESSAGE_MAP()

public:
    // Tells the parent, with 1 and 0, when the text is about to change to other units, and when that is done.
    static constexpr UINT kChangingUnits = 4074;

    // In the units of the active document. Both limits are allowed themselves, or neither.
    QVxSimpleRealEditCtrl(double lower, double upper, bool isInclusive,
                          QVxRealEditCtrlBase::EValueType valueType = QVxRealEditCtrlBase::Length);

    void SetValue(double value);
    bool GetValue(double& value); // whether the user has changed it; he is told what is wrong
    bool ValueOK() const;
    void ChangeUnits(const KYxUnitSystem& units);

    // --- For other modules
    bool AreUnitsValid(bool showError); // of the text

private:
    bool Parse(double& value) const; // leaves it alone when the text has none
    std::wstring FindFault(double& value) const;
    void ShowError(const std::wstring& message);
    std::wstring Write(double value) const;
    BOOL OnKillFocus();

    const double m_lower, m_upper;
    const bool m_isInclusive;
    const bool m_isAngle;
    KYxUnitContext m_context;
    KYxUnitComplex m_unit;
    double m_value = 1; // so that a 0 typed first counts as a change
};
