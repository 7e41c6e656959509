// The logic beside the text control: ids of fields, stacked fractions as objects and as text.
#include "Control/MTextEditor/FieldList.h"
#include "Control/MTextEditor/MTextEditorDialog.h"
#include "Control/MTextEditor/MTextEditorState.h"
#include "Control/MTextEditor/PelmRichEdit.h"
#include "Control/MTextEditor/RichEditUtil.h"
#include "Control/MTextEditor/TextFormatterWindow.h"
#include "LoadedLibrary.h"
#include "Stage.h"
#include "Windows/System/Clipboard.h"
#include "Ze/FormaterSymbols.h"
#include "ky/Text/String.h"
#include "tqu/Owned.h"

#include <gtest/gtest.h>

namespace {

class EditorDialog : public testing::Test
{
protected:
    // The control and the state are both joined to the rest here: the control reports to the
    // dialog, and the state shares the list that inserted fields end up in.
    EditorDialog()
    {
        control.Create(WS_CHILD | WS_VISIBLE | ES_MULTILINE | ES_WANTRETURN, {10, 10, 380, 280}, &stage, 1);
        control.SetParentDialog(&editor);
        state.SetMTextFieldArray(&fields);
    }

    // Inserts a field at the selection and gives back a pointer that doesn't own it. If the
    // control refuses the field, it is deleted here and the result is null.
    KYxTextField* InsertField(const wchar_t* text, KYxTextField::EFieldType type = KYxTextField::TextParameter)
    {
        auto info = std::make_unique<KYxFieldInfo>();
        info->fieldText = text;
        auto field = std::make_unique<KYxTextField>(std::move(info), type);
        return control.InsertField(field.get()) ? field.release() : nullptr; // the list has taken it
    }

    // Stack objects as "[1/2@70]" among the text.
    std::wstring ShowStacks()
    {
        std::wstring text = control.GetTextUC();
        // From the end to the start, because each object is one character and its replacement is
        // longer. The positions still to be visited stay valid that way.
        for (long at = control.GetTextLengthEx() - 1; at >= 0; --at)
            if (const auto stack = control.GetSpecialCharObjectAt(at))
                text.replace(size_t(at), 1,
                             L"[" + stack->GetText() + L"@" + std::to_wstring(stack->GetFont().SizePercent()) + L"]");
        return text;
    }

