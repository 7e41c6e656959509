/*
 * Shows the cells of the core in a window and turns mouse, keyboard and scroll messages into
 * changes of them. The headers stay in place, and m_first is the row and column drawn right after
 * them; CalcRectFromRowCol and HitTest both measure from it, one from cell to pixels and one back.
 * At most one editor window lies over a cell: BeginEditing opens it, and SetCurrentCell and
 * ResetCurrentCell pass through EndEditing, which can refuse. A press of the left button stores
 * its purpose in m_drag, moves act on it, and the release takes it away and decides whether it was
 * a click.
 */
#include "Grid/GridWnd.h"

#include "MFC/ComboBox.h"
#include "MFC/DC.h"
#include "MFC/Edit.h"
#include "Windows/Input.h"

namespace {

constexpr UINT kEditorId = 1;
// Posted by the window to itself in OnCommand and answered by OnEditorLostFocus.
constexpr UINT WM_EDITOR_LOST_FOCUS = WM_USER + 1;
constexpr int kMargin = 3;     // between a text and the sides of its cell
// FindBorder looks this far to both sides, so a border at x = 100 can be caught from 97 to 102.
constexpr int kNearBorder = 3; // pixels from which a border can be dragged
constexpr COLORREF kLineColor = RGB(200, 200, 200);

// What follows the first line that is shown, as far as there is room.
template <class Lines> uint32_t CountShown(const Lines& lines, uint32_t first, int room)
{
    // Counts lines that fit completely: with a room of 50 and lines of 20 it answers 2, as the
    // third would need 20 of the 10 left.
    uint32_t count = 0;
    for (uint32_t line = first; line <= lines.count && room >= lines.SizeOf(line); ++line, ++count)
        room -= lines.SizeOf(line);
    return count;
}

// The first line from which the last one is shown.
template <class Lines> uint32_t LastStart(const Lines& lines, int room)
{
    // Walks back from behind the last line and stops before the header. With 10 lines of 20 and a
    // room of 50, it goes from 11 to 10 to 9 and answers 9.
    uint32_t line = lines.count + 1;
    while (line > 1 && room >= lines.SizeOf(line - 1))
        room -= lines.SizeOf(--line);
    // If not even the last line fits, the line is still count + 1 and is brought back to the last
    // one. An empty grid gives 1, so the result can serve as the upper bound of a clamp that
    // starts at 1.
    return std::max(1u, std::min(line, lines.count));
}

} // namespace

IMPLEMENT_DYNCREATE(CGXGridWnd, CWnd)

BEGIN_MESSAGE_MAP(CGXGridWnd, CWnd)
ON_WM_PAINT()
ON_WM_ERASEBKGND()
ON_WM_SIZE()
ON_WM_SETFOCUS()
ON_WM_KILLFOCUS()
ON_WM_GETDLGCODE()
ON_WM_KEYDOWN()
ON_WM_CHAR()
ON_WM_LBUTTONDOWN()
ON_WM_LBUTTONDBLCLK()
ON_WM_MOUSEMOVE()
ON_WM_LBUTTONUP()
ON_WM_CAPTURECHANGED()
ON_WM_RBUTTONDOWN()
ON_WM_MOUSEWHEEL()
ON_WM_HSCROLL()
ON_WM_VSCROLL()
ON_MESSAGE(WM_EDITOR_LOST_FOCUS, OnEditorLostFocus)
END_MESSAGE_MAP()

CGXGridWnd::~CGXGridWnd()
{
    // With this set, EndEditing returns at once and OnCommand passes the editor's messages on, so
    // its end calls no OnEndEditing and posts nothing.
    m_isEndingEdit = true; // the editor goes without a word
}

BOOL CGXGridWnd::Create(DWORD style, const RECT& rect, CWnd* parent, UINT id)
{
    // WS_CLIPCHILDREN keeps OnPaint, which fills the whole client area, from painting over the
    // editor.
    return CWnd::Create({}, {}, style | WS_CLIPCHILDREN, rect, parent, id);
}

void CGXGridWnd::Initialize()
{
    // Without a window Redraw returns at once, so this has an effect only after Create.
    Redraw();
}

// --- Places ----------------------------------------------------------------------------------------------------------

