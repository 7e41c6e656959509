// Fields in the text control: text that the model computes. A field is a protected run whose kerning holds its id.
#include "Control/MTextEditor/FieldList.h"
#include "Control/MTextEditor/MTextEditorDialog.h"
#include "Control/MTextEditor/MTextEditorState.h"
#include "Control/MTextEditor/PelmRichEdit.h"
#include "Control/MTextEditor/RememberSelection.h"
#include "Control/MTextEditor/Resources.h"
#include "Control/MTextEditor/RichEditUtil.h"
#include "Control/MTextEditor/TextPreferences.h"
#include "JAx/Message.h"
#include "Windows/Text/CodePage.h"

// Marks runs of text as fields, finds them again and swaps them with codes, links or plain text.
// The mark in the text carries just an id; the dialog's map leads from that id to the field
// object, so both have to be kept in step. New fields get an id from the dialog, then
// ReplaceByField writes and marks the text and RememberField enters the object in the map. Copying
// turns fields into codes, and the paste steps turn codes and links back into fields, or into
// plain text where no field can be made.
static constexpr int kSmallestFieldId = 10;

// --- Marks ----------------------------------------------------------------------------------------------------------

uint16_t CPelmRichEdit::ProtectFieldText(int first, int last, bool protect, uint16_t id)
{
    // Id 0 asks for a new one when protecting. If the dialog has none left, 0 is returned and the
    // text is untouched.
    if (!protect)
        id = 0;
    else if (id == 0 && (id = GetParentDialog()->GetNextFieldID()) == 0)
        return 0;

    const CHARRANGE range{std::max(first, 0), last < 0 ? int32_t(GetTextLength()) : last};
    CHARFORMAT2W format;
    const DWORD uniform = GetCharFormat(range, format);
    constexpr DWORD kMark = CFM_PROTECTED | CFM_KERNING;
    // The format speaks for the whole range only where the returned mask says that an attribute is
    // uniform, so both bits are checked before the values are believed.
    if (!protect && (uniform & kMark) == kMark && !(format.dwEffects & CFE_PROTECTED) && GetFieldId(format) == 0)
        return 0; // nothing to undo

    format.dwMask = kMark | CFM_BACKCOLOR;
    // The id takes the last three decimal digits and the thousands of the kerning stay. With
    // kerning 3012, id 15 gives 3015, and removing the mark gives 3000. An id must therefore stay
    // below 1000.
    format.wKerning = uint16_t(format.wKerning / 1000 * 1000 + id);
    // Taking the mark away also goes back to the automatic background, which removes the field's
    // grey.
    format.dwEffects = protect ? CFE_PROTECTED | CFE_AUTOBACKCOLOR : CFE_AUTOBACKCOLOR;
    format.crBackColor = 0;
    const CMTextEditorState* state = GetTextEditorState();
    if (protect && state) {
        const COLORREF background = state->GetUseTextBkColor() ? state->GetTextBkColor() : state->GetBkColor();
        // Leaving out CFE_AUTOBACKCOLOR is what makes the colour in crBackColor count.
        if (CanHighlightFields(state->GetInitialColor(), background, format.crBackColor))
            format.dwEffects = CFE_PROTECTED;
    }
    SetCharFormat(range, format);
    return id;
}

void CPelmRichEdit::ProtectSelection(int protect)
{
    const RichEditBusy busy(*this);
    SetSelectionEffect(CFE_PROTECTED, protect);
}

// A grey in the middle of the widest gap between black, the text, its background and white.
bool CPelmRichEdit::CanHighlightFields(COLORREF text, COLORREF background, COLORREF& highlight)
{
    const auto lightness = [](COLORREF color) {
        // Channels below 50 count as 50, so even black text has a lightness of about 0.2 and dark
        // colours hardly differ.
        const auto channel = [&](int shift) { return std::max(int(color >> shift & 0xFF), 50); };
        return (0.375 * channel(0) + 0.5 * channel(8) + 0.125 * channel(16)) / 255;
    };
    const auto [low, high] = std::minmax({lightness(text), lightness(background)});
    const std::pair<double, double> gaps[] = {{0, low}, {low, high}, {high, 1}};
    const auto size = [](const std::pair<double, double>& gap) { return gap.second - gap.first; };
    // For black text on white the bounds are 50/255 and 1, so the gap between them is the widest.
    // Its middle gives (50 + 255) / 2, cut to a grey of 152. If gaps are equally wide, the first
    // one wins.
    const auto& widest = *std::ranges::max_element(gaps, {}, size);
    const int grey = std::min(int(255 * (widest.first + widest.second) / 2), 255);
    highlight = RGB(grey, grey, grey);
    return true;
}

