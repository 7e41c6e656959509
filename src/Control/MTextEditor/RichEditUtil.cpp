/*
 * Carries text between the rich edit control and a KYxString, and sets the control's fonts, sizes
 * and colours. To write the string, UpdateKYxStringFromRichEditControl empties its parameter lists
 * and lets TextWriter go through runs of equal format, while AddFieldToKYxString fills the lists
 * again and puts the index of each entry into the text. A field is tied to its marked text by an
 * id, which leads to it through the dialog's map. ConvertFieldCodesToEvals puts shown text in
 * place of codes and hands out these ids; ConvertEvalFieldsToCodes goes the other way.
 */
#include "Control/MTextEditor/RichEditUtil.h"

#include "Control/MTextEditor/FieldList.h"
#include "Control/MTextEditor/MTextEditorDialog.h"
#include "Control/MTextEditor/MTextEditorState.h"
#include "Control/MTextEditor/RememberSelection.h"
#include "Control/MTextEditor/ScaleCorrection.h"
#include "Control/MTextEditor/TextPreferences.h"
#include "QOBSrv/Parser.h"
#include "QvSrv/Style/FontUtil.h"
#include "Windows/Text/CodePage.h"
#include "Windows/Text/FontCollection.h"
#include "ZOSrv/SceneDoc.h"
#include "Ze/Annotation/StringUtil.h"
#include "Ze/FormaterSymbols.h"
#include "Ze/TextStyleUtil.h"
#include "ky/Text/String.h"

#include <algorithm>
#include <cmath>

namespace {

// These bits have the same values as the matching CFE effects, so BuildCharFormat can use them
// both as a mask and as a filter.
constexpr DWORD kFontEffects = CFM_BOLD | CFM_ITALIC | CFM_UNDERLINE | CFM_STRIKEOUT;

bool IsLineBreak(wchar_t character)
{
    return character == L'\r' || character == L'\n';
}

// The end lies behind the last character. A field put together from several ranges keeps the
// format of the first.
struct FieldRun
{
    int start, end;
    int id; // 0: text
    CHARFORMAT2W format;
};

// Stretches of text that look the same, and fields, each of which is one.
std::vector<FieldRun> GetRuns(CPelmRichEdit& control, int length)
{
    std::vector<FieldRun> runs;
    // Holds what TextWriter goes by; colour isn't in it, and TextWriter writes none.
    constexpr DWORD kMask = CFM_FACE | CFM_SIZE | kFontEffects | CFM_KERNING | CFM_PROTECTED | CFM_OFFSET | CFM_HIDDEN;
    control.ForEachRun({0, length}, kMask, [&](CHARRANGE range, const CHARFORMAT2W& format) {
        const int id = CPelmRichEdit::IsField(format) ? CPelmRichEdit::GetFieldId(format) : 0;
        // Joins neighbouring ranges of one field, so that it is written once: 4 to 6 and 6 to 9
        // with the same id become 4 to 9. Text has the id 0 and isn't joined here.
        if (id && !runs.empty() && runs.back().id == id)
            runs.back().end = range.cpMax;
        else
            runs.push_back({range.cpMin, range.cpMax, id, format});
    });
    return runs;
}

// Writes the text of a control, paragraph by paragraph. Each names its font, so that it can stand alone.
class TextWriter
{
public:
    TextWriter(CPelmRichEdit& control, CMTextEditorDialog& dialog, ZOxSceneDoc& document, KYxString& string,
               const QVxRichEditUtil::TextScale& scale)
        : m_control(control), m_dialog(dialog), m_document(document), m_string(string), m_scale(scale),
          m_text(control.GetTextUC())
    {
        // The map has to be built before its first entry is asked for. The positions in it, like
        // those of the runs, are indexes into m_text, so the control's text must not change while
        // the writer works.
        dialog.BuildStackTextSubstitutionMap();
        m_nextStack = dialog.GetStackSubstitutionStart();
        m_stack = dialog.NextStackSubstitutionEntry(m_nextStack);
    }

