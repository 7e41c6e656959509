/*
 * Checks how texts with units become numbers and how numbers become texts again. Unit texts are
 * parsed to factors, expressions are evaluated against an expected unit, and results are written
 * back by display settings and often parsed once more to close the circle. A Document supplies a
 * fragment with parameters, and its Context lets expressions find them by name. The later tests
 * change a parameter's equation or name and then look at the parameters that depend on it. Numbers
 * inside are centimetres, radians, kilograms, seconds and kelvins, so 40 mm is expected as 4.
 */
#include "WyKernel/UnitUtil.h"
#include "Windows/Text/Format.h"
#include "WyKernel/Fragment.h"
#include "WyKernel/QuantityText.h"
#include "WyKernel/UnitEquationParser.h"

#include <numbers>

using std::numbers::pi;

namespace {

// A document in millimetres and degrees, with a length, an angle and a plain number.
struct Document
{
    // The order of the members matters. They are built from top to bottom and destroyed in
    // reverse: the units and the fragment are made in the database's main segment, and the length
    // and angle units are asked of the unit manager.
    TQuDatabase database;
    TQuRef<KYxUnitManager> units = TQuNew<KYxUnitManager>(database.MainSegment());
    TQuRef<KYxFragment> fragment = TQuNew<KYxFragment>(database.MainSegment(), nullptr, units);
    KYxUnitComplex length{units->System().Length()};
    KYxUnitComplex angle{units->System().Angle()};
    KYxUnitComplex plain{KYxUnitSimple::Constant};

    // A failure is recorded under the parameter's name and the test goes on, as ASSERT_TRUE can't
    // be used in a function that returns a value. Parameters have to be added before those whose
    // equations name them.
    TQuRef<KYxReal> Add(const wchar_t* name, const wchar_t* text, const KYxUnitComplex& unit)
    {
        TQuRef<KYxReal> real;
        EXPECT_TRUE(fragment->NewUserParameter(name, text, unit, real).IsOk()) << ToUtf8(name);
        return real;
    }

    KYxUnitContext Context() const
    {
        // The unit manager gives the units for bare numbers, and the lookup finds names among the
        // fragment's parameters. A context is made for each call, so tests can change settings on
        // one without touching the next.
        KYxUnitContext context(units);
        context.SetLookupFnCtx(KYxUnitUtil::LookupIn(fragment));
        return context;
    }
};

} // namespace

TEST(Units, NamesSymbolsAndPrefixesAreKnown)
{
    // Each case has the text to parse, the text that the unit writes for itself, and its factor to
    // internal units. A newton is 100 kg cm/s^2 inside, so N m is 100 * 100 = 1e4 and kN/mm^2 is
    // 1e5 / 0.01 = 1e7. Likewise kg/m^3 is 1 / 100^3 = 1e-6.
    const std::tuple<const wchar_t*, const wchar_t*, double> cases[] = {
        {L"mm", L"mm", 0.1},
        {L"millimeter", L"mm", 0.1},
        {L"micron", L"micron", 1e-4},
        {L"\"", L"in", 2.54},
        {L"foot", L"ft", 30.48},
        {L"°", L"deg", pi / 180},
        {L"kg", L"kg", 1},
        {L"min", L"min", 60},
        {L"kg/m^3", L"kg/m^3", 1e-6},
        {L"N m", L"N m", 1e4},
        {L"m/s^2", L"m/s^2", 100},
        {L"s^-1", L"s^-1", 1},
        {L"kN / mm^2", L"kN/mm^2", 1e7},
        {L"ul", L"ul", 1},
        {L"pF", L"pF", 1e-16},
        {L"cSt", L"cSt", 0.01},
        {L"kohm", L"kohm", 1e7},
        {L"mbar", L"mbar", 1},
        {L"W/degC", L"W/degC", 1e4},
    };
    for (const auto& [text, written, factor] : cases) {
        SCOPED_TRACE(ToUtf8(text));
        KYxUnitComplex unit, again;
        ASSERT_TRUE(KYxUnitUtil::ParseUnit(text, unit));
        EXPECT_EQ(unit.GetText(), written);
        // The quotient is compared with 1 because the factors run from 1e-16 to 1e7. A fixed
        // tolerance of 1e-12 on the difference would let any tiny factor pass for pF.
        EXPECT_NEAR(unit.InternalFactor() / factor, 1, 1e-12);
        // What a unit writes must parse to an equal unit, also where the text was normalised, as
        // from "kN / mm^2" to "kN/mm^2".
        EXPECT_TRUE(KYxUnitUtil::ParseUnit(unit.GetText(), again) && again == unit);
    }
    KYxUnitComplex unit;
    // The whole text has to be a unit: a number before it or a rest behind it is refused, and so
    // is an empty text. Known parts aren't enough either, since "kin" fails although k serves as a
    // prefix in kg and "in" is a unit.
    for (const wchar_t* text : {L"", L" ", L"ength", L"5", L"5 mm", L"mm)", L"min mm+", L"MMM", L"kin"})
        EXPECT_FALSE(KYxUnitUtil::ParseUnit(text, unit)) << ToUtf8(text);
    // Upper and lower case differ here: millinewtons and meganewtons are a factor of 1e9 apart.
    EXPECT_NE(KYxUnitSimple::FromText(L"mN"), KYxUnitSimple::FromText(L"MN"));
}

