/*
 * Sorts the rows on a click on a title, fits the columns to the list's width and shortens style
 * names to the room in their column. The full names stay with the parent dialog; a row's item data
 * leads to its name there, whatever the order of the rows. A changed column width comes back
 * through the header's notification and shortens the names anew, except while ResizeColumns
 * measures.
 */
#include "Control/Styles/ManageStylesListCtrl.h"

#include "Control/Styles/ManageStylesDialog.h"
#include "MFC/DC.h"

IMPLEMENT_DYNAMIC(QVxManageStylesListCtrl, CListCtrl)

BEGIN_MESSAGE_MAP(QVxManageStylesListCtrl, CListCtrl)
ON_WM_LBUTTONDOWN()
ON_NOTIFY_REFLECT(LVN_ITEMCHANGING, OnItemChanging)
ON_NOTIFY_REFLECT(LVN_COLUMNCLICK, OnColumnClick)
ON_NOTIFY(HDN_ITEMCHANGED, 0, OnColumnChanged)
END_MESSAGE_MAP()

void QVxManageStylesListCtrl::PreSubclassWindow()
{
    CListCtrl::PreSubclassWindow();
    if (CHeaderCtrl* header = GetHeaderCtrl())
        m_header.SubclassWindow(header->m_hWnd);
}

void QVxManageStylesListCtrl::OnLButtonDown(UINT flags, CPoint point)
{
    LVHITTESTINFO test;
    test.pt = point;
    SubItemHitTest(&test);
    if (auto* dialog = dynamic_cast<QVxManageStylesDialog*>(GetParent()))
        dialog->OnClickStyleList(test.iItem, test.iSubItem);
    CListCtrl::OnLButtonDown(flags, point);
}

// A non-zero result forbids the change. Only the step from unselected to selected is refused;
// other changes of a row pass.
void QVxManageStylesListCtrl::OnItemChanging(NMLISTVIEW* change, LRESULT* result)
{
    *result = (change->uNewState & LVIS_SELECTED) && !(change->uOldState & LVIS_SELECTED);
}

// --- Order -----------------------------------------------------------------------------------------------------------

void QVxManageStylesListCtrl::OnColumnClick(NMLISTVIEW* click, LRESULT* result)
{
    *result = 0;
    // Set before m_sortColumn, as it needs the old one: a second click on column 1 turns the order
    // round, a click on column 2 then starts ascending.
    m_isAscending = click->iSubItem != m_sortColumn || !m_isAscending;
    m_sortColumn = click->iSubItem;
    Sort();
}

void QVxManageStylesListCtrl::SortByColumn(int column)
{
    m_sortColumn = column;
    m_isAscending = true;
    Sort();
}

void QVxManageStylesListCtrl::Sort()
{
    m_header.SetSortedColumn(m_sortColumn, m_isAscending);
    // SortItemsEx hands over row indices, not item data, so Compare can read the texts. Descending
    // swaps the two rows, which also reverses the order among equal texts.
    const auto compare = [](LPARAM first, LPARAM second, LPARAM argument) {
        const auto& list = *reinterpret_cast<const QVxManageStylesListCtrl*>(argument);
        return list.m_isAscending ? list.Compare(int(first), int(second)) : list.Compare(int(second), int(first));
    };
    SortItemsEx(compare, reinterpret_cast<uintptr_t>(this));
}

int QVxManageStylesListCtrl::Compare(int first, int second) const
{
    if (const int order = GetItemText(first, m_sortColumn).CompareNoCase(GetItemText(second, m_sortColumn)))
        return order;
    const int column = m_sortColumn == NameColumn ? DocumentColumn : NameColumn;
    return GetItemText(first, column).CompareNoCase(GetItemText(second, column));
}

// --- Widths ----------------------------------------------------------------------------------------------------------

void QVxManageStylesListCtrl::ResizeColumns()
{
    const int count = m_header.GetItemCount();
    if (count == 0)
        return;
    CRect client;
    GetClientRect(&client);
    int rest = client.Width();

    // The widths are measured with the full names, so OnColumnChanged must not shorten them
    // meanwhile.
    m_compactsNames = false;
    ShowNames(false);
    const int temporary = InsertColumn(count, CString()); // the last column would fill the rest
    for (int i = 0; i < count; ++i) {
        SetColumnWidth(i, LVSCW_AUTOSIZE_USEHEADER);
        rest -= GetColumnWidth(i);
    }
    DeleteColumn(temporary);
    m_compactsNames = true;

    // Too wide: the name column alone gives way. With 600 pixels for columns of 660, rest is -60
    // and a name column of 200 shrinks to 140.
    if (rest < 0) {
        SetColumnWidth(NameColumn, GetColumnWidth(NameColumn) + rest);
        return;
    }
    // With 63 pixels left over and 6 columns, the first five grow by 10 each and the last takes
    // the remaining 13.
    for (int i = 0; i < count - 1; ++i)
        SetColumnWidth(i, GetColumnWidth(i) + rest / count);
    SetColumnWidth(count - 1, LVSCW_AUTOSIZE_USEHEADER);
}

BOOL QVxManageStylesListCtrl::OnColumnChanged(NMHEADER*, LRESULT*)
{
    if (m_compactsNames)
        ShowNames(true);
    return FALSE; // the list itself follows it too
}

void QVxManageStylesListCtrl::ShowNames(bool compact)
{
    const auto* dialog = dynamic_cast<QVxManageStylesDialog*>(GetParent());
    if (!dialog)
        return;
    CClientDC dc(this);
    dc.SelectObject(dialog->GetFont());
    CRect room(0, 0, GetColumnWidth(NameColumn) * 9 / 10, 0);
    for (int row = 0; row < GetItemCount(); ++row) {
        std::wstring name = dialog->GetFullyQualifiedStyleName(int(GetItemData(row)));
        if (compact) {
            CRect place = room;
            // This only measures, but DT_MODIFYSTRING writes the shortened text back into name.
            // The rectangle changes too, so each row starts with a fresh copy.
            DrawTextW(dc, name, place, DT_PATH_ELLIPSIS | DT_MODIFYSTRING | DT_CALCRECT | DT_SINGLELINE | DT_NOPREFIX);
        }
        if (GetItemText(row, NameColumn) != name)
            SetItemText(row, NameColumn, name);
    }
}
