// Asks how the value of an exported true/false parameter is written.
#pragma once

#include "MFC/ComboBox.h"
#include "Pravik/Button.h"
#include "WJ/Dialog.h"
#include "ky/Parameters/ParameterAttributes.h"

class KYxBool;

class QVxFormatExportBoolParamDlg : public QVxDialog
{
    DECLARE_MESSAGE_MAP()

public:
    explicit QVxFormatExportBoolParamDlg(const TQuRef<KYxBool>& parameter, CWnd* parent = nullptr);

    BOOL OnInitDialog() override;
    void OnOK() override; // changes the parameter

protected:
    void DoDataExchange(CDataExchange* exchange) override;

private:
    KYxExportFormat::EType GetChosenType() const;
    void UpdatePreview();

    CComboBox m_types;
    TQuRef<KYxBool> m_parameter;
    QojButton m_applyToAll;
};
