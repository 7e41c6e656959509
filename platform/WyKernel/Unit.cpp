/*
 * Holds the table of known units and prefixes and answers from it what a unit is called, what it
 * measures and how much it is inside. FromText turns a name into a code and a prefix factor; the
 * other methods of KYxUnitSimple look the code up again, so a unit carries no more than these two.
 * KYxUnitComplex multiplies and adds up the answers of its units by their exponents, and Combine
 * keeps its list of powers in order. ReconstructString joins both sides: it converts an internal
 * value and writes it with the text of the unit.
 */
#include "WyKernel/Unit.h"

#include "WyKernel/UnitContext.h"
#include "WyKernel/UnitConversion.h"
#include "WyKernel/UnitUtil.h"

#include <numbers>

namespace {

constexpr size_t kAngle = 4; // place in a dimension

struct UnitEntry
{
    KYxUnitSimple::ECode code;
    // Decides which units fit each other, so it has to agree with the internal factor: a wrong
    // exponent would let values be added that measure different things.
    KYxDimension dimension; // length, mass, time, temperature, angle, current
    // One of the unit in centimetres, kilograms and seconds. A newton is 1 kg m/s^2 and therefore
    // 100, and a pascal, spread over 10000 square centimetres, is 0.01.
    double internal;
    bool takesPrefix;
    // The order matters: prefix symbols such as "m" go before the first name only, and prefix
    // names such as "milli" before the others.
    std::vector<std::wstring> names; // the first one is written
    // Differs from 0 only for temperatures that don't start at absolute zero. 68 °F is 68 * 5 / 9
    // + 255.372, or 293.15 K.
    double zero = 0;                 // what 0 of it is inside
};

// Codes of units that only texts name. Files hold them.
enum : uint16_t
{
    // Most codes below follow from the one before. Since files hold the numbers, a new unit
    // belongs at the end of its group; one put in between would change the meaning of those after
    // it.
    Celsius = KYxUnitSimple::Temperature + 3,
    Fahrenheit,
    Steradian = KYxUnitSimple::Angle + 5,
    // The thousands only group the codes here: Type() gives Current for a volt, although its
    // dimension is another one. Dimension() tells whether units fit.
    Volt = KYxUnitSimple::Current + 3,
    Ohm,
    Mho,
    Siemens,
    Coulomb,
    AmpereHour,
    Farad,
    Henry,
    Weber,
    Maxwell,
    Tesla,
    Gauss,
    Oersted,
    Gilbert,
    Dyne = KYxUnitSimple::Force + 4,
    KilogramForce,
    Litre = 10002, // volumes
    Gallon,
    KipPerSquareInch = KYxUnitSimple::Pressure + 4,
    Bar,
    Erg = KYxUnitSimple::Energy + 3,
    ThermalUnit,
    Horsepower = KYxUnitSimple::Power + 3,
    Acre = 14002,             // areas
    KilometrePerHour = 15002, // speeds
    MilePerHour,
    FootPerSecond,
    Knot,
    Hertz = 16002,
    Poise = 17002, // viscosities
    Stokes,
    Reyn,
    LitrePerSecond = 18002, // flows
    LitrePerMinute,
    GallonPerMinute,
    GallonPerHour,
    CubicFootPerSecond,
    CubicFootPerMinute,
};

struct Prefix
{
    std::wstring symbol, name;
    double factor;
};

const std::vector<UnitEntry>& Units()
{
    // Both volumes are in cubic centimetres, the internal unit, and serve the flows per second,
    // minute and hour too.
    constexpr double pi = std::numbers::pi, gallon = 3785.411784, cubicFoot = 28316.846592;
    using Code = KYxUnitSimple::ECode;
    // Built on the first call and constant from then on, so the pointers that Find returns stay
    // valid.
    static const std::vector<UnitEntry> units{
        {KYxUnitSimple::Metre, {1}, 100, true, {L"m", L"meter", L"metre"}},
        {KYxUnitSimple::Micron, {1}, 1e-4, false, {L"micron"}},
        {KYxUnitSimple::Inch, {1}, 2.54, false, {L"in", L"inch", L"\""}},
        {KYxUnitSimple::Foot, {1}, 30.48, false, {L"ft", L"foot", L"feet", L"'"}},
        {KYxUnitSimple::Yard, {1}, 91.44, false, {L"yd", L"yard"}},
        {KYxUnitSimple::Mile, {1}, 160934.4, false, {L"mi", L"mile"}},
        {KYxUnitSimple::NauticalMile, {1}, 185200, false, {L"nmi"}},
        {KYxUnitSimple::Gram, {0, 1}, 1e-3, true, {L"g", L"gram"}},
        {KYxUnitSimple::PoundMass, {0, 1}, 0.45359237, false, {L"lbmass", L"lbm", L"lb"}},
        {KYxUnitSimple::Slug, {0, 1}, 14.593902937206364, false, {L"slug"}},
        {KYxUnitSimple::Second, {0, 0, 1}, 1, true, {L"s", L"sec", L"second"}},
        {KYxUnitSimple::Minute, {0, 0, 1}, 60, false, {L"min", L"minute"}},
        {KYxUnitSimple::Hour, {0, 0, 1}, 3600, false, {L"hr", L"h", L"hour"}},
        {KYxUnitSimple::Radian, {0, 0, 0, 0, 1}, 1, false, {L"rad", L"radian"}},
        {KYxUnitSimple::Degree, {0, 0, 0, 0, 1}, pi / 180, false, {L"deg", L"degree", L"°"}},
        {KYxUnitSimple::Gradian, {0, 0, 0, 0, 1}, pi / 200, false, {L"grad", L"gradian"}},
        {KYxUnitSimple::Kelvin, {0, 0, 0, 1}, 1, false, {L"K", L"kelvin"}},
        {KYxUnitSimple::Ampere, {0, 0, 0, 0, 0, 1}, 1, true, {L"A", L"ampere"}},
        {KYxUnitSimple::Newton, {1, 1, -2}, 100, true, {L"N", L"newton"}},
        {KYxUnitSimple::PoundForce, {1, 1, -2}, 444.82216152605, false, {L"lbforce", L"lbf"}},
        {KYxUnitSimple::Pascal, {-1, 1, -2}, 0.01, true, {L"Pa", L"pascal"}},
        {KYxUnitSimple::PoundPerSquareInch, {-1, 1, -2}, 68.94757293168361, false, {L"psi"}},
        {KYxUnitSimple::Joule, {2, 1, -2}, 1e4, true, {L"J", L"joule"}},
        {KYxUnitSimple::Watt, {2, 1, -3}, 1e4, true, {L"W", L"watt"}},
        {KYxUnitSimple::Constant, {}, 1, false, {L"ul"}},
        {Code(Celsius), {0, 0, 0, 1}, 1, false, {L"degC", L"°C", L"celsius"}, 273.15},
        {Code(Fahrenheit), {0, 0, 0, 1}, 5.0 / 9, false, {L"degF", L"°F", L"fahrenheit"}, 459.67 * 5 / 9},
        {Code(Steradian), {0, 0, 0, 0, 2}, 1, false, {L"sr", L"steradian"}},
        {Code(Volt), {2, 1, -3, 0, 0, -1}, 1e4, true, {L"V", L"volt"}},
        {Code(Ohm), {2, 1, -3, 0, 0, -2}, 1e4, true, {L"ohm"}},
        {Code(Mho), {-2, -1, 3, 0, 0, 2}, 1e-4, false, {L"mho"}},
        {Code(Siemens), {-2, -1, 3, 0, 0, 2}, 1e-4, true, {L"S", L"siemens"}},
        {Code(Coulomb), {0, 0, 1, 0, 0, 1}, 1, true, {L"C", L"coulomb"}},
        {Code(AmpereHour), {0, 0, 1, 0, 0, 1}, 3600, true, {L"Ah"}},
        {Code(Farad), {-2, -1, 4, 0, 0, 2}, 1e-4, true, {L"F", L"farad"}},
        {Code(Henry), {2, 1, -2, 0, 0, -2}, 1e4, true, {L"H", L"henry"}},
        {Code(Weber), {2, 1, -2, 0, 0, -1}, 1e4, true, {L"Wb", L"weber"}},
        {Code(Maxwell), {2, 1, -2, 0, 0, -1}, 1e-4, false, {L"Mx", L"maxwell"}},
        {Code(Tesla), {0, 1, -2, 0, 0, -1}, 1, true, {L"T", L"tesla"}},
        {Code(Gauss), {0, 1, -2, 0, 0, -1}, 1e-4, false, {L"gauss"}},
        {Code(Oersted), {-1, 0, 0, 0, 0, 1}, 2.5 / pi, false, {L"Oe", L"oersted"}},
        {Code(Gilbert), {0, 0, 0, 0, 0, 1}, 2.5 / pi, false, {L"Gb", L"gilbert"}},
        {Code(Dyne), {1, 1, -2}, 1e-3, false, {L"dyn", L"dyne"}},
        {Code(KilogramForce), {1, 1, -2}, 980.665, false, {L"kgforce", L"kgf"}},
        {Code(Litre), {3}, 1000, true, {L"l", L"liter", L"litre"}},
        {Code(Gallon), {3}, gallon, false, {L"gal", L"gallon"}},
        {Code(KipPerSquareInch), {-1, 1, -2}, 68947.57293168361, false, {L"ksi"}},
        {Code(Bar), {-1, 1, -2}, 1000, true, {L"bar"}},
        {Code(Erg), {2, 1, -2}, 1e-3, false, {L"erg"}},
        {Code(ThermalUnit), {2, 1, -2}, 1.05505585262e7, false, {L"BTU", L"Btu"}},
        {Code(Horsepower), {2, 1, -3}, 7456998.715822702, false, {L"hp", L"horsepower"}},
        {Code(Acre), {2}, 40468564.224, false, {L"acre"}},
        {Code(KilometrePerHour), {1, 0, -1}, 1e5 / 3600, false, {L"kph"}},
        {Code(MilePerHour), {1, 0, -1}, 44.704, false, {L"mph"}},
        {Code(FootPerSecond), {1, 0, -1}, 30.48, false, {L"fps"}},
        {Code(Knot), {1, 0, -1}, 185200.0 / 3600, false, {L"knot"}},
        {Code(Hertz), {0, 0, -1}, 1, true, {L"Hz", L"hertz"}},
        {Code(Poise), {-1, 1, -1}, 1e-3, true, {L"P", L"poise"}},
        {Code(Stokes), {2, 0, -1}, 1, true, {L"St", L"stokes"}},
        {Code(Reyn), {-1, 1, -1}, 68.94757293168361, false, {L"reyn"}},
        {Code(LitrePerSecond), {3, 0, -1}, 1000, false, {L"lps"}},
        {Code(LitrePerMinute), {3, 0, -1}, 1000.0 / 60, false, {L"lpm"}},
        {Code(GallonPerMinute), {3, 0, -1}, gallon / 60, false, {L"gpm"}},
        {Code(GallonPerHour), {3, 0, -1}, gallon / 3600, false, {L"gph"}},
        {Code(CubicFootPerSecond), {3, 0, -1}, cubicFoot, false, {L"cfs"}},
        {Code(CubicFootPerMinute), {3, 0, -1}, cubicFoot / 60, false, {L"cfm"}},
    };
    return units;
}

const std::vector<Prefix>& Prefixes()
{
    // The order counts where factors are equal: GetText takes the first match and writes "µ",
    // while FromText reads "u" as well.
    static const std::vector<Prefix> prefixes{
        {L"E", L"exa", 1e18},   {L"P", L"peta", 1e15},   {L"T", L"tera", 1e12},  {L"G", L"giga", 1e9},
        {L"M", L"mega", 1e6},   {L"k", L"kilo", 1e3},    {L"h", L"hecto", 1e2},  {L"da", L"deca", 1e1},
        {L"d", L"deci", 1e-1},  {L"c", L"centi", 1e-2},  {L"m", L"milli", 1e-3}, {L"µ", L"micro", 1e-6},
        {L"u", L"micro", 1e-6}, {L"n", L"nano", 1e-9},   {L"p", L"pico", 1e-12}, {L"f", L"femto", 1e-15},
        {L"a", L"atto", 1e-18}, {L"z", L"zepto", 1e-21},
    };
    return prefixes;
}

const UnitEntry* Find(KYxUnitSimple::ECode code)
{
    // Codes that only head a group, such as Length, have no entry and give null, as None does.
    // Callers have to allow for that.
    const auto found = std::ranges::find(Units(), code, &UnitEntry::code);
    return found == Units().end() ? nullptr : &*found;
}

} // namespace

