// Tables of panels whose rows form groups, as totals with what they were added up from.
#include "Pravik/Table.h"
#include "Hands.h"
#include "Pravik/Dialog.h"
#include "Resources.h"
#include "TestResources.h"
#include "Windows/Controls/ListView.h"
#include "Workbench.h"

namespace {
using Table = JEVxTable::JEVxTableWnd;

// Adds up what its rows say, and does what their buttons and their menu ask for.
class SumPanel : public JEVxDialog
{
    DECLARE_MESSAGE_MAP()

public:
    SumPanel() : JEVxDialog(L"Sum", IDD_BLOCK_PANEL)
    {
        DescribeItem(IDC_PANEL_ROWS, JEVxItemClass::Table, L"Rows");
        // The window exists as soon as the object does, so a test can call Add at once and needs
        // no Create of its own.
        EXPECT_TRUE(Create());
        // A column of width 0 takes what the others leave. The final false hides "Inches" until
        // ShowColumn is called. Press, Subtract and Delete come back as the action of a button's
        // notification.
        GetTable().SetColumns({{L"What", JEVxItemClass::Label, 0},
                               {L"Value", JEVxItemClass::Label, 50},
                               {L"Inches", JEVxItemClass::Label, 50, JEVxTable::Press, false},
                               {L"-", JEVxItemClass::Button, 24, JEVxTable::Subtract},
                               {L"x", JEVxItemClass::Button, 24, JEVxTable::Delete}});
    }
    // Closes while the handlers and the log of this class still exist.
    ~SumPanel() override { Close(); }

    Table& GetTable() const { return dynamic_cast<Table&>(*GetItem(IDC_PANEL_ROWS)); }
    void Add(const std::wstring& group, int value)
    {
        const CString text = std::to_wstring(value);
        // The number is also stored as the row's data, so that Sum doesn't have to read it back
        // from text.
        GetTable().AddRow(group, {L"Length", text, text, L"-", L"x"})->SetData(uint64_t(value));
        // Must follow AddRow, because Sum walks the rows and would otherwise miss the new one.
        GetTable().SetGroupValues(group, {L"Total", std::to_wstring(Sum(group))});
    }
    int Sum(const std::wstring& group) const
    {
        int sum = 0;
        // A group's header row has the same group and is visited too, but Add stores data only on
        // the rows below it, so totals aren't counted twice.
        for (int i = 0; i < GetTable().GetRowCount(); ++i)
            if (const JEVxTableRow* row = GetTable().GetRow(i); row->GetGroup() == group)
                sum += int(row->GetData());
        return sum;
    }

    // "group: cells", of headers with a plus before them.
    std::string Describe() const
    {
        std::string all;
        for (int i = 0; i < GetTable().GetRowCount(); ++i) {
            const JEVxTableRow& row = *GetTable().GetRow(i);
            all += (row.IsGroupHeader() ? "+" : "") + ToUtf8(row.GetGroup());
            // Only name and value are described; the remaining columns hold a copy of the value
            // and the buttons.
            for (const int column : {0, 1}) {
                CString text;
                row.GetCell(column)->GetWindowText(text);
                all += " " + ToUtf8(text);
            }
            // A star marks the active row, as in "a Length 2*; ".
            all += i == GetTable().GetActiveRow() ? "*; " : "; ";
        }
        return all;
    }

    std::string log;

private:
    static const JEVxTableNotification& Of(const NMHDR* header)
    {
        return *reinterpret_cast<const JEVxTableNotification*>(header);
    }
    void OnButton(NMHDR* header, LRESULT*)
    {
        const JEVxTableNotification& button = Of(header);
        // Deleting is done at once, and OnGone then updates the totals. Other actions are only
        // logged; the minus button gives "action 3".
        if (button.action == JEVxTable::Delete)
            GetTable().DeleteRow(button.row);
        else
            log += "action " + std::to_string(button.action) + " ";
    }
    void OnGroupButton(NMHDR* header, LRESULT*)
    {
        // The notification names the header's row, while DeleteGroup wants the group, so it is
        // read from that row first.
        GetTable().DeleteGroup(GetTable().GetRow(Of(header).row)->GetGroup());
    }
    void OnGone(NMHDR*, LRESULT*)
    {
        // Sets both groups that the tests use, whichever lost a row. For a group without rows this
        // brings no header back: the table is empty after its last row goes.
        for (const wchar_t* group : {L"a", L"b"})
            GetTable().SetGroupValues(group, {L"Total", std::to_wstring(Sum(group))});
    }
    void OnActive(NMHDR* header, LRESULT*) { log += Of(header).isSet ? "active " : "inactive "; }
    void OnGoes(NMHDR* header, LRESULT*) { log += "row " + std::to_string(Of(header).row) + " "; }
    void OnMenu(NMHDR* header, LRESULT*)
    {
        log += "menu " + std::to_string(Of(header).row) + "," + std::to_string(Of(header).column) + " ";
    }
};

BEGIN_MESSAGE_MAP(SumPanel, JEVxDialog)
ON_NOTIFY(JEVXN_TABLE_BUTTON, IDC_PANEL_ROWS, OnButton)
ON_NOTIFY(JEVXN_TABLE_GROUP_BUTTON, IDC_PANEL_ROWS, OnGroupButton)
ON_NOTIFY(JEVXN_TABLE_ACTIVE, IDC_PANEL_ROWS, OnActive)
ON_NOTIFY(LVN_ITEMACTIVATE, IDC_PANEL_ROWS, OnGoes)
ON_NOTIFY(LVN_DELETEITEM, IDC_PANEL_ROWS, OnGone)
ON_NOTIFY(NM_RCLICK, IDC_PANEL_ROWS, OnMenu)
END_MESSAGE_MAP()

class TableTest : public Workbench
{
protected:
    static CPoint MiddleOf(const CWnd& window)
    {
        CRect area;
        window.GetClientRect(area);
        return area.CenterPoint();
    }
    // Rows are counted with the group headers, so in the first group row 0 is the total and row 1
    // the first value.
    void ClickOn(int row, int column) const
    {
        const JEVxWnd& cell = *panel.GetTable().GetControl(row, column);
        Click(cell, MiddleOf(cell));
    }

