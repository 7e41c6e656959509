/*
 * Ties the inputs of an interactor to the controls of its dialog in both directions, for plain
 * fields as well as for cells in table rows. Events of the inputs arrive in OnUIInitialUpdated,
 * OnUpdate and OnUIDisconnect and end as changes to controls; messages of the dialog arrive in
 * OnCmdMsg, the child control handlers, OnItemFocused and OnItemChanged and end as calls on the
 * inputs. FindCell and FindBindingControl translate between a cell's window and its row and
 * column. m_isFollowing is set while a table control is filled from its input, so that the
 * activation of rows isn't reported back.
 */
#include "Command/Input/Panel/UIPanel.h"

#include "Command/Input/Panel/Table.h"
#include "Command/Input/Panel/TableEventArgs.h"
#include "Command/Input/Triad.h"
#include "Command/Input/WAxRVECState.h"
#include "Control/Hosted/RealEditContext.h"
#include "Control/Hosted/UIMSelectButton.h"
#include "JAx/ScopedFlag.h"
#include "Pravik/RealEditWnd.h"
#include "Windows/Controls/ListBox.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Interaction/InputFactory.h"
#include "ZOUI/Interaction/Interactor.h"
#include "ZOUI/Interaction/RvecControllerMgr.h"
#include "ZOUI/Interaction/RvecDataSource.h"
#include "ZOUI/Interaction/Select.h"
#include "ky/Part/Part.h"

#include <algorithm>

QVxUIPanel::QVxUIPanel(WAxInteractor* interactor, std::wstring name, UINT templateId, bool clearsBrowserSelection)
    : WAxUIPanel(interactor, std::move(name), templateId)
{
    // A panel can be made without an interactor; it then has help ID 0.
    SetHelpId(interactor ? interactor->GetHelpContextId() : 0);
    ClearsBrowserSelection(clearsBrowserSelection);
    RegisterFactory(QVxUIMSelectButtonFactory::Get());
}

QVxUIPanel::~QVxUIPanel()
{
    // Closing here, and not in the base destructor, lets virtual calls made on the way still reach
    // the overrides of this class. The factory registered in the constructor is withdrawn after
    // that.
    Close();
    UnregisterFactory(QVxUIMSelectButtonFactory::Get());
}

ZOxSceneDoc* QVxUIPanel::GetDocumentHandle() const
{
    // Null without an interactor; MakeValueEdit then leaves its field as it is.
    return Interactor() ? Interactor()->SceneDoc() : nullptr;
}

JEVxBuiltInPresetUnits QVxUIPanel::GetDocumentUnits()
{
    return GetDocumentPresetUnits(GetSceneDoc());
}

void QVxUIPanel::GetHUDPosition(double& vertical, double& horizontal)
{
    PkGePoint3d point;
    GetHUDModelPosition(point);
    ComputeHUDScreenPosition(vertical, horizontal, GetSceneDoc(), point);
}

// --- Inputs and their controls ---------------------------------------------------------------------------------------

WAxInput* QVxUIPanel::FindBindingInput(const JEVxWnd* control, uint32_t* dimension) const
{
    // Direct bindings of the base come first. A control is looked for among the table cells when
    // the base knows no input for it.
    if (WAxInput* input = WAxUIPanel::FindBindingInput(control, dimension))
        return input;
    WAxTableCellPosition cell;
    const WAxTable* table = control ? FindCell(*control, cell) : nullptr;
    // A cell stands for one value, so the dimension is 0, also when nothing is found.
    if (dimension)
        *dimension = 0;
    // Null for a control outside the tables, and also for a cell that holds plain text without an
    // input.
    return table ? table->GetInput(cell) : nullptr;
}

JEVxWnd* QVxUIPanel::FindBindingControl(const WAxInput* input, uint32_t dimension) const
{
    if (JEVxWnd* control = WAxUIPanel::FindBindingControl(input, dimension))
        return control;
    // An input in a cell isn't bound by the base, so each table is asked for its position. The
    // test against input keeps a table from being searched for itself.
    for (const WAxInput* each : Interactor()->Inputs())
        if (const auto* table = dynamic_cast<const WAxTable*>(each); table && table != input) {
            const WAxTableCellPosition cell = table->FindInput(input);
            // The base version is named on purpose: the override would go through all the tables
            // again for each table without a control.
            const auto* control = dynamic_cast<const Table*>(WAxUIPanel::FindBindingControl(table));
            if (control && table->IsValidPosition(cell))
                return control->GetControl(cell.row, cell.column);
        }
    return nullptr;
}

