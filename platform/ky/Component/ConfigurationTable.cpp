#include "ky/Component/ConfigurationTable.h"

#include "WyKernel/UnitEquationParser.h"
#include "tqu/ValueImpl.h"

TQU_HELPER_META_IMPL(WoRxConfigurationTable, KYxAttribute)

WoRxConfigurationTable::WoRxConfigurationTable(uint32_t columns) : m_columns(this, columns, "columns") {}

void WoRxConfigurationTable::AddRow(const std::vector<Cell>& cells)
{
    for (uint32_t column = 0; column < m_columns; ++column)
        m_cells.push_back(cells.at(column));
}

void WoRxConfigurationTable::FollowName(const std::wstring& old, const std::wstring& name)
{
    for (size_t i = 0; i < m_cells.size(); ++i)
        if (Cell cell = m_cells[i]; cell.kind == Cell::Value) {
            cell.text = KYxUnitEquationParser::ReplaceName(cell.text, old, name);
            if (cell != m_cells[i])
                m_cells.Set(i, cell);
        }
}

bool WoRxConfigurationTable::Names(const std::wstring& parameter, const KYxNodeSet&) const
{
    return std::ranges::any_of(m_cells, [&](const Cell& cell) {
        return cell.kind == Cell::Value && KYxUnitEquationParser::ReplaceName(cell.text, parameter, {}) != cell.text;
    });
}
