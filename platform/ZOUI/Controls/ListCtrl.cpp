#include "ZOUI/Controls/ListCtrl.h"

#include "MFC/Button.h"
#include "MFC/ComboBox.h"
#include "MFC/DC.h"
#include "Pravik/UIMagnifier.h"
#include "Windows/Controls/ControlClasses.h"
#include "Windows/Drawing/SystemColors.h"
#include "Windows/Input.h"
#include "ZOUI/UIUtil.h"

static constexpr UINT WM_EDITOR_LOST_FOCUS = WM_USER + 0x3E1; // posted: where the focus goes is known later

IMPLEMENT_DYNAMIC(ZOxListCtrl, CListCtrl)

BEGIN_MESSAGE_MAP(ZOxListCtrl, CListCtrl)
ON_WM_CREATE()
ON_WM_DESTROY()
ON_WM_LBUTTONDOWN()
ON_WM_LBUTTONDBLCLK()
ON_WM_CHAR()
ON_WM_SETFOCUS()
ON_WM_HSCROLL()
ON_WM_VSCROLL()
ON_MESSAGE(LVM_DELETEITEM, OnRowsChange)
ON_MESSAGE(LVM_DELETEALLITEMS, OnRowsChange)
ON_MESSAGE(LVM_SORTITEMS, OnRowsChange)
ON_MESSAGE(LVM_SORTITEMSEX, OnRowsChange)
ON_MESSAGE(WM_EDITOR_LOST_FOCUS, OnEditorLostFocus)
END_MESSAGE_MAP()

// --- Making --------------------------------------------------------------------------------------------------------

BOOL ZOxListCtrl::PreCreateWindow(CREATESTRUCT& creation)
{
    m_isBeingCreated = true;
    creation.style |= LVS_OWNERDRAWFIXED;
    return CListCtrl::PreCreateWindow(creation);
}

int ZOxListCtrl::OnCreate(CREATESTRUCT* creation)
{
    const int result = CListCtrl::OnCreate(creation);
    m_isBeingCreated = false;
    if (result == 0)
        Prepare();
    return result;
}

// A list of a dialog is there already: it asks now how high its rows are.
void ZOxListCtrl::PreSubclassWindow()
{
    CListCtrl::PreSubclassWindow();
    if (m_isBeingCreated)
        return;
    ModifyStyle(0, LVS_OWNERDRAWFIXED);
    WINDOWPOS unchanged;
    unchanged.flags = SWP_NOMOVE | SWP_NOSIZE | SWP_NOZORDER;
    SendMessage(WM_WINDOWPOSCHANGED, 0, LPARAM(&unchanged));
    Prepare();
}

void ZOxListCtrl::Prepare()
{
    SetExtendedStyle(GetExtendedStyle() | LVS_EX_FULLROWSELECT); // a click on any cell is one on the row
    Initialize();
}

void ZOxListCtrl::OnDestroy()
{
    EndEditCell(FALSE);
    CListCtrl::OnDestroy();
}

// --- Columns, rows and cells ---------------------------------------------------------------------------------------

int ZOxListCtrl::InsertColumnWithScalingWidth(int index, const CString& title, int width, int format)
{
    const auto* magnifier = QOxQojUIMagnifier::Get();
    return InsertColumn(index, title, format, magnifier->Scale(width, QOxQojUIMagnifier::Horizontal));
}

void ZOxListCtrl::InsertColumnsWithScalingWidth(std::initializer_list<std::pair<CString, int>> titlesAndWidths)
{
    for (const auto& [title, width] : titlesAndWidths)
        InsertColumnWithScalingWidth(GetColumnCount(), title, width);
}

void ZOxListCtrl::SetActiveRow(int row)
{
    SetItemState(-1, 0, LVIS_SELECTED | LVIS_FOCUSED);
    if (row < 0 || row >= GetItemCount())
        return;
    SetItemState(row, LVIS_SELECTED | LVIS_FOCUSED, LVIS_SELECTED | LVIS_FOCUSED);
    SetSelectionMark(row);
    EnsureVisible(row, FALSE);
}

