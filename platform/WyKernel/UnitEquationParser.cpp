/*
 * Turns the text of an equation into a tree and computes it with units. ReadExpression settles
 * what the commas mean and lets a Reader build the Terms, which throws Failure where the text is
 * no expression. ParseExpression catches that and hands out a plain number as KYxExprNumeric,
 * anything else as an Expression, which keeps text and Terms and looks parameters up whenever it
 * is evaluated. Values in between are internal ones, marked when they are bare numbers or
 * differences of temperatures. NameUnits and ReplaceNames edit the text itself, at places that the
 * Reader noted.
 */
#include "WyKernel/UnitEquationParser.h"

#include "Windows/Text/TypedNumber.h"
#include "WyKernel/Real.h"
#include "WyKernel/Resources.h"
#include "WyKernel/UnitConversion.h"
#include "WyKernel/UnitUtil.h"

#include <charconv>
#include <cwctype>
#include <functional>
#include <map>
#include <numbers>
#include <ranges>

namespace {

// Reading, evaluating and destroying terms are recursive, so this bounds the stack they take. A
// text nested deeper is refused as no expression.
constexpr int kDeepest = 200; // parentheses, signs and powers inside one another
constexpr std::wstring_view kMin = L"min", kMax = L"max", kPi = L"PI";

// The inner value includes the offset of the unit, so it is mirrored at that zero: 2 * 273.15 −
// 278.15 = 268.15, which is −5 degC. Where the zero is 0 this is plain −value.
double Negate(const KYxUnitComplex& unit, double value) // "-5 degC" lies 10 degrees below "5 degC"
{
    return 2 * KYxUnitConversion::ZeroOf(unit) - value;
}

// A function of exactly one argument. The kind of argument decides in Call which dimension is
// accepted and which unit the result gets. What compute receives is an inner value, so angles
// arrive in radians.
struct Function
{
    enum EArgument
    {
        Angle,   // gives a plain number
        Plain,   // a plain number gives one
        Inverse, // a plain number gives an angle
        Any,     // gives a value of the same unit
        Root,    // gives a value of the unit's root
    };

    std::wstring_view name;
    EArgument argument;
    double (*compute)(double);
};

constexpr Function kFunctions[] = {
    {L"sin", Function::Angle, std::sin},     {L"cos", Function::Angle, std::cos},
    {L"tan", Function::Angle, std::tan},     {L"asin", Function::Inverse, std::asin},
    {L"acos", Function::Inverse, std::acos}, {L"atan", Function::Inverse, std::atan},
    {L"sqrt", Function::Root, std::sqrt},    {L"abs", Function::Any, std::fabs},
    {L"exp", Function::Plain, std::exp},     {L"ln", Function::Plain, std::log},
    {L"log", Function::Plain, std::log10},   {L"floor", Function::Plain, std::floor},
    {L"ceil", Function::Plain, std::ceil},   {L"round", Function::Plain, std::round},
};

// Null for min and max too, although IsFunction accepts them. Primary tells by this how many
// arguments are allowed, and Call deals with those two before it looks here.
const Function* FindFunction(std::wstring_view name)
{
    const auto found = std::ranges::find(kFunctions, name, &Function::name);
    return found == std::end(kFunctions) ? nullptr : found;
}

bool IsFunction(std::wstring_view name)
{
    return FindFunction(name) || name == kMin || name == kMax;
}
// Just the ASCII digits, since TakeNumber narrows them to char.
bool IsDigit(wchar_t c)
{
    return c >= L'0' && c <= L'9';
}
// What iswalpha accepts depends on the C locale; the other two are letters in any.
bool IsLetter(wchar_t c)
{
    return std::iswalpha(c) || c == L'_' || c == L'µ';
}

// A node of the tree. Sums and products have at least two parts, a function its arguments, a power
// its base and exponent, Negative and Inverse one part.
struct Term
{
    enum EKind
    {
        Number,
        Name,
        Function,
        Sum,
        Product,
        Power,
        Negative,
        Inverse, // only inside a product: what it is divided by
    };

    EKind kind;
    std::vector<Term> parts;
    // Empty for a number typed in digits, but "PI" for the constant: such a Number can't simply
    // have a unit written behind it.
    std::wstring name;
    KYxQuantity number;
    KYxUnit::EnglishLengthDisplay display = KYxUnit::Decimal; // of a number
    // Stays 0 for sums, products and signs. Who needs a place there goes down to their parts, as
    // NameUnit does.
    size_t end = 0;                                           // of a number, name, function or power in the text
};

// Recursive descent: Sum calls Product, that calls Signed, that calls Primary, and Primary calls
// Sum for what is in parentheses or an argument. All share m_at, the place of the next character.
// A Reader serves for one pass over its text and is dropped after a Failure.
class Reader
{
public:
    struct Failure // the text is no expression
    {
    };

    using NameTest = std::function<bool(const std::wstring&)>;

    // Places in m_text are later used as places in the caller's text, by NameUnits and
    // ReplaceNames. So the signs have to be replaced one character for one.
    Reader(std::wstring_view text, bool decimalComma, NameTest isParameter)
        : m_text(WithTypedSigns(text)), m_decimalComma(decimalComma), m_isParameter(std::move(isParameter))
    {
    }

    // What remains behind a complete sum is noticed only here, such as the parenthesis in "5 mm)".
    Term ReadAll()
    {
        Term term = Sum();
        Expect(AtEnd());
        return term;
    }

