// The equations by which the user lets bends unfold: what they give, and the list in which he edits them.
#include "JAx/Message.h"
#include "SheetMetal/CustomEqnBoundEditDlg.h"
#include "SheetMetal/CustomEquationEditDlg.h"
#include "SheetMetal/Equation/Resources.h"
#include "SheetMetal/SheetMetalUnfoldStylePage.h"
#include "SheetMetal/Unfold/Resources.h"
#include "Windows/Input.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/MenuContext.h"
#include "ZOUI/UIUtil.h"
#include "ky/Component/Component.h"

using UnfoldStyle = ZUxSheetMetalUnfoldStyle;
using EquationColumn = QVxCustomEquationListCtrl::Column;

namespace {

// The symbol stands before the equals sign in each row of the list; the formula shows the user
// where that result goes.
struct EquationType
{
    int type;
    const wchar_t *symbol, *formula;
};
// In the order of the list.
constexpr EquationType kEquationTypes[] = {{UnfoldStyle::BendAllowance, L"α", L"L = L1 + L2 + α"},
                                           {UnfoldStyle::BendCompensation, L"ν", L"L = L1 + L2 + ν"},
                                           {UnfoldStyle::BendDeduction, L"δ", L"L = L1 + L2 - δ"},
                                           {UnfoldStyle::KFactor, L"K", L"L = L1 + L2 + α"}};
// Parallel to kEquationTypes: the position chosen in the combo box is an index into that table, so
// a new type must go into both at the same place.
constexpr COMBOBOXITEM_WITH_ICON_ kEquationTypeItems[] = {{IDI_EQUATION_ALLOWANCE, MSG_EQUATION_ALLOWANCE},
                                                          {IDI_EQUATION_COMPENSATION, MSG_EQUATION_COMPENSATION},
                                                          {IDI_EQUATION_DEDUCTION, MSG_EQUATION_DEDUCTION},
                                                          {IDI_EQUATION_FACTOR, MSG_EQUATION_FACTOR}};

// Gives a pointer into the table, from which ShowEquationType works out the position, or null for
// an unknown type.
const EquationType* FindEquationType(int type)
{
    const auto* const found = std::ranges::find(kEquationTypes, type, &EquationType::type);
    return found == std::end(kEquationTypes) ? nullptr : found;
}

} // namespace

// --- What the equations give -----------------------------------------------------------------------------------------

void QVxSheetMetalUnfoldStylePage::InitEquationTypeCombo()
{
    m_equationType.SetFont(GetFont());
    m_equationType.Init(kEquationTypeItems, int(std::size(kEquationTypeItems)));
    ZOxUIUtil::SizeDroplistWidthToContent(&m_equationType, 16);
}

void QVxSheetMetalUnfoldStylePage::InitAngleReferenceCombo()
{
    SetDlgItemText(IDC_EQUATION_ANGLE_LABEL, JAxUtil::LoadJAxMessage(MSG_EQUATION_ANGLE) + L"(β)");
    // Position 0 is the bending angle and 1 the open angle. ShowEquationType and
    // OnSelchangeAngleReference count on this, so the box mustn't sort its entries.
    m_angleReference.AddString(JAxUtil::LoadJAxMessage(MSG_EQUATION_BENDING_ANGLE));
    m_angleReference.AddString(JAxUtil::LoadJAxMessage(MSG_EQUATION_OPEN_ANGLE));
}