CRect ZOxListCtrl::GetCellRect(int row, int column) const
{
    CRect row0, header;
    if (!GetItemRect(row, row0, LVIR_BOUNDS) || !GetHeaderCtrl()->GetItemRect(column, header))
        return {};
    GetHeaderCtrl()->MapWindowPoints(const_cast<ZOxListCtrl*>(this), header);
    return {header.left, row0.top, header.right, row0.bottom};
}

// --- Editing -------------------------------------------------------------------------------------------------------

LRESULT ZOxListCtrl::NotifyParent(NMHDR& header, int code) const
{
    header = {m_hWnd, static_cast<uintptr_t>(GetDlgCtrlID()), code};
    return GetParent()->SendMessage(WM_NOTIFY, header.idFrom, LPARAM(&header));
}

bool ZOxListCtrl::GetEditingCell(Cell& cell) const
{
    cell = m_editing;
    return IsEditing();
}

// Who goes from cell to cell by the keyboard sees what he edits.
static void ScrollToCell(ZOxListCtrl& list, int row, int column)
{
    if ((list.GetStyle() & LVS_TYPEMASK) != LVS_REPORT)
        return;
    const CRect cell = list.GetCellRect(row, column);
    CRect client;
    list.GetClientRect(client);
    if (cell.left < 0)
        list.Scroll({cell.left, 0});
    else if (cell.right > client.right)
        list.Scroll({std::min(cell.left, cell.right - client.right), 0});
}

bool ZOxListCtrl::BeginEditCell(int row, int column, const MSG* message)
{
    EndEditCell(TRUE);
    if (row < 0 || row >= GetItemCount())
        return false;
    const bool isForSelection =
        GetItemState(row, LVIS_SELECTED) && GetSelectedCount() > 1 && column >= 0 && CanEditMultipleRows(column);
    if (isForSelection)
        SetItemState(row, LVIS_FOCUSED, LVIS_FOCUSED);
    else
        SetActiveRow(row);
    m_column = column;
    if (column < 0)
        return false;
    ScrollToCell(*this, row, column);

    NMLISTCELLEDITOR ask;
    ask.iItem = row;
    ask.iSubItem = column;
    if (!NotifyParent(ask.hdr, LCN_GETCELLEDITOR))
        return false;
    m_ownedEditor = std::move(ask.ownedEditor);
    m_editor = m_ownedEditor ? m_ownedEditor.get() : ask.editor;
    m_editorWindow = ask.window ? ask.window : m_editor ? m_editor->Hwnd() : nullptr;
    if (!m_editorWindow)
        return false;
    if (!m_editor) {
        m_ownedEditor = std::make_unique<ZOxListCellEditor>(CWnd::FromHandle(m_editorWindow));
        m_editor = m_ownedEditor.get();
    }
    m_editing = {row, column};
    ShowEditor(m_editor, GetCellRect(row, column));
    RedrawItems(row, row);

    if (message && m_editorWindow && m_editor->IsSingleClickActivated()) {
        CPoint point = PointOf(message->lParam);
        MapWindowPoints(CWnd::FromHandle(m_editorWindow), &point, 1);
        ::SendMessage(m_editorWindow, message->message, message->wParam, MAKELPARAM(point.x, point.y));
    }
    return true;
}

void ZOxListCtrl::ShowEditor(ZOxListCellEditor* editor, const RECT& rect)
{
    // Buttons tell of the focus only when they are asked to.
    if (GetClassName(editor->Hwnd()) == WC_BUTTON)
        editor->Wnd()->ModifyStyle(0, BS_NOTIFY);
    ::SetWindowPos(editor->Hwnd(), HWND_TOP, rect.left, rect.top, 0, 0, SWP_NOSIZE | SWP_SHOWWINDOW);
    editor->SetFocus();
}

