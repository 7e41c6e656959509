/*
 * Holds the columns, nodes and cells of a tree list and works out which nodes are shown, and in
 * which order. A node's number is its place in m_nodes; m_roots and the children of each node are
 * lists of such numbers. Changes to the tree, to what is open or to the sorting drop the cached
 * rows with ForgetRows and then call OnRowsChanged, while changes to cells call OnCellsChanged.
 * GetVisibleNodes rebuilds the rows through AddRows when they are next wanted, along with m_rowOf,
 * by which the next and the previous node are found.
 */
#include "VeqNative/TreeListNodes.h"

#include "Windows/Controls/Control.h"

#include <algorithm>
#include <cwchar>
#include <limits>
#include <numeric>

namespace {

// The number with which a text begins.
std::optional<double> LeadingNumber(const std::wstring& text)
{
    wchar_t* end = nullptr;
    const double number = std::wcstod(text.c_str(), &end);
    // The end stays at the start when no number was read: "12 mm" gives 12, "mm" nothing.
    return end == text.c_str() ? std::nullopt : std::optional(number);
}

// Texts that are compared so have "d2" before "d10". Decimals are right already.
std::wstring AlignNumbers(const std::wstring& text)
{
    // Each shorter run of digits is filled up with zeros to this length, so that comparing
    // character by character compares the numbers. "d2" gets 19 zeros and "d10" gets 18, which
    // puts the 2 first.
    constexpr size_t kDigits = 20;
    std::wstring aligned;
    for (size_t i = 0; i < text.size();) {
        const size_t start = i;
        while (i < text.size() && std::iswdigit(text[i]))
            ++i;
        const size_t count = i - start;
        // Digits behind a point stay as they are, since they already compare from the left: 1.25
        // comes before 1.5, while filling up would compare 25 with 5. Runs of 20 digits or more
        // stay too, which also keeps the subtraction from going below zero.
        if (count && count < kDigits && (start == 0 || text[start - 1] != L'.'))
            aligned.append(kDigits - count, L'0');
        // A character that isn't a digit is copied by itself; without this step the loop would
        // stand still.
        if (!count)
            ++i;
        aligned.append(text, start, i - start);
    }
    return aligned;
}

} // namespace

VEQxTreeListNodes::VEQxTreeListNodes() = default;
VEQxTreeListNodes::~VEQxTreeListNodes() = default;

// --- Columns ---------------------------------------------------------------------------------------------------------

int VEQxTreeListNodes::AddColumn(VEQxColumn column)
{
    // A negative place asks for one behind all others: after places 0 and 4 the new column gets 5.
    if (column.place < 0) {
        for (const VEQxColumn& other : m_columns)
            column.place = std::max(column.place, other.place);
        ++column.place;
    }
    m_columns.push_back(std::move(column));
    OnRowsChanged();
    // The index is the column's number from now on. Its place changes only where it is drawn.
    return GetColumnCount() - 1;
}

void VEQxTreeListNodes::ClearColumns()
{
    m_columns.clear();
    // The sorting must go with the columns, as IsBefore uses m_sortColumn as an index without a
    // test.
    m_sortColumn = kNone;
    m_sorting = Sorting::None;
    ClearNodes();
}

void VEQxTreeListNodes::SetColumnCaption(int column, std::wstring_view caption)
{
    if (!HasColumn(column))
        return;
    m_columns[column].caption = caption;
    OnRowsChanged();
}

void VEQxTreeListNodes::SetColumnWidth(int column, int width)
{
    if (!HasColumn(column) || m_columns[column].width == width)
        return;
    m_columns[column].width = width;
    OnRowsChanged();
}

void VEQxTreeListNodes::SetColumnVisible(int column, bool isVisible)
{
    if (!HasColumn(column) || m_columns[column].isVisible == isVisible)
        return;
    m_columns[column].isVisible = isVisible;
    OnRowsChanged();
}

