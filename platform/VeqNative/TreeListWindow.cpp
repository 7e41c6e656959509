/*
 * Shows a tree list in a window with a find box and column headers above the rows, and turns
 * mouse, keyboard and header input into calls on the list. OnMessage builds the child windows at
 * WM_CREATE, but leaves the rest to HandleCommon until Show has handed over a list. Arrange then
 * brings headers, scroll bars and find box in line with the list, and fills m_columns, which the
 * geometry, input and drawing methods read. Mouse input goes through CellAt to a cell, and mouse
 * and row keys meet in Reach, which changes selection and focus and then tells the list's owner.
 * Painting takes its places from the same CellRect as hit testing, so a change there moves both.
 */
#include "VeqNative/TreeListWindow.h"

#include "JAx/Message.h"
#include "MFC/Edit.h"
#include "MFC/Menu.h"
#include "QojUia/Accessible.h"
#include "VeqNative/Resources.h"
#include "Windows/Controls/ControlClasses.h"
#include "Windows/Controls/ControlDrawing.h"
#include "Windows/Controls/Edit.h"
#include "Windows/Input.h"

#include <algorithm>
#include <utility>

namespace {

constexpr int kNone = VEQxTreeListNodes::kNone;
constexpr int kHeaderId = 1, kFindId = 2, kFixedHeaderId = 3;
constexpr int kMargin = 4; // between a cell's side and its text
constexpr int kFindMargin = 3, kFindWidth = 220;
// The least width, in pixels, that dragging a header border can leave, so that the border can
// still be grabbed.
constexpr int kMinWidth = 8;
constexpr COLORREF kLineColor = RGB(200, 200, 200);

// Mixes red, green and blue separately, one byte per turn, and leaves the top byte 0. With 40
// percent of b, a channel of 255 in a and 0 in b becomes (255 * 60 + 0 * 40) / 100 = 153.
COLORREF Mix(COLORREF a, COLORREF b, int percentOfB)
{
    COLORREF mixed = 0;
    for (int shift = 0; shift < 24; shift += 8)
        mixed |= ((a >> shift & 0xFF) * (100 - percentOfB) + (b >> shift & 0xFF) * percentOfB) / 100 << shift;
    return mixed;
}

} // namespace

// --- The find box ----------------------------------------------------------------------------------------------------

BEGIN_MESSAGE_MAP(VEQxFindEdit, CEdit)
ON_WM_GETDLGCODE()
ON_WM_KEYDOWN()
ON_WM_LBUTTONDOWN()
END_MESSAGE_MAP()

UINT VEQxFindEdit::OnGetDlgCode()
{
    // The first Esc empties the box; the next one is the dialog's.
    const MSG* message = GetCurrentMessage();
    // With WM_GETDLGCODE, wParam holds the key that the dialog is asking about. DLGC_WANTMESSAGE
    // claims it for the box before the dialog takes Esc as Cancel.
    const bool isMine = message->wParam == VK_ESCAPE && GetWindowTextLength() > 0;
    return CEdit::OnGetDlgCode() | FlagIf(isMine, DLGC_WANTMESSAGE);
}

// Emptying a single-line edit sends EN_CHANGE just as typing does, so the filter is renewed
// through WM_COMMAND and needs no call here. Down and Enter hand the keyboard to the rows.
void VEQxFindEdit::OnKeyDown(UINT key, UINT repeats, UINT flags)
{
    if (key == VK_ESCAPE)
        SetWindowText({});
    else if (key == VK_DOWN || key == VK_RETURN)
        GetParent()->SetFocus();
    else
        CEdit::OnKeyDown(key, repeats, flags);
}

void VEQxFindEdit::OnLButtonDown(UINT keys, CPoint point)
{
    // The cast relies on the box being a direct child of the tree list window, as WM_CREATE makes
    // it. If MayPressBeside answers false, the press is dropped, and the box neither takes the
    // focus nor moves its caret.
    if (static_cast<VEQxTreeListWindow*>(GetWindowContent(GetParent()->m_hWnd))->MayPressBeside({}))
        CEdit::OnLButtonDown(keys, point);
}

// --- The window ------------------------------------------------------------------------------------------------------

VEQxTreeListWindow::~VEQxTreeListWindow()
{
    // The map holds just the fonts that FontOf created. The window's own font and the stock font
    // never get into it, so they aren't deleted here.
    for (const auto& [font, handle] : m_fonts)
        DeleteObject(handle);
    // The list can outlive its window and must not keep a pointer to it.
    if (m_list)
        m_list->m_window = nullptr;
}

void VEQxTreeListWindow::Show(VEQxXtraTreeList* list)
{
    m_list = list;
    Arrange();
}

