// What the text control puts on the clipboard and takes from there.
#include "Windows/System/Clipboard.h"
#include "Control/MTextEditor/FieldList.h"
#include "Control/MTextEditor/MTextEditorDialog.h"
#include "Control/MTextEditor/MTextEditorState.h"
#include "Control/MTextEditor/PelmRichEdit.h"
#include "Control/MTextEditor/RichEditUtil.h"
#include "Windows/Controls/Edit.h"

namespace {

// Copies, cuts and pastes with rich edit controls and checks both the clipboard's formats and the
// text that arrives. Control is the editor with a fixed default size, and its Show method writes
// text and stacks as one string for comparison. The fixture supplies a parent window and raw
// access to clipboard data, and PutRtf plays the part of another program. The clipboard is shared
// state: a paste reads whatever the last copy or PutRtf left there, so the order of calls in a
// test matters.
class Control : public CPelmRichEdit
{
public:
    explicit Control(CWnd& parent, uint64_t behaviors = kAllowStacks | kAllowFields)
    {
        Create(WS_CHILD | WS_VISIBLE | ES_MULTILINE, {0, 0, 300, 100}, &parent, 1);
        SetAllowedBehaviors(behaviors);
        QVxRichEditUtil::InitializeRichEditControlTextStyle(*this, {}, nullptr, 1);
        CHARFORMAT2W format;
        format.dwMask = CFM_SIZE;
        // Heights are in twips, twentieths of a point, so 276 is 13.8 points. The mask makes the
        // size the only field that counts.
        format.yHeight = 276;
        SetDefaultCharFormat(format);
    }

    using CPelmRichEdit::InsertDefaultColorIntoRTF;
    using CPelmRichEdit::RewriteFontTableEntry;

    // Stacks in brackets with their size.
    std::wstring Show() const
    {
        std::wstring text = GetTextUC();
        REOBJECT object;
        // Goes from the last object to the first, because each replacement makes the text longer
        // and would shift the positions of the objects behind it.
        for (int i = GetIRichEditOle()->GetObjectCount() - 1; i >= 0; --i) {
            GetIRichEditOle()->GetObject(i, object);
            // The result is used unchecked, so the text may hold no objects of another kind.
            const auto* stack = dynamic_cast<IQojRichEditSpecialChar*>(object.poleobj.get());
            text.replace(object.cp, 1,
                         L"[" + stack->GetText() + L" " + std::to_wstring(stack->GetFont().SizePercent()) + L"]");
        }
        return text;
    }
    int HeightAt(int position) const { return GetCharFormatAt(position).yHeight; }
};

class TextClipboard : public testing::Test
{
protected:
    TextClipboard() { parent.CreateEx(0, L"#32770", L"", WS_POPUP | WS_VISIBLE, 0, 0, 400, 300, nullptr, 0); }
    ~TextClipboard() override { parent.DestroyWindow(); }

    // A format that is not on the clipboard gives an empty string, so a search in it fails the
    // test instead of crashing.
    static std::string Data(const wchar_t* format)
    {
        OpenClipboard(nullptr);
        const auto data = GetClipboardData(RegisterClipboardFormat(format));
        CloseClipboard();
        return data ? std::string(reinterpret_cast<const char*>(data->data()), data->size()) : std::string();
    }
    static void PutRtf(std::string_view rtf, std::wstring_view plain)
    {
        // The plain text goes first and the RTF is added beside it. Emptying the clipboard in
        // between would remove the text that damaged RTF falls back to.
        SetClipboardText(plain);
        OpenClipboard(nullptr);
        const auto* bytes = reinterpret_cast<const std::byte*>(rtf.data());
        SetClipboardData(RegisterClipboardFormat(L"Rich Text Format"), {bytes, bytes + rtf.size()});
        CloseClipboard();
    }