CRect CGXGridWnd::CalcRectFromRowCol(uint32_t row, uint32_t column) const
{
    // Cells scrolled away before m_first have an empty rectangle, whereas those beyond the right
    // or lower edge still get their place outside the window. Headers pass the test since they
    // don't scroll.
    if (row > GetRowCount() || column > GetColCount() || (row && row < m_first.row) ||
        (column && column < m_first.column))
        return {};
    // With a header of 40, columns of 60 and column 3 as the first, column 5 begins at 40 + 2 * 60
    // = 160.
    const int left = column ? GetColWidth(0) + Columns().SizeOf(m_first.column, column) : 0;
    const int top = row ? GetRowHeight(0) + Rows().SizeOf(m_first.row, row) : 0;
    return {left, top, left + GetColWidth(column), top + GetRowHeight(row)};
}

std::optional<CGXCell> CGXGridWnd::HitTest(CPoint point) const
{
    // While the mouse is captured, its position can lie left of the window or above it.
    if (point.x < 0 || point.y < 0)
        return std::nullopt;
    const int width = GetColWidth(0), height = GetRowHeight(0);
    // These are optionals: a header is an engaged 0, so the test below asks whether a line was
    // found and not whether its number differs from 0.
    const auto column = point.x < width ? 0 : Columns().LineAt(point.x - width, m_first.column);
    const auto row = point.y < height ? 0 : Rows().LineAt(point.y - height, m_first.row);
    return column && row ? std::optional(CGXCell{*row, *column}) : std::nullopt;
}

// --- Scrolling -------------------------------------------------------------------------------------------------------

void CGXGridWnd::UpdateScrollBars()
{
    CRect client;
    GetClientRect(&client);
    // Positions are lines, not pixels. Windows lets the thumb go up to nMax - nPage + 1, so the
    // page is chosen to make that LastStart: 10 lines with LastStart 9 give a page of 2 and an end
    // at 10 - 2 + 1 = 9.
    const auto update = [&](int bar, const Lines& lines, uint32_t first, int room) {
        SCROLLINFO info;
        info.fMask = SIF_RANGE | SIF_PAGE | SIF_POS;
        info.nMin = 1;
        info.nMax = int(lines.count);
        info.nPage = std::max(1u, lines.count - LastStart(lines, room) + 1);
        info.nPos = int(first);
        SetScrollInfo(bar, &info);
    };
    update(SB_VERT, Rows(), m_first.row, client.Height() - GetRowHeight(0));
    update(SB_HORZ, Columns(), m_first.column, client.Width() - GetColWidth(0));
}

void CGXGridWnd::Redraw()
{
    if (!m_hWnd || GetParam()->isUpdateLocked)
        return;
    // Counts, sizes or the window may have changed, so the first cell is brought back into its
    // range. When it is in range already, ScrollTo does nothing, hence the scroll bars and the
    // editor are updated here too.
    ScrollTo(m_first);
    UpdateScrollBars();
    PlaceEditor();
    CRect changed;
    GetClientRect(&changed);
    constexpr int kFrame = 2; // of the selection, around its cells
    // The size of a drag is the old width minus the x of the press, so its negative is about where
    // the dragged column begins. A column from 100 to 160 caught at 160 has the size -100, and
    // drawing starts at 100 - 2 = 98. Rows work alike.
    if (m_drag && m_drag->isColumn && GetParam()->resizesSmartly)
        changed.left = -m_drag->size - kFrame;
    else if (m_drag && m_drag->isRow && GetParam()->resizesSmartly)
        changed.top = -m_drag->size - kFrame;
    InvalidateRect(&changed);
}

void CGXGridWnd::ScrollTo(CGXCell first)
{
    CRect client;
    GetClientRect(&client);
    // Callers may pass 0 or a line far beyond the end; the range is settled here for them.
    first.row = std::clamp(first.row, 1u, LastStart(Rows(), client.Height() - GetRowHeight(0)));
    first.column = std::clamp(first.column, 1u, LastStart(Columns(), client.Width() - GetColWidth(0)));
    if (first == m_first)
        return;
    // Set before the scroll bars are updated, because showing or hiding a bar can resize the
    // client area and come back here through OnSize and Redraw.
    m_first = first;
    UpdateScrollBars();
    PlaceEditor();
    Invalidate();
}

