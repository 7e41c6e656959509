// Rows of texts below named columns: what a table input is made of. One row may be active, one of its cells edited, and
// one row highlighted.
#pragma once

#include "JAxShared/XmlElement.h"

#include <memory>
#include <string>
#include <vector>

class WAxPrimitiveColDef
{
public:
    explicit WAxPrimitiveColDef(std::wstring name) : m_name(std::move(name)) {}
    virtual ~WAxPrimitiveColDef() = default;

    const std::wstring& GetName() const { return m_name; }

private:
    std::wstring m_name;
};

struct WAxTableCellPosition
{
    int row = -1; // −1: none
    int column = -1;

    bool operator==(const WAxTableCellPosition&) const = default;
};

struct WAxTableCellValue
{
    std::wstring text{};
    bool isValid = true;

    bool operator==(const WAxTableCellValue&) const = default;
};

class WAxTableRowItem
{
public:
    WAxTableRowItem(std::wstring name, std::vector<WAxTableCellValue> cells)
        : m_name(std::move(name)), m_cells(std::move(cells))
    {
    }

    const std::wstring& GetInternalName() const { return m_name; } // of one row at a time
    const std::vector<WAxTableCellValue>& GetCells() const { return m_cells; }

private:
    friend class WAxPrimitiveTable;

    std::wstring m_name;
    std::vector<WAxTableCellValue> m_cells; // one for each column
};
using WAxTableRowItems = std::vector<std::unique_ptr<WAxTableRowItem>>;

class WAxPrimitiveTable
{
public:
    static constexpr int kNone = -1;

    WAxPrimitiveTable(std::wstring name, std::vector<WAxPrimitiveColDef> columns);
    // As the element describes it. Columns that it doesn't have are empty.
    WAxPrimitiveTable(const KUxXmlElement& element, std::vector<WAxPrimitiveColDef> columns);

    const std::wstring& GetName() const { return m_name; }

    // --- Changes. All of these answer whether anything has changed.
    // Null when that is no place. Missing cells are empty.
    WAxTableRowItem* InsertRow(int index, const std::vector<std::wstring>& texts);
    WAxTableRowItem* InsertRowFromExisting(int index, const WAxTableRowItem& row); // under its name
    std::unique_ptr<WAxTableRowItem> RemoveRow(int index);                         // null when there is none
    bool ActivateRow(int index);                                                   // kNone: none; a cell's edit ends
    bool HighlightRow(int index);                                                  // the same
    bool BeginEditCell(const WAxTableCellPosition& cell);                          // only in the active row
    bool EndEditCell();
    bool SetCellValue(const WAxTableCellPosition& cell, const std::wstring& text);
    bool SetCellValueState(const WAxTableCellPosition& cell, bool isValid);

    // --- What is there
    int GetRowCount() const { return int(m_rows.size()); }
    bool IsEmpty() const { return m_rows.empty(); }
    int GetColumnCount() const { return int(m_columns.size()); }
    const std::wstring& GetColumnName(int column) const { return m_columns[column].GetName(); }
    int IndexOfColumn(const std::wstring& name) const; // kNone: there is none
    int IndexOfRow(const std::wstring& name) const;
    int IndexOfRow(const WAxTableRowItem* row) const;
    WAxTableRowItem* GetRow(int index) const; // null when there is none
    const WAxTableRowItems& GetRowItems() const { return m_rows; }
    auto begin() const { return m_rows.begin(); }
    auto end() const { return m_rows.end(); }

    std::wstring GetCellValue(const WAxTableCellPosition& cell) const; // empty when there is no such cell
    bool GetCellValueState(const WAxTableCellPosition& cell) const;
    bool IsValidRowIndex(int index) const { return index >= 0 && index < GetRowCount(); }
    bool IsValidColumnIndex(int index) const { return index >= 0 && index < GetColumnCount(); }
    bool IsValidPosition(const WAxTableCellPosition& cell) const
    {
        return IsValidRowIndex(cell.row) && IsValidColumnIndex(cell.column);
    }

    WAxTableRowItem* GetActiveRow() const { return GetRow(GetActiveRowIndex()); }
    int GetActiveRowIndex() const { return IndexOfRow(m_active); }
    WAxTableRowItem* GetLastActiveRow() const { return GetRow(IndexOfRow(m_lastActive)); } // also when none is now
    WAxTableCellPosition GetEditingCellPos() const;                                        // no valid position: none
    int GetHighlightRowIndex() const { return IndexOfRow(m_highlighted); }

    bool Satisfied() const; // it has rows, and every cell is valid

    // --- As an element
    void UpdateFromXml(const KUxXmlElement& element);
    void DescribeUsingXml(KUxXmlElement& element) const;
    void ExportProperties(KUxXmlElement& element) const { DescribeUsingXml(element); }

    // How to come from this table to the other: first the rows that go, by their index here, the last one first, and
    // then those that come, by their index there.
    struct Difference
    {
        std::vector<int> removed;
        std::vector<int> inserted;
    };
    Difference Compare(const WAxPrimitiveTable& other) const;

private:
    WAxTableRowItem* Enter(int index, std::wstring name, std::vector<WAxTableCellValue> cells);

    std::wstring m_name;
    std::vector<WAxPrimitiveColDef> m_columns;
    WAxTableRowItems m_rows;
    int m_lastNumber = 0;                               // in the names of rows
    std::wstring m_active, m_lastActive, m_highlighted; // rows by name; empty: none
    int m_editedColumn = kNone;                         // of the active row
};
