// The dialog in which the user types an equation by which bends unfold. Buttons type the letters that keyboards lack.
#pragma once

#include "Pravik/Button.h"
#include "SheetMetal/CustomEquationRealEditCtrl.h"
#include "WJ/Dialog.h"

class ZOxSceneDoc;

class QVxCustomEquationEditDlg : public QVxDialog
{
    DECLARE_MESSAGE_MAP()

public:
    // The equation changes while the user types: it counts when the dialog is confirmed. The type is a
    // ZUxSheetMetalUnfoldStyle::CustomEquationType.
    QVxCustomEquationEditDlg(const ZOxSceneDoc* document, std::wstring& equation, UINT type,
                             const KYxUnitComplex& expectedUnit);

    BOOL OnInitDialog() override;

protected:
    void DoDataExchange(CDataExchange* exchange) override;

private:
    void OnLetter(UINT id);
    void OnChangeEquation();

    QVxCustomEquationRealEditCtrl m_edit;
    UINT m_type;
    std::wstring& m_equation;
    QojButton m_angle, m_radius, m_thickness, m_pi, m_help;
};
