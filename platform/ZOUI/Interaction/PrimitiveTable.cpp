#include "ZOUI/Interaction/PrimitiveTable.h"

#include <algorithm>

namespace {
constexpr wchar_t kRow[] = L"Row", kCell[] = L"Cell";
constexpr wchar_t kName[] = L"Name", kColumn[] = L"Column", kText[] = L"Text", kInvalid[] = L"Invalid";
constexpr wchar_t kActive[] = L"ActiveRow", kEdited[] = L"EditedColumn", kHighlighted[] = L"HighlightedRow";
} // namespace

WAxPrimitiveTable::WAxPrimitiveTable(std::wstring name, std::vector<WAxPrimitiveColDef> columns)
    : m_name(std::move(name)), m_columns(std::move(columns))
{
}

WAxPrimitiveTable::WAxPrimitiveTable(const KUxXmlElement& element, std::vector<WAxPrimitiveColDef> columns)
    : WAxPrimitiveTable(element.attribute_value(kName), std::move(columns))
{
    UpdateFromXml(element);
}

// --- Changes ---------------------------------------------------------------------------------------------------------

WAxTableRowItem* WAxPrimitiveTable::Enter(int index, std::wstring name, std::vector<WAxTableCellValue> cells)
{
    if (index < 0 || index > GetRowCount())
        return nullptr;
    cells.resize(m_columns.size());
    return m_rows.insert(m_rows.begin() + index, std::make_unique<WAxTableRowItem>(std::move(name), std::move(cells)))
        ->get();
}

WAxTableRowItem* WAxPrimitiveTable::InsertRow(int index, const std::vector<std::wstring>& texts)
{
    std::wstring name;
    do
        name = kRow + std::to_wstring(++m_lastNumber);
    while (IndexOfRow(name) != kNone);
    std::vector<WAxTableCellValue> cells;
    for (const std::wstring& text : texts)
        cells.push_back({text});
    return Enter(index, std::move(name), std::move(cells));
}

WAxTableRowItem* WAxPrimitiveTable::InsertRowFromExisting(int index, const WAxTableRowItem& row)
{
    return IndexOfRow(row.GetInternalName()) == kNone ? Enter(index, row.GetInternalName(), row.GetCells()) : nullptr;
}

std::unique_ptr<WAxTableRowItem> WAxPrimitiveTable::RemoveRow(int index)
{
    if (!IsValidRowIndex(index))
        return nullptr;
    if (index == GetActiveRowIndex())
        ActivateRow(kNone);
    std::unique_ptr<WAxTableRowItem> row = std::move(m_rows[index]);
    m_rows.erase(m_rows.begin() + index);
    return row;
}

bool WAxPrimitiveTable::ActivateRow(int index)
{
    if ((index != kNone && !IsValidRowIndex(index)) || index == GetActiveRowIndex())
        return false;
    m_editedColumn = kNone;
    m_active = index == kNone ? std::wstring() : m_rows[index]->GetInternalName();
    if (!m_active.empty())
        m_lastActive = m_active;
    return true;
}

bool WAxPrimitiveTable::HighlightRow(int index)
{
    if ((index != kNone && !IsValidRowIndex(index)) || index == GetHighlightRowIndex())
        return false;
    m_highlighted = index == kNone ? std::wstring() : m_rows[index]->GetInternalName();
    return true;
}

bool WAxPrimitiveTable::BeginEditCell(const WAxTableCellPosition& cell)
{
    if (!IsValidPosition(cell) || cell.row != GetActiveRowIndex() || cell.column == m_editedColumn)
        return false;
    m_editedColumn = cell.column;
    return true;
}

bool WAxPrimitiveTable::EndEditCell()
{
    return std::exchange(m_editedColumn, kNone) != kNone;
}

bool WAxPrimitiveTable::SetCellValue(const WAxTableCellPosition& cell, const std::wstring& text)
{
    return IsValidPosition(cell) && std::exchange(m_rows[cell.row]->m_cells[cell.column].text, text) != text;
}

bool WAxPrimitiveTable::SetCellValueState(const WAxTableCellPosition& cell, bool isValid)
{
    return IsValidPosition(cell) && std::exchange(m_rows[cell.row]->m_cells[cell.column].isValid, isValid) != isValid;
}

// --- What is there ---------------------------------------------------------------------------------------------------

