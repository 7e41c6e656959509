#include "Control/MTextEditor/PelmRichEdit.h"

#include "Control/MTextEditor/MTextEditorDialog.h"
#include "Control/MTextEditor/MTextEditorState.h"
#include "Control/MTextEditor/MTextToRichTextContext.h"
#include "Control/MTextEditor/RememberSelection.h"
#include "Control/MTextEditor/Resources.h"
#include "JAx/Message.h"
#include "MFC/DC.h"
#include "MFC/ExtensionModule.h"
#include "Windows/Input.h"
#include "Windows/System/Clipboard.h"

const CString CPelmRichEdit::ksRichEditNonBreakingSpace = L"\u00A0";
const CString CPelmRichEdit::ksRichEditTab = L"\t";

// The order of the members matters: the owner gets the address of the state, and the dialog that
// of the owner. They are built in this order and destroyed in the opposite one, so none outlives
// what it points to.
struct CPelmRichEdit::Proxy
{
    explicit Proxy(CPelmRichEdit& control)
        : owner(control.m_hWnd ? control.GetParent() : nullptr, &state), dialog(&owner, &control)
    {
    }

    CMTextEditorState state;
    QVxStubRichEditOwnerIF owner;
    CMTextEditorDialog dialog;
};

// Steps that change the text one after the other are one change to the owner, and to undo.
class CPelmRichEdit::SingleChange
{
public:
    // The mask from before is kept, not a fixed one. A SingleChange inside another finds
    // ENM_CHANGE already off and puts it back that way, so only the outermost one reports the
    // change.
    explicit SingleChange(CPelmRichEdit& control)
        : m_window(control.m_hWnd), m_group(std::in_place, control), m_events(control.GetEventMask())
    {
        control.SetEventMask(m_events & ~(ENM_CHANGE | ENM_UPDATE));
    }
    SingleChange(const SingleChange&) = delete;
    SingleChange& operator=(const SingleChange&) = delete;
    ~SingleChange()
    {
        // The undo group ends while the control is still silent. After that the mask returns, and
        // one EN_CHANGE is sent by hand in place of those held back, provided that the owner
        // wanted them before.
        m_group.reset();
        ::SendMessage(m_window, EM_SETEVENTMASK, 0, m_events);
        if (m_events & ENM_CHANGE)
            ::SendMessage(::GetParent(m_window), WM_COMMAND, MAKEWPARAM(::GetDlgCtrlID(m_window), EN_CHANGE),
                          LPARAM(m_window));
    }

private:
    HWND m_window;
    // Optional, so that the destructor can end the group ahead of its other steps.
    std::optional<CUndoGroup> m_group;
    DWORD m_events;
};

// Windows gives the same number to each program that registers the same name, which is how formats
// are shared over the clipboard.
CPelmRichEdit::CPelmRichEdit()
    : m_markerFormat(RegisterClipboardFormat(L"Zedadaro MTEXT Editor Clipboard Data")),
      m_richTextFormat(RegisterClipboardFormat(L"Rich Text Format")),
      m_multiLineTextFormat(RegisterClipboardFormat(L"Pelmora MText Clipboard Data")),
      m_richTextWithoutObjectsFormat(RegisterClipboardFormat(L"Rich Text Format Without Objects")),
      m_accelerators(FindAccelerators(AfxFindResourceHandle(IDR_MTEXT_KEYS, RT_ACCELERATOR), IDR_MTEXT_KEYS))
{
}

CPelmRichEdit::~CPelmRichEdit()
{
    if (m_hWnd)
        SetOLECallback(nullptr); // the window may live on for a moment
    ReleaseProxyStubParentDialog();
}

// --- Set-up ---------------------------------------------------------------------------------------------------------

void CPelmRichEdit::PreSubclassWindow()
{
    CRichEditCtrl::PreSubclassWindow();
    // A rich edit control sends these notifications only when its event mask asks for them.
    SetEventMask(ENM_CHANGE | ENM_UPDATE | ENM_SCROLL | ENM_REQUESTRESIZE | ENM_SELCHANGE | ENM_DROPFILES |
                 ENM_PROTECTED);
    m_textLimit = kDefaultTextLimit;
    EnforceTextLimit();
    SetupStackSupport();
}

void CPelmRichEdit::SetupStackSupport()
{
    SetOLECallback(&m_oleCallback);
}

void CPelmRichEdit::OnDestroy()
{
    CRichEditCtrl::OnDestroy();
    ReleaseProxyStubParentDialog();
}

void CPelmRichEdit::OnErrSpace()
{
    JAx::SafeMessageBox(JAxUtil::LoadJAxMessage(MSG_MTEXT_OUT_OF_MEMORY), {}, MB_ICONINFORMATION, m_hWnd);
}

BOOL CPelmRichEdit::PreTranslateMessage(MSG* message)
{
    // Where fields are not allowed, Ctrl+F is kept from the accelerator table and goes on to the
    // base class like any other key.
    const bool isForFields = message->message == WM_KEYDOWN && message->wParam == L'F' && GetKeyState(VK_CONTROL) < 0;
    if (!(isForFields && !IsBehaviorAllowed(kAllowFields)) && TranslateAccelerator(m_hWnd, m_accelerators, *message))
        return TRUE;
    return CRichEditCtrl::PreTranslateMessage(message);
}

