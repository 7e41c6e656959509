// Lists with ticks, and bars of buttons.
#include "MFC/CheckListBox.h"

#include "MFC/ToolBar.h"
#include "Stage.h"

using testing::ElementsAre;

namespace {

TEST(CCheckListBox, TicksGoWithTheirItems)
{
    Stage stage;
    CCheckListBox list;
    // LBS_SORT puts the items in the order B, C, D whatever the order of adding, so index 1 is C.
    list.Create(WS_CHILD | WS_VISIBLE | LBS_NOTIFY | LBS_EXTENDEDSEL | LBS_SORT, {0, 0, 150, 150}, &stage, 5);
    for (const wchar_t* text : {L"B", L"D", L"C"})
        list.AddString(text);
    const auto ticks = [&] {
        std::wstring text;
        for (int i = 0; i < list.GetCount(); ++i) {
            CString item;
            list.GetText(i, item);
            text += item + (list.GetCheck(i) ? L"+" : L"-");
        }
        return text;
    };
    // A point halfway down an item. The x decides what is hit: 8 is on the tick box, 60 on the
    // text.
    const auto middle = [&](int index, int x) {
        CRect rect;
        list.GetItemRect(index, rect);
        return CPoint(x, rect.CenterPoint().y);
    };
    Click(list, middle(1, 8));
    EXPECT_EQ(ticks(), L"B-C+D-");
    EXPECT_THAT(stage.TakeCodes(), testing::Contains(int(CLBN_CHKCHANGE)));
    // A is sorted in at index 0 and pushes C from 1 to 2; its tick has to move along.
    list.AddString(L"A");
    EXPECT_EQ(ticks(), L"A-B-C+D-");
    list.DeleteString(0);

    Click(list, middle(0, 60));
    EXPECT_EQ(ticks(), L"B-C+D-") << "a click on the text only selects";
    // Extends the selection from B to D. Space then ticks all three, and C, ticked already, stays
    // ticked.
    Click(list, middle(2, 60), {VK_SHIFT});
    Press({VK_SPACE});
    EXPECT_EQ(ticks(), L"B+C+D+");
    // A disabled item keeps its tick when its box is clicked.
    list.Enable(1, FALSE);
    Click(list, middle(1, 8));
    EXPECT_EQ(ticks(), L"B+C+D+");
}

TEST(CToolBar, BreaksItsButtonsIntoRows)
{
    Stage stage;
    CToolBar bar;
    bar.Create(&stage);
    bar.MoveWindow(0, 0, 200, 150);
    bar.SetSizes({40, 24}, {32, 16});
    CToolBarCtrl& control = bar.GetToolBarCtrl();
    std::vector<TBBUTTON> buttons(6);
    for (int i = 0; i < 6; ++i)
        buttons[i].idCommand = 100 + i;
    // A hidden button takes no room and has no rectangle. The five others fill two rows, four of
    // 40 pixels above and one below, which makes 160 by 48.
    buttons[4].fsState = TBSTATE_HIDDEN;
    control.AddButtons(6, buttons.data());
    CRect bounds, item;
    control.SetRows(2, TRUE, bounds);
    EXPECT_EQ(bounds, CRect(0, 0, 160, 48));
    control.GetItemRect(5, item);
    EXPECT_EQ(item, CRect(0, 24, 40, 48));
    EXPECT_FALSE(control.GetItemRect(4, item));

    // Lies in the second row, within the rectangle that button 5 has just reported.
    CPoint point(10, 30);
    EXPECT_EQ(control.HitTest(&point), 5);
    stage.TakeCodes();
    Click(bar, point);
    EXPECT_THAT(stage.TakeCodes(), ElementsAre(0));
}

} // namespace
