/*
 * Writes a tree list as indented lines of text, and finds the screen point of a cell from its row
 * text and column title. Printing works on the window it is handed and reports whether that is a
 * tree list, while the search for a cell takes the first visible list below the desktop. Both walk
 * the nodes that the list counts as visible, and nothing is kept between calls.
 */
#include "steps/Input/TreeListSteps.h"

#include "Controls.h"
#include "Steps.h"
#include "Text.h"
#include "VeqNative/XtraTreeList.h"

namespace {

// Depth first: a window is tested before its children, and a hidden window is skipped with
// everything inside it.
VEQxXtraTreeList* FindTreeList(HWND parent)
{
    for (HWND window = GetWindow(parent, GW_CHILD); window; window = GetWindow(window, GW_HWNDNEXT)) {
        if (!IsWindowVisible(window))
            continue;
        if (VEQxXtraTreeList* list = VEQxXtraTreeList::FromHandle(window))
            return list;
        if (VEQxXtraTreeList* list = FindTreeList(window))
            return list;
    }
    return nullptr;
}

// A folder has a name, and nothing in the other columns.
bool IsFolder(const VEQxXtraTreeList& list, int node)
{
    for (int column = 1; column < list.GetColumnCount(); ++column)
        if (!list.GetCellValue(node, column).empty())
            return false;
    // Only a top-level row can be a folder, so a nested row with a name alone still prints its
    // empty cells.
    return list.GetNodeLevel(node) == 0;
}

// The cell's value stands in when its text is empty. Any colour other than the default adds the
// "!", not just red.
std::string DescribeCell(const VEQxXtraTreeList& list, int node, int column)
{
    const std::wstring text = list.GetCellText(node, column);
    const bool isRed = list.GetCellForeColor(node, column) != CLR_DEFAULT;
    return Quote(text.empty() ? list.GetCellValue(node, column) : text) + (isRed ? "!" : "");
}

} // namespace

bool PrintTreeList(std::ostream& output, HWND window, int depth)
{
    const VEQxXtraTreeList* list = VEQxXtraTreeList::FromHandle(window);
    if (!list)
        return false;
    const std::vector<int> selected = list->GetSelectedNodes();
    if (list->HasColumn(0) && list->GetColumn(0).caption.empty()) { // a table with numbers in its titles
        output << std::string(depth * 2, ' ') << "columns";
        for (int column = 1; column < list->GetColumnCount(); ++column)
            output << " " << Quote(list->GetColumn(column).caption);
        output << "\n";
    }
    for (const int node : list->GetVisibleNodes()) {
        const bool isFolder = IsFolder(*list, node);
        // Two blanks a level: at depth 1, a node of level 2 starts after (1 + 2) * 2 = 6 blanks.
        output << std::string((depth + list->GetNodeLevel(node)) * 2, ' ');
        for (const int column : list->GetVisibleColumns())
            if (const bool isFirst = list->GetColumnVisibleIndex(column) == 0; isFirst || !isFolder)
                output << (isFirst ? "" : " ") << DescribeCell(*list, node, column);
        output << (list->IsNodeExpanded(node) ? "" : " closed") << (list->IsRowShaded(node) ? " shaded" : "")
               << (std::ranges::count(selected, node) ? " selected" : "") << "\n";
    }
    return true;
}

POINT FindTreeListCell(const std::wstring& row, const std::wstring& title)
{
    VEQxXtraTreeList* list = FindTreeList(GetDesktopWindow());
    if (!list)
        throw StepError("there is no tree list");
    int column = 0;
    // HasColumn comes first, as it ends the search after the last column. A hidden column with the
    // same title is passed over.
    while (list->HasColumn(column) && (!list->GetColumn(column).isVisible || list->GetColumn(column).caption != title))
        ++column;
    if (!list->HasColumn(column))
        throw StepError("there is no column '" + ToUtf8(title) + "'");
    for (const int node : list->GetVisibleNodes()) {
        if (list->GetCellText(node, 0) != row)
            continue;
        // Scrolling has to come before the rectangles are read, as it can move the cell.
        list->ScrollToCell({node, column});
        // A cell wider than the control is cut to the part in view: with the cell from 50 to 300
        // and the control from 0 to 200, x becomes (50 + 200) / 2 = 125.
        const RECT cell = list->GetCellRect(node, column), rows = list->GetControlRect();
        POINT middle{(std::max(cell.left, rows.left) + std::min(cell.right, rows.right)) / 2,
                     (cell.top + cell.bottom) / 2};
        ClientToScreen(list->Handle(), &middle);
        return middle;
    }
    throw StepError("there is no row '" + ToUtf8(row) + "'");
}