    CString Write()
    {
        const int length = m_text.GetLength();
        const std::vector<FieldRun> runs = GetRuns(m_control, length);
        // The first paragraph starts with the run at 0, the others at the breaks that WriteRun
        // meets. The last one has no break behind it and is finished after the loop.
        for (const FieldRun& run : runs) {
            if (run.start == 0)
                StartParagraph(0, run.format);
            WriteRun(run, length);
        }
        FinishParagraph();
        return m_output;
    }

private:
    void WriteRun(const FieldRun& run, int length)
    {
        if (run.id && WriteField(run))
            return;
        if (run.format.dwEffects & CFE_HIDDEN)
            return; // the address of a link that was dropped here
        // It drops its breaks.
        const bool isSingleLine = m_string.GetLook().isSingleLine;
        // Marks the first character not yet written. In "ab\rcd" the break at 2 writes 0 to 2 and
        // moves this to 3; the call behind the loop writes the rest.
        int start = run.start;
        for (int i = run.start; i < run.end; ++i) {
            // A stack is known by its place, not by its character. Its entry stays the next one
            // until the loop reaches that place, so the entries have to come in ascending order.
            const bool isStack = m_stack && m_stack->position == i;
            const bool isInParagraph = m_text[i] == L'\v' && (m_scale.breaksAtVerticalTabs || isSingleLine);
            if (!isStack && !IsLineBreak(m_text[i]) && !isInParagraph)
                continue;
            WriteText(run, start, i);
            start = i + 1;
            if (isStack) {
                // WriteText sets no font for an empty stretch, so a stack at the very start of a
                // run needs the change here.
                ChangeFont(run.format);
                m_paragraph += m_stack->text;
                m_stack = m_dialog.NextStackSubstitutionEntry(m_nextStack);
                continue;
            }
            if (isSingleLine)
                continue;
            // The label and text gathered so far belong in front of the break, and StartParagraph
            // below overwrites both, so they have to be written out first.
            FinishParagraph();
            m_output += L'\r';
            CHARFORMAT2W format = run.format;
            // When the break ends the run, the next paragraph starts in the format of what
            // follows, which is read from the control. The limit keeps the range within the text
            // if nothing follows.
            if (start == run.end)
                m_control.GetCharFormat({start, std::min(start + 1, length)}, format);
            StartParagraph(start, format);
            // The line goes on within the same paragraph, so the label that StartParagraph has
            // just read must not appear again.
            if (isInParagraph)
                m_numbering.clear();
        }
        WriteText(run, start, run.end);
    }

    // A line break has no font.
    void WriteText(const FieldRun& run, int start, int end)
    {
        if (end <= start)
            return;
        ChangeFont(run.format);
        // Escaped before it joins the tokens in m_paragraph, so that typed characters aren't read
        // as format codes.
        const std::wstring text =
            QOBxBaseUtil::EscapeSpecialChars(std::wstring_view(m_text).substr(start, end - start));
        m_paragraph += run.format.yOffset > 0 ? QOBxBaseUtil::RaiseDigits(text) : text;
    }

    // False: the mark leads to no field, and what it marks is text from now on.
    bool WriteField(const FieldRun& run)
    {
        const auto& fields = m_dialog.GetFieldCodesMap();
        const auto found = fields.find(uint16_t(run.id));
        // A field of another class becomes null here and is treated like an unknown id.
        const auto* field = found == fields.end() ? nullptr : dynamic_cast<const KYxTextField*>(found->second);
        const std::wstring_view marked = std::wstring_view(m_text).substr(run.start, run.end - run.start);
        const CString shown = field ? QVxRichEditUtil::GetShownText(*field) : CString();
        const size_t place = field ? marked.find(shown) : std::wstring_view::npos;
        if (place == std::wstring_view::npos) {
            // Without its protection the stretch no longer counts as a field, and WriteRun goes on
            // to write it as text.
            m_control.ProtectFieldText(run.start, run.end, false);
            return false;
        }
        // What is marked beside the field is text, but for the address in front of a link, which nobody sees.
        const int start = run.start + int(place);
        const std::wstring address = field->GetFieldType() == KYxTextField::Hyperlink && field->GetFieldInfo()
                                         ? L"HYPERLINK \"" + field->GetFieldInfo()->secondText + L"\""
                                         : std::wstring();
        // For the address x, the 13 characters of HYPERLINK "x" are left out if they end what
        // stands before the shown text. Without an address the string is empty, the test holds,
        // and nothing is taken off.
        const bool hasAddress = marked.substr(0, place).ends_with(address);
        WriteText(run, run.start, start - (hasAddress ? int(address.size()) : 0));
        // Set here as well, since there may be no text in front that would have changed the font.
        ChangeFont(run.format);
        QVxRichEditUtil::AddFieldToKYxString(*field, m_string, m_paragraph);
        WriteText(run, start + shown.GetLength(), run.end);
        return true;
    }

    void StartParagraph(int start, const CHARFORMAT2W& format)
    {
        // GetNumberingString goes by the caret, so this moves the user's selection; the
        // CRememberSelection around the writer puts it back.
        m_control.SetSel(start, start);
        m_isBullet = m_control.GetNumberingString(m_numbering, start == 0) == PFN_BULLET;
        m_labelFormat = format;
        m_font = GetFont(format);
        // With -1 as the former font the token doesn't lean on the paragraph before.
        m_paragraph = QOBxParser::BuildFontChangeToken(-1, m_font);
    }