KYxUnitSimple KYxUnitSimple::FromText(std::wstring_view text)
{
    // Made once from both tables. The transparent comparison lets a string_view be looked up
    // without making a string of it. Case matters: "s" is a second and "S" a siemens.
    static const auto byName = [] {
        std::map<std::wstring, KYxUnitSimple, std::less<>> names;
        for (const UnitEntry& unit : Units())
            for (const std::wstring& name : unit.names)
                names.emplace(name, unit.code);
        // "mm" is a symbol with a symbol, "millimeter" a name with a name. A whole name wins: "min" is no inch.
        for (const UnitEntry& unit : Units())
            for (const Prefix& prefix : Prefixes())
                for (size_t i = 0; unit.takesPrefix && i < unit.names.size(); ++i)
                    names.emplace((i == 0 ? prefix.symbol : prefix.name) + unit.names[i],
                                  KYxUnitSimple(unit.code, prefix.factor));
        return names;
    }();
    const auto found = byName.find(text);
    return found == byName.end() ? KYxUnitSimple() : found->second;
}

double KYxUnitSimple::InternalFactor() const
{
    const UnitEntry* unit = Find(m_code);
    // A kilogram is a gram with the factor 1000, hence 0.001 * 1000 = 1. A unit without an entry
    // counts as 1 and leaves a product as it is.
    return unit ? unit->internal * m_factor : 1;
}

