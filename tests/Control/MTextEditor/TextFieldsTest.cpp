// Fields in the text control, as the user meets them: each is selected, deleted and replaced as a whole.
#include "Control/MTextEditor/FieldList.h"
#include "TextEditorBench.h"

namespace {

using TextFields = TextEditorBench;

// Sends real key presses to the control and compares the text afterwards. A field acts like one
// character for the arrows, Backspace and Delete, while its inside is closed to typing and to
// partial deletion.
TEST_F(TextFields, KeysAndMouseTakeThemWhole)
{
    struct Case
    {
        const wchar_t* before;
        std::vector<int> keys;
        const wchar_t* after;
        bool shift = false;
    };
    // In the last case with Shift the two steps left select b and then the whole field, and the
    // step right gives the field back at once, leaving b. Text typed at either edge lands outside
    // the field, even between two fields or at the very start.
    const Case cases[] = {
        {L"a|[10.0]b", {VK_RIGHT}, L"a[10.0]|b"},
        {L"a[10.0]|b", {VK_LEFT}, L"a|[10.0]b"},
        {L"a[10.0]|b", {VK_RIGHT}, L"a[10.0]b|"},
        {L"|[10.0][2]", {VK_RIGHT, VK_RIGHT}, L"[10.0][2]|"},
        {L"a|[10.0]b", {VK_RIGHT}, L"a^[10.0]|b", true},
        {L"a[10.0]|b", {VK_LEFT}, L"a^[10.0]|b", true},
        {L"a[10.0]b|", {VK_LEFT, VK_LEFT, VK_RIGHT}, L"a[10.0]^b|", true},

        {L"a[10.0]|b", {VK_BACK}, L"a|b"},
        {L"a|[10.0]b", {VK_DELETE}, L"a|b"},
        {L"|[10.0]b", {VK_DELETE}, L"|b"},
        {L"^a[10.0]|b", {VK_DELETE}, L"|b"},
        {L"a^[10|.0]b", {VK_DELETE}, L"a^[10|.0]b"}, // a part of it
        {L"a[10.0]b|", {VK_BACK}, L"a[10.0]|"},

        {L"a[10.0]|b", {'X'}, L"a[10.0]x|b"},
        {L"a|[10.0]b", {'X'}, L"ax|[10.0]b"},
        {L"|[10.0]b", {'X'}, L"x|[10.0]b"},
        {L"a[10|.0]b", {'X'}, L"a[10|.0]b"},
        {L"a[10.0]|[2]b", {'X'}, L"a[10.0]x|[2]b"},
        {L"a^[10.0]|b", {'X'}, L"ax|b"},
        {L"a[1^0.0]|b", {'X'}, L"a[1^0.0]|b"},
        {L"a|[10.0]b", {VK_RETURN}, L"a\n|[10.0]b"},
        {L"a\n|[10.0]b", {'X'}, L"a\nx|[10.0]b"},
    };
    for (const Case& each : cases) {
        Show(each.before);
        if (each.shift)
            Input::KeyDown(VK_SHIFT);
        for (const int key : each.keys)
            Press({key});
        if (each.shift)
            Input::KeyUp(VK_SHIFT);
        // The keys have to be worked off before the text is read, and the release of Shift before
        // the next case begins.
        PumpMessages();
        EXPECT_EQ(Shown(), each.after) << "from " << each.before;
    }
}

TEST_F(TextFields, LetTextBesideThemBeWrittenByAnyMeans)
{
    Show(L"a[10.0]|b");
    Type(L"\u00E9"); // which no key writes
    EXPECT_EQ(Shown(), L"a[10.0]\u00E9|b");

    // What is overwritten is no value any more.
    Press({VK_INSERT});
    // With overwriting on, x replaces the 1 and y the 0. The ".0" that remains is ordinary text,
    // so no brackets are shown any more.
    Show(L"a|[10.0]b");
    Type(L"xy");
    EXPECT_EQ(Shown(), L"axy|.0b");
    // The final Insert switches overwriting off again for the rest of the test.
    Press({VK_END, 'Z', VK_INSERT});
    EXPECT_EQ(Shown(), L"axy.0bz|");

    Show(L"a[10.0]|b");
    // Ctrl is held because Ctrl+Tab is the way to write a tab character here.
    Input::KeyDown(VK_CONTROL);
    Press({VK_TAB});
    Input::KeyUp(VK_CONTROL);
    PumpMessages();
    EXPECT_EQ(Shown(), L"a[10.0]\t|b");
}

TEST_F(TextFields, ComeBackWithUndo)
{
    // Deleting a field and typing over it must each be a single undo step: one undo brings back
    // the whole field and leaves nothing more to undo, and redo removes it again.
    for (const auto& [before, key] : {std::pair{L"a[10.0]|b", int(VK_BACK)}, std::pair{L"a^[10.0]|b", int('X')}}) {
        Show(before);
        edit.EmptyUndoBuffer();
        Press({key});
        edit.HandleUndo();
        EXPECT_EQ(Shown(false), L"a[10.0]b");
        EXPECT_FALSE(edit.CanUndo());
        edit.HandleRedo();
        EXPECT_EQ(Shown(false), key == VK_BACK ? L"ab" : L"axb");
    }
}

TEST_F(TextFields, AreSelectedByClicks)
{
    Show(L"iii [10.000] iii|");
    // Halfway between the left edges of a character and its successor, so a click hits the
    // character and not a border between two.
    const auto pointIn = [&](int position) {
        return (edit.GetCharPos(position) + edit.GetCharPos(position + 1)).x / 2;
    };
    const int y = edit.GetCharPos(0).y + 5;
    // The field takes positions 4 to 9, so 6 is well inside it, and one click selects all of it.
    Click(edit, {pointIn(6), y});
    EXPECT_EQ(Shown(), L"iii ^[10.000]| iii");
    Click(edit, {pointIn(1) + 1, y});
    EXPECT_FALSE(edit.IsFieldInSelection());
    Click(edit, {edit.GetCharPos(4).x, y}); // the edge is a place for the caret
    EXPECT_EQ(Shown(), L"iii |[10.000] iii");

    // A selection that ends inside takes in the rest.
    CPoint from(edit.GetCharPos(1).x, y), to(pointIn(6), y);
    // Input::Move works with places on the screen, unlike Click, which takes them relative to the
    // window.
    edit.ClientToScreen(&from);
    edit.ClientToScreen(&to);
    Clock::Advance(1000);
    Input::Move(from);
    Input::Press();
    Input::Move(to);
    Input::Release();
    PumpMessages();
    EXPECT_EQ(Shown(), L"i^ii [10.000]| iii");
}

TEST_F(TextFields, TellWhereTheyAre)
{
    // The characters lie at a 0, first field 1 and 2, second field 3, b 4. Ranges exclude their
    // end, so the first field is {1, 3}.
    Show(L"a[10][2]b|");
    CHARRANGE range;
    EXPECT_TRUE(edit.GetFieldRange(2, range));
    EXPECT_EQ(range, (CHARRANGE{1, 3}));
    EXPECT_TRUE(edit.GetFieldRange(3, range, true));
    EXPECT_EQ(range, (CHARRANGE{3, 4}));
    // Position 3 touches both fields. The last argument decides for the one that ends there
    // instead of the one that begins there.
    EXPECT_TRUE(edit.GetFieldRange(3, range, true, true));
    EXPECT_EQ(range, (CHARRANGE{1, 3}));
    EXPECT_FALSE(edit.GetFieldRange(0, range));
    EXPECT_TRUE(edit.IsSingleCharField(3, 4));
    EXPECT_FALSE(edit.IsSingleCharField(1, 2));

    // Only the 0 of the first field is selected, but the range is widened to the whole field.
    edit.SetSel(2, 3);
    edit.GetSelWithFields(range);
    EXPECT_EQ(range, (CHARRANGE{1, 3}));
    EXPECT_EQ(edit.GetSelectedFieldId(), 10);
    edit.SetSel(1, 4);
    EXPECT_EQ(edit.GetSelectedFieldId(), CPelmRichEdit::kSeveralFields);
    EXPECT_TRUE(edit.SelectionContainsField(20));

    COLORREF highlight;
    CPelmRichEdit::CanHighlightFields(0, 0xFFFFFF, highlight);
    EXPECT_EQ(highlight, RGB(152, 152, 152));
}

TEST_F(TextFields, AreInsertedWithTheLookOfTheTextAround)
{
    Show(L"a|b");
    edit.SetSel(0, 2);
    // 276 twips are 13.8 points, no whole number of half points, so a size that went through the
    // \\fs of rich text would come back changed.
    edit.SetSelectionTwipSize(276);
    edit.SetSel(1, 1);
    edit.EmptyUndoBuffer();
    // A field with an empty value is shown as "----", so that there is something to see and
    // select.
    EXPECT_TRUE(edit.InsertField(NewField(L"")));
    EXPECT_EQ(Shown(), L"a[----]|b");
    Type(L"c");
    edit.SetSel(0, -1);
    EXPECT_EQ(edit.GetSelectionTwipSize(), 276);
    edit.Undo();
    edit.Undo();
    EXPECT_EQ(Shown(false), L"ab");

    EXPECT_FALSE(edit.InsertField(nullptr));
    // Lives on the stack, which works only because a refused insertion does not take the field
    // over.
    KYxTextField withoutData(nullptr, KYxTextField::TextParameter);
    EXPECT_FALSE(edit.InsertField(&withoutData));
}

TEST_F(TextFields, BecomeCodesAndValuesAgain)
{
    Show(L"a[10.0]b|");
    edit.PrepareFieldsForCopy();
    const CString copied = edit.GetTextUC();
    EXPECT_EQ(copied.Left(1) + copied.Right(1), L"ab");
    // In the copied form the value follows the word "text" and one separating character, four
    // letters and one more making 5.
    EXPECT_EQ(copied.Find(L"10.0"), copied.Find(L"text") + 5);
    edit.PrepareFieldsBeforePaste(false);
    EXPECT_EQ(Shown(false), L"a[10.0]b");
    // Turning fields into codes and back must leave no trace in the undo buffer.
    EXPECT_FALSE(edit.CanUndo());
}

TEST_F(TextFields, AreMadeOfPastedLinks)
{
    Show(L"|");
    edit.CRichEditCtrl::ReplaceSel(L"HYPERLINK \"https://a.org/x;y|z\"<one>HYPERLINK \"two\"<\"2\">!");
    // The range stops before the "!", which therefore remains plain text. Both links lie in one
    // protected stretch with the same id and still have to become two fields.
    edit.ProtectFieldText(0, int(edit.GetTextLength()) - 1, true, 10);
    edit.PrepareHyperlinkFieldsBeforePaste();
    EXPECT_EQ(Shown(false), L"[<one>][<\"2\">]!");
    ASSERT_EQ(fields.size(), 2u);
    // The address may contain ';' and '|' and must arrive uncut.
    EXPECT_EQ(fields[0]->GetFieldInfo()->secondText, L"https://a.org/x;y|z");
    EXPECT_EQ(fields[1]->GetFieldInfo()->firstText, L"\"2\"");
}

} // namespace