// Both signs are needed: protected text with an id below 10 is no field, nor is text with an id
// that lacks the protection.
bool CPelmRichEdit::IsField(const CHARFORMAT2W& format)
{
    return format.dwEffects & CFE_PROTECTED && GetFieldId(format) >= kSmallestFieldId;
}

int CPelmRichEdit::GetFieldIdAt(long position) const
{
    // Positions outside the text give 0. Callers rely on this when they look one character before
    // the start or behind the end.
    if (position < 0 || position >= GetTextLength())
        return 0;
    const CHARFORMAT2W format = GetCharFormatAt(position);
    return IsField(format) ? GetFieldId(format) : 0;
}

bool CPelmRichEdit::TouchesField(CHARRANGE range)
{
    bool touches = false;
    ForEachRun(range, CFM_PROTECTED | CFM_KERNING,
               [&](CHARRANGE, const CHARFORMAT2W& format) { touches |= IsField(format); });
    return touches;
}

// A position is inside when the characters on both sides of it have the same id. For a field from
// 5 to 12 that is 6 to 11; at 5 and 12 the caret is at the edge, where typing doesn't split the
// field.
bool CPelmRichEdit::IsInsideField(long position) const
{
    const int id = GetFieldIdAt(position);
    return id != 0 && GetFieldIdAt(position - 1) == id;
}

std::optional<CHARRANGE> CPelmRichEdit::FieldAround(long position) const
{
    const int id = GetFieldIdAt(position);
    if (id == 0)
        return std::nullopt;
    CHARRANGE range{int32_t(position), int32_t(position) + 1};
    // Grows character by character while the id stays the same, and stops at the ends of the text,
    // where the id is 0. Neighbours with different ids stay apart, but two runs with the same id
    // come out as one.
    while (GetFieldIdAt(range.cpMin - 1) == id)
        --range.cpMin;
    while (GetFieldIdAt(range.cpMax) == id)
        ++range.cpMax;
    return range;
}

// --- Fields of the selection ----------------------------------------------------------------------------------------

bool CPelmRichEdit::HasFields()
{
    return !GetParentDialog()->GetFieldCodesMap().empty();
}

int CPelmRichEdit::GetSelectedFieldId()
{
    if (!HasFields())
        return kNoField;
    CHARRANGE selection;
    GetSel(selection);
    // A caret selects a field only from within, not from its edge.
    if (selection.cpMin == selection.cpMax)
        return IsInsideField(selection.cpMin) ? GetFieldIdAt(selection.cpMin) : kNoField;
    CHARFORMAT2W format;
    // Mixed kerning means more than one id in the selection. One field together with plain text
    // therefore also counts as kSeveralFields.
    if (!(GetCharFormat(selection, format) & CFM_KERNING))
        return TouchesField(selection) ? kSeveralFields : kNoField;
    return IsField(format) ? GetFieldId(format) : kNoField;
}

bool CPelmRichEdit::IsFieldInSelection()
{
    return GetSelectedFieldId() != kNoField;
}

// A part of a field is enough here; the selection need not reach its ends. A caret doesn't count,
// though GetSelectedFieldId does find a field around it.
bool CPelmRichEdit::IsFieldOnlySelected()
{
    CHARRANGE selection;
    GetSel(selection);
    return selection.cpMin < selection.cpMax && GetSelectedFieldId() >= kSmallestFieldId;
}

bool CPelmRichEdit::IsSingleCharField(long first, long last) const
{
    const int id = GetFieldIdAt(first);
    return last - first == 1 && id != 0 && GetFieldIdAt(first - 1) != id && GetFieldIdAt(last) != id;
}

