// The bounds of custom equations, as the page and the dialog of a bound need them.
#include "SheetMetal/SheetMetalUnfoldStylePage.h"
#include "WyKernel/UnitUtil.h"
#include "ZOSrv/SceneDoc.h"
#include "ky/Component/Component.h"

// Number "0", operator 1, variable β, operator 0 and number "90 deg" give "0≤ β <90 deg"; without
// numbers the same bound is "≤ β <". An operator outside the table gives false and leaves the text
// as it was.
bool QVxSheetMetalUnfoldStylePage::BuildBoundText(const ZUxCustomBoundedEquation& equation, bool withNumbers,
                                                  std::wstring& text)
{
    // Indexed by the operator values of ZUxCustomBoundedEquation, so the order must follow them.
    constexpr const wchar_t* kOperators[] = {L"<", L"≤", L"=", L""};
    const int first = equation.GetFirOperator(), last = equation.GetLastOperator();
    if (std::min(first, last) < 0 || std::max(first, last) >= int(std::size(kOperators)))
        return false;
    text.clear();
    if (withNumbers && first != ZUxCustomBoundedEquation::NoBound)
        text = equation.GetFirNumber();
    // The brackets make a wstring first, since two plain character pointers can't be added.
    text += kOperators[first] + (L" " + equation.GetVariable()) + L" " + kOperators[last];
    if (withNumbers && last != ZUxCustomBoundedEquation::NoBound)
        text += equation.GetLastNumber();
    return true;
}

// At least one side must have a bound, and a bound must work out to zero or more in the given
// unit. The number of a side without a bound isn't looked at.
bool QVxSheetMetalUnfoldStylePage::IsBoundValid(const ZUxCustomBoundedEquation* equation, const ZOxSceneDoc* document,
                                                const KYxUnitComplex* unit)
{
    using Equation = ZUxCustomBoundedEquation;
    const TQuRef<KYxComponent> component = document ? KYxComponent::Of(document->GetTQuDb()) : nullptr;
    if (!equation || !component || !unit)
        return false;
    const auto evaluate = [&](const std::wstring& text, double& value) {
        return KYxUnitUtil::EqnIsDouble(text, value, component->GetUnitManager(), component->GetFragment(), unit) &&
               value >= 0;
    };
    const int first = equation->GetFirOperator(), last = equation->GetLastOperator();
    const bool isFirstBound = first != Equation::NoBound, isLastBound = last != Equation::NoBound;
    double lower = 0, upper = 0;
    if ((!isFirstBound && !isLastBound) || (isFirstBound && !evaluate(equation->GetFirNumber(), lower)) ||
        (isLastBound && !evaluate(equation->GetLastNumber(), upper)))
        return false;
    if (!isFirstBound || !isLastBound)
        return true;
    constexpr double kEqual = 1e-6;
    // Equal numbers leave a single value, which a strict operator would shut out: 5 ≤ β ≤ 5
    // passes, 5 < β ≤ 5 doesn't.
    if (std::abs(lower - upper) <= kEqual)
        return first != Equation::Less && last != Equation::Less;
    // The variable can't equal two different numbers, so 5 = β = 10 fails, while 5 = β ≤ 10
    // passes.
    return lower < upper && (first != Equation::Equal || last != Equation::Equal);
}
