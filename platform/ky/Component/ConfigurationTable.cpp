/*
 * Keeps the cells row after row in one flat vector, and offers the expressions among them for
 * renaming and searching.
 */
#include "ky/Component/ConfigurationTable.h"

#include "WyKernel/UnitEquationParser.h"
#include "tqu/ValueImpl.h"

TQU_HELPER_META_IMPL(WoRxConfigurationTable, KYxAttribute)

WoRxConfigurationTable::WoRxConfigurationTable(uint32_t columns) : m_columns(this, columns, "columns") {}

void WoRxConfigurationTable::AddRow(const std::vector<Cell>& cells)
{
    // A row that is too short throws at at(), and surplus cells are dropped.
    for (uint32_t column = 0; column < m_columns; ++column)
        m_cells.push_back(cells.at(column));
}

void WoRxConfigurationTable::ChangeExpressions(const Change& change)
{
    for (size_t i = 0; i < m_cells.size(); ++i)
        if (Cell cell = m_cells[i]; cell.kind == Cell::Value) {
            // Works on a copy, and writes back only cells whose text has really changed. Labels
            // are never touched.
            cell.text = change(cell.text, nullptr);
            if (cell != m_cells[i])
                m_cells.Set(i, cell);
        }
}

bool WoRxConfigurationTable::Names(const std::wstring& parameter, const KYxNodeSet&) const
{
    return std::ranges::any_of(m_cells, [&](const Cell& cell) {
        return cell.kind == Cell::Value && KYxUnitEquationParser::Names(cell.text, parameter);
    });
}