TEST(Expression, ComesToAValueOfTheExpectedUnit)
{
    Document document;
    document.Add(L"Width", L"40 mm", document.length);
    document.Add(L"Turn", L"30 deg", document.angle);
    document.Add(L"count", L"4", document.plain);
    document.Add(L"m", L"2 mm", document.length); // a name that is also a unit

    // The values are internal ones. A bare number takes the expected unit, so "12/4" is 3 mm or
    // 0.3. A quotient of whole numbers before a unit is read as a fraction, and "3 1/2 in" as one
    // number: 14 in / 3 1/2 in is 4. After another division there is no such fraction: 240 mm^2 /
    // 3 / 4 mm is 80 mm^2 / 4 mm = 20 mm, or 2. Powers group from the right, 2^(3^2) = 512, and
    // bind tighter than the sign, so -2^2 is -4.
    const std::tuple<const wchar_t*, const KYxUnitComplex*, double> cases[] = {
        {L"25 mm", &document.length, 2.5},
        {L" 25mm ", &document.length, 2.5},
        {L"25", &document.length, 2.5},
        {L".5", &document.length, 0.05},
        {L"1e2", &document.length, 10},
        {L"Width * 2 + 1/8 in", &document.length, 8 + 2.54 / 8},
        {L"3 1/2 in", &document.length, 3.5 * 2.54},
        {L"5' 3\"", &document.length, 63 * 2.54},
        {L"10 mm / 2 mm", &document.plain, 5},
        {L"12/4", &document.length, 0.3},
        {L"240 mm^2 / 3 / 4 mm", &document.length, 2},
        {L"30 mm / -2 / 3 ul", &document.length, -0.5},
        {L"16 mm^3 / 2^2/4 mm^2", &document.length, 0.1},
        {L"-3/4 in * 1/2 ul + 14 in / 3 1/2 in * 1 in", &document.length, 3.625 * 2.54},
        {L"Width / 2", &document.length, 2},
        {L"Width + 5", &document.length, 4.5},
        {L"5 + Width", &document.length, 4.5},
        {L"-Width + 1 cm", &document.length, -3},
        {L"10 - 2 - 3", &document.length, 0.5},
        {L"2^3^2", &document.plain, 512},
        {L"-2^2", &document.plain, -4},
        {L"sqrt(Width^2 + 900 mm^2)", &document.length, 5},
        {L"90 deg", &document.angle, pi / 2},
        {L"90", &document.angle, pi / 2},
        {L"atan(1)", &document.angle, pi / 4},
        {L"sin(Turn)", &document.plain, 0.5},
        {L"sin(30)", &document.plain, 0.5},
        {L"sin(0.5 * PI * 1 rad)", &document.plain, 1},
        {L"ceil(Width / 15 mm) * 15 mm", &document.length, 4.5},
        {L"max(Width; 3 cm, 5)", &document.length, 4},
        {L"2,5 + Width", &document.length, 4.25}, // as many keypads write it
        {L"max(2,5; 1 mm)", &document.length, 0.25},
        {L"max(2,5)", &document.length, 0.5},
        {L"count * 3 mm", &document.length, 1.2},
        {L"10 mm * m / 1 mm", &document.length, 2},
        {L"3 m", &document.length, 300},
        {L"((2))", &document.length, 0.2},
        {L"Width \u2212\u00A05\u202Fmm", &document.length, 3.5}, // as pages have it
    };
    // A comma is a decimal point or a separator depending on what is around it. In "max(2,5; 1
    // mm)" the semicolon separates, so 2,5 is 2.5 mm or 0.25, while "max(2,5)" has two arguments
    // and gives 5 mm or 0.5. The name m is a unit right after a number, "3 m" being 300, and the
    // parameter of 2 mm after an operator: 10 mm * m / 1 mm is 20 mm, or 2.
    for (const auto& [text, expected, value] : cases) {
        double result = 0;
        EXPECT_TRUE(KYxUnitUtil::EqnIsDouble(text, result, document.Context(), expected)) << ToUtf8(text);
        EXPECT_NEAR(result, value, 1e-12) << ToUtf8(text);
    }
}

