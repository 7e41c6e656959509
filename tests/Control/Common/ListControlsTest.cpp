// Trees with several selected items, and combo boxes with ticks, icons or lines.
#include "Control/Common/CheckComboBox.h"
#include "Control/Common/ComboBoxEx.h"
#include "Control/Common/SeparatorComboBox.h"
#include "Control/Common/TreeCtrl.h"
#include "LoadedLibrary.h"
#include "Stage.h"
#include "Util/Resources.h"
#include "Windows/Screen.h"

namespace {

using testing::ElementsAre;
using testing::IsEmpty;

// --- Trees

class SelectingTree : public QVxTreeCtrl
{
public:
    using QVxTreeCtrl::m_allowsMultiSelection;
    // Takes the colour one pixel inside the upper left corner of the label, where the background
    // shows and not the letters. It reads the screen, so it tells what has been painted and not
    // what the tree has noted.
    uint32_t GetColorOf(HTREEITEM item)
    {
        CRect label;
        GetItemRect(item, label, TRUE);
        ClientToScreen(&label);
        return TakeScreenPicture().At(label.left + 1, label.top + 1);
    }

    std::vector<HTREEITEM> icons;
    // The colour of the item as it was during OnIconClicked, to compare with the one before and
    // after the click.
    uint32_t seen = 0;
    std::wstring tip;
    bool isEmptiedByDeselecting = false;

protected:
    bool OnToolTip(HTREEITEM item, UINT hitFlags, std::wstring& text) override
    {
        const bool isNeeded = QVxTreeCtrl::OnToolTip(item, hitFlags, text);
        tip = text;
        return isNeeded;
    }
    // Agrees to every change. On request it empties the tree while an item is being deselected,
    // which pulls the items away from under the tree's own loop.
    bool OnSelect(HTREEITEM, bool on, Keys) override
    {
        if (!on && isEmptiedByDeselecting)
            DeleteAllItems();
        return true;
    }
    // Agreeing is what makes highlighting possible; a plain QVxTreeCtrl without these overrides
    // refuses it, as a test below shows.
    bool OnHighlight(HTREEITEM, bool, Keys) override { return true; }
    void OnIconClicked(HTREEITEM item, Keys) override // a question may stand over the tree meanwhile
    {
        icons.push_back(item);
        seen = GetColorOf(item);
    }
};

class TreeSelection : public testing::Test
{
protected:
    // The items A to E are at the top level and have the indexes 0 to 4 in the vector, which the
    // tests use in place of handles.
    TreeSelection()
    {
        Fill(tree);
        for (const wchar_t* name : {L"A", L"B", L"C", L"D", L"E"})
            items.push_back(tree.InsertTreeItem(name, 0, TVI_ROOT, nullptr, TVI_LAST, false));
        PumpMessages();
    }
    void Fill(CTreeCtrl& target) { target.Create(WS_CHILD | WS_VISIBLE, {0, 0, 200, 200}, &stage, 5); }
    void ClickLabel(int index, std::initializer_list<int> keys = {})
    {
        CRect label;
        tree.GetItemRect(items[index], label, TRUE);
        Click(tree, label.CenterPoint(), keys);
    }
    // Joins the names in the order of the tree's set, which is the order in which they were
    // selected and not that of the rows.
    std::wstring Selected() const
    {
        std::wstring names;
        for (const HTREEITEM item : tree.GetSelSet())
            names += tree.GetItemText(item);
        return names;
    }