    void FinishParagraph()
    {
        // The label is written this late because it takes the format used last in the paragraph,
        // which ChangeFont keeps in m_labelFormat. Its font doesn't spread to the text, for
        // m_paragraph begins with a font token of its own.
        if (!m_numbering.empty()) {
            m_labelFormat.dwEffects &= ~(CFE_UNDERLINE | CFE_STRIKEOUT);
            if (m_isBullet)
                SetFaceName(m_labelFormat, L"Tahoma");
            m_output += QOBxParser::BuildFontChangeToken(-1, GetFont(m_labelFormat)) + m_numbering;
        }
        m_output += m_paragraph;
    }

    void ChangeFont(const CHARFORMAT2W& format)
    {
        // m_font has to follow what was written last, or the next token would describe the change
        // from a wrong font.
        const int font = GetFont(format);
        m_paragraph += QOBxParser::BuildFontChangeToken(m_font, font);
        m_labelFormat = format;
        m_font = font;
    }

    int GetFont(const CHARFORMAT2W& format)
    {
        // There is a state here: UpdateKYxStringFromRichEditControl returns before it makes a
        // writer if there is none.
        CMTextEditorState& state = *m_dialog.GetStateBackPointer();
        // Read at each call, because writing a field can change it, as MakeTextParameter does
        // through TakeValueText.
        const int usual = m_string.GetDefaultFont();
        const JOxTextStyleTemplate* const ofText = QVxFontUtil::GetStyle(usual, &m_document);
        const int font =
            QVxRichEditUtil::GetFontIdFromCharFormat(format, m_document, m_scale, *state.GetFontScaleCorrection(),
                                                     ofText ? ofText->textStyle : std::wstring(state.GetStyle()));
        // A font that equals the string's own is replaced by that one, so that the same look
        // doesn't appear under two ids.
        return QVxFontUtil::CompareFonts(font, usual, m_document) ? usual : font;
    }

    CPelmRichEdit& m_control;
    CMTextEditorDialog& m_dialog;
    ZOxSceneDoc& m_document;
    KYxString& m_string;
    const QVxRichEditUtil::TextScale& m_scale;
    const CString m_text;
    CMTextEditorDialog::StackSubstitution m_nextStack;
    const QVxStackSubstituteEntry* m_stack; // the next one; null: there is none

    CString m_output;
    CString m_paragraph, m_numbering;
    CHARFORMAT2W m_labelFormat;
    bool m_isBullet = false;
    // The font in force at the end of m_paragraph; -1 until the first paragraph starts.
    int m_font = -1;
};

// Tokens in the text hold indexes into these lists, so they are emptied before the text is written
// anew. Otherwise the new entries would line up behind the old ones.
void ClearLists(KYxString& string)
{
    string.ClearParaList();
    string.ClearTextParaList();
    string.ClearHyperlinkParameters();
}

// The text of the string as a property shows it: one line, without fonts and without the dimension's value. The font at
// its start becomes that of the string.
std::wstring TakeValueText(KYxString& string)
{
    std::wstring value = string.GetOriginalValue();
    constexpr const wchar_t* kBlanks = L" \t\r\n\v\f";
    // If there are only blanks, the search returns npos and the whole value goes. In the next line
    // npos + 1 wraps to 0, which is valid for the empty string.
    value.erase(0, value.find_first_not_of(kBlanks));
    value.erase(value.find_last_not_of(kBlanks) + 1);
    std::wstring text;
    bool isStart = true;
    for (const QOBxToken& token : QOBxParser::Parse(value)) {
        if (token.kind == QOBxToken::Font && isStart)
            string.SetDefaultFont(token.number);
        // Alignment tokens don't end the start, so a font behind one still counts. With alignment,
        // font 3, font 5, the string gets font 3; with text in front of font 3 it keeps its own.
        isStart = isStart && token.kind == QOBxToken::StackAlignment;
        switch (token.kind) {
        case QOBxToken::Text:
            text += QOBxBaseUtil::EscapeSpecialChars(token.text);
            break;
        case QOBxToken::Parameter:
            text += QOBxParser::BuildFieldParamToken(QOBxParser::ParameterToken, token.number);
            break;
        case QOBxToken::TextParameter:
            text += QOBxParser::BuildFieldParamToken(QOBxParser::TextParameterToken, token.number);
            break;
        case QOBxToken::Hyperlink:
            text += QOBxParser::BuildFieldParamToken(QOBxParser::HyperlinkToken, token.number);
            break;
        case QOBxToken::Stack:
            text += QOBxParser::BuildStackedCharToken(token.stack, false, QOBxParser::StackCode);
            break;
        case QOBxToken::Numbering:
            text += QOBxParser::BuildNumberingControlString(token.numbering.type, token.numbering.number);
            break;
        case QOBxToken::Font:
        case QOBxToken::DimensionValue:
        case QOBxToken::StackAlignment:
            break;
        }
    }
    // Breaks at both ends are gone by now; line feeds within the text become blanks, so that it
    // stays on one line.
    std::ranges::replace(text, L'\n', L' ');
    return text;
}

// For the kind ValueText this reads the string itself and may change its default font. The other
// kinds take name and text from the field, and the two property kinds add their precision to the
// text: 2 appends "\P2;".
QVxTextParameter MakeTextParameter(const KYxFieldInfo& info, KYxString& string)
{
    QVxTextParameter parameter;
    parameter.kind = info.parameterKind;
    parameter.index = info.indexValue;
    if (info.parameterKind == QVxTextParameter::ValueText)
        parameter.text = TakeValueText(string);
    else {
        parameter.name = info.parameterName;
        parameter.text = KYxEmbeddedParameter::ExtractParamNameFromErrorToken(info.fieldText);
        if (info.parameterKind == QVxTextParameter::PhysicalProperty ||
            info.parameterKind == QVxTextParameter::SheetMetalProperty)
            parameter.text += L"\\P" + std::to_wstring(info.precision) + L";";
    }
    parameter.value = info.value;
    parameter.path = info.path;
    parameter.births = info.births;
    parameter.partsList = info.partsList;
    parameter.row = info.row;
    parameter.columnSet = info.columnSet;
    parameter.columnName = info.columnName;
    parameter.columnKey = info.columnKey;
    return parameter;
}

} // namespace