LRESULT VEQxTreeListWindow::OnMessage(UINT message, WPARAM wParam, LPARAM lParam)
{
    // The child windows are made before a list is asked for, since Arrange needs both headers and
    // the find box as soon as Show is called.
    if (message == WM_CREATE) {
        m_headerWindow = CreateWindowEx(0, WC_HEADER, {}, WS_CHILD | WS_VISIBLE | WS_CLIPSIBLINGS | HDS_BUTTONS, 0, 0,
                                        0, 0, m_window, kHeaderId);
        m_header = static_cast<HeaderControl*>(GetWindowContent(m_headerWindow));
        // A second header for the fixed columns, which lies over the first one while that is
        // scrolled sideways. It starts hidden; PlaceHeader shows it when needed.
        m_fixedHeaderWindow = CreateWindowEx(0, WC_HEADER, {}, WS_CHILD | WS_CLIPSIBLINGS | HDS_BUTTONS, 0, 0, 0, 0,
                                             m_window, kFixedHeaderId);
        m_fixedHeader = static_cast<HeaderControl*>(GetWindowContent(m_fixedHeaderWindow));
        m_find.Create(WS_CHILD | WS_BORDER | ES_AUTOHSCROLL, {}, CWnd::FromHandle(m_window), kFindId);
        m_find.SendMessage(EM_SETCUEBANNER, TRUE, LPARAM(JAx::LoadJAxMessage(MSG_VEQ_FIND).c_str()));
        return 0;
    }
    // The branches below use m_list without a check, so nothing may pass here while it is null.
    if (!m_list)
        return HandleCommon(message, wParam, lParam);

    switch (message) {
    case WM_DESTROY:
        UiaAccessible::UnregisterWindow(*CWnd::FromHandle(m_window));
        break;
    case WM_SETFONT:
        // The box gets the font as well as the window: the break leads on to HandleRows with the
        // same message.
        m_find.SendMessage(message, wParam, lParam);
        break;
    case WM_DRAWITEM:
        // Sent by the headers for items that UpdateHeader marked with HDF_OWNERDRAW.
        DrawHeaderImage(*reinterpret_cast<const DRAWITEMSTRUCT*>(lParam));
        return TRUE;
    case WM_LBUTTONDOWN:
        OnMouseDown(PointOf(lParam), UINT(wParam));
        return 0;
    case WM_LBUTTONDBLCLK:
        OnDoubleClick(PointOf(lParam), UINT(wParam));
        return 0;
    case WM_LBUTTONUP:
        OnMouseUp(PointOf(lParam));
        return 0;
    case WM_RBUTTONDOWN:
        SetFocus(m_window);
        return 0;
    case WM_RBUTTONUP:
        OnRightClick(PointOf(lParam), UINT(wParam));
        return 0;
    case WM_CONTEXTMENU:
        // A right click on the rows doesn't arrive here, because WM_RBUTTONUP is answered without
        // DefWindowProc, which would send this message. So the other branch serves the keyboard.
        if (HWND(wParam) == m_headerWindow || HWND(wParam) == m_fixedHeaderWindow)
            OnHeaderRightClick(PointOf(lParam));
        else
            OnContextKey();
        return 0;
    case WM_MOUSEMOVE: {
        const VEQxCellPosition cell = CellAt(PointOf(lParam));
        m_list->Tell(VEQ_MOUSE_MOVE, &cell);
        return 0;
    }
    case WM_VSCROLL:
        // The owner is told before HandleRows does the scrolling.
        m_list->Tell(VEQ_SCROLL_BAR_DRAG);
        break;
    case WM_COMMAND:
        if (HWND(lParam) == m_find.m_hWnd && HIWORD(wParam) == EN_CHANGE) {
            // The text must be stored before FilterNodes runs, and the scrolling comes last
            // because filtering changes which row the focused node is in.
            m_list->m_findText = ::GetWindowText(m_find.m_hWnd);
            m_list->FilterNodes();
            ScrollToCell(m_list->m_focus); // what was found is seen among the others again
        }
        return 0;
    case WM_NOTIFY:
        // Both headers hold the same items in the same order, so one handler serves them and an
        // item index means the same column in either.
        if (auto& header = *reinterpret_cast<NMHDR*>(lParam);
            header.hwndFrom == m_headerWindow || header.hwndFrom == m_fixedHeaderWindow)
            return OnHeaderNotify(reinterpret_cast<NMHEADERW&>(header));
        break;
    }
    return HandleRows(message, wParam, lParam);
}

// --- Places ----------------------------------------------------------------------------------------------------------

int VEQxTreeListWindow::HeaderTop() const
{
    // The box is LineHeight() + 2 margins high and has one margin above and one below. With a line
    // of 16 pixels it covers 3 to 25, and the header begins at 28.
    return m_list->m_hasFind ? LineHeight() + 4 * kFindMargin : 0;
}

int VEQxTreeListWindow::RowsTop() const
{
    // The header is never lower than its text needs. A wanted height of 20 at a scale of 1.5 gives
    // 30, which counts unless the font needs more.
    const int needed = std::max(m_header->OwnHeight(), LineHeight()) + 6;
    return HeaderTop() + std::max(needed, int(m_list->m_headerHeight * m_list->m_scaleY + 0.5));
}

int VEQxTreeListWindow::RowsPerPage() const
{
    // At least 1, so that Page Up and Page Down still move when the window is too low for a whole
    // row. The division relies on Arrange keeping m_rowHeight above 0.
    return std::max(1, int(Client().bottom - RowsTop()) / m_rowHeight);
}

RECT VEQxTreeListWindow::RowsRect() const
{
    const RECT client = Client();
    // In a window lower than its header the rectangle becomes empty instead of upside down.
    return {client.left, RowsTop(), client.right, std::max<LONG>(client.bottom, RowsTop())};
}