    // The order matters: members are destroyed from the last to the first, so the dialog goes
    // before the control and the owner it points to, and the owner before the state and the stage.
    LoadedLibrary library;
    Stage stage;
    QVxFieldList fields;
    CMTextEditorState state;
    QVxStubRichEditOwnerIF owner{&stage, &state};
    CPelmRichEdit control;
    CMTextEditorDialog editor{&owner, &control};
};

TEST_F(EditorDialog, IdsOfFieldsThatAreGoneAreGivenAgain)
{
    // Ids go up in tens, so 99 fields take 10 to 990. Each field is one character long, which
    // makes its index in the text and in the list the same.
    for (int i = 1; i < 100; ++i)
        ASSERT_EQ(InsertField(L"v")->GetFieldId(), i * 10);
    state.SetInternalValueField(fields[4]);

    // The answer must be ready before the call that asks. With all ids taken the result is 0,
    // which is no id of a field.
    GiveAnswer(L"OK"); // there is no free one
    EXPECT_EQ(editor.GetNextFieldID(), 0);

    // The text of a field is protected, so the selection couldn't be replaced without this. The
    // character at 4 is the fifth field, with the id 50, and that id is free afterwards.
    control.ProtectFieldText(4, 5, false);
    control.SetSel(4, 5);
    control.ReplaceSel(L"");
    EXPECT_EQ(editor.GetNextFieldID(), 50);
    EXPECT_EQ(fields.size(), 98u);
    EXPECT_EQ(state.GetInternalValueField(), nullptr); // it was that one
}

TEST_F(EditorDialog, FieldsBecomeCodesOfTheModel)
{
    control.SetRichText(L"a b");
    // The field further back goes in first, so that position 1 still means the same place for the
    // second one.
    control.SetSel(2, 2);
    InsertField(L"<Title>");
    control.SetSel(1, 1);
    InsertField(KYxTextField::DimValueTokenStr, KYxTextField::DimensionValue);
    TQuDatabase database;
    const TQuOwned<KYxString> string(TQuNew<KYxString>(database.TransientSegment()));
    QVxRichEditUtil::UpdateParaString(editor, *string);
    EXPECT_EQ(string->GetOriginalValue(), L"a\\Q \\T0;b");
    EXPECT_EQ(string->GetTextParaList().size(), 1u);
}

TEST_F(EditorDialog, MarkedFractionsBecomeObjects)
{
    // Only a marked \S or \s begins or ends a fraction; the same characters without the mark are
    // text, inside a fraction too. Without a header the size is 70 percent. A begin whose end
    // isn't marked leaves everything as it was.
    struct
    {
        const wchar_t* text; // "|" begins and ends what is marked
        const wchar_t* expected;
    } const cases[] = {
        {L"a|\\S|<1,50>1/2|\\s|b", L"a[1/2@50]b"},
        {L"|\\S|1/2|\\s| |\\S|3#4|\\s|", L"[1/2@70] [3#4@70]"},
        {L"|\\S|<0,50>1/2|\\s||\\S|<3/4|\\s|", L"[1/2@50][<3/4@50]"}, // a header that doesn't end is text
        {L"\\S1/2\\s", L"\\S1/2\\s"},
        {L"|\\S|1\\s/2|\\s|", L"[1\\s/2@70]"},
        {L"|\\S|1/2|\\s||\\S|3/4\\s", L"[1/2@70]\\S3/4\\s"},
    };
    for (const auto& [text, expected] : cases) {
        control.SetRichText({});
        bool isMarked = false;
        CString rest = text;
        // Each piece up to the next "|" is added at the end of the text, and the mark changes from
        // piece to piece. "a|\S|1/2" gives "a" unmarked, "\S" marked and "1/2" unmarked. A "|" at
        // the very start gives an empty unmarked piece, so what follows it is marked. Without a
        // further "|", end is the length of the rest, Mid returns nothing and the loop stops.
        for (int end; !rest.IsEmpty(); rest = rest.Mid(end + 1), isMarked = !isMarked) {
            end = rest.Find(L'|');
            if (end < 0)
                end = rest.GetLength();
            const long start = control.GetTextLengthEx();
            control.SetSel(start, start);
            control.ReplaceSel(rest.Left(end).c_str());
            CHARFORMAT2W format;
            format.dwMask = CFM_OFFSET;
            // The offset is set to 0 as well, because inserted text takes over the format of the
            // text before it.
            format.yOffset = isMarked ? kStackMarkerOffset : 0;
            control.SetCharFormat({int32_t(start), int32_t(start) + end}, format);
        }
        // The result is false for every row, also for those in which fractions became objects, so
        // it doesn't tell whether anything was replaced.
        EXPECT_FALSE(CMTextEditorDialog::ReplaceStackStringsWithObjects(control));
        EXPECT_EQ(ShowStacks(), expected);
    }
}

TEST_F(EditorDialog, FractionsAreWrittenAsCodes)
{
    control.SetRichText(L"\uFFFC  b"); // other programs leave the character where an object was
    control.SetSel(2, 2);
    ASSERT_TRUE(control.InsertSpecialCharObject(kStackObjectClass, L"1/2", 50));
    // This goes in before the first object and moves it from 2 to 3. Later the entries come in the
    // order of the text, not in that of the insertions.
    control.SetSel(1, 1);
    ASSERT_TRUE(control.InsertSpecialCharObject(kStackObjectClass, L"\u00B13^4", 70));

    // The entries are collected here, so this has to come before the walk through them.
    // NextStackSubstitutionEntry moves next forward and returns null behind the last entry. The
    // bare U+FFFC at 0 has no object and gives no entry.
    editor.BuildStackTextSubstitutionMap();
    auto next = editor.GetStackSubstitutionStart();
    const QVxStackSubstituteEntry* entry = editor.NextStackSubstitutionEntry(next);
    ASSERT_TRUE(entry);
    EXPECT_EQ(entry->position, 1);
    EXPECT_EQ(entry->text, L"{\\H0.7x;\\S\u00B13^4;}");
    entry = editor.NextStackSubstitutionEntry(next);
    ASSERT_TRUE(entry);
    EXPECT_EQ(entry->position, 3);
    EXPECT_EQ(editor.NextStackSubstitutionEntry(next), nullptr);

    editor.ConvertObjectsBaseline(); // the same fractions, anew
    EXPECT_EQ(ShowStacks(), L"\uFFFC[\u00B13^4@70] [1/2@50] b");
    editor.ConvertObjectsToStacks();
    EXPECT_EQ(control.GetTextUC(), L"\uFFFC{\\H0.7x;\\S\u00B13^4;} {\\H0.5x;\\S1/2;} b");
}

TEST_F(EditorDialog, PreviewFollowsFractions)
{
    // There is no preview yet, so there is nothing to bring up to date.
    EXPECT_FALSE(editor.SyncStackObjectToPreviewControl());
    CPelmRichEdit preview;
    preview.Create(WS_CHILD | ES_MULTILINE, {0, 0, 100, 100}, &stage, 2);
    preview.SetParentDialog(&editor);
    // Both controls have an object at the same place but with different text, so the later 1/2 in
    // the preview can only come from the main control.
    for (CPelmRichEdit* each : {&control, &preview})
        ASSERT_TRUE(each->InsertSpecialCharObject(kStackObjectClass, each == &control ? L"1/2" : L"1/3", 70));
    editor.SetPreviewRichEdit(&preview);
    EXPECT_TRUE(editor.SyncStackObjectToPreviewControl());
    EXPECT_EQ(preview.GetSpecialCharObjectAt(0)->GetText(), L"1/2");
    // The preview is local and is destroyed before the dialog of the fixture, which mustn't keep a
    // pointer to it.
    editor.SetPreviewRichEdit(nullptr);
}

TEST_F(EditorDialog, ProtectedDimensionValuesAreNotCopied)
{
    state.SetInternalValueField(InsertField(KYxTextField::DimValueTokenStr, KYxTextField::DimensionValue));
    control.SetSel(0, -1);
    // A known text on the clipboard shows whether a copy was made after all. Cutting must leave
    // both the clipboard and the field alone.
    SetClipboardText(L"before");
    editor.OnZedadaroCut();
    control.HandleCopy();
    EXPECT_EQ(GetClipboardText(), L"before");
    EXPECT_EQ(control.GetTextUC(), L"<<>>");
    state.SetInternalValueFieldsProtected(false);
    editor.OnZedadaroCut();
    EXPECT_EQ(control.GetTextUC(), L"");
    EXPECT_NE(GetClipboardText(), L"before");
}

TEST(EditorInFormatter, PastedTextGetsItsHeightsAndColour)
{
    struct Formatter : Stage, TextFormatterWindow
    {
        int GetZoomStep() const override { return 0; }
        bool GetPasteSetting(COLORREF& color) const override { return color = RGB(255, 0, 0), true; }
        // Returns the size that was really chosen, which the editor then has to use in place of
        // the one it asked for.
        double SetFontSize(double size) override { return size < 0.3 ? 0.25 : 0.5; } // it has only these
        void SetPasteBusy(bool) override {}
        bool UpdateParameters(uint32_t) override { return true; }
    };
    const LoadedLibrary library;
    Formatter formatter;
    CMTextEditorState state;
    // 480 twips are 0.5 units, so one unit is 960 twips. The pasted heights 200, 300 and 400 are
    // about 0.21, 0.31 and 0.42 units. The formatter turns them into 0.25, 0.5 and 0.5, which are
    // 240, 480 and 480 twips.
    state.SetInitialTwipSize(480);
    state.SetInitialSize(0.5);
    QVxStubRichEditOwnerIF owner(&formatter, &state);
    CPelmRichEdit control;
    control.Create(WS_CHILD | WS_VISIBLE | ES_MULTILINE, {10, 10, 380, 280}, &formatter, 1);
    CMTextEditorDialog editor(&owner, &control);
    control.SetParentDialog(&editor);

    control.SetRichText(L"abc");
    CHARFORMAT2W format;
    format.dwMask = CFM_SIZE;
    for (const int at : {0, 1, 2}) {
        format.yHeight = 200 + 100 * at;
        control.SetCharFormat({at, at + 1}, format);
    }
    control.SetSel(0, -1);
    editor.OnZedadaroCopy();
    control.SetSel(3, 3);
    editor.OnZedadaroPaste();
    ASSERT_EQ(control.GetTextUC(), L"abcabc");
    // The three characters that were copied keep their heights and colour; only the pasted ones
    // after them change. 255 is the red of GetPasteSetting.
    const std::pair<int, COLORREF> expected[] = {{200, 0}, {300, 0}, {400, 0}, {240, 255}, {480, 255}, {480, 255}};
    for (int at = 0; const auto& [height, color] : expected) {
        control.GetCharFormat({at, at + 1}, format);
        EXPECT_EQ(format.yHeight, height) << at;
        EXPECT_EQ(format.crTextColor, color) << at;
        ++at;
    }
    // A single step takes back the paste together with the heights and the colour it was given.
    control.Undo();
    EXPECT_EQ(control.GetTextUC(), L"abc");

    // Its symbols are kept in the order of the text.
    QVxFieldList fields;
    state.SetMTextFieldArray(&fields);
    ZExFormaterSymbolsCollection symbols;
    state.SetAnnoSymbolsCollection(&symbols);
    // Both fields are inserted at 0, so the second one stands before the first in the text, while
    // the collection has them in the order of creation. The update has to swap them.
    for (const wchar_t* text : {L"first", L"second"}) {
        auto info = std::make_unique<KYxFieldInfo>();
        info->fieldText = text;
        auto field = std::make_unique<KYxTextField>(std::move(info), KYxTextField::AnnotationSymbol);
        const SmartPtr<ZExFormaterSymbolData> symbol(new ZExFormaterSymbolData);
        symbol->field = field.get();
        symbols.Add(symbol);
        control.SetSel(0, 0);
        ASSERT_TRUE(control.InsertField(field.get()));
        // The list owns the field once InsertField has succeeded. Releasing it earlier would leak
        // it if the ASSERT returned.
        field.release();
    }
    TQuDatabase database;
    const TQuOwned<KYxString> string(TQuNew<KYxString>(database.TransientSegment()));
    EXPECT_TRUE(editor.UpdateInternalParametersCollection(TQuRef<KYxString>(string)));
    EXPECT_EQ(symbols.Find(fields[1]), 0);
    EXPECT_EQ(symbols.Find(fields[0]), 1);
}

TEST(StubOwner, CountsIgnoredChanges)
{
    // Calls are counted, so one false after two true still ignores changes. The count doesn't go
    // below 0: if the second false in a row here took it to -1, the last true would only bring it
    // back to 0.
    QVxStubRichEditOwnerIF owner(nullptr, nullptr);
    owner.IgnoreEditorChange(true);
    owner.IgnoreEditorChange(true);
    owner.IgnoreEditorChange(false);
    EXPECT_TRUE(owner.IsIgnoringChange());
    owner.IgnoreEditorChange(false);
    owner.IgnoreEditorChange(false);
    owner.IgnoreEditorChange(true);
    EXPECT_TRUE(owner.IsIgnoringChange());
}

} // namespace
