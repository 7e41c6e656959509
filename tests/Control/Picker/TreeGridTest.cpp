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

private:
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
        return Stage::WindowProc(message, wParam, lParam);
    }
};

class TreeGrid : public testing::Test
{
protected:
    TreeGrid()
    {
        grid.CreateEx(0, L"SysListView32", {}, WS_CHILD | WS_VISIBLE, CRect(0, 0, 300, 200), &stage, 7);
        grid.DefaultAppearance();
        grid.InsertColumn(0, L"Name", LVCFMT_LEFT, 160);
        grid.InsertColumn(1, L"Value", LVCFMT_LEFT, 130);
        grid.ShowTree(true, 0);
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
        value.AddSelection({L"M10", L"M10, fine"});
        value.SetAsEditable(true);
        value.SetPopUp(QVxTGrid::SelectionMenu);
        return &row;
    }
    CPoint PlaceOf(int item, int column)
    {
        CRect rect;
        grid.GetSubItemRect(item, column, LVIR_BOUNDS, rect);
        return {column ? rect.CenterPoint().x : rect.left + 120, rect.CenterPoint().y};
    }
    static CString ValueOf(const QVxTGrid::Row& row) { return row.GetCell(1)->GetSelection()->value; }

    LoadedLibrary library;
    GridStage stage;
    QVxTGrid grid{&stage};
    QVxTGrid::Row *first, *child, *last;
};

TEST_F(TreeGrid, CollapsedRowsKeepWhatIsCollapsedInside)
{
    EXPECT_EQ(grid.GetItemCount(), 4);
    grid.ExpandRow(*child, false);
    Click(grid, {8, PlaceOf(0, 0).y}); // on the sign
    EXPECT_EQ(grid.GetItemCount(), 2);
    Click(grid, {8, PlaceOf(0, 0).y});
    EXPECT_EQ(grid.GetItemCount(), 3);
    EXPECT_FALSE(child->IsExpanded());
    EXPECT_EQ(Add(L"Slot", first)->Index(), 3u) << "behind all that belongs to the row";
    PumpMessages();
}

TEST_F(TreeGrid, CellsAreEditedInTheirPlace)
{
    Click(grid, PlaceOf(0, 1));
    ASSERT_TRUE(grid.HaveEditCtrl());
    Type(L"M12");
    Press({VK_ESCAPE});
    EXPECT_EQ(ValueOf(*first), L"M8");
    Click(grid, PlaceOf(0, 1));
    Type(L"M12");
    Click(grid, PlaceOf(3, 1)); // another cell takes the edit
    EXPECT_EQ(ValueOf(*first), L"M12");
    EXPECT_EQ(grid.EditCell(), last->GetCell(1));
    Type(L"M5");
    Press({VK_RETURN});
    EXPECT_EQ(ValueOf(*last), L"M5");
    EXPECT_THAT(stage.changed, ElementsAre(first->GetCell(1), last->GetCell(1)));

    Click(grid, PlaceOf(1, 1));
    Type(L"M3");
    grid.ExpandRow(*first, false);
    EXPECT_EQ(ValueOf(*child), L"M3") << "hiding the cell ends its edit";
}

TEST_F(TreeGrid, MenusOfferChoicesAndWhatTheOwnerAdds)
{
    stage.extend = [](HMENU menu) { CMenu::FromHandle(menu)->AppendMenu(MF_STRING, 2, L"Other..."); };
    const auto choose = [&](const wchar_t* entry) {
        GiveAnswer(entry);
        Clock::Advance(1000); // two clicks aren't a double click
        CPoint place = PlaceOf(0, 1);
        grid.ClientToScreen(&place);
        Input::Move(place);
        Input::Press(MouseButton::Right);
        Input::Release(MouseButton::Right);
        PumpMessages();
        return TakeQuestions().at(0).choices;
    };
    EXPECT_THAT(choose(L"M10, fine"), ElementsAre(L"M10, fine", L"M8", L"Other..."));
    EXPECT_EQ(ValueOf(*first), L"M10");
    choose(L"M8");
    EXPECT_EQ(ValueOf(*first), L"M8") << "the first choice has command 0";
    choose(L"Other...");
    choose(L"Cancel");
    EXPECT_THAT(stage.commands, ElementsAre(2u));
    EXPECT_EQ(stage.changed.size(), 2u);
}

TEST_F(TreeGrid, NobodySpeaksOfDeletedCells)
{
    Click(grid, PlaceOf(0, 1));
    grid.DestroyEditCtrl(true);
    Click(grid, PlaceOf(1, 1));
    stage.changed.clear();
    grid.DestroyEditCtrl(true);
    grid.DeleteRows();
    PumpMessages();
    EXPECT_TRUE(stage.changed.empty());
    EXPECT_EQ(grid.EditCell(), nullptr);
    EXPECT_EQ(grid.GetItemCount(), 0);
}
} // namespace