// Answers in client coordinates and may lie outside the window. With an indicator of 20 and m_left
// at 50, a header item from 100 to 200 gives a cell from 70 to 170, or from 120 to 220 if its
// column is fixed. Callers that pass kNone as the node use just the left and right sides.
RECT VEQxTreeListWindow::CellRect(int node, int column) const
{
    const int top = RowsTop() + (m_list->RowOf(node) - m_top) * m_rowHeight;
    const auto item = std::ranges::find(m_columns, column);
    // A column that isn't shown gets no width and starts at 0. DrawRow uses this to find the top
    // and bottom of the indicator.
    if (item == m_columns.end())
        return {0, top, 0, top + m_rowHeight};
    const RECT title = m_header->ItemRect(int(item - m_columns.begin()));
    const int left = Scaled(m_list->m_indicatorWidth) - (IsFixed(column) ? 0 : m_left);
    return {title.left + left, top, title.right + left, top + m_rowHeight};
}

// Where the scrolling part begins: behind the leading fixed columns, or right behind the indicator
// if there are none. The first column that isn't fixed ends the search.
int VEQxTreeListWindow::FixedRight() const
{
    int right = Scaled(m_list->m_indicatorWidth);
    for (const int column : m_columns) {
        if (!IsFixed(column))
            break;
        right = CellRect(kNone, column).right;
    }
    return right;
}

// Cuts off what has slid beneath the fixed columns. A cell from 70 to 110 with FixedRight at 120
// becomes 120 to 110, and no x passes the hit tests for such a rectangle.
RECT VEQxTreeListWindow::BesideFixed(int column, RECT place) const
{
    if (!m_columns.empty() && IsFixed(m_columns.front()) && !IsFixed(column))
        place.left = std::max<LONG>(place.left, FixedRight());
    return place;
}

RECT VEQxTreeListWindow::HeaderRect(int column) const
{
    const RECT cell = CellRect(kNone, column);
    return {cell.left, HeaderTop(), cell.right, RowsTop()};
}

// One level's width within the first column, directly before the text. At level 2 with levels of
// 16 and a cell that begins at 20, it spans 52 to 68, and the text area begins at 68 too. Nodes
// without children get an empty rectangle. The node must exist.
RECT VEQxTreeListWindow::ExpandRect(int node) const
{
    if (m_columns.empty() || m_list->Find(node)->children.empty())
        return {};
    RECT rect = CellRect(node, m_columns.front());
    rect.left += m_list->GetNodeLevel(node) * Scaled(m_list->m_levelWidth);
    rect.right = std::min<LONG>(rect.right, rect.left + Scaled(m_list->m_levelWidth));
    return rect;
}

// Beside the last column the answer has a node but no column; above or below the rows it has
// neither. Callers must check both before they use them.
VEQxCellPosition VEQxTreeListWindow::CellAt(POINT client) const
{
    VEQxCellPosition cell;
    const std::vector<int>& rows = m_list->GetVisibleNodes();
    const int row = m_top + (client.y - RowsTop()) / m_rowHeight;
    if (client.y < RowsTop() || client.y >= Client().bottom || size_t(row) >= rows.size())
        return cell;
    cell.node = rows[row];
    for (const int column : m_columns)
        if (const RECT rect = BesideFixed(column, CellRect(cell.node, column));
            client.x >= rect.left && client.x < rect.right)
            cell.column = column;
    return cell;
}

// Rebuilds m_columns and the header items in one loop, so that position i means the same column in
// both. CellRect and OnHeaderNotify depend on this.
void VEQxTreeListWindow::UpdateHeader()
{
    SendMessage(m_headerWindow, WM_SETFONT, WPARAM(FontOf(m_list->m_headerFont)), FALSE);
    std::vector<HeaderItem>& items = m_header->Items();
    items.clear();
    m_columns.clear();
    const auto [sortColumn, sorting] = m_list->GetSorting();
    for (const int index : m_list->GetVisibleColumns()) {
        const VEQxColumn& column = m_list->GetColumn(index);
        HeaderItem& item = items.emplace_back();
        item.width = column.width;
        item.title = column.caption;
        item.format = HDF_STRING | FlagIf(column.headerImage, HDF_OWNERDRAW);
        if (index == sortColumn)
            item.format |= sorting == VEQxTreeListNodes::Sorting::Ascending ? HDF_SORTUP : HDF_SORTDOWN;
        // DrawHeaderImage gets this back as itemData and finds the column by it.
        item.data = index;
        m_columns.push_back(index);
    }
    InvalidateRect(m_headerWindow, nullptr, FALSE);
    SendMessage(m_fixedHeaderWindow, WM_SETFONT, WPARAM(FontOf(m_list->m_headerFont)), FALSE);
    // The fixed header gets a copy of all items, not just the fixed ones; its window width cuts
    // off the others.
    m_fixedHeader->Items() = items;
    InvalidateRect(m_fixedHeaderWindow, nullptr, FALSE);
}

void VEQxTreeListWindow::PlaceHeader()
{
    const int indicator = Scaled(m_list->m_indicatorWidth), height = RowsTop() - HeaderTop();
    // The header itself is moved left by the scrolled distance and made long enough to reach the
    // right side. With an indicator of 20, m_left at 50 and a client width of 400, it starts at
    // -30 and is at least 430 wide.
    MoveWindow(m_headerWindow, indicator - m_left, HeaderTop(),
               std::max<int>(m_header->Width(), Client().right - indicator + m_left), height);
    // Unscrolled, the main header already shows the fixed columns in their place, so the copy is
    // hidden.
    const int fixedWidth = m_left > 0 ? FixedRight() - indicator : 0;
    SetWindowPos(m_fixedHeaderWindow, HWND_TOP, indicator, HeaderTop(), fixedWidth, height,
                 SWP_NOACTIVATE | (fixedWidth > 0 ? SWP_SHOWWINDOW : SWP_HIDEWINDOW));
}