PkDbField* CPelmRichEdit::GetFieldById(int id)
{
    const auto& fields = GetParentDialog()->GetFieldCodesMap();
    const auto field = fields.find(uint16_t(id));
    // The cast can turn a negative answer such as "no field" into a large id, so the original
    // number is checked too before the entry is used.
    return id < kSmallestFieldId || field == fields.end() ? nullptr : field->second;
}

PkDbField* CPelmRichEdit::GetSelectedField()
{
    return GetFieldById(GetSelectedFieldId());
}

PkDbDatabase* CPelmRichEdit::GetFieldDatabase()
{
    const CMTextEditorState* state = GetTextEditorState();
    return state ? state->GetMTextDatabase() : nullptr;
}

// Without atCaret the whole field around the position is returned. For a field from 5 to 12 and
// position 8, atCaret gives 8 to 12, while atCaret with before looks at character 7 and gives 5 to
// 12. On failure the range is -1, -1. Pass withoutFieldTable for marked text whose id isn't in the
// map yet, since an empty map would otherwise end the search at once.
bool CPelmRichEdit::GetFieldRange(long position, CHARRANGE& range, bool atCaret, bool before, bool withoutFieldTable)
{
    range = {-1, -1};
    if ((!HasFields() && !withoutFieldTable) || (position == 0 && !atCaret))
        return false;
    const std::optional<CHARRANGE> field = FieldAround(atCaret && before ? position - 1 : position);
    if (!field)
        return false;
    range = *field;
    if (atCaret && !before)
        range.cpMin = int32_t(position);
    return true;
}

// Widens the selection so that it cuts no field: with a field from 5 to 12, a selection from 8 to
// 20 becomes 5 to 20. A caret takes the field whose character follows it, so it may also stand
// right in front of the field.
void CPelmRichEdit::GetSelWithFields(CHARRANGE& range)
{
    GetSel(range);
    CHARRANGE field;
    if (range.cpMin == range.cpMax) {
        if (GetFieldRange(range.cpMin, field))
            range = field;
        return;
    }
    // IsInsideField has found an id at this position, so FieldAround has a value to give.
    if (IsInsideField(range.cpMax))
        range.cpMax = FieldAround(range.cpMax)->cpMax;
    if (IsInsideField(range.cpMin))
        range.cpMin = FieldAround(range.cpMin)->cpMin;
}

bool CPelmRichEdit::CanDeleteProtectedSelection(bool caretCheck)
{
    if (!HasFields())
        return true;
    CHARRANGE selection;
    GetSel(selection);
    if (caretCheck && selection.cpMin == selection.cpMax && selection.cpMin > 0)
        return !IsInsideField(selection.cpMin);
    // A selection may go if it holds a field and neither end cuts one, which means that fields are
    // deleted whole or not at all.
    return IsFieldInSelection() && !IsInsideField(selection.cpMin) && !IsInsideField(selection.cpMax);
}

// --- Search ---------------------------------------------------------------------------------------------------------

std::vector<CPelmRichEdit::FieldRun> CPelmRichEdit::FieldsIn(CHARRANGE range)
{
    std::vector<FieldRun> fields;
    if (!HasFields())
        return fields;
    range.cpMax = std::min(range.cpMax, int32_t(GetTextLength()));
    ForEachRun(range, CFM_PROTECTED | CFM_KERNING, [&](CHARRANGE run, const CHARFORMAT2W& format) {
        const int id = GetFieldId(format);
        // A field that the range cuts has its own id just outside the run and is left out. So is a
        // mark whose id has no object in the map, which is why callers may use GetFieldById on the
        // results without a null check.
        const bool isWhole = GetFieldIdAt(run.cpMin - 1) != id && GetFieldIdAt(run.cpMax) != id;
        if (IsField(format) && isWhole && GetFieldById(id))
            fields.push_back({run, uint16_t(id)});
    });
    return fields;
}

long CPelmRichEdit::FindField(const CHARRANGE& range)
{
    const std::vector<FieldRun> fields = FieldsIn(range);
    // Takes the first entry as the nearest one, so it counts on FieldsIn keeping the order of the
    // text.
    return fields.empty() ? -1 : fields.front().range.cpMin;
}

