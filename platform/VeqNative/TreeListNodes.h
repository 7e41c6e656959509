// What a tree list holds: its columns, and its nodes with a cell for each column.
//
// A node has an id from the moment when it is added until all nodes are cleared; -1 stands for none. Operations on a
// node, column or cell that isn't there do nothing and answer what an empty one would.
#pragma once

#include "Windows/Drawing/Gdi.h"

#include <cstdint>
#include <functional>
#include <memory>
#include <optional>
#include <set>
#include <string>
#include <vector>

struct VEQxFont
{
    std::wstring face{}; // empty: that of the window
    int points = 0;
    bool isBold = false;

    auto operator<=>(const VEQxFont&) const = default;
};

struct VEQxColumn
{
    std::wstring caption;
    bool isVisible = true;
    int width = 100;                 // pixels
    int headerImage = 0;             // shown instead of the caption; 0: none
    bool isFixed = false;            // stays while the others scroll sideways; only the first ones can
    bool isSortedByValue = false;    // as numbers, where its texts begin with one
    UINT trimming = DT_END_ELLIPSIS; // of texts that don't fit: DT_..._ELLIPSIS
    int place = -1;                  // among the others, from the left; −1: behind those that are there already
};

class VEQxTreeListNodes
{
public:
    static constexpr int kNone = -1;
    enum class Sorting
    {
        None,
        Ascending,
        Descending,
    };

    VEQxTreeListNodes();
    VEQxTreeListNodes(const VEQxTreeListNodes&) = delete;
    VEQxTreeListNodes& operator=(const VEQxTreeListNodes&) = delete;
    virtual ~VEQxTreeListNodes();

    // --- Columns
    int AddColumn(VEQxColumn column); // its index
    int GetColumnCount() const { return int(m_columns.size()); }
    const VEQxColumn& GetColumn(int column) const { return m_columns.at(column); }
    bool HasColumn(int column) const { return column >= 0 && column < GetColumnCount(); }
    void ClearColumns(); // and all nodes
    void SetColumnCaption(int column, std::wstring_view caption);
    void SetColumnWidth(int column, int width);
    void SetColumnVisible(int column, bool isVisible);
    std::vector<int> GetColumnOrder() const;           // all of them from the left, with the hidden ones
    std::vector<int> GetVisibleColumns() const;        // from the left
    int GetColumnVisibleIndex(int column) const;       // among these; kNone: it is hidden
    void SetColumnVisibleIndex(int column, int place); // kNone hides it. Columns of one place keep their order
    int GetNextVisibleColumnIndex(int column) const;   // the column itself when it is the last one
    int GetPreVisibleColumnIndex(int column) const;

    // --- Nodes
    int AddNode(int parent, std::wstring_view texts);       // behind the parent's other ones; kNone: a root
    void RemoveNode(int node);                              // with what is below it
    void ClearNodes();                                      // ids begin with 0 again
    uint32_t GetGeneration() const { return m_generation; } // of the ids: how often they did
    bool HasNode(int node) const { return Find(node) != nullptr; }
    int GetNodeLevel(int node) const; // 0: a root; kNone: there is no such node
    int GetParentNode(int node) const;
    std::vector<int> GetChildNodes(int parent) const; // kNone: the roots
    void SetNodeTagPtr(int node, uint64_t tag);
    void SetKeyFieldName(std::wstring_view caption); // of the column whose texts tell nodes apart

    // --- Cells
    std::wstring GetCellValue(int node, int column) const;
    void SetCellValue(int node, int column, std::wstring_view value);
    std::wstring GetCellText(int node, int column) const; // as it is shown
    void SetCellDisplayText(int node, int column, std::wstring_view text);
    void SetCellImage(int node, int column, int image); // 0: none
    int GetCellImage(int node, int column) const;
    void SetCellForeColor(int node, int column, COLORREF color); // CLR_DEFAULT: that of the window
    void SetCellBackColor(int node, int column, COLORREF color); // CLR_DEFAULT: that of the row
    COLORREF GetCellForeColor(int node, int column) const;
    COLORREF GetCellBackColor(int node, int column) const;
    void SetCellRenderAsDropDownButton(int node, int column, bool isDropDown);
    bool IsCellRenderedAsDropDownButton(int node, int column) const;
    void SetRowFont(int node, const VEQxFont& font);
    void SetRowBackColor(int node, COLORREF color);
    void SetRowForeColor(int node, COLORREF color); // of cells that have none of their own
    void SetRowShaded(int node, bool isShaded);     // hatched: it has nothing to tell
    bool IsRowShaded(int node) const;

    // --- The rows that are shown, from the top
    const std::vector<int>& GetVisibleNodes() const;
    int GetNextVisibleNode(int node) const; // the node itself when it is the last one
    int GetPreVisibleNode(int node) const;
    bool IsNodeExpanded(int node) const;
    void ExpandNode(int node, bool expand = true);
    void SetSorting(int column, Sorting sorting); // within each parent
    std::pair<int, Sorting> GetSorting() const { return {m_sortColumn, m_sorting}; }
    void SetSortsRootNodes(bool sorts) { m_sortsRoots = sorts; } // false: they keep their order

    // The closed nodes by the texts that lead to them, for others that come in their place.
    using ExpandedState = std::set<std::vector<std::wstring>>;
    ExpandedState SaveExpandedState() const;
    void RestoreExpandedState(const ExpandedState& closed);

protected:
    struct Cell
    {
        std::wstring value;
        std::optional<std::wstring> displayText;
        COLORREF color = CLR_DEFAULT, background = CLR_DEFAULT;
        int image = 0;
        bool isDropDown = false;
    };
    struct Node
    {
        int parent = kNone;
        std::vector<int> children;
        std::vector<Cell> cells;
        uint64_t tag = 0;
        VEQxFont font;
        COLORREF color = CLR_DEFAULT, background = CLR_DEFAULT;
        bool isShaded = false;
        bool isExpanded = true;
        bool isFilteredOut = false;
        bool isSelected = false;
    };
    Node* Find(int node) const;
    Cell* Find(int node, int column) const;
    const std::vector<int>& ChildrenOf(int parent) const { return parent == kNone ? m_roots : Find(parent)->children; }
    bool HasIds(int node) const { return size_t(node) < m_nodes.size(); } // up to this one, though it may be removed
    int RowOf(int node) const; // among the visible ones; kNone: it isn't shown

    virtual void OnCellsChanged() = 0; // something looks different
    virtual void OnRowsChanged() = 0;  // other rows are shown, or columns
    void ForgetRows();                 // they are collected again when somebody asks

private:
    void AddRows(const std::vector<int>& nodes, bool areRoots) const;
    bool IsBefore(int a, int b) const;
    std::pair<int, int> OrderOf(int column) const;

    std::vector<VEQxColumn> m_columns;
    std::vector<std::unique_ptr<Node>> m_nodes; // by their ids; null: removed
    std::vector<int> m_roots;
    int m_keyColumn = 0;
    int m_sortColumn = kNone;
    Sorting m_sorting = Sorting::None;
    bool m_sortsRoots = true;
    uint32_t m_generation = 0; // of the ids

    mutable std::vector<int> m_rows;
    mutable std::vector<int> m_rowOf; // of each node
    mutable bool m_rowsAreValid = false;
};