// --- The editor dialog ----------------------------------------------------------------------------------------------

void CPelmRichEdit::SetParentDialog(CMTextEditorDialog* dialog)
{
    ReleaseProxyStubParentDialog();
    m_parentDialog = dialog;
}

CMTextEditorDialog* CPelmRichEdit::GetParentDialog()
{
    if (!m_parentDialog)
        CreateProxyStubParentDialog();
    return m_parentDialog;
}

bool CPelmRichEdit::CreateProxyStubParentDialog()
{
    if (!m_proxy) {
        m_proxy = std::make_unique<Proxy>(*this);
        m_parentDialog = &m_proxy->dialog;
    }
    return true;
}

void CPelmRichEdit::ReleaseProxyStubParentDialog()
{
    if (!m_proxy)
        return;
    m_parentDialog = nullptr;
    m_proxy.reset();
}

CMTextEditorState* CPelmRichEdit::GetTextEditorState()
{
    return GetParentDialog()->GetStateBackPointer();
}

CPelmRichEdit& CPelmRichEdit::WorkControl(int number)
{
    CMTextEditorDialog* dialog = GetParentDialog();
    // Any number but 1 means the second control.
    return number == 1 ? dialog->GetWorkControl1() : dialog->GetWorkControl2();
}

bool CPelmRichEdit::IsWorkControl()
{
    return GetParentDialog()->IsWorkControl(this);
}

LRESULT CPelmRichEdit::SendNotification(UINT code)
{
    NMHDR header;
    header.hwndFrom = m_hWnd;
    header.idFrom = GetDlgCtrlID();
    header.code = code;
    if (m_parentDialog)
        return m_parentDialog->SendMessageW(WM_NOTIFY, header.idFrom, LPARAM(&header));
    return ::SendMessage(::GetParent(m_hWnd), WM_NOTIFY, header.idFrom, LPARAM(&header));
}

// --- Text as a whole ------------------------------------------------------------------------------------------------

static bool IsRichText(const CString& text)
{
    // The six characters are "{\rtf1". A shorter text gives a shorter piece and so counts as
    // plain.
    return text.Left(6).CompareNoCase(L"{\\rtf1") == 0;
}

static UINT StreamFormat(UINT format, bool selection)
{
    return selection ? format | SFF_SELECTION : format;
}

bool CPelmRichEdit::SetRichText(const CString& text, bool selection)
{
    return LoadText(text, selection, IsRichText(text), m_allowRefining);
}

// Takes the text as RTF whatever it begins with, and leaves heights and kerning just as they were
// read.
bool CPelmRichEdit::SetPureRichText(const CString& text, bool selection)
{
    return LoadText(text, selection, true, false);
}

// The result tells whether the text was cut at the limit, not whether loading went well.
bool CPelmRichEdit::LoadText(const CString& text, bool selection, bool isRichText, bool refine)
{
    CMTextEditorDialog* dialog = GetParentDialog();
    dialog->ChangeIsNotTyping(true);
    bool isCut;
    {
        // The block around this ends before ChangeIsNotTyping(false). The EN_CHANGE from the
        // destructor of `change` thus still reaches the owner while the dialog knows that nobody
        // is typing.
        const SingleChange change(*this);
        StreamIn(StreamFormat(isRichText ? SF_RTF : SF_TEXT, selection), ToUtf8(text));
        // Walks through the whole text even if only the selection was loaded. Runs with nothing in
        // the thousands of their kerning are left as they are, so doing it again does no harm to
        // older text.
        if (refine)
            RefiningUpdateControl(0, EExtendingType::AfterStreamIn);
        CHARRANGE loaded = WholeText();
        if (selection)
            GetSel(loaded);
        const CHARRANGE behind{loaded.cpMax, loaded.cpMax};
        if (refine && behind.cpMax > 0 && behind.cpMax == GetTextLength()) {
            // What is written behind the text goes on with its exact height.
            CHARFORMAT2W format = GetCharFormatAt(behind.cpMax);
            format.dwMask = CFM_SIZE | CFM_KERNING;
            // This also drops the id of a field, so that text written behind a field does not
            // become part of it.
            format.wKerning = 0;
            SetCharFormat(behind, format);
        }
        if (text.Find(L"\\object") >= 0)
            CalibrateSpecialCharObjectsSize();
        // Still inside the single change, so that loading and cutting are undone together.
        isCut = EnforceTextLimit();
    }
    dialog->ChangeIsNotTyping(false);
    return isCut;
}

bool CPelmRichEdit::GetRichText(CString& text, bool selection, bool noObjects)
{
    std::string narrow;
    const bool isWhole = GetRichText(narrow, selection, noObjects);
    text = FromUtf8(narrow);
    return isWhole;
}

