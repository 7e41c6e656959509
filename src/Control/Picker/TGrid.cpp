#include "Control/Picker/TGrid.h"

#include "Control/Picker/Resources.h"
#include "MFC/DC.h"
#include "MFC/Menu.h"
#include "Windows/Drawing/SystemColors.h"

const UINT QVxTGEdit::EndEdit = RegisterWindowMessage(L"QVxTGEditEndEdit");
const UINT QVxTGrid::SelChanging = RegisterWindowMessage(L"QVxTGridSelChanging");
const UINT QVxTGrid::SelChanged = RegisterWindowMessage(L"QVxTGridSelChanged");
const UINT QVxTGrid::IsEditable = RegisterWindowMessage(L"QVxTGridIsEditable");
const UINT QVxTGrid::ExtendMenu = RegisterWindowMessage(L"QVxTGridExtendMenu");
const UINT QVxTGrid::MenuCommand = RegisterWindowMessage(L"QVxTGridMenuCommand");
const UINT QVxTGrid::MenuShortCut = RegisterWindowMessage(L"QVxTGridMenuShortCut");

namespace {
constexpr UINT kEditId = 256, kBrowseId = 257;
constexpr int kTextMargin = 4;
constexpr UINT kText = DT_SINGLELINE | DT_VCENTER | DT_NOPREFIX;

// Keys in an open menu have no other way to the grid. Only one menu is open at a time.
const QVxTGrid* s_menuGrid = nullptr;
HHOOK s_menuHook = nullptr;

void Line(CDC& dc, int x, int y, int toX, int toY)
{
    dc.MoveTo(x, y);
    dc.LineTo(toX, toY);
}

void Outline(CDC& dc, const CRect& rect)
{
    const POINT corners[] = {
        rect.TopLeft(), {rect.right, rect.top}, rect.BottomRight(), {rect.left, rect.bottom}, rect.TopLeft()};
    dc.Polyline(corners, std::size(corners));
}

void Renew(CPen& pen, COLORREF color)
{
    pen.DeleteObject();
    pen.CreatePen(PS_SOLID, 1, color);
}

void Renew(CBrush& brush, COLORREF color)
{
    brush.DeleteObject();
    brush.CreateSolidBrush(color);
}

int WidthOf(CPen& pen)
{
    LOGPEN settings;
    return pen.GetLogPen(&settings) ? std::max(1, settings.lopnWidth) : 0;
}
} // namespace

void QVxHeaderCtrl::DrawItem(DRAWITEMSTRUCT* draw)
{
    constexpr int kLongest = 256;
    wchar_t title[kLongest] = {};
    HDITEM item;
    item.mask = HDI_TEXT;
    item.pszText = title;
    item.cchTextMax = kLongest;
    GetItem(int(draw->itemID), &item);

    CDC& dc = *CDC::FromHandle(draw->hDC);
    CRect place = draw->rcItem;
    dc.DrawFrameControl(place, DFC_BUTTON, DFCS_BUTTONPUSH | (draw->itemState & ODS_SELECTED ? DFCS_PUSHED : 0u));
    dc.SetBkMode(TRANSPARENT);
    const int saved = dc.SaveDC();
    dc.SelectStockObject(DEFAULT_GUI_FONT);
    if (CFont* font = GetParent()->GetFont())
        dc.SelectObject(font);
    dc.DrawText(std::wstring_view(title), &place, kText | DT_CENTER);
    dc.RestoreDC(saved);
}

// --- The edit of a cell ----------------------------------------------------------------------------------------------

BEGIN_MESSAGE_MAP(QVxTGEdit, CEdit)
ON_WM_CHAR()
ON_WM_KILLFOCUS()
ON_WM_GETDLGCODE()
END_MESSAGE_MAP()

void QVxTGEdit::OnChar(UINT character, UINT repeats, UINT flags)
{
    if (character == VK_RETURN || character == VK_ESCAPE)
        PostEnd(character == VK_RETURN ? Enter : Escape);
    else
        CEdit::OnChar(character, repeats, flags);
}

void QVxTGEdit::OnKillFocus(CWnd* next)
{
    CEdit::OnKillFocus(next);
    PostEnd(FocusLost);
}

