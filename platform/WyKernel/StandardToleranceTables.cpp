/*
 * Works out how far a hole or shaft of a given class may lie from its nominal size, using constant
 * tables in micrometres. GetHoleTolerance and GetShaftTolerance let FindClass split the
 * designation into letter and grade and find the table rows. The letter then places one limit, the
 * grade gives the width between both, and FromLower turns the result into centimetres. Sizes come
 * in as centimetres but are compared with ranges in millimetres. HoleRowHasTolerance and
 * ShaftRowHasTolerance ask the same two functions, so a list made by rows agrees with single
 * lookups.
 */
#include "WyKernel/StandardToleranceTables.h"

#include <algorithm>
#include <cwctype>
#include <iterator>

namespace {

constexpr int kGrades = 18;
constexpr int kNone = -1;
constexpr double kMaxSize = 50; // centimetres
constexpr double kMicrometre = 1e-4;

// The ranges of sizes up to these, in millimetres. Tolerance grades and some letters join several of them.
constexpr int kSizes[] = {3,   6,   10,  14,  18,  24,  30,  40,  50,  65,  80,  100, 120,
                          140, 160, 180, 200, 225, 250, 280, 315, 355, 400, 450, 500};
constexpr int kSizeCount = std::size(kSizes);
// Goes with kSizes entry by entry. A size of 25 mm falls in row 6 there and so in range 4 of
// kWidths. Letters need the finer rows: r is 41 up to 65 mm and 43 up to 80 mm, though both rows
// are range 6.
constexpr int kMainRange[kSizeCount] = {0, 1, 2, 3, 3, 4, 4,  5,  5,  6,  6,  7, 7,
                                        8, 8, 8, 9, 9, 9, 10, 10, 11, 11, 12, 12};
constexpr int kMainRangeCount = 13;

// The width of the tolerance, in micrometres, by range and grade.
constexpr double kWidths[kMainRangeCount][kGrades] = {
    {0.8, 1.2, 2, 3, 4, 6, 10, 14, 25, 40, 60, 100, 140, 250, 400, 600, 1000, 1400},
    {1, 1.5, 2.5, 4, 5, 8, 12, 18, 30, 48, 75, 120, 180, 300, 480, 750, 1200, 1800},
    {1, 1.5, 2.5, 4, 6, 9, 15, 22, 36, 58, 90, 150, 220, 360, 580, 900, 1500, 2200},
    {1.2, 2, 3, 5, 8, 11, 18, 27, 43, 70, 110, 180, 270, 430, 700, 1100, 1800, 2700},
    {1.5, 2.5, 4, 6, 9, 13, 21, 33, 52, 84, 130, 210, 330, 520, 840, 1300, 2100, 3300},
    {1.5, 2.5, 4, 7, 11, 16, 25, 39, 62, 100, 160, 250, 390, 620, 1000, 1600, 2500, 3900},
    {2, 3, 5, 8, 13, 19, 30, 46, 74, 120, 190, 300, 460, 740, 1200, 1900, 3000, 4600},
    {2.5, 4, 6, 10, 15, 22, 35, 54, 87, 140, 220, 350, 540, 870, 1400, 2200, 3500, 5400},
    {3.5, 5, 8, 12, 18, 25, 40, 63, 100, 160, 250, 400, 630, 1000, 1600, 2500, 4000, 6300},
    {4.5, 7, 10, 14, 20, 29, 46, 72, 115, 185, 290, 460, 720, 1150, 1850, 2900, 4600, 7200},
    {6, 8, 12, 16, 23, 32, 52, 81, 130, 210, 320, 520, 810, 1300, 2100, 3200, 5200, 8100},
    {7, 9, 13, 18, 25, 36, 57, 89, 140, 230, 360, 570, 890, 1400, 2300, 3600, 5700, 8900},
    {8, 10, 15, 20, 27, 40, 63, 97, 155, 250, 400, 630, 970, 1550, 2500, 4000, 6300, 9700},
};

// How far the tolerance lies from the size, in micrometres: shafts of the letters up to h below it, later ones above.
struct Letter
{
    const wchar_t* name;
    // Magnitudes without a sign, one for each entry of kSizes. The sign is applied when the limits
    // are computed, which leaves -1 free to mark sizes that lack the letter.
    int distances[kSizeCount];
};
constexpr int _ = kNone;
constexpr Letter kLetters[] = {
    {L"a", {270, 270, 280, 290, 290, 300, 300, 310,  320,  340,  360,  380, 410,
            460, 520, 580, 660, 740, 820, 920, 1050, 1200, 1350, 1500, 1650}},
    {L"b", {140, 140, 150, 150, 150, 160, 160, 170, 180, 190, 200, 220, 240,
            260, 280, 310, 340, 380, 420, 480, 540, 600, 680, 760, 840}},
    {L"c", {60,  70,  80,  95,  95,  110, 110, 120, 130, 140, 150, 170, 180,
            200, 210, 230, 240, 260, 280, 300, 330, 360, 400, 440, 480}},
    {L"cd", {34, 46, 56, _, _, _, _, _, _, _, _, _, _, _, _, _, _, _, _, _, _, _, _, _, _}},
    {L"d", {20,  30,  40,  50,  50,  65,  65,  80,  80,  100, 100, 120, 120,
            145, 145, 145, 170, 170, 170, 190, 190, 210, 210, 230, 230}},
    {L"e",
     {14, 20, 25, 32, 32, 40, 40, 50, 50, 60, 60, 72, 72, 85, 85, 85, 100, 100, 100, 110, 110, 125, 125, 135, 135}},
    {L"ef", {10, 14, 18, _, _, _, _, _, _, _, _, _, _, _, _, _, _, _, _, _, _, _, _, _, _}},
    {L"f", {6, 10, 13, 16, 16, 20, 20, 25, 25, 30, 30, 36, 36, 43, 43, 43, 50, 50, 50, 56, 56, 62, 62, 68, 68}},
    {L"fg", {4, 6, 8, _, _, _, _, _, _, _, _, _, _, _, _, _, _, _, _, _, _, _, _, _, _}},
    {L"g", {2, 4, 5, 6, 6, 7, 7, 9, 9, 10, 10, 12, 12, 14, 14, 14, 15, 15, 15, 17, 17, 18, 18, 20, 20}},
    {L"h", {}},
    {L"j", {}},  // by its own table
    {L"js", {}}, // in the middle
    {L"k", {0, 1, 1, 1, 1, 2, 2, 2, 2, 2, 2, 3, 3, 3, 3, 3, 4, 4, 4, 4, 4, 4, 4, 5, 5}},
    {L"m", {2, 4, 6, 7, 7, 8, 8, 9, 9, 11, 11, 13, 13, 15, 15, 15, 17, 17, 17, 20, 20, 21, 21, 23, 23}},
    {L"n", {4, 8, 10, 12, 12, 15, 15, 17, 17, 20, 20, 23, 23, 27, 27, 27, 31, 31, 31, 34, 34, 37, 37, 40, 40}},
    {L"p", {6, 12, 15, 18, 18, 22, 22, 26, 26, 32, 32, 37, 37, 43, 43, 43, 50, 50, 50, 56, 56, 62, 62, 68, 68}},
    {L"r", {10, 15, 19, 23, 23, 28, 28, 34, 34, 41, 43, 51, 54, 63, 65, 68, 77, 80, 84, 94, 98, 108, 114, 126, 132}},
    {L"s",
     {14, 19, 23, 28, 28, 35, 35, 43, 43, 53, 59, 71, 79, 92, 100, 108, 122, 130, 140, 158, 170, 190, 208, 232, 252}},
    {L"t", {_, _, _, _, _, _, 41, 48, 54, 66, 75, 91, 104, 122, 134, 146, 166, 180, 196, 218, 240, 268, 294, 330, 360}},
    {L"u", {18,  23,  28,  33,  33,  41,  48,  60,  70,  87,  102, 124, 144,
            170, 190, 210, 236, 258, 284, 315, 350, 390, 435, 490, 540}},
    {L"v",
     {_, _, _, _, 39, 47, 55, 68, 81, 102, 120, 146, 172, 202, 228, 252, 284, 310, 340, 385, 425, 475, 530, 595, 660}},
    {L"x", {20,  28,  34,  40,  45,  54,  64,  80,  97,  122, 146, 178, 210,
            248, 280, 310, 350, 385, 425, 475, 525, 590, 660, 740, 820}},
    {L"y",
     {_, _, _, _, _, 63, 75, 94, 114, 144, 174, 214, 254, 300, 340, 380, 425, 470, 520, 580, 650, 730, 820, 920, 1000}},
    {L"z", {26,  35,  42,  50,  60,  73,  88,  112, 136, 172,  210,  258, 310,
            365, 415, 465, 520, 575, 640, 710, 790, 900, 1000, 1100, 1250}},
    {L"za", {32,  42,  52,  64,  77,  98,  118, 148,  180,  226,  274,  335, 400,
             470, 535, 600, 670, 740, 820, 920, 1000, 1150, 1300, 1450, 1600}},
    {L"zb", {40,  50,  67,  90,  108, 136,  160,  200,  242,  300,  360,  445, 525,
             620, 700, 780, 880, 960, 1050, 1200, 1300, 1500, 1650, 1850, 2100}},
    {L"zc", {60,  80,  97,   130,  150,  188,  218,  274,  325,  405,  480,  585, 690,
             800, 900, 1000, 1150, 1250, 1350, 1550, 1700, 1900, 2100, 2400, 2600}},
};
// A letter added to the table must raise the constant in the header by 18, or indexes up to it no
// longer match the designations: 28 letters with 18 grades make 504.
static_assert(std::size(kLetters) * kGrades == KYxStandardToleranceTables::kDesignationCount);

// The lower limit of shafts and the upper limit of holes of the letter j, by range, for a few grades only.
constexpr int kShaftJ6[] = {-2, -2, -2, -3, -4, -5, -7, -9, -11, -13, -16, -18, -20}; // and j5
constexpr int kShaftJ7[] = {-4, -4, -5, -6, -8, -10, -12, -15, -18, -21, -26, -28, -32};
// The rows are grades 6, 7 and 8. J7 at 25 mm has the upper limit 12 and a width of 21, so it
// reaches from -9 to +12 micrometres.
constexpr int kHoleJ[3][kMainRangeCount] = {
    {2, 5, 5, 6, 8, 10, 13, 16, 18, 22, 25, 29, 33},
    {4, 6, 8, 10, 12, 14, 18, 22, 26, 30, 36, 39, 43},
    {6, 10, 12, 15, 20, 24, 28, 34, 41, 47, 55, 60, 66},
};

int FindRow(double size)
{
    // A range includes its upper end. The small allowance keeps a size that arithmetic left a hair
    // above 14 mm in the range up to 14 instead of the next one.
    constexpr double kMillimetres = 10, kRounding = 1e-9;
    const auto row = int(std::ranges::lower_bound(kSizes, size * kMillimetres - kRounding) - std::begin(kSizes));
    // Both callers refuse sizes above the last range first; the limit only keeps the index inside
    // the table.
    return std::min(row, kSizeCount - 1);
}

double GetLargestSize(int row)
{
    // A row outside the table gives 0, which FindClass refuses, so such a row has no tolerance at
    // all.
    return row >= 0 && row < kSizeCount ? kSizes[row] / 10.0 : 0;
}

struct Class
{
    std::wstring letter; // small
    int distance;        // of the size's range
    int grade;
    // Row in kSizes and in the distances of a letter, while range is the row in kWidths.
    int size;
    int range;

