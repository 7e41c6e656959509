// The grid of the table dialogs, and the tip that offers items as pictures.
#include "Control/Common/ActiveTip.h"
#include "Control/Common/GridCtrl.h"
#include "Hands.h"
#include "LoadedLibrary.h"
#include "MFC/Exception.h"
#include "Pravik/UIMagnifier.h"
#include "Stage.h"

namespace {
using testing::ElementsAre;

// The stage is the parent of the tip and the grid; it notes each notice of the tip as code and
// index and may refuse one item. Tests open the tip, act with keys and pointer, and compare its
// state or the notices heard. One test puts its own answer in place of the fixture's, to change
// the tip while the tip is still sending.
class GridAndTip : public testing::Test
{
protected:
    GridAndTip()
    {
        stage.answer = [this](NMHDR* header) -> LRESULT {
            const auto* notice = reinterpret_cast<const QVxActiveTip::Notice*>(header);
            heard.emplace_back(header->code, notice->index);
            // Zero refuses, and is returned only when the item in refused is about to be selected.
            // Every other notice gets 1.
            return header->code != QVxActiveTip::Selecting || notice->index != refused;
        };
    }
    // The notices sent while the tip opens are dropped, so a test hears just what it causes
    // itself.
    void Open(int count)
    {
        for (int i = 0; i < count; ++i)
            tip.InsertItem(std::to_wstring(i), i, i);
        tip.Create(CPoint(20, 20), QVxActiveTip::TopLeft, &stage, 5);
        heard.clear();
    }

