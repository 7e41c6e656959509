// The clipboard of the text control. Copied text lies there as an editor's own codes, as rich text and as plain text;
// what is pasted takes the richest form that the owner allows.
#include "Control/MTextEditor/MTextEditorDialog.h"
#include "Control/MTextEditor/MTextEditorState.h"
#include "Control/MTextEditor/MTextToRTF.h"
#include "Control/MTextEditor/PelmRichEdit.h"
#include "Control/MTextEditor/RTFNumberingParseResult.h"
#include "Control/MTextEditor/RTFToMText.h"
#include "Control/MTextEditor/RememberSelection.h"
#include "Control/MTextEditor/Resources.h"
#include "JAx/Message.h"
#include "JAxShared/ClipboardManager.h"
#include "Windows/Drawing/Gdi.h"
#include "Windows/System/Clipboard.h"

#include <cmath>
#include <cwctype>

namespace {

// A conversion tells the editor's state how its text looks as a whole. What is pasted says nothing about the rest.
class KeptTextLook
{
public:
    // Lives around a conversion: reads four values of the state at the start and writes them back
    // at the end of the scope, whichever way it is left. Without a state it does nothing.
    explicit KeptTextLook(CMTextEditorState* state) : m_state(state)
    {
        if (!state)
            return;
        m_tracking = state->GetTracking();
        m_charWidth = state->GetCharWidthW();
        m_oblique = state->GetOblique();
        m_verticalAlignment = state->GetVerticalAlignment();
    }
    // A copy would write the values back a second time, at another moment.
    KeptTextLook(const KeptTextLook&) = delete;
    KeptTextLook& operator=(const KeptTextLook&) = delete;
    ~KeptTextLook()
    {
        if (!m_state)
            return;
        m_state->SetTracking(m_tracking);
        m_state->SetCharWidth(m_charWidth);
        m_state->SetOblique(m_oblique);
        m_state->SetVerticalAlignment(m_verticalAlignment);
    }

private:
    CMTextEditorState* m_state;
    double m_tracking = 1, m_charWidth = 1, m_oblique = 0;
    VerticalAlignment m_verticalAlignment = kStackAtBottom;
};

// The clipboard must already be open. A missing format gives an empty text, the same as an empty
// one.
CString ReadClipboardText(UINT format)
{
    const auto data = GetClipboardData(format);
    if (!data)
        return {};
    const std::string_view bytes(reinterpret_cast<const char*>(data->data()), data->size());
    // A block on the clipboard may be larger than its text, so the text ends at the first zero
    // byte, or with the block if there is none.
    return FromUtf8(bytes.substr(0, bytes.find('\0')));
}

void TellClipboardIsBusy(HWND owner, UINT type)
{
    JAx::SafeMessageBox(JAxUtil::LoadJAxMessage(MSG_MTEXT_CLIPBOARD_BUSY), {}, type, owner);
}

} // namespace

// --- Copy -----------------------------------------------------------------------------------------------------------

void CPelmRichEdit::HandleCopy()
{
    // The owner answers with something other than 0 when it has taken care of the command itself.
    if (!SendNotification(kNotifyCopy))
        CopySelection();
}

void CPelmRichEdit::HandleCut()
{
    if (!SendNotification(kNotifyCut))
        CutSelection();
}

bool CPelmRichEdit::CopySelection()
{
    CHARRANGE selection;
    GetSel(selection);
    if (selection.cpMin == selection.cpMax)
        return false; // what is on the clipboard stays there
    CString rtf;
    GetRichText(rtf, true);
    // The work is done in another control, so neither the text nor the undo steps of this one are
    // touched.
    const bool isCopied = WorkControl(1).OurCopy(rtf);
    SetFocus();
    return isCopied;
}