TEST(Expression, WhatHasNoValueIsRefused)
{
    Document document;
    document.Add(L"Width", L"40 mm", document.length);
    // The first text opens 100000 parentheses and closes none. It has to be refused without
    // running out of stack, which a parser that calls itself for each of them would risk. The
    // second one, 150 deep and closed, still has to work.
    const std::wstring deep(100000, L'('), nested = std::wstring(150, L'(') + L"1" + std::wstring(150, L')');
    std::wstring sum = L"1";
    // A long sum is not a deep one: 100000 additions in a row must evaluate although as many
    // parentheses are refused.
    for (int i = 0; i < 100000; ++i)
        sum += L"+1";
    // A marker that none of the refused texts may overwrite. It is checked after the loop.
    double value = 7;
    // The reasons differ: incomplete syntax, unknown names (they are case-sensitive, so "width"
    // isn't Width), units that can't be added, results without a finite real value, and units
    // where a plain number is needed, as in an exponent. Commas that could be read in two ways are
    // refused rather than guessed: "1,234 mm" might be 1.234 or 1234. The text with the null
    // character is put together from two strings because a literal would end at it.
    for (const std::wstring& text : {std::wstring(L""),
                                     std::wstring(L"  "),
                                     std::wstring(L"5*"),
                                     std::wstring(L"(5"),
                                     std::wstring(L"5 mm mm 3"),
                                     std::wstring(L"2 3"),
                                     std::wstring(L"width"),
                                     std::wstring(L"mm"),
                                     std::wstring(L"Width + 3 deg"),
                                     std::wstring(L"5 + 3 s"),
                                     std::wstring(L"1/0"),
                                     std::wstring(L"sqrt(-1)"),
                                     std::wstring(L"sin(Width)"),
                                     std::wstring(L"floor(Width)"),
                                     std::wstring(L"2 ^ Width"),
                                     std::wstring(L"Width^0.5"),
                                     std::wstring(L"max()"),
                                     std::wstring(L"sin(1; 2)"),
                                     std::wstring(L"1,234 mm"),
                                     std::wstring(L"1.234,5 mm"),
                                     std::wstring(L"max(10,125 mm; 2,5 mm)"),
                                     std::wstring(L"1,5 + max(2,3)"), // 2.3, or 2 and 3?
                                     std::wstring(L"min(Width, 2,5 mm)"),
                                     std::wstring(L"5 ft 3 s"),
                                     std::wstring(L"1'250 mm"),
                                     std::wstring(L"1..2"),
                                     std::wstring(L"a = b = 3"),
                                     std::wstring(1, L'\0') + L"5",
                                     deep})
        EXPECT_FALSE(KYxUnitUtil::EqnIsDouble(text, value, document.Context(), &document.length))
            << ToUtf8(text.substr(0, 20));
    // A refused expression leaves the caller's value as it was, so a field can keep its last good
    // number.
    EXPECT_EQ(value, 7);
    EXPECT_TRUE(KYxUnitUtil::EqnIsDouble(nested, value, document.Context(), &document.length));
    EXPECT_TRUE(KYxUnitUtil::EqnIsDouble(sum, value, document.Context(), &document.plain));
    // The first 1 and 100000 more. Whole numbers of this size are exact in a double, so the
    // comparison can be exact too.
    EXPECT_EQ(value, 100001);

    // Without a unit manager nothing evaluates.
    EXPECT_FALSE(KYxUnitUtil::EqnIsDouble(L"5", value, KYxUnitContext(nullptr), &document.length));
}