bool CPelmRichEdit::GetRichText(std::string& text, bool selection, bool noObjects)
{
    // The text is the same afterwards: nobody needs to hear of it, and there is nothing to undo.
    const CUndoSuspension suspension(*this);
    const DWORD events = SetEventMask(0);
    const BOOL wasModified = GetModify();
    // Both refining calls have to enclose the streaming and cover the same range. Without the
    // second one the thousands would stay in the kerning of the live text.
    RefiningUpdateControl(selection, EExtendingType::BeforeStreamOut);
    text = StreamOut(StreamFormat(noObjects ? SF_RTFNOOBJS : SF_RTF, selection));
    RefiningUpdateControl(selection, EExtendingType::AfterStreamOut);
    // Changing formats marks the control as modified, so the flag is put back after the last of
    // the refining steps.
    SetModify(wasModified);
    SetEventMask(events);
    // True as soon as any RTF came out.
    return !text.empty();
}

// Leaves out the refining, so heights come out only as exactly as half points allow.
bool CPelmRichEdit::GetPureRichText(CString& text)
{
    text = FromUtf8(StreamOut(SF_RTF));
    return !text.empty();
}

// --- Exact heights --------------------------------------------------------------------------------------------------
//
// RTF tells heights in half points. What is left of the height goes through it in the thousands of the kerning, below
// which stands the id of a field.

void CPelmRichEdit::RefiningUpdateControl(int selection, EExtendingType step)
{
    CHARRANGE range = WholeText();
    const int32_t end = range.cpMax;
    if (selection)
        GetSel(range);
    const auto refine = [&](CHARRANGE run, const CHARFORMAT2W& format) { RefiningProcess(run, format, step); };
    // Asks for runs with one height and one kerning each, because the rest of the height and the
    // id are worked out from a single value for the run.
    ForEachRun(range, CFM_SIZE | CFM_KERNING, refine);

    // In an empty last line, the format of what will be typed there.
    if (range.cpMax == end && (end == 0 || Mid(end - 1) == L"\r"))
        refine({end, end}, GetCharFormatAt(end));
}

// Carries the last digit of the height, in twips, through the RTF. A half point is 10 twips, so a
// height of 203 is written as 200 and one of 207 as 210. The thousands of the kerning say what to
// add or take away on the way back, and the lower three digits keep the field id throughout.
void CPelmRichEdit::RefiningProcess(CHARRANGE run, CHARFORMAT2W format, EExtendingType step)
{
    const bool hasHeight = format.dwMask & CFM_SIZE;
    if (!(format.dwMask & CFM_KERNING))
        return;
    const int id = format.wKerning % 1000;
    const int carried = format.wKerning / 1000;
    int kerning = id;
    format.dwMask = CFM_KERNING;
    if (step == EExtendingType::BeforeStreamOut) {
        const int rest = format.yHeight % 10;
        if (!hasHeight || rest == 0)
            return;
        // Height 203 with id 7 gives 7 + 10000 + 3000 = 13007. Height 207 gives 7 + 10000 - 7000 =
        // 3007. The most is 14999, which fits into the 16 bits of the kerning.
        kerning += 10000 + (rest < 5 ? 1000 * rest : -1000 * rest);
    } else if (carried == 0)
        return;
    else if (step == EExtendingType::AfterStreamIn && hasHeight) {
        // 13007 carries 13, which is 10 or more, so 3 is added: 200 becomes 203. 3007 carries 3,
        // which is taken away: 210 becomes 207.
        format.yHeight += carried < 10 ? -carried : carried % 10;
        format.dwMask |= CFM_SIZE;
    }
    // After streaming out only the thousands go. The height in the control was never changed, so
    // it must not be corrected here.
    format.wKerning = uint16_t(kerning);
    SetCharFormat(run, format);
}

// --- Runs -----------------------------------------------------------------------------------------------------------

void CPelmRichEdit::ForEachRun(CHARRANGE range, DWORD mask,
                               const std::function<void(CHARRANGE, const CHARFORMAT2W&)>& visit)
{
    CHARFORMAT2W format;
    const auto isUniform = [&](int first, int last) { return (GetCharFormat({first, last}, format) & mask) == mask; };
    // Finds the end of a run with few questions to the control: steps that double, then halving.
    // With a run of 10 characters in a range of 20, last goes 1, 2, 4, 8; 16 is too far, and
    // halving between 8 and 16 tries 12, 10 and 11 and ends at 10. A run has at least one
    // character, so the loop moves on even where no format is uniform.
    for (int first = range.cpMin; first < range.cpMax;) {
        int last = first + 1, step = 1;
        for (; last < range.cpMax && isUniform(first, std::min(last + step, range.cpMax)); step *= 2)
            last = std::min(last + step, range.cpMax);
        // {first, last} is known to be uniform and beyond is known to be too far. At the end of
        // the range beyond lies just one behind last, and there is nothing to halve.
        for (int beyond = std::min(last + step, range.cpMax + 1); beyond - last > 1;) {
            const int middle = (last + beyond) / 2;
            (isUniform(first, middle) ? last : beyond) = middle;
        }
        // The last question may have been about a longer stretch, so `format` has to be read again
        // for the run itself.
        GetCharFormat({first, last}, format);
        // The visitor may change the formats of its run, since the search goes on behind it. It
        // must not change the length of the text, or the positions that follow would be wrong.
        visit({first, last}, format);
        first = last;
    }
}