    // Units behind an operator, which a parameter of that name would replace: "/mm^2".
    struct FurtherUnit
    {
        std::wstring name;
        size_t start, end;
    };
    const std::vector<FurtherUnit>& GetFurtherUnits() const { return m_furtherUnits; }

    KYxUnitComplex ReadUnit()
    {
        KYxUnitComplex unit;
        Expect(TakeUnit(unit));
        TakeFurtherUnits(unit);
        Expect(AtEnd());
        return unit;
    }

private:
    // Counts the calls that are open. If the constructor throws, the destructor doesn't run and
    // the count stays one too high, which doesn't matter as the Reader is given up then.
    class Depth
    {
    public:
        explicit Depth(int& depth) : m_depth(depth) { Expect(++depth <= kDeepest); }
        ~Depth() { --m_depth; }

    private:
        int& m_depth;
    };

    static void Expect(bool met)
    {
        if (!met)
            throw Failure();
    }

    // Skips blanks for good, even if the character is then not taken. Who needs the end of what
    // was read calls End, and who goes back restores m_at.
    wchar_t Peek()
    {
        while (m_at < m_text.size() && std::iswspace(m_text[m_at]))
            ++m_at;
        return m_at < m_text.size() ? m_text[m_at] : L'\0';
    }
    // The place is compared as well, since a null character within the text looks like the end to
    // Peek.
    bool AtEnd() { return Peek() == L'\0' && m_at == m_text.size(); }
    bool Take(wchar_t c)
    {
        if (Peek() != c)
            return false;
        ++m_at;
        return true;
    }
    // Empty when no letter comes next. Digits count from the second character on: "d0" is a name,
    // "2d" is none.
    std::wstring TakeName()
    {
        Peek();
        const size_t start = m_at;
        while (m_at < m_text.size() && (IsLetter(m_text[m_at]) || (m_at > start && IsDigit(m_text[m_at]))))
            ++m_at;
        return std::wstring(m_text.substr(start, m_at - start));
    }

    // Long sums and products are flat, so that only parentheses nest.
    Term Sum()
    {
        // A subtraction is a sum with a Negative part. Add relies on that to see which
        // temperatures are subtracted.
        Term sum{Term::Sum, {Product()}, {}, {}};
        for (;;) {
            if (Take(L'+'))
                sum.parts.push_back(Product());
            else if (Take(L'-'))
                sum.parts.push_back({Term::Negative, {Product()}, {}, {}});
            else
                return sum.parts.size() == 1 ? Term(std::move(sum.parts[0])) : sum;
        }
    }

    Term Product()
    {
        // The first factor and those behind "*" may be fractions with a unit: "2*1/8 in" is 2
        // times 0.125 in.
        Term product{Term::Product, {Signed()}, {}, {}};
        for (;;) {
            if (Take(L'*'))
                product.parts.push_back(Signed());
            else if (Take(L'/'))
                product.parts.push_back({Term::Inverse, {Signed(false)}, {}, {}});
            else
                return product.parts.size() == 1 ? Term(std::move(product.parts[0])) : product;
        }
    }

    // "-2^2" is −4. Behind "/" and "^" no fraction starts: "30 mm / 2 / 3 ul" is 5 mm.
    Term Signed(bool mayBeFraction = true)
    {
        // Parentheses, signs and exponents all come back through here, so that one count covers
        // them.
        const Depth depth(m_depth);
        if (Take(L'+'))
            return Signed(mayBeFraction);
        if (Take(L'-'))
            return {Term::Negative, {Signed(mayBeFraction)}, {}, {}};
        Term base = Primary(mayBeFraction);
        if (!Take(L'^'))
            return base;
        // The exponent is read by Signed again, so it may have a sign, and powers group from the
        // right: "2^3^2" is 2^9 = 512.
        Term power{Term::Power, {std::move(base), Signed(false)}, {}, {}};
        power.end = End();
        return power;
    }

    Term Primary(bool mayBeFraction)
    {
        // Parentheses leave no node of their own: "(5 mm)" gives the same Number as "5 mm".
        if (Take(L'(')) {
            Term inside = Sum();
            Expect(Take(L')'));
            return inside;
        }
        if (StartsNumber(Peek())) {
            Term number{Term::Number, {}, {}, {}};
            number.number = Literal(number.display, mayBeFraction);
            number.end = End();
            return number;
        }

        const std::wstring name = TakeName();
        Expect(!name.empty());
        // Bare like a typed number, so it takes the unit of its neighbours in a sum.
        if (name == kPi) {
            Term pi{Term::Number, {}, name, {std::numbers::pi, {}, true}};
            pi.end = End();
            return pi;
        }
        // Without a parenthesis behind it, the name of a function is read as that of a parameter.
        if (!IsFunction(name) || Peek() != L'(') {
            Term parameter{Term::Name, {}, name, {}};
            parameter.end = End();
            return parameter;
        }
        Expect(Take(L'('));
        const size_t start = m_at;
        Term call{Term::Function, {Sum()}, name, {}};
        // A semicolon separates in both ways of reading, a comma only where it isn't a decimal
        // one.
        while (Take(L';') || (!m_decimalComma && Take(L',')))
            call.parts.push_back(Sum());
        const bool isAlone = call.parts.size() == 1;
        // Where commas are decimal ones, "max(2,3)" rather means two values than 2.3.
        const bool isClear =
            !isAlone || !m_decimalComma || m_text.substr(start, m_at - start).find(L',') == m_text.npos;
        // Functions of the table take one argument, min and max one or more. With decimal commas
        // "max(2,3)" has a single argument with a comma in it and is refused, while "max(2,5; 3)"
        // passes.
        Expect(Take(L')') && (FindFunction(name) ? isAlone : isClear));
        call.end = End();
        return call;
    }