void CPelmRichEdit::ConvertFieldTextForFind(CString& text)
{
    // Rich edit controls end a paragraph with a lone carriage return, so a text with line feeds
    // would not be found.
    if (text.Find(L"\r\n") >= 0)
        text.Remove(L'\n');
}

bool CPelmRichEdit::FindFieldByTextString(uint16_t id, FINDTEXTEXW& find)
{
    while (FindText(FR_DOWN | FR_MATCHCASE, find) >= 0) {
        if (GetFieldIdAt(find.chrgText.cpMin) == id)
            return true;
        // Goes on one character behind the start of the match, not behind its end, so that
        // overlapping matches are tried too. This changes the caller's find.chrg.
        find.chrg.cpMin = find.chrgText.cpMin + 1;
    }
    return false;
}

bool CPelmRichEdit::FindFieldByTextString(const KYxTextField* field, FINDTEXTEXW& find)
{
    return field && FindFieldByTextString(field->GetFieldId(), find);
}

bool CPelmRichEdit::SelectionContainsField(uint16_t id)
{
    CHARRANGE selection;
    GetSel(selection);
    // A field that is only partly selected doesn't count, since FieldsIn leaves it out.
    return std::ranges::any_of(FieldsIn(selection), [&](const FieldRun& field) { return field.id == id; });
}

long CPelmRichEdit::EnumTextFields(CPelmRichEditFieldEnumerator& enumerator, int inSelection)
{
    CHARRANGE range = WholeText();
    if (inSelection)
        GetSel(range);
    return EnumTextFields(enumerator, range);
}

long CPelmRichEdit::EnumTextFields(CPelmRichEditFieldEnumerator& enumerator, CHARRANGE range)
{
    int moved = 0; // what the enumerator has written for the fields is longer or shorter
    // The list is complete before the first call, so the enumerator may rewrite the text. If it
    // makes a field at 5 to 8 three characters longer and sets the end to 11, a field found at 20
    // is visited at 23. An enumerator that changes the length without changing the range sends
    // later visits to the wrong place.
    for (const FieldRun& field : FieldsIn(range)) {
        CHARRANGE place{field.range.cpMin + moved, field.range.cpMax + moved};
        const int32_t end = place.cpMax;
        if (enumerator(*this, place, field.id))
            return 1;
        moved += place.cpMax - end;
    }
    return 0;
}

// --- Field codes as text --------------------------------------------------------------------------------------------

const CString& CPelmRichEdit::GetStartOfFieldToken()
{
    // One call fills both tokens, and they are kept from then on. GetEndOfFieldToken calls this
    // method just for that effect.
    if (m_startOfFieldToken.IsEmpty())
        pkdbGetFieldMarkers(m_startOfFieldToken, m_endOfFieldToken);
    return m_startOfFieldToken;
}

const CString& CPelmRichEdit::GetEndOfFieldToken()
{
    GetStartOfFieldToken();
    return m_endOfFieldToken;
}

int CPelmRichEdit::NumFieldTokens(const CString& text, bool start)
{
    const CString& token = start ? GetStartOfFieldToken() : GetEndOfFieldToken();
    int count = 0;
    for (int at = 0; (at = text.Find(token, at)) >= 0; at += token.GetLength())
        ++count;
    return count;
}

CString CPelmRichEdit::MergeAndUnprotectEmbeddedFields(int first, int last)
{
    const CHARRANGE range{first, last < 0 ? int32_t(GetTextLength()) : last};
    CString text = Mid(range.cpMin, range.cpMax - range.cpMin);
    const std::vector<FieldRun> fields = FieldsIn(range);
    // Codes and shown texts differ in length, so replacing from the back keeps the offsets of the
    // earlier fields valid. The control's own text stays as it is and only loses its marks; the
    // codes go into the returned copy.
    for (auto field = fields.rbegin(); field != fields.rend(); ++field) {
        const auto [start, end] = field->range;
        text.replace(start - first, end - start, GetFieldById(field->id)->getFieldCode(PkDbField::MarkedCode));
        ProtectFieldText(start, end, false);
    }
    return text;
}