void QVxRichEditUtil::UpdateKYxStringFromRichEditControl(CPelmRichEdit& control, ZOxSceneDoc& document,
                                                         KYxString& string, bool isDimensionText,
                                                         const TextScale& scale)
{
    CMTextEditorDialog* dialog = control.GetParentDialog();
    if (!dialog || !dialog->GetStateBackPointer())
        return;
    const IgnoredEditorChanges ignored(dialog);
    // Read before the selection moves. At a bare caret this format belongs to no character, and
    // moving the caret loses it, so it is set again at the end.
    CHARFORMAT2W typed; // in which the user goes on
    control.GetSelectionCharFormat(typed);
    // Has to come before the writer, which fills these lists again as it meets fields.
    ClearLists(string);
    CString text;
    {
        // Lives in a block of its own, so that the selection is back before GetSel asks for it
        // below.
        const CRememberSelection remembered(control);
        text = TextWriter(control, *dialog, document, string, scale).Write();
    }
    if (isDimensionText)
        string.SetFormattedDimValue(text);
    else
        string.SetFormattedValue(text);
    CHARRANGE selection;
    control.GetSel(selection);
    if (selection.cpMin == selection.cpMax)
        control.SetSelectionCharFormat(typed);
}

void QVxRichEditUtil::UpdateParaString(CMTextEditorDialog& dialog, KYxString& string)
{
    // The order counts: the lists are emptied, the fields in the control become tokens, and then
    // the control's text is taken as it stands, without the font tokens that TextWriter would add.
    ClearLists(string);
    dialog.ConvertEvalFieldsToFieldTokens(TQuRef<KYxString>(&string));
    string.SetFormattedValue(dialog.GetRichEditCtrl()->GetTextUC());
}

bool QVxRichEditUtil::UpdateInternalParameters(CMTextEditorDialog& dialog, const TQuRef<KYxString>& string)
{
    return dialog.UpdateInternalParametersCollection(string);
}

void QVxRichEditUtil::AddFieldToKYxString(const KYxTextField& field, KYxString& string, CString& output)
{
    const KYxFieldInfo* info = field.GetFieldInfo();
    // A removed field leaves neither a token in the text nor an entry in the string's lists.
    if (!info || info->isRemoved)
        return;
    // For parameters and links the string stores the entry and returns its index, which goes
    // straight into the token. The text fits the lists as long as both are built in the same pass.
    switch (field.GetFieldType()) {
    case KYxTextField::EmbeddedParameter:
        output +=
            QOBxParser::BuildFieldParamToken(QOBxParser::ParameterToken, string.AddParameter(field.GetParameter()));
        break;
    case KYxTextField::TextParameter:
        output += QOBxParser::BuildFieldParamToken(QOBxParser::TextParameterToken,
                                                   string.AddTextParameter(MakeTextParameter(*info, string)));
        break;
    case KYxTextField::DimensionValue:
    case KYxTextField::AnnotationSymbol:
        // Needs no entry in a list, so the number in the token is a constant.
        output += QOBxParser::BuildFieldParamToken(QOBxParser::DimensionValueToken, 1);
        break;
    case KYxTextField::Hyperlink:
        output += QOBxParser::BuildFieldParamToken(QOBxParser::HyperlinkToken,
                                                   string.AddHyperlinkParameter(info->firstText, info->secondText));
        break;
    }
}

