/*
 * Shows pictures beside the text of list cells and edits cells in place, with a text box or combo
 * box chosen by the column's trait. A click on the row already active and selected starts a timer,
 * and a double click starts at once; both lead to BeginEditCell. OnGetCellEditor then supplies the
 * control that OnEditBegin made, and OnReleaseCellEditor writes the accepted text back. While
 * m_clickedAt is set, the edit counts as begun by the mouse. Work that must wait until a control
 * has finished its own message is posted, and checks first that the list is still alive.
 */
#include "WJ/GridListCtrlEx.h"

#include "MFC/DC.h"
#include "Windows/Drawing/SystemColors.h"
#include "Windows/Input.h"
#include "ZOUI/UIUtil.h"

namespace {
constexpr uintptr_t kClickTimer = 91;
constexpr UINT kEditId = 4083, kComboId = 4084;
constexpr int kPictureMargin = 3;
} // namespace

IMPLEMENT_DYNAMIC(CGridListCtrlEx, ZOxListCtrl)

BEGIN_MESSAGE_MAP(CGridListCtrlEx, ZOxListCtrl)
ON_WM_LBUTTONDOWN()
ON_WM_LBUTTONDBLCLK()
ON_WM_CONTEXTMENU()
ON_WM_TIMER()
ON_NOTIFY_REFLECT(LCN_GETCELLEDITOR, OnGetCellEditor)
ON_NOTIFY_REFLECT(LCN_RELEASECELLEDITOR, OnReleaseCellEditor)
ON_NOTIFY_REFLECT(LVN_BEGINLABELEDIT, OnBeginLabelEdit)
END_MESSAGE_MAP()

// --- Columns ---------------------------------------------------------------------------------------------------------

void CGridListCtrlEx::InsertHiddenLabelColumn()
{
    // Resets the traits to a single one for this column, so it has to come before any
    // InsertColumnTrait. From then on m_traits[column] describes the column of that number, the
    // first visible one being 1.
    InsertColumn(0, L"", LVCFMT_LEFT, 0);
    m_traits = {Trait()};
}

int CGridListCtrlEx::InsertColumnTrait(const CString& title, int width, EEditor editor,
                                       std::vector<std::wstring> choices)
{
    // Both lists grow at their ends together, which keeps trait and column numbers equal.
    m_traits.push_back({editor, std::move(choices)});
    return InsertColumnWithScalingWidth(GetColumnCount(), title, width);
}

void CGridListCtrlEx::SetCellMargin(double margin)
{
    m_cellMargin = margin;
    Remeasure();
}

BOOL CGridListCtrlEx::SetCellImage(int row, int column, int image)
{
    LVITEM item;
    item.mask = LVIF_IMAGE;
    item.iItem = row;
    item.iSubItem = column;
    item.iImage = image;
    return SetItem(&item);
}

void CGridListCtrlEx::Remeasure()
{
    // A list view measures its rows anew when it handles this message. The flags say that nothing
    // has moved, so only the row height changes.
    WINDOWPOS unchanged;
    unchanged.flags = SWP_NOMOVE | SWP_NOSIZE | SWP_NOZORDER;
    SendMessage(WM_WINDOWPOSCHANGED, 0, LPARAM(&unchanged));
    Invalidate();
}

int CGridListCtrlEx::_GetItemHeight()
{
    // The margin is a factor, not pixels: text 17 high beside a picture 32 high with a margin of
    // 1.5 gives 48. The first picture speaks for all, as an image list has one size. Fractions are
    // cut off.
    int height = ZOxListCtrl::_GetItemHeight();
    IMAGEINFO info;
    if (CImageList* images = GetImageList(LVSIL_SMALL); images && images->GetImageInfo(0, &info))
        height = std::max<int>(height, info.rcImage.bottom - info.rcImage.top);
    return static_cast<int>(height * m_cellMargin);
}

void CGridListCtrlEx::SetView(DWORD type)
{
    // An open editor or a waiting click belongs to the old layout, so both end before the style
    // changes.
    EndEditCell(TRUE);
    KillTimer(kClickTimer);
    ModifyStyle(LVS_TYPEMASK, type);
}

// --- Drawing ---------------------------------------------------------------------------------------------------------