// Degrees Celsius and Fahrenheit don't count from where kelvins do.
TEST(Expression, TemperaturesHaveTheirOwnZero)
{
    Document document;
    const KYxUnitComplex celsius(KYxUnitSimple::FromText(L"degC")), fahrenheit(KYxUnitSimple::FromText(L"degF"));
    const KYxUnitComplex kelvin(KYxUnitSimple::FromText(L"K"));
    // A bare 20 in a parameter of degC is a temperature on that scale, so Room is 293.15 inside
    // and Warm is 393.15.
    document.Add(L"Room", L"20", celsius);
    document.Add(L"Warm", L"120", celsius);
    // The columns are text, expected unit, kelvins inside (or centimetres) and the text written
    // back. What is added to a temperature counts as a difference: Room + 5 degC is 293.15 + 5 =
    // 298.15, not 293.15 + 278.15. Two temperatures subtracted give a difference too, so Warm -
    // Room is 100 K, and 1000 mm * 12e-6 ul/K * 100 K is 1.2 mm, or 0.12. Where a temperature is
    // expected, a difference is counted from that scale's zero: abs(Room - 25 degC) becomes 5
    // degC, or 278.15. The mean of both is 70 degC, not the mean of shifted numbers.
    const std::tuple<const wchar_t*, const KYxUnitComplex*, double, const wchar_t*> cases[] = {
        {L"20 degC", &celsius, 293.15, L"20 degC"},
        {L"20 °C", &fahrenheit, 293.15, L"68 degF"},
        {L"-40", &celsius, 233.15, L"-40 degC"},
        {L"-40 degF", &celsius, 233.15, L"-40 degC"},
        {L"Room", &celsius, 293.15, L"20 degC"},
        {L"Room + 5 degC", &celsius, 298.15, L"25 degC"},
        {L"Room - 5 K", &celsius, 288.15, L"15 degC"},
        {L"Room - 30 degC", &celsius, 263.15, L"-10 degC"},
        {L"max(Room; 300 K)", &celsius, 300, L"26.85 degC"},
        {L"5 K + Room", &celsius, 298.15, L"25 degC"},
        {L"5 + Room", &celsius, 298.15, L"25 degC"},
        {L"abs(Room - 25 degC)", &celsius, 278.15, L"5 degC"},
        {L"Warm - Room", &kelvin, 100, L"100 K"},
        {L"1000 mm * 12e-6 ul/K * (Warm - Room)", &document.length, 0.12, L"1.2 mm"},
        {L"-(Room - Warm) * 1 mm/K", &document.length, 10, L"100 mm"},
        {L"(Warm + Room) / 2", &celsius, 343.15, L"70 degC"},
        {L"Room + (Warm - Room) / 2", &celsius, 343.15, L"70 degC"},
    };
    for (const auto& [text, expected, value, written] : cases) {
        double result = 0;
        EXPECT_TRUE(KYxUnitUtil::EqnIsDouble(text, result, document.Context(), expected)) << ToUtf8(text);
        EXPECT_NEAR(result, value, 1e-9) << ToUtf8(text);
        // Writing takes the offset off again: 293.15 is 20 degC, and 20 * 9 / 5 + 32 = 68 in degF.
        EXPECT_EQ(KYxUnitUtil::ConvertAndDisplayDouble(document.Context(), nullptr, *expected, result), written);
    }
}

// Value fields need the unit of a text that doesn't fit, to say what is wrong with it.
TEST(Expression, TellsItsOwnUnit)
{
    Document document;
    document.Add(L"Width", L"40 mm", document.length);
    // A bare number reports the expected unit, a product with a plain number keeps the unit as
    // written, so "3 in * 2" is in inches, and a length divided by a length has the unit ul.
    const std::tuple<const wchar_t*, const wchar_t*> cases[] = {
        {L"50 deg", L"deg"}, {L"5", L"mm"}, {L"Width^2", L"mm^2"}, {L"Width/2 mm", L"ul"}, {L"3 in * 2", L"in"}};
    for (const auto& [text, unitText] : cases) {
        double value = 0;
        KYxUnitComplex unit;
        // The length is only what bare numbers are read in, not a demand: "50 deg" passes as well,
        // and the fifth argument receives the unit of the expression itself.
        EXPECT_TRUE(KYxUnitUtil::IsValidEqn(text, value, document.Context(), &document.length, &unit, false))
            << ToUtf8(text);
        EXPECT_EQ(unit.GetText(), unitText);
    }
}