void QVxUIPanel::OnUIInitialUpdated(WAxInput& input)
{
    WAxUIPanel::OnUIInitialUpdated(input);
    if (auto* triad = dynamic_cast<WAxTriad*>(&input))
        OnTriadUIInitialized(*triad);
    else if (auto* table = dynamic_cast<WAxTable*>(&input)) {
        // The table gets its own call first, so that ShowTable copies the rows as they stand after
        // it.
        table->OnUIInitialUpdated();
        if (auto* control = dynamic_cast<Table*>(FindBindingControl(table)))
            ShowTable(*table, *control);
    }
}

void QVxUIPanel::OnUIDisconnect(WAxInput& input)
{
    // The states and shared values of a triad refer to its fields, so these links are cut before
    // the base disconnects the input.
    if (auto* triad = dynamic_cast<WAxTriad*>(&input))
        OnTriadDisconnect(*triad);
    WAxUIPanel::OnUIDisconnect(input);
}

void QVxUIPanel::OnUpdate(WAxInput& input, WAxInputView* source, WAxEventArgs& args)
{
    // The table control follows the change first; the base then gets the same event, for tables as
    // for other inputs.
    if (auto* table = dynamic_cast<WAxTable*>(&input))
        if (auto* control = dynamic_cast<Table*>(FindBindingControl(table)))
            OnTableChanged(*table, *control, args);
    WAxUIPanel::OnUpdate(input, source, args);
}

// --- Triads ----------------------------------------------------------------------------------------------------------

void QVxUIPanel::OnTriadUIInitialized(WAxTriad& triad)
{
    // With three dimensions, 0, 1 and 2 are asked for in turn; one that has no control in the
    // panel is passed over.
    for (uint32_t dimension = 0; dimension < triad.Dimensions(); ++dimension)
        if (JEVxWnd* control = FindBindingControl(&triad, dimension))
            BindField(triad, dimension, *control);
}

void QVxUIPanel::OnTriadDisconnect(WAxTriad& triad)
{
    if (!triad.GetTriadView())
        return;
    // Undoes both ways in which BindField may have tied a field, without asking which was taken:
    // the own state is dropped, and a shared value forgets the dialog's window.
    for (uint32_t dimension = 0; dimension < triad.Dimensions(); ++dimension) {
        triad.SetRvecState(nullptr, dimension);
        const ZOxRvecControllerMgr* values = triad.RvecControllerMgr();
        if (ZOxSynchronizedRvecs* value = values ? values->MatchingRvec({&triad, dimension}) : nullptr)
            value->SetDialogWnd(nullptr);
    }
}

// A value that has a field in the toolbar too is kept in step there.
void QVxUIPanel::BindField(WAxTriad& triad, uint32_t dimension, JEVxWnd& control)
{
    MakeValueEdit(triad, dimension, control);
    SetRecentValues(triad, dimension, control);
    const ZOxRvecControllerMgr* values = triad.RvecControllerMgr();
    // One or the other: a shared value is given this window, and without one the triad gets a
    // state of its own for the dimension.
    if (ZOxSynchronizedRvecs* value = values ? values->MatchingRvec({&triad, dimension}) : nullptr)
        value->SetDialogWnd(&control);
    else
        triad.SetRvecState(std::make_unique<QVxWAxRVECState>(&control, triad, dimension), dimension);
}

// Unless the panel has given the field one of its own kind.
void QVxUIPanel::MakeValueEdit(WAxTriad& triad, uint32_t dimension, JEVxWnd& control) const
{
    auto* window = dynamic_cast<JEVxRealEditWnd*>(&control);
    const ZOxSceneDoc* document = GetSceneDoc();
    const TQuRef<KYxComponent> component = document ? KYxComponent::Of(document->GetTQuDb()) : nullptr;
    // The order matters: Initialize changes the field and comes last, after it's certain that this
    // is a value edit without a parser and that the document has a component. Any failure leaves
    // the field as it was.
    if (!window || window->GetRealParser() || !component ||
        !QVxRealEditContext::Initialize(window, component->GetFragment(), component->GetUnitManager(), {},
                                        QVxRealEditCtrlBase::Number))
        return;
    QVxModifierField(&triad, dimension).Describe(*QVxWAxRVECState::GetEditOf(window));
    // Text that was there before the parser hasn't been read by it, so the parser is told of a
    // change. An empty field has nothing to read.
    if (window->GetWindowTextLength() > 0)
        window->GetRealParser()->OnChange();
}

