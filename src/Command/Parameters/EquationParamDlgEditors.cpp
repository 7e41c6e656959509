// The Parameters dialog: the editors that open over cells, and the keys that lead from one to the next.
#include "Command/Parameters/EquationParamDlg.h"
#include "Command/Parameters/FormattedRealEditCtrl.h"
#include "Command/Parameters/ParameterEquationCmd.h"
#include "Command/Parameters/ParametersEquationEditorCommand.h"
#include "Command/Parameters/Resources.h"
#include "Control/DocumentSettings/UnitChooserDlg.h"
#include "MFC/App.h"
#include "Scene/Selector/Resources.h"
#include "Windows/Input.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Command/SceneDocUI.h"
#include "ZOUI/Frame/MainFrame.h"
#include "ZOUI/Resources.h"
#include "ZOUI/Util.h"

namespace {

constexpr int kNone = VEQxTreeListNodes::kNone;

} // namespace

// --- Opening ---------------------------------------------------------------------------------------------------------

bool EquationParamDlg::CreateEditor(int row, int column, bool isFromClick)
{
    // What another cell holds isn't the name of the new row.
    if (m_editing.isNaming && row != m_editing.newRow)
        RemoveEditorsAndNewRow();
    // Closes the open editor without applying it, so a caller that wants its text kept applies
    // first, as OnCellClick does. The naming state survives, and the new row is still recognized
    // below.
    RemoveEditors();
    const TQuRef<KYxScalar> parameter = m_tree.GetParameter(row);
    const bool isNewRow = m_editing.isNaming && row == m_editing.newRow;
    if (m_isReadOnly || (!parameter && !isNewRow))
        return false;
    // The new row has no parameter to ask yet. Only its name can be edited, and isNewRow is tested
    // first so that null isn't dereferenced.
    if (isNewRow ? column != PARAM_NAME : ParamCellTraits(*parameter).IsReadOnly(column))
        return false;

    // The editor stands where its cell will be.
    m_tree.SetFocusedCell({row, column});
    m_editing.parameter = parameter;
    m_editing.row = row;
    m_editing.column = column;
    const EqnElementCtx context = BuildEqnCtx(parameter);
    switch (column) {
    case PARAM_NAME:
        CreateTextEditor(context.name);
        return true;
    case PARAM_COMMENT:
        CreateTextEditor(CString(context.comment));
        return true;
    case PARAM_EQUATION:
        CreateEquationEditor(false);
        return true;
    case PARAM_UNIT:
        CreateUnitEditor(context.unit);
        // A click goes straight to the chooser, while a key leaves the button waiting to be
        // pressed. A choice puts a text editor in the button's place, so a button still there
        // means the chooser was left without one.
        if (isFromClick) {
            UnitChooserDlgDoModal();
            if (GetDlg() && m_editors.unit) // nothing was chosen
                RemoveEditors();
        }
        return true;
    case PARAM_TOLERANCE:
        CreateToleranceEditor();
        return true;
    case PARAM_KEY:
    case PARAM_EXPORT:
        CreateCheckBoxEditor(column == PARAM_KEY ? parameter->IsKeyParameter() : parameter->IsExportedParameter());
        // A click means the change itself, so it toggles and applies at once. Reached by key the
        // box only opens, and Enter or Tab applies what Space has toggled.
        if (isFromClick) {
            m_editors.checkBox->SetChecked(!m_editors.checkBox->IsChecked());
            OnParamEqnApply(true);
        }
        return true;
    }
    m_editing.parameter = nullptr;
    m_editing.row = m_editing.column = kNone;
    return false;
}

CRect EquationParamDlg::GetEditorRect(int row, int column) const
{
    // A cell cut off by the tree's edge is limited to slightly beyond it: with the control ending
    // at 300 and the cell at 340, the editor ends at 302. The result is in the dialog's
    // coordinates, as the editors are children of the dialog and not of the tree.
    CRect cell = m_tree.GetCellRect(row, column), control = m_tree.GetControlRect();
    constexpr int kOverlap = 2;
    --cell.bottom; // the line between the rows
    if (control.right < cell.right)
        cell.right = control.right + kOverlap;
    if (control.bottom < cell.bottom)
        cell.bottom = control.bottom + kOverlap;
    ::MapWindowPoints(m_tree.Handle(), m_hWnd, &cell);
    return cell;
}

