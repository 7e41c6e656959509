// Asks how the value of an exported number is written: in which unit, form and precision.
#pragma once

#include "Control/Picker/PrecisionCombo.h"
#include "WJ/Dialog.h"
#include "WyKernel/Unit.h"
#include "ky/Parameters/ParameterAttributes.h"

class KYxReal;

class QVxFormatExportParamDlg : public QVxDialog
{
    DECLARE_MESSAGE_MAP()

public:
    explicit QVxFormatExportParamDlg(const TQuRef<KYxReal>& parameter, CWnd* parent = nullptr);

    BOOL OnInitDialog() override;
    void OnOK() override; // changes the parameter

protected:
    void DoDataExchange(CDataExchange* exchange) override;

private:
    void FillUnits();
    void TakeFormOfEquation(); // "5' 3 1/2"" is exported in feet and inches too
    bool SelectUnit(const std::wstring& text);

    void OnTypeChange();
    void OnUnitChange();
    void OnFormChange();
    void OnPrecisionChange();
    void OnOptionClick();

    bool CanHaveForms() const; // other ones than decimals
    bool IsDecimal() const { return !m_format.englishLengthDisplay && !m_format.degreeDisplay; }
    void ShowFormat(); // what doesn't go together any more is reset
    void ShowOption(UINT id, bool& value, bool isOffered);
    std::wstring WriteValue() const;

    CComboBox m_types, m_units, m_forms;
    QVxPrecisionCombo m_precisions;
    TQuRef<KYxReal> m_parameter;
    int m_group; // of the unit, in the catalog
    KYxUnitComplex m_unit;
    KYxExportFormat m_format; // as the controls show it
};