    // Peek may have moved m_at over blanks already. Text inserted at this place then stands
    // directly behind the term.
    size_t End() const // of what was read, without the blanks behind it
    {
        size_t end = m_at;
        while (end > 0 && std::iswspace(m_text[end - 1]))
            --end;
        return end;
    }

    bool StartsNumber(wchar_t c) const { return IsDigit(c) || c == L'.' || (m_decimalComma && c == L','); }

    // "5", "2.5 mm", "1/8 in", "3 1/2 in", "5' 3\"", "7.85 g/cm^3"
    KYxQuantity Literal(KYxUnit::EnglishLengthDisplay& display, bool mayBeFraction = true)
    {
        // The value is counted in the typed unit until the whole unit is known, and only then
        // converted.
        double value = TakeNumber();
        KYxUnitComplex unit;
        bool hasUnit = TakeUnit(unit);
        if (!hasUnit) {
            const size_t afterNumber = m_at;
            double numerator = 0, divisor = 1;
            // A second number without a unit between them must be a fraction: "3 1/2 in" is 3 +
            // 1/2 = 3.5 in, and "3 1" fails. The unit may be missing here, so "3 1/2" is a bare
            // 3.5.
            if (IsDigit(Peek())) {
                numerator = TakeNumber();
                Expect(TakeDivisor(divisor));
                value += numerator / divisor;
                display = KYxUnit::Fractional;
                hasUnit = TakeUnit(unit);
            } else if (mayBeFraction && TakeDivisor(divisor) && TakeUnit(unit)) {
                // Without the unit it is a division like any other: "1/8" as well as "10 mm / 2 mm".
                value /= divisor;
                display = KYxUnit::Fractional;
                hasUnit = true;
            } else {
                // TakeDivisor may have gone past the "/" and its number. They are given back, so
                // that Product divides by them.
                m_at = afterNumber;
            }
        }
        if (!hasUnit)
            return {value, {}, true};

        TakeFurtherUnits(unit);
        KYxQuantity literal{KYxUnitConversion::ToInternal(unit, value), unit, false};
        // A number behind a unit goes on with the same length: 5' 3" is 5 ft + 3 in, which is 63
        // in. A rest without a unit has another dimension and fails.
        if (IsDigit(Peek())) {
            const Depth depth(m_depth);
            const KYxQuantity rest = Literal(display);
            // Nobody counts in feet and millimetres: "1'250 mm" rather means 1250 mm.
            Expect(rest.unit.BaseType() == unit.BaseType() &&
                   rest.unit.GetSimpleUnit().IsImperialLength() == unit.GetSimpleUnit().IsImperialLength());
            literal.value += rest.value;
            display = KYxUnit::FeetAndInches;
        }
        return literal;
    }

    // Takes all characters that can belong to a number and leaves it to from_chars whether they
    // make one. That ignores the locale and knows only the point, so decimal commas become points
    // first.
    double TakeNumber()
    {
        const size_t start = m_at;
        while (m_at < m_text.size() && StartsNumber(m_text[m_at]))
            ++m_at;
        // An "e" belongs to the number only with digits behind it, as in "2e3" or "2e-3".
        // Otherwise it is left as the start of a name.
        if (m_at < m_text.size() && (m_text[m_at] == L'e' || m_text[m_at] == L'E')) {
            size_t exponent = m_at + 1;
            if (exponent < m_text.size() && (m_text[exponent] == L'+' || m_text[exponent] == L'-'))
                ++exponent;
            if (exponent < m_text.size() && IsDigit(m_text[exponent]))
                for (m_at = exponent; m_at < m_text.size() && IsDigit(m_text[m_at]);)
                    ++m_at;
        }
        std::string digits;
        for (const wchar_t c : m_text.substr(start, m_at - start))
            digits += c == L',' ? '.' : static_cast<char>(c);
        double value = 0;
        const auto [end, error] = std::from_chars(digits.data(), digits.data() + digits.size(), value);
        // The number has to use up all its characters, so "1.2.3" fails, and so does one too large
        // for a double, such as "1e999".
        Expect(error == std::errc() && end == digits.data() + digits.size());
        return value;
    }

    // False for a zero as well, so "1/0 in" is no fraction but a division. On false m_at may have
    // moved: the caller has to restore it or fail.
    bool TakeDivisor(double& divisor)
    {
        if (!Take(L'/') || !IsDigit(Peek()))
            return false;
        divisor = TakeNumber();
        return divisor != 0;
    }

    // A unit with its power: "mm", "'", "cm^3".
    bool TakeUnit(KYxUnitComplex& unit)
    {
        // Taken before the blanks are skipped, so that a failed attempt leaves nothing changed,
        // neither the place nor the unit.
        const size_t start = m_at;
        const wchar_t symbol = Peek();
        const bool isSymbol = symbol == L'\'' || symbol == L'"' || symbol == L'°';
        m_at += isSymbol;
        std::wstring name = isSymbol ? std::wstring(1, symbol) : TakeName();
        // A degree sign alone is a unit by itself; with C or F directly behind it, both make one
        // name.
        if (symbol == L'°' && m_at < m_text.size() && (m_text[m_at] == L'C' || m_text[m_at] == L'F'))
            name += TakeName();
        const KYxUnitSimple simple = KYxUnitSimple::FromText(name);
        if (!simple) {
            m_at = start;
            return false;
        }
        const size_t afterUnit = m_at;
        int exponent = 1;
        if (Take(L'^')) {
            const bool negative = Take(L'-');
            // Only a single digit belongs to the unit: "5 mm^2" is 5 square millimetres, while "(5
            // mm)^2" is 25. For "mm^12" or "mm^2.5" the "^" is left to Signed, which raises the
            // whole literal.
            if (IsDigit(Peek()) && (m_at + 1 == m_text.size() || !StartsNumber(m_text[m_at + 1])))
                exponent = (negative ? -1 : 1) * (m_text[m_at++] - L'0');
            else
                m_at = afterUnit;
        }
        unit.Combine(simple, exponent);
        return true;
    }