// --- Cells and rows --------------------------------------------------------------------------------------------------

BEGIN_MESSAGE_MAP(QVxTGrid, CListCtrl)
ON_WM_CREATE()
ON_WM_LBUTTONDOWN()
ON_WM_RBUTTONDOWN()
ON_WM_SIZE()
ON_WM_HSCROLL()
ON_WM_VSCROLL()
ON_REGISTERED_MESSAGE(QVxTGEdit::EndEdit, OnEndEdit)
END_MESSAGE_MAP()

// Nobody speaks of it any more.
QVxTGrid::Cell::~Cell()
{
    if (!m_row)
        return;
    std::ranges::replace(m_row->m_cells, this, nullptr);
    QVxTGrid& grid = *m_row->m_grid;
    if (grid.m_editCell == this)
        grid.DestroyEditCtrl(true, false);
    if (grid.m_menuCell == this)
        grid.m_menuCell = nullptr;
}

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

QVxTGrid::Cell* QVxTGrid::Cell::GetNextCell() const
{
    return m_row ? m_row->GetCell(size_t(m_column)) : nullptr;
}

void QVxTGrid::Cell::Invalidate() const
{
    if (m_row)
        m_row->Invalidate();
}

QVxTGrid::Row::~Row()
{
    for (Cell* cell : m_cells)
        if (cell)
            cell->m_row = nullptr;
}

QVxTGrid::Cell& QVxTGrid::Row::AddCell(Cell* cell)
{
    if (!cell)
        cell = m_ownCells.emplace_back(std::make_unique<Cell>()).get();
    m_cells.push_back(cell);
    cell->m_row = this;
    cell->m_column = int(m_cells.size());
    return *cell;
}

void QVxTGrid::Row::Invalidate() const
{
    if (m_item >= 0 && m_grid->m_hWnd)
        m_grid->Update(m_item);
}

// --- The grid --------------------------------------------------------------------------------------------------------

QVxTGrid::QVxTGrid(CWnd* parent) : m_folders(parent)
{
    DefaultAppearance();
}

QVxTGrid::~QVxTGrid()
{
    Clean();
}

void QVxTGrid::Clean()
{
    DeleteRows();
    m_hasTitles = m_spansColumns = m_hasTree = false;
}

BOOL QVxTGrid::PreCreateWindow(CREATESTRUCT& creation)
{
    Clean();
    creation.style |= LVS_REPORT | LVS_SINGLESEL | LVS_SHOWSELALWAYS | LVS_OWNERDRAWFIXED;
    return CListCtrl::PreCreateWindow(creation);
}

void QVxTGrid::PreSubclassWindow()
{
    Clean();
    CListCtrl::PreSubclassWindow();
    ModifyStyle(0, LVS_REPORT | LVS_SINGLESEL | LVS_SHOWSELALWAYS | LVS_OWNERDRAWFIXED);
}

int QVxTGrid::OnCreate(CREATESTRUCT* creation)
{
    const int result = CListCtrl::OnCreate(creation);
    if (result != -1)
        SubclassHeaderCtrl();
    return result;
}

void QVxTGrid::SubclassHeaderCtrl()
{
    if (CHeaderCtrl* header = m_header.m_hWnd ? nullptr : GetHeaderCtrl())
        m_header.SubclassWindow(header->m_hWnd);
}

void QVxTGrid::DefaultAppearance()
{
    Renew(m_normalBrush, GetSysColor(COLOR_WINDOW));
    Renew(m_selectedBrush, 0xFFFF00);
    Renew(m_treePen, 0x7F7F7F);
    Renew(m_signPen, 0);
    Renew(m_separatorPen, 0);
    Renew(m_gridPen, GetSysColor(COLOR_3DFACE));
    m_indent = 16;
    SetRowHeight(20);
}

void QVxTGrid::SetRowHeight(int height)
{
    m_rowHeight = height;
    MeasureAgain();
}