void QVxUIPanel::SetRecentValues(const WAxTriad& triad, uint32_t dimension, JEVxWnd& control)
{
    std::wstring key1, key2;
    // Other kinds of control, and dimensions for which the triad gives no keys, go without recent
    // values.
    if (auto* edit = dynamic_cast<JEVxRealEditWnd*>(&control); edit && triad.GetMRUKeys(dimension, key1, key2))
        edit->SetMRUNames(key1, key2);
}

// --- From the dialog -------------------------------------------------------------------------------------------------

BOOL QVxUIPanel::OnCmdMsg(UINT id, int code, void* extra, AFX_CMDHANDLERINFO* info)
{
    const UINT notification = LOWORD(code);
    // MFC packs the message into the high word of code and the notification into the low one. With
    // info set it merely asks whether there is a handler, and no event may be sent for that.
    const bool isClick = HIWORD(code) == WM_NOTIFY && !info && extra &&
                         (notification == JEVXN_TABLE_BUTTON || notification == JEVXN_TABLE_CELL);
    auto* control = isClick ? dynamic_cast<Table*>(GetItem(int(id))) : nullptr;
    // A table control bears the name of its input, which is how the input is found.
    if (auto* table = control ? dynamic_cast<WAxTable*>(Interactor()->Input(control->GetName())) : nullptr) {
        // For WM_NOTIFY, extra is an AFX_NOTIFY. Its header is the start of the larger
        // notification that also holds row and column, hence the cast.
        const auto* header = static_cast<AFX_NOTIFY*>(extra)->pNMHDR;
        const auto& click = *reinterpret_cast<const JEVxTableNotification*>(header);
        const WAxTableCellPosition cell{click.row, click.column};
        // Taken before the event goes out, because a command that hears of the click may close and
        // destroy the panel.
        const uint64_t serial = GetSerial();
        if (notification == JEVXN_TABLE_BUTTON)
            Interactor()->CallInputEventSink(table, WAxTableCellButtonClickedArgs(*table, cell));
        else
            Interactor()->CallInputEventSink(table, WAxTableCellClickedArgs(*table, cell));
        // The panel is gone, so no member may be touched, not even by the call to the base. TRUE
        // stops the routing of the message here.
        if (!SerialNumber::IsAlive(serial))
            return TRUE;
    }
    return WAxUIPanel::OnCmdMsg(id, code, extra, info);
}

int QVxUIPanel::OnInitChildControl(JEVxWndContainer* container, JEVxWnd* control)
{
    // The search ends with the first part that answers 1; later ones aren't asked.
    // OnInitNewControl gets what no part has taken, and if it declines too, a row isn't prepared
    // for values.
    const bool isTaken = std::ranges::any_of(
        GetSubPanels(), [&](WAxUISubPanel* part) { return part->OnInitChildControl(container, control) == 1; });
    if (!isTaken && !OnInitNewControl(container, control))
        return 0;
    auto* table = dynamic_cast<Table*>(container);
    const auto* row = dynamic_cast<JEVxTableRow*>(control);
    // For a row the answer is 1 when the table control has a table as its input and 0 when not;
    // other controls that were taken give 1.
    return row && table ? OnInitTableRow(table, GetTableOf(table), table->IndexOfRow(row)) : 1;
}

int QVxUIPanel::OnRemoveChildControl(JEVxWndContainer* container, JEVxWnd* control)
{
    auto* table = dynamic_cast<Table*>(container);
    const auto* row = dynamic_cast<JEVxTableRow*>(control);
    return row && table ? OnRemoveTableRow(table, GetTableOf(table), table->IndexOfRow(row)) : 1;
}

