/*
 * Drives combo boxes, tabs, sliders and tooltips as a user would and checks what their parent
 * hears and what appears on the screen. A Stage serves as the parent: it collects notification
 * codes, which TakeCodes hands over and clears, and its answer function replies to notifications.
 * Painting and timers need the message queue, so the tests pump messages before they look at
 * results.
 */
#include "MFC/ComboBox.h"
#include "MFC/DC.h"
#include "MFC/ListBox.h"
#include "MFC/SliderCtrl.h"
#include "MFC/TabCtrl.h"
#include "MFC/ToolTipCtrl.h"
#include "Stage.h"

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

constexpr DWORD kChild = WS_CHILD | WS_VISIBLE;

TEST(OwnerDrawTest, TheClassMeasuresAndDrawsItems)
{
    // The color to draw is kept as the data of each item, so DrawItem needs no table of its own.
    // It also notes which item was drawn in which state.
    class Swatches : public CComboBox
    {
    public:
        std::vector<std::pair<int, UINT>> drawn;
        void MeasureItem(MEASUREITEMSTRUCT* measure) override { measure->itemHeight = 30; }
        void DrawItem(DRAWITEMSTRUCT* draw) override
        {
            drawn.emplace_back(int(draw->itemID), draw->itemState);
            CDC::FromHandle(draw->hDC)->FillSolidRect(draw->rcItem, COLORREF(draw->itemData));
        }
    };
    Stage stage;
    Swatches combo;
    combo.Create(kChild | CBS_DROPDOWNLIST | CBS_OWNERDRAWFIXED, {10, 10, 110, 200}, &stage, 5);
    for (const COLORREF color : {RGB(255, 0, 0), RGB(0, 255, 0)})
        combo.SetItemData(combo.AddString(L""), color);
    EXPECT_EQ(combo.GetItemHeight(0), 30);
    combo.SetCurSel(1);
    PumpMessages();
    // While the list is closed, only the box itself is drawn, with the chosen item 1.
    EXPECT_THAT(combo.drawn, ElementsAre(std::pair(1, UINT(ODS_COMBOBOXEDIT))));
    CDC* const dc = combo.GetDC();
    EXPECT_EQ(dc->GetPixel(20, 15), RGB(0, 255, 0));
    combo.ReleaseDC(dc);

    combo.drawn.clear();
    combo.ShowDropDown();
    PumpMessages();
    // A superset, as the box may be drawn again while the list opens.
    EXPECT_THAT(combo.drawn, testing::IsSupersetOf({std::pair(0, 0u), std::pair(1, UINT(ODS_SELECTED))}));
}

TEST(TabTest, ParentCanKeepThePageAndTheRectangleFitsInside)
{
    Stage stage;
    CTabCtrl tabs;
    tabs.Create(kChild, {0, 0, 300, 200}, &stage, 5);
    for (const wchar_t* title : {L"General", L"Options", L"More"})
        tabs.InsertItem(tabs.GetItemCount(), title);
    EXPECT_EQ(tabs.GetCurSel(), 0);
    CRect second;
    tabs.GetItemRect(1, second);
    Click(tabs, second.CenterPoint());
    EXPECT_EQ(tabs.GetCurSel(), 1);
    EXPECT_THAT(stage.TakeCodes(), ElementsAre(TCN_SELCHANGING, TCN_SELCHANGE, NM_CLICK));

    // A nonzero answer to TCN_SELCHANGING forbids the change, so the arrow key leaves tab 1
    // chosen.
    stage.answer = [](NMHDR* header) { return header->code == TCN_SELCHANGING; };
    tabs.SetFocus();
    Press({VK_RIGHT});
    EXPECT_EQ(tabs.GetCurSel(), 1);
    stage.TakeCodes();
    tabs.SetCurSel(2); // tells nobody
    EXPECT_THAT(stage.TakeCodes(), IsEmpty());

    CRect page(0, 0, 300, 200);
    // FALSE turns the rectangle of the control into that of the page below the tabs, and TRUE
    // turns it back; one after the other must give the original.
    tabs.AdjustRect(FALSE, page);
    EXPECT_GE(page.top, second.bottom);
    tabs.AdjustRect(TRUE, page);
    EXPECT_EQ(page, CRect(0, 0, 300, 200));
}

TEST(SliderTest, TellsItsParentWhereTheThumbGoes)
{
    class Host : public Stage
    {
    public:
        std::vector<std::pair<UINT, UINT>> moves;
        LRESULT WindowProc(UINT message, WPARAM wParam, LPARAM lParam) override
        {
            // The low word is the kind of movement, the high word the position, which is 0 for
            // TB_ENDTRACK.
            if (message == WM_HSCROLL)
                moves.emplace_back(LOWORD(wParam), HIWORD(wParam));
            return Stage::WindowProc(message, wParam, lParam);
        }
    };
    Host host;
    CSliderCtrl slider;
    slider.Create(kChild, {0, 0, 216, 30}, &host, 5); // 2 pixels a step
    slider.SetRange(0, 100);
    // The center of the thumb at position 0. The track leaves 8 pixels at each end, (216 - 16) /
    // 100 = 2 pixels a step, so dragging by 60 pixels leads to 30.
    CPoint thumb(8, 10);
    slider.ClientToScreen(&thumb);
    Input::Move(thumb);
    Input::Press();
    Input::Move({thumb.x + 60, thumb.y});
    Input::Release();
    PumpMessages();
    EXPECT_EQ(slider.GetPos(), 30);
    EXPECT_THAT(host.moves,
                ElementsAre(std::pair(TB_THUMBTRACK, 30), std::pair(TB_THUMBPOSITION, 30), std::pair(TB_ENDTRACK, 0)));
}

TEST(ToolTipTest, ShowsTheToolUnderTheRestingMouse)
{
    Stage stage;
    CListBox first, second;
    first.Create(kChild, {0, 0, 100, 50}, &stage, 5);
    second.Create(kChild, {0, 60, 100, 110}, &stage, 6);
    CToolTipCtrl tip;
    tip.Create(&stage);
    tip.AddTool(&first, L"Layers");
    tip.AddTool(&second); // its parent is asked
    // Supplies the text of the second tool, which was added without one. The copy has to fit into
    // the fixed buffer szText.
    stage.answer = [](NMHDR* header) {
        if (header->code == TTN_GETDISPINFO)
            std::wcscpy(reinterpret_cast<NMTTDISPINFO*>(header)->szText, L"Parts");
        return 0;
    };
    // Puts the mouse on a window and leaves it there. The tip must not be up at once, only after
    // the delay, which 600 milliseconds cover.
    const auto rest = [&](const CWnd& window) {
        MSG move;
        move.hwnd = window.m_hWnd;
        move.message = WM_MOUSEMOVE;
        move.pt = {10, 10};
        ClientToScreen(window.m_hWnd, &move.pt);
        Input::Move(move.pt);
        tip.RelayEvent(&move);
        PumpMessages();
        EXPECT_FALSE(tip.IsWindowVisible());
        PumpMessagesFor(600);
    };
    rest(first);
    EXPECT_TRUE(tip.IsWindowVisible());
    rest(second);
    EXPECT_TRUE(tip.IsWindowVisible());
    CString text;
    tip.GetText(text, &second);
    EXPECT_EQ(text, L"Parts");
    // The tip goes away by itself, even though the mouse hasn't moved.
    PumpMessagesFor(6000);
    EXPECT_FALSE(tip.IsWindowVisible());
}

} // namespace