// The list asks for the height of its items, and looks at its header, when it hears of a new place.
void QVxTGrid::MeasureAgain()
{
    if (!m_hWnd)
        return;
    CRect window;
    GetWindowRect(&window);
    WINDOWPOS place{m_hWnd,
                    nullptr,
                    0,
                    0,
                    window.Width(),
                    window.Height(),
                    SWP_NOMOVE | SWP_NOZORDER | SWP_NOACTIVATE | SWP_NOOWNERZORDER};
    SendMessage(WM_WINDOWPOSCHANGED, 0, reinterpret_cast<LPARAM>(&place));
    Invalidate();
    ReposEditCtrl();
}

void QVxTGrid::SetHeaderHeight(int height)
{
    if (!m_header.m_hWnd)
        return;
    constexpr int kTenthsOfPointsPerInch = 720;
    const int inch = CClientDC(&m_header).GetDeviceCaps(LOGPIXELSY);
    const int size = (height - 2 * GetSystemMetrics(SM_CYEDGE)) * kTenthsOfPointsPerInch / inch - 5;
    m_headerFont.DeleteObject();
    m_headerFont.CreatePointFont(std::max(10, size), L"MS Serif");
    m_header.SetFont(&m_headerFont);
    for (int i = 0; i < m_header.GetItemCount(); ++i) {
        HDITEM item;
        item.mask = HDI_FORMAT;
        m_header.GetItem(i, &item);
        item.fmt |= HDF_OWNERDRAW;
        m_header.SetItem(i, &item);
    }
    MeasureAgain();
}

// --- Columns ---------------------------------------------------------------------------------------------------------

void QVxTGrid::ShowTree(bool show, int column)
{
    m_hasTree = show;
    m_treeColumn = column;
    if (m_hWnd)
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
    const int count = GetHeaderCtrl() ? GetHeaderCtrl()->GetItemCount() : 0, first = m_hasTitles ? 1 : 0;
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
    const int count = GetHeaderCtrl() ? GetHeaderCtrl()->GetItemCount() : 0, first = m_hasTitles ? 1 : 0;
    CRect client;
    GetClientRect(&client);
    int room = client.Width() - (first ? GetColumnWidth(0) : 0);
    if (GetCountPerPage() <= GetItemCount() && !(GetStyle() & WS_VSCROLL))
        room -= GetSystemMetrics(SM_CXVSCROLL); // which comes with the next row
    int sum = 0;
    for (int column = first; column < count; ++column)
        sum += GetColumnWidth(column);
    if (sum == 0 || sum == room || room <= 0)
        return;
    SetRedraw(FALSE);
    for (int column = first; column < count; ++column)
        SetColumnWidth(column, GetColumnWidth(column) * room / sum);
    SetRedraw(TRUE);
    Invalidate();
}

// --- Rows ------------------------------------------------------------------------------------------------------------

QVxTGrid::Row& QVxTGrid::AddRow(const CString& title, Row* parent)
{
    auto added = std::make_unique<Row>();
    Row& row = *added;
    row.m_grid = this;
    row.m_parent = parent;
    row.m_title = title;
    row.m_depth = parent ? parent->m_depth + 1 : 0;
    row.m_ordinal = ++(parent ? parent->m_children : m_topRows);
    const size_t index = parent ? parent->m_index + 1 + size_t(parent->m_descendants) : m_rows.size();
    bool isShown = m_hWnd != nullptr;
    for (Row* above = parent; above; above = above->m_parent) {
        ++above->m_descendants;
        isShown = isShown && above->m_isExpanded;
    }
    m_rows.insert(m_rows.begin() + ptrdiff_t(index), std::move(added));
    if (isShown)
        row.m_item = 0;
    RecalcRows(index);
    if (isShown) {
        InsertItem(row.m_item, L"");
        SetItemData(row.m_item, reinterpret_cast<uintptr_t>(&row));
        ResizeColumns();
        ReposEditCtrl();
    }
    return row;
}

void QVxTGrid::RecalcRows(size_t first)
{
    int item = 0;
    for (size_t i = first; i-- > 0;)
        if (m_rows[i]->m_item >= 0) {
            item = m_rows[i]->m_item + 1;
            break;
        }
    for (size_t i = first; i < m_rows.size(); ++i) {
        m_rows[i]->m_index = i;
        if (m_rows[i]->m_item >= 0)
            m_rows[i]->m_item = item++;
    }
}

