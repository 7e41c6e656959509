/*
 * Drives a grid window with simulated mouse and keyboard input and checks its cells, its selection
 * and the order in which it calls its virtual handlers. A derived grid logs these calls as short
 * texts, and the tests take the log out piece by piece. The fixture puts a grid of 50 rows and 3
 * columns into a window too low to show them all. Row 0 and column 0 are the headers, so cells
 * with content of their own start at 1.
 */
#include "Grid/GridWnd.h"
#include "MFC/ComboBox.h"
#include "Stage.h"

namespace {

using testing::ElementsAre;

// Writes down what it hears.
class Grid : public CGXGridWnd
{
public:
    bool OnStartEditing(uint32_t row, uint32_t column) override { return Hear("start", row, column); }
    void OnModifyCell(uint32_t row, uint32_t column) override { Hear("modify", row, column); }
    // Hear() returns true, so the answer depends on the text alone. While the edit is ending,
    // GetValueRowCol() already gives the text typed so far, which is how "bad" can be refused
    // before it is stored.
    bool OnEndEditing(uint32_t row, uint32_t column) override
    {
        return Hear("end", row, column) && GetValueRowCol(row, column) != L"bad";
    }
    bool OnLButtonClickedRowCol(uint32_t row, uint32_t column, UINT, CPoint) override
    {
        return Hear("click", row, column);
    }
    bool OnRButtonClickedRowCol(uint32_t row, uint32_t column, UINT, CPoint) override
    {
        return Hear("right click", row, column);
    }
    // Only the lower right corner is written down: row 3 selected across three columns is heard as
    // "select 3 3".
    void OnChangedSelection(const CGXRange* range, bool, bool) override { Hear("select", range->bottom, range->right); }

    // Empties the log as well, so each expectation sees just the calls since the last one.
    std::vector<std::string> TakeHeard() { return std::exchange(m_heard, {}); }

private:
    bool Hear(const char* what, uint32_t row, uint32_t column)
    {
        m_heard.push_back(std::string(what) + " " + std::to_string(row) + " " + std::to_string(column));
        return true;
    }

    std::vector<std::string> m_heard;
};

class GridTest : public testing::Test
{
protected:
    GridTest()
    {
        grid.Create(WS_CHILD | WS_VISIBLE | WS_VSCROLL | WS_HSCROLL, {0, 0, 300, 200}, &stage, 1);
        grid.Initialize();
        grid.SetRowCount(50);
        grid.SetColCount(3);
        PumpMessages();
    }

    CPoint Middle(uint32_t row, uint32_t column) { return grid.CalcRectFromRowCol(row, column).CenterPoint(); }
    void ClickAt(uint32_t row, uint32_t column, std::initializer_list<int> keys = {})
    {
        Click(grid, Middle(row, column), keys);
    }

    // Takes client coordinates, but the input wants those of the screen. The clock moves on first
    // to set the press apart from a click just before at the same place, as when a header is
    // selected and then dragged.
    void Drag(CPoint from, CPoint to)
    {
        grid.ClientToScreen(&from);
        grid.ClientToScreen(&to);
        Clock::Advance(1000);
        Input::Move(from);
        Input::Press();
        Input::Move(to);
        Input::Release();
        PumpMessages();
    }

