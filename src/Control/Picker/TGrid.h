// A grid whose rows may form a tree. A cell shows one of its choices: the user picks another from a menu, or types over
// it. The grid's owner is asked before, and told after each change.
#pragma once

#include "Control/Picker/BrowseFolderDlg.h"
#include "JAx/Async.h"
#include "MFC/Edit.h"
#include "MFC/GdiObject.h"
#include "MFC/ListCtrl.h"
#include "Pravik/Button.h"

class QVxTGrid : public CListCtrl
{
    DECLARE_MESSAGE_MAP()

public:
    // Registered messages, sent to the nearest window that isn't a child. Cells and rows come as pointers.
    static const UINT SelChanging; // row, cell; 1 allows it
    static const UINT SelChanged;  // cell
    static const UINT IsEditable;  // an int for the EEditKind, cell; 1: it may be edited
    static const UINT ExtendMenu;  // menu, cell: the owner may add entries
    static const UINT MenuCommand; // cell, one of those entries
    enum EEditKind : int
    {
        NotEditable = 0,
        OnlyText = 1,
        WithFolderButton = 2,
    };
    enum EPopup : int
    {
        NoMenu = 0,
        SelectionMenu = 1,
        OwnersMenu = 2, // has only what the owner adds
    };

    struct Selection
    {
        CString value;
        CString menuText{}; // in the menu, instead of the value
        bool isEnabled = true;
    };

    class Row;
    class Cell : public JAxQOxAsyncSupport
    {
    public:
        size_t AddSelection(const Selection& selection); // the first one becomes current
        bool EnableSel(size_t index, bool enable);
        void EnableAll(bool enable);
        const std::vector<Selection>& GetSelections() const { return m_selections; }
        const Selection* GetSelection() const; // the current one; null without any
        int GetSelectionPos() const { return m_position; }
        void SetSelectionPos(int position) { m_position = position; }

        void SetAsEditable(bool editable) { m_isEditable = editable; }
        void SetPopUp(EPopup popup) { m_popup = popup; }
        void SetBoldText(bool bold) { m_isBold = bold; }
        Row& GetRow() const { return *m_row; }
        void Invalidate() const;

        COLORREF background = RGB(255, 255, 255);
        COLORREF textColor = 0;
        uint32_t data = 0; // the owner's

    private:
        friend class QVxTGrid;

        Row* m_row = nullptr;
        int m_column = 0;
        std::vector<Selection> m_selections;
        int m_position = -1;
        bool m_isEditable = false;
        bool m_isBold = false;
        EPopup m_popup = NoMenu;
    };

    class Row
    {
    public:
        Cell& AddCell(); // in the next column
        Cell* GetCell(size_t number) const { return number < m_cells.size() ? m_cells[number].get() : nullptr; }
        size_t Index() const;
        bool IsExpanded() const { return m_isExpanded; }
        void Invalidate() const;

        uintptr_t data = 0; // the owner's

    private:
        friend class QVxTGrid;

        QVxTGrid* m_grid = nullptr;
        Row* m_parent = nullptr;
        int m_depth = 0;
        bool m_isExpanded = true;
        CString m_title;
        std::vector<std::unique_ptr<Cell>> m_cells;
    };

    explicit QVxTGrid(CWnd* parent);
    ~QVxTGrid() override;

    void DefaultAppearance();
    void SetRowHeight(int height);
    void ShowTree(bool show, int column);
    void ShowVertHeader(bool show, int width); // the first column, with the titles of the rows
    bool EnableColumnSpan(bool enable);        // all columns share the width; as it was before
    void SpanColumns();
    void ResizeColumns(); // keeps their proportions

    Row& AddRow(const CString& title, Row* parent = nullptr); // behind the parent's other descendants
    Row* GetRow(size_t index) const { return index < m_rows.size() ? m_rows[index].get() : nullptr; }
    size_t RowCount() const { return m_rows.size(); }
    void DeleteRows();
    void ExpandRow(Row& row, bool expand);
    Cell* FindCellBeneath(CPoint point) const;

    bool HaveEditCtrl() const { return m_edit.m_hWnd != nullptr; }
    Cell* EditCell() const { return m_editCell; }
    void DestroyEditCtrl(bool commit);

    void DrawItem(DRAWITEMSTRUCT* draw) override;
    void MeasureItem(MEASUREITEMSTRUCT* measure) override { measure->itemHeight = UINT(m_rowHeight); }
    BOOL PreTranslateMessage(MSG* message) override;
    void OnLButtonDown(UINT keys, CPoint point);
    void OnRButtonDown(UINT keys, CPoint point);
    void OnSize(UINT type, int width, int height);
    void OnHScroll(UINT code, UINT position, CWnd* bar);
    void OnVScroll(UINT code, UINT position, CWnd* bar);

protected:
    BOOL PreCreateWindow(CREATESTRUCT& creation) override;
    void PreSubclassWindow() override;
    BOOL OnCommand(WPARAM wParam, LPARAM lParam) override;
    BOOL OnNotify(WPARAM wParam, LPARAM lParam, LRESULT* result) override;

private:
    bool IsShown(const Row& row) const; // no ancestor is collapsed
    bool HasLaterSibling(const Row& row) const;
    bool HasChildren(const Row& row) const;
    void FillList(); // with the rows that are shown
    int FindItem(const Row& row) const;
    int FirstColumn() const { return m_hasTitles ? 1 : 0; }
    CRect GetCellRect(int item, int column) const;
    CRect GetSignRect(const Row& row, const CRect& cell) const;
    int GetTextOffset(const Row& row) const { return m_indent * (row.m_depth + 1); }
    void DrawTree(CDC& dc, const Row& row, const CRect& cell) const;

    bool CanChangeSelection(Cell& cell) const;
    void TellChanged(Cell& cell, UINT message, LPARAM value = 0);
    void BeginEdit(Cell& cell, EEditKind kind);
    void PlaceEdit();
    void BrowseFolder();
    LRESULT OnFocusLeft(WPARAM wParam, LPARAM lParam);

    std::vector<std::unique_ptr<Row>> m_rows; // descendants follow their row
    bool m_hasTitles = false, m_spansColumns = false;
    int m_treeColumn = -1; // −1: there is no tree
    int m_rowHeight = 20, m_indent = 16;
    CEdit m_edit;
    QojButton m_browse;
    Cell* m_editCell = nullptr;
    QVxBrowseFolderDlg m_folders;
};
