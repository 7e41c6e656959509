#include "Control/Picker/TGrid.h"

#include "MFC/DC.h"
#include "MFC/Menu.h"
#include "Windows/SystemColors.h"

const UINT QVxTGrid::SelChanging = RegisterWindowMessage(L"QVxTGridSelChanging");
const UINT QVxTGrid::SelChanged = RegisterWindowMessage(L"QVxTGridSelChanged");
const UINT QVxTGrid::IsEditable = RegisterWindowMessage(L"QVxTGridIsEditable");
const UINT QVxTGrid::ExtendMenu = RegisterWindowMessage(L"QVxTGridExtendMenu");
const UINT QVxTGrid::MenuCommand = RegisterWindowMessage(L"QVxTGridMenuCommand");

namespace {
const UINT kFocusLeft = RegisterWindowMessage(L"QVxTGEditEndEdit");
constexpr UINT kEditId = 256, kBrowseId = 257;
constexpr COLORREF kTreeColor = 0x7F7F7F, kSelectedColor = 0xFFFF00;

void FrameIn(CDC& dc, const CRect& rect, COLORREF color)
{
    CBrush brush(color);
    dc.FrameRect(rect, &brush);
}
} // namespace

BEGIN_MESSAGE_MAP(QVxTGrid, CListCtrl)
ON_WM_LBUTTONDOWN()
ON_WM_RBUTTONDOWN()
ON_WM_SIZE()
ON_WM_HSCROLL()
ON_WM_VSCROLL()
ON_REGISTERED_MESSAGE(kFocusLeft, OnFocusLeft)
END_MESSAGE_MAP()

// --- Cells and rows --------------------------------------------------------------------------------------------------

size_t QVxTGrid::Cell::AddSelection(const Selection& selection)
{
    m_selections.push_back(selection);
    if (m_position < 0)
        m_position = 0;
    return m_selections.size() - 1;
}

bool QVxTGrid::Cell::EnableSel(size_t index, bool enable)
{
    if (index >= m_selections.size())
        return false;
    m_selections[index].isEnabled = enable;
    return true;
}

void QVxTGrid::Cell::EnableAll(bool enable)
{
    for (Selection& selection : m_selections)
        selection.isEnabled = enable;
}

const QVxTGrid::Selection* QVxTGrid::Cell::GetSelection() const
{
    return m_position >= 0 && size_t(m_position) < m_selections.size() ? &m_selections[m_position] : nullptr;
}

void QVxTGrid::Cell::Invalidate() const
{
    m_row->Invalidate();
}

QVxTGrid::Cell& QVxTGrid::Row::AddCell()
{
    auto cell = std::make_unique<Cell>();
    cell->m_row = this;
    cell->m_column = static_cast<int>(m_cells.size()) + m_grid->FirstColumn();
    m_cells.push_back(std::move(cell));
    return *m_cells.back();
}

size_t QVxTGrid::Row::Index() const
{
    return size_t(std::ranges::find(m_grid->m_rows, this, &std::unique_ptr<Row>::get) - m_grid->m_rows.begin());
}

void QVxTGrid::Row::Invalidate() const
{
    if (const int item = m_grid->FindItem(*this); item >= 0)
        m_grid->Update(item);
}

// --- The grid --------------------------------------------------------------------------------------------------------

QVxTGrid::QVxTGrid(CWnd* parent) : m_folders(parent) {}

QVxTGrid::~QVxTGrid()
{
    DestroyEditCtrl(false);
}

BOOL QVxTGrid::PreCreateWindow(CREATESTRUCT& creation)
{
    creation.style |= LVS_REPORT | LVS_SINGLESEL | LVS_SHOWSELALWAYS | LVS_OWNERDRAWFIXED;
    return CListCtrl::PreCreateWindow(creation);
}

void QVxTGrid::PreSubclassWindow()
{
    CListCtrl::PreSubclassWindow();
    ModifyStyle(0, LVS_REPORT | LVS_SINGLESEL | LVS_SHOWSELALWAYS | LVS_OWNERDRAWFIXED);
}

void QVxTGrid::DefaultAppearance()
{
    m_indent = 16;
    SetRowHeight(20);
}

// The list asks for the height of its items when it hears of a new place.
void QVxTGrid::SetRowHeight(int height)
{
    m_rowHeight = height;
    CRect window;
    GetWindowRect(&window);
    WINDOWPOS place{m_hWnd, nullptr, 0, 0, window.Width(), window.Height(), SWP_NOMOVE | SWP_NOZORDER | SWP_NOACTIVATE};
    SendMessage(WM_WINDOWPOSCHANGED, 0, reinterpret_cast<LPARAM>(&place));
    Invalidate();
}

