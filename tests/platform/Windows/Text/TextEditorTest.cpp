/*
 * Drives the text editor without a window: keys, characters and mouse actions are passed as calls,
 * and the text, selection, lines and scroll position are checked afterwards. Editor below is both
 * the host that receives the notices and the owner of the TextEditor. It turns a short notation
 * into text and selection when it is made, and Show turns the state back into that notation.
 * Positions given as numbers count the characters of the document, including those of a line
 * break. The second half works with formats, for which RichSetup makes a line break one character
 * long.
 */
#include "Windows/Text/TextEditor.h"
#include "Windows/System/Clipboard.h"

namespace {

// Counts what the editor reports. Protected text may not be changed unless a test allows it.
struct Host : TextEditorHost
{
    void OnTextRepaint() override {}
    void OnTextChange(bool text, bool selection) override
    {
        // A call may report both kinds or one of them, so each flag adds 0 or 1.
        textChanges += text;
        selectionChanges += selection;
    }
    void OnTextFull() override { ++full; }
    void OnTextRefused() override { ++refused; }
    bool MayChangeProtected(CHARRANGE) override { return mayChangeProtected; }

    int textChanges = 0, selectionChanges = 0, full = 0, refused = 0;
    bool mayChangeProtected = false;
};

// Texts are written with the caret as "|" and the other end of the selection as "^"; "/" is a line break.
class Editor : public Host
{
public:
    // Sets up the editor first, then the text, then the selection, as the text depends on the line
    // break and the selection on the text.
    explicit Editor(std::wstring text = L"|", TextEditorSetup setup = {}) : editor(*this)
    {
        // A "/" in the text is enough to make the editor multi-line.
        setup.isMultiLine |= text.find(L'/') != text.npos;
        editor.SetUp(setup, {400, 200});
        // Has to come before the marks are looked up, since a line break may be longer than the
        // "/" that stands for it.
        for (size_t at; (at = text.find(L'/')) != text.npos;)
            text.replace(at, 1, setup.lineBreak);
        std::wstring plain = text;
        std::erase_if(plain, [](wchar_t c) { return c == L'|' || c == L'^'; });
        editor.SetText(plain);
        // A missing "^" gives npos, which becomes -1 as an int and means that nothing is selected.
        const int caret = int(text.find(L'|')), anchor = int(text.find(L'^'));
        // The mark that stands first shifts the other by one, which is taken off again. In
        // "a^bc|d" they are at 1 and 4, so the selection goes from 1 to 3.
        if (anchor < 0)
            editor.Select(caret, caret);
        else
            editor.Select(anchor - (anchor > caret), caret - (caret > anchor));
        // Forgets what the setup itself has reported. Just the Host part is assigned, so the
        // editor stays. It also resets mayChangeProtected, which a test must therefore set after
        // this.
        static_cast<Host&>(*this) = {};
    }

    std::wstring Show() const
    {
        std::wstring text = editor.GetText();
        const CHARRANGE selection = editor.Selection();
        // With nothing selected this is true, so that the single mark is "|".
        const bool isCaretFirst = editor.Caret() == selection.cpMin;
        // The rear mark goes in first, as the front one would shift its place.
        if (selection.cpMin != selection.cpMax)
            text.insert(selection.cpMax, isCaretFirst ? L"^" : L"|");
        text.insert(selection.cpMin, isCaretFirst ? L"|" : L"^");
        const std::wstring& lineBreak = editor.Setup().lineBreak;
        // Only now, because the places of the selection count the real line breaks.
        for (size_t at; (at = text.find(lineBreak)) != text.npos;)
            text.replace(at, lineBreak.size(), L"/");
        return text;
    }

    void Type(std::wstring_view text)
    {
        // One character at a time, as from a keyboard; "\b" is the backspace key.
        for (const wchar_t character : text)
            editor.OnCharacter(character);
    }

    void Resize(SIZE size) { editor.SetUp(editor.Setup(), size); }
    void TypeWithControl(std::string_view letters)
    {
        // Control and a letter arrive as a number: A is 1 and Z is 26.
        for (const char letter : letters)
            editor.OnCharacter(wchar_t(letter - 'A' + 1));
    }

