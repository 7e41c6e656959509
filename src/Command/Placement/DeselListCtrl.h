// The lists of keys and of the user's own values in the dialog that places a member.
#pragma once

#include "ZOUI/Controls/ListCtrl.h"

class QVxPlaceDeselDlg;

class QVxDeselListCtrl : public ZOxListCtrl
{
    DECLARE_MESSAGE_MAP()

public:
    enum EColumn
    {
        MarkColumn,
        LabelColumn,
        ValueColumn
    };

    // The owner hears of clicks, and nothing is edited in the list; without one it is edited as others are.
    explicit QVxDeselListCtrl(QVxPlaceDeselDlg* owner = nullptr) : m_owner(owner) {}

    void InsertColumns();
    void FitColumns();   // to the width of the list
    void AddRow(int id); // whose texts the dialog is asked for
    int GetRowId(int row) const { return int(GetItemData(row)); }
    void ShowSortArrow(); // in the title of the column by which the list is sorted

    void OnEnable(BOOL enable);
    void OnLButtonDown(UINT keys, CPoint point);
    void OnKeyDown(UINT key, UINT repeats, UINT flags);
    void OnSetFocus(CWnd* old);

protected:
    int DrawRow(CDC* dc, int row) override;
    int GetTypedColumn() const override { return ValueColumn; }

private:
    void OnColumnClick(NMHDR* header, LRESULT* result);
    void SetArrow(int column, int arrow);
    void MarkRow(int row);

    QVxPlaceDeselDlg* m_owner;
    int m_sortColumn = LabelColumn;
    bool m_isAscending = true;
};