void CPelmRichEdit::CutSelection()
{
    // Nothing is deleted unless the copy succeeded. In a read-only control the copy is still made,
    // as it is tried first, but the text stays.
    if (!CopySelection() || IsReadOnly())
        return;
    Clear();
    OnContentChange(kTextCut);
}

// On a hidden control.
bool CPelmRichEdit::OurCopy(const CString& rtf)
{
    CMTextEditorDialog* dialog = GetParentDialog();
    // This runs in the work control, so the permission is looked up in the main one.
    const bool isPlainOnly = dialog->GetMainControl()->IsBehaviorAllowed(kCopyPlainTextOnly);
    CleanupEditor();
    SetRichText(rtf);
    LinkHyperlinkFields();
    // The protection has to go before the steps that follow rewrite the text.
    ProtectFieldText(0, -1, false);
    COurCopySpecialCharEnumerator asRichText(COurCopySpecialCharEnumerator::RichText);
    EnumSpecialCharObjects(asRichText, 0);
    RemoveZoom();
    std::string richText;
    GetRichText(richText);
    const CString plain = FromUtf8(StreamOut(SF_TEXT)); // without the addresses of links

    CString codes;
    if (!isPlainOnly) {
        // The text is loaded afresh because the first pass has already turned the objects into
        // rich text and removed the zoom. This time they are to become codes.
        CleanupEditor();
        SetRichText(rtf);
        COurCopySpecialCharEnumerator asCodes(COurCopySpecialCharEnumerator::MultiLineText);
        EnumSpecialCharObjects(asCodes, 0);
        PrepareFieldsForCopy();
        CString coded;
        GetRichText(coded);
        if (const auto converter = dialog->CreateRTFToMTextConverter())
            codes = converter->Convert(coded, true);
        // Remembered so that a later paste can tell by comparison whether the codes on the
        // clipboard are still these; see ConvertClipboardText.
        dialog->GetCopiedText().codes = codes;
    }
    CleanupEditor();
    EmptyUndoBuffer();

    JAxShared::ZedadaroClipboardManager clipboard(true);
    // Plain text goes first and decides: if it can't be placed, the copy counts as failed and none
    // of the other forms is tried.
    if (!clipboard.PlaceTextOnClipboard(ToUtf8(plain))) {
        TellClipboardIsBusy(m_hWnd, MB_ICONERROR);
        return false;
    }
    clipboard.PlaceTextOnClipboard(std::wstring_view(plain));
    if (!isPlainOnly) {
        clipboard.PlaceTextOnClipboard(richText, m_richTextFormat);
        if (!codes.IsEmpty()) // without a text style there are none
            clipboard.PlaceTextOnClipboard(ToUtf8(codes), m_multiLineTextFormat);
    }
    // Only the presence of this format counts, not its byte. HandlePaste and QueryAcceptData tell
    // by it that the text is the control's own, even where only plain text was copied.
    SetClipboardData(m_markerFormat, {std::byte{0}});
    return true;
}

// Other programs get the heights that the text really has.
void CPelmRichEdit::RemoveZoom()
{
    const CMTextEditorState* state = GetTextEditorState();
    const double zoom = state ? state->GetCurZoomfactor() : 1;
    // A factor of 0 or less can't be divided by, and one that is practically 1 would change
    // nothing.
    if (zoom <= 0 || std::abs(zoom - 1) < 1e-6)
        return;
    ForEachRun(WholeText(), CFM_SIZE, [&](CHARRANGE run, CHARFORMAT2W format) {
        // The mask limits the change to the height, so the other formats of the run stay. At a
        // zoom of 2 a height of 480 becomes 240.
        format.dwMask = CFM_SIZE;
        format.yHeight = int(std::lround(format.yHeight / zoom));
        SetCharFormat(run, format);
    });
}

// --- Paste ----------------------------------------------------------------------------------------------------------

