// Lists that sort when a title is clicked, and lists whose last row asks for a further one.
#include "Control/Picker/ListCtrlExtended.h"
#include "Control/Picker/SortedListCtrl.h"
#include "Control/ValueEntry/Resources.h"
#include "LoadedLibrary.h"
#include "Stage.h"

using testing::ElementsAre;

namespace {

// The first column sorts by the data, the second one doesn't sort, the third by the last digit.
class Numbers : public CSortedListCtrl
{
public:
    std::vector<int> GetAll() const
    {
        std::vector<int> all;
        for (int row = 0; row < GetItemCount(); ++row)
            all.push_back(static_cast<int>(GetItemData(row)));
        return all;
    }

protected:
    bool MaySort(int column) const override { return column != 1; }
    // For the rows 21, 13 and 32 column 0 compares the whole numbers, as the remainder by 1000
    // leaves them unchanged, while column 2 compares 1, 3 and 2. The sign is turned here for a
    // descending order.
    int Compare(uintptr_t first, uintptr_t second, int column, bool isAscending) const override
    {
        const int divisor = column == 0 ? 1000 : 10;
        const int order = int(first % divisor) - int(second % divisor);
        return isAscending ? order : -order;
    }
};

TEST(CSortedListCtrl, TurnsTheOrderWithEachClickOnTheSameTitle)
{
    Stage stage;
    Numbers list;
    list.Create(WS_CHILD | WS_VISIBLE | LVS_REPORT, {0, 0, 300, 200}, &stage, 5);
    for (int column = 0; column < 3; ++column)
        list.InsertColumn(column, L"Title", LVCFMT_LEFT, 80);
    // The texts are alike, so the order shows in the item data alone.
    for (const int number : {21, 13, 32})
        list.SetItemData(list.InsertItem(list.GetItemCount(), L"Row"), number);

    // A second click on column 0 turns the order, the click on column 1 leaves 32, 21, 13 as it
    // was, and a title that wasn't the last one sorted by starts ascending again.
    const std::pair<int, std::vector<int>> clicks[] = {
        {0, {13, 21, 32}}, {0, {32, 21, 13}}, {1, {32, 21, 13}}, {0, {13, 21, 32}},
        {2, {21, 32, 13}}, {2, {13, 32, 21}}, {0, {13, 21, 32}},
    };
    for (const auto& [column, expected] : clicks) {
        Click(*list.GetHeaderCtrl(), {column * 80 + 40, 5});
        EXPECT_EQ(list.GetAll(), expected) << column;
    }
}

class Names : public QVxListCtrlExtended
{
public:
    Names() : QVxListCtrlExtended(MSG_VALUE_NEW_PARAMETER) {}

    std::vector<int> removed;
    int made = 0;

protected:
    void Initialize() override
    {
        InsertColumnsWithScalingWidth({{L"Mark", 20}, {L"Name", 200}});
        QVxListCtrlExtended::Initialize();
    }
    void OnMakeNewItem() override { ++made; }
    void OnRemoveItem(int row) override { removed.push_back(row); }
};

TEST(QVxListCtrlExtended, LastRowMakesNewOnesAndDeleteRemovesTheOthers)
{
    const LoadedLibrary library;
    Stage stage;
    Names list;
    list.Create(WS_CHILD | WS_VISIBLE | LVS_REPORT, {0, 0, 300, 200}, &stage, 5);
    // The list has this row right after it is created, and the two rows inserted before it push it
    // down to row 2.
    ASSERT_EQ(list.GetItemCount(), 1);
    list.InsertItem(0, L"First");
    list.InsertItem(1, L"Second");
    const auto clickRow = [&](int row) { Click(list, list.GetCellRect(row, 1).CenterPoint()); };

    clickRow(2);
    EXPECT_EQ(list.made, 1);
    clickRow(1);
    // The first Space and Delete meet row 1, where Space makes nothing and Delete is told. Down
    // goes to the last row, where Space makes one and Delete is ignored.
    Press({VK_SPACE, VK_DELETE, VK_DOWN, VK_SPACE, VK_DELETE});
    EXPECT_EQ(list.made, 2);
    EXPECT_THAT(list.removed, ElementsAre(1));
    // In 40 pixels with row 0 in sight the last row has no place, so a click near the lower edge
    // must not count as one on it.
    list.MoveWindow(0, 0, 300, 40);
    list.EnsureVisible(0, FALSE);
    Click(list, {50, 35});
    EXPECT_EQ(list.made, 2) << "it is out of sight";
}

} // namespace
