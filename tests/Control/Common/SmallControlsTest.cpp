// Separators, the button with recent values, sheets inside other windows, and texts beside the cursor.
#include "Control/Common/BuddyMenu.h"
#include "Control/Common/HUDTooltip.h"
#include "Control/Common/MoveablePropertySheet.h"
#include "Control/Common/Separator.h"
#include "Control/ValueEntry/RealEditCtrl.h"
#include "LoadedLibrary.h"
#include "Windows/Controls/ControlClasses.h"
#include "Windows/Screen.h"
#include "Workbench.h"
#include "ZOSrv/Preferences/Preferences.h"
#include "ZOSrv/Util.h"

namespace {

class SmallControls : public Workbench
{
protected:
    // The tests put their controls straight onto the frame, so the view makes room for them.
    SmallControls() { view->ShowWindow(SW_HIDE); }

    LoadedLibrary library;
};

TEST_F(SmallControls, SeparatorDrawsItsLineBesideTheCaption)
{
    // kText is no position: the checks only ask whether an end is 0 or kWidth, and it is neither.
    constexpr int kWidth = 200, kText = -1; // where the caption ends or begins
    const struct
    {
        DWORD align;
        const wchar_t* caption;
        std::vector<std::pair<int, int>> lines;
    } cases[] = {
        {SS_LEFT, L"", {{0, kWidth}}},
        {SS_CENTER, L"", {{0, kWidth}}},
        {SS_LEFT, L"More", {{kText, kWidth}}},
        {SS_RIGHT, L"More", {{0, kText}}},
        {SS_CENTER, L"More", {{0, kText}, {kText, kWidth}}},
        {SS_LEFT, L"A caption that is wider than the whole control has no line", {}},
    };
    for (const auto& [align, caption, expected] : cases) {
        QVxSeparator separator;
        separator.Create(caption, WS_CHILD | WS_VISIBLE | align, {20, 20, 20 + kWidth, 40}, frame);
        // The separator has to be painted before the picture is taken.
        PumpMessages();
        const Image screen = TakeScreenPicture();
        const uint32_t shadow = PixelOf(GetSysColor(COLOR_BTNSHADOW));
        std::vector<std::pair<int, int>> lines;
        constexpr int kShortest = 20; // longer than any stroke of a letter
        // Looks for runs of shadow colour along the middle of the control. Any other pixel ends a
        // run, and so does the step to kWidth, which closes a line that reaches the right edge
        // without reading a pixel beyond it. Without a caption the run goes from 0 to 200 and
        // counts as one line; strokes of letters are too short.
        for (int x = 0, start = 0; x <= kWidth; ++x)
            if (x == kWidth || screen.At(20 + x, 30) != shadow) {
                if (x - start > kShortest)
                    lines.emplace_back(start, x);
                start = x + 1;
            }
        // The loop below uses the same index for both lists, so their lengths must agree first.
        ASSERT_EQ(lines.size(), expected.size()) << ToUtf8(caption);
        for (size_t i = 0; i < lines.size(); ++i) {
            // Where the caption begins depends on the font, so only the outer ends are compared.
            // On the right one pixel may be missing.
            EXPECT_EQ(expected[i].first == 0, lines[i].first == 0);
            EXPECT_EQ(expected[i].second == kWidth, lines[i].second >= kWidth - 1);
        }
    }
}

TEST_F(SmallControls, BuddyMenuOffersRecentValuesToTheEditBeforeIt)
{
    KAxUtil::GetPreferences()->GetMostRecentValuePreferences()->SetLinearMRV({L"1 mm", L"2 mm"});
    QVxRealEditCtrl edit;
    edit.CreateEx(0, WC_EDIT, {}, WS_CHILD | WS_VISIBLE, CRect(10, 10, 100, 30), frame, 1);
    QVxBuddyMenu button;
    button.Create(L">", WS_CHILD | WS_VISIBLE, {100, 10, 120, 30}, frame, 2);
    // Changes nothing but the order of the windows: the button comes right behind the edit, which
    // makes the edit the one that gets the value.
    button.SetWindowPos(&edit, 0, 0, 0, 0, SWP_NOMOVE | SWP_NOSIZE);
    GiveAnswer(L"2 mm");
    button.SendMessage(BM_CLICK);
    PumpMessages();
    EXPECT_EQ(GetWindowText(edit.m_hWnd), L"2 mm");

    // Who asks the edit gets the same menu.
    NM_POPUPINFO asked, answer;
    // Sends the frame the request for a popup menu, once in the name of the button and once in
    // that of the edit.
    for (const auto& [window, info] : {std::pair(button.m_hWnd, &asked), std::pair(edit.m_hWnd, &answer)}) {
        info->hdr = {window, uintptr_t(GetDlgCtrlID(window)), POPUPN_GETINFO};
        EXPECT_TRUE(frame->SendMessage(WM_NOTIFY, info->hdr.idFrom, reinterpret_cast<LPARAM>(info)));
    }
    // Two menus that are both 0 would be equal as well, so this is checked first.
    EXPECT_NE(answer.menuId, 0);
    EXPECT_EQ(answer.menuId, asked.menuId);
}

TEST_F(SmallControls, SheetTakesItsTabsAndPageAlong)
{
    // Both pages can share one template, since only their places matter.
    constexpr UINT kAnyDialog = 2811;
    CPropertyPage first(kAnyDialog), second(kAnyDialog);
    QVxMoveablePropertySheet sheet(0, frame);
    sheet.AddPage(&first);
    sheet.AddPage(&second);
    ASSERT_TRUE(sheet.Create(frame, WS_CHILD | WS_VISIBLE));
    // Places are relative to the sheet, so moving the sheet itself doesn't change them.
    const auto placeOf = [&](const CWnd& part) {
        CRect place;
        part.GetWindowRect(&place);
        sheet.ScreenToClient(&place);
        return place;
    };
    CRect old;
    sheet.GetWindowRect(&old);
    frame->ScreenToClient(&old);
    const CRect tabs = placeOf(*sheet.GetTabControl()), page = placeOf(first);
    // The left edge moves by 5 and the right by 35, which makes the sheet 30 wider; the height
    // grows by 20. The tabs and the page must grow by just that.
    sheet.MoveSheet({old.left + 5, old.top, old.right + 35, old.bottom + 20});
    const auto grown = [](CRect rect) { return CRect(rect.left, rect.top, rect.right + 30, rect.bottom + 20); };
    EXPECT_EQ(placeOf(*sheet.GetTabControl()), grown(tabs));
    EXPECT_EQ(placeOf(first), grown(page));
    // A property sheet creates a page when it is first activated, so the second page has to get
    // the new size without having been there for the move.
    sheet.SetActivePage(1);
    EXPECT_EQ(placeOf(second), grown(page));
}

TEST_F(SmallControls, ToolTipBesideTheCursorIsShownOnlyWhereTheUserWantsTips)
{
    ZOxPreferences& preferences = *KAxUtil::GetPreferences();
    // With prompting off, the tooltip alone should decide whether the display can be shown.
    preferences.GetHUDPreferences()->SetHUDShowPrompting(false);
    QVxHUDTooltip& tip = *QVxHUDTooltip::Get();
    const ZOxHeadsUpDisplay& display = *ZOxHeadsUpDisplay::GetHeadsUpDisplay();
    preferences.GetUIPreferences()->SetShowTooltips(false);
    tip.DisplayTooltip(L"Move");
    // Neither may be on here, both must be on after the next call, and neither again after the
    // cancel.
    EXPECT_FALSE(tip.TooltipDisplayed() || display.HUDDisplayable());
    preferences.GetUIPreferences()->SetShowTooltips(true);
    tip.DisplayTooltip(L"Move");
    EXPECT_TRUE(tip.TooltipDisplayed() && display.HUDDisplayable());
    tip.CancelTooltip();
    EXPECT_FALSE(tip.TooltipDisplayed() || display.HUDDisplayable());
}

} // namespace
