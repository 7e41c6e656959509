// The text control of the text dialogs: wrong words are marked while the user types, and its menu helps with them.
#include "Command/Text/RichEditCtrl.h"

#include "Command/Text/Resources.h"
#include "Command/Text/SpellChecker.h"
#include "Command/Text/TextZoom.h"
#include "Control/MTextEditor/FieldList.h"
#include "Control/MTextEditor/MTextEditorDialog.h"
#include "Control/MTextEditor/MTextEditorState.h"
#include "Control/MTextEditor/RichEditUtil.h"
#include "LoadedLibrary.h"
#include "MFC/Menu.h"
#include "Stage.h"
#include "ZOSrv/Preferences/Preferences.h"
#include "ZOSrv/Util.h"
#include "ZOUI/Resources.h"

#include <filesystem>
#include <gtest/gtest.h>

namespace {

namespace fs = std::filesystem;
using Words = std::vector<std::wstring>;

// A real text control in a parent window, with the editor and state that it needs. Type and Press
// name no window, so the control gets the focus before a test begins.
class TextControl : public testing::Test
{
protected:
    // Stands for the dialog around the control and records the messages that the control sends to
    // it, in their order.
    class Dialog : public Stage
    {
    public:
        std::vector<UINT> told;

    protected:
        LRESULT WindowProc(UINT message, WPARAM wParam, LPARAM lParam) override
        {
            // The control's own messages form one range of numbers, so these two limits tell them
            // from ordinary window messages.
            if (message < kRichEditMenuOpens || message > kRichEditRemoveHyperlink)
                return Stage::WindowProc(message, wParam, lParam);
            told.push_back(message);
            // The message comes before the menu is shown and carries its handle, so an entry
            // appended here can still be chosen.
            if (message == kRichEditMenuOpens)
                CMenu::FromHandle(HMENU(wParam))->AppendMenu(MF_STRING, ID_HYPERLINK_OPEN, L"Open link");
            return 0;
        }
    };

    TextControl()
    {
        fs::remove_all(folder);
        fs::create_directories(folder);
        // Joining with an empty name gives the path a separator at its end.
        preferences.SetSpellCheckCustomDictionaryFolderPath((folder / "").wstring());
        edit.Create(WS_CHILD | WS_VISIBLE | ES_MULTILINE | ES_WANTRETURN, CRect(0, 0, 380, 200), &dialog, 7);
        editor = std::make_unique<CMTextEditorDialog>(&owner, &edit);
        edit.SetParentDialog(editor.get());
        edit.SetAllowedBehaviors(0x10000377);
        edit.AllowSpellCheck();
        // Fields that the control inserts land in this list, where ChecksOnlyWhatTheUserWrites
        // looks them up.
        state.SetMTextFieldArray(&fields);
        edit.SetFocus();
    }
    ~TextControl() override
    {
        // The window goes first, while the dialog, the owner and the editor that it refers to
        // still exist. The checker is stopped before its dictionary folder is deleted.
        edit.DestroyWindow();
        QVxSpellChecker::Get(false).Stop();
        fs::remove_all(folder);
    }

    void Show(const std::wstring& text)
    {
        // Holds checking back while the text is replaced. When Show returns, the whole text has
        // its marks, even a last word with the caret right behind it, unlike after typing.
        const BlockSpellcheck noCheckYet(edit);
        edit.SetSel(0, -1);
        edit.ReplaceSel(text.c_str());
    }

    Words Marked()
    {
        std::vector<CHARRANGE> marks = edit.GetTextDocument()->GetMarks();
        // Sorted by position, so that the tests don't depend on the order in which the document
        // keeps its marks.
        std::ranges::sort(marks, {}, &CHARRANGE::cpMin);
        Words words;
        for (const CHARRANGE& mark : marks)
            words.push_back(edit.Mid(mark.cpMin, mark.cpMax - mark.cpMin));
        return words;
    }