    // "N m", "kg/m^3". Behind an operator a parameter of that name comes first.
    void TakeFurtherUnits(KYxUnitComplex& unit)
    {
        for (;;) {
            const size_t start = m_at;
            // An operator counts for the next unit only, and a blank multiplies: "kg/m s" is kg
            // divided by m, times s.
            const bool divides = Take(L'/'), hasOperator = divides || Take(L'*');
            const size_t nameStart = m_at;
            const std::wstring name = TakeName();
            // A parenthesis means a call, such as "/ min(". Without an operator parameters aren't
            // asked, so in "5 N m" the m is a unit even if a parameter has that name.
            const bool isOther = name.empty() || Peek() == L'(' || (hasOperator && m_isParameter(name));
            m_at = nameStart;
            KYxUnitComplex next;
            if (isOther || !TakeUnit(next)) {
                // The operator is given back too, since it belongs to Product then: "5 mm *
                // Width".
                m_at = start;
                return;
            }
            unit.Combine(next, divides ? -1 : 1);
            // Begins at the operator, one before the name's side of it, and ends behind the power,
            // so that WithoutOperator gets the whole "/mm^2".
            if (hasOperator)
                m_furtherUnits.push_back({name, nameStart - 1, End()});
        }
    }

    std::wstring m_text;
    bool m_decimalComma;
    NameTest m_isParameter;
    std::vector<FurtherUnit> m_furtherUnits;
    size_t m_at = 0;
    int m_depth = 0;
};

void ForEachName(const Term& term, const std::function<void(const Term&)>& visit) // in the order of the text
{
    if (term.kind == Term::Name)
        visit(term);
    for (const Term& part : term.parts)
        ForEachName(part, visit);
}

// The same unit without its operator: " mm^-2" for "/mm^2". No parameter comes before that one.
std::wstring WithoutOperator(std::wstring unit)
{
    // The first character is the operator, see FurtherUnit. Dividing turns the sign of the power:
    // "/s" becomes " s^-1", "/s^-1" becomes " s^1", and "*m^2" just " m^2".
    const bool divides = unit[0] == L'/';
    unit[0] = L' ';
    const size_t power = unit.find(L'^');
    if (!divides)
        return unit;
    if (power == std::wstring::npos)
        return unit + L"^-1";
    if (const size_t minus = unit.find(L'-'); minus != std::wstring::npos)
        return unit.erase(minus, 1);
    return unit.insert(power + 1, L"-");
}

// Keeps the text as typed beside its terms. The ends noted in the terms are places in this text,
// so the two must stay together.
class Expression : public KYxExprTree
{
public:
    Expression(std::wstring_view text, Term root) : m_text(text), m_root(std::move(root)) {}

    JAxResult Evaluate(const KYxUnitContext& context, KYxQuantity& result) const override
    {
        const JAxResult error = Evaluate(m_root, context, result);
        // Divisions by zero, roots of negative numbers and overflows go through the inner steps as
        // infinity or NaN and are caught here, for the result as a whole.
        if (error.IsError() || std::isfinite(result.value))
            return error;
        return JAxResult(MSG_KY_NOT_COMPUTABLE, {m_text});
    }

    std::wstring ReconstructString(const KYxUnitContext&, bool) const override { return m_text; }
    void CollectNames(std::vector<std::wstring>& names) const override
    {
        // Adds to what the caller has in the list already, each name once, in the order of the
        // text.
        ForEachName(m_root, [&](const Term& term) {
            if (!std::ranges::count(names, term.name))
                names.push_back(term.name);
        });
    }

    // See KYxUnitEquationParser::NameUnits.
    std::wstring NameUnits(const KYxUnitContext& context, const KYxUnitComplex& expected) const
    {
        Insertions insertions;
        NameUnits(m_root, context, insertions);
        KYxQuantity whole;
        // A result that is still bare, as of "5*2", takes the unit that is expected of it.
        if (Evaluate(m_root, context, whole).IsOk() && whole.isBare && expected.BaseType() != KYxDimension{})
            NameUnit(m_root, expected.GetText(), insertions);
        std::wstring text = m_text;
        // From the back, so that an insertion doesn't shift the places still to come.
        for (const auto& [place, unit] : std::views::reverse(insertions))
            text.insert(place, unit);
        return text;
    }

private:
    using Insertions = std::map<size_t, std::wstring>;

