// A grid whose rows may form a tree. A cell shows one of its choices: the user picks another from a menu, or types over
// it. The grid's owner is asked before, and told after each change.
#pragma once

#include "Control/Picker/BrowseFolderDlg.h"
#include "JAx/Async.h"
#include "MFC/Edit.h"
#include "MFC/GdiObject.h"
#include "MFC/ListCtrl.h"
#include "Pravik/Button.h"

// Titles that their owner wants drawn look like buttons.
class QVxHeaderCtrl : public CHeaderCtrl
{
public:
    void DrawItem(DRAWITEMSTRUCT* draw) override;
};

// The edit of a cell. Tells the grid when the user is through with it.
class QVxTGEdit : public CEdit
{
    DECLARE_MESSAGE_MAP()

public:
    enum EEnd : int
    {
        Enter = 1,
        Escape = 2,
        FocusLost = 3,
    };
    static const UINT EndEdit; // registered message to the grid: the edit's window, an EEnd

    void PostEnd(EEnd end) { GetParent()->PostMessage(EndEdit, reinterpret_cast<WPARAM>(m_hWnd), end); }

    void OnChar(UINT character, UINT repeats, UINT flags);
    void OnKillFocus(CWnd* next);
    UINT OnGetDlgCode() { return UINT(Default()) | DLGC_WANTALLKEYS; }
};

class QVxTGrid : public CListCtrl
{
    DECLARE_MESSAGE_MAP()

public:
    // Registered messages, sent to the nearest window that isn't a child. Cells and rows come as pointers.
    static const UINT SelChanging;  // row, cell; 1 allows it
    static const UINT SelChanged;   // cell
    static const UINT IsEditable;   // an int for the EEditKind, cell; 1: it may be edited
    static const UINT ExtendMenu;   // menu, cell: the owner may add entries
    static const UINT MenuCommand;  // cell, one of those entries
    static const UINT MenuShortCut; // grid, MSG of a key in the open menu; not 0: it was used, and the menu closes
    enum EEditKind : int
    {
        NotEditable = 0,
        OnlyText = 1,
        WithFolderButton = 2,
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
        enum PopupType : int
        {
            NoMenu = 0,
            SelectionMenu = 1,
            OwnersMenu = 2, // has only what the owner adds
        };

        Cell() = default;
        Cell(const Cell&) = delete;
        ~Cell() override;

        size_t AddSelection(const Selection& selection); // the first one becomes current
        const Selection* GetSelection() const;           // the current one; null without any

        void SetAsEditable(bool editable) { m_isEditable = editable; }
        void SetPopUp(PopupType popup) { m_popup = popup; }

        void Invalidate() const;

        // --- For other modules
        bool EnableSel(size_t index, bool enable);
        void EnableAll(bool enable);
        const std::vector<Selection>& GetSelections() const { return m_selections; }
        int& SelectionPos() { return m_position; }
        void SetBoldText(bool bold) { m_isBold = bold; }
        COLORREF& ClrBkgnd() { return m_background; }
        COLORREF& ClrText() { return m_textColor; }
        uint32_t& Data() { return m_data; } // the owner's
        Row* GetRow() const { return m_row; }
        Cell* GetNextCell() const;

    private:
        friend class QVxTGrid;

        SerialNumber m_serial; // the owner may delete it while it is asked
        Row* m_row = nullptr;  // null: it isn't in a row, or that is gone
        int m_column = 0;
        std::vector<Selection> m_selections;
        int m_position = -1;
        bool m_isEditable = false;
        bool m_isBold = false;
        PopupType m_popup = NoMenu;
        COLORREF m_background = RGB(255, 255, 255);
        COLORREF m_textColor = 0;
        uint32_t m_data = 0;
    };

    class Row
    {
    public:
        Row() = default;
        Row(const Row&) = delete;
        ~Row();

        Cell& AddCell(Cell* cell = nullptr); // in the next column; the caller's stays the caller's
        Cell* GetCell(size_t number) const { return number < m_cells.size() ? m_cells[number] : nullptr; }
        Cell* GetFirstCell() const { return GetCell(0); }
        size_t Index() const { return m_index; }
        bool IsExpanded() const { return m_isExpanded; }
        void Invalidate() const;

        // --- For other modules
        uintptr_t& Data() { return m_data; } // the owner's

    private:
        friend class QVxTGrid;

        bool HasSign() const { return !m_parent || m_children > 0; } // that expands and collapses it
        bool HasLaterSibling() const { return m_ordinal < (m_parent ? m_parent->m_children : m_grid->m_topRows); }

        QVxTGrid* m_grid = nullptr;
        Row* m_parent = nullptr;
        size_t m_index = 0;
        int m_item = -1; // in the list; −1: a row above is collapsed
        int m_depth = 0;
        int m_children = 0, m_descendants = 0;
        int m_ordinal = 1; // among the children of its parent
        bool m_isExpanded = true;
        CString m_title;
        uintptr_t m_data = 0;
        std::vector<Cell*> m_cells; // from column 1 on; null: its owner has deleted it
        std::vector<std::unique_ptr<Cell>> m_ownCells;
    };

    explicit QVxTGrid(CWnd* parent);
    ~QVxTGrid() override;

