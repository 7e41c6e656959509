// A grid whose rows form a tree: cells are edited in their place or picked from a menu, and the owner agrees.
#include "Control/Picker/TGrid.h"
#include "Hands.h"
#include "LoadedLibrary.h"
#include "MFC/Menu.h"
#include "Stage.h"

namespace {
using testing::ElementsAre;

// Answers and remembers what the grid asks and tells.
class GridStage : public Stage
{
public:
    std::vector<const QVxTGrid::Cell*> changed;
    std::vector<UINT> commands;
    int kind = QVxTGrid::OnlyText;
    std::function<void(HMENU)> extend;
    std::function<bool(const MSG&)> useKey;

private:
    // The grid's questions are answered at once, and 1 agrees to a change of selection. What it
    // tells is noted and then passed on to Stage. A shortcut that nobody uses is answered with 0.
    LRESULT WindowProc(UINT message, WPARAM wParam, LPARAM lParam) override
    {
        if (message == QVxTGrid::SelChanging)
            return 1;
        if (message == QVxTGrid::IsEditable) {
            *reinterpret_cast<int*>(wParam) = kind;
            return 1;
        }
        if (message == QVxTGrid::SelChanged)
            changed.push_back(reinterpret_cast<const QVxTGrid::Cell*>(wParam));
        else if (message == QVxTGrid::MenuCommand)
            commands.push_back(UINT(lParam));
        else if (message == QVxTGrid::ExtendMenu && extend)
            extend(reinterpret_cast<HMENU>(wParam));
        else if (message == QVxTGrid::MenuShortCut)
            return useKey && useKey(*reinterpret_cast<const MSG*>(lParam));
        return Stage::WindowProc(message, wParam, lParam);
    }
};

class TreeGrid : public testing::Test
{
protected:
    // The title column of 40 pixels stands in front, so the columns inserted as 0 and 1 are found
    // at 1 and 2. The cells of a row still count from 0, which is why ValueOf takes cell 1.
    static constexpr int kName = 1, kValue = 2, kTitles = 40;

    TreeGrid()
    {
        grid.CreateEx(0, L"SysListView32", {}, WS_CHILD | WS_VISIBLE, CRect(0, 0, 300, 200), &stage, 7);
        grid.DefaultAppearance();
        grid.InsertColumn(0, L"Name", LVCFMT_LEFT, 150);
        grid.InsertColumn(1, L"Value", LVCFMT_LEFT, 100);
        grid.ShowVertHeader(true, kTitles); // in front of them
        grid.ShowTree(true, kName);
        first = Add(L"Plate", nullptr);
        child = Add(L"Holes", first);
        Add(L"Pattern", child);
        last = Add(L"Bolt", nullptr);
        PumpMessages();
    }
    QVxTGrid::Row* Add(const wchar_t* name, QVxTGrid::Row* parent)
    {
        QVxTGrid::Row& row = grid.AddRow(name, parent);
        row.AddCell().AddSelection({name});
        QVxTGrid::Cell& value = row.AddCell();
        value.AddSelection({L"M8"});
        // The first text is the value and the second what the menu shows for it: choosing "M10,
        // fine" gives M10.
        value.AddSelection({L"M10", L"M10, fine"});
        value.SetAsEditable(true);
        value.SetPopUp(QVxTGrid::Cell::SelectionMenu);
        return &row;
    }
    CPoint PlaceOf(int item, int column)
    {
        CRect rect;
        grid.GetSubItemRect(item, column, LVIR_BOUNDS, rect);
        return rect.CenterPoint();
    }
    void ClickSign(int item) { Click(grid, {kTitles + 8, PlaceOf(item, kName).y}); }
    void ClickRight(CPoint place)
    {
        Clock::Advance(1000); // two clicks aren't a double click
        grid.ClientToScreen(&place);
        Input::Move(place);
        Input::Press(MouseButton::Right);
        Input::Release(MouseButton::Right);
        // The menu opens and closes inside this call, so an answer or the keys for it must be set
        // before ClickRight.
        PumpMessages();
    }
    static CString ValueOf(const QVxTGrid::Row& row) { return row.GetCell(1)->GetSelection()->value; }

