// The tree list: rows with columns that open and close, with a box to find some. It tells its parent by messages what
// the user does; whoever edits a cell puts an editor over it.
#pragma once

#include "VeqNative/TreeListNodes.h"
#include "Windows/Styles.h"

class CWnd;
class VEQxTreeListWindow;

// To the parent, with a pointer to the record in lParam. An answer other than 0 says that it was handled.
enum VEQxTreeListMessage : UINT
{
    VEQ_CELL_CLICK = WM_USER + 100,           // VEQxCellPosition; not while the list is read-only
    VEQ_CELL_RIGHT_CLICK = WM_USER + 101,     // VEQxRightClick; on a header without a node
    VEQ_COLLAPSE = WM_USER + 102,             // VEQxCellPosition, once the node is closed
    VEQ_EXPAND = WM_USER + 103,               // VEQxCellPosition
    VEQ_CLICK = WM_USER + 104,                // VEQxCellPosition: a press beside the cells. Handled: it has no effect
    VEQ_MOUSE_MOVE = WM_USER + 105,           // VEQxCellPosition
    VEQ_SCROLL_BAR_DRAG = WM_USER + 106,      // nothing: before the vertical scroll bar moves the rows
    VEQ_CELL_DOUBLE_CLICK = WM_USER + 107,    // VEQxCellPosition of a node without others below it. Handled: no click
    VEQ_HEADER_CLICK = WM_USER + 108,         // VEQxCellPosition, without a node. Handled: the list isn't sorted by it
    VEQ_FILTER_NODE = WM_USER + 116,          // VEQxFilterNode
    VEQ_COLUMN_WIDTH_CHANGED = WM_USER + 117, // VEQxCellPosition, without a node
    VEQ_FOCUSED_ROW_CHANGED = WM_USER + 118,  // VEQxCellPosition
    VEQ_COPIED = WM_USER + 119,               // nothing: the user copies the focused row. Handled: the parent did that
    VEQ_SELECTION_CHANGED = WM_USER + 120,    // VEQxCellPosition: the row that the user reached
    VEQ_TYPED = WM_USER + 121, // VEQxCellPosition. Handled: the text goes to the editor that has the focus now
};
constexpr int VEQN_SCROLLED = 2148; // WM_NOTIFY, when cells are in other places for whatever reason

struct VEQxCellPosition
{
    int node = VEQxTreeListNodes::kNone, column = VEQxTreeListNodes::kNone;

    bool operator==(const VEQxCellPosition&) const = default;
};

struct VEQxRightClick : VEQxCellPosition
{
    POINT point;  // in the list's window
    int keys = 0; // MK_...
};

struct VEQxFilterNode
{
    int node;
    bool isFound;   // it has the text of the find box, or that is empty
    bool isVisible; // what the parent decides when it handles the message, and otherwise the list
};

class VEQxXtraTreeList : public VEQxTreeListNodes
{
public:
    VEQxXtraTreeList() = default;
    ~VEQxXtraTreeList() override;

    static bool Initialize(); // false when there can be no tree lists
    bool Create(CWnd& parent, UINT id, DWORD style = WS_CHILD | WS_VISIBLE | WS_TABSTOP);
    HWND Handle() const { return m_window; }          // null before and after
    static VEQxXtraTreeList* FromHandle(HWND window); // null: that is none

    // --- Look, in pixels before they are scaled
    void SetUIScaleFactor(double x, double y);
    void SetLevelWidth(int width);              // by which a node stands further in than its parent
    void SetIndicatorWidth(int width);          // of the column that marks the focused row
    void EnableRowSelectHighLight(bool enable); // false: the colours of rows stay when these are selected
    void SetHeaderFont(const VEQxFont& font);
    void AddImage(int id, const Image& image);   // for cells and headers
    void SetBackgroundImage(const Image& image); // under the last row

    // --- Places, in the list's window
    RECT GetCellRect(int node, int column) const; // empty when it isn't shown
    RECT GetHeaderRect(int column) const;         // of its caption; the same
    RECT GetControlRect() const;                  // of all rows
    VEQxCellPosition GetCellAt(POINT point) const;
    void ScrollToCell(VEQxCellPosition cell);

    // --- Focus and selection. The list scrolls to the focused cell, and opens what hides it.
    int GetFocusedNode() const { return m_focus.node; }
    int GetFocusedColumn() const { return m_focus.column; }
    void SetFocusedNode(int node); // selects it alone, unless it is one of those that are selected
    void SetFocusedColumn(int column);
    void SetFocusedCell(VEQxCellPosition cell); // both, with one scroll at most
    void RemoveNode(int node);                  // the row above gets its focus
    std::vector<int> GetSelectedNodes() const;  // from the top
    int GetSelectedNodesCount() const { return int(GetSelectedNodes().size()); }
    void SelectNode(int node, bool select = true);
    void ClearSelection();
    void SetMultiSelect(bool isMultiple) { m_isMultiple = isMultiple; }
    void SetReadOnly(bool isReadOnly) { m_isReadOnly = isReadOnly; }
    bool IsReadOnly() const { return m_isReadOnly; }
    void ClickCell(VEQxCellPosition cell); // as the user does
    void Toggle(int node);                 // opens or closes it, as the user does

    // --- Drawing. Every push needs its pop.
    void PushDisableRedraw() { ++m_redrawLocks; }
    void PopDisableRedraw();
    void Redraw();
    int GetTopVisibleNodeIndex() const; // among GetVisibleNodes
    void SetTopVisibleNodeIndex(int index);

    // --- Finding and filtering. A new node is shown until the next FilterNodes.
    void EnableFind(bool enable);
    void SetFindFocus(); // Ctrl+F does that in the rows
    bool IsFindFocused() const;
    bool IsFindEmpty() const { return m_findText.empty(); }
    void FilterNodes();

    // --- Columns that the user shows, hides and orders
    void EnableColumnCustomizationMenu(bool enable) { m_hasColumnMenu = enable; } // of the headers
    void SetColumnCustomFormName(std::wstring_view title) { m_columnFormTitle = title; }
    void CreateColumnCustomization(); // the dialog for that, until it is closed

    // --- As text: the shown cells with tabs between them
    void CopyToClipboard() const;                         // of the focused row
    bool ExportDataToTxt(const std::wstring& path) const; // of all rows below the captions; false: it can't be written

private:
    friend class VEQxTreeListWindow;

    std::wstring GetRowAsText(int node) const;

    void OnCellsChanged() override;
    void OnRowsChanged() override;
    void KeepToVisibleRows(); // focus and selection leave what is hidden
    bool Filter(int node);    // whether it is shown
    bool HasFindText(int node) const;
    LRESULT Tell(VEQxTreeListMessage message, const void* record = nullptr) const;
    void Focus(VEQxCellPosition cell);
    VEQxTreeListWindow* Window() const;

    HWND m_window = nullptr;
    double m_scaleX = 1, m_scaleY = 1;
    int m_levelWidth = 18, m_indicatorWidth = 12, m_rowHeight = 18;
    int m_headerHeight = 0;
    VEQxFont m_headerFont;
    std::vector<std::pair<int, Image>> m_images;
    Image m_background;
    VEQxCellPosition m_focus;
    bool m_isMultiple = false, m_isReadOnly = false, m_hasFind = false;
    bool m_highlightsSelection = true, m_hasColumnMenu = false;
    std::wstring m_columnFormTitle;
    std::wstring m_findText;
    int m_redrawLocks = 0;
    bool m_rowsHaveChanged = false, m_cellsHaveChanged = false; // while redrawing was disabled
};
