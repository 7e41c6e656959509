// Buttons and lists with pictures.
#include "Control/Picker/BitmapButton.h"
#include "Control/Picker/BitmapCheckBoxList.h"
#include "Control/Picker/BitmapCombo.h"
#include "Control/Picker/CheckButtonList.h"
#include "LoadedLibrary.h"
#include "Stage.h"
#include "Util/Symbols/Resources.h"

namespace {

// The controls are created on a stage and checked through their pictures, checks and selection.
// Buttons are compared by the bitmap they hold, and the lists by which entries they report as
// checked or selected. The list of check buttons has a fixture of its own below, which clicks on
// the small pictures of its items.
class PictureControls : public testing::Test
{
protected:
    LoadedLibrary library;
    Stage stage;
};

HBITMAP BitmapOf(const CButton& button)
{
    // The message returns the handle that the button is showing; it stays with the button and
    // isn't deleted here.
    return HBITMAP(button.SendMessage(BM_GETIMAGE, IMAGE_BITMAP));
}

TEST_F(PictureControls, ButtonWithoutAPictureStaysSo)
{
    QVxBitmapButton plain, button(IDB_SYMBOL_POSITION);
    for (QVxBitmapButton* each : {&plain, &button})
        each->Create(L"", WS_CHILD | WS_VISIBLE | BS_BITMAP, {10, 10, 60, 40}, &stage, 5);
    // A button made without a picture refuses one later and stays empty.
    EXPECT_FALSE(plain.SetBitmapResource(IDB_SYMBOL_POSITION, RGB(255, 255, 255)));
    EXPECT_EQ(BitmapOf(plain), nullptr);
    const HBITMAP before = BitmapOf(button);
    EXPECT_NE(before, nullptr);
    // The pixels are copied, since the bitmap itself may be gone once another is set.
    const Image old = before->image;
    EXPECT_TRUE(button.SetBitmapResource(IDB_SYMBOL_FLATNESS, RGB(255, 255, 255)));
    EXPECT_NE(BitmapOf(button)->image.pixels, old.pixels);
    constexpr UINT kMissing = 1;
    // No bitmap has this number, so the button loses the picture it had. Pumping lets it paint in
    // that state.
    button.SetBitmapResource(kMissing, 0);
    PumpMessages();
    EXPECT_EQ(BitmapOf(button), nullptr);
}

TEST_F(PictureControls, CheckBoxListKeepsOneEntryChecked)
{
    QVxBitmapCheckBoxList list;
    ASSERT_TRUE(list.CreateAt(10, &stage));
    // An empty list has nothing that could be checked, so the two can't both hold.
    EXPECT_FALSE(list.ForceSelect() && list.GetCount());
    uint32_t value = 0, bitmap = 0, caption = 0;
    bool isChecked = false;
    // The index -1 asks for the selected entry, which doesn't exist yet.
    EXPECT_FALSE(list.GetItemInfo(-1, value, bitmap, caption, isChecked));
    for (uint32_t i = 0; i < 3; ++i)
        EXPECT_EQ(list.AddItem(10 + i, IDB_SYMBOL_POSITION, MSG_SYMBOL_POSITION, i == 2), int(i));
    list.SetCurSel(1);
    // Entry 2 is still checked, so nothing has to be done, although entry 1 is selected.
    EXPECT_FALSE(list.ForceSelect());
    list.SetCheck(2, 0);
    // Now none is checked, and the selected entry 1 gets the check. Its value is 10 + 1.
    EXPECT_TRUE(list.ForceSelect());
    ASSERT_TRUE(list.GetItemInfo(-1, value, bitmap, caption, isChecked));
    EXPECT_EQ(value, 11u);
    EXPECT_TRUE(isChecked);
}

TEST_F(PictureControls, ComboSelectsByPicture)
{
    QVxBitmapCombo combo(5, 16, 32, L"QvRes.dll");
    combo.Create(WS_CHILD | WS_VISIBLE | CBS_DROPDOWNLIST | CBS_OWNERDRAWFIXED, {10, 10, 100, 200}, &stage, 5);
    EXPECT_EQ(combo.FillStyleList({{IDB_SYMBOL_POSITION, 7}, {IDB_SYMBOL_FLATNESS, 8}}, 0), 0);
    PumpMessages(); // draws it
    EXPECT_EQ(combo.SetCurSelBitmapId(IDB_SYMBOL_FLATNESS), 1);
    EXPECT_EQ(combo.GetCurSelBitmapId(), UINT(IDB_SYMBOL_FLATNESS));
    // An entry is identified by its value as text, here the 8 given with the picture; an index
    // past the end gives an empty text.
    EXPECT_EQ(combo.GetUniqueIdOfSelected(1), L"8");
    EXPECT_EQ(combo.GetUniqueIdOfSelected(7), L"");
    // No entry has this picture, so the first one is selected.
    EXPECT_EQ(combo.SetCurSelBitmapId(1), 0);
}

class CheckButtons : public PictureControls
{
protected:
    CheckButtons()
    {
        list.Create(WS_CHILD | WS_VISIBLE | LVS_LIST | LVS_EDITLABELS, {10, 10, 200, 250}, &stage, 5);
        // The items are named by their numbers. The last gets -1 instead of a check state, which
        // makes it a plain label.
        for (int i = 0; i < 6; ++i)
            list.AddItem(std::to_wstring(i), i, i, i == 5 ? -1 : 0);
    }
    void ClickItem(int index, std::initializer_list<int> keys = {})
    {
        CRect place;
        // The rectangle of the icon is used, so the click lands on the check picture and not on
        // the text.
        list.GetItemRect(index, place, LVIR_ICON);
        Click(list, place.CenterPoint(), keys);
    }
    std::wstring Checked() const
    {
        std::wstring all, text;
        LPARAM data = 0;
        // The search goes on behind the index it is given, so it starts with -1 and ends at the
        // first negative result.
        for (int i = -1; (i = list.FindNextChecked(i, text, data)) >= 0;)
            all += text;
        return all;
    }

