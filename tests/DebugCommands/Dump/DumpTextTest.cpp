/*
 * Checks how the codes in dumped text, which begin with %F, are turned into a name's format, into
 * rich text with colours and tables, or dropped from plain text. Widths come from a measuring
 * function, so the tests need no real font.
 */
#include "DebugCommands/Dump/DumpText.h"

#include "tqu/TempDumpObj.h"

#include <gtest/gtest.h>

TEST(DumpText, NamesAreJoinedAndSayTheirFormat)
{
    std::optional<QVxDumpTextFormat> format;
    EXPECT_EQ(JoinDumpNames({L"Plate", L"%FN5KYxPart", L""}, &format), L"Plate, KYxPart");
    ASSERT_TRUE(format);
    EXPECT_TRUE(format->isBold);
    EXPECT_EQ(format->color, RGB(255, 0, 0));

    format.reset();
    EXPECT_EQ(JoinDumpNames({L"Plate"}, &format), L"Plate");
    EXPECT_FALSE(format);
}

TEST(DumpText, CodesBecomeRichTextAndNamesStayText)
{
    const auto convert = [](const wchar_t* line) {
        return ConvertDumpToRtf(line, [](const std::wstring& text) { return 10 * int(text.size()); });
    };
    EXPECT_EQ(convert(L"%FN0%FN6a"), L"\\cf2\\b a"); // the last one counts
    EXPECT_EQ(convert(L"a%FN"), L"a\\cf0\\b0 ");
    EXPECT_EQ(convert(L"{C:\\ä}"), L"\\{C:\\\\\\u228?\\}");

    const std::wstring table = convert(L"%FT2,2 a%FCbbb%FCcc%FCd%FC.");
    // The measure gives 10 per letter. The first column is as wide as cc: 20 * 15 + 450 = 750
    // twips. The second adds 30 * 15 + 450 = 900 for bbb and ends at 1650.
    EXPECT_NE(table.find(L"\\cellx750\n"), table.npos); // the wider text and a margin, in twips
    EXPECT_NE(table.find(L"\\cellx1650\n"), table.npos);
    size_t rows = 0;
    for (size_t row = 0; (row = table.find(L"{\\row }", row)) != table.npos; ++row)
        ++rows;
    EXPECT_EQ(rows, 2u);
    EXPECT_TRUE(table.ends_with(L"}{\\pard\n."));
}

TEST(DumpText, OnlyGroupsTellOfTheirChildrenToo)
{
    const auto group = std::make_shared<TQuTempDumpObj>(std::vector<std::wstring>{L"Bodies"});
    const auto body = std::make_shared<TQuTempDumpObj>(std::vector<std::wstring>{L"%FN1Solid"});
    body->AddAttr(L"Size", L"%FT2,1 4%FC3%FC");
    group->AddChild(body);
    std::wstring text;
    DumpObjectText(group, text, false);
    EXPECT_EQ(text, L"------\r\nBodies\r\n\r\n");
    text.clear();
    DumpObjectText(group, text, true);
    // Each row of dashes is as long as the name below it, not counting codes: 6 for Bodies, 5 for
    // Solid.
    EXPECT_EQ(text, L"------\r\nBodies\r\n\r\n\t*** Children: ***\r\n"
                    L"\t-----\r\n\tSolid\r\n\tSize = 4,3,\r\n\r\n\r\n");
}