    // --- Looks
    void DefaultAppearance();
    void SetRowHeight(int height);
    void SubclassHeaderCtrl(); // for a grid that is attached to a list; others do it themselves

    // --- Columns. The first cells are in column 1.
    void ShowTree(bool show, int column);
    void ShowVertHeader(bool show, int width); // column 0, with the titles of the rows
    void SpanColumns();
    void ResizeColumns(); // keeps their proportions

    // --- Rows
    Row& AddRow(const CString& title, Row* parent = nullptr); // behind the parent's other descendants
    void DeleteRows();
    void ExpandRow(Row& row, bool expand);
    Cell* FindCellBeneath(CPoint point) const;

    // --- Changes by the user
    bool CanChangeSelection(const Row& row, const Cell& cell) const; // asks the owner
    bool HaveEditCtrl() const { return m_edit.m_hWnd != nullptr; }
    Cell* EditCell() const { return m_editCell; }
    void DestroyEditCtrl(bool destroy, bool commit); // otherwise the edit waits for another cell

    void DrawItem(DRAWITEMSTRUCT* draw) override;
    void MeasureItem(MEASUREITEMSTRUCT* measure) override { measure->itemHeight = UINT(m_rowHeight); }
    BOOL PreTranslateMessage(MSG* message) override;
    int OnCreate(CREATESTRUCT* creation);
    void OnLButtonDown(UINT keys, CPoint point);
    void OnRButtonDown(UINT keys, CPoint point);
    void OnSize(UINT type, int width, int height);
    void OnHScroll(UINT code, UINT position, CWnd* bar);
    void OnVScroll(UINT code, UINT position, CWnd* bar);

    // --- For other modules
    void SetHeaderHeight(int height); // titles look like buttons then
    CBrush& BrshNormBkgnd() { return m_normalBrush; }
    CBrush& BrshSelBkgnd() { return m_selectedBrush; }
    CPen& PenGrid() { return m_gridPen; }
    CPen& PenGridSep() { return m_separatorPen; } // beside the tree
    CPen& PenTree() { return m_treePen; }
    CPen& PenTreeSign() { return m_signPen; }
    bool HaveTree() const { return m_hasTree; }
    int TreeColumn() const { return m_treeColumn; }
    int GetTreeIndent() const { return m_indent; }
    bool HaveVertHeader() const { return m_hasTitles; }
    bool EnableColumnSpan(bool enable); // all columns share the width; as it was before
    Row* GetRow(size_t index) const { return index < m_rows.size() ? m_rows[index].get() : nullptr; }
    size_t RowCount() const { return m_rows.size(); }
    void InvalidateSelected();
    Cell* GetMenuCell() const { return m_menuCell; }
    CMenu* GetTrackedMenu() const { return m_trackedMenu; } // while it is open
    bool MenuHaveSels() const { return m_menuCell && m_menuSelections > 0; }

protected:
    void Clean();
    void RecalcRows(size_t first); // numbers those from there on
    void ReposEditCtrl();
    bool GetEditCtrlRects(int item, int column, CRect* button, CRect* edit) const; // false: the item isn't in view
    bool PostSelChanged(Cell& cell);

    BOOL PreCreateWindow(CREATESTRUCT& creation) override;
    void PreSubclassWindow() override;
    BOOL OnCommand(WPARAM wParam, LPARAM lParam) override;
    BOOL OnNotify(WPARAM wParam, LPARAM lParam, LRESULT* result) override;

private:
    void MeasureAgain();
    CRect GetCellRect(int item, int column) const;
    CRect GetSignBox(const Row& row, const CRect& cell) const;
    int GetTextOffset(const Row& row) const { return m_indent * (row.m_depth + 1); }
    void DrawTitle(CDC& dc, const Row& row, bool isSelected);
    void DrawCell(CDC& dc, const Cell& cell, const CRect& place, bool isSelected);
    void DrawTree(CDC& dc, const Row& row, const CRect& cell);

    bool PostToOwner(Cell& cell, UINT message, LPARAM value);
    EEditKind AskEditKind(Cell& cell) const; // the owner may delete the cell, or the grid
    void BeginEdit(Cell& cell, EEditKind kind);
    LRESULT OnEndEdit(WPARAM wParam, LPARAM lParam);
    void BrowseFolder();
    void OnMenuChoice(UINT command);
    static LRESULT OnMenuKey(int code, WPARAM wParam, LPARAM lParam);

    QVxHeaderCtrl m_header;
    CFont m_headerFont;
    std::vector<std::unique_ptr<Row>> m_rows; // descendants follow their row
    int m_topRows = 0;
    bool m_hasTitles = false, m_spansColumns = false, m_hasTree = false;
    int m_treeColumn = -1;
    int m_rowHeight = 20, m_indent = 16;
    CBrush m_normalBrush, m_selectedBrush;
    CPen m_gridPen, m_separatorPen, m_treePen, m_signPen;

    QVxTGEdit m_edit;
    QojButton m_browse;
    Cell* m_editCell = nullptr;
    QVxBrowseFolderDlg m_folders;

    Cell* m_menuCell = nullptr;
    size_t m_menuSelections = 0; // which the menu lists
    CMenu* m_trackedMenu = nullptr;
};
