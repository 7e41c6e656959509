// The names of parameters that an edit offers while an expression is typed.
#include "MFC/ListBox.h"
#include "ValueBench.h"

namespace {

// The edit belongs to the parameter width, so its name must be missing from the list. Each test
// sets the fragment from which the names come.
class ParamAutoComplete : public ValueBench
{
protected:
    ParamAutoComplete()
    {
        edit.SetAllowAutoComplete(true);
        edit.SetParameter(width);
        Show(edit);
    }

    void TypeAnew(std::wstring_view text)
    {
        edit.SetFocus();
        edit.SetSel(0, -1);
        Type(text);
    }
    static CWnd* FindList()
    {
        // The list is a window of its own on the desktop with a list box as its first child; a
        // hidden one doesn't count.
        for (HWND window = GetWindow(GetDesktopWindow(), GW_CHILD); window; window = GetWindow(window, GW_HWNDNEXT))
            if (const HWND child = GetWindow(window, GW_CHILD);
                IsWindowVisible(window) && GetClassName(child) == WC_LISTBOX)
                return CWnd::FromHandle(child);
        return nullptr;
    }
    // What the open list offers; nothing when there is none.
    static std::vector<std::wstring> Offered()
    {
        std::vector<std::wstring> names;
        // When no list is open the cast gets a null pointer and yields one, so the result is
        // empty.
        if (const auto* list = dynamic_cast<CListBox*>(FindList()))
            for (int i = 0; i < list->GetCount(); ++i) {
                CString name;
                list->GetText(i, name);
                names.push_back(name);
            }
        return names;
    }

    QVxRealEditCtrl edit{units, Unit(L"mm")};
};

TEST_F(ParamAutoComplete, OffersNamesForTheWordAtTheCaret)
{
    edit.SetFragment(fragment);
    using Names = std::vector<std::wstring>;
    const Names both{L"Length", L"length2"}, none;
    // Case is ignored, and the word before the caret counts: after 2* it is len, but 2len starts
    // with a digit and Len* ends with an operator.
    const std::pair<const wchar_t*, Names> cases[] = {
        {L"Len", both},  {L"2*len", both}, {L"length2", {L"length2"}},
        {L"W", none}, // the edited parameter itself
        {L"2len", none}, {L"Len*", none},  {L"x", none},
    };
    for (const auto& [typed, names] : cases) {
        TypeAnew(typed);
        EXPECT_EQ(Offered(), names) << ToUtf8(typed);
    }

    TypeAnew(L"x*len");
    // From 5, behind the n, three steps lead to 2, in front of the l and still at the word. The
    // fourth leads to 1, behind the x, and closes the list.
    for (int i = 0; i < 3; ++i)
        Key(VK_LEFT);
    EXPECT_EQ(Offered(), both) << "still at the word";
    Key(VK_LEFT);
    EXPECT_EQ(Offered(), none);
    Key(VK_RIGHT);
    EXPECT_EQ(Offered(), none) << "the list follows the caret only while it is open";

    frame->SetFocus();
    edit.SetFocus();
    edit.SetValue(CString(L"Len"));
    EXPECT_EQ(Offered(), none) << "the program writes";
}

TEST_F(ParamAutoComplete, PutsTheHighlightedNameIntoTheText)
{
    edit.SetFragment(fragment);
    TypeAnew(L"2*Len");
    // Only the word is replaced; 2* stays. The list goes round through the typed text: Length,
    // length2, Len, and with Up back to length2.
    Key(VK_DOWN);
    EXPECT_EQ(TextOf(edit), L"2*Length");
    EXPECT_TRUE(edit.IsAutoCompleteDropDownActive());
    Key(VK_DOWN);
    EXPECT_EQ(TextOf(edit), L"2*length2");
    Key(VK_DOWN);
    EXPECT_EQ(TextOf(edit), L"2*Len") << "past the last name";
    EXPECT_EQ(CWnd::GetFocus(), &edit);
    Key(VK_UP);
    EXPECT_EQ(TextOf(edit), L"2*length2");
    Key(VK_RETURN);
    EXPECT_TRUE(Offered().empty());
    // Enter has left the caret behind the name, so typing goes on from there.
    Type(L"/5");
    EXPECT_EQ(TextOf(edit), L"2*length2/5");

    TypeAnew(L"Len");
    Key(VK_ESCAPE);
    EXPECT_TRUE(Offered().empty());
    EXPECT_EQ(TextOf(edit), L"Len");
}

TEST_F(ParamAutoComplete, WorksWithTheMouse)
{
    edit.SetFragment(fragment);
    CRect place;
    edit.GetWindowRect(&place);
    TypeAnew(L"Len");
    Click({place.left + 5, place.CenterPoint().y});
    EXPECT_FALSE(Offered().empty()) << "a click on the edit itself";
    CRect list;
    FindList()->GetWindowRect(&list);
    // Five pixels above the lower edge lies the last name, length2.
    Click({list.left + 10, list.bottom - 5});
    EXPECT_EQ(TextOf(edit), L"length2");
    EXPECT_TRUE(Offered().empty());
    EXPECT_EQ(CWnd::GetFocus(), &edit);

    TypeAnew(L"Len");
    Click({400, 100});
    EXPECT_TRUE(Offered().empty()) << "a click elsewhere";

    // Another edit's list takes the place of the first one.
    TypeAnew(L"Len");
    QVxRealEditCtrl other(units, Unit(L"mm"));
    other.SetFragment(fragment);
    other.SetAllowAutoComplete(true);
    Show(other);
    EXPECT_TRUE(Offered().empty());
    Type(L"Wi");
    // This edit has no parameter of its own, so Width is offered here.
    EXPECT_EQ(Offered(), std::vector<std::wstring>{L"Width"});
}

TEST_F(ParamAutoComplete, ShowsSixNamesAtMost)
{
    edit.SetFragment(fragment);
    // Added after SetFragment: the names are looked up when the user types, not when the fragment
    // is set.
    for (int i = 0; i < 9; ++i)
        AddLength(L"Part" + std::to_wstring(i), L"1 mm");
    TypeAnew(L"pa");
    EXPECT_EQ(Offered().size(), 9u);
    const auto* list = dynamic_cast<CListBox*>(FindList());
    CRect client, window;
    list->GetClientRect(&client);
    // Counts the whole rows that fit into the box; the other three of the nine names are out of
    // sight.
    EXPECT_EQ(client.Height() / list->GetItemHeight(0), 6);
    list->GetParent()->GetWindowRect(&window);
    CRect field;
    edit.GetWindowRect(&field);
    EXPECT_EQ(window.Width(), field.Width());
}

} // namespace
