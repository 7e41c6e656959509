// What the user does in the text control with keys and mouse. Fields stay whole: they are selected, deleted and
// replaced as one, and the caret doesn't stay inside.
#include "Control/MTextEditor/RichEditUtil.h"
#include "Windows/Drawing/Gdi.h"
#include "Windows/Input.h"
#include "Windows/Question.h"
#include "ZOUI/Uia.h"

static constexpr uint8_t kHebrewCharSet = 177;
static constexpr uint8_t kArabicCharSet = 178;

// --- Protected text -------------------------------------------------------------------------------------------------

void CPelmRichEdit::OnProtected(NMHDR* header, LRESULT* result)
{
    *result = MayChangeProtected(*reinterpret_cast<const ENPROTECTED*>(header)) ? 0 : 1;
}

// True lets the change pass. Asking has effects of its own: on the way to the answer, a field may
// be selected, its protection lifted or the typing format changed.
bool CPelmRichEdit::MayChangeProtected(const ENPROTECTED& question)
{
    const bool isReplaying = ZOxUia::Get()->IsReplaying();
    switch (question.msg) {
    case WM_KEYDOWN:
        if (question.wParam == VK_DELETE || question.wParam == VK_BACK)
            return MayDeleteProtected(question.wParam == VK_BACK);
        return IsFieldInSelection() || isReplaying;
    case WM_CHAR:
    case WM_PASTE:
        return MayEnterProtected();
    case WM_CLEAR:
    case WM_CUT:
        return isReplaying || (IsFieldInSelection() && CanDeleteProtectedSelection(false));
    default:
        // Rich edit messages such as EM_SETCHARFORMAT start at WM_USER; a message below it that
        // isn't listed above is refused.
        return question.msg >= WM_USER; // the program's own changes
    }
}

// What is selected afterwards is deleted.
bool CPelmRichEdit::MayDeleteProtected(bool backwards)
{
    CHARRANGE selection;
    GetSel(selection);
    if (selection.cpMin == selection.cpMax) {
        // Backspace looks at the character before the caret, Delete at the one behind it. With a
        // field from 5 to 9, Backspace at 9 finds character 8 and selects 5 to 9. The selection
        // has to be set first because CanDeleteProtectedSelection gets no range.
        const std::optional<CHARRANGE> field = FieldAround(backwards ? selection.cpMin - 1 : selection.cpMin);
        if (!field)
            return false;
        selection = *field;
        SetSel(selection);
    }
    return TouchesField(selection) && CanDeleteProtectedSelection(false);
}

bool CPelmRichEdit::MayEnterProtected()
{
    CHARRANGE selection;
    GetSel(selection);
    if (selection.cpMin < selection.cpMax) {
        const bool mayReplace = TouchesField(selection) && CanDeleteProtectedSelection(false);
        if (mayReplace)
            SetPlainTypingFormat(GetCharFormatAt(selection.cpMin));
        return mayReplace;
    }

    const long caret = selection.cpMin;
    if (IsInsideField(caret))
        return false;
    const std::optional<CHARRANGE> next = FieldAround(caret);
    // Next to protected characters that are no field, nothing may be typed, except at the very
    // start of the text: there the first character loses its protection, so that text can go
    // before it.
    if (!next && GetFieldIdAt(caret - 1) == 0) { // protected, but no field
        if (caret > 0)
            return false;
        ProtectFieldText(0, 1, false);
    }
    if (next && !m_insertMode)
        ProtectFieldText(next->cpMin, next->cpMax, false); // a part of it is overwritten
    SetPlainTypingFormat(SelectionCharFormat());
    return true;
}

// A selection that ends inside a field can't be replaced.
bool CPelmRichEdit::CutsField() const
{
    CHARRANGE selection;
    GetSel(selection);
    // Positions at the edges of a field aren't inside: with a field from 5 to 9, a selection from
    // 5 to 9 passes and one from 5 to 7 beeps.
    const bool cuts = IsInsideField(selection.cpMin) || IsInsideField(selection.cpMax);
    if (cuts)
        MessageBeep(0);
    return cuts;
}

// --- Typing ---------------------------------------------------------------------------------------------------------

