// The window of a grid: draws it, scrolls, selects with mouse and keys, and edits cells in their place.
#pragma once

#include "Grid/GridCore.h"
#include "MFC/Wnd.h"

class CGXGridWnd : public CWnd, public CGXGridCore
{
    DECLARE_DYNCREATE(CGXGridWnd)
    DECLARE_MESSAGE_MAP()

public:
    CGXGridWnd() = default;
    ~CGXGridWnd() override;

    virtual BOOL Create(DWORD style, const RECT& rect, CWnd* parent, UINT id);
    virtual void Initialize(); // once it has its window, whether that was created or subclassed

    CRect CalcRectFromRowCol(uint32_t row, uint32_t column) const; // in the window; empty when scrolled away
    std::optional<CGXCell> HitTest(CPoint point) const;

    // --- Editing
    CWnd* GetControl(uint32_t row, uint32_t column) const; // that edits the cell at present; null: nobody edits it
    bool BeginEditing(uint32_t row, uint32_t column);      // false when it may not be edited
    bool EndEditing(bool keep = true);                     // false: the edit goes on

    bool SetCurrentCell(uint32_t row, uint32_t column) override;
    bool ResetCurrentCell() override;
    bool ScrollCellInView(uint32_t row, uint32_t column) override;
    void Redraw() override;

    BOOL PreTranslateMessage(MSG* message) override;
    void OnPaint();
    BOOL OnEraseBkgnd(CDC*) { return TRUE; } // it paints everything itself
    void OnSize(UINT type, int width, int height);
    void OnSetFocus(CWnd* old);
    void OnKillFocus(CWnd* next);
    UINT OnGetDlgCode();
    void OnKeyDown(UINT key, UINT repeats, UINT flags);
    void OnChar(UINT character, UINT repeats, UINT flags);
    void OnLButtonDown(UINT keys, CPoint point);
    void OnLButtonDblClk(UINT keys, CPoint point);
    void OnMouseMove(UINT keys, CPoint point);
    void OnLButtonUp(UINT keys, CPoint point);
    void OnCaptureChanged(CWnd* next);
    void OnRButtonDown(UINT keys, CPoint point);
    BOOL OnMouseWheel(UINT keys, short delta, CPoint screen);
    void OnHScroll(UINT code, UINT position, CWnd* bar);
    void OnVScroll(UINT code, UINT position, CWnd* bar);

protected:
    CSize MeasureCell(CGXCell cell) const override;
    BOOL OnCommand(WPARAM wParam, LPARAM lParam) override;

private:
    struct Drag // of the mouse, until its button is released
    {
        CGXCell cell;         // where it began
        bool wasCurrent;      // the cell, before the click
        bool isColumn, isRow; // the border behind the header is dragged
        int size;             // of that line less the mouse's place
        bool isMove = false;  // of the selected line
    };

    void DrawCell(CDC& dc, CGXCell cell, const CRect& rect) const;
    std::optional<Drag> FindBorder(CPoint point) const;
    bool IsMovable(CGXCell header) const;
    bool MoveTo(CGXCell header, CGXCell target);      // false: that is the same place
    CGXRange RangeOf(CGXCell from, CGXCell to) const; // whole lines when it begins in a header
    void Select(const CGXRange& range, bool isDragging, bool byKey);
    void ScrollTo(CGXCell first);
    uint32_t Scroll(int bar, UINT code, uint32_t first, const Lines& lines, int room) const;
    void UpdateScrollBars();
    void Move(int rows, int columns);
    void PlaceEditor();
    LRESULT OnEditorLostFocus(WPARAM wParam, LPARAM lParam);

    std::unique_ptr<CWnd> m_editor;
    CGXCell m_edited;
    CGXCell m_first{1, 1}; // the first one behind the headers
    std::optional<Drag> m_drag;
    bool m_isEndingEdit = false;
};
