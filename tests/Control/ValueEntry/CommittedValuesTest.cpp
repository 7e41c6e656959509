// Values that a dialog gets when the user is done with them: with Enter, or when he goes to another control.
#include "Control/ValueEntry/RealEditCtrlEx.h"
#include "Control/ValueEntry/Resources.h"
#include "DialogBench.h"
#include "MFC/PropertySheet.h"

namespace {

using testing::ElementsAre;

// The fixture leaves first focused and fully selected, so that what a test types replaces the
// whole text. Numbers in the code are a tenth of the mm on the screen: 2.5 is shown as 25 mm.
// second has no window until a test attaches it.
class CommittedValues : public DialogBench
{
protected:
    CommittedValues()
    {
        // The limit itself is allowed. 10 means 100 mm in the edit, so a typed 30 fits and 250,
        // which is 25, doesn't.
        first.SetUpperRange(10, true);
        EXPECT_TRUE(first.Attach(kFirst, &dialog));
        first.SetValue(2.5);
        first.SetFocus();
        first.SetSel(0, -1);
        PumpMessages();
    }

    QVxRealEditCtrlEx first;
    QVxRealEditCtrlEx second;
};

TEST_F(CommittedValues, ReachTheDialogWhenTheUserGoesOn)
{
    EXPECT_EQ(TextOf(first), L"25 mm");
    Type(L"30");
    Key(VK_TAB);
    // 30 has no unit and is read as mm, which makes it 3; the 5 is kFirst.
    EXPECT_THAT(dialog.TakeHeard(), ElementsAre(L"5: 3"));
    first.SetFocus();
    Key(VK_RETURN);
    EXPECT_THAT(dialog.TakeHeard(), ElementsAre(L"OK")) << "there is no new value";

    first.SetSel(0, -1);
    Type(L"40");
    Key(VK_ESCAPE);
    EXPECT_EQ(TextOf(first), L"30") << "the last one that was taken";
    EXPECT_TRUE(dialog.IsWindowVisible());
    // From here on the dialog answers the edit's question. Esc then shows 1.5 as 15 mm and no
    // longer the last committed text.
    dialog.answer = 1.5;
    Type(L"41");
    Key(VK_ESCAPE);
    EXPECT_EQ(TextOf(first), L"15 mm") << "the dialog knows better";
    Type(L"42");
    Key(VK_RETURN);
    EXPECT_EQ(TextOf(first), L"15 mm");
}

TEST_F(CommittedValues, ThatAreWrongKeepTheFocus)
{
    const std::wstring outOfRange = L"The value is out of range. Enter another one.";
    Type(L"250");
    EXPECT_EQ(Told([] { Key(VK_TAB); }), outOfRange);
    EXPECT_EQ(CWnd::GetFocus(), &first);
    EXPECT_TRUE(first.FullySelected());
    EXPECT_EQ(Told([] { Key(VK_RETURN); }), outOfRange);
    EXPECT_THAT(dialog.TakeHeard(), ElementsAre());
    double value = 0;
    EXPECT_FALSE(first.GetValueAsReal(value));
    // The call fails and yet gives the last good value, so its result must be checked before the
    // number is used.
    EXPECT_EQ(value, 2.5);
    Key(VK_ESCAPE);
    EXPECT_EQ(TextOf(first), L"25 mm");

    Type(L"5*");
    EXPECT_EQ(Told([&] { dialog.GetDlgItem(IDCANCEL)->SetFocus(); }), L"") << "who cancels needn't mend it";

    // Neither takes the focus from the other.
    second.Attach(kSecond, &dialog);
    // With wrong text in both edits, each has a reason to call the focus back. It has to come to
    // rest in the one entered last.
    second.SetWindowText(L"6*");
    first.SetFocus();
    PumpMessages();
    EXPECT_NE(Told([&] { second.SetFocus(); }), L"");
    EXPECT_EQ(CWnd::GetFocus(), &second);

    second.SetFreeTextAllowed(false);
    for (const auto& [text, isValid] : {std::pair(L"Length", false), std::pair(L"2*3 mm", true)}) {
        second.SetFragment(fragment);
        second.SetWindowText(text);
        EXPECT_EQ(second.IsValid(false), isValid);
    }
}

TEST_F(CommittedValues, ThatAreWrongBringTheirPageBack)
{
    struct Page : CPropertyPage
    {
        Page() : CPropertyPage(IDD_VARIABLE_EDIT) {}
        LRESULT WindowProc(UINT message, WPARAM wParam, LPARAM lParam) override
        {
            auto* data = reinterpret_cast<QVxEnhancedCtrls::EnhCtrlMsgData*>(lParam);
            if (message == QVxEnhancedCtrls::SetFocusBack)
                return QVxEnhancedCtrls::OnSetFocusHandler(this, static_cast<UINT>(wParam), data);
            return CPropertyPage::WindowProc(message, wParam, lParam);
        }
    } front, back;
    CPropertySheet sheet(L"Values", frame);
    sheet.AddPage(&front);
    sheet.AddPage(&back);
    ASSERT_TRUE(sheet.Create(frame));
    QVxRealEditCtrlEx field;
    ASSERT_TRUE(field.Attach(IDC_VARIABLE_VALUE, &front));
    field.SetFocus();
    Type(L"5*");
    EXPECT_NE(Told([&] { sheet.SetActivePage(&back); }), L"");
    EXPECT_EQ(sheet.GetActivePage(), &front);
    EXPECT_EQ(CWnd::GetFocus(), &field);
}

TEST_F(CommittedValues, CountExactlyUntilTheUserTypes)
{
    double value = 0;
    first.SetValue(2.512345678);
    EXPECT_EQ(TextOf(first), L"25.123 mm");
    EXPECT_TRUE(first.GetValueAsReal(value));
    // As long as the text is the one SetValue wrote, the edit returns the number it was given and
    // not the rounded 25.123 mm.
    EXPECT_EQ(value, 2.512345678);
    first.SetUpperRange(2.0 / 3, true);
    first.SetValue(2.0 / 3);
    EXPECT_EQ(TextOf(first), L"6.667 mm");
    // 6.667 mm would be 0.6667 and above the limit of 0.66666...; the check uses the exact number
    // behind the text.
    EXPECT_TRUE(first.IsValid(false)) << "though what is shown is larger";
    EXPECT_EQ(first.GetCtrlState(), QVxRealEditCtrlBase::Valid);
    first.ClearUpperRange();
    // One more zero makes it another text, so from now on the text counts: 25.1230 mm is read as
    // 2.5123. The limit had to go first, since 2.5123 is above 2/3.
    first.SetWindowText(L"25.1230 mm");
    EXPECT_TRUE(first.GetValueAsReal(value));
    EXPECT_EQ(value, 2.5123);

    SetLengthUnit(L"in");
    first.SetValue(2.54);
    first.RefreshFormatByStandard();
    EXPECT_EQ(TextOf(first), L"1 in");
}

TEST_F(CommittedValues, AreToldOnlyWhenTheyChange)
{
    dialog.hearsTexts = true;
    first.SetWindowText(L"26 mm");
    EXPECT_THAT(dialog.TakeHeard(), ElementsAre(L"text"));
    first.SetWindowText(L"2.6 cm");
    EXPECT_THAT(dialog.TakeHeard(), ElementsAre());
}

TEST_F(CommittedValues, OfASimpleEditStayBetweenItsLimits)
{
    // The limits are 0 and 1, and 1 is 10 mm. So 9.9 mm is 0.99 and 0.1 in is 0.254, both inside;
    // -1 is -0.1 and below.
    const struct
    {
        bool isInclusive;
        const wchar_t* text;
        bool isValid;
    } cases[] = {
        {true, L"10 mm", true}, {false, L"10 mm", false}, {false, L"9.9 mm", true}, {true, L"50 deg", false},
        {true, L"5*", false},   {true, L"0.1 in", true},  {true, L"-1", false},
    };
    for (const auto& [isInclusive, text, isValid] : cases) {
        QVxSimpleRealEditCtrl edit(0, 1, isInclusive);
        edit.SubclassDlgItem(kSecond, &dialog);
        edit.SetValue(0.5);
        edit.SetWindowText(text);
        EXPECT_EQ(edit.ValueOK(), isValid) << ToUtf8(text);
        double value = 0;
        EXPECT_EQ(Told([&] { EXPECT_EQ(edit.GetValue(value), isValid); }).empty(), isValid) << ToUtf8(text);
        // The window belongs to the dialog and outlives edit, so it is released before edit goes
        // out of scope and the next pass takes the same item.
        edit.UnsubclassWindow();
    }

    QVxSimpleRealEditCtrl edit(0, 10, true);
    edit.SubclassDlgItem(kSecond, &dialog);
    edit.SetValue(2.54);
    double value = 0;
    // Unlike in the loop, nobody has changed the text since SetValue, so there is no new value to
    // fetch.
    EXPECT_FALSE(edit.GetValue(value)) << "it is the old one";
    KYxUnitSystem inches;
    inches.SetLength(KYxUnitSimple::Inch);
    edit.ChangeUnits(inches);
    EXPECT_EQ(TextOf(edit), L"1 in");
    EXPECT_THAT(dialog.TakeHeard(), ElementsAre(L"units", L"done"));
    edit.SetFocus();
    // Going to Cancel isn't reported; going to another edit is.
    dialog.GetDlgItem(IDCANCEL)->SetFocus();
    EXPECT_THAT(dialog.TakeHeard(), ElementsAre());
    edit.SetFocus();
    first.SetFocus();
    EXPECT_THAT(dialog.TakeHeard(), ElementsAre(L"left"));
    edit.UnsubclassWindow();
}

} // namespace
