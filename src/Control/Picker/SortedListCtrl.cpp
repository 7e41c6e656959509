#include "Control/Picker/SortedListCtrl.h"

BEGIN_MESSAGE_MAP(CSortedListCtrl, CListCtrl)
ON_NOTIFY(HDN_ITEMCLICK, 0, OnTitleClick)
END_MESSAGE_MAP()

void CSortedListCtrl::OnTitleClick(NMHEADER* header, LRESULT* result)
{
    *result = 0;
    if (header->iButton != 0 || !MaySort(header->iItem))
        return;
    m_isAscending = header->iItem != m_sortColumn || !m_isAscending;
    m_sortColumn = header->iItem;
    const auto compare = [](LPARAM first, LPARAM second, LPARAM argument) {
        const auto& list = *reinterpret_cast<const CSortedListCtrl*>(argument);
        return list.Compare(first, second, list.m_sortColumn, list.m_isAscending);
    };
    SortItems(compare, reinterpret_cast<uintptr_t>(this));
}
