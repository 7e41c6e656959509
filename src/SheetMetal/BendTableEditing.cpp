// The bend table of the active thickness: the user types into its cells, pastes, and inserts and deletes rows and
// columns. Each edit goes into the page data at once.
#include "JAx/Message.h"
#include "SheetMetal/SheetMetalUnfoldStylePage.h"
#include "SheetMetal/Unfold/Resources.h"
#include "Windows/Input.h"
#include "Windows/System/Clipboard.h"
#include "Windows/Text/TypedNumber.h"
#include "WyKernel/UnitUtil.h"
#include "ZOUI/MenuContext.h"
#include "ZOUI/UIUtil.h"
#include "ZOUI/Util.h"

namespace {

// Elsewhere a node becomes a row of Numbers by adding 1, so this has to be -1 for the headings to
// be row 0.
constexpr int kHeaderRow = VEQxTreeListNodes::kNone;

// A table with its headings: radii in the first row, angles in the first column.
using Numbers = std::vector<std::vector<double>>;
using Texts = std::vector<std::vector<std::wstring>>;

// Radii 1 and 2 with the angle 90 give {0, 1, 2} and {90, a, b}, where a and b are the
// corrections. The 0 in the corner only fills the place, so that headings and cells share one set
// of indices.
Numbers ReadTable(const ZUxBendTableSheet& table)
{
    Numbers rows{{0}};
    rows[0].insert(rows[0].end(), table.GetRadii().begin(), table.GetRadii().end());
    for (size_t angle = 0; angle < table.GetAngles().size(); ++angle) {
        std::vector<double>& row = rows.emplace_back(1, table.GetAngles()[angle]);
        for (size_t radius = 0; radius < table.GetRadii().size(); ++radius)
            row.push_back(table.GetCell(angle, radius));
    }
    return rows;
}

// The reverse of ReadTable. It needs a first row with at least the corner, whose value is ignored.
// Thickness isn't part of the numbers, so the caller has to hand it over or it would be lost.
ZUxBendTableSheet MakeTable(const Numbers& rows, double thickness)
{
    ZUxBendTableSheet table;
    table.SetThickness(thickness);
    table.SetRadii({rows[0].begin() + 1, rows[0].end()});
    for (size_t row = 1; row < rows.size(); ++row) {
        table.AddAngle(rows[row][0]);
        // SetCell doesn't count the headings, hence 1 less in both directions.
        for (size_t column = 1; column < rows[row].size(); ++column)
            table.SetCell(row - 1, column - 1, rows[row][column]);
    }
    return table;
}

std::wstring WithoutUnit(const std::wstring& text, const std::wstring& unit)
{
    // Without a digit, point or comma find_last_of gives npos, which becomes 0 here, so the whole
    // text is tried as a unit. For "90 deg" the end is 2, and "90" remains.
    const size_t end = text.find_last_of(L"0123456789.,") + 1;
    KYxUnitComplex expected, given;
    const bool hasUnit =
        KYxUnitUtil::ParseUnit(unit, expected) && KYxUnitUtil::ParseUnit(text.substr(end), given) && given == expected;
    // A different unit is left in the text, so that it isn't silently read as the expected one.
    return hasUnit ? text.substr(0, end) : text;
}

// All lengths of the table have the same unit, and the angles in its first column are degrees: that may stand behind
// the number, but no other one. No cell has a comma for thousands.
std::optional<double> ReadNumber(std::wstring text, size_t column, const std::wstring& lengthUnit)
{
    text = WithoutUnit(text, column == 0 ? L"deg" : lengthUnit);
    const bool hasPoint = text.find(L'.') != std::wstring::npos;
    // "1,5" is read as 1.5, and "1,234" as 1.234. With a point or a second comma the text stays as
    // it is, and ReadTypedNumber decides.
    if (!hasPoint && std::ranges::count(text, L',') == 1)
        std::ranges::replace(text, L',', L'.');
    return ReadTypedNumber(text);
}

// Splits the clipboard text at line ends and tabs. Each row has at least one cell, which may be
// empty, so callers can use the first cell of any row. Without text there are no rows.
Texts ReadClipboardCells()
{
    std::wstring text = GetClipboardText();
    std::erase(text, L'\r');
    Texts rows;
    for (size_t start = 0; start < text.size();) {
        // The last line may lack its line end; npos is then cut down to the size. A line end that
        // closes the text adds no empty row, because the loop stops there.
        const size_t end = std::min(text.find(L'\n', start), text.size());
        std::vector<std::wstring>& row = rows.emplace_back(1);
        for (const wchar_t character : std::wstring_view(text).substr(start, end - start))
            if (character == L'\t')
                row.emplace_back();
            else
                row.back() += character;
        start = end + 1;
    }
    return rows;
}

// Empty when a cell isn't a number, or a row is longer or shorter than the first one. Nobody needs the corner of a
// table.
Numbers ReadNumbers(const Texts& cells, bool hasCorner, size_t firstColumn, const std::wstring& lengthUnit)
{
    Numbers rows;
    for (const std::vector<std::wstring>& texts : cells) {
        std::vector<double>& row = rows.emplace_back();
        for (const std::wstring& text : texts) {
            const bool isCorner = hasCorner && rows.size() == 1 && row.empty();
            // The size of the row so far is the index of this cell, and firstColumn shifts it to
            // where it will stand in the table. That decides between degrees and the length unit:
            // text pasted at column 2 has no angles.
            const std::optional<double> number = isCorner ? 0 : ReadNumber(text, firstColumn + row.size(), lengthUnit);
            if (!number)
                return {};
            row.push_back(*number);
        }
        // The first row is compared with itself and passes, which makes it the measure for the
        // others.
        if (row.size() != rows[0].size())
            return {};
    }
    return rows;
}

// Skips the corner. There must be a first row that isn't empty.
bool HasNegativeRadius(const Numbers& rows)
{
    return std::ranges::any_of(rows[0].begin() + 1, rows[0].end(), [](double radius) { return radius < 0; });
}

bool IsTableCopied(const Texts& cells, const std::wstring& lengthUnit)
{
    return cells.size() > 1 && cells[0].size() > 1 &&
           std::ranges::all_of(cells[0].begin() + 1, cells[0].end() - 1,
                               [&](const std::wstring& text) { return bool(ReadNumber(text, 1, lengthUnit)); });
}

void TellNothingToPaste()
{
    ZOxUIUtil::MessageBoxDummy(JAxUtil::LoadJAxMessage(MSG_BEND_NOTHING_TO_PASTE));
}

} // namespace