// Must run after any change to the list's columns, rows, fonts or sizes. The order counts: the
// scroll bars need the header's width from UpdateHeader, and Client() is read after SetScrollBars
// because showing or hiding a bar changes it.
void VEQxTreeListWindow::Arrange()
{
    m_isArranged = true;
    // Set to at least 1 even without a list, since other methods divide by it.
    m_rowHeight = std::max(1, m_list ? int(m_list->m_rowHeight * m_list->m_scaleY + 0.5) : 1);
    if (!m_list)
        return;
    UpdateHeader();
    const int indicator = Scaled(m_list->m_indicatorWidth);
    SetScrollBars(int(m_list->GetVisibleNodes().size()), indicator + m_header->Width(), true);
    const RECT client = Client();
    PlaceHeader();
    m_find.MoveWindow(kFindMargin, kFindMargin, std::min<int>(Scaled(kFindWidth), client.right - 2 * kFindMargin),
                      LineHeight() + 2 * kFindMargin);
    m_find.ShowWindow(m_list->m_hasFind ? SW_SHOWNA : SW_HIDE);
    Redraw();
    if (Places places{m_top, m_left, m_list->GetVisibleNodes()}; places != m_told) {
        // Stored before the notification goes out, so that a handler that leads back to Arrange
        // doesn't set off the same notification again.
        m_told = std::move(places);
        SendNotify(VEQN_SCROLLED);
    }
}

// A new m_left also moves the headers, so everything is arranged anew instead of just repainted.
void VEQxTreeListWindow::ScrollTo(int top, int left)
{
    m_top = top;
    m_left = left;
    Arrange();
}

void VEQxTreeListWindow::ScrollToCell(VEQxCellPosition cell)
{
    // Before the first Arrange, m_columns and the row height aren't filled in yet, and the places
    // below would be wrong.
    if (!m_isArranged)
        Arrange();
    if (const int row = m_list->RowOf(cell.node); row != kNone)
        ShowRow(row);
    if (std::ranges::find(m_columns, cell.column) == m_columns.end())
        return;
    const RECT rect = CellRect(cell.node, cell.column);
    const int left = FixedRight(), right = Client().right;
    // Fixed columns don't scroll, so there is nothing to bring into view.
    if (IsFixed(cell.column))
        return;
    if (rect.left < left)
        ScrollTo(m_top, m_left + rect.left - left);
    else if (rect.right > right)
        ScrollTo(m_top, m_left + std::min(rect.right - right, rect.left - left));
}

// --- Input -----------------------------------------------------------------------------------------------------------

void VEQxTreeListWindow::OnMouseDown(POINT client, UINT keys)
{
    SetFocus(m_window);
    // Forgets an earlier press whose release never came, so that it can't count as a click later.
    m_pressed = {};
    const VEQxCellPosition cell = CellAt(client);
    const RECT button = cell.node == kNone ? RECT() : ExpandRect(cell.node);
    // A press on the expand button or beside the columns changes neither selection nor focus. For
    // a leaf the button is empty and no x lies in it.
    if (cell.column == kNone || (client.x >= button.left && client.x < button.right)) {
        // MayPressBeside is called even when there is nothing to toggle. The node is looked up
        // again after it, in case it has gone by then.
        if (MayPressBeside(cell) && cell.column != kNone && m_list->HasNode(cell.node))
            m_list->Toggle(cell.node);
        return;
    }
    // With Ctrl or Shift the press just selects, so its release must not click the cell.
    if (!(keys & (MK_CONTROL | MK_SHIFT)))
        m_pressed = cell;
    Reach(cell, keys & MK_SHIFT, keys & MK_CONTROL);
}

// Windows sends this instead of the second WM_LBUTTONDOWN. On leaves that nobody handles and on
// the expand button it is passed on as a plain press, so quick clicks on the button toggle each
// time. Elsewhere on a node with children it toggles the node.
void VEQxTreeListWindow::OnDoubleClick(POINT client, UINT keys)
{
    const VEQxCellPosition cell = CellAt(client);
    const RECT button = cell.node == kNone ? RECT() : ExpandRect(cell.node);
    const bool isLeaf = cell.node != kNone && m_list->Find(cell.node)->children.empty();
    if (isLeaf && cell.column != kNone && m_list->Tell(VEQ_CELL_DOUBLE_CLICK, &cell))
        return;
    if (cell.node == kNone || isLeaf || client.x < button.right)
        OnMouseDown(client, keys);
    else if (MayPressBeside(cell) && m_list->HasNode(cell.node))
        m_list->Toggle(cell.node);
}

// A click counts if the button is released over the cell where it was pressed. By then Reach has
// made this cell the focused one.
void VEQxTreeListWindow::OnMouseUp(POINT client)
{
    const VEQxCellPosition pressed = std::exchange(m_pressed, {});
    if (pressed.node != kNone && pressed == CellAt(client))
        m_list->ClickCell(m_list->m_focus);
}

