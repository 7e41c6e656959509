// Whoever has a list of sheet thicknesses, and something that goes with each of them. The list finds it as its parent.
#pragma once

#include <string>

class QVxThicknessListOwner
{
public:
    virtual void AddSheetForThickness(int formerRow, double thickness) = 0; // at the end; that row was the active one
    virtual void SetSheetThickness(int row, double thickness) = 0;
    virtual void OnThicknessRowDeleted(int row) = 0;
    virtual void FillBendTable() = 0;                                     // for the active row
    virtual std::wstring WithoutUnit(const std::wstring& text) const = 0; // that of the table, behind a number
    // Takes the value of a cell that is being edited. A wrong one is told, when the user shall see that, and not taken;
    // the editor stays open then, unless it is to close.
    virtual bool CommitBendTableEdit(bool showMessages, bool closesEditor) = 0;

protected:
    ~QVxThicknessListOwner() = default;
};
