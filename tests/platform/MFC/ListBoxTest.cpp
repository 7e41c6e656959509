/*
 * Drives list boxes and combo boxes with simulated mouse and keyboard input and with direct calls,
 * and checks both their state and the notifications that their parent gets. Each fixture puts one
 * control on a stage, fills it and throws away the codes of the setup, so that a test sees only
 * what it causes itself. TakeCodes empties the record as it returns it, hence the checks of codes
 * depend on the order of the steps. The combo box tests reach the drop-down list through its own
 * window handle.
 */
#include "MFC/ListBox.h"
#include "MFC/Button.h"
#include "MFC/ComboBoxEx.h"
#include "Stage.h"

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

constexpr UINT kId = 5;

// The list box and the combo box name their text getter differently, so the branch is chosen at
// compile time; the one not taken is never instantiated and needn't exist in the class.
template <class List> std::vector<std::wstring> Texts(List& list)
{
    std::vector<std::wstring> texts;
    for (int i = 0; i < list.GetCount(); ++i) {
        CString text;
        if constexpr (std::is_same_v<List, CListBox>)
            list.GetText(i, text);
        else
            list.GetLBText(i, text);
        texts.push_back(text);
    }
    return texts;
}

class ListBoxTest : public testing::Test
{
protected:
    // LBS_NOTIFY makes the list tell its parent of choices at all, and the focus codes are ignored
    // because clicks would mix them in with the choices.
    CListBox& Make(DWORD style, std::initializer_list<const wchar_t*> items)
    {
        EXPECT_TRUE(m_list.Create(WS_CHILD | WS_VISIBLE | LBS_NOTIFY | style, {10, 10, 150, 110}, &m_stage, kId));
        for (const wchar_t* item : items)
            m_list.AddString(item);
        m_stage.ignored = {LBN_SETFOCUS, LBN_KILLFOCUS};
        m_stage.TakeCodes();
        return m_list;
    }
    CPoint Middle(int index)
    {
        CRect rect;
        m_list.GetItemRect(index, rect);
        return {40, rect.CenterPoint().y};
    }
    std::vector<int> Selected()
    {
        std::vector<int> selected(m_list.GetCount());
        // A list with single selection answers LB_ERR, which is negative; it becomes an empty
        // result rather than a huge size.
        selected.resize(std::max(0, m_list.GetSelItems(m_list.GetCount(), selected.data())));
        return selected;
    }

    // Declared before the list so that it is destroyed after it: the parent outlives its child.
    Stage m_stage;
    CListBox m_list;
};

TEST_F(ListBoxTest, SearchesFromBehindTheStartAndWrapsRound)
{
    CListBox& list = Make(0, {L"Face", L"edge", L"Edge loop", L"vertex"});
    // The search begins behind the start and ends with the start itself. After 1, "edge" finds
    // "Edge loop" at 2 as a prefix, but exactly only 1, reached by wrapping. A start beyond the
    // end, such as 9, searches from the top, and an empty text finds nothing.
    const struct
    {
        int start;
        const wchar_t* text;
        int prefix, exact;
    } cases[] = {
        {-1, L"EDGE", 1, 1},        {1, L"edge", 2, 1}, {2, L"edge", 1, 1}, {-1, L"e", 1, LB_ERR},
        {-1, L"x", LB_ERR, LB_ERR}, {9, L"face", 0, 0}, {0, L"face", 0, 0}, {-1, L"", LB_ERR, LB_ERR},
    };
    for (const auto& each : cases) {
        EXPECT_EQ(list.FindString(each.start, each.text), each.prefix) << ToUtf8(each.text) << " after " << each.start;
        EXPECT_EQ(list.FindStringExact(each.start, each.text), each.exact)
            << ToUtf8(each.text) << " after " << each.start;
    }
    EXPECT_EQ(list.SelectString(-1, L"vert"), 3);
    EXPECT_EQ(list.GetCurSel(), 3);
    EXPECT_EQ(list.SelectString(-1, L"none"), LB_ERR);
    EXPECT_EQ(list.GetCurSel(), 3);
}

