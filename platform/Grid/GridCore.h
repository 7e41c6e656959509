// The content of a grid: its cells, their styles and sizes, what is selected and the current cell.
//
// Row and column 0 are headers, so a grid of 5 rows has the rows 0 to 5. Sizes are pixels.
#pragma once

#include "Grid/Range.h"
#include "Grid/Style.h"
#include "MFC/Rect.h"
#include "MFC/String.h"

#include <map>
#include <memory>

class CGXGridParam : public CObject
{
    DECLARE_DYNCREATE(CGXGridParam)

public:
    enum EActivation : WORD // what begins the edit of a cell, beside typing, F2 and a double click
    {
        ByFirstClick = 1,
        ByClickOnCurrentCell = 2,
    };

    bool isUpdateLocked = false; // nothing is redrawn; whoever unlocks it redraws the grid
    bool displaysHorizontalLines = true;
    bool displaysVerticalLines = true;
    bool resizesSmartly = true;   // while a border is dragged, only what lies behind it is drawn again
    bool framesSelection = false; // instead of inverting its colours
    bool numbersColumns = false;  // headers without a text of their own show letters, A to Z, AA, ...
    bool numbersRows = true;      // and numbers
    WORD activation = ByClickOnCurrentCell;

    // Whether the user can drag the borders between headers; 0: no.
    void EnableTrackColWidth(WORD mode) { m_trackingColumns = mode; }
    void EnableTrackRowHeight(WORD mode) { m_trackingRows = mode; }
    bool IsTrackingColumns() const { return m_trackingColumns != 0; }
    bool IsTrackingRows() const { return m_trackingRows != 0; }

    // Whether the user can drag a selected column, or row, to another place by its header.
    void EnableMoveCols(bool enable) { m_movesColumns = enable; }
    void EnableMoveRows(bool enable) { m_movesRows = enable; }
    bool IsMovingColumns() const { return m_movesColumns; }
    bool IsMovingRows() const { return m_movesRows; }

private:
    WORD m_trackingColumns = 0xB2;
    WORD m_trackingRows = 0xB2;
    bool m_movesColumns = false, m_movesRows = false;
};

class CGXGridCore
{
public:
    CGXGridCore();
    CGXGridCore(const CGXGridCore&) = delete;
    CGXGridCore& operator=(const CGXGridCore&) = delete;
    virtual ~CGXGridCore();

    CGXGridParam* GetParam() const { return m_param.get(); }
    void SetParam(std::unique_ptr<CGXGridParam> param);

    // --- Rows and columns. Changes answer false when there are no such ones.
    uint32_t GetRowCount() const { return m_rows.count; }
    uint32_t GetColCount() const { return m_columns.count; }
    void SetRowCount(uint32_t count); // cells beyond are forgotten
    void SetColCount(uint32_t count);

    int GetRowHeight(uint32_t row) const { return m_rows.SizeOf(row); }
    int GetColWidth(uint32_t column) const { return m_columns.SizeOf(column); }
    bool SetRowHeight(uint32_t first, uint32_t last, int height);
    bool SetColWidth(uint32_t first, uint32_t last, int width);
    bool SetDefaultRowHeight(int height);
    bool SetDefaultColWidth(int width);
    bool ResizeRowHeightsToFit(const CGXRange& range); // as high as their texts need
    bool ResizeColWidthsToFit(const CGXRange& range);
    bool MoveRow(uint32_t from, uint32_t to); // with its header and all cells
    bool MoveCol(uint32_t from, uint32_t to);

    // --- Cells
    void ComposeStyleRowCol(uint32_t row, uint32_t column, CGXStyle& style) const; // all that holds for the cell
    bool SetStyleRange(const CGXRange& range, const CGXStyle& style, GXModifyType type = GX_MERGE);
    CString GetValueRowCol(uint32_t row, uint32_t column) const;
    bool SetValueRange(const CGXRange& range, std::wstring_view text);
    bool SetExpressionRowCol(uint32_t row, uint32_t column, std::wstring_view text);

    // --- Selected cells, and the one that has the cursor
    const CGXRangeList& GetSelection() const { return m_selection; }
    void SelectRange(const CGXRange& range, bool select = true);
    const std::optional<CGXCell>& GetCurrentCell() const { return m_current; }
    // Both end an edit, and answer false when it goes on.
    virtual bool SetCurrentCell(uint32_t row, uint32_t column);
    virtual bool ResetCurrentCell(); // there is none then
    virtual bool ScrollCellInView(uint32_t row, uint32_t column) = 0;

    // --- What happens; overrides end by calling these
    virtual bool OnStartEditing(uint32_t /*row*/, uint32_t /*column*/) { return true; } // false: the cell isn't edited
    virtual void OnModifyCell(uint32_t /*row*/, uint32_t /*column*/) {}               // each time that its text changes
    virtual bool OnEndEditing(uint32_t /*row*/, uint32_t /*column*/) { return true; } // false: the edit goes on
    virtual void OnCanceledEditing(uint32_t /*row*/, uint32_t /*column*/) {}          // the cell has its old text
    // The cell is the current one by now, or its row or column selected. False: no edit begins by the click.
    virtual bool OnLButtonClickedRowCol(uint32_t /*row*/, uint32_t /*column*/, UINT /*keys*/, CPoint) { return true; }
    virtual bool OnRButtonClickedRowCol(uint32_t /*row*/, uint32_t /*column*/, UINT /*keys*/, CPoint) { return true; }
    virtual void OnChangedSelection(const CGXRange* /*changed*/, bool /*isDragging*/, bool /*byKey*/) {}

    virtual void Redraw() = 0; // unless updates are locked

protected:
    virtual CSize MeasureCell(CGXCell cell) const = 0; // what its text needs

    struct Lines // the rows, or the columns
    {
        uint32_t count = 0;
        int defaultSize = 0;
        std::map<uint32_t, int> sizes; // that differ

        int SizeOf(uint32_t line) const;
        int SizeOf(uint32_t first, uint32_t end) const;                     // of all before the end
        std::optional<uint32_t> LineAt(int distance, uint32_t first) const; // so far from where the first one begins
    };
    const Lines& Rows() const { return m_rows; }
    const Lines& Columns() const { return m_columns; }

private:
    void SetCount(Lines& lines, uint32_t count);
    bool SetSizes(Lines& lines, uint32_t first, uint32_t last, int size);
    bool SetDefaultSize(Lines& lines, int size);
    bool MoveLine(Lines& lines, uint32_t CGXCell::* line, uint32_t from, uint32_t to);
    bool Has(const CGXRange& range) const;

    std::unique_ptr<CGXGridParam> m_param;
    Lines m_rows, m_columns;
    std::map<CGXCell, CGXStyle> m_styles;
    CGXRangeList m_selection;
    std::optional<CGXCell> m_current;
};
