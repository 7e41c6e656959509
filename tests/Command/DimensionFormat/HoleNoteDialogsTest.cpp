// The wording of notes, also of slots and punches, which no part has yet.
#include "Command/DimensionFormat/HoleNote/Resources.h"
#include "Command/DimensionFormat/HoleNoteFormatDlg.h"
#include "Command/DimensionFormat/QuantityNoteDlgs.h"
#include "Command/DimensionFormat/Resources.h"
#include "Hands.h"
#include "LoadedLibrary.h"
#include "QOBSrv/Parser.h"
#include "QvSrv/Style/FontUtil.h"
#include "Workbench.h"
#include "Ze/CharDesc.h"
#include "ky/Part/Part.h"

namespace {

// Serves both as the type of the slot and as the index under which its settings are kept.
constexpr ZExDimStyle::eSlotType kSlot = ZExDimStyle::eBlindSlot;

class NoteDialogs : public Workbench
{
protected:
    // The note lives in the database of the part document, so NewNote creates the part there
    // first, before the body makes the document active.
    NoteDialogs() : note(NewNote(part))
    {
        app.SetActiveDocument(part);
        note->SetDimStyleHoleType(ZExDimStyle::eBlindHole);
    }

    static TQuRef<ZExHoleNoteState> NewNote(ZOxSceneDoc* document)
    {
        KYxPart::Create(document->GetTQuDb());
        return TQuNew<ZEx3daHoleNoteState>(document->GetTQuDb().TransientSegment());
    }

    // Opens the dialog of the note, does something there, and ends it. What opens above it gets the other actions.
    void Edit(UINT button, const std::function<void()>& work, std::vector<ModalActions::Action> inner = {})
    {
        // The wrapper refers to the note itself, so a later opening starts from what an earlier
        // one has applied.
        const auto style = MakeCounted<ZExDimensionStyleWrapper>(TQuRef<TQuIDed>(note));
        QVxHoleNoteFormatDlg dialog(note, style, part, frame, nullptr);
        // A dialog that is cancelled isn't applied, and the note must then be the same as before.
        if (Run(dialog, button, work, std::move(inner)) == IDOK)
            dialog.ApplyTo(*note);
    }
    int Run(CDialog& dialog, UINT button, const std::function<void()>& work,
            std::vector<ModalActions::Action> inner = {})
    {
        // The dialog itself takes the first action, and those that open above it take the others
        // in turn. The captured references stay valid, since DoModal ends before this method does.
        inner.insert(inner.begin(), [&](CWnd& window) {
            // Item and the helpers built on it work on this window, so they may be called only
            // while the dialog is open.
            opened = &window;
            work();
            Click(*window.GetDlgItem(int(button)), {5, 5});
        });
        const ModalActions actions(std::move(inner));
        return int(dialog.DoModal());
    }

    CWnd& Item(UINT id) { return *opened->GetDlgItem(int(id)); }
    void Push(UINT id) { Click(Item(id), {5, 5}); }
    // Tokens that don't suit the type may be hidden or disabled; either way they aren't offered.
    bool IsOffered(UINT id) { return Item(id).IsWindowVisible() && Item(id).IsWindowEnabled(); }
    std::wstring Text(UINT id)
    {
        CString text;
        Item(id).GetWindowText(text);
        return text;
    }
    void Replace(UINT id, std::wstring_view text)
    {
        Item(id).SetFocus();
        // Selecting everything makes the typed text take the place of the old one.
        static_cast<CRichEditCtrl&>(Item(id)).SetSel(0, -1);
        Type(text);
    }

