/*
 * Keeps a table whose texts live in a primitive table and whose cells can be tied to inputs of the
 * interactor, either one shared by all rows of a column or one for each row. Calls from the
 * program pass the interactor's view to the methods with an underscore, which change the primitive
 * table, bring the inputs in line and notify the views. In the other direction a small view of the
 * table listens to the inputs, and OnChangeFromChild carries their texts and activations into the
 * cells. While the table itself sets an input, that view is deaf, so the value doesn't come back
 * as a change. ImportProperties replays a recorded state by its differences.
 */
#include "Command/Input/Panel/Table.h"

#include "Command/Input/Panel/TableEventArgs.h"
#include "JAx/ScopedFlag.h"
#include "ZOUI/Interaction/Choice.h"
#include "ZOUI/Interaction/InputFactory.h"
#include "ZOUI/Interaction/Interactor.h"
#include "ZOUI/Interaction/Journal.h"
#include "ZOUI/Interaction/Select.h"

// The columns are moved into m_columns and read from there for m_table, so m_columns must be
// declared before m_table. The name is moved only after the base has had it.
WAxTable::WAxTable(WAxInteractor* interactor, std::wstring name, WAxTableColumnDefs columns)
    : WAxInput(interactor, name, {}, TableInput), m_columns(std::move(columns)),
      m_table(std::move(name), m_columns.ToPrimitveDefs())
{
    for (const WAxTableColumnDef& column : m_columns) {
        std::unique_ptr<WAxTableColInputBase> inputs;
        if (column.InputState() == WAxColInputState::Shared)
            inputs = std::make_unique<WAxTableColShareInput>(column.Input());
        else
            inputs = std::make_unique<WAxTableColPerRowInput>();
        // Columns without any input get an entry too, so later calls of at() with the name of a
        // column find one. The names must differ, as a second column of the same name would be
        // ignored.
        m_inputs.try_emplace(column.GetName(), std::move(inputs));
    }
}

namespace {
WAxInputTypeFactory s_tableTypeFactory(L"Table");
} // namespace

WAxInputTypeFactory* WAxTable::TableTypeFactory()
{
    return &s_tableTypeFactory;
}

std::wstring WAxTable::Type() const
{
    return TableTypeFactory()->Type();
}

WAxTable* WAxTable::MakeFromTableFactory(const std::wstring& factory, WAxInteractor* interactor,
                                         const std::wstring& name, WAxTableColumnDefs columns)
{
    auto* table = new WAxTable(interactor, name, std::move(columns));
    table->m_factory = factory;
    return table;
}

WAxInputView* WAxTable::InteractorView() const
{
    return Interactor() ? Interactor()->GetInteractorView() : nullptr;
}

void WAxTable::_NotifyOfChange(WAxInputView* view, WAxEventArgs& args, uint32_t kinds)
{
    UpdateAllViews(view, kinds, args);
}

// --- From the program -----------------------------------------------------------------------------------------------

const WAxTableRowItem* WAxTable::AddRow(const std::vector<std::wstring>& texts)
{
    return InsertRow(GetRowCount(), texts);
}

const WAxTableRowItem* WAxTable::InsertRow(int index, const std::vector<std::wstring>& texts)
{
    return _InsertRow(InteractorView(), index, texts);
}

bool WAxTable::DeleteRow(int index)
{
    return _DeleteRow(InteractorView(), index);
}

bool WAxTable::DeleteAllRows()
{
    return _DeleteAllRows(InteractorView());
}

bool WAxTable::ActivateRow(int index, const WAxTableCellPosition& cell)
{
    return _ActivateRow(InteractorView(), index, cell);
}

bool WAxTable::ActivateRow(const WAxTableRowItem& row, int column)
{
    // The row may start editing at once: a valid column makes the cell valid, any other just
    // activates the row.
    const int index = IndexOfRow(&row);
    return ActivateRow(index, {index, column});
}

bool WAxTable::HighlightRow(int index)
{
    return _HighlightRow(InteractorView(), index);
}