void QVxTGrid::ShowTree(bool show, int column)
{
    m_treeColumn = show ? column : -1;
    Invalidate();
}

void QVxTGrid::ShowVertHeader(bool show, int width)
{
    if (show && m_hasTitles)
        SetColumnWidth(0, width);
    else if (show)
        InsertColumn(0, L"", LVCFMT_LEFT, width);
    else if (m_hasTitles)
        DeleteColumn(0);
    m_hasTitles = show;
}

bool QVxTGrid::EnableColumnSpan(bool enable)
{
    return std::exchange(m_spansColumns, enable);
}

void QVxTGrid::SpanColumns()
{
    const int count = GetHeaderCtrl()->GetItemCount(), first = FirstColumn();
    if (count <= first)
        return;
    CRect client;
    GetClientRect(&client);
    const int width = (client.Width() - (first ? GetColumnWidth(0) : 0) - 1) / (count - first);
    for (int column = first; column < count; ++column)
        SetColumnWidth(column, width);
}

void QVxTGrid::ResizeColumns()
{
    CRect client;
    GetClientRect(&client);
    const int room = client.Width() - (m_hasTitles ? GetColumnWidth(0) : 0);
    const int count = GetHeaderCtrl() ? GetHeaderCtrl()->GetItemCount() : 0;
    int sum = 0;
    for (int column = FirstColumn(); column < count; ++column)
        sum += GetColumnWidth(column);
    if (sum == 0 || sum == room || room <= 0)
        return;
    SetRedraw(FALSE);
    for (int column = FirstColumn(); column < count; ++column)
        SetColumnWidth(column, GetColumnWidth(column) * room / sum);
    SetRedraw(TRUE);
}

// --- Rows ------------------------------------------------------------------------------------------------------------

QVxTGrid::Row& QVxTGrid::AddRow(const CString& title, Row* parent)
{
    auto row = std::make_unique<Row>();
    row->m_grid = this;
    row->m_parent = parent;
    row->m_title = title;
    auto place = m_rows.end();
    if (parent) {
        row->m_depth = parent->m_depth + 1;
        place = m_rows.begin() + ptrdiff_t(parent->Index()) + 1;
        while (place != m_rows.end() && (*place)->m_depth > parent->m_depth)
            ++place;
    }
    Row& added = **m_rows.insert(place, std::move(row));
    FillList();
    return added;
}

// Whoever still speaks of their cells forgets them.
void QVxTGrid::DeleteRows()
{
    DestroyEditCtrl(false);
    m_rows.clear();
    if (m_hWnd)
        DeleteAllItems();
}

bool QVxTGrid::IsShown(const Row& row) const
{
    for (const Row* above = row.m_parent; above; above = above->m_parent)
        if (!above->m_isExpanded)
            return false;
    return true;
}

bool QVxTGrid::HasChildren(const Row& row) const
{
    const Row* next = GetRow(row.Index() + 1);
    return next && next->m_parent == &row;
}

bool QVxTGrid::HasLaterSibling(const Row& row) const
{
    return std::any_of(m_rows.begin() + ptrdiff_t(row.Index()) + 1, m_rows.end(),
                       [&](const auto& each) { return each->m_parent == row.m_parent; });
}

void QVxTGrid::FillList()
{
    if (!m_hWnd)
        return;
    SetRedraw(FALSE);
    int item = 0;
    for (const auto& row : m_rows) {
        if (!IsShown(*row))
            continue;
        if (item == GetItemCount())
            InsertItem(item, L"");
        SetItemData(item++, reinterpret_cast<uintptr_t>(row.get()));
    }
    while (GetItemCount() > item)
        DeleteItem(item);
    SetRedraw(TRUE);
    ResizeColumns();
    Invalidate();
}

int QVxTGrid::FindItem(const Row& row) const
{
    int item = GetItemCount() - 1;
    while (item >= 0 && GetItemData(item) != reinterpret_cast<uintptr_t>(&row))
        --item;
    return item;
}

void QVxTGrid::ExpandRow(Row& row, bool expand)
{
    if (row.m_isExpanded == expand)
        return;
    const auto isBelow = [&row](const Row* each) {
        while (each && each != &row)
            each = each->m_parent;
        return each != nullptr;
    };
    if (m_editCell && !expand && m_editCell->m_row != &row && isBelow(m_editCell->m_row))
        DestroyEditCtrl(true);
    row.m_isExpanded = expand;
    FillList();
    PlaceEdit();
}

