// The controls with which a dialog lets the user edit the tolerance of a value, and what they do to each other.
#pragma once

#include "Control/Dimension/FitCombo.h"
#include "Control/ValueEntry/RealEditCtrl.h"
#include "QvSrv/Dimension/ModifyToleranceReq.h"

class QVxUIToleranceSupport
{
public:
    // The request holds the tolerance; types, classes and modes are changed in it at once, the values by Apply.
    QVxUIToleranceSupport(CWnd& dialog, RVECModifyToleranceReq& request, const TQuRef<KYxUnitManager>& units,
                          const KYxUnitComplex& unit, QVxRealEditCtrlBase::EValueType valueType);
    virtual ~QVxUIToleranceSupport() = default;

    void DoDataExchange(CDataExchange* exchange);
    void Initialize();                          // when the controls are there
    bool OnCommand(UINT id, UINT notification); // true: the user has changed something
    void ShowValue() { m_valueEdit.SetValue(m_request.GetCurrentValue()); }
    bool Check(); // tells the user when the standard has no such fit for the size, or the limits can't be
    void Apply();

private:
    // A deviation from the nominal value. The sign counts for 0 too, since the user may go on typing.
    struct Deviation
    {
        double size = 0;
        bool isNegative = false;

        double Value() const { return isNegative ? -size : size; }
    };

    const KYxRealToleranceInfo& Tolerance() const { return m_request.GetTolerance(); }
    bool IsFit() const { return Tolerance().IsFit(); } // the values come from the standard tables
    bool ShowsLimits() const;                          // nominal value and deviation together
    bool IsValueTyped() const;                         // at least the upper one

    Deviation ReadDeviation(const std::wstring& text, bool isUpper) const;
    void TakeFromTables();
    void Update();
    void ShowDeviation(QVxRealEditCtrl& edit, const Deviation& deviation, UINT signId);
    void SelectClasses();
    std::wstring FindFaultOfFit(const QVxFitCombo& list) const;
    bool OnType();
    void OnClass(bool isHole);
    bool OnTyped(const QVxRealEditCtrl& edit, Deviation& deviation);
    std::wstring MakeText(const QVxRealEditCtrl& edit, const Deviation& deviation) const;

    CWnd& m_dialog;
    RVECModifyToleranceReq& m_request;
    TQuRef<KYxUnitManager> m_units;
    KYxUnitComplex m_unit;
    const double m_nominal;
    Deviation m_upper, m_lower;
    bool m_isHoleActive = true; // a fit has the class of a hole or of a shaft
    bool m_isWriting = false;

    QVxRealEditCtrl m_valueEdit, m_upperEdit, m_lowerEdit;
    CComboBox m_types, m_precisions;
    QVxFitCombo m_holes{true}, m_shafts{false};
};