bool WAxTable::BeginEditCell(const WAxTableCellPosition& cell)
{
    return _BeginEditCell(InteractorView(), cell);
}

bool WAxTable::EndEditCell()
{
    return _EndEditCell(InteractorView());
}

bool WAxTable::SetCellValue(const WAxTableCellPosition& cell, const std::wstring& text)
{
    // The change doesn't come from the input of the cell, so the input has to be given the text as
    // well.
    return _SetCellValue(InteractorView(), cell, text, true);
}

bool WAxTable::SetCellValueState(const WAxTableCellPosition& cell, bool isValid)
{
    return _SetCellValueState(InteractorView(), cell, isValid);
}

// --- Rows -----------------------------------------------------------------------------------------------------------

const WAxTableRowItem* WAxTable::_InsertRow(WAxInputView* view, int index, const std::vector<std::wstring>& texts)
{
    return _CreateInputForNewRowAndNotify(view, m_table.InsertRow(index, texts));
}

const WAxTableRowItem* WAxTable::_InsertRow(WAxInputView* view, int index, const WAxTableRowItem& copied)
{
    return _CreateInputForNewRowAndNotify(view, m_table.InsertRowFromExisting(index, copied));
}

const WAxTableRowItem* WAxTable::_CreateInputForNewRowAndNotify(WAxInputView* view, const WAxTableRowItem* row)
{
    // Null means that the primitive table has refused the row; then no inputs are made and nobody
    // is notified.
    if (!row)
        return nullptr;
    // The inputs come first, then their values, then the event, so that listeners find a complete
    // row.
    CreateInputsOfRow(row->GetInternalName());
    for (int column = 0; column < GetColumnCount(); ++column)
        SetValueToInput(GetInput(*row, column), row->GetCells()[column].text);
    WAxTableRowInsertedEventArgs args(*this, *row);
    _NotifyOfChange(view, args);
    return row;
}

bool WAxTable::_DeleteRow(WAxInputView* view, int index)
{
    // The removed row is held until the end, because its name is needed to find its inputs and the
    // event refers to it. The index may already belong to the row that came after it.
    const std::unique_ptr<WAxTableRowItem> row = m_table.RemoveRow(index);
    if (!row)
        return false;
    RemoveInputsOfRow(row->GetInternalName());
    WAxTableRowDeletedEventArgs args(*this, *row, index);
    _NotifyOfChange(view, args);
    return true;
}

bool WAxTable::_DeleteAllRows(WAxInputView* view)
{
    // Goes from the end, so the indexes still to come stay right: of three rows, 2 goes first,
    // then 1, then 0. Each row sends its own event, and the first failure leaves the rows above it
    // in place.
    for (int index = GetRowCount() - 1; index >= 0; --index)
        if (!_DeleteRow(view, index))
            return false;
    return true;
}

bool WAxTable::_ActivateRow(WAxInputView* view, int index, const WAxTableCellPosition& cell)
{
    // The cell is ignored for a row that is already active; _BeginEditCell deals with that case
    // itself.
    if (index == GetActiveRowIndex())
        return true;
    // Editing ends while the old row is still active, so its event and its input still belong to
    // that row.
    if (IsValidPosition(GetEditingCellPos()))
        _EndEditCell(view);
    const WAxTableRowItem* old = GetActiveRow();
    if (!m_table.ActivateRow(index))
        return false;
    EnterActiveRow();
    const bool isEditing = IsValidPosition(cell);
    // Done in the primitive table and not through _BeginEditCell, so that one event tells of both
    // the new row and its cell.
    if (isEditing)
        m_table.BeginEditCell(cell);
    WAxTableActiveRowChangedEventArgs args(*this, old, GetActiveRow(), isEditing ? std::optional(cell) : std::nullopt);
    _NotifyOfChange(view, args);
    if (isEditing)
        ActivateInput(view, cell, false);
    return true;
}