// Text editors are created hidden and shown here once their font is set. They go on top because
// they share their parent with the tree they cover. All text is selected, so typing replaces it.
void EquationParamDlg::ShowEditor(CEdit& editor)
{
    CreateFont();
    editor.SetFont(&m_editorFont);
    editor.SetMargins(1, 0);
    editor.SetSel(0, -1);
    editor.ScrollCaret();
    editor.SetWindowPos(&wndTop, 0, 0, 0, 0, SWP_NOMOVE | SWP_NOSIZE | SWP_SHOWWINDOW);
    editor.SetFocus();
}

void EquationParamDlg::CreateTextEditor(const CString& text)
{
    m_editors.text = std::make_unique<QVxEquationEditCtrl>();
    m_editors.text->Create(WS_CHILD | ES_AUTOHSCROLL, GetEditorRect(m_editing.row, m_editing.column), this,
                           IDC_PARAM_TEXT_EDITOR);
    m_editors.text->SetWindowText(text);
    ShowEditor(*m_editors.text);
}

// Chooses by the parameter: a Boolean always gets the list, one with a value list gets it unless
// isPlain asks for typing, another that isn't a real number gets a text editor, and the rest get
// the value editor set up below.
void EquationParamDlg::CreateEquationEditor(bool isPlain)
{
    const KYxScalar& parameter = *m_editing.parameter;
    const bool isBoolean = parameter.GetScalarType() == KYxScalar::BooleanScalar;
    if (isBoolean || (parameter.HasValueList() && !isPlain))
        return CreateMultiValueEditor();
    const TQuRef<KYxReal> real = TQuRefCast<KYxReal>(m_editing.parameter);
    if (!real)
        return CreateTextEditor(BuildEqnCtx(m_editing.parameter).equation);
    m_editors.valueName = real->GetName();
    m_editors.valueText = real->GetEquation();
    // The tag passes the class to the lambda, and first holds arguments that only that class
    // takes: the formatted editor for exported parameters is also given the parameter.
    const auto make = [&]<class Edit>(std::type_identity<Edit>, const auto&... first) {
        m_editors.value = std::make_unique<Edit>(first..., m_fragment, m_editors.valueName, m_editors.valueText,
                                                 m_fragment->GetUnitManager(), real->GetUnit());
    };
    if (real->IsExportedParameter())
        make(std::type_identity<QVxFormattedRealEditCtrl>(), real);
    else
        make(std::type_identity<QVxRealEditCtrl>());
    QVxRealEditCtrl& editor = *m_editors.value;
    editor.SetParameter(real);
    m_editors.ruleNames = std::make_unique<SheetMetalParamResolver>();
    SetupSheetMetalParamResolver(*m_editors.ruleNames, real, editor);
    editor.SetAllowParams(false); // the dialog adds them itself
    editor.SetAllowParamRename(true);
    editor.SetAllowCopyPaste(true);
    editor.SetAllowAutoComplete(true);
    editor.SetFlyOutPresent(true);
    // These requests don't run by themselves. HasChangedRequest looks whether they hold something
    // new, and EditParameter then adds them to the same step as the text. For a user parameter
    // neither is made.
    if (!real->IsUserParameter()) {
        m_editors.toleranceRequest = MakeCounted<RVECModifyToleranceReq>(real);
        m_editors.formatRequest = MakeCounted<DimFormatOverrideReq>(real);
        editor.SetToleranceRequest(m_editors.toleranceRequest.get());
        editor.SetDimFormatOverrideRequest(m_editors.formatRequest.get());
    }
    editor.Create(WS_CHILD | ES_AUTOHSCROLL, GetEditorRect(m_editing.row, PARAM_EQUATION), this,
                  IDC_PARAM_VALUE_EDITOR);
    m_editors.command = IsForRunningCommand() ? nullptr : GetEditorCmd(); // which would end that one
    if (m_editors.command)
        m_editors.command->StartFromDialog(&editor);
    ShowEditor(editor);
}

void EquationParamDlg::CreateMultiValueEditor()
{
    constexpr int kDropped = 200;
    CRect rect = GetEditorRect(m_editing.row, PARAM_EQUATION);
    // A combo box takes its height at creation to include the dropped list, so the cell's height
    // alone would leave no room for the entries.
    rect.bottom += kDropped;
    m_editors.values = std::make_unique<CComboBox>();
    CComboBox& list = *m_editors.values;
    list.Create(WS_CHILD | WS_VISIBLE | WS_VSCROLL | CBS_DROPDOWNLIST, rect, this, IDC_PARAM_LIST_EDITOR);
    CreateFont();
    list.SetFont(&m_editorFont);
    list.SetWindowPos(&wndTop, 0, 0, 0, 0, SWP_NOMOVE | SWP_NOSIZE);
    PopulateMultiValueEditor(m_editing.parameter);
    list.SetFocus();
    list.ShowDropDown();
    if (const HCURSOR pointer = AfxGetApp()->LoadCursor(IDC_SELECT_CURSOR)) // not that of the view
        SetCursor(pointer);
}