// Moves focus and selection to a cell. Shift selects from the anchor to it, Ctrl turns its row
// over, and otherwise its row alone is selected, as it is with either key in a list without
// multiple selection. The anchor stays put under Shift: from row 2, Shift at row 5 selects 2 to 5,
// and then at row 0 it selects 0 to 2.
void VEQxTreeListWindow::Reach(VEQxCellPosition cell, bool extends, bool toggles)
{
    m_list->PushDisableRedraw();
    const std::vector<int> before = m_list->GetSelectedNodes();
    const bool isMultiple = m_list->m_isMultiple && (extends || toggles);
    if (!isMultiple || !m_list->HasNode(m_anchor) || (toggles && !extends))
        m_anchor = cell.node;
    if (!isMultiple || extends)
        m_list->ClearSelection();
    if (isMultiple && extends) {
        // The braces matter: minmax of a list returns copies, while minmax of two arguments would
        // return references to temporaries that are already gone.
        const auto [first, last] = std::minmax({m_list->RowOf(m_anchor), m_list->RowOf(cell.node)});
        // If the anchor is in a closed branch its row is -1, and the range begins at the first
        // row.
        for (int row = std::max(0, first); row <= last; ++row)
            m_list->SelectNode(m_list->GetVisibleNodes()[row]);
    } else {
        m_list->SelectNode(cell.node, !isMultiple || !m_list->Find(cell.node)->isSelected);
    }
    m_list->Focus(cell);
    const bool hasChanged = m_list->GetSelectedNodes() != before;
    // Redrawing is allowed again before the owner is told, so a handler finds the list in its
    // final state.
    m_list->PopDisableRedraw();
    if (hasChanged)
        m_list->Tell(VEQ_SELECTION_CHANGED, &cell);
}

void VEQxTreeListWindow::OnRightClick(POINT client, UINT keys)
{
    VEQxRightClick click{CellAt(client), client, int(keys)};
    // A row that is already selected keeps the whole selection, so that a menu can apply to all
    // selected rows. Another row is selected alone first.
    if (click.node != kNone && !m_list->Find(click.node)->isSelected)
        Reach(click, false, false);
    m_list->Tell(VEQ_CELL_RIGHT_CLICK, &click);
}

// The point comes in screen coordinates. It is turned into client ones to find the column and for
// the owner, and back again to place the menu.
void VEQxTreeListWindow::OnHeaderRightClick(POINT point)
{
    ScreenToClient(m_window, &point);
    VEQxRightClick click{{}, point, 0};
    for (const int column : m_columns)
        if (const RECT title = BesideFixed(column, HeaderRect(column)); point.x >= title.left && point.x < title.right)
            click.column = column;
    if (m_list->Tell(VEQ_CELL_RIGHT_CLICK, &click) || !m_list->m_hasColumnMenu)
        return;
    ClientToScreen(m_window, &point);
    CMenu menu;
    menu.CreatePopupMenu();
    menu.AppendMenu(MF_STRING, 1, JAx::LoadJAxMessage(MSG_VEQ_CHOOSE_COLUMNS));
    // TPM_RETURNCMD makes the call return the chosen id, or 0 if the menu was dismissed, so no
    // WM_COMMAND is needed.
    if (menu.TrackPopupMenu(TPM_RETURNCMD | TPM_NONOTIFY, point.x, point.y, CWnd::FromHandle(m_window)))
        m_list->CreateColumnCustomization();
}

void VEQxTreeListWindow::OnContextKey()
{
    const VEQxCellPosition cell = m_list->m_focus;
    // A menu opened by key appears at the lower left corner of the focused cell, or at the top of
    // the rows when none is focused. A cell scrolled out to the left gives x = 0.
    const RECT rect = cell.node == kNone ? RECT{0, 0, 0, RowsTop()} : CellRect(cell.node, cell.column);
    const VEQxRightClick click{cell, {std::max<LONG>(0, rect.left), rect.bottom}, 0};
    m_list->Tell(VEQ_CELL_RIGHT_CLICK, &click);
}

// Tells whether the key was used. C and F without Ctrl answer false, since plain letters belong to
// OnCharacter.
bool VEQxTreeListWindow::OnKey(int key)
{
    const bool isControlHeld = GetKeyState(VK_CONTROL) < 0;
    const VEQxCellPosition cell = m_list->m_focus;
    const bool isFolder = cell.node != kNone && !m_list->Find(cell.node)->children.empty();
    // Further than any list is long, yet adding it to a row number doesn't overflow an int. MoveBy
    // cuts it down to the first or last row.
    constexpr int kAll = 1 << 30;
    switch (key) {
    case VK_UP:
        MoveBy(-1);
        return true;
    case VK_DOWN:
        MoveBy(1);
        return true;
    case VK_PRIOR:
        MoveBy(-RowsPerPage());
        return true;
    case VK_NEXT:
        MoveBy(RowsPerPage());
        return true;
    case VK_HOME:
        MoveBy(-kAll);
        return true;
    case VK_END:
        MoveBy(kAll);
        return true;
    case VK_LEFT:
    case VK_RIGHT:
        // Left closes an open node and Right opens a closed one; if it is in that state already,
        // nothing happens. Without children the same keys move between columns.
        if (isFolder && m_list->IsNodeExpanded(cell.node) == (key == VK_LEFT))
            m_list->Toggle(cell.node);
        else if (!isFolder)
            m_list->SetFocusedColumn(key == VK_LEFT ? m_list->GetPreVisibleColumnIndex(cell.column)
                                                    : m_list->GetNextVisibleColumnIndex(cell.column));
        return true;
    case VK_SPACE:
    case VK_F2:
        if (isFolder)
            m_list->Toggle(cell.node);
        else
            m_list->ClickCell(m_list->m_focus);
        return true;
    case 'C':
        // An owner that answers true has done the copying itself.
        if (isControlHeld && !m_list->Tell(VEQ_COPIED))
            m_list->CopyToClipboard();
        return isControlHeld;
    case 'F':
        if (isControlHeld)
            m_list->SetFindFocus();
        return isControlHeld;
    }
    return false;
}

