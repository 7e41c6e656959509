// A table as an input of a command: rows of texts, below which other inputs may stand.
//
// A column can have an input for each row, or one that stands for the active row. The table keeps them and the texts of
// their cells in step. The interactor and the panel hear of these inputs through the table.
#pragma once

#include "Command/Input/Panel/TableColumns.h"
#include "ZOUI/Interaction/Input.h"

class WAxInputTypeFactory;
class WAxTableEventArgs;

class WAxTable : public WAxInput
{
public:
    WAxTable(WAxInteractor* interactor, std::wstring name, WAxTableColumnDefs columns);

    static WAxInputTypeFactory* TableTypeFactory();

    // --- Rows. The answers tell whether that is so now, or whether something has changed.
    const WAxTableRowItem* AddRow(const std::vector<std::wstring>& texts);
    const WAxTableRowItem* InsertRow(int index, const std::vector<std::wstring>& texts); // null: no such place
    bool DeleteRow(int index);
    bool DeleteAllRows();
    bool ActivateRow(int index, const WAxTableCellPosition& cell = {}); // and edits the cell, when it is a valid one
    bool ActivateRow(const WAxTableRowItem& row, int column);
    bool HighlightRow(int index);

    // --- Cells
    bool BeginEditCell(const WAxTableCellPosition& cell); // activates its row and its input
    bool EndEditCell();
    bool SetCellValue(const WAxTableCellPosition& cell, const std::wstring& text);
    bool SetCellValueState(const WAxTableCellPosition& cell, bool isValid);

    // --- The same for views: these say where the change comes from.
    using EventList = std::vector<std::unique_ptr<WAxTableEventArgs>>;
    const WAxTableRowItem* _InsertRow(WAxInputView* view, int index, const std::vector<std::wstring>& texts);
    const WAxTableRowItem* _InsertRow(WAxInputView* view, int index, const WAxTableRowItem& copied);
    bool _DeleteRow(WAxInputView* view, int index);
    bool _DeleteAllRows(WAxInputView* view);
    bool _ActivateRow(WAxInputView* view, int index, const WAxTableCellPosition& cell);
    bool _HighlightRow(WAxInputView* view, int index);
    bool _BeginEditCell(WAxInputView* view, const WAxTableCellPosition& cell);
    bool _EndEditCell(WAxInputView* view);
    // With a list the caller sends the event.
    bool _SetCellValue(WAxInputView* view, const WAxTableCellPosition& cell, const std::wstring& text, bool intoInput,
                       EventList* events = nullptr);
    bool _SetCellValueState(WAxInputView* view, const WAxTableCellPosition& cell, bool isValid, bool isQuiet = false);
    void _NotifyOfChange(WAxInputView* view, WAxEventArgs& args, uint32_t kinds = WAxInputView::AllViews);

    // --- Inputs in cells; null when there is none
    WAxInput* GetInput(const WAxTableCellPosition& cell) const;
    WAxInput* GetInput(const WAxTableRowItem& row, int column) const;
    WAxTableCellPosition FindInput(const WAxInput* input) const; // no valid position when it is in no cell
    int IndexOfRow(const WAxInput* input, int column) const;
    void CreateInputsOfRow(const std::wstring& row);
    void RemoveInputsOfRow(const std::wstring& row);
    void RegisterTableView(WAxInput* input);
    void OnUIInitialUpdated(); // the panel shows the table now
    void OnDisconnectChild(WAxInput* input);
    void OnChangeFromChild(WAxInput& child, WAxInputView* view, WAxEventArgs& args);