void EquationParamDlg::CreateCheckBoxEditor(bool isChecked)
{
    constexpr int kMargin = 3;
    CRect rect = GetEditorRect(m_editing.row, m_editing.column);
    rect.DeflateRect(kMargin, kMargin);
    // Centres a square in the cell. A cell from 100 to 180 that is 20 high shrinks to 103 to 177
    // and 14 high; left is then (103 + 177 - 14) / 2 = 133, and the box ends at 147.
    const int left = (rect.left + rect.right - rect.Height()) / 2;
    m_editors.checkBox = std::make_unique<QVxCheckBoxButtonEditor>();
    m_editors.checkBox->Create({}, WS_CHILD | WS_TABSTOP | BS_OWNERDRAW,
                               {left, rect.top, left + rect.Height(), rect.bottom}, this, IDC_PARAM_VALUE_EDITOR);
    m_editors.checkBox->SetChecked(isChecked);
    ShowButton(*m_editors.checkBox);
}

void EquationParamDlg::CreateToleranceEditor()
{
    CRect rect = GetEditorRect(m_editing.row, PARAM_TOLERANCE);
    // Makes a square at the right end: a cell that ends at 180 and is 19 high gives a button from
    // 161 to 180.
    rect.left = rect.right - rect.Height();
    m_editors.tolerance = std::make_unique<QVxButtonEditor>([this] { ToleranceDlgDoModal(); });
    m_editors.tolerance->Create({}, WS_CHILD | WS_TABSTOP | BS_ICON, rect, this, IDC_PARAM_VALUE_EDITOR);
    m_editors.tolerance->SetIcon(IDI_PARAM_OPEN_TOLERANCE);
    ShowButton(*m_editors.tolerance);
}

void EquationParamDlg::CreateUnitEditor(const CString& unit)
{
    m_editors.unit = std::make_unique<QVxButtonEditor>([this] { UnitChooserDlgDoModal(); });
    m_editors.unit->Create(unit, WS_CHILD | WS_TABSTOP | BS_LEFT, GetEditorRect(m_editing.row, PARAM_UNIT), this,
                           IDC_PARAM_VALUE_EDITOR);
    CreateFont();
    m_editors.unit->SetFont(&m_editorFont);
    ShowButton(*m_editors.unit);
}

void EquationParamDlg::UnitChooserDlgDoModal()
{
    QVxUnitChooserDlg chooser(this);
    chooser.SetUnitText(BuildEqnCtx(m_editing.parameter).unit);
    if (chooser.DoModal() != IDOK || !GetDlg() || !m_editing.parameter)
        return;
    // When it is refused it waits there for a correction.
    DeleteEditors();
    // DeleteEditors, unlike RemoveEditors, leaves m_editing as it is: its row and column place the
    // text editor, and its parameter receives the unit. GetChange can read a unit only from a text
    // editor.
    CreateTextEditor(chooser.GetUnitText());
    OnParamEqnApply(true);
}

void EquationParamDlg::ShowButton(CButton& button)
{
    button.SetWindowPos(&wndTop, 0, 0, 0, 0, SWP_NOMOVE | SWP_NOSIZE | SWP_SHOWWINDOW);
    button.SetFocus();
}

void EquationParamDlg::CreateFont()
{
    if (m_editorFont.m_hObject)
        return;
    const VEQxFont application = GetApplicationFontNameAndSize();
    LOGFONTW font;
    if (application.points) {
        constexpr int kPointsPerInch = 72;
        CClientDC dc(this);
        // A negative height asks for the height of the characters, not of the whole cell: 9 points
        // at 96 dots per inch give -9 * 96 / 72 = -12.
        font.lfHeight = -application.points * dc.GetDeviceCaps(LOGPIXELSY) / kPointsPerInch;
        font.lfCharSet = DEFAULT_CHARSET;
        SetFaceName(font, application.face);
    } else {
        GetObjectW(GetStockObject(DEFAULT_GUI_FONT), sizeof font, &font);
    }
    m_editorFont.CreateFontIndirect(&font);
}

