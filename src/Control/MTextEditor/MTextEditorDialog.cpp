/*
 * Stands between a rich edit control and its owner, and keeps the fields and stacked fractions of
 * the text in step with the editor's state. What the owner must answer is passed on, with a
 * neutral answer where there is no owner. The text itself holds only field ids, which m_fields
 * leads to fields kept in the state's list, so a purge has to renew list, map and undo buffer
 * together. Stacks go from marked text to objects and back, and the offset on the marks is what
 * makes the way back possible. Most work goes to the preview once one is set.
 */
#include "Control/MTextEditor/MTextEditorDialog.h"

#include "Control/MTextEditor/EditorUtil.h"
#include "Control/MTextEditor/FieldList.h"
#include "Control/MTextEditor/MTextEditorState.h"
#include "Control/MTextEditor/MTextToRTF.h"
#include "Control/MTextEditor/PelmRichEdit.h"
#include "Control/MTextEditor/RTFToMText.h"
#include "Control/MTextEditor/RememberSelection.h"
#include "Control/MTextEditor/Resources.h"
#include "Control/MTextEditor/RichEditUtil.h"
#include "Control/MTextEditor/TextPreferences.h"
#include "JAx/Message.h"
#include "QOBSrv/Parser.h"
#include "Windows/Question.h"

// Ids run 10, 20 and so on to 990, so 99 fields fit at once. An id above the largest, such as
// 1000, still fits the type and is how the search says that nothing is free.
static constexpr uint16_t kFieldIdStep = 10;
static constexpr uint16_t kLargestFieldId = 990;

// --- Controls -------------------------------------------------------------------------------------------------------

CMTextEditorDialog::CMTextEditorDialog(PelmRichEditIF* owner, CPelmRichEdit* control)
    : m_owner(owner), m_control(control),
      m_workControls{std::make_unique<CPelmRichEdit>(), std::make_unique<CPelmRichEdit>()}
{
}

CMTextEditorDialog::~CMTextEditorDialog()
{
    // The windows go while this object is still whole, because the work controls have it as their
    // parent dialog.
    ReleaseWorkControls();
}

CPelmRichEdit& CMTextEditorDialog::GetWorkControl(int index)
{
    // Both windows are made at the first request for either. The control objects live as long as
    // the dialog, so a reference stays good when its window is destroyed and made again.
    if (!m_workControls[index]->m_hWnd)
        CreateWorkControls();
    return *m_workControls[index];
}

void CMTextEditorDialog::CreateWorkControls()
{
    constexpr UINT kFirstWorkControl = 3715;
    constexpr DWORD kUsual = WS_CHILD | WS_VSCROLL | ES_MULTILINE | ES_AUTOVSCROLL | ES_AUTOHSCROLL | ES_WANTRETURN;
    // Taken out of the style copied from the real control, so that a work control never shows, is
    // no tab stop and doesn't inherit a disabled or read-only state.
    constexpr DWORD kOfUsers = WS_VISIBLE | WS_TABSTOP | WS_DISABLED | ES_READONLY;
    // The owner's dialog comes first, and the parent of the control is used only when that gives
    // none.
    CWnd* parent = m_owner ? m_owner->GetParentDialog() : nullptr;
    CPelmRichEdit* control = GetRichEditCtrl();
    const bool hasWindow = control && control->m_hWnd;
    if (!parent && hasWindow)
        parent = control->GetParent();
    CRect place(2, 2, 1000, 1000);
    // The formatting rectangle of the real control replaces the default one, so that pieces are
    // laid out in the same space.
    if (hasWindow)
        control->SendMessage(EM_GETRECT, 0, LPARAM(&place));

    UINT id = kFirstWorkControl;
    // Create needs a CWnd without a window, and one of the two may still have its own.
    ReleaseWorkControls();
    for (const auto& work : m_workControls) {
        work->SetParentDialog(this);
        work->Create(((hasWindow ? control->GetStyle() : 0) | kUsual) & ~kOfUsers, place, parent, id++);
        work->SetEventMask(0); // nobody else needs to know what happens here
        work->SetForDisplay(FALSE);
    }
}

