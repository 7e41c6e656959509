/*
 * Shows the sorting in the column header and keeps width changes of locked columns from reaching
 * the list.
 */
#include "Pravik/HeaderCtrl.h"

IMPLEMENT_DYNAMIC(QojHeaderCtrl, CHeaderCtrl)

BEGIN_MESSAGE_MAP(QojHeaderCtrl, CHeaderCtrl)
ON_NOTIFY_REFLECT(HDN_BEGINTRACK, OnWidthChange)
ON_NOTIFY_REFLECT(HDN_DIVIDERDBLCLICK, OnWidthChange)
END_MESSAGE_MAP()

void QojHeaderCtrl::SetSortedColumn(int column, bool ascending)
{
    // Goes through all the columns, because the one sorted before has to lose its arrow.
    for (int i = 0; i < GetItemCount(); ++i) {
        HDITEM item;
        // Only the format is read and written, so text and width stay.
        item.mask = HDI_FORMAT;
        GetItem(i, &item);
        item.fmt &= ~(HDF_SORTUP | HDF_SORTDOWN);
        if (i == column)
            item.fmt |= ascending ? HDF_SORTUP : HDF_SORTDOWN;
        SetItem(i, &item);
    }
}

BOOL QojHeaderCtrl::OnWidthChange(NMHDR* header, LRESULT* result)
{
    *result = m_locked.contains(reinterpret_cast<const NMHEADER*>(header)->iItem);
    return *result != 0; // the list hears of the others
}
