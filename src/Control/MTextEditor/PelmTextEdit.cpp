/*
 * Turns typed text into stacks and signs and carries out the editing commands of the control.
 * While the user types, OnChange leads the way: it lets a percent code before the caret become its
 * sign, then HandleAutoStack looks for a fraction in front of the character typed last. Typing and
 * the stack command both ask CanStack and stack through StackSelection; these two work on the
 * current selection, so it has to be set before they are called. Stacking and sign replacement run
 * under RichEditBusy, and OnChange returns at once while the control is busy, so it doesn't answer
 * those edits.
 */
#include "Control/MTextEditor/PelmTextEdit.h"

#include "Control/MTextEditor/MTextEditorDialog.h"
#include "Control/MTextEditor/Resources.h"
#include "Control/MTextEditor/StackPreferences.h"
#include "Control/MTextEditor/TextPreferences.h"
#include "JAx/Message.h"
#include "MFC/App.h"
#include "MFC/Menu.h"
#include "QOBSrv/Parser.h"
#include "Windows/Drawing/SystemColors.h"

BEGIN_MESSAGE_MAP(CPelmTextEdit, CPelmRichEdit)
ON_CONTROL_REFLECT(EN_CHANGE, OnChange)
ON_COMMAND(ID_MTEXT_STACK, OnStack)
ON_COMMAND(ID_MTEXT_STACK_PROPERTIES, OnStackProperties)
ON_COMMAND(ID_MTEXT_CLEAR_FORMATTING, OnClearFormatting)
ON_COMMAND(ID_MTEXT_REMOVE_PARAGRAPH_MARKS, OnRemoveParagraphMarks)
END_MESSAGE_MAP()

static constexpr std::wstring_view kStackOperators = L"/#^";

// --- Stacks ---------------------------------------------------------------------------------------------------------

int CPelmTextEdit::CanStack(int* isStack, bool ignoreFields)
{
    // Cleared before the first return, so a caller that passes isStack, as OnStack does with an
    // uninitialised variable, can read it whatever the result is.
    if (isStack)
        *isStack = 0;
    if (!IsBehaviorAllowed(kAllowStacks) || (!ignoreFields && IsFieldInSelection()))
        return 0;
    const WORD type = GetSelectionType();
    // The type must equal SEL_OBJECT. An object with text beside it goes on to the test below,
    // which turns it down.
    if (type == SEL_OBJECT) {
        if (isStack)
            *isStack = 1;
        return 1;
    }
    const CString text = GetSelText();
    // Text of 2 to 255 characters with an operator and without breaks or tabs can be stacked:
    // "1/2" passes, "/" is too short, and "12" has no operator.
    return type & SEL_TEXT && !(type & SEL_OBJECT) && text.size() >= 2 && text.size() <= 255 &&
           text.FindOneOf(L"\r\n\t\v") < 0 && text.FindOneOf(kStackOperators) >= 0;
}

// Unlike CanStack, this asks for no permission, and it accepts further bits of the selection type
// beside SEL_OBJECT as long as SEL_TEXT isn't among them.
int CPelmTextEdit::SelectionIsStack()
{
    const WORD type = GetSelectionType();
    return type & SEL_OBJECT && !(type & SEL_TEXT) && !IsFieldInSelection();
}

// The selection becomes a stack of the text, which is then selected.
bool CPelmTextEdit::StackSelection(const CString& text)
{
    CString stack = text;
    const QOBxAutostackingOverrides& overrides = QOBxAutostackingOverrides::Get();
    // An active override replaces the first operator in the text: type 1 turns "1/2" into "1#2".
    // With -1, or a type beyond the three operators, the text keeps its own.
    const int type = overrides.Active() ? overrides.GetStackType() : -1;
    const int at = stack.FindOneOf(kStackOperators);
    if (at >= 0 && type >= 0 && type < int(kStackOperators.size()))
        stack.SetAt(at, kStackOperators[type]);

    // The start is noted before the insertion because the stack then stands there as one
    // character: inserted at 6, it is selected as 6 to 7.
    CHARRANGE selection;
    GetSel(selection);
    if (!InsertSpecialCharObject(kStackObjectClass, stack, GetDefaultStackScale()))
        return false;
    SetSel(selection.cpMin, selection.cpMin + 1);
    return true;
}

