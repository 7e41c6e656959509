// The rows and cells of table inputs.
#include "ZOUI/Interaction/PrimitiveTable.h"

namespace {

class PrimitiveTableTest : public testing::Test
{
protected:
    PrimitiveTableTest()
    {
        table.InsertRow(0, {L"1", L"10 mm"});
        table.InsertRow(1, {L"0"});
        table.InsertRow(0, {L"2", L"5 mm"});
    }

    std::wstring Column(int column) const
    {
        std::wstring texts;
        for (int row = 0; row < table.GetRowCount(); ++row)
            texts += table.GetCellValue({row, column}) + L";";
        return texts;
    }

    const std::vector<WAxPrimitiveColDef> columns{WAxPrimitiveColDef(L"Face"), WAxPrimitiveColDef(L"Height")};
    WAxPrimitiveTable table{L"Blocks", columns};
};

TEST_F(PrimitiveTableTest, KnowsWhichRowAndCellIsWorkedOn)
{
    EXPECT_EQ(Column(1), L"5 mm;10 mm;;");
    EXPECT_EQ(table.InsertRow(4, {}), nullptr);
    EXPECT_FALSE(table.BeginEditCell({1, 1})) << "its row isn't active";
    EXPECT_TRUE(table.ActivateRow(1));
    EXPECT_FALSE(table.ActivateRow(1));
    EXPECT_TRUE(table.BeginEditCell({1, 1}));
    table.InsertRow(0, {});
    EXPECT_EQ(table.GetEditingCellPos(), (WAxTableCellPosition{2, 1})) << "it moves with its row";

    EXPECT_TRUE(table.ActivateRow(WAxPrimitiveTable::kNone));
    EXPECT_FALSE(table.IsValidPosition(table.GetEditingCellPos()));
    EXPECT_EQ(table.IndexOfRow(table.GetLastActiveRow()), 2);
    table.RemoveRow(2);
    EXPECT_EQ(table.GetLastActiveRow(), nullptr);
    EXPECT_EQ(table.RemoveRow(7), nullptr);
}

TEST_F(PrimitiveTableTest, ChangesOnlyWhatIsDifferent)
{
    EXPECT_TRUE(table.Satisfied());
    EXPECT_FALSE(table.SetCellValue({0, 0}, L"2"));
    EXPECT_TRUE(table.SetCellValue({0, 0}, L"3"));
    EXPECT_FALSE(table.SetCellValue({0, 2}, L"3"));
    EXPECT_TRUE(table.SetCellValueState({0, 0}, false));
    EXPECT_FALSE(table.SetCellValueState({0, 0}, false));
    EXPECT_FALSE(table.Satisfied());
}

TEST_F(PrimitiveTableTest, ComesBackFromItsElement)
{
    table.ActivateRow(2);
    table.BeginEditCell({2, 0});
    table.HighlightRow(1);
    table.SetCellValueState({1, 1}, false);
    KUxXmlElement element(L"Table");
    table.DescribeUsingXml(element);

    WAxPrimitiveTable read(element, columns);
    KUxXmlElement again(L"Table");
    read.DescribeUsingXml(again);
    EXPECT_EQ(again.xml(), element.xml());

    // What is recorded elsewhere may have other rows.
    table.RemoveRow(1);
    const WAxTableRowItem* added = read.InsertRow(0, {L"9"});
    EXPECT_EQ(read.IndexOfRow(added->GetInternalName()), 0);
    const WAxPrimitiveTable::Difference difference = table.Compare(read);
    EXPECT_TRUE(difference.removed.empty());
    EXPECT_EQ(difference.inserted, (std::vector<int>{0, 2}));
    EXPECT_EQ(read.Compare(table).removed, (std::vector<int>{2, 0}));
    for (const int index : difference.inserted)
        EXPECT_TRUE(table.InsertRowFromExisting(index, *read.GetRow(index)));
    EXPECT_EQ(Column(0), L"9;2;1;0;");
}

} // namespace