// By which columns stand from the left.
std::pair<int, int> VEQxTreeListNodes::OrderOf(int column) const
{
    constexpr int kBehindAll = std::numeric_limits<int>::max();
    // Columns of the same place stand by their numbers. A negative number comes before all columns
    // and one that is too high behind all, so the next column after kNone is the first shown one,
    // and the one before GetColumnCount() is the last.
    return {HasColumn(column) ? m_columns[column].place
            : column < 0      ? std::numeric_limits<int>::min()
                              : kBehindAll,
            column};
}

std::vector<int> VEQxTreeListNodes::GetColumnOrder() const
{
    std::vector<int> columns(m_columns.size());
    std::iota(columns.begin(), columns.end(), 0);
    // Sorts the column numbers by what OrderOf gives for each; the columns themselves don't move.
    std::ranges::sort(columns, {}, [this](int column) { return OrderOf(column); });
    return columns;
}

std::vector<int> VEQxTreeListNodes::GetVisibleColumns() const
{
    std::vector<int> columns = GetColumnOrder();
    std::erase_if(columns, [this](int column) { return !m_columns[column].isVisible; });
    return columns;
}

int VEQxTreeListNodes::GetColumnVisibleIndex(int column) const
{
    const std::vector<int> columns = GetVisibleColumns();
    const auto found = std::ranges::find(columns, column);
    return found == columns.end() ? kNone : int(found - columns.begin());
}

void VEQxTreeListNodes::SetColumnVisibleIndex(int column, int place)
{
    if (!HasColumn(column))
        return;
    // A negative place hides the column but keeps its old place for when it is shown again. The
    // place is a key for sorting, and no other column makes room: with columns 0, 1 and 2 at
    // places 0, 1 and 2, giving column 2 place 0 yields the order 0, 2, 1. For a certain order,
    // set the places of all shown columns, as the columns dialog does.
    m_columns[column].isVisible = place >= 0;
    if (place >= 0)
        m_columns[column].place = place;
    OnRowsChanged();
}

int VEQxTreeListNodes::GetNextVisibleColumnIndex(int column) const
{
    // The column needn't be shown itself, as only its order is compared. With none behind it, it
    // is returned.
    for (const int next : GetVisibleColumns())
        if (OrderOf(next) > OrderOf(column))
            return next;
    return column;
}

int VEQxTreeListNodes::GetPreVisibleColumnIndex(int column) const
{
    int previous = column;
    // Runs from left to right, so the last match is the nearest one.
    for (const int each : GetVisibleColumns())
        if (OrderOf(each) < OrderOf(column))
            previous = each;
    return previous;
}

// --- Nodes -----------------------------------------------------------------------------------------------------------

VEQxTreeListNodes::Node* VEQxTreeListNodes::Find(int node) const
{
    // A removed node leaves a null entry, so the others keep their numbers. kNone gives null as
    // well, which ends the walks up to the root.
    return node >= 0 && size_t(node) < m_nodes.size() ? m_nodes[node].get() : nullptr;
}

VEQxTreeListNodes::Cell* VEQxTreeListNodes::Find(int node, int column) const
{
    Node* found = Find(node);
    if (!found || !HasColumn(column))
        return nullptr;
    // Columns may have been added since the node was made, so its cells catch up here, even for
    // const callers. This can move the cells: don't keep a pointer to one while asking for another
    // of the same node.
    if (found->cells.size() <= size_t(column))
        found->cells.resize(GetColumnCount());
    return &found->cells[column];
}

int VEQxTreeListNodes::AddNode(int parent, std::wstring_view texts)
{
    if (parent != kNone && !Find(parent))
        return kNone;
    auto node = std::make_unique<Node>();
    node->parent = parent;
    node->cells.resize(GetColumnCount());
    // The texts are parted by tabs, one for each column. With three columns, "a" and "b" with a
    // tab between them fill the first two and leave the third empty; texts beyond the last column
    // are dropped.
    for (Cell& cell : node->cells) {
        const size_t end = std::min(texts.find(L'\t'), texts.size());
        cell.value = texts.substr(0, end);
        // Steps over the tab too, but not past the end, where there is none after the last text.
        texts.remove_prefix(std::min(end + 1, texts.size()));
    }
    const int id = int(m_nodes.size());
    m_nodes.push_back(std::move(node));
    (parent == kNone ? m_roots : Find(parent)->children).push_back(id);
    for (int above = parent; above != kNone; above = Find(above)->parent)
        Find(above)->isFilteredOut = false; // or nobody would see the new one
    // Before the notice, so that whoever asks for the rows while handling it gets new ones.
    ForgetRows();
    OnRowsChanged();
    return id;
}