    // Grades count from 1 and columns from 0. The grade isn't checked here: FindClass admits 1 to
    // 18, and GetHoleTolerance asks for the next finer one only from grade 3 on.
    double Width(int ofGrade) const { return kWidths[range][ofGrade - 1]; }
    double Width() const { return Width(grade); }
};

// Splits at the first digit: "H7" becomes the letter h and grade 7. Whatever follows the digits,
// even a space, makes the whole designation invalid.
std::optional<Class> FindClass(std::wstring_view designation, double size, bool isHole)
{
    const size_t digits = std::min(designation.find_first_of(L"0123456789"), designation.size());
    Class found{};
    for (const wchar_t c : designation.substr(0, digits)) {
        // Case alone tells holes from shafts, so every letter must have the right one: "JS7" is a
        // hole, "js7" a shaft, and "Js7" neither.
        if ((std::iswupper(wint_t(c)) != 0) != isHole)
            return std::nullopt;
        found.letter += wchar_t(std::towlower(wint_t(c)));
    }
    for (const wchar_t c : designation.substr(digits)) {
        // The grade is tested before it grows, so a long row of digits stops early and can't
        // overflow the int.
        if (c < L'0' || c > L'9' || found.grade > kGrades)
            return std::nullopt;
        found.grade = found.grade * 10 + (c - L'0');
    }
    const auto* letter = std::ranges::find(kLetters, found.letter, [](const Letter& each) { return each.name; });
    // Without digits the grade is still 0 and is refused here. The size has to be checked before
    // FindRow, which would put anything too large in the last row.
    if (letter == std::end(kLetters) || found.grade < 1 || found.grade > kGrades || size <= 0 ||
        KYxStandardToleranceTables::IsOverMaxSupportSize(size))
        return std::nullopt;
    found.size = FindRow(size);
    found.range = kMainRange[found.size];
    found.distance = letter->distances[found.size];
    // Some letters exist for part of the sizes only: t has no entry up to 24 mm and starts with 41
    // in the range up to 30 mm.
    return found.distance == kNone ? std::nullopt : std::optional(found);
}

KYxStandardToleranceTables::Deviations FromLower(double lower, double width)
{
    // Takes micrometres and returns centimetres; the width is never negative, so upper is never
    // less than lower.
    return {(lower + width) * kMicrometre, lower * kMicrometre};
}

bool IsBelow(const Class& found) // the letters up to h
{
    // The first character is enough, since cd, ef and fg belong to this group as well.
    return found.letter[0] <= L'h';
}

std::wstring GetDesignation(int index, bool isHole)
{
    // The index runs through all grades of a letter before the next letter: 186 is 10 * 18 + 6,
    // hence h and grade 7. It must lie between 0 and kDesignationCount - 1.
    std::wstring name = kLetters[index / kGrades].name;
    if (isHole)
        std::ranges::transform(name, name.begin(), [](wchar_t c) { return wchar_t(std::towupper(wint_t(c))); });
    return name + std::to_wstring(index % kGrades + 1);
}

} // namespace