    QVxCheckButtonList list;
};

TEST_F(CheckButtons, ShiftTakesTheAnchorsStateToARange)
{
    EXPECT_FALSE(list.IsChangedByUser());
    ClickItem(1);
    EXPECT_EQ(Checked(), L"1");
    // Item 1 is the anchor and is checked, so items 2 to 4 become checked as well.
    ClickItem(4, {VK_SHIFT});
    EXPECT_EQ(Checked(), L"1234");
    EXPECT_TRUE(list.IsChangedByUser());
    // An item of this name exists, so it is updated instead of added: the count stays 6, and its
    // check goes.
    list.AddItem(L"2", 0, 0, 0);
    EXPECT_EQ(list.GetItemCount(), 6);
    EXPECT_EQ(Checked(), L"134");
    // Item 4 was clicked last and has the focus, so Space takes its check away.
    Press({VK_SPACE});
    EXPECT_EQ(Checked(), L"13") << "the list has the keys after a click";
    ClickItem(5); // a label
    EXPECT_NE(list.GetEditControl(), nullptr);
}

TEST_F(CheckButtons, PicturesFollowTheEnabledState)
{
    const auto image = [&] {
        LVITEM item;
        item.mask = LVIF_IMAGE;
        list.GetItem(&item);
        return item.iImage;
    };
    list.EnableWindow(FALSE);
    // The check is set while the list is disabled, so the item gets the disabled picture, 3, at
    // once.
    list.SetItemCheck(0, 1);
    EXPECT_EQ(image(), 3);
    list.EnableWindow();
    // After this call, the checked item shows the enabled picture, 2.
    list.OnChangeEnabledState();
    EXPECT_EQ(image(), 2);
}

} // namespace