    Stage stage;
    SelectingTree tree;
    std::vector<HTREEITEM> items;
};

TEST_F(TreeSelection, ClicksWithKeysExtendIt)
{
    struct Step
    {
        int item;
        int key;
        const wchar_t* selected;
    };
    // Each step builds on the selection left by the one before. Clicking A with Shift keeps B and
    // D and adds A, then C, since B is there already; that gives BDAC. A click without a key drops
    // them for E.
    for (const auto& [item, key, selected] : std::initializer_list<Step>{
             {1, VK_SHIFT, L"B"}, // an empty selection has no anchor
             {3, VK_SHIFT, L"BCD"},
             {2, VK_CONTROL, L"BD"},
             {0, VK_SHIFT, L"BDAC"}, // upwards: down to the anchor, which stays
             {4, 0, L"E"},
         }) {
        // Without a key the list has to be empty, as a 0 in it would be taken for a key that is
        // held down.
        key ? ClickLabel(item, {key}) : ClickLabel(item);
        EXPECT_EQ(Selected(), selected) << item;
        // The tree has its own set beside the control's selected state, and both have to agree for
        // every item after each step.
        for (const HTREEITEM each : items)
            EXPECT_EQ(tree.GetItemState(each, TVIS_SELECTED) != 0, tree.IsItemSelected(each)) << item;
    }
    // Five rows don't reach down to y = 190, so this click hits no item and clears the selection.
    Click(tree, {150, 190});
    EXPECT_EQ(Selected(), L"");

    // With the switch off, Shift no longer extends anything and D replaces B.
    tree.m_allowsMultiSelection = false;
    ClickLabel(1);
    ClickLabel(3, {VK_SHIFT});
    EXPECT_EQ(Selected(), L"D");
}

TEST_F(TreeSelection, IsSeenWhileAClickIsAnswered)
{
    CImageList pictures;
    pictures.Create(16, 16, ILC_MASK, 1, 1);
    tree.SetImageList(&pictures, TVSIL_NORMAL);
    PumpMessages();
    const uint32_t before = tree.GetColorOf(items[1]);
    CRect label;
    tree.GetItemRect(items[1], label, TRUE);
    // Pictures are 16 pixels wide and stand left of the label, so 8 pixels before it is the middle
    // of the icon.
    Click(tree, {label.left - 8, label.CenterPoint().y});
    EXPECT_THAT(tree.icons, ElementsAre(items[1]));
    // The item must be painted as selected before the handler runs, and look the same afterwards.
    EXPECT_NE(tree.seen, before);
    EXPECT_EQ(tree.seen, tree.GetColorOf(items[1]));
}

TEST_F(TreeSelection, LosesDeletedItems)
{
    const HTREEITEM child = tree.InsertTreeItem(L"Child", 0, items[1], nullptr, TVI_LAST, false);
    ClickLabel(1);
    tree.SelectItem(child, true, true);
    tree.SelectItem(items[0], true, false);
    tree.HighlightItem(items[1], true);
    // Deleting B takes its child along. Neither may stay in the selection, and the highlight of B
    // must go too, or the tree would hold handles of items that are gone.
    tree.DeleteItem(items[1]);
    EXPECT_EQ(Selected(), L"A");
    EXPECT_EQ(tree.GetHighlightItem(), nullptr);
    tree.SelectItem(items[2], true, true);
    // From now on deselecting one item deletes them all. UnselectAllItems has to finish
    // nevertheless, with an empty set.
    tree.isEmptiedByDeselecting = true;
    tree.UnselectAllItems();
    EXPECT_EQ(tree.GetCount(), 0u);
    EXPECT_THAT(tree.GetSelSet(), IsEmpty());
}

TEST_F(TreeSelection, TipsShowLabelsThatAreCutOff)
{
    const HTREEITEM wide = tree.InsertTreeItem(L"A label that is much wider than the whole tree is", 0, TVI_ROOT,
                                               nullptr, TVI_LAST, false);
    PumpMessages();
    // The wide item goes first on purpose: it leaves a text in tip, which only a new call for A
    // can empty. The other way round, the empty text would prove nothing.
    for (const HTREEITEM item : {wide, items[0]}) {
        CRect label;
        tree.GetItemRect(item, label, TRUE);
        // Two places one pixel apart, so that the pointer also moves within the item after it has
        // reached it.
        for (const int x : {4, 5}) {
            CPoint point(label.left + x, label.CenterPoint().y);
            tree.ClientToScreen(&point);
            Input::Move(point);
            PumpMessages();
        }
        // The tip appears after a delay, which this second covers.
        Clock::Advance(1000);
        PumpMessages();
        EXPECT_EQ(tree.tip, item == wide ? std::wstring(tree.GetItemText(wide)) : std::wstring());
    }
}

TEST_F(TreeSelection, NeedsADerivedClassThatAllowsIt)
{
    QVxTreeCtrl plain;
    Fill(plain);
    // The same calls that work in SelectingTree must leave the selection and the highlight of the
    // plain class empty.
    const HTREEITEM item = plain.InsertTreeItem(L"A", 0, TVI_ROOT, nullptr, TVI_LAST, false);
    plain.SelectItem(item, true, true);
    plain.HighlightItem(item, true);
    EXPECT_THAT(plain.GetSelSet(), IsEmpty());
    EXPECT_EQ(plain.GetHighlightItem(), nullptr);
}

TEST_F(TreeSelection, FindsItemsByTheirPointers)
{
    struct Tree : QVxTreeCtrlEx
    {
        // Gives 2 if the item's pointer can already be found and 1 if not. The picture read below
        // therefore tells whether AppendItem stored the pointer before it asked for the state.
        int GetTreeItemState(HTREEITEM item) const override { return GetData(item) ? 2 : 1; }
    } other;
    CImageList pictures;
    pictures.Create(16, 16, ILC_MASK, 3, 1);
    Fill(other);
    other.SetImageList(&pictures, TVSIL_NORMAL);
    // Only the addresses matter; the values are equal so that nothing can be found by them.
    const int a = 0, b = 0;
    const HTREEITEM first = other.AppendItem(L"First", 0, TVI_ROOT, &a, false);
    const HTREEITEM folder = other.AppendItem(L"Folder", 0, TVI_ROOT, &a, true);
    const HTREEITEM second = other.AppendItem(L"Second", 0, folder, &b, false);
    // First and Folder were both added with the address of a, and the later one is found. Going
    // from an item to its pointer still works for both.
    EXPECT_EQ(other.GetItem(&a), folder);
    EXPECT_EQ(other.GetItem(&b), second);
    // The address of b belongs to an item that was not added as a folder.
    EXPECT_EQ(other.GetFolder(&b), nullptr);
    EXPECT_EQ(other.GetData(first), &a);
    EXPECT_EQ(other.GetData(3), nullptr);
    int image = 0, selectedImage = 0;
    other.GetItemImage(second, image, selectedImage);
    EXPECT_EQ(image, 2) << "what it refers to was asked while it was added";
    other.Clear();
    // Clear must forget the pointers along with the items.
    EXPECT_EQ(other.GetItem(&a), nullptr);
}

TEST_F(TreeSelection, KeepsAPictureForEachIconAndSign)
{
    const LoadedLibrary library;
    const uint16_t plain = tree.GetBrowserImage(IDI_SHOW_PREVIEW, true, false);
    // The same icon with a sign is a picture of its own. Asking for it again gives the index it
    // has, so the list stays at three: the unused first one, the plain one and the shared one.
    const uint16_t shared = tree.GetBrowserImage(IDI_SHOW_PREVIEW, true, true);
    EXPECT_EQ(plain, 1); // items can't show the first one
    EXPECT_EQ(shared, 2);
    EXPECT_EQ(tree.GetBrowserImage(IDI_SHOW_PREVIEW, true, true), shared);
    EXPECT_EQ(tree.GetImageList(TVSIL_STATE)->GetImageCount(), 3);
    EXPECT_EQ(tree.GetBrowserImage(9999u, true, false), 0); // there is no such icon
    // The unknown icon before added no picture, so this one gets the next index, 3.
    EXPECT_EQ(tree.GetWeldFolderImage(), 3);
    const auto picture = [&](int index) {
        // ExtractIcon makes a new icon that the caller has to destroy. Its picture is copied
        // before that.
        const HICON icon = tree.GetImageList(TVSIL_STATE)->ExtractIcon(index);
        const Image image = icon->image;
        DestroyIcon(icon);
        return image.pixels;
    };
    EXPECT_NE(picture(plain), picture(shared));
}

// --- Combo boxes

class CheckCombo : public testing::Test
{
protected:
    CheckCombo()
    {
        combo.Create(WS_CHILD | WS_VISIBLE | CBS_DROPDOWNLIST, {10, 10, 150, 200}, &stage, 7);
        PumpMessages();
    }
    void Add(std::initializer_list<const wchar_t*> texts)
    {
        for (const wchar_t* text : texts)
            combo.AddString(text);
    }
    // The open list is a window of its own, found through the combo box's info. The click goes 4
    // pixels below the top of the row: entry 2 with rows of 16 pixels would be hit at y = 36.
    void ClickEntry(int index)
    {
        COMBOBOXINFO info;
        combo.GetComboBoxInfo(&info);
        CWnd* list = CWnd::FromHandle(info.hwndList);
        Click(*list, {30, combo.GetItemHeight(0) * index + 4});
    }
    std::vector<uint32_t> PictureOfEntry(int index) // its check box
    {
        COMBOBOXINFO info;
        combo.GetComboBoxInfo(&info);
        CRect list;
        ::GetWindowRect(info.hwndList, &list);
        const Image screen = TakeScreenPicture();
        // The 1 skips the border of the list. The check box is taken to lie in a square as wide as
        // the row is high.
        const int height = combo.GetItemHeight(0), top = list.top + 1 + index * height;
        std::vector<uint32_t> pixels;
        for (int y = top; y < top + height; ++y)
            for (int x = list.left + 1; x < list.left + height; ++x)
                pixels.push_back(screen.At(x, y));
        return pixels;
    }
    // The text shown in the closed field, which the tests read after the list has been closed.
    std::wstring Field()
    {
        CString text;
        combo.GetWindowText(text);
        return text;
    }