// What the control tells apart in paragraphs.
static bool HaveSameParagraph(const PARAFORMAT2& a, const PARAFORMAT2& b)
{
    return a.dxStartIndent == b.dxStartIndent && a.dxOffset == b.dxOffset && a.dxRightIndent == b.dxRightIndent &&
           a.wAlignment == b.wAlignment && a.wNumbering == b.wNumbering && a.cTabCount == b.cTabCount &&
           std::equal(a.rgxTabs, a.rgxTabs + a.cTabCount, b.rgxTabs);
}

// Joins neighbouring paragraphs that look the same into one run and visits it once a different one
// follows. In "ab\rcd" the paragraphs are 0 to 3 and 3 to 5. The text is read once at the start,
// so visitors may change formats but not characters.
void CPelmRichEdit::ForEachParagraphRun(const std::function<void(CHARRANGE, const PARAFORMAT2&)>& visit)
{
    const CRememberSelection remember(*this);
    const CString text = GetTextUC();
    CHARRANGE run;
    PARAFORMAT2 format;
    // The end of the text is included, so that an empty last paragraph, or that of an empty text,
    // gets its visit, too.
    for (int first = 0; first <= text.GetLength();) {
        const int mark = text.Find(L'\r', first);
        const int next = mark < 0 ? text.GetLength() + 1 : mark + 1;
        PARAFORMAT2 paragraph;
        // The control tells the paragraph format of the selection only, so the caret is put into
        // each paragraph in turn.
        SetSel(first, first);
        GetParaFormat(paragraph);
        if (first > 0 && !HaveSameParagraph(paragraph, format)) {
            visit(run, format);
            run.cpMin = first;
        }
        format = paragraph;
        run.cpMax = std::min(next, text.GetLength());
        first = next;
    }
    // No other paragraph follows the last run, so it is still waiting for its visit.
    visit(run, format);
}

// AsItIs would end up as left here, so callers sort it out beforehand.
static uint16_t ToPlatform(ParagraphAlignment alignment)
{
    switch (alignment) {
    case ParagraphAlignment::Centered:
        return PFA_CENTER;
    case ParagraphAlignment::Right:
        return PFA_RIGHT;
    case ParagraphAlignment::Justified:
        return PFA_JUSTIFY;
    default:
        return PFA_LEFT;
    }
}

// --- Text that is put in --------------------------------------------------------------------------------------------

int CPelmRichEdit::EnforceFormattingRequirements(CString& rtf, bool isOwn, int* cut)
{
    // Has to be found out now: further down, `rtf` is overwritten with the output of the work
    // control, which is RTF in either case.
    const bool isRichText = IsRichText(rtf);
    CMTextEditorState* state = GetTextEditorState();
    CPelmRichEdit& work = WorkControl(1);
    CHARFORMAT2W format;
    GetDefaultCharFormat(format);
    // Default format and limit are taken over before loading, so that plain text gets the look of
    // this control and is cut at the same length.
    work.SetDefaultCharFormat(format);
    work.SetTextLimit(m_textLimit);
    work.CleanupEditor();
    const bool isCut = work.SetRichText(rtf);
    if (cut)
        *cut = isCut;
    if (rtf.Find(L"\\object") >= 0)
        work.SynchronizeSpecialCharObjects();

    // ApplyParaChanges runs on the work control and reads the alignment from there, so it is
    // handed over first.
    work.m_paragraphAlignment = m_paragraphAlignment;
    work.ForEachParagraphRun(
        [&](CHARRANGE run, const PARAFORMAT2& paragraph) { work.ApplyParaChanges(run, paragraph); });
    // Text from elsewhere gets its heights forced between the smallest and the largest one at the
    // current zoom. With bounds of 100 and 400, a height of 40 becomes 100 and one of 1000 becomes
    // 400.
    if (state && !isOwn) {
        const double zoom = state->GetCurZoomfactor();
        const int smallest = int(state->TwipsAdjustedForLinearUnits(state->GetMinimumTwipSize()) * zoom);
        const int largest = int(state->TwipsAdjustedForLinearUnits(state->GetMaximumTwipSize()) * zoom);
        work.ForEachRun(work.WholeText(), CFM_SIZE, [&](CHARRANGE run, const CHARFORMAT2W& characters) {
            CHARFORMAT2W change;
            change.dwMask = CFM_SIZE;
            change.yHeight = std::min(std::max(characters.yHeight, smallest), largest);
            if (change.yHeight != characters.yHeight)
                work.SetCharFormat(run, change);
        });
    }
    work.ReplaceOutsideFields(ksRichEditTab, L" ");
    // Plain text brings no colours along and takes that of the layer.
    if (!isRichText && state && state->GetByLayerColor() != CMTextEditorState::kNoColor) {
        CHARFORMAT2W change;
        change.dwMask = CFM_COLOR;
        change.crTextColor = state->GetByLayerColor();
        work.SetCharFormat(work.WholeText(), change);
    }
    CMTextEditorDialog::ReplaceStackStringsWithObjects(work);
    work.GetRichText(rtf);
    // The work control is shared, so neither text nor undo steps are left in it for the next user.
    work.CleanupEditor();
    work.EmptyUndoBuffer();
    // Tells whether the outcome contains objects. Whether text was cut goes out through `cut`.
    return rtf.Find(L"\\object") >= 0;
}

