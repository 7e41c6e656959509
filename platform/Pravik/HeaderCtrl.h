// The column header of sorted lists: marks the column by which they are sorted, and keeps columns at their width.
#pragma once

#include "MFC/ListCtrl.h"

#include <set>

class QojHeaderCtrl : public CHeaderCtrl
{
    DECLARE_DYNAMIC(QojHeaderCtrl)
    DECLARE_MESSAGE_MAP()

public:
    void SetSortedColumn(int column, bool ascending);           // -1: none
    void SetColumnLock(int column) { m_locked.insert(column); } // the user can't change its width

private:
    BOOL OnBeginTrack(NMHDR* header, LRESULT* result);

    std::set<int> m_locked;
};