void CMTextEditorDialog::ReleaseWorkControls()
{
    // Only the windows go. The objects stay, and GetWorkControl makes new windows when they are
    // needed again.
    for (const auto& work : m_workControls)
        if (work->m_hWnd)
            work->DestroyWindow();
}

bool CMTextEditorDialog::IsWorkControl(const CPelmRichEdit* control) const
{
    // Null is never a work control, since both objects exist from the constructor on.
    return control == m_workControls[0].get() || control == m_workControls[1].get();
}

// --- The owner ------------------------------------------------------------------------------------------------------

LRESULT CMTextEditorDialog::SendMessageW(UINT message, WPARAM wParam, LPARAM lParam)
{
    // A blocked cut, copy, paste or drop is answered with 1 here and the owner doesn't hear of it.
    // Unblocked ones and other notifications go on to the owner.
    if (message == WM_NOTIFY)
        switch (reinterpret_cast<const NMHDR*>(lParam)->code) {
        case kNotifyCut:
        case kNotifyCopy:
        case kNotifyPasteOwn:
        case kNotifyPasteForeign:
        case kNotifyDropOwn:
        case kNotifyDropForeign:
            if (BlocksDimensionValue())
                return 1;
        }
    return m_owner ? m_owner->SendMessageW(message, wParam, lParam) : 0;
}

CMTextEditorState* CMTextEditorDialog::GetStateBackPointer() const
{
    return m_owner ? m_owner->GetStateBackPointer() : nullptr;
}

void CMTextEditorDialog::IgnoreEditorChange(bool ignore)
{
    if (m_owner)
        m_owner->IgnoreEditorChange(ignore);
}

bool CMTextEditorDialog::IsIgnoringChange() const
{
    return m_owner && m_owner->IsIgnoringChange();
}

void CMTextEditorDialog::ChangeIsNotTyping(bool isLoading)
{
    if (m_owner)
        m_owner->ChangeIsNotTyping(isLoading);
}

void CMTextEditorDialog::UpdateButtonSettings()
{
    if (m_owner)
        m_owner->UpdateButtonSettings();
}

bool CMTextEditorDialog::ZeroWidth() const
{
    return m_owner && m_owner->ZeroWidth();
}

bool CMTextEditorDialog::AddUnitInFontSizeMap(int twips)
{
    // Without an owner every size counts as accepted, and ConvertMappedHeightToTwips gives heights
    // back unchanged, so callers needn't ask whether there is one.
    return !m_owner || m_owner->AddUnitInFontSizeMap(twips);
}

int CMTextEditorDialog::ConvertMappedHeightToTwips(int height, bool isExact)
{
    return m_owner ? m_owner->ConvertMappedHeightToTwips(height, isExact) : height;
}

void CMTextEditorDialog::SetCanHandleField(bool canHandle)
{
    if (m_owner)
        m_owner->SetCanHandleField(canHandle);
}

bool CMTextEditorDialog::CanHandleField() const
{
    return m_owner && m_owner->CanHandleField();
}

// --- Field ids ------------------------------------------------------------------------------------------------------

uint16_t CMTextEditorDialog::GetNextUnusedFieldID() const
{
    // The id in m_nextFieldId is passed over too, because GetNextFieldID is just giving it out and
    // its field may not be in the map yet. With 10 and 20 in the map and 30 being given, the
    // result is 40. A full map leads to a result above 990, which callers must check.
    uint16_t id = kFieldIdStep;
    while (m_fields.contains(id) || id == m_nextFieldId)
        id += kFieldIdStep;
    return id;
}

