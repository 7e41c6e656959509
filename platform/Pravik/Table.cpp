#include "Pravik/Table.h"

#include "Pravik/Dialog.h"
#include "Windows/Button.h"
#include "Windows/ControlClasses.h"
#include "Windows/SystemColors.h"

#include <algorithm>
#include <numeric>

// --- Rows
// -------------------------------------------------------------------------------------------------------------

int JEVxTableRow::ColumnOf(const JEVxWnd& item) const
{
    return item.GetDlgCtrlID() - 1;
}

JEVxWnd* JEVxTableRow::GetCell(int column) const
{
    return GetItem(column + 1);
}

void JEVxTableRow::OnItemFocused(JEVxWnd& item)
{
    auto& table = static_cast<JEVxTable::JEVxTableWnd&>(*GetOwner());
    const uint64_t serial = GetSerial();
    table.ActivateRow(table.IndexOfRow(this));
    if (SerialNumber::IsAlive(serial))
        JEVxWndContainer::OnItemFocused(item);
}

void JEVxTableRow::OnItemPressed(JEVxWnd& item)
{
    auto& table = static_cast<JEVxTable::JEVxTableWnd&>(*GetOwner());
    const int column = ColumnOf(item);
    const uint64_t serial = GetSerial();
    table.ActivateRow(table.IndexOfRow(this));
    if (SerialNumber::IsAlive(serial))
        table.NotifyCell(*this, column, JEVXN_TABLE_CELL);
}

void JEVxTableRow::OnItemChanged(JEVxWnd& item, UINT code)
{
    const bool isButton = GetClassName(item.m_hWnd) == WC_BUTTON;
    const uint64_t serial = GetSerial();
    if (isButton && code == BN_CLICKED)
        static_cast<JEVxTable::JEVxTableWnd&>(*GetOwner()).NotifyCell(*this, ColumnOf(item), JEVXN_TABLE_BUTTON);
    if (SerialNumber::IsAlive(serial))
        JEVxWndContainer::OnItemChanged(item, code);
}

BOOL JEVxTableRow::OnCommand(WPARAM wParam, LPARAM lParam)
{
    const uint64_t serial = GetSerial();
    const BOOL isHandled = JEVxWnd::OnCommand(wParam, lParam);
    JEVxWnd* item = SerialNumber::IsAlive(serial) ? FindItemOf(HWND(lParam)) : nullptr;
    if (item && !item->IsSettingText())
        OnItemChanged(*item, HIWORD(wParam));
    return isHandled;
}

// --- The table
// --------------------------------------------------------------------------------------------------------

void JEVxTable::JEVxTableWnd::SetColumns(std::vector<Column> columns)
{
    while (GetRowCount())
        DeleteRow(GetRowCount() - 1);
    m_titles.clear();
    m_columns = std::move(columns);
    for (size_t i = 0; i < m_columns.size(); ++i) {
        auto title = std::make_unique<CWnd>();
        title->CreateEx(0, WC_STATIC, m_columns[i].title, WS_CHILD | WS_VISIBLE, GetCellRect(int(i)), this, 0);
        title->SetFont(GetFont());
        m_titles.push_back(std::move(title));
    }
}

CRect JEVxTable::JEVxTableWnd::GetCellRect(int column) const
{
    CRect client;
    GetClientRect(client);
    const auto sum = [](const auto& first, const auto& last) {
        return std::accumulate(first, last, 0, [](int total, const Column& each) { return total + each.width; });
    };
    const int open = int(std::ranges::count(m_columns, 0, &Column::width));
    const int rest = open ? std::max<int>(40, (client.Width() - sum(m_columns.begin(), m_columns.end())) / open) : 0;
    const auto here = m_columns.begin() + column;
    const int left = sum(m_columns.begin(), here) +
                     rest * int(std::count_if(m_columns.begin(), here, [](const Column& each) { return !each.width; }));
    return CRect(left + 2, 2, left + (here->width ? here->width : rest) - 2, kRowHeight - 2);
}

