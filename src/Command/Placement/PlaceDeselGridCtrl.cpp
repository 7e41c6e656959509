/*
 * Passes what the user does in the table on to the dialog that owns it. The base grid handles an
 * event first and the dialog hears of it afterwards, so it finds the grid already updated. Where
 * the base returns a verdict, a refusal keeps the event from the dialog.
 */
#include "Command/Placement/PlaceDeselGridCtrl.h"

#include "Command/Placement/PlaceDeselDlg.h"

BEGIN_MESSAGE_MAP(QVxPlaceDeselGridCtrl, QVxGridCtrl)
ON_WM_KEYDOWN()
END_MESSAGE_MAP()

void QVxPlaceDeselGridCtrl::OnKeyDown(UINT key, UINT repeats, UINT flags)
{
    // The cell is noted before the base class moves it. Keys that leave it in place, or leave no
    // current cell, don't count as a click.
    const std::optional<CGXCell> before = GetCurrentCell();
    QVxGridCtrl::OnKeyDown(key, repeats, flags);
    if (const std::optional<CGXCell> cell = GetCurrentCell(); cell && cell != before)
        m_owner.OnLButtonClickedRowCol(cell->row, cell->column);
}

void QVxPlaceDeselGridCtrl::OnChangedSelection(const CGXRange* changed, bool isDragging, bool byKey)
{
    QVxGridCtrl::OnChangedSelection(changed, isDragging, byKey);
    m_owner.OnChangedSelection(changed);
}

void QVxPlaceDeselGridCtrl::OnModifyCell(uint32_t row, uint32_t column)
{
    QVxGridCtrl::OnModifyCell(row, column);
    m_owner.OnModifyCell(row, column);
}

bool QVxPlaceDeselGridCtrl::OnEndEditing(uint32_t row, uint32_t column)
{
    // The dialog stores the text here, so it is asked after the base grid has agreed to end the
    // edit.
    return QVxGridCtrl::OnEndEditing(row, column) && m_owner.OnEndEditing(row, column);
}

void QVxPlaceDeselGridCtrl::OnCanceledEditing(uint32_t row, uint32_t column)
{
    QVxGridCtrl::OnCanceledEditing(row, column);
    m_owner.OnCanceledEditing(row, column);
}

bool QVxPlaceDeselGridCtrl::OnLButtonClickedRowCol(uint32_t row, uint32_t column, UINT keys, CPoint point)
{
    return QVxGridCtrl::OnLButtonClickedRowCol(row, column, keys, point) && m_owner.OnLButtonClickedRowCol(row, column);
}

bool QVxPlaceDeselGridCtrl::OnRButtonClickedRowCol(uint32_t row, uint32_t column, UINT keys, CPoint point)
{
    return QVxGridCtrl::OnRButtonClickedRowCol(row, column, keys, point) &&
           m_owner.OnRButtonClickedRowCol(row, column, point);
}
