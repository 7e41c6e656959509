// The table of a family's members in the dialog that places one.
#pragma once

#include "Control/Common/GridCtrl.h"

class QVxPlaceDeselDlg;

class QVxPlaceDeselGridCtrl : public QVxGridCtrl
{
public:
    explicit QVxPlaceDeselGridCtrl(QVxPlaceDeselDlg& owner) : m_owner(owner) {}

    void OnChangedSelection(const CGXRange* changed, bool isDragging, bool byKey) override;
    void OnModifyCell(uint32_t row, uint32_t column) override;
    bool OnEndEditing(uint32_t row, uint32_t column) override;
    void OnCanceledEditing(uint32_t row, uint32_t column) override;
    bool OnLButtonClickedRowCol(uint32_t row, uint32_t column, UINT keys, CPoint point) override;
    bool OnRButtonClickedRowCol(uint32_t row, uint32_t column, UINT keys, CPoint point) override;

private:
    QVxPlaceDeselDlg& m_owner;
};