void QVxTGrid::DeleteRows()
{
    DestroyEditCtrl(true, false);
    m_menuCell = nullptr;
    if (m_hWnd && !m_rows.empty())
        DeleteAllItems();
    m_rows.clear();
    m_topRows = 0;
}

void QVxTGrid::ExpandRow(Row& row, bool expand)
{
    if (row.m_isExpanded == expand)
        return;
    const size_t first = row.m_index + 1, end = first + size_t(row.m_descendants);
    if (const Row* edited = m_editCell && !expand ? m_editCell->m_row : nullptr;
        edited && edited->m_index >= first && edited->m_index < end)
        DestroyEditCtrl(true, true);
    row.m_isExpanded = expand;
    if (row.m_item < 0)
        return;

    SetRedraw(FALSE);
    int item = row.m_item + 1;
    for (size_t i = first; i < end; ++i) {
        Row& below = *m_rows[i];
        const bool isShown = expand && below.m_parent->m_item >= 0 && below.m_parent->m_isExpanded;
        if (isShown) {
            InsertItem(item, L"");
            SetItemData(item, reinterpret_cast<uintptr_t>(&below));
        } else if (below.m_item >= 0)
            DeleteItem(item);
        below.m_item = isShown ? item++ : -1;
    }
    RecalcRows(first);
    SetRedraw(TRUE);
    Invalidate();
    ResizeColumns();
    ReposEditCtrl();
}

void QVxTGrid::InvalidateSelected()
{
    for (int i = GetNextItem(-1, LVNI_SELECTED); i >= 0; i = GetNextItem(i, LVNI_SELECTED))
        Update(i);
}

QVxTGrid::Cell* QVxTGrid::FindCellBeneath(CPoint point) const
{
    LVHITTESTINFO test;
    test.pt = point;
    SubItemHitTest(&test);
    return test.iItem < 0 || test.iSubItem < 1
               ? nullptr
               : reinterpret_cast<const Row*>(GetItemData(test.iItem))->GetCell(size_t(test.iSubItem - 1));
}

// --- Drawing ---------------------------------------------------------------------------------------------------------

CRect QVxTGrid::GetCellRect(int item, int column) const
{
    CRect rect;
    GetItemRect(item, &rect, LVIR_BOUNDS);
    for (int i = 0; i < column; ++i)
        rect.left += GetColumnWidth(i);
    rect.right = rect.left + GetColumnWidth(column);
    return rect;
}

CRect QVxTGrid::GetSignBox(const Row& row, const CRect& cell) const
{
    const int size = (std::min(m_indent, cell.Height()) / 2 - 1) | 1; // odd, so that it has a middle
    const CPoint middle(cell.left + m_indent * row.m_depth + m_indent / 2, cell.top + cell.Height() / 2);
    return {middle.x - size / 2 - 1, middle.y - size / 2 - 1, middle.x + size / 2 + 1, middle.y + size / 2 + 1};
}

void QVxTGrid::DrawItem(DRAWITEMSTRUCT* draw)
{
    const int item = int(draw->itemID);
    const auto* row = reinterpret_cast<const Row*>(GetItemData(item));
    if (!row)
        return;
    CDC& dc = *CDC::FromHandle(draw->hDC);
    const bool isSelected = GetItemState(item, LVIS_SELECTED);
    const int saved = dc.SaveDC();
    dc.SetBkMode(TRANSPARENT);
    if (m_hasTitles)
        DrawTitle(dc, *row, isSelected);
    for (const Cell* cell : row->m_cells) {
        if (!cell)
            continue;
        const CRect place = GetCellRect(item, cell->m_column);
        if (cell != m_editCell)
            DrawCell(dc, *cell, place, isSelected);
        if (m_hasTree && cell->m_column == m_treeColumn)
            DrawTree(dc, *row, place);
    }
    if (m_hasTree) {
        const CRect tree = GetCellRect(item, m_treeColumn);
        dc.SelectObject(&m_separatorPen);
        Line(dc, tree.left - 1, tree.top, tree.left - 1, tree.bottom);
        Line(dc, tree.right - 1, tree.top, tree.right - 1, tree.bottom);
    }
    dc.RestoreDC(saved);
}

