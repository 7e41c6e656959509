// A list with columns that sorts its rows when the user clicks a title, and the other way round when he clicks it
// again.
#pragma once

#include "MFC/ListCtrl.h"

class CSortedListCtrl : public CListCtrl
{
    DECLARE_MESSAGE_MAP()

protected:
    virtual bool MaySort(int /*column*/) const { return true; }
    // Compares two rows by their data. Negative: the first one comes first.
    virtual int Compare(uintptr_t first, uintptr_t second, int column, bool isAscending) const = 0;

private:
    void OnTitleClick(NMHEADER* header, LRESULT* result);

    int m_sortColumn = -1;
    bool m_isAscending = true;
};
