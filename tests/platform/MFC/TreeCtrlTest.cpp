/*
 * Drives a tree control by mouse, keys and calls, and checks its selection, its open branches and
 * what it asks or tells its parent. The fixture builds "Part" with the children "Extrusion" and
 * "Fillet" and puts "Sketch" below "Extrusion"; the branches start closed, so a test must open
 * them before it can click what is inside. Tests set the stage's answer to play the parent, which
 * may refuse a change, accept a label or add children at the last moment.
 */
#include "MFC/TreeCtrl.h"
#include "MFC/Edit.h"
#include "Stage.h"
#include "Windows/Controls/TreeControl.h"

namespace {

class TreeCtrlTest : public testing::Test
{
protected:
    TreeCtrlTest()
    {
        m_tree.Create(WS_CHILD | WS_VISIBLE | TVS_HASBUTTONS | TVS_HASLINES | TVS_LINESATROOT | TVS_EDITLABELS,
                      {0, 0, 200, 200}, &m_stage, 5);
        part = m_tree.InsertItem(L"Part");
        feature = m_tree.InsertItem(L"Extrusion", part);
        sketch = m_tree.InsertItem(L"Sketch", feature);
        fillet = m_tree.InsertItem(L"Fillet", part);
        m_stage.TakeCodes();
    }
    // An item under a closed branch has no rectangle, so asking for its label fails the test here.
    CPoint Label(HTREEITEM item)
    {
        CRect rect;
        EXPECT_TRUE(m_tree.GetItemRect(item, rect, TRUE));
        return rect.CenterPoint();
    }
    bool IsOpen(HTREEITEM item) { return m_tree.GetItemState(item, TVIS_EXPANDED) != 0; }

