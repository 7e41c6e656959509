// The equations of an unfold rule as the user sees them: what an equation gives, how, and for which bends.
#pragma once

#include "SheetMetal/UnfoldListCtrl.h"

#include <span>

class ZUxCustomBoundedEquation;

class QVxCustomEquationListCtrl : public QVxUnfoldListCtrl
{
public:
    enum Column : int
    {
        Result,
        Equation,
        Bound,
    };

    void ShowEquations(std::span<const ZUxCustomBoundedEquation> equations, const std::wstring& result);
    void FitColumns(); // to the width of the list
};
