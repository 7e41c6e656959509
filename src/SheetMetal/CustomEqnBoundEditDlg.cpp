/*
 * Edits the bounds within which a custom equation holds: a variable with an operator and a number
 * on either side. The two sides are handled by the same code, through a Side that carries its
 * controls and pointers to the equation's methods. Changes go into m_equation at once, after which
 * ShowBound updates the controls and EnableOK decides whether the dialog can be confirmed. The
 * variable determines the unit, so ExpectVariable must run before numbers are read.
 */
#include "SheetMetal/CustomEqnBoundEditDlg.h"

#include "JAx/Message.h"
#include "SheetMetal/Equation/Resources.h"
#include "SheetMetal/SheetMetalUnfoldStylePage.h"
#include "Util/Resources.h"
#include "WyKernel/UnitEquationParser.h"
#include "WyKernel/UnitUtil.h"
#include "ZOSrv/SceneDoc.h"
#include "ky/Component/DesignUnit.h"

#include <cfloat>
#include <numbers>

using Equation = ZUxCustomBoundedEquation;

// A position in this list is also the position in the combo box.
static constexpr const wchar_t* kBoundVariables[] = {L"β", L"ρ", L"μ"};

BEGIN_MESSAGE_MAP(QVxCustomEqnBoundEditDlg, QVxDialog)
ON_CBN_SELCHANGE(IDC_BOUND_LOWER_OPERATOR, OnSelchangeLower)
ON_CBN_SELCHANGE(IDC_BOUND_UPPER_OPERATOR, OnSelchangeUpper)
ON_CBN_SELCHANGE(IDC_BOUND_VARIABLE, OnSelchangeVariable)
ON_EN_CHANGE(IDC_BOUND_LOWER, OnChangeLower)
ON_EN_CHANGE(IDC_BOUND_UPPER, OnChangeUpper)
END_MESSAGE_MAP()

QVxCustomEqnBoundEditDlg::QVxCustomEqnBoundEditDlg(const ZOxSceneDoc* document, ZUxCustomBoundedEquation& equation)
    : QVxDialog(IDD_BOUND), m_document(document), m_equation(equation),
      m_lower{.getOperator = &Equation::GetFirOperator,
              .setOperator = &Equation::SetFirOperator,
              .setNumber = &Equation::SetFirNumber},
      m_upper{.getOperator = &Equation::GetLastOperator,
              .setOperator = &Equation::SetLastOperator,
              .setNumber = &Equation::SetLastNumber}
{
    const TQuRef<KYxDesignUnit> unit = KYxDesignUnit::Of(document->GetTQuDb());
    for (Side* side : {&m_lower, &m_upper}) {
        side->value.SetFragment(unit->GetFragment());
        side->value.SetUnitManager(unit->GetUnitManager());
    }
    m_lower.value.SetName(JAxUtil::LoadJAxMessage(MSG_BOUND_LOWER));
    m_upper.value.SetName(JAxUtil::LoadJAxMessage(MSG_BOUND_UPPER));
    // Comes last, because it asks the unit manager that was set above for its units.
    ExpectVariable();
}

void QVxCustomEqnBoundEditDlg::ExpectVariable()
{
    const bool isAngle = m_equation.GetVariable() == L"β";
    const KYxUnitSystem& system = m_lower.value.GetUnitManager()->System();
    // β is an angle from 0 to π; for the other variables a length from 0 upwards is expected.
    m_unit = isAngle ? system.Angle() : system.Length();
    for (Side* side : {&m_lower, &m_upper}) {
        side->value.SetExpectedUnit(m_unit);
        side->value.SetEType(isAngle ? QVxRealEditCtrlBase::Angle : QVxRealEditCtrlBase::Length);
        side->value.SetLowerRange(0, true);
        side->value.SetUpperRange(isAngle ? std::numbers::pi : DBL_MAX, isAngle);
    }
}

void QVxCustomEqnBoundEditDlg::DoDataExchange(CDataExchange* exchange)
{
    QVxDialog::DoDataExchange(exchange);
    DDX_Control(exchange, IDC_BOUND_LOWER_OPERATOR, m_lower.operators);
    DDX_Control(exchange, IDC_BOUND_VARIABLE, m_variable);
    DDX_Control(exchange, IDC_BOUND_UPPER_OPERATOR, m_upper.operators);
    DDX_Control(exchange, IDC_EQUATION_HELP, m_help);
    DDX_RealEditCtrl(exchange, IDC_BOUND_LOWER, m_lower.value, L"Custom Equation Bound", L"Fisrt");
    DDX_RealEditCtrl(exchange, IDC_BOUND_UPPER, m_upper.value, L"Custom Equation Bound", L"Second");
}