// The inputs that the rows share go on with the texts of the active one.
void WAxTable::EnterActiveRow()
{
    // If a shared column holds 5 in row 0 and 8 in row 1, activating row 1 puts 8 into the input.
    // An empty text leaves in the input what it had.
    const WAxTableRowItem* row = GetActiveRow();
    for (int column = 0; row && column < GetColumnCount(); ++column)
        if (m_columns[column].InputState() == WAxColInputState::Shared)
            SetValueToInput(GetInput(*row, column), row->GetCells()[column].text);
}

bool WAxTable::_HighlightRow(WAxInputView* view, int index)
{
    if (index == GetHighlightRowIndex())
        return true;
    // Looked up before the change, as the event needs both rows. Inputs aren't concerned by
    // highlighting.
    const WAxTableRowItem* old = GetRow(GetHighlightRowIndex());
    if (!m_table.HighlightRow(index))
        return false;
    WAxTableHighlightRowChangedEventArgs args(*this, old, GetRow(index));
    _NotifyOfChange(view, args);
    return true;
}

// --- Cells ----------------------------------------------------------------------------------------------------------

bool WAxTable::_BeginEditCell(WAxInputView* view, const WAxTableCellPosition& cell)
{
    if (!IsValidPosition(cell))
        return false;
    // Activating the row begins the editing too and sends the event for both, so nothing is left
    // to do here.
    if (cell.row != GetActiveRowIndex())
        return _ActivateRow(view, cell.row, cell);
    const WAxTableCellPosition old = GetEditingCellPos();
    m_table.BeginEditCell(cell);
    WAxTableCellEditingEventArgs args(*this, IsValidPosition(old) ? std::optional(old) : std::nullopt, cell);
    _NotifyOfChange(view, args);
    // Unlike a change of row, this asks for the activation even if the input is active already.
    ActivateInput(view, cell, true);
    return true;
}

bool WAxTable::_EndEditCell(WAxInputView* view)
{
    // Remembered because EndEditCell clears it, while the event and the search for the input still
    // need it.
    const WAxTableCellPosition cell = GetEditingCellPos();
    if (!IsValidPosition(cell) || !m_table.EndEditCell())
        return false;
    WAxTableCellEditingEventArgs args(*this, cell, std::nullopt);
    _NotifyOfChange(view, args);

    // The interactor lets go of its input only if it is the one of this cell. Another input that
    // has become active in the meantime is left alone.
    const WAxInput* input = GetInput(cell);
    if (!input || !Interactor())
        return true;
    const WAxActivationContext context(view);
    if (input == Interactor()->ActiveInput())
        Interactor()->Activate(nullptr, false);
    else if (input == Interactor()->QuasiActiveModifier())
        Interactor()->QuasiActivate(nullptr, false);
    return true;
}

void WAxTable::ActivateInput(WAxInputView* view, const WAxTableCellPosition& cell, bool evenIfActive)
{
    WAxInput* input = GetInput(cell);
    // Before the interactor is fully initialized the table may well have an editing cell, but no
    // input is activated for it.
    if (!input || !Interactor() || !Interactor()->FullyInitialized())
        return;
    const bool isActive = input == Interactor()->ActiveInput() || input == Interactor()->QuasiActiveModifier();
    if (isActive && !evenIfActive)
        return;
    const WAxActivationContext context(view);
    Interactor()->Activate(input, false);
}

// With a list of events the notification is only stored, and the caller has to send it.
// ImportCells uses this to set all cells before anybody hears of one. False means that the
// primitive table didn't take the text; then neither the input nor the views are touched.
bool WAxTable::_SetCellValue(WAxInputView* view, const WAxTableCellPosition& cell, const std::wstring& text,
                             bool intoInput, EventList* events)
{
    const std::wstring old = GetCellValue(cell);
    if (!m_table.SetCellValue(cell, text))
        return false;
    if (intoInput)
        SetValueToInput(GetInput(cell), text);
    auto args = std::make_unique<WAxTableCellValueChangedEventArgs>(*this, old, text, cell);
    if (events)
        events->push_back(std::move(args));
    else
        _NotifyOfChange(view, *args);
    return true;
}