bool CGXGridWnd::ScrollCellInView(uint32_t row, uint32_t column)
{
    if (row > GetRowCount() || column > GetColCount())
        return false;
    CRect client;
    GetClientRect(&client);
    // A line before the first one becomes the first; otherwise the first one advances just until
    // the line fits. With rows of 20, a room of 50 and row 1 first, row 4 makes row 3 the first. A
    // line larger than the room ends up first itself, and a header changes nothing.
    const auto start = [](const Lines& lines, uint32_t first, uint32_t line, int room) {
        if (line && line < first)
            return line;
        while (first < line && lines.SizeOf(first, line + 1) > room)
            ++first;
        return first;
    };
    ScrollTo({start(Rows(), m_first.row, row, client.Height() - GetRowHeight(0)),
              start(Columns(), m_first.column, column, client.Width() - GetColWidth(0))});
    return true;
}

uint32_t CGXGridWnd::Scroll(int bar, UINT code, uint32_t first, const Lines& lines, int room) const
{
    // At least 1, so that paging goes on where a single line is larger than the window.
    const uint32_t page = std::max(1u, CountShown(lines, first, room));
    SCROLLINFO info;
    switch (code) {
    case SB_LINEUP:
        // May become 0, which ScrollTo raises to 1.
        return first - 1;
    case SB_LINEDOWN:
        return first + 1;
    case SB_PAGEUP:
        // Compared before subtracting, as the unsigned result would wrap to a huge line and
        // ScrollTo would jump to the end.
        return first > page ? first - page : 1;
    case SB_PAGEDOWN:
        return first + page;
    case SB_THUMBTRACK:
    case SB_THUMBPOSITION:
        // The position in the scroll message has just 16 bits; nTrackPos has 32, which large grids
        // need.
        GetScrollInfo(bar, &info);
        return uint32_t(info.nTrackPos);
    case SB_TOP:
        return 1;
    case SB_BOTTOM:
        return lines.count;
    }
    return first;
}

void CGXGridWnd::OnVScroll(UINT code, UINT, CWnd*)
{
    CRect client;
    GetClientRect(&client);
    ScrollTo({Scroll(SB_VERT, code, m_first.row, Rows(), client.Height() - GetRowHeight(0)), m_first.column});
}

void CGXGridWnd::OnHScroll(UINT code, UINT, CWnd*)
{
    CRect client;
    GetClientRect(&client);
    ScrollTo({m_first.row, Scroll(SB_HORZ, code, m_first.column, Columns(), client.Width() - GetColWidth(0))});
}

BOOL CGXGridWnd::OnMouseWheel(UINT, short delta, CPoint)
{
    constexpr int kNotch = 120, kRowsPerNotch = 3;
    // A notch away from the user has the delta 120 and goes 3 rows up. The row is signed here
    // because it can fall below 0 near the top, and it is raised to 1 before it becomes unsigned.
    const int row = int(m_first.row) - delta * kRowsPerNotch / kNotch;
    ScrollTo({uint32_t(std::max(1, row)), m_first.column});
    return TRUE;
}

void CGXGridWnd::OnSize(UINT type, int width, int height)
{
    CWnd::OnSize(type, width, height);
    Redraw();
}

// --- Drawing ---------------------------------------------------------------------------------------------------------

void CGXGridWnd::OnPaint()
{
    CPaintDC dc(this);
    CRect client;
    GetClientRect(&client);
    dc.FillSolidRect(client, GetSysColor(COLOR_APPWORKSPACE));
    dc.SetBkMode(TRANSPARENT);
    // Goes from the header straight to the first row shown: with m_first.row at 7 the rows are 0,
    // 7, 8 and so on. The columns below do the same.
    for (uint32_t row = 0; row <= GetRowCount(); row = row ? row + 1 : m_first.row) {
        if (CalcRectFromRowCol(row, 0).top >= client.bottom)
            break;
        for (uint32_t column = 0; column <= GetColCount(); column = column ? column + 1 : m_first.column) {
            const CRect rect = CalcRectFromRowCol(row, column);
            if (rect.left >= client.right)
                break;
            // Leaves out cells outside the area to be painted, which saves composing their styles.
            if (dc.RectVisible(rect))
                DrawCell(dc, {row, column}, rect);
        }
    }
}

