// Limits and fits, against the values of the printed standard.
#include "WyKernel/StandardToleranceTables.h"

namespace {

// Looks up tolerances by designation and nominal size and compares both deviations with known
// values, then checks that bad names and sizes find nothing. The cases are written in millimetres
// and micrometres, while the lookups take and return centimetres, so the loop converts both ways.
TEST(StandardToleranceTables, KnowTheStandard)
{
    using Tables = KYxStandardToleranceTables;
    const struct
    {
        const wchar_t* name;
        double size;         // millimetres
        double upper, lower; // micrometres
    } cases[] = {
        {L"H7", 25, 21, 0},        {L"H8", 100, 54, 0},   {L"G7", 25, 28, 7},    {L"F8", 30, 53, 20},
        {L"JS7", 25, 10.5, -10.5}, {L"J7", 25, 12, -9},   {L"K7", 25, 6, -15},   {L"M7", 25, 0, -21},
        {L"N7", 25, -7, -28},      {L"N9", 25, 0, -52},   {L"P7", 25, -14, -35}, {L"P9", 25, -22, -74},
        {L"S7", 60, -42, -72},     {L"M6", 300, -9, -41}, {L"H7", 3, 10, 0},     {L"K7", 3, 0, -10},
        {L"h7", 25, 0, -21},       {L"g6", 25, -7, -20},  {L"f7", 50, -25, -50}, {L"e8", 10, -25, -47},
        {L"j6", 25, 9, -4},        {L"k6", 25, 15, 2},    {L"k8", 25, 33, 0},    {L"m6", 40, 25, 9},
        {L"n6", 18, 23, 12},       {L"p6", 80, 51, 32},   {L"s6", 60, 72, 53},   {L"zc11", 500, 3000, 2600},
    };
    for (const auto& [name, size, upper, lower] : cases) {
        // Capitals come before L'a' in the character set, so H7 is looked up as a hole and h7 as a
        // shaft.
        const bool isHole = name[0] < L'a';
        const auto found =
            isHole ? Tables::GetHoleTolerance(name, size / 10) : Tables::GetShaftTolerance(name, size / 10);
        ASSERT_TRUE(found) << std::string(name, name + std::wcslen(name));
        // One centimetre is 10,000 micrometres: H7 at 25 mm is asked for as 2.5 and returns
        // 0.0021, which gives 21.
        EXPECT_NEAR(found->upper * 1e4, upper, 1e-9) << std::string(name, name + std::wcslen(name)) << " " << size;
        EXPECT_NEAR(found->lower * 1e4, lower, 1e-9) << std::string(name, name + std::wcslen(name)) << " " << size;
    }
    // The size is a valid one, so only the name can cause the refusal, be it a shaft's letter, a
    // missing part or trailing text.
    for (const wchar_t* name : {L"h7", L"H19", L"H0", L"H", L"7", L"", L"Q7", L"CD7", L"H7x"})
        EXPECT_FALSE(Tables::GetHoleTolerance(name, 2.5)) << std::string(name, name + std::wcslen(name));
    // This is 501 mm, just past the 500 mm that zc11 is found for above.
    EXPECT_FALSE(Tables::GetHoleTolerance(L"H7", 50.1));
    EXPECT_EQ(Tables::GetHoleDesignation(0), L"A1");
    EXPECT_EQ(Tables::GetShaftDesignation(503), L"zc18");
}

} // namespace
