/*
 * Drives a number edit with the range 0 to 10 through its window text, its setters and typed
 * characters. The fixture creates the edit on a stage window and sets the range, so the tests
 * start from the same state, and GetText reads back what the user would see. Text put in from
 * outside is judged by IsValidValue, while SetValue formats a number without checking it against
 * the range.
 */
#include "Control/Common/RangeEdit.h"
#include "Stage.h"

namespace {
class RangeEdit : public testing::Test
{
protected:
    RangeEdit()
    {
        edit.Create(WS_CHILD | WS_VISIBLE | ES_AUTOHSCROLL, CRect(0, 0, 200, 20), &stage, 1);
        edit.SetRange(0, 10);
    }

    CString GetText() const
    {
        CString text;
        edit.GetWindowText(text);
        return text;
    }

    Stage stage;
    CRangeEdit edit;
};

TEST_F(RangeEdit, KnowsWhatIsInItsRange)
{
    // The ends have a small tolerance, so -0.0000005 still counts as 0. Blanks around the number
    // are accepted, and so is a comma: read as 15, the 1,5 would be out of range.
    const std::pair<const wchar_t*, bool> kTexts[] = {
        {L"10", true}, {L"0.0000005", true}, {L"-0.0000005", true}, {L"10.1", false}, {L" 1,5 ", true},
        {L"", false},  {L"five", false},     {L"5 mm", false},      {L"nan", false},
    };
    for (const auto& [text, isInRange] : kTexts) {
        edit.SetWindowText(text);
        EXPECT_EQ(edit.IsValidValue(), isInRange) << text;
    }
}

TEST_F(RangeEdit, ShowsRealAndWholeNumbers)
{
    edit.SetValue(2.5);
    EXPECT_EQ(GetText(), L"2.500000");
    edit.SetValue(-0.25);
    EXPECT_EQ(GetText(), L"-0.250000");
    EXPECT_TRUE(edit.IsInRange()) << "the program's own values aren't checked";
    edit.SetDataType(false);
    edit.SetValue(2.5);
    EXPECT_EQ(GetText(), L"2");
}

TEST_F(RangeEdit, TakesSixteenCharacters)
{
    edit.SetWindowText(L"1234567890123456");
    // The caret stands behind the last character with nothing selected, so the 7 would be the
    // seventeenth.
    edit.SetSel(16, 16);
    edit.SendMessage(WM_CHAR, L'7');
    EXPECT_EQ(GetText(), L"1234567890123456");
    edit.SendMessage(WM_CHAR, L'\b');
    EXPECT_EQ(GetText(), L"123456789012345");
    edit.SetWindowText(L"1234567890123456");
    edit.SetSel(0, -1);
    edit.SendMessage(WM_CHAR, L'7');
    EXPECT_EQ(GetText(), L"7") << "it replaces what was selected";
    EXPECT_TRUE(edit.IsInRange());
}
} // namespace