TEST_F(ListBoxTest, SortsWithoutRegardToCaseAndKeepsTheSelectionOnItsItem)
{
    CListBox& list = Make(LBS_SORT, {L"beta", L"Alpha", L"_x", L"10", L"alpha"});
    EXPECT_THAT(Texts(list), ElementsAre(L"_x", L"10", L"Alpha", L"alpha", L"beta"));
    list.SetCurSel(2);
    // "2" goes between "10" and "Alpha", which moves the selected "Alpha" from 2 to 3; the
    // insertion at 0 moves it to 4, and the deletion there moves it back to 3.
    EXPECT_EQ(list.AddString(L"2"), 2);
    EXPECT_EQ(list.GetCurSel(), 3);
    EXPECT_EQ(list.InsertString(0, L"zeta"), 0); // an insertion isn't sorted
    EXPECT_EQ(list.GetCurSel(), 4);
    EXPECT_EQ(list.DeleteString(0), 6);
    EXPECT_EQ(list.GetCurSel(), 3);
    EXPECT_EQ(list.DeleteString(3), 5);
    EXPECT_EQ(list.GetCurSel(), LB_ERR);
}

TEST_F(ListBoxTest, AnswersErrorsForItemsThatAreNotThere)
{
    CListBox& list = Make(0, {L"a"});
    EXPECT_EQ(list.DeleteString(1), LB_ERR);
    EXPECT_EQ(list.InsertString(3, L"b"), LB_ERR);
    // -1 appends, so from here on the list has two items and 2 is the first index that is not
    // there.
    EXPECT_EQ(list.InsertString(-1, L"b"), 1);
    EXPECT_EQ(list.GetTextLen(2), LB_ERR);
    EXPECT_EQ(list.SetItemData(2, 7), LB_ERR);
    EXPECT_EQ(list.SetCurSel(2), LB_ERR);
    EXPECT_EQ(list.GetSelCount(), LB_ERR);       // a single selection has no count
    EXPECT_THAT(m_stage.TakeCodes(), IsEmpty()); // the program's own changes aren't told
}

TEST_F(ListBoxTest, ExtendedSelectionFollowsShiftAndControl)
{
    CListBox& list = Make(LBS_EXTENDEDSEL, {L"a", L"b", L"c", L"d", L"e"});
    Click(list, Middle(1));
    EXPECT_THAT(Selected(), ElementsAre(1));
    Click(list, Middle(3), {VK_SHIFT});
    EXPECT_THAT(Selected(), ElementsAre(1, 2, 3));
    // Control takes item 2 out of the selection but still makes it the place from which the keys
    // go on: Down leads to 3.
    Click(list, Middle(2), {VK_CONTROL});
    EXPECT_THAT(Selected(), ElementsAre(1, 3));
    EXPECT_THAT(m_stage.TakeCodes(), ElementsAre(LBN_SELCHANGE, LBN_SELCHANGE, LBN_SELCHANGE));
    Press({VK_DOWN});
    EXPECT_THAT(Selected(), ElementsAre(3));
    // The range now runs from 3, where Down left its fixed end, back to 1.
    Click(list, Middle(1), {VK_SHIFT});
    EXPECT_THAT(Selected(), ElementsAre(1, 2, 3));
    Type(L"a");
    EXPECT_THAT(Selected(), ElementsAre(0));
}

TEST_F(ListBoxTest, TellsChoicesAndDoubleClicks)
{
    CListBox& list = Make(0, {L"a", L"b"});
    Click(list, Middle(1));
    Click(list, Middle(1)); // no change
    Press({VK_UP});
    EXPECT_THAT(m_stage.TakeCodes(), ElementsAre(LBN_SELCHANGE, LBN_SELCHANGE));
    // Item 0 is selected already by the key, so the first click of the pair brings no
    // LBN_SELCHANGE.
    DoubleClick(list, Middle(0));
    EXPECT_THAT(m_stage.TakeCodes(), ElementsAre(LBN_DBLCLK));
}