void CGXGridWnd::DrawCell(CDC& dc, CGXCell cell, const CRect& rect) const
{
    CGXStyle style;
    ComposeStyleRowCol(cell.row, cell.column, style);
    const CGXGridParam& param = *GetParam();
    const bool isHeader = cell.row == 0 || cell.column == 0;
    const bool isSelected = GetSelection().Contains(cell);
    const bool isInverted = isSelected && !param.framesSelection;
    const int saved = dc.SaveDC();
    dc.IntersectClipRect(rect);
    dc.FillSolidRect(rect, isInverted ? GetSysColor(COLOR_HIGHLIGHT) : *style.interior);
    // The lines take the last pixels inside the cell, which is why editors are made one pixel
    // smaller. Headers have them regardless of the settings.
    if (param.displaysHorizontalLines || isHeader)
        dc.FillSolidRect(rect.left, rect.bottom - 1, rect.Width(), 1, kLineColor);
    if (param.displaysVerticalLines || isHeader)
        dc.FillSolidRect(rect.right - 1, rect.top, 1, rect.Height(), kLineColor);

    CRect text = rect;
    text.DeflateRect(kMargin, 0);
    if (style.control == CGXStyle::DropDown && *style.isEnabled) {
        CRect button = rect;
        button.left = std::max(rect.left, rect.right - GetSystemMetrics(SM_CXVSCROLL));
        text.right = button.left;
        dc.DrawFrameControl(button, DFC_SCROLL, DFCS_SCROLLCOMBOBOX);
    }
    CFont font;
    font.CreateFontIndirect(&style.font->GetLogFont());
    dc.SelectObject(&font);
    dc.SetTextColor(isInverted ? GetSysColor(COLOR_HIGHLIGHTTEXT) : *style.textColor);
    // DT_VCENTER works only together with DT_SINGLELINE, so a text of several lines starts at the
    // top instead.
    const bool hasLines = style.value->find(L'\n') != std::wstring::npos;
    dc.DrawText(*style.value, &text,
                DT_NOPREFIX | (isHeader ? DT_CENTER : DT_LEFT) | (hasLines ? 0 : DT_SINGLELINE | DT_VCENTER));

    if (isSelected && param.framesSelection) {
        // Only where the neighbour isn't selected.
        constexpr int kWidth = 2;
        const CGXRangeList& selection = GetSelection();
        const COLORREF color = GetSysColor(COLOR_HIGHLIGHT);
        // In row 0 the subtraction wraps to the highest number, a row outside the grid, and so the
        // header gets its upper edge. Column 0 works alike below.
        if (!selection.Contains({cell.row - 1, cell.column}))
            dc.FillSolidRect(rect.left, rect.top, rect.Width(), kWidth, color);
        if (!selection.Contains({cell.row + 1, cell.column}))
            dc.FillSolidRect(rect.left, rect.bottom - kWidth, rect.Width(), kWidth, color);
        if (!selection.Contains({cell.row, cell.column - 1}))
            dc.FillSolidRect(rect.left, rect.top, kWidth, rect.Height(), color);
        if (!selection.Contains({cell.row, cell.column + 1}))
            dc.FillSolidRect(rect.right - kWidth, rect.top, kWidth, rect.Height(), color);
    }
    if (GetCurrentCell() == cell && GetFocus() == this)
        dc.DrawFocusRect(rect);
    // Takes back the clipping and deselects the font before its object is destroyed.
    dc.RestoreDC(saved);
}

CSize CGXGridWnd::MeasureCell(CGXCell cell) const
{
    CGXStyle style;
    ComposeStyleRowCol(cell.row, cell.column, style);
    CClientDC dc(const_cast<CGXGridWnd*>(this));
    CFont font;
    font.CreateFontIndirect(&style.font->GetLogFont());
    CFont* old = dc.SelectObject(&font);
    CRect text;
    // DT_CALCRECT draws nothing but sets the rectangle to what the text takes up, line breaks
    // included.
    dc.DrawText(*style.value, &text, DT_NOPREFIX | DT_CALCRECT);
    dc.SelectObject(old);
    const int button = style.control == CGXStyle::DropDown ? GetSystemMetrics(SM_CXVSCROLL) : 0;
    // A text 50 wide needs 50 + 2 * 3 + 1 = 57, and a drop-down cell the width of its button more,
    // whether it is enabled or not.
    return {text.Width() + 2 * kMargin + button + 1, text.Height() + kMargin};
}

// --- Editing ---------------------------------------------------------------------------------------------------------

