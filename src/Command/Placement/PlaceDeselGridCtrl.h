// The table of a family's members in the dialog that places one.
#pragma once

#include "Control/Common/GridCtrl.h"

class QVxPlaceDeselDlg;

class QVxPlaceDeselGridCtrl : public QVxGridCtrl
{
    DECLARE_MESSAGE_MAP()

public:
    explicit QVxPlaceDeselGridCtrl(QVxPlaceDeselDlg& owner) : m_owner(owner) {}

    void OnChangedSelection(const CGXRange* changed, bool isDragging, bool byKey) override;
    void OnModifyCell(uint32_t row, uint32_t column) override;
    bool OnEndEditing(uint32_t row, uint32_t column) override;
    void OnCanceledEditing(uint32_t row, uint32_t column) override;
    bool OnLButtonClickedRowCol(uint32_t row, uint32_t column, UINT keys, CPoint point) override;
    bool OnRButtonClickedRowCol(uint32_t row, uint32_t column, UINT keys, CPoint point) override;

private:
    void OnKeyDown(UINT key, UINT repeats, UINT flags); // the row to which it leads is chosen, as by a click

    QVxPlaceDeselDlg& m_owner;
};