std::unique_ptr<KYxTextField> QVxRichEditUtil::BuildFieldInfo(const KYxString& string, const RichStringFrag& fragment,
                                                              bool* isWholeText)
{
    // A negative index becomes a huge value here and fails the size tests, like one beyond the end
    // of its list; the result is then null. InternalParameter has no list and isn't tested.
    const size_t place = size_t(fragment.index);
    auto info = std::make_unique<KYxFieldInfo>();
    if (fragment.type == RichStringFrag::Parameter && place < string.GetParaList().size()) {
        *info = KYxFieldInfo(string.GetParaList()[place]);
        info->indexValue = fragment.index;
        info->fieldText = fragment.text;
        return std::make_unique<KYxTextField>(std::move(info), KYxTextField::EmbeddedParameter);
    }
    if (fragment.type == RichStringFrag::InternalParameter) {
        info->indexValue = fragment.index;
        info->fieldText = fragment.text;
        return std::make_unique<KYxTextField>(std::move(info), KYxTextField::DimensionValue);
    }
    if (fragment.type == RichStringFrag::TextParameter && place < string.GetTextParaList().size()) {
        const QVxTextParameter& parameter = string.GetTextParaList()[place];
        QVxFieldList::InitFromTextParameter(*info, parameter);
        // Set to true but not cleared here, so the caller has to give it a starting value.
        if (isWholeText && parameter.kind == QVxTextParameter::ValueText)
            *isWholeText = true;
        return std::make_unique<KYxTextField>(std::move(info), KYxTextField::TextParameter);
    }
    if (fragment.type == RichStringFrag::Hyperlink && place < string.GetHyperlinkParameters().size()) {
        QVxFieldList::InitFromHyperlinkParameter(*info, string.GetHyperlinkParameters()[place]);
        return std::make_unique<KYxTextField>(std::move(info), KYxTextField::Hyperlink);
    }
    return nullptr;
}

void QVxRichEditUtil::ConvertFieldCodesToEvals(CPelmRichEdit& control, CMTextEditorDialog& dialog)
{
    const CMTextEditorState* state = dialog.GetStateBackPointer();
    const QVxFieldList* fields = state ? state->GetMTextFieldArray() : nullptr;
    if (!fields)
        return;
    std::wstring startToken, endToken;
    pkdbGetFieldMarkers(startToken, endToken);
    const std::wstring text = control.GetTextUC();
    const CRememberSelection remembered(control);
    size_t start = text.size();
    // Pairs the last field with the last start marker and works towards the front. A replacement
    // shifts just what lies behind it, so the places in the copied text stay right: with markers
    // at 5 and 20, the one at 20 goes first and 5 still holds. The test for 0 keeps start - 1 from
    // wrapping.
    for (auto each = fields->GetFields().rbegin(); each != fields->GetFields().rend() && start > 0; ++each) {
        start = text.rfind(startToken, start - 1);
        if (start == std::wstring::npos)
            return;
        const size_t end = text.find(endToken, start);
        // Skips this field together with its start marker, so the fields before it still meet
        // their own markers.
        if (end == std::wstring::npos || !*each)
            continue;
        KYxTextField& field = **each;
        const int first = int(start), last = int(end + endToken.size());
        CHARFORMAT2W format;
        // Taken from the first character of the code before it is replaced, so that the shown text
        // can look the same.
        control.GetCharFormat({first, first + 1}, format);
        control.SetSel(first, last);
        const CString shown = GetShownText(field);
        control.ReplaceSel(shown.GetString());
        format.dwMask = CFM_ALL2;
        format.bCharSet = uint8_t(PkCodePage::CodePageToCharSet(GetTextCodePage()));
        control.SetCharFormat({first, first + shown.GetLength()}, format);
        const uint16_t id = control.ProtectFieldText(first, first + shown.GetLength(), true);
        if (id == 0)
            return; // there are too many
        // The id has to reach both the field and the map, through which WriteField finds the field
        // again. The map holds a bare pointer, so the field must outlive its entry.
        field.SetFieldId(id);
        dialog.GetFieldCodesMap()[id] = &field;
    }
}