bool CMTextEditorDialog::HasUnusedFieldID()
{
    if (m_nextFieldId <= kLargestFieldId)
        return true;
    // Purging is put off until the ids run out, as it also costs the user the undo buffer.
    PurgeMTextFieldsInfoArray();
    m_nextFieldId = GetNextUnusedFieldID();
    if (m_nextFieldId <= kLargestFieldId)
        return true;
    JAx::SafeMessageBox(JAxUtil::LoadJAxMessage(MSG_MTEXT_FIELD_LIMIT), {}, MB_ICONINFORMATION);
    return false;
}

uint16_t CMTextEditorDialog::GetNextFieldID()
{
    if (!HasUnusedFieldID())
        return 0;
    const uint16_t id = m_nextFieldId;
    // At first ids simply count up, whatever gaps there are. After 990 the next one is 1000 and
    // the flag is set, so the following call purges and starts with the lowest free id, and from
    // then on each call looks for a gap.
    if (m_reusesFieldIds)
        m_nextFieldId = GetNextUnusedFieldID();
    else {
        m_nextFieldId += kFieldIdStep;
        m_reusesFieldIds = m_nextFieldId > kLargestFieldId;
    }
    return id;
}

// --- Fields ---------------------------------------------------------------------------------------------------------

long CMTextEditorDialog::EnumTextFields(const FieldOperation& operation)
{
    // Turns the callback into the enumerator that the control wants. It may hold a reference,
    // since it doesn't outlive the call. The range is passed on by reference too, so a callback
    // that changes the text can hand back a new end.
    class Enumerator : public CPelmRichEditFieldEnumerator
    {
    public:
        explicit Enumerator(const FieldOperation& operation) : m_operation(operation) {}
        long operator()(CPelmRichEdit&, CHARRANGE& range, uint16_t id) override { return m_operation(range, id); }

    private:
        const FieldOperation& m_operation;
    };
    Enumerator enumerator(operation);
    return GetRichEditCtrl()->EnumTextFields(enumerator, FALSE);
}

void CMTextEditorDialog::MarkValidMTextFieldsInfoArray()
{
    const CMTextEditorState* state = GetStateBackPointer();
    const QVxFieldList* fields = state ? state->GetMTextFieldArray() : nullptr;
    if (!fields)
        return;
    // All fields are first taken for removed, then those whose ids turn up in the text are cleared
    // again. Both passes are needed, as a mark from an earlier call may be out of date.
    for (const auto& field : fields->GetFields())
        if (field && field->GetFieldInfo())
            field->GetFieldInfo()->isRemoved = true;
    EnumTextFields([&](CHARRANGE&, uint16_t id) {
        // Every id in the text must be in m_fields, for at() throws otherwise.
        const auto* field = dynamic_cast<const KYxTextField*>(m_fields.at(id));
        if (field && field->GetFieldInfo())
            field->GetFieldInfo()->isRemoved = false;
        return 0;
    });
}

// Forgets the fields whose text is gone.
void CMTextEditorDialog::PurgeMTextFieldsInfoArray()
{
    CMTextEditorState* state = GetStateBackPointer();
    QVxFieldList* fields = state ? state->GetMTextFieldArray() : nullptr;
    if (!fields)
        return;
    MarkValidMTextFieldsInfoArray();
    // The state's value field has to be let go before the list drops it, or the state would keep a
    // pointer to a field that is gone.
    const KYxTextField* value = state->GetInternalValueField();
    if (value && value->GetFieldInfo() && value->GetFieldInfo()->isRemoved)
        state->SetInternalValueField(nullptr);
    // The map holds plain pointers into the list, so it is emptied before fields are removed and
    // filled again from those that remain. A ValueText field isn't entered, as it stands for the
    // whole text and not for a range with an id.
    m_fields.clear();
    fields->remove_if(
        [](const KYxTextField& field) { return field.GetFieldInfo() && field.GetFieldInfo()->isRemoved; });
    for (const auto& field : fields->GetFields())
        if (field && field->GetFieldInfo() && field->GetFieldInfo()->parameterKind != QVxTextParameter::ValueText)
            m_fields[field->GetFieldId()] = field.get();
    GetRichEditCtrl()->EmptyUndoBuffer(); // undo would bring back texts without fields
}