// A button in the colour of the row.
void QVxTGrid::DrawTitle(CDC& dc, const Row& row, bool isSelected)
{
    CRect place = GetCellRect(row.m_item, 0);
    const CRect whole(CPoint(), place.Size());
    CDC memory;
    CBitmap bitmap;
    memory.CreateCompatibleDC(&dc);
    bitmap.CreateCompatibleBitmap(&dc, whole.Width(), whole.Height());
    CBitmap* const before = memory.SelectObject(&bitmap);
    memory.DrawFrameControl(whole, DFC_BUTTON, DFCS_BUTTONPUSH | (isSelected ? DFCS_PUSHED : 0u));
    dc.FillRect(place, isSelected ? &m_selectedBrush : &m_normalBrush);
    dc.BitBlt(place.left, place.top, whole.Width(), whole.Height(), &memory, 0, 0, SRCAND);
    memory.SelectObject(before);
    dc.SetTextColor(GetSysColor(COLOR_BTNTEXT));
    dc.DrawText(std::wstring_view(row.m_title), &place, kText | DT_CENTER);
}

void QVxTGrid::DrawCell(CDC& dc, const Cell& cell, const CRect& place, bool isSelected)
{
    dc.FillRect(place, isSelected ? &m_selectedBrush : &m_normalBrush);
    if (!isSelected) {
        CRect inner = place;
        inner.DeflateRect(WidthOf(m_gridPen), WidthOf(m_gridPen));
        dc.FillSolidRect(inner, cell.m_background);
        dc.SetBkMode(TRANSPARENT);
    }
    if (const Selection* selection = cell.GetSelection()) {
        CRect text = place;
        text.left += kTextMargin + (m_hasTree && cell.m_column == m_treeColumn ? GetTextOffset(*cell.m_row) : 0);
        CFont bold;
        if (cell.m_isBold) {
            const CFont* font = GetParent()->GetFont();
            LOGFONTW settings;
            (font ? font : dc.GetCurrentFont())->GetLogFont(&settings);
            settings.lfWeight = FW_SEMIBOLD;
            bold.CreateFontIndirect(&settings);
        }
        CFont* const before = bold.m_hObject ? dc.SelectObject(&bold) : nullptr;
        dc.SetTextColor(cell.m_textColor);
        dc.DrawText(std::wstring_view(selection->value), &text, kText);
        if (before)
            dc.SelectObject(before);
    }
    CRect border = place;
    border.OffsetRect(-1, -1);
    dc.SelectObject(&m_gridPen);
    Outline(dc, border);
}

void QVxTGrid::DrawTree(CDC& dc, const Row& row, const CRect& cell)
{
    const CRect box = GetSignBox(row, cell);
    const int x = (box.left + box.right) / 2, y = (box.top + box.bottom) / 2, textLeft = cell.left + GetTextOffset(row);
    dc.SelectObject(&m_treePen);
    for (const Row* above = row.m_parent; above; above = above->m_parent)
        if (above->HasLaterSibling()) {
            const int line = cell.left + m_indent * above->m_depth + m_indent / 2;
            Line(dc, line, cell.top, line, cell.bottom);
        }
    if (!row.HasSign()) {
        Line(dc, x, y, textLeft, y);
        Line(dc, x, cell.top, x, row.HasLaterSibling() ? cell.bottom : y);
        return;
    }
    Outline(dc, box);
    if (row.HasLaterSibling())
        Line(dc, x, box.bottom, x, cell.bottom);
    if (row.m_parent) {
        Line(dc, x, cell.top, x, box.top);
        Line(dc, box.right, y, textLeft, y);
    }
    const int gap = WidthOf(m_signPen) + 1;
    dc.SelectObject(&m_signPen);
    Line(dc, box.left + gap, y, box.right - gap + 1, y);
    if (!row.m_isExpanded)
        Line(dc, x, box.top + gap, x, box.bottom - gap + 1);
}

// --- What the owner says and hears -----------------------------------------------------------------------------------

