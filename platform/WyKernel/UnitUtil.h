// Values as texts and texts as values, the way that every value field and dialog does it.
#pragma once

#include "WyKernel/ExprTree.h"

class KYxFragment;

namespace KYxUnitUtil {

enum EEquation : int
{
    NotAnEquation = 0,
    NumberEquation = 1, // one number, with or without a unit
    ExpressionEquation = 2,
};

// "name = expression", where the name may be missing.
struct Equation
{
    std::wstring name, expression;
};
Equation SplitEquation(std::wstring_view text);

// Evaluates a text. A number without a unit is meant in the expected one; any other text succeeds whatever its unit is,
// and tells it: the caller says what is wrong with "50 deg" in a length field. "name = expression" is an equation only
// where renaming is allowed.
EEquation IsValidEqn(std::wstring_view text, double& value, const KYxUnitContext& context,
                     const KYxUnitComplex* expected, KYxUnitComplex* unit, bool allowRename);
// With the parameters of a fragment.
EEquation IsValidEqn(std::wstring_view text, double& value, const TQuRef<KYxUnitManager>& units,
                     const TQuRef<KYxFragment>& fragment, const KYxUnitComplex* expected, KYxUnitComplex* unit,
                     bool allowRename);

// Whether the text is a value of the expected unit.
bool EqnIsDouble(std::wstring_view text, double& value, const KYxUnitContext& context, const KYxUnitComplex* expected);
bool EqnIsDouble(std::wstring_view text, double& value, const TQuRef<KYxUnitManager>& units,
                 const TQuRef<KYxFragment>& fragment, const KYxUnitComplex* expected);

// "mm", "kg/m^3", "N m": whether the text names a unit and nothing else.
bool ParseUnit(std::wstring_view text, KYxUnitComplex& unit);
std::wstring DescribeUnit(const KYxUnitComplex& unit); // for messages: "in mm", "without a unit"

// The value in the target unit with its name; a source unit says what the value is in, none that it is as inside.
// Precision −1 is that of the context.
std::wstring ConvertAndDisplayDouble(const KYxUnitContext& context, const KYxUnitComplex* source,
                                     const KYxUnitComplex& target, double value, int precision = -1);
// What a text comes to, as a value in the expected unit; false when it is no equation of that unit.
bool ConvertAndDisplayString(const KYxUnitContext& context, const KYxUnitComplex& expected, std::wstring_view text,
                             std::wstring& result);

enum EFormatUnits : int
{
    Metres = 0,
    Inches = 1,
    Radians = 2,
    Degrees = 3,
};
// A value that is given in the unit, with that many decimals, zeros too. The factor is that of the unit's prefix: 0.001
// for millimetres.
std::wstring Format(const KYxUnitContext& context, double value, double factor, EFormatUnits units, bool withUnit,
                    int precision);
std::wstring FormatNumeric(const KYxUnitContext& context, double value, int precision = -1); // without a unit
// A length, given as it is inside, in the document's unit or in feet and inches. What is no fraction of 128ths keeps
// its decimals.
std::wstring FormatLength(const KYxUnitContext& context, double value, KYxUnit::EnglishLengthDisplay display);

// The nearest whole number. Halves go away from zero, also those that computing has moved by a hair: 2.15 cm are
// 21.499999999999996 mm.
double Round(double value);
// Without what solving has left: a sketch is 100.000000012 mm long where it was meant to be 100 mm.
double RoundRest(double value);
// Puts the sign of the value before its text, unless nothing is left of it: "0 in", and not "-0 in".
std::wstring WithSign(double value, std::wstring text);

// A text as a tree with its value; null when it is no equation.
KYxExprTreePtr CreateExpressionNumeric(std::wstring_view text, const KYxUnitContext& context,
                                       const KYxUnitComplex* expected, double& value);

// Makes a parameter in the fragment. A number without a unit is meant in the given one, without one in the document's.
JAxResult CreateRealAndEqn(std::wstring_view text, const KYxUnitContext& context, const TQuRef<KYxFragment>& fragment,
                           const KYxUnitComplex* unit, const std::wstring& name, TQuRef<KYxReal>& real);
JAxResult CreateAngleAndEqn(std::wstring_view text, const KYxUnitContext& context, const TQuRef<KYxFragment>& fragment,
                            const std::wstring& name, TQuRef<KYxReal>& real);

// The lookup of a fragment's parameters; its data is the fragment.
KYxReal* CurrentVariableLookupFn(const std::wstring& name, void* fragment);
KYxExternalVariableLookupFunctionCtx LookupIn(const TQuRef<KYxFragment>& fragment);

} // namespace KYxUnitUtil