std::wstring KYxStandardToleranceTables::GetHoleDesignation(int index)
{
    return GetDesignation(index, true);
}

std::wstring KYxStandardToleranceTables::GetShaftDesignation(int index)
{
    return GetDesignation(index, false);
}

bool KYxStandardToleranceTables::IsOverMaxSupportSize(double size)
{
    return size > kMaxSize;
}

int KYxStandardToleranceTables::GetFeatureSizeRow(double size)
{
    // The row can be passed on as it is, because the functions below answer false for -1.
    return size <= 0 || IsOverMaxSupportSize(size) ? -1 : FindRow(size);
}

bool KYxStandardToleranceTables::HoleRowHasTolerance(int row, int index)
{
    // The largest size can stand for its whole row, as FindRow leads back from it to the same row.
    return IsValidHoleTolerance(GetHoleDesignation(index), GetLargestSize(row));
}

bool KYxStandardToleranceTables::ShaftRowHasTolerance(int row, int index)
{
    return IsValidShaftTolerance(GetShaftDesignation(index), GetLargestSize(row));
}

auto KYxStandardToleranceTables::GetShaftTolerance(std::wstring_view designation, double size)
    -> std::optional<Deviations>
{
    const std::optional<Class> found = FindClass(designation, size, false);
    if (!found)
        return std::nullopt;
    const double width = found->Width();
    // The distance leads down to the upper limit, and the width goes further down. For g6 at 25 mm
    // these are 7 and 13, so the shaft lies between -20 and -7 micrometres.
    if (IsBelow(*found))
        return FromLower(-found->distance - width, width);
    if (found->letter == L"js")
        return FromLower(-width / 2, width);
    if (found->letter == L"j") {
        if (found->grade == 5 || found->grade == 6)
            return FromLower(kShaftJ6[found->range], width);
        if (found->grade == 7)
            return FromLower(kShaftJ7[found->range], width);
        // Grade 8 exists up to 3 mm only, from -6 to +8 micrometres.
        return found->grade == 8 && found->range == 0 ? std::optional(FromLower(-6, width)) : std::nullopt;
    }
    // The distances of k hold for grades 4 to 7; in the others the shaft starts at the exact size.
    if (found->letter == L"k" && (found->grade < 4 || found->grade > 7))
        return FromLower(0, width);
    return FromLower(found->distance, width);
}

