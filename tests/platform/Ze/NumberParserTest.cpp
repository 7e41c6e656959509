/*
 * Checks that a leading number is split from the text behind it, and that a scale is read from a
 * ratio or a plain number. Both tests walk lists of texts, also ones that have to be refused.
 */
#include "Ze/NumberParser.h"

TEST(NumberParser, SeparatesTheNumberFromWhatFollows)
{
    // A fraction needs whole numbers, no gap before its slash and a divisor other than zero: 1 1/2
    // gives 1.5, but 3 /4 stops at 3 and 2/0 at 2, with the slash left in the rest.
    const struct
    {
        const wchar_t* text;
        double number;
        const wchar_t* rest;
    } cases[] = {
        {L"2.5 mm", 2.5, L"mm"}, {L" 50% ", 50, L"%"},      {L"0,8", 0.8, L""},  {L".5in", 0.5, L"in"},
        {L"1/2 in", 0.5, L"in"}, {L"1 1/2 in", 1.5, L"in"}, {L"3 /4", 3, L"/4"}, {L"5.", 5, L""},
        {L"-7 cm", -7, L"cm"},   {L"1 2.5", 1, L"2.5"},     {L"2/0", 2, L"/0"},  {L"75pct", 75, L"pct"},
        {L"1.5/2", 1.5, L"/2"},  {L"\u22122", -2, L""},
    };
    for (const auto& [text, expected, expectedRest] : cases) {
        double number = 0;
        std::wstring rest = L"?";
        EXPECT_TRUE(ZExNumberParser::ExtractNumberFromString(text, number, rest));
        EXPECT_DOUBLE_EQ(number, expected) << ::testing::PrintToString(std::wstring(text));
        EXPECT_EQ(rest, expectedRest);
    }

    // A refused text must leave both outputs as they were, hence the values set beforehand. 400
    // nines are more than a double can hold.
    double number = 7;
    std::wstring rest = L"as before";
    for (const std::wstring& text : {std::wstring(), std::wstring(L"mm"), std::wstring(L"."), std::wstring(L"- 5"),
                                     std::wstring(L"nan"), std::wstring(400, L'9')})
        EXPECT_FALSE(ZExNumberParser::ExtractNumberFromString(text, number, rest));
    EXPECT_EQ(number, 7);
    EXPECT_EQ(rest, L"as before");
}

TEST(ScaleUtil, ReadsRatiosAndNumbers)
{
    const struct
    {
        const wchar_t* text;
        double scale; // 0: refused
    } cases[] = {
        {L"3:8", 0.375}, {L" 3 : 8 ", 0.375}, {L"3/8", 0.375}, {L"2", 2}, {L"1:2.5", 0.4}, {L"1:0", 0},  {L"0:5", 0},
        {L"-1:2", 0},    {L"1:2:3", 0},       {L"1:", 0},      {L"a", 0}, {L"", 0},        {L"2 mm", 0},
    };
    // The whole text has to be used up, so 2 mm is refused here, though the parser above would
    // take its 2.
    for (const auto& [text, expected] : cases) {
        double scale = 0;
        EXPECT_EQ(ZExScaleUtil::ScaleStringToDouble(text, scale), expected != 0);
        EXPECT_DOUBLE_EQ(scale, expected) << ::testing::PrintToString(std::wstring(text));
    }
}
