/*
 * Adds a unit to expressions that evaluate to a bare value and leaves the rest to the parser.
 */
#include "Control/DocumentSettings/SettingEdit.h"

#include "WyKernel/UnitEquationParser.h"

std::wstring QVxNameUnits(const std::wstring& text, const KYxUnitContext& context, const KYxUnitComplex& unit)
{
    const KYxExprTreePtr tree = KYxUnitEquationParser::ParseExpression(text, context);
    KYxQuantity value;
    if (!tree || tree->Evaluate(context, value).IsError() || !value.isBare)
        return KYxUnitEquationParser::NameUnits(text, context);
    // With mm, 5 becomes "5 mm" and 2+3 becomes "(2+3)*1 mm"; the brackets make the unit cover the
    // whole sum.
    const bool isNumber = dynamic_cast<const KYxExprNumeric*>(tree.get()) != nullptr;
    return (isNumber ? text + L" " : L"(" + text + L")*1 ") + unit.GetText();
}