TEST_F(ListBoxTest, ItemOfWhichOnlyAPartIsSeenIsDoubleClicked)
{
    CListBox& list = Make(LBS_NOINTEGRALHEIGHT, {L"a", L"b", L"c", L"d", L"e"});
    const int height = list.GetItemHeight(0);
    // Two whole rows and 5 pixels of the third; without LBS_NOINTEGRALHEIGHT the list could round
    // its height to whole rows.
    list.SetWindowPos(nullptr, 0, 0, 140, 2 * height + 5, SWP_NOMOVE | SWP_NOZORDER);
    DoubleClick(list, {40, 2 * height + 2});
    EXPECT_EQ(list.GetCurSel(), 2);
    Press({VK_DOWN});
    // Item 3 is now the second row, so the list has scrolled by two items, just enough to show it
    // whole.
    EXPECT_EQ(Middle(3).y, height + height / 2);
}

class ComboBoxTest : public testing::Test
{
protected:
    CComboBox& Make(DWORD style)
    {
        EXPECT_TRUE(m_combo.Create(WS_CHILD | WS_VISIBLE | WS_VSCROLL | style, {10, 10, 150, 110}, &m_stage, kId));
        for (const wchar_t* item : {L"Brass", L"Copper", L"Steel"})
            m_combo.AddString(item);
        m_stage.ignored = {CBN_SETFOCUS, CBN_KILLFOCUS};
        m_stage.TakeCodes();
        return m_combo;
    }
    // Needs a list that is open or belongs to a simple combo box, and an item in view, since the
    // click goes to the middle of its rectangle.
    void ClickInList(int index)
    {
        COMBOBOXINFO info;
        m_combo.GetComboBoxInfo(&info);
        CRect rect;
        ::SendMessage(info.hwndList, LB_GETITEMRECT, index, LPARAM(static_cast<RECT*>(&rect)));
        Click(*CWnd::FromHandle(info.hwndList), rect.CenterPoint());
    }
    CString Text()
    {
        CString text;
        m_combo.GetWindowText(text);
        return text;
    }

    Stage m_stage;
    CComboBox m_combo;
};

TEST_F(ComboBoxTest, ChoosesInTheOpenList)
{
    CComboBox& combo = Make(CBS_DROPDOWNLIST);
    EXPECT_EQ(combo.GetCurSel(), CB_ERR);
    CRect closed;
    combo.GetWindowRect(closed);
    EXPECT_LT(closed.Height(), 40); // the given height is that of the list

    Click(combo, {20, 8});
    EXPECT_TRUE(combo.GetDroppedState());
    ClickInList(1);
    EXPECT_FALSE(combo.GetDroppedState());
    EXPECT_EQ(Text(), L"Copper");
    // The list is closed before the choice is told, so a handler of CBN_SELCHANGE already finds it
    // shut.
    EXPECT_THAT(m_stage.TakeCodes(), ElementsAre(CBN_DROPDOWN, CBN_SELENDOK, CBN_CLOSEUP, CBN_SELCHANGE));
}

TEST_F(ComboBoxTest, LeavingTheOpenListKeepsWhatWasChosen)
{
    CComboBox& combo = Make(CBS_DROPDOWNLIST);
    combo.SetCurSel(2);
    const std::function<void()> ways[] = {
        [] { Press({VK_ESCAPE}); },
        [&] { Click(m_stage, {300, 200}); },
        [&] { combo.ShowDropDown(FALSE); },
    };
    for (const auto& leave : ways) {
        combo.SetFocus();
        combo.ShowDropDown();
        COMBOBOXINFO info;
        combo.GetComboBoxInfo(&info);
        // Puts the mouse on item 0 while 2 is chosen: what the mouse merely passes over must not
        // become the choice.
        CPoint first(5, 5);
        CWnd::FromHandle(info.hwndList)->ClientToScreen(&first);
        Input::Move(first);
        PumpMessages();
        leave();
        EXPECT_FALSE(combo.GetDroppedState());
        EXPECT_EQ(combo.GetCurSel(), 2);
        EXPECT_THAT(m_stage.TakeCodes(), testing::IsSupersetOf({CBN_DROPDOWN, CBN_SELENDCANCEL, CBN_CLOSEUP}));
    }
}