TEST(Expression, MayNameAParameterWhereRenamingIsAllowed)
{
    const Document document;
    // A leading "=" without a name is accepted either way. A name before it needs the permission
    // in the last argument, and has to be one that a parameter could have: "2nd" starts with a
    // digit and "sin" is a function. The document has no parameters, so Width is free.
    const std::tuple<const wchar_t*, bool, bool> cases[] = {
        // text, valid without and with permission to rename
        {L"5 mm", true, true},          {L"=5 mm", true, true},        {L"  = 5 mm", true, true},
        {L"Width = 5 mm", false, true}, {L"2nd = 5 mm", false, false}, {L"sin = 5 mm", false, false},
        {L"Width =", false, false}};
    for (const auto& [text, without, with] : cases) {
        double value = 0;
        // The result is compared with 0 to make it a bool, which can then be held against the
        // expected one.
        EXPECT_EQ(KYxUnitUtil::IsValidEqn(text, value, document.Context(), &document.length, nullptr, false) != 0,
                  without)
            << ToUtf8(text);
        EXPECT_EQ(KYxUnitUtil::IsValidEqn(text, value, document.Context(), &document.length, nullptr, true) != 0, with)
            << ToUtf8(text);
    }
}

TEST(Numbers, AreWrittenAsTheSettingsSay)
{
    const Document document;
    // Values are centimetres, so 2.05 is 20.5 mm and is written as 21 without decimals. Rounding
    // allows for the error of binary numbers: 0.1005 is meant as 1.005 mm and gives 1.01, although
    // the nearest double may lie just below, and 0.05 - 1e-17 still counts as a half. A real
    // difference counts as well: 2.1499999 is 21.499999 mm and stays 21. What rounds to zero loses
    // its minus sign.
    const std::tuple<KYxUnitDisplaySettings, double, const wchar_t*> cases[] = {
        {{}, 5, L"50 mm"},
        {{}, 1.0 / 3, L"3.333 mm"},
        {{}, -0.00001, L"0 mm"},
        {{.linearPrecision = 0}, 0.06, L"1 mm"},
        {{.linearPrecision = 0}, 2.05, L"21 mm"}, // halves go away from zero
        {{.linearPrecision = 0}, 2.15, L"22 mm"},
        {{.linearPrecision = 0}, -2.35, L"-24 mm"},
        {{.linearPrecision = 0}, 2.1499999, L"21 mm"},
        {{.linearPrecision = 0}, 0.05 - 1e-17, L"1 mm"},
        {{.linearPrecision = 2}, 0.1005, L"1.01 mm"},
        {{.linearPrecision = 14}, 0.1234567890123456, L"1.23456789012346 mm"},
        {{.trailingZeros = true}, 5, L"50.000 mm"},
        {{.decimalPoint = false}, 0.05, L"0,5 mm"},
        {{.leadingZeros = false}, -0.05, L"-.5 mm"},
        {{.fullValue = true}, 0.123456789, L"1.23456789 mm"},
        {{}, 1e20, L"1e+21 mm"},
    };
    for (const auto& [settings, value, text] : cases) {
        KYxUnitContext context(document.units);
        context.SetDisplaySettings(settings);
        EXPECT_EQ(KYxUnitUtil::ConvertAndDisplayDouble(context, nullptr, document.length, value), text);
        double again = 0;
        // The written text is read with the settings that wrote it, so a decimal comma or a
        // missing leading zero must be understood again.
        EXPECT_TRUE(KYxUnitUtil::EqnIsDouble(text, again, context, &document.length)) << ToUtf8(text);
        // Without decimals, rounding moves a value by up to half a millimetre, which is 0.05
        // inside, hence 0.051. At 1e20 neighbouring doubles are 16384 apart, so there the
        // tolerance demands the very same number.
        EXPECT_NEAR(again, value, settings.fullValue ? 1e-15 : 0.051);
    }
    const KYxUnitContext context(document.units);
    const KYxUnitComplex inch(KYxUnitSimple::Inch);
    // The second argument is the unit that the value comes in, and null stands for internal units.
    // So 1 is an inch here and is written as 25.4 mm, not 10 mm.
    EXPECT_EQ(KYxUnitUtil::ConvertAndDisplayDouble(context, &inch, document.length, 1), L"25.4 mm");
    EXPECT_EQ(KYxUnitUtil::ConvertAndDisplayDouble(context, nullptr, document.angle, pi / 7), L"25.71 deg");
    EXPECT_EQ(KYxUnitUtil::ConvertAndDisplayDouble(context, nullptr, document.plain, 2.5), L"2.5");
    // The number is multiplied by the factor before its unit applies: 2.5 * 0.001 m is 2.5 mm. The
    // last two arguments keep the zero and set two decimals.
    EXPECT_EQ(KYxUnitUtil::Format(context, 2.5, 0.001, KYxUnitUtil::Metres, true, 2), L"2.50 mm");
    EXPECT_EQ(KYxUnitUtil::Format(context, 0, 1, KYxUnitUtil::Degrees, true, 0), L"0 deg");
    std::wstring text;
    // The bare 1 takes the document's unit and not that of its neighbour: 50.8 mm + 1 mm = 51.8
    // mm.
    EXPECT_TRUE(KYxUnitUtil::ConvertAndDisplayString(context, document.length, L"2 in + 1", text));
    EXPECT_EQ(text, L"51.8 mm");
}