// --- Thicknesses -----------------------------------------------------------------------------------------------------

int QVxSheetMetalUnfoldStylePage::GetActiveSheetIndex() const
{
    const int row = m_thicknesses.m_hWnd ? m_thicknesses.GetActiveRow() : -1;
    // As size_t, -1 is larger than any count, so this one comparison also covers a missing window
    // and no active row.
    return size_t(row) < m_pageData.GetNumBendTableSheets() ? row : -1;
}

void QVxSheetMetalUnfoldStylePage::FillBendTable()
{
    CommitBendTableEdit(true, true); // which is of the table that was shown
    m_shownSheet = GetActiveSheetIndex();
    m_table.ShowTable(GetShownTable());
}

std::wstring QVxSheetMetalUnfoldStylePage::WithoutUnit(const std::wstring& text) const
{
    // The colons are needed, as this method hides the function of the same name.
    return ::WithoutUnit(text, m_pageData.GetBendTableUnit());
}

// Text in an open cell is stored first, while its own sheet is still shown. The new sheet starts
// with one angle, one radius and their correction, so there is something to click and to copy rows
// and columns from.
void QVxSheetMetalUnfoldStylePage::AddSheetForThickness(int, double thickness)
{
    CommitBendTableEdit(true, true);
    ZUxBendTableSheet table;
    table.SetThickness(thickness);
    table.AddRadius(0.03125);
    table.AddAngle(1);
    // Unlike SetCell, this takes the angle and the radius themselves, so both must have been
    // added.
    table.SetCorrection(1, 0.03125, 1.5);
    m_pageData.AddSheet(table);
}