TEST_F(ComboBoxTest, TypedTextIsNoChoice)
{
    CComboBox& combo = Make(CBS_DROPDOWN);
    combo.SetCurSel(0);
    combo.SetFocus();
    Type(L"St");
    EXPECT_EQ(Text(), L"St"); // over the selected "Brass"
    EXPECT_EQ(combo.GetCurSel(), CB_ERR);
    EXPECT_THAT(m_stage.TakeCodes(), ElementsAre(CBN_EDITUPDATE, CBN_EDITCHANGE, CBN_EDITUPDATE, CBN_EDITCHANGE));

    Press({VK_F4, VK_ESCAPE}); // the list offers "Steel", but isn't taken up
    EXPECT_EQ(Text(), L"St");
    // Enter takes what Esc left alone: the item found by the typed beginning replaces the typed
    // text.
    Press({VK_F4, VK_RETURN});
    EXPECT_EQ(Text(), L"Steel");
    EXPECT_EQ(combo.GetCurSel(), 2);
    Press({VK_UP});
    EXPECT_EQ(Text(), L"Copper");
}

TEST_F(ComboBoxTest, KeepsWhatWasTypedIntoTheOpenList)
{
    CComboBox& combo = Make(CBS_DROPDOWN);
    CButton next;
    next.Create(L"Next", WS_CHILD | WS_VISIBLE, {200, 10, 260, 30}, &m_stage, 8);
    const struct
    {
        std::function<void()> close;
        const wchar_t* text;
    } ways[] = {
        {[] { Press({VK_RETURN}); }, L"Tin"},  {[] { Press({VK_F4}); }, L"Tin"},
        {[&] { next.SetFocus(); }, L"Tin"},    {[&] { Click(next, {5, 5}); }, L"Tin"},
        {[] { Press({VK_ESCAPE}); }, L"Lead"}, // as the field was before
    };
    for (const auto& [close, text] : ways) {
        combo.SetWindowText(L"Lead");
        combo.SetFocus();
        Press({VK_F4, VK_DOWN});
        // Selects whatever the field holds, so that the typed word replaces it rather than joins
        // it.
        combo.SetEditSel(0, -1);
        Type(L"Tin");
        m_stage.TakeCodes();
        close();
        EXPECT_EQ(Text(), text);
        EXPECT_EQ(combo.GetCurSel(), CB_ERR);
        const std::vector<int> codes = m_stage.TakeCodes();
        EXPECT_EQ(std::ranges::count(codes, CBN_SELCHANGE), 0);
        // The truth value serves as the expected count: 1 after Esc, which brings back "Lead", and
        // 0 for the ways that keep "Tin".
        EXPECT_EQ(std::ranges::count(codes, CBN_EDITCHANGE), Text() == L"Lead"); // the owner had heard of "Tin"
    }
}

TEST_F(ComboBoxTest, TellsTheChoiceWhenTheListCloses)
{
    CComboBox& combo = Make(CBS_DROPDOWNLIST);
    CButton next;
    next.Create(L"Next", WS_CHILD | WS_VISIBLE, {200, 10, 260, 30}, &m_stage, 8);
    const struct
    {
        std::function<void()> close;
        const wchar_t* chosen;
    } ways[] = {
        {[] { Press({VK_RETURN}); }, L"Steel"},
        {[] { Press({VK_F4}); }, L"Steel"},
        {[&] { next.SetFocus(); }, L"Steel"}, // as Tab does
        {[] { Press({VK_ESCAPE}); }, L"Brass"},
    };
    for (const auto& [close, chosen] : ways) {
        combo.SetCurSel(0);
        combo.SetFocus();
        m_stage.TakeCodes();
        // Two steps from "Brass" lead to "Steel", yet the parent hears only of the opening until
        // the list closes.
        Press({VK_F4, VK_DOWN, VK_DOWN});
        EXPECT_THAT(m_stage.TakeCodes(), ElementsAre(CBN_DROPDOWN));
        close();
        EXPECT_EQ(Text(), chosen);
        const std::vector<int> codes = m_stage.TakeCodes();
        EXPECT_EQ(std::ranges::count(codes, CBN_SELCHANGE), Text() == L"Steel");
    }
}

