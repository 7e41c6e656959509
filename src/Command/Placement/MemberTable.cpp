/*
 * Holds a copy of a family's table together with the texts that were typed for its members. Read
 * fills the copy and carries those texts over by row id, so they stay with their member when rows
 * move. GetCell puts them before the values of the table, and Type changes nothing but the copy.
 */
#include "Command/Placement/MemberTable.h"

#include "QvSrv/Family/PartDeselUtil.h"

bool MemberTable::Read(const TQuRef<KYxDeselTable>& table)
{
    // The count spares reading the cells. When it has moved, the cells are compared as well, since
    // the change may have been in another table.
    if (!m_rows.empty() && m_changeCount == table->GetChangeCount())
        return false;
    m_changeCount = table->GetChangeCount();
    std::vector<KYxDeselColumn> columns;
    for (int column = 0; column < table->NumCols(); ++column)
        columns.push_back(table->GetColumn(column));
    std::vector<Row> rows;
    for (int index = 0; index < table->NumRows(); ++index) {
        Row row{index ? table->GetRowId(index) : 0, table->GetFields(index), {}, {}};
        row.cells.resize(columns.size());
        row.freeColumns = QVxPartDeselUtil::GetFreeList(table, index);
        rows.push_back(std::move(row));
    }
    const auto isSame = [](const Row& row, const Row& other) { return row.id == other.id && row.cells == other.cells; };
    if (columns == m_columns && std::ranges::equal(rows, m_rows, isSame))
        return false;

    std::map<uint32_t, std::map<int, std::wstring>> typed;
    // Typed texts are kept by column index, which means nothing any more once the number of
    // columns differs.
    if (m_columns.size() == columns.size())
        for (Row& row : m_rows)
            typed[row.id] = std::move(row.typed);
    // A text is dropped when its member is gone or has taken the column back: with texts in
    // columns 2 and 5 and a free list of only 2, the one in column 5 goes.
    for (Row& row : rows)
        if (const auto found = typed.find(row.id); found != typed.end())
            for (auto& [column, text] : found->second)
                if (std::ranges::count(row.freeColumns, column))
                    row.typed[column] = std::move(text);
    m_columns = std::move(columns);
    m_rows = std::move(rows);
    return true;
}

int MemberTable::FindRow(uint32_t id) const
{
    for (int row = 1; row < CountRows(); ++row)
        if (m_rows[size_t(row)].id == id)
            return row;
    return -1;
}

const std::wstring& MemberTable::GetCell(int row, int column) const
{
    static const std::wstring kNone;
    if (!HasMember(row) || column < 0 || column >= CountColumns())
        return kNone;
    const Row& member = m_rows[size_t(row)];
    const auto typed = member.typed.find(column);
    // A typed text counts even when it is empty, so the user can blank out a cell.
    return typed == member.typed.end() ? member.cells[size_t(column)].GetData() : typed->second;
}

void MemberTable::Type(int row, int column, const std::wstring& text)
{
    if (HasMember(row))
        m_rows[size_t(row)].typed[column] = text;
}

const std::vector<int>& MemberTable::GetFreeColumns(int row) const
{
    static const std::vector<int> kNone;
    return HasMember(row) ? m_rows[size_t(row)].freeColumns : kNone;
}