void QVxSheetMetalUnfoldStylePage::SetSheetThickness(int row, double thickness)
{
    if (ZUxBendTableSheet* const table = m_pageData.GetBendTableSheet(size_t(row)))
        table->SetThickness(thickness);
}

// Typed text is dropped here, not committed. The table is emptied before the sheet is deleted, so
// that neither the list nor m_shownSheet refers to a sheet that is gone.
void QVxSheetMetalUnfoldStylePage::OnThicknessRowDeleted(int row)
{
    CloseCellEditor();
    m_shownSheet = -1;
    m_table.ShowTable(nullptr);
    m_pageData.DeleteSheet(size_t(row));
    SetIsDirty(true);
}

// --- Typing into a cell ----------------------------------------------------------------------------------------------

void QVxSheetMetalUnfoldStylePage::BeginCellEdit(VEQxCellPosition cell)
{
    // This drops what was typed, so callers that want to keep it commit first.
    CloseCellEditor();
    if (!m_table.IsNumber(cell))
        return;
    // A radius is in a column title, which can't have the focus of a cell.
    if (cell.node != kHeaderRow)
        m_table.SetFocusedCell(cell);
    m_cellEditor.Create(WS_CHILD | ES_AUTOHSCROLL, {}, this, IDC_BEND_CELL_EDITOR);
    m_cellEditor.SetFont(GetFont());
    m_cellEditor.SetWindowText(m_table.GetNumber(cell));
    m_cellEditor.SetMargins(1, 0);
    m_cellEditor.SetSel(0, -1);
    // Set after the text is filled in, because OnCellTyping ignores changes while m_edited is
    // empty. Otherwise opening a cell could already make the page dirty.
    m_edited = cell;
    // Escape uses this to take back the dirty mark that typing has set.
    m_wasDirty = m_isDirty;
    PlaceCellEditor();
    m_cellEditor.ShowWindow(SW_SHOW);
    m_cellEditor.SetFocus();
}

void QVxSheetMetalUnfoldStylePage::PlaceCellEditor()
{
    if (!m_cellEditor.m_hWnd)
        return;
    CRect rect = m_table.GetNumberRect(m_edited), list;
    ::GetClientRect(m_table.Handle(), &list);
    // A cell that is partly scrolled away gets a smaller editor. One that is fully out of sight
    // gives an empty rectangle, and the editor keeps its text at size zero. Deflating that would
    // make its width negative.
    rect.IntersectRect(rect, list);
    if (!rect.IsRectEmpty()) // otherwise it waits out of sight
        rect.DeflateRect(2, 2, 1, 1);
    ::MapWindowPoints(m_table.Handle(), m_hWnd, &rect);
    // The editor is a child of the page, not of the list, so the rectangle has to be in the page's
    // coordinates by now.
    m_cellEditor.SetWindowPos(nullptr, rect.left, rect.top, rect.Width(), rect.Height(), SWP_NOACTIVATE);
}

void QVxSheetMetalUnfoldStylePage::CloseCellEditor()
{
    if (!m_cellEditor.m_hWnd)
        return;
    // Asked before the window is destroyed. The list gets the focus only if the editor had it, so
    // a click on another control isn't undone.
    const bool hadFocus = GetFocus() == &m_cellEditor;
    m_edited = {};
    m_cellEditor.DestroyWindow();
    if (hadFocus)
        ::SetFocus(m_table.Handle());
}

void QVxSheetMetalUnfoldStylePage::OnCellTyping()
{
    if (m_edited != VEQxCellPosition())
        SetIsDirty(true); // so that it can be saved while the cell is open
}