TEST_F(ComboBoxTest, EnterTakesWhatTheMouseIsOn)
{
    CComboBox& combo = Make(CBS_DROPDOWNLIST);
    combo.SetFocus();
    Press({VK_F4, VK_DOWN});
    EXPECT_THAT(m_stage.TakeCodes(), ElementsAre(CBN_DROPDOWN));
    COMBOBOXINFO info;
    combo.GetComboBoxInfo(&info);
    // One row height and 5 pixels down lies on the second item, while the key has gone to the
    // first.
    CPoint second(5, combo.GetItemHeight(0) + 5);
    CWnd::FromHandle(info.hwndList)->ClientToScreen(&second);
    Input::Move(second);
    Press({VK_RETURN});
    EXPECT_EQ(Text(), L"Copper");
    EXPECT_THAT(m_stage.TakeCodes(), ElementsAre(CBN_SELENDOK, CBN_CLOSEUP, CBN_SELCHANGE));
}

TEST_F(ComboBoxTest, ListThatIsHigherThanTheScreenIsScrolled)
{
    CComboBox& combo = Make(CBS_DROPDOWNLIST);
    combo.SetWindowPos(nullptr, 10, 100, 150, 5000, SWP_NOZORDER);
    for (int i = 0; i < 200; ++i)
        combo.AddString(L"Bronze " + std::to_wstring(i));
    Click(combo, {20, 8});
    COMBOBOXINFO info;
    combo.GetComboBoxInfo(&info);
    CRect list;
    ::GetWindowRect(info.hwndList, &list);
    EXPECT_GE(list.top, 0);
    EXPECT_LE(list.bottom, GetSystemMetrics(SM_CYSCREEN));
    // Scrolls the last item into view, which the click needs.
    Press({VK_END});
    ClickInList(combo.GetCount() - 1);
    EXPECT_EQ(Text(), L"Bronze 199");
}

TEST_F(ComboBoxTest, SimpleListStaysOpenAndFillsTheEdit)
{
    CComboBox& combo = Make(CBS_SIMPLE);
    ClickInList(2);
    EXPECT_EQ(Text(), L"Steel");
    Click(combo, {20, 8});
    Type(L"C");
    EXPECT_EQ(combo.GetCurSel(), CB_ERR);
    // With no choice made, Down starts at the first item and not at the "Copper" that the typed
    // letter would fit.
    Press({VK_DOWN});
    EXPECT_EQ(Text(), L"Brass");
}

TEST(ComboBoxExTest, ItemsKeepTheirPicturesAndData)
{
    Stage stage;
    CComboBoxEx combo;
    ASSERT_TRUE(combo.Create(WS_CHILD | WS_VISIBLE | CBS_DROPDOWNLIST, {10, 10, 150, 110}, &stage, kId));
    combo.AddString(L"plain");
    wchar_t text[20] = L"normal";
    COMBOBOXEXITEM item{CBEIF_TEXT | CBEIF_IMAGE | CBEIF_LPARAM, 0, text, 20, 3, 3, 0, 0, 77};
    EXPECT_EQ(combo.InsertItem(&item), 0);
    combo.SetCurSel(0);

    wchar_t renamed[] = L"phantom";
    // The mask names the text alone, so the picture and the data of the item must stay as they
    // were.
    const COMBOBOXEXITEM change{CBEIF_TEXT, 0, renamed};
    EXPECT_TRUE(combo.SetItem(&change));
    EXPECT_TRUE(combo.GetItem(&item));
    EXPECT_STREQ(text, L"phantom");
    EXPECT_EQ(item.iImage, 3);
    EXPECT_EQ(combo.GetItemData(0), 77u);
    EXPECT_EQ(combo.GetCurSel(), 0);
    EXPECT_EQ(combo.GetItemData(2), uintptr_t(CB_ERR));
}

} // namespace