int WAxPrimitiveTable::IndexOfColumn(const std::wstring& name) const
{
    const auto found = std::ranges::find(m_columns, name, &WAxPrimitiveColDef::GetName);
    return found == m_columns.end() ? kNone : int(found - m_columns.begin());
}

int WAxPrimitiveTable::IndexOfRow(const std::wstring& name) const
{
    const auto found = std::ranges::find_if(m_rows, [&](const auto& row) { return row->GetInternalName() == name; });
    return found == m_rows.end() ? kNone : int(found - m_rows.begin());
}

int WAxPrimitiveTable::IndexOfRow(const WAxTableRowItem* row) const
{
    const auto found = std::ranges::find_if(m_rows, [&](const auto& each) { return each.get() == row; });
    return found == m_rows.end() ? kNone : int(found - m_rows.begin());
}

WAxTableRowItem* WAxPrimitiveTable::GetRow(int index) const
{
    return IsValidRowIndex(index) ? m_rows[index].get() : nullptr;
}

std::wstring WAxPrimitiveTable::GetCellValue(const WAxTableCellPosition& cell) const
{
    return IsValidPosition(cell) ? m_rows[cell.row]->m_cells[cell.column].text : std::wstring();
}

bool WAxPrimitiveTable::GetCellValueState(const WAxTableCellPosition& cell) const
{
    return IsValidPosition(cell) && m_rows[cell.row]->m_cells[cell.column].isValid;
}

WAxTableCellPosition WAxPrimitiveTable::GetEditingCellPos() const
{
    return m_editedColumn == kNone ? WAxTableCellPosition() : WAxTableCellPosition{GetActiveRowIndex(), m_editedColumn};
}

bool WAxPrimitiveTable::Satisfied() const
{
    return !IsEmpty() && std::ranges::all_of(m_rows, [](const auto& row) {
        return std::ranges::all_of(row->GetCells(), &WAxTableCellValue::isValid);
    });
}

// --- As an element ---------------------------------------------------------------------------------------------------

void WAxPrimitiveTable::UpdateFromXml(const KUxXmlElement& element)
{
    m_rows.clear();
    for (const KUxXmlElement& row : element.GetChildren()) {
        if (row.GetName() != kRow || IndexOfRow(row.attribute_value(kName)) != kNone)
            continue;
        std::vector<WAxTableCellValue> cells(m_columns.size());
        for (const KUxXmlElement& cell : row.GetChildren())
            if (const int column = IndexOfColumn(cell.attribute_value(kColumn)); column != kNone)
                cells[column] = {cell.attribute_value(kText), !cell.attribute_exists(kInvalid)};
        Enter(GetRowCount(), row.attribute_value(kName), std::move(cells));
    }
    m_active.clear();
    m_highlighted.clear();
    m_editedColumn = kNone;
    ActivateRow(IndexOfRow(element.attribute_value(kActive)));
    HighlightRow(IndexOfRow(element.attribute_value(kHighlighted)));
    BeginEditCell({GetActiveRowIndex(), IndexOfColumn(element.attribute_value(kEdited))});
}

void WAxPrimitiveTable::DescribeUsingXml(KUxXmlElement& element) const
{
    element[kName] = m_name;
    if (GetActiveRow())
        element[kActive] = m_active;
    if (m_editedColumn != kNone)
        element[kEdited] = GetColumnName(m_editedColumn);
    if (GetHighlightRowIndex() != kNone)
        element[kHighlighted] = m_highlighted;
    for (const auto& row : m_rows) {
        KUxXmlElement& described = element.push_back(KUxXmlElement(kRow));
        described[kName] = row->GetInternalName();
        for (int column = 0; column < GetColumnCount(); ++column) {
            const WAxTableCellValue& value = row->GetCells()[column];
            KUxXmlElement& cell = described.push_back(KUxXmlElement(kCell));
            cell[kColumn] = GetColumnName(column);
            cell[kText] = value.text;
            if (!value.isValid)
                cell[kInvalid] = L"1";
        }
    }
}

WAxPrimitiveTable::Difference WAxPrimitiveTable::Compare(const WAxPrimitiveTable& other) const
{
    Difference difference;
    for (int i = GetRowCount() - 1; i >= 0; --i)
        if (other.IndexOfRow(m_rows[i]->GetInternalName()) == kNone)
            difference.removed.push_back(i);
    for (int i = 0; i < other.GetRowCount(); ++i)
        if (IndexOfRow(other.m_rows[i]->GetInternalName()) == kNone)
            difference.inserted.push_back(i);
    return difference;
}