// Sets the controls from the page data and stores nothing. An unknown type shows no choice and an
// empty formula.
void QVxSheetMetalUnfoldStylePage::ShowEquationType()
{
    if (m_pageData.GetUnfoldRuleType() != UnfoldStyle::CustomEquation)
        return;
    const int type = m_pageData.GetCustomEquationType();
    const EquationType* const known = FindEquationType(type);
    m_equationType.SetCurSel(known ? int(known - kEquationTypes) : -1);
    m_angleReference.SetCurSel(m_pageData.GetCustomEquationAngleRef() ? 0 : 1);
    SetDlgItemText(IDC_EQUATION_FORMULA, known ? known->formula : L"");
    SetDlgItemText(IDC_EQUATION_ALLOWANCE, L"α = π • (β / 180) • (ρ + κ • μ)");
    // Only a K factor needs this second formula, because its equation gives κ, from which α must
    // still be worked out. With β = 90, ρ = 2, μ = 1 and κ = 0.5, α is π • 0.5 • 2.5, about 3.93.
    for (const UINT id : {IDC_EQUATION_ALLOWANCE, IDC_SYMBOL_ALLOWANCE})
        GetDlgItem(int(id))->ShowWindow(type == UnfoldStyle::KFactor ? SW_SHOWNA : SW_HIDE);
    UpdateEquationPicture(type, m_pageData.GetCustomEquationAngleRef());
}

// An unknown type leaves the picture that is already there.
void QVxSheetMetalUnfoldStylePage::UpdateEquationPicture(int type, bool isBendingAngle)
{
    if (type == UnfoldStyle::BendCompensation || type == UnfoldStyle::BendDeduction)
        m_equationPicture.SetBitmap(isBendingAngle ? IDB_EQUATION_LENGTHS : IDB_EQUATION_LENGTHS_OPEN);
    else if (type == UnfoldStyle::BendAllowance || type == UnfoldStyle::KFactor)
        m_equationPicture.SetBitmap(isBendingAngle ? IDB_EQUATION_ARC : IDB_EQUATION_ARC_OPEN);
}

void QVxSheetMetalUnfoldStylePage::OnSelchangeEquationType()
{
    const int choice = m_equationType.GetCurSel();
    // A box without a choice gives -1, which mustn't be used as an index. Choosing the current
    // type again stores nothing.
    if (choice < 0 || kEquationTypes[choice].type == m_pageData.GetCustomEquationType())
        return;
    Store([&] { m_pageData.SetCustomEquationType(kEquationTypes[choice].type); });
    ShowEquationType();
    // The rows begin with the symbol of the type, so they are written anew. The equations keep
    // their text, and AreEquationsRight finds those that no longer fit.
    FillEquationList();
}

void QVxSheetMetalUnfoldStylePage::OnSelchangeAngleReference()
{
    if (const int choice = m_angleReference.GetCurSel(); choice >= 0)
        Store([&] { m_pageData.SetCustomEquationAngleRef(choice == 0); });
    // The picture depends on the angle reference. The list doesn't show it and isn't filled again.
    ShowEquationType();
}

// --- The list --------------------------------------------------------------------------------------------------------

void QVxSheetMetalUnfoldStylePage::FillEquationList()
{
    // Without a style even the columns go, and FitColumns then does nothing until the list is
    // filled again.
    if (!m_pageData.GetUnfoldStyle()) {
        m_equations.ClearColumns();
        return;
    }
    const EquationType* const type = FindEquationType(m_pageData.GetCustomEquationType());
    m_equations.ShowEquations(m_pageData.GetCustomEquationList(), type ? type->symbol : L"");
}

bool QVxSheetMetalUnfoldStylePage::IsEquation(int row) const
{
    // The sign is tested before the cast, which would turn -1 into a huge index. EditEquation and
    // EditBound don't check their row, so their callers ask here first.
    return m_pageData.GetUnfoldRuleType() == UnfoldStyle::CustomEquation && row >= 0 &&
           size_t(row) < m_pageData.GetData().equations.size();
}

LRESULT QVxSheetMetalUnfoldStylePage::OnCellDoubleClick(WPARAM, LPARAM clicked)
{
    const VEQxCellPosition cell = *reinterpret_cast<const VEQxCellPosition*>(clicked);
    if (!IsEquation(cell.node))
        return FALSE;
    m_equations.SetFocusedCell(cell);
    // A double click in the first column just moves the focus, as the symbol there comes from the
    // type and not from the equation.
    if (cell.column == EquationColumn::Equation)
        EditEquation(size_t(cell.node));
    else if (cell.column == EquationColumn::Bound)
        EditBound(size_t(cell.node));
    return TRUE;
}