bool WAxTable::_SetCellValueState(WAxInputView* view, const WAxTableCellPosition& cell, bool isValid, bool isQuiet)
{
    if (!m_table.SetCellValueState(cell, isValid))
        return false;
    // ImportCells asks for quiet and makes its own event, since only it knows whether the text has
    // changed as well.
    if (!isQuiet) {
        using Args = WAxTableCellValueStateChangedEventArgs;
        Args args(*this, isValid, Args::Directly, cell);
        _NotifyOfChange(view, args);
    }
    return true;
}

// --- Inputs in cells ------------------------------------------------------------------------------------------------

WAxInput* WAxTable::GetInput(const WAxTableCellPosition& cell) const
{
    return IsValidRowIndex(cell.row) ? GetInput(*GetRow(cell.row), cell.column) : nullptr;
}

// Inputs are found by the name of the column and the internal name of the row, not by indexes, so
// they stay with their row when others are inserted or deleted above it.
WAxInput* WAxTable::GetInput(const WAxTableRowItem& row, int column) const
{
    return IsValidColumnIndex(column) ? m_inputs.at(GetColumnName(column))->RowInput(row.GetInternalName()) : nullptr;
}

bool WAxTable::SetInput(const WAxTableCellPosition& cell, WAxInput* input)
{
    if (!input || !IsValidPosition(cell) ||
        !m_inputs.at(GetColumnName(cell.column))->SetRowInput(GetRowName(cell.row), input))
        return false;
    // From here on the table hears the input; the caller need not register it.
    RegisterTableView(input);
    return true;
}

WAxTableCellPosition WAxTable::FindInput(const WAxInput* input) const
{
    // An input that all rows share has no row of its own, so it is placed in the active one. With
    // no active row it has no position, a case that OnChangeFromChild handles.
    const std::wstring activeRow = GetRowName(GetActiveRowIndex());
    if (input)
        for (const auto& [column, inputs] : m_inputs)
            if (const std::wstring row = inputs->RowNameOfInput(input, activeRow); !row.empty())
                return {IndexOfRow(row), IndexOfColumn(column)};
    return {};
}

int WAxTable::IndexOfRow(const WAxInput* input, int column) const
{
    // The first row that has the input wins, so this tells rows apart only in columns where each
    // has its own.
    for (int row = 0; input && row < GetRowCount(); ++row)
        if (GetInput({row, column}) == input)
            return row;
    return WAxPrimitiveTable::kNone;
}

std::wstring WAxTable::GetRowName(int index) const
{
    return IsValidRowIndex(index) ? GetRow(index)->GetInternalName() : std::wstring();
}

void WAxTable::CreateInputsOfRow(const std::wstring& row)
{
    if (!m_columns.HasPerRowDef() || !Interactor())
        return;
    std::vector<WAxInput*> made;
    // All inputs of the row are added as one change, and the end must be reached once it has
    // begun.
    Interactor()->StartChangingInputs();
    for (const WAxTableColumnDef& column : m_columns) {
        const WAxInputTypeFactory* type =
            column.InputState() == WAxColInputState::Shared ? nullptr : WAxInputTypeFactory::Find(column.InputType());
        // The name is put together from table, row and column: table T, row R1 and column Size
        // give TR1Size. Shared columns and unknown types have no factory here and get no input.
        WAxInput* input =
            type ? type->Make(column.FactoryName(), Interactor(), InternalName() + row + column.GetName()) : nullptr;
        if (input && m_inputs.at(column.GetName())->SetRowInput(row, input))
            made.push_back(input);
    }
    for (WAxInput* input : made)
        RegisterTableView(input); // before one of them becomes active
    Interactor()->EndChangingInputs();
}

void WAxTable::RemoveInputsOfRow(const std::wstring& row)
{
    if (!m_columns.HasPerRowDef() || !Interactor())
        return;
    // The inputs are taken out of m_inputs first and given to the interactor afterwards. So the
    // walk over m_inputs is over before OnDisconnectChild can walk it too.
    std::vector<WAxInput*> removed;
    for (const auto& [column, inputs] : m_inputs)
        if (WAxInput* input = inputs->RemoveRowInput(row))
            removed.push_back(input);
    Interactor()->StartChangingInputs();
    for (WAxInput* input : removed)
        Interactor()->RemoveDuringChange(input);
    Interactor()->EndChangingInputs();
}