// What is typed is the new text of the cell, or leads to the next row that begins with it.
void VEQxTreeListWindow::OnCharacter(wchar_t character)
{
    if (character <= L' ' || character == VK_DELETE)
        return;
    if (!m_list->IsReadOnly() && m_list->Tell(VEQ_TYPED, &m_list->m_focus)) {
        ::SendMessage(GetFocus(), WM_CHAR, WPARAM(character), 1);
        return;
    }
    const std::wstring text = m_search.Add(character);
    const std::vector<int>& nodes = m_list->GetVisibleNodes();
    const int count = int(nodes.size()), focused = std::max(0, m_list->RowOf(m_list->m_focus.node));
    // Goes round once from the focused row. With 5 rows, row 3 focused and a start at 1, it tries
    // 4, 0, 1, 2 and finally 3 itself.
    for (int i = m_search.StartsBehindCurrent(); i <= count; ++i) {
        // An empty list still gets one turn when the start is 0; the check keeps it from dividing
        // by 0.
        const int node = nodes.empty() ? kNone : nodes[(focused + i) % count];
        if (CompareText(m_list->GetCellText(node, m_columns.front()).substr(0, text.size()), text) != 0)
            continue;
        Reach({node, m_columns.front()}, false, false); // where the next letter goes on with the search
        ScrollToCell(m_list->m_focus);
        return;
    }
}

// Stops at the ends instead of wrapping: from row 7 of 10, a page of 5 leads to row 9. Without a
// focused row the count begins at -1, so Down reaches row 0.
void VEQxTreeListWindow::MoveBy(int rows)
{
    const std::vector<int>& nodes = m_list->GetVisibleNodes();
    if (nodes.empty())
        return;
    const int last = int(nodes.size()) - 1, row = m_list->RowOf(m_list->m_focus.node);
    const int column =
        m_list->m_focus.column == kNone ? m_list->GetNextVisibleColumnIndex(kNone) : m_list->m_focus.column;
    Reach({nodes[std::clamp(row + rows, 0, last)], column}, GetKeyState(VK_SHIFT) < 0, false);
    ScrollToCell(m_list->m_focus);
}

LRESULT VEQxTreeListWindow::OnHeaderNotify(NMHEADERW& header)
{
    using Sorting = VEQxTreeListNodes::Sorting;
    // An index without a column is ignored, as m_columns would be read out of bounds.
    if (header.iItem < 0 || size_t(header.iItem) >= m_columns.size())
        return 0;
    const VEQxCellPosition cell{kNone, m_columns[header.iItem]};
    switch (header.hdr.code) {
    case HDN_BEGINTRACK:
        // TRUE forbids the dragging of the border.
        return !MayPressBeside(cell);
    case HDN_ITEMCHANGED: // the user drags its border
        m_list->SetColumnWidth(cell.column, std::max(kMinWidth, header.pitem->cxy));
        m_list->Tell(VEQ_COLUMN_WIDTH_CHANGED, &cell);
        break;
    case HDN_DIVIDERDBLCLICK:
        if (!MayPressBeside(cell))
            break;
        m_list->SetColumnWidth(cell.column, FittingWidth(cell.column));
        m_list->Tell(VEQ_COLUMN_WIDTH_CHANGED, &cell);
        break;
    case HDN_ITEMCLICK: {
        // An owner that answers true handles the click itself, and the sorting stays as it is.
        if (!MayPressBeside(cell) || m_list->Tell(VEQ_HEADER_CLICK, &cell))
            break;
        const auto [column, sorting] = m_list->GetSorting();
        const bool isSorted = column == cell.column;
        // Repeated clicks on one header lead from ascending to descending to unsorted; another
        // column starts with ascending.
        m_list->SetSorting(cell.column, !isSorted                       ? Sorting::Ascending
                                        : sorting == Sorting::Ascending ? Sorting::Descending
                                                                        : Sorting::None);
        // Sorting moves the focused row, perhaps out of view.
        ScrollToCell(m_list->m_focus);
        break;
    }
    }
    return 0;
}

// Measures the caption and the rows that are shown, not those in closed branches. In the first
// column, a text of 100 pixels at level 1 with levels of 16 needs 32 + 100 + 12 = 144. The indent
// is the one that DrawCell uses and must change with it.
int VEQxTreeListWindow::FittingWidth(int column) const
{
    int width = MeasureText(m_list->GetColumn(column).caption).cx + 6 * kMargin;
    for (const int node : m_list->GetVisibleNodes()) {
        const int indent =
            column == m_columns.front() ? (m_list->GetNodeLevel(node) + 1) * Scaled(m_list->m_levelWidth) : 0;
        width = std::max(width, indent + int(MeasureText(m_list->GetCellText(node, column)).cx) + 3 * kMargin);
    }
    return width;
}

