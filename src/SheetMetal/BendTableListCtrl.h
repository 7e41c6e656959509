// A bend table as the user sees it: a row for each angle, a column for each radius, and the corrections where they
// meet. Radii stand in the titles of their columns, which have no node.
#pragma once

#include "SheetMetal/UnfoldListCtrl.h"

class ZUxBendTableSheet;

class QVxBendTableListCtrl : public QVxUnfoldListCtrl
{
public:
    void ShowTable(const ZUxBendTableSheet* table); // null: nothing

    bool IsNumber(VEQxCellPosition cell) const; // there is one, also if it's a radius
    std::wstring GetNumber(VEQxCellPosition cell) const;
    void SetNumber(VEQxCellPosition cell, const std::wstring& text);
    RECT GetNumberRect(VEQxCellPosition cell) const; // in the list's window; empty while it's out of sight

    static std::wstring Format(double number);
};
