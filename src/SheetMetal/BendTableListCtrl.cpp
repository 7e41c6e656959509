/*
 * Fills a list with a bend table and gives access to its numbers by position. Radii are column
 * titles, addressed with the node kNone, while angles and corrections are ordinary cells. The
 * methods for one number hide that difference, so the code that edits them can treat all alike.
 * ShowTable builds everything anew, and SetNumber changes a single text without touching the table
 * it came from.
 */
#include "SheetMetal/BendTableListCtrl.h"

#include "Control/Common/ApplicationFont.h"
#include "ZuKy/BendTable.h"

static constexpr COLORREF kHeadingColor = RGB(225, 225, 255);

void QVxBendTableListCtrl::ShowTable(const ZUxBendTableSheet* table)
{
    constexpr int kLettersPerColumn = 10;
    const VEQxFont font = GetApplicationFontNameAndSize();
    // Fonts below 9 points count as 9: the width is 90 for 8 points and 120 for 12.
    const int width = kLettersPerColumn * std::max(font.points, 9);
    // Noted before the columns go, and restored below if the new table still has that cell.
    const VEQxCellPosition focus{GetFocusedNode(), GetFocusedColumn()};
    PushDisableRedraw();
    ClearColumns();
    if (table) {
        AddColumn({.caption = {}, .width = width, .isFixed = true});
        for (const double radius : table->GetRadii())
            AddColumn({.caption = Format(radius), .width = width});
        for (size_t angle = 0; angle < table->GetAngles().size(); ++angle) {
            const int row = AddNode(kNone, Format(table->GetAngles()[angle]));
            SetRowFont(row, font);
            SetCellBackColor(row, 0, kHeadingColor);
            for (size_t radius = 0; radius < table->GetRadii().size(); ++radius)
                SetCellValue(row, int(radius) + 1, Format(table->GetCell(angle, radius)));
        }
        if (HasNode(focus.node) && HasColumn(focus.column))
            SetFocusedCell(focus);
    }
    PopDisableRedraw();
}

// Gives six decimals, so 0.03125 becomes "0.031250" and further digits are lost. The text is for
// showing and copying, not for keeping a number exactly.
std::wstring QVxBendTableListCtrl::Format(double number)
{
    wchar_t text[400]; // the longest number has 309 digits before the point
    std::swprintf(text, std::size(text), L"%f", number);
    return text;
}

bool QVxBendTableListCtrl::IsNumber(VEQxCellPosition cell) const
{
    // The corner is the one title without a number.
    return HasColumn(cell.column) && (cell.node == kNone ? cell.column > 0 : HasNode(cell.node));
}

std::wstring QVxBendTableListCtrl::GetNumber(VEQxCellPosition cell) const
{
    return cell.node == kNone ? GetColumn(cell.column).caption : GetCellValue(cell.node, cell.column);
}

void QVxBendTableListCtrl::SetNumber(VEQxCellPosition cell, const std::wstring& text)
{
    if (cell.node == kNone)
        SetColumnCaption(cell.column, text);
    else
        SetCellValue(cell.node, cell.column, text);
}

RECT QVxBendTableListCtrl::GetNumberRect(VEQxCellPosition cell) const
{
    return cell.node == kNone ? GetHeaderRect(cell.column) : GetCellRect(cell.node, cell.column);
}