// --- Closing ---------------------------------------------------------------------------------------------------------

bool EquationParamDlg::HasActiveEditor() const
{
    return GetEditor() != nullptr;
}

void EquationParamDlg::DeleteEditors()
{
    // Taken before the exchange, after which GetEditor finds nothing. The window object lives
    // until the end of the method, as closed owns it.
    CWnd* const editor = GetEditor();
    if (!editor)
        return;
    const bool hadFocus = GetFocus() == editor || editor->IsChild(GetFocus());
    const Editors closed = std::exchange(m_editors, {}); // nobody closes them again meanwhile
    if (closed.command)
        closed.command->TerminateFromDialog();
    editor->DestroyWindow();
    // The editor is cut off from the lookup before the state of the names is deleted, so that it
    // can't reach it any more.
    if (closed.value && closed.ruleNames) {
        closed.value->SetLookupFnCtx(nullptr);
        TQuRefDeleteTarget(closed.ruleNames->m_state);
    }
    // Only if the editor had the focus; otherwise closing it would pull the focus away from where
    // the user is working.
    if (hadFocus)
        ::SetFocus(m_tree.Handle());
}

QVxParametersEquationEditorCommand* EquationParamDlg::GetEditorCmd() const
{
    const auto* command = dynamic_cast<QVxParameterEquationCmd*>(m_document->UI()->FindCommand(ID_PARAMETERS));
    return command ? command->GetEditorCmd() : nullptr;
}

bool EquationParamDlg::HasTypedText()
{
    if (!HasActiveEditor())
        return false;
    return m_editing.isNaming ? !GetEditorText().empty() : m_editing.parameter && GetChange(*m_editing.parameter);
}

void EquationParamDlg::RemoveEditors()
{
    // Has to be asked while the editor still exists. If the tree is dirty by now, an update is
    // queued as the editor closes.
    if (HasActiveEditor() && m_tree.GetDirtyFlags())
        QueueUpdate();
    DeleteEditors();
    m_editing.parameter = nullptr;
    m_editing.row = m_editing.column = kNone;
}

void EquationParamDlg::DeleteNewRowIfEmpty()
{
    // The field is reset before the row is removed, so a nested call finds nothing to remove. A
    // row that has got its parameter stays.
    const int row = std::exchange(m_editing.newRow, kNone);
    if (row != kNone && !m_tree.GetParameter(row))
        m_tree.RemoveNode(row);
}

// Throws away what was typed as well as a row that never got its parameter. It works without an
// open editor too, as OnSelectionChanged needs.
void EquationParamDlg::RemoveEditorsAndNewRow()
{
    m_editing.isNaming = false;
    DeleteNewRowIfEmpty();
    RemoveEditors();
}

// --- Mouse and keys --------------------------------------------------------------------------------------------------

LRESULT EquationParamDlg::OnCellClick(WPARAM, LPARAM clicked)
{
    // A copy, because the row is corrected below. The event goes out before anything is applied,
    // so it carries the row as the user saw it.
    VEQxCellPosition cell = *reinterpret_cast<const VEQxCellPosition*>(clicked);
    FireLeftClickUiaEvent(cell);
    const TQuRef<KYxScalar> parameter = m_tree.GetParameter(cell.node);
    // A refused value keeps its editor, and the click goes no further. The clicked parameter was
    // noted before, as applying can move it to another row.
    if (OnParamEqnApply(true).IsError() || !GetDlg())
        return TRUE;
    // The rows may have been made anew.
    if (parameter && m_tree.GetParameter(cell.node) != parameter)
        cell.node = m_tree.FindRow(parameter);
    m_tree.SetFocusedCell(cell);
    m_anchorRow = cell.node;
    EnableToleranceButtons(bool(TQuRefCast<KYxReal>(parameter)));
    CreateEditor(cell.node, cell.column, true);
    return TRUE;
}

// Names are looked for, while equations and comments get what is typed on them.
LRESULT EquationParamDlg::OnTyped(WPARAM, LPARAM typed)
{
    const VEQxCellPosition cell = *reinterpret_cast<const VEQxCellPosition*>(typed);
    return (cell.column == PARAM_EQUATION || cell.column == PARAM_COMMENT) &&
           CreateEditor(cell.node, cell.column, false);
}