void VEQxTreeListNodes::RemoveNode(int node)
{
    const Node* removed = Find(node);
    if (!removed)
        return;
    // Goes through a copy, because each call takes its child out of the original list.
    for (const int child : std::vector(removed->children))
        RemoveNode(child);
    // Must come before the reset, which destroys the node that is read here for its parent.
    std::erase(removed->parent == kNone ? m_roots : Find(removed->parent)->children, node);
    m_nodes[node].reset();
    ForgetRows();
    OnRowsChanged();
}

void VEQxTreeListNodes::ClearNodes()
{
    m_nodes.clear();
    m_roots.clear();
    // The numbers start from 0 again, so those that were kept from before are stale; the changed
    // count shows it.
    ++m_generation;
    ForgetRows();
    OnRowsChanged();
}

int VEQxTreeListNodes::GetNodeLevel(int node) const
{
    int level = kNone;
    // Each node on the way up counts one, the node itself included, so a missing node stays at
    // kNone.
    for (const Node* at = Find(node); at; at = Find(at->parent))
        ++level;
    return level;
}

int VEQxTreeListNodes::GetParentNode(int node) const
{
    const Node* found = Find(node);
    return found ? found->parent : kNone;
}

std::vector<int> VEQxTreeListNodes::GetChildNodes(int parent) const
{
    // An unknown parent gives an empty list rather than the roots.
    return parent == kNone || Find(parent) ? ChildrenOf(parent) : std::vector<int>();
}

void VEQxTreeListNodes::SetNodeTagPtr(int node, uint64_t tag)
{
    if (Node* found = Find(node))
        found->tag = tag;
}

void VEQxTreeListNodes::SetKeyFieldName(std::wstring_view caption)
{
    // The first of several equal captions wins; an unknown caption leaves the key column as it
    // was.
    const auto column = std::ranges::find(m_columns, caption, &VEQxColumn::caption);
    if (column != m_columns.end())
        m_keyColumn = int(column - m_columns.begin());
}

// --- Cells -----------------------------------------------------------------------------------------------------------

std::wstring VEQxTreeListNodes::GetCellValue(int node, int column) const
{
    const Cell* cell = Find(node, column);
    return cell ? cell->value : std::wstring();
}

void VEQxTreeListNodes::SetCellValue(int node, int column, std::wstring_view value)
{
    Cell* cell = Find(node, column);
    if (!cell || cell->value == value)
        return;
    cell->value = value;
    OnCellsChanged();
}

std::wstring VEQxTreeListNodes::GetCellText(int node, int column) const
{
    const Cell* cell = Find(node, column);
    // A display text hides the value even when it is blank; only a cell that never got one shows
    // its value.
    return cell ? cell->displayText.value_or(cell->value) : std::wstring();
}

void VEQxTreeListNodes::SetCellDisplayText(int node, int column, std::wstring_view text)
{
    Cell* cell = Find(node, column);
    // A cell without a display text differs from every text, so setting a blank one the first time
    // is a change.
    if (!cell || cell->displayText == text)
        return;
    cell->displayText = text;
    OnCellsChanged();
}

void VEQxTreeListNodes::SetCellImage(int node, int column, int image)
{
    Cell* cell = Find(node, column);
    if (!cell || cell->image == image)
        return;
    cell->image = image;
    OnCellsChanged();
}

int VEQxTreeListNodes::GetCellImage(int node, int column) const
{
    const Cell* cell = Find(node, column);
    return cell ? cell->image : 0;
}

void VEQxTreeListNodes::SetCellForeColor(int node, int column, COLORREF color)
{
    Cell* cell = Find(node, column);
    if (!cell || cell->color == color)
        return;
    cell->color = color;
    OnCellsChanged();
}

