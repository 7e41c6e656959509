// What a text control shows goes into a text of the model, and comes back from there.
#include "Control/MTextEditor/RichEditUtil.h"

#include "Control/MTextEditor/FieldList.h"
#include "Control/MTextEditor/MTextEditorDialog.h"
#include "Control/MTextEditor/MTextEditorState.h"
#include "Control/MTextEditor/ScaleCorrection.h"
#include "KU/Document.h"
#include "QOBSrv/StackObject.h"
#include "QvSrv/Style/FontUtil.h"
#include "Stage.h"
#include "WyKernel/Fragment.h"
#include "ZOSrv/App.h"
#include "ZOSrv/SceneDoc.h"
#include "Ze/Annotation/StringUtil.h"
#include "Ze/FormaterSymbols.h"
#include "ky/Part/Part.h"
#include "ky/Text/String.h"
#include "tqu/Owned.h"

#include <gtest/gtest.h>

namespace {

// A control is filled with text, fields and stacks; Store writes what it holds into a string of
// the model, and Describe reads that string back as pieces in a short notation. Marks in the
// control's text lead through the editor's map to the field objects, so both must agree when Store
// runs. The string, the fields and the control belong to one document, made anew for each test.
// Tests at the end need no control and check formats and field lists alone.
class TextOfModel : public testing::Test
{
protected:
    TextOfModel()
    {
        control.Create(WS_CHILD | WS_VISIBLE | ES_MULTILINE, CRect(0, 0, 300, 200), &stage, 7);
        control.SetParentDialog(&editor);
        state.SetMTextFieldArray(&fields);
        QVxRichEditUtil::InitializeRichEditControlTextStyle(control, {}, &document, 1);
        // A thousandth of a metre, so the parameter counts in millimetres and its 10 mm are shown
        // as 10.00.
        const KYxUnitComplex unit(KYxUnitSimple(KYxUnitSimple::Metre, 0.001));
        const TQuRef<KYxPart> part = KYxPart::Create(document.GetTQuDb());
        EXPECT_TRUE(part->GetFragment()->NewUserParameter(L"Width", L"10 mm", unit, width).IsOk());

        // The state turns 0.35 units into twips and Store turns the twips back; Describe then
        // shows the height as 35 hundredths.
        CHARFORMAT2W format =
            QVxRichEditUtil::BuildCharFormat(L"Tahoma", state.UnitsToTwips(0.35, true), 0, 0, 0, 1, false);
        control.SetDefaultCharFormat(format);
    }
    // The window goes while all members are still alive. Left to the members, the editor would go
    // before the control, as it is declared after it.
    ~TextOfModel() override { control.DestroyWindow(); }

    // Writes at the end wherever the caret was, without keyboard or focus. Inside this class it
    // hides the Type that sends keys.
    void Type(const CString& text)
    {
        const long end = control.GetTextLengthEx();
        control.SetSel(end, end);
        control.ReplaceSel(text.GetString(), TRUE);
    }
    // InsertField works with the plain pointer; the unique_ptr lets go only afterwards, and the
    // test keeps the pointer just to refer to the field.
    KYxTextField* Insert(std::unique_ptr<KYxTextField> field)
    {
        const long end = control.GetTextLengthEx();
        control.SetSel(end, end);
        EXPECT_TRUE(control.InsertField(field.get(), L"", 0, 0, 0, 0, 0, 0));
        return field.release();
    }
    KYxTextField* InsertWidth()
    {
        // The field refers to the parameter itself, so a later change of its equation can reach
        // the stored text.
        return Insert(std::make_unique<KYxTextField>(
            std::make_unique<KYxFieldInfo>(KYxEmbeddedParameter{.scalar = width, .name = L"Width"}),
            KYxTextField::EmbeddedParameter));
    }
    KYxTextField* InsertLink(const CString& text, const CString& address)
    {
        auto info = std::make_unique<KYxFieldInfo>();
        QVxFieldList::InitFromHyperlinkData(*info, text, address);
        return Insert(std::make_unique<KYxTextField>(std::move(info), KYxTextField::Hyperlink));
    }
    void SetEffects(CHARRANGE range, DWORD mask, DWORD effects)
    {
        CHARFORMAT2W format;
        format.dwMask = mask;
        format.dwEffects = effects;
        control.SetCharFormat(range, format);
    }
    void Store() { QVxRichEditUtil::UpdateKYxStringFromRichEditControl(control, document, *string, false); }

