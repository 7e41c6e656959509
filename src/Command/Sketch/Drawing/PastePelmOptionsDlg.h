// How a drawing is read that is being pasted. OK keeps it in the settings.
#pragma once

#include "MFC/ComboBox.h"
#include "Pravik/Button.h"
#include "WJ/Dialog.h"

class QVxPastePelmOptionsDlg : public QVxDialog
{
    DECLARE_MESSAGE_MAP()

public:
    explicit QVxPastePelmOptionsDlg(CWnd* parent = nullptr);

    BOOL OnInitDialog() override;
    void OnOK() override;

protected:
    void DoDataExchange(CDataExchange* exchange) override;

private:
    void OnOptionClicked();

    int m_usesChosenUnits;
    int m_chosenUnits;
    int m_joinsEnds, m_constrains, m_keepsConstraints, m_isBlock;
    QojButton m_help;
    CComboBox m_units;
};