int CGridListCtrlEx::GetPictureWidth(int row, int column) const
{
    LVITEM item;
    item.mask = LVIF_IMAGE;
    item.iItem = row;
    item.iSubItem = column;
    IMAGEINFO info;
    const CImageList* images = GetImageList(LVSIL_SMALL);
    // 0 means no picture, and DrawCell relies on that to skip its second half. A picture 16 wide
    // gives 16 + 2 * 3 = 22.
    if (!images || !GetItem(&item) || item.iImage < 0 || !images->GetImageInfo(item.iImage, &info))
        return 0;
    return info.rcImage.right - info.rcImage.left + 2 * kPictureMargin;
}

void CGridListCtrlEx::DrawCell(CDC* dc, const RECT& rect, int row, int column, int state)
{
    // Columns of no width, such as the hidden label column, have nothing to draw.
    if (rect.right <= rect.left)
        return;
    const int width = GetPictureWidth(row, column);
    // The base draws the text in what is left beside the picture.
    ZOxListCtrl::DrawCell(dc, {rect.left + width, rect.top, rect.right, rect.bottom}, row, column, state);
    if (!width)
        return;
    LVITEM item;
    item.mask = LVIF_IMAGE;
    item.iItem = row;
    item.iSubItem = column;
    GetItem(&item);
    CImageList* images = GetImageList(LVSIL_SMALL);
    IMAGEINFO info;
    images->GetImageInfo(item.iImage, &info);
    const int height = info.rcImage.bottom - info.rcImage.top;
    // The strip behind the picture stops one pixel short of the bottom, where the next fill draws
    // the line between rows. An unselected cell takes the background colour that the dc has after
    // the base has drawn.
    dc->FillSolidRect({rect.left, rect.top, rect.left + width, rect.bottom - 1},
                      state ? GetSysColor(COLOR_HIGHLIGHT) : dc->GetBkColor());
    dc->FillSolidRect({rect.left, rect.bottom - 1, rect.left + width, rect.bottom}, GetSysColor(COLOR_3DFACE));
    // Centred in height: in a row from 0 to 48, a picture 32 high starts at 8.
    images->Draw(*dc, item.iImage, {rect.left + kPictureMargin, (rect.top + rect.bottom - height) / 2}, ILD_NORMAL);
}

// --- Mouse -----------------------------------------------------------------------------------------------------------

ZOxListCtrl::Cell CGridListCtrlEx::CellFromPoint(CPoint point) const
{
    LVHITTESTINFO hit;
    hit.pt = point;
    if (SubItemHitTest(&hit) < 0)
        return {};
    // Icons have no subitems, so a hit on one counts as its name column.
    return {hit.iItem, IsIconView() ? GetNameColumn() : hit.iSubItem};
}

void CGridListCtrlEx::OnLButtonDown(UINT keys, CPoint point)
{
    EndEditCell(TRUE);
    KillTimer(kClickTimer);
    const Cell cell = CellFromPoint(point);
    // Read before the base handles the click, which may itself select the row. Otherwise the first
    // click on a row would already start an edit.
    const bool wasChosen = cell.row >= 0 && cell.row == GetActiveRow() && GetItemState(cell.row, LVIS_SELECTED);
    const HWND list = m_hWnd;
    CListCtrl::OnLButtonDown(keys, point);
    // The click's handling may destroy the list, so the saved handle is tested before any member
    // is used.
    if (!IsWindow(list) || !wasChosen || !OnClickEditStart(cell.row, cell.column, point, false))
        return;
    m_clicked = cell;
    m_clickedAt = point;
    // Waits as long as a second click could still make this a double click, which then stops the
    // timer and starts the edit itself.
    SetTimer(kClickTimer, GetDoubleClickTime());
}

void CGridListCtrlEx::OnTimer(uintptr_t id)
{
    if (id != kClickTimer)
        return ZOxListCtrl::OnTimer(id);
    // A window timer repeats until it is killed.
    KillTimer(kClickTimer);
    // The user may have gone to another row or window during the wait; then the click is
    // forgotten.
    if (m_clicked.row == GetActiveRow() && GetFocus() == this)
        BeginEditCell(m_clicked.row, m_clicked.column);
    m_clickedAt.reset();
}

void CGridListCtrlEx::OnLButtonDblClk(UINT keys, CPoint point)
{
    KillTimer(kClickTimer);
    const HWND list = m_hWnd;
    CListCtrl::OnLButtonDblClk(keys, point);
    const Cell cell = IsWindow(list) ? CellFromPoint(point) : Cell();
    if (cell.row < 0 || !OnClickEditStart(cell.row, cell.column, point, true))
        return;
    // Set around BeginEditCell so that OnGetCellEditor passes the point on, and cleared so that a
    // later edit begun without the mouse gets none.
    m_clickedAt = point;
    BeginEditCell(cell.row, cell.column);
    m_clickedAt.reset();
}