    // Looks for numbers that stand beside a value with a unit, or in a sine.
    void NameUnits(const Term& term, const KYxUnitContext& context, Insertions& insertions) const
    {
        for (const Term& part : term.parts)
            NameUnits(part, context, insertions);
        const Function* const function = term.kind == Term::Function ? FindFunction(term.name) : nullptr;
        const bool isOfAngle = function && function->argument == Function::Angle;
        // Left are sums, min and max, and functions of an angle. Elsewhere a bare number has no
        // neighbour whose unit it would take.
        if (term.kind != Term::Sum && (term.kind != Term::Function || (function && !isOfAngle)))
            return;
        std::vector<const Term*> bare;
        // Holds for a bare number in a sine. A part with a unit replaces it by the document's unit
        // for that dimension, the same one that Match assumes.
        KYxUnitComplex unit = context.System().Angle();
        for (const Term& part : term.parts) {
            KYxQuantity value;
            if (Evaluate(part, context, value).IsError() || KYxUnitConversion::ZeroOf(value.unit) != 0)
                return; // no document chooses its unit of temperature
            if (value.isBare)
                bare.push_back(&part);
            else
                unit = context.System().UnitOf(value.unit.BaseType());
        }
        // If all parts are bare there is nothing to go by, except in a sine. Beside a value
        // without dimension there is no unit to write.
        if ((bare.size() == term.parts.size() && !isOfAngle) || unit.BaseType() == KYxDimension{})
            return;
        for (const Term* part : bare)
            NameUnit(*part, unit.GetText(), insertions);
    }

    static void NameUnit(const Term& term, const std::wstring& unit, Insertions& insertions)
    {
        // A unit on one factor is enough for a product, whereas in a sum each part needs it:
        // "(2+3)*4" becomes "(2 mm+3 mm)*4".
        switch (term.kind) {
        case Term::Negative:
        case Term::Product: // "5*2" is "5 mm*2"
            NameUnit(term.parts[0], unit, insertions);
            break;
        case Term::Sum:
            for (const Term& part : term.parts)
                NameUnit(part, unit, insertions);
            break;
        default:
            // Only behind typed digits a unit can stand directly. Others are multiplied: "sqrt(4)"
            // becomes "sqrt(4)*1 mm".
            insertions[term.end] = term.kind == Term::Number && term.name.empty() ? L" " + unit : L"*1 " + unit;
        }
    }

    JAxResult Evaluate(const Term& term, const KYxUnitContext& context, KYxQuantity& result) const
    {
        switch (term.kind) {
        case Term::Number:
            result = term.number;
            return {};
        case Term::Name: {
            const KYxReal* real = context.LookupFnCtx().Find(term.name);
            if (!real)
                return JAxResult(MSG_KY_UNKNOWN_NAME, {term.name});
            // A parameter isn't bare even without a unit, so a count plus "5 mm" is an error and
            // not a length.
            result = {real->GetValue(), real->GetUnit(), false};
            return {};
        }
        case Term::Function:
            return Call(term, context, result);
        case Term::Sum:
            return Add(term, context, result);
        case Term::Product:
            return Multiply(term, context, result);
        case Term::Power:
            return Raise(term, context, result);
        case Term::Negative: {
            const JAxResult error = Evaluate(term.parts[0], context, result);
            result.value = Negate(result.unit, result.value);
            return error;
        }
        // Multiply takes this node apart by itself and never passes it on to here.
        case Term::Inverse:
            break;
        }
        return JAxResult(MSG_KY_NOT_COMPUTABLE, {m_text});
    }

    // Beside a length a plain "5" is a length too, in the document's unit.
    static JAxResult Match(const KYxUnitContext& context, KYxQuantity& first, KYxQuantity& second)
    {
        // Changes the bare one in place, whichever it is. In a document in cm, "5" beside "3 mm"
        // becomes 5 cm. Beside degC it gets the offset too, so that it is a temperature like the
        // other.
        if (first.isBare != second.isBare) {
            KYxQuantity& bare = first.isBare ? first : second;
            const KYxQuantity& other = first.isBare ? second : first;
            bare.value = bare.value * context.System().UnitOf(other.unit.BaseType()).InternalFactor() +
                         KYxUnitConversion::ZeroOf(other.unit);
            bare.unit = other.unit;
            bare.isBare = false;
        }
        if (first.unit.BaseType() != second.unit.BaseType())
            return JAxResult(MSG_KY_UNITS_DIFFER,
                             {KYxUnitUtil::DescribeUnit(first.unit), KYxUnitUtil::DescribeUnit(second.unit)});
        return {};
    }

    // Compares inner values, so units of one dimension may be mixed: of 1 in and 30 mm the smaller
    // is 1 in. The result keeps the unit of the first argument that has one.
    JAxResult Compare(const Term& term, const KYxUnitContext& context, KYxQuantity& result,
                      double (*choose)(double, double)) const
    {
        JAxResult error = Evaluate(term.parts[0], context, result);
        for (size_t i = 1; i < term.parts.size() && error.IsOk(); ++i) {
            KYxQuantity next;
            error = Evaluate(term.parts[i], context, next);
            if (error.IsOk())
                error = Match(context, result, next);
            result.value = choose(result.value, next.value);
        }
        return error;
    }