double KYxUnitConversion::ZeroOf(const KYxUnitComplex& unit)
{
    // Only a single unit with the exponent 1 has a zero of its own. In a product such as W/°C the
    // degree stands for a difference, and the result is 0.
    const UnitEntry* entry = Find(unit.GetSimpleUnit().Code());
    return entry ? entry->zero : 0;
}

KYxDimension KYxUnitSimple::Dimension() const
{
    const UnitEntry* unit = Find(m_code);
    // A unit without an entry has the same dimension as plain numbers, all zeros.
    return unit ? unit->dimension : KYxDimension{};
}

std::wstring KYxUnitSimple::GetText() const
{
    const UnitEntry* unit = Find(m_code);
    // Factors are compared exactly, which works for those that FromText took from the same table.
    // The factor 1 has no entry, so a plain metre gets no prefix.
    const auto prefix = std::ranges::find(Prefixes(), m_factor, &Prefix::factor);
    return (prefix == Prefixes().end() ? L"" : prefix->symbol) + (unit ? unit->names.front() : L"");
}

bool KYxUnitComplex::ContainsAngularUnits() const
{
    // Goes by the sum, so angles that cancel each other, as in deg/rad, don't count.
    return BaseType()[kAngle] != 0;
}

KYxDimension KYxUnitComplex::BaseType() const
{
    KYxDimension sum{};
    for (const Power& power : m_powers) {
        const KYxDimension dimension = power.unit.Dimension();
        // Units of different names can thus turn out equal: N with mm gives length 2, mass 1 and
        // time -2, the same as a joule.
        for (size_t i = 0; i < sum.size(); ++i)
            sum[i] += dimension[i] * power.exponent;
    }
    return sum;
}