void CGridListCtrlEx::OnContextMenu(CWnd* window, CPoint point)
{
    EndEditCell(TRUE);
    CPoint inside = point;
    ScreenToClient(&inside);
    Cell cell = CellFromPoint(inside);
    // The keyboard gives no position, so the menu opens at the middle of the active row's name
    // cell. GetEditRect works in client coordinates, the menu in screen ones.
    if (point == CPoint(-1, -1)) { // by the keyboard
        cell = {GetActiveRow(), GetNameColumn()};
        if (cell.row < 0)
            return;
        point = GetEditRect(cell.row, cell.column).CenterPoint();
        ClientToScreen(&point);
    }
    CRect header;
    GetHeaderCtrl()->GetWindowRect(header);
    if (!IsIconView() && header.PtInRect(point))
        return OnContextMenuHeader(window, point, cell.column);
    if (cell.row >= 0)
        OnContextMenuCell(window, point, cell.row, cell.column);
}

// --- Editing ---------------------------------------------------------------------------------------------------------

CRect CGridListCtrlEx::GetEditRect(int row, int column) const
{
    CRect place;
    if (IsIconView()) {
        GetItemRect(row, place, LVIR_LABEL);
        return place;
    }
    // A row from 100 to 148 with an editor 24 high gives 112 to 136; a lower row is used whole.
    place = GetCellRect(row, column); // in its middle, beside the picture
    place.left += GetPictureWidth(row, column);
    const int height = ZOxUIUtil::AverageCharHeight(const_cast<CGridListCtrlEx*>(this)) + 8;
    if (place.Height() > height) {
        place.top += (place.Height() - height) / 2;
        place.bottom = place.top + height;
    }
    return place;
}

// Icons have their own names, which nobody edits but this class.
void CGridListCtrlEx::OnBeginLabelEdit(NMHDR*, LRESULT* result)
{
    *result = TRUE;
}

void CGridListCtrlEx::OnGetCellEditor(NMHDR* header, LRESULT* result)
{
    auto& ask = *reinterpret_cast<NMLISTCELLEDITOR*>(header);
    CWnd* editor = nullptr;
    if (!IsIconView() || ask.iSubItem == GetNameColumn())
        editor =
            m_clickedAt ? OnEditBegin(ask.iItem, ask.iSubItem, *m_clickedAt) : OnEditBegin(ask.iItem, ask.iSubItem);
    // The own text box is handed over as an editor object, any other control by its window.
    // Without an editor neither is set.
    if (editor == &m_edit)
        ask.editor = &m_edit;
    else if (editor)
        ask.window = editor->m_hWnd;
    *result = 1;
}

void CGridListCtrlEx::ShowEditor(ZOxListCellEditor* editor, const RECT&)
{
    // The offered rectangle is ignored, because GetEditRect leaves the picture free.
    const Cell cell = GetCurrentCell();
    ZOxListCtrl::ShowEditor(editor, GetEditRect(cell.row, cell.column));
}

BOOL CGridListCtrlEx::OnClickEditStart(int, int column, CPoint, bool)
{
    // By default the column alone decides; row, point and kind of click don't matter.
    return column >= 0 && size_t(column) < m_traits.size() && m_traits[column].editor != NoEditor;
}

CWnd* CGridListCtrlEx::OnEditBegin(int row, int column, CPoint)
{
    return CGridListCtrlEx::OnEditBegin(row, column);
}