    // --- What is there, as in WAxPrimitiveTable
    const WAxTableColumnDefs& GetColumnDefs() const { return m_columns; }
    const WAxTableRowItem* GetActiveRow() const { return m_table.GetActiveRow(); }
    int GetActiveRowIndex() const { return m_table.GetActiveRowIndex(); }
    const WAxTableRowItem* GetLastActiveRow() const { return m_table.GetLastActiveRow(); }
    int GetHighlightRowIndex() const { return m_table.GetHighlightRowIndex(); }
    const WAxTableRowItem* GetRow(int index) const { return m_table.GetRow(index); }
    std::wstring GetRowName(int index) const; // empty when there is none
    int GetRowCount() const { return m_table.GetRowCount(); }
    bool IsEmpty() const { return m_table.IsEmpty(); }
    int GetColumnCount() const { return m_table.GetColumnCount(); }
    const std::wstring& GetColumnName(int column) const { return m_table.GetColumnName(column); }
    int IndexOfColumn(const std::wstring& name) const { return m_table.IndexOfColumn(name); }
    int IndexOfRow(const std::wstring& name) const { return m_table.IndexOfRow(name); }
    int IndexOfRow(const WAxTableRowItem* row) const { return m_table.IndexOfRow(row); }
    std::wstring GetCellValue(const WAxTableCellPosition& cell) const { return m_table.GetCellValue(cell); }
    WAxTableCellPosition GetEditingCellPos() const { return m_table.GetEditingCellPos(); }
    bool IsValidRowIndex(int index) const { return m_table.IsValidRowIndex(index); }
    bool IsValidColumnIndex(int index) const { return m_table.IsValidColumnIndex(index); }
    bool IsValidPosition(const WAxTableCellPosition& cell) const { return m_table.IsValidPosition(cell); }
    const WAxTableRowItems& GetRowItems() const { return m_table.GetRowItems(); }
    auto begin() const { return m_table.begin(); }
    auto end() const { return m_table.end(); }

    // --- As an input
    std::wstring Type() const override;
    std::wstring Factory() const override { return m_factory; }
    WAxToken Value() const override { return {L"Table"}; }
    bool Satisfied() const override { return m_table.Satisfied(); }
    bool UpdateFromXml(const KUxXmlElement& element, std::wstring* error) override;
    void DescribeUsingXml(KUxXmlElement& element) const override;
    void ExportProperties(KUxXmlElement& element, const WAxEventArgs* args) const override;
    // False: it couldn't be played, or not to its end.
    bool ImportProperties(const KUxXmlElement& element, std::wstring* error) override;

    // --- For other modules
    static WAxTable* MakeFromTableFactory(const std::wstring& factory, WAxInteractor* interactor,
                                          const std::wstring& name, WAxTableColumnDefs columns);
    bool SetInput(const WAxTableCellPosition& cell, WAxInput* input); // false: it isn't the row's own
    // While it is on, the values of a row stay open when the user goes on to another one.
    void KeepTriadQuasiActiveInsideTable(bool keep) { m_keepsQuasiActive = keep; }
    bool GetCellValueState(const WAxTableCellPosition& cell) const { return m_table.GetCellValueState(cell); }
    void AbortImport() { m_isImportAborted = true; } // for who hears of one of its changes

private:
    // Through it the table hears of the inputs in its cells.
    class WAxTableView : public WAxInputView
    {
    public:
        explicit WAxTableView(WAxTable& table) : m_table(table) {}

        EType GetType() const override { return InteractorView; }
        void OnUpdate(WAxInput& input, WAxInputView* source, WAxEventArgs& args) override;
        void OnDisconnect(WAxInput& input) override { m_table.OnDisconnectChild(&input); }

        bool isListening = true;

    private:
        WAxTable& m_table;
    };

    WAxInputView* InteractorView() const;
    const WAxTableRowItem* _CreateInputForNewRowAndNotify(WAxInputView* view, const WAxTableRowItem* row);
    void EnterActiveRow();
    bool _ActivateFromChild(WAxInput& child, WAxInputView* view);
    void ActivateInput(WAxInputView* view, const WAxTableCellPosition& cell, bool evenIfActive);
    void SetValueToInput(WAxInput* input, const std::wstring& text);
    std::wstring GetTextOf(const WAxInput& input, const WAxEventArgs& args) const;
    void ImportCells(const WAxPrimitiveTable& played, EventList& events);
    void ImportState(const WAxPrimitiveTable& played, int editedColumn);

    std::wstring m_factory;
    WAxTableColumnDefs m_columns;
    std::map<std::wstring, std::unique_ptr<WAxTableColInputBase>> m_inputs; // by the column's name
    WAxPrimitiveTable m_table;
    bool m_isImportAborted = false;
    bool m_keepsQuasiActive = true;
    WAxTableView m_view{*this};
};