void ZOxListCtrl::EndEditCell(BOOL keep)
{
    if (!m_editorWindow || m_isEndingEdit)
        return;
    m_isEndingEdit = true;
    const HWND list = m_hWnd;
    const bool hadFocus = ::GetFocus() == m_editorWindow || ::IsChild(m_editorWindow, ::GetFocus());
    NMLISTCELLRELEASE release;
    release.isKept = keep;
    release.window = m_editorWindow;
    const bool isHandled = NotifyParent(release.hdr, LCN_RELEASECELLEDITOR) != 0;
    if (!IsWindow(list)) // whoever took the value has closed the dialog
        return;
    if (!isHandled && keep)
        SetItemText(m_editing.row, m_editing.column, CString(::GetWindowText(release.window)));
    ::ShowWindow(release.window, SW_HIDE);
    m_editorWindow = nullptr;
    m_editor = nullptr;
    m_ownedEditor.reset();
    m_isEndingEdit = false;
    if (const int row = std::exchange(m_editing, {}).row; row < GetItemCount())
        RedrawItems(row, row);
    if (hadFocus)
        SetFocus();
}

// The next cell that has an editor, in the row and then in those after it; or those before.
bool ZOxListCtrl::EditNext(Cell from, int step)
{
    const int columns = GetColumnCount();
    for (int place = from.row * columns + from.column + step; place >= 0 && place < GetItemCount() * columns;
         place += step)
        if (BeginEditCell(place / columns, place % columns))
            return true;
    SetActiveRow(from.row);
    return false;
}

bool ZOxListCtrl::HandleKeyDown(UINT key)
{
    if (!IsEditing())
        return key == VK_F2 && EditNext({std::max(GetActiveRow(), 0), m_column < 0 ? -1 : m_column - 1}, 1);
    const Cell edited = m_editing;
    switch (key) {
    case VK_ESCAPE:
        EndEditCell(FALSE);
        return true;
    case VK_RETURN:
        EndEditCell(TRUE);
        return true;
    case VK_TAB:
        EditNext(edited, GetKeyState(VK_SHIFT) < 0 ? -1 : 1);
        return true;
    case VK_UP:
    case VK_DOWN: {
        if (m_editor->IsSelection() || dynamic_cast<CComboBox*>(CWnd::FromHandle(m_editorWindow)))
            return false;
        const int row = edited.row + (key == VK_UP ? -1 : 1);
        if (row >= 0 && row < GetItemCount())
            BeginEditCell(row, edited.column);
        return true;
    }
    default:
        return false;
    }
}

BOOL ZOxListCtrl::PreTranslateMessage(MSG* message)
{
    return (message->message == WM_KEYDOWN && HandleKeyDown(static_cast<UINT>(message->wParam))) ||
           CListCtrl::PreTranslateMessage(message);
}

// The first click on a row makes it active, a further one edits the cell.
void ZOxListCtrl::OnLButtonDown(UINT keys, CPoint point)
{
    EndEditCell(TRUE);
    LVHITTESTINFO hit;
    hit.pt = point;
    const int row = SubItemHitTest(&hit);
    const bool isExtending = keys & (MK_SHIFT | MK_CONTROL);
    const bool wasSelected = row >= 0 && GetItemState(row, LVIS_SELECTED);
    const bool isForSelection = wasSelected && GetSelectedCount() > 1 && CanEditMultipleRows(hit.iSubItem);
    if (row < 0 || isExtending) {
        CListCtrl::OnLButtonDown(keys, point);
        return;
    }
    const NMLISTCELLEDITOR display = AskForDisplay(row, hit.iSubItem);
    const ZOxListCellEditor* editor = display.ownedEditor ? display.ownedEditor.get() : display.editor;
    const bool isEdited = wasSelected || (editor && editor->IsSingleClickActivated());
    if (!isForSelection)
        CListCtrl::OnLButtonDown(keys, point);
    const MSG click = *GetCurrentMessage();
    m_column = hit.iSubItem;
    if (isEdited && IsWindow(m_hWnd))
        BeginEditCell(row, hit.iSubItem, &click);
}

