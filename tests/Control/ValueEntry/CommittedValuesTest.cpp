// Values that a dialog gets when the user is done with them: with Enter, or when he goes to another control.
#include "Control/ValueEntry/RealEditCtrlEx.h"
#include "Control/ValueEntry/SimpleRealEditCtrl.h"
#include "ValueBench.h"
#include "Windows/Question.h"

namespace {

using namespace QVxEnhancedCtrls;
using testing::ElementsAre;

enum : int
{
    kFirst = 5,
    kSecond = 6,
};

// Writes down what its controls tell.
class Dialog : public CDialog
{
    DECLARE_MESSAGE_MAP()

public:
    std::vector<std::wstring> TakeHeard() { return std::exchange(heard, {}); }

    std::vector<std::wstring> heard;
    std::optional<double> answer; // to the question which value a control shall show
    bool hearsTexts = false;

protected:
    void OnOK() override { heard.push_back(L"OK"); }

private:
    LRESULT OnGetValue(WPARAM, LPARAM lParam)
    {
        auto& data = *reinterpret_cast<EnhCtrlMsgData*>(lParam);
        data.handled = answer.has_value();
        data.answer = answer.value_or(0);
        return 0;
    }
    LRESULT OnValueChanged(WPARAM id, LPARAM lParam)
    {
        auto& data = *reinterpret_cast<EnhCtrlMsgData*>(lParam);
        CString text;
        text.Format(L"%d: %g", int(id), data.value);
        heard.push_back(text);
        data.handled = answer.has_value();
        return 0;
    }
    void OnText()
    {
        if (hearsTexts)
            heard.push_back(L"text");
    }
    LRESULT OnChangingUnits(WPARAM, LPARAM isBeginning)
    {
        heard.push_back(isBeginning ? L"units" : L"done");
        return 0;
    }
    void OnFocusLost(NMHDR*, LRESULT*) { heard.push_back(L"left"); }
};
BEGIN_MESSAGE_MAP(Dialog, CDialog)
ON_MESSAGE(GetValue, OnGetValue)
ON_MESSAGE(ValueChanged, OnValueChanged)
ON_MESSAGE(QVxSimpleRealEditCtrl::kChangingUnits, OnChangingUnits)
ON_EN_CHANGE(kFirst, OnText)
ON_NOTIFY(NM_KILLFOCUS, kSecond, OnFocusLost)
END_MESSAGE_MAP()

class CommittedValues : public ValueBench
{
protected:
    CommittedValues()
    {
        DialogTemplate description;
        description.cx = 100;
        description.cy = 60;
        const DWORD style = WS_CHILD | WS_VISIBLE | WS_TABSTOP;
        description.controls = {{L"Edit", L"", kFirst, style, WS_EX_CLIENTEDGE, 5, 5, 80, 12},
                                {L"Edit", L"", kSecond, style, WS_EX_CLIENTEDGE, 5, 20, 80, 12},
                                {L"Button", L"Cancel", IDCANCEL, style, 0, 5, 35, 80, 12}};
        dialog.CreateIndirect(description, frame);
        dialog.ShowWindow(SW_SHOW);
        first.SetUpperRange(10, true);
        EXPECT_TRUE(first.Attach(kFirst, &dialog));
        first.SetValue(2.5);
        first.SetFocus();
        first.SetSel(0, -1);
        PumpMessages();
    }

    // What the user is told; he confirms it.
    static std::wstring Told(const std::function<void()>& step)
    {
        GiveAnswer(L"OK");
        step();
        PumpMessages();
        const std::vector<Question> asked = TakeQuestions();
        ResetQuestions();
        return asked.empty() ? std::wstring() : asked[0].text;
    }

    Dialog dialog;
    QVxRealEditCtrlEx first;
    QVxRealEditCtrlEx second;
};

TEST_F(CommittedValues, ReachTheDialogWhenTheUserGoesOn)
{
    EXPECT_EQ(TextOf(first), L"25 mm");
    Type(L"30");
    Key(VK_TAB);
    EXPECT_THAT(dialog.TakeHeard(), ElementsAre(L"5: 3"));
    first.SetFocus();
    Key(VK_RETURN);
    EXPECT_THAT(dialog.TakeHeard(), ElementsAre(L"OK")) << "there is no new value";

    first.SetSel(0, -1);
    Type(L"40");
    Key(VK_ESCAPE);
    EXPECT_EQ(TextOf(first), L"30") << "the last one that was taken";
    EXPECT_TRUE(dialog.IsWindowVisible());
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
    EXPECT_EQ(Told([] { Key(VK_RETURN); }), outOfRange);
    EXPECT_THAT(dialog.TakeHeard(), ElementsAre());
    double value = 0;
    EXPECT_FALSE(first.GetValueAsReal(value));
    EXPECT_EQ(value, 2.5);
    Key(VK_ESCAPE);
    EXPECT_EQ(TextOf(first), L"25 mm");

    Type(L"5*");
    EXPECT_EQ(Told([&] { dialog.GetDlgItem(IDCANCEL)->SetFocus(); }), L"") << "who cancels needn't mend it";

    // Neither takes the focus from the other.
    second.Attach(kSecond, &dialog);
    second.SetWindowText(L"6*");
    first.SetFocus();
    PumpMessages();
    EXPECT_EQ(Told([&] { second.SetFocus(); }), L"");
    EXPECT_EQ(CWnd::GetFocus(), &second);

    second.SetFreeTextAllowed(false);
    for (const auto& [text, isValid] : {std::pair(L"Length", false), std::pair(L"2*3 mm", true)}) {
        second.SetFragment(fragment);
        second.SetWindowText(text);
        EXPECT_EQ(second.IsValid(false), isValid);
    }
}

TEST_F(CommittedValues, CountExactlyUntilTheUserTypes)
{
    double value = 0;
    first.SetValue(2.512345678);
    EXPECT_EQ(TextOf(first), L"25.123 mm");
    EXPECT_TRUE(first.GetValueAsReal(value));
    EXPECT_EQ(value, 2.512345678);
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
        edit.SetWindowText(text);
        EXPECT_EQ(edit.ValueOK(), isValid) << ToUtf8(text);
        double value = 0;
        EXPECT_EQ(Told([&] { EXPECT_EQ(edit.GetValue(value), isValid); }).empty(), isValid) << ToUtf8(text);
        edit.UnsubclassWindow();
    }

    QVxSimpleRealEditCtrl edit(0, 10, true);
    edit.SubclassDlgItem(kSecond, &dialog);
    edit.SetValue(2.54);
    double value = 0;
    EXPECT_FALSE(edit.GetValue(value)) << "it is the old one";
    KYxUnitSystem inches;
    inches.SetLength(KYxUnitSimple::Inch);
    edit.ChangeUnits(inches);
    EXPECT_EQ(TextOf(edit), L"1 in");
    EXPECT_THAT(dialog.TakeHeard(), ElementsAre(L"units", L"done"));
    edit.SetFocus();
    dialog.GetDlgItem(IDCANCEL)->SetFocus();
    EXPECT_THAT(dialog.TakeHeard(), ElementsAre());
    edit.SetFocus();
    first.SetFocus();
    EXPECT_THAT(dialog.TakeHeard(), ElementsAre(L"left"));
    edit.UnsubclassWindow();
}

} // namespace
