/*
 * Drives a tree list with real mouse and keyboard input and checks what it shows and what it tells
 * its parent window. The parent, ListStage, turns the list's messages into short texts of name,
 * node and column, which a test takes and compares in order. The fixture fills the list with two
 * root nodes and three children, and drops what was heard meanwhile. Node numbers follow the order
 * of adding, so the expected texts can name them directly.
 */
#include "QojUia/Client.h"
#include "Stage.h"
#include "VeqNative/Resources.h"
#include "VeqNative/XtraTreeList.h"
#include "Windows/System/Clipboard.h"
#include "Windows/System/Path.h"

#include <ctime>
#include <filesystem>
#include <fstream>

namespace {

constexpr int kNone = VEQxTreeListNodes::kNone;
using testing::ElementsAre;
using testing::IsEmpty;

// Writes down what the list tells it.
class ListStage : public Stage
{
public:
    // Empties the record, so that a test hears just what came since the last call.
    std::vector<std::string> TakeHeard() { return std::exchange(m_heard, {}); }

    std::function<bool(VEQxFilterNode&)> filter; // whether it handles the question
    std::function<void()> onCellClick;
    bool holdsPresses = false; // those beside the cells

protected:
    // The list passes a pointer to its question or cell in lParam. The result matters for two
    // messages: for a filter question it says whether the parent has decided, and for a press
    // beside the cells whether the parent holds it back.
    LRESULT WindowProc(UINT message, WPARAM wParam, LPARAM lParam) override
    {
        static const std::map<UINT, std::string> names{
            {VEQ_CELL_CLICK, "click"},
            {VEQ_CELL_RIGHT_CLICK, "right click"},
            {VEQ_CELL_DOUBLE_CLICK, "double click"},
            {VEQ_COLLAPSE, "collapse"},
            {VEQ_EXPAND, "expand"},
            {VEQ_CLICK, "beside"},
            {VEQ_COLUMN_WIDTH_CHANGED, "width"},
            {VEQ_FOCUSED_ROW_CHANGED, "focus"},
            {VEQ_SELECTION_CHANGED, "select"},
        };
        if (message == VEQ_FILTER_NODE)
            return filter && filter(*reinterpret_cast<VEQxFilterNode*>(lParam));
        if (const auto name = names.find(message); name != names.end()) {
            const auto& cell = *reinterpret_cast<const VEQxCellPosition*>(lParam);
            m_heard.push_back(name->second + " " + std::to_string(cell.node) + " " + std::to_string(cell.column));
            // The handler may refill the list, so the cell is written down before and not read
            // after.
            if (message == VEQ_CELL_CLICK && onCellClick)
                onCellClick();
            return message != VEQ_CLICK || holdsPresses;
        }
        return Stage::WindowProc(message, wParam, lParam);
    }

private:
    std::vector<std::string> m_heard;
};

class TreeListTest : public testing::Test
{
protected:
    TreeListTest()
    {
        // Model becomes node 0, d0 1, d1 2, User 3 and Width 4. Tabs part the columns, and the two
        // in a row leave the hidden column 1 empty.
        list.Create(stage, 1);
        MoveWindow(list.Handle(), 0, 0, 400, 200);
        list.SetMultiSelect(true);
        list.AddColumn({.caption = L"Name", .width = 120});
        list.AddColumn({.caption = L"Hidden", .isVisible = false});
        list.AddColumn({.caption = L"Value", .width = 80, .isSortedByValue = true});
        model = list.AddNode(kNone, L"Model");
        d0 = list.AddNode(model, L"d0\t\t40 mm");
        d1 = list.AddNode(model, L"d1\t\t5 mm");
        user = list.AddNode(kNone, L"User");
        width = list.AddNode(user, L"Width\t\t100 mm");
        PumpMessages();
        // Setting up may already have told something, which would spoil the first comparison.
        stage.TakeHeard();
    }