CWnd* CGridListCtrlEx::OnEditBegin(int row, int column)
{
    if (column < 0 || size_t(column) >= m_traits.size() || m_traits[column].editor == NoEditor)
        return nullptr;
    const Trait& trait = m_traits[column];
    const CString text = GetItemText(row, column);
    CRect place = GetEditRect(row, column);
    if (trait.editor == TextEditor) {
        // The same member serves each edit, so its former window has to go before Create makes a
        // new one.
        m_edit.DestroyWindow();
        m_edit.Create(WS_CHILD | WS_BORDER | ES_AUTOHSCROLL, place, this, kEditId);
        m_edit.SetFont(GetFont());
        m_edit.SetWindowText(text);
        m_edit.SetSel(0, -1);
        return &m_edit;
    }
    // The base's height is without the picture and the margin factor. The height of a combo box
    // includes its open list: 3 choices at 17 a line give 17 * 5 = 85.
    const int lineHeight = ZOxListCtrl::_GetItemHeight();
    place.bottom = place.top + lineHeight * (static_cast<int>(trait.choices.size()) + 2); // with its open list
    m_combo.DestroyWindow();
    m_combo.Create(WS_CHILD | WS_VSCROLL | CBS_AUTOHSCROLL |
                       (trait.editor == ListEditor ? CBS_DROPDOWNLIST : CBS_DROPDOWN),
                   place, this, kComboId);
    m_combo.SetFont(GetFont());
    for (const std::wstring& choice : trait.choices)
        m_combo.AddString(choice);
    // Text that is none of the choices gives -1, which clears the selection. That also empties the
    // edit field, so the free text is set afterwards.
    m_combo.SetCurSel(m_combo.FindStringExact(-1, text));
    if (trait.editor == ComboEditor) {
        m_combo.SetWindowText(text);
        m_combo.SetEditSel(0, -1);
    }
    m_isChoiceKept = true;
    return &m_combo;
}

BOOL CGridListCtrlEx::OnCommand(WPARAM wParam, LPARAM lParam)
{
    // Menu commands come with a zero lParam, which would equal the handle of a combo box that
    // doesn't exist.
    if (lParam && lParam == LPARAM(m_combo.m_hWnd)) {
        const UINT code = HIWORD(wParam);
        // Windows tells whether the choice was accepted or cancelled before it tells that the list
        // has closed. After a cancel the editor stays open.
        if (code == CBN_SELENDOK || code == CBN_SELENDCANCEL)
            m_isChoiceKept = code == CBN_SELENDOK;
        else if (code == CBN_CLOSEUP && m_isChoiceKept) // a choice is the answer; the box isn't done with it yet
            PostWork([this, serial = GetSerial(), combo = m_combo.m_hWnd] {
                // By now the list may be gone or a new combo box open; the serial is tested first
                // because the other test reads a member.
                if (SerialNumber::IsAlive(serial) && combo == m_combo.m_hWnd)
                    EndEditCell(TRUE);
            });
    }
    return ZOxListCtrl::OnCommand(wParam, lParam);
}

void CGridListCtrlEx::OnReleaseCellEditor(NMHDR* header, LRESULT* result)
{
    *result = 1;
    const auto& release = *reinterpret_cast<const NMLISTCELLRELEASE*>(header);
    const uint64_t serial = GetSerial();
    // Posted ahead of the early returns, so OnEditEnded follows dropped and unchanged edits too,
    // unless another edit is under way by then.
    PostWork([this, serial] {
        if (SerialNumber::IsAlive(serial) && !IsEditing())
            OnEditEnded();
    });
    Cell cell;
    if (!release.isKept || !GetEditingCell(cell))
        return;
    std::wstring text = ::GetWindowText(release.window);
    // Unchanged text is neither offered to OnEditComplete nor written.
    if (text == GetItemText(cell.row, cell.column))
        return;
    NMLVDISPINFO info;
    info.hdr = {m_hWnd, static_cast<uintptr_t>(GetDlgCtrlID()), LVN_ENDLABELEDIT};
    info.item.mask = LVIF_TEXT;
    info.item.iItem = cell.row;
    info.item.iSubItem = cell.column;
    // Points into the local text. OnEditComplete may put another pointer here, whose text must
    // still be valid when it is written below.
    info.item.pszText = text.data();
    info.item.cchTextMax = static_cast<int>(text.size());
    // A FALSE refuses the text. The handler may also destroy the list, so the serial is tested
    // before m_hWnd is read.
    if (!OnEditComplete(cell.row, cell.column, CWnd::FromHandle(release.window), &info) ||
        !SerialNumber::IsAlive(serial) || !m_hWnd)
        return;
    SetItemText(cell.row, cell.column, info.item.pszText);
    // Column 0 holds the item's own label, which the icon view shows, so it has to follow the
    // name.
    if (cell.column == GetNameColumn())
        SetItemText(cell.row, 0, info.item.pszText);
}

BOOL CGridListCtrlEx::OnEditComplete(int, int, CWnd*, NMLVDISPINFO*)
{
    // Accepts every text as it was entered.
    return TRUE;
}
