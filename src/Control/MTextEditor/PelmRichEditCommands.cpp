// Commands of the text control's menu and keys.
#include "Control/MTextEditor/PelmRichEdit.h"
#include "Control/MTextEditor/Resources.h"
#include "MFC/Menu.h"
#include "ZOUI/Resources.h"

// Turns commands from the menu and the keys into edits of the text. A command meets OnCommand
// first, which holds back changes to a read-only text, and goes on from there to the message map.
// Handlers for undo, redo and formats send a notification before they touch the text and give up
// if the answer is not 0. The context menu doesn't call handlers itself: it sends the chosen id
// back to the window as WM_COMMAND, so that a choice there meets the same checks as a key.
BEGIN_MESSAGE_MAP(CPelmRichEdit, CRichEditCtrl)
ON_WM_DESTROY()
ON_WM_KEYDOWN()
ON_WM_KEYUP()
ON_WM_CHAR()
ON_WM_LBUTTONDOWN()
ON_WM_LBUTTONUP()
ON_WM_LBUTTONDBLCLK()
ON_WM_RBUTTONUP()
ON_WM_CONTEXTMENU()
ON_MESSAGE(WM_INPUTLANGCHANGE, OnInputLanguageChange)
ON_MESSAGE(WM_IME_STARTCOMPOSITION, OnImeStartComposition)
ON_MESSAGE(WM_IME_ENDCOMPOSITION, OnImeEndComposition)
ON_MESSAGE(WM_PASTE, OnCommandPaste)
ON_CONTROL_REFLECT(EN_ERRSPACE, OnErrSpace)
ON_NOTIFY_REFLECT(EN_PROTECTED, OnProtected)

ON_COMMAND(ID_EDIT_UNDO, HandleUndo)
ON_COMMAND(ID_MTEXT_UNDO_KEY, HandleUndo)
ON_COMMAND(ID_EDIT_REDO, HandleRedo)
ON_COMMAND(ID_MTEXT_REDO_KEY, HandleRedo)
ON_COMMAND(ID_MTEXT_CUT, HandleCut)
ON_COMMAND(ID_MTEXT_CUT_KEY, OnAcceleratorCut)
ON_COMMAND(ID_EDIT_COPY, HandleCopy)
ON_COMMAND(ID_MTEXT_COPY_KEY, OnAcceleratorCopy)
ON_COMMAND(ID_EDIT_PASTE, HandlePaste)
ON_COMMAND(ID_MTEXT_PASTE_KEY, OnAcceleratorPaste)
ON_COMMAND(ID_MTEXT_MENU_SELECT_ALL, OnMenuSelectAll)
ON_COMMAND(ID_MTEXT_SELECT_ALL_KEY, OnMenuSelectAll)

ON_COMMAND(ID_MTEXT_BOLD, OnAcceleratorBold)
ON_COMMAND(ID_MTEXT_ITALIC, OnAcceleratorItalic)
ON_COMMAND(ID_MTEXT_UNDERLINE, OnAcceleratorUnderline)
ON_COMMAND(ID_MTEXT_STRIKETHROUGH, OnAcceleratorStrikethrough)
ON_COMMAND(ID_MTEXT_CLEAR_FORMAT, HandleClearFormat)
ON_COMMAND(ID_MTEXT_UPPER_CASE, OnUpperDefault)
ON_COMMAND(ID_MTEXT_UPPER_CASE_KEY, OnUpperDefault)
ON_COMMAND(ID_MTEXT_LOWER_CASE, OnLowerDefault)
ON_COMMAND(ID_MTEXT_LOWER_CASE_KEY, OnLowerDefault)
ON_COMMAND(ID_MTEXT_NON_BREAKING_SPACE, OnAcceleratorNonBreakingSpace)
ON_COMMAND_RANGE(ID_MTEXT_OHM, ID_MTEXT_LAST_SYMBOL, RichTextNewSymbol)

ON_COMMAND(ID_MTEXT_FIELD, OnFieldAccelerator)
ON_COMMAND(ID_MTEXT_INSERT_FIELD, OnInsertField)
ON_COMMAND(ID_MTEXT_EDIT_FIELD, OnEditField)
ON_COMMAND(ID_MTEXT_UPDATE_FIELD, OnUpdateField)
ON_COMMAND(ID_MTEXT_FIELD_TO_TEXT, OnConvertFieldToText)
END_MESSAGE_MAP()