int QVxUIPanel::OnActivateChildControl(JEVxWndContainer* container, JEVxWnd* control)
{
    auto* table = dynamic_cast<Table*>(container);
    const auto* row = dynamic_cast<JEVxTableRow*>(control);
    if (!row || !table)
        return 1;
    WAxTable* input = GetTableOf(table);
    const int index = table->IndexOfRow(row);
    const bool isActivated = OnActivateTableRow(table, input, index);
    // Tells the input of a row that was activated in the control. While ShowTable or
    // OnTableChanged is at work the activation comes from the input itself and would only be sent
    // back to it.
    if (input && !m_isFollowing)
        input->_ActivateRow(this, index, {});
    return isActivated;
}

int QVxUIPanel::OnDeactivateChildControl(JEVxWndContainer* container, JEVxWnd* control)
{
    auto* table = dynamic_cast<Table*>(container);
    const auto* row = dynamic_cast<JEVxTableRow*>(control);
    return row && table ? OnDeactivateTableRow(table, GetTableOf(table), table->IndexOfRow(row)) : 1;
}

void QVxUIPanel::OnItemFocused(JEVxWnd& item)
{
    // The base may run code that destroys the panel or just the item, so both are checked before
    // either is used again.
    const uint64_t serial = GetSerial(), itemSerial = item.GetSerial();
    WAxUIPanel::OnItemFocused(item);
    if (!SerialNumber::IsAlive(serial) || !SerialNumber::IsAlive(itemSerial) || !dynamic_cast<JEVxEdit*>(&item))
        return;
    WAxTableCellPosition cell;
    // Focus that returns to the cell already being edited doesn't begin the edit anew.
    if (WAxTable* table = FindCell(item, cell); table && table->GetEditingCellPos() != cell)
        table->_BeginEditCell(this, cell);
}

void QVxUIPanel::OnItemChanged(JEVxWnd& item, UINT code)
{
    WAxTableCellPosition cell;
    // Windows sends EN_CHANGE for text set by the program too, so changes that come while the
    // panel is showing values aren't taken as typed.
    WAxTable* table = code == EN_CHANGE && !IsShowing() ? FindCell(item, cell) : nullptr;
    // A cell with an input of its own is handled by the base like any field. What goes on from
    // here is plain text, which the table keeps itself.
    if (!table || table->GetInput(cell)) {
        WAxUIPanel::OnItemChanged(item, code);
        return;
    }
    CString text;
    item.GetWindowText(text);
    const uint64_t serial = GetSerial();
    table->_SetCellValue(this, cell, text, false);
    // Setting the value may have destroyed the panel, or closed its window while the object lives
    // on; the buttons are updated if both are still there.
    if (SerialNumber::IsAlive(serial) && m_hWnd)
        UpdateOKApply();
}

// --- Tables ----------------------------------------------------------------------------------------------------------

WAxTable* QVxUIPanel::GetTableOf(const Table* control) const
{
    // The base version looks at direct bindings. The override would come back here by way of
    // FindCell and never end for an unbound control.
    return dynamic_cast<WAxTable*>(WAxUIPanel::FindBindingInput(control));
}

WAxTable* QVxUIPanel::FindCell(const JEVxWnd& control, WAxTableCellPosition& cell) const
{
    // A cell's control is owned by its row and the row by the table; any other chain of owners
    // means that the control isn't in a table.
    const auto* row = dynamic_cast<JEVxTableRow*>(control.GetOwner());
    const auto* table = row ? dynamic_cast<Table*>(row->GetOwner()) : nullptr;
    WAxTable* input = table ? GetTableOf(table) : nullptr;
    if (!input)
        return nullptr;
    cell.row = table->IndexOfRow(row);
    // The column is found by comparing windows: for the control of the third cell the loop stops
    // at column 2. When null is returned, cell may have been changed and means nothing. A row that
    // the input doesn't have also gives null.
    for (cell.column = 0; cell.column < input->GetColumnCount(); ++cell.column)
        if (row->GetCell(cell.column) == &control)
            return input->IsValidPosition(cell) ? input : nullptr;
    return nullptr;
}