TEST(Numbers, OfQuantitiesHaveTheDigitsThatTheyNeed)
{
    const Document document;
    // The columns are the decimals set in the document, the unit, the value in that unit and the
    // text. Small quantities get three significant digits even if the decimals would leave nothing
    // of them: 0.000318086 kg with none set is 0.000318 kg, not 0 kg. Large ones keep all digits
    // before the point, as 1234568 mm^3 does.
    const std::tuple<int, const wchar_t*, double, const wchar_t*> cases[] = {
        {0, L"kg", 0.000318086, L"0.000318 kg"},
        {3, L"kg", 0.000318086, L"0.000318 kg"},
        {6, L"kg", 1.23456789, L"1.234568 kg"}, // the document has more
        {0, L"kg", 0.5, L"0.5 kg"},
        {0, L"g/cm^3", 500.0 / 24, L"20.83 g/cm^3"},
        {0, L"mm^3", 1234567.8, L"1234568 mm^3"},
        {0, L"m^3", 2.4e-5, L"2.4e-5 m^3"},
        {8, L"m^4", -3.2123456e-7, L"-3.21e-7 m^4"},
        {0, L"kg", 0, L"0 kg"},
    };
    for (const auto& [decimals, unitText, value, text] : cases) {
        KYxUnitContext context(document.units);
        // The cast is needed because braces refuse to narrow an int to uint16_t.
        context.SetDisplaySettings({.linearPrecision = uint16_t(decimals)});
        KYxUnitComplex unit;
        ASSERT_TRUE(KYxUnitUtil::ParseUnit(unitText, unit));
        EXPECT_EQ(KYxUnitUtil::DisplayQuantity(context, unit, value * unit.InternalFactor()), text);
        double again = 0;
        EXPECT_TRUE(KYxUnitUtil::EqnIsDouble(text, again, context, &unit)) << ToUtf8(text);
        // Three significant digits are off by half of the last one at most, which is 0.005 of 1.00
        // and relatively less of larger numbers. For a value of 0 the tolerance is 0 too, so it
        // has to come back exactly.
        EXPECT_NEAR(again / unit.InternalFactor(), value, 0.005 * std::abs(value));
    }
}

TEST(Parameter, FollowsThoseThatItNames)
{
    Document document;
    const auto width = document.Add(L"Width", L"40 mm", document.length);
    const auto half = document.Add(L"Half", L"Width / 2", document.length);
    const auto sum = document.Add(L"Sum", L"Width + Half", document.length);
    // 4 from Width and 2 from Half, which is itself computed from Width.
    EXPECT_EQ(sum->GetValue(), 6);

    // A bare number is stored with its unit, so the equation doesn't depend on what the document's
    // units are later. Both followers are computed again, Half before Sum: 0.6 + 0.3 = 0.9.
    EXPECT_TRUE(width->SetEquation(L"6").IsOk());
    EXPECT_EQ(width->GetEquation(), L"6 mm");
    EXPECT_DOUBLE_EQ(sum->GetValue(), 0.9);
    EXPECT_EQ(half->GetEquation(), L"Width / 2");
}