void WAxTable::RegisterTableView(WAxInput* input)
{
    // The interactor's view and the panel no longer hear the input directly. Its changes reach
    // them through the table, which sends them on as events of its own.
    input->UnRegisterView(InteractorView());
    input->UnRegisterView(input->PanelView());
    input->RegisterView(&m_view);
}

void WAxTable::OnUIInitialUpdated()
{
    // Shared inputs come with their columns and don't pass through CreateInputsOfRow, so they are
    // registered here.
    for (const WAxTableColumnDef& column : m_columns)
        if (column.InputState() == WAxColInputState::Shared && column.Input())
            RegisterTableView(column.Input());
}

void WAxTable::OnDisconnectChild(WAxInput* input)
{
    // Both the column and m_inputs may hold the pointer. Each has to drop it, or a later search
    // would return an input that has gone.
    for (WAxTableColumnDef& column : m_columns)
        if (column.Input() == input)
            column.ClearInput();
    for (const auto& [column, inputs] : m_inputs)
        inputs->Forget(input);
}

void WAxTable::SetValueToInput(WAxInput* input, const std::wstring& text)
{
    if (!input || text.empty())
        return;
    // Setting a value makes the input report a change. Without this, OnUpdate would take it for
    // one by the user and write it back into the cell. The flag gets its old value on leaving.
    const JAxScopedFlag deaf(m_view.isListening, false);

    // Choices and switches are stored as numbers: 2 selects choice 2, and 0 turns a switch off. A
    // text that doesn't start with a number counts as 0. Other kinds of input, such as selections,
    // keep what they have.
    if (auto* modifier = dynamic_cast<WAxModifier*>(input))
        modifier->SetDimensionText(InteractorView(), 0, text);
    else if (auto* choice = dynamic_cast<WAxChoice*>(input))
        choice->Set(int(std::wcstol(text.c_str(), nullptr, 10)));
    else if (auto* onOff = dynamic_cast<WAxSwitch*>(input))
        onOff->Set(std::wcstol(text.c_str(), nullptr, 10) != 0);
}

// --- Events of the inputs -------------------------------------------------------------------------------------------

void WAxTable::WAxTableView::OnUpdate(WAxInput& input, WAxInputView* source, WAxEventArgs& args)
{
    // PreChange comes before the input has its new value, so there is nothing to take over yet.
    if (isListening && args.Event() != WAxEventArgs::PreChange)
        m_table.OnChangeFromChild(input, source, args);
}

std::wstring WAxTable::GetTextOf(const WAxInput& input, const WAxEventArgs& args) const
{
    // Dragging and typing are events of modifiers, which have their text in dimension 0. Other
    // inputs have none for these events.
    if (args.Event() != WAxEventArgs::Changed) {
        const auto* modifier = dynamic_cast<const WAxModifier*>(&input);
        return modifier ? modifier->GetDimensionText(0) : std::wstring();
    }
    // A selection shows how many things it holds, so three of them give the text 3. Choices and
    // switches are written as SetValueToInput reads them.
    if (const auto* select = dynamic_cast<const WAxSelect*>(&input))
        return std::to_wstring(select->SelectedCount());
    if (const auto* choice = dynamic_cast<const WAxChoice*>(&input))
        return std::to_wstring(choice->Get());
    if (const auto* onOff = dynamic_cast<const WAxSwitch*>(&input))
        return onOff->Get() ? L"1" : L"0";
    return {};
}