double KYxUnitComplex::InternalFactor() const
{
    double product = 1;
    for (const Power& power : m_powers)
        product *= std::pow(power.unit.InternalFactor(), power.exponent);
    return product;
}

void KYxUnitComplex::Combine(const KYxUnitComplex& other, int exponent)
{
    // Goes through a copy, as the other unit may be this very object, whose powers change in the
    // loop.
    for (const Power& power : std::vector(other.m_powers)) {
        // Units are the same only with the same prefix: mm divided by mm cancels, but mm divided
        // by m keeps both.
        const auto same = std::ranges::find(m_powers, power.unit, &Power::unit);
        if (same == m_powers.end())
            m_powers.push_back({power.unit, static_cast<int8_t>(power.exponent * exponent)});
        else
            same->exponent += power.exponent * exponent;
    }
    // The unit of plain numbers stays only when it is the only one.
    const bool hadUnits = !m_powers.empty();
    std::erase_if(m_powers, [](const Power& power) {
        return power.exponent == 0 || power.unit.Code() == KYxUnitSimple::Constant;
    });
    // Something that cancelled is a plain number and not without a unit: mm divided by mm leaves
    // Constant. Two empty units stay empty, since there was nothing to cancel.
    if (hadUnits && m_powers.empty())
        m_powers.push_back({KYxUnitSimple::Constant, 1});
}