// A link goes with its address, which the text of the field doesn't tell.
void CPelmRichEdit::LinkHyperlinkFields()
{
    const std::vector<FieldRun> fields = FieldsIn(WholeText());
    // From the back, so that the earlier ranges still hold if a link changes the length of the
    // text. The selection is not restored.
    for (auto each = fields.rbegin(); each != fields.rend(); ++each) {
        const auto* field = dynamic_cast<const KYxTextField*>(GetFieldById(each->id));
        if (!field || field->GetFieldType() != KYxTextField::Hyperlink || !field->GetFieldInfo() ||
            GetCharFormatAt(each->range.cpMin).dwEffects & CFE_LINK)
            continue;
        SetSel(each->range);
        GetTextDocument()->LinkSelection(field->GetFieldInfo()->secondText);
    }
}

void CPelmRichEdit::PrepareFieldsForCopy()
{
    std::vector<KYxTextField>& values = GetParentDialog()->GetCopiedText().values;
    values.clear();
    // The objects are copied before the conversion below removes the fields from the text. Their
    // order is that of the text, and PrepareFieldsBeforePaste relies on it to match codes with
    // values.
    for (const FieldRun& run : FieldsIn(WholeText()))
        if (const auto* field = dynamic_cast<const KYxTextField*>(GetFieldById(run.id));
            field && field->GetFieldInfo() &&
            (field->GetFieldType() == KYxTextField::EmbeddedParameter ||
             field->GetFieldType() == KYxTextField::TextParameter))
            values.push_back(*field);
    LinkHyperlinkFields();
    QVxRichEditUtil::ConvertEvalFieldsToCodes(*this, *GetParentDialog(), PkDbField::MarkedCode);
    SetSel(0, -1);
}

void CPelmRichEdit::PrepareFieldsBeforePaste(bool searchBack)
{
    const CRememberSelection remember(*this);
    const CString& startToken = GetStartOfFieldToken();
    const CString& endToken = GetEndOfFieldToken();
    const CMTextEditorState* state = GetTextEditorState();
    const bool hasFields = state && state->GetMTextFieldArray();
    const std::vector<KYxTextField>& values = GetParentDialog()->GetCopiedText().values;
    auto next = values.begin();
    FINDTEXTEXW find{{0, -1}, startToken.c_str(), {}};
    while (FindOutsideFields(find, FR_DOWN | FR_MATCHCASE)) {
        // Codes may hold codes.
        const CString text = Mid(find.chrgText.cpMin);
        int end = 0;
        do {
            // Looks for the end token at which as many codes have closed as opened. In "start
            // start end end", the first end leaves two starts against one end, so the search goes
            // on to the second.
            end = text.Find(endToken, end);
            if (end >= 0)
                end += endToken.GetLength();
        } while (end >= 0 && NumFieldTokens(text.Left(end), true) != NumFieldTokens(text.Left(end), false));
        // If the tokens never balance, the last end token may close the code, but only when the
        // caller asks for it.
        if (end < 0 && searchBack && text.Find(endToken) >= 0)
            end = int(text.rfind(endToken)) + endToken.GetLength();
        if (end < 0)
            return;

        PkDbField field;
        field.setFieldCode(text.Left(end));
        // If this turns out to be no code, the search goes on behind it.
        find.chrg.cpMin = find.chrgText.cpMin + end;
        if (!field.evaluate(nullptr))
            continue; // somebody has written what only looks like a code
        SetSel(find.chrgText.cpMin, find.chrgText.cpMin + end);
        // The search starts behind the last value used, so that equal codes get their own values
        // one after the other.
        const auto value = std::find_if(next, values.end(), [&](const KYxTextField& each) {
            return each.getFieldCode(PkDbField::MarkedCode) == text.Left(end);
        });
        // A live field needs a list to belong to, a copied value and a free id. If one of them is
        // missing, the code becomes plain text.
        const uint16_t id = hasFields && value != values.end() ? GetParentDialog()->GetNextFieldID() : 0;
        if (id) {
            ReplaceByField(QVxRichEditUtil::GetShownText(*value), id);
            RememberField(new KYxTextField(*value), id);
            next = value + 1;
        } else
            ReplaceByField(QVxRichEditUtil::GetShownText(field), 0);
        CHARRANGE behind;
        GetSel(behind);
        // Continuing behind the new text keeps a start token within it from being read as another
        // code.
        find.chrg.cpMin = behind.cpMax;
    }
    EmptyUndoBuffer();
}