void CPelmRichEdit::HandlePaste()
{
    const bool isOwn = IsClipboardFormatAvailable(m_markerFormat);
    // Text of others needs at least the Unicode form; otherwise the command ends without a
    // message.
    if (!isOwn && !IsClipboardFormatAvailable(CF_UNICODETEXT))
        return;
    if (!OpenClipboard(m_hWnd))
        return TellClipboardIsBusy(m_hWnd, MB_ICONERROR);
    // Read only to check the length. The clipboard is closed again at once because the paste
    // itself opens it anew.
    CString text = ReadClipboardText(CF_TEXT);
    CloseClipboard();
    CHARRANGE before;
    GetSel(before);
    CheckLength(text);

    // If the owner has done the paste itself, the change still has to be reported from here.
    // PasteClipboard does its own reporting, so only one of the two may run.
    if (SendNotification(isOwn ? kNotifyPasteOwn : kNotifyPasteForeign))
        TellOfPaste(before.cpMin);
    else
        PasteClipboard();
}

void CPelmRichEdit::PasteClipboard()
{
    // A selection that holds a field may be replaced only if the field may be deleted.
    if (IsReadOnly() || (IsFieldInSelection() && !CanDeleteProtectedSelection(true))) {
        MessageBeep(0);
        return;
    }
    CHARRANGE before;
    GetSel(before);
    {
        const CUndoGroup group(*this);
        // InsertRichTextClipboardText returns 0 when it has inserted nothing, and then the paste
        // of the platform takes over. Both lie in one undo group.
        if (IsBehaviorAllowed(kPlainPaste) || !InsertRichTextClipboardText())
            OnCommandPaste();
    }
    // What is pasted takes the place of the selection, so it begins where the selection began.
    TellOfPaste(before.cpMin);
}

// Expects the caret right behind the inserted text. The text from start up to there is selected
// while the change is handled, and then the caret goes back to its place.
void CPelmRichEdit::TellOfPaste(int32_t start)
{
    SendNotification(kNotifyChanged);
    const CRememberSelection remember(*this);
    CHARRANGE selection;
    GetSel(selection);
    SetSel(start, selection.cpMax);
    OnContentChange(kTextInserted);
}

// The user is told when only a part of a text finds room in the place of the selection.
void CPelmRichEdit::CheckLength(CString inserted)
{
    inserted.Remove(L'\n'); // a line break takes one place
    CHARRANGE selection;
    // The selection gives way to the paste and doesn't count: 90 characters with 10 selected and
    // 30 pasted make 110. The caller goes on whatever the user is told.
    GetSel(selection);
    if (GetTextLength() - (selection.cpMax - selection.cpMin) + inserted.GetLength() >= GetLimitText())
        JAx::SafeMessageBox(JAxUtil::LoadJAxMessage(MSG_MTEXT_TOO_LONG_TO_PASTE), {}, MB_ICONINFORMATION, m_hWnd);
}

// Sends the rich text through the work control, which hands it back in the platform's own form
// with its fields prepared. Returns false if the platform found no text in it; rtf is overwritten
// even then, so the caller needs another source.
bool CPelmRichEdit::PrepareBeforePaste(CString& rtf, bool isCoded, PARAFORMAT2& lastParagraph)
{
    CPelmRichEdit& work = WorkControl(1);
    work.CleanupEditor();
    work.SetRichText(rtf);
    // Measured before the fields are prepared, so it tells about the text as it came.
    const bool isReadable = work.GetTextLength() > 0;
    work.PrepareHyperlinkFieldsBeforePaste();
    if (isCoded)
        work.PrepareFieldsBeforePaste(false);
    work.GetRichText(rtf);
    // The format of the last paragraph is taken here, where it is still known; AdaptInserted needs
    // it after the insertion.
    work.SetSel(work.GetTextLength(), -1);
    work.GetParaFormat(lastParagraph);
    work.CleanupEditor();
    return isReadable;
}