    // The object may be a temporary one of MFC, so it is fetched anew for each use and not kept.
    CWnd& Window() { return *CWnd::FromHandle(list.Handle()); }
    // Makes sense just for a cell in sight, as the others have an empty rectangle.
    CPoint Middle(int node, int column) { return CRect(list.GetCellRect(node, column)).CenterPoint(); }
    void ClickAt(int node, int column, std::initializer_list<int> keys = {})
    {
        Click(Window(), Middle(node, column), keys);
    }
    std::vector<std::wstring> Names()
    {
        std::vector<std::wstring> names;
        for (const int node : list.GetVisibleNodes())
            names.push_back(list.GetCellText(node, 0));
        return names;
    }

    ListStage stage;
    VEQxXtraTreeList list;
    int model, d0, d1, user, width;
};

TEST_F(TreeListTest, TellsOfClicksKeysAndSelection)
{
    ClickAt(d1, 2);
    // The focus is told first, then the selection, then the click, so a parent that hears of the
    // click finds the other two settled.
    EXPECT_THAT(stage.TakeHeard(), ElementsAre("focus 2 2", "select 2 2", "click 2 2"));
    ClickAt(width, 0, {VK_CONTROL});
    EXPECT_THAT(list.GetSelectedNodes(), ElementsAre(d1, width));
    ClickAt(d0, 0, {VK_SHIFT});
    // The range runs from the row clicked before, Width, up to d0 and takes in User between them.
    EXPECT_THAT(list.GetSelectedNodes(), ElementsAre(d0, d1, user, width));
    // With Ctrl or Shift held, the press changes the selection but isn't told as a click.
    EXPECT_THAT(stage.TakeHeard(), ElementsAre("focus 4 0", "select 4 0", "focus 1 0", "select 1 0"));

    // A right click into the selection keeps it.
    Clock::Advance(1000);
    CPoint point = Middle(user, 0);
    // The input takes screen coordinates, while cells are measured within the list.
    Window().ClientToScreen(&point);
    Input::Move(point);
    Input::Press(MouseButton::Right);
    Input::Release(MouseButton::Right);
    PumpMessages();
    EXPECT_THAT(stage.TakeHeard(), ElementsAre("right click 3 0"));
    EXPECT_EQ(list.GetSelectedNodesCount(), 4);

    // The hidden column is passed over, and Space is a click.
    ClickAt(d0, 0);
    stage.TakeHeard();
    // The first Right goes from column 0 to 2, and the second has nowhere to go. Moves within a
    // row tell nothing, so Down to d1 is the first thing heard.
    Press({VK_RIGHT, VK_RIGHT, VK_DOWN, VK_SPACE});
    EXPECT_THAT(stage.TakeHeard(), ElementsAre("focus 2 2", "select 2 2", "click 2 2"));
    list.SetReadOnly(true);
    ClickAt(d0, 2);
    // A list that is read only still moves focus and selection, but tells of no click.
    EXPECT_THAT(stage.TakeHeard(), ElementsAre("focus 1 2", "select 1 2"));
}

TEST_F(TreeListTest, ClosedNodesGiveFocusAndSelectionToTheirParent)
{
    ClickAt(d1, 2);
    stage.TakeHeard();
    const CRect folder = list.GetCellRect(model, 0);
    Click(Window(), {folder.left + 8, folder.CenterPoint().y}); // its button
    EXPECT_THAT(Names(), ElementsAre(L"Model", L"User", L"Width"));
    EXPECT_EQ(list.GetFocusedNode(), model);
    EXPECT_THAT(list.GetSelectedNodes(), ElementsAre(model));
    // The focus keeps its column 2 when it moves from d1 to Model. The collapse is told last,
    // after the changes it brought about.
    EXPECT_EQ(stage.TakeHeard().back(), "collapse 0 2");

    // Other nodes that come in their place are closed too; a new one below opens its parent when it gets the focus.
    const auto closed = list.SaveExpandedState();
    list.ClearNodes();
    EXPECT_EQ(list.GetFocusedNode(), kNone);
    // Clearing makes the old numbers worthless, so the new node's number is stored.
    model = list.AddNode(kNone, L"Model");
    list.AddNode(model, L"d0");
    list.RestoreExpandedState(closed);
    EXPECT_THAT(Names(), ElementsAre(L"Model"));
    list.SetFocusedNode(list.AddNode(model, L"new"));
    EXPECT_THAT(Names(), ElementsAre(L"Model", L"d0", L"new"));
}

// As long as the text of an open cell is refused, the rows stay where they are, below its editor.
TEST_F(TreeListTest, PressesBesideTheCellsDoNothingWhenTheParentHoldsThem)
{
    list.EnableFind(true);
    // The parent now answers a press beside the cells with true, and the list has to drop it.
    stage.holdsPresses = true;
    // Measured after the find box was switched on, because it takes room above the rows. Model is
    // the first row, so 8 pixels above it is the column title.
    const CRect folder = list.GetCellRect(model, 0), value = list.GetCellRect(model, 2);
    const CPoint places[] = {{folder.left + 8, folder.CenterPoint().y}, // the button that closes it
                             {value.CenterPoint().x, value.top - 8},    // the title of the column
                             {folder.left + 20, 8}};                    // the find box
    for (const CPoint& place : places) {
        Click(Window(), place);
        // A single note means that the press caused no collapse, no new focus and no click.
        EXPECT_THAT(stage.TakeHeard(), ElementsAre(testing::StartsWith("beside")));
        EXPECT_THAT(Names(), ElementsAre(L"Model", L"d0", L"d1", L"User", L"Width"));
        EXPECT_FALSE(list.IsFindFocused());
    }
    stage.holdsPresses = false;
    Click(Window(), places[2]);
    EXPECT_TRUE(list.IsFindFocused());
}

TEST_F(TreeListTest, RenamesAndLosesColumns)
{
    list.SetColumnCaption(2, L"Size");
    EXPECT_EQ(list.GetColumn(2).caption, L"Size");
    const CRect cell = list.GetCellRect(d0, 2), header = list.GetHeaderRect(2);
    EXPECT_EQ(header.left, cell.left);
    // The control rectangle is the area of the rows and begins right below the titles.
    EXPECT_EQ(header.bottom, CRect(list.GetControlRect()).top);

    // A parent that has a use for double clicks hears of no click.
    stage.TakeHeard();
    DoubleClick(Window(), cell.CenterPoint());
    EXPECT_THAT(stage.TakeHeard(), ElementsAre("focus 1 2", "select 1 2", "click 1 2", "double click 1 2"));
    list.ClearColumns();
    // Rows don't outlive the columns: clearing those empties the list.
    EXPECT_THAT(Names(), IsEmpty());
    EXPECT_EQ(list.GetColumnCount(), 0);
}

TEST_F(TreeListTest, SortsWithinParentsByValue)
{
    // Model and User keep their places, and just the children are put in order.
    list.SetSortsRootNodes(false);
    const CRect cell = list.GetCellRect(model, 2);
    const CPoint title(cell.CenterPoint().x, cell.top - 8);
    Click(Window(), title);
    // Sorted by value, 5 mm comes before 40 mm. As text, "40" would come before "5".
    EXPECT_THAT(Names(), ElementsAre(L"Model", L"d1", L"d0", L"User", L"Width"));
    Click(Window(), title);
    Click(Window(), title);
    // A mere switch between up and down would sort upwards again at the third click and put d1
    // first. Instead the rows are back in the order of adding.
    EXPECT_THAT(Names(), ElementsAre(L"Model", L"d0", L"d1", L"User", L"Width"));

    list.AddNode(model, L"d10\t\t0.5 mm");
    list.AddNode(model, L"d2\t\t0.25 mm");
    Click(Window(), {Middle(model, 0).x, title.y});
    // Numbers within names count by their value too, so d2 comes before d10, though it was added
    // later and plain text would put it behind.
    EXPECT_THAT(Names(), ElementsAre(L"Model", L"d0", L"d1", L"d2", L"d10", L"User", L"Width"));
}

TEST_F(TreeListTest, FindsAndFilters)
{
    list.EnableFind(true);
    ClickAt(width, 0);
    Input::KeyDown(VK_CONTROL);
    Press({'F'});
    Input::KeyUp(VK_CONTROL);
    ASSERT_TRUE(list.IsFindFocused());
    Type(L"D0");
    // The search ignores case. Model doesn't match but stays as the parent of a match, while User
    // has none and goes.
    EXPECT_THAT(Names(), ElementsAre(L"Model", L"d0"));
    EXPECT_THAT(list.GetSelectedNodes(), IsEmpty()) << "nobody deletes what he doesn't see";

    list.SetFocusedNode(width);
    EXPECT_THAT(list.GetSelectedNodes(), IsEmpty()) << "it is filtered out";
    const int added = list.AddNode(user, L"new");
    list.SetFocusedNode(added);
    // A row added during a search shows though it doesn't match, and brings its parent back.
    EXPECT_THAT(Names(), ElementsAre(L"Model", L"d0", L"User", L"new")) << "until the next search";
    EXPECT_THAT(list.GetSelectedNodes(), ElementsAre(added));
    // The parent decides for children and hides d0 even when the search finds it. For root nodes
    // it returns false and leaves the decision to the list.
    stage.filter = [&](VEQxFilterNode& question) {
        question.isVisible = question.isFound && question.node != d0;
        return list.GetNodeLevel(question.node) > 0;
    };
    // Emptying the find box starts a new search that finds everything, so d0 is missing just
    // because of the parent.
    Press({VK_ESCAPE});
    EXPECT_TRUE(list.IsFindEmpty());
    EXPECT_THAT(Names(), ElementsAre(L"Model", L"d1", L"User", L"Width", L"new"));
}

TEST_F(TreeListTest, TheFocusedRowStaysInSight)
{
    list.EnableFind(true);
    for (int i = 0; i < 100; ++i)
        list.AddNode(user, L"p" + std::to_wstring(i) + L"\t\t" + std::to_wstring(i) + L" mm");
    list.SetFindFocus();
    Type(L"p77");
    // The search leaves User and p77, and three steps down from the find box are enough to reach
    // the last row.
    Press({VK_DOWN, VK_DOWN, VK_DOWN});
    const int found = list.GetFocusedNode();
    EXPECT_EQ(list.GetCellText(found, 0), L"p77");
    list.SetFindFocus();
    Press({VK_ESCAPE});
    // More than a hundred rows are back, far more than fit, and a row out of sight would have an
    // empty rectangle.
    EXPECT_FALSE(CRect(list.GetCellRect(found, 0)).IsRectEmpty());

    const CRect value = list.GetCellRect(found, 2);
    // The height comes from the row area, because the list is scrolled and no first row is at hand
    // to measure from.
    const CPoint title(value.CenterPoint().x, list.GetControlRect().top - 8);
    // Three clicks go once through the orders of the column. Each may move the row far away, and
    // the list has to follow it.
    for (int i = 0; i < 3; ++i) {
        Click(Window(), title);
        EXPECT_FALSE(CRect(list.GetCellRect(found, 0)).IsRectEmpty());
    }
}

TEST_F(TreeListTest, FixedColumnsStayWhileTheOthersScrollBelowThem)
{
    list.ClearColumns();
    list.AddColumn({.caption = L"Angle", .width = 150, .isFixed = true});
    for (const wchar_t* caption : {L"1", L"2", L"3"})
        list.AddColumn({.caption = caption, .width = 150});
    const int row = list.AddNode(kNone, L"90\t1.5\t1.6\t1.7");
    const CRect fixed = list.GetCellRect(row, 0);
    // Four columns of 150 need 600 pixels and the list has 400, so showing the last one makes the
    // others scroll.
    list.SetFocusedCell({row, 3});
    EXPECT_EQ(CRect(list.GetCellRect(row, 0)), fixed);
    EXPECT_EQ(list.GetHeaderRect(0).left, fixed.left);
    // This column has slipped wholly below the fixed one and counts as out of sight.
    EXPECT_TRUE(CRect(list.GetCellRect(row, 1)).IsRectEmpty());
    EXPECT_EQ(list.GetCellRect(row, 2).left, fixed.right); // the rest of it can be seen

    stage.TakeHeard();
    ClickAt(row, 0);
    // Where a scrolled column lies below the fixed one, the press belongs to the fixed one.
    EXPECT_THAT(stage.TakeHeard(), testing::Contains("click " + std::to_string(row) + " 0"));
    list.SetFocusedColumn(2);
    // A column that is partly covered is scrolled into full view when it gets the focus.
    EXPECT_EQ(CRect(list.GetCellRect(row, 2)).Width(), 150);
}

TEST_F(TreeListTest, MayBeFilledAnewWhileItTells)
{
    // The list is emptied in the middle of its own notification, so it must not rely on the
    // clicked node once the parent returns.
    stage.onCellClick = [&] {
        list.ClearNodes();
        list.AddNode(kNone, L"other");
    };
    ClickAt(d1, 2);
    EXPECT_THAT(Names(), ElementsAre(L"other"));
    Press({VK_DOWN, VK_DOWN});
    // Numbers begin at 0 again after clearing. The first Down reaches the single row, and the
    // second stays there.
    EXPECT_EQ(list.GetFocusedNode(), 0);
}

TEST_F(TreeListTest, CopiesTheFocusedRow)
{
    list.SetCellValue(d1, 2, L"1");
    list.SetCellDisplayText(d1, 2, L""); // as a check box
    list.SetFocusedNode(d1);
    list.CopyToClipboard();
    // The copy takes the value and not the display text, which is empty here. The hidden column
    // leaves no gap, so there is one tab.
    EXPECT_EQ(GetClipboardText(), L"d1\t1");
}

TEST_F(TreeListTest, TheUserShowsAndOrdersColumns)
{
    const auto click = [](CWnd& dialog, int id) { Click(*dialog.GetDlgItem(id), {5, 5}); };
    {
        // The dialog is modal and the call below returns after it closes, so its steps have to be
        // prepared beforehand.
        const ModalActions actions(std::vector<ModalActions::Action>{[&](CWnd& dialog) {
            Press({VK_DOWN}); // "Value", since hidden columns come last
            click(dialog, IDC_COLUMNS_UP);
            click(dialog, IDC_COLUMNS_UP); // greyed itself
            Press({VK_ESCAPE});
        }});
        list.CreateColumnCustomization();
        // Escape drops the change, so Name still comes before Value.
        EXPECT_THAT(list.GetVisibleColumns(), ElementsAre(0, 2));
    }
    {
        // The rows are Name, Value and Hidden. The first two are unticked, then Hidden is ticked
        // and moved above Value, and Value is ticked again. That leaves Hidden and Value, columns
        // 1 and 2.
        const ModalActions actions(std::vector<ModalActions::Action>{[&](CWnd& dialog) {
            CWnd& rows = *dialog.GetDlgItem(IDC_COLUMNS_LIST);
            rows.SetFocus();
            Press({VK_SPACE});
            Press({VK_DOWN});
            Press({VK_SPACE});
            EXPECT_FALSE(dialog.GetDlgItem(IDOK)->IsWindowEnabled()) << "no column is left";
            Press({VK_DOWN});
            Press({VK_SPACE});
            click(dialog, IDC_COLUMNS_UP);
            // The click on the button took the focus, and the keys that follow are meant for the
            // rows.
            rows.SetFocus();
            Press({VK_DOWN});
            Press({VK_SPACE});
            click(dialog, IDOK);
        }});
        list.CreateColumnCustomization();
    }
    EXPECT_THAT(list.GetVisibleColumns(), ElementsAre(1, 2));
    EXPECT_EQ(list.GetColumnVisibleIndex(0), kNone);
    EXPECT_TRUE(CRect(list.GetCellRect(d0, 0)).IsRectEmpty());
    EXPECT_LT(list.GetCellRect(d0, 1).left, list.GetCellRect(d0, 2).left);

    // The order goes from 1, 2 to 1, 2, 0 and then to 2, 1, 0. The last call finds column 1
    // already in its place. Giving the hidden column 0 an index shows it again.
    list.SetColumnVisibleIndex(0, 2);
    list.SetColumnVisibleIndex(2, 0);
    list.SetColumnVisibleIndex(1, 1);
    // Asked with kNone, it gives the first column shown.
    EXPECT_EQ(list.GetNextVisibleColumnIndex(kNone), 2);
    EXPECT_EQ(list.GetPreVisibleColumnIndex(0), 1);
    ClickAt(d0, 2);
    Press({VK_RIGHT, VK_RIGHT});
    EXPECT_EQ(list.GetFocusedColumn(), 0);
}

TEST_F(TreeListTest, ExportsWhatIsShown)
{
    const std::filesystem::path path = std::filesystem::path(testing::TempDir()) / "Übersicht.txt";
    // An index beyond the columns shown puts Name at the end, behind Value.
    list.SetColumnVisibleIndex(0, 3);
    list.ExpandNode(user, false);
    ASSERT_TRUE(list.ExportDataToTxt(FromPath(path)));
    std::ifstream file(path);
    // Columns come in the order shown, without the hidden one. The root nodes have no value, so
    // their lines begin with a tab, and Width is missing because User is closed.
    EXPECT_EQ(std::string(std::istreambuf_iterator(file), {}), "Value\tName\n\tModel\n40 mm\td0\n5 mm\td1\n\tUser\n");
    std::filesystem::remove(path);
    // The file was removed just before, so its path can't serve as a folder, and the export has to
    // report failure.
    EXPECT_FALSE(list.ExportDataToTxt(FromPath(path / "missing.txt")));
}

TEST_F(TreeListTest, FiveThousandRowsAreFluent)
{
    const auto measure = [](const auto& work) { // in milliseconds of the processor, which may have more to do
        const std::clock_t start = std::clock();
        work();
        return 1000.0 * double(std::clock() - start) / CLOCKS_PER_SEC;
    };
    const double filling = measure([&] {
        // Redrawing is held back while the rows are added and has to be allowed again by the
        // matching call. The messages are pumped within the measurement, so that the painting that
        // follows is counted.
        list.PushDisableRedraw();
        for (int i = 0; i < 5000; ++i)
            list.AddNode(user, L"p" + std::to_wstring(i) + L"\t\t" + std::to_wstring(i) + L" mm");
        list.PopDisableRedraw();
        PumpMessages();
    });
    const double scrolling = measure([&] {
        for (int i = 0; i < 20; ++i) {
            list.SetTopVisibleNodeIndex(i * 100);
            PumpMessages();
        }
    });
    RecordProperty("filling", std::to_string(filling));
    RecordProperty("scrolling", std::to_string(scrolling));
    EXPECT_LT(filling, 1000);
    // The time covers 20 jumps, so a twentieth of it is one page.
    EXPECT_LT(scrolling / 20, 100) << "a page";
    // The last jump went to 19 * 100, which shows that the list really scrolled that far.
    EXPECT_EQ(list.GetTopVisibleNodeIndex(), 1900);
}

} // namespace
