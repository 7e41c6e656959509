// Coordinate systems, a split button with pictures, and names.
#include "Control/ValueEntry/DropDownBitmapButton.h"
#include "Control/ValueEntry/NameStringEditCtrl.h"
#include "Control/ValueEntry/UCSCombo.h"
#include "Hands.h"
#include "LoadedLibrary.h"
#include "MFC/DC.h"
#include "MFC/Dialog.h"
#include "Windows/Controls/ControlClasses.h"
#include "Workbench.h"
#include "ky/Part/Part.h"
#include "ky/WorkFeature/UCS.h"

namespace {

class SmallPickers : public Workbench
{
protected:
    SmallPickers() { view->ShowWindow(SW_HIDE); }

    LoadedLibrary library;
};

TEST_F(SmallPickers, CoordinateSystemsAreFoundByTheirNames)
{
    TQuDatabase database;
    const TQuRef<KYxPart> part = KYxPart::Create(database);
    QVxUCSCombo combo;
    combo.Create(WS_CHILD | WS_VISIBLE | CBS_DROPDOWNLIST, {10, 10, 100, 200}, frame, 5);
    // Without a fragment there is nothing to list, so the update fails and leaves the box empty.
    EXPECT_FALSE(combo.UpdateUCSList());
    EXPECT_EQ(combo.GetCount(), 0);
    EXPECT_TRUE(combo.UpdateUCSList(part->GetFragment())); // it has none
    // One entry stands in the list even when there are no coordinate systems. It shifts the
    // others: the first of them is at index 1.
    EXPECT_EQ(combo.GetCount(), 1);

    TQuRef<KYxUCS> first, second;
    ASSERT_TRUE(KYxUCS::Create(part, {}, &first).IsOk());
    ASSERT_TRUE(KYxUCS::Create(part, {}, &second).IsOk());
    first->Rename(L"Table");
    combo.ResetContent();
    // The fragment given above is remembered, so this call without one succeeds. The count of 2
    // leaves out the entry at the top, and with nothing selected the result is null.
    EXPECT_TRUE(combo.UpdateUCSList());
    EXPECT_EQ(combo.GetNumberOfUCS(), 2u);
    EXPECT_FALSE(combo.GetActualUCS());
    // The first one was renamed before the list was filled, so it has to be found by its present
    // name.
    combo.SetCurSel(1);
    EXPECT_EQ(combo.GetActualUCS(), first);
    combo.SetCurSel(2);
    EXPECT_EQ(combo.GetActualUCS(), second);
}

TEST_F(SmallPickers, OnlyTheArrowOpensTheMenuOfPictures)
{
    QVxDropDownBitmapButton button(frame, {{901}, {902}}, 901, RGB(255, 0, 255));
    button.Create(L"", WS_CHILD | WS_VISIBLE, {10, 10, 70, 34}, frame, 5);
    PumpMessages();
    // The button is 60 wide and 24 high. A click at 10 falls on the picture, one at 55 on the
    // arrow at its right end.
    Click(button, {10, 10}); // a menu that nobody answers would be an error
    // Declared after the first click, so that its Escape serves the second one. The menu closes
    // without a choice and the picture stays 901.
    const ModalActions choose({VK_ESCAPE});
    Click(button, {55, 10});
    EXPECT_EQ(button.GetCurrentBitmap(), 901u);
}

TEST_F(SmallPickers, TabLeavesTheButtonForTheNextControl)
{
    // WS_TABSTOP is what lets Tab stop at a control; without it the key would pass over 7 as well.
    constexpr DWORD kStyle = WS_CHILD | WS_VISIBLE | WS_TABSTOP;
    DialogTemplate description;
    description.cx = 100;
    description.cy = 60;
    description.controls = {{L"Edit", L"", 5, kStyle, 0, 5, 5, 80, 12},
                            {L"Button", L"", 6, kStyle, 0, 5, 20, 80, 12},
                            {L"Edit", L"", 7, kStyle, 0, 5, 35, 80, 12}};
    CDialog dialog;
    dialog.CreateIndirect(description, frame);
    dialog.ShowWindow(SW_SHOW);
    QVxDropDownBitmapButton button(&dialog, {{901}, {902}}, 901, RGB(255, 0, 255));
    // Takes over the plain button of the template, which keeps its place in the tab order between
    // 5 and 7.
    button.SubclassDlgItem(6, &dialog);
    button.SetFocus();
    Input::KeyDown(VK_TAB);
    Input::KeyUp(VK_TAB);
    PumpMessages();
    EXPECT_EQ(CWnd::GetFocus(), dialog.GetDlgItem(7));
    // `button` would be destroyed before `dialog`, being declared later. Ending the windows here
    // happens while both objects still exist.
    dialog.DestroyWindow();
}

TEST_F(SmallPickers, NamesThatTheDocumentRefusesAreRed)
{
    QVxNameStringEditCtrl edit(part);
    edit.CreateEx(0, WC_EDIT, {}, WS_CHILD | WS_VISIBLE, CRect(10, 10, 100, 30), frame, 1);
    // Asks for the color directly instead of painting: CtlColor sets the text color of a device
    // context made for this, and it is read back from there.
    const auto color = [&] {
        CClientDC dc(&edit);
        edit.CtlColor(&dc, 0);
        return dc.GetTextColor();
    };
    EXPECT_NE(color(), RGB(255, 0, 0)); // not checked before it changes
    // Good and bad names alternate, so the red has to vanish again as well as appear. An empty
    // name counts as bad.
    const std::pair<const wchar_t*, bool> cases[] = {{L"Lid 2", true}, {L"a/b", false}, {L"Lid", true}, {L"", false}};
    for (const auto& [name, isValid] : cases) {
        edit.SetWindowText(name);
        EXPECT_EQ(color() != RGB(255, 0, 0), isValid) << ToUtf8(name);
    }
    // Without a document no name can be checked, and even the one accepted above is refused.
    EXPECT_FALSE(QVxNameStringEditCtrl(nullptr).IsNameStringValid(L"Lid"));
}

} // namespace