void QVxSheetMetalUnfoldStylePage::OnEquationRightClick(const VEQxRightClick& click)
{
    // Kept for OnEquationCommand, which receives only the ID of the command and needs the row.
    m_context = click;
    const bool isEquation = IsEquation(click.node);
    CMenu menu;
    menu.CreatePopupMenu();
    // The ID of a command is also the ID of its menu text.
    const auto add = [&](UINT command, bool isEnabled) {
        CString text;
        text.LoadString(command);
        menu.AppendMenu(isEnabled ? MF_STRING : MF_GRAYED, command, text);
    };
    // Enabled even beside the rows, where it adds an equation at the end.
    add(ID_BEND_INSERT_ROW, true);
    add(ID_BEND_DELETE_ROW, isEquation);
    if (click.column == EquationColumn::Equation)
        add(ID_EQUATION_EDIT, isEquation);
    if (click.column == EquationColumn::Bound)
        add(ID_EQUATION_EDIT_BOUND, isEquation);
    POINT screen = click.point;
    ::ClientToScreen(m_equations.Handle(), &screen);
    ZOxMenuContext(nullptr, click.point, &menu).Show(this, screen);
}

void QVxSheetMetalUnfoldStylePage::OnEquationCommand(UINT id)
{
    // Taken out and reset, so that one click serves one command.
    const int row = std::exchange(m_context, {}).node;
    const bool isEquation = IsEquation(row);
    std::vector<ZUxCustomBoundedEquation>& equations = m_pageData.GetCustomEquationList();
    if (id == ID_BEND_INSERT_ROW) {
        ZUxCustomBoundedEquation inserted;
        if (m_pageData.GetCustomEquationType() == UnfoldStyle::KFactor)
            inserted.SetEquation(L"0"); // which has no unit
        // A click on row 2 asks for a copy of that equation at index 2, before sorting gives both
        // their places. The copy is an object of its own, so it doesn't depend on the vector that
        // is about to grow.
        if (isEquation)
            inserted = equations[size_t(row)];
        ChangeEquations([&] { m_pageData.InsertCustomRow(isEquation ? size_t(row) : equations.size(), inserted); });
        // At least the Equation column, since the first one has nothing to edit.
        FocusEquation(inserted, std::max(m_equations.GetFocusedColumn(), int(EquationColumn::Equation)));
    } else if (!isEquation)
        return;
    else if (id == ID_BEND_DELETE_ROW)
        ChangeEquations([&] { m_pageData.DeleteCustomRow(size_t(row)); });
    else if (id == ID_EQUATION_EDIT)
        EditEquation(size_t(row));
    else if (id == ID_EQUATION_EDIT_BOUND)
        EditBound(size_t(row));
}

// For changes that can alter bounds or the number of rows. The change and the sorting share one
// Store, and the list is refilled so that its rows match the vector again. Row numbers from before
// the call may be wrong afterwards; FocusEquation finds an equation again.
void QVxSheetMetalUnfoldStylePage::ChangeEquations(const std::function<void()>& change)
{
    Store([&] {
        change();
        m_pageData.SortCustomEquationWithBound(m_document);
    });
    FillEquationList();
}

// Which may have another place now.
void QVxSheetMetalUnfoldStylePage::FocusEquation(const ZUxCustomBoundedEquation& equation, int column)
{
    const std::vector<ZUxCustomBoundedEquation>& equations = m_pageData.GetData().equations;
    // Searched by value: of several equal equations the first gets the focus.
    m_equations.SetFocusedCell({int(std::ranges::find(equations, equation) - equations.begin()), column});
}