    TestResources resources;
    SumPanel panel;
};

TEST_F(TableTest, GroupsShowTheirOwnValuesAndGoWithTheirRows)
{
    // Added in turns, yet the rows are gathered by group, each below its total.
    panel.Add(L"a", 1);
    panel.Add(L"b", 10);
    panel.Add(L"a", 2);
    panel.Add(L"b", 20);
    EXPECT_EQ(panel.Describe(), "+a Total 3; a Length 1; a Length 2; +b Total 30; b Length 10; b Length 20; ");
    EXPECT_EQ(panel.GetTable().GetControl(0, 3), nullptr); // nothing is subtracted from a total

    // Deletes the row of 1. The total falls from 3 to 2, and the row that moves up into its place
    // becomes the active one.
    ClickOn(1, 4);
    EXPECT_EQ(panel.Describe(), "+a Total 2; a Length 2*; +b Total 30; b Length 10; b Length 20; ");
    // Row 2 is now the header of b, so its delete button takes the whole group.
    ClickOn(2, 4);
    EXPECT_EQ(panel.Describe(), "+a Total 2; a Length 2; ");
    // The last row of a group takes the header with it.
    ClickOn(1, 4);
    EXPECT_EQ(panel.Describe(), "");
    panel.Add(L"b", 5);
    EXPECT_EQ(panel.Describe(), "+b Total 5; b Length 5; ");
}

TEST_F(TableTest, TellsWhichRowTheUserWorksOn)
{
    panel.Add(L"a", 1);
    panel.Add(L"a", 2);
    ClickOn(1, 0);
    EXPECT_EQ(std::exchange(panel.log, {}), "active row 1 ");
    ClickOn(1, 3);
    // Row 1 is already active, so the click reports the action alone.
    EXPECT_EQ(std::exchange(panel.log, {}), "action 3 ");
    const JEVxWnd& cell = *panel.GetTable().GetControl(0, 1);
    CPoint place = MiddleOf(cell);
    // Input works in screen coordinates, the middle was measured in those of the cell.
    cell.ClientToScreen(&place);
    Input::Move(place);
    Input::Press(MouseButton::Right);
    Input::Release(MouseButton::Right);
    PumpMessages();
    // A right click first moves the user to the row, even a header, and then asks for the menu.
    EXPECT_EQ(std::exchange(panel.log, {}), "active row 0 menu 0,1 ");
    panel.GetTable().ActivateRow(Table::kNoRow); // by the program: nobody goes on anywhere
    EXPECT_EQ(std::exchange(panel.log, {}), "inactive ");
}

TEST_F(TableTest, ScrollsToRowsThatHaveNoPlace)
{
    // Twelve values and one header make 13 rows, so 12 is the last index.
    for (int i = 1; i <= 12; ++i)
        panel.Add(L"a", i);
    Table& table = panel.GetTable();
    CRect shown;
    table.GetWindowRect(shown);
    const auto isSeen = [&](int row) {
        CRect area;
        table.GetControl(row, 0)->GetWindowRect(area);
        // The column titles cover the first kRowHeight of the table. A row counts as seen only if
        // it lies wholly below them and above the lower edge.
        return area.top >= shown.top + Table::kRowHeight && area.bottom <= shown.bottom;
    };
    EXPECT_TRUE(isSeen(0) && !isSeen(12));
    // The wheel acts on the window under the pointer. Twenty steps are more than the list needs,
    // so it stops at its end.
    Input::Move(shown.CenterPoint());
    for (int i = 0; i < 20; ++i)
        Input::Wheel(-1);
    PumpMessages();
    EXPECT_TRUE(!isSeen(0) && isSeen(12));
    // Deletes the last row while scrolled to the end; the table has to move back so that row 11,
    // now the last, is in view.
    ClickOn(12, 4);
    EXPECT_TRUE(isSeen(11));
    table.ActivateRow(0);
    EXPECT_TRUE(isSeen(0) && !isSeen(11));
    // The scroll position must not survive the rows, or the two new ones would lie out of sight.
    table.DeleteAllRows();
    panel.Add(L"a", 1);
    EXPECT_TRUE(isSeen(1));
}

TEST_F(TableTest, HiddenColumnsLeaveTheirPlace)
{
    panel.Add(L"a", 1);
    const auto widthOf = [&](int column) {
        CRect area;
        // Row 1 is the value's row, as row 0 is the group's header.
        panel.GetTable().GetControl(1, column)->GetClientRect(area);
        return area.Width();
    };
    const int before = widthOf(0);
    EXPECT_EQ(widthOf(2), 0);
    panel.GetTable().ShowColumn(2, true);
    // The column is 50 wide, and the control in it is 4 narrower.
    EXPECT_EQ(widthOf(2), 46);
    // The first column takes the remaining width, so it gives up the full 50 of the shown column.
    EXPECT_EQ(widthOf(0), before - 50);
}
} // namespace