void CPelmRichEdit::OnChar(UINT character, UINT, UINT)
{
    if (IsReadOnly()) {
        Default();
        return;
    }
    const HWND window = m_hWnd; // whoever hears of the change may end the control
    // Tab and Backspace aren't text here, so they skip the character set and the replacing of
    // fields and go to the control.
    const bool isText = (character >= L' ' && character != 0x7F) || character == L'\r';
    CHARRANGE selection;
    GetSel(selection);
    m_isTyping = isText;
    if (isText && selection.cpMin < selection.cpMax && TouchesField(selection))
        TypeOverFields(wchar_t(character));
    else {
        if (isText && selection.cpMin == selection.cpMax)
            UseCommonCharSet();
        Default();
    }
    // When the window is gone, this object may be gone with it, so no member is touched before
    // this check.
    if (!::IsWindow(window))
        return;
    m_isTyping = false;
    OnContentChange(character == L'\b' ? kCharacterDeleted : character == L'\t' ? kTabTyped : kCharacterTyped);
}

// Text behind a field, or behind pasted text, would else go on in a character set that only that needs.
void CPelmRichEdit::UseCommonCharSet()
{
    CHARFORMAT2W format = SelectionCharFormat();
    switch (format.bCharSet) {
    case ANSI_CHARSET:
    case DEFAULT_CHARSET:
    case SYMBOL_CHARSET:
    case kHebrewCharSet:
    case kArabicCharSet:
        return;
    }
    // OnChar calls this with nothing selected, so the format applies to what is typed next. Just
    // the character set changes, and the face stays.
    format.dwMask = CFM_CHARSET;
    format.bCharSet = ANSI_CHARSET;
    SetSelectionCharFormat(format);
}

void CPelmRichEdit::TypeOverFields(wchar_t character)
{
    const bool isProtectedValue =
        QVxRichEditUtil::AreDimValueFieldsProtected(*this) && QVxRichEditUtil::SelectionContainsDimValueField(*this);
    if (isProtectedValue || (HasFields() && !CanDeleteProtectedSelection(false))) {
        MessageBeep(0);
        return;
    }
    CHARRANGE selection;
    GetSel(selection);
    const CUndoGroup group(*this);
    {
        const RichEditBusy busy(*this);
        SetPlainTypingFormat(GetCharFormatAt(selection.cpMin));
    }
    CRichEditCtrl::ReplaceSel(CString(character).c_str(), TRUE);
}

// --- Keys -----------------------------------------------------------------------------------------------------------

void CPelmRichEdit::OnKeyDown(UINT key, UINT, UINT)
{
    // KeepCaretOutOfFields compares with this selection when the key comes up, to tell which end
    // has moved.
    GetSel(m_selectionAtKeyDown);
    if (SendNotification(kNotifyKeyDown) != 0)
        return;
    if (IsReadOnly()) {
        Default();
        return;
    }
    const bool isControl = GetKeyState(VK_CONTROL) < 0, isShift = GetKeyState(VK_SHIFT) < 0;
    if (key == VK_TAB && isControl && IsBehaviorAllowed(kAllowTabs)) {
        if (!CutsField())
            ReplaceSel(ksRichEditTab.c_str(), TRUE);
        return;
    }
    // The control switches between inserting and overwriting on its own in Default(); this flag
    // keeps step with it for MayEnterProtected. Ctrl+Insert and Shift+Insert copy and paste and
    // don't count.
    if (key == VK_INSERT && !isControl && !isShift)
        m_insertMode = !m_insertMode;

    // Beside a field, text is typed that doesn't belong to it.
    const long caret = m_selectionAtKeyDown.cpMin;
    if (caret == m_selectionAtKeyDown.cpMax) {
        const CHARFORMAT2W typing = SelectionCharFormat();
        // An edge is where the characters on both sides have different field IDs: with a field
        // from 5 to 9 these are 5 and 9, but not 7. Two fields that touch have an edge between
        // them, too.
        const bool isAtEdge = caret == 0 || GetFieldIdAt(caret - 1) != GetFieldIdAt(caret);
        if (isAtEdge && typing.dwEffects & CFE_PROTECTED)
            SetPlainTypingFormat(typing);
        PARAFORMAT2 paragraph;
        // At the start of the text Backspace finds no character to delete, so it takes the
        // numbering away instead.
        if (key == VK_BACK && caret == 0 && GetNumberingParaFormat(paragraph) && paragraph.wNumbering != PFN_NONE)
            SetNumberingFromRichType(PFN_NONE, true);
    }
    const HWND window = m_hWnd;
    Default();
    // Delete sends no WM_CHAR, so it is reported here. Backspace arrives in OnChar as '\b'.
    if (key == VK_DELETE && ::IsWindow(window))
        OnContentChange(kCharacterDeleted);
}