void QVxRichEditUtil::ConvertEvalFieldsToCodes(CPelmRichEdit& control, CMTextEditorDialog& dialog,
                                               PkDbField::FieldCodeFlag form)
{
    const std::vector<FieldRun> runs = GetRuns(control, int(control.GetTextLengthEx()));
    for (auto run = runs.rbegin(); run != runs.rend(); ++run) { // so that the places of the others stay
        const auto& fields = dialog.GetFieldCodesMap();
        // Text, with the id 0, is skipped in the same way as an id that the map doesn't know.
        const auto found = run->id ? fields.find(uint16_t(run->id)) : fields.end();
        if (found == fields.end())
            continue;
        const auto* field = dynamic_cast<const KYxTextField*>(found->second);
        const std::wstring code = found->second->getFieldCode(form);
        // Links, and fields that have no code in this form, keep their shown text and their
        // protection.
        if (code.empty() || (field && field->GetFieldType() == KYxTextField::Hyperlink))
            continue;
        // The protection comes off first, because the replacement would otherwise be an edit of
        // protected text.
        control.ProtectFieldText(run->start, run->end, false);
        control.SetSel(run->start, run->end);
        control.ReplaceSel(code.c_str());
    }
}

CString QVxRichEditUtil::GetShownText(const PkDbField& field)
{
    const CString text = field.getFieldCode(PkDbField::ShownText);
    // A field without text still needs characters that can carry its id. WriteField searches for
    // this same string, so the dashes have to come from here in both cases.
    return text.IsEmpty() ? L"----" : text;
}

bool QVxRichEditUtil::FindFieldInRange(CPelmRichEdit& control, KYxTextField* field, int start, int end,
                                       PkDbField::FieldCodeFlag form)
{
    CString code = field->GetFieldCode(form);
    control.ConvertFieldTextForFind(code);
    FINDTEXTEXW find{{start, end}, code.c_str(), {}};
    return control.FindFieldByTextString(field, find);
}

bool QVxRichEditUtil::AreDimValueFieldsProtected(CPelmRichEdit& control)
{
    const CMTextEditorState* state = control.GetTextEditorState();
    // Without a state the values count as protected. CanBeInserted isn't blocked by that, as
    // SelectionContainsDimValueField finds none without a state.
    return !state || state->GetInternalValueFieldsProtected();
}

bool QVxRichEditUtil::SelectionContainsDimValueField(CPelmRichEdit& control, int* symbol)
{
    // Set first, so that -2 remains at each return without a hit. A dimension value gives -1, and
    // an annotation symbol its place in the collection, from 0 on.
    if (symbol)
        *symbol = -2;
    const CMTextEditorState* state = control.GetTextEditorState();
    if (!state || !control.IsFieldInSelection())
        return false;
    CHARRANGE selection;
    control.GetSel(selection);
    // The dimension's value comes first and is looked for throughout the selection; a symbol is
    // found below by the id of the selected field alone.
    if (KYxTextField* value = state->GetInternalValueField()) {
        FINDTEXTEXW find{selection, KYxTextField::DimValueTokenStr, {}};
        if (control.FindFieldByTextString(value, find)) {
            if (symbol)
                *symbol = -1;
            return true;
        }
    }
    const ZExFormaterSymbolsCollection* symbols = state->GetAnnoSymbolsCollection();
    const CMTextEditorDialog* dialog = control.GetParentDialog();
    if (!symbols || !dialog)
        return false;
    const int place = symbols->Find(control.GetFieldById(control.GetSelectedFieldId()));
    if (place < 0)
        return false;
    if (symbol)
        *symbol = place;
    return true;
}

bool QVxRichEditUtil::CanBeInserted(CPelmRichEdit& control)
{
    const IgnoredEditorChanges ignored(control.GetParentDialog());
    if (AreDimValueFieldsProtected(control) && SelectionContainsDimValueField(control))
        return false;
    if (!control.IsFieldInSelection())
        return true;
    CHARRANGE selection, whole;
    control.GetSel(selection);
    // Whole fields may be replaced, but not a part of one. For a field from 4 to 9, a selection of
    // 4 to 9 stays the same when widened and passes; 6 to 9 grows to 4 to 9 and is refused.
    control.GetSelWithFields(whole);
    return whole == selection;
}

