// The list whose cells are edited in their place.
#include "ZOUI/Controls/ListCtrl.h"

#include "MFC/Button.h"
#include "Stage.h"

namespace {

// Texts in column 1, ticks in column 2. Column 3 can't be edited.
class ToleranceList : public ZOxListCtrl
{
    DECLARE_MESSAGE_MAP()

public:
    using ZOxListCtrl::BeginEditCell;

    CPoint Middle(int row, int column) const { return GetCellRect(row, column).CenterPoint(); }
    std::vector<std::wstring> Texts(int column) const
    {
        std::vector<std::wstring> texts;
        for (int row = 0; row < GetItemCount(); ++row)
            texts.push_back(GetItemText(row, column));
        return texts;
    }

    int changes = 0; // that editors told
    bool keepsEditor = false;

protected:
    void Initialize() override
    {
        InsertColumnsWithScalingWidth({{L"", 16}, {L"Name", 90}, {L"Used", 40}, {L"Unit", 60}});
        for (const wchar_t* name : {L"Fine", L"Medium", L"Coarse"}) {
            const int row = InsertItem(GetItemCount(), L"");
            SetItemText(row, 1, name);
            SetItemText(row, 2, L"no");
            SetItemText(row, 3, L"mm");
        }
        SetActiveRow(0);
    }
    bool DelegateEditorKillFocus() override { return keepsEditor; }
    bool CanEditMultipleRows(int column) const override { return column == 2; }

private:
    struct Tick : public CButton, public ZOxListCellEditor
    {
        Tick() : ZOxListCellEditor(this) { SingleClickActivate(true); }
        using CButton::SetFocus;
    };

    BOOL OnGetEditor(NMHDR* header, LRESULT* result)
    {
        auto& ask = *reinterpret_cast<NMLISTCELLEDITOR*>(header);
        const CRect cell = GetCellRect(ask.iItem, ask.iSubItem);
        const CString text = GetItemText(ask.iItem, ask.iSubItem);
        m_edit.DestroyWindow();
        m_tick.DestroyWindow();
        *result = 1;
        if (ask.iSubItem == 1) {
            m_edit.Create(WS_CHILD | ES_AUTOHSCROLL, cell, this, 4080);
            m_edit.SetWindowText(text);
            m_edit.SetSel(0, -1);
            ask.window = m_edit.m_hWnd;
        } else if (ask.iSubItem == 2) {
            m_tick.Create(L"", WS_CHILD | BS_AUTOCHECKBOX, cell, this, 4081);
            m_tick.SetCheck(text == L"yes");
            ask.editor = &m_tick;
        } else {
            *result = 0;
        }
        return TRUE;
    }
    void OnGetDisplay(NMHDR* header, LRESULT* result)
    {
        auto& ask = *reinterpret_cast<NMLISTCELLEDITOR*>(header);
        *result = 0;
        if (ask.iSubItem != 2)
            return;
        struct Picture : ZOxListCellEditor
        {
            Picture() { SingleClickActivate(true); }
            void Display(CDC*, const RECT&) override {}
        };
        ask.ownedEditor = std::make_unique<Picture>();
        *result = 1;
    }
    BOOL OnRelease(NMHDR* header, LRESULT* result)
    {
        Cell cell;
        const auto& release = *reinterpret_cast<const NMLISTCELLRELEASE*>(header);
        if (!GetEditingCell(cell) || release.window != m_tick.m_hWnd)
            return FALSE; // the list takes the text itself
        for (int row = -1; release.isKept && (row = GetNextItem(row, LVNI_SELECTED)) >= 0;)
            SetItemText(row, cell.column, m_tick.GetCheck() ? L"yes" : L"no");
        *result = 1;
        return TRUE;
    }
    void OnCellChanged(NMHDR*, LRESULT*) { ++changes; }

