// The text control on its own: text with exact heights in and out, its limits, and stacks as objects in the text.
#include "Control/MTextEditor/MTextEditorDialog.h"
#include "Control/MTextEditor/MTextEditorState.h"
#include "Control/MTextEditor/RememberSelection.h"
#include "Stage.h"

#include <gtest/gtest.h>

#include <map>

namespace {

// Two controls live side by side under one stage, which gathers the notification codes that they
// send. Most tests prepare text and formats in edit; where rich text is at stake they load its
// output into other and compare both position by position, so only what the rich text itself
// carries can arrive. Codes pile up until TakeCodes fetches them, and the undo history grows with
// each edit, so a test that measures either clears it right before the step in question. The later
// tests replace stretches of text by stack objects, each of which counts as one position.
class TextControl : public testing::Test
{
protected:
    TextControl()
    {
        Create(edit, 7);
        Create(other, 8);
    }

    void Create(CPelmRichEdit& control, int id)
    {
        control.Create(WS_CHILD | WS_VISIBLE | ES_MULTILINE, CRect(0, 0, 300, 200), &stage, id);
    }
    // Selects everything and replaces it, so objects and text of an earlier round go too, and the
    // caret stands behind the new text afterwards.
    void Put(const CString& text)
    {
        edit.SetSel(0, -1);
        edit.ReplaceSel(text.GetString());
    }
    // Only the size is in the mask, so bold, offset and field marks of the range stay as they are.
    // An empty range sets the height for text still to be typed there.
    void SetHeight(CHARRANGE range, int twips)
    {
        CHARFORMAT2W format;
        format.dwMask = CFM_SIZE;
        format.yHeight = twips;
        edit.SetCharFormat(range, format);
    }
    // Asks for exactly one character, so the answer can't be a mixture of several formats.
    static CHARFORMAT2W FormatAt(const CPelmRichEdit& control, int position)
    {
        CHARFORMAT2W format;
        control.GetCharFormat({position, position + 1}, format);
        return format;
    }
    CHARRANGE Selection() const
    {
        CHARRANGE range;
        edit.GetSel(range);
        return range;
    }
    std::shared_ptr<IQojRichEditSpecialChar> InsertStack(const CString& text, int percent = 70)
    {
        return edit.InsertSpecialCharObject(kStackObjectClass, text, percent);
    }