    Stage stage;
    QVxCheckComboBox combo;
};

TEST_F(CheckCombo, ClicksInTheOpenListToggleAndTheFirstItemFollows)
{
    Add({L"All", L"A", L"B", L"C"});
    combo.ShowDropDown();
    PumpMessages();
    // Opening the list sent codes as well. They are dropped so that those of the click stand
    // alone.
    stage.TakeCodes();
    ClickEntry(1);
    EXPECT_THAT(stage.TakeCodes(), ElementsAre(CBN_SELCHANGE, 0));
    ClickEntry(3);
    EXPECT_TRUE(combo.GetDroppedState());
    // Entry 1 has been clicked and entry 2 has not, so their check boxes must look different. The
    // list stays open between clicks.
    EXPECT_NE(PictureOfEntry(1), PictureOfEntry(2)); // a tick
    combo.ShowDropDown(FALSE);
    PumpMessages();
    EXPECT_EQ(Field(), L"A|C");

    combo.ShowDropDown();
    PumpMessages();
    // B was the last one without a tick. The first item now gets its own, and the field shows its
    // text instead of A|B|C.
    ClickEntry(2);
    EXPECT_TRUE(combo.GetCheck(0));
    combo.ShowDropDown(FALSE);
    PumpMessages();
    EXPECT_EQ(Field(), L"All");

    combo.ShowDropDown();
    PumpMessages();
    // A click on the ticked first item takes the ticks from all the others.
    ClickEntry(0);
    EXPECT_FALSE(combo.GetCheck(1) || combo.GetCheck(2) || combo.GetCheck(3));
    combo.ShowDropDown(FALSE);
    PumpMessages();
    EXPECT_EQ(Field(), L"");
}

TEST_F(CheckCombo, ChecksGoWithTheirItems)
{
    Add({L"All", L"A", L"B"});
    combo.SetCheck(2, true);
    // B moves from index 2 to 1 and its tick moves along. Two items are left, so asking for index
    // 2 throws.
    combo.DeleteString(1);
    EXPECT_TRUE(combo.GetCheck(1));
    EXPECT_THROW(combo.GetCheck(2), std::out_of_range);
    combo.ResetContent();
    // A list without items must still open and close, leaving the field empty, although
    // GetCheckedText itself throws then.
    combo.ShowDropDown();
    combo.ShowDropDown(FALSE);
    EXPECT_EQ(Field(), L"");
    EXPECT_THROW(combo.GetCheckedText(), std::out_of_range);
}

TEST(QVxSeparatorComboBox, DrawsLinesBetweenGroupsOfTheOpenList)
{
    Stage stage;
    QVxSeparatorComboBox combo;
    combo.Create(WS_CHILD | WS_VISIBLE | CBS_DROPDOWNLIST, {10, 10, 150, 200}, &stage, 7);
    for (int i = 0; i < 6; ++i) {
        // The separator is added when two entries are there, so its line belongs between the
        // second and the third.
        if (i == 2)
            combo.AddSeparator();
        combo.AddString(L"");
    }
    // One before the first entry and one beyond the six there are. Neither may draw a line, which
    // is why a single one is expected.
    combo.AddSeparator(0);
    combo.AddSeparator(9);
    combo.SetSepLineStyle(PS_SOLID, 1, RGB(255, 0, 0));
    combo.AdjustItemHeight(4);
    combo.ShowDropDown();
    PumpMessages();

    COMBOBOXINFO info;
    combo.GetComboBoxInfo(&info);
    CRect list;
    GetWindowRect(info.hwndList, &list);
    const Image screen = TakeScreenPicture();
    std::vector<int> lines;
    // Looks down one column of the list for the colour of the line. The entries have empty texts,
    // so no letters get in the way.
    for (int y = list.top + 1; y < list.bottom; ++y)
        if (screen.At(list.left + 20, y) == PixelOf(RGB(255, 0, 0)))
            lines.push_back(y - list.top - 1);
    // The line lies 2 pixels above the end of the second entry. With entries 20 pixels high it
    // would be at y = 38, counted from inside the border.
    EXPECT_THAT(lines, ElementsAre(2 * combo.GetItemHeight(0) - 2));
    combo.ShowDropDown(FALSE);
}

TEST(QVxComboBoxEx, ItemsTakeTheirPicturesBehindThoseBefore)
{
    const LoadedLibrary library;
    Stage stage;
    QVxComboBoxEx combo(1);
    combo.Create(WS_CHILD | WS_VISIBLE | CBS_DROPDOWNLIST, {10, 10, 150, 200}, &stage, 7);
    // None of these three adds an entry: there is no picture 0 yet, no icon with the number 0, and
    // no text in the last one. The cast makes that null a pointer to a text. A refused entry must
    // not leave its picture behind either.
    combo.Append(0, L"There is no picture yet");
    combo.Init(0, L"No icon");
    combo.Init(IDI_SHOW_PREVIEW, static_cast<const wchar_t*>(nullptr));
    EXPECT_EQ(combo.GetCount(), 0);
    EXPECT_EQ(combo.GetImageCount(), 0);

    // Each entry brings a picture of its own even if the icon is the same, so the two here get 0
    // and 1 and the two of the table 2 and 3.
    combo.Init(IDI_SHOW_PREVIEW, L"First");
    combo.Init(IDI_SHOW_PREVIEW, L"Second");
    const COMBOBOXITEM_WITH_ICON_ table[] = {{IDI_SHOW_PREVIEW, MSG_BOM_CAPTION}, {IDI_SHOW_PREVIEW, MSG_BOM_DELETE}};
    combo.Init(table, 2);
    combo.Update(0, 3, L"Changed");
    // Pictures go from 0 to 3, so 4 is refused as a whole: the entry keeps its text as well as its
    // picture.
    combo.Update(1, 4, L"There is no such picture");
    std::vector<std::pair<std::wstring, int>> items;
    for (int i = 0; i < combo.GetCount(); ++i) {
        wchar_t text[100];
        COMBOBOXEXITEM item;
        // GetItem fills in only what the mask names, and copies the text into the buffer given
        // here, up to cchTextMax characters.
        item.mask = CBEIF_TEXT | CBEIF_IMAGE | CBEIF_INDENT;
        item.iItem = i;
        item.pszText = text;
        item.cchTextMax = 100;
        combo.GetItem(&item);
        items.emplace_back(text, item.iImage);
        EXPECT_EQ(item.iIndent, 1);
    }
    // Stops here if an entry is missing, because the lines below read all four by index.
    ASSERT_EQ(items.size(), 4u);
    EXPECT_EQ(items[0], std::pair(std::wstring(L"Changed"), 3));
    EXPECT_EQ(items[1], std::pair(std::wstring(L"Second"), 1));
    EXPECT_EQ(items[2], std::pair(JAxUtil::LoadJAxMessage(MSG_BOM_CAPTION), 2));
    EXPECT_EQ(items[3].second, 3);
}

} // namespace
