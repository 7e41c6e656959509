/*
 * Shows a table whose rows are child windows and whose cells are controls inside them. The table's
 * container holds the row items, while m_rows lists them in display order. Focus, clicks and
 * commands in a cell reach its row, which makes itself the active one where needed and reports to
 * the owner through NotifyRow. Changes to rows, columns or the scroll position end in Arrange,
 * which places titles, rows and cells anew. Notifications may lead the owner to delete rows or the
 * whole table, so serial numbers are compared before members are used again.
 */
#include "Pravik/Table.h"

#include "MFC/DC.h"
#include "Pravik/Dialog.h"
#include "Windows/Controls/Button.h"
#include "Windows/Controls/ControlClasses.h"
#include "Windows/Controls/ListView.h"
#include "Windows/Drawing/SystemColors.h"

#include <algorithm>

// --- Rows ------------------------------------------------------------------------------------------------------------

BEGIN_MESSAGE_MAP(JEVxTableRow, JEVxWnd)
ON_WM_CONTEXTMENU()
ON_WM_ERASEBKGND()
ON_WM_CTLCOLOR()
END_MESSAGE_MAP()

int JEVxTableRow::ColumnOf(const JEVxWnd& item) const
{
    // MakeRow numbers the cells' control ids from 1, so column 0 has id 1. GetCell goes the
    // opposite way.
    return item.GetDlgCtrlID() - 1;
}

JEVxWnd* JEVxTableRow::GetCell(int column) const
{
    return GetItem(column + 1);
}

// Who works in a cell works on its row.
void JEVxTableRow::Activate()
{
    // The cast holds because MakeRow makes each row with the table as its owner.
    auto& table = static_cast<JEVxTable::JEVxTableWnd&>(*GetOwner());
    const int index = table.IndexOfRow(this);
    if (index == table.GetActiveRow())
        return;
    const uint64_t serial = GetSerial();
    table.ActivateRow(index);
    // LVN_ITEMACTIVATE tells of activation through work in the row; a direct call of ActivateRow
    // sends only JEVXN_TABLE_ACTIVE. The row may have been deleted in answer to the latter.
    if (SerialNumber::IsAlive(serial))
        table.NotifyRow(*this, -1, LVN_ITEMACTIVATE);
}

void JEVxTableRow::OnItemFocused(JEVxWnd& item)
{
    const uint64_t serial = GetSerial();
    Activate();
    if (SerialNumber::IsAlive(serial))
        JEVxWndContainer::OnItemFocused(item);
}

void JEVxTableRow::OnItemPressed(JEVxWnd& item)
{
    // Read before Activate, whose notifications may remove the cell.
    const int column = ColumnOf(item);
    const uint64_t serial = GetSerial();
    Activate();
    if (SerialNumber::IsAlive(serial))
        static_cast<JEVxTable::JEVxTableWnd&>(*GetOwner()).NotifyRow(*this, column, JEVXN_TABLE_CELL);
}

void JEVxTableRow::OnItemChanged(JEVxWnd& item, UINT code)
{
    // The window class has to be checked because BN_CLICKED is 0, and so is the click code of a
    // label.
    const bool isButton = GetClassName(item.m_hWnd) == WC_BUTTON;
    const uint64_t serial = GetSerial();
    if (isButton && code == BN_CLICKED)
        static_cast<JEVxTable::JEVxTableWnd&>(*GetOwner())
            .NotifyRow(*this, ColumnOf(item), m_isGroupHeader ? JEVXN_TABLE_GROUP_BUTTON : JEVXN_TABLE_BUTTON);
    // The button's notification may have deleted this very row, as a delete button would.
    if (SerialNumber::IsAlive(serial))
        JEVxWndContainer::OnItemChanged(item, code);
}

