// Buttons with a menu or a colour.
#include "WJ/MenuButton.h"

#include "WJ/ColorByLayerButton.h"
#include "Windows/Input.h"
#include "Windows/Question.h"
#include "Workbench.h"

namespace {

class Buttons : public Workbench
{
protected:
    // Clicks at a distance from the right border, halfway down. On a button 50 wide, 3 hits the
    // arrow and 30 the face. The messages are sent, not posted, so the button has dealt with them
    // on return.
    void Click(CWnd& button, int fromRight)
    {
        CRect place;
        button.GetClientRect(&place);
        const LPARAM at = MAKELPARAM(place.right - fromRight, place.CenterPoint().y);
        button.SendMessage(WM_LBUTTONDOWN, MK_LBUTTON, at);
        button.SendMessage(WM_LBUTTONUP, 0, at);
    }
};

// Counts the commands that reach it unhandled.
class Parent : public CWnd
{
public:
    int clicks = 0;

protected:
    BOOL OnCommand(WPARAM wParam, LPARAM lParam) override
    {
        if (!CWnd::OnCommand(wParam, lParam)) // the button has left it to its parent
            ++clicks;
        return TRUE;
    }
};

TEST_F(Buttons, TellWhichCommandOfTheirMenuWasChosen)
{
    Parent parent;
    parent.Create({}, {}, WS_CHILD | WS_VISIBLE, {0, 0, 200, 100}, frame, 1);
    CMFCMenuButton button;
    button.Create(L"1.", WS_CHILD | WS_VISIBLE, {10, 10, 60, 30}, &parent, 5);
    CMenu menu;
    menu.CreatePopupMenu();
    menu.AppendMenu(MF_STRING, 41, L"i. ii.");
    button.SetMenu(&menu);
    // With this the face and the arrow act apart: the arrow opens the menu, and the face is a
    // plain click with the result 0.
    button.m_bDefaultClick = true;

    // The answer must be there before the click, since the menu waits for one.
    GiveAnswer(L"i. ii.");
    Click(button, 3);
    EXPECT_EQ(button.m_nMenuResult, 41);
    EXPECT_EQ(parent.clicks, 1);
    Click(button, 30);
    EXPECT_EQ(button.m_nMenuResult, 0) << "on its face";
    EXPECT_EQ(parent.clicks, 2);
    GiveAnswer(L"Cancel");
    Click(button, 3);
    EXPECT_EQ(parent.clicks, 2) << "nothing was chosen";
}

TEST_F(Buttons, AskForColoursAndGiveThemToPresets)
{
    QVxColorByLayerButton button;
    button.Create({}, WS_CHILD | WS_VISIBLE, {10, 10, 60, 30}, frame, 5);
    bool isByLayer = true;
    JOxColor color;
    // After a cancelled question the variables keep their values, so isByLayer is still true.
    GiveAnswer(L"Cancel");
    EXPECT_FALSE(button.GetChosenColor(isByLayer, color));
    EXPECT_TRUE(isByLayer);
    // In the answer ff, 00 and 80 are red 255, green 0 and blue 128.
    GiveAnswer(L"#ff0080");
    ASSERT_TRUE(button.GetChosenColor(isByLayer, color));
    EXPECT_FALSE(isByLayer);
    EXPECT_EQ(button.GetBGColor(), RGB(255, 0, 128));
    CString text;
    button.GetText(text);
    EXPECT_EQ(text, L"R255_G0_B128_A255_IsLayer0");
    // The text must have the form that GetText writes; the name of a colour is refused.
    EXPECT_FALSE(button.SetText(L"red"));
    EXPECT_TRUE(button.SetText(L"R0_G0_B0_A255_IsLayer1"));
    EXPECT_TRUE(button.GetIsByLayer());
}

} // namespace