bool QVxTGrid::CanChangeSelection(const Row& row, const Cell& cell) const
{
    return GetParentOwner()->SendMessage(SelChanging, reinterpret_cast<WPARAM>(&row),
                                         reinterpret_cast<LPARAM>(&cell)) == 1;
}

// Once the current message is handled; not at all when the cell has gone by then.
bool QVxTGrid::PostToOwner(Cell& cell, UINT message, LPARAM value)
{
    const CWnd* owner = GetParentOwner();
    if (!owner)
        return false;
    JAxAsyncProvider::StartAsyncWorker(
        [window = owner->m_hWnd, message, &cell, value] {
            if (IsWindow(window))
                ::SendMessage(window, message, reinterpret_cast<WPARAM>(&cell), value);
        },
        {&cell});
    return true;
}

bool QVxTGrid::PostSelChanged(Cell& cell)
{
    return PostToOwner(cell, SelChanged, 0);
}

QVxTGrid::EEditKind QVxTGrid::AskEditKind(Cell& cell) const
{
    if (!cell.m_isEditable || !cell.GetSelection())
        return NotEditable;
    const uint64_t serial = cell.m_serial.Get();
    int kind = NotEditable;
    if (!CanChangeSelection(*cell.m_row, cell) || !SerialNumber::IsAlive(serial) ||
        GetParentOwner()->SendMessage(IsEditable, reinterpret_cast<WPARAM>(&kind), reinterpret_cast<LPARAM>(&cell)) !=
            1)
        return NotEditable;
    return kind == NotEditable || kind == OnlyText ? EEditKind(kind) : WithFolderButton;
}

// --- Editing ---------------------------------------------------------------------------------------------------------

void QVxTGrid::OnLButtonDown(UINT keys, CPoint point)
{
    const uint64_t serial = GetSerial();
    Cell* const cell = FindCellBeneath(point);
    if (cell && m_hasTree && cell->m_column == m_treeColumn && cell->m_row->HasSign()) {
        Row& row = *cell->m_row;
        if (GetSignBox(row, GetCellRect(row.m_item, m_treeColumn)).PtInRect(point)) {
            ExpandRow(row, !row.m_isExpanded);
            return;
        }
    }
    const uint64_t asked = cell ? cell->m_serial.Get() : 0;
    const EEditKind kind = cell ? AskEditKind(*cell) : NotEditable;
    if (!SerialNumber::IsAlive(serial))
        return;
    if (kind != NotEditable)
        DestroyEditCtrl(false, true);
    CListCtrl::OnLButtonDown(keys, point);
    if (kind != NotEditable && SerialNumber::IsAlive(serial) && SerialNumber::IsAlive(asked) && cell->GetSelection())
        BeginEdit(*cell, kind);
}

void QVxTGrid::BeginEdit(Cell& cell, EEditKind kind)
{
    m_editCell = &cell;
    if (!m_edit.m_hWnd)
        m_edit.Create(WS_CHILD | WS_BORDER | ES_AUTOHSCROLL, CRect(), this, kEditId);
    m_edit.SetFont(GetFont());
    if (kind == OnlyText && m_browse.m_hWnd)
        m_browse.DestroyWindow();
    if (kind != OnlyText && !m_browse.m_hWnd) {
        m_browse.Create(L"", WS_CHILD | WS_VISIBLE | BS_ICON, CRect(), this, kBrowseId);
        m_browse.SetIcon(IDI_BROWSE_FOLDER);
    }
    m_edit.SetWindowText(cell.GetSelection()->value);
    ReposEditCtrl();
    m_edit.SetSel(0, -1);
    m_edit.SetFocus();
    cell.Invalidate();
}

bool QVxTGrid::GetEditCtrlRects(int item, int column, CRect* button, CRect* edit) const
{
    const int top = GetTopIndex();
    if (item < top || item > top + GetCountPerPage())
        return false;
    CRect place = GetCellRect(item, column);
    --place.top; // over the border
    if (m_hasTree && column == m_treeColumn)
        place.left += GetTextOffset(*reinterpret_cast<const Row*>(GetItemData(item)));
    if (button) {
        *button = place;
        button->left = place.right -= 2 * GetSystemMetrics(SM_CXEDGE) + 16;
    }
    if (edit)
        *edit = place;
    return true;
}

