/*
 * Checks how many decimals a tolerance needs and what text a dimension shows. The first test asks
 * a tolerance directly, with lengths in centimetres and a unit to convert to. The second builds a
 * part with parameters, then changes the document's settings, the parameter's tolerance and its
 * length display, and makes the text anew after each change. Settings made along the way stay in
 * force, so the later checks depend on the order of the steps.
 */
#include "Ze/DimensionText.h"
#include "Windows/Text/Format.h"
#include "WyKernel/Fragment.h"
#include "Ze/ToleranceText.h"
#include "ky/Component/DimensionSettings.h"
#include "ky/Part/Part.h"

#include <gtest/gtest.h>

TEST(DimensionText, KeepsATolerance)
{
    // Centimetres per unit. The deviation of 0.0021 cm is 0.021 mm, whose first digit other than
    // zero is the second decimal; 0.0025 cm is about 0.00098 in, which needs four.
    constexpr double kMillimetre = 0.1, kInch = 2.54;
    const std::tuple<ZExTolerance, double, int> cases[] = {
        {{ZExDimStyle::eDeviation, {{0.0021, 0}}}, kMillimetre, 2}, // of 0.021 mm
        {{ZExDimStyle::eSymmetric, {{0.0005, -0.0005}}}, kMillimetre, 3},
        {{ZExDimStyle::eLimitsLinear, {{0.0025, 0}}}, kInch, 4}, // of 40 mm
        {{ZExDimStyle::eLimitsLinear, {{0, 0.0025}}}, kInch, 4}, // typed into the wrong fields
        {{ZExDimStyle::eMaximum, {{0, 0}}}, kMillimetre, 1},
    };
    // The result stays within 1 and 4 decimals. The last case has no deviation to keep, so it gets
    // the minimum of 1.
    for (const auto& [tolerance, unit, decimals] : cases)
        EXPECT_EQ(tolerance.GetDecimals(1, 4, unit), decimals);
}

TEST(DimensionText, ShowsWhatTheDocumentWants)
{
    using Settings = KYxDimensionSettings;
    using Info = KYxRealToleranceInfo;
    TQuDatabase database;
    const TQuRef<KYxPart> part = KYxPart::Create(database);
    const TQuRef<KYxUnitManager> units = KYxUnitManager::Of(database);
    const TQuRef<Settings> settings = Settings::Of(database);
    TQuRef<KYxReal> size;
    ASSERT_TRUE(part->GetFragment()
                    ->NewUserParameter(L"Size", L"12.34567 mm", KYxUnitComplex(units->System().Length()), size)
                    .IsOk());
    // Standard tolerances go by the number of decimals shown: three give ±0.5 and one gives ±2.
    // Two have no entry, so 12.35 mm appears without a tolerance.
    settings->SetStandardTolerances({.areUsed = true, .linear = {{3, L"0.5 mm"}, {1, L"2 mm"}}});

    const Info plain;
    Info range;
    range.type = Info::Deviation;
    range.upper = L"0.1 mm";
    range.lower = L"-0.2 mm";
    // Copies range as it is at the time of the call, limits included. A precision of -1 leaves the
    // number of decimals to the document, three here.
    const auto with = [&](Info::EToleranceDisplayType type, int precision = -1) {
        Info info = range;
        info.type = type;
        info.precision = precision;
        return info;
    };
    Info even = with(Info::LimitsStacked);
    // 12.34567 + 0.00433 is 12.35 exactly, so its trailing zeros are dropped, while 12.34567 - 0.2
    // is shown as 12.1457.
    even.upper = L"0.00433 mm"; // 12.35 mm, while the lower limit needs all decimals
    Info fit = with(Info::FitsLinear);
    fit.holeClass = L"H7";
    const std::tuple<Settings::EDisplay, Info, const wchar_t*> cases[] = {
        {Settings::Value, plain, L"12.346 mm"},
        {Settings::Value, range, L"12.346 mm"},
        {Settings::Value, with(Info::Default, 1), L"12.3 mm"},
        {Settings::Name, plain, L"Size"},
        {Settings::Expression, plain, L"Size = 12.34567 mm"},
        {Settings::PreciseValue, plain, L"12.34567 mm"},
        {Settings::Tolerance, plain, L"12.346 mm ±0.5"},
        {Settings::Tolerance, with(Info::Default, 1), L"12.3 mm ±2"},
        {Settings::Tolerance, with(Info::Default, 2), L"12.35 mm"},
        {Settings::Tolerance, with(Info::Symmetric), L"12.346 mm ±0.1"},
        {Settings::Tolerance, range, L"12.346 mm +0.1/-0.2"},
        {Settings::Tolerance, with(Info::LimitsStacked), L"12.1457 mm – 12.4457 mm"},
        {Settings::Tolerance, even, L"12.1457 mm – 12.35 mm"},
        {Settings::Tolerance, with(Info::Maximum), L"12.346 mm MAX"},
        {Settings::Tolerance, fit, L"12.346 mm H7"},
    };
    for (const auto& [display, tolerance, expected] : cases) {
        settings->SetDisplay(display);
        size->SetTolerance(tolerance);
        EXPECT_EQ(ToUtf8(ZExMakeDimensionText(*size)), ToUtf8(expected));
    }

    // Deviations have equally many decimals, and inches can be fractions.
    TQuRef<KYxReal> width;
    ASSERT_TRUE(
        part->GetFragment()->NewUserParameter(L"Width", L"1.5 in", KYxUnitComplex(KYxUnitSimple::Inch), width).IsOk());
    settings->SetDisplay(Settings::Tolerance);
    // In inches, 0.2 mm is 0.007874 and 0.1 mm is 0.003937.
    range.lower = L"-0.1 mm";
    range.upper = L"0.2 mm";
    width->SetTolerance(range);
    EXPECT_EQ(ToUtf8(ZExMakeDimensionText(*width)), "1.5 in +0.007874/-0.003937");
    // Has no effect while the document measures in millimetres. Once its length unit is the inch,
    // 1.5 becomes 1 1/2, but the deviations remain decimal.
    width->SetLengthDisplay(KYxUnit::Fractional);
    EXPECT_EQ(ToUtf8(ZExMakeDimensionText(*width)), "1.5 in +0.007874/-0.003937");
    KYxUnitSystem inches = units->System();
    inches.SetLength(KYxUnitSimple::Inch);
    units->SetSystem(inches);
    EXPECT_EQ(ToUtf8(ZExMakeDimensionText(*width)), "1 1/2 in +0.007874/-0.003937");

    // Only what is no fraction is rounded to the next foot.
    width->SetLengthDisplay(KYxUnit::FeetAndInches);
    // No standard tolerance is set for zero decimals, so just the size is shown.
    width->SetTolerance(with(Info::Default, 0));
    // 11.75 is 11 3/4 and stays exact. 11.7 is no such fraction, so with zero decimals it becomes
    // 12 inches, written as 1' 0".
    for (const auto& [value, text] : {std::pair(L"11.75 in", "0' 11 3/4\""), {L"11.7 in", "1' 0\""}}) {
        ASSERT_TRUE(width->SetEquation(value).IsOk());
        EXPECT_EQ(ToUtf8(ZExMakeDimensionText(*width)), text);
    }
}