bool QVxUIPanel::ForEachTriad(Table* control, WAxTable* table, int row,
                              const std::function<void(WAxTriad&, JEVxWnd&)>& action) const
{
    if (!control || !table)
        return false;
    // While m_isRowGone is set, the input has dropped the row but the control hasn't. If row 2 is
    // deleted, index 2 in the input already means the former row 3, whose triads mustn't be
    // touched, so the loop does nothing and the answer is still true.
    for (int column = 0; column < table->GetColumnCount() && !m_isRowGone; ++column) {
        auto* triad = dynamic_cast<WAxTriad*>(table->GetInput({row, column}));
        // Columns without a triad, or whose cell has no control, are left out.
        if (JEVxWnd* cell = triad ? control->GetControl(row, column) : nullptr)
            action(*triad, *cell);
    }
    return true;
}

bool QVxUIPanel::OnInitTableRow(Table* control, WAxTable* table, int row)
{
    return ForEachTriad(control, table, row, [this](WAxTriad& triad, JEVxWnd& cell) {
        MakeValueEdit(triad, 0, cell);
        // A triad shared by the rows already has its state from the first of them; making another
        // would replace the one in use.
        if (!triad.GetRvecState(0))
            triad.SetRvecState(std::make_unique<QVxWAxRVECState>(&cell, triad, 0), 0);
    });
}

bool QVxUIPanel::OnRemoveTableRow(Table* control, WAxTable* table, int row)
{
    return ForEachTriad(control, table, row, [](WAxTriad& triad, JEVxWnd& cell) {
        // The state of a shared triad may already point to the field of another row. It lets go of
        // the edit only if that is the one being removed.
        if (QVxWAxRVECState* state = triad.GetRvecState(0);
            state && state->GetEdit() == QVxWAxRVECState::GetEditOf(&cell))
            state->SetEdit(nullptr);
    });
}

bool QVxUIPanel::OnActivateTableRow(Table* control, WAxTable* table, int row)
{
    return ForEachTriad(control, table, row, [](WAxTriad& triad, JEVxWnd& cell) {
        SetRecentValues(triad, 0, cell);
        // A triad that the rows share has its field in the active one.
        if (QVxWAxRVECState* state = triad.GetRvecState(0))
            state->SetEdit(QVxWAxRVECState::GetEditOf(&cell));
    });
}

bool QVxUIPanel::OnDeactivateTableRow(Table* control, WAxTable* table, int row)
{
    // Leaving a row commits the recent value of each of its triads. The state keeps its edit,
    // which the activation of another row or the removal of this one changes.
    return ForEachTriad(control, table, row, [](WAxTriad& triad, JEVxWnd&) {
        if (QVxWAxRVECState* state = triad.GetRvecState(0))
            state->CommitMRUValue();
    });
}

// --- What the table control shows ------------------------------------------------------------------------------------

namespace {
const wchar_t* GetItemClassFor(const WAxTableColumnDef& column)
{
    const WAxInput* shared = column.Input();
    // An input shared by the whole column tells its type itself; otherwise the column's definition
    // names it.
    const std::wstring type = shared ? shared->Type() : column.InputType();
    if (type == WAxSelect::SelectTypeFactory()->Type())
        return JEVxItemClass::SelectButton;
    if (type == L"Choice")
        return JEVxItemClass::ComboBox;
    if (type == L"Switch")
        return JEVxItemClass::Button;
    // A column without a type holds plain text. Any type not named above is taken for a value to
    // be measured.
    return type.empty() ? JEVxItemClass::Edit : JEVxItemClass::RealEdit;
}
} // namespace

void QVxUIPanel::ShowTable(WAxTable& table, Table& control)
{
    const JAxScopedFlag following(m_isFollowing);
    // A panel that wants other controls in its cells has set the columns already.
    if (control.GetColumns().empty()) {
        std::vector<JEVxTable::Column> columns;
        for (const WAxTableColumnDef& column : table.GetColumnDefs())
            columns.push_back({column.GetName(), GetItemClassFor(column), 0});
        control.SetColumns(std::move(columns));
    }
    // Rows go in from 0 upward, so that each lands at the index it has in the input. The active
    // one is set last, when it's certain to exist.
    for (int row = 0; row < table.GetRowCount(); ++row)
        ShowRow(table, control, row);
    control.ActivateRow(table.GetActiveRowIndex());
}