// --- Drawing ---------------------------------------------------------------------------------------------------------

HFONT VEQxTreeListWindow::FontOf(const VEQxFont& font) const
{
    const HFONT own = Font() ? Font() : static_cast<HFONT>(GetStockObject(DEFAULT_GUI_FONT));
    // A face without a size, or a size without a face, counts as no font of its own.
    const bool hasOwnFace = font.face.empty() || font.points <= 0;
    if (hasOwnFace && !font.isBold)
        return own;
    // The lookup adds an empty entry for a new font, and the reference lets the handle made below
    // fill it. The destructor frees it, so callers must not delete what they get.
    HFONT& handle = m_fonts[font];
    if (!handle) {
        LOGFONTW description;
        if (hasOwnFace) {
            GetObjectW(own, sizeof(description), &description);
        } else {
            constexpr int kPointsPerInch = 72;
            const HDC screen = GetDC(nullptr);
            description.lfHeight = -font.points * GetDeviceCaps(screen, LOGPIXELSY) / kPointsPerInch;
            SetFaceName(description, font.face);
            ReleaseDC(nullptr, screen);
        }
        if (font.isBold)
            description.lfWeight = FW_BOLD;
        handle = CreateFontIndirectW(description);
    }
    return handle;
}

// The pointer leads into the list's own images, so it is for use at once and not for keeping. Id 0
// means none.
const Image* VEQxTreeListWindow::ImageOf(int id) const
{
    const auto image = std::ranges::find(m_list->m_images, id, &std::pair<int, Image>::first);
    return id && image != m_list->m_images.end() ? &image->second : nullptr;
}

// An image larger than the rectangle sticks out evenly on both sides; clipping is up to the
// caller.
void VEQxTreeListWindow::DrawCentered(HDC dc, const Image& image, const RECT& rect) const
{
    const int width = Scaled(image.width), height = Scaled(image.height);
    const int left = (rect.left + rect.right - width) / 2, top = (rect.top + rect.bottom - height) / 2;
    DrawImage(dc, {left, top, left + width, top + height}, image);
}

void VEQxTreeListWindow::DrawHeaderImage(const DRAWITEMSTRUCT& draw) const
{
    if (const Image* image = ImageOf(m_list->GetColumn(int(draw.itemData)).headerImage))
        DrawCentered(draw.hDC, *image, draw.rcItem);
    FillRect(draw.hDC, {draw.rcItem.right - 1, draw.rcItem.top + 3, draw.rcItem.right, draw.rcItem.bottom - 4},
             GetSysColorBrush(COLOR_3DSHADOW));
}

void VEQxTreeListWindow::Paint(HDC dc, const RECT& client, HBRUSH background)
{
    FillRect(dc, client, background);
    if (!m_list)
        return;
    FillRect(dc, {0, 0, client.right, RowsTop()}, GetSysColorBrush(COLOR_3DFACE));
    // Keeps the rows and the background image out of the strip of the find box and the headers.
    IntersectClipRect(dc, client.left, RowsTop(), client.right, client.bottom);
    const std::vector<int>& rows = m_list->GetVisibleNodes();
    int y = RowsTop();
    for (size_t row = m_top; row < rows.size() && y < client.bottom; ++row, y += m_rowHeight) {
        // DrawRow and the methods it calls leave fonts, brushes and colours selected; restoring
        // the DC undoes this for the next row.
        const int saved = SaveDC(dc);
        DrawRow(dc, rows[row]);
        RestoreDC(dc, saved);
    }
    // The image fills what the rows leave free below them. One without a size must not get here,
    // since the loops would never advance.
    if (const Image& image = m_list->m_background; !image.IsEmpty() && y < client.bottom)
        for (; y < client.bottom; y += image.height)
            for (int x = 0; x < client.right; x += image.width)
                DrawImage(dc, {x, y, x + image.width, y + image.height}, image);
}

// Its text takes the whole row, since the other cells have none.
bool VEQxTreeListWindow::IsHeading(int node) const
{
    // Looks at the values, not the display texts, and just at visible columns. If a single column
    // is visible, each root is a heading.
    return m_list->GetNodeLevel(node) == 0 && std::ranges::all_of(m_columns, [&](int column) {
               return column == m_columns.front() || m_list->GetCellValue(node, column).empty();
           });
}

void VEQxTreeListWindow::DrawRow(HDC dc, int node) const
{
    SetBkMode(dc, TRANSPARENT);
    SelectObject(dc, FontOf(m_list->Find(node)->font));
    for (const int column : m_columns) {
        RECT rect = CellRect(node, column);
        // A heading is drawn as one cell from the first column to the end of the last, and the
        // loop ends at the second column.
        if (IsHeading(node)) {
            if (column != m_columns.front())
                break;
            rect.right = CellRect(node, m_columns.back()).right;
        }
        if (!RectVisible(dc, rect))
            continue;
        const int saved = SaveDC(dc);
        // Clips to the part beside the fixed columns but passes the whole rectangle on, so that a
        // half-hidden text keeps its place instead of being squeezed into the rest.
        const RECT shown = BesideFixed(column, rect);
        IntersectClipRect(dc, shown.left, shown.top, shown.right, shown.bottom);
        DrawCell(dc, node, column, rect);
        RestoreDC(dc, saved);
    }
    // Drawn after the cells, because it covers those that have scrolled beneath it.
    RECT indicator = CellRect(node, kNone);
    indicator.right = Scaled(m_list->m_indicatorWidth);
    FillRect(dc, indicator, GetSysColorBrush(COLOR_3DFACE));
    if (node == m_list->m_focus.node && indicator.right > indicator.left)
        DrawTriangle(dc, indicator, false);
}

