#include "Command/Placement/MemberTable.h"

#include "QvSrv/Family/PartDeselUtil.h"

bool MemberTable::Read(const TQuRef<KYxDeselTable>& table)
{
    if (!m_rows.empty() && m_changeCount == table->GetChangeCount())
        return false;
    m_changeCount = table->GetChangeCount();
    std::map<uint32_t, std::map<int, std::wstring>> typed;
    if (m_columns == table->NumCols())
        for (Row& row : m_rows)
            typed[row.id] = std::move(row.typed);

    m_columns = table->NumCols();
    m_rows.assign(1, Row());
    for (int index = 1; index < table->NumRows(); ++index) {
        Row row{table->GetRowId(index), {}, {}, QVxPartDeselUtil::GetFreeList(table, index)};
        for (int column = 0; column < m_columns; ++column)
            row.cells.push_back(QVxPartDeselUtil::GetCellValue(table, index, column));
        std::erase(row.freeColumns, -1);
        if (const auto found = typed.find(row.id); found != typed.end())
            for (auto& [column, text] : found->second)
                if (std::ranges::count(row.freeColumns, column))
                    row.typed[column] = std::move(text);
        m_rows.push_back(std::move(row));
    }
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
    if (!HasMember(row) || column < 0 || column >= m_columns)
        return kNone;
    const Row& member = m_rows[size_t(row)];
    const auto typed = member.typed.find(column);
    return typed == member.typed.end() ? member.cells[size_t(column)] : typed->second;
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
