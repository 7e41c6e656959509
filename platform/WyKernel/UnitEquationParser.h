// Reads expressions: "25 mm", "d0 * 2 + 1/8 in", "sqrt(Width^2 + 9 mm^2)", "5' 3 1/2\"".
#pragma once

#include "WyKernel/ExprTree.h"

#include <map>

class KYxUnitEquationParser
{
public:
    // Null, with the error, when the text is no expression. Names are only looked up when the tree is evaluated.
    static KYxExprTreePtr ParseExpression(std::wstring_view text, const KYxUnitContext& context,
                                          JAxResult* error = nullptr);

    // Whether the text is an expression that names no parameters.
    static bool ParseSimpleExpression(std::wstring_view text, const KYxUnitContext& context);

    // The same with the document's unit behind each number that goes by it: "d0 + 5" is "d0 + 5 mm", and stays as long
    // when the document has other units. What comes to a number without a unit is meant in the expected one: "5" is
    // "5 mm" too.
    static std::wstring NameUnits(std::wstring_view text, const KYxUnitContext& context,
                                  const KYxUnitComplex& expected);

    // "mm", "kg/m^3", "N m", and nothing else.
    static bool ParseUnit(std::wstring_view text, KYxUnitComplex& unit);

    // Whether the text can name a parameter: letters, digits and "_", no digit first, not a function or constant.
    static bool IsValidName(std::wstring_view name);
    static bool Names(std::wstring_view text, std::wstring_view parameter); // whether the expression does

    // The expression after parameters were renamed, or one got its first name. They may take over names from each
    // other. What else has such a name keeps its meaning: beside a parameter "mm" a stiffness is "9 N mm^-1" and not "9
    // N/mm". A text that is no expression stays.
    using NewNames = std::map<std::wstring, std::wstring, std::less<>>;
    static std::wstring ReplaceNames(std::wstring_view text, const NewNames& names);
    static std::wstring ReplaceName(std::wstring_view text, std::wstring_view old, std::wstring_view name)
    {
        return ReplaceNames(text, {{std::wstring(old), std::wstring(name)}});
    }
};
