/*
 * Turns typed texts into values and values into texts. Going in, a text is split at its "=",
 * parsed into a tree and evaluated in a context, and IsValidEqn is the step that the other readers
 * build on. Going out, FormatNumeric rounds and writes the digits by the context's display
 * settings, and the length and unit formats add fractions, signs and names to that. Where other
 * settings are needed, they are changed in a copy of the context, so the caller's stays as it is.
 */
#include "WyKernel/UnitUtil.h"

#include "JAx/Message.h"
#include "Windows/Text/TypedNumber.h"
#include "WyKernel/FractionText.h"
#include "WyKernel/Fragment.h"
#include "WyKernel/Resources.h"
#include "WyKernel/UnitConversion.h"
#include "WyKernel/UnitEquationParser.h"

#include <cstdlib>
#include <cwctype>
#include <fmt/format.h>

namespace {

std::wstring_view Trim(std::wstring_view text)
{
    while (!text.empty() && std::iswspace(text.front()))
        text.remove_prefix(1);
    while (!text.empty() && std::iswspace(text.back()))
        text.remove_suffix(1);
    return text;
}

// The expression of "name = expression"; empty when the name is not allowed.
std::wstring SkipName(std::wstring_view text, bool allowRename)
{
    const KYxUnitUtil::Equation equation = KYxUnitUtil::SplitEquation(text);
    // "d = 5" comes back empty where renaming isn't allowed. "= 5" has an empty name and passes
    // either way.
    const bool isAllowed = equation.name.empty() || (allowRename && KYxUnitEquationParser::IsValidName(equation.name));
    return isAllowed ? equation.expression : std::wstring();
}

KYxUnitContext ContextOf(const TQuRef<KYxUnitManager>& units, const TQuRef<KYxFragment>& fragment)
{
    KYxUnitContext context(units);
    // The context gets a bare pointer, so the fragment has to live as long as the context is used.
    context.SetLookupFnCtx(KYxUnitUtil::LookupIn(fragment));
    return context;
}

} // namespace

KYxUnitUtil::Equation KYxUnitUtil::SplitEquation(std::wstring_view text)
{
    const std::wstring typed = WithTypedSigns(text);
    // Only the first "=" splits: "a = b = 2" gives the name "a" and the expression "b = 2".
    const size_t equals = typed.find(L'=');
    if (equals == std::wstring::npos)
        return {{}, typed};
    const std::wstring_view all = typed;
    return {std::wstring(Trim(all.substr(0, equals))), std::wstring(Trim(all.substr(equals + 1)))};
}

KYxUnitUtil::EEquation KYxUnitUtil::IsValidEqn(std::wstring_view text, double& value, const KYxUnitContext& context,
                                               const KYxUnitComplex* expected, KYxUnitComplex* unit, bool allowRename)
{
    if (!context.DisplaySettings())
        return NotAnEquation;
    const KYxExprTreePtr tree = KYxUnitEquationParser::ParseExpression(SkipName(text, allowRename), context);
    KYxQuantity result;
    // Names are looked up here, not while parsing. On failure neither value nor unit has been
    // written.
    if (!tree || tree->Evaluate(context, result).IsError())
        return NotAnEquation;
    // A bare "5" where mm is expected is taken as 5 mm and made internal, so that In() below gives
    // 5 again. With no expected unit, or an empty one, it stays a plain number.
    if (result.isBare) {
        result.unit = expected && !expected->IsEmpty() ? *expected : KYxUnitComplex(KYxUnitSimple::Constant);
        result.value = KYxUnitConversion::ToInternal(result.unit, result.value);
    }
    // In the expected unit, or as it is inside when none is given. Dimensions aren't compared
    // here; that is left to EqnIsDouble or to the caller, who gets the unit.
    value = expected ? result.In(*expected) : result.value;
    if (unit)
        *unit = result.unit;
    // The root of the tree decides, not the result: a sum of two numbers is an expression.
    return dynamic_cast<const KYxExprNumeric*>(tree.get()) ? NumberEquation : ExpressionEquation;
}