// On entry text holds codes if isCoded, otherwise the rich text; on return it is rich text for the
// editor. False means that a converter is missing, and text is then unchanged.
bool CPelmRichEdit::ConvertClipboardText(CString& text, const CString& richText, bool isCoded)
{
    CMTextEditorDialog* dialog = GetParentDialog();
    // Codes other than the last copied ones come from elsewhere, so what was remembered of the
    // copy no longer applies.
    if (text != dialog->GetCopiedText().codes)
        dialog->GetCopiedText() = {};
    const auto toCodes = dialog->CreateRTFToMTextConverter();
    const auto toRichText = dialog->CreateMTextToRTFConverter();
    if (!toCodes || !toRichText)
        return false;
    const KeptTextLook keep(GetTextEditorState());
    // Both converters get a pointer to this, so it has to outlive the two conversions.
    CRTFNumberingParseResult numbering; // the codes don't tell what kind of numbers a list has
    toCodes->numbering = &numbering;
    // Run for coded text too, although its result isn't used then: it fills the numbering from the
    // rich text that lies beside the codes.
    const CString codes = richText.IsEmpty() ? CString() : CString(toCodes->Convert(richText, false));
    if (numbering.GetSize() > 0)
        toRichText->numbering = &numbering;
    text = toRichText->Convert(isCoded ? text : codes);
    if (text.IsEmpty())
        text = richText; // an editor without a text style can't convert
    return true;
}

// Works on text that is already in place. The paragraph formats of the old surroundings come from
// paragraphs, and the list format of the last line from lastParagraph.
void CPelmRichEdit::AdaptInserted(CHARRANGE inserted, PARAFORMAT2 paragraphs, PARAFORMAT2 lastParagraph)
{
    {
        const CRememberSelection remember(*this);
        const auto isBreak = [&](int32_t at) {
            CString character;
            // The start of the text and a place that can't be read count as breaks too.
            return at < 0 || !GetTextRange(at, at + 1, character) || character == L"\r";
        };
        CString text;
        GetTextRange(inserted.cpMin, inserted.cpMax, text);
        // The last line of a list that takes the place of whole lines keeps its number too.
        if (isBreak(inserted.cpMin - 1) && isBreak(inserted.cpMax) && !isBreak(inserted.cpMax - 1) &&
            text.Find(L'\r') >= 0) {
            // The mask takes over only the numbering and its indents. The call for the whole range
            // below sets alignment and spacing, so it doesn't undo this.
            lastParagraph.dwMask =
                PFM_NUMBERING | PFM_NUMBERINGSTYLE | PFM_NUMBERINGSTART | PFM_STARTINDENT | PFM_OFFSET;
            SetSel(inserted.cpMax, inserted.cpMax);
            SetParaFormat(lastParagraph);
        }
        SetSel(inserted);
        SetParaFormat(paragraphs);
    }
    if (const CMTextEditorState* state = GetTextEditorState()) {
        CHARFORMAT2W format;
        // Only the colour is masked; font, height and the rest stay as they were inserted.
        format.dwMask = CFM_COLOR;
        format.crTextColor = state->GetInitialColor();
        SetDefaultCharFormat(format);
        SetCharFormat(inserted, format);
    }
}