JEVxTableRow* JEVxTable::JEVxTableWnd::InsertRow(int index, const std::vector<CString>& texts)
{
    if (index < 0 || index > GetRowCount())
        return nullptr;
    CRect client;
    GetClientRect(client);
    const HWND made =
        CreateWindowEx(WS_EX_CONTROLPARENT, AfxRegisterWndClass(0, nullptr, GetSysColorBrush(COLOR_BTNFACE)), {},
                       WS_CHILD | WS_VISIBLE, 0, 0, client.right, kRowHeight, m_hWnd, m_nextId);
    ::SendMessage(made, WM_SETFONT, SendMessage(WM_GETFONT), FALSE);

    // A row is an item of the table, made here because no factory knows how.
    auto* row =
        static_cast<JEVxTableRow*>(AddItem(std::make_unique<JEVxTableRow>(this, std::to_wstring(m_nextId++)), made));
    if (!row)
        return nullptr;
    for (size_t i = 0; i < m_columns.size(); ++i)
        row->CreateItem(m_columns[i].itemClass, m_columns[i].title, int(i) + 1, i < texts.size() ? texts[i] : CString(),
                        GetCellRect(int(i)));
    m_rows.insert(m_rows.begin() + index, row);
    if (m_activeRow >= index)
        ++m_activeRow;
    Arrange();
    if (JEVxDialog* dialog = GetTopDialog())
        dialog->OnInitChildControl(this, row);
    return row;
}

void JEVxTable::JEVxTableWnd::DeleteRow(int index)
{
    JEVxTableRow* row = GetRow(index);
    if (!row)
        return;
    if (index == m_activeRow)
        ActivateRow(kNoRow);
    if (JEVxDialog* dialog = GetTopDialog())
        dialog->OnRemoveChildControl(this, row);
    m_rows.erase(m_rows.begin() + index);
    if (m_activeRow > index)
        --m_activeRow;
    RemoveItem(row);
    Arrange();
}

void JEVxTable::JEVxTableWnd::Arrange()
{
    CRect client;
    GetClientRect(client);
    for (int i = 0; i < GetRowCount(); ++i)
        m_rows[i]->MoveWindow(0, (i + 1) * kRowHeight, client.right, kRowHeight);
}

JEVxTableRow* JEVxTable::JEVxTableWnd::GetRow(int index) const
{
    return index >= 0 && index < GetRowCount() ? m_rows[index] : nullptr;
}

int JEVxTable::JEVxTableWnd::IndexOfRow(const JEVxWnd* row) const
{
    const auto found = std::ranges::find(m_rows, row);
    return found == m_rows.end() ? kNoRow : int(found - m_rows.begin());
}

JEVxWnd* JEVxTable::JEVxTableWnd::GetControl(int row, int column) const
{
    const JEVxTableRow* found = GetRow(row);
    return found ? found->GetCell(column) : nullptr;
}

void JEVxTable::JEVxTableWnd::ActivateRow(int index)
{
    if (index == m_activeRow || (index != kNoRow && !GetRow(index)))
        return;
    JEVxTableRow* old = GetRow(m_activeRow);
    m_activeRow = index;
    JEVxDialog* dialog = GetTopDialog();
    if (old) {
        old->SetActive(false);
        if (dialog)
            dialog->OnDeactivateChildControl(this, old);
    }
    if (JEVxTableRow* row = m_activeRow == index ? GetRow(index) : nullptr) {
        row->SetActive(true);
        if (dialog)
            dialog->OnActivateChildControl(this, row);
    }
}

void JEVxTable::JEVxTableWnd::NotifyCell(const JEVxTableRow& row, int column, UINT code)
{
    JEVxTableNotification notification{{}, IndexOfRow(&row), column};
    Notify(notification.hdr, code);
}