KYxUnitUtil::EEquation KYxUnitUtil::IsValidEqn(std::wstring_view text, double& value,
                                               const TQuRef<KYxUnitManager>& units, const TQuRef<KYxFragment>& fragment,
                                               const KYxUnitComplex* expected, KYxUnitComplex* unit, bool allowRename)
{
    return IsValidEqn(text, value, ContextOf(units, fragment), expected, unit, allowRename);
}

bool KYxUnitUtil::EqnIsDouble(std::wstring_view text, double& value, const KYxUnitContext& context,
                              const KYxUnitComplex* expected)
{
    // IsValidEqn also writes a result for the wrong kind of unit. The local keeps the caller's
    // value untouched when "50 deg" is refused for a length. Only dimensions have to agree, so "2
    // in" passes where mm is expected, and without an expected unit anything that evaluates does.
    double result = 0;
    KYxUnitComplex unit;
    if (!IsValidEqn(text, result, context, expected, &unit, false) ||
        (expected && unit.BaseType() != expected->BaseType()))
        return false;
    value = result;
    return true;
}

bool KYxUnitUtil::EqnIsDouble(std::wstring_view text, double& value, const TQuRef<KYxUnitManager>& units,
                              const TQuRef<KYxFragment>& fragment, const KYxUnitComplex* expected)
{
    return EqnIsDouble(text, value, ContextOf(units, fragment), expected);
}

std::wstring KYxUnitUtil::DescribeUnit(const KYxUnitComplex& unit)
{
    return unit.BaseType() == KYxDimension{} ? JAx::LoadJAxMessage(MSG_KY_WITHOUT_UNIT)
                                             : JAx::LoadJAxMessage(MSG_KY_IN_UNIT, unit.GetText());
}

bool KYxUnitUtil::ParseUnit(std::wstring_view text, KYxUnitComplex& unit)
{
    return KYxUnitEquationParser::ParseUnit(text, unit);
}

std::wstring KYxUnitUtil::ConvertAndDisplayDouble(const KYxUnitContext& context, const KYxUnitComplex* source,
                                                  const KYxUnitComplex& target, double value, int precision)
{
    KYxUnitContext own = context;
    // Both precisions are set because the target may be an angle or anything else.
    if (KYxUnitDisplaySettings* settings = own.DisplaySettings(); settings && precision >= 0)
        settings->linearPrecision = settings->angularPrecision = static_cast<uint16_t>(precision);
    return target.ReconstructString(own, source ? KYxUnitConversion::ToInternal(*source, value) : value,
                                    KYxUnitSimple::ValueWithUnit);
}

bool KYxUnitUtil::ConvertAndDisplayString(const KYxUnitContext& context, const KYxUnitComplex& expected,
                                          std::wstring_view text, std::wstring& result)
{
    double value = 0;
    if (!EqnIsDouble(text, value, context, &expected))
        return false;
    result = ConvertAndDisplayDouble(context, nullptr, expected, value);
    return true;
}

double KYxUnitUtil::Round(double value)
{
    // The hair grows with the number, as the error of computing does: for 21.499999999999996 the
    // limit is about 0.49999999998, so it goes to 22. The cap takes hold from 1e9 on. Without it
    // the limit would be down to 0 at 5e11, and whole numbers would go up by one.
    constexpr double kHair = 1e-12, kMostHair = 1e-3;
    const double size = std::abs(value), whole = std::floor(size);
    const bool isUp = size - whole >= 0.5 - std::min(size * kHair, kMostHair);
    return std::copysign(whole + isUp, value);
}

std::wstring KYxUnitUtil::WithSign(double value, std::wstring text)
{
    // The text has to be that of the size alone, since a minus already in it would stand twice.
    if (value < 0 && text.find_first_of(L"123456789") != std::wstring::npos)
        text.insert(0, 1, L'-');
    return text;
}

