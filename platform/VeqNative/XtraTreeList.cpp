/*
 * Holds the state of the list, while VEQxTreeListWindow draws it and takes the input. A change
 * sets a flag through OnCellsChanged or OnRowsChanged and is drawn at once, or with the last
 * PopDisableRedraw if redrawing is locked. When rows have changed, Redraw first moves focus and
 * selection off hidden nodes and arranges the window. What happens goes to the parent window
 * through Tell, whose answer can overrule the list, as in Filter. The list also works without a
 * window: places are then empty and messages count as not handled.
 */
#include "VeqNative/XtraTreeList.h"

#include "MFC/Wnd.h"
#include "VeqNative/ColumnsDlg.h"
#include "VeqNative/TreeListAccessible.h"
#include "VeqNative/TreeListWindow.h"
#include "Windows/System/Clipboard.h"
#include "Windows/System/Path.h"
#include "Windows/System/WholeFile.h"

#include <algorithm>
#include <cwctype>

namespace {

// Ignores case. An empty searched text gives false, because the match found is empty as well;
// HasFindText deals with that case beforehand.
bool ContainsText(const std::wstring& text, const std::wstring& searched)
{
    const auto isSame = [](wchar_t a, wchar_t b) { return a == b || std::towlower(a) == std::towlower(b); };
    return !std::ranges::search(text, searched, isSame).empty();
}

} // namespace

VEQxXtraTreeList::~VEQxXtraTreeList()
{
    if (m_window)
        ::DestroyWindow(m_window);
}

bool VEQxXtraTreeList::Initialize()
{
    // Registered once per process: later calls get the first answer again, even if it was a
    // failure.
    static const bool isRegistered = RegisterControl<VEQxTreeListWindow>(kTreeListClass);
    return isRegistered;
}

bool VEQxXtraTreeList::Create(CWnd& parent, UINT id, DWORD style)
{
    // A list has one window at a time, so a second call fails and leaves the first window as it
    // is.
    if (!Initialize() || m_window)
        return false;
    // Editors of its cells stand over it, in the same parent.
    m_window = ::CreateWindowEx(0, kTreeListClass, {}, style | WS_CLIPCHILDREN | WS_CLIPSIBLINGS, 0, 0, 0, 0,
                                parent.m_hWnd, id);
    if (!m_window)
        return false;
    // CreateWindowEx has already sent the window its first messages, at a time when it had no
    // list.
    Window()->Show(this);
    UiaControlAccessible<CWnd>::Register<VEQxTreeListAccessible>(*CWnd::FromHandle(m_window));
    return true;
}

VEQxXtraTreeList* VEQxXtraTreeList::FromHandle(HWND window)
{
    // The handle may be that of some other control, for which the cast gives null. Window can use
    // a static_cast, as m_window was created with the class of the tree list.
    const auto* content = dynamic_cast<const VEQxTreeListWindow*>(GetWindowContent(window));
    return content ? content->GetList() : nullptr;
}

VEQxTreeListWindow* VEQxXtraTreeList::Window() const
{
    return m_window ? static_cast<VEQxTreeListWindow*>(GetWindowContent(m_window)) : nullptr;
}

LRESULT VEQxXtraTreeList::Tell(VEQxTreeListMessage message, const void* record) const
{
    // SendMessage returns after the parent has handled it, so records may be local variables and
    // the parent may write its answer into them. It may also call the list meanwhile, so state has
    // to be consistent before a Tell.
    return m_window ? ::SendMessage(::GetParent(m_window), message, 0, reinterpret_cast<LPARAM>(record)) : 0;
}

// --- Look ------------------------------------------------------------------------------------------------------------

void VEQxXtraTreeList::SetUIScaleFactor(double x, double y)
{
    m_scaleX = x;
    m_scaleY = y;
    OnRowsChanged();
}

void VEQxXtraTreeList::SetLevelWidth(int width)
{
    m_levelWidth = width;
    OnCellsChanged();
}

void VEQxXtraTreeList::SetIndicatorWidth(int width)
{
    m_indicatorWidth = width;
    OnRowsChanged();
}