// Notes have no indents and tabs of their own; numbers get room in front of the text.
void CPelmRichEdit::ApplyParaChanges(CHARRANGE range, const PARAFORMAT2& format)
{
    static constexpr int kNumberWidth = 480; // twips
    const bool isNumbered = format.wNumbering != PFN_NONE;
    PARAFORMAT2 change;
    // Notes the wanted value in any case, but flags only what differs from the present format. A
    // paragraph with a start indent of 360 and nothing else to correct gets just PFM_STARTINDENT,
    // and one that is fine already is not touched at all.
    const auto set = [&](auto PARAFORMAT2::* member, int value, uint32_t mask) {
        change.*member = std::remove_cvref_t<decltype(change.*member)>(value);
        if (format.*member != value)
            change.dwMask |= mask;
    };
    set(&PARAFORMAT2::dxStartIndent, 0, PFM_STARTINDENT);
    set(&PARAFORMAT2::dxRightIndent, 0, PFM_RIGHTINDENT);
    set(&PARAFORMAT2::dxOffset, isNumbered ? kNumberWidth : 0, PFM_OFFSET);
    // Numbered paragraphs keep their tabs.
    if (!isNumbered)
        set(&PARAFORMAT2::cTabCount, 0, PFM_TABSTOPS);
    if (m_paragraphAlignment != ParagraphAlignment::AsItIs)
        set(&PARAFORMAT2::wAlignment, ToPlatform(m_paragraphAlignment), PFM_ALIGNMENT);
    if (!change.dwMask)
        return;
    // The selection stays on the range afterwards; putting it back is left to the caller.
    SetSel(range);
    SetParaFormat(change);
}

// --- Scale ----------------------------------------------------------------------------------------------------------

void CPelmRichEdit::InitialRescale(double factor)
{
    RescaleParagraphs(factor);
    CMTextEditorDialog* dialog = GetParentDialog();
    // Heights need a walk of their own, because they can change in the middle of a paragraph.
    ForEachRun(WholeText(), CFM_SIZE, [&](CHARRANGE run, CHARFORMAT2W format) {
        format.dwMask = CFM_SIZE;
        format.yHeight = FontUnitsToTwips(dialog, FontTwipsToUnits(dialog, format.yHeight) * factor);
        SetCharFormat(run, format);
    });
}

void CPelmRichEdit::RescaleParagraphs(double factor)
{
    const CMTextEditorState* state = GetTextEditorState();
    if (!state)
        return;
    const auto rescale = [&](int32_t& twips) {
        twips = state->UnitsToTwips(state->TwipsToUnits(twips, false) * factor, false);
    };
    // The format comes as a copy, so scaling it does not disturb the one that ForEachParagraphRun
    // compares with the next paragraph.
    ForEachParagraphRun([&](CHARRANGE run, PARAFORMAT2 format) {
        // Limits the change to lengths, so that alignment and numbering are not written back.
        format.dwMask = PFM_STARTINDENT | PFM_RIGHTINDENT | PFM_OFFSET | PFM_TABSTOPS;
        rescale(format.dxStartIndent);
        rescale(format.dxRightIndent);
        rescale(format.dxOffset);
        std::for_each(format.rgxTabs, format.rgxTabs + format.cTabCount, rescale);
        SetSel(run);
        SetParaFormat(format);
    });
}

void CPelmRichEdit::ReconfigureControl(double factor)
{
    const CRememberSelection remember(*this);
    CString rtf;
    GetRichText(rtf);
    // Puts the default tab width behind the first \pard, which is 5 characters long, and loads the
    // text anew. A space or a backslash ends the number of \deftab by itself; before anything else
    // a space is added, so that the text behind is not read as part of it.
    if (const int paragraph = rtf.Find(L"\\pard"); paragraph >= 0) {
        CString tabs;
        tabs.Format(L"\\deftab%d", CMTextToRichTextContext::GetDefaultTabWidth());
        const int behind = paragraph + 5;
        const wchar_t next = behind < rtf.GetLength() ? rtf[behind] : L'\0';
        rtf.Insert(behind, next == L' ' || next == L'\\' ? tabs : tabs + L" ");
    }
    SetRichText(rtf);
    if (factor != 1)
        RescaleParagraphs(factor);
    ReformatSpecialCharObjects(0);
    // An undo would otherwise lead back to the text from before the new set-up.
    EmptyUndoBuffer();
}

// --- Alignment ------------------------------------------------------------------------------------------------------

void CPelmRichEdit::SetParagraphAlignment(ParagraphAlignment alignment, int apply)
{
    // Remembered even when the present text is left alone, since EnforceFormattingRequirements
    // uses it for text that is put in later.
    m_paragraphAlignment = alignment;
    if (!apply)
        return;
    const CRememberSelection remember(*this);
    SetSel(WholeText());
    SetSelectionParagraphAlignment(alignment);
}

void CPelmRichEdit::SetSelectionParagraphAlignment(ParagraphAlignment alignment)
{
    if (alignment == ParagraphAlignment::AsItIs)
        return;
    PARAFORMAT2 format;
    format.dwMask = PFM_ALIGNMENT;
    format.wAlignment = ToPlatform(alignment);
    SetParaFormat(format);
}