    // Temperatures that count from a zero of their own are told by one of them and differences: 20 degC + 5 degC are 25
    // degC. What a sum is multiplied with needs the temperatures themselves: the mean of 20 and 30 degC is 25 degC.
    JAxResult Add(const Term& term, const KYxUnitContext& context, KYxQuantity& result, bool isFactor = false) const
    {
        // All parts are evaluated before any is matched, because the one that determines the unit
        // may come last, as in "5 + Width".
        std::vector<KYxQuantity> parts(term.parts.size());
        for (size_t i = 0; i < parts.size(); ++i)
            if (const JAxResult error = Evaluate(term.parts[i], context, parts[i]); error.IsError())
                return error;
        const auto isNoDifference = [](const KYxQuantity& each) { return KYxUnitConversion::ZeroOf(each.unit) != 0; };
        // A unit with a zero of its own leads over others: "5 K + 20 degC" is 25 degC. Next comes
        // the first part with a unit, and only if all are bare the result is bare.
        auto leading = std::ranges::find_if(parts, isNoDifference);
        if (leading == parts.end())
            leading = std::ranges::find(parts, false, &KYxQuantity::isBare);
        result = leading == parts.end() ? parts[0] : *leading;
        result.value = 0;

        int temperatures = 0;
        double zeros = 0;
        for (size_t i = 0; i < parts.size(); ++i) {
            KYxQuantity& part = parts[i];
            if (const JAxResult error = Match(context, result, part); error.IsError())
                return error;
            const double zero = KYxUnitConversion::ZeroOf(part.unit);
            // Counts how many temperatures remain: 1 for one that is added, −1 for one subtracted,
            // 0 for units without an offset and for differences.
            const int count = zero == 0 || part.isDifference ? 0 : term.parts[i].kind == Term::Negative ? -1 : 1;
            result.value += part.value - zero;
            temperatures += count;
            zeros += count * zero;
        }
        const double zero = KYxUnitConversion::ZeroOf(result.unit);
        // "30 degC - 20 degC" counts 1 − 1 = 0 and is a difference of 10. It is still stored with
        // its offset, as 283.15, and In or EvaluateFactor takes that off.
        result.isDifference = zero != 0 && temperatures == 0;
        // As a factor, 20 degC + 30 degC is 50 + 2 * 273.15 = 596.3, and half of that is 298.15,
        // thus 25 degC. By itself the sum gets the offset once: 50 degC.
        result.value += isFactor && !result.isDifference ? zeros : zero;
        return {};
    }

    JAxResult EvaluateFactor(const Term& term, const KYxUnitContext& context, KYxQuantity& result) const
    {
        // Evaluate would treat the sum as no factor and mirror it at the zero of its unit. Here
        // the difference becomes kelvins first and then just changes its sign.
        if (term.kind == Term::Negative && term.parts[0].kind == Term::Sum) { // "-(Warm - Room) * 2"
            const JAxResult error = EvaluateFactor(term.parts[0], context, result);
            result.value = -result.value;
            return error;
        }
        const JAxResult error =
            term.kind == Term::Sum ? Add(term, context, result, true) : Evaluate(term, context, result);
        // With its offset a difference of 10 degC would enter the product as 283.15. In kelvins it
        // is 10.
        if (result.isDifference) {
            const KYxUnitComplex kelvin = KYxUnitSimple(KYxUnitSimple::Kelvin);
            result = {result.In(kelvin), kelvin};
        }
        return error;
    }

    JAxResult Multiply(const Term& term, const KYxUnitContext& context, KYxQuantity& result) const
    {
        // Starts as a bare 1, so "5*2" stays bare and can still take a unit, while one factor that
        // isn't bare makes the product a value of its own.
        result = {1, {}, true};
        for (const Term& part : term.parts) {
            const bool divides = part.kind == Term::Inverse;
            KYxQuantity factor;
            if (const JAxResult error = EvaluateFactor(divides ? part.parts[0] : part, context, factor);
                error.IsError())
                return error;
            // Dividing by zero is let through; the public Evaluate refuses the infinite result.
            result.value = divides ? result.value / factor.value : result.value * factor.value;
            result.unit.Combine(factor.unit, divides ? -1 : 1);
            result.isBare = result.isBare && factor.isBare;
        }
        return {};
    }

    JAxResult Raise(const Term& term, const KYxUnitContext& context, KYxQuantity& result) const
    {
        KYxQuantity exponent;
        if (const JAxResult error = EvaluateFactor(term.parts[0], context, result); error.IsError())
            return error;
        if (const JAxResult error = Evaluate(term.parts[1], context, exponent); error.IsError())
            return error;
        const bool hasDimension = result.unit.BaseType() != KYxDimension{};
        // With a dimension only whole exponents from −9 to 9 are allowed, as the powers of a unit
        // are whole. This also keeps the cast to int below in range.
        const bool isSmallWhole = exponent.value == std::round(exponent.value) && std::abs(exponent.value) < 10;
        if (exponent.unit.BaseType() != KYxDimension{} || (hasDimension && !isSmallWhole))
            return JAxResult(MSG_KY_NOT_COMPUTABLE, {m_text});
        result.value = std::pow(result.value, exponent.value);
        if (hasDimension) {
            const KYxUnitComplex base = std::exchange(result.unit, {});
            result.unit.Combine(base, static_cast<int>(exponent.value));
        }
        return {};
    }