// Returns 1 when the paste is settled and 0 when the caller should paste plain text, as with no
// fitting format, a busy clipboard or a missing converter.
int CPelmRichEdit::InsertRichTextClipboardText()
{
    // Codes come first, but only where the control allows what they can express. Next comes rich
    // text, and last the rich text without objects.
    const bool isCoded =
        IsClipboardFormatAvailable(m_multiLineTextFormat) && IsBehaviorAllowed(kAllowStacks | kAllowFields);
    const UINT format = isCoded                                        ? m_multiLineTextFormat
                        : IsClipboardFormatAvailable(m_richTextFormat) ? m_richTextFormat
                                                                       : m_richTextWithoutObjectsFormat;
    if (!IsClipboardFormatAvailable(format))
        return 0;
    if (!OpenClipboard(m_hWnd)) {
        TellClipboardIsBusy(m_hWnd, MB_OK);
        return 0;
    }
    CString text = ReadClipboardText(format);
    // Beside codes the rich text is still needed, for the numbering of lists.
    const CString richText = isCoded ? ReadClipboardText(m_richTextFormat) : text;
    const CString plain = ReadClipboardText(CF_TEXT);
    CloseClipboard();

    if (!ConvertClipboardText(text, richText, isCoded))
        return 0;
    PARAFORMAT2 last;
    // Rich text without readable text falls back on the plain form read earlier. That settles the
    // paste, so the result is 1 and the caller doesn't paste again.
    if (!PrepareBeforePaste(text, isCoded, last)) {
        if (plain.IsEmpty())
            MessageBeep(0); // what is selected stays
        else
            ReplaceSel(plain.c_str(), TRUE);
        return 1;
    }
    CHARRANGE before, behind;
    GetSel(before);
    PARAFORMAT2 paragraphs;
    // GetParaFormat returns the attributes that are the same all over the selection. Only those
    // are put on the new text, so mixed paragraphs impose nothing. It must be read before the
    // insertion, which replaces the selection.
    paragraphs.dwMask =
        GetParaFormat(paragraphs) & (PFM_ALIGNMENT | PFM_LINESPACING | PFM_SPACEBEFORE | PFM_SPACEAFTER);
    InsertRichTextString(text, isCoded);
    GetSel(behind);
    AdaptInserted({before.cpMin, behind.cpMax}, paragraphs, last);
    return 1;
}

void CPelmRichEdit::InsertRichTextString(const CString& rtf, int fromMultiLineText)
{
    // Anything that doesn't begin as rich text is dropped here, without a message and without
    // touching the selection.
    if (rtf.Left(6).CompareNoCase(kRichTextHeader) != 0)
        return;
    CString text = rtf;
    // Rich text that was made from codes needs neither step. For the rest the colour goes in
    // first, so its length counts towards the limit for rebuilding the font table.
    if (!fromMultiLineText) {
        static constexpr int kLongText = 512;
        CHARFORMAT2W format;
        GetDefaultCharFormat(format);
        InsertDefaultColorIntoRTF(text, format.crTextColor);
        if (text.GetLength() < kLongText)
            RebuildFontTable(text);
    }
    const bool hasObjects = EnforceFormattingRequirements(text, fromMultiLineText);
    CMTextEditorDialog* dialog = GetParentDialog();
    // Must be switched off again below, so no return may come in between.
    dialog->IgnoreEditorChange(true);
    SetRichText(text, true);
    if (hasObjects) {
        SynchronizeSpecialCharObjects();
        dialog->GetMainControl()->SetFocus();
    }
    dialog->IgnoreEditorChange(false);
    dialog->UpdateButtonSettings();
}

// The platform pastes into a hidden control, so that fields can be looked for before the text arrives here.
LRESULT CPelmRichEdit::OnCommandPaste(WPARAM, LPARAM)
{
    // The message sent to the work control below arrives in this same handler. Without this test
    // it would send it on for ever.
    if (IsWorkControl())
        return Default();
    CPelmRichEdit& work = WorkControl(1);
    work.CleanupEditor();
    // Plain text brings no format, so the work control types it in the format found at the
    // selection here.
    CHARFORMAT2W format = SelectionCharFormat();
    format.dwMask = CFM_ALL2;
    work.SetPlainTypingFormat(format);
    // The work control borrows the behaviors of this one for the length of the paste, as its own
    // callback asks them, and gets its own back afterwards.
    const uint64_t behaviors = work.GetAllowedBehaviors();
    work.SetAllowedBehaviors(GetAllowedBehaviors());
    const LRESULT result = work.SendMessage(WM_PASTE);
    work.SetAllowedBehaviors(behaviors);

    // If nothing arrived, the selection here stays; inserting an empty text would delete it.
    if (work.GetTextLength() > 0) {
        work.PrepareFieldsBeforePaste(false);
        CString rtf;
        work.GetRichText(rtf);
        SetRichText(rtf, true);
    }
    work.CleanupEditor();
    return result;
}