// A text that is only to be read can still be selected and copied.
BOOL CPelmRichEdit::OnCommand(WPARAM wParam, LPARAM lParam)
{
    // The control id or menu id sits in the low word. Returning TRUE marks the command as handled,
    // so the message map is not reached. A new command that leaves the text alone needs a case
    // here, or it will only beep in a read-only text.
    switch (LOWORD(wParam)) {
    case ID_EDIT_COPY:
    case ID_MTEXT_COPY_KEY:
    case ID_MTEXT_MENU_SELECT_ALL:
    case ID_MTEXT_SELECT_ALL_KEY:
        break;
    default:
        if (IsReadOnly()) {
            MessageBeep(0);
            return TRUE;
        }
    }
    return CRichEditCtrl::OnCommand(wParam, lParam);
}

// --- Undo and selection ---------------------------------------------------------------------------------------------

void CPelmRichEdit::HandleUndo()
{
    // The notification goes out before the change, so whoever receives it can answer with
    // something other than 0 and the text stays as it is.
    if (SendNotification(kNotifyUndo) != 0)
        return;
    Undo();
    ReformatSpecialCharObjects(0);
    Invalidate();
    OnContentChange(kUndoOrRedo);
}

void CPelmRichEdit::HandleRedo()
{
    if (SendNotification(kNotifyRedo) != 0)
        return;
    Redo();
    ReformatSpecialCharObjects(0);
    Invalidate();
    OnContentChange(kUndoOrRedo);
}

void CPelmRichEdit::OnMenuSelectAll()
{
    SetSel(0, -1);
}

// --- Formats --------------------------------------------------------------------------------------------------------

bool CPelmRichEdit::MayChangeFormats() const
{
    CHARRANGE selection;
    GetSel(selection);
    // With a mere caret, a format would apply to what is typed next, and that needs
    // kAllowFormatsAtCaret as well.
    return IsBehaviorAllowed(kAllowCharacterFormats) &&
           (selection.cpMin < selection.cpMax || IsBehaviorAllowed(kAllowFormatsAtCaret));
}

void CPelmRichEdit::ToggleEffect(uint32_t effect, UINT notification)
{
    // The order matters: if formats are not allowed, no notification is sent.
    if (!MayChangeFormats() || SendNotification(notification) != 0)
        return;
    const CUndoGroup group(*this);
    // The new state is the opposite of what the selection reports now, so the same command
    // switches the effect on and off again.
    SetSelectionEffect(effect, !HasSelectionEffect(effect));
    ReformatSpecialCharObjects(1);
}

void CPelmRichEdit::OnAcceleratorBold()
{
    ToggleEffect(CFE_BOLD, kNotifyBold);
}

void CPelmRichEdit::OnAcceleratorItalic()
{
    ToggleEffect(CFE_ITALIC, kNotifyItalic);
}

void CPelmRichEdit::OnAcceleratorUnderline()
{
    ToggleEffect(CFE_UNDERLINE, kNotifyUnderline);
}

void CPelmRichEdit::OnAcceleratorStrikethrough()
{
    ToggleEffect(CFE_STRIKEOUT, kNotifyStrikethrough);
}

void CPelmRichEdit::HandleClearFormat()
{
    if (!MayChangeFormats() || SendNotification(kNotifyClearFormat) != 0)
        return;
    const CUndoGroup group(*this);
    // CFE_PROTECTED is left out on purpose of the mask: without that effect, the fields in the
    // selection would no longer count as fields.
    SetSelectionEffect(CFE_BOLD | CFE_ITALIC | CFE_UNDERLINE | CFE_STRIKEOUT | CFE_LINK, FALSE);
    ReformatSpecialCharObjects(1);
}

// --- Signs that keyboards lack --------------------------------------------------------------------------------------

void CPelmRichEdit::OnAcceleratorNonBreakingSpace()
{
    if (!CutsField())
        ReplaceSel(ksRichEditNonBreakingSpace.c_str(), TRUE);
}