void WAxTable::OnChangeFromChild(WAxInput& child, WAxInputView* view, WAxEventArgs& args)
{
    if (Interactor() && Interactor()->FullyInitialized())
        WAxJournal::Record(child, args); // the interactor hears of the table only
    const WAxEventArgs::EEvent event = args.Event();
    const bool isActivated = event == WAxEventArgs::Activated || event == WAxEventArgs::QuasiActivated;
    const bool isDeactivated = event == WAxEventArgs::Deactivated || event == WAxEventArgs::QuasiDeactivated;
    const WAxTableCellPosition cell = FindInput(&child);
    // The input is in no cell at present, for instance a shared one while no row is active. Its
    // activation may bring a row back; of the other events only Deactivated goes on, with an
    // invalid cell.
    if (!IsValidPosition(cell)) {
        if (!GetActiveRow() && !IsEmpty() && isActivated) {
            _ActivateFromChild(child, view);
            return;
        }
        if (event != WAxEventArgs::Deactivated)
            return;
    }

    // Compared before anything below changes the editing cell.
    const bool hasMoved = cell != GetEditingCellPos();
    const bool isSelect = child.InputType() == SelectInput;
    const bool isModifier = child.InputType() == ModifierInput;
    // Goes straight to the primitive table, as the input already has the value. The views learn of
    // it from the child event at the end, not from one for a changed cell value.
    if (event == WAxEventArgs::Changed || event == WAxEventArgs::Dragged || event == WAxEventArgs::DragEnded ||
        event == WAxEventArgs::DimensionTextChanged)
        m_table.SetCellValue(cell, GetTextOf(child, args));
    else if (isActivated && (isModifier || (isSelect && event == WAxEventArgs::Activated && !m_keepsQuasiActive))) {
        // The old cell is finished first, with its own event, so that no two cells are being
        // edited.
        if (!m_keepsQuasiActive && hasMoved)
            _EndEditCell(view);
        const WAxTableRowItem* oldRow = GetActiveRow();
        const bool hasRowChanged = m_table.ActivateRow(cell.row);
        m_table.BeginEditCell(cell);
        if (hasRowChanged) {
            // The shared inputs take over the texts of the new row before the views hear of it.
            EnterActiveRow();
            WAxTableActiveRowChangedEventArgs rowArgs(*this, oldRow, GetActiveRow(), cell);
            _NotifyOfChange(view, rowArgs);
        }
    } else if (isDeactivated && !m_keepsQuasiActive && (isSelect || isModifier))
        m_table.EndEditCell();

    // Sent whether or not one of the cases above applied, so the views also learn of events that
    // change nothing in the table.
    WAxTableChildEventArgs childArgs(*this, args, cell);
    _NotifyOfChange(view, childArgs);
}

bool WAxTable::_ActivateFromChild(WAxInput& child, WAxInputView* view)
{
    // A shared input can't tell its row, so the one that was active last is used. Without such a
    // row, or for an input that is neither a selection nor a modifier, nothing is activated.
    const WAxTableRowItem* row = GetLastActiveRow();
    if (!row || (child.InputType() != SelectInput && child.InputType() != ModifierInput))
        return false;
    for (const auto& [column, inputs] : m_inputs)
        if (const std::wstring name = inputs->RowNameOfInput(&child, row->GetInternalName()); !name.empty())
            return _ActivateRow(view, IndexOfRow(row), {IndexOfRow(name), IndexOfColumn(column)});
    return false;
}

// --- As an element --------------------------------------------------------------------------------------------------

bool WAxTable::UpdateFromXml(const KUxXmlElement& element, std::wstring* error)
{
    if (!WAxInput::UpdateFromXml(element, error))
        return false;
    // Must come before the new content is read, because the names of the old rows are lost with
    // it.
    for (const auto& row : GetRowItems())
        RemoveInputsOfRow(row->GetInternalName());
    m_table.UpdateFromXml(element);
    for (const auto& row : GetRowItems()) {
        // The row needs its inputs before they can be given its texts. No events are sent for the
        // rows read here.
        CreateInputsOfRow(row->GetInternalName());
        for (int column = 0; column < GetColumnCount(); ++column)
            SetValueToInput(GetInput(*row, column), row->GetCells()[column].text);
    }
    return true;
}

void WAxTable::DescribeUsingXml(KUxXmlElement& element) const
{
    WAxInput::DescribeUsingXml(element);
    m_table.DescribeUsingXml(element);
}