// Returns false only if the open cell holds no usable number; without an open cell there is
// nothing to do. closesEditor matters just for that failure: true drops the text, false leaves the
// editor open for another try. A good number closes it in either case.
bool QVxSheetMetalUnfoldStylePage::CommitBendTableEdit(bool showMessages, bool closesEditor)
{
    if (!m_cellEditor.m_hWnd)
        return true;
    CString text;
    m_cellEditor.GetWindowText(text);
    // Copied because CloseCellEditor clears m_edited, and the cell is needed after that.
    const VEQxCellPosition cell = m_edited;
    const std::optional<double> number = ReadNumber(text, size_t(cell.column), m_pageData.GetBendTableUnit());
    // Angles and corrections may be negative, radii may not.
    if (!number || (cell.node == kHeaderRow && *number < 0)) {
        if (closesEditor)
            CloseCellEditor();
        if (showMessages)
            ZOxUIUtil::MessageBoxDummy(JAxUtil::LoadJAxMessage(cell.node == kHeaderRow ? MSG_BEND_WRONG_RADIUS
                                                               : cell.column == 0      ? MSG_BEND_WRONG_ANGLE
                                                                                       : MSG_BEND_WRONG_CORRECTION));
        // Asked again, since the editor may have been closed above.
        if (showMessages && m_cellEditor.m_hWnd) { // the user can mend it
            m_cellEditor.SetFocus();
            m_cellEditor.SetSel(0, -1);
        }
        return false;
    }
    CloseCellEditor();
    ZUxBendTableSheet* const table = GetShownTable();
    // The editor holds the number as shown, with six decimals. If 0.12345678 was opened and left
    // alone, storing the text would turn it into 0.123457.
    if (!table || text == m_table.GetNumber(cell))
        return true; // with all its digits
    Numbers rows = ReadTable(*table);
    rows[size_t(cell.node + 1)][size_t(cell.column)] = *number;
    Store([&] { *table = MakeTable(rows, table->GetThickness()); });
    // One number has changed, so the list isn't filled anew and keeps its place.
    m_table.SetNumber(cell, QVxBendTableListCtrl::Format(*number));
    return true;
}

BOOL QVxSheetMetalUnfoldStylePage::PreTranslateMessage(MSG* message)
{
    // Must come before the base class, where dialog handling would take Tab, Enter and Escape for
    // itself.
    if (message->message == WM_KEYDOWN && m_cellEditor.m_hWnd && message->hwnd == m_cellEditor.m_hWnd &&
        OnCellEditorKey(UINT(message->wParam)))
        return TRUE;
    return QVxStylesPropertyPage::PreTranslateMessage(message);
}

// True means that the key is used up, also when there is nowhere to go. Other keys return false
// and reach the editor as usual.
bool QVxSheetMetalUnfoldStylePage::OnCellEditorKey(UINT key)
{
    const bool isBackwards = GetKeyState(VK_SHIFT) < 0;
    VEQxCellPosition next = m_edited;
    switch (key) {
    case VK_ESCAPE:
        CloseCellEditor();
        if (auto* const sheet = dynamic_cast<QVxStylesPropertySheet*>(GetParent()); sheet && !m_wasDirty)
            sheet->SetIsDirty(false);
        return true;
    case VK_TAB:
        next.column += isBackwards ? -1 : 1;
        break;
    case VK_UP:
        // From the first row this leads to the titles with the radii, and from there out of the
        // table.
        --next.node;
        break;
    case VK_DOWN:
        ++next.node;
        break;
    case VK_RETURN:
        next.node += isBackwards ? -1 : 1;
        break;
    default:
        return false;
    }
    // At the edge of the table nothing is committed and the editor stays open. Going up from the
    // first angle reaches the empty corner: the number is committed, but BeginCellEdit opens
    // nothing there.
    const bool isInTable = m_table.HasColumn(next.column) && (next.node == kHeaderRow || m_table.HasNode(next.node));
    if (isInTable && CommitBendTableEdit(true, false))
        BeginCellEdit(next);
    return true;
}

// --- Mouse -----------------------------------------------------------------------------------------------------------

LRESULT QVxSheetMetalUnfoldStylePage::OnCellClick(WPARAM, LPARAM clicked)
{
    const VEQxCellPosition cell = *reinterpret_cast<const VEQxCellPosition*>(clicked);
    if (m_pageData.GetUnfoldRuleType() != ZUxSheetMetalUnfoldStyle::BendTable)
        return FALSE;
    // If the open cell holds no number, its editor stays and the click leads nowhere.
    if (CommitBendTableEdit(true, false))
        BeginCellEdit(cell);
    return TRUE;
}