void JEVxTableRow::OnContextMenu(CWnd* window, CPoint screen)
{
    // A right click beside the cells finds none and is reported with column -1.
    const JEVxWnd* cell = FindItemOf(window->GetSafeHwnd());
    const uint64_t serial = GetSerial();
    Activate();
    if (SerialNumber::IsAlive(serial))
        static_cast<JEVxTable::JEVxTableWnd&>(*GetOwner())
            .NotifyRow(*this, cell ? ColumnOf(*cell) : -1, NM_RCLICK, screen);
}

void JEVxTableRow::SetActive(bool active)
{
    JEVxWnd::SetActive(active);
    // The cells are redrawn as well, since labels take their colours from the row's state.
    RedrawWindow(nullptr, nullptr, RDW_INVALIDATE | RDW_ERASE | RDW_ALLCHILDREN);
}

BOOL JEVxTableRow::OnEraseBkgnd(CDC* dc)
{
    CRect client;
    GetClientRect(client);
    dc->FillSolidRect(client, GetSysColor(IsActive() ? COLOR_HIGHLIGHT : COLOR_BTNFACE));
    // TRUE says that the background is done, so the class brush isn't painted over the highlight.
    return TRUE;
}

HBRUSH JEVxTableRow::OnCtlColor(CDC* dc, CWnd* control, UINT type)
{
    const HBRUSH brush = JEVxWnd::OnCtlColor(dc, control, type);
    // The difference of the two messages is the type number that MFC passes for static controls.
    // Read-only and disabled edit fields ask under it too; other controls keep the usual colours.
    if (!IsActive() || type != WM_CTLCOLORSTATIC - WM_CTLCOLORMSGBOX)
        return brush;
    dc->SetTextColor(GetSysColor(COLOR_HIGHLIGHTTEXT));
    dc->SetBkColor(GetSysColor(COLOR_HIGHLIGHT));
    return GetSysColorBrush(COLOR_HIGHLIGHT);
}

BOOL JEVxTableRow::OnCommand(WPARAM wParam, LPARAM lParam)
{
    const uint64_t serial = GetSerial();
    const BOOL isHandled = JEVxWnd::OnCommand(wParam, lParam);
    // The cell is looked up after the base class has handled the command, since that may have
    // removed the cell or the row.
    JEVxWnd* item = SerialNumber::IsAlive(serial) ? FindItemOf(HWND(lParam)) : nullptr;
    // Text that the program itself is setting isn't reported as a change.
    if (item && !item->IsSettingText())
        OnItemChanged(*item, HIWORD(wParam));
    // A row that has gone counts as handled, which keeps the command from being passed further on
    // its behalf.
    return isHandled || !SerialNumber::IsAlive(serial);
}

// --- The table -------------------------------------------------------------------------------------------------------

BEGIN_MESSAGE_MAP(JEVxTable::JEVxTableWnd, JEVxWnd)
ON_WM_SIZE()
ON_WM_NCHITTEST()
ON_WM_VSCROLL()
ON_WM_MOUSEWHEEL()
END_MESSAGE_MAP()

// In a dialog's template it is a label. The mouse would go through that, and so through its scroll bar.
LRESULT JEVxTable::JEVxTableWnd::OnNcHitTest(CPoint screen)
{
    return ::DefWindowProc(m_hWnd, WM_NCHITTEST, 0, MAKELPARAM(screen.x, screen.y));
}

void JEVxTable::JEVxTableWnd::SetColumns(std::vector<Column> columns)
{
    // The cells of existing rows were made for the old columns, so the rows can't outlive them.
    DeleteAllRows();
    m_titles.clear();
    m_columns = std::move(columns);
    for (const Column& column : m_columns) {
        auto title = std::make_unique<CWnd>();
        // Made without a size; Arrange gives the titles their places.
        title->CreateEx(0, WC_STATIC, column.title, WS_CHILD | WS_VISIBLE, {}, this, 0);
        title->SetFont(GetFont());
        m_titles.push_back(std::move(title));
    }
    Arrange();
}