// Those that were typed for a length may be wrong for a factor, which has no unit.
bool QVxSheetMetalUnfoldStylePage::AreEquationsRight(bool showMessages)
{
    const TQuRef<KYxComponent> component = m_document ? KYxComponent::Of(m_document->GetTQuDb()) : nullptr;
    // Without a component there are no units to check with, and other rules don't use the
    // equations.
    if (!component || m_pageData.GetUnfoldRuleType() != UnfoldStyle::CustomEquation)
        return true;
    const KYxUnitComplex unit = GetEquationUnit(*component);
    const std::vector<ZUxCustomBoundedEquation>& equations = m_pageData.GetData().equations;
    const auto wrong = std::ranges::find_if_not(equations, [&](const ZUxCustomBoundedEquation& equation) {
        // The same numbers as in QVxCustomEquationRealEditCtrl::GetEquation. They should stay the
        // same, so that the page and the dialog judge an equation alike.
        constexpr double kRadius = 1, kThickness = 1, kAngle = 30; // of some bend
        // A copy, because the parser may complete the text and a check mustn't change the data.
        std::wstring text = equation.GetEquation();
        double value = 0;
        return ZUxSheetMetalUnfoldStyleUtil::ParseCustomEquation(
            text, value, kRadius, kThickness, kAngle, component->GetFragment(), component->GetUnitManager(), unit);
    });
    if (wrong == equations.end())
        return true;
    if (showMessages) {
        // The message is closed before the focus is set, so the focus ends on the first wrong
        // equation.
        ZOxUIUtil::MessageBoxDummy(JAxUtil::LoadJAxMessageN(MSG_EQUATION_WRONG, wrong->GetEquation()));
        m_equations.SetFocusedCell({int(wrong - equations.begin()), EquationColumn::Equation});
        ::SetFocus(m_equations.Handle());
    }
    return false;
}

// Used for the dialog and for the check, so that both expect the same unit.
KYxUnitComplex QVxSheetMetalUnfoldStylePage::GetEquationUnit(const KYxComponent& component) const
{
    return m_pageData.GetCustomEquationType() == UnfoldStyle::KFactor ? KYxUnitComplex(KYxUnitSimple::Constant)
                                                                      : component.GetUnitManager()->System().Length();
}

void QVxSheetMetalUnfoldStylePage::EditEquation(size_t row)
{
    const TQuRef<KYxComponent> component = m_document ? KYxComponent::Of(m_document->GetTQuDb()) : nullptr;
    if (!component)
        return;
    const KYxUnitComplex unit = GetEquationUnit(*component);
    ZUxCustomBoundedEquation& equation = m_pageData.GetCustomEquationList()[row];
    // The dialog writes into this string while the user types, even if he cancels later, so it
    // gets a copy.
    std::wstring text = equation.GetEquation();
    ::ReleaseCapture();
    if (QVxCustomEquationEditDlg(m_document, text, UINT(m_pageData.GetCustomEquationType()), unit).DoModal() != IDOK)
        return;
    // The bounds are the same as before, so nothing is sorted and the row keeps its place.
    Store([&] { equation.SetEquation(text); });
    FillEquationList();
}

void QVxSheetMetalUnfoldStylePage::EditBound(size_t row)
{
    if (!m_document || !KYxComponent::Of(m_document->GetTQuDb()))
        return;
    std::vector<ZUxCustomBoundedEquation>& equations = m_pageData.GetCustomEquationList();
    // Edited as a copy, so that cancelling leaves the stored bound alone.
    ZUxCustomBoundedEquation edited = equations[row];
    ::ReleaseCapture();
    if (QVxCustomEqnBoundEditDlg(m_document, edited).DoModal() != IDOK)
        return;
    // A new bound may move the row, which is why the equation is looked up again for the focus.
    ChangeEquations([&] { equations[row] = edited; });
    FocusEquation(edited, EquationColumn::Bound);
}