void VEQxXtraTreeList::EnableRowSelectHighLight(bool enable)
{
    m_highlightsSelection = enable;
    OnCellsChanged();
}

void VEQxXtraTreeList::SetHeaderFont(const VEQxFont& font)
{
    m_headerFont = font;
    OnRowsChanged();
}

void VEQxXtraTreeList::AddImage(int id, const Image& image)
{
    m_images.emplace_back(id, image);
    OnRowsChanged();
}

void VEQxXtraTreeList::SetBackgroundImage(const Image& image)
{
    m_background = image;
    OnCellsChanged();
}

// --- Places ----------------------------------------------------------------------------------------------------------

RECT VEQxXtraTreeList::GetCellRect(int node, int column) const
{
    if (!m_window || RowOf(node) == kNone || !HasColumn(column) || !GetColumn(column).isVisible)
        return {};
    const RECT cell = Window()->BesideFixed(column, Window()->CellRect(node, column)), rows = GetControlRect();
    // A row cut off at the bottom still counts: with rows from 20 to 120, a cell from 110 to 128
    // is shown, and its rectangle comes back uncut. The last test also drops a cell of which
    // BesideFixed has left no width.
    const bool isShown = cell.top >= rows.top && cell.top < rows.bottom && cell.left < rows.right &&
                         cell.right > std::max(cell.left, rows.left);
    return isShown ? cell : RECT();
}

RECT VEQxXtraTreeList::GetHeaderRect(int column) const
{
    if (!m_window || !HasColumn(column) || !GetColumn(column).isVisible)
        return {};
    // Height isn't tested, as the headers lie outside the rectangle of the rows.
    const RECT header = Window()->BesideFixed(column, Window()->HeaderRect(column)), rows = GetControlRect();
    return header.left < rows.right && header.right > std::max(header.left, rows.left) ? header : RECT();
}

RECT VEQxXtraTreeList::GetControlRect() const
{
    return m_window ? Window()->RowsRect() : RECT();
}

VEQxCellPosition VEQxXtraTreeList::GetCellAt(POINT point) const
{
    return m_window ? Window()->CellAt(point) : VEQxCellPosition();
}

void VEQxXtraTreeList::ScrollToCell(VEQxCellPosition cell)
{
    if (m_window && HasNode(cell.node))
        Window()->ScrollToCell(cell);
}

// --- Focus and selection ---------------------------------------------------------------------------------------------

void VEQxXtraTreeList::Focus(VEQxCellPosition cell)
{
    // Stored before the parent is told, so that it finds the new cell when it asks. A change of
    // column alone sends no message.
    const VEQxCellPosition old = std::exchange(m_focus, cell);
    OnCellsChanged();
    if (old.node != cell.node)
        Tell(VEQ_FOCUSED_ROW_CHANGED, &cell);
}

void VEQxXtraTreeList::SetFocusedNode(int node)
{
    SetFocusedCell({node, m_focus.column});
}

void VEQxXtraTreeList::SetFocusedCell(VEQxCellPosition cell)
{
    const int node = cell.node;
    if (node != kNone && !HasNode(node))
        return;
    // Opened before the node is selected and focused, since KeepToVisibleRows takes both away from
    // a node without a row.
    for (int parent = GetParentNode(node); parent != kNone; parent = GetParentNode(parent))
        ExpandNode(parent);
    // A node that is already selected keeps the others selected with it.
    if (node == kNone || !Find(node)->isSelected) {
        ClearSelection();
        SelectNode(node);
    }
    // SetFocusedNode passes on the focused column, which is kNone at first; a visible column then
    // takes its place.
    Focus({node, HasColumn(cell.column) ? cell.column : GetNextVisibleColumnIndex(kNone)});
    // Goes to m_focus and not to cell, as the column may have been replaced and the parent may
    // have moved the focus in answer to the message.
    ScrollToCell(m_focus);
}

void VEQxXtraTreeList::RemoveNode(int node)
{
    // Done while the node still exists, since its neighbour can't be found afterwards. If there is
    // no row above, the answer is the node itself.
    if (const int above = GetPreVisibleNode(node); node == m_focus.node && above != node)
        SetFocusedNode(above);
    VEQxTreeListNodes::RemoveNode(node);
}

