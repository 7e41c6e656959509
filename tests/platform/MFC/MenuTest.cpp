// What the owner of a menu hears, and the menu of a window's frame.
#include "MFC/Menu.h"

#include "Stage.h"

using testing::ElementsAre;

namespace {

// Records what a window with a menu hears: in visited the entries that the user passes, with -1
// for the end of the menu, and in commands the chosen ids, where ordinary and system commands mix.
class MenuOwner : public CWnd
{
    DECLARE_MESSAGE_MAP()

public:
    MenuOwner()
    {
        CreateEx(0, {}, L"Part", WS_POPUP | WS_CAPTION | WS_SYSMENU | WS_THICKFRAME | WS_VISIBLE,
                 CRect(50, 50, 350, 250), nullptr, 0);
    }
    void OnMenuSelect(UINT item, UINT flags, HMENU menu)
    {
        visited.push_back(flags == 0xFFFF ? -1 : int(item));
        for (int i = 0; i < GetMenuItemCount(menu); ++i)
            if (GetMenuItemID(menu, i) == item)
                GetMenuItemRect(menu, i, place);
    }
    BOOL OnCommand(WPARAM wParam, LPARAM) override
    {
        commands.push_back(int(wParam));
        return TRUE;
    }
    // Doesn't pass the command on, so choosing Close is only recorded and the window stays.
    void OnSysCommand(UINT command, LPARAM) { commands.push_back(int(command)); }

    std::vector<int> visited, commands;
    CRect place; // of the entry visited last
};

BEGIN_MESSAGE_MAP(MenuOwner, CWnd)
ON_WM_MENUSELECT()
ON_WM_SYSCOMMAND()
END_MESSAGE_MAP()

TEST(CMenu, OwnerFollowsTheUserAndGetsTheCommand)
{
    MenuOwner owner;
    CMenu menu;
    menu.CreatePopupMenu();
    for (UINT id : {0, 1, 2})
        menu.AppendMenu(MF_STRING, id, L"Entry " + std::to_wstring(id));
    {
        // TrackPopupMenu returns only once the menu is closed, so the keys have to be set up
        // beforehand.
        const ModalActions keys({VK_DOWN, VK_DOWN, VK_ESCAPE});
        EXPECT_EQ(menu.TrackPopupMenu(TPM_NONOTIFY | TPM_RETURNCMD, 100, 100, &owner), 0);
    }
    EXPECT_THAT(owner.visited, ElementsAre(0, 1, -1)) << "previews follow menus without notifications, too";
    EXPECT_GT(owner.place.top, 100);
    {
        const ModalActions keys({VK_DOWN, VK_RETURN});
        menu.TrackPopupMenu(0, 100, 100, &owner);
    }
    {
        const ModalActions keys({VK_DOWN, VK_ESCAPE});
        menu.TrackPopupMenu(0, 100, 100, &owner);
    }
    // Without TPM_RETURNCMD the choice arrives as a message, which has to be delivered before the
    // check.
    PumpMessages();
    EXPECT_THAT(owner.commands, ElementsAre(0)) << "0 is a command like others, and Esc is none";
}

TEST(CMenu, ArrowKeysReachTheOtherColumns)
{
    MenuOwner owner;
    CMenu menu;
    menu.CreatePopupMenu();
    for (UINT id = 1; id <= 6; ++id)
        menu.AppendMenu(id == 4 ? UINT(MF_MENUBREAK) : 0u, id, L"Entry");
    // Entry 4 starts the second column, so the columns are 1 to 3 and 4 to 6. Right goes from 2 to
    // 5 beside it, the second Right finds no further column and tells nothing, Down goes to 6, and
    // Left to 3.
    const ModalActions keys({VK_DOWN, VK_DOWN, VK_RIGHT, VK_RIGHT, VK_DOWN, VK_LEFT, VK_RETURN});
    EXPECT_EQ(menu.TrackPopupMenu(TPM_RETURNCMD, 100, 100, &owner), 3);
    EXPECT_THAT(owner.visited, ElementsAre(1, 2, 5, 6, 3, -1));
}

TEST(CMenu, FrameHasAMenuThatTheProgramCanChange)
{
    MenuOwner owner;
    CMenu* const menu = owner.GetSystemMenu();
    ASSERT_TRUE(menu);
    EXPECT_EQ(owner.GetSystemMenu(), menu);
    menu->EnableMenuItem(SC_RESTORE, MF_BYCOMMAND | MF_GRAYED);
    menu->InsertMenu(0, MF_BYPOSITION, SC_SIZE, L"&Size");
    CPoint caption(150, 60);
    Input::Move(caption);
    // Laid down before the click, since the menu waits for its answer while it is open.
    GiveAnswer(L"Close");
    Input::Press(MouseButton::Right);
    Input::Release(MouseButton::Right);
    PumpMessages();
    EXPECT_THAT(owner.commands, ElementsAre(SC_CLOSE));
    EXPECT_EQ(TakeQuestions().at(0).choices.front(), L"Size");
}

} // namespace