    LoadedLibrary library;
    Stage stage;
    QVxActiveTip tip{9};
    std::vector<std::pair<int, int>> heard; // code, index
    // An index that no notice has; -1 wouldn't do, as it stands for no item.
    int refused = -5;
};

TEST_F(GridAndTip, TheTipFollowsKeysAndPointerAndMayBeRefused)
{
    Open(9);
    EXPECT_GT(tip.GetItemRect(8).top, tip.GetItemRect(7).top) << "eight stand in a row";
    // Nothing is selected at first, so the first key goes to item 0 and the second to item 1.
    Press({VK_RIGHT, VK_RIGHT});
    EXPECT_EQ(tip.GetCurrentItem(), 1);
    refused = 3;
    CPoint place = tip.GetItemRect(3).CenterPoint();
    tip.ClientToScreen(&place);
    Input::Move(place);
    PumpMessages();
    EXPECT_EQ(tip.GetCurrentItem(), 1);
    // Item 8 is the last of nine, and another step to the right stays there.
    tip.Select(8);
    Press({VK_RIGHT});
    EXPECT_EQ(tip.GetCurrentItem(), 8);
    Press({VK_DELETE});
    EXPECT_EQ(tip.GetItemCount(), 8);
    EXPECT_EQ(tip.GetCurrentItem(), -1) << "the last one has no successor";
    // After erasing item 2 the next one moves up into its place, so the index stays 2 but means
    // another item.
    tip.Select(2);
    Press({VK_DELETE});
    EXPECT_EQ(tip.GetCurrentItem(), 2);
}

TEST_F(GridAndTip, TheTipClosesWhenThePointerLeavesButNotForItsMenu)
{
    Open(2);
    tip.Select(0);
    // This chooses the entry of the menu that the right click opens. The tip must live through
    // that menu, and the item under the pointer is erased.
    GiveAnswer(L"Erase");
    CPoint place = tip.GetItemRect(0).CenterPoint();
    tip.ClientToScreen(&place);
    Input::Move(place);
    Input::Press(MouseButton::Right);
    Input::Release(MouseButton::Right);
    PumpMessages();
    EXPECT_EQ(TakeQuestions().size(), 1u);
    EXPECT_EQ(tip.GetItemCount(), 1);
    ASSERT_NE(tip.m_hWnd, nullptr);
    // A place outside the tip. Leaving it destroys the window, and Closed with -1 is the last
    // notice.
    Input::Move({390, 290});
    PumpMessages();
    EXPECT_EQ(tip.m_hWnd, nullptr);
    EXPECT_EQ(heard.back(), std::pair(int(QVxActiveTip::Closed), -1));
}

TEST_F(GridAndTip, TheTipTellsThatNothingIsSelectedOnceItsLastItemIsErased)
{
    Open(2);
    tip.Select(1);
    // Select sent notices of its own. Without this the list would not begin with the removal.
    heard.clear();
    Press({VK_DELETE});
    EXPECT_THAT(heard,
                ElementsAre(std::pair(int(QVxActiveTip::Removed), 1), std::pair(int(QVxActiveTip::Selected), -1)));
}

TEST_F(GridAndTip, TheTipKeepsItsCornerAtTheAnchor)
{
    tip.Create(CPoint(300, 200), QVxActiveTip::BottomRight, &stage, 5);
    // The tip was created empty and grows with each item. It has to grow up and to the left, so
    // that its lower right corner stays at (300, 200).
    for (int i = 0; i < 9; ++i)
        tip.InsertItem(std::to_wstring(i), i, i);
    CRect place;
    tip.GetWindowRect(&place);
    stage.ScreenToClient(&place);
    EXPECT_EQ(place.BottomRight(), CPoint(300, 200));
    EXPECT_THROW(tip.GetItemData(9), CInvalidArgException);
}

TEST_F(GridAndTip, NoticesMayClearOrDeleteTheTip)
{
    // Eight passes: each of the four notices is answered once by clearing the tip and once by
    // deleting it, while the tip is still in the middle of sending.
    for (const int code :
         {QVxActiveTip::Selecting, QVxActiveTip::Selected, QVxActiveTip::Removed, QVxActiveTip::Closed})
        for (const bool isDeleted : {false, true}) {
            SCOPED_TRACE(testing::Message() << code << (isDeleted ? " deletes" : " clears"));
            auto other = std::make_unique<QVxActiveTip>(9);
            for (int i = 0; i < 3; ++i)
                other->InsertItem(std::to_wstring(i), i, i);
            other->Create(CPoint(20, 20), QVxActiveTip::TopLeft, &stage, 5);
            bool isDone = false;
            stage.answer = [&](const NMHDR* header) -> LRESULT {
                // The exchange lets this happen once per pass. Clearing may cause further notices,
                // which must not start it again.
                if (header->code == code && !std::exchange(isDone, true)) {
                    if (isDeleted)
                        other.reset();
                    else
                        other->RemoveAllItems();
                }
                return 1;
            };
            // Moving right brings Selecting and Selected, the delete key Removed, and the
            // pointer's way out Closed. One sequence thus reaches whichever notice the pass waits
            // for.
            Press({VK_RIGHT, VK_RIGHT, VK_DELETE});
            Input::Move({390, 290});
            PumpMessages();
            EXPECT_TRUE(isDone);
            EXPECT_TRUE(isDeleted ? !other : other->GetItemCount() == 0);
            // Locals are destroyed in reverse order, isDone before other, and the answer uses
            // both. The tip is therefore deleted while both still exist.
            other.reset();
        }
}

TEST_F(GridAndTip, TheGridScalesSizesAndKeepsTexts)
{
    QVxGridCtrl grid;
    grid.Create(WS_CHILD | WS_VISIBLE, CRect(0, 0, 300, 200), &stage, 7);
    grid.Initialize();
    grid.SetRowCount(4);
    grid.SetColCount(4);
    // Widths are multiplied by the first factor and heights by the second: 20, 30 and 40 become
    // 40, 60 and 80, and a height of 20 becomes 30.
    QOxQojUIMagnifier::Get()->SetScale(2, 1.5);
    // The array is indexed by the number of the column, so its first two places are not used for
    // columns 2 to 4.
    const int widths[] = {0, 0, 20, 30, 40};
    EXPECT_TRUE(grid.SetColWidthsPriorScaling(2, 4, widths));
    EXPECT_TRUE(grid.SetRowHeightPriorScaling(1, 1, 20));
    // The magnifier is shared, so its scale is put back for other tests. The sizes were scaled
    // when they were set and don't change with it.
    QOxQojUIMagnifier::Get()->SetScale(1, 1);
    EXPECT_THAT((std::vector{grid.GetColWidth(2), grid.GetColWidth(3), grid.GetColWidth(4), grid.GetRowHeight(1)}),
                ElementsAre(40, 60, 80, 30));

    grid.SetCellText(2, 3, L"M8");
    EXPECT_EQ(grid.GetValueRowCol(2, 3), L"M8");
    // The cell has a text, but its control has none until editing begins.
    EXPECT_EQ(grid.GetControlCurrentText(2, 3), L"");
    grid.BeginEditing(2, 3);
    Type(L"M10");
    EXPECT_EQ(grid.GetControlCurrentText(2, 3), L"M10");
    // The result is the state before the call: not locked at first, then locked.
    EXPECT_FALSE(grid.LockUpdate(true));
    EXPECT_TRUE(grid.LockUpdate(false));
}
} // namespace
