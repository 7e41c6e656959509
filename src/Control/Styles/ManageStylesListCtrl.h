// The list of the dialogs that move styles between a document and the style library. Rows can't be selected: a click on
// the last column tells the dialog, which changes what is done with the style.
#pragma once

#include "Pravik/HeaderCtrl.h"

class QVxManageStylesListCtrl : public CListCtrl
{
    DECLARE_DYNAMIC(QVxManageStylesListCtrl)
    DECLARE_MESSAGE_MAP()

public:
    enum EColumn : int
    {
        DocumentColumn = 0,
        NameColumn = 1, // shortened to the column's width
        TypeColumn = 2,
        LocationColumn = 3,
        ChangesColumn = 4,
        ActionColumn = 5,
    };

    void SortByColumn(int column); // ascending
    void ResizeColumns();          // to their contents and titles, and together as wide as the list

    void PreSubclassWindow() override;

private:
    void OnLButtonDown(UINT flags, CPoint point);
    void OnItemChanging(NMLISTVIEW* change, LRESULT* result);
    void OnColumnClick(NMLISTVIEW* click, LRESULT* result);
    BOOL OnColumnChanged(NMHEADER* header, LRESULT* result);
    void Sort();
    int Compare(int first, int second) const; // two rows
    void ShowNames(bool compact);

    QojHeaderCtrl m_header;
    int m_sortColumn = 0;
    bool m_isAscending = true;
    bool m_compactsNames = true;
};