void CPelmTextEdit::OnStack()
{
    int isStack;
    if (!CanStack(&isStack))
        return;
    {
        // These guards end with the block, so the focus and the notification come after the undo
        // group is closed and the busy state is over.
        const CWaitCursor wait;
        const IgnoredEditorChanges ignored(GetParentDialog());
        const RichEditBusy busy(*this);
        const CUndoGroup group(*this);
        CHARRANGE selection;
        GetSel(selection);
        if (!isStack)
            StackSelection(GetSelText());
        else if (const auto object = GetSpecialCharObjectAt(selection.cpMin)) {
            const CString text = ConvertSpecialCharObjectToString(*object, 1);
            // The converted text is rich text, so its own length says nothing about how many
            // characters will show. The count for the new selection is therefore asked for
            // separately, right after the conversion.
            const int length = StackCharCount();
            if (!text.IsEmpty()) {
                SetRichText(L"{\\rtf1 " + text + L"}", true);
                SetSel(selection.cpMin, selection.cpMin + length);
            }
        }
    }
    SetFocus();
    SendNotification(kNotifyChanged);
}

void CPelmTextEdit::HandleAutoStack()
{
    CHARRANGE caret;
    GetSel(caret);
    // Needs a bare caret with at least one character before it; the call of back() further down
    // relies on that character.
    if (!IsBehaviorAllowed(kAllowAutoStack) || caret.cpMin != caret.cpMax || caret.cpMin == 0)
        return;

    // A fraction ends with the blank or the line break that was just typed.
    const CString before = Mid(0, caret.cpMin);
    // The last character is left out of the search, as it may be the very break that ended the
    // fraction. In "a\r1/2\r" the search starts at index 4, finds the break at 1 and leaves
    // "1/2\r" as the line. Fewer than two characters would make the subtraction wrap, hence the
    // test.
    const size_t lineBreak = before.size() < 2 ? before.npos : before.find_last_of(L"\r\n\v", before.size() - 2);
    CString line = lineBreak == before.npos ? before : CString(before.substr(lineBreak + 1));
    if (line.back() == L'\r' || line.back() == L'\n')
        line.back() = L' ';
    if (!QOBxUtil::HasStackSeparator(line))
        return;
    const auto fraction = QOBxUtil::IsolateFraction(line);
    if (!fraction)
        return;
    // The range stops one short of the caret, before the character that ended the fraction: with
    // the caret at 10 and a fraction of three characters it is 6 to 9.
    CHARRANGE range{caret.cpMin - 1 - int32_t(fraction->text.size()), caret.cpMin - 1};
    if (TouchesField(range))
        return;

    // The window can be gone when AskWhileTyping returns, so its handle is kept in a local
    // variable and tested before the control is used again.
    const HWND window = m_hWnd;
    CStackPreferences preferences(this);
    const std::wstring typedOn = preferences.AskWhileTyping();
    if (!::IsWindow(window))
        return;
    SetFocus(); // the user goes on typing
    // Posted, not sent, so that these characters are handled after the present change and don't
    // get in the way of the stacking below.
    for (const wchar_t character : typedOn)
        PostMessage(WM_CHAR, character);
    if (!preferences.UseAutoStack())
        return;
    CString stack = fraction->text;
    // Changes the first slash, so "1/2" is stacked as "1#2". An active override in StackSelection
    // still has the last word on the operator.
    if (preferences.UseConvertStackToArch())
        if (const int slash = stack.Find(L'/'); slash >= 0)
            stack.SetAt(slash, L'#');

    const IgnoredEditorChanges ignored(GetParentDialog());
    const RichEditBusy busy(*this);
    const CUndoGroup group(*this);
    // CanStack judges the selected characters and not the variable stack, so the fraction has to
    // be selected first. If stacking fails, the caret goes back to where the user left it.
    SetSel(range);
    if (!CanStack() || !StackSelection(stack)) {
        SetSel(caret);
        return;
    }
    GetSel(range);
    // StackSelection left the stack selected. If that is 6 to 7, the blank from 5 to 6 goes, cpMax
    // falls to 6, and the caret ends at 7, behind the typed character.
    if (fraction->hasBlankBefore && preferences.TrimLeadingStackBlank()) {
        SetSel(range.cpMin - 1, range.cpMin);
        ReplaceSel(L"", TRUE);
        --range.cpMax;
    }
    SetSel(range.cpMax + 1, range.cpMax + 1); // behind what was typed
}

// Searches the whole text from its start, not the selection, and stops at the first character
// without the marker offset of a stack.
int CPelmTextEdit::GetNonStackedSelectionTwipSize() const
{
    for (long at = 0, length = GetTextLength(); at < length; ++at) {
        const CHARFORMAT2W format = GetCharFormatAt(at);
        if (format.yOffset != kStackMarkerOffset)
            return format.yHeight;
    }
    return -1;
}

// --- Percent codes --------------------------------------------------------------------------------------------------

static bool KeepsPercentCodes()
{
    // With double-byte character sets enabled, codes stay codes: the symbol getters return them,
    // and TranslateMetaCharacter translates none.
    return GetSystemMetrics(SM_DBCSENABLED) != 0;
}

CString CPelmTextEdit::RichTextDegreeSymbol()
{
    return KeepsPercentCodes() ? kDegreeCode : kDegreeSign;
}