int QVxRichEditUtil::GetFontIdFromCharFormat(const CHARFORMAT2W& format, ZOxSceneDoc& document, const TextScale& scale,
                                             CScaleCorrection& heights, const std::wstring& textStyle)
{
    JOxTextStyleTemplate style;
    style.textStyle = textStyle;
    style.face = GetFaceName(format);
    style.weight = format.dwEffects & CFE_BOLD ? FW_BOLD : FW_NORMAL;
    const auto flag = [&](DWORD effect, uint32_t value) { return format.dwEffects & effect ? value : 0; };
    style.flags = flag(CFE_ITALIC, JOxTextStyleTemplate::Italic) |
                  flag(CFE_UNDERLINE, JOxTextStyleTemplate::Underline) |
                  flag(CFE_STRIKEOUT, JOxTextStyleTemplate::Strikeout);
    if (style.face == L"Cambria Math")
        style.flags |= JOxTextStyleTemplate::Mathematical;
    const TQuRef<ZExTextStyle> ofText = ZExTextStyleUtil::GetTextStyle(textStyle, &document);
    // The control's format can't express upright symbols, so for italic text outside the symbol
    // face this flag comes from the text style.
    if (ofText && format.dwEffects & CFE_ITALIC && style.face != ZExTextStyleUtil::kSymbolFace)
        style.flags |= ZExTextStyleUtil::GetFont({}, ofText->GetData()).flags & JOxTextStyleTemplate::UprightSymbols;
    style.aspectRatio = scale.widthFactor;
    // The scale is taken out again, so the style holds the unscaled height: 5 units at a scale of
    // 2 are stored as 2.5.
    style.height = heights.TwipsToUnits(format.yHeight) / scale.scale;

    // Looked up with the exact height, before the rounding below, so that an existing style is
    // used again rather than joined by a rounded twin.
    const int same = VOxTextStyleManager::Of(document.GetTQuDb()).Exists(style);
    if (same >= 0)
        return same;
    // Rounds to three decimals, for a new style only: 0.2504 becomes 250.9 before the floor, then
    // 0.25.
    if (scale.roundsHeights)
        style.height = std::floor(1000 * style.height + 0.5) / 1000;
    return QVxFontUtil::AddStyle(style, document);
}

BYTE QVxRichEditUtil::GetCharSetForUserLocale(BYTE charSet, std::wstring_view locale)
{
    // The part before the hyphen decides: "ja-JP" gives "ja". Without a hyphen the whole name is
    // the language.
    const std::wstring_view language = locale.substr(0, locale.find(L'-'));
    // Here the region counts, too: "zh-CN" gives 134, while "zh-TW" and a plain "zh" give 136.
    if (language == L"zh") // of the mainland, or of the rest
        return locale == L"zh-CN" ? 134 : 136;
    if (language == L"ja")
        return 128;
    return language == L"ko" ? 129 : charSet;
}

namespace {
BYTE GetCharSetOfFace(BYTE charSet, std::wstring_view face)
{
    const bool isSymbolFace = face == L"ZYGDT" || face == L"ZWGDT";
    // The locale fills in for DEFAULT_CHARSET alone; a definite character set stays. ZYGDT gets
    // the symbol set whatever was passed, and ZWGDT keeps what was passed.
    if (charSet == DEFAULT_CHARSET && !isSymbolFace)
        return QVxRichEditUtil::GetCharSetForUserLocale(charSet, GetUserDefaultLocaleName());
    return face == L"ZYGDT" ? BYTE(SYMBOL_CHARSET) : charSet;
}
} // namespace

CHARFORMAT2W QVxRichEditUtil::BuildCharFormat(const CString& face, int height, DWORD effects, COLORREF color,
                                              BYTE pitchAndFamily, BYTE charSet, bool isStackMarker)
{
    CHARFORMAT2W format;
    format.dwMask = kFontEffects | CFM_PROTECTED | CFM_SIZE | CFM_COLOR | CFM_FACE | CFM_OFFSET | CFM_CHARSET;
    // Other effects are dropped. As the mask names protection and the font effects, those that are
    // missing here are switched off in the text that gets this format.
    format.dwEffects = effects & (kFontEffects | CFE_PROTECTED);
    format.yHeight = height;
    // This offset is how GetNonStackedSelectionTwipSize tells the parts of a stack from other
    // text.
    format.yOffset = isStackMarker ? kStackMarkerOffset : 0;
    format.crTextColor = color;
    format.bPitchAndFamily = pitchAndFamily;
    format.bCharSet = GetCharSetOfFace(charSet, face);
    SetFaceName(format, face);
    return format;
}

CHARFORMAT2W QVxRichEditUtil::GetCharFormatFromTextStyle(const CPelmRichEdit& control, const ZExTextStyle& style)
{
    CHARFORMAT2W format;
    control.GetSelectionCharFormat(format);
    const std::wstring face = GetFaceName(format);
    // The face is tested before it is replaced below. Coming from one of these symbol faces, the
    // text takes its slant from the style; otherwise it keeps its own.
    if (face == L"ZYGDT" || face == L"ZWGDT") {
        format.dwEffects &= ~CFE_ITALIC;
        if (style.IsItalic())
            format.dwEffects |= CFE_ITALIC;
    }
    SetFaceName(format, style.GetFontFace());
    return format;
}

