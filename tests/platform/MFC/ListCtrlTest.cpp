/*
 * Runs a report list with two columns and three rows through sorting, selecting, checking,
 * resizing and label editing, partly by calls and partly by simulated input. The fixture gives
 * each row its mass both as text in the second column and as item data, which is what the sorting
 * callbacks get to see. Tests that set the stage's answer play the parent, whose return value can
 * refuse a change or accept a new label.
 */
#include "MFC/ListCtrl.h"
#include "MFC/Edit.h"
#include "Stage.h"

using testing::ElementsAre;

namespace {

class ListCtrlTest : public testing::Test
{
protected:
    CListCtrl& Make(DWORD style, DWORD exStyle = 0)
    {
        EXPECT_TRUE(m_list.Create(WS_CHILD | WS_VISIBLE | LVS_REPORT | style, {0, 0, 300, 200}, &m_stage, 5));
        m_list.SetExtendedStyle(exStyle);
        m_list.InsertColumn(0, L"Part", LVCFMT_LEFT, 120);
        m_list.InsertColumn(1, L"Mass", LVCFMT_RIGHT, 80);
        const std::pair<const wchar_t*, const wchar_t*> rows[] = {{L"Pin", L"3"}, {L"Bolt", L"20"}, {L"Plate", L"100"}};
        for (int i = 0; i < 3; ++i) {
            m_list.InsertItem(i, rows[i].first);
            m_list.SetItemText(i, 1, rows[i].second);
            m_list.SetItemData(i, std::wcstoul(rows[i].second, nullptr, 10));
        }
        m_stage.TakeCodes();
        return m_list;
    }
    // Stays near the left edge of the cell rather than in its middle, so that it meets even a
    // short text in a wide column.
    CPoint Cell(int row, int column, int part = LVIR_LABEL)
    {
        CRect rect;
        m_list.GetSubItemRect(row, column, part, rect);
        return {rect.left + 10, rect.CenterPoint().y};
    }
    std::vector<std::wstring> Names()
    {
        std::vector<std::wstring> names;
        for (int i = 0; i < m_list.GetItemCount(); ++i)
            names.push_back(m_list.GetItemText(i, 0));
        return names;
    }
    std::vector<int> Selected()
    {
        std::vector<int> rows;
        for (int i = -1; (i = m_list.GetNextItem(i, LVNI_SELECTED)) >= 0;)
            rows.push_back(i);
        return rows;
    }