void QVxTGrid::ReposEditCtrl()
{
    if (!m_editCell || !m_edit.m_hWnd)
        return;
    CRect button, edit;
    const bool isVisible =
        GetEditCtrlRects(m_editCell->m_row->m_item, m_editCell->m_column, m_browse.m_hWnd ? &button : nullptr, &edit);
    if (isVisible)
        m_edit.MoveWindow(edit);
    m_edit.ShowWindow(isVisible ? SW_SHOW : SW_HIDE);
    if (!m_browse.m_hWnd)
        return;
    if (isVisible)
        m_browse.MoveWindow(button);
    m_browse.ShowWindow(isVisible ? SW_SHOW : SW_HIDE);
}

void QVxTGrid::DestroyEditCtrl(bool destroy, bool commit)
{
    Cell* const cell = std::exchange(m_editCell, nullptr); // the focus leaves with the edit
    if (cell && commit && cell->GetSelection()) {
        m_edit.GetWindowText(cell->m_selections[size_t(cell->m_position)].value);
        PostSelChanged(*cell);
    }
    if (cell)
        cell->Invalidate();
    if (!destroy)
        return;
    if (m_edit.m_hWnd)
        m_edit.DestroyWindow();
    if (m_browse.m_hWnd)
        m_browse.DestroyWindow();
}

BOOL QVxTGrid::PreTranslateMessage(MSG* message)
{
    const bool isEnd = message->wParam == VK_RETURN || message->wParam == VK_ESCAPE;
    if (m_editCell && message->message == WM_KEYDOWN && isEnd) {
        m_edit.PostEnd(message->wParam == VK_RETURN ? QVxTGEdit::Enter : QVxTGEdit::Escape);
        return TRUE;
    }
    return CListCtrl::PreTranslateMessage(message);
}

LRESULT QVxTGrid::OnEndEdit(WPARAM wParam, LPARAM lParam)
{
    if (!m_edit.m_hWnd || reinterpret_cast<HWND>(wParam) != m_edit.m_hWnd)
        return 0;
    const CWnd* focus = GetFocus();
    const bool isHere = focus && (focus == &m_edit || focus == &m_browse);
    if (lParam == QVxTGEdit::FocusLost && (isHere || m_folders.m_hWnd))
        return 0; // it came back, or looks for a folder
    DestroyEditCtrl(true, lParam != QVxTGEdit::Escape);
    if (isHere)
        SetFocus();
    return 0;
}

void QVxTGrid::BrowseFolder()
{
    const uint64_t serial = GetSerial();
    const QVxBrowseFolderDlg::EResult result = m_folders.Browse();
    if (!SerialNumber::IsAlive(serial) || result == QVxBrowseFolderDlg::Busy || !m_editCell)
        return;
    if (result == QVxBrowseFolderDlg::Chosen && m_editCell->GetSelection()) {
        m_editCell->m_selections[size_t(m_editCell->m_position)].value = m_folders.GetPath();
        m_edit.SetWindowText(m_folders.GetPath());
        PostSelChanged(*m_editCell);
    }
    m_edit.SetFocus();
}

// --- Menus -----------------------------------------------------------------------------------------------------------