void JEVxTable::JEVxTableWnd::ShowColumn(int column, bool show)
{
    // The exchange stores the new state within the condition, so the layout runs only if it
    // differs from the old one.
    if (column < 0 || column >= int(m_columns.size()) || std::exchange(m_columns[column].isShown, show) == show)
        return;
    Arrange();
}

// Empty for a column that isn't shown.
CRect JEVxTable::JEVxTableWnd::GetCellRect(int column, bool isBelowHeader) const
{
    // Columns of width 0 share what the fixed ones leave, but get at least 40 each. With a client
    // width of 300 and columns of 100, 0 and 0, each open one gets (300 - 100) / 2 = 100, and
    // column 2 reaches from 202 to 298 after the margin of 2.
    CRect client;
    GetClientRect(client);
    int fixed = 0, open = 0;
    for (const Column& each : m_columns)
        if (each.isShown) {
            fixed += each.width;
            open += each.width == 0;
        }
    const int rest = open ? std::max<int>(40, (client.Width() - fixed) / open) : 0;
    const auto widthOf = [&](const Column& each) { return !each.isShown ? 0 : each.width ? each.width : rest; };
    int left = 0;
    for (int i = 0; i < column; ++i)
        left += widthOf(m_columns[i]);
    const int width = widthOf(m_columns[column]);
    // The first cell of a row under its group's header is indented to show that it belongs there.
    const int indentation = isBelowHeader && column == 0 ? 12 : 0;
    return width ? CRect(left + 2 + indentation, 2, left + width - 2, kRowHeight - 2) : CRect();
}

// --- Rows ------------------------------------------------------------------------------------------------------------

JEVxTableRow* JEVxTable::JEVxTableWnd::InsertRow(int index, const std::vector<CString>& texts)
{
    return MakeRow(index, texts, {}, false);
}

JEVxTableRow* JEVxTable::JEVxTableWnd::MakeRow(int index, const std::vector<CString>& texts, const std::wstring& group,
                                               bool isHeader)
{
    // An index equal to the row count is allowed and appends.
    if (index < 0 || index > GetRowCount())
        return nullptr;
    CRect client;
    GetClientRect(client);
    // The window's id and the item's name come from the same counter, which goes on after
    // deletions, so row names aren't repeated. WS_EX_CONTROLPARENT lets Tab enter the cells.
    const HWND made =
        CreateWindowEx(WS_EX_CONTROLPARENT, AfxRegisterWndClass(0, nullptr, GetSysColorBrush(COLOR_BTNFACE)), {},
                       WS_CHILD | WS_VISIBLE, 0, 0, client.right, kRowHeight, m_hWnd, m_nextId);
    ::SendMessage(made, WM_SETFONT, SendMessage(WM_GETFONT), FALSE);

    // A row is an item of the table, made here because no factory knows how.
    auto* row =
        static_cast<JEVxTableRow*>(AddItem(std::make_unique<JEVxTableRow>(this, std::to_wstring(m_nextId++)), made));
    if (!row)
        return nullptr;
    row->m_group = group;
    row->m_isGroupHeader = isHeader;
    for (size_t i = 0; i < m_columns.size(); ++i) {
        const Column& column = m_columns[i];
        const bool isButton = column.itemClass == JEVxItemClass::Button;
        // An ordinary row gets a cell for every column. A group header gets only delete buttons,
        // and labels where there is a text: with one text, column 0 has a label and a later edit
        // column stays empty.
        if (!isHeader || (isButton && column.action == Delete) || (!isButton && i < texts.size()))
            row->CreateItem(isHeader && !isButton ? JEVxItemClass::Label : column.itemClass, column.title, int(i) + 1,
                            i < texts.size() ? texts[i] : CString(), GetCellRect(int(i)));
    }
    // Tab goes from row to row as they stand.
    if (const CWnd* before = index ? m_rows[index - 1] : m_titles.empty() ? nullptr : m_titles.back().get())
        row->SetWindowPos(before, 0, 0, 0, 0, SWP_NOMOVE | SWP_NOSIZE | SWP_NOACTIVATE);
    // The active row must remain the same one: if row 2 is active and a row is inserted at 1, the
    // active index becomes 3.
    m_rows.insert(m_rows.begin() + index, row);
    if (m_activeRow >= index)
        ++m_activeRow;
    // Laid out before the dialog is told, so that its handler finds the new row in place.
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
    // Has to happen while the row is still listed, because ActivateRow finds the row to deactivate
    // by its index.
    if (index == m_activeRow)
        ActivateRow(kNoRow);
    if (JEVxDialog* dialog = GetTopDialog())
        dialog->OnRemoveChildControl(this, row);
    // A copy, since the row and its name are gone after RemoveItem.
    const std::wstring group = row->GetGroup();
    // Leaves the list before it is destroyed, so m_rows never points to a dead row. An active row
    // behind it moves up with the others, from index 3 to 2 when row 1 goes.
    m_rows.erase(m_rows.begin() + index);
    if (m_activeRow > index)
        --m_activeRow;
    RemoveItem(row);
    Arrange();

    const uint64_t serial = GetSerial();
    // The index is the place where the row was; it may already belong to the next one when the
    // owner reads it.
    JEVxTableNotification notification{{}, index, -1};
    Notify(notification.hdr, LVN_DELETEITEM);
    if (!SerialNumber::IsAlive(serial) || group.empty())
        return;
    const auto isAlone = [&](const JEVxTableRow* each) { return each->GetGroup() == group && !each->IsGroupHeader(); };
    // When the last ordinary row of a group has gone, its header follows. The nested call ends
    // there because it finds no header any more.
    if (const JEVxTableRow* header = GetGroupHeader(group); header && std::ranges::none_of(m_rows, isAlone))
        DeleteRow(IndexOfRow(header));
}