// --- What the platform asks -----------------------------------------------------------------------------------------

RichEditAnswer CPelmRichEdit::XRichEditOleCallback::QueryAcceptData(const RichEditData& data, UINT& format,
                                                                    bool isImporting)
{
    // Only a question whether a paste would be possible, so nothing may be inserted yet.
    if (!isImporting)
        return RichEditAnswer::Accept;
    if (format)
        return RichEditAnswer::Refuse;
    // Own text is left to the platform unless the owner has dealt with the drop.
    if (data.contains(m_control.m_markerFormat))
        return m_control.SendNotification(kNotifyDropOwn) ? RichEditAnswer::Refuse : RichEditAnswer::Default;

    const auto richText = data.find(m_control.m_richTextFormat);
    // Without rich text, or where only plain text is wanted, the decision falls further down.
    const bool isPlain = m_control.IsBehaviorAllowed(kPlainPaste) || richText == data.end();
    if (!isPlain) {
        const auto toText = [](const std::vector<std::byte>& data) {
            const std::string_view bytes(reinterpret_cast<const char*>(data.data()), data.size());
            return CString(FromUtf8(bytes.substr(0, bytes.find('\0'))));
        };
        if (const auto text = data.find(CF_TEXT); text != data.end())
            m_control.CheckLength(toText(text->second));
        if (!m_control.SendNotification(kNotifyDropForeign))
            m_control.InsertRichTextString(toText(richText->second), false);
        // The text has already been inserted, by the owner or by the line above. Refusing keeps
        // the platform from inserting it a second time.
        return RichEditAnswer::Refuse;
    }
    if (!data.contains(CF_UNICODETEXT) && !data.contains(CF_TEXT))
        return RichEditAnswer::Refuse;
    // Naming the format holds the platform to plain text, even if the source offers richer forms.
    format = CF_TEXT;
    return RichEditAnswer::Accept;
}

void CPelmRichEdit::XRichEditOleCallback::GetClipboardData(CHARRANGE, RichEditData& data)
{
    // Puts the marker on data that the platform hands out itself, so that it is recognized as the
    // control's own when it comes back.
    data[m_control.m_markerFormat] = {std::byte{0}};
}

// --- Rich text of other programs ------------------------------------------------------------------------------------

// A control word ends at the next sign; text needs a blank in between.
static void InsertWord(CString& rtf, int at, const CString& word)
{
    // In "\plain Hi" the blank that ended \plain now ends the new word: "\plain\cf0 Hi". Before a
    // letter or a brace a blank is added, or the sign would run into the word.
    const bool isEnded = at < rtf.GetLength() && (rtf[at] == L' ' || rtf[at] == L'\\');
    rtf.Insert(at, isEnded ? word : CString(word + L" "));
}