CWnd* CGXGridWnd::GetControl(uint32_t row, uint32_t column) const
{
    // m_edited keeps its value after an edit, so it means something only while there is an editor.
    return m_editor && m_edited == CGXCell{row, column} ? m_editor.get() : nullptr;
}

void CGXGridWnd::PlaceEditor()
{
    if (!m_editor)
        return;
    const CRect rect = CalcRectFromRowCol(m_edited.row, m_edited.column);
    m_editor->SetWindowPos(nullptr, rect.left, rect.top, rect.Width() - 1, rect.Height() - 1,
                           SWP_NOZORDER | SWP_NOACTIVATE);
}

bool CGXGridWnd::BeginEditing(uint32_t row, uint32_t column)
{
    if (GetControl(row, column))
        return true;
    CGXStyle style;
    ComposeStyleRowCol(row, column, style);
    // The order matters: a disabled cell changes nothing, then SetCurrentCell ends an edit
    // elsewhere, and OnStartEditing is asked last, when the cell is the current one.
    if (!*style.isEnabled || !SetCurrentCell(row, column) || !OnStartEditing(row, column))
        return false;
    // Comes before the rectangle is calculated, since scrolling moves the cell.
    ScrollCellInView(row, column);
    m_edited = {row, column};
    const CRect rect = CalcRectFromRowCol(row, column);
    if (style.control == CGXStyle::DropDown) {
        auto list = std::make_unique<CComboBox>();
        constexpr int kDropped = 200;
        // The height of a drop-down combo box includes its opened list, here 200 pixels below the
        // cell.
        list->Create(WS_CHILD | WS_VISIBLE | WS_VSCROLL | CBS_DROPDOWN | CBS_AUTOHSCROLL,
                     {rect.left, rect.top, rect.right - 1, rect.bottom + kDropped}, this, kEditorId);
        int start = 0;
        const CString choices = *style.choices;
        // Tokenize sets the start to -1 once no piece is left, so that is tested before a choice
        // is added. Empty lines between choices are skipped.
        for (CString choice = choices.Tokenize(L"\n", start); start >= 0; choice = choices.Tokenize(L"\n", start))
            list->AddString(choice);
        list->SetWindowText(*style.value);
        list->SetEditSel(0, -1);
        // Assigned after the text is filled in: without m_editor, OnCommand passes notifications
        // on, and the initial text doesn't reach OnModifyCell as a change. The same holds for the
        // edit below.
        m_editor = std::move(list);
    } else {
        auto edit = std::make_unique<CEdit>();
        edit->Create(WS_CHILD | WS_VISIBLE | ES_AUTOHSCROLL, {rect.left, rect.top, rect.right - 1, rect.bottom - 1},
                     this, kEditorId);
        edit->SetWindowText(*style.value);
        edit->SetSel(0, -1);
        m_editor = std::move(edit);
    }
    m_editor->SetFocus();
    return true;
}

bool CGXGridWnd::EndEditing(bool keep)
{
    // A call from within a running end, for example by an OnEndEditing override that sets the
    // current cell, succeeds at once instead of starting another.
    if (!m_editor || m_isEndingEdit)
        return true;
    m_isEndingEdit = true;
    const CGXCell cell = m_edited;
    if (keep) {
        CString text;
        m_editor->GetWindowText(text);
        // Happens before OnEndEditing, so that an override can look at the new content in the
        // cell.
        SetExpressionRowCol(cell.row, cell.column, text);
    }
    const bool ends = !keep || OnEndEditing(cell.row, cell.column);
    if (ends) {
        // IsChild is needed for the combo box, where the focus is in the edit inside it. If the
        // user has gone to another window, the grid doesn't take the focus back.
        const bool hadFocus = m_editor->IsChild(GetFocus()) || GetFocus() == m_editor.get();
        // m_editor is emptied first, so whatever the change of focus and the destruction call
        // finds no editor any more.
        const std::unique_ptr<CWnd> editor = std::move(m_editor);
        if (hadFocus)
            SetFocus();
        editor->DestroyWindow();
    }
    // Cleared before OnCanceledEditing, so that an override can begin and end another edit there.
    m_isEndingEdit = false;
    if (!keep)
        OnCanceledEditing(cell.row, cell.column);
    return ends;
}

