/*
 * Lets the user type one equation and hands back only text that parses. The base OnInitDialog
 * connects the buttons, then the edit field is attached and filled, and OK stays disabled until
 * something changes. A letter button posts its character to the field as if it had been typed, so
 * both ways of typing end in OnChangeEquation. There the field checks the text, and the answer
 * decides whether OK can be pressed.
 */
#include "SheetMetal/CustomEquationEditDlg.h"

#include "JAx/Message.h"
#include "SheetMetal/Equation/Resources.h"
#include "Util/Resources.h"
#include "ZOSrv/SceneDoc.h"
#include "ky/Component/DesignUnit.h"

namespace {

struct EquationLetter
{
    UINT button;
    wchar_t letter;
    UINT icon;
    uint32_t tip;
};
constexpr EquationLetter kLetters[] = {{IDC_EQUATION_TYPE_ANGLE, L'β', IDI_EQUATION_ANGLE, MSG_TYPE_ANGLE},
                                       {IDC_EQUATION_TYPE_RADIUS, L'ρ', IDI_EQUATION_RADIUS, MSG_TYPE_RADIUS},
                                       {IDC_EQUATION_TYPE_THICKNESS, L'μ', IDI_EQUATION_THICKNESS, MSG_TYPE_THICKNESS},
                                       {IDC_EQUATION_TYPE_PI, L'π', IDI_EQUATION_PI, MSG_TYPE_PI}};

// OnInitDialog takes the letter at m_type - 1, so type 1 shows ν and type 4 shows κ.
constexpr std::wstring_view kResults = L"νδακ"; // of the types from 1 on

} // namespace

BEGIN_MESSAGE_MAP(QVxCustomEquationEditDlg, QVxDialog)
ON_CONTROL_RANGE(BN_CLICKED, IDC_EQUATION_TYPE_ANGLE, IDC_EQUATION_TYPE_PI, OnLetter)
ON_EN_CHANGE(IDC_EQUATION_EDIT, OnChangeEquation)
END_MESSAGE_MAP()

QVxCustomEquationEditDlg::QVxCustomEquationEditDlg(const ZOxSceneDoc* document, std::wstring& equation, UINT type,
                                                   const KYxUnitComplex& expectedUnit)
    : QVxDialog(IDD_EQUATION), m_edit(expectedUnit), m_type(type), m_equation(equation)
{
    if (const TQuRef<KYxDesignUnit> unit = document ? KYxDesignUnit::Of(document->GetTQuDb()) : nullptr) {
        m_edit.SetFragment(unit->GetFragment());
        m_edit.SetUnitManager(unit->GetUnitManager());
    }
}

void QVxCustomEquationEditDlg::DoDataExchange(CDataExchange* exchange)
{
    QVxDialog::DoDataExchange(exchange);
    DDX_Control(exchange, IDC_EQUATION_TYPE_ANGLE, m_angle);
    DDX_Control(exchange, IDC_EQUATION_TYPE_RADIUS, m_radius);
    DDX_Control(exchange, IDC_EQUATION_TYPE_THICKNESS, m_thickness);
    DDX_Control(exchange, IDC_EQUATION_TYPE_PI, m_pi);
    DDX_Control(exchange, IDC_EQUATION_HELP, m_help);
}

BOOL QVxCustomEquationEditDlg::OnInitDialog()
{
    // Must come first: it runs DoDataExchange, which ties the controls to the QojButton objects
    // that the cast below relies on.
    QVxDialog::OnInitDialog();
    m_edit.Attach(IDC_EQUATION_EDIT, this);
    m_edit.SetCommittedText(m_equation);
    for (const EquationLetter& each : kLetters) {
        auto& button = static_cast<QojButton&>(*GetDlgItem(int(each.button)));
        button.SetIcon(each.icon);
        GetToolTip().AddTool(&button, JAxUtil::LoadJAxMessage(each.tip));
        constexpr COLORREF kBlue = RGB(0, 0, 255);
        m_edit.SetCharColor(each.letter, kBlue);
    }
    m_help.SetIcon(IDI_SHOW_HELP);
    const bool isKnown = m_type >= 1 && m_type <= kResults.size();
    SetDlgItemText(IDC_EQUATION_RESULT, std::wstring(isKnown ? kResults.substr(m_type - 1, 1) : L"") + L" = ");
    // Stands after SetCommittedText, because filling the field may itself report a change and
    // enable OK.
    GetDlgItem(IDOK)->EnableWindow(FALSE); // nothing has changed yet
    m_edit.SetFocus();
    m_edit.SetSel(0, -1);
    // FALSE keeps the focus that was set here; with TRUE Windows would give it to the default
    // control.
    return FALSE;
}

void QVxCustomEquationEditDlg::OnLetter(UINT id)
{
    // The result isn't compared with the end, so each button ID in the ON_CONTROL_RANGE needs an
    // entry in kLetters.
    const auto* const letter = std::ranges::find(kLetters, id, &EquationLetter::button);
    m_edit.SetFocus(); // the user types on there
    m_edit.PostMessage(WM_CHAR, letter->letter, 1);
}

void QVxCustomEquationEditDlg::OnChangeEquation()
{
    // GetEquation leaves m_equation alone when the text is wrong, so it keeps the last right
    // equation while OK is disabled.
    GetDlgItem(IDOK)->EnableWindow(m_edit.GetEquation(m_equation));
}