void CMTextEditorDialog::ProcessUnconvertedFieldCodes()
{
    GetRichEditCtrl()->PrepareFieldsBeforePaste(false);
}

// --- Stacks ---------------------------------------------------------------------------------------------------------
//
// In the text, a stack is "\S<alignment,scale>1/2\s", whose marks stand apart from other text by their offset.

static bool FindStackMark(const CPelmRichEdit& control, const wchar_t* mark, int from, CHARRANGE& found)
{
    // An end of -1 means to the end of the text.
    FINDTEXTEXW find{{from, -1}, mark, {}};
    while (control.FindText(FR_DOWN | FR_MATCHCASE, find) >= 0) {
        CHARFORMAT2W format;
        // The result tells which attributes are the same over the whole match. A "\S" that
        // somebody typed lacks the marker offset and is no mark, so the search goes on behind it.
        const DWORD uniform = control.GetCharFormat(find.chrgText, format);
        if (uniform & CFM_OFFSET && format.yOffset == kStackMarkerOffset) {
            found = find.chrgText;
            return true;
        }
        find.chrg.cpMin = find.chrgText.cpMax;
    }
    return false;
}

bool CMTextEditorDialog::ReplaceStackStringsWithObjects(CPelmRichEdit& control)
{
    static bool hasFailed = false; // once an object couldn't be made, its class isn't there
    // Counts "<", one character of alignment and the comma. In "<1,70>1/2" the number is read from
    // "70>1/2" and stops at ">", which gives 70. The ">" is at 5, so the text from 6 on, "1/2", is
    // left for the object. Without a header the scale is 70.
    constexpr int kScaleInHeader = 3;
    constexpr int kUsualScale = 70;
    int scale = GetDefaultStackScale();
    CHARRANGE start, end;
    // A finished object takes up one character, so the search goes on right behind it. If none
    // could be made, the step still passes the backslash and the same mark isn't found again.
    for (int from = 0; FindStackMark(control, L"\\S", from, start); from = start.cpMin + 1) {
        if (!FindStackMark(control, L"\\s", start.cpMax, end))
            return hasFailed;
        CString text = control.Mid(start.cpMax, end.cpMin - start.cpMax);
        const int header = text.Find(L'>');
        if (!text.starts_with(L'<'))
            scale = kUsualScale;
        else if (header > 0) {
            scale = int(std::wcstol(text.Mid(kScaleInHeader).c_str(), nullptr, 10));
            text = text.Mid(header + 1);
        }
        // One group for each stack, so that a single undo takes back both the format change and
        // the object.
        const CUndoGroup group(control);
        control.SetSel(start.cpMin, end.cpMax);
        control.SetSelectionNormal(FALSE);
        if (control.InsertSpecialCharObject(kStackObjectClass, text, scale))
            control.SetSel(start.cpMin, start.cpMin + 1);
        else
            hasFailed = true;
    }

    CHARRANGE selection;
    control.GetSel(selection);
    // A selection that isn't empty, such as the one around the last object, becomes a caret at the
    // end of the text. A mere caret stays where it is.
    if (const long last = control.GetTextLength(); selection.cpMin < selection.cpMax)
        control.SetSel(last, last);
    return hasFailed;
}

long CMTextEditorDialog::EnumSpecialCharObjects(CPelmRichEdit& control, const SpecialCharOperation& operation)
{
    // Works like the enumerator for fields, but the control is an argument, because
    // SyncStackObjectToPreviewControl must walk the main control while a preview is set.
    class Enumerator : public CPelmRichEditSpecialCharEnumerator
    {
    public:
        explicit Enumerator(const SpecialCharOperation& operation) : m_operation(operation) {}
        long operator()(CPelmRichEdit&, IQojRichEditSpecialChar& object, long position) override
        {
            return m_operation(object, position);
        }

    private:
        const SpecialCharOperation& m_operation;
    };
    Enumerator enumerator(operation);
    return control.EnumSpecialCharObjects(enumerator, FALSE);
}

