/*
 * Checks that the drawing classes work on real handles and that their output lands in the right
 * place on the screen. The tests draw through device contexts, owner-drawn buttons and menus, then
 * compare single pixels of the screen image or the calls that were recorded. Positions rest on
 * TestWindow, whose corner is at 50, 50.
 */
#include "MFC/Button.h"
#include "MFC/DC.h"
#include "MFC/Edit.h"
#include "MFC/ImageList.h"
#include "MFC/Menu.h"
#include "Windows/Screen.h"

namespace {

TEST(Drawing, HandlesFindTheirObjects)
{
    CDC dc;
    dc.CreateCompatibleDC(nullptr);
    EXPECT_EQ(CDC::FromHandle(dc), &dc);
    CPen red(PS_SOLID, 1, RGB(255, 0, 0));
    // SelectObject returns the object it displaces, here the stock black pen of a new context.
    // That one has to be selected again before red is deleted, as a pen in use must not be
    // deleted.
    CPen* before = dc.SelectObject(&red);
    ASSERT_NE(before, nullptr);
    EXPECT_EQ(before->m_hObject, GetStockObject(BLACK_PEN));
    EXPECT_EQ(dc.SelectObject(before), &red);
    EXPECT_EQ(dc.SelectObject(&red), before) << "one object for a handle that none is attached to";
    dc.SelectObject(before);

    LOGPEN pen;
    EXPECT_TRUE(red.GetLogPen(&pen));
    EXPECT_EQ(pen.lopnColor, RGB(255, 0, 0));
    red.DeleteObject();
    EXPECT_FALSE(red.GetLogPen(&pen));
}

// A popup without a frame, so a client point is found on the screen 50 pixels further right and
// down.
class TestWindow : public CWnd
{
public:
    TestWindow()
    {
        CreateEx(0, AfxRegisterWndClass(0, nullptr, GetSysColorBrush(COLOR_BTNFACE)), L"Test", WS_POPUP | WS_VISIBLE,
                 50, 50, 300, 200, nullptr, 0);
    }
    ~TestWindow() override { DestroyWindow(); }
};

TEST(Drawing, WindowsAreDrawnOnWhereTheyStand)
{
    TestWindow window;
    {
        // The block releases the context before the screen is examined.
        CClientDC dc(&window);
        dc.FillSolidRect(CRect(10, 10, 20, 20), RGB(1, 2, 3));
    }
    const Image& screen = GetScreenImage();
    // 10 in the window is 60 on the screen, so 60 is the first colored column and 59 is still
    // outside.
    EXPECT_EQ(ColorOf(screen.At(60, 60)), RGB(1, 2, 3));
    EXPECT_NE(ColorOf(screen.At(59, 60)), RGB(1, 2, 3));

    window.Invalidate();
    EXPECT_NE(ColorOf(TakeScreenPicture().At(60, 60)), RGB(1, 2, 3)) << "the window painted over it";
}

class ColorButton : public CButton
{
public:
    void DrawItem(DRAWITEMSTRUCT* item) override
    {
        CDC::FromHandle(item->hDC)->FillSolidRect(item->rcItem, RGB(4, 5, 6));
    }
};

TEST(Drawing, OwnerDrawnButtonDrawsItself)
{
    TestWindow window;
    ColorButton button;
    ASSERT_TRUE(button.Create(L"", WS_CHILD | WS_VISIBLE | BS_OWNERDRAW, CRect(10, 10, 30, 30), &window, 1));
    // One pixel inside the corner of the button: 50 + 10 + 1.
    EXPECT_EQ(ColorOf(TakeScreenPicture().At(61, 61)), RGB(4, 5, 6));
}

class GridMenu : public CMenu
{
public:
    void MeasureItem(MEASUREITEMSTRUCT* item) override { item->itemWidth = item->itemHeight = 18; }
    void DrawItem(DRAWITEMSTRUCT* item) override { drawn.push_back(item->itemID); }
    std::vector<UINT> drawn;
};

TEST(Drawing, OwnerDrawnMenuDrawsItself)
{
    TestWindow window;
    GridMenu menu;
    menu.CreatePopupMenu();
    menu.AppendMenu(MF_OWNERDRAW, 1);
    // The break starts a new column. Two items of 18 side by side make the popup wider than 36 but
    // lower than 36, which the sizes below confirm.
    menu.AppendMenu(MF_OWNERDRAW | MF_MENUBREAK, 2);
    CRect place;
    // Acts while the menu is open: taking the picture makes the items draw themselves, and the
    // popup has to be measured before Cancel closes it. With nothing chosen, TrackPopupMenu
    // returns 0.
    const ModalTurn before = SetModalTurn([&](HWND popup) {
        TakeScreenPicture();
        GetWindowRect(popup, &place);
        GiveAnswer(L"Cancel");
        return true;
    });
    EXPECT_EQ(menu.TrackPopupMenu(TPM_RETURNCMD, 100, 100, &window), 0);
    // The turn refers to local variables, so it is put back before they go out of scope.
    SetModalTurn(before);
    ResetQuestions();
    EXPECT_EQ(menu.drawn, (std::vector<UINT>{1, 2}));
    EXPECT_GT(place.Width(), 2 * 18);
    EXPECT_LT(place.Height(), 2 * 18) << "two columns";
}

TEST(Drawing, EditPassesTextAndSelection)
{
    TestWindow window;
    CEdit edit;
    ASSERT_TRUE(edit.Create(WS_CHILD | WS_VISIBLE | ES_MULTILINE, CRect(0, 0, 200, 100), &window, 7));
    edit.SetWindowText(L"one\r\ntwo");
    // The line break counts as two characters, so "two" begins at 5, and -1 reaches to the end.
    // Replacing it with five letters puts the caret at 5 + 5 = 10.
    edit.SetSel(5, -1);
    edit.ReplaceSel(L"three", TRUE);
    int start, end;
    edit.GetSel(start, end);
    EXPECT_EQ(start, 10);
    EXPECT_EQ(end, 10);
    CString text;
    edit.GetWindowText(text);
    EXPECT_EQ(text, L"one\r\nthree");
    // Possible because ReplaceSel was called with TRUE, which lets the replacement be undone.
    EXPECT_TRUE(edit.Undo());
    edit.GetWindowText(text);
    EXPECT_EQ(text, L"one\r\ntwo");
}

} // namespace