double KYxUnitUtil::RoundRest(double value)
{
    // Rounds to significant digits, not decimals. 100.000000012 is 100 with seven and with nine
    // digits, so 100 was meant. 100.00001 is 100 with seven but 100.00001 with nine, so it stays
    // as it is.
    const auto round = [&](int digits) { return std::strtod(fmt::format("{:.{}g}", value, digits).c_str(), nullptr); };
    constexpr int kMostMeant = 7, kExact = 9;
    const double meant = round(kMostMeant);
    return meant == round(kExact) ? meant : value;
}

std::wstring KYxUnitUtil::FormatNumeric(const KYxUnitContext& context, double value, int precision)
{
    const KYxUnitDisplaySettings settings =
        context.DisplaySettings() ? *context.DisplaySettings() : KYxUnitDisplaySettings();
    // The precision for angles isn't looked at here; who writes an angle has to pass it.
    const int decimals = precision < 0 ? settings.linearPrecision : precision;

    constexpr double kMost = 1e15; // beyond 15 digits there is nothing but noise
    std::string digits;
    if (settings.fullValue || std::abs(value) >= kMost) {
        digits = fmt::format("{:.15g}", RoundRest(value));
    } else {
        const int shown = std::min(decimals, 40);
        const double scale = std::pow(10, shown), scaled = value * scale;
        // Round() works on the scaled number, so that a half goes up even if its double lies just
        // below: 2.675 with two decimals is 2.68, where fmt alone would write 2.67. If scaling
        // reaches 1e15, the value goes to fmt as it is.
        digits = fmt::format("{:.{}f}", std::abs(scaled) < kMost ? Round(scaled) / scale : value, shown);
    }

    // Zeros may only go behind a point and without an exponent: "100" would become "1", and
    // "1.5e+20" would become "1.5e+2".
    const bool hasPoint = digits.find('.') != std::string::npos && digits.find('e') == std::string::npos;
    if (hasPoint && !settings.trailingZeros) {
        digits.erase(digits.find_last_not_of('0') + 1);
        if (digits.back() == '.')
            digits.pop_back();
    }
    // −0.0004 with three decimals has become "-0.000" and loses its sign.
    if (digits.starts_with('-') && digits.find_first_of("123456789") == std::string::npos)
        digits.erase(0, 1);
    // start is 1 behind a minus, so "-0.5" becomes "-.5". A lone "0" has no point and stays.
    if (const size_t start = digits.starts_with('-'); !settings.leadingZeros && digits.compare(start, 2, "0.") == 0)
        digits.erase(start, 1);
    // Comes last because the steps above look for a point.
    if (!settings.decimalPoint)
        std::ranges::replace(digits, '.', ',');
    return std::wstring(digits.begin(), digits.end());
}

std::wstring KYxUnitUtil::Format(const KYxUnitContext& context, double value, double factor, EFormatUnits units,
                                 bool withUnit, int precision)
{
    // In the order of EFormatUnits, which is the index. The factor only picks the name that is
    // written; the value isn't multiplied by it.
    constexpr KYxUnitSimple::ECode codes[] = {KYxUnitSimple::Metre, KYxUnitSimple::Inch, KYxUnitSimple::Radian,
                                              KYxUnitSimple::Degree};
    KYxUnitContext own = context;
    if (KYxUnitDisplaySettings* settings = own.DisplaySettings())
        settings->trailingZeros = true;
    const std::wstring number = FormatNumeric(own, value, precision);
    return withUnit ? number + L" " + KYxUnitSimple(codes[units], factor).GetText() : number;
}