QVxTGrid::Cell* QVxTGrid::FindCellBeneath(CPoint point) const
{
    LVHITTESTINFO test;
    test.pt = point;
    SubItemHitTest(&test);
    const int number = test.iSubItem - FirstColumn();
    return test.iItem < 0 || number < 0
               ? nullptr
               : reinterpret_cast<const Row*>(GetItemData(test.iItem))->GetCell(size_t(number));
}

// --- Places ----------------------------------------------------------------------------------------------------------

CRect QVxTGrid::GetCellRect(int item, int column) const
{
    CRect rect;
    GetItemRect(item, &rect, LVIR_BOUNDS);
    for (int i = 0; i < column; ++i)
        rect.left += GetColumnWidth(i);
    rect.right = rect.left + GetColumnWidth(column);
    return rect;
}

CRect QVxTGrid::GetSignRect(const Row& row, const CRect& cell) const
{
    const int size = (std::min(m_indent, cell.Height()) / 2 - 1) | 1; // odd, so that it has a middle
    const CPoint middle(cell.left + m_indent * row.m_depth + m_indent / 2, (cell.top + cell.bottom) / 2);
    return {middle.x - size / 2, middle.y - size / 2, middle.x + size / 2 + 1, middle.y + size / 2 + 1};
}

// --- Drawing ---------------------------------------------------------------------------------------------------------

void QVxTGrid::DrawItem(DRAWITEMSTRUCT* draw)
{
    const auto* row = reinterpret_cast<const Row*>(GetItemData(int(draw->itemID)));
    if (!row)
        return;
    CDC& dc = *CDC::FromHandle(draw->hDC);
    const bool isSelected = GetItemState(int(draw->itemID), LVIS_SELECTED);
    constexpr UINT kText = DT_SINGLELINE | DT_VCENTER | DT_NOPREFIX | DT_END_ELLIPSIS;
    dc.SetBkMode(TRANSPARENT);
    if (m_hasTitles) {
        CRect title = GetCellRect(int(draw->itemID), 0);
        dc.DrawFrameControl(title, DFC_BUTTON, DFCS_BUTTONPUSH | (isSelected ? DFCS_PUSHED : 0u));
        dc.DrawText(row->m_title, &title, kText | DT_CENTER);
    }
    for (const auto& cell : row->m_cells) {
        const CRect place = GetCellRect(int(draw->itemID), cell->m_column);
        dc.FillSolidRect(place, isSelected ? kSelectedColor : cell->background);
        CRect text = place;
        text.left += 4;
        if (cell->m_column == m_treeColumn) {
            text.left += GetTextOffset(*row);
            DrawTree(dc, *row, place);
        }
        if (const Selection* selection = cell.get() == m_editCell ? nullptr : cell->GetSelection()) {
            CFont bold;
            if (cell->m_isBold) {
                LOGFONTW font;
                GetFont()->GetLogFont(&font);
                font.lfWeight = FW_SEMIBOLD;
                bold.CreateFontIndirect(&font);
            }
            CFont* const before = bold.m_hObject ? dc.SelectObject(&bold) : nullptr;
            dc.SetTextColor(cell->textColor);
            dc.DrawText(selection->value, &text, kText);
            if (before)
                dc.SelectObject(before);
        }
        FrameIn(dc, place, GetSysColor(COLOR_3DFACE));
    }
}

void QVxTGrid::DrawTree(CDC& dc, const Row& row, const CRect& cell) const
{
    const CRect sign = GetSignRect(row, cell);
    const CPoint middle((sign.left + sign.right) / 2, (sign.top + sign.bottom) / 2);
    const auto line = [&dc](int left, int top, int right, int bottom, COLORREF color) {
        dc.FillSolidRect(CRect(left, top, std::max(right, left + 1), std::max(bottom, top + 1)), color);
    };
    // From above down to the next sibling, also of the rows around this one.
    const bool hasSign = HasChildren(row);
    if (row.m_parent)
        line(middle.x, cell.top, 0, middle.y, kTreeColor);
    if (HasLaterSibling(row))
        line(middle.x, middle.y, 0, cell.bottom, kTreeColor);
    line(middle.x, middle.y, cell.left + GetTextOffset(row), 0, kTreeColor);
    for (const Row* above = row.m_parent; above; above = above->m_parent)
        if (HasLaterSibling(*above))
            line(cell.left + m_indent * above->m_depth + m_indent / 2, cell.top, 0, cell.bottom, kTreeColor);
    if (!hasSign)
        return;
    dc.FillSolidRect(sign, RGB(255, 255, 255));
    FrameIn(dc, sign, kTreeColor);
    line(sign.left + 2, middle.y, sign.right - 2, 0, 0);
    if (!row.m_isExpanded)
        line(middle.x, sign.top + 2, 0, sign.bottom - 2, 0);
}

