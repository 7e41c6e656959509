/*
 * Checks the helpers for combo and list boxes, running the same tests on both kinds where they
 * share behaviour, and the loading of pictures from the resource library. The fixture creates a
 * real box in a hidden popup window and fills it with texts whose data count up from 10. Expected
 * indices and data therefore follow from the order in which the texts were added.
 */
#include "Util/DialogUtil.h"

#include "LoadedLibrary.h"
#include "MFC/App.h"
#include "MFC/Wnd.h"

namespace {

template <class Box> class Boxes : public testing::Test
{
protected:
    Boxes()
    {
        parent.CreateEx(0, AfxRegisterWndClass(0), {}, WS_POPUP, CRect(0, 0, 200, 200), nullptr, 0);
        // The drop-down style belongs to combo boxes; a list box would read the same bits
        // differently.
        constexpr DWORD style = std::is_same_v<Box, CComboBox> ? DWORD(CBS_DROPDOWNLIST) : 0;
        box.Create(WS_CHILD | style, CRect(0, 0, 100, 100), &parent, 1);
    }
    // Windows destroys the box along with its parent, while both C++ objects still exist, as
    // members go after this body has run.
    ~Boxes() override { parent.DestroyWindow(); }

    void Fill(std::initializer_list<const wchar_t*> texts)
    {
        // Item i gets the data 10 + i, so the third text carries 12.
        for (uintptr_t data = 10; const wchar_t* text : texts)
            EXPECT_TRUE(QVxDialogUtil::AddStringWithData(box, text, data++));
    }

    CWnd parent;
    Box box;
};
using BothBoxes = testing::Types<CComboBox, CListBox>;
TYPED_TEST_SUITE(Boxes, BothBoxes);

TYPED_TEST(Boxes, SearchWithCase)
{
    using Util = QVxDialogUtil;
    EXPECT_EQ(Util::FindStringExact_CaseSensitive(this->box, -1, L"abc"), -1);
    EXPECT_EQ(Util::FindString_CaseSensitive(this->box, 0, L""), -1);

    this->Fill({L"Abc", L"abc", L"abcd", L"abc"});
    // The search starts after the given index, wraps round and tries the start itself last. From
    // 1, "abc" is found exactly at 3, but as a prefix already at 2, in "abcd". From 3 it wraps
    // past "Abc" to 1. A start of 4 is beyond the last index and -2 is below -1, so both find
    // nothing.
    const struct
    {
        int start;
        const wchar_t* text;
        int exact, prefix;
    } cases[] = {
        {-1, L"abc", 1, 1},  {-1, L"Ab", -1, 0},   {-1, L"abcd", 2, 2},
        {1, L"abc", 3, 2},   {3, L"abc", 1, 1},    {2, L"abcd", 2, 2}, // itself last
        {4, L"abc", -1, -1}, {-2, L"abc", -1, -1},
    };
    for (const auto& [start, text, exact, prefix] : cases) {
        EXPECT_EQ(Util::FindStringExact_CaseSensitive(this->box, start, text), exact) << start << " " << ToUtf8(text);
        EXPECT_EQ(Util::FindString_CaseSensitive(this->box, start, text), prefix) << start << " " << ToUtf8(text);
    }

    EXPECT_EQ(Util::SelectStringExact_CaseSensitive(this->box, 1, L"abc"), 3);
    EXPECT_EQ(this->box.GetCurSel(), 3);
    // A search without a match leaves the selection where it was.
    EXPECT_EQ(Util::SelectString_CaseSensitive(this->box, -1, L"x"), -1);
    EXPECT_EQ(this->box.GetCurSel(), 3) << "stays";
    EXPECT_EQ(Util::GetCurSelString(this->box), L"abc");
    EXPECT_EQ(Util::GetCurSelData(this->box), 13u);
}

TYPED_TEST(Boxes, FindItemsByTheirData)
{
    using Util = QVxDialogUtil;
    EXPECT_EQ(Util::FindFirstData(this->box, 10), -1);
    // With nothing selected the data reads as -1 and the text as empty.
    EXPECT_EQ(Util::GetCurSelData(this->box), uintptr_t(-1));
    EXPECT_EQ(Util::GetCurSelString(this->box), L"");
    this->Fill({L"a", L"b"});
    // The lower 32 bits are 10, the same as the data of "a". A comparison of those alone would
    // find index 0 below instead of 1, where "a" now stands.
    EXPECT_TRUE(Util::InsertStringWithData(this->box, 0, L"first", 0x1'0000'000A)); // all 64 bits count
    EXPECT_EQ(Util::FindFirstData(this->box, 10), 1);
    // The value 11 belongs to "b", pushed to index 2 by the insertion; the failed attempt with 12
    // keeps it selected.
    EXPECT_TRUE(Util::SetCurSelData(this->box, 11));
    EXPECT_FALSE(Util::SetCurSelData(this->box, 12));
    EXPECT_EQ(this->box.GetCurSel(), 2);
    // This lookup ignores case, unlike the searches above.
    Util::DeleteFirstString(this->box, L"FIRST");
    EXPECT_EQ(this->box.GetCount(), 2);
}

using ComboBoxes = Boxes<CComboBox>;
TEST_F(ComboBoxes, ChangeATextAndKeepTheRest)
{
    Fill({L"a", L"b", L"c"});
    box.SetCurSel(1);
    EXPECT_FALSE(QVxDialogUtil::ChangeString(box, L"x", L"y"));
    EXPECT_EQ(box.GetCount(), 3);
    // The old text is matched without regard to case, and the item keeps its data 11 and its
    // selection.
    EXPECT_TRUE(QVxDialogUtil::ChangeString(box, L"B", L"new"));
    EXPECT_EQ(QVxDialogUtil::GetCurSelString(box), L"new");
    EXPECT_EQ(QVxDialogUtil::GetCurSelData(box), 11u);
    // Changing another item must not move the selection.
    EXPECT_TRUE(QVxDialogUtil::ChangeString(box, L"a", L"other"));
    EXPECT_EQ(QVxDialogUtil::GetCurSelString(box), L"new");
}

TEST(DialogPictures, ComeFromTheResourceLibrary)
{
    const LoadedLibrary library;
    EXPECT_EQ(QVxDialogUtil::GetShowPreviewIcon(), nullptr) << "without an application";
    // Constructing the application object is what makes it the current one, so the order of these
    // checks matters.
    const CWinApp app(L"Test");
    EXPECT_NE(QVxDialogUtil::GetShowPreviewIcon(), nullptr);
    const HBITMAP bitmap = QVxDialogUtil::GetBitmap(13152);
    ASSERT_NE(bitmap, nullptr);
    // The handle is shared, so a caller that deleted it would take it from the others as well.
    EXPECT_EQ(QVxDialogUtil::GetBitmap(13152), bitmap) << "one for all";
    EXPECT_EQ(QVxDialogUtil::GetBitmap(1), nullptr);
}

} // namespace