void JEVxTable::JEVxTableWnd::DeleteAllRows()
{
    const uint64_t serial = GetSerial();
    // The count is read anew on each pass, as deleting the last member of a group takes the header
    // along.
    while (SerialNumber::IsAlive(serial) && GetRowCount())
        DeleteRow(GetRowCount() - 1);
}

// Also what is in the rows: the width may have changed, or the columns.
void JEVxTable::JEVxTableWnd::Arrange()
{
    // The bar counts in rows. With 10 rows of which 4 fit, the range is 0 to 9 and the page 4, so
    // Windows lets the position go up to 6, the same limit as the clamp below.
    const SCROLLINFO bar{SIF_RANGE | SIF_PAGE | SIF_POS, 0, std::max(GetRowCount() - 1, 0), UINT(CountShownRows()),
                         m_firstRow};
    SetScrollInfo(SB_VERT, &bar); // may take its place from the client area
    // Done after the bar is set, when the client area has its final size. It also pulls the view
    // back after deletions: with 5 rows left and 4 fitting, a first row of 6 becomes 1.
    m_firstRow = std::clamp(m_firstRow, 0, std::max(GetRowCount() - CountShownRows(), 0));

    const auto fit = [&](CWnd& cell, int column, bool isBelowHeader) {
        const CRect rect = GetCellRect(column, isBelowHeader);
        // Cells of a hidden column shrink to nothing but keep their windows and contents for when
        // it is shown again.
        if (rect.IsRectEmpty())
            cell.MoveWindow(0, 0, 0, 0);
        else
            cell.MoveWindow(rect);
    };
    for (size_t i = 0; i < m_titles.size(); ++i)
        fit(*m_titles[i], int(i), false);
    CRect client;
    GetClientRect(client);
    const JEVxTableRow* header = nullptr;
    for (int i = 0; i < GetRowCount(); ++i) {
        // Rows scrolled out lie above the client area and skip the place of the titles. With first
        // row 2 and one title row, rows 0, 1 and 2 get the places -2, -1 and 1; without the
        // distinction row 1 would cover the titles.
        const int place = i < m_firstRow ? i - m_firstRow : i - m_firstRow + CountTitleRows(); // which keep theirs
        m_rows[i]->MoveWindow(0, place * kRowHeight, client.right, kRowHeight);
        if (m_rows[i]->IsGroupHeader())
            header = m_rows[i];
        // The group is compared as well, because the last header seen may belong to a group that
        // has already ended.
        const bool isBelowHeader = header && header != m_rows[i] && header->GetGroup() == m_rows[i]->GetGroup();
        for (size_t column = 0; column < m_columns.size(); ++column)
            if (JEVxWnd* cell = m_rows[i]->GetCell(int(column)))
                fit(*cell, int(column), isBelowHeader);
    }
}