TEST(Parameter, RefusesWhatItCantBeAndStaysAsItWas)
{
    Document document;
    const auto width = document.Add(L"Width", L"40 mm", document.length);
    const auto half = document.Add(L"Half", L"Width / 2", document.length);
    // Half is 20 mm, so this is 1 / (20 - 10) = 0.1. With a Width of 20 mm it would be 1 / (10 -
    // 10).
    const auto ratio = document.Add(L"Ratio", L"1 / (Half / 1 mm - 10)", document.plain);
    // The first three would make Width depend on itself: through Half, directly, and through
    // Ratio, which names Half. Then come a wrong unit, an unknown name and an empty text. The last
    // one is fine for Width itself and fails only in a follower, so the change has to be taken
    // back from Width and Half alike.
    for (const wchar_t* text : {L"Half * 2", L"Width", L"Ratio * 1 mm", L"30 deg", L"Height", L"", L"20 mm"}) {
        EXPECT_TRUE(width->SetEquation(text).IsError()) << ToUtf8(text); // at 20 mm the ratio has no value
        EXPECT_EQ(width->GetEquation(), L"40 mm");
        EXPECT_EQ(width->GetValue(), 4);
        EXPECT_EQ(half->GetValue(), 2);
        EXPECT_EQ(ratio->GetValue(), 0.1);
    }
    // What it no longer names may name it.
    EXPECT_TRUE(half->SetEquation(L"5 mm").IsOk());
    // This text was refused in the loop. It makes no circle now that Half is a plain 5 mm, but
    // from here on Half can't name Width.
    EXPECT_TRUE(width->SetEquation(L"Half * 2").IsOk());
    EXPECT_TRUE(half->SetEquation(L"Width").IsError());
}

TEST(Parameter, KeepsItsFollowersWhenItIsRenamed)
{
    Document document;
    TQuRef<KYxReal> dimension;
    ASSERT_TRUE(document.fragment->NewDimension(L"10 mm", document.length, dimension).IsOk());
    EXPECT_EQ(dimension->GetName(), L"d0");
    // Its name starts with that of the dimension. Replacing text instead of whole names would turn
    // it into "Height1" in the equation below.
    document.Add(L"d01", L"1 mm", document.length);
    const auto other = document.Add(L"Twice", L"d0*2 + 0 * d01", document.length);

    // A name that is taken and one that belongs to a function are refused, and a refused name
    // doesn't count as renaming.
    EXPECT_TRUE(dimension->Rename(L"Twice").IsError());
    EXPECT_TRUE(dimension->Rename(L"max").IsError());
    EXPECT_FALSE(dimension->IsRenamed());
    ASSERT_TRUE(dimension->Rename(L"Height").IsOk());
    EXPECT_TRUE(dimension->IsRenamed());
    EXPECT_EQ(other->GetEquation(), L"Height*2 + 0 * d01");
    // The value must arrive with its full precision. Were it cut to the three decimals of the
    // display, 3.333 mm, the follower would be off by about 7e-5.
    EXPECT_TRUE(dimension->SetValue(1.0 / 3).IsOk());
    EXPECT_NEAR(other->GetValue(), 2.0 / 3, 1e-14);
    EXPECT_FALSE(document.fragment->FindVariable(L"d0"));
}

TEST(Parameter, KeepsTheUnitsOfWhichAnotherGetsTheName)
{
    Document document;
    const auto width = document.Add(L"Width", L"30 mm", document.length);
    const auto length = document.Add(L"Length", L"Width * 10 mm/mm", document.length);
    document.Add(L"mm", L"4 mm", document.length);
    ASSERT_TRUE(width->SetEquation(L"20 mm").IsOk());
    // 20 mm * 10 is 200 mm, or 20. If the mm after the slash were now read as the new parameter of
    // 4 mm, it would be 20 mm * 10 / 4 = 50 mm, or 5.
    EXPECT_DOUBLE_EQ(length->GetValue(), 20);
    // What is written now means the parameter, and goes on doing so.
    ASSERT_TRUE(length->SetEquation(L"Width * 8 mm/mm").IsOk());
    ASSERT_TRUE(width->SetEquation(L"10 mm").IsOk());
    // Here the second mm is the parameter: 10 mm * 8 mm / 4 mm = 20 mm, or 2. As units they would
    // cancel and leave 80 mm, or 8.
    EXPECT_DOUBLE_EQ(length->GetValue(), 2);
    // So does one that is named beside the unit.
    ASSERT_TRUE(length->SetEquation(L"Width * 9 in^2/in^2").IsOk());
    ASSERT_TRUE(width->Rename(L"in").IsOk());
    // Behind the slash "in" would now be read as the renamed parameter. Written as a factor with a
    // negative power, it stays part of the unit that follows the 9. The first "in" is the
    // parameter.
    EXPECT_EQ(length->GetEquation(), L"in * 9 in^2 in^-2");
    ASSERT_TRUE(width->SetEquation(L"20 mm").IsOk());
    EXPECT_DOUBLE_EQ(length->GetValue(), 18);
    // And so does a unit that the system adds itself.
    KYxUnitComplex slope;
    ASSERT_TRUE(KYxUnitUtil::ParseUnit(L"N/mm", slope));
    const auto stiffness = document.Add(L"Stiffness", L"5", slope);
    // The parameter mm still exists, so "N/mm" would divide by it when read again. The unit added
    // to the bare 5 is therefore written without a slash.
    EXPECT_EQ(stiffness->GetEquation(), L"5 N mm^-1");
    // Setting a value writes a new equation, which has to avoid the slash in the same way.
    ASSERT_TRUE(stiffness->SetValue(2 * stiffness->GetValue()).IsOk());
    EXPECT_TRUE(stiffness->GetEquation().ends_with(L" N mm^-1")) << stiffness->GetEquation();
}

