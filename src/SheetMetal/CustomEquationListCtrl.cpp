/*
 * Rebuilds the whole table from the equations, one row for each in the given order, so a row
 * number is also an index into them. The columns are made anew each time, and the focus is carried
 * over by position, not by content.
 */
#include "SheetMetal/CustomEquationListCtrl.h"

#include "Control/Common/ApplicationFont.h"
#include "JAx/Message.h"
#include "SheetMetal/Equation/Resources.h"
#include "SheetMetal/SheetMetalUnfoldStylePage.h"

void QVxCustomEquationListCtrl::ShowEquations(std::span<const ZUxCustomBoundedEquation> equations,
                                              const std::wstring& result)
{
    const VEQxCellPosition focus{GetFocusedNode(), GetFocusedColumn()};
    PushDisableRedraw();
    ClearColumns();
    // The order of these calls must match the Column enum, which numbers the cells.
    AddColumn({.caption = {}, .isFixed = true});
    AddColumn({.caption = JAxUtil::LoadJAxMessage(MSG_EQUATIONS)});
    AddColumn({.caption = JAxUtil::LoadJAxMessage(MSG_EQUATION_BOUNDS)});
    FitColumns();
    for (const ZUxCustomBoundedEquation& equation : equations) {
        const int row = AddNode(kNone, result + L" =");
        SetRowFont(row, GetApplicationFontNameAndSize());
        SetCellValue(row, Equation, equation.GetEquation());
        std::wstring bound;
        if (QVxSheetMetalUnfoldStylePage::BuildBoundText(equation, true, bound))
            SetCellValue(row, Bound, bound);
    }
    // Held within the new rows: a focus on row 5 of a list that now has 3 rows moves to row 2.
    if (focus.node != kNone && !equations.empty())
        SetFocusedCell({std::min(focus.node, int(equations.size()) - 1), focus.column});
    PopDisableRedraw();
}

void QVxCustomEquationListCtrl::FitColumns()
{
    constexpr int kResultWidth = 40;
    if (!GetColumnCount())
        return;
    // A width of 400 gives 40, 240 and 120, which fills the list. At 100 each column gets the
    // minimum of 40, and together they are wider than the list.
    const int width = int(GetControlRect().right);
    SetColumnWidth(Result, kResultWidth);
    SetColumnWidth(Equation, std::max(kResultWidth, (width * 2 - 2 * kResultWidth) / 3));
    SetColumnWidth(Bound, std::max(kResultWidth, (width - kResultWidth) / 3));
}