CString CMTextEditorDialog::ConvertSpecialCharObjectToString(IQojRichEditSpecialChar& object)
{
    constexpr int kAsFormatCode = 3;
    return GetRichEditCtrl()->ConvertSpecialCharObjectToString(object, kAsFormatCode);
}

long CMTextEditorDialog::ReformatSpecialCharObject(IQojRichEditSpecialChar& object, long position)
{
    return GetRichEditCtrl()->ReformatSpecialCharObject(object, position);
}

CString CMTextEditorDialog::BuildStackToken(IQojRichEditSpecialChar& object)
{
    const CMTextEditorState* state = GetStateBackPointer();
    const bool isOverridden = QOBxAutostackingOverrides::Get().Active();
    // The object has its size in percent and the token wants a factor, so 70 becomes 0.7. The
    // alignment of the state counts only while the overrides are active; otherwise -1 is passed.
    return QOBxParser::BuildStackedCharToken({object.GetText(), object.GetFont().SizePercent() / 100.0}, false,
                                             QOBxParser::StackCode,
                                             isOverridden && state ? state->GetVerticalAlignment() : -1);
}

// The format of text that stands for an object.
CHARFORMAT2W CMTextEditorDialog::GetStackTextFormat(long position)
{
    CHARFORMAT2W format;
    GetRichEditCtrl()->GetCharFormat({int32_t(position), int32_t(position) + 1}, format);
    // The height is made known to the owner's map before it is converted, and so is the result.
    AddUnitInFontSizeMap(format.yHeight);
    format.yHeight = ConvertMappedHeightToTwips(format.yHeight, false);
    AddUnitInFontSizeMap(format.yHeight);
    // This offset is what FindStackMark looks for. Without it, and its bit in the mask below, the
    // text could not become an object again.
    format.yOffset = kStackMarkerOffset;
    format.dwMask |= CFM_SIZE | CFM_OFFSET;
    return format;
}

void CMTextEditorDialog::ConvertObjectsToStacks()
{
    CPelmRichEdit& control = *GetRichEditCtrl();
    // These three end in reverse order: the undo group first, then the remembered selection, and
    // the busy state last.
    const RichEditBusy busy(control);
    const CRememberSelection remember(control);
    const CUndoGroup group(control);
    EnumSpecialCharObjects(control, [&](IQojRichEditSpecialChar& object, long position) {
        // Token and format are both read before the replacement, since the object and its
        // character are gone afterwards.
        const CString token = BuildStackToken(object);
        const CHARFORMAT2W format = GetStackTextFormat(position);
        control.SetSel(position, position + 1);
        // The cast picks the ReplaceSel of CRichEditCtrl rather than one of CPelmRichEdit, and
        // TRUE lets it be undone. The format then covers the whole token: 12 characters at
        // position 5 are formatted from 5 to 17.
        static_cast<CRichEditCtrl&>(control).ReplaceSel(token.c_str(), TRUE);
        control.SetCharFormat({int32_t(position), int32_t(position) + token.GetLength()}, format);
        return 0;
    });
}

void CMTextEditorDialog::BuildStackTextSubstitutionMap()
{
    // The text stays as it is; only the list is made. Its positions hold until the next edit, and
    // iterators or entries taken from an earlier list are no longer valid after this.
    m_stackSubstitutions.clear();
    CPelmRichEdit& control = *GetRichEditCtrl();
    const RichEditBusy busy(control);
    EnumSpecialCharObjects(control, [&](IQojRichEditSpecialChar& object, long position) {
        m_stackSubstitutions.push_back({position, BuildStackToken(object), GetStackTextFormat(position)});
        return 0;
    });
}