BOOL CGXGridWnd::OnCommand(WPARAM wParam, LPARAM lParam)
{
    if (!m_editor || m_isEndingEdit || HWND(lParam) != m_editor->m_hWnd)
        return CWnd::OnCommand(wParam, lParam);
    const bool isList = dynamic_cast<CComboBox*>(m_editor.get()) != nullptr;
    const UINT code = HIWORD(wParam);
    // Notification codes are defined per kind of control, so the kind has to be known before they
    // are compared.
    if (isList ? code == CBN_KILLFOCUS : code == EN_KILLFOCUS) {
        PostMessage(WM_EDITOR_LOST_FOCUS); // the editor is still busy with it
    } else if (isList && code == CBN_SELCHANGE) {
        auto& list = static_cast<CComboBox&>(*m_editor);
        list.SetCurSel(list.GetCurSel()); // shows the choice at once, for whoever asks for the text
        OnModifyCell(m_edited.row, m_edited.column);
    } else if (isList ? code == CBN_EDITCHANGE : code == EN_CHANGE) {
        OnModifyCell(m_edited.row, m_edited.column);
    }
    return TRUE;
}

LRESULT CGXGridWnd::OnEditorLostFocus(WPARAM, LPARAM)
{
    // By the time the posted message arrives, the edit may be over or the focus back in the editor
    // or a child of it; neither ends anything here.
    if (m_editor && GetFocus() != m_editor.get() && !m_editor->IsChild(GetFocus()))
        EndEditing();
    return 0;
}

BOOL CGXGridWnd::PreTranslateMessage(MSG* message)
{
    if (m_editor && message->message == WM_KEYDOWN) {
        const UINT key = UINT(message->wParam);
        if (key == VK_ESCAPE || key == VK_RETURN || key == VK_TAB) {
            const bool isBack = GetKeyState(VK_SHIFT) < 0;
            // Enter goes one row down, Tab one column right and Shift+Tab one left; Escape stays.
            // If OnEndEditing refuses, the cell doesn't change either, but the key is still used
            // up.
            if (EndEditing(key != VK_ESCAPE) && key != VK_ESCAPE)
                Move(key == VK_RETURN, key == VK_TAB ? (isBack ? -1 : 1) : 0);
            return TRUE;
        }
    }
    return CWnd::PreTranslateMessage(message);
}

// --- The current cell and the selection ------------------------------------------------------------------------------

bool CGXGridWnd::SetCurrentCell(uint32_t row, uint32_t column)
{
    // Setting the cell that is being edited keeps its editor open.
    const bool isEdited = m_editor && m_edited == CGXCell{row, column};
    return (isEdited || EndEditing()) && CGXGridCore::SetCurrentCell(row, column);
}

bool CGXGridWnd::ResetCurrentCell()
{
    return EndEditing() && CGXGridCore::ResetCurrentCell();
}

CGXRange CGXGridWnd::RangeOf(CGXCell from, CGXCell to) const
{
    // A start in a header takes in whole lines: with 5 rows, from row 0, column 2 to row 3, column
    // 4 gives the rows 0 to 5 of the columns 2 to 4. The end being a header has no such effect.
    CGXRange range(std::min(from.row, to.row), std::min(from.column, to.column), std::max(from.row, to.row),
                   std::max(from.column, to.column));
    if (from.row == 0)
        range.bottom = GetRowCount();
    if (from.column == 0)
        range.right = GetColCount();
    return range;
}

void CGXGridWnd::Select(const CGXRange& range, bool isDragging, bool byKey)
{
    // Changes the selection before the range is used, so the range must not refer to an element of
    // it.
    SelectRange({0, 0, GetRowCount(), GetColCount()}, false);
    SelectRange(range);
    OnChangedSelection(&range, isDragging, byKey);
}

void CGXGridWnd::Move(int rows, int columns)
{
    const std::vector<CGXRange>& selected = GetSelection().ranges;
    const CGXCell from = GetCurrentCell().value_or(
        selected.empty() ? CGXCell{1, 1} : CGXCell{selected.front().top, selected.front().left});
    const auto move = [](uint32_t line, int by, uint32_t count) {
        // Calculated in 64 bits, so that row 3 minus kFar is a negative number that is raised to 1
        // and doesn't wrap. Without rows or columns both bounds are 0.
        return uint32_t(std::clamp<int64_t>(int64_t(line) + by, std::min(1u, count), count));
    };
    const CGXCell to{move(from.row, rows, GetRowCount()), move(from.column, columns, GetColCount())};
    if (SetCurrentCell(to.row, to.column))
        ScrollCellInView(to.row, to.column);
}

