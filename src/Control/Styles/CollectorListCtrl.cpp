/*
 * Sorts the rows by the text of one column and lets the header show which column and direction
 * that is. Sort works from the two members that OnColumnClick sets, so it can be called again
 * after the rows have changed.
 */
#include "Control/Styles/CollectorListCtrl.h"

#include "KU/StylesCollection.h"

IMPLEMENT_DYNAMIC(QVxCollectorListCtrl, CListCtrl)

BEGIN_MESSAGE_MAP(QVxCollectorListCtrl, CListCtrl)
ON_NOTIFY_REFLECT(LVN_COLUMNCLICK, OnColumnClick)
END_MESSAGE_MAP()

void QVxCollectorListCtrl::PreSubclassWindow()
{
    CListCtrl::PreSubclassWindow();
    if (CHeaderCtrl* header = GetHeaderCtrl())
        m_header.SubclassWindow(header->m_hWnd);
}

void QVxCollectorListCtrl::OnColumnClick(NMLISTVIEW* click, LRESULT* result)
{
    *result = 0;
    m_isAscending = click->iSubItem == m_sortColumn && !m_isAscending;
    m_sortColumn = click->iSubItem;
    Sort();
}

void QVxCollectorListCtrl::Sort()
{
    m_header.SetSortedColumn(m_sortColumn, m_isAscending);
    const auto compare = [](LPARAM first, LPARAM second, LPARAM argument) {
        return reinterpret_cast<const QVxCollectorListCtrl*>(argument)->Compare(int(first), int(second));
    };
    // SortItemsEx hands over the indices of two rows, where SortItems would give their item data;
    // Compare needs the indices for GetItemText.
    SortItemsEx(compare, reinterpret_cast<uintptr_t>(this));
}

// What is equal is ordered by name, whichever way the column is.
int QVxCollectorListCtrl::Compare(int first, int second) const
{
    const CString one = GetItemText(first, m_sortColumn), other = GetItemText(second, m_sortColumn);
    if (m_sortColumn != 0 && one == other)
        return ZOxStylesCollection::CaseInsensitiveCompare(GetItemText(first, 0), GetItemText(second, 0));
    const int order = ZOxStylesCollection::CaseInsensitiveCompare(one, other);
    return m_isAscending ? order : -order;
}