void VEQxTreeListNodes::SetCellBackColor(int node, int column, COLORREF color)
{
    Cell* cell = Find(node, column);
    if (!cell || cell->background == color)
        return;
    cell->background = color;
    OnCellsChanged();
}

COLORREF VEQxTreeListNodes::GetCellForeColor(int node, int column) const
{
    const Cell* cell = Find(node, column);
    if (!cell)
        return CLR_DEFAULT;
    // A cell without a color of its own takes that of its row. If that is CLR_DEFAULT too, the
    // caller gets CLR_DEFAULT.
    return cell->color == CLR_DEFAULT ? Find(node)->color : cell->color;
}

COLORREF VEQxTreeListNodes::GetCellBackColor(int node, int column) const
{
    const Cell* cell = Find(node, column);
    if (!cell)
        return CLR_DEFAULT;
    return cell->background == CLR_DEFAULT ? Find(node)->background : cell->background;
}

void VEQxTreeListNodes::SetCellRenderAsDropDownButton(int node, int column, bool isDropDown)
{
    Cell* cell = Find(node, column);
    if (!cell || cell->isDropDown == isDropDown)
        return;
    cell->isDropDown = isDropDown;
    OnCellsChanged();
}

bool VEQxTreeListNodes::IsCellRenderedAsDropDownButton(int node, int column) const
{
    const Cell* cell = Find(node, column);
    return cell && cell->isDropDown;
}

void VEQxTreeListNodes::SetRowFont(int node, const VEQxFont& font)
{
    // The setters for whole rows don't compare with what was there, so each call for an existing
    // node gives a notice.
    if (Node* found = Find(node)) {
        found->font = font;
        OnCellsChanged();
    }
}

void VEQxTreeListNodes::SetRowBackColor(int node, COLORREF color)
{
    if (Node* found = Find(node)) {
        found->background = color;
        OnCellsChanged();
    }
}

void VEQxTreeListNodes::SetRowForeColor(int node, COLORREF color)
{
    if (Node* found = Find(node)) {
        found->color = color;
        OnCellsChanged();
    }
}

void VEQxTreeListNodes::SetRowShaded(int node, bool isShaded)
{
    if (Node* found = Find(node)) {
        found->isShaded = isShaded;
        OnCellsChanged();
    }
}

bool VEQxTreeListNodes::IsRowShaded(int node) const
{
    const Node* found = Find(node);
    return found && found->isShaded;
}

// --- Rows ------------------------------------------------------------------------------------------------------------

void VEQxTreeListNodes::ForgetRows()
{
    m_rowsAreValid = false;
}

const std::vector<int>& VEQxTreeListNodes::GetVisibleNodes() const
{
    // The reference is to the cache itself: the list behind it changes when the rows are next
    // rebuilt.
    if (m_rowsAreValid)
        return m_rows;
    m_rows.clear();
    AddRows(m_roots, true);
    // The way back from node to row, with kNone for nodes that aren't shown. With five nodes and
    // the rows 4, 0, node 0 gets 1, node 4 gets 0 and the others kNone.
    m_rowOf.assign(m_nodes.size(), kNone);
    for (size_t row = 0; row < m_rows.size(); ++row)
        m_rowOf[m_rows[row]] = int(row);
    m_rowsAreValid = true;
    return m_rows;
}

void VEQxTreeListNodes::AddRows(const std::vector<int>& nodes, bool areRoots) const
{
    // Sorts a copy, so the order in which the nodes were added comes back when sorting is switched
    // off.
    std::vector<int> sorted = nodes;
    // Descending swaps the two nodes instead of turning the result round, so equal ones keep their
    // order in both directions. Roots are sorted only if m_sortsRoots says so.
    if (m_sorting != Sorting::None && (!areRoots || m_sortsRoots))
        std::ranges::stable_sort(
            sorted, [&](int a, int b) { return m_sorting == Sorting::Ascending ? IsBefore(a, b) : IsBefore(b, a); });
    for (const int node : sorted) {
        const Node& added = *Find(node);
        // Leaves out all that is below the node too, whether or not that is filtered out itself.
        if (added.isFilteredOut)
            continue;
        m_rows.push_back(node);
        if (added.isExpanded)
            AddRows(added.children, false);
    }
}