LRESULT EquationParamDlg::OnSelectionChanged(WPARAM, LPARAM reached)
{
    const int row = reinterpret_cast<const VEQxCellPosition*>(reached)->node;
    const bool extends = GetKeyState(VK_SHIFT) < 0;
    if (m_tree.GetSelectedNodesCount() < 2 && !extends && GetKeyState(VK_CONTROL) >= 0) {
        m_anchorRow = row;
        return TRUE;
    }
    RemoveEditorsAndNewRow();
    std::vector<int> rowsToDeselect;
    EnforceHomogeneousSelection(extends, row, rowsToDeselect);
    for (const int each : rowsToDeselect)
        m_tree.SelectNode(each, false);
    // The row just reached is among those that don't fit, so the focus returns to the anchor.
    if (std::ranges::count(rowsToDeselect, row))
        m_tree.SetFocusedNode(m_anchorRow);
    return TRUE;
}

// Several rows are selected only among the model's parameters, or among the user's.
void EquationParamDlg::EnforceHomogeneousSelection(bool extends, int row, std::vector<int>& rowsToDeselect)
{
    const std::vector<int> selected = m_tree.GetSelectedNodes();
    const auto isSelected = [&](int each) { return std::ranges::count(selected, each) > 0; };
    const auto getKind = [this](int each) { return m_tree.IsFolder(each) ? -1 : m_tree.GetFolder(each)->builtInId; };
    if (selected.empty())
        return;
    if (!isSelected(m_anchorRow)) // it is gone, or was clicked again
        m_anchorRow = isSelected(row) ? row : selected.front();
    const int kind = getKind(m_anchorRow);
    const bool allowsSeveral = kind == ParamTreeFolder::ModelParameters || kind == ParamTreeFolder::UserParameters;
    // With Ctrl the anchor follows the row just added. With Shift it stays, so that the range
    // keeps growing from the same end.
    if (allowsSeveral && !extends && isSelected(row) && getKind(row) == kind)
        m_anchorRow = row;
    // With the anchor at 2, rows 2 and 3 among the model's parameters and row 7 among the user's,
    // only row 7 is handed back. When the anchor is of another kind, every selected row but the
    // anchor is.
    std::ranges::copy_if(selected, std::back_inserter(rowsToDeselect),
                         [&](int each) { return each != m_anchorRow && (!allowsSeveral || getKind(each) != kind); });
}

void EquationParamDlg::GetNextEditorCell(int& row, int& column, bool up, bool down, bool back, bool forward) const
{
    if (back)
        column = m_tree.GetPreVisibleColumnIndex(column);
    if (forward)
        column = m_tree.GetNextVisibleColumnIndex(column);
    if (!up && !down)
        return;
    // Rows without a parameter are skipped, and getting the same row again means the end. From row
    // 2, with a folder at 3 and a parameter at 4, down gives 4; if only folders follow, row stays
    // as it was.
    int next = row, last;
    do {
        last = next;
        next = up ? m_tree.GetPreVisibleNode(last) : m_tree.GetNextVisibleNode(last);
    } while (next != last && !m_tree.GetParameter(next));
    if (next != last)
        row = next;
}

// The nearest cell in that direction that has an editor.
bool EquationParamDlg::GetNextEditor(int row, int column, bool up, bool down, bool back, bool forward)
{
    // Goes on past cells that refuse an editor until the position no longer changes. The editor
    // isn't opened as from a click, so arriving at a check box doesn't toggle it and arriving at a
    // unit doesn't open the chooser.
    for (VEQxCellPosition last;;) {
        last = {row, column};
        GetNextEditorCell(row, column, up, down, back, forward);
        if (last == VEQxCellPosition{row, column})
            return false;
        if (CreateEditor(row, column, false))
            return true;
    }
}

BOOL EquationParamDlg::PreTranslateMessage(MSG* message)
{
    // The keys of a dialog that was opened from here come by as well.
    const bool isMine = message->hwnd == m_hWnd || ::IsChild(m_hWnd, message->hwnd);
    if (message->message == WM_RBUTTONDOWN && m_editors.text && message->hwnd == m_editors.text->m_hWnd)
        return TRUE; // what is selected in it stays so
    if (message->message != WM_KEYDOWN || !isMine)
        return QVxDialog::PreTranslateMessage(message);
    const UINT key = UINT(message->wParam);
    if (m_tree.IsFindFocused()) {
        if (key != VK_RETURN)
            return QVxDialog::PreTranslateMessage(message);
        ::SetFocus(m_tree.Handle()); // to what was found, not to "Done"
        return TRUE;
    }
    if (!HasActiveEditor())
        return (GetKeyState(VK_CONTROL) < 0 && OnControlKey(key)) || QVxDialog::PreTranslateMessage(message);
    if (m_editors.value && m_editors.value->IsAutoCompleteDropDownActive())
        return QVxDialog::PreTranslateMessage(message);
    return OnEditorKey(key) || QVxDialog::PreTranslateMessage(message);
}