    Stage m_stage;
    CTreeCtrl m_tree;
    HTREEITEM part, feature, sketch, fillet;
};

TEST_F(TreeCtrlTest, MouseAndKeysOpenAndSelect)
{
    Click(m_tree, Label(part));
    EXPECT_EQ(m_tree.GetSelectedItem(), part);
    Press({VK_RIGHT});
    EXPECT_TRUE(IsOpen(part));
    // Right opens a closed item and goes from an open one to its first child: on to "Extrusion",
    // open it, on to "Sketch".
    Press({VK_RIGHT, VK_RIGHT, VK_RIGHT});
    EXPECT_EQ(m_tree.GetSelectedItem(), sketch);
    Press({VK_DOWN});
    EXPECT_EQ(m_tree.GetSelectedItem(), fillet);
    // The search by typed letters wraps round from "Fillet" to "Extrusion" above it.
    Type(L"ex");
    EXPECT_EQ(m_tree.GetSelectedItem(), feature);

    CRect row;
    m_tree.GetItemRect(feature, row, FALSE);
    Click(m_tree, {19 + 9, row.CenterPoint().y}); // its button
    EXPECT_FALSE(IsOpen(feature));
    DoubleClick(m_tree, Label(feature));
    EXPECT_TRUE(IsOpen(feature));
}

TEST_F(TreeCtrlTest, ItemOfWhichOnlyAPartIsSeenStaysUnderTheMouse)
{
    m_tree.Expand(part, TVE_EXPAND);
    const CPoint place = Label(fillet) - CSize(0, 5);
    m_tree.SetWindowPos(nullptr, 0, 0, 200, place.y + 3, SWP_NOMOVE | SWP_NOZORDER);
    Click(m_tree, place);
    EXPECT_EQ(m_tree.GetSelectedItem(), fillet);
    // The same point still hits the item, so the selection hasn't scrolled the tree.
    EXPECT_EQ(m_tree.HitTest(place), fillet);
}

TEST_F(TreeCtrlTest, FillsABranchWhenItIsOpened)
{
    TVITEM item;
    item.mask = TVIF_CHILDREN;
    item.hItem = fillet;
    // Claims a child that doesn't exist yet, so the item counts as one that can be opened.
    item.cChildren = 1;
    m_tree.SetItem(&item);
    m_stage.answer = [&](NMHDR* header) {
        // ItemHasChildren goes by real children and not by the claim above; the check keeps a
        // branch that is filled already from getting a second "Edge".
        if (header->code == TVN_ITEMEXPANDING && !m_tree.ItemHasChildren(fillet))
            m_tree.InsertItem(L"Edge", fillet);
        return 0;
    };
    EXPECT_TRUE(m_tree.Expand(fillet, TVE_EXPAND));
    EXPECT_EQ(m_tree.GetItemText(m_tree.GetChildItem(fillet)), L"Edge");
    m_tree.Expand(fillet, TVE_COLLAPSE | TVE_COLLAPSERESET);
    EXPECT_FALSE(m_tree.ItemHasChildren(fillet));
}

TEST_F(TreeCtrlTest, AsksForChildrenOnceARowIsShownOrOpened)
{
    std::vector<HTREEITEM> asked;
    const auto insert = [&](const wchar_t* text, HTREEITEM parent) {
        TVINSERTSTRUCT row;
        row.hParent = parent;
        row.hInsertAfter = TVI_LAST;
        row.item.mask = TVIF_TEXT | TVIF_CHILDREN;
        row.item.pszText = const_cast<wchar_t*>(text);
        row.item.cChildren = I_CHILDRENCALLBACK;
        return m_tree.InsertItem(&row);
    };
    m_stage.answer = [&](NMHDR* header) {
        if (header->code != TVN_GETDISPINFO)
            return 0;
        // This is a copy, so the answer goes back through SetItem. That replaces the callback by a
        // real value, which is why no item is asked about twice.
        TVITEM item = reinterpret_cast<NMTVDISPINFO*>(header)->item;
        EXPECT_EQ(item.mask, UINT(TVIF_CHILDREN));
        asked.push_back(item.hItem);
        if (m_tree.GetItemText(item.hItem) == L"Full")
            insert(L"Empty", item.hItem);
        item.cChildren = m_tree.ItemHasChildren(item.hItem);
        m_tree.SetItem(&item);
        return 0;
    };
    // The second row lies under the closed "Part" and isn't drawn, so painting asks about the
    // first alone.
    const HTREEITEM full = insert(L"Full", TVI_ROOT), hidden = insert(L"Full", part);
    m_tree.UpdateWindow();
    EXPECT_EQ(asked, std::vector{full});
    const HTREEITEM below = m_tree.GetChildItem(full);
    ASSERT_TRUE(below);
    // Opening asks at once, even for a row that isn't in view: "below" proves empty, while
    // "hidden" gets a child.
    EXPECT_FALSE(m_tree.Expand(below, TVE_EXPAND));
    EXPECT_TRUE(m_tree.Expand(hidden, TVE_EXPAND));
    m_tree.Expand(full, TVE_EXPAND);
    m_tree.Invalidate();
    m_tree.UpdateWindow();
    EXPECT_EQ(asked, (std::vector{full, below, hidden})) << "each once";
}

TEST_F(TreeCtrlTest, ParentCanRefuseToChange)
{
    m_stage.answer = [](NMHDR* header) { return header->code == TVN_SELCHANGING || header->code == TVN_ITEMEXPANDING; };
    Click(m_tree, Label(part));
    EXPECT_EQ(m_tree.GetSelectedItem(), nullptr);
    EXPECT_FALSE(m_tree.Expand(part, TVE_EXPAND));
    EXPECT_FALSE(IsOpen(part));
}

TEST_F(TreeCtrlTest, SelectionLeavesHiddenAndDeletedItems)
{
    m_tree.SelectItem(sketch); // opens what hides it
    EXPECT_TRUE(IsOpen(part) && IsOpen(feature));
    // Closing a branch over the selected item hands the selection to the branch itself.
    m_tree.Expand(part, TVE_COLLAPSE);
    EXPECT_EQ(m_tree.GetSelectedItem(), part);

    m_tree.SelectItem(feature);
    m_stage.TakeCodes();
    m_tree.DeleteItem(feature);
    EXPECT_EQ(m_tree.GetSelectedItem(), fillet);
    EXPECT_EQ(m_tree.GetCount(), 2u);
    // One for the item and one for "Sketch" below it.
    EXPECT_EQ(std::ranges::count(m_stage.TakeCodes(), int(TVN_DELETEITEM)), 2);
}

TEST_F(TreeCtrlTest, SortsBrothersByTextOrByTheProgramsOrder)
{
    m_tree.InsertItem(L"Chamfer", part, TVI_SORT);
    m_tree.SortChildren(part);
    EXPECT_EQ(m_tree.GetItemText(m_tree.GetChildItem(part)), L"Chamfer");
    m_tree.SetItemData(feature, 1);
    m_tree.SetItemData(fillet, 2);
    // b - a puts the higher data first: "Fillet" with 2 before "Extrusion" with 1.
    TVSORTCB sort{part, [](LPARAM a, LPARAM b, LPARAM) { return int(b - a); }, 0};
    m_tree.SortChildrenCB(&sort);
    EXPECT_EQ(m_tree.GetChildItem(part), fillet);
    EXPECT_EQ(m_tree.GetNextSiblingItem(fillet), feature);
}

TEST_F(TreeCtrlTest, ScrollBarGoesWithTheLongLabel)
{
    const auto isScrolling = [&] {
        m_tree.UpdateWindow(); // finds the widths
        m_tree.UpdateWindow();
        SCROLLINFO info;
        m_tree.GetScrollInfo(SB_HORZ, &info);
        // The range counts both ends, so a page of 200 covers 0 to 199 and there is something to
        // scroll from nMax = 200 on.
        return info.nMax >= int(info.nPage);
    };
    const CString text(L'x', 80);
    EXPECT_FALSE(isScrolling());
    m_tree.SetItemText(part, text);
    EXPECT_TRUE(isScrolling());
    m_tree.SetItemText(part, L"Part");
    EXPECT_FALSE(isScrolling());
    const HTREEITEM below = m_tree.InsertItem(text, part);
    m_tree.Expand(part, TVE_EXPAND);
    EXPECT_TRUE(isScrolling());
    m_tree.Expand(part, TVE_COLLAPSE);
    EXPECT_FALSE(isScrolling());
    m_tree.Expand(part, TVE_EXPAND);
    EXPECT_TRUE(isScrolling());
    m_tree.DeleteItem(below);
    EXPECT_FALSE(isScrolling());
}

TEST_F(TreeCtrlTest, SecondClickEditsTheLabel)
{
    m_stage.answer = [](NMHDR* header) { return header->code == TVN_ENDLABELEDIT; };
    Click(m_tree, Label(part));
    Click(m_tree, Label(part));
    // Editing waits until the second click can no longer become a double click.
    PumpMessagesFor(GetDoubleClickTime());
    ASSERT_TRUE(m_tree.GetEditControl());
    Type(L"Bracket");
    Press({VK_RETURN});
    EXPECT_EQ(m_tree.GetItemText(part), L"Bracket");
}

} // namespace