// Of a number that isn't negative. What is no fraction keeps its decimals.
static std::wstring WriteFraction(const KYxUnitContext& units, double number)
{
    constexpr int kFinest = 7; // 128ths
    // 0.375 is 48 parts and is written as a fraction; 0.3 is 38.4 parts and keeps its decimals.
    // The tolerance takes up what converting units has left.
    const double parts = std::ldexp(number, kFinest);
    return std::abs(std::round(parts) - parts) > 1e-7 || parts > 1e12 ? KYxUnitUtil::FormatNumeric(units, number)
                                                                      : KYxUnitUtil::FormatFraction(number, kFinest);
}

std::wstring KYxUnitUtil::FormatLength(const KYxUnitContext& context, double value,
                                       KYxUnit::EnglishLengthDisplay display)
{
    const double size = std::abs(value);
    const KYxUnitSimple inch(KYxUnitSimple::Inch), foot(KYxUnitSimple::Foot), unit = context.System().Length();
    switch (display) {
    case KYxUnit::Fractional:
        return WithSign(value, WriteFraction(context, size / unit.InternalFactor())) + L" " + unit.GetText();
    case KYxUnit::FeetAndInches: {
        constexpr double kHair = 1e-9;
        // Without the hair, 3 feet that computing has left just below 3 would count as 2 feet and
        // 12 inches. The rest can then fall just below zero, which max() catches.
        const double feet = std::floor(size / foot.InternalFactor() + kHair);
        const double rest = std::max(size - feet * foot.InternalFactor(), 0.0) / inch.InternalFactor();
        const std::wstring inches = WriteFraction(context, rest);
        // Compares texts, since it is writing that rounds: with three decimals, 5 feet 11.9999
        // inches would read 5' 12" and becomes 6' 0".
        const bool isFoot = inches == FormatNumeric(context, 12); // rounded up to it
        return WithSign(value, FormatNumeric(context, feet + isFoot, 0) + L"' " + (isFoot ? L"0" : inches) + L"\"");
    }
    default:
        return FormatNumeric(context, value / unit.InternalFactor()) + L" " + unit.GetText();
    }
}

KYxExprTreePtr KYxUnitUtil::CreateExpressionNumeric(std::wstring_view text, const KYxUnitContext& context,
                                                    const KYxUnitComplex* expected, double& value)
{
    // Parsing alone would let unknown names through, so the text is evaluated before its tree is
    // handed out. A text with a name before "=" is refused.
    if (!IsValidEqn(text, value, context, expected, nullptr, false))
        return nullptr;
    return KYxUnitEquationParser::ParseExpression(text, context);
}

JAxResult KYxUnitUtil::CreateRealAndEqn(std::wstring_view text, const KYxUnitContext& context,
                                        const TQuRef<KYxFragment>& fragment, const KYxUnitComplex* unit,
                                        const std::wstring& name, TQuRef<KYxReal>& real)
{
    // The context only serves for the length unit when none is given. The fragment is used without
    // a test, so it has to be there.
    return fragment->NewDimension(name, text, unit ? *unit : KYxUnitComplex(context.System().Length()), real);
}

JAxResult KYxUnitUtil::CreateAngleAndEqn(std::wstring_view text, const KYxUnitContext& context,
                                         const TQuRef<KYxFragment>& fragment, const std::wstring& name,
                                         TQuRef<KYxReal>& real)
{
    return fragment->NewDimension(name, text, context.System().Angle(), real);
}

KYxReal* KYxUnitUtil::CurrentVariableLookupFn(const std::wstring& name, void* fragment)
{
    // The cast from void* checks nothing: the data has to be a KYxFragment, or null, for which no
    // name is found. The caller doesn't own the result.
    return fragment ? TQuRefCast<KYxReal>(static_cast<KYxFragment*>(fragment)->FindVariable(name)).get() : nullptr;
}

KYxExternalVariableLookupFunctionCtx KYxUnitUtil::LookupIn(const TQuRef<KYxFragment>& fragment)
{
    return {CurrentVariableLookupFn, fragment.get()};
}