    JAxResult Call(const Term& term, const KYxUnitContext& context, KYxQuantity& result) const
    {
        if (term.name == kMin)
            return Compare(term, context, result, [](double a, double b) { return std::min(a, b); });
        if (term.name == kMax)
            return Compare(term, context, result, [](double a, double b) { return std::max(a, b); });

        // Not null: Primary makes a call only of names that IsFunction accepts, and min and max
        // are done above.
        const Function& function = *FindFunction(term.name);
        if (const JAxResult error = Evaluate(term.parts[0], context, result); error.IsError())
            return error;
        const KYxDimension angle = KYxUnitSimple(KYxUnitSimple::Radian).Dimension();
        KYxDimension dimension = result.unit.BaseType();
        KYxDimension expected{};
        switch (function.argument) {
        case Function::Angle:
            // A bare argument is an angle in the document's unit: where that is degrees, "sin(30)"
            // is 0.5.
            if (result.isBare) {
                result.value *= context.System().Angle().InternalFactor();
                dimension = angle;
            }
            expected = angle;
            break;
        case Function::Any:
            expected = dimension;
            break;
        case Function::Root:
            expected = dimension;
            // Lowers odd powers to even ones, so that just dimensions with a whole root stay
            // equal: an area passes with 2, a volume is refused, as its 3 becomes 2.
            for (int8_t& power : expected)
                power -= power % 2;
            break;
        case Function::Plain:
        case Function::Inverse:
            break;
        }
        if (dimension != expected && function.argument == Function::Root)
            return JAxResult(MSG_KY_NOT_COMPUTABLE, {m_text});
        if (dimension != expected)
            return JAxResult(MSG_KY_FUNCTION_NEEDS_UNIT,
                             {term.name, KYxUnitUtil::DescribeUnit(context.System().UnitOf(expected)),
                              KYxUnitUtil::DescribeUnit(result.unit)});

        // The sign of a temperature is that of its distance from the unit's zero: abs of −5 degC
        // is 268.15 − 273.15 = −5, then 5, and 278.15 with the offset.
        const double zero = function.argument == Function::Any ? KYxUnitConversion::ZeroOf(result.unit) : 0;
        result.value = function.compute(result.value - zero) + zero;
        if (function.argument == Function::Any)
            return {};
        // The root of a bare number is bare again, so "sqrt(4) + 5 mm" is 7 mm in a document in
        // mm. A sine is a ratio and takes no unit from its neighbours.
        result.isBare = result.isBare && function.argument != Function::Inverse && function.argument != Function::Angle;
        if (function.argument == Function::Inverse) {
            result.unit = context.System().Angle();
        } else if (function.argument == Function::Root && dimension != KYxDimension{}) {
            for (int8_t& power : dimension)
                power /= 2;
            result.unit = context.System().UnitOf(dimension);
        } else if (!result.isBare) {
            result.unit = KYxUnitSimple::Constant;
        }
        return {};
    }

    std::wstring m_text;
    Term m_root;
};

// All commas of a text mean the same: they separate in "max(2,3)", and are decimal ones in "2,5 mm" and "max(1,5; 2)".
// What can be meant in two ways is refused, such as "min(Width, 2,5)".
Term ReadExpression(std::wstring_view text, bool decimalComma, const Reader::NameTest& isParameter)
{
    // Collected over all commas first, since one reading has to fit them all.
    bool mayBeDecimal = false, mayBeThousands = false, hasBlankBehind = false;
    for (size_t at = text.find(L','); at != text.npos; at = text.find(L',', at + 1)) {
        const CommaMeaning meaning = FindCommaMeaning(text, at);
        mayBeDecimal |= meaning != CommaMeaning::Separates;
        mayBeThousands |= meaning == CommaMeaning::Unclear;
        hasBlankBehind |= at + 1 < text.size() && std::iswspace(text[at + 1]);
    }
    // Nothing to try: either the document's decimal comma is the rule, or no comma could be a
    // decimal one.
    if (decimalComma || !mayBeDecimal)
        return Reader(text, decimalComma, isParameter).ReadAll();
    // Some comma may be a decimal one and some has a blank behind it, which speaks for separating.
    // No reading is clear then.
    if (hasBlankBehind)
        throw Reader::Failure();
    // Separating commas come first, so "max(2,3)" has two values. "2,5 mm" fails that way and goes
    // on to the decimal reading. With a semicolon present the commas aren't separators, and this
    // attempt is left out.
    if (text.find(L';') == text.npos)
        try {
            return Reader(text, false, isParameter).ReadAll();
        } catch (const Reader::Failure&) {
            // Then they don't separate.
        }
    if (mayBeThousands)
        throw Reader::Failure();
    return Reader(text, true, isParameter).ReadAll();
}

} // namespace

KYxExprTreePtr KYxUnitEquationParser::ParseExpression(std::wstring_view text, const KYxUnitContext& context,
                                                      JAxResult* error)
{
    try {
        const KYxUnitDisplaySettings* settings = context.DisplaySettings();
        // Asks the context on each call, so how a text is read depends on the parameters that
        // exist at that time: "5 N*m" is a torque only while there is no parameter m.
        const auto isParameter = [&](const std::wstring& name) { return context.LookupFnCtx().Find(name) != nullptr; };
        Term root = ReadExpression(text, settings && !settings->decimalPoint, isParameter);
        // "-5 mm" is a plain number as well. PI is left out by its name, so that it stays the text
        // "PI" and isn't written as digits.
        const bool isNegative = root.kind == Term::Negative && root.parts[0].kind == Term::Number;
        if (const Term& number = isNegative ? root.parts[0] : root; number.kind == Term::Number && number.name.empty())
            return std::make_unique<KYxExprNumeric>(
                number.number.unit, isNegative ? Negate(number.number.unit, number.number.value) : number.number.value,
                number.display);
        return std::make_unique<Expression>(text, std::move(root));
    } catch (const Reader::Failure&) {
        // Written only on failure; otherwise the caller's value stays as it was.
        if (error)
            *error = JAxResult(MSG_KY_NO_EXPRESSION, {std::wstring(text)});
        return nullptr;
    }
}