void CGXGridWnd::OnSetFocus(CWnd* old)
{
    CWnd::OnSetFocus(old);
    // The focus rectangle of the current cell is drawn only while the grid has the focus, so
    // gaining and losing it both repaint.
    Invalidate();
}

void CGXGridWnd::OnKillFocus(CWnd* next)
{
    CWnd::OnKillFocus(next);
    Invalidate();
}

UINT CGXGridWnd::OnGetDlgCode()
{
    // Otherwise a dialog would use the arrow keys to go between its controls. Tab isn't asked for
    // and still leaves the grid there.
    return DLGC_WANTARROWS | DLGC_WANTCHARS;
}

void CGXGridWnd::OnKeyDown(UINT key, UINT repeats, UINT flags)
{
    CRect client;
    GetClientRect(&client);
    const int page = int(std::max(1u, CountShown(Rows(), m_first.row, client.Height() - GetRowHeight(0))));
    // Meant to lie beyond the end of the grid; Move brings it back to the first or last line.
    constexpr int kFar = 1 << 30;
    const bool isWhole = GetKeyState(VK_CONTROL) < 0;
    switch (key) {
    case VK_UP:
        return Move(-1, 0);
    case VK_DOWN:
        return Move(1, 0);
    case VK_LEFT:
        return Move(0, -1);
    case VK_RIGHT:
        return Move(0, 1);
    case VK_PRIOR:
        return Move(-page, 0);
    case VK_NEXT:
        return Move(page, 0);
    case VK_HOME:
        return Move(isWhole ? -kFar : 0, -kFar);
    case VK_END:
        return Move(isWhole ? kFar : 0, kFar);
    case VK_F2:
        if (const auto& cell = GetCurrentCell())
            BeginEditing(cell->row, cell->column);
        return;
    }
    CWnd::OnKeyDown(key, repeats, flags);
}

void CGXGridWnd::OnChar(UINT character, UINT repeats, UINT flags)
{
    const auto& cell = GetCurrentCell();
    // Control characters, such as those of Enter and Backspace, begin no edit. The character goes
    // to the window with the focus because in a combo box that is the inner edit.
    if (character >= L' ' && cell && BeginEditing(cell->row, cell->column))
        GetFocus()->SendMessage(WM_CHAR, character, MAKELPARAM(repeats, flags)); // replaces the text
}

std::optional<CGXGridWnd::Drag> CGXGridWnd::FindBorder(CPoint point) const
{
    // The first point names the line that ends at the border, even when the mouse is slightly
    // behind it.
    const std::optional<CGXCell> cell = HitTest(point - CSize(kNearBorder, kNearBorder)),
                                 next = HitTest(point + CSize(kNearBorder, kNearBorder));
    if (!cell)
        return std::nullopt;
    // No next cell means the border of the last column. The size is chosen so that adding the
    // mouse's x gives the new width: 60 wide and caught at 160 makes -100, and at 175 the width is
    // 75.
    if (cell->row == 0 && GetParam()->IsTrackingColumns() && (!next || next->column != cell->column))
        return Drag{*cell, false, true, false, GetColWidth(cell->column) - point.x};
    if (cell->column == 0 && GetParam()->IsTrackingRows() && (!next || next->row != cell->row))
        return Drag{*cell, false, false, true, GetRowHeight(cell->row) - point.y};
    return std::nullopt;
}

bool CGXGridWnd::IsMovable(CGXCell header) const
{
    const bool isMovable = header.row == 0 ? header.column > 0 && GetParam()->IsMovingColumns()
                                           : header.column == 0 && GetParam()->IsMovingRows();
    // The header's line must be the whole selection, so one press selects it and a later one can
    // drag it.
    return isMovable && GetSelection().ranges == std::vector{RangeOf(header, header)};
}

bool CGXGridWnd::MoveTo(CGXCell header, CGXCell target)
{
    const bool isColumn = header.row == 0;
    // Just the column, or the row, of the target counts, so the line can be dropped on a cell as
    // well as on a header.
    const CGXCell place = isColumn ? CGXCell{0, target.column} : CGXCell{target.row, 0};
    if (place == header || !(isColumn ? MoveCol(header.column, place.column) : MoveRow(header.row, place.row)))
        return false;
    Select(RangeOf(place, place), false, false);
    return true;
}