// Lines that start at the left count as justified.
ParagraphAlignment CPelmRichEdit::GetSelectionParagraphAlignment() const
{
    PARAFORMAT2 format;
    // The flag is missing when the selected paragraphs differ in their alignment.
    if (!(GetParaFormat(format) & PFM_ALIGNMENT))
        return ParagraphAlignment::AsItIs;
    switch (format.wAlignment) {
    case PFA_LEFT:
    case PFA_JUSTIFY:
        return ParagraphAlignment::Justified;
    case PFA_CENTER:
        return ParagraphAlignment::Centered;
    case PFA_RIGHT:
        return ParagraphAlignment::Right;
    default:
        return ParagraphAlignment::AsItIs;
    }
}

// --- Text -----------------------------------------------------------------------------------------------------------

long CPelmRichEdit::SetTextLimit(long limit)
{
    // The old limit is the result. A limit below 1 turns into the default one in EnforceTextLimit,
    // which also cuts the present text at once.
    const long before = std::exchange(m_textLimit, int(limit));
    EnforceTextLimit();
    return before;
}

bool CPelmRichEdit::EnforceTextLimit()
{
    if (m_textLimit < 1)
        m_textLimit = kDefaultTextLimit;
    const bool isTooLong = GetTextLength() > m_textLimit;
    if (isTooLong) {
        CHARRANGE selection;
        GetSel(selection);
        SetSel(m_textLimit, -1);
        // Goes to the base class, because ReplaceSel of this class may change the typing format.
        CRichEditCtrl::ReplaceSel(L"", TRUE);
        // With a limit of 100, a selection from 90 to 120 comes back as 90 to 100.
        SetSel(std::min(selection.cpMin, m_textLimit), std::min(selection.cpMax, m_textLimit));
    }
    // This only stops further typing. It does not shorten what is there already, hence the cut
    // above.
    LimitText(m_textLimit);
    return isTooLong;
}

CString CPelmRichEdit::GetTextUC(bool selectionOnly) const
{
    CHARRANGE range = WholeText();
    if (selectionOnly)
        GetSel(range);
    CString text;
    GetTextRange(range.cpMin, range.cpMax, text);
    return text;
}

// Counts up to the start of the next line, and so includes a paragraph mark: in "ab\rcd" the first
// line has 3 characters. A line that does not exist has none.
int CPelmRichEdit::GetLineLength(int line) const
{
    const int start = LineIndex(line);
    const int next = line + 1 < GetLineCount() ? LineIndex(line + 1) : int(GetTextLength());
    return start < 0 ? 0 : std::max(0, next - start);
}

CString CPelmRichEdit::GetLine(int line) const
{
    const int start = LineIndex(line);
    return start < 0 ? CString() : Mid(start, GetLineLength(line));
}

void CPelmRichEdit::GetLineAndColumn(long* line, long* column) const
{
    CHARRANGE selection;
    GetSel(selection);
    // The end of the selection counts. Line and column start at 0 here, and GetLineColString adds
    // 1 for display.
    const long at = LineFromChar(selection.cpMax);
    if (line)
        *line = at;
    if (column)
        *column = selection.cpMax - LineIndex(int(at));
}

void CPelmRichEdit::GetLineColString(CString& text)
{
    long line = 0, column = 0;
    GetLineAndColumn(&line, &column);
    text = JAxUtil::LoadJAxMessageN(MSG_MTEXT_LINE_AND_COLUMN, line + 1, column + 1);
}

CString CPelmRichEdit::Mid(int first) const
{
    return Mid(first, int(GetTextLength()) - first);
}

CString CPelmRichEdit::Mid(int first, int count) const
{
    CString text;
    if (first >= 0 && count > 0)
        GetTextRange(first, first + count, text);
    return text;
}

void CPelmRichEdit::ReplaceSel(const wchar_t* text, BOOL canUndo)
{
    // What takes the place of a field, or stands beside it, is no field.
    CHARRANGE selection;
    GetSel(selection);
    const bool replaces = selection.cpMin < selection.cpMax;
    const CHARFORMAT2W format = replaces ? GetCharFormatAt(selection.cpMin) : SelectionCharFormat();
    const CUndoGroup group(*this);
    // In a work control the format is reset for each replacement, elsewhere only at a field. The
    // group makes the reset and the new text one step for undo.
    if ((replaces && IsWorkControl()) || IsField(format))
        SetPlainTypingFormat(format);
    CRichEditCtrl::ReplaceSel(text, canUndo);
}

void CPelmRichEdit::ReplaceMid(int first, int count, const CString& text)
{
    CHARRANGE selection;
    GetSel(selection);
    SetSel(first, first + count);
    ReplaceSel(text.GetString(), TRUE);

    // The selection stays on its text, and outside what has changed.
    const int behind = first + text.GetLength();
    // Positions up to `first` stay, those from the end of the old text on move by the difference
    // in length, and those in between go to `inside`. When 3 characters at 10 give way to 5, a
    // selection from 12 to 20 becomes 15 to 22.
    const auto move = [&](int position, int inside) {
        return position <= first ? position : position >= first + count ? position + behind - first - count : inside;
    };
    const int start = move(selection.cpMin, behind);
    // A selection wholly inside the old text would end before it starts, so it becomes a caret
    // behind the new text.
    SetSel(start, std::max(start, move(selection.cpMax, first)));
}