// --- Changes ---------------------------------------------------------------------------------------------------------

bool QVxTGrid::CanChangeSelection(Cell& cell) const
{
    return GetParentOwner()->SendMessage(SelChanging, reinterpret_cast<WPARAM>(cell.m_row),
                                         reinterpret_cast<LPARAM>(&cell)) == 1;
}

// Once the current message is handled; not at all when the cell has gone by then.
void QVxTGrid::TellChanged(Cell& cell, UINT message, LPARAM value)
{
    JAxAsyncProvider::StartAsyncWorker(
        [owner = GetParentOwner()->m_hWnd, message, &cell, value] {
            if (IsWindow(owner))
                ::SendMessage(owner, message, reinterpret_cast<WPARAM>(&cell), value);
        },
        {&cell});
}

void QVxTGrid::OnLButtonDown(UINT keys, CPoint point)
{
    Cell* cell = FindCellBeneath(point);
    if (!cell) {
        CListCtrl::OnLButtonDown(keys, point);
        return;
    }
    Row& row = *cell->m_row;
    if (cell->m_column == m_treeColumn && HasChildren(row) &&
        GetSignRect(row, GetCellRect(FindItem(row), m_treeColumn)).PtInRect(point)) {
        ExpandRow(row, !row.m_isExpanded);
        return;
    }
    int kind = NotEditable;
    const bool mayEdit =
        cell->m_isEditable && cell->GetSelection() && CanChangeSelection(*cell) &&
        GetParentOwner()->SendMessage(IsEditable, reinterpret_cast<WPARAM>(&kind), reinterpret_cast<LPARAM>(cell)) == 1;
    if (cell != m_editCell)
        DestroyEditCtrl(true);
    CListCtrl::OnLButtonDown(keys, point);
    if (mayEdit && kind != NotEditable)
        BeginEdit(*cell, kind == OnlyText ? OnlyText : WithFolderButton);
}

// The last choice stands on top. What the owner adds has higher numbers.
void QVxTGrid::OnRButtonDown(UINT keys, CPoint point)
{
    CListCtrl::OnRButtonDown(keys, point);
    Cell* cell = FindCellBeneath(point);
    if (!cell || cell->m_popup == NoMenu)
        return;
    CMenu menu;
    menu.CreatePopupMenu();
    const bool hasChoices = cell->m_popup == SelectionMenu && CanChangeSelection(*cell);
    const size_t count = hasChoices ? cell->m_selections.size() : 0;
    for (size_t i = count; i-- > 0;) {
        const Selection& selection = cell->m_selections[i];
        menu.AppendMenu(MF_STRING | (int(i) == cell->m_position ? MF_CHECKED : 0u) |
                            (selection.isEnabled ? 0u : MF_GRAYED),
                        UINT(i), selection.menuText.IsEmpty() ? selection.value : selection.menuText);
    }
    GetParentOwner()->SendMessage(ExtendMenu, reinterpret_cast<WPARAM>(menu.m_hMenu), reinterpret_cast<LPARAM>(cell));
    if (menu.GetMenuItemCount() == 0)
        return;

    // Command 0 is a choice, too: only a command that comes tells it from none.
    struct Choice : CWnd
    {
        std::optional<UINT> command;
        BOOL OnCommand(WPARAM wParam, LPARAM) override
        {
            command = LOWORD(wParam);
            return TRUE;
        }
    } choice;
    choice.CreateEx(0, AfxRegisterWndClass(0), L"", WS_CHILD, CRect(), this, 0);
    const uint64_t serial = GetSerial();
    ClientToScreen(&point);
    menu.TrackPopupMenu(TPM_RIGHTBUTTON | TPM_NONOTIFY, point.x, point.y, &choice);
    PumpMessages();
    if (!SerialNumber::IsAlive(serial) || !choice.command)
        return;
    if (*choice.command < count) {
        cell->m_position = int(*choice.command);
        cell->Invalidate();
        TellChanged(*cell, SelChanged);
    } else
        TellChanged(*cell, MenuCommand, *choice.command);
}

// --- Editing ---------------------------------------------------------------------------------------------------------