JEVxTableRow* JEVxTable::JEVxTableWnd::GetRow(int index) const
{
    return index >= 0 && index < GetRowCount() ? m_rows[index] : nullptr;
}

int JEVxTable::JEVxTableWnd::IndexOfRow(const JEVxWnd* row) const
{
    // Compares addresses only, so null or a window that isn't a row of this table gives kNoRow.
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
    // kNoRow is a valid request and deactivates; other indices without a row are ignored.
    if (index == m_activeRow || (index != kNoRow && !GetRow(index)))
        return;
    JEVxTableRow* old = GetRow(m_activeRow);
    // Set before anyone is told, so that a nested call from a handler starts from the new state.
    // The comparisons with index further down notice such a call and leave the rest to it.
    m_activeRow = index;
    const uint64_t serial = GetSerial();
    JEVxDialog* dialog = GetTopDialog();
    if (old) {
        old->SetActive(false);
        if (dialog)
            dialog->OnDeactivateChildControl(this, old);
    }
    if (JEVxTableRow* row = m_activeRow == index ? GetRow(index) : nullptr) {
        // Scrolls the row into view before it is highlighted.
        Show(index);
        row->SetActive(true);
        if (dialog)
            dialog->OnActivateChildControl(this, row);
    }
    if (!SerialNumber::IsAlive(serial) || m_activeRow != index)
        return;
    JEVxTableNotification notification{.hdr = {}, .row = index, .column = -1, .isSet = index != kNoRow};
    Notify(notification.hdr, JEVXN_TABLE_ACTIVE);
}

void JEVxTable::JEVxTableWnd::NotifyRow(const JEVxTableRow& row, int column, UINT code, POINT point)
{
    JEVxTableNotification notification{.hdr = {}, .row = IndexOfRow(&row), .column = column, .point = point};
    // Column -1 stands for the row as a whole and leaves the action at its default.
    if (column >= 0 && column < int(m_columns.size()))
        notification.action = m_columns[column].action;
    Notify(notification.hdr, code);
}

// --- Groups ----------------------------------------------------------------------------------------------------------

int JEVxTable::JEVxTableWnd::FindEndOfGroup(const std::wstring& group) const
{
    const auto last =
        std::find_if(m_rows.rbegin(), m_rows.rend(), [&](const JEVxTableRow* row) { return row->GetGroup() == group; });
    // One past the group's last row, ready for insertion: with groups A, A, B the result for A is
    // 2.
    return last == m_rows.rend() ? kNoRow : int(m_rows.rend() - last);
}

JEVxTableRow* JEVxTable::JEVxTableWnd::AddRow(const std::wstring& group, const std::vector<CString>& texts)
{
    const int end = FindEndOfGroup(group);
    // A new row joins the end of its group, and the first row of a group goes to the end of the
    // table.
    return MakeRow(end == kNoRow ? GetRowCount() : end, texts, group, false);
}

JEVxTableRow* JEVxTable::JEVxTableWnd::GetGroupHeader(const std::wstring& group) const
{
    const auto found = std::ranges::find_if(
        m_rows, [&](const JEVxTableRow* row) { return row->IsGroupHeader() && row->GetGroup() == group; });
    return found == m_rows.end() ? nullptr : *found;
}

