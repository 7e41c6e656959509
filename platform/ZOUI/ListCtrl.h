// The framework's list with rows of cells that are edited in their place.
//
// One row is the active one. The list draws its rows itself, through operations that derived classes replace, and gets
// the editor of a cell by a notification, which the derived class or the parent answers.
#pragma once

#include "MFC/ListCtrl.h"
#include "ZOUI/ListCellEditor.h"

class ZOxListCtrl : public CListCtrl
{
    DECLARE_DYNAMIC(ZOxListCtrl)
    DECLARE_MESSAGE_MAP()

public:
    // In the first cell of a row.
    enum ESymbol
    {
        NoSymbol = 0,
        EditableSymbol = 2, // the active row, which can be changed
        LockedSymbol = 4,   // which can't
    };
    struct Cell
    {
        int row = -1;
        int column = -1;

        bool operator==(const Cell&) const = default;
    };

    // --- Columns. The widths are those at 96 dots per inch.
    int InsertColumnWithScalingWidth(int index, const CString& title, int format, int width);
    void InsertColumnsWithScalingWidth(std::initializer_list<std::pair<CString, int>> titlesAndWidths);
    int GetColumnCount() const;

    // --- Rows
    int GetActiveRow() const { return m_active.row; } // -1: none
    void SetActiveRow(int row);
    Cell GetCurrentCell() const { return m_active; }
    CRect GetCellRect(int row, int column) const; // in the list

    // --- Editing
    BOOL IsEditing() const { return m_editorWindow != nullptr; }
    bool GetEditingCell(Cell& cell) const; // false when none is edited
    // Makes the row active and edits the cell; column -1 edits none. The message is the click that began it, for the
    // editor. False when the cell has no editor.
    bool BeginEditCell(int row, int column, const MSG* message = nullptr);
    bool EndEditCell(BOOL keep = TRUE);
    // Tab, Enter, F2, Esc and the arrows, which move between cells. True when the key is done with.
    bool HandleKeyDown(UINT key, bool isShiftHeld, bool beginsEdit);

    BOOL PreTranslateMessage(MSG* message) override;
    void DrawItem(DRAWITEMSTRUCT* draw) override;
    void MeasureItem(MEASUREITEMSTRUCT* measure) override;

    int OnCreate(CREATESTRUCT* creation);
    void OnKeyDown(UINT key, UINT repeats, UINT flags);
    void OnLButtonDown(UINT keys, CPoint point);
    void OnLButtonDblClk(UINT keys, CPoint point);
    void OnRButtonDown(UINT keys, CPoint point);
    void OnSetFocus(CWnd* old);
    void OnKillFocus(CWnd* next);
    void OnHScroll(UINT code, UINT position, CWnd* bar);
    void OnVScroll(UINT code, UINT position, CWnd* bar);
    void OnDestroy();

protected:
    virtual void Initialize() {}           // the control is attached: insert the columns
    virtual int DrawRow(CDC* dc, int row); // 0: there is nothing to see of it
    // `state` isn't 0 while the row is selected.
    virtual void DrawCell(CDC* dc, const RECT& rect, int row, int column, int state);
    virtual bool IsSelecting() const { return true; }        // selected rows are drawn so
    virtual bool DelegateEditorKillFocus() { return false; } // true: the editor stays when the focus leaves the list
    virtual void DrawEditorInCell(ZOxListCellEditor* editor, CDC* dc, const RECT& rect);
    virtual void ShowEditor(ZOxListCellEditor* editor, const RECT& rect);
    virtual COLORREF GetFirstColumnBackgroundColor() const;
    virtual bool CanEditMultipleRows(int column) const { return true; } // a value is meant for all selected rows
    virtual int _GetItemHeight() const;                                 // pixels

    void DrawFirstCell(CDC* dc, int row, ESymbol symbol);

    BOOL PreCreateWindow(CREATESTRUCT& creation) override;
    void PreSubclassWindow() override;
    BOOL OnNotify(WPARAM wParam, LPARAM lParam, LRESULT* result) override;

private:
    LRESULT NotifyCell(NMHDR& header, int code);
    bool HasCell(const Cell& cell) const;
    LRESULT OnEditorLostFocus(WPARAM wParam, LPARAM lParam);

    bool m_isBeingCreated = false;
    Cell m_active;
    HWND m_editorWindow = nullptr;
    ZOxListCellEditor* m_editor = nullptr;
    std::unique_ptr<ZOxListCellEditor> m_ownedEditor;
    bool m_isEndingEdit = false;
};
