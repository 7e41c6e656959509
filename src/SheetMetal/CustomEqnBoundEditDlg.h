// The dialog in which the user says for which bends an equation holds: "0≤ β <90 deg".
#pragma once

#include "Control/ValueEntry/RealEditCtrl.h"
#include "MFC/ComboBox.h"
#include "Pravik/Button.h"
#include "WJ/Dialog.h"
#include "ZuKy/CustomEquation.h"

class QVxCustomEqnBoundEditDlg : public QVxDialog
{
    DECLARE_MESSAGE_MAP()

public:
    // The bound changes while the user edits it: it counts when the dialog is confirmed.
    QVxCustomEqnBoundEditDlg(const ZOxSceneDoc* document, ZUxCustomBoundedEquation& equation);

    BOOL OnInitDialog() override;

protected:
    void DoDataExchange(CDataExchange* exchange) override;

private:
    struct Side // of the variable
    {
        QVxRealEditCtrl value{};
        CComboBox operators{};
        int (ZUxCustomBoundedEquation::*getOperator)() const;
        void (ZUxCustomBoundedEquation::*setOperator)(int);
        void (ZUxCustomBoundedEquation::*setNumber)(std::wstring);
        bool isInvalid = false; // what was typed last
    };

    void ExpectVariable(); // its unit and limits
    void ShowBound();      // what can be edited, too
    void EnableOK();
    void ChooseOperator(Side& side, Side& other);
    void TakeNumber(Side& side);

    void OnSelchangeLower() { ChooseOperator(m_lower, m_upper); }
    void OnSelchangeUpper() { ChooseOperator(m_upper, m_lower); }
    void OnSelchangeVariable();
    void OnChangeLower() { TakeNumber(m_lower); }
    void OnChangeUpper() { TakeNumber(m_upper); }

    const ZOxSceneDoc* m_document;
    ZUxCustomBoundedEquation& m_equation;
    KYxUnitComplex m_unit;
    Side m_lower, m_upper;
    CComboBox m_variable;
    QojButton m_help;
};