JEVxTableRow* JEVxTable::JEVxTableWnd::SetGroupValues(const std::wstring& group, const std::vector<CString>& values)
{
    if (JEVxTableRow* header = GetGroupHeader(group)) {
        // Values for columns in which the header has no cell are dropped.
        for (size_t i = 0; i < values.size(); ++i)
            if (JEVxWnd* cell = header->GetCell(int(i)))
                cell->SetWindowTextW(values[i], false);
        return header;
    }
    // A new header goes directly above the group's first row. There is none for a group without
    // rows or for the empty name, which marks rows outside groups.
    const auto first = std::ranges::find(m_rows, group, &JEVxTableRow::GetGroup);
    return first == m_rows.end() || group.empty() ? nullptr : MakeRow(int(first - m_rows.begin()), values, group, true);
}

// The name is taken by value because a caller may pass the one held by a row that is deleted here.
void JEVxTable::JEVxTableWnd::DeleteGroup(std::wstring group)
{
    const uint64_t serial = GetSerial();
    // Searched again after each deletion, as DeleteRow may have removed the header along with the
    // last member.
    for (int end = FindEndOfGroup(group); end != kNoRow; end = FindEndOfGroup(group)) {
        DeleteRow(end - 1);
        if (!SerialNumber::IsAlive(serial))
            return;
    }
}

// --- Scrolling -------------------------------------------------------------------------------------------------------

int JEVxTable::JEVxTableWnd::CountTitleRows() const
{
    // The truth value serves as a number: one title row if a column has a title, otherwise 0.
    return std::ranges::any_of(m_columns, [](const Column& column) { return !column.title.IsEmpty(); });
}

int JEVxTable::JEVxTableWnd::GetWantedHeight() const
{
    return (CountTitleRows() + GetRowCount()) * kRowHeight;
}

int JEVxTable::JEVxTableWnd::CountShownRows() const
{
    CRect client;
    GetClientRect(client);
    // Only whole rows count, and at least one, so that paging still moves in a very low table.
    return std::max<int>(client.Height() / kRowHeight - CountTitleRows(), 1);
}

void JEVxTable::JEVxTableWnd::ScrollTo(int firstRow)
{
    // The last page stays full: with 12 rows and 5 fitting, the first row is at most 7.
    firstRow = std::clamp(firstRow, 0, std::max(GetRowCount() - CountShownRows(), 0));
    if (std::exchange(m_firstRow, firstRow) != firstRow)
        Arrange();
}

void JEVxTable::JEVxTableWnd::Show(int row)
{
    // Scrolls no further than needed. With first row 0 and 5 fitting, row 7 makes 7 - 5 + 1 = 3
    // the first, and rows 3 to 7 are visible.
    if (row < m_firstRow)
        ScrollTo(row);
    else if (row >= m_firstRow + CountShownRows())
        ScrollTo(row - CountShownRows() + 1);
}

void JEVxTable::JEVxTableWnd::OnSize(UINT type, int width, int height)
{
    JEVxWnd::OnSize(type, width, height);
    Arrange();
}

void JEVxTable::JEVxTableWnd::OnVScroll(UINT code, UINT position, CWnd*)
{
    switch (code) {
    case SB_LINEUP:
        return ScrollTo(m_firstRow - 1);
    case SB_LINEDOWN:
        return ScrollTo(m_firstRow + 1);
    case SB_PAGEUP:
        return ScrollTo(m_firstRow - CountShownRows());
    case SB_PAGEDOWN:
        return ScrollTo(m_firstRow + CountShownRows());
    case SB_THUMBTRACK:
    case SB_THUMBPOSITION:
        // The thumb's position is already a row index, because Arrange sets the range in rows.
        return ScrollTo(int(position));
    default:
        break;
    }
}

BOOL JEVxTable::JEVxTableWnd::OnMouseWheel(UINT, short delta, CPoint)
{
    // A positive delta means the wheel was turned away from the user and moves towards the first
    // row, one row per notch.
    ScrollTo(m_firstRow - delta / WHEEL_DELTA);
    return TRUE;
}