auto KYxStandardToleranceTables::GetHoleTolerance(std::wstring_view designation, double size)
    -> std::optional<Deviations>
{
    const std::optional<Class> found = FindClass(designation, size, true);
    if (!found)
        return std::nullopt;
    const double width = found->Width();
    const auto fromUpper = [width](double upper) { return FromLower(upper - width, width); };
    // Mirrors the shaft: the hole lies above the size by the same distance. H7 at 25 mm has the
    // distance 0 and reaches from 0 to 21 micrometres.
    if (IsBelow(*found))
        return FromLower(found->distance, width);
    if (found->letter == L"js")
        return FromLower(-width / 2, width);
    if (found->letter == L"j")
        return found->grade >= 6 && found->grade <= 8 ? std::optional(fromUpper(kHoleJ[found->grade - 6][found->range]))
                                                      : std::nullopt;

    // Fits of fine grades are as tight with the hole's letter as with the shaft's of the next finer grade.
    const bool isTransition = found->letter == L"k" || found->letter == L"m" || found->letter == L"n";
    const bool isFine = found->grade >= 3 && found->grade <= (isTransition ? 8 : 7);
    // The difference to the next finer grade moves the hole up. P7 at 25 mm gets 21 - 13 = 8, so
    // its upper limit is 8 - 22 = -14 and its lower one -35. Up to 3 mm nothing is moved.
    const double shift = isFine && found->range > 0 ? width - found->Width(found->grade - 1) : 0;
    if (found->letter == L"k" && found->grade > 8)
        return found->range == 0 ? std::optional(fromUpper(0)) : std::nullopt;
    if (found->letter == L"n" && found->grade > 8 && found->range > 0)
        return fromUpper(0);
    // For sizes above 250 up to 315 mm the rule below would give 32 - 23 - 20 = -11.
    if (found->letter == L"m" && found->grade == 6 && found->range == 10)
        return fromUpper(-9); // as the standard has it
    return fromUpper(shift - found->distance);
}