const QVxStackSubstituteEntry* CMTextEditorDialog::NextStackSubstitutionEntry(StackSubstitution& next) const
{
    // Gives the present entry and moves the caller's iterator past it, so a loop can run until
    // null.
    return next == m_stackSubstitutions.end() ? nullptr : &*next++;
}

void CMTextEditorDialog::ConvertObjectsBaseline()
{
    static bool isReported = false;
    CPelmRichEdit& control = *GetRichEditCtrl();
    const RichEditBusy busy(control);
    const CRememberSelection remember(control);
    const CUndoGroup group(control);
    EnumSpecialCharObjects(control, [&](IQojRichEditSpecialChar& object, long position) {
        control.SetSel(position, position + 1);
        const CString text = object.GetText();
        // Each object is replaced by a new one with the same text and size. The exchange is
        // reached only on a failure, so the user is told at the first one and not again, even in
        // another editor.
        if (!control.InsertSpecialCharObject(kStackObjectClass, text, object.GetFont().SizePercent()) &&
            !std::exchange(isReported, true))
            JAx::SafeMessageBox(JAxUtil::LoadJAxMessage(MSG_MTEXT_STACK_FAULT), {}, MB_ICONINFORMATION);
        return 0;
    });
}

bool CMTextEditorDialog::SyncStackObjectToPreviewControl()
{
    if (!m_preview)
        return false;
    // Must name m_control, as GetRichEditCtrl would give the preview itself. The two texts are
    // matched by position, and where the preview has no object there, nothing happens. Only an
    // object with a different text is refreshed.
    EnumSpecialCharObjects(*m_control, [&](IQojRichEditSpecialChar& object, long position) {
        const auto shown = m_preview->GetSpecialCharObjectAt(position);
        if (shown && shown->GetText() != object.GetText()) {
            shown->SetText(object.GetText());
            shown->Refresh();
        }
        return 0;
    });
    return true;
}

// --- Clipboard ------------------------------------------------------------------------------------------------------

bool CMTextEditorDialog::BlocksDimensionValue()
{
    CPelmRichEdit& control = *GetRichEditCtrl();
    const bool blocks = QVxRichEditUtil::AreDimValueFieldsProtected(control) &&
                        QVxRichEditUtil::SelectionContainsDimValueField(control);
    if (blocks)
        MessageBeep(0);
    return blocks;
}

int CMTextEditorDialog::OnZedadaroCopy()
{
    // The result is 1 whether the selection was copied or refused, and the same holds for cut and
    // paste.
    if (!BlocksDimensionValue())
        GetRichEditCtrl()->CopySelection();
    return 1;
}

int CMTextEditorDialog::OnZedadaroCut()
{
    if (!BlocksDimensionValue())
        GetRichEditCtrl()->CutSelection();
    return 1;
}

int CMTextEditorDialog::OnZedadaroPaste()
{
    if (BlocksDimensionValue())
        return 1;
    CPelmRichEdit& control = *GetRichEditCtrl();
    CHARRANGE before, after;
    control.GetSel(before);
    // Pasting and the adapting of sizes are one step for undo.
    const CUndoGroup group(control);
    control.PasteClipboard();
    control.GetSel(after);
    // The pasted text reaches from the old start of the selection to the new end. If 4 to 9 was
    // selected and 7 characters came in, the caret is at 11 and the range is 4 to 11.
    AdaptPastedText({before.cpMin, after.cpMax});
    return 1;
}

