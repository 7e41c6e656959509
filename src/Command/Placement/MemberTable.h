// The members of a family while one of them is chosen: a copy of the family's table, in which the user types what the
// members leave to him. The table itself stays as it is.
#pragma once

#include "ky/Family/DeselTable.h"

class MemberTable
{
public:
    // Reads the table, or reads it anew: what was typed goes with its member. False when nothing has changed since.
    bool Read(const TQuRef<KYxDeselTable>& table);

    int CountRows() const { return int(m_rows.size()); } // the first member is in row 1
    int CountColumns() const { return int(m_columns.size()); }
    bool HasMember(int row) const { return row >= 1 && row < CountRows(); }

    uint32_t GetRowId(int row) const { return HasMember(row) ? m_rows[size_t(row)].id : 0; } // which it keeps
    int FindRow(uint32_t id) const;                                                          // −1 when there is none
    const std::wstring& GetCell(int row, int column) const; // with what was typed; empty where there is none
    void Type(int row, int column, const std::wstring& text);
    const std::vector<int>& GetFreeColumns(int row) const; // that the member leaves to the user

private:
    struct Row
    {
        uint32_t id = 0;
        YAZxTableFields cells;
        std::map<int, std::wstring> typed{}; // by column
        std::vector<int> freeColumns;
    };
    std::vector<Row> m_rows; // that of the labels first
    std::vector<KYxDeselColumn> m_columns;
    uint64_t m_changeCount = 0; // of all tables, when this one was read
};