    TextEditor editor;
};

// kPlain stands for a missing shift as well as for a missing control key.
constexpr bool kShift = true, kControl = true, kPlain = false;

TEST(TextEditor, KeysMoveTheCaretAndDelete)
{
    struct Case
    {
        const wchar_t* before;
        int key;
        bool shift, control;
        const wchar_t* after;
    };
    // Without shift, an arrow key leaves a selection at the end to which it points. A line break
    // is passed or deleted in one step. Lines that are compared by column consist of the letter
    // "i", so that equal counts are equal widths. Where there is no line below, the down key goes
    // to the end of the text.
    const Case cases[] = {
        {L"ab|cd", VK_LEFT, kPlain, kPlain, L"a|bcd"},
        {L"|ab", VK_LEFT, kPlain, kPlain, L"|ab"},
        {L"a^bc|d", VK_LEFT, kPlain, kPlain, L"a|bcd"},
        {L"a|bc^d", VK_RIGHT, kPlain, kPlain, L"abc|d"},
        {L"a|bcd", VK_RIGHT, kShift, kPlain, L"a^b|cd"},
        {L"a^b|cd", VK_LEFT, kShift, kPlain, L"a|bcd"},
        {L"ab|/cd", VK_RIGHT, kPlain, kPlain, L"ab/|cd"},
        {L"ab/|cd", VK_LEFT, kPlain, kPlain, L"ab|/cd"},

        {L"|d0 * (len_2)", VK_RIGHT, kPlain, kControl, L"d0 |* (len_2)"},
        {L"d0 * |(len_2)", VK_RIGHT, kPlain, kControl, L"d0 * (|len_2)"},
        {L"d0 * (len_2|)", VK_LEFT, kPlain, kControl, L"d0 * (|len_2)"},
        {L"d0   |*", VK_LEFT, kShift, kControl, L"|d0   ^*"},

        {L"ab/cd|ef/gh", VK_HOME, kPlain, kPlain, L"ab/|cdef/gh"},
        {L"ab/cd|ef/gh", VK_END, kShift, kPlain, L"ab/cd^ef|/gh"},
        {L"ab/cd|ef/gh", VK_HOME, kPlain, kControl, L"|ab/cdef/gh"},
        {L"ab/cd|ef/gh", VK_END, kPlain, kControl, L"ab/cdef/gh|"},
        {L"iiii/iii|/ii", VK_DOWN, kPlain, kPlain, L"iiii/iii/ii|"},
        {L"iiii/iii|/ii", VK_UP, kPlain, kPlain, L"iii|i/iii/ii"},
        {L"a/b/c|", VK_PRIOR, kPlain, kPlain, L"a|/b/c"},
        {L"a|b", VK_DOWN, kPlain, kPlain, L"ab|"},

        {L"a|bc", VK_DELETE, kPlain, kPlain, L"a|c"},
        {L"a|/b", VK_DELETE, kPlain, kPlain, L"a|b"},
        {L"a^b|c", VK_DELETE, kPlain, kPlain, L"a|c"},
        {L"|width * 2", VK_DELETE, kPlain, kControl, L"|* 2"},
        {L"ab|", VK_DELETE, kPlain, kPlain, L"ab|"},
    };
    for (const Case& each : cases) {
        Editor edit(each.before);
        EXPECT_TRUE(edit.editor.OnKey(each.key, each.shift, each.control));
        EXPECT_EQ(edit.Show(), each.after) << "key " << each.key;
    }
    // A key that the editor doesn't use is handed back, so that others can have it.
    EXPECT_FALSE(Editor().editor.OnKey(VK_F1, false, false));
}

TEST(TextEditor, MovingThroughShortLinesKeepsTheColumn)
{
    // The column is that of the fifth "i". The short line can't offer it, but it must be
    // remembered for the line after that.
    Editor edit(L"iiiii|/i/iiiiiii");
    edit.editor.OnKey(VK_DOWN, false, false);
    EXPECT_EQ(edit.Show(), L"iiiii/i|/iiiiiii");
    edit.editor.OnKey(VK_DOWN, false, false);
    EXPECT_EQ(edit.Show(), L"iiiii/i/iiiii|ii");
}

TEST(TextEditor, TypingReplacesTheSelectionAndIsUndoneTogether)
{
    Editor edit(L"25^ mm|");
    edit.Type(L" in");
    EXPECT_EQ(edit.Show(), L"25 in|");
    // One report for each character: removing " mm" and putting in the first one is a single
    // change.
    EXPECT_EQ(edit.textChanges, 3);
    edit.Type(L"\b\b");
    EXPECT_EQ(edit.Show(), L"25 |");

    // The two backspaces are one step, and so is the typing.
    edit.TypeWithControl("Z");
    EXPECT_EQ(edit.Show(), L"25 in|") << "the next letter comes behind it";
    edit.TypeWithControl("Z");
    // The step that replaced a selection also brings the selection back.
    EXPECT_EQ(edit.Show(), L"25^ mm|");
    edit.TypeWithControl("Z");
    // Nothing is left to undo, and the user is told.
    EXPECT_EQ(edit.refused, 1);

    edit.TypeWithControl("YY");
    EXPECT_EQ(edit.Show(), L"25 |");
    EXPECT_FALSE(edit.editor.CanRedo());
}

TEST(TextEditor, ClipboardKeys)
{
    Editor edit(L"a^bc|d");
    edit.TypeWithControl("C");
    EXPECT_EQ(GetClipboardText(), L"bc");
    edit.TypeWithControl("X");
    EXPECT_EQ(edit.Show(), L"a|d");
    // Shift and Insert paste like control and V, so "bc" comes in twice.
    edit.editor.OnKey(VK_INSERT, true, false);
    edit.TypeWithControl("V");
    EXPECT_EQ(edit.Show(), L"abcbc|d");
    edit.TypeWithControl("A");
    EXPECT_EQ(edit.Show(), L"^abcbcd|");

    // Three lines with two kinds of line breaks. A single line takes the text up to the first
    // break, and several lines take all of it with breaks of one kind.
    SetClipboardText(L"first\nsecond\r\nthird");
    Editor oneLine(L"[|]"), lines(L"/|");
    oneLine.editor.Paste();
    EXPECT_EQ(oneLine.Show(), L"[first|]");
    lines.editor.Paste();
    EXPECT_EQ(lines.Show(), L"/first/second/third|");
}

TEST(TextEditor, SetupRestrictsWhatIsEntered)
{
    TextEditorSetup setup;
    setup.takesOnlyDigits = true;
    Editor digits(L"|", setup);
    digits.Type(L"1a2-");
    EXPECT_EQ(digits.Show(), L"12|");
    // The "a" and the "-".
    EXPECT_EQ(digits.refused, 2);
    digits.editor.ReplaceSelection(L"x", true);
    EXPECT_EQ(digits.Show(), L"12x|") << "the program may write what it likes";

    setup = {};
    setup.isReadOnly = true;
    Editor readOnly(L"a|b", setup);
    // Neither typing, backspace nor the delete key may get through.
    readOnly.Type(L"x\b");
    readOnly.editor.OnKey(VK_DELETE, false, false);
    EXPECT_EQ(readOnly.Show(), L"a|b");

    setup = {};
    setup.password = L'*';
    SetClipboardText(L"old");
    Editor password(L"^secret|", setup);
    // Copying would give the password away, and cutting must not delete what it couldn't copy.
    password.TypeWithControl("CX");
    EXPECT_EQ(GetClipboardText(), L"old");
    EXPECT_EQ(password.editor.GetText(), L"secret");

    setup = {};
    setup.letterCase = LetterCase::Upper;
    Editor upper(L"|", setup);
    upper.Type(L"aé");
    EXPECT_EQ(upper.Show(), L"AÉ|");
}

TEST(TextEditor, LimitCutsWhatIsEnteredButNotWhatIsSet)
{
    Editor edit(L"ab|");
    edit.editor.SetLimit(4);
    // There is room for "c" and "d", and "e" is reported as too much.
    edit.Type(L"cde");
    EXPECT_EQ(edit.Show(), L"abcd|");
    EXPECT_EQ(edit.full, 1);
    edit.editor.Select(1, 3);
    // The two selected characters make room for two of the five; what stands behind them is kept.
    // The limit holds here even though the program writes.
    edit.editor.ReplaceSelection(L"12345", true);
    EXPECT_EQ(edit.Show(), L"a12|d");
    edit.editor.SetText(L"longer than that");
    EXPECT_EQ(edit.editor.GetText(), L"longer than that");
}

TEST(TextEditor, MouseSelectsCharactersAndWords)
{
    Editor edit(L"|one two_2 three");
    // Turns a character into the point where it is shown, so the test doesn't depend on the widths
    // of a font.
    const auto at = [&](int character) { return edit.editor.PointOf(character); };
    edit.editor.OnPress(at(2), false);
    edit.editor.OnDrag(at(5));
    EXPECT_EQ(edit.Show(), L"on^e t|wo_2 three");
    // The true extends the selection from where the first press was, at 2, to the other side.
    edit.editor.OnPress(at(1), true);
    EXPECT_EQ(edit.Show(), L"o|n^e two_2 three");
    edit.editor.OnDoubleClick(at(6));
    EXPECT_EQ(edit.Show(), L"one ^two_2| three");
    // After a double click, dragging goes on by whole words.
    edit.editor.OnDrag(at(12));
    EXPECT_EQ(edit.Show(), L"one ^two_2 three|");
    // To the left as well, and the word that was clicked stays selected as a whole, so the fixed
    // end moves behind it.
    edit.editor.OnDrag(at(1));
    EXPECT_EQ(edit.Show(), L"|one two_2^ three");
    Editor value(L"|d0 + 72,5 mm");
    value.editor.OnDoubleClick(value.editor.PointOf(8));
    EXPECT_EQ(value.Show(), L"d0 + ^72,5| mm"); // all of the number
}

TEST(TextEditor, WrappedLinesFollowTheWidth)
{
    TextEditorSetup setup;
    setup.isMultiLine = setup.wraps = true;
    Editor edit(L"|aaaa bbbb cccc", setup);
    // The width of "aaaa ". One and a half times that holds one word but not two.
    const int word = edit.editor.PointOf(5).x;
    edit.Resize({word + word / 2, 200});
    const TextFlow& flow = edit.editor.Flow();
    ASSERT_EQ(flow.LineCount(), 3);
    EXPECT_EQ(flow.LineStart(1), 5);
    // 9 is the space behind "bbbb", which still belongs to that line, while the next one begins at
    // 10.
    EXPECT_EQ(flow.LineAt(9), 1);
    edit.editor.OnKey(VK_END, false, false);
    // The end of a wrapped line lies in front of its space; behind it the caret would be in the
    // next line.
    EXPECT_EQ(edit.Show(), L"aaaa| bbbb cccc");
    edit.editor.OnKey(VK_DOWN, false, false);
    EXPECT_EQ(edit.Show(), L"aaaa bbbb| cccc");
    edit.Resize({1000, 200});
    EXPECT_EQ(flow.LineCount(), 1);
}

TEST(TextEditor, ScrollsToTheCaret)
{
    Editor wide(L"|");
    wide.Resize({50, 20});
    wide.Type(L"a text much wider than its control");
    EXPECT_GT(wide.editor.ScrollPosition().x, 0);
    // The caret must have been scrolled into the 50 pixels that are visible.
    EXPECT_LT(wide.editor.PointOf(wide.editor.Caret()).x, 50);
    wide.Resize({1000, 20});
    EXPECT_EQ(wide.editor.ScrollPosition().x, 0) << "now there is room for all";
    wide.Resize({50, 20});
    wide.editor.OnKey(VK_END, false, false);
    wide.editor.OnKey(VK_HOME, false, false);
    EXPECT_EQ(wide.editor.ScrollPosition().x, 0);

    TextEditorSetup page;
    page.align = TextLayout::Align::Center;
    // The line is far wider than the text, so centring leaves much empty room on both sides.
    page.lineWidth = 5000;
    Editor centered(L"a text much wider than its control|", page);
    centered.Resize({90, 20});
    centered.editor.ScrollTo({0, 0});
    EXPECT_EQ(centered.editor.PointOf(0).x, 0) << "not into the empty room beside the text";
    centered.editor.ScrollTo({5000, 0});
    // The last column of the 90 that are visible: scrolling stops where the caret at the end of
    // the text can just be seen.
    EXPECT_EQ(centered.editor.PointOf(centered.editor.Caret()).x, 89);

    Editor high(L"|1/2/3/4/5/6/7/8");
    const int line = high.editor.Flow().LineHeight();
    high.Resize({100, 3 * line});
    high.editor.OnKey(VK_END, false, true);
    EXPECT_EQ(high.editor.FirstVisibleLine(), 5);
    // A positive number goes up, here by one line for each step.
    high.editor.OnWheel(2);
    EXPECT_EQ(high.editor.FirstVisibleLine(), 3);
}

// What edits do to the lines must be what a fresh look at the text gives.
TEST(TextEditor, LinesStayRightWhateverChanges)
{
    Editor edit(L"|/");
    // The "/" was needed only to make the editor multi-line.
    edit.editor.SetText(L"");
    uint32_t random = 1;
    // A fixed start gives the same numbers in each run, so a failure can be repeated from its
    // index. The lowest bits of such a generator repeat soon and are shifted out, which also keeps
    // the number positive as an int.
    const auto next = [&](int below) { return int((random = random * 1664525 + 1013904223) >> 8) % below; };
    const wchar_t* pieces[] = {L"", L"a", L"\r\n", L"xyz", L"b\r\n\r\nc", L"\r\nq"};
    for (int i = 0; i < 400; ++i) {
        const int length = edit.editor.Document().Length();
        // Up to five characters are replaced. A range may begin or end between the two characters
        // of a line break, which is where keeping the lines up to date is hardest.
        const int first = next(length + 1), last = std::min(length, first + next(6));
        edit.editor.Select(first, last);
        edit.editor.ReplaceSelection(pieces[next(6)], true);
        if (next(5) == 0)
            edit.editor.Undo();
        // Built from the document alone with the same setup, it knows nothing of the edits and so
        // shows what is right.
        const TextFlow fresh = [&] {
            TextFlow flow(edit.editor.Document());
            flow.SetUp(edit.editor.Setup());
            return flow;
        }();
        ASSERT_EQ(edit.editor.Flow().LineCount(), fresh.LineCount()) << i;
        for (int line = 0; line < fresh.LineCount(); ++line) {
            ASSERT_EQ(edit.editor.Flow().LineStart(line), fresh.LineStart(line)) << i;
            ASSERT_EQ(edit.editor.Flow().LineTop(line), fresh.LineTop(line)) << i;
        }
    }
    // Goes back to the start; it ends because Undo returns false when no step is left.
    while (edit.editor.Undo()) {
    }
}

// --- Formats --------------------------------------------------------------------------------------------------------

CHARFORMAT2W Format(uint32_t mask, uint32_t effects = 0, int height = 0)
{
    // The mask says which of the values count, so the others can be left as they are.
    CHARFORMAT2W format;
    format.dwMask = mask;
    format.dwEffects = effects;
    format.yHeight = height;
    return format;
}

// A single "\r" makes a line break one position long, so "one/two" has its second paragraph at 4.
TextEditorSetup RichSetup()
{
    TextEditorSetup setup;
    setup.isRich = setup.isMultiLine = true;
    setup.lineBreak = L"\r";
    return setup;
}

TEST(TextEditor, FormatMaskTellsWhatIsUniform)
{
    Editor edit(L"|abcdef", RichSetup());
    edit.editor.SetStyle({0, 6}, Format(CFM_SIZE, 0, 200));
    edit.editor.SetStyle({2, 4}, Format(CFM_BOLD, CFE_BOLD));

    edit.editor.Select(0, 6);
    CharStyle style = edit.editor.SelectionStyle();
    EXPECT_TRUE(style.dwMask & CFM_SIZE && style.yHeight == 200);
    // Two of the six letters are bold, so the bit is cleared, while italic is off for all and
    // counts as known.
    EXPECT_FALSE(style.dwMask & CFM_BOLD);
    EXPECT_TRUE(style.dwMask & CFM_ITALIC);
    edit.editor.Select(2, 4);
    style = edit.editor.SelectionStyle();
    EXPECT_TRUE(style.dwMask & CFM_BOLD && style.dwEffects & CFE_BOLD);

    // Typed text takes over what stands in front of it, or what was chosen at the caret.
    edit.editor.Select(4, 4);
    edit.Type(L"x");
    // Nothing is selected, so this formats no text but waits for the next character. The "x" at 4
    // is bold like the "d" before it, and the "y" at 5 is italic and not bold.
    edit.editor.SetSelectionStyle(Format(CFM_BOLD | CFM_ITALIC, CFE_ITALIC));
    edit.Type(L"y");
    EXPECT_TRUE(edit.editor.Document().GetStyle(4, 5).dwEffects & CFE_BOLD);
    EXPECT_EQ(edit.editor.Document().GetStyle(5, 6).dwEffects & (CFE_BOLD | CFE_ITALIC), CFE_ITALIC);

    // Goes back past the step that made two letters bold, so the range is uniform again and the
    // mask says so.
    for (int i = 0; i < 4; ++i)
        edit.editor.Undo();
    EXPECT_FALSE(edit.editor.Document().GetStyle(0, 6).dwEffects & CFE_BOLD);
    EXPECT_TRUE(edit.editor.Document().GetStyle(0, 6).dwMask & CFM_BOLD);
}

TEST(TextEditor, ParagraphFormatsBelongToWholeParagraphs)
{
    Editor edit(L"one/tw|o/three", RichSetup());
    PARAFORMAT2 centered;
    centered.dwMask = PFM_ALIGNMENT;
    centered.wAlignment = PFA_CENTER;
    // The caret alone is enough to choose the second paragraph.
    edit.editor.SetSelectionParagraphStyle(centered);
    const TextDocument& document = edit.editor.Document();
    EXPECT_EQ(document.GetParagraphStyle(0, 0).wAlignment, PFA_LEFT);
    EXPECT_EQ(document.GetParagraphStyle(4, 4).wAlignment, PFA_CENTER);
    EXPECT_EQ(document.GetParagraphStyle(8, 8).wAlignment, PFA_LEFT);
    // The range covers two paragraphs that differ, so the alignment is not reported as known.
    EXPECT_FALSE(document.GetParagraphStyle(0, 6).dwMask & PFM_ALIGNMENT);
    EXPECT_GT(edit.editor.PointOf(4).x, 100);

    // Splits "two" into "tw" and "o", and the "o" is at 7.
    edit.Type(L"\r");
    EXPECT_EQ(document.GetParagraphStyle(7, 7).wAlignment, PFA_CENTER) << "a new paragraph goes on as the old one";
}

// The protected text is "bc".
TEST(TextEditor, ProtectedTextAsksBeforeItChanges)
{
    // asks tells whether the host has to be asked. If it isn't, the change must happen whatever
    // the host would say.
    struct Case
    {
        const wchar_t* before;
        const wchar_t* typed;
        const wchar_t* after;
        bool asks = true;
    };
    // At "a|bcde" the typed letter takes its format from the free "a" and so needs no leave,
    // though protected text follows. At "abc|de" it would take over the protection from "c", and
    // so it does.
    const Case cases[] = {
        {L"ab|cde", L"x", L"abx|cde"},        {L"abc|de", L"x", L"abcx|de"}, // typed with the format in front
        {L"a|bcde", L"x", L"ax|bcde", false}, {L"^abcd|e", L"x", L"x|e"},    // protected in the middle only
        {L"abcd|e", L"\b", L"abc|e", false},  {L"abc|de", L"\b", L"ab|de"},  {L"^a|bcde", L"\b", L"|bcde", false},
    };
    for (const Case& each : cases)
        for (const bool mayChange : {true, false}) {
            Editor edit(each.before, RichSetup());
            edit.editor.SetStyle({1, 3}, Format(CFM_PROTECTED, CFE_PROTECTED));
            // Must come after the constructor, which resets it.
            edit.mayChangeProtected = mayChange;
            edit.Type(each.typed);
            EXPECT_EQ(edit.Show(), mayChange || !each.asks ? each.after : each.before) << "typed " << each.typed;
        }
}

TEST(TextEditor, WhatIsSelectedWhenAskedIsWhatChanges)
{
    // Changes the selection while the editor waits for the answer, as a program may do to have a
    // whole word replaced.
    struct WholeWord : Editor
    {
        using Editor::Editor;
        bool MayChangeProtected(CHARRANGE) override
        {
            editor.Select(1, 3);
            return true;
        }
    };
    for (const wchar_t* typed : {L"\b", L"x"}) {
        // Only "c" stands before the caret, but the answer selects "bc". So backspace has to
        // remove both, and "x" has to replace both: the selection must be read again after asking.
        WholeWord edit(L"abc|d", RichSetup());
        edit.editor.SetStyle({1, 3}, Format(CFM_PROTECTED, CFE_PROTECTED));
        edit.Type(typed);
        EXPECT_EQ(edit.Show(), typed[0] == L'x' ? L"ax|d" : L"a|d");
        edit.editor.Undo();
        // Undo brings back the selection that the host made, not the caret from before the
        // question.
        EXPECT_EQ(edit.Show(), L"a^bc|d");
    }
}

TEST(TextEditor, FindsTextInBothDirections)
{
    const Editor edit(L"|No nod, no Node");
    struct Case
    {
        CHARRANGE range;
        bool wholeWord, matchCase;
        int found;
    };
    // A range whose first number is the larger one is searched backwards. The last case fails
    // because the "No" at 11 ends at 13, outside the range.
    const Case cases[] = {
        {{0, 15}, false, false, 0},  {{1, 15}, false, false, 3}, {{1, 15}, true, false, 8}, {{1, 15}, false, true, 3},
        {{15, 0}, false, false, 11}, {{15, 0}, true, false, 8},  {{15, 0}, true, true, 8},  {{9, 12}, false, false, -1},
    };
    for (const Case& each : cases)
        EXPECT_EQ(edit.editor.Find(L"no", each.range, each.wholeWord, each.matchCase), each.found)
            << each.range.cpMin << " to " << each.range.cpMax;
}

TEST(TextEditor, SuspendedHistoryKeepsTheStepsBefore)
{
    Editor edit(L"ab|", RichSetup());
    edit.Type(L"c");
    edit.editor.SuspendHistory(true);
    edit.editor.SetStyle({0, 3}, Format(CFM_BOLD, CFE_BOLD));
    edit.editor.SuspendHistory(false);
    // The bold wasn't recorded, so this takes back the "c". A format moves no text, so the steps
    // on both sides of it stay usable.
    edit.editor.Undo();
    EXPECT_EQ(edit.editor.GetText(), L"ab");
    EXPECT_FALSE(edit.editor.CanUndo());
    EXPECT_TRUE(edit.editor.CanRedo());

    edit.editor.SuspendHistory(true);
    // This one changes the length, so a step that is to be redone would no longer fit its places.
    edit.editor.ReplaceSelection(L"longer", true);
    edit.editor.SuspendHistory(false);
    EXPECT_FALSE(edit.editor.CanRedo()) << "its places are gone";
}

TEST(TextEditor, UndoBringsTheSelectionBack)
{
    Editor edit(L"1/2 |", RichSetup());
    // Both replacements become one step, and the caret returns to where it was when the group
    // began, not to the selection made inside it.
    edit.editor.GroupChanges(true);
    edit.editor.Select(0, 3);
    edit.editor.ReplaceSelection(L"half", true);
    edit.editor.ReplaceSelection(L"!", true);
    edit.editor.GroupChanges(false);
    EXPECT_EQ(edit.Show(), L"half!| ");
    edit.editor.Undo();
    EXPECT_EQ(edit.Show(), L"1/2 |");

    // A format comes after text that is gone.
    edit.Type(L"longer");
    edit.editor.Undo();
    PARAFORMAT2 bullet;
    bullet.dwMask = PFM_NUMBERING;
    bullet.wNumbering = PFN_BULLET;
    edit.editor.SetSelectionParagraphStyle(bullet);
    edit.editor.Undo();
    EXPECT_EQ(edit.Show(), L"1/2 |");
}

TEST(TextEditor, ANewLineGoesOnLikeTheOneBefore)
{
    Editor edit(L"|", RichSetup());
    // The format waits at the caret for the first letter, and the line break after it must hand it
    // on to the "b" at 2.
    edit.editor.SetSelectionStyle(Format(CFM_BOLD, CFE_BOLD));
    edit.Type(L"a\rb");
    EXPECT_TRUE(edit.editor.StyleOf({2, 3}).dwEffects & CFE_BOLD);
}

TEST(TextEditor, TallLinesScrollAllTheWay)
{
    TextEditorSetup setup = RichSetup();
    setup.isMultiLine = true;
    Editor edit(L"|", setup);
    CHARFORMAT2W tall = Format(CFM_SIZE, 0);
    // 900 twips are 60 pixels, so five lines need 300 or more, and 200 are visible.
    tall.yHeight = 900;
    edit.editor.SetSelectionStyle(tall);
    edit.Type(L"a\rb\rc\rd\re");
    // The bottom of the caret's line, seen from the scroll position, must lie inside the window.
    EXPECT_LE(edit.editor.Flow().CharBox(edit.editor.Caret()).bottom - edit.editor.ScrollPosition().y, 200);
}

TEST(TextEditor, ObjectsTakeOnePositionAndComeBackWithUndo)
{
    struct Square : TextObject
    {
        SIZE GetSize() const override { return {40, 30}; }
        void Draw(HDC, const RECT&, bool) override {}
    };
    Editor edit(L"a|b", RichSetup());
    edit.editor.InsertObject(std::make_shared<Square>());
    EXPECT_EQ(edit.editor.Document().Length(), 3);
    // Places 1 and 2 stand on the two sides of the object, so its width lies between them.
    EXPECT_GE(edit.editor.PointOf(2).x - edit.editor.PointOf(1).x, 40);
    EXPECT_GE(edit.editor.Flow().LineTop(0) + edit.editor.Flow().Height(), 30);
    // The second backspace removes the object like a letter.
    edit.Type(L"c\b\b");
    EXPECT_EQ(edit.Show(), L"a|b");
    edit.editor.Undo();
    EXPECT_TRUE(edit.editor.Document().Slice(1, 2).characters.Runs().front().style.object);
    // The "c" was typed right behind the object. It takes over the format from there, but must not
    // become an object itself.
    EXPECT_FALSE(edit.editor.Document().Slice(2, 3).characters.Runs().front().style.object);
}

TEST(TextEditor, ParagraphsStandWhereTheirFormatSays)
{
    Editor edit(L"|one two/three/four", RichSetup());
    const auto format = [&](int paragraph, auto change) {
        // The number is a position inside the paragraph, not its index: 0, 8 and 14 are where the
        // three begin.
        edit.editor.Select(paragraph, paragraph);
        PARAFORMAT2 format;
        format.dwMask = ~0u;
        change(format);
        edit.editor.SetSelectionParagraphStyle(format);
    };
    const auto x = [&](int position) { return int(edit.editor.PointOf(position).x); };
    const int line = edit.editor.PointOf(8).y;
    // In pixels, at 15 twips each: an indent of 20, 10 more for the lines after the first, and 6
    // below the paragraph.
    format(0, [](PARAFORMAT2& f) { f.dxStartIndent = 300, f.dxOffset = 150, f.dySpaceAfter = 90; });
    format(8, [](PARAFORMAT2& f) { f.wNumbering = PFN_ARABIC, f.dxOffset = 480; });
    EXPECT_EQ(x(0), 20);
    // 480 twips are 32 pixels, the room that the number gets in front of the text.
    EXPECT_EQ(x(8), 32) << "the number stands in front";
    EXPECT_EQ(edit.editor.PointOf(8).y, line + 6);

    TextEditorSetup narrow = edit.editor.Setup();
    narrow.wraps = true;
    // Wide enough for the hanging indent and "one ", so "two" goes to the next line, where it
    // begins at 20 + 10.
    edit.editor.SetUp(narrow, {20 + 10 + x(4) - x(0), 200});
    EXPECT_EQ(x(4), 30) << "the second line hangs";
    // The window is narrower than any of the lines needs, but with a width of their own they no
    // longer break at its edge.
    narrow.lineWidth = 400;
    edit.editor.SetUp(narrow, {50, 200});
    EXPECT_EQ(edit.editor.Flow().LineCount(), 3) << "lines break at their own width";

    edit.editor.SetUp(narrow, {400, 200});
    format(14, [](PARAFORMAT2& f) { f.cTabCount = 1, f.rgxTabs[0] = 1500; });
    edit.editor.Select(14, 14);
    edit.Type(L"\t\t");
    // The tab of the paragraph is at 1500 twips, or 100 pixels. Behind it the default stops count
    // from the margin in steps of 48, and 144 is the first beyond 100.
    EXPECT_EQ(x(15), 100);
    EXPECT_EQ(x(16), 144) << "then every half inch";
}

TEST(TextEditor, NumbersStandInFrontOfCentredLinesToo)
{
    Editor edit(L"one|", RichSetup());
    PARAFORMAT2 format;
    format.dwMask = PFM_NUMBERING | PFM_ALIGNMENT;
    format.wNumbering = PFN_ARABIC;
    format.wAlignment = PFA_CENTER;
    edit.editor.SetSelectionParagraphStyle(format);

    // The number isn't part of the text and has no position to ask for, so it is drawn on white
    // and looked for by its pixels.
    const HBITMAP paper = CreateBitmap(400, 40, 1, 32, nullptr);
    const HDC dc = CreateCompatibleDC(nullptr);
    SelectObject(dc, paper);
    PatBlt(dc, 0, 0, 400, 40, WHITENESS);
    edit.editor.Draw(dc, {0, 0, 400, 40}, false, false, RGB(0, 0, 0));
    int first = 0; // column with something in it
    const auto isEmpty = [&](int x) {
        for (int y = 0; y < 40; ++y)
            if (GetPixel(dc, x, y) != RGB(255, 255, 255))
                return false;
        return true;
    };
    // The first column from the left that isn't white is where the number begins.
    while (first < 400 && isEmpty(first))
        ++first;
    const int text = edit.editor.PointOf(0).x;
    // Between 20 and 40 pixels in front of the text: it is neither drawn into the text nor left
    // behind at the margin.
    EXPECT_LT(first, text - 20);
    EXPECT_GT(first, text - 40);
    // The bitmap is still selected into the context and can be deleted only after it.
    DeleteDC(dc);
    DeleteObject(paper);
}

TEST(TextEditor, MarksMoveWithTheText)
{
    Editor edit(L"one teh two|", RichSetup());
    const auto marks = [&] {
        std::vector<CHARRANGE> ranges;
        for (const TextEditor::Mark& mark : edit.editor.Marks())
            ranges.push_back(mark.range);
        return ranges;
    };
    edit.editor.AddMark({{4, 7}, RGB(255, 0, 0)});
    // Four characters become one in front of the mark, so it moves by three, from 4 to 1.
    edit.editor.Select(0, 4);
    edit.Type(L"x");
    EXPECT_EQ(marks(), (std::vector<CHARRANGE>{{1, 4}}));
    edit.editor.Select(4, 4);
    // Text typed right behind a mark doesn't lengthen it.
    edit.Type(L"y");
    EXPECT_EQ(marks(), (std::vector<CHARRANGE>{{1, 4}}));
    edit.editor.SetStyle({0, 4}, Format(CFM_BOLD, CFE_BOLD));
    EXPECT_EQ(marks(), (std::vector<CHARRANGE>{{1, 4}})) << "a new look leaves the text as it was";
    // Erasing in the middle leaves a mark on each side.
    edit.editor.EraseMarks({2, 3});
    EXPECT_EQ(marks(), (std::vector<CHARRANGE>{{1, 2}, {3, 4}}));
    // The first piece lies inside the deleted text and goes with it, and the second moves from 3
    // to 0.
    edit.editor.Select(0, 3);
    edit.Type(L"\b");
    EXPECT_EQ(marks(), (std::vector<CHARRANGE>{{0, 1}}));
}

} // namespace
