// The framework's list with rows of cells that are edited in their place.
//
// One row is the active one. The list draws its rows itself, through operations that derived classes replace, and gets
// the editor of a cell by a notification, which the derived class or the parent answers.
#pragma once

#include "MFC/ListCtrl.h"
#include "ZOUI/Controls/ListCellEditor.h"

class ZOxListCtrl : public CListCtrl
{
    DECLARE_DYNAMIC(ZOxListCtrl)
    DECLARE_MESSAGE_MAP()

public:
    // Marks the active row in its first cell.
    enum ESymbol
    {
        NoSymbol = 0,
        EditableSymbol = 2,
        LockedSymbol = 4,
    };
    struct Cell
    {
        int row = -1;
        int column = -1;

        bool operator==(const Cell&) const = default;
    };

    // --- Columns, with their widths for a screen of 96 dots per inch
    int InsertColumnWithScalingWidth(int index, const CString& title, int width, int format = LVCFMT_LEFT);
    void InsertColumnsWithScalingWidth(std::initializer_list<std::pair<CString, int>> titlesAndWidths);
    int GetColumnCount() const { return GetHeaderCtrl()->GetItemCount(); }

    // --- Rows and cells
    int GetActiveRow() const { return GetNextItem(-1, LVNI_FOCUSED); } // -1: none
    void SetActiveRow(int row);                                        // the only selected one then
    Cell GetCurrentCell() const { return {GetActiveRow(), m_column}; }
    CRect GetCellRect(int row, int column) const; // in the list

    // --- Editing
    BOOL IsEditing() const { return m_editorWindow != nullptr; }
    bool GetEditingCell(Cell& cell) const; // false when none is edited
    HWND GetEditorWindow() const { return m_editorWindow; }
    // Makes the row active and edits the cell; column -1: only the row. The message is the click that asked for it.
    // False when the cell has no editor.
    bool BeginEditCell(int row, int column, const MSG* message = nullptr);
    void EndEditCell(BOOL keep = TRUE);
    // What Esc, Enter, Tab, F2 and the arrows mean for the edit. False: nothing, the key goes on.
    bool HandleKeyDown(UINT key);

    BOOL PreTranslateMessage(MSG* message) override;
    void DrawItem(DRAWITEMSTRUCT* draw) override;
    void MeasureItem(MEASUREITEMSTRUCT* measure) override;

    int OnCreate(CREATESTRUCT* creation);
    void OnDestroy();
    void OnLButtonDown(UINT keys, CPoint point);
    void OnLButtonDblClk(UINT keys, CPoint point);
    void OnChar(UINT character, UINT repeats, UINT flags);
    void OnSetFocus(CWnd* old);
    void OnHScroll(UINT code, UINT position, CWnd* bar);
    void OnVScroll(UINT code, UINT position, CWnd* bar);

protected:
    virtual void Initialize() {}           // the list has its window: insert the columns
    virtual int DrawRow(CDC* dc, int row); // 0: there is nothing to see of it
    // Text and background have the colours of the device context, unless `state` says that the row is shown selected.
    virtual void DrawCell(CDC* dc, const RECT& rect, int row, int column, int state);
    void DrawFirstCell(CDC* dc, int row, ESymbol symbol);
    virtual void DrawEditorInCell(ZOxListCellEditor* editor, CDC* dc, const RECT& rect);
    virtual void ShowEditor(ZOxListCellEditor* editor, const RECT& rect);
    virtual COLORREF GetFirstColumnBackgroundColor() const;
    virtual int _GetItemHeight();
    virtual bool IsSelecting() const { return true; }        // selected rows are shown so
    virtual bool DelegateEditorKillFocus() { return false; } // true: the edit goes on when the focus leaves the list
    virtual bool CanEditMultipleRows(int /*column*/) const { return true; } // an edit is meant for all selected rows
    virtual int GetTypedColumn() const { return m_column; } // whose cell what is typed into the active row replaces

    BOOL PreCreateWindow(CREATESTRUCT& creation) override;
    void PreSubclassWindow() override;
    BOOL OnCommand(WPARAM wParam, LPARAM lParam) override;
    BOOL OnNotify(WPARAM wParam, LPARAM lParam, LRESULT* result) override;

private:
    void Prepare();
    LRESULT NotifyParent(NMHDR& header, int code) const;
    NMLISTCELLEDITOR AskForDisplay(int row, int column) const;
    bool EditNext(Cell from, int step);
    LRESULT OnRowsChange(WPARAM wParam, LPARAM lParam);
    LRESULT OnEditorLostFocus(WPARAM wParam, LPARAM lParam);

    bool m_isBeingCreated = false;
    int m_column = -1; // of the current cell
    Cell m_editing;
    HWND m_editorWindow = nullptr;
    ZOxListCellEditor* m_editor = nullptr;
    std::unique_ptr<ZOxListCellEditor> m_ownedEditor;
    bool m_isEndingEdit = false;
};