    Stage stage;
    CPelmRichEdit edit, other;
};

TEST_F(TextControl, HandsOnExactHeights)
{
    CString text;
    for (int i = 0; i < 12; ++i)
        text += wchar_t(L'a' + i);
    Put(text);
    // The heights run from 229 to 240 twips. The \fs of rich text counts half points of 10 twips,
    // so it could tell only 230 and 240 exactly; the ten others must survive by another way.
    for (int i = 0; i < 12; ++i)
        SetHeight({i, i + 1}, 229 + i);
    // The field covers positions 4 and 5. Its id is kept in the kerning of these characters, which
    // is where the loop at the end looks for it.
    const uint16_t id = edit.ProtectFieldText(4, 6, true, 20);
    // Undo history, modified flag and codes start out empty, so that the checks after GetRichText
    // show that reading leaves no trace in any of them.
    edit.EmptyUndoBuffer();
    edit.SetModify(FALSE);
    stage.TakeCodes();

    CString rtf;
    ASSERT_TRUE(edit.GetRichText(rtf));
    EXPECT_FALSE(edit.CanUndo());
    EXPECT_FALSE(edit.GetModify());
    EXPECT_EQ(stage.TakeCodes(), std::vector<int>());

    // False although the text is loaded in full: the result is true in CutsTextAtItsLimit, where
    // the text doesn't fit.
    EXPECT_FALSE(other.SetRichText(rtf));
    EXPECT_EQ(other.GetTextUC(), text);
    for (const CPelmRichEdit* each : {&edit, &other})
        for (int i = 0; i < 12; ++i) {
            EXPECT_EQ(FormatAt(*each, i).yHeight, 229 + i);
            EXPECT_EQ(FormatAt(*each, i).wKerning, i == 4 || i == 5 ? id : 0);
        }
}

TEST_F(TextControl, KeepsTheHeightOfTextThatIsStillToBeWritten)
{
    // The control is empty, so the height belongs to no character yet, only to the place where
    // typing would start.
    SetHeight({0, 0}, 276);
    CString rtf;
    edit.GetRichText(rtf);
    other.SetRichText(rtf);
    // Type names no control; its keys go to the one that has the focus.
    other.SetFocus();
    Type(L"x");
    EXPECT_EQ(FormatAt(other, 0).yHeight, 276);
}

TEST_F(TextControl, LoadsInOneStepAndTellsOnce)
{
    Put(L"12");
    SetHeight({0, 2}, 233);
    CString rtf;
    edit.GetRichText(rtf);
    // The rich text was taken before, so edit can now serve as the target as well. The selection
    // of 1 to 2 is the "l" of "old", which the load replaces.
    Put(L"old");
    edit.EmptyUndoBuffer();
    edit.SetSel(1, 2);
    // These two codes may come more than once during a load and are of no interest here; what is
    // left must be a single EN_CHANGE.
    stage.ignored = {EN_SELCHANGE, EN_UPDATE};
    stage.TakeCodes();
    edit.SetRichText(rtf, true);
    EXPECT_EQ(edit.GetTextUC(), L"o12d");
    EXPECT_EQ(stage.TakeCodes(), std::vector<int>{EN_CHANGE});
    // One step back restores everything and empties the history, so the exact height of 233 must
    // not have cost an undo step of its own.
    edit.Undo();
    EXPECT_EQ(edit.GetTextUC(), L"old");
    EXPECT_FALSE(edit.CanUndo());

    // Text that doesn't begin as rich text goes in as it stands, braces included.
    edit.SetRichText(L"{plain}");
    EXPECT_EQ(edit.GetTextUC(), L"{plain}");
}

TEST_F(TextControl, CutsTextAtItsLimit)
{
    CString text;
    // Each round adds 99 letters and a paragraph end, so 400 rounds give 40000 characters, more
    // than the default limit.
    while (text.GetLength() < 40000)
        text += CString(L'x', 99) + L"\r";
    EXPECT_TRUE(edit.SetRichText(text));
    EXPECT_EQ(edit.GetTextLength(), CPelmRichEdit::kDefaultTextLimit);
    // The new limit of 10 falls inside the selection of 5 to 20, so text and selection are both
    // cut there, which leaves 5 to 10. The call returns the limit that held before.
    edit.SetSel(5, 20);
    EXPECT_EQ(edit.SetTextLimit(10), CPelmRichEdit::kDefaultTextLimit);
    EXPECT_EQ(edit.GetTextUC(), CString(L'x', 10));
    EXPECT_EQ(Selection(), (CHARRANGE{5, 10}));
    // Zero doesn't mean an empty text; it brings the default limit back.
    edit.SetTextLimit(0);
    EXPECT_EQ(edit.GetTextLimit(), CPelmRichEdit::kDefaultTextLimit);
}

TEST_F(TextControl, ScrollBarFollowsTheText)
{
    edit.ModifyStyle(0, WS_VSCROLL);
    const CString lines(std::wstring(60, L'\r'));
    // Asks the control anew at each call, so every check sees the range as it is after the latest
    // change.
    const auto info = [&] {
        SCROLLINFO found;
        edit.GetScrollInfo(SB_VERT, &found);
        return found;
    };
    Put(lines);
    edit.UpdateWindow();
    EXPECT_GT(info().nMax, 400);
    Put(L"one line");
    edit.UpdateWindow();
    EXPECT_LT(info().nMax, 200);

    Put(lines);                              // the caret is at its end
    // One page up from the end of 61 lines is still far from the top. A position above 0 therefore
    // shows that the control had laid out its lines and followed the caret without a paint.
    edit.SendMessage(WM_VSCROLL, SB_PAGEUP); // before anything is drawn
    EXPECT_GT(info().nPos, 0);
}

TEST_F(TextControl, MakesItselfADialogUntilItGetsOne)
{
    // The first call makes the dialog and the second must return the same one, so callers may ask
    // as often as they like. Its owner leads on to the stage, the parent of the control.
    CMTextEditorDialog* own = edit.GetParentDialog();
    ASSERT_TRUE(own);
    EXPECT_EQ(edit.GetParentDialog(), own);
    EXPECT_EQ(own->GetMainControl(), &edit);
    EXPECT_EQ(own->GetOwner()->GetParentDialog(), &stage);
    // From here on own is no longer the dialog of edit, and the test doesn't touch it again.
    edit.SetParentDialog(other.GetParentDialog());
    EXPECT_EQ(edit.GetParentDialog(), other.GetParentDialog());
}

TEST_F(TextControl, BringsInsertedTextIntoItsForm)
{
    edit.GetTextEditorState()->SetMaximumTwipSize(400);
    edit.SetParagraphAlignment(ParagraphAlignment::Centered, 0);
    // The \fs80 means 80 half points, which is 800 twips and twice the maximum set above. Indents,
    // the tab stop and the tab itself are also things that the form doesn't allow.
    CString rtf = L"{\\rtf1{\\fonttbl{\\f0 Arial;}}\\pard\\li300\\ri200\\tx500\\f0\\fs80 a\\tab b\\par c}";
    // Works on the string in place, with the maximum and the alignment of edit; other is there
    // only to show the outcome. The tab becomes a space and \par a paragraph end.
    EXPECT_FALSE(edit.EnforceFormattingRequirements(rtf));
    other.SetRichText(rtf);
    EXPECT_EQ(other.GetTextUC(), L"a b\rc");
    EXPECT_EQ(FormatAt(other, 0).yHeight, 400);
    other.SetSel(0, -1);
    PARAFORMAT2 paragraph;
    other.GetParaFormat(paragraph);
    EXPECT_EQ(paragraph.dxRightIndent, 0);
    EXPECT_EQ(paragraph.dxStartIndent, 0);
    EXPECT_EQ(paragraph.cTabCount, 0);
    EXPECT_EQ(other.GetSelectionParagraphAlignment(), ParagraphAlignment::Centered);
}

TEST_F(TextControl, ReplacesTextUnderTheSelection)
{
    struct Case
    {
        CHARRANGE before;
        CHARRANGE after; // "cd" of "abcdef" has become "1234"
    };
    // The text grows by 2 behind position 4, so 5 to 6 becomes 7 to 8. Position 3 vanishes with
    // "cd": an end there falls back to 2, the start of the new text, while a start or a caret
    // there goes to 6, behind it.
    const Case cases[] = {{{0, 1}, {0, 1}}, {{5, 6}, {7, 8}}, {{4, 4}, {6, 6}}, {{0, 3}, {0, 2}},
                          {{3, 6}, {6, 8}}, {{3, 3}, {6, 6}}, {{0, 6}, {0, 8}}};
    for (const Case& each : cases) {
        Put(L"abcdef");
        edit.SetSel(each.before);
        edit.ReplaceMid(2, 2, L"1234");
        EXPECT_EQ(edit.GetTextUC(), L"ab1234ef");
        EXPECT_EQ(Selection(), each.after) << each.before.cpMin << ' ' << each.before.cpMax;
    }
}

TEST_F(TextControl, LeavesFieldsAloneWhenItSearchesAndEscapes)
{
    // The field will be 6 to 9, the "{x}". Outside of it stand a backslash at 1, braces at 2 and
    // 4, and a last backslash at 10.
    Put(L"a\\{b} {x} \\");
    edit.ProtectFieldText(6, 9, true, 10);
    // The only opening brace from 3 onwards is that of the field, so nothing is found. From 0 the
    // search meets the one at 2.
    EXPECT_TRUE(edit.FindString(L"{", FR_DOWN, 3, -1) == 0);
    EXPECT_TRUE(edit.FindString(L"{", FR_DOWN, 0, -1));
    EXPECT_EQ(Selection(), (CHARRANGE{2, 3}));
    // Backslashes must be doubled before braces get theirs, or the new ones would be doubled too.
    // The closing braces come last, so a single undo takes back just these.
    edit.EscapeSymbolFontBackslashes();
    EXPECT_EQ(edit.GetTextUC(), L"a\\\\\\{b\\} {x} \\\\");
    edit.Undo(); // the closing braces
    EXPECT_EQ(edit.GetTextUC(), L"a\\\\\\{b} {x} \\\\");

    // What takes the place of a field is text.
    const int field = edit.GetTextUC().Find(L"{x}");
    edit.SetSel(field, field + 3);
    // New text usually takes the format of what it replaces, which here includes the mark of the
    // field; that mark must not pass to the "y".
    edit.ReplaceSel(L"y", TRUE);
    EXPECT_FALSE(CPelmRichEdit::IsField(FormatAt(edit, field)));
}

TEST_F(TextControl, RemembersSelectionAndTypingFormat)
{
    Put(L"abc");
    edit.SetSel(3, 3);
    CHARFORMAT2W bold;
    // CFM_BOLD and CFE_BOLD have the same value, so one constant serves as mask and as effect.
    bold.dwMask = bold.dwEffects = CFM_BOLD;
    edit.SetSelectionCharFormat(bold);
    {
        const CRememberSelection outer(edit);
        EXPECT_TRUE(edit.IsChangingSelectionTemporarily());
        // The inner one ends first and must not end the temporary state of the outer one. Neither
        // may lose the bold of the caret, which no character holds yet.
        const CRememberSelection inner(edit);
    }
    EXPECT_FALSE(edit.IsChangingSelectionTemporarily());
    edit.SetFocus();
    Type(L"d");
    EXPECT_TRUE(FormatAt(edit, 3).dwEffects & CFE_BOLD);
}

// --- Stacks ---------------------------------------------------------------------------------------------------------

TEST_F(TextControl, StacksLookLikeTheTextAroundThem)
{
    Put(L"5 1/2 mm");
    SetHeight({0, 8}, 276);
    edit.SetSel(2, 5);
    const auto stack = InsertStack(L"1/2");
    ASSERT_TRUE(stack);
    // The three characters of "1/2" became one position: 8 - 3 + 1 = 6.
    EXPECT_EQ(edit.GetTextLength(), 6);
    // The stack keeps the full height of the line and its percentage apart, so a new height leaves
    // the 70 percent alone.
    EXPECT_EQ(stack->GetHeight(), 276);
    EXPECT_EQ(stack->GetFont().SizePercent(), 70);
    EXPECT_EQ(edit.GetSpecialCharObjectAt(2), stack);
    EXPECT_FALSE(edit.GetSpecialCharObjectAt(3));

    SetHeight({0, 6}, 400);
    // A change of format doesn't reach the object by itself; this call brings the height of the
    // text into the stack. SynchronizeSpecialCharObjects goes the other way, from stack to text.
    edit.ReformatSpecialCharObjects(0);
    EXPECT_EQ(stack->GetHeight(), 400);
    EXPECT_EQ(stack->GetFont().SizePercent(), 70);
    stack->SetHeight(300);
    edit.SynchronizeSpecialCharObjects();
    EXPECT_EQ(FormatAt(edit, 2).yHeight, 300);

    CString rtf;
    edit.GetRichText(rtf);
    other.SetRichText(rtf);
    ASSERT_TRUE(other.GetSpecialCharObjectAt(2));
    EXPECT_EQ(other.GetSpecialCharObjectAt(2)->GetText(), L"1/2");

    edit.Undo();
    edit.Undo();
    edit.Undo();
    EXPECT_EQ(edit.GetTextUC(), L"5 1/2 mm");
    // A class that nobody has registered gives no object.
    EXPECT_FALSE(edit.InsertSpecialCharObject(JAxGUID::FromName("nothing"), L"1/2", 70));
}

TEST_F(TextControl, StacksAreWrittenAsRichText)
{
    struct Case
    {
        const wchar_t* text;
        // 0 leaves the text as it is, 1 escapes it for rich text, and 3 escapes it for the code of
        // a model's text first and then for rich text. With 3 a single backslash thus becomes two
        // and then four.
        int escape;
        const wchar_t* source;
        // Characters that the reader sees once the escapes of rich text are undone. With 3, "{;}"
        // is the code \{\;\} and so counts 6.
        int shown;
    };
    const Case cases[] = {
        {L"1/2", 3, L"1/2", 3},
        {L"a\\b", 0, L"a\\b", 3},
        {L"a\\b", 1, L"a\\\\b", 3},
        {L"a\\b", 3, L"a\\\\\\\\b", 4},
        {L"\u00B11#2", 3, L"\\u177?1#2", 4},
        {L"{;}", 0, L"{;}", 3},
        {L"{;}", 1, L"\\{;\\}", 3},
        {L"{;}", 3, L"\\\\\\{\\\\;\\\\\\}", 6},
    };
    const auto stack = InsertStack(L"");
    for (const Case& each : cases) {
        stack->SetText(each.text);
        EXPECT_EQ(edit.ConvertSpecialCharObjectToString(*stack, each.escape), each.source);
        // The count belongs to the conversion just made, so it has to be read before the next one.
        EXPECT_EQ(edit.StackCharCount(), each.shown) << ToUtf8(each.source);
        // The source shows as many characters as it says.
        if (each.escape) {
            // Without escapes, braces and backslashes would be taken for rich text commands, so
            // the unescaped cases are left out. The space after \rtf1 ends that word and isn't
            // text.
            other.SetRichText(L"{\\rtf1 " + CString(each.source) + L"}");
            EXPECT_EQ(other.GetTextLength(), each.shown) << ToUtf8(each.source);
        }
    }
}

TEST_F(TextControl, TextTakesThePlaceOfEveryStack)
{
    const std::map<COurCopySpecialCharEnumerator::EForm, const wchar_t*> cases = {
        {COurCopySpecialCharEnumerator::RichText, L"1/2 and {3}#4!"},
        {COurCopySpecialCharEnumerator::MultiLineText, L"{\\H0.5x;\\S1/2;} and {\\H0.7x;\\S\\{3\\}#4;}!"}};
    for (const auto& [form, expected] : cases) {
        Put(L"");
        SetHeight({0, 0}, 200);
        InsertStack(L"1/2", 50);
        edit.SetSel(1, 1);
        edit.ReplaceSel(L" and !");
        // The first stack is position 0 and " and " takes 1 to 5, so 6 is right before the
        // exclamation mark.
        edit.SetSel(6, 6);
        InsertStack(L"{3}#4");
        COurCopySpecialCharEnumerator replace(form);
        edit.EnumSpecialCharObjects(replace, 0);
        EXPECT_EQ(edit.GetTextUC(), expected);
        const bool isCode = form == COurCopySpecialCharEnumerator::MultiLineText;
        // Text that came as code carries the offset as its mark; plain text, and the words between
        // two stacks, must not.
        EXPECT_EQ(FormatAt(edit, 0).yOffset, isCode ? kStackMarkerOffset : 0);
        EXPECT_EQ(FormatAt(edit, 0).yHeight, 200);
        const int between = edit.GetTextUC().Find(L"and");
        EXPECT_EQ(FormatAt(edit, between).yOffset, 0);
    }
}

TEST_F(TextControl, OtherObjectsDontComeInWithText)
{
    // Static, since GetClassId of the local struct copies it, and a local class can't do that with
    // an automatic variable of the function around it.
    static constexpr JAxGUID kClass = JAxGUID::FromName("Picture");
    struct Picture : TextObject
    {
        SIZE GetSize() const override { return {5, 5}; }
        void Draw(HDC, const RECT&, bool) override {}
        JAxGUID GetClassId() const override { return kClass; }
    };
    // The class has to be known while rich text is read, or no control could make a picture from
    // it.
    const TextObjectClass pictures(kClass, [] { return std::make_shared<Picture>(); });
    CRichEditCtrl plain;
    plain.Create(WS_CHILD | ES_MULTILINE, CRect(0, 0, 300, 200), &stage, 9);
    plain.GetIRichEditOle()->InsertObject({REO_CP_SELECTION, kClass, std::make_shared<Picture>()});
    const CString rtf = FromUtf8(plain.StreamOut(SF_RTF));
    // Reading back replaces the whole content, so the count stays 1. It proves that the rich text
    // really carries the picture, and that the space in edit below is the control's own doing.
    plain.StreamIn(SF_RTF, ToUtf8(rtf));
    EXPECT_EQ(plain.GetIRichEditOle()->GetObjectCount(), 1);
    edit.SetRichText(rtf);
    EXPECT_EQ(edit.GetTextUC(), L" ");
}

} // namespace