void CPelmRichEdit::CleanupEditor()
{
    // Protected text cannot be deleted, so the protection has to go first.
    ProtectFieldText(0, -1, false);
    SetSel(0, -1);
    Clear();
    ProtectFieldText(0, -1, false); // what is written next
}

// --- Search ---------------------------------------------------------------------------------------------------------

// Finds the next place outside fields.
bool CPelmRichEdit::FindOutsideFields(FINDTEXTEXW& find, DWORD flags)
{
    while (FindText(flags, find) >= 0) {
        if (!TouchesField(find.chrgText))
            return true;
        // A hit in a field is skipped by searching on from its far end: behind it when going down,
        // before it when going up.
        find.chrg.cpMin = flags & FR_DOWN ? find.chrgText.cpMax : find.chrgText.cpMin;
    }
    return false;
}

int CPelmRichEdit::FindString(const wchar_t* text, DWORD flags, long from, long to)
{
    FINDTEXTEXW find{{int32_t(from), int32_t(to)}, text, {}};
    if (!FindOutsideFields(find, flags))
        return 0;
    SetSel(find.chrgText);
    return 1;
}

// Unlike FindString, this takes hits inside fields, too, and hands back the text that was found.
int CPelmRichEdit::FindEOLString(CString& found, const CString& text, DWORD flags, long from, long to)
{
    FINDTEXTEXW find{{int32_t(from), int32_t(to)}, text.GetString(), {}};
    if (FindText(flags, find) < 0)
        return 0;
    SetSel(find.chrgText);
    found = GetSelText();
    return 1;
}

// Kerning is left out, so that a field id alone does not make text look different.
static bool LooksTheSame(const CHARFORMAT2W& a, const CHARFORMAT2W& b)
{
    return a.dwEffects == b.dwEffects && a.yHeight == b.yHeight && a.yOffset == b.yOffset &&
           a.crTextColor == b.crTextColor && a.bCharSet == b.bCharSet && a.bPitchAndFamily == b.bPitchAndFamily &&
           a.lcid == b.lcid && GetFaceName(a) == GetFaceName(b);
}

// Widens the range character by character while the text looks like the selection, so the range
// should start out as the selection. The result is 0 when the selection itself is mixed in what
// `mask` asks for, or when nothing was added.
int CPelmRichEdit::FindFormatRun(CHARRANGE& range, DWORD mask, FindFormatOptions options)
{
    const CHARFORMAT2W format = SelectionCharFormat();
    if ((format.dwMask & mask) != mask)
        return 0;
    const CHARRANGE before = range;
    if (options != FindFormatOptions::Forwards)
        while (range.cpMin > 0 && LooksTheSame(GetCharFormatAt(range.cpMin - 1), format))
            --range.cpMin;
    if (options != FindFormatOptions::Backwards)
        for (const long end = GetTextLength(); range.cpMax < end && LooksTheSame(GetCharFormatAt(range.cpMax), format);)
            ++range.cpMax;
    return range != before;
}

int CPelmRichEdit::FirstLineOfParagraph() const
{
    long line = 0;
    GetLineAndColumn(&line, nullptr);
    // A line that does not follow a paragraph mark is the continuation of a wrapped one.
    return line == 0 || Mid(LineIndex(int(line)) - 1, 1) == L"\r";
}

int CPelmRichEdit::IsEverythingSelected() const
{
    CHARRANGE selection;
    GetSel(selection);
    // In an empty control the caret alone counts as everything.
    return selection.cpMin == 0 && (selection.cpMax < 0 || selection.cpMax >= GetTextLength());
}

void CPelmRichEdit::TrimSelection()
{
    static constexpr int kLongest = 8192;
    CHARRANGE selection;
    GetSel(selection);
    const CString text = GetSelTextUC();
    if (IsEverythingSelected() || text.GetLength() > kLongest)
        return;
    int length = text.GetLength();
    // Takes blanks off the end, but leaves at least one character, so that a selection of blanks
    // does not vanish. "word" with two blanks, selected from 4 to 10, becomes 4 to 8.
    while (length > 1 && std::iswspace(text[length - 1]))
        --length;
    if (length < text.GetLength())
        SetSel(selection.cpMin, selection.cpMin + length);
}

// --- Backslashes ----------------------------------------------------------------------------------------------------

void CPelmRichEdit::ReplaceOutsideFields(const CString& text, const CString& replacement)
{
    const SingleChange change(*this);
    const CRememberSelection remember(*this);
    FINDTEXTEXW find{{0, -1}, text.GetString(), {}};
    while (FindOutsideFields(find, FR_DOWN | FR_MATCHCASE)) {
        SetSel(find.chrgText);
        CRichEditCtrl::ReplaceSel(replacement.GetString(), TRUE);
        // Searches on behind the replacement. Otherwise a backslash that was just doubled would be
        // found again, without end. When one at 4 becomes two, the next search starts at 6.
        find.chrg.cpMin = find.chrgText.cpMin + replacement.GetLength();
    }
}