std::wstring KYxUnitComplex::ReconstructString(const KYxUnitContext& context, double value, int mode) const
{
    // Has to come before the rest, which leaves out the name of plain numbers; here they do give
    // "ul".
    if (mode == KYxUnitSimple::UnitOnly)
        return GetText();
    const KYxUnitDisplaySettings settings =
        context.DisplaySettings() ? *context.DisplaySettings() : KYxUnitDisplaySettings();
    // One angular unit is enough for the angular precision, also in a product with lengths.
    const int precision = ContainsAngularUnits() ? settings.angularPrecision : settings.linearPrecision;
    const std::wstring number =
        KYxUnitUtil::FormatNumeric(context, KYxUnitConversion::FromInternal(*this, value), precision);
    // A product has no simple unit and gives None here, so it keeps its name. Only empty units and
    // plain numbers are written as a bare number.
    const bool hasName = !IsEmpty() && GetSimpleUnit().Code() != KYxUnitSimple::Constant;
    return mode == KYxUnitSimple::ValueOnly || !hasName ? number : number + L" " + GetText();
}

std::wstring KYxUnitComplex::GetText() const
{
    std::wstring text;
    const bool hasNumerator = std::ranges::any_of(m_powers, [](const Power& power) { return power.exponent > 0; });
    // Two passes put positive exponents first, whatever the order of the powers, so that the
    // slashes can follow.
    for (const bool numerator : {true, false})
        for (const Power& power : m_powers) {
            if ((power.exponent > 0) != numerator)
                continue;
            // Each unit below the line gets a slash of its own, as in "W/m^2/K". With nothing
            // above the line, spaces separate them and the exponents keep their signs: "m^-1
            // s^-1".
            if (!text.empty())
                text += numerator || !hasNumerator ? L" " : L"/";
            text += power.unit.GetText();
            // After a slash the minus sign must go, or the unit would be inverted twice.
            const int exponent = hasNumerator ? std::abs(power.exponent) : power.exponent;
            if (exponent != 1)
                text += L"^" + std::to_wstring(exponent);
        }
    return text;
}