// Links come out of rich text as fields that nobody knows yet: HYPERLINK "address"<what is seen>.
void CPelmRichEdit::PrepareHyperlinkFieldsBeforePaste()
{
    const CRememberSelection remember(*this);
    const CMTextEditorState* state = GetTextEditorState();
    const bool mayLink = GetParentDialog()->GetMainControl()->IsBehaviorAllowed(kPasteHyperlinksAsFields);
    QVxFieldList* const fields = state && mayLink ? state->GetMTextFieldArray() : nullptr;
    FINDTEXTEXW find{{0, -1}, L"HYPERLINK \"", {}};
    while (FindText(FR_DOWN | FR_MATCHCASE, find) >= 0) {
        CHARRANGE range;
        find.chrg.cpMin = find.chrgText.cpMax;
        // Links that have just come in carry the id 10. They aren't in the map, hence the last
        // argument.
        if (GetFieldIdAt(find.chrgText.cpMin) != kSmallestFieldId ||
            !GetFieldRange(find.chrgText.cpMin, range, true, false, true))
            continue;
        CString text = Mid(range.cpMin, range.cpMax - range.cpMin);
        // Links that touch share this id and so look like one field. The range is cut behind the
        // first one's closing bracket, and the next round finds the rest.
        if (const int next = text.Find(L">HYPERLINK \""); next >= 0) { // links side by side
            text = text.Left(next + 1);
            range.cpMax = range.cpMin + text.GetLength();
        }

        // Addresses and texts may hold quotes.
        const int start = text.Find(L'"') + 1;
        // In HYPERLINK "abc"<Home> the address starts at 11 and the quote before the bracket is at
        // 14, which gives abc, and Home as the text shown. Without the brackets the last quote
        // ends the address; if that is also the first, the address is empty and the link is
        // skipped.
        int end = text.ends_with(L'>') ? text.Find(L"\"<", start) : -1;
        if (end < 0)
            end = text.ReverseFind(L'"');
        const CString address = end > start ? text.Mid(start, end - start) : CString();
        CString shown = text.Mid(end + 1).Trim();
        if (shown.GetLength() > 2 && shown.front() == L'<' && shown.back() == L'>')
            shown = shown.Mid(1, shown.GetLength() - 2);
        if (address.IsEmpty())
            continue;

        SetSel(range);
        const uint16_t id = fields ? GetParentDialog()->GetNextFieldID() : 0;
        if (id == 0)
            ReplaceByField(shown, 0);
        else {
            auto info = std::make_unique<KYxFieldInfo>();
            QVxFieldList::InitFromHyperlinkData(*info, shown, address);
            auto field = std::make_unique<KYxTextField>(std::move(info), KYxTextField::Hyperlink);
            ReplaceByField(QVxRichEditUtil::GetShownText(*field), id);
            // release() hands the object over to the map, which holds a plain pointer. Until then
            // the unique_ptr frees it if something throws.
            RememberField(field.release(), id);
        }
        GetSel(range);
        find.chrg.cpMin = range.cpMax;
    }
}

// --- Changes --------------------------------------------------------------------------------------------------------

void CPelmRichEdit::SetPlainTypingFormat(CHARFORMAT2W format)
{
    // These tests have to come before the effects they look at are cleared below. The underline
    // goes with the link.
    if (format.dwEffects & CFE_PROTECTED)
        format.dwEffects |= CFE_AUTOBACKCOLOR; // not that of the field
    if (format.dwEffects & CFE_LINK)
        format.dwEffects &= ~CFE_UNDERLINE;
    format.dwEffects &= ~(CFE_PROTECTED | CFE_HIDDEN | CFE_LINK);
    format.wKerning = 0;
    // An effect is changed only if its bit is in the mask, so the cleared ones must be named here.
    format.dwMask |= CFM_PROTECTED | CFM_HIDDEN | CFM_LINK | CFM_KERNING;
    SetSelectionCharFormat(format);
}