void CPelmRichEdit::RichTextNewSymbol(UINT id)
{
    // The message map sends a whole range of ids here, and an id without a row in this table
    // inserts nothing. The codes from 0xE100 lie in Unicode's private use area, where the sign
    // depends on the font, so they need the face that InsertCustomSymbol sets.
    static constexpr std::pair<UINT, unsigned> kSymbols[] = {
        {ID_MTEXT_OHM, 0x2126},           {ID_MTEXT_OMEGA, 0x03A9},         {ID_MTEXT_ANGLE, 0x2220},
        {ID_MTEXT_SQUARED, 0x00B2},       {ID_MTEXT_SUBSCRIPT_TWO, 0x2082}, {ID_MTEXT_CENTER_LINE, 0x2104},
        {ID_MTEXT_PROPERTY_LINE, 0x214A}, {ID_MTEXT_ALMOST_EQUAL, 0x2248},  {ID_MTEXT_NOT_EQUAL, 0x2260},
        {ID_MTEXT_IDENTITY, 0x2261},      {ID_MTEXT_BOUNDARY_LINE, 0xE100}, {ID_MTEXT_FLOW_LINE, 0xE101},
        {ID_MTEXT_MONUMENT_LINE, 0xE102}, {ID_MTEXT_DELTA, 0x0394},         {ID_MTEXT_PHASE, 0x0278}};
    const auto* symbol = std::ranges::find(kSymbols, id, &std::pair<UINT, unsigned>::first);
    if (symbol != std::end(kSymbols))
        InsertCustomSymbol(symbol->second, true);
}

void CPelmRichEdit::InsertCustomSymbol(unsigned code, bool ownFont)
{
    if (CutsField())
        return;
    const CUndoGroup group(*this);
    // Taken before the replacement, because the typing format has to be put back once the symbol
    // has its own face.
    const CHARFORMAT2W before = SelectionCharFormat();
    ReplaceSel(CString(wchar_t(code)).c_str(), TRUE);
    CHARRANGE behind;
    GetSel(behind);
    // The caret now stands behind the one character inserted. If that went in at 5, the caret is
    // at 6 and the symbol is 5 to 6.
    const CHARRANGE symbol{behind.cpMax - 1, behind.cpMax};
    if (ownFont) {
        CHARFORMAT2W format;
        format.dwMask = CFM_FACE | CFM_CHARSET;
        SetFaceName(format, kCustomSymbolFace);
        SetCharFormat(symbol, format);
    }
    // Without this, the next typed characters would go on in the face of the symbol.
    SetPlainTypingFormat(before);
}

// --- Context menu ---------------------------------------------------------------------------------------------------

void CPelmRichEdit::InvokeContextMenu(CPoint screen)
{
    CMenu menu;
    if (!menu.LoadMenu(IDM_MTEXT))
        return;
    CMenu* popup = menu.GetSubMenu(0);
    OnRightMenuPopup(popup);
    // The menu runs a message loop of its own, in which the control may go away. After it, only
    // this local copy of the handle is used.
    const HWND window = m_hWnd;
    // TPM_RETURNCMD makes the call return the chosen id instead of posting it; 0 means that
    // nothing was chosen.
    const int command = popup->TrackPopupMenu(TPM_RETURNCMD | TPM_NONOTIFY, screen.x, screen.y, GetParent());
    if (command != 0)
        ::SendMessage(window, WM_COMMAND, command, 0);
}

void CPelmRichEdit::OnRightMenuPopup(CMenu* menu)
{
    constexpr int kBehindCases = 9;
    m_menuInsertPosition = kBehindCases;

    CHARRANGE selection;
    GetSel(selection);
    const bool hasSelection = selection.cpMin < selection.cpMax, canCut = hasSelection && !IsReadOnly();
    // Since canCut is part of it, a read-only text greys the field commands too.
    const bool isField = IsFieldOnlySelected() && canCut;
    // Upper and lower case are not offered for a field, as its text comes from the field and not
    // from typing.
    const bool canChangeCase = canCut && !isField && IsBehaviorAllowed(kAllowCaseChange);
    const std::pair<UINT, bool> items[] = {{ID_EDIT_UNDO, CanUndo()},
                                           {ID_EDIT_REDO, CanRedo()},
                                           {ID_MTEXT_CUT, canCut},
                                           {ID_EDIT_COPY, hasSelection},
                                           {ID_EDIT_PASTE, CanPaste()},
                                           {ID_MTEXT_UPPER_CASE, canChangeCase},
                                           {ID_MTEXT_LOWER_CASE, canChangeCase},
                                           {ID_MTEXT_UPDATE_FIELD, isField},
                                           {ID_MTEXT_FIELD_TO_TEXT, isField}};
    for (const auto& [id, isEnabled] : items)
        menu->EnableMenuItem(id, isEnabled ? MF_ENABLED : MF_GRAYED);
}