void CGXGridWnd::OnLButtonDown(UINT keys, CPoint point)
{
    SetFocus();
    if (!EndEditing())
        return;
    m_drag = FindBorder(point);
    if (!m_drag) {
        const std::optional<CGXCell> cell = HitTest(point);
        if (!cell)
            return;
        const bool isHeader = cell->row == 0 || cell->column == 0;
        // A copy, because SetCurrentCell below changes the original while wasCurrent needs the
        // cell from before the press.
        const std::optional<CGXCell> current = GetCurrentCell();
        // Leaves m_drag empty, so the release isn't taken for a click.
        if (keys & MK_SHIFT && current) {
            Select(RangeOf(*current, *cell), false, false);
            return;
        }
        const bool isMove = IsMovable(*cell);
        // A header that can be moved keeps the selection as it is, since the press may begin its
        // move.
        if (isHeader && !isMove)
            Select(RangeOf(*cell, *cell), false, false);
        else if (!isHeader && SetCurrentCell(cell->row, cell->column))
            SelectRange({0, 0, GetRowCount(), GetColCount()}, false);
        m_drag = Drag{*cell, current == *cell, false, false, 0, isMove};
    }
    SetCapture();
}

void CGXGridWnd::OnMouseMove(UINT, CPoint point)
{
    if (!m_drag || m_drag->isMove)
        return;
    if (m_drag->isColumn) {
        // Calculated from the press and not from the last move, so going out and back gives the
        // same width. It can shrink to 0 but not below.
        SetColWidth(m_drag->cell.column, m_drag->cell.column, std::max(0, m_drag->size + point.x));
    } else if (m_drag->isRow) {
        SetRowHeight(m_drag->cell.row, m_drag->cell.row, std::max(0, m_drag->size + point.y));
    } else if (const std::optional<CGXCell> cell = HitTest(point)) {
        const CGXRange range = RangeOf(m_drag->cell, *cell);
        const std::vector<CGXRange>& selected = GetSelection().ranges;
        // Small movements within the pressed cell select nothing and leave it a click. Once
        // something is selected, the range follows the mouse back too, and an unchanged range
        // isn't reported again.
        if (*cell != m_drag->cell || !selected.empty())
            if (selected != std::vector{range})
                Select(range, true, false);
    }
}

void CGXGridWnd::OnLButtonUp(UINT keys, CPoint point)
{
    // Taken out before ReleaseCapture, which calls OnCaptureChanged and would clear it there.
    const std::optional<Drag> drag = std::exchange(m_drag, {});
    if (!drag)
        return;
    ReleaseCapture();
    const CGXCell cell = drag->cell;
    if (const std::optional<CGXCell> target = HitTest(point); drag->isMove && target && MoveTo(cell, *target))
        return;
    // A click needs press and release over the same cell. A movable header released where it was
    // pressed also gets here, as MoveTo answers false for it.
    if (drag->isColumn || drag->isRow || HitTest(point) != cell)
        return;
    // Asked again after the call, as an override may have changed the current cell; for a header
    // that isn't current, it prevents an edit.
    if (!OnLButtonClickedRowCol(cell.row, cell.column, keys, point) || GetCurrentCell() != cell)
        return;
    if (drag->wasCurrent || GetParam()->activation == CGXGridParam::ByFirstClick)
        BeginEditing(cell.row, cell.column);
}

void CGXGridWnd::OnCaptureChanged(CWnd* next)
{
    // Also when another window takes the capture: the drag ends, and a size reached so far stays.
    m_drag.reset();
    CWnd::OnCaptureChanged(next);
}

void CGXGridWnd::OnLButtonDblClk(UINT, CPoint point)
{
    // The second press of a double click arrives here instead of in OnLButtonDown, so there is no
    // m_drag and its release does nothing more.
    if (const std::optional<CGXCell> cell = HitTest(point))
        BeginEditing(cell->row, cell->column);
}

void CGXGridWnd::OnRButtonDown(UINT keys, CPoint point)
{
    SetFocus();
    // Neither the current cell nor the selection is changed here, and a refused end of the edit
    // drops the click.
    if (const std::optional<CGXCell> cell = HitTest(point); cell && EndEditing())
        OnRButtonClickedRowCol(cell->row, cell->column, keys, point);
}