    CWnd parent;
};

TEST_F(TextClipboard, FractionsAreTextForOthersAndFractionsForEditors)
{
    Control from(parent), to(parent);
    from.SetRichText(L"{\\rtf1 5  mm}");
    from.SetSel(2, 2);
    ASSERT_TRUE(from.InsertSpecialCharObject(kStackObjectClass, L"1/2", 70));
    ASSERT_EQ(from.Show(), L"5 [1/2 70] mm");
    // A stack takes one position, so these four are "5", a space, the stack and a space. On the
    // clipboard the stack is spelled out, which gives "5 1/2 ".
    from.SetSel(0, 4);
    from.HandleCopy();
    EXPECT_EQ(GetClipboardFormats().size(), 5u);
    EXPECT_EQ(GetClipboardText(), L"5 1/2 ");
    EXPECT_NE(Data(L"Pelmora MText Clipboard Data").find("\\S1/2;"), std::string::npos)
        << Data(L"Pelmora MText Clipboard Data");
    EXPECT_EQ(from.Show(), L"5 [1/2 70] mm");

    to.SetRichText(L"{\\rtf1 ab}");
    to.SetSel(1, 1);
    to.HandlePaste();
    EXPECT_EQ(to.Show(), L"a5 [1/2 70] b");
    // Six positions: a, 5, space, stack, space and b. The pasted ones must have the same height as
    // those around them.
    for (int i = 0; i < 6; ++i)
        EXPECT_EQ(to.HeightAt(i), 276) << i;
    to.Undo();
    EXPECT_EQ(to.Show(), L"ab");

    // Nothing selected: what is on the clipboard stays.
    from.SetSel(0, 0);
    from.HandleCopy();
    EXPECT_EQ(GetClipboardText(), L"5 1/2 ");

    from.SetSel(0, 4);
    from.HandleCut();
    EXPECT_EQ(from.Show(), L"mm");
    from.Undo();
    EXPECT_EQ(from.Show(), L"5 [1/2 70] mm");
}

TEST_F(TextClipboard, HeightsNeverContainTheZoom)
{
    Control from(parent), to(parent);
    from.GetTextEditorState()->SetCurZoomfactor(2);
    CHARFORMAT2W format;
    format.dwMask = CFM_SIZE;
    // At zoom 2 the control holds 552 for a true height of 276 twips. RTF counts in half points,
    // so 13.8 points are 27.6 and are written as 28.
    format.yHeight = 552;
    from.SetDefaultCharFormat(format);
    from.SetRichText(L"text");
    from.SetSel(0, -1);
    from.HandleCopy();
    EXPECT_NE(Data(L"Rich Text Format").find("\\fs28 text"), std::string::npos) << Data(L"Rich Text Format");
    for (const double zoom : {1.0, 2.0, 0.5}) {
        to.GetTextEditorState()->SetCurZoomfactor(zoom);
        for (const uint64_t behaviors : {uint64_t(kAllowStacks), uint64_t(0)}) { // with the editor's codes, and without
            to.SetAllowedBehaviors(behaviors);
            to.SetSel(0, -1);
            to.HandlePaste();
            // The editor's own codes keep the height to within 1. Plain RTF brings back the
            // rounded 28 half points, which are 280 twips: 4 too many at zoom 1, within the 5
            // allowed.
            EXPECT_NEAR(to.HeightAt(1), 276 * zoom, behaviors ? 1 : 5 * zoom) << zoom;
        }
    }
}

TEST_F(TextClipboard, ALongTextCanBeReplacedByItself)
{
    Control control(parent);
    CString lines;
    // Each round adds five characters, so the text ends 6 to 10 below the limit. Pasting it over
    // itself fits only if the selected text is not counted as still there.
    while (lines.GetLength() < control.GetLimitText() - 10)
        lines += L"line\r";
    control.SetWindowText(lines);
    const long length = control.GetTextLengthEx();
    control.SetSel(0, -1);
    control.HandleCopy();
    control.HandlePaste(); // without a word
    EXPECT_EQ(control.GetTextLengthEx(), length);
}

TEST_F(TextClipboard, PlainTextOnly)
{
    Control control(parent, kCopyPlainTextOnly);
    control.SetRichText(L"{\\rtf1 one\\par two}");
    control.SetSel(0, -1);
    control.HandleCopy();
    EXPECT_EQ(GetClipboardText(), L"one\r\ntwo");
    // A full copy puts five formats on the clipboard, plain text only three.
    EXPECT_EQ(GetClipboardFormats().size(), 3u);

    SetClipboardText(L"plain\r\ntext");
    control.HandlePaste();
    // Lines end in a single \r inside the control and in \r\n on the clipboard, so both directions
    // convert.
    EXPECT_EQ(control.Show(), L"plain\rtext");
    EXPECT_EQ(control.HeightAt(0), 276);
}

TEST_F(TextClipboard, TextOfOtherProgramsKeepsItsFormats)
{
    Control control(parent, kAllowStacks | kAllowFields | kPasteHyperlinksAsFields);
    control.SetRichText(L"{\\rtf1 x}");
    control.SetSel(1, 1);
    PutRtf("{\\rtf1\\ansi{\\fonttbl{\\f0 Arial;}}\\pard\\f0\\fs20 a{\\b{bold}}\\par}", L"abold\r\n");
    control.HandlePaste();
    EXPECT_EQ(control.Show(), L"xabold\r");
    CHARFORMAT2W format;
    // In "xabold\r" the positions 2 to 6 are "bold" and 1 to 2 is the "a". The mask bit is set
    // only if the whole range agrees, so the test needs mask and effect together.
    control.GetCharFormat({2, 6}, format);
    EXPECT_TRUE(format.dwMask & format.dwEffects & CFM_BOLD);
    control.GetCharFormat({1, 2}, format);
    EXPECT_FALSE(format.dwEffects & CFE_BOLD);
}

TEST_F(TextClipboard, DamagedTextIsPastedAsPlainText)
{
    Control control(parent);
    control.SetRichText(L"{\\rtf1 abc}");
    control.SetSel(1, 2);
    // The group of the font table is never closed, so the RTF is given up and the plain "B"
    // replaces the selected "b".
    PutRtf("{\\rtf1{\\fonttbl{\\f0 Arial;} the table has no end", L"B");
    control.HandlePaste();
    EXPECT_EQ(control.Show(), L"aBc");
    control.SetSel(1, 2);
    PutRtf("{\\rtf1{\\fonttbl{\\f0 Arial;} nor is there plain text", L"");
    // Without plain text to fall back on, the paste must leave the selection in place.
    control.HandlePaste();
    EXPECT_EQ(control.Show(), L"aBc");
}

TEST_F(TextClipboard, PastedTextTakesTheColorOfTheEditor)
{
    constexpr COLORREF red = RGB(255, 0, 0), blue = RGB(0, 0, 255);
    Control control(parent);
    QVxRichEditUtil::InitializeRichEditControlColors(control, {.text = red}, true);
    control.SetRichText(L"{\\rtf1{\\colortbl;\\red0\\green0\\blue255;}\\cf1 b}");
    control.SetSel(1, 1);
    PutRtf(
        R"({\rtf1\ansi{\colortbl;\red0\green0\blue0;\red255\green255\blue255;\red0\green128\blue0;}\pard n\cf1 k\cf2 w\cf3 g})",
        L"nkwg");
    control.HandlePaste();
    EXPECT_EQ(control.Show(), L"bnkwg");
    // The "b" that was there keeps its blue. The pasted letters had no color, black, white and
    // green, and all take the editor's red.
    const COLORREF colors[] = {blue, red, red, red, red};
    for (int i = 0; i < 5; ++i) {
        CHARFORMAT2W format;
        control.GetCharFormat({i, i + 1}, format);
        EXPECT_EQ(format.crTextColor, colors[i]) << i;
    }
}

TEST_F(TextClipboard, PastedLinesStandAsThoseOfTheText)
{
    Control control(parent);
    control.SetRichText(L"{\\rtf1 title}");
    PARAFORMAT2 format;
    format.dwMask = PFM_ALIGNMENT;
    format.wAlignment = PFA_CENTER;
    control.SetParaFormat(format);
    control.SetSel(0, -1);
    // The first line brings left alignment and 160 twips of space after it, the second right
    // alignment. Both must give way to the centered paragraph they are pasted into.
    PutRtf(R"({\rtf1\ansi\pard\ql\sa160\sl259\slmult1 one\par\pard\qr two\par})", L"one\r\ntwo\r\n");
    control.HandlePaste();
    EXPECT_EQ(control.Show(), L"one\rtwo\r");
    control.SetSel(0, -1);
    constexpr DWORD kSame = PFM_ALIGNMENT | PFM_LINESPACING | PFM_SPACEAFTER;
    // GetParaFormat sets a mask bit only where all selected paragraphs agree, so this shows that
    // both lines have the same format before the values are read.
    EXPECT_EQ(control.GetParaFormat(format) & kSame, kSame);
    EXPECT_EQ(format.wAlignment, PFA_CENTER);
    EXPECT_EQ(format.dySpaceAfter, 0);
    control.Undo();
    EXPECT_EQ(control.Show(), L"title");
}

TEST_F(TextClipboard, ThePastedListKeepsItsLastNumber)
{
    Control from(parent);
    from.SetRichText(L"{\\rtf1 one\\par two}");
    from.SetSel(0, -1);
    from.SetNumberingFromRichType(PFN_ARABIC);
    from.HandleCopy();
    struct Case
    {
        const wchar_t *text, *pasted;
        int at, type; // of the last line
    };
    const Case cases[] = {
        {L"title", L"one\rtwo", 0, PFN_ARABIC},
        {L"title\\par ", L"title\rone\rtwo", 6, PFN_ARABIC},
        {L"title\\par end", L"title\rone\rtwoend", 6, PFN_NONE}, // which goes on as it was
    };
    for (const auto& [text, pasted, at, type] : cases) {
        SCOPED_TRACE(text);
        Control control(parent);
        control.SetRichText(CString(L"{\\rtf1 ") + text + L"}");
        const CString before = control.Show();
        // Selects from the position to the end, to be replaced. In the last case it only sets the
        // caret before "end", so that line exists already and keeps its format.
        control.SetSel(at, type == PFN_NONE ? at : control.GetTextLength());
        control.HandlePaste();
        EXPECT_EQ(control.Show(), pasted);
        PARAFORMAT2 format;
        // "one" and its line end take four positions, so this is the start of the line with "two":
        // 4 in the first case and 10 in the others.
        control.SetSel(at + 4, at + 4);
        control.GetParaFormat(format);
        EXPECT_EQ(format.wNumbering, type);
        control.Undo();
        EXPECT_EQ(control.Show(), before);
    }
}

TEST_F(TextClipboard, LinksOfOtherProgramsBecomeFields)
{
    Control control(parent, kAllowStacks | kAllowFields | kPasteHyperlinksAsFields);
    QVxFieldList fields;
    control.GetTextEditorState()->SetMTextFieldArray(&fields);
    PutRtf(R"({\rtf1\ansi {\field{\*\fldinst{HYPERLINK "https://example.org/a;b|c"}}{\fldrslt{\ul the link}}} end})",
           L"the link end");
    control.HandlePaste();
    EXPECT_EQ(control.Show(), L"<the link> end");
    ASSERT_EQ(fields.size(), 1u);
    // The semicolon and the bar in the address must not be taken for separators.
    EXPECT_EQ(fields[0]->GetFieldInfo()->secondText, L"https://example.org/a;b|c");
    CHARRANGE range;
    EXPECT_TRUE(control.GetFieldRange(3, range));
    // The brackets belong to the field: 1 + 8 + 1 characters make the range 0 to 10, and position
    // 3 lies inside it.
    EXPECT_EQ(range, (CHARRANGE{0, 10}));

    control.SetSel(0, -1);
    control.HandleCopy();
    EXPECT_EQ(GetClipboardText(), L"<the link> end");
    // The list is declared after the control and destroyed before it, so it is detached first and
    // the state keeps no pointer to it.
    control.GetTextEditorState()->SetMTextFieldArray(nullptr);
}

TEST_F(TextClipboard, PastedTextSaysNothingAboutTheRest)
{
    Control control(parent);
    CMTextEditorState* state = control.GetTextEditorState();
    state->SetTracking(1.5);
    state->SetCharWidth(0.8);
    control.SetRichText(L"{\\rtf1 text}");
    control.SetSel(0, -1);
    control.HandleCopy();
    // The text was copied with a tracking of 1.5. The changed value must survive the paste, so the
    // copied one is not brought back.
    state->SetTracking(1.2);
    control.HandlePaste();
    EXPECT_EQ(state->GetTracking(), 1.2);
    EXPECT_EQ(state->GetCharWidthW(), 0.8);
}

TEST(RichTextOfOthers, GetsTheDefaultColor)
{
    constexpr COLORREF red = RGB(255, 0, 0);
    // Index 0 normally becomes the default color, and \cf0 follows each \plain because that resets
    // the color. Black entries turn red as well. Where \highlight0 already uses index 0, the color
    // is appended instead, as index 2 in the third case. In the last case \blue05 means 5 and not
    // 0, so that entry is not black and stays.
    const std::pair<const wchar_t*, const wchar_t*> cases[] = {
        {L"{\\rtf1{\\fonttbl{\\f0 A;}}\\pard text}",
         L"{\\rtf1{\\colortbl\\red255\\green0\\blue0;}{\\fonttbl{\\f0 A;}}\\pard\\plain\\cf0 text}"},
        {L"{\\rtf1{\\colortbl;\\red0\\green0\\blue0;}\\plain\\cf1 a\\plain b}",
         L"{\\rtf1{\\colortbl\\red255\\green0\\blue0;\\red255\\green0\\blue0;}\\plain\\cf0\\cf1 a\\plain\\cf0 b}"},
        {L"{\\rtf1{\\colortbl;\\red1\\green2\\blue3;}\\plain\\highlight0 a}",
         L"{\\rtf1{\\colortbl;\\red1\\green2\\blue3;\\red255\\green0\\blue0;}\\plain\\cf2\\highlight0 a}"},
        {L"{\\rtf1{\\colortbl;\\red0\\green0\\blue05;}\\plain a}",
         L"{\\rtf1{\\colortbl\\red255\\green0\\blue0;\\red0\\green0\\blue05;}\\plain\\cf0 a}"},
    };
    for (const auto& [before, after] : cases) {
        CString rtf = before;
        Control::InsertDefaultColorIntoRTF(rtf, red);
        EXPECT_EQ(rtf, after);
    }
    // For a font that is not installed the charset is dropped and the escape \'e4 becomes the
    // letter itself.
    EXPECT_EQ(Control::RewriteFontTableEntry(L"{\\f3\\fnil\\fprq2\\fcharset77 No Such F\\'e4ce;}"),
              L"{\\f3\\fnil\\fprq2 No Such Fäce;}");
    // An installed font gets charset 0 and loses its group with the alternative name.
    const CString installed = Control::RewriteFontTableEntry(L"{\\f1\\fnil\\fprq2 Open Sans{\\*\\falt x};}");
    EXPECT_NE(installed.Find(L"\\fcharset0 Open Sans;}"), -1) << ToUtf8(installed);
}

} // namespace