void CPelmRichEdit::OnKeyUp(UINT key, UINT, UINT)
{
    if (SendNotification(kNotifyKeyUp) != 0)
        return;
    const HWND window = m_hWnd;
    Default();
    if (!::IsWindow(window))
        return;
    switch (key) {
    case VK_CAPITAL:
        SendNotification(kNotifyCapsLock);
        return;
    case VK_LEFT:
    case VK_UP:
    case VK_PRIOR:
    case VK_HOME:
        return KeepCaretOutOfFields(true);
    case VK_RIGHT:
    case VK_DOWN:
    case VK_NEXT:
    case VK_END:
        return KeepCaretOutOfFields(false);
    }
}

// The caret goes on through a field in the direction in which it came.
void CPelmRichEdit::KeepCaretOutOfFields(bool backwards)
{
    CHARRANGE selection;
    GetSel(selection);
    bool isAtField;
    if (GetKeyState(VK_SHIFT) < 0) {
        const CHARRANGE before = m_selectionAtKeyDown;
        if (selection == before)
            return OnCursorPosChange();
        // The fixed end is worked out from the selection before. From 5 to 9 with the fixed end 5,
        // Shift+Home gives 0 to 5: cpMax is the old cpMin, so 5 is the anchor and 0 has moved.
        // When neither end is the old cpMin, the old cpMax was fixed, as when 3 to 8 becomes 2 to
        // 8.
        const bool isFixed = selection.cpMin == before.cpMin || selection.cpMax == before.cpMin;
        const int32_t anchor = isFixed ? before.cpMin : before.cpMax;
        const int32_t moved = selection.cpMin == anchor ? selection.cpMax : selection.cpMin;
        if (IsInsideField(moved)) {
            const CHARRANGE field = *FieldAround(moved);
            SetSel(anchor, backwards ? field.cpMin : field.cpMax);
        }
        isAtField = IsFieldInSelection();
    } else {
        // Looks at the character just passed. With a field from 5 to 9, Right leads from 5 to 6,
        // character 5 is in the field, and the caret goes to 9; Left leads from 9 to 8 and on to
        // 5.
        const std::optional<CHARRANGE> field = FieldAround(backwards ? selection.cpMin : selection.cpMin - 1);
        isAtField = field.has_value();
        if (isAtField) {
            const int32_t caret = backwards ? field->cpMin : field->cpMax;
            SetSel(caret, caret);
        }
    }
    SendNotification(isAtField ? kNotifyInField : kNotifyOutsideFields);
    OnCursorPosChange();
}

// --- Mouse ----------------------------------------------------------------------------------------------------------

std::optional<CHARRANGE> CPelmRichEdit::FieldAtPoint(CPoint point) const
{
    return FieldAround(CharAtPoint(point));
}

int CPelmRichEdit::CharAtPoint(CPoint point) const
{
    const int place = CharFromPos(point); // the nearest one between two characters
    // On the right half of character 4 the nearest place is 5, which lies right of the mouse, so 4
    // is the answer; on the left half the place is 4 itself. Left of the first character the
    // result is -1.
    return point.x < GetCharPos(place).x ? place - 1 : place;
}

bool CPelmRichEdit::CanSelectField(CPoint point) const
{
    const int place = CharFromPos(point);
    // A click within a pixel of the gap between two characters sets the caret there, so that it
    // can get beside a field. Inside a field the gaps don't count.
    return std::abs(point.x - GetCharPos(place).x) > 1 || IsInsideField(place);
}

void CPelmRichEdit::OnLButtonDown(UINT, CPoint)
{
    const HWND window = m_hWnd;
    Default();
    if (::IsWindow(window))
        OnCursorPosChange();
}

void CPelmRichEdit::OnLButtonUp(UINT, CPoint point)
{
    if (::GetCapture() != m_hWnd)
        return void(Default()); // the press meant something else, such as a link
    // The flag holds for one release of the button: the selection is dropped and the caret set
    // where the mouse is, before the control handles the message.
    if (std::exchange(m_sickSelection, false)) {
        const int place = CharFromPos(point);
        SetSel(place, place);
    }
    Default();
    CHARRANGE selection;
    GetSel(selection);
    std::optional<CHARRANGE> fields;
    if (selection.cpMin == selection.cpMax) {
        if (CanSelectField(point))
            fields = FieldAtPoint(point);
    } else if (IsFieldInSelection()) {
        GetSelWithFields(selection);
        fields = selection;
    }
    if (fields)
        SetSel(*fields);
    SendNotification(fields ? kNotifyInField : kNotifyOutsideFields);
    OnCursorPosChange();
}

