/*
 * Adds scaled sizes and the recording of user actions to the base grid. Sizes pass through the
 * magnifier once and then go to the base class. Edits and clicks are reported to the accessible
 * element, if there is one, around the base class's own handling. The element in turn calls
 * SetCellText to repeat a recorded edit, so the order of calls there matters to both.
 */
#include "Control/Common/GridCtrl.h"

#include "Control/Common/GridCtrlAccessible.h"
#include "Pravik/UIMagnifier.h"

IMPLEMENT_DYNCREATE(QVxGridParam, CGXGridParam)
IMPLEMENT_DYNCREATE(QVxGridCtrl, CGXGridWnd)

namespace {
constexpr WORD kTracksAll = 0xB2;

// Expects an unscaled width; one that has been scaled already would grow twice.
int ScaleWidth(int width)
{
    return QOxQojUIMagnifier::Get()->Scale(width, QOxQojUIMagnifier::Horizontal);
}
int ScaleHeight(int height)
{
    return QOxQojUIMagnifier::Get()->Scale(height, QOxQojUIMagnifier::Vertical);
}
} // namespace

QVxGridCtrl::QVxGridCtrl()
{
    // Set in the constructor, as the setters write through GetParam without testing it.
    SetParam(std::make_unique<QVxGridParam>());
}

void QVxGridCtrl::Initialize()
{
    CGXGridWnd::Initialize();
    QVxGridCtrlAccessible::Register<QVxGridCtrlAccessible>(*this);
}

// --- What is recorded of the user's actions --------------------------------------------------------------------------

bool QVxGridCtrl::OnStartEditing(uint32_t row, uint32_t column)
{
    // The old text has to be cached before the edit begins, because the end of the edit is
    // compared with it.
    if (auto* element = QVxGridCtrlAccessible::Find<QVxGridCtrlAccessible>(*this))
        element->CacheEditStartText(GetValueRowCol(row, column));
    return CGXGridWnd::OnStartEditing(row, column);
}

bool QVxGridCtrl::OnEndEditing(uint32_t row, uint32_t column)
{
    // A refused end reports nothing, and the cached start text stays for the next try.
    if (!CGXGridWnd::OnEndEditing(row, column))
        return false;
    if (auto* element = QVxGridCtrlAccessible::Find<QVxGridCtrlAccessible>(*this))
        element->PostCellValueChanged(row, column, GetControlCurrentText(row, column));
    return true;
}

bool QVxGridCtrl::OnLButtonClickedRowCol(uint32_t row, uint32_t column, UINT keys, CPoint point)
{
    // Reported ahead of the base class, so the selection is recorded before anything that the
    // click sets off.
    if (auto* element = QVxGridCtrlAccessible::Find<QVxGridCtrlAccessible>(*this))
        element->PostCellSelected(row, column);
    return CGXGridWnd::OnLButtonClickedRowCol(row, column, keys, point);
}

// --- Texts -----------------------------------------------------------------------------------------------------------

CString QVxGridCtrl::GetControlCurrentText(uint32_t row, uint32_t column) const
{
    CString text;
    if (const CWnd* control = GetControl(row, column))
        control->GetWindowText(text);
    return text;
}

bool QVxGridCtrl::LockUpdate(bool lock)
{
    return std::exchange(GetParam()->isUpdateLocked, lock);
}

// --- Sizes -----------------------------------------------------------------------------------------------------------

bool QVxGridCtrl::SetColWidthPriorScaling(uint32_t first, uint32_t last, int width)
{
    return SetColWidth(first, last, ScaleWidth(width));
}

bool QVxGridCtrl::SetColWidthsPriorScaling(uint32_t first, uint32_t last, const int* widths)
{
    bool areAllSet = true;
    // A column that fails doesn't stop the loop; the others still get their widths, and the result
    // is false.
    for (uint32_t column = first; column <= last; ++column)
        areAllSet &= SetColWidthPriorScaling(column, column, widths[column]);
    return areAllSet;
}

bool QVxGridCtrl::SetRowHeightPriorScaling(uint32_t first, uint32_t last, int height)
{
    return SetRowHeight(first, last, ScaleHeight(height));
}

bool QVxGridCtrl::SetDefaultRowHeightPriorScaling(int height)
{
    return SetDefaultRowHeight(ScaleHeight(height));
}

bool QVxGridCtrl::SetDefaultColWidthPriorScaling(int width)
{
    return SetDefaultColWidth(ScaleWidth(width));
}

void QVxGridCtrl::SetTrackingCols(bool tracks)
{
    GetParam()->EnableTrackColWidth(tracks ? kTracksAll : WORD(0));
}

void QVxGridCtrl::SetTrackingRows(bool tracks)
{
    GetParam()->EnableTrackRowHeight(tracks ? kTracksAll : WORD(0));
}

void QVxGridCtrl::SetCellText(uint32_t row, uint32_t column, const std::wstring& text)
{
    // Starting the edit first lets the recorder cache the old text, which the next line replaces.
    // OnModifyCell comes last, when the new text is in the cell.
    OnStartEditing(row, column);
    SetExpressionRowCol(row, column, text);
    OnModifyCell(row, column);
}