LRESULT QVxSheetMetalUnfoldStylePage::OnHeaderClick(WPARAM wParam, LPARAM clicked)
{
    OnCellClick(wParam, clicked);
    return TRUE; // rows keep their order
}

// The editor doesn't scroll along with the list, so it has to be placed again.
void QVxSheetMetalUnfoldStylePage::OnTableScrolled(NMHDR*, LRESULT* result)
{
    *result = 0;
    PlaceCellEditor();
}

LRESULT QVxSheetMetalUnfoldStylePage::OnCellRightClick(WPARAM, LPARAM clicked)
{
    const auto click = *reinterpret_cast<const VEQxRightClick*>(clicked);
    if (m_pageData.GetUnfoldRuleType() == ZUxSheetMetalUnfoldStyle::CustomEquation) {
        OnEquationRightClick(click);
        return TRUE;
    }
    const ZUxBendTableSheet* const table = GetShownTable();
    if (m_pageData.GetUnfoldRuleType() != ZUxSheetMetalUnfoldStyle::BendTable || !table)
        return FALSE;
    CommitBendTableEdit(true, true);
    // Kept for OnTableCommand, which gets just the command's id.
    m_context = click;

    const Texts copied = ReadClipboardCells();
    const bool isCell = m_table.HasNode(click.node) && click.column >= 0;
    CMenu menu;
    menu.CreatePopupMenu();
    const auto add = [&](UINT command, bool isEnabled) {
        CString text;
        text.LoadString(command);
        menu.AppendMenu(isEnabled ? MF_STRING : MF_GRAYED, command, text);
    };
    // Also true for a click on a radius in the titles, whereas the commands for rows need a real
    // row.
    if (click.column > 0) {
        add(ID_BEND_INSERT_COLUMN, true);
        // The last radius can't be deleted, nor the last angle below.
        add(ID_BEND_DELETE_COLUMN, table->GetRadii().size() > 1);
    }
    add(ID_BEND_INSERT_ROW, isCell);
    add(ID_BEND_DELETE_ROW, isCell && table->GetAngles().size() > 1);
    menu.AppendMenu(MF_SEPARATOR);
    // Tests just the first copied cell, to decide whether the command is offered. PasteAtCell
    // checks them all.
    add(ID_BEND_PASTE_AT_CELL, m_table.IsNumber(click) && !copied.empty() &&
                                   ReadNumber(copied[0][0], size_t(click.column), m_pageData.GetBendTableUnit()));
    add(ID_BEND_PASTE_TABLE, IsTableCopied(copied, m_pageData.GetBendTableUnit()));
    add(ID_BEND_COPY_TABLE, true);
    POINT screen = click.point;
    ::ClientToScreen(m_table.Handle(), &screen);
    ZOxMenuContext(nullptr, click.point, &menu).Show(this, screen);
    return TRUE;
}

// --- Rows, columns and the clipboard ---------------------------------------------------------------------------------

void QVxSheetMetalUnfoldStylePage::ReplaceShownTable(const ZUxBendTableSheet& table)
{
    Store([&] { *GetShownTable() = table; });
    m_table.ShowTable(GetShownTable());
}