bool VEQxTreeListNodes::IsBefore(int a, int b) const
{
    const std::wstring textOfA = GetCellText(a, m_sortColumn), textOfB = GetCellText(b, m_sortColumn);
    // By value "5 mm" comes before "12 mm", and a text without a number comes after both;
    // descending, it comes first. Equal numbers, or two texts without one, are left to the
    // comparison of texts below.
    if (m_columns[m_sortColumn].isSortedByValue) {
        const std::optional<double> numberOfA = LeadingNumber(textOfA), numberOfB = LeadingNumber(textOfB);
        if (numberOfA != numberOfB)
            return numberOfA && (!numberOfB || *numberOfA < *numberOfB); // numbers come first
    }
    return CompareText(AlignNumbers(textOfA), AlignNumbers(textOfB)) < 0;
}

int VEQxTreeListNodes::RowOf(int node) const
{
    // Called for its effect: it brings m_rowOf up to date, and m_rows as well, which the callers
    // read next.
    GetVisibleNodes();
    return node >= 0 && size_t(node) < m_rowOf.size() ? m_rowOf[node] : kNone;
}

int VEQxTreeListNodes::GetNextVisibleNode(int node) const
{
    const int row = RowOf(node);
    // The last row, and a node that isn't shown, give the node itself, so a caller that walks on
    // must stop when nothing changes.
    return row >= 0 && size_t(row) + 1 < m_rows.size() ? m_rows[row + 1] : node;
}

int VEQxTreeListNodes::GetPreVisibleNode(int node) const
{
    const int row = RowOf(node);
    return row > 0 ? m_rows[row - 1] : node;
}

bool VEQxTreeListNodes::IsNodeExpanded(int node) const
{
    const Node* found = Find(node);
    return found && found->isExpanded;
}

void VEQxTreeListNodes::ExpandNode(int node, bool expand)
{
    Node* found = Find(node);
    if (!found || found->isExpanded == expand)
        return;
    found->isExpanded = expand;
    ForgetRows();
    OnRowsChanged();
}

void VEQxTreeListNodes::SetSorting(int column, Sorting sorting)
{
    // An unknown column switches sorting off. So while there is a sorting, m_sortColumn is a
    // column that exists, on which IsBefore relies.
    m_sorting = HasColumn(column) ? sorting : Sorting::None;
    m_sortColumn = m_sorting == Sorting::None ? kNone : column;
    ForgetRows();
    OnRowsChanged();
}

VEQxTreeListNodes::ExpandedState VEQxTreeListNodes::SaveExpandedState() const
{
    ExpandedState closed;
    for (int node = 0; size_t(node) < m_nodes.size(); ++node) {
        if (!Find(node) || Find(node)->isExpanded)
            continue;
        // The values in the first column, from the node up to its root: "Hole" below "Body" gives
        // Hole, Body. Unlike the numbers, such a path still fits after the tree was cleared and
        // filled again. Nodes with equal paths share one entry.
        std::vector<std::wstring> path;
        for (int at = node; at != kNone; at = GetParentNode(at))
            path.push_back(GetCellValue(at, 0));
        closed.insert(path);
    }
    return closed;
}

void VEQxTreeListNodes::RestoreExpandedState(const ExpandedState& closed)
{
    for (int node = 0; size_t(node) < m_nodes.size(); ++node) {
        // Nodes without children are passed over, so the tree must be filled before this is
        // called.
        if (!Find(node) || Find(node)->children.empty())
            continue;
        std::vector<std::wstring> path;
        for (int at = node; at != kNone; at = GetParentNode(at))
            path.push_back(GetCellValue(at, 0));
        // Nodes that the state doesn't know are opened, as it lists the closed ones only. Where
        // nodes share a path, one that was closed closes them all. ExpandNode gives a notice for
        // each node that really changes.
        ExpandNode(node, !closed.contains(path));
    }
}