void CPelmRichEdit::ReplaceByField(const CString& text, uint16_t id)
{
    const CUndoGroup group(*this);
    const CHARFORMAT2W before = SelectionCharFormat();
    CHARRANGE range;
    GetSel(range);
    ReplaceSel(text.c_str(), TRUE);
    CHARRANGE behind;
    GetSel(behind);
    // The start comes from the old selection and the end from the caret behind the new text,
    // because the control may store the text with another length than the string has.
    range.cpMax = behind.cpMax;

    CHARFORMAT2W format;
    format.dwMask = CFM_CHARSET | CFM_HIDDEN | CFM_LINK;
    format.bCharSet = uint8_t(PkCodePage::CodePageToCharSet(GetTextCodePage()));
    SetCharFormat(range, format);
    // With id 0 this removes the mark, which is needed when the new text took over the format of a
    // field it replaced.
    ProtectFieldText(range.cpMin, range.cpMax, id != 0, id);
    // Otherwise what is typed next would carry the id and become part of the field.
    SetPlainTypingFormat(before);
}

// The map takes each kind of field, but just a KYxTextField learns its id and joins the state's
// list. The check there keeps a field that is edited or inserted again from being listed twice.
void CPelmRichEdit::RememberField(PkDbField* field, uint16_t id)
{
    GetParentDialog()->GetFieldCodesMap()[id] = field;
    auto* textField = dynamic_cast<KYxTextField*>(field);
    if (!textField)
        return;
    textField->SetFieldId(id);
    const CMTextEditorState* state = GetTextEditorState();
    QVxFieldList* fields = state ? state->GetMTextFieldArray() : nullptr;
    if (fields && !fields->Contains(textField))
        fields->append(textField);
}

// Refusals come before the first change: when this returns false, the text is as it was and the
// field has not been remembered.
bool CPelmRichEdit::InsertField(PkDbField* field, const CString& face, int height, int bold, int italic, int underline,
                                int strikethrough, int applyFormat)
{
    const auto* textField = dynamic_cast<const KYxTextField*>(field);
    if (!field || (textField && !textField->GetFieldInfo()))
        return false;
    const CString text = QVxRichEditUtil::GetShownText(*field);
    CHARRANGE selection;
    GetSel(selection);
    // The selection is replaced, so its length is free again. With a limit of 100, a length of 98
    // and 3 characters selected, a text of 5 still fits and one of 6 doesn't.
    if (GetTextLength() - (selection.cpMax - selection.cpMin) + text.GetLength() > GetTextLimit())
        return false; // a part of it would be no field
    const uint16_t id = GetParentDialog()->GetNextFieldID();
    if (id == 0)
        return false;

    {
        const CUndoGroup group(*this);
        // Read before the replacement, so that the field can take the look of the text it was put
        // into.
        const CHARFORMAT2W format = SelectionCharFormat();
        ReplaceByField(text, id);
        RememberField(field, id);
        if (applyFormat)
            ApplyFormatToField(format, selection.cpMin, face.IsEmpty() ? CString(GetFaceName(format)) : face, height,
                               bold, italic, underline, strikethrough);
    }
    OnContentChange(kTextInserted);
    return true;
}

void CPelmRichEdit::ApplyFormatToField(const CHARFORMAT2W& format, long position, const CString& face, int height,
                                       int bold, int italic, int underline, int strikethrough)
{
    CHARRANGE range;
    // atCaret is needed for a field at the very start of the text, since position 0 is refused
    // without it.
    if (!GetFieldRange(position, range, true))
        return;
    CHARFORMAT2W change = format;
    // Protection and kerning are not in the mask, so the new look leaves the mark of the field
    // intact.
    change.dwMask = CFM_FACE | CFM_SIZE | CFM_BOLD | CFM_ITALIC | CFM_UNDERLINE | CFM_STRIKEOUT;
    change.dwEffects = (bold ? CFE_BOLD : 0u) | (italic ? CFE_ITALIC : 0u) | (underline ? CFE_UNDERLINE : 0u) |
                       (strikethrough ? CFE_STRIKEOUT : 0u);
    change.yHeight = height;
    SetFaceName(change, face);
    SetCharFormat(range, change);
}

