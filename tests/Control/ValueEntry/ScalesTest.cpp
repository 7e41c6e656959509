// Scales of drawing views and of stacked fractions, in edits and boxes of dialogs.
#include "Control/ValueEntry/ScaleCtrls.h"
#include "Control/ValueEntry/StackScaleComboBox.h"
#include "DialogBench.h"
#include "JAxShared/TextCommand.h"

namespace {

using testing::ElementsAre;
using Scales = DialogBench;

constexpr wchar_t kNoScale[] = L"This isn't a scale. Enter one such as 1:2 or 0.5.";

TEST_F(Scales, AreRatios)
{
    QVxScaleEditCtrl edit;
    ASSERT_TRUE(edit.Attach(kSecond, &dialog));
    EXPECT_TRUE(edit.SetScaleValue(L"1:2"));
    edit.SetFocus();
    edit.SetSel(0, -1);
    Type(L"3:8");
    Key(VK_TAB);
    // What is heard starts with the number of the control, 6 for this edit and 7 for the box
    // below, followed by the ratio: 3:8 is 3 / 8 = 0.375.
    EXPECT_THAT(dialog.TakeHeard(), ElementsAre(L"6: 0.375"));
    edit.SetFocus();
    edit.SetSel(0, -1);
    Type(L"3:");
    CString text;
    EXPECT_FALSE(edit.GetScaleValue(text));
    EXPECT_EQ(Told([] { Key(VK_TAB); }), kNoScale);
    EXPECT_EQ(CWnd::GetFocus(), &edit) << "that is none";
    dialog.answer = 1; // which doesn't set the text
    Key(VK_ESCAPE);
    // Escape goes back to the last text that was accepted, 3:8, not to the 1:2 set at the start.
    EXPECT_TRUE(edit.GetScaleValue(text));
    EXPECT_EQ(text, L"3:8");
}

std::vector<std::wstring> EntriesOf(const CComboBox& box)
{
    std::vector<std::wstring> entries;
    for (int i = 0; i < box.GetCount(); ++i) {
        CString text;
        box.GetLBText(i, text);
        entries.push_back(text);
    }
    return entries;
}

TEST_F(Scales, AreOfferedAgain)
{
    // Selects the old text first, so that typing replaces it. Nothing confirms the new text here;
    // that is left to the caller's next key or to the delay.
    const auto typeNew = [](QVxScaleComboCtrl& box, const wchar_t* scale) {
        box.SetFocus();
        box.SetEditSel(0, -1);
        Type(scale);
    };
    {
        QVxScaleComboCtrl box;
        ASSERT_TRUE(box.Attach(kBox, &dialog));
        box.FillScaleList({L"1:1", L"1:2"});
        EXPECT_TRUE(box.SetScaleValue(L"1:2", true));

        // Each key starts the delay of 1000 ms anew. After the 0, 900 ms pass in silence although
        // 1200 ms have gone by since 1:5 was typed; 200 ms more complete it, and 1:50 is heard as
        // 1 / 50 = 0.02. The 1:5 on the way is not reported.
        typeNew(box, L"1:5");
        PumpMessagesFor(300);
        Type(L"0");
        PumpMessagesFor(900);
        EXPECT_THAT(dialog.TakeHeard(), ElementsAre()) << "he may go on typing";
        PumpMessagesFor(200);
        EXPECT_THAT(dialog.TakeHeard(), ElementsAre(L"7: 0.02"));
        // Tab reports the value a second time and leaves it in the list. Scales that were entered
        // stand above the line, the newest first, and the filled ones below.
        Key(VK_TAB);
        EXPECT_THAT(dialog.TakeHeard(), ElementsAre(L"7: 0.02"));
        EXPECT_THAT(EntriesOf(box), ElementsAre(L"1:50", L"-------", L"1:1", L"1:2"));
        typeNew(box, L"3:1");
        Key(VK_RETURN);
        EXPECT_THAT(EntriesOf(box), ElementsAre(L"3:1", L"1:50", L"-------", L"1:1", L"1:2"));
        typeNew(box, L"3:");
        EXPECT_EQ(Told([] { Key(VK_TAB); }), kNoScale);
        EXPECT_TRUE(box.IsChild(CWnd::GetFocus()));
        Key(VK_ESCAPE);
        EXPECT_EQ(TextOf(box), L"3:1");

        // Empties what was heard so far. The box stands on 3:1, the first entry, so three steps
        // down reach 1:50, the line and 1:1.
        dialog.TakeHeard();
        for (int i = 0; i < 3; ++i)
            Key(VK_DOWN);
        EXPECT_THAT(dialog.TakeHeard(), ElementsAre(L"7: 0.02", L"7: 1")) << "the line between them is no scale";
        // This step up lands on the line, and Tab then leaves the box with the last real scale,
        // 1:1. Neither key reports anything, as the list of what is heard further down begins with
        // 0.2.
        Key(VK_UP);
        Key(VK_TAB);
        EXPECT_EQ(TextOf(box), L"1:1");
        EXPECT_FALSE(box.IsChild(CWnd::GetFocus()));
        typeNew(box, L"1:5");
        // An opened list looks for an entry that begins with the typed text, and 1:50 begins with
        // 1:5. Return has to keep what was typed.
        Key(VK_F4);
        Key(VK_RETURN);
        EXPECT_EQ(TextOf(box), L"1:5") << "that isn't 1:50";
        typeNew(box, L"1:4");
        Key(VK_F4);
        Key(VK_ESCAPE);
        // Closing the open list with Escape still takes the typed 1:4, heard as 0.25.
        EXPECT_THAT(dialog.TakeHeard(), ElementsAre(L"7: 0.2", L"7: 0.25"));
        // Lets go of the control, since the second box attaches to the same one.
        box.UnsubclassWindow();
    }
    dialog.TakeHeard();
    // The delay is no property of one box: it is set before the second box exists and holds for
    // it. With 0 each key is reported at once, so 12 is heard as 1 and then 12.
    EXPECT_EQ(JAxTextCommand::Run(L"SetScaleEditDelay 0"), L"Scale delay set to 0 milliseconds");
    QVxScaleComboCtrl box;
    box.Attach(kBox, &dialog);
    typeNew(box, L"12");
    EXPECT_THAT(dialog.TakeHeard(), ElementsAre(L"7: 1", L"7: 12"));
    box.ResetContent(); // of the recent scales that another box has told it doesn't know
    typeNew(box, L"1:50");
    Key(VK_RETURN);
    box.FillScaleList({L"1:1"});
    const std::vector<std::wstring> offered = EntriesOf(box);
    EXPECT_EQ(offered.front(), L"1:50");
    // 1:50 was among the recent scales already. Entering it again moves it to the front instead of
    // listing it twice.
    EXPECT_EQ(std::ranges::count(offered, L"1:50"), 1);
    box.UnsubclassWindow();
    // The setting outlives this test, so the usual delay is put back for those that follow.
    JAxTextCommand::Run(L"SetScaleEditDelay 1000");
}

TEST_F(Scales, OfStacksAreFactorsOrPercentages)
{
    QVxStackScaleComboBox box;
    ASSERT_TRUE(box.SubclassDlgItem(kBox, &dialog));
    EXPECT_EQ(box.GetCount(), 7);
    // A number up to 1.25 is read as a factor and a larger one as a percentage: 1.25 gives 125 and
    // 25 gives 25. Between them is a gap, where 2 would be 200% or 2% and neither fits. A refused
    // text yields 0, except 130%, whose sign leaves no doubt about its meaning and which yields
    // 130.
    const struct
    {
        const wchar_t* text;
        bool isValid;
        int scale;
    } cases[] = {
        {L"0.5", true, 50},    {L"1", true, 100},    {L"50%", true, 50},  {L"0.25", true, 25}, {L"25", true, 25},
        {L"1.25", true, 125},  {L"2", false, 0},     {L"0.24", false, 0}, {L"24", false, 0},   {L"1.26", false, 0},
        {L"130%", false, 130}, {L"75pct", false, 0}, {L"-50", false, 0},
    };
    for (const auto& [text, isValid, expected] : cases) {
        int scale = 0;
        EXPECT_EQ(box.IsCurrentValueValid(text, scale), isValid) << ToUtf8(text);
        EXPECT_EQ(scale, expected) << ToUtf8(text);
    }
    box.SetScale(100);
    box.SetFocus();
    box.SetEditSel(0, -1);
    Type(L"130%");
    EXPECT_EQ(Told([] { Key(VK_TAB); }), L"The scale must be between 25% and 125%, or as a factor 0.25 - 1.25.");
    // The refused text gives way to the last scale, 100%, and the focus stays.
    EXPECT_EQ(TextOf(box), L"100%");
    EXPECT_TRUE(box.IsChild(CWnd::GetFocus()));
    // Typed without selecting anything first, yet the result is 80%, so the text that was put back
    // is already selected. The refused 130% isn't among what is heard.
    Type(L"0.8");
    Key(VK_TAB);
    EXPECT_THAT(dialog.TakeHeard(), ElementsAre(L"7: 80"));
    EXPECT_EQ(TextOf(box), L"80%");
    box.UnsubclassWindow();
}

} // namespace