// Paints from back to front: background, hatching, lines, button, image, text and focus. Each step
// that takes space at a side narrows the text rectangle for the next ones.
void VEQxTreeListWindow::DrawCell(HDC dc, int node, int column, const RECT& rect) const
{
    COLORREF background = m_list->GetCellBackColor(node, column);
    if (background == CLR_DEFAULT)
        background = GetSysColor(COLOR_WINDOW);
    // A tint, so that the colours of the cells still tell something.
    if (m_list->m_highlightsSelection && m_list->Find(node)->isSelected)
        background = Mix(background, GetSysColor(COLOR_HIGHLIGHT), HasFocus() ? 40 : 25);
    FillColor(dc, rect, background);
    if (m_list->IsRowShaded(node)) {
        // DrawRow has set the background mode to TRANSPARENT, so the gaps between the hatch lines
        // keep the cell's colour.
        const HBRUSH hatch = CreateHatchBrush(HS_BDIAGONAL, kLineColor);
        FillRect(dc, rect, hatch);
        DeleteObject(hatch);
    }
    // Each cell draws just its lower and right line; the neighbours supply the other two.
    FillColor(dc, {rect.left, rect.bottom - 1, rect.right, rect.bottom}, kLineColor);
    FillColor(dc, {rect.right - 1, rect.top, rect.right, rect.bottom}, kLineColor);

    RECT text{rect.left, rect.top, rect.right - 1, rect.bottom - 1};
    if (column == m_columns.front()) {
        if (const RECT button = ExpandRect(node); button.right > button.left)
            DrawTriangle(dc, button, m_list->IsNodeExpanded(node));
        // Leaves are indented by the button's width as well, so that siblings line up whether or
        // not they have children.
        text.left += (m_list->GetNodeLevel(node) + 1) * Scaled(m_list->m_levelWidth);
    }
    if (m_list->IsCellRenderedAsDropDownButton(node, column)) {
        RECT button = text;
        // In a column narrower than a scroll bar the button shrinks to the cell and leaves no room
        // for text.
        button.left = std::max<LONG>(text.left, text.right - GetSystemMetrics(SM_CXVSCROLL));
        DrawFrameControl(dc, button, DFC_SCROLL, DFCS_SCROLLCOMBOBOX);
        text.right = button.left;
    }
    const std::wstring shown = m_list->GetCellText(node, column);
    // Next to a text the image stands at the left; alone it is centred. With text.left at 0 and a
    // width of 16, the image covers 4 to 20 and the text begins at 24.
    if (const Image* image = ImageOf(m_list->GetCellImage(node, column))) {
        const int width = Scaled(image->width);
        DrawCentered(dc, *image,
                     shown.empty() ? text
                                   : RECT{text.left + kMargin, text.top, text.left + kMargin + width, text.bottom});
        text.left += kMargin + width;
    }
    text.left += kMargin;
    text.right -= kMargin;
    const COLORREF color = m_list->GetCellForeColor(node, column);
    // In a disabled window grey wins over the cell's own colour.
    SetTextColor(dc, !IsEnabled()           ? GetSysColor(COLOR_GRAYTEXT)
                     : color == CLR_DEFAULT ? GetSysColor(COLOR_WINDOWTEXT)
                                            : color);
    DrawTextW(dc, shown, text, DT_SINGLELINE | DT_VCENTER | DT_NOPREFIX | m_list->GetColumn(column).trimming);
    if (HasFocus() && m_list->m_focus == VEQxCellPosition{node, column})
        DrawFocusRect(dc, {rect.left, rect.top, rect.right - 1, rect.bottom - 1});
}

// Fills the shape through the stock DC brush and pen, which need no deleting; the RestoreDC of the
// callers undoes the selection. With a size of 3 the downward one runs from x - 4 to x + 4 at y -
// 1, with its tip at y + 3.
void VEQxTreeListWindow::DrawTriangle(HDC dc, const RECT& rect, bool pointsDown) const
{
    const int size = Scaled(3), x = (rect.left + rect.right) / 2, y = (rect.top + rect.bottom) / 2;
    const POINT down[] = {{x - size - 1, y - size / 2}, {x + size + 1, y - size / 2}, {x, y + size}};
    const POINT right[] = {{x - size / 2, y - size - 1}, {x - size / 2, y + size + 1}, {x + size, y}};
    SelectObject(dc, GetStockObject(DC_BRUSH));
    SelectObject(dc, GetStockObject(DC_PEN));
    SetDCBrushColor(dc, GetSysColor(COLOR_GRAYTEXT));
    SetDCPenColor(dc, GetSysColor(COLOR_GRAYTEXT));
    Polygon(dc, pointsDown ? down : right, 3);
}