// Other keys stay with the view, as Space or an arrow would press a button editor here.
void EquationParamDlg::OnKeyInView(UINT key)
{
    if (key == VK_RETURN || key == VK_ESCAPE)
        OnEditorKey(key);
}

bool EquationParamDlg::OnControlKey(UINT key)
{
    switch (key) {
    case 'A':
        return true; // not all rows at once
    case 'C':        // else the main window copies what is selected in the model
        // Only with the focus in the tree. Sent directly to its window, the key skips
        // PreTranslateMessage and so doesn't come back here.
        if (::GetFocus() != m_tree.Handle())
            return false;
        ::SendMessage(m_tree.Handle(), WM_KEYDOWN, key, 0);
        return true;
    case 'F':
        m_tree.SetFindFocus();
        return true;
    case 'Z':
    case 'Y':
        ZOxUtil::GetMainFrameWindow()->SendMessage(WM_COMMAND, key == 'Z' ? UINT(ID_EDIT_UNDO) : UINT(ID_EDIT_REDO));
        return true;
    }
    return false;
}

// Toggles a check box without applying it, unlike a click. False means that no button editor is
// open, so the key stays with the text or goes on to the next row.
bool EquationParamDlg::PressButtonEditor()
{
    if (m_editors.checkBox)
        m_editors.checkBox->SetChecked(!m_editors.checkBox->IsChecked());
    else if (m_editors.tolerance)
        ToleranceDlgDoModal();
    else if (m_editors.unit)
        UnitChooserDlgDoModal();
    else
        return false;
    return true;
}

bool EquationParamDlg::OnEditorKey(UINT key)
{
    // In an open list the keys choose.
    if (m_editors.values && m_editors.values->GetDroppedState() && key != VK_TAB)
        return false;
    if (m_editors.values && (key == VK_UP || key == VK_DOWN))
        return false;
    const bool isControl = GetKeyState(VK_CONTROL) < 0, hasText = m_editors.text || m_editors.value || m_editors.values;
    switch (key) {
    case 'C': // a button has no text of its own
        if (isControl && !hasText)
            OnCopyParameterName();
        return isControl && !hasText;
    case 'Z':
    case 'Y': // never a step of the model, which would close the editor
        // Swallowed only if the text has nothing to undo; otherwise the key goes on to the edit
        // control.
        return isControl && hasText && !::SendMessage(::GetFocus(), EM_CANUNDO, 0, 0);
    case VK_SPACE:
    case VK_LEFT:
    case VK_RIGHT:
        return PressButtonEditor();
    case VK_RETURN:
        if (!ProcessCustomValue())
            OnParamEqnApply(true);
        return true;
    case VK_ESCAPE:
        RemoveEditorsAndNewRow();
        return true;
    case VK_UP:
    case VK_DOWN:
        // Up and down press a button editor, so only Tab leads on from there. From a text or value
        // editor they go on to another row.
        if (PressButtonEditor())
            return true;
        [[fallthrough]];
    case VK_TAB: {
        // Noted before the apply, which clears these fields when it closes the editor.
        TQuRef<KYxScalar> parameter = m_editing.parameter;
        const int column = m_editing.column;
        int row = m_editing.row;
        if (OnParamEqnApply(false).IsError() || !GetDlg())
            return true;
        if (!parameter)
            parameter = m_lastCreated; // the row has just got it
        const bool isBack = GetKeyState(VK_SHIFT) < 0, isTab = key == VK_TAB;
        if (m_tree.GetParameter(row) != parameter) // it may be one of a group, where the user goes on
            row = m_tree.FindRow(parameter);
        const bool hasNext =
            row != kNone && GetNextEditor(row, column, key == VK_UP, key == VK_DOWN, isTab && isBack, isTab && !isBack);
        // When no further editor is found, Tab and Down leave for the Help button, while after Up
        // the focus stays where closing the editor has put it.
        if (!hasNext && key != VK_UP)
            GetDlgItem(IDC_PARAM_HELP)->SetFocus();
        return true;
    }
    }
    return false;
}