void QVxUIPanel::ShowRow(WAxTable& table, Table& control, int row)
{
    std::vector<CString> texts;
    for (int column = 0; column < table.GetColumnCount(); ++column) {
        // A select button carries the name of its column as its caption, whatever the cell's value
        // is. The check goes by the control's columns, since a panel may have set these itself; it
        // needs at least as many of them as the input has.
        const bool isSelect = control.GetColumns().at(column).itemClass == JEVxItemClass::SelectButton;
        texts.push_back(isSelect ? table.GetColumnName(column) : table.GetCellValue({row, column}));
    }
    control.InsertRow(row, texts);
    // A second pass, because the cells have controls only once the row is inserted. Cells without
    // an input got their text with the row.
    for (int column = 0; column < table.GetColumnCount(); ++column)
        if (WAxInput* input = table.GetInput({row, column}))
            ShowCell(table, control, {row, column}, WAxDialogRequestEventArgs(input));
}

void QVxUIPanel::ShowCell(WAxTable& table, Table& control, const WAxTableCellPosition& cell, const WAxEventArgs& args)
{
    JEVxWnd* item = control.GetControl(cell.row, cell.column);
    if (!item)
        return;
    WAxInput* input = table.GetInput(cell);
    if (input)
        Show(*input, 0, *item, args);
    // An input that all rows share shows the active one.
    const bool isShared = table.GetColumnDefs().at(cell.column).InputState() == WAxColInputState::Shared;
    // Show has done the work for an input of the cell's own and for a shared one in the active
    // row. With three rows and row 1 active, a shared column goes on from here for rows 0 and 2,
    // which show the values the table keeps for them.
    if (input && (!isShared || cell.row == table.GetActiveRowIndex()))
        return;
    const std::wstring text = table.GetCellValue(cell);
    const std::wstring& itemClass = control.GetColumns().at(cell.column).itemClass;
    // The table keeps text for each kind of cell: "1" is a set check mark, and "2" selects the
    // third entry of a combo box. An empty text becomes -1, which clears the selection.
    if (itemClass == JEVxItemClass::Button)
        item->SendMessage(BM_SETCHECK, text == L"1");
    else if (itemClass == JEVxItemClass::ComboBox)
        item->SendMessage(CB_SETCURSEL, text.empty() ? -1 : std::wcstol(text.c_str(), nullptr, 10));
    else if (itemClass != JEVxItemClass::SelectButton)
        item->SetWindowTextW(text, false);
}

void QVxUIPanel::OnTableChanged(WAxTable& table, Table& control, const WAxEventArgs& args)
{
    const JAxScopedFlag following(m_isFollowing);
    if (const auto* inserted = dynamic_cast<const WAxTableRowInsertedEventArgs*>(&args))
        ShowRow(table, control, inserted->InsertedRowIndex());
    else if (const auto* deleted = dynamic_cast<const WAxTableRowDeletedEventArgs*>(&args)) {
        // Covers the callbacks for the row that come while the control deletes it; see
        // ForEachTriad.
        const JAxScopedFlag gone(m_isRowGone);
        control.DeleteRow(deleted->DeletedRowOriginIndex());
    } else if (args.Event() == WAxEventArgs::ActiveRowChanged)
        control.ActivateRow(table.GetActiveRowIndex());
    else if (const auto* changed = dynamic_cast<const WAxTableCellValueChangedEventArgs*>(&args)) {
        // Null for a cell of plain text; ShowCell then passes over the event made here and shows
        // the text.
        WAxInput* input = table.GetInput(changed->EditingCell());
        ShowCell(table, control, changed->EditingCell(), WAxDialogRequestEventArgs(input));
    } else if (const auto* state = dynamic_cast<const WAxTableCellValueStateChangedEventArgs*>(&args)) {
        const WAxTableCellPosition& cell = state->EditingCell();
        // Just edits can show an error; for other controls in the cell a change of validity is
        // passed over.
        if (auto* edit = dynamic_cast<JEVxEdit*>(control.GetControl(cell.row, cell.column)))
            edit->SetState(state->IsValid() ? JEVxEdit::Normal : JEVxEdit::Error);
    } else if (const auto* child = dynamic_cast<const WAxTableChildEventArgs*>(&args))
        ShowCell(table, control, child->Cell(), child->ChildEventArgs());
}