void CPelmRichEdit::EscapeSymbolFontBackslashes()
{
    // Backslashes have to be doubled before the braces get theirs. The other way round, the new
    // backslash in front of a brace would be doubled as well.
    RepairSymbolFontBackslashes();
    ReplaceOutsideFields(L"{", L"\\{");
    ReplaceOutsideFields(L"}", L"\\}");
}

void CPelmRichEdit::RepairSymbolFontBackslashes()
{
    ReplaceOutsideFields(L"\\", L"\\\\");
}

void CPelmRichEdit::UnRepairSymbolFontBackslashes()
{
    // Works in pairs from the left: four backslashes become two, and an odd one at the end stays.
    ReplaceOutsideFields(L"\\\\", L"\\");
}

// --- Display --------------------------------------------------------------------------------------------------------

void CPelmRichEdit::SetRightMargin(int width)
{
    static constexpr int kNoLimit = 1474560; // twips
    m_rightMargin = width;
    CClientDC screen(nullptr);
    // Lines wrap at this width. A width of 0 means no wrapping margin, for which a line of 1024
    // inches is set, while m_rightMargin keeps the 0.
    SetTargetDevice(screen, width ? width : kNoLimit);
}

void CPelmRichEdit::SetRightMarginToWindow()
{
    WrapToWindow();
}

void CPelmRichEdit::SetScrollOptions(int scroll)
{
    static constexpr DWORD kScroll = ECO_AUTOVSCROLL | ECO_AUTOHSCROLL;
    if (scroll)
        SetOptions(ECOOP_OR, kScroll);
    else
        SetOptions(ECOOP_AND, ~kScroll);
    // A bar that the window style does not include is hidden, whichever way the options were just
    // set.
    if (!(GetStyle() & WS_VSCROLL))
        ShowScrollBar(SB_VERT, FALSE);
    if (!(GetStyle() & WS_HSCROLL))
        ShowScrollBar(SB_HORZ, FALSE);
}

void CPelmRichEdit::EnableVerticalFonts(int enable)
{
    SetOptions(enable ? ECOOP_OR : ECOOP_AND, enable ? DWORD(ECO_VERTICAL) : ~DWORD(ECO_VERTICAL));
}

// --- Formats and units ----------------------------------------------------------------------------------------------

CHARFORMAT2W CPelmRichEdit::GetCharFormatAt(long position) const
{
    CHARFORMAT2W format;
    GetCharFormat({int32_t(position), int32_t(position) + 1}, format);
    return format;
}

CHARFORMAT2W CPelmRichEdit::SelectionCharFormat() const
{
    CHARFORMAT2W format;
    GetSelectionCharFormat(format);
    return format;
}

// Both the dialog and its state may be missing. The conversions below then give 0 instead of
// failing.
static const CMTextEditorState* StateOf(const CMTextEditorDialog* dialog)
{
    return dialog ? dialog->GetStateBackPointer() : nullptr;
}

double CPelmRichEdit::TwipsToUnits(CMTextEditorDialog* dialog, int twips)
{
    const CMTextEditorState* state = StateOf(dialog);
    // The scale factor is divided out here and multiplied in by UnitsToTwips, so the two undo each
    // other up to the fraction that the cast to int cuts off. The conversions for fonts do without
    // the factor.
    return state ? state->TwipsToUnits(twips, false) / CMTextToRichTextContext::GetTwipsScaleFactor() : 0;
}

int CPelmRichEdit::UnitsToTwips(CMTextEditorDialog* dialog, double units)
{
    const CMTextEditorState* state = StateOf(dialog);
    return state ? int(state->UnitsToTwips(units, false) * CMTextToRichTextContext::GetTwipsScaleFactor()) : 0;
}

double CPelmRichEdit::FontTwipsToUnits(CMTextEditorDialog* dialog, int twips)
{
    const CMTextEditorState* state = StateOf(dialog);
    return state ? state->TwipsToUnits(twips, true) : 0;
}

int CPelmRichEdit::FontUnitsToTwips(CMTextEditorDialog* dialog, double units)
{
    const CMTextEditorState* state = StateOf(dialog);
    return state ? state->UnitsToTwips(units, true) : 0;
}

static constexpr int kByBlock = 0;
static constexpr int kByLayer = 256;

COLORREF CPelmRichEdit::IndexToRGB(CMTextEditorDialog* dialog, int index)
{
    const CMTextEditorState* state = StateOf(dialog);
    // Just these two indexes are known here; any other gives 0, which is black.
    if (!state || (index != kByLayer && index != kByBlock))
        return 0;
    return index == kByLayer ? state->GetByLayerColor() : state->GetByBlockColor();
}

int CPelmRichEdit::RGBToIndex(CMTextEditorDialog* dialog, COLORREF color)
{
    const CMTextEditorState* state = StateOf(dialog);
    // Not a full inverse of IndexToRGB: each colour other than that of the layer counts as by
    // block, and where layer and block have the same colour, the layer wins.
    return state && color == state->GetByLayerColor() ? kByLayer : kByBlock;
}