// Gives uncoloured text the colour of the editor in three steps: the colour gets an entry in the
// table, each return to plain text names that entry, and black and white entries are changed to
// it.
void CPelmRichEdit::InsertDefaultColorIntoRTF(CString& rtf, COLORREF color)
{
    CString entry;
    // A COLORREF has red in its lowest byte: 0x0000FF gives \red255\green0\blue0.
    entry.Format(L"\\red%d\\green%d\\blue%d", color & 0xFF, color >> 8 & 0xFF, color >> 16 & 0xFF);
    static constexpr std::wstring_view kTable = L"\\colortbl", kPlain = L"\\plain", kParagraph = L"\\pard";
    // Where text goes back to no colour at all, the first entry must stay empty.
    const bool needsEmptyEntry = rtf.Find(L"\\highlight0") >= 0;
    int index = 0;
    if (const int table = rtf.Find(kTable); table < 0) {
        // A new table has either this colour alone, at 0, or an empty entry at 0 and the colour at
        // 1.
        index = needsEmptyEntry;
        const int fonts = rtf.Find(L"{\\fonttbl");
        if (fonts > 0)
            rtf.Insert(fonts, L"{\\colortbl" + std::wstring(needsEmptyEntry ? L";" : L"") + entry + L";}");
    } else {
        const int first = table + int(kTable.size()), end = rtf.Find(L'}', first);
        const int separator = rtf.Find(L';', first);
        if (end < 0)
            return;
        if (needsEmptyEntry) {
            // Each entry ends with a semicolon, so their number is the index of the next one:
            // ";\red255\green0\blue0;" has two, and the new colour becomes 2. Appending leaves the
            // indexes used in the text valid.
            index = int(std::count(rtf.begin() + first, rtf.begin() + end, L';'));
            // The other way is to write into the first entry, before its semicolon. The number of
            // entries stays the same, and index 0 now means this colour.
            rtf.Insert(end, entry + L";");
        } else if (separator >= 0 && separator < end)
            rtf.Insert(separator, entry);
        else
            rtf.Insert(end, entry + L";");
    }

    CString word;
    word.Format(L"\\cf%d", index);
    if (rtf.Find(kPlain) < 0) {
        if (const int paragraph = rtf.Find(kParagraph); paragraph >= 0)
            InsertWord(rtf, paragraph + int(kParagraph.size()), CString(kPlain) + word);
    } else
        for (int at = rtf.Find(kPlain); at >= 0; at = rtf.Find(kPlain, at + 1))
            InsertWord(rtf, at + int(kPlain.size()), word);

    // Black and white are what other programs take for no colour.
    static constexpr std::wstring_view kUncolored[] = {L"\\red0\\green0\\blue0", L"\\red255\\green255\\blue255"};
    if (std::ranges::find(kUncolored, std::wstring_view(entry)) != std::end(kUncolored))
        return;
    for (const std::wstring_view uncolored : kUncolored)
        for (int at = rtf.Find(uncolored); at >= 0; at = rtf.Find(uncolored, at + 1))
            if (const size_t end = at + uncolored.size(); end == rtf.size() || !std::iswdigit(rtf[end])) {
                rtf.replace(at, uncolored.size(), entry);
                // Goes to the last sign of the new entry, so that the search resumes right behind
                // it.
                at += entry.GetLength() - 1;
            }
}

void CPelmRichEdit::RebuildFontTable(CString& rtf)
{
    static constexpr std::wstring_view kTable = L"\\fonttbl";
    int at = rtf.Find(kTable);
    if (at < 0)
        return;
    at += int(kTable.size());
    while (at < rtf.GetLength() && rtf[at] == L'{') {
        // Braces are counted because an entry may contain groups of its own, such as a second
        // name. The loop stops just behind the closing brace; a table that breaks off earlier
        // keeps its remaining entries.
        int end = at, depth = 0;
        do {
            depth += rtf[end] == L'{' ? 1 : rtf[end] == L'}' ? -1 : 0;
        } while (++end < rtf.GetLength() && depth > 0);
        if (depth > 0)
            return;
        const CString entry = RewriteFontTableEntry(rtf.Mid(at, end - at));
        rtf.replace(at, end - at, entry);
        // The new entry may be longer or shorter than the old one, so the next is looked for
        // behind what was written.
        at += entry.GetLength();
    }
}