void ZOxListCtrl::OnLButtonDblClk(UINT keys, CPoint point)
{
    const HWND list = m_hWnd;
    CListCtrl::OnLButtonDblClk(keys, point);
    LVHITTESTINFO hit;
    hit.pt = point;
    if (IsWindow(list) && SubItemHitTest(&hit) >= 0)
        BeginEditCell(hit.iItem, hit.iSubItem);
}

// What can't be typed into the cell leads to the next row that begins so.
void ZOxListCtrl::OnChar(UINT character, UINT repeats, UINT flags)
{
    if (character > L' ' && BeginEditCell(GetActiveRow(), GetTypedColumn()))
        GetFocus()->SendMessage(WM_CHAR, character, MAKELPARAM(repeats, flags));
    else
        CListCtrl::OnChar(character, repeats, flags);
}

void ZOxListCtrl::OnSetFocus(CWnd* old)
{
    if (IsEditing() && !m_isEndingEdit)
        m_editor->SetFocus();
    else
        CListCtrl::OnSetFocus(old);
}

void ZOxListCtrl::OnHScroll(UINT code, UINT position, CWnd* bar)
{
    EndEditCell(TRUE);
    CListCtrl::OnHScroll(code, position, bar);
}

void ZOxListCtrl::OnVScroll(UINT code, UINT position, CWnd* bar)
{
    EndEditCell(TRUE);
    CListCtrl::OnVScroll(code, position, bar);
}

// Afterwards the edited cell would be another one.
LRESULT ZOxListCtrl::OnRowsChange(WPARAM, LPARAM)
{
    const MSG message = *GetCurrentMessage();
    EndEditCell(FALSE);
    return DefWindowProc(message.message, message.wParam, message.lParam);
}

BOOL ZOxListCtrl::OnCommand(WPARAM wParam, LPARAM lParam)
{
    const UINT code = HIWORD(wParam);
    const bool isFocusLost = code == EN_KILLFOCUS || code == CBN_KILLFOCUS || code == BN_KILLFOCUS;
    if (isFocusLost && m_editorWindow && lParam == LPARAM(m_editorWindow))
        PostMessage(WM_EDITOR_LOST_FOCUS, 0, lParam);
    return CListCtrl::OnCommand(wParam, lParam);
}

// The edit goes on while the editor has a window of its own in front, such as a message box.
LRESULT ZOxListCtrl::OnEditorLostFocus(WPARAM, LPARAM editor)
{
    const HWND focus = ::GetFocus();
    const bool isInside = focus == m_hWnd || ::IsChild(m_hWnd, focus);
    const bool isInDialog = GetAncestor(focus, GA_ROOT) == GetAncestor(m_hWnd, GA_ROOT);
    if (editor == LPARAM(m_editorWindow) && !isInside && isInDialog && !DelegateEditorKillFocus())
        EndEditCell(TRUE);
    return 0;
}

BOOL ZOxListCtrl::OnNotify(WPARAM wParam, LPARAM lParam, LRESULT* result)
{
    const int code = reinterpret_cast<const NMHDR*>(lParam)->code;
    if (code == HDN_BEGINTRACK || code == HDN_DIVIDERDBLCLICK || code == HDN_ITEMCLICK)
        EndEditCell(TRUE);
    return CListCtrl::OnNotify(wParam, lParam, result);
}

// --- Drawing -------------------------------------------------------------------------------------------------------

void ZOxListCtrl::MeasureItem(MEASUREITEMSTRUCT* measure)
{
    measure->itemHeight = _GetItemHeight();
}

int ZOxListCtrl::_GetItemHeight()
{
    return ZOxUIUtil::AverageCharHeight(this) + 4;
}

COLORREF ZOxListCtrl::GetFirstColumnBackgroundColor() const
{
    return GetSysColor(COLOR_3DFACE);
}

void ZOxListCtrl::DrawItem(DRAWITEMSTRUCT* draw)
{
    CDC* const dc = CDC::FromHandle(draw->hDC);
    dc->SetTextColor(GetSysColor(IsWindowEnabled() ? COLOR_WINDOWTEXT : COLOR_GRAYTEXT));
    dc->SetBkColor(GetSysColor(COLOR_WINDOW));
    DrawRow(dc, static_cast<int>(draw->itemID));
}