// A formatter around the editor has certain heights, and may have a colour for what is pasted.
void CMTextEditorDialog::AdaptPastedText(CHARRANGE range)
{
    const CMTextEditorState* state = GetStateBackPointer();
    CWnd* formatter = m_owner ? m_owner->GetParentDialog() : nullptr;
    if (!state || !formatter)
        return;
    CPelmRichEdit& control = *GetRichEditCtrl();
    COLORREF color = 0;
    const bool hasColor = GetFormatterPasteSetting(formatter, color);
    bool hasChanged = false;
    control.ForEachRun(range, CFM_SIZE | CFM_FACE, [&](CHARRANGE run, const CHARFORMAT2W& format) {
        const double zoom = state->GetCurZoomfactor();
        // The control holds zoomed heights, the formatter deals in real ones. At zoom 2 a run of
        // 10 units is offered as 5; if the formatter makes that 6, the run is set to 12 units.
        const double size = SetFormatterFontSize(formatter, state->TwipsToUnits(format.yHeight, true) / zoom);
        CHARFORMAT2W change;
        change.dwMask = CFM_SIZE | (hasColor ? CFM_COLOR : 0u);
        change.yHeight = state->UnitsToTwips(size * zoom, true);
        change.crTextColor = color;
        // Leaves runs alone that already fit, unless a colour has to be set in any case.
        if (change.yHeight == format.yHeight && !hasColor)
            return;
        const bool isSymbol = GetFaceName(format) == L"ZYGDT";
        // For this face the formatter is marked busy just while the format changes, and the mark
        // must be taken back before the next run.
        if (isSymbol)
            SetFormatterPasteBusy(formatter, true);
        control.SetCharFormat(run, change);
        if (isSymbol)
            SetFormatterPasteBusy(formatter, false);
        hasChanged = true;
    });
    // Done once after all runs, and only if one of them changed, as objects depend on the format
    // around them.
    if (hasChanged)
        control.ReformatSpecialCharObjects(FALSE);
}

// --- Layout ---------------------------------------------------------------------------------------------------------

void CMTextEditorDialog::SetWordWrapPerWidth(double width)
{
    // Kept so that the other overload can work out the margin again when the state has changed.
    m_wordWrapWidth = width;
    SetWordWrapPerWidth();
}

void CMTextEditorDialog::SetWordWrapPerWidth()
{
    const CMTextEditorState* state = GetStateBackPointer();
    const double margin = state ? state->CalcMarginFromWidth(m_wordWrapWidth) : 0;
    // A margin too large for an int becomes 0, as casting it would be undefined. Without a state
    // it is 0 as well.
    GetRichEditCtrl()->SetRightMargin(margin < std::numeric_limits<int>::max() ? int(margin) : 0);
}

// --- Converters -----------------------------------------------------------------------------------------------------

namespace {

// Lends the state's conversion to code that knows only the base class. The state is looked up at
// each call, not kept, and the dialog must outlive the converter. No state or a failed conversion
// gives an empty text.
class CMTextToRTF_Qoj : public CMTextToRTF
{
public:
    explicit CMTextToRTF_Qoj(const CMTextEditorDialog& dialog) : m_dialog(dialog) {}
    std::wstring Convert(std::wstring_view text) override
    {
        CString rtf;
        CMTextEditorState* state = m_dialog.GetStateBackPointer();
        return state && state->ConvertMTextToRTF(text, rtf, numbering) ? rtf : CString();
    }

private:
    const CMTextEditorDialog& m_dialog;
};

// The way back, under the same rules; whether the text is meant for the clipboard is passed on to
// the state.
class CRTFToMText_Qoj : public CRTFToMText
{
public:
    explicit CRTFToMText_Qoj(const CMTextEditorDialog& dialog) : m_dialog(dialog) {}
    std::wstring Convert(std::wstring_view rtf, bool forClipboard) override
    {
        CString text;
        CMTextEditorState* state = m_dialog.GetStateBackPointer();
        return state && state->ConvertRTFToMText(rtf, text, forClipboard, numbering) ? text : CString();
    }

private:
    const CMTextEditorDialog& m_dialog;
};

} // namespace

std::unique_ptr<CMTextToRTF> CMTextEditorDialog::CreateMTextToRTFConverter()
{
    return std::make_unique<CMTextToRTF_Qoj>(*this);
}

std::unique_ptr<CRTFToMText> CMTextEditorDialog::CreateRTFToMTextConverter()
{
    return std::make_unique<CRTFToMText_Qoj>(*this);
}