    // What the menu offers at a place; an entry of it is chosen.
    Words OpenMenu(int position, const std::wstring& entry = L"Cancel")
    {
        edit.SetSel(position, position);
        // Old questions are dropped so that the first one below is this menu. The answer has to
        // wait in advance, because SendMessage returns only after the menu has closed.
        TakeQuestions();
        GiveAnswer(entry);
        CPoint point = edit.GetCharPos(position);
        // WM_CONTEXTMENU expects screen coordinates.
        edit.ClientToScreen(&point);
        edit.SendMessage(WM_CONTEXTMENU, WPARAM(edit.m_hWnd), MAKELPARAM(point.x, point.y));
        return TakeQuestions().at(0).choices;
    }

    LoadedLibrary library;
    // The process id keeps test runs at the same time out of each other's folders.
    fs::path folder = fs::temp_directory_path() / ("text-control-" + std::to_string(getpid()));
    ZOxSpellCheckPreferences& preferences = *KAxUtil::GetPreferences()->GetSpellCheckPreferences();
    Dialog dialog;
    CMTextEditorState state;
    QVxStubRichEditOwnerIF owner{&dialog, &state};
    QVxFieldList fields;
    QVxRichEditCtrl edit;
    std::unique_ptr<CMTextEditorDialog> editor;
};

TEST_F(TextControl, MarksWrongWordsOnceTheyAreTyped)
{
    Type(L"don't teh");
    EXPECT_EQ(Marked(), Words{}) << "the caret is behind the word";
    Type(L" bolt wrnog");
    EXPECT_EQ(Marked(), Words{L"teh"});
    // Leaving the end of the word by a key finishes it, without another character.
    Press({VK_LEFT});
    EXPECT_EQ(Marked(), (Words{L"teh", L"wrnog"}));
    edit.SetSel(0, 0);
    Type(L"A ");
    EXPECT_EQ(Marked(), (Words{L"teh", L"wrnog"})) << "marks move with the text";
    // In "A don't teh bolt wrnog" the space at 7 is deleted. The caret is then inside the joined
    // word, which stays unmarked while it is edited.
    edit.SetSel(7, 7);
    Press({VK_DELETE});
    EXPECT_EQ(Marked(), (Words{L"wrnog"}));
    // One undo must bring the space back. If marks were recorded as steps, it would only take back
    // a mark.
    edit.Undo();
    EXPECT_EQ(edit.GetTextUC(), L"A don't teh bolt wrnog") << "marking is no step";

    Type(L"x");
    dialog.SetFocus();
    EXPECT_EQ(Marked().size(), 2u) << "the word is finished when the control is left";
}

TEST_F(TextControl, ChecksOnlyWhatTheUserWrites)
{
    Show(L"teh ");
    EXPECT_EQ(Marked(), Words{L"teh"});
    auto info = std::make_unique<KYxFieldInfo>();
    info->fieldText = L"wrnog";
    edit.SetSel(4, 4);
    edit.InsertField(new KYxTextField(std::move(info), KYxTextField::TextParameter));
    // Has the whole text checked again, so the field would get its mark now if fields were
    // checked.
    edit.OnContentChange(CPelmRichEdit::kDictionaryChanged);
    EXPECT_EQ(Marked(), Words{L"teh"}) << "a field isn't the user's";

    // The field begins behind "teh " at 4 and has five characters. LocateField returns its start
    // and narrows the range from {0, 9} to {4, 9}.
    CHARRANGE range{0, 9};
    EXPECT_EQ(edit.LocateField(fields[0], range), 4);
    EXPECT_EQ(range, (CHARRANGE{4, 9}));
    EXPECT_EQ(edit.LocateField(nullptr, range), -1);

    const std::function<void()> switches[] = {
        [&] { edit.SetReadOnly(); },
        [&] { preferences.SetSpellCheckEnabled(false); },
        [&] { edit.BlockBehavior(kAllowSpellCheck); },
    };
    for (const auto& switchOff : switches) {
        // Only the first two switches are set back here. The blocked behaviour stays blocked, so
        // it has to be the last case.
        edit.SetReadOnly(FALSE);
        preferences.SetSpellCheckEnabled(true);
        EXPECT_TRUE(edit.IsSpellCheckEnabled());
        switchOff();
        EXPECT_FALSE(edit.IsSpellCheckEnabled());
        const Words menu = OpenMenu(1);
        EXPECT_EQ(std::ranges::count(menu, L"Ignore"), 0);
    }
}

TEST_F(TextControl, MenuOffersOtherWords)
{
    Show(L"teh bolt");
    const Words menu = OpenMenu(1, L"the");
    EXPECT_EQ(menu.at(0), L"the");
    EXPECT_EQ(std::ranges::count(menu, L"Ignore"), 1);
    EXPECT_EQ(edit.GetTextUC(), L"the bolt");
    EXPECT_EQ(Marked(), Words{});
    // Replacing the word from the menu is a single step for undo.
    edit.Undo();
    EXPECT_EQ(edit.GetTextUC(), L"teh bolt");
    EXPECT_EQ(OpenMenu(5).at(0), L"Spelling Options...");
}

TEST_F(TextControl, IgnoresWordsAsTheUserWants)
{
    const std::wstring text = L"wrnog bolt wrnog";
    Show(text);
    OpenMenu(1, L"Ignore");
    // A full check must not bring back the mark at the ignored place, 0 to 5. The same word at 11
    // to 16 keeps its own.
    edit.OnContentChange(CPelmRichEdit::kDictionaryChanged);
    EXPECT_EQ(edit.GetTextDocument()->GetMarks(), (std::vector<CHARRANGE>{{11, 16}})) << "only in this place";
    edit.SetSel(5, 5);
    Type(L"g ");
    EXPECT_EQ(Marked(), (Words{L"wrnogg", L"wrnog"})) << "it is another word now";

    Show(text);
    OpenMenu(1, L"Ignore All");
    EXPECT_EQ(Marked(), Words{});
    // Forgets the words of Ignore All, so both places are wrong again in the next text.
    edit.ResetSpellCheckDictionaries();
    Show(text);
    EXPECT_EQ(Marked().size(), 2u);
    OpenMenu(1, L"Add to Dictionary");
    // Five characters of two bytes leave just "wrnog" in the file. The next word must still start
    // a line of its own, or both would be read as one.
    fs::resize_file(folder / "Custom.cus", 2 * 5); // somebody has written it by hand, without an end of the line
    Show(L"teh bolt");
    OpenMenu(1, L"Add to Dictionary");
    edit.ResetSpellCheckDictionaries();
    Show(text + L" teh");
    EXPECT_EQ(Marked(), Words{});
    // The two ways to ignore lead to one message together, each added word to one. The opening of
    // the menu isn't told, as the custom menu isn't allowed here.
    EXPECT_EQ(dialog.told, (std::vector<UINT>{kRichEditWordIgnored, kRichEditWordAdded, kRichEditWordAdded}));
}

TEST_F(TextControl, OptionsOfSpellingCountAtOnce)
{
    Show(L"Wrnog wrnog");
    const ModalActions actions({[](CWnd& options) {
        CWnd* capitals = options.GetDlgItem(IDC_SPELLING_CAPITALIZED);
        capitals->SendMessage(BM_CLICK);
        Press({VK_RETURN});
    }});
    // The checker already runs when the options change, so the new choice has to reach it and the
    // marks already shown.
    QVxSpellChecker::Get(true);
    OpenMenu(8, L"Spelling Options...");
    EXPECT_TRUE(preferences.GetIgnoreCapitalizedWords());
    EXPECT_EQ(Marked(), Words{L"wrnog"});
}

TEST_F(TextControl, OptionsTurnSpellingOffAndOnAgain)
{
    Show(L"wrnog bolt");
    const auto toggle = [](CWnd& options) {
        options.GetDlgItem(IDC_SPELLING_ENABLED)->SendMessage(BM_CLICK);
        Press({VK_RETURN});
    };
    // One action for each time the options open: the first turns spelling off, the second on. The
    // menu must therefore offer the options even while spelling is off.
    const ModalActions actions({toggle, toggle});
    OpenMenu(8, L"Spelling Options...");
    EXPECT_EQ(Marked(), Words{});
    OpenMenu(8, L"Spelling Options...");
    EXPECT_EQ(Marked(), Words{L"wrnog"});
}

TEST_F(TextControl, DialogAddsItsOwnEntries)
{
    Show(L"bolt");
    EXPECT_NE(OpenMenu(1).back(), L"Open link");
    edit.RestoreBehavior(kAllowCustomMenu);
    EXPECT_EQ(OpenMenu(1, L"Open link").back(), L"Open link");
    // The first menu told the dialog nothing. The second announces itself, and the chosen entry
    // arrives as a message of the control instead of its menu command.
    EXPECT_EQ(dialog.told, (std::vector<UINT>{kRichEditMenuOpens, kRichEditOpenHyperlink}));
}

TEST_F(TextControl, KeepsColoursWhileItIsDisabled)
{
    const CHARFORMAT2W red = QVxRichEditUtil::BuildCharFormat(L"Arial", 200, CFE_BOLD, 0x0000FF, 0, 0, false);
    edit.InsertFormattedText(L"bolt", red);
    edit.EnableWindow(FALSE);
    edit.EnableWindow(TRUE);
    CHARFORMAT2W format;
    edit.GetCharFormat({0, 4}, format);
    EXPECT_EQ(format.crTextColor, 0x0000FFu);
    EXPECT_TRUE(format.dwEffects & CFE_BOLD);
}

TEST_F(TextControl, ShowsTextsLargeEnoughToRead)
{
    const struct
    {
        double smallest, largest;
        int level;
    } cases[] = {{0.3, 1, 3},
                 {0.1, 0.5, 4},
                 {0.1, 1, 2},
                 {0, 1, kLargestZoomLevel},
                 {0.02, 0.02, kLargestZoomLevel},
                 {2, 2.54, -5},
                 {9, 900, kSmallestZoomLevel}};
    for (const auto& [smallest, largest, level] : cases)
        EXPECT_EQ(FindZoomLevel(smallest, largest, 3), level) << smallest << " to " << largest;
    // Upwards a level adds 0.5, downwards it takes away 0.1: level 10 gives 1 + 10 * 0.5 = 6,
    // level -9 gives 1 - 0.9 = 0.1.
    for (const auto& [level, factor] : {std::pair{0, 1.}, {10, 6.}, {1, 1.5}, {-9, 0.1}, {-3, 0.7}})
        EXPECT_DOUBLE_EQ(GetZoomFactor(level), factor);

    // However often the zoom changes, the heights of the text stay the same.
    const double heights[] = {0.35, 0.7001, 0.35};
    for (const double height : heights)
        edit.InsertFormattedText(
            L"ab", QVxRichEditUtil::BuildCharFormat(L"Arial", state.UnitsToTwips(height, true), 0, 0, 0, 0, false));
    double factor = 1;
    for (const double next : {0.1, 6., 0.3, 2.}) {
        EXPECT_TRUE(ScaleText(edit, state, factor, next));
        factor = next;
        for (int i = 0; i < 3; ++i) {
            CHARFORMAT2W format;
            edit.GetCharFormat({2 * i, 2 * i + 2}, format);
            // Heights in twips are whole numbers, so scaling rounded values again and again would
            // drift. Dividing by the factor takes the zoom out, and the tiny tolerance demands the
            // original height.
            EXPECT_NEAR(state.TwipsToUnits(format.yHeight, true) / factor, heights[i], 1e-12);
        }
    }
    edit.CleanupEditor();
    EXPECT_FALSE(ScaleText(edit, state, factor, 1));
}

} // namespace