int ZOxListCtrl::DrawRow(CDC* dc, int row)
{
    CRect rect;
    if (!GetItemRect(row, rect, LVIR_BOUNDS) || !dc->RectVisible(rect))
        return 0;
    const int state = IsSelecting() && GetItemState(row, LVIS_SELECTED);
    for (int column = 0; column < GetColumnCount(); ++column)
        DrawCell(dc, GetCellRect(row, column), row, column, state);
    return 1;
}

NMLISTCELLEDITOR ZOxListCtrl::AskForDisplay(int row, int column) const
{
    NMLISTCELLEDITOR ask;
    ask.iItem = row;
    ask.iSubItem = column;
    if (!NotifyParent(ask.hdr, LCN_GETDISPLAYEDITOR))
        ask.editor = nullptr;
    return ask;
}

void ZOxListCtrl::DrawCell(CDC* dc, const RECT& rect, int row, int column, int state)
{
    const CString text = GetItemText(row, column);
    if (column == 0 && text.empty()) {
        DrawFirstCell(dc, row, row == GetActiveRow() ? EditableSymbol : NoSymbol);
        return;
    }
    const int saved = dc->SaveDC();
    dc->IntersectClipRect(rect);
    if (state)
        dc->SetTextColor(GetSysColor(COLOR_HIGHLIGHTTEXT));
    dc->FillSolidRect(rect, state ? GetSysColor(COLOR_HIGHLIGHT) : dc->GetBkColor());
    const COLORREF line = GetSysColor(COLOR_3DFACE);
    dc->FillSolidRect({rect.right - 1, rect.top, rect.right, rect.bottom}, line);
    dc->FillSolidRect({rect.left, rect.bottom - 1, rect.right, rect.bottom}, line);

    CRect inside(rect.left, rect.top, rect.right - 1, rect.bottom - 1);
    const NMLISTCELLEDITOR display = AskForDisplay(row, column);
    if (ZOxListCellEditor* editor = display.ownedEditor ? display.ownedEditor.get() : display.editor) {
        DrawEditorInCell(editor, dc, inside);
    } else {
        constexpr int kMargin = 4;
        inside.DeflateRect(kMargin, 0);
        dc->SetBkMode(TRANSPARENT);
        dc->DrawText(text, inside, DT_SINGLELINE | DT_VCENTER | DT_NOPREFIX | DT_END_ELLIPSIS);
    }
    if (m_editor && m_editing == Cell{row, column} && m_editor->DrawsFrame()) {
        CBrush frame(GetSysColor(COLOR_HIGHLIGHT));
        dc->FrameRect(rect, &frame);
    }
    dc->RestoreDC(saved);
}

void ZOxListCtrl::DrawEditorInCell(ZOxListCellEditor* editor, CDC* dc, const RECT& rect)
{
    editor->Display(dc, rect);
}

void ZOxListCtrl::DrawFirstCell(CDC* dc, int row, ESymbol symbol)
{
    const CRect cell = GetCellRect(row, 0);
    const int saved = dc->SaveDC();
    dc->FillSolidRect(cell, GetFirstColumnBackgroundColor());
    dc->FillSolidRect({cell.left, cell.bottom - 1, cell.right, cell.bottom}, GetSysColor(COLOR_3DSHADOW));
    if (symbol != NoSymbol) { // a triangle that points to the row, hollow when it is locked
        const CPoint middle = cell.CenterPoint();
        const COLORREF color = GetSysColor(COLOR_BTNTEXT);
        CPen pen(PS_SOLID, 1, color);
        CBrush brush(symbol == LockedSymbol ? GetFirstColumnBackgroundColor() : color);
        dc->SelectObject(&pen);
        dc->SelectObject(&brush);
        const POINT corners[] = {{middle.x - 2, middle.y - 4}, {middle.x + 2, middle.y}, {middle.x - 2, middle.y + 4}};
        dc->Polygon(corners, 3);
    }
    dc->RestoreDC(saved);
}