std::wstring KYxUnitEquationParser::NameUnits(std::wstring_view text, const KYxUnitContext& context,
                                              const KYxUnitComplex& expected)
{
    const KYxExprTreePtr tree = ParseExpression(text, context);
    const std::wstring withUnit = std::wstring(text) + L" " + expected.GetText();
    if (const auto* expression = dynamic_cast<const Expression*>(tree.get())) {
        // If the text with the inch behind it reads as one number, it is a fraction and stays
        // whole. In millimetres "3/8" goes to the expression and becomes "3 mm/8".
        const bool isFraction = expected.GetSimpleUnit().IsImperialLength() &&
                                dynamic_cast<const KYxExprNumeric*>(ParseExpression(withUnit, context).get());
        return isFraction ? withUnit : expression->NameUnits(context, expected); // "3/8 in", and not "3 in/8"
    }
    const auto* number = dynamic_cast<const KYxExprNumeric*>(tree.get());
    // A number with a unit comes back unchanged, and so does a text that can't be read, whose tree
    // is null.
    const bool isBare = number && number->GetUnit().IsEmpty() && expected.BaseType() != KYxDimension{};
    return isBare ? withUnit : std::wstring(text);
}

// Only reads the text and doesn't compute it: "5 mm + 3 s" passes, as it has no names.
bool KYxUnitEquationParser::ParseSimpleExpression(std::wstring_view text, const KYxUnitContext& context)
{
    std::vector<std::wstring> names;
    const KYxExprTreePtr tree = ParseExpression(text, context);
    if (tree)
        tree->CollectNames(names);
    return tree && names.empty();
}

bool KYxUnitEquationParser::ParseUnit(std::wstring_view text, KYxUnitComplex& unit)
{
    try {
        // With no parameters known, each unit behind an operator is taken as one. On failure the
        // caller's unit isn't touched, since ReadUnit throws before the assignment.
        unit = Reader(text, false, [](const std::wstring&) { return false; }).ReadUnit();
        return true;
    } catch (const Reader::Failure&) {
        return false;
    }
}

// A valid name is one that TakeName reads in one piece and Primary doesn't take for the constant
// or a function. Names of units are allowed.
bool KYxUnitEquationParser::IsValidName(std::wstring_view name)
{
    return !name.empty() && !IsDigit(name[0]) && name != kPi && !IsFunction(name) &&
           std::ranges::all_of(name, [](wchar_t c) { return IsLetter(c) || IsDigit(c); });
}

bool KYxUnitEquationParser::Names(std::wstring_view text, std::wstring_view parameter)
{
    // Replaces the name by nothing as a trial. So "d1" isn't found in "d10", although the search
    // for characters finds it there.
    return text.find(parameter) != std::wstring_view::npos && ReplaceName(text, parameter, {}) != text;
}

std::wstring KYxUnitEquationParser::ReplaceNames(std::wstring_view text, const NewNames& names)
{
    std::wstring replaced(text);
    const auto has = [&](std::wstring_view word) {
        return !word.empty() && text.find(word) != std::wstring_view::npos;
    };
    // A quick way out before reading. A new name matters too if it is a unit in the text: once a
    // parameter is called "m", the "/m" in an old text would mean that parameter.
    if (std::ranges::none_of(names, [&](const auto& each) {
            return has(each.first) || (has(each.second) && KYxUnitSimple::FromText(each.second));
        }))
        return replaced;
    // Without "=" the search gives npos, and adding 1 wraps it to 0.
    const size_t start = text.find(L'=') + 1; // "Width = d0 * 2", or the whole text
    const auto isParameter = [&](const std::wstring& word) { return names.contains(word); };
    const auto isNew = [&](const std::wstring& word) {
        return std::ranges::any_of(names, [&](const auto& each) { return each.second == word; });
    };
    // The first reading that succeeds is used. Changes are applied only after a complete reading,
    // so a failed one leaves the text as it was.
    for (const bool decimalComma : {false, true}) {
        try {
            Reader reader(text.substr(start), decimalComma, isParameter);
            const Term root = reader.ReadAll();
            // All places are collected before anything is replaced, so two names can be exchanged
            // in one call.
            std::map<size_t, std::pair<size_t, std::wstring>> changes; // by their place: the length and the new text
            ForEachName(root, [&](const Term& term) {
                if (const auto found = names.find(term.name); found != names.end())
                    changes[start + term.end - term.name.size()] = {term.name.size(), found->second};
            });
            for (const Reader::FurtherUnit& unit : reader.GetFurtherUnits())
                if (const size_t length = unit.end - unit.start; isNew(unit.name))
                    changes[start + unit.start] = {length,
                                                   WithoutOperator(replaced.substr(start + unit.start, length))};
            // From the back, as a new name may differ in length and would shift the places behind
            // it.
            for (const auto& [place, change] : std::views::reverse(changes))
                replaced.replace(place, change.first, change.second);
            break;
        } catch (const Reader::Failure&) {
            // Written with a comma, or no expression: then it names nothing.
        }
    }
    return replaced;
}

// Gives an inner value, not one counted in the wanted unit. A difference of 10 degC, stored as
// 283.15, is 10 for kelvins but stays 283.15 for degC, where FromInternal takes off the offset.
double KYxQuantity::In(const KYxUnitComplex& wanted) const
{
    const bool isPlain = isDifference && KYxUnitConversion::ZeroOf(wanted) == 0;
    return isPlain ? value - KYxUnitConversion::ZeroOf(unit) : value;
}

JAxResult KYxExprNumeric::Evaluate(const KYxUnitContext&, KYxQuantity& result) const
{
    // A number without a unit counts as bare, so whoever evaluates it may still give it one.
    result = {m_value, m_unit, m_unit.IsEmpty()};
    return {};
}

// Writes the number anew from its value and the context's settings, whereas an Expression returns
// the text as typed.
std::wstring KYxExprNumeric::ReconstructString(const KYxUnitContext& context, bool withoutUnits) const
{
    return m_unit.ReconstructString(context, m_value,
                                    withoutUnits ? KYxUnitSimple::ValueOnly : KYxUnitSimple::ValueWithUnit);
}