    Stage m_stage;
    CListCtrl m_list;
};

TEST_F(ListCtrlTest, SortsByTheProgramsOrderAndKeepsTheSelectionOnItsRow)
{
    CListCtrl& list = Make(0);
    list.SetItemState(1, LVIS_SELECTED | LVIS_FOCUSED, LVIS_SELECTED | LVIS_FOCUSED);
    // The last argument reaches the callback as its sign. With -1, "Pin" and "Plate" compare as (3
    // - 100) * -1 = 97, so the heavier "Plate" comes first.
    list.SortItems([](LPARAM a, LPARAM b, LPARAM sign) { return int((a - b) * sign); }, uintptr_t(-1));
    EXPECT_THAT(Names(), ElementsAre(L"Plate", L"Bolt", L"Pin"));
    list.SortItems([](LPARAM a, LPARAM b, LPARAM sign) { return int((a - b) * sign); }, 1);
    EXPECT_THAT(Names(), ElementsAre(L"Pin", L"Bolt", L"Plate"));
    EXPECT_EQ(list.GetItemText(2, 1), L"100");
    EXPECT_THAT(Selected(), ElementsAre(1));
    EXPECT_EQ(list.GetNextItem(-1, LVNI_FOCUSED), 1);
}

TEST_F(ListCtrlTest, TellsAndCanRefuseAChangeOfSelection)
{
    CListCtrl& list = Make(LVS_SINGLESEL);
    Click(list, Cell(0, 0));
    EXPECT_THAT(Selected(), ElementsAre(0));
    m_stage.TakeCodes();
    // A true answer to LVN_ITEMCHANGING forbids the change, and then no LVN_ITEMCHANGED may
    // follow.
    m_stage.answer = [](NMHDR* header) { return header->code == LVN_ITEMCHANGING; };
    Click(list, Cell(2, 0));
    EXPECT_THAT(Selected(), ElementsAre(0));
    EXPECT_THAT(m_stage.TakeCodes(), testing::Not(testing::Contains(int(LVN_ITEMCHANGED))));
}

TEST_F(ListCtrlTest, RowOfWhichOnlyAPartIsSeenIsDoubleClicked)
{
    CListCtrl& list = Make(LVS_SINGLESEL);
    // The point is 5 pixels above the middle of the row, and the window ends 3 pixels below the
    // point, so the lower part of the row is cut off.
    const CPoint place = Cell(1, 0) - CSize(0, 5);
    list.SetWindowPos(nullptr, 0, 0, 300, place.y + 3, SWP_NOMOVE | SWP_NOZORDER);
    DoubleClick(list, place);
    EXPECT_THAT(Selected(), ElementsAre(1));
}

TEST_F(ListCtrlTest, ChecksTitlesAndRowsAnswerToTheMouse)
{
    CListCtrl& list = Make(0, LVS_EX_CHECKBOXES | LVS_EX_FULLROWSELECT);
    Click(list, {6, Cell(1, 0).y});
    EXPECT_TRUE(list.GetCheck(1));
    Press({VK_SPACE});
    EXPECT_TRUE(Selected().empty()); // a check selects nothing

    // The click is in the second column, which selects the row only thanks to
    // LVS_EX_FULLROWSELECT.
    Click(list, Cell(0, 1));
    Click(list, Cell(2, 0), {VK_SHIFT});
    EXPECT_THAT(Selected(), ElementsAre(0, 1, 2));
    Press({VK_SPACE}); // of the row with the focus
    EXPECT_TRUE(list.GetCheck(2));

    int column = -1;
    m_stage.answer = [&](NMHDR* header) {
        if (header->code == LVN_COLUMNCLICK)
            column = reinterpret_cast<NMLISTVIEW*>(header)->iSubItem;
        return 0;
    };
    // The first column is 120 wide and the second 80, so 150 falls on the second title.
    Click(list, {150, 5});
    EXPECT_EQ(column, 1);
}

TEST_F(ListCtrlTest, DraggedDividerChangesTheColumn)
{
    CListCtrl& list = Make(0);
    CPoint divider(120, 5);
    // Input works with screen coordinates, unlike Click, which takes those of the window.
    list.ClientToScreen(&divider);
    Input::Move(divider);
    Input::Press();
    Input::Move({divider.x + 30, divider.y});
    Input::Release();
    PumpMessages();
    EXPECT_EQ(list.GetColumnWidth(0), 150);
    list.SetColumnWidth(0, LVSCW_AUTOSIZE);
    EXPECT_LT(list.GetColumnWidth(0), 100);
    EXPECT_GT(list.GetColumnWidth(0), list.GetStringWidth(L"Plate"));
}

TEST_F(ListCtrlTest, EditsLabelsWhenTheParentAgrees)
{
    CListCtrl& list = Make(LVS_EDITLABELS);
    // The only case that renames the row comes last, as the others expect to find "Pin" untouched.
    // Esc drops the text even where the parent would accept it.
    const struct
    {
        int key;
        bool accepts;
        const wchar_t* label;
    } cases[] = {{VK_ESCAPE, true, L"Pin"}, {VK_RETURN, false, L"Pin"}, {VK_RETURN, true, L"Axle"}};
    for (const auto& each : cases) {
        m_stage.answer = [&](NMHDR* header) { return header->code == LVN_ENDLABELEDIT && each.accepts; };
        ASSERT_TRUE(list.EditLabel(0));
        Type(L"Axle");
        Press({each.key});
        EXPECT_FALSE(list.GetEditControl());
        EXPECT_EQ(list.GetItemText(0, 0), each.label);
    }
}

TEST_F(ListCtrlTest, AsksForTextsThatItDoesNotHold)
{
    CListCtrl& list = Make(0);
    list.InsertItem(3, LPSTR_TEXTCALLBACK);
    m_stage.answer = [](NMHDR* header) {
        // Static, because the list reads the pointer after the handler has returned.
        static wchar_t text[] = L"from outside";
        if (header->code == LVN_GETDISPINFO)
            reinterpret_cast<NMLVDISPINFO*>(header)->item.pszText = text;
        return 0;
    };
    EXPECT_EQ(list.GetItemText(3, 0), L"from outside");
    const LVFINDINFO find{LVFI_STRING, L"From Outside", 0};
    // The search asks for the text, too, and disregards case.
    EXPECT_EQ(list.FindItem(&find), 3);
}

} // namespace
