// The list of all styles of a collection. A click on a title sorts it by that column, the other way round when it is
// sorted by it already.
#pragma once

#include "Pravik/HeaderCtrl.h"

class QVxCollectorListCtrl : public CListCtrl
{
    DECLARE_DYNAMIC(QVxCollectorListCtrl)
    DECLARE_MESSAGE_MAP()

public:
    void Sort(); // again, as it was

    void PreSubclassWindow() override;

private:
    void OnColumnClick(NMLISTVIEW* click, LRESULT* result);
    int Compare(int first, int second) const; // two rows

    QojHeaderCtrl m_header;
    int m_sortColumn = 0;
    bool m_isAscending = true;
};