// The id goes both ways: 0 asks for a new one, which the caller gets back, and without protection
// it is set to 0. If no id is free, the text isn't replaced. The field object is not entered in
// the map here; that is left to the caller.
void CPelmRichEdit::EditSelectedText(const wchar_t* text, uint16_t& id, bool protect)
{
    if (!protect)
        id = 0;
    else if (id == 0 && (id = GetParentDialog()->GetNextFieldID()) == 0)
        return;
    ReplaceByField(text, id);
}

// --- Commands -------------------------------------------------------------------------------------------------------

// The state's dialog takes and gives the field.
bool CPelmRichEdit::ChooseField()
{
    constexpr int kFailed = -1, kNotPossible = 3;
    CMTextEditorState* state = GetTextEditorState();
    const int answer = state ? state->DoModal() : int(IDCANCEL);
    if (answer == kFailed || answer == kNotPossible)
        JAx::SafeMessageBox(JAxUtil::LoadJAxMessage(MSG_MTEXT_FIELD_FAULT), {}, MB_ICONWARNING, m_hWnd);
    // IDOK can only come from a state that exists, so the pointer is good here. The field goes in
    // place of the selection and gets a new id, also after editing.
    return answer == IDOK && InsertField(state->GetMTextFieldObject());
}

void CPelmRichEdit::OnInsertField()
{
    // Clears the field that an earlier edit may have left in the state, so that the dialog starts
    // without one.
    if (CMTextEditorState* state = GetTextEditorState())
        state->SetMTextFieldObject(nullptr);
    ChooseField();
}

void CPelmRichEdit::OnEditField()
{
    PkDbField* field = GetSelectedField();
    CMTextEditorState* state = GetTextEditorState();
    if (!field || !state)
        return;
    state->SetMTextFieldObject(field);
    ChooseField();
}

// One key serves for both: a caret inserts a new field, a selection within one field edits it, and
// a selection that mixes fields with other text does nothing.
void CPelmRichEdit::OnFieldAccelerator()
{
    CHARRANGE selection;
    GetSel(selection);
    if (!IsBehaviorAllowed(kAllowFields))
        return;
    if (selection.cpMin == selection.cpMax)
        OnInsertField();
    else if (IsFieldOnlySelected())
        OnEditField();
}

void CPelmRichEdit::OnUpdateField()
{
    PkDbField* field = GetSelectedField();
    if (!field)
        return;
    // The id is kept, so the rewritten text still leads to the same object in the map.
    const int id = GetSelectedFieldId();
    field->evaluate(GetFieldDatabase());
    CHARRANGE range;
    GetSelWithFields(range);
    SetSel(range);
    const CString text = QVxRichEditUtil::GetShownText(*field);
    const bool isLink = GetCharFormatAt(range.cpMin).dwEffects & CFE_LINK; // nothing of it changes by itself
    // An unchanged text is not written again, which spares an undo step; the caret just moves
    // behind the field.
    if (!isLink && text != GetSelText())
        ReplaceByField(text, uint16_t(id));
    else
        SetSel(range.cpMax, range.cpMax);
}

// The text is what the field says in the model.
void CPelmRichEdit::OnConvertFieldToText()
{
    const PkDbField* field = GetSelectedField();
    if (!field)
        return;
    CString text = QVxRichEditUtil::GetShownText(*field);
    if (const auto* known = dynamic_cast<const KYxTextField*>(field); known && known->GetFieldInfo()) {
        // A link is left with its first text and without its address. Other known fields prefer
        // their stored value and fall back on the shown text if that is empty.
        if (known->GetFieldType() == KYxTextField::Hyperlink)
            text = known->GetFieldInfo()->firstText;
        else if (!known->GetFieldInfo()->value.empty())
            text = known->GetFieldInfo()->value;
    }
    CHARRANGE range;
    GetSelWithFields(range);
    SetSel(range);
    // Id 0 removes the mark, so from here on the text can be edited like any other.
    ReplaceByField(text, 0);
}