void CPelmRichEdit::OnLButtonDblClk(UINT, CPoint point)
{
    Default();
    if (const std::optional<CHARRANGE> field = FieldAtPoint(point))
        SetSel(*field);
}

// -1: the mouse is beside the text.
int CPelmRichEdit::LetterAtPoint(CPoint point)
{
    constexpr int kTwipsPerPixel = 15;
    const int letter = CharAtPoint(point);
    if (letter < 0 || letter >= GetTextLength() || point.x >= GetCharPos(letter + 1).x)
        return -1;
    const int line = int(LineFromChar(letter)), start = LineIndex(line);
    int tallest = 0;
    ForEachRun({start, start + GetLineLength(line)}, CFM_SIZE,
               [&](CHARRANGE, const CHARFORMAT2W& format) { tallest = std::max(tallest, format.yHeight); });
    const int top = GetCharPos(letter).y;
    // 15 twips make a pixel at 96 dpi. A line whose largest text has 240 twips counts as 16 pixels
    // high, and a point below that is beside the text.
    return point.y >= top && point.y < top + tallest / kTwipsPerPixel ? letter : -1;
}

// The menu is about the selection, or about what is under the mouse beside it.
void CPelmRichEdit::OnRButtonUp(UINT, CPoint point)
{
    CHARRANGE selection;
    GetSel(selection);
    if (const std::optional<CHARRANGE> field = FieldAtPoint(point)) {
        if (selection.cpMin == selection.cpMax || IsFieldOnlySelected())
            SetSel(*field);
    } else if (const int letter = LetterAtPoint(point);
               letter >= 0 && (letter < selection.cpMin || letter >= selection.cpMax))
        SetSel(letter, letter);
    Default(); // asks for the context menu
}

void CPelmRichEdit::OnContextMenu(CWnd*, CPoint screen)
{
    if (screen == CPoint(-1, -1)) { // asked for by a key
        CHARRANGE selection;
        GetSel(selection);
        screen = GetCharPos(selection.cpMax);
        ClientToScreen(&screen);
    }
    InvokeContextMenu(screen);
}

// --- Input methods and languages ------------------------------------------------------------------------------------

static bool IsWrittenFromTheRight(uint8_t charset)
{
    return charset == kHebrewCharSet || charset == kArabicCharSet;
}

LRESULT CPelmRichEdit::OnInputLanguageChange(WPARAM charset, LPARAM)
{
    const LRESULT result = Default();
    const uint8_t before = std::exchange(m_inputCharSet, uint8_t(charset));
    CHARRANGE selection;
    GetSel(selection);
    // The old language counts, too: on the way from Hebrew to English the next letters would else
    // keep the Hebrew set. With a selection nothing is done, since the format would apply to the
    // selected text.
    if (selection.cpMin == selection.cpMax &&
        (IsWrittenFromTheRight(before) || IsWrittenFromTheRight(m_inputCharSet))) {
        CHARFORMAT2W format;
        format.dwMask = CFM_CHARSET;
        format.bCharSet = m_inputCharSet;
        SetSelectionCharFormat(format);
    }
    m_inImeComposition = false;
    return result;
}

LRESULT CPelmRichEdit::OnImeStartComposition(WPARAM, LPARAM)
{
    m_formatAtComposition = SelectionCharFormat();
    GetSel(m_selectionAtComposition);
    m_inImeComposition = true;
    return Default();
}

// Letters that stand between signs of the composed text keep the face in which the user was writing.
LRESULT CPelmRichEdit::OnImeEndComposition(WPARAM, LPARAM)
{
    const LRESULT result = Default();
    m_inImeComposition = false;
    CHARRANGE selection;
    GetSel(selection);
    // The composed text reaches from where the selection began before the composition to where the
    // caret is now.
    const int start = m_selectionAtComposition.cpMin;
    const CString text = Mid(start, selection.cpMax - start);
    const auto isLetter = [](wchar_t character) { return character < 0x100; };
    CHARFORMAT2W format = m_formatAtComposition;
    format.dwMask = CFM_FACE | CFM_CHARSET;
    format.bCharSet = m_inputCharSet;
    // Characters below 0x100 get the saved face and the current character set one by one; the
    // others keep the face they have after the composition.
    for (int i = 0; i < text.GetLength(); ++i)
        if (isLetter(text[i]))
            SetCharFormat({start + i, start + i + 1}, format);
    return result;
}