    ZOxCellEditor m_edit;
    Tick m_tick;
};

BEGIN_MESSAGE_MAP(ToleranceList, ZOxListCtrl)
ON_NOTIFY_REFLECT(LCN_GETCELLEDITOR, OnGetEditor)
ON_NOTIFY_REFLECT(LCN_GETDISPLAYEDITOR, OnGetDisplay)
ON_NOTIFY_REFLECT(LCN_RELEASECELLEDITOR, OnRelease)
ON_NOTIFY(LCN_CELLCHANGED, 4080, OnCellChanged)
END_MESSAGE_MAP()

using testing::ElementsAre;

class CellList : public testing::Test
{
protected:
    CellList()
    {
        list.Create(WS_CHILD | WS_VISIBLE | WS_TABSTOP | LVS_REPORT, {10, 10, 260, 160}, &stage, 5);
        other.Create(WS_CHILD | WS_VISIBLE, {10, 200, 100, 220}, &stage, 6);
        PumpMessages();
    }

    Stage stage;
    ToleranceList list;
    CEdit other;
    ZOxListCtrl::Cell cell;
};

TEST_F(CellList, EditsTextsByMouseAndKeys)
{
    Click(list, list.Middle(1, 1));
    EXPECT_EQ(list.GetActiveRow(), 1);
    EXPECT_FALSE(list.IsEditing()) << "the first click only makes the row active";
    Click(list, list.Middle(1, 1));
    ASSERT_TRUE(list.GetEditingCell(cell));
    EXPECT_EQ(cell, (ZOxListCtrl::Cell{1, 1}));
    list.changes = 0;
    Type(L"Mid");
    EXPECT_EQ(list.changes, 3);
    list.HandleKeyDown(VK_DOWN);
    Type(L"Rough");
    list.HandleKeyDown(VK_ESCAPE);
    EXPECT_THAT(list.Texts(1), ElementsAre(L"Fine", L"Mid", L"Coarse"));
    EXPECT_EQ(CWnd::GetFocus(), &list);

    EXPECT_TRUE(list.HandleKeyDown(VK_F2));
    Type(L"Rough");
    list.HandleKeyDown(VK_RETURN);
    EXPECT_THAT(list.Texts(1), ElementsAre(L"Fine", L"Mid", L"Rough"));
    EXPECT_FALSE(list.HandleKeyDown(VK_RETURN)) << "now it is the dialog's";
}

TEST_F(CellList, TabGoesThroughTheCellsThatCanBeEdited)
{
    std::vector<std::pair<int, int>> visited;
    list.BeginEditCell(1, 1);
    while (list.GetEditingCell(cell)) {
        visited.emplace_back(cell.row, cell.column);
        list.HandleKeyDown(VK_TAB);
    }
    EXPECT_THAT(visited, ElementsAre(std::pair(1, 1), std::pair(1, 2), std::pair(2, 1), std::pair(2, 2)));
    EXPECT_EQ(list.GetActiveRow(), 2);
}

TEST_F(CellList, OneClickTicksForAllSelectedRows)
{
    Click(list, list.Middle(2, 2));
    PumpMessages();
    list.EndEditCell();
    EXPECT_THAT(list.Texts(2), ElementsAre(L"no", L"no", L"yes"));

    Click(list, list.Middle(0, 3), {VK_SHIFT});
    Click(list, list.Middle(1, 2));
    list.EndEditCell();
    EXPECT_THAT(list.Texts(2), ElementsAre(L"yes", L"yes", L"yes"));
    list.BeginEditCell(1, 1);
    EXPECT_EQ(list.GetSelectedCount(), 1u) << "a name is for one row";
}

TEST_F(CellList, TheFocusEndsTheEditWhenItLeavesTheList)
{
    for (const bool isBlocked : {true, false}) {
        list.keepsEditor = isBlocked;
        list.BeginEditCell(0, 1);
        Type(isBlocked ? L"A" : L"B");
        other.SetFocus();
        PumpMessages();
        EXPECT_EQ(list.IsEditing(), isBlocked);
    }
    EXPECT_EQ(list.Texts(1).front(), L"B");
    EXPECT_EQ(CWnd::GetFocus(), &other);

    list.BeginEditCell(1, 1);
    Type(L"lost");
    list.DeleteItem(0);
    EXPECT_FALSE(list.IsEditing());
    EXPECT_THAT(list.Texts(1), ElementsAre(L"Medium", L"Coarse"));
}

} // namespace