void VEQxXtraTreeList::SetFocusedColumn(int column)
{
    if (!HasColumn(column))
        return;
    Focus({m_focus.node, column});
    ScrollToCell(m_focus);
}

std::vector<int> VEQxXtraTreeList::GetSelectedNodes() const
{
    std::vector<int> selected;
    std::ranges::copy_if(GetVisibleNodes(), std::back_inserter(selected),
                         [&](int node) { return Find(node)->isSelected; });
    return selected;
}

void VEQxXtraTreeList::SelectNode(int node, bool select)
{
    if (!HasNode(node))
        return;
    // Without multiple selection the new node replaces the old ones. Deselecting leaves the others
    // alone.
    if (select && !m_isMultiple)
        ClearSelection();
    Find(node)->isSelected = select;
    OnCellsChanged();
}

void VEQxXtraTreeList::ClearSelection()
{
    // Visible rows are enough, as KeepToVisibleRows deselects those that become hidden.
    for (const int node : GetVisibleNodes())
        Find(node)->isSelected = false;
    OnCellsChanged();
}

void VEQxXtraTreeList::ClickCell(VEQxCellPosition cell)
{
    if (!HasNode(cell.node) || !HasColumn(cell.column))
        return;
    if (m_focus != cell) // who has pressed it sees it, and may still have to finish what is open in another one
        SetFocusedCell(cell);
    // A read-only list still moves the focus, but the parent hears of no click that might open an
    // editor.
    if (!m_isReadOnly)
        Tell(VEQ_CELL_CLICK, &cell);
}

void VEQxXtraTreeList::Toggle(int node)
{
    if (GetChildNodes(node).empty())
        return;
    // Asked before ExpandNode changes it, because the message below depends on it.
    const bool expands = !IsNodeExpanded(node);
    ExpandNode(node, expands);
    const VEQxCellPosition cell{node, m_focus.column};
    Tell(expands ? VEQ_EXPAND : VEQ_COLLAPSE, &cell);
}

// --- Drawing ---------------------------------------------------------------------------------------------------------

void VEQxXtraTreeList::OnCellsChanged()
{
    m_cellsHaveChanged = true;
    if (m_redrawLocks == 0)
        Redraw();
}

void VEQxXtraTreeList::OnRowsChanged()
{
    // Set before the call, which may redraw at once and reads this flag there.
    m_rowsHaveChanged = true;
    OnCellsChanged();
}

void VEQxXtraTreeList::PopDisableRedraw()
{
    // Pushes nest: after two of them the first pop draws nothing, and the second draws once for
    // whatever has changed since.
    if (--m_redrawLocks == 0 && m_cellsHaveChanged)
        Redraw();
}

void VEQxXtraTreeList::Redraw()
{
    m_cellsHaveChanged = false;
    // Cleared before the work, because KeepToVisibleRows can come back here through Focus. The
    // inner call then just repaints, and a change that the parent makes meanwhile sets the flag
    // anew.
    if (std::exchange(m_rowsHaveChanged, false)) {
        KeepToVisibleRows();
        if (m_window)
            Window()->Arrange();
    }
    if (m_window)
        Window()->RedrawAll();
}

void VEQxXtraTreeList::KeepToVisibleRows()
{
    GetVisibleNodes();
    // Goes through the ids, as the nodes sought have no row. An id without a node gives null and
    // is passed over.
    for (int node = 0; HasIds(node); ++node)
        if (Node* hidden = Find(node); hidden && hidden->isSelected && RowOf(node) == kNone)
            hidden->isSelected = false;
    int node = m_focus.node;
    // Climbs to the nearest node that has a row: if the focus is on C in B in A and A is closed, A
    // gets it.
    while (node != kNone && RowOf(node) == kNone)
        node = GetParentNode(node);
    if (node == m_focus.node)
        return;
    // Set directly, since SelectNode would clear the other rows in a list without multiple
    // selection and redraw before the focus has moved.
    if (node != kNone)
        Find(node)->isSelected = true;
    Focus({node, m_focus.column});
}