    // The stage is the grid's parent window, so it is declared first and destroyed last.
    Stage stage;
    Grid grid;
};

TEST_F(GridTest, ComposesCellsOfStylesAndItsOwnLook)
{
    CGXStyle red;
    red.interior = RGB(255, 0, 0);
    ASSERT_TRUE(grid.SetStyleRange({1, 1, 2, 3}, red));
    ASSERT_TRUE(grid.SetValueRange({2, 2, 3, 2}, L"text"));
    CGXStyle style;
    // Cell (2, 2) is where both ranges meet: red covers rows 1 to 2, the text rows 2 to 3 of
    // column 2.
    grid.ComposeStyleRowCol(2, 2, style);
    EXPECT_EQ(style.value, L"text");
    EXPECT_EQ(style.interior, RGB(255, 0, 0));
    EXPECT_TRUE(*style.isEnabled);
    style.SetValue(L"new");
    // Cell (3, 2) had the text but no colour. The composed style brings the red along from (2, 2).
    ASSERT_TRUE(grid.SetStyleRange({3, 2}, style, GX_REPLACE));
    grid.ComposeStyleRowCol(3, 2, style);
    EXPECT_EQ(style.interior, RGB(255, 0, 0));

    EXPECT_EQ(grid.GetValueRowCol(7, 0), L"7");
    grid.GetParam()->numbersColumns = true;
    grid.SetColCount(30);
    // Columns 1 to 26 are A to Z, 27 is AA and 28 is AB.
    EXPECT_EQ(grid.GetValueRowCol(0, 28), L"AB");
    // Row 51 doesn't exist, so the range is refused although it begins in a valid row.
    EXPECT_FALSE(grid.SetValueRange({50, 1, 51, 1}, L"beyond"));

    grid.SetRowCount(2);
    grid.SetRowCount(5);
    EXPECT_EQ(grid.GetValueRowCol(3, 2), L""); // forgotten
}

TEST_F(GridTest, FitsSizesToTextsAndScrollsCellsIntoView)
{
    grid.SetValueRange({1, 1}, L"a rather long text in a cell that has to grow");
    grid.SetValueRange({0, 2}, L"two\nlines");
    ASSERT_TRUE(grid.ResizeColWidthsToFit({0, 0, 50, 3}));
    // Fitting works both ways: the long text widens column 1, while column 3, without any text,
    // shrinks.
    EXPECT_GT(grid.GetColWidth(1), 150);
    EXPECT_LT(grid.GetColWidth(3), 20);
    const int height = grid.GetRowHeight(0);
    ASSERT_TRUE(grid.ResizeRowHeightsToFit({0, 0, 0, 3}));
    EXPECT_GT(grid.GetRowHeight(0), height);

    EXPECT_TRUE(grid.CalcRectFromRowCol(50, 1).top > 200);
    ASSERT_TRUE(grid.ScrollCellInView(50, 3));
    CRect client;
    grid.GetClientRect(&client);
    const CRect last = grid.CalcRectFromRowCol(50, 3);
    EXPECT_LE(last.bottom, client.bottom);
    EXPECT_LE(last.right, client.right);
    EXPECT_EQ(grid.HitTest(last.CenterPoint()), (CGXCell{50, 3}));
    // A cell that is scrolled out of view has an empty rectangle.
    EXPECT_TRUE(grid.CalcRectFromRowCol(1, 1).IsRectEmpty());
    Input::Wheel(100);
    PumpMessages();
}

TEST_F(GridTest, EditsTheCurrentCellWithKeysAndClicks)
{
    grid.SetValueRange({1, 1}, L"old");
    ClickAt(1, 1);
    EXPECT_THAT(grid.TakeHeard(), ElementsAre("click 1 1"));
    // The first click only makes the cell current; a click on the current cell opens the editor.
    ClickAt(1, 1);
    EXPECT_THAT(grid.TakeHeard(), ElementsAre("click 1 1", "start 1 1"));
    ASSERT_NE(grid.GetControl(1, 1), nullptr);
    Type(L"new");
    grid.TakeHeard();
    Press({VK_ESCAPE});
    EXPECT_EQ(grid.GetValueRowCol(1, 1), L"old");
    EXPECT_EQ(grid.GetControl(1, 1), nullptr);
    EXPECT_EQ(CWnd::GetFocus(), &grid);

    // Typing opens the editor too, and the typed text replaces the old one: the result is "x", not
    // "oldx".
    Type(L"x");
    EXPECT_THAT(grid.TakeHeard(), ElementsAre("start 1 1", "modify 1 1"));
    Press({VK_RETURN});
    EXPECT_EQ(grid.GetValueRowCol(1, 1), L"x");
    EXPECT_THAT(grid.TakeHeard(), ElementsAre("end 1 1"));
    EXPECT_EQ(grid.GetCurrentCell(), (CGXCell{2, 1}));

    // An edit that isn't accepted goes on, whatever the user clicks.
    Type(L"bad");
    ClickAt(4, 2);
    EXPECT_NE(grid.GetControl(2, 1), nullptr);
    EXPECT_EQ(grid.GetCurrentCell(), (CGXCell{2, 1}));
    // The refused edit has to be given up before another cell can be tried.
    Press({VK_ESCAPE});

    CGXStyle fixed;
    fixed.isEnabled = false;
    grid.SetStyleRange({5, 1}, fixed);
    DoubleClick(grid, Middle(5, 1));
    EXPECT_EQ(grid.GetControl(5, 1), nullptr);
    DoubleClick(grid, Middle(0, 1));
    EXPECT_EQ(grid.GetControl(0, 1), nullptr);
}

TEST_F(GridTest, OffersTheChoicesOfACell)
{
    CGXStyle choice;
    choice.control = CGXStyle::DropDown;
    choice.SetChoiceList(L"one\ntwo\nthree");
    grid.SetStyleRange({2, 2}, choice);
    ASSERT_TRUE(grid.BeginEditing(2, 2));
    auto* list = dynamic_cast<CComboBox*>(grid.GetControl(2, 2));
    ASSERT_NE(list, nullptr);
    EXPECT_EQ(list->GetCount(), 3);
    // Nothing is chosen at first, so two steps down arrive at the second choice. Tab then accepts
    // it and goes one cell to the right, where Return goes down.
    Press({VK_DOWN, VK_DOWN});
    Press({VK_TAB});
    EXPECT_EQ(grid.GetValueRowCol(2, 2), L"two");
    EXPECT_EQ(grid.GetCurrentCell(), (CGXCell{2, 3}));

    ClickAt(2, 2);
    // A text that isn't among the choices is accepted as well, here by clicking elsewhere.
    Type(L"four");
    ClickAt(5, 1);
    EXPECT_EQ(grid.GetValueRowCol(2, 2), L"four");
}

TEST_F(GridTest, SelectsRowsColumnsAndBlocks)
{
    ClickAt(3, 0);
    EXPECT_THAT(grid.GetSelection().ranges, ElementsAre(CGXRange(3, 0, 3, 3)));
    EXPECT_THAT(grid.TakeHeard(), ElementsAre("select 3 3", "click 3 0"));
    ClickAt(0, 2);
    EXPECT_THAT(grid.GetSelection().ranges, ElementsAre(CGXRange(0, 2, 50, 2)));
    ClickAt(2, 1);
    EXPECT_TRUE(grid.GetSelection().ranges.empty());
    // The plain click on (2, 1) before is the anchor from which Shift extends the block.
    ClickAt(4, 2, {VK_SHIFT});
    EXPECT_THAT(grid.GetSelection().ranges, ElementsAre(CGXRange(2, 1, 4, 2)));

    // Passing false takes the cell out of the block and leaves its neighbours selected.
    grid.SelectRange({3, 1}, false);
    for (const CGXCell cell : {CGXCell{2, 1}, CGXCell{3, 2}, CGXCell{4, 1}})
        EXPECT_TRUE(grid.GetSelection().Contains(cell));
    EXPECT_FALSE(grid.GetSelection().Contains({3, 1}));
}

TEST_F(GridTest, MovesSelectedLinesByTheirHeadersWhereThatIsAllowed)
{
    for (uint32_t i = 1; i <= 3; ++i)
        grid.SetValueRange({2, i}, std::to_wstring(i));
    // The width marks column 1, to show that it travels with the column's values.
    grid.SetColWidth(1, 1, 90);
    const auto values = [&] {
        return grid.GetValueRowCol(2, 1) + grid.GetValueRowCol(2, 2) + grid.GetValueRowCol(2, 3);
    };
    ClickAt(0, 1);
    Drag(Middle(0, 1), Middle(0, 3));
    EXPECT_EQ(values(), L"123");
    grid.GetParam()->EnableMoveCols(true);
    ClickAt(0, 1);
    Drag(Middle(0, 1), Middle(0, 3));
    EXPECT_EQ(values(), L"231");
    EXPECT_EQ(grid.GetColWidth(3), 90);
    EXPECT_THAT(grid.GetSelection().ranges, ElementsAre(CGXRange(0, 3, 50, 3)));
    grid.GetParam()->EnableMoveRows(true);
    ClickAt(2, 0);
    Drag(Middle(2, 0), Middle(1, 0));
    // The columns now stand as 2, 3, 1, so the row that moved up begins with "2".
    EXPECT_EQ(grid.GetValueRowCol(1, 1), L"2");
}

TEST_F(GridTest, LetsTheUserDragBordersOnlyWhenTracked)
{
    const CRect header = grid.CalcRectFromRowCol(0, 1);
    // The border is caught one pixel inside the header's right edge. After the first drag it lies
    // 20 pixels further right, so the second one starts at + 19.
    Drag({header.right - 1, 5}, {header.right + 19, 5});
    EXPECT_EQ(grid.GetColWidth(1), header.Width() + 20);
    grid.GetParam()->EnableTrackColWidth(0);
    Drag({header.right + 19, 5}, {header.right + 60, 5});
    EXPECT_EQ(grid.GetColWidth(1), header.Width() + 20);
}

} // namespace