void WAxTable::ExportProperties(KUxXmlElement& element, const WAxEventArgs*) const
{
    m_table.ExportProperties(element);
}

bool WAxTable::ImportProperties(const KUxXmlElement& element, std::wstring*)
{
    m_isImportAborted = false;
    WAxInputView* view = PanelView();
    const WAxPrimitiveTable played(element, m_columns.ToPrimitveDefs());
    const WAxPrimitiveTable::Difference difference = m_table.Compare(played);
    // Noted before anything changes, so that the end of the import can tell whether a listener has
    // moved the row or the column.
    const int editedColumn = GetEditingCellPos().column;
    const WAxTableRowItem* activeRow = GetActiveRow();

    // Rows that come or go are a step of their own. What is in them follows with the next one.
    for (const int index : difference.removed)
        if (!_DeleteRow(view, index))
            return false;
    if (!difference.removed.empty())
        return true;
    for (const int index : difference.inserted)
        _InsertRow(view, index, *played.GetRow(index));
    if (!difference.inserted.empty())
        return true;
    // The cells are compared by index below, which needs the same number of rows on both sides.
    if (GetRowCount() != played.GetRowCount())
        return false;

    EventList events;
    // Events are collected and sent after all cells are set, so a listener sees the whole new
    // state. Those collected before an abort are still sent.
    ImportCells(played, events);
    // Cleared before the views are notified, so the old request to abort doesn't reach the next
    // import.
    const bool isAborted = std::exchange(m_isImportAborted, false);
    for (const auto& args : events)
        _NotifyOfChange(view, *args);
    if (isAborted)
        return false;
    if (GetActiveRow() == activeRow) // otherwise somebody has reacted
        ImportState(played, editedColumn);
    return true;
}

void WAxTable::ImportCells(const WAxPrimitiveTable& played, EventList& events)
{
    using Args = WAxTableCellValueStateChangedEventArgs;
    WAxInputView* view = PanelView();
    for (int row = 0; row < GetRowCount(); ++row)
        for (int column = 0; column < GetColumnCount(); ++column) {
            const WAxTableCellPosition cell{row, column};
            const bool isValid = played.GetCellValueState(cell);
            // The state is set before the text, but its event is queued after that of the text. It
            // tells whether both have changed: a cell that goes from valid 5 to invalid 7 gives a
            // value event, then a state event with WithValue.
            const bool hasStateChanged = _SetCellValueState(view, cell, isValid, true);
            const bool hasTextChanged = _SetCellValue(view, cell, played.GetCellValue(cell), true, &events);
            if (hasStateChanged)
                events.push_back(
                    std::make_unique<Args>(*this, isValid, hasTextChanged ? Args::WithValue : Args::StateOnly, cell));
            if (m_isImportAborted)
                return;
        }
}

void WAxTable::ImportState(const WAxPrimitiveTable& played, int editedColumn)
{
    WAxInputView* view = PanelView();
    const WAxTableCellPosition cell = played.GetEditingCellPos(), current = GetEditingCellPos();
    if (played.GetActiveRowIndex() != GetActiveRowIndex()) {
        // Activating the row also begins editing in the played cell if there is one.
        _ActivateRow(view, played.GetActiveRowIndex(), cell);
    } else if (IsValidPosition(cell)) {
        const WAxInput* input = GetInput(cell);
        const bool isOption = input && input->InputType() == OptionInput;
        // Follows the played cell only if the edited column is still the one from before the
        // import. With 1 before and 3 played, an editing cell in column 1 moves to 3; if a
        // listener has moved it to 2, it stays there. Option inputs don't start editing here.
        if (current.column == editedColumn && current.column != cell.column && !isOption)
            _BeginEditCell(view, cell);
    } else if (current.column == editedColumn || !IsValidPosition(current)) {
        _EndEditCell(view);
    }
    // Comes last and stands on its own, as the highlighted row need not be the active one.
    if (played.GetHighlightRowIndex() != GetHighlightRowIndex())
        _HighlightRow(view, played.GetHighlightRowIndex());
}