void QVxTGrid::BeginEdit(Cell& cell, EEditKind kind)
{
    m_editCell = &cell;
    m_edit.Create(WS_CHILD | WS_BORDER | ES_AUTOHSCROLL, CRect(), this, kEditId);
    m_edit.SetFont(GetFont());
    if (kind == WithFolderButton)
        m_browse.Create(L"...", WS_CHILD | WS_VISIBLE, CRect(), this, kBrowseId);
    m_edit.SetWindowText(cell.GetSelection()->value);
    PlaceEdit();
    m_edit.SetSel(0, -1);
    m_edit.SetFocus();
    cell.Invalidate();
}

void QVxTGrid::PlaceEdit()
{
    if (!m_editCell)
        return;
    const int item = FindItem(*m_editCell->m_row), top = GetTopIndex();
    const bool isVisible = item >= top && item <= top + GetCountPerPage();
    CRect place = isVisible ? GetCellRect(item, m_editCell->m_column) : CRect();
    if (m_editCell->m_column == m_treeColumn)
        place.left += GetTextOffset(*m_editCell->m_row);
    if (m_browse.m_hWnd) {
        const int width = 2 * GetSystemMetrics(SM_CXEDGE) + 16;
        m_browse.MoveWindow(CRect(place.right - width, place.top, place.right, place.bottom));
        m_browse.ShowWindow(isVisible ? SW_SHOW : SW_HIDE);
        place.right -= width;
    }
    m_edit.MoveWindow(place);
    m_edit.ShowWindow(isVisible ? SW_SHOW : SW_HIDE);
}

void QVxTGrid::DestroyEditCtrl(bool commit)
{
    Cell* cell = std::exchange(m_editCell, nullptr); // the focus leaves with the edit
    if (!cell)
        return;
    CString text;
    m_edit.GetWindowText(text);
    m_edit.DestroyWindow();
    if (m_browse.m_hWnd)
        m_browse.DestroyWindow();
    if (commit) {
        cell->m_selections[size_t(cell->m_position)].value = text;
        TellChanged(*cell, SelChanged);
    }
    cell->Invalidate();
}

BOOL QVxTGrid::PreTranslateMessage(MSG* message)
{
    const bool isEnd = message->wParam == VK_RETURN || message->wParam == VK_ESCAPE;
    if (m_editCell && message->message == WM_KEYDOWN && isEnd) {
        DestroyEditCtrl(message->wParam == VK_RETURN);
        SetFocus();
        return TRUE;
    }
    return CListCtrl::PreTranslateMessage(message);
}

BOOL QVxTGrid::OnCommand(WPARAM wParam, LPARAM lParam)
{
    if (LOWORD(wParam) == kBrowseId && HIWORD(wParam) == BN_CLICKED)
        BrowseFolder();
    else if (LOWORD(wParam) == kEditId && HIWORD(wParam) == EN_KILLFOCUS && m_editCell)
        PostMessage(kFocusLeft);
    return CListCtrl::OnCommand(wParam, lParam);
}

LRESULT QVxTGrid::OnFocusLeft(WPARAM, LPARAM)
{
    const CWnd* focus = GetFocus();
    const bool isStillHere = focus && (focus == &m_edit || focus == &m_browse);
    if (m_editCell && !isStillHere && !m_folders.m_hWnd)
        DestroyEditCtrl(true);
    return 0;
}

void QVxTGrid::BrowseFolder()
{
    const QVxBrowseFolderDlg::EResult result = m_folders.Browse();
    if (result == QVxBrowseFolderDlg::Busy || !m_editCell)
        return;
    if (result == QVxBrowseFolderDlg::Chosen) {
        m_editCell->m_selections[size_t(m_editCell->m_position)].value = m_folders.GetPath();
        m_edit.SetWindowText(m_folders.GetPath());
        TellChanged(*m_editCell, SelChanged);
    }
    m_edit.SetFocus();
}

BOOL QVxTGrid::OnNotify(WPARAM wParam, LPARAM lParam, LRESULT* result)
{
    const BOOL isHandled = CListCtrl::OnNotify(wParam, lParam, result);
    if (reinterpret_cast<const NMHDR*>(lParam)->code == HDN_ITEMCHANGED)
        PlaceEdit();
    return isHandled;
}

void QVxTGrid::OnSize(UINT type, int width, int height)
{
    CListCtrl::OnSize(type, width, height);
    if (m_spansColumns)
        SpanColumns();
    PlaceEdit();
}

void QVxTGrid::OnHScroll(UINT code, UINT position, CWnd* bar)
{
    CListCtrl::OnHScroll(code, position, bar);
    PlaceEdit();
}

void QVxTGrid::OnVScroll(UINT code, UINT position, CWnd* bar)
{
    CListCtrl::OnVScroll(code, position, bar);
    PlaceEdit();
}