CString CPelmTextEdit::RichTextPlusMinusSymbol()
{
    return KeepsPercentCodes() ? kPlusMinusCode : kPlusMinusSign;
}

CString CPelmTextEdit::TranslateMetaCharacter(const CString& text)
{
    if (KeepsPercentCodes())
        return {};
    if (text.CompareNoCase(kDegreeCode) == 0)
        return kDegreeSign;
    return text.CompareNoCase(kPlusMinusCode) == 0 ? kPlusMinusSign : L"";
}

void CPelmTextEdit::ProcessMetaCharactersAroundSelection()
{
    constexpr int kCodeLength = 3;
    CHARRANGE selection;
    GetSel(selection);
    // Covers the three characters that end at the caret: 2 to 5 for a caret at 5. With fewer than
    // three before it the start is negative and there is nothing to translate.
    const CHARRANGE code{selection.cpMax - kCodeLength, selection.cpMax};
    if (code.cpMin < 0)
        return;
    const CString sign = TranslateMetaCharacter(Mid(code.cpMin, kCodeLength));
    if (sign.IsEmpty() || TouchesField(code))
        return;
    const RichEditBusy busy(*this);
    const CUndoGroup group(*this); // undo brings the caret back, too
    ReplaceMid(code.cpMin, kCodeLength, sign);
}

// --- Changes and commands -------------------------------------------------------------------------------------------

BOOL CPelmTextEdit::OnChange()
{
    constexpr BOOL kParentHearsToo = FALSE;
    if (GetBusyState())
        return kParentHearsToo;
    // What undo brings back, or what is loaded, stays as it is.
    const HWND window = m_hWnd;
    // The sign replacement can move the caret; HandleAutoStack reads it anew and so works with the
    // text as it is by then.
    if (IsTyping()) {
        if (IsBehaviorAllowed(kAllowPercentNotations))
            ProcessMetaCharactersAroundSelection();
        HandleAutoStack();
    }
    if (::IsWindow(window))
        SendNotification(kNotifyChanged);
    return kParentHearsToo;
}

void CPelmTextEdit::OnStackProperties()
{
    SendNotification(kNotifyStackProperties);
}

void CPelmTextEdit::OnClearFormatting()
{
    // Zero means that nobody who was notified dealt with the command, so the control carries it
    // out itself.
    if (SendNotification(kNotifyClearFormatting) == 0)
        HandleClearFormat();
}

void CPelmTextEdit::OnRemoveParagraphMarks()
{
    if (SendNotification(kNotifyRemoveParagraphMarks) == 0)
        RemoveParagraphMarks();
}

void CPelmTextEdit::RemoveParagraphMarks()
{
    CHARRANGE selection;
    GetSel(selection);
    const CString text = GetSelText();
    const CUndoGroup group(*this);
    // One blank takes the place of one mark, so the length stays the same, and the places found in
    // the copied text as well as the saved selection remain right. With the selection at 10, a
    // mark at index 1 is replaced at 11.
    for (int at = 0; (at = text.Find(L'\r', at)) >= 0; ++at) {
        SetSel(selection.cpMin + at, selection.cpMin + at + 1);
        ReplaceSel(L" ", TRUE);
    }
    SetSel(selection);
}

void CPelmTextEdit::OnRightMenuPopup(CMenu* menu)
{
    CPelmRichEdit::OnRightMenuPopup(menu);
    CHARRANGE selection;
    GetSel(selection);
    // Greyed before CanStack is asked, because the return below would otherwise skip it for a bare
    // caret.
    if (selection.cpMin == selection.cpMax)
        for (const UINT id : {ID_MTEXT_CLEAR_FORMATTING, ID_MTEXT_REMOVE_PARAGRAPH_MARKS})
            menu->EnableMenuItem(id, MF_GRAYED);
    int isStack;
    if (!CanStack(&isStack))
        return;
    // Moves on with each insertion, so the entries stand in the order of the calls, and afterwards
    // it names the place behind them.
    UINT position = GetMenuInsertPosition();
    const auto insert = [&](UINT id, UINT text) {
        menu->InsertMenu(position++, MF_BYPOSITION | MF_STRING, id, JAxUtil::LoadJAxMessage(text));
    };
    insert(ID_MTEXT_STACK, isStack ? MSG_MTEXT_UNSTACK : MSG_MTEXT_STACK);
    if (isStack)
        insert(ID_MTEXT_STACK_PROPERTIES, MSG_MTEXT_STACK_PROPERTIES);
    // Adds a separator unless one follows. Behind the last entry GetMenuState returns -1, which
    // has the separator bit set, so the menu doesn't end with one.
    if (!(menu->GetMenuState(position, MF_BYPOSITION) & MF_SEPARATOR))
        menu->InsertMenu(position, MF_BYPOSITION | MF_SEPARATOR);
}