    LoadedLibrary library;
    GridStage stage;
    // Members are destroyed in reverse order, so the grid goes before the stage whose address it
    // was given, and the library goes last.
    QVxTGrid grid{&stage};
    QVxTGrid::Row *first, *child, *last;
};

TEST_F(TreeGrid, CollapsedRowsKeepWhatIsCollapsedInside)
{
    EXPECT_EQ(grid.GetItemCount(), 4);
    // Holes is collapsed first, so when Plate opens again the rows are Plate, Holes and Bolt, with
    // Pattern still hidden. Slot gets index 3 because Index counts hidden rows too: Plate 0, Holes
    // 1, Pattern 2.
    grid.ExpandRow(*child, false);
    ClickSign(0);
    EXPECT_EQ(grid.GetItemCount(), 2);
    ClickSign(0);
    EXPECT_EQ(grid.GetItemCount(), 3);
    EXPECT_FALSE(child->IsExpanded());
    EXPECT_EQ(Add(L"Slot", first)->Index(), 3u) << "behind all that belongs to the row";
    PumpMessages();
}

TEST_F(TreeGrid, CellsAreEditedInTheirPlace)
{
    Click(grid, PlaceOf(0, kValue));
    ASSERT_TRUE(grid.HaveEditCtrl());
    Type(L"M12");
    // Escape drops what was typed and tells nothing, while a click on another cell or Return keeps
    // it, so changed has two entries and not three.
    Press({VK_ESCAPE});
    EXPECT_EQ(ValueOf(*first), L"M8");
    Click(grid, PlaceOf(0, kValue));
    Type(L"M12");
    Click(grid, PlaceOf(3, kValue)); // another cell takes the edit
    EXPECT_EQ(ValueOf(*first), L"M12");
    EXPECT_EQ(grid.EditCell(), last->GetCell(1));
    Type(L"M5");
    Press({VK_RETURN});
    EXPECT_EQ(ValueOf(*last), L"M5");
    EXPECT_THAT(stage.changed, ElementsAre(first->GetCell(1), last->GetCell(1)));

    Click(grid, PlaceOf(1, kValue));
    Type(L"M3");
    grid.ExpandRow(*first, false);
    EXPECT_EQ(ValueOf(*child), L"M3") << "hiding the cell ends its edit";
}

TEST_F(TreeGrid, MenusOfferChoicesAndWhatTheOwnerAdds)
{
    // The cell's two choices have commands 0 and 1, so 2 is the first one free for the owner.
    stage.extend = [](HMENU menu) { CMenu::FromHandle(menu)->AppendMenu(MF_STRING, 2, L"Other..."); };
    const auto choose = [&](const wchar_t* entry) {
        GiveAnswer(entry);
        ClickRight(PlaceOf(0, kValue));
        return TakeQuestions().at(0).choices;
    };
    EXPECT_THAT(choose(L"M10, fine"), ElementsAre(L"M10, fine", L"M8", L"Other..."));
    EXPECT_EQ(ValueOf(*first), L"M10");
    choose(L"M8");
    EXPECT_EQ(ValueOf(*first), L"M8") << "the first choice has command 0";
    choose(L"Other...");
    choose(L"Cancel");
    // The owner hears of its own entry as a command and of M10 and M8 as changed cells; Cancel
    // adds to neither.
    EXPECT_THAT(stage.commands, ElementsAre(2u));
    EXPECT_EQ(stage.changed.size(), 2u);
}

TEST_F(TreeGrid, KeysInAnOpenMenuMayBeShortCutsOfTheOwner)
{
    int used = 0;
    // Down isn't used and stays with the menu; D is counted, used, and closes it.
    stage.useKey = [&](const MSG& key) { return key.wParam == L'D' && ++used; };
    const ModalActions actions({VK_DOWN, 'D'});
    ClickRight(PlaceOf(0, kValue));
    EXPECT_EQ(used, 1);
    EXPECT_EQ(ValueOf(*first), L"M8") << "the menu closes without a choice";
    grid.SendMessage(WM_COMMAND, 1, 0);
    EXPECT_EQ(ValueOf(*first), L"M8") << "later commands aren't those of the menu";
}

TEST_F(TreeGrid, TheSelectionStaysWithItsRow)
{
    // A click in the title column selects the row of Bolt. Slot then goes in behind Pattern and
    // moves Bolt to item 4, and collapsing Plate leaves it at item 1.
    Click(grid, {kTitles / 2, PlaceOf(3, kName).y});
    const auto isSelected = [&](int item) { return grid.GetItemState(item, LVIS_SELECTED) != 0; };
    Add(L"Slot", child);
    EXPECT_TRUE(isSelected(4));
    ClickSign(0);
    EXPECT_TRUE(isSelected(1));
    EXPECT_EQ(grid.FindCellBeneath(PlaceOf(1, kName)), last->GetFirstCell());
}

TEST_F(TreeGrid, NobodySpeaksOfDeletedCells)
{
    Click(grid, PlaceOf(0, kValue));
    grid.DestroyEditCtrl(true, true);
    Click(grid, PlaceOf(1, kValue));
    stage.changed.clear();
    grid.DestroyEditCtrl(true, true);
    grid.DeleteRows();
    // A message still waiting would hand over the address of a cell that is gone, so the queue is
    // emptied before the check.
    PumpMessages();
    EXPECT_TRUE(stage.changed.empty());
    EXPECT_EQ(grid.EditCell(), nullptr);
    EXPECT_EQ(grid.GetItemCount(), 0);

    // The row borrows this cell and doesn't own it. When the owner deletes it, the cell must leave
    // the grid by itself, which ends the edit and leaves its place without a cell.
    auto cell = std::make_unique<QVxTGrid::Cell>(); // of the owner
    QVxTGrid::Row& row = grid.AddRow(L"Nut");
    row.AddCell();
    row.AddCell(cell.get()).AddSelection({L"M8"});
    cell->SetAsEditable(true);
    Click(grid, PlaceOf(0, kValue));
    EXPECT_EQ(grid.EditCell(), cell.get());
    cell.reset();
    EXPECT_FALSE(grid.HaveEditCtrl());
    EXPECT_EQ(grid.FindCellBeneath(PlaceOf(0, kValue)), nullptr);
}
} // namespace
