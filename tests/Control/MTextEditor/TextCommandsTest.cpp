// Commands of the text control: formats, numbering, symbols, upper and lower case, stacks, and what happens while the
// user types.
#include "Control/MTextEditor/Resources.h"
#include "Control/MTextEditor/StackPreferences.h"
#include "JAx/Message.h"
#include "MFC/Menu.h"
#include "TextEditorBench.h"
#include "Windows/System/Clipboard.h"
#include "ZOUI/Resources.h"

namespace {

// Drives the text control by commands, keys and direct calls, then compares the text in the
// notation of TextEditorBench. A case usually runs Show, an action and Shown, often followed by
// Undo to see how many steps the action left behind. Since Show empties the undo buffer, CanUndo
// afterwards speaks only of what the case did.
class TextCommands : public TextEditorBench
{
protected:
    // Sent, not posted, so the command has been carried out when this returns and its result can
    // be checked at once.
    void Command(UINT id) { edit.SendMessage(WM_COMMAND, id); }

    // The question about automatic stacking is answered once and for all.
    void StackFractions(bool diagonal = false, bool trimBlank = false)
    {
        // The dialog has to open on every call, even though an earlier one ticked
        // IDC_AUTOSTACK_NOT_AGAIN, because the cases change the settings as they go. A DoModal
        // without the argument true shows nothing after that tick.
        ModalActions answer({[=](CWnd& window) {
            window.CheckDlgButton(IDC_AUTOSTACK, TRUE);
            // CheckDlgButton does not clear the other buttons of a group, so both directions are
            // set explicitly.
            window.CheckDlgButton(IDC_STACK_DIAGONAL, diagonal);
            window.CheckDlgButton(IDC_STACK_HORIZONTAL, !diagonal);
            window.CheckDlgButton(IDC_STACK_TRIM_BLANK, trimBlank);
            window.CheckDlgButton(IDC_AUTOSTACK_NOT_AGAIN, TRUE);
            window.SendMessage(WM_COMMAND, IDOK);
        }});
        CStackPreferences(&stage).DoModal(true);
    }
};

TEST_F(TextCommands, FractionsStackWhileTheyAreTyped)
{
    struct Case
    {
        const wchar_t* typed;
        const wchar_t* shown;
        bool diagonal = false, trimBlank = false;
    };
    // A fraction stacks once the character after it is typed, and only with numbers on both sides
    // that stand alone: "12/24/2024", "a/b" and "x1/2" stay as they are. With trimBlank the blank
    // in "5 1/2" goes too, giving "5(1#2)". The %% codes work in either case of letter, while a
    // final %%c stays as typed.
    const Case cases[] = {
        {L"5 1/2 ", L"5 (1/2) |"},
        {L"5 1/2 ", L"5(1#2) |", true, true},
        {L"3/4\n", L"(3/4)\n|"},
        {L"a\n3^4 b", L"a\n(3^4) b|"},
        {L"12/24/2024 ", L"12/24/2024 |"},
        {L"a/b 1/ /2 x1/2 ", L"a/b 1/ /2 x1/2 |"},
        {L"20%%d %%P1 %%c", L"20\u00B0 \u00B11 %%c|"},
    };
    for (const Case& each : cases) {
        StackFractions(each.diagonal, each.trimBlank);
        Show(L"|");
        Type(each.typed);
        EXPECT_EQ(Shown(), each.shown);
    }
}

TEST_F(TextCommands, OneUndoGivesTypedTextBackForGood)
{
    StackFractions();
    Show(L"|");
    Type(L"3/4 ");
    // Undo takes back the stacking but not the typing, so the blank that set it off is still
    // there. Typing on must not stack the same fraction again.
    edit.HandleUndo();
    EXPECT_EQ(Shown(), L"3/4 |");
    Type(L"%%d");
    edit.HandleUndo();
    EXPECT_EQ(Shown(false), L"3/4 %%d");

    // Text that is set as a whole was not typed, so its fraction stays unstacked; the owner is
    // told of the change all the same.
    edit.SetRichText(L"1/2 ");
    edit.SetSel(-1, -1);
    EXPECT_EQ(Shown(false), L"1/2 ");
    EXPECT_EQ(owner.told.back(), kNotifyChanged);
}

TEST_F(TextCommands, SelectedFractionsAreStackedAndUnstacked)
{
    Show(L"a ^1/2| b");
    // One command serves both ways: it stacks plain text and turns a selected stack back into
    // text. Each use is an undo step of its own, hence the two calls of Undo below.
    Command(ID_MTEXT_STACK);
    EXPECT_EQ(Shown(), L"a ^(1/2)| b");
    int isStack = 0;
    EXPECT_TRUE(edit.CanStack(&isStack));
    EXPECT_TRUE(isStack);
    Command(ID_MTEXT_STACK);
    EXPECT_EQ(Shown(), L"a ^1/2| b");
    edit.Undo();
    edit.Undo();
    EXPECT_EQ(Shown(false), L"a 1/2 b");

    // None of these can be stacked: a separator with nothing around it, a text without a
    // separator, one with a tab inside, and one of 256 characters, a slash and 255 digits.
    for (const CString& text :
         {CString(L"/"), CString(L"1 2"), CString(L"1/\t2"), CString(L"/" + CString(L'1', 255))}) {
        edit.CleanupEditor();
        edit.CRichEditCtrl::ReplaceSel(text.c_str());
        edit.SetSel(0, -1);
        EXPECT_FALSE(edit.CanStack()) << text.c_str();
    }
}

TEST_F(TextCommands, ChangeOfCaseLeavesFieldsAndFormatsAlone)
{
    struct Case
    {
        const wchar_t* before;
        UINT command; // 0: title case
        const wchar_t* after;
    };
    // Fields keep their letters, and so does the U of \U+00B1 while the X behind it is lowered.
    // For title case a digit does not count as part of the word, so "3rd" becomes "3Rd", but an
    // apostrophe does, so "street's" becomes "Street's".
    const Case cases[] = {
        {L"x^ab[Cd]ef|g", ID_MTEXT_UPPER_CASE, L"x^AB[Cd]EF|g"},
        {L"^AB\n[Cd]\\U+00B1X|", ID_MTEXT_LOWER_CASE, L"^ab\n[Cd]\\U+00B1x|"},
        {L"^3rd sTREET's end|", 0, L"^3Rd Street's End|"},
    };
    for (const Case& each : cases) {
        Show(each.before);
        if (each.command)
            Command(each.command);
        else
            edit.OnTitleDefault();
        EXPECT_EQ(Shown(), each.after);
        // The change skips the field in the middle, yet one Undo must take back all of it and
        // leave nothing more to undo.
        edit.Undo();
        EXPECT_FALSE(edit.CanUndo());
    }

    Show(L"^\u00E9cole|");
    // The capital depends on the language set on the characters, not on the letter alone: under
    // 0x040C the accent is dropped, under 0x0C0C it stays. Undo brings the small letters back for
    // the second round.
    for (const auto& [language, word] : {std::pair{0x040Cu, L"ECOLE"}, std::pair{0x0C0Cu, L"\u00C9COLE"}}) {
        CHARFORMAT2W format;
        format.dwMask = CFM_LCID;
        format.lcid = language;
        edit.SetSelectionCharFormat(format);
        edit.OnUpperDefault();
        EXPECT_EQ(Shown(false), word);
        edit.Undo();
    }

    // Only the b is bold. Changing both letters at once must not spread the format of one over the
    // other.
    Show(L"^ab|");
    edit.SetSel(1, 2);
    Command(ID_MTEXT_BOLD);
    edit.SetSel(0, 2);
    edit.OnUpperDefault();
    edit.SetSel(0, 1);
    EXPECT_FALSE(edit.IsSelectionBold());
    edit.SetSel(1, 2);
    EXPECT_TRUE(edit.IsSelectionBold());
}

TEST_F(TextCommands, FormatsFollowBehaviorsAndTheOwner)
{
    Show(L"^ab|");
    Command(ID_MTEXT_ITALIC);
    EXPECT_TRUE(edit.IsSelectionItalic());
    // The owner now answers this notification with a nonzero result, which tells the control that
    // the matter is dealt with. The command, which would otherwise switch italic off, therefore
    // changes nothing.
    owner.handled = kNotifyItalic;
    Command(ID_MTEXT_ITALIC);
    EXPECT_TRUE(edit.IsSelectionItalic());
    owner.handled = 0;
    Command(ID_MTEXT_CLEAR_FORMAT);
    EXPECT_FALSE(edit.IsSelectionItalic());

    edit.SetSel(2, 2);
    // With an empty selection a format can only apply to what is typed next. While the behavior is
    // blocked the command is ignored; once restored, bold waits at the caret and the typed c takes
    // it.
    edit.BlockBehavior(kAllowFormatsAtCaret);
    Command(ID_MTEXT_BOLD);
    EXPECT_FALSE(edit.IsSelectionBold());
    edit.RestoreBehavior(kAllowFormatsAtCaret);
    Command(ID_MTEXT_BOLD);
    Type(L"c");
    edit.SetSel(2, 3);
    EXPECT_TRUE(edit.IsSelectionBold());
}

TEST_F(TextCommands, TextIsRaisedAndLowered)
{
    // Height and offset are in twips. Raised text has 70% of the height and is shifted by 30% of
    // it: 200 becomes 140 with an offset of 60. Applied again naively it would shrink to 98, so
    // the control has to notice that the text is raised already.
    const auto look = [&] {
        CHARFORMAT2W format;
        edit.GetSelectionCharFormatPelm(format);
        return std::pair(int(format.yHeight), int(format.yOffset));
    };
    Show(L"^ab|");
    edit.SetSelectionTwipSize(200);
    for (int i = 0; i < 2; ++i) { // the second time changes nothing
        edit.SetSelectionSuperscript(0, 0);
        EXPECT_EQ(look(), std::pair(140, 60));
    }
    edit.SetSelectionNormal(TRUE);
    EXPECT_EQ(look(), std::pair(200, 0));
    edit.SetSelectionSubscript(0, 0);
    EXPECT_EQ(look(), std::pair(140, -60));
}

TEST_F(TextCommands, NumberingIsSwitchedAndCounted)
{
    Show(L"a\nb\nc|");
    const auto type = [&] {
        PARAFORMAT2 format;
        edit.GetNumberingParaFormat(format);
        return format.wNumbering;
    };
    // Each paragraph mark takes one position, so a, b and c begin at 0, 2 and 4. The range 0 to 3
    // touches the first two paragraphs and leaves c out of the list.
    edit.SetSel(0, 3);
    edit.SetNumberingFromRichType(PFN_ARABIC);
    EXPECT_EQ(type(), PFN_ARABIC);
    edit.SetNumberingFromDataType(PFN_ARABIC, true);
    EXPECT_EQ(type(), PFN_ARABIC);

    // Moves the caret through the three paragraphs, so whoever needs a selection afterwards must
    // set it again. The flag is true only for the first one; a paragraph outside the list gives an
    // empty string.
    const auto codes = [&] {
        std::vector<CString> found;
        for (const int start : {0, 2, 4}) {
            edit.SetSel(start, start);
            edit.GetNumberingString(found.emplace_back(), start == 0);
        }
        return found;
    };
    EXPECT_EQ(codes(), (std::vector<CString>{L"\\N2,1;", L"\\N2,2;", L""}));

    // A list that was pasted may begin with any number.
    PARAFORMAT2 start;
    start.dwMask = PFM_NUMBERINGSTART;
    start.wNumberingStart = 3;
    edit.SetSel(0, 3);
    edit.SetParaFormat(start);
    EXPECT_EQ(codes(), (std::vector<CString>{L"\\N2,3;", L"\\N2,4;", L""}));

    // At the beginning of a numbered paragraph the Backspace key removes the number, not any text.
    edit.SetSel(0, 0);
    Press({VK_BACK});
    EXPECT_EQ(type(), PFN_NONE);
    // The paragraph of b is still numbered, and choosing the same type again switches it off.
    // SetNumberingFromDataType above, called with true, left the numbering on instead.
    edit.SetSel(2, 2);
    edit.SetNumberingFromRichType(PFN_ARABIC);
    EXPECT_EQ(type(), PFN_NONE);
}

TEST_F(TextCommands, SymbolsHaveAFaceOfTheirOwn)
{
    Show(L"a|b");
    const CString face = edit.GetSelectionFont();
    // The symbol comes in a font that must not stick to the caret: what is typed next goes back to
    // the face of the text before.
    Command(ID_MTEXT_NOT_EQUAL);
    Type(L"c");
    EXPECT_EQ(Shown(), L"a\u2260c|b");
    edit.SetSel(1, 2);
    EXPECT_EQ(edit.GetSelectionFont(), L"ISOCPEUR");
    edit.SetSel(2, 3);
    EXPECT_EQ(edit.GetSelectionFont(), face);

    // Nor does a key matter that leaves the caret where it is.
    Show(L"a|");
    Command(ID_MTEXT_NOT_EQUAL);
    Press({VK_END});
    Type(L"c");
    edit.SetSel(2, 3);
    EXPECT_EQ(edit.GetSelectionFont(), face);
}

TEST_F(TextCommands, LettersInComposedTextKeepTheirFace)
{
    Show(L"a|");
    edit.SetSelectionFont(L"Arial", 0, 0);
    edit.SendMessage(WM_INPUTLANGCHANGE, 128);
    edit.SendMessage(WM_IME_STARTCOMPOSITION);
    EXPECT_TRUE(edit.IsInIMEComposition());
    edit.SetSelectionFont(L"Composed", 128, 0);
    edit.CRichEditCtrl::ReplaceSel(L"\u6F22b");
    edit.SendMessage(WM_IME_ENDCOMPOSITION);
    EXPECT_FALSE(edit.IsInIMEComposition());
    edit.SetSel(1, 2);
    EXPECT_EQ(edit.GetSelectionFont(), L"Composed");
    edit.SetSel(2, 3);
    EXPECT_EQ(edit.GetSelectionFont(), L"Arial");
}

TEST_F(TextCommands, ContextMenuOffersWhatIsPossible)
{
    const auto offered = [&](const wchar_t* text) {
        Show(text);
        CMenu menu;
        menu.LoadMenu(IDM_MTEXT);
        CMenu* popup = menu.GetSubMenu(0);
        edit.OnRightMenuPopup(popup);
        std::set<UINT> ids;
        // GetMenuState returns ~0u for an item that is not in the menu. An item thus counts as
        // offered only if OnRightMenuPopup left it there and did not gray it.
        for (const UINT id :
             std::initializer_list<UINT>{ID_EDIT_COPY, ID_MTEXT_UPPER_CASE, ID_MTEXT_STACK, ID_MTEXT_STACK_PROPERTIES,
                                         ID_MTEXT_CLEAR_FORMATTING, ID_MTEXT_FIELD_TO_TEXT})
            if (const UINT found = popup->GetMenuState(id, MF_BYCOMMAND); found != ~0u && !(found & MF_GRAYED))
                ids.insert(id);
        return ids;
    };
    EXPECT_EQ(offered(L"ab|"), std::set<UINT>());
    EXPECT_EQ(offered(L"^1/2|"),
              (std::set<UINT>{ID_EDIT_COPY, ID_MTEXT_UPPER_CASE, ID_MTEXT_STACK, ID_MTEXT_CLEAR_FORMATTING}));
    // A field is selected whole, so it can be copied or turned into text, but neither its case nor
    // stacking is on offer.
    EXPECT_EQ(offered(L"^[1/2]|"), (std::set<UINT>{ID_EDIT_COPY, ID_MTEXT_CLEAR_FORMATTING, ID_MTEXT_FIELD_TO_TEXT}));
}

TEST_F(TextCommands, TextThatIsOnlyToBeReadStaysAsItIs)
{
    Show(L"^ab| cd");
    edit.SetReadOnly();
    Command(ID_MTEXT_COPY_KEY);
    EXPECT_EQ(GetClipboardText(), L"ab");
    // The clipboard gets a text other than the selection, so that a paste that went through would
    // show.
    SetClipboardText(L"x");
    for (const UINT id : {ID_MTEXT_CUT, ID_MTEXT_PASTE_KEY, ID_MTEXT_BOLD, ID_MTEXT_UPPER_CASE,
                          ID_MTEXT_NON_BREAKING_SPACE, ID_MTEXT_OHM, ID_MTEXT_REMOVE_PARAGRAPH_MARKS})
        Command(id);
    edit.HandlePaste();
    edit.HandleCut();
    EXPECT_EQ(Shown(), L"^ab| cd");
    EXPECT_FALSE(edit.CanUndo());
}

TEST_F(TextCommands, ParagraphsAreCombined)
{
    Show(L"a^b\nc\n|d\ne");
    // Both marks in the selection become blanks, the one right before the caret included, while
    // the mark after d lies outside and stays. A single Undo restores both.
    Command(ID_MTEXT_REMOVE_PARAGRAPH_MARKS);
    EXPECT_EQ(Shown(), L"a^b c |d\ne");
    edit.Undo();
    EXPECT_EQ(Shown(false), L"ab\nc\nd\ne");
}

} // namespace