void QVxSheetMetalUnfoldStylePage::OnTableCommand(UINT id)
{
    if (m_pageData.GetUnfoldRuleType() == ZUxSheetMetalUnfoldStyle::CustomEquation) {
        OnEquationCommand(id);
        return;
    }
    // Taken out, so that a later command can't act on an old click.
    const VEQxCellPosition cell = std::exchange(m_context, {});
    if (m_pageData.GetUnfoldRuleType() != ZUxSheetMetalUnfoldStyle::BendTable || !GetShownTable())
        return;
    // Before the table is copied, since the copy would otherwise lack this edit and overwrite it.
    CommitBendTableEdit(true, true);
    ZUxBendTableSheet table = *GetShownTable();
    Numbers rows = ReadTable(table);
    // Indices into rows, with headings: row 0 holds the radii and column 0 the angles.
    const size_t row = size_t(cell.node + 1), column = size_t(cell.column);
    switch (id) {
    case ID_BEND_INSERT_COLUMN: // a copy of the one that was clicked, as with rows
        if (column == 0 || column >= rows[0].size())
            return;
        // Runs over the row of headings too, so the radius is doubled along with its corrections:
        // {0, 1, 2} becomes {0, 1, 1, 2} for column 1.
        for (std::vector<double>& each : rows)
            each.insert(each.begin() + ptrdiff_t(column), double(each[column]));
        ReplaceShownTable(MakeTable(rows, table.GetThickness()));
        break;
    case ID_BEND_INSERT_ROW:
        if (row == 0 || row >= rows.size())
            return;
        rows.insert(rows.begin() + ptrdiff_t(row), std::vector<double>(rows[row]));
        ReplaceShownTable(MakeTable(rows, table.GetThickness()));
        break;
    case ID_BEND_DELETE_COLUMN:
        if (table.DeleteColumn(column - 1))
            ReplaceShownTable(table);
        break;
    case ID_BEND_DELETE_ROW:
        if (table.DeleteRow(row - 1))
            ReplaceShownTable(table);
        break;
    case ID_BEND_PASTE_AT_CELL:
        PasteAtCell(cell);
        break;
    case ID_BEND_PASTE_TABLE:
        PasteTable();
        break;
    case ID_BEND_COPY_TABLE: {
        std::wstring text;
        for (size_t i = 0; i < rows.size(); ++i) {
            // The corner stays empty, so the text begins with a tab. PasteTable can read it back
            // because it ignores the corner.
            text += i ? L"\r\n" + QVxBendTableListCtrl::Format(rows[i][0]) : L"";
            for (size_t j = 1; j < rows[i].size(); ++j)
                text += L"\t" + QVxBendTableListCtrl::Format(rows[i][j]);
        }
        ZOxUtil::CopyToClipboard(text);
        break;
    }
    }
}

// Replaces all numbers but keeps the thickness. It takes a row of radii and at least one angle.
// Nothing is stored unless every cell can be used.
void QVxSheetMetalUnfoldStylePage::PasteTable()
{
    const Numbers rows = ReadNumbers(ReadClipboardCells(), true, 0, m_pageData.GetBendTableUnit());
    if (rows.size() < 2 || HasNegativeRadius(rows))
        TellNothingToPaste();
    else
        ReplaceShownTable(MakeTable(rows, GetShownTable()->GetThickness()));
}

// The table grows by what reaches beyond it.
void QVxSheetMetalUnfoldStylePage::PasteAtCell(VEQxCellPosition cell)
{
    const Numbers pasted = ReadNumbers(ReadClipboardCells(), false, size_t(cell.column), m_pageData.GetBendTableUnit());
    if (pasted.empty()) {
        TellNothingToPaste();
        return;
    }
    const size_t top = size_t(cell.node + 1), left = size_t(cell.column);
    Numbers rows = ReadTable(*GetShownTable());
    // With two radii and two angles, rows is 3 by 3. Pasting 2 by 2 numbers at the last cell has
    // top and left 2, which makes it 4 by 4. Places that are new but not pasted over, such as the
    // new headings, become 0.
    const size_t width = std::max(rows[0].size(), left + pasted[0].size());
    rows.resize(std::max(rows.size(), top + pasted.size()));
    // After adding rows, because the added ones are still empty and need the full width as well.
    for (std::vector<double>& row : rows)
        row.resize(width);
    for (size_t i = 0; i < pasted.size(); ++i)
        std::ranges::copy(pasted[i], rows[top + i].begin() + ptrdiff_t(left));
    // Checked on the merged numbers, as a paste that starts in the titles brings radii. The stored
    // table hasn't been touched yet.
    if (HasNegativeRadius(rows)) {
        TellNothingToPaste();
        return;
    }
    ReplaceShownTable(MakeTable(rows, GetShownTable()->GetThickness()));
}