BOOL QVxCustomEqnBoundEditDlg::OnInitDialog()
{
    // Setting the controls below can call the change handlers, and TakeNumber then writes to
    // m_equation. The copy supplies both numbers unchanged.
    const Equation shown = m_equation; // values are taken while they are shown
    QVxDialog::OnInitDialog();
    for (Side* side : {&m_lower, &m_upper})
        for (const wchar_t* text : {L"<", L"≤", L"=", L""}) // in the order of the operators
            side->operators.AddString(text);
    for (const wchar_t* variable : kBoundVariables)
        m_variable.AddString(variable);
    m_variable.SetCurSel(m_variable.FindStringExact(-1, m_equation.GetVariable()));
    m_lower.value.SetValue(shown.GetFirNumber());
    m_upper.value.SetValue(shown.GetLastNumber());
    // Takes back what the handlers may have written, before ShowBound reads the equation.
    m_equation = shown;
    m_help.SetIcon(IDI_SHOW_HELP);
    ShowBound();
    // Must follow the steps above, since the change handlers may have enabled the button through
    // EnableOK.
    GetDlgItem(IDOK)->EnableWindow(FALSE); // nothing has changed yet
    return TRUE;
}

void QVxCustomEqnBoundEditDlg::ShowBound()
{
    for (const auto& [side, other] : {std::pair(&m_lower, &m_upper), std::pair(&m_upper, &m_lower)}) {
        const int chosen = (m_equation.*side->getOperator)();
        side->operators.SetCurSel(chosen);
        side->value.EnableWindow(chosen != Equation::NoBound);
        // A side without a bound is locked while the other one is "=", which allows no second
        // bound. The side with "=" stays open, so the user can choose something else and unlock
        // the other.
        side->operators.EnableWindow(chosen != Equation::NoBound ||
                                     (m_equation.*other->getOperator)() != Equation::Equal);
    }
    std::wstring text;
    QVxSheetMetalUnfoldStylePage::BuildBoundText(m_equation, false, text);
    SetDlgItemText(IDC_BOUND_TEXT, text);
}

void QVxCustomEqnBoundEditDlg::EnableOK()
{
    // Bad text doesn't matter on a side that has no bound, as its number isn't used.
    const auto isGood = [this](const Side& side) {
        return (m_equation.*side.getOperator)() == Equation::NoBound || !side.isInvalid;
    };
    GetDlgItem(IDOK)->EnableWindow(isGood(m_lower) && isGood(m_upper) &&
                                   QVxSheetMetalUnfoldStylePage::IsBoundValid(&m_equation, m_document, &m_unit));
}

void QVxCustomEqnBoundEditDlg::ChooseOperator(Side& side, Side& other)
{
    const int chosen = side.operators.GetCurSel();
    // Nothing is chosen, or the same as before. The position in the list is the operator's value.
    if (chosen < 0 || chosen == (m_equation.*side.getOperator)())
        return;
    (m_equation.*side.setOperator)(chosen);
    // An exact value leaves no room for a second bound: if "=" is chosen for the lower side of 1 ≤
    // ρ < 2, the upper one is removed. Its number stays in the equation.
    if (chosen == Equation::Equal)
        (m_equation.*other.setOperator)(Equation::NoBound);
    ShowBound();
    EnableOK();
}

void QVxCustomEqnBoundEditDlg::OnSelchangeVariable()
{
    const int chosen = m_variable.GetCurSel();
    if (chosen < 0 || m_equation.GetVariable() == kBoundVariables[chosen])
        return;
    m_equation.SetVariable(kBoundVariables[chosen]);
    // Before the loop, because TakeNumber checks the text against m_unit.
    ExpectVariable();
    for (Side* side : {&m_lower, &m_upper}) { // the same text, in the other unit
        side->value.SetValue(side->value.GetValueText());
        TakeNumber(*side);
    }
    ShowBound();
}

// Puts the text of one side into the equation if it gives a number in the expected unit. Otherwise
// the equation keeps its last good number, and isInvalid holds back the OK button as long as the
// side has a bound.
void QVxCustomEqnBoundEditDlg::TakeNumber(Side& side)
{
    const std::wstring text = side.value.GetValueText();
    KYxUnitContext context(side.value.GetUnitManager());
    context.SetLookupFnCtx(KYxUnitUtil::LookupIn(side.value.GetFragment()));
    double value = 0;
    side.isInvalid = !KYxUnitUtil::EqnIsDouble(text, value, context, &m_unit);
    if (!side.isInvalid) {
        // A plain zero is stored as typed, so it still fits when the variable changes between
        // angle and length. Other text gets its units named, and no longer depends on which unit
        // is expected.
        const bool isZero = value == 0 && KYxUnitEquationParser::ParseSimpleExpression(text, context); // in any unit
        (m_equation.*side.setNumber)(isZero ? text : KYxUnitEquationParser::NameUnits(text, context, m_unit));
    }
    EnableOK();
}