namespace {
// What the table of a rich text says of one font.
struct NamedFont
{
    CString face;
    int index = 0, pitch = -1; // -1: it names none
};

// Reads a single entry up to its semicolon: "{\f1\fswiss\fprq2 Arial;}" gives the face Arial,
// index 1 and pitch 2. Other control words are passed over.
NamedFont ReadNamedFont(const CString& entry)
{
    NamedFont font;
    for (int at = 1; at < entry.GetLength() && entry[at] != L';' && entry[at] != L'}';) {
        if (entry[at] == L'{') { // another name of the font
            at = entry.Find(L'}', at) + 1;
            // Find gives -1 without a closing brace, which makes 0 here.
            if (at == 0)
                break;
            continue;
        }
        if (entry[at] != L'\\') {
            font.face += entry[at++];
            continue;
        }
        if (entry.Mid(++at, 1) == L"'") {
            // Two hexadecimal digits stand for one character: \'e9 adds the one numbered 0xE9. The
            // step of 3 covers the apostrophe and both digits.
            font.face += wchar_t(std::wcstol(entry.Mid(at + 1, 2).c_str(), nullptr, 16));
            at += 3;
            continue;
        }
        const int start = at;
        while (at < entry.GetLength() && entry[at] >= L'a' && entry[at] <= L'z')
            ++at;
        if (at == start) {
            ++at; // an escaped sign
            continue;
        }
        const CString word = entry.Mid(start, at - start);
        wchar_t* end = nullptr;
        const int number = int(std::wcstol(entry.c_str() + at, &end, 10));
        // wcstol skips blanks, so in "\fnil 3of9;" it would take the 3 for the number of the word.
        // The test for a blank leaves it to the name.
        if (end != entry.c_str() + at && entry[at] != L' ')
            at = int(end - entry.c_str());
        // One blank ends a control word and isn't part of the name; a second one would be.
        at += at < entry.GetLength() && entry[at] == L' ';
        if (word == L"f")
            font.index = number;
        else if (word == L"fprq")
            font.pitch = number;
    }
    return font;
}
} // namespace

// The same with the family, pitch and character set of the font that is installed here.
CString CPelmRichEdit::RewriteFontTableEntry(const CString& entry)
{
    const auto [face, index, pitch] = ReadNamedFont(entry);
    LOGFONTW wanted;
    wanted.lfHeight = 32;
    wanted.lfCharSet = DEFAULT_CHARSET;
    SetFaceName(wanted, face);
    std::optional<LOGFONTW> installed;
    EnumFontFamiliesExW(nullptr, wanted, [&](const LOGFONTW& font, const TEXTMETRICW&, DWORD) {
        installed = font;
        // Returning 0 ends the enumeration, so the first match is taken.
        return 0;
    });
    static constexpr const wchar_t* families[] = {L"fnil", L"froman", L"fswiss", L"fmodern", L"fscript", L"fdecor"};
    // The upper four bits hold the family and the lowest two the pitch: 0x22 gives \fswiss and
    // \fprq2. A font that isn't installed becomes \fnil and keeps the pitch it came with.
    const size_t family = installed ? installed->lfPitchAndFamily >> 4 : 0;
    CString rewritten;
    rewritten.Format(L"{\\f%d\\%s", index, families[family < std::size(families) ? family : 0]);
    // An entry that named no pitch gets neither a pitch nor a character set.
    if (pitch >= 0)
        rewritten.AppendFormat(L"\\fprq%d", installed ? installed->lfPitchAndFamily & 3 : pitch);
    if (pitch >= 0 && installed)
        rewritten.AppendFormat(L"\\fcharset%d", installed->lfCharSet);
    return rewritten + L" " + face + L";}";
}

// --- Keys -----------------------------------------------------------------------------------------------------------

void CPelmRichEdit::OnAcceleratorCopy()
{
    // With nothing selected the key does nothing, and the owner isn't notified either.
    if (GetSelectionType() != SEL_EMPTY)
        HandleCopy();
}

void CPelmRichEdit::OnAcceleratorCut()
{
    if (GetSelectionType() != SEL_EMPTY)
        HandleCut();
}

void CPelmRichEdit::OnAcceleratorPaste()
{
    HandlePaste();
}
