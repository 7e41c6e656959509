// The button that opens a menu of pictures.
#include "WJ/BitmapPopup.h"

#include "Stage.h"
#include "ZOUI/Resources.h"

namespace {

// Takes the place of the window that the button reports to. It notes the picture of each command
// and returns TRUE, so the command counts as handled.
class Listener : public CCmdTarget
{
public:
    BOOL OnCmdMsg(UINT id, int code, void* extra, AFX_CMDHANDLERINFO*) override
    {
        EXPECT_EQ(id, ID_PICKED_BITMAP);
        EXPECT_EQ(code, CN_RELAYED_EVENT);
        picked.push_back(static_cast<const QVxPickedBitmap*>(extra)->bitmapId);
        return TRUE;
    }
    std::vector<UINT> picked;
};

TEST(QVxBitmapPopup, PicksByMouseAndTellsItsTarget)
{
    Stage stage;
    Listener listener;
    QVxBitmapPopup popup(&listener, {{901}, {902}, {903}, {904}}, 902, RGB(255, 0, 255));
    popup.SetColumns(2);
    popup.Create(L"", WS_CHILD | WS_VISIBLE, {10, 10, 60, 34}, &stage, 5);
    EXPECT_EQ(popup.GetCurrentBitmap(), 902u);

    // Two rows of two: the entry at the lower left is the third.
    const ModalActions choose({[](CWnd& menu) {
        // This runs while the menu is open. It has to be set up before the click, because the menu
        // handles its messages itself until something is picked.
        CRect place;
        menu.GetWindowRect(&place);
        Input::Move({place.left + 3, place.bottom - 6});
        Input::Press();
        Input::Release();
    }});
    Click(popup, {10, 10});
    EXPECT_EQ(popup.GetCurrentBitmap(), 903u);
    // There is no picture 999, so 903 stays current and is sent a second time by the next call.
    popup.SetCurrentBitmap(999);
    popup.ExecuteCurrentCommand();
    EXPECT_THAT(listener.picked, testing::ElementsAre(903, 903));
    EXPECT_EQ(popup.GetUniqueIdOfSelected(popup.GetSelected()), L"903");
}

TEST(QVxBitmapPopup, OpensLikeOtherButtonsArePressedInDialogs)
{
    Stage stage;
    Listener listener;
    QVxBitmapPopup popup(&listener, {{901}, {902}}, 902, RGB(255, 0, 255));
    popup.Create(L"", WS_CHILD | WS_VISIBLE, {10, 10, 60, 34}, &stage, 5);
    // Down and Enter pick 901, although 902 is the current picture.
    const ModalActions choose({[](CWnd&) { Press({VK_DOWN, VK_RETURN}); }});
    popup.SendMessage(BM_CLICK); // as Enter does
    EXPECT_THAT(listener.picked, testing::ElementsAre(901));
}

} // namespace