int VEQxXtraTreeList::GetTopVisibleNodeIndex() const
{
    return m_window ? Window()->Top() : 0;
}

void VEQxXtraTreeList::SetTopVisibleNodeIndex(int index)
{
    if (m_window)
        Window()->ScrollTo(index, Window()->Left());
}

// --- Finding and filtering -------------------------------------------------------------------------------------------

void VEQxXtraTreeList::EnableFind(bool enable)
{
    m_hasFind = enable;
    // The text is emptied first, as FilterNodes reads it. Without filtering again, rows that the
    // text had hidden would stay hidden with no box to bring them back.
    if (!enable && !std::exchange(m_findText, {}).empty())
        FilterNodes();
    OnRowsChanged();
}

void VEQxXtraTreeList::SetFindFocus()
{
    if (m_window && m_hasFind)
        Window()->SetFindFocus();
}

bool VEQxXtraTreeList::IsFindFocused() const
{
    return m_window && Window()->HasFindFocus();
}

void VEQxXtraTreeList::FilterNodes()
{
    // Holds the drawing back until all nodes have their new state, so that it happens once, in the
    // pop.
    PushDisableRedraw();
    for (const int root : GetChildNodes(kNone))
        Filter(root);
    ForgetRows();
    OnRowsChanged();
    PopDisableRedraw();
}

bool VEQxXtraTreeList::Filter(int node)
{
    bool hasVisibleChild = false;
    // Children come first, as a node stays visible for the sake of one that is. With |= each child
    // is filtered, even after a visible one; || would skip the rest.
    for (const int child : GetChildNodes(node))
        hasVisibleChild |= Filter(child);
    const bool isFound = HasFindText(node);
    VEQxFilterNode question{node, isFound, isFound || hasVisibleChild};
    const bool isVisibleByList = question.isVisible;
    // What the parent writes into the record counts only if it answers other than 0.
    const bool isVisible = Tell(VEQ_FILTER_NODE, &question) ? question.isVisible : isVisibleByList;
    // Looked up after the message, during which the parent may have changed the nodes.
    if (Node* filtered = Find(node))
        filtered->isFilteredOut = !isVisible;
    return isVisible;
}

bool VEQxXtraTreeList::HasFindText(int node) const
{
    if (m_findText.empty())
        return true;
    for (const int column : GetVisibleColumns())
        if (ContainsText(GetCellText(node, column), m_findText))
            return true;
    return false;
}

// --- Columns ---------------------------------------------------------------------------------------------------------

void VEQxXtraTreeList::CreateColumnCustomization()
{
    VEQxColumnsDlg(*this, m_columnFormTitle, CWnd::FromHandle(m_window)).DoModal();
}

// --- As text ---------------------------------------------------------------------------------------------------------

std::wstring VEQxXtraTreeList::GetRowAsText(int node) const
{
    std::wstring row;
    for (const int column : GetVisibleColumns()) {
        const std::wstring text = GetCellText(node, column);
        row += (text.empty() ? GetCellValue(node, column) : text) + L'\t'; // a check box has no text
    }
    // Removes the tab after the last cell. Empty cells keep theirs, so the columns stay aligned:
    // three empty cells give two tabs. Without visible columns there is nothing to remove.
    if (!row.empty())
        row.pop_back();
    return row;
}

void VEQxXtraTreeList::CopyToClipboard() const
{
    if (m_focus.node != kNone)
        SetClipboardText(GetRowAsText(m_focus.node));
}

bool VEQxXtraTreeList::ExportDataToTxt(const std::wstring& path) const
{
    std::wstring text;
    for (const int column : GetVisibleColumns())
        text += (text.empty() ? L"" : L"\t") + GetColumn(column).caption;
    for (const int node : GetVisibleNodes())
        text += L'\n' + GetRowAsText(node);
    // Rows begin with their line break, so the last one needs its own here. WriteWholeFile answers
    // true for a failure, hence the negation.
    return !WriteWholeFile(ToPath(path), ToUtf8(text) + '\n');
}
