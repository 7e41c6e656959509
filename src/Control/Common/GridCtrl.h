// The grid of the table dialogs, with the operations that they call. Sizes "prior scaling" grow with the user
// interface.
#pragma once

#include "Grid/GridWnd.h"

using QVxTableStyle = CGXStyle;
using QVxTableRange = CGXRange;
using QVxTableRangeList = CGXRangeList;
using QVxTableFont = CGXFont;

// Adds nothing to the base parameters but a runtime class of its own, through which MFC can create
// it.
class QVxGridParam : public CGXGridParam
{
    DECLARE_DYNCREATE(QVxGridParam)
};

// Most table settings live in the parameter object, not here. The setters for lines, selection
// frame and numbering just store a flag there and call no redraw themselves.
class QVxGridCtrl : public CGXGridWnd
{
    DECLARE_DYNCREATE(QVxGridCtrl)

public:
    QVxGridCtrl();

    // An override has to call this one, or the grid has no accessible element and its actions go
    // unrecorded.
    void Initialize() override;
    bool OnStartEditing(uint32_t row, uint32_t column) override;
    bool OnEndEditing(uint32_t row, uint32_t column) override;
    bool OnLButtonClickedRowCol(uint32_t row, uint32_t column, UINT keys, CPoint point) override;

    // Empty if the cell has no control.
    virtual CString GetControlCurrentText(uint32_t row, uint32_t column) const; // while the cell is edited
    // Overriding the two counts doesn't change which cells a replayed action may address: that
    // check asks GetRowCount and GetColCount.
    virtual uint32_t GetGridRowCount() const { return GetRowCount(); }
    virtual uint32_t GetGridColCount() const { return GetColCount(); }
    // Hand the result back to unlock: an inner caller then restores true and leaves the outer lock
    // in place.
    virtual bool LockUpdate(bool lock); // as it was before
    virtual void RedrawGrid() { Redraw(); }

    virtual bool SetColWidthPriorScaling(uint32_t first, uint32_t last, int width);
    // The array is not counted from first: columns 1 to 3 read widths[1] to widths[3], so it needs
    // four entries.
    virtual bool SetColWidthsPriorScaling(uint32_t first, uint32_t last, const int* widths); // by column number
    virtual bool SetRowHeightPriorScaling(uint32_t first, uint32_t last, int height);
    virtual bool SetDefaultRowHeightPriorScaling(int height);
    virtual bool SetDefaultColWidthPriorScaling(int width);

    virtual void SetDisplayHorzLines(bool displays) { GetParam()->displaysHorizontalLines = displays; }
    virtual void SetDisplayVertLines(bool displays) { GetParam()->displaysVerticalLines = displays; }
    virtual void SetExcelSelectionFrame(bool frames) { GetParam()->framesSelection = frames; }
    virtual void SetNumberedColHeader(bool numbers) { GetParam()->numbersColumns = numbers; }
    virtual void SetNumberedRowHeader(bool numbers) { GetParam()->numbersRows = numbers; }
    virtual void SetSmartResize(bool resizes) { GetParam()->resizesSmartly = resizes; }
    virtual void SetAllowMoveCols(bool allows) { GetParam()->EnableMoveCols(allows); }
    virtual void SetAllowMoveRows(bool allows) { GetParam()->EnableMoveRows(allows); }
    // These two forward to the virtual setters above, so overriding those covers both names.
    virtual void GridSetNumberedColHeaders(bool numbers) { SetNumberedColHeader(numbers); }
    virtual void GridSetNumberedRowHeaders(bool numbers) { SetNumberedRowHeader(numbers); }
    virtual void SetAllowEnter(bool) {}          // the Enter key always ends an edit
    virtual void SetMergeCellsDirection(long) {} // no cells are merged
    virtual void SetActivateCellMode(WORD mode) { GetParam()->activation = mode; }
    virtual void SetTrackingCols(bool tracks);
    virtual void SetTrackingRows(bool tracks);

    // Calls the virtual OnStartEditing, so a derived grid takes part. It doesn't call
    // OnEndEditing.
    void SetCellText(uint32_t row, uint32_t column, const std::wstring& text); // as if it had been edited
};
