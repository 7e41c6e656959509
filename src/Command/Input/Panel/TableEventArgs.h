// What a table input tells its views and the interactor.
#pragma once

#include "Command/Input/Panel/Table.h"

class WAxTableEventArgs : public WAxEventArgs
{
public:
    WAxTable& Table() const { return static_cast<WAxTable&>(*Subject()); }

protected:
    WAxTableEventArgs(EEvent event, WAxTable& table, bool updatesPreview = true)
        : WAxEventArgs(event, &table, updatesPreview)
    {
    }
};

// --- Rows. They are pointers into the table, null where there is none.

class WAxTableRowInsertedEventArgs : public WAxTableEventArgs
{
public:
    WAxTableRowInsertedEventArgs(WAxTable& table, const WAxTableRowItem& row)
        : WAxTableEventArgs(RowInserted, table), m_row(row)
    {
    }

    int InsertedRowIndex() const { return Table().IndexOfRow(&m_row); }

    // --- For other modules
    const WAxTableRowItem& InsertedRow() const { return m_row; }

private:
    const WAxTableRowItem& m_row;
};

class WAxTableRowDeletedEventArgs : public WAxTableEventArgs
{
public:
    WAxTableRowDeletedEventArgs(WAxTable& table, const WAxTableRowItem& row, int index)
        : WAxTableEventArgs(RowDeleted, table), m_row(row), m_index(index)
    {
    }

    int DeletedRowOriginIndex() const { return m_index; }

    // --- For other modules
    const WAxTableRowItem& DeletedRow() const { return m_row; } // gone after the event

private:
    const WAxTableRowItem& m_row;
    int m_index;
};

class WAxTableActiveRowChangedEventArgs : public WAxTableEventArgs
{
public:
    WAxTableActiveRowChangedEventArgs(WAxTable& table, const WAxTableRowItem* oldRow, const WAxTableRowItem* newRow,
                                      std::optional<WAxTableCellPosition> cell)
        : WAxTableEventArgs(ActiveRowChanged, table), m_old(oldRow), m_new(newRow), m_cell(cell)
    {
    }

    // --- For other modules
    const WAxTableRowItem* OldActiveRow() const { return m_old; }
    const WAxTableRowItem* NewActiveRow() const { return m_new; }
    int OldActiveRowIndex() const { return Table().IndexOfRow(m_old); }
    int NewActiveRowIndex() const { return Table().IndexOfRow(m_new); }
    const std::optional<WAxTableCellPosition>& NewEditingCell() const { return m_cell; } // empty: none is edited

private:
    const WAxTableRowItem* m_old;
    const WAxTableRowItem* m_new;
    std::optional<WAxTableCellPosition> m_cell;
};

class WAxTableHighlightRowChangedEventArgs : public WAxTableEventArgs
{
public:
    WAxTableHighlightRowChangedEventArgs(WAxTable& table, const WAxTableRowItem* oldRow, const WAxTableRowItem* newRow)
        : WAxTableEventArgs(HighlightRowChanged, table, false), m_old(oldRow), m_new(newRow)
    {
    }

    // --- For other modules
    const WAxTableRowItem* OldHighlightRow() const { return m_old; }
    const WAxTableRowItem* NewHighlightRow() const { return m_new; }
    int OldHighlightRowIndex() const { return Table().IndexOfRow(m_old); }

private:
    const WAxTableRowItem* m_old;
    const WAxTableRowItem* m_new;
};

// --- Cells

class WAxTableCellEditingEventArgs : public WAxTableEventArgs
{
public:
    WAxTableCellEditingEventArgs(WAxTable& table, std::optional<WAxTableCellPosition> oldCell,
                                 std::optional<WAxTableCellPosition> newCell)
        : WAxTableEventArgs(CellEditing, table), m_old(oldCell), m_new(newCell)
    {
    }

    // --- For other modules
    const std::optional<WAxTableCellPosition>& OldEditingCell() const { return m_old; }
    const std::optional<WAxTableCellPosition>& NewEditingCell() const { return m_new; }

private:
    std::optional<WAxTableCellPosition> m_old, m_new;
};

class WAxTableCellValueChangedEventArgs : public WAxTableEventArgs
{
public:
    WAxTableCellValueChangedEventArgs(WAxTable& table, std::wstring oldValue, std::wstring newValue,
                                      const WAxTableCellPosition& cell)
        : WAxTableEventArgs(CellValueChanged, table), m_old(std::move(oldValue)), m_new(std::move(newValue)),
          m_cell(cell)
    {
    }

    const WAxTableCellPosition& EditingCell() const { return m_cell; }

    // --- For other modules
    const std::wstring& OldValue() const { return m_old; }
    const std::wstring& NewValue() const { return m_new; }

private:
    std::wstring m_old, m_new;
    WAxTableCellPosition m_cell;
};

class WAxTableCellValueStateChangedEventArgs : public WAxTableEventArgs
{
public:
    enum EChanged : int
    {
        WithValue = 0, // properties were played, and the text is another one too
        StateOnly = 1, // properties were played
        Directly = 2,
    };

    WAxTableCellValueStateChangedEventArgs(WAxTable& table, bool isValid, EChanged change,
                                           const WAxTableCellPosition& cell)
        : WAxTableEventArgs(CellValueStateChanged, table), m_isValid(isValid), m_change(change), m_cell(cell)
    {
    }

    bool IsValid() const { return m_isValid; }
    const WAxTableCellPosition& EditingCell() const { return m_cell; }

    // --- For other modules
    EChanged CellValueChanged() const { return m_change; }

private:
    bool m_isValid;
    EChanged m_change;
    WAxTableCellPosition m_cell;
};

// The input of a cell has an event.
class WAxTableChildEventArgs : public WAxTableEventArgs
{
public:
    WAxTableChildEventArgs(WAxTable& table, WAxEventArgs& child, const WAxTableCellPosition& cell)
        : WAxTableEventArgs(CellInputEvent, table, child.IsFlagOn(UpdatesPreview)), m_child(child), m_cell(cell)
    {
    }

    WAxEventArgs& ChildEventArgs() const { return m_child; }
    const WAxTableCellPosition& Cell() const { return m_cell; } // no valid position: the input has left its row

private:
    WAxEventArgs& m_child;
    WAxTableCellPosition m_cell;
};

// The user has clicked in a cell, or on the button in it.
class WAxTableClickedArgs : public WAxTableEventArgs
{
public:
    int Row() const { return m_cell.row; }
    int Column() const { return m_cell.column; }

protected:
    WAxTableClickedArgs(EEvent event, WAxTable& table, const WAxTableCellPosition& cell)
        : WAxTableEventArgs(event, table), m_cell(cell)
    {
    }

private:
    WAxTableCellPosition m_cell;
};

class WAxTableCellButtonClickedArgs : public WAxTableClickedArgs
{
public:
    WAxTableCellButtonClickedArgs(WAxTable& table, const WAxTableCellPosition& cell)
        : WAxTableClickedArgs(CellButtonClicked, table, cell)
    {
    }
};

class WAxTableCellClickedArgs : public WAxTableClickedArgs
{
public:
    WAxTableCellClickedArgs(WAxTable& table, const WAxTableCellPosition& cell)
        : WAxTableClickedArgs(CellClicked, table, cell)
    {
    }
};