    // Fonts by their face, height in hundredths and effects; the other pieces as they stand in the model.
    std::wstring Describe()
    {
        // A font is written in parentheses where it changes and a bar separates lines, so bold
        // "bo" before plain "ld" reads "(Tahoma 35 bold)bo(Tahoma 35)ld".
        std::wstring text;
        // No font has this number, so the first piece always names its own. The value lasts from
        // line to line: a line that goes on in the same font doesn't name it again.
        int font = -1;
        for (const auto& line : QVxStringUtil::GetDialogLineFrags(*string, &document)) {
            text += text.empty() ? L"" : L"|";
            for (const RichStringFrag& piece : line) {
                if (piece.font != font)
                    text += L"(" + piece.face + L" " + std::to_wstring(std::lround(piece.height * 100)) +
                            (piece.isBold ? L" bold" : L"") + (piece.isUnderlined ? L" underlined" : L"") + L")";
                font = piece.font;
                text += piece.type == RichStringFrag::Text        ? piece.text
                        : piece.type == RichStringFrag::Numbering ? L"[number]"
                                                                  : L"[" + piece.text + L"]";
            }
        }
        return text;
    }

    // The order counts: the document comes from the app, the owner takes stage and state, the
    // editor takes owner and control, and the string lives in the document. Destruction runs the
    // other way round.
    ZOxApp app{L"Test"};
    ZOxSceneDoc& document = *app.NewDocument(QOxDocument::PartDocument);
    Stage stage;
    QVxFieldList fields;
    CMTextEditorState state;
    QVxStubRichEditOwnerIF owner{&stage, &state};
    CPelmRichEdit control;
    CMTextEditorDialog editor{&owner, &control};
    TQuRef<KYxReal> width;
    const TQuOwned<KYxString> string{TQuNew<KYxString>(document.GetTQuDb().TransientSegment())};
};

TEST_F(TextOfModel, NamesTheFontsOfItsRuns)
{
    // An empty control gives an empty string, without even the code of a font.
    Store();
    EXPECT_EQ(string->GetOriginalValue(), L"");

    Type(L"a{b}\rbold\r\rend");
    // Positions 5 and 6 are the "bo" of "bold". Paragraph ends count as one position each, so 10
    // is the end of the empty paragraph.
    SetEffects({5, 7}, CFM_BOLD, CFE_BOLD);
    SetEffects({10, 11}, CFM_BOLD, CFE_BOLD); // an empty paragraph
    CHARFORMAT2W color;
    color.dwMask = CFM_COLOR;
    color.crTextColor = RGB(255, 0, 0);
    // A colour must not split the run: "a{b}" stays one piece although its brace is red.
    control.SetCharFormat({1, 2}, color); // no font
    // Set before Store, to be found unchanged after it.
    control.SetSel(2, 3);
    Store();
    EXPECT_EQ(Describe(), L"(Tahoma 35)a{b}|(Tahoma 35 bold)bo(Tahoma 35)ld|(Tahoma 35 bold)|(Tahoma 35)end");
    // One font for the first line, two for the second, one each for the empty and the last line.
    EXPECT_EQ(std::ranges::count(string->GetOriginalValue(), L'F'), 5); // each paragraph names its own

    CHARRANGE selection;
    control.GetSel(selection);
    EXPECT_EQ(selection, (CHARRANGE{2, 3}));
}

TEST_F(TextOfModel, NumbersItsParagraphs)
{
    Type(L"a\r\rb\rc\rd");
    const struct
    {
        // The paragraphs begin at 0, 2, 3, 5 and 7. The empty one at 2 takes a number as well, a
        // change of type starts the count again at "a", and the last stays without a number.
        int position, type;
    } numbered[] = {{0, PFN_ARABIC}, {2, PFN_ARABIC}, {3, PFN_LCLETTER}, {5, PFN_LCLETTER}};
    for (const auto& [position, type] : numbered) {
        control.SetSel(position, position);
        control.SetNumberingFromDataType(type, true);
    }
    Store();
    EXPECT_EQ(string->GetCurrentValue(), L"1. a\n2. \na. b\nb. c\nd");
}

TEST_F(TextOfModel, KeepsProperties)
{
    const struct
    {
        int kind, precision;
        // The name is what stands in angle brackets, without the "x" before them, or the whole
        // text if there are none. A precision of 3 is added as \P3; while 0 adds nothing.
        const wchar_t *shown, *name;
    } cases[] = {{2, 0, L"x<Title>", L"Title"}, {10, 3, L"<Mass>", L"Mass\\P3;"}, {2, 0, L"Title", L"Title"}};
    for (const auto& [kind, precision, shown, name] : cases) {
        auto info = std::make_unique<KYxFieldInfo>();
        info->parameterKind = kind;
        info->precision = precision;
        info->fieldText = shown;
        Insert(std::make_unique<KYxTextField>(std::move(info), KYxTextField::TextParameter));
        // The fields pile up in the control and each Store writes them all, so the newest is the
        // last of the list.
        Store();
        ASSERT_FALSE(string->GetTextParaList().empty());
        EXPECT_EQ(string->GetTextParaList().back().text, name);
    }
    EXPECT_EQ(string->GetCurrentValue(), L"<Title><Mass><Title>");

    // One that stands for the text itself has it in one line, without its first font.
    string->SetFormattedValue(L" \\A1;\\F7;a\nb\\Q\\\\ ");
    KYxFieldInfo whole;
    whole.parameterKind = QVxTextParameter::ValueText;
    // Empties the list, so that the new entry is the one at 0.
    string->ClearTextParaList();
    CString token;
    QVxRichEditUtil::AddFieldToKYxString({std::make_unique<KYxFieldInfo>(whole), KYxTextField::TextParameter}, *string,
                                         token);
    EXPECT_EQ(string->GetTextParaList().at(0).text, L"a b\\\\");
    EXPECT_EQ(string->GetDefaultFont(), 7);
}

TEST_F(TextOfModel, KeepsFieldsAndStacks)
{
    Type(L"L = ");
    InsertWidth();
    // Address and stack contain semicolons, and the address a bar too. Such characters also serve
    // as separators in codes, so they must come back as part of the values.
    InsertLink(L"page", L"https://example.org/a;b|c");
    Type(L" ");
    const long end = control.GetTextLengthEx();
    // The object goes to the selection, not to the end, so the caret is put there first.
    control.SetSel(end, end);
    ASSERT_TRUE(control.InsertSpecialCharObject(kStackObjectClass, L"1;/2", 50));
    Type(L"!");
    Store();
    EXPECT_EQ(Describe(), L"(Tahoma 35)L = [10.00][page] [1;/2]!");
    ASSERT_EQ(string->GetParaList().size(), 1u);
    EXPECT_EQ(string->GetParaList()[0].scalar, width);
    ASSERT_EQ(string->GetHyperlinkParameters().size(), 1u);
    EXPECT_EQ(string->GetHyperlinkParameters()[0].second, L"https://example.org/a;b|c");

    // The fields that the editor makes of the pieces are those that were written.
    const auto lines = QVxStringUtil::GetDialogLineFrags(*string, &document);
    for (const RichStringFrag& piece : lines.at(0)) {
        const auto field = QVxRichEditUtil::BuildFieldInfo(*string, piece);
        // Exactly the parameter and the link must give a field; plain text and the stack give
        // null.
        ASSERT_EQ(field != nullptr, piece.type == RichStringFrag::Parameter || piece.type == RichStringFrag::Hyperlink);
        if (field) {
            EXPECT_EQ(field->GetFieldCode(PkDbField::ShownText),
                      piece.type == RichStringFrag::Parameter ? L"10.00" : L"<page>");
        }
    }

    // A mark that leads to no field is taken off.
    editor.GetFieldCodesMap().clear();
    Store();
    EXPECT_EQ(Describe(), L"(Tahoma 35)L = 10.00<page> [1;/2]!");
    control.SetSel(5, 5);
    EXPECT_FALSE(control.IsFieldInSelection());
}

TEST_F(TextOfModel, FieldsGoAsCodesAndComeBack)
{
    Type(L"L = ");
    InsertWidth();
    Type(L" mm");
    QVxRichEditUtil::ConvertEvalFieldsToCodes(control, editor, PkDbField::MarkedCode);
    const CString codes = control.GetTextUC();
    EXPECT_NE(codes, L"L = 10.00 mm");

    // The code keeps the value, unless a model says which one the parameter has there.
    PkDbField elsewhere;
    // The text before the code has 4 characters and the one behind it 3, so size - 7 from position
    // 4 cuts out the code alone.
    elsewhere.setFieldCode(codes.substr(4, codes.size() - 7));
    // Without a database the code can only give the value that it carries. With one it asks the
    // parameter, which by then has 25 mm.
    ASSERT_TRUE(elsewhere.evaluate(nullptr));
    EXPECT_EQ(elsewhere.getFieldCode(PkDbField::ShownText), L"10.00");
    ASSERT_TRUE(width->SetEquation(L"25 mm").IsOk());
    const PkDbDatabase database(width->GetFragment());
    ASSERT_TRUE(elsewhere.evaluate(&database));
    EXPECT_EQ(elsewhere.getFieldCode(PkDbField::ShownText), L"25.00");

    // The control shows the value from the code again, still 10.00, while Store writes the
    // reference to the parameter and so the string has 25.00.
    QVxRichEditUtil::ConvertFieldCodesToEvals(control, editor);
    EXPECT_EQ(control.GetTextUC(), L"L = 10.00 mm");
    Store();
    EXPECT_EQ(string->GetCurrentValue(), L"L = 25.00 mm");
}

TEST_F(TextOfModel, ProtectsTheDimensionsValue)
{
    Type(L"x");
    auto info = std::make_unique<KYxFieldInfo>();
    // The token is 4 characters long: the "x" is at 0, the token at 1 to 5, the "y" at 5 and the
    // number of the parameter at 6 to 11.
    info->fieldText = KYxTextField::DimValueTokenStr;
    KYxTextField* value = Insert(std::make_unique<KYxTextField>(std::move(info), KYxTextField::DimensionValue));
    state.SetInternalValueField(value);
    Type(L"y");
    InsertWidth();
    Store();
    EXPECT_EQ(string->GetOriginalValue().find(L"\\Q") != std::wstring::npos, true);

    // Neither of the expected results, so a call that left it alone would be noticed. It becomes
    // -1 where the value is selected and -2 where it isn't.
    int symbol = 0;
    control.SetSel(1, 5);
    EXPECT_TRUE(QVxRichEditUtil::SelectionContainsDimValueField(control, &symbol));
    EXPECT_EQ(symbol, -1);
    EXPECT_FALSE(QVxRichEditUtil::CanBeInserted(control));
    // With the protection off the same selection may be replaced, so it was the value that forbade
    // it and not its position.
    state.SetInternalValueFieldsProtected(false);
    EXPECT_TRUE(QVxRichEditUtil::CanBeInserted(control));

    state.SetInternalValueFieldsProtected(true);
    control.SetSel(6, 11); // the parameter, whole
    EXPECT_FALSE(QVxRichEditUtil::SelectionContainsDimValueField(control, &symbol));
    EXPECT_EQ(symbol, -2);
    EXPECT_TRUE(QVxRichEditUtil::CanBeInserted(control));
    // A field may be replaced as a whole but not in part, with or without a dimension's value in
    // it.
    control.SetSel(7, 9); // a part of it
    EXPECT_FALSE(QVxRichEditUtil::CanBeInserted(control));
}

TEST_F(TextOfModel, RoundsTheHeightsOfNewFontsOnly)
{
    CHARFORMAT2W format = QVxRichEditUtil::BuildCharFormat(L"Serif", 789, CFE_ITALIC, 0, 0, 0, false);
    CScaleCorrection& heights = *state.GetFontScaleCorrection();
    const QVxRichEditUtil::TextScale exact, rounded{.roundsHeights = true};
    // No font of this height exists yet, so one is made, with its height rounded to thousandths.
    const int font = QVxRichEditUtil::GetFontIdFromCharFormat(format, document, rounded, heights);
    const double height = QVxFontUtil::GetStyle(font, &document)->height;
    EXPECT_EQ(height, std::round(height * 1000) / 1000);
    const int other = QVxRichEditUtil::GetFontIdFromCharFormat(format, document, exact, heights);
    EXPECT_NE(other, font);
    // The same request as the first now gives the exact font. One that fits the unrounded height
    // is looked for first, and rounding only applies where a new font has to be made.
    EXPECT_EQ(QVxRichEditUtil::GetFontIdFromCharFormat(format, document, rounded, heights), other);
}

TEST_F(TextOfModel, HasTheDefaultStyleWhenItsOwnIsGone)
{
    const CString usual = state.GetStyle();
    // The document has no style of this name, so the state falls back on the usual one and must
    // still be able to convert text.
    QVxRichEditUtil::InitializeRichEditControlTextStyle(control, L"Gone", &document, 1);
    EXPECT_EQ(state.GetInitialTwipSize(), 276);
    EXPECT_EQ(state.GetStyle(), usual);
    CString rtf;
    EXPECT_TRUE(state.ConvertMTextToRTF(L"a", rtf));
}

TEST_F(TextOfModel, IsReadByPositions)
{
    // The emoji counts as one position, which puts the paragraph end at 3 and "c" at 4. An end of
    // -1 means the end of the text, and equal ends give nothing.
    Type(L"ab\U0001F600\rcd");
    const CString text = QVxRichEditUtil::GetEntireUNICODETextFromRichEditControl(control);
    EXPECT_EQ(QVxRichEditUtil::GetRichEdit20WTextLength(control), 6);
    EXPECT_EQ(QVxRichEditUtil::GetTextRangeFromRichEditControl(control, text, 2, 5), L"\U0001F600\rc");
    EXPECT_EQ(QVxRichEditUtil::GetTextRangeFromRichEditControl(control, text, 4, -1), L"cd");
    EXPECT_EQ(QVxRichEditUtil::GetTextRangeFromRichEditControl(control, text, 3, 3), L"");
}

TEST(TextFormats, HaveTheCharacterSetOfTheUsersLanguage)
{
    const struct
    {
        const wchar_t* locale;
        // These are the numbers of the Windows character sets: 128 Japanese, 129 Korean, 134
        // simplified and 136 traditional Chinese. Other languages, and an empty name, keep the
        // default, which is 1.
        int charSet;
    } cases[] = {{L"ja-JP", 128}, {L"ko-KR", 129}, {L"zh-CN", 134}, {L"zh-TW", 136}, {L"en-US", 1}, {L"", 1}};
    for (const auto& [locale, charSet] : cases)
        EXPECT_EQ(QVxRichEditUtil::GetCharSetForUserLocale(DEFAULT_CHARSET, locale), charSet);
    // The last argument makes it a symbol font, which has the symbol character set whatever the
    // language and is marked by a fixed offset.
    EXPECT_EQ(QVxRichEditUtil::BuildCharFormat(L"ZYGDT", 200, 0, 0, 0, 0, true).bCharSet, SYMBOL_CHARSET);
    EXPECT_EQ(QVxRichEditUtil::BuildCharFormat(L"ZYGDT", 200, 0, 0, 0, 0, true).yOffset, -12340);
}

TEST(FieldLists, OwnTheirFields)
{
    QVxFieldList list;
    auto info = std::make_unique<KYxFieldInfo>();
    info->fieldText = L"a";
    // Gets a copy of the info, because the original moves into the list further down. The two
    // fields are equal but separate objects.
    KYxTextField field(std::make_unique<KYxFieldInfo>(*info), KYxTextField::TextParameter);
    int index = 0;
    EXPECT_FALSE(list.find(field, index));
    EXPECT_EQ(index, -1);
    // An empty place is allowed and is passed over in a search. After a failed search the index is
    // that of the last place, so -1 for an empty list and 0 here.
    list.append(nullptr);
    EXPECT_FALSE(list.find(field, index));
    EXPECT_EQ(index, 0);
    // The list takes over the new field and frees it.
    list.append(new KYxTextField(std::move(info), KYxTextField::TextParameter));
    const QVxFieldList copy = list;
    EXPECT_TRUE(copy.find(field, index));
    EXPECT_EQ(index, 1);
    // find compares what fields hold, while Contains compares pointers. The copy finds an equal
    // field but doesn't contain the object of the first list, so each list has objects of its own.
    EXPECT_FALSE(copy.Contains(list[1]));
    // The id is part of the comparison, so the same text is no longer enough.
    field.SetFieldId(20);
    EXPECT_FALSE(list.find(field, index));
}

} // namespace