    const LoadedLibrary library;
    const TQuRef<ZExHoleNoteState> note;
    CWnd* opened = nullptr;
};

TEST_F(NoteDialogs, WordTheNoteOfASlot)
{
    note->SetSlot(true);
    note->SetDimStyleSlotType(kSlot);
    // Sizes are in centimetres and the text in millimetres: a width of 0.6 gives 6.000, a length
    // of 2 gives 20.000 and a depth of 1 gives 10.000.
    note->SetSizes({.diameter = 0.6, .depth = 1, .length = 2});
    EXPECT_EQ(note->GetText(), L"6.000 × 20.000 ↧10.000");
    note->SetDimStyleSlotType(ZExDimStyle::eSlotWithCountersink);
    // The head adds a line of its own with 9.000 by 23.000, and its angle of pi / 2 is written as
    // 90.00°.
    note->SetSizes({.diameter = 0.6, .headDiameter = 0.9, .headAngle = M_PI / 2, .length = 2, .headLength = 2.3});
    EXPECT_EQ(note->GetText(), L"6.000 × 20.000\n⌵9.000 × 23.000 × 90.00°");
    note->SetDimStyleSlotType(kSlot);
    note->SetSizes({.diameter = 0.6, .depth = 1, .length = 2});
    // Runs twice, first cancelled and then accepted. Its first checks expect the usual format, so
    // they would also fail if the cancelled run had left something behind.
    const auto change = [&] {
        EXPECT_EQ(Text(IDC_HOLE_NOTE_SLOT_TYPE), L"Blind");
        EXPECT_FALSE(IsOffered(IDC_TOKEN_SLOT_WIDTH)) << "the usual format";
        Push(IDC_HOLE_NOTE_USE_DEFAULT);
        EXPECT_TRUE(IsOffered(IDC_TOKEN_SLOT_WIDTH));
        EXPECT_TRUE(IsOffered(IDC_TOKEN_SLOT_DEPTH));
        EXPECT_FALSE(IsOffered(IDC_TOKEN_DEPTH));
        EXPECT_FALSE(IsOffered(IDC_TOKEN_HOLE_DIA));
        Replace(IDC_HOLE_NOTE_TEXT, L"S ");
        Push(IDC_TOKEN_SLOT_WIDTH);
        // This button and the next one open dialogs of their own, which are answered by the inner
        // actions in the same order.
        Push(IDC_HOLE_NOTE_PRECISION);
        Push(IDC_HOLE_NOTE_QUANTITY);
    };
    const std::vector<ModalActions::Action> inner{[](CWnd& precision) {
                                                      Click(*precision.GetDlgItem(IDC_SLOT_GLOBAL_PRECISION), {5, 5});
                                                      Click(*precision.GetDlgItem(IDOK), {5, 5});
                                                  },
                                                  [](CWnd& quantity) {
                                                      // For a slot, the choice that speaks of holes has to
                                                      // be hidden.
                                                      EXPECT_FALSE(
                                                          quantity.GetDlgItem(IDC_HOLES_OF_FACE)->IsWindowVisible());
                                                      Click(*quantity.GetDlgItem(IDC_SLOTS_OF_FACE), {5, 5});
                                                      Click(*quantity.GetDlgItem(IDOK), {5, 5});
                                                  }};
    const ZExNoteSettings before = note->GetSettings();
    // The actions are passed by value, so the same list is still whole for the second run.
    Edit(IDCANCEL, change, inner);
    EXPECT_TRUE(note->UsesDefault());
    EXPECT_EQ(note->GetSettings(), before);

    Edit(IDOK, change, inner);
    EXPECT_FALSE(note->UsesDefault());
    // The text follows a code that ends with a semicolon, so the end of the format is compared
    // rather than all of it.
    EXPECT_TRUE(note->GetFormat().ends_with(L";S <WIDTH>"));
    EXPECT_EQ(note->GetText(), L"S 6.000");
    // The one click on the global precision has switched it off, for this type of slot.
    EXPECT_FALSE(note->GetSettings().Get(int(ZExNoteSetting::SlotUseGlobalPrecision), kSlot));
    // Slots share the enumeration with holes, so "slots of the face" is stored as eHolesOfFace,
    // and under index 0 instead of a type.
    EXPECT_EQ(note->GetSettings().Get(int(ZExNoteSetting::SlotQtyVariableDefinition), 0), ZExDimStyle::eHolesOfFace);

    // The whole format is kept for comparison, as the dialog shows it without its codes.
    const std::wstring own = note->GetFormat();
    Edit(IDOK, [&] {
        EXPECT_EQ(Text(IDC_HOLE_NOTE_TEXT), L"S <WIDTH>");
        Push(IDC_HOLE_NOTE_USE_DEFAULT);
        EXPECT_NE(Text(IDC_HOLE_NOTE_TEXT), L"S <WIDTH>");
        Push(IDC_HOLE_NOTE_USE_DEFAULT);
        EXPECT_EQ(Text(IDC_HOLE_NOTE_TEXT), L"S <WIDTH>") << "who only tries the usual format loses nothing";
    });
    EXPECT_EQ(note->GetFormat(), own);
}

TEST_F(NoteDialogs, SwitchBetweenATypeAndItsTwinWithATapDrill)
{
    // Each pair holds a type and its twin with a tap drill, such as 1 and 3. Where both numbers
    // are equal there is no twin, and the button must leave the type alone.
    const std::pair<int, int> twins[] = {{1, 3}, {12, 14}, {31, 37}, {46, 47}, {48, 49}, {0, 0}, {43, 43}};
    note->SetOverridden(true);
    for (const auto& [without, with] : twins) {
        note->SetDimStyleHoleType(ZExDimStyle::eHoleType(without));
        // The first push leads to the twin and the second one back, so 1 becomes 3 and then 1
        // again.
        for (const int expected : {with, without}) {
            Edit(IDOK, [&] { Push(IDC_HOLE_NOTE_TAP_DRILL); });
            EXPECT_EQ(note->GetDimStyleHoleType(), expected);
        }
    }
}

TEST_F(NoteDialogs, KeepLettersThatCodesBeginWith)
{
    note->SetUseDefault(false);
    note->SetFormat(L"{\\H0.7x;\\S1/2;} <DIA>");
    // Read back from the note, so that the comparison doesn't depend on how the note stores what
    // it was given.
    const std::wstring before = note->GetFormat();
    Edit(IDOK, [] {});
    EXPECT_EQ(note->GetFormat(), before) << "nothing was changed";
    Edit(IDOK, [&] {
        Item(IDC_HOLE_NOTE_TEXT).SetFocus();
        Press({VK_END});
        // What is typed looks like a font code and a group, yet has to stay text, while the real
        // fraction before it stays a code.
        Type(L" a\\F1;{b}");
    });
    EXPECT_THAT(note->GetText(), testing::EndsWith(L" a\\F1;{b}"));
    EXPECT_NE(note->GetFormat().find(L"\\S1/2;"), std::wstring::npos) << "the fraction is one";

    Edit(IDOK, [&] {
        Item(IDC_HOLE_NOTE_TEXT).SetFocus();
        // Nine strokes take away the nine characters typed above: a blank, a, \\, F, 1, ;, {, b
        // and }.
        Press({VK_END, VK_BACK, VK_BACK, VK_BACK, VK_BACK, VK_BACK, VK_BACK, VK_BACK, VK_BACK, VK_BACK});
        // The closing bracket comes after <DIA> and a blank. Were it taken for the end of a token,
        // the strokes below would remove more than these two characters and damage <DIA>.
        Type(L" >");
        Press({VK_BACK, VK_BACK}); // one character at a time: no token ends there
    });
    EXPECT_NE(note->GetFormat().find(L"<DIA>"), std::wstring::npos);
}

TEST_F(NoteDialogs, PutSymbolsBetweenLetters)
{
    // Letters stand for the fonts of the letters and of the symbols.
    const auto withFaces = [&](const std::wstring& text) {
        // Each font code is replaced by a short mark, since the font numbers depend on the
        // document.
        return QOBxParser::ReplaceCodes(text, [&](wchar_t, int font) {
            return std::optional<std::wstring>(QVxFontUtil::GetStyle(font, part)->face == L"ZYGDT" ? L"[S]" : L"[L]");
        });
    };
    const auto write = [&](UINT text) {
        Replace(text, L"a");
        CRect popup;
        Item(IDC_NOTE_CHARACTERS).GetClientRect(popup);
        // The answer is given before the click, because the click opens a menu that waits for a
        // choice.
        GiveAnswer(L"Counterbore");
        // Near the right edge the control opens its menu; the position comes from its width, so it
        // fits either dialog.
        Click(Item(IDC_NOTE_CHARACTERS), {popup.right - 5, 8});
        Type(L"b");
        GiveAnswer(L"Degree"); // a letter as others
        Click(Item(IDC_NOTE_CHARACTERS), {popup.right - 5, 8});
    };
    const std::wstring symbol = WIxCharDesc::GetText(WIxCharDesc::Counterbore);
    QVxDimStylesData data;
    data.SetValuesFromStyle(ZExDimensionStyleWrapper(TQuRef<TQuIDed>(note)), part);
    QVxEditQtyNoteDlg quantity(data, part, frame, nullptr);
    Run(quantity, IDOK, [&] { write(IDC_QUANTITY_TEXT); });
    // The symbol is put between a change to its font and one back, while the degree sign needs
    // none, being a letter of the usual font.
    EXPECT_EQ(withFaces(data.GetHoleQuantityNoteStr()), L"a[S]" + symbol + L"[L]b°");

    note->SetUseDefault(false);
    Edit(IDOK, [&] { write(IDC_HOLE_NOTE_TEXT); });
    // The format of a note begins with the code of its font, which the text for the quantity
    // doesn't have.
    EXPECT_EQ(withFaces(note->GetFormat()), L"[L]a[S]" + symbol + L"[L]b°");
}

TEST_F(NoteDialogs, TellTheQuantity)
{
    QVxDimStylesData data;
    data.SetValuesFromStyle(ZExDimensionStyleWrapper(TQuRef<TQuIDed>(note)), part);
    const ZExNoteSettings before = data.GetNotes();
    QVxEditPunchQtyNoteDlg unchanged(data, part, frame, nullptr);
    // OK without any work must store the settings just as they were read.
    Run(unchanged, IDOK, [] {});
    EXPECT_EQ(data.GetNotes(), before);

    const auto change = [&] {
        Replace(IDC_PUNCH_QUANTITY_TEXT, L"a\\b ");
        Push(IDC_QUANTITY_TOKEN);
        Push(IDC_QUANTITY_TOKEN);
        // One stroke removes the whole second token, so a single <PUNCHQTY> is left.
        Press({VK_BACK});
        Push(IDC_PUNCHES_OF_FEATURE);
    };
    // Each run gets a new dialog, so what was typed into the cancelled one can't reach the
    // accepted one.
    QVxEditPunchQtyNoteDlg cancelled(data, part, frame, nullptr);
    Run(cancelled, IDCANCEL, change);
    EXPECT_EQ(data.GetNotes(), before);
    QVxEditPunchQtyNoteDlg punches(data, part, frame, nullptr);
    Run(punches, IDOK, change);
    // The typed backslash is stored doubled, so that it isn't read as the beginning of a code.
    EXPECT_EQ(data.GetPunchNoteQuantityNoteStr(), L"a\\\\b <PUNCHQTY>");
    EXPECT_EQ(data.GetPunchNoteQtyVariableDefinition(), ZExDimStyle::ePunchesOfFeature);
}

} // namespace