// The last choice stands on top. What the owner adds has higher numbers.
void QVxTGrid::OnRButtonDown(UINT keys, CPoint point)
{
    const uint64_t serial = GetSerial();
    CListCtrl::OnRButtonDown(keys, point);
    Cell* const cell = SerialNumber::IsAlive(serial) ? FindCellBeneath(point) : nullptr;
    if (!cell || cell->m_popup == Cell::NoMenu || m_trackedMenu)
        return;
    m_menuCell = cell; // until it is deleted
    const bool hasChoices = cell->m_popup == Cell::SelectionMenu && CanChangeSelection(*cell->m_row, *cell);
    if (!SerialNumber::IsAlive(serial) || !m_menuCell)
        return;
    CMenu menu;
    menu.CreatePopupMenu();
    m_menuSelections = hasChoices ? cell->m_selections.size() : 0;
    for (size_t i = m_menuSelections; i-- > 0;) {
        const Selection& selection = cell->m_selections[i];
        menu.AppendMenu(MF_STRING | (int(i) == cell->m_position ? MF_CHECKED : 0u) |
                            (selection.isEnabled ? 0u : MF_GRAYED),
                        UINT(i), selection.menuText.IsEmpty() ? selection.value : selection.menuText);
    }
    GetParentOwner()->SendMessage(ExtendMenu, reinterpret_cast<WPARAM>(menu.m_hMenu), reinterpret_cast<LPARAM>(cell));
    if (!SerialNumber::IsAlive(serial))
        return;
    if (m_menuCell && menu.GetMenuItemCount() > 0) {
        m_trackedMenu = &menu;
        s_menuGrid = this;
        s_menuHook = SetWindowsHookEx(WH_MSGFILTER, &OnMenuKey, nullptr, GetCurrentThreadId());
        ClientToScreen(&point);
        menu.TrackPopupMenu(TPM_RIGHTBUTTON, point.x, point.y, this);
        UnhookWindowsHookEx(std::exchange(s_menuHook, nullptr));
        s_menuGrid = nullptr;
        if (!SerialNumber::IsAlive(serial))
            return;
        m_trackedMenu = nullptr;
        // The first choice has command 0: only a command that waits tells it from none.
        MSG command;
        if (PeekMessage(&command, m_hWnd, WM_COMMAND, WM_COMMAND, PM_REMOVE))
            SendMessage(WM_COMMAND, command.wParam, command.lParam);
    }
    if (SerialNumber::IsAlive(serial))
        m_menuCell = nullptr;
}

LRESULT QVxTGrid::OnMenuKey(int code, WPARAM wParam, LPARAM lParam)
{
    const auto* message = reinterpret_cast<const MSG*>(lParam);
    if (code != MSGF_MENU || message->message != WM_KEYDOWN || !s_menuGrid ||
        !s_menuGrid->GetParentOwner()->SendMessage(MenuShortCut, reinterpret_cast<WPARAM>(s_menuGrid), lParam))
        return CallNextHookEx(s_menuHook, code, wParam, lParam);
    ::SendMessage(message->hwnd, WM_CANCELMODE, 0, 0);
    return 1;
}

void QVxTGrid::OnMenuChoice(UINT command)
{
    Cell& cell = *std::exchange(m_menuCell, nullptr);
    if (command >= m_menuSelections) {
        PostToOwner(cell, MenuCommand, command);
    } else if (command < cell.m_selections.size()) {
        cell.m_position = int(command);
        cell.Invalidate();
        PostSelChanged(cell);
    }
}

// --- What its controls tell, and new places --------------------------------------------------------------------------

BOOL QVxTGrid::OnCommand(WPARAM wParam, LPARAM lParam)
{
    const bool isFromMenu = lParam == 0;
    if (isFromMenu && m_menuCell)
        OnMenuChoice(LOWORD(wParam));
    else if (!isFromMenu && LOWORD(wParam) == kBrowseId && HIWORD(wParam) == BN_CLICKED)
        BrowseFolder();
    else
        return CListCtrl::OnCommand(wParam, lParam);
    return TRUE;
}

BOOL QVxTGrid::OnNotify(WPARAM wParam, LPARAM lParam, LRESULT* result)
{
    const BOOL isHandled = CListCtrl::OnNotify(wParam, lParam, result);
    if (reinterpret_cast<const NMHDR*>(lParam)->code == HDN_ITEMCHANGED)
        ReposEditCtrl();
    return isHandled;
}

void QVxTGrid::OnSize(UINT type, int width, int height)
{
    CListCtrl::OnSize(type, width, height);
    if (m_spansColumns)
        SpanColumns();
    ReposEditCtrl();
}

void QVxTGrid::OnHScroll(UINT code, UINT position, CWnd* bar)
{
    CListCtrl::OnHScroll(code, position, bar);
    ReposEditCtrl();
}

void QVxTGrid::OnVScroll(UINT code, UINT position, CWnd* bar)
{
    CListCtrl::OnVScroll(code, position, bar);
    ReposEditCtrl();
}