CStyleInfoEntry QVxRichEditUtil::GetTextStyleInfo(const ZOxSceneDoc* document, const CString& name)
{
    CStyleInfoEntry entry;
    const TQuRef<ZExTextStyle> style = ZExTextStyleUtil::GetTextStyle(name, document);
    // An unknown name gives an entry with its initial values; there is no falling back to the
    // default style, as in InitializeRichEditControlTextStyle.
    if (!style)
        return entry;
    entry.name = style->GetStyleName();
    entry.typeface = style->GetFontFace();
    entry.isBold = style->IsBold();
    entry.isItalic = style->IsItalic();
    entry.height = style->GetFontSize();
    entry.widthFactor = style->GetAspectRatio();
    entry.charSet = GetCharSetOfFace(DEFAULT_CHARSET, entry.typeface);
    return entry;
}

void QVxRichEditUtil::InitializeRichEditControlTextStyle(CPelmRichEdit& control, const CString& style,
                                                         ZOxSceneDoc* document, double scale)
{
    CMTextEditorState* state = control.GetParentDialog() ? control.GetTextEditorState() : nullptr;
    if (!state)
        return;
    state->SetZedadaroDocument(document);
    TQuRef<ZExTextStyle> shown = ZExTextStyleUtil::GetTextStyle(style, document);
    if (!shown)
        shown = ZExTextStyleUtil::GetDefaultTextStyle(document);
    const double height = shown->GetFontSize();
    // The first size primes the scales with which the second one is computed.
    state->SetInitialTwipSize(int(height / 2.54 * (scale * 2000) + 0.5));
    // Stands between the two twip sizes because UnitsToTwips needs the initial values. A height of
    // 2.54 at a scale of 1 gives 2000 as the provisional size, which the next line replaces.
    state->SetInitialSize(height);
    state->SetInitialTwipSize(state->UnitsToTwips(height, true));
    state->SetStyle(shown->GetStyleName());
    state->ClearStyles(); // they may be those of another document
}

void QVxRichEditUtil::InitializeRichEditControlColors(CPelmRichEdit& control, const TextColors& colors,
                                                      bool areDefaults)
{
    CMTextEditorState* state = control.GetParentDialog() ? control.GetTextEditorState() : nullptr;
    if (!state)
        return;
    CHARFORMAT2W format;
    // The mask names the colour alone, so face, size and effects of the text stay as they are.
    format.dwMask = CFM_COLOR;
    format.crTextColor = colors.text;
    // Defaults are also kept in the state and in the control's default format. Otherwise just the
    // background and the selection take the colours.
    if (areDefaults) {
        state->SetBkColor(colors.background);
        state->SetInitialColor(colors.text);
        state->SetUseTextBkColor(colors.usesTextBackground);
        state->SetTextBkColor(colors.textBackground);
        control.SetDefaultCharFormat(format);
    }
    // FALSE makes the control take the given colour instead of the system's window colour.
    control.SetBackgroundColor(FALSE, colors.usesTextBackground ? colors.textBackground : colors.background);
    control.SetSelectionCharFormat(format);
}

long QVxRichEditUtil::GetRichEdit20WTextLength(const CRichEditCtrl& control)
{
    return control.GetTextLengthEx();
}

CString QVxRichEditUtil::GetEntireUNICODETextFromRichEditControl(const CRichEditCtrl& control)
{
    CString text;
    control.GetTextRange(0, int(control.GetTextLengthEx()), text);
    return text;
}

void QVxRichEditUtil::GetTrueUNICODECharSelectionLocs(CRichEditCtrl& control, long start, long end, long& trueStart,
                                                      long& trueEnd)
{
    const long length = control.GetTextLengthEx();
    // With 10 characters, 2 and -1 become 2 and 10, for a negative end means the end of the text.
    // The control gets the values as they were passed, and its selection changes. A start behind
    // the end isn't put right: 8 and 3 stay so.
    trueStart = std::clamp(start, 0L, length);
    trueEnd = end < 0 ? length : std::min(end, length);
    control.SetSel(start, end);
}

CString QVxRichEditUtil::GetTextRangeFromRichEditControl(CRichEditCtrl& control, const CString& text, long start,
                                                         long end)
{
    long first = 0, last = 0;
    // Selects the range in the control as a side effect. The places are limited by the control's
    // length, not by that of the text passed in, so the next line checks them against the text and
    // returns an empty string if they don't fit or nothing lies between them.
    GetTrueUNICODECharSelectionLocs(control, start, end, first, last);
    return last > first && last <= text.GetLength() ? text.Mid(int(first), int(last - first)) : CString();
}