TEST(Expression, NamesFollowTheirParameterOnlyWhereTheyAreNames)
{
    // The columns are the text, the old name and the text with w in its place. Right after a
    // number m is a unit and stays, while between operators it is the name and is replaced. The e3
    // inside 1e3 belongs to the number, d01 is a longer name than d0, and a text that isn't an
    // expression comes back unchanged.
    const std::tuple<const wchar_t*, const wchar_t*, const wchar_t*> cases[] = {
        {L"0.02 m + m", L"m", L"0.02 m + w"},           {L"3 N m * m / 2 m", L"m", L"3 N m * w / 2 m"},
        {L"m*m ^ 2 - 2 m^2", L"m", L"w*w ^ 2 - 2 m^2"}, {L"max(2,5 m; m)", L"m", L"max(2,5 m; w)"},
        {L"1e3 * e3 + 2 in", L"e3", L"1e3 * w + 2 in"}, {L"= d0 * 2 + d01", L"d0", L"= w * 2 + d01"},
        {L"m of steel", L"m", L"m of steel"},
    };
    for (const auto& [text, old, result] : cases)
        EXPECT_EQ(ToUtf8(KYxUnitEquationParser::ReplaceName(text, old, L"w")), ToUtf8(result));
}

// What a document's units are later doesn't matter to a text that names them.
TEST(Expression, CanNameTheUnitsOfItsNumbers)
{
    Document document;
    document.Add(L"d0", L"40", document.length);
    document.Add(L"a", L"90", document.angle);
    document.Add(L"n", L"2", document.plain);
    // A unit goes to the numbers that need one for the sum to work, and plain factors such as (n +
    // 1) stay as they are. Behind a power or a constant a unit can't simply be appended, so it is
    // multiplied in: 2^3*1 mm and PI*1 deg. Beside d0 ^ 2 the number is an area, hence -9 mm^2.
    const std::pair<const wchar_t*, const wchar_t*> cases[] = {
        {L"d0 + 5", L"d0 + 5 mm"},
        {L"5*2 - d0 / 2", L"5 mm*2 - d0 / 2"},
        {L"max(3; d0; 2^3) + (1 + 1/8)", L"max(3 mm; d0; 2^3*1 mm) + (1 mm + 1 mm/8)"},
        {L"d0 * (n + 1)", L"d0 * (n + 1)"},
        {L"d0 * sin(30 + 15)", L"d0 * sin(30 deg + 15 deg)"},
        {L"a - PI", L"a - PI*1 deg"},
        {L"sqrt(d0 ^ 2 + -9)", L"sqrt(d0 ^ 2 + -9 mm^2)"},
        {L"d0 + 5 in", L"d0 + 5 in"},
    };
    for (const auto& [text, named] : cases) {
        const KYxUnitContext context = document.Context();
        const std::wstring result = KYxUnitEquationParser::NameUnits(text, context, document.length);
        EXPECT_EQ(ToUtf8(result), ToUtf8(named));
        // Naming the units may change the text but not the result, so both texts are evaluated in
        // the same context and compared.
        KYxQuantity before, after;
        EXPECT_TRUE(KYxUnitEquationParser::ParseExpression(text, context)->Evaluate(context, before).IsOk());
        EXPECT_TRUE(KYxUnitEquationParser::ParseExpression(result, context)->Evaluate(context, after).IsOk());
        EXPECT_NEAR(before.value, after.value, 1e-12) << ToUtf8(text);
    }
    // The expected unit is given as inches here, and it follows the whole fraction, which is read
    // back as one number.
    EXPECT_EQ(KYxUnitEquationParser::NameUnits(L"-3/8", document.Context(), {KYxUnitSimple::Inch}), L"-3/8 in");
}
