// The table of the members, and the line in which the user types a new one.
#include "Command/Placement/PlaceDeselDlg.h"

#include "Command/Placement/PartDeselUIUtil.h"
#include "Command/Placement/PlaceDeselDlgState.h"
#include "Command/Placement/Resources.h"
#include "JAx/Message.h"
#include "JAx/UserFont.h"
#include "MFC/Menu.h"
#include "QvSrv/Family/TableRequests.h"
#include "Windows/System/Path.h"
#include "ZOSrv/Preferences/Preferences.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOSrv/Util.h"
#include "ZOUI/UIUtil.h"
#include "ky/Component/Component.h"
#include "tqu/Owned.h"

#include <filesystem>

// Row 0 holds the labels and column 0 the row numbers, so column n of the table is column n + 1 of
// the grid.
static constexpr uint32_t kNewRow = 1; // of the grid
static constexpr COLORREF kCustomColor = RGB(100, 100, 255);
static constexpr COLORREF kFixedColor = RGB(240, 240, 240);

// --- Filling ---------------------------------------------------------------------------------------------------------

// In place of the control of the template.
void QVxPlaceDeselDlg::InitTable()
{
    // The grid takes over the rectangle, the id and the place in the tab order. The old control
    // has to exist until the grid is put behind it, and be gone before GetDlgItem is asked for the
    // id again, as MoveControls does.
    CWnd* const place = GetDlgItem(IDC_MEMBER_TABLE);
    CRect rect;
    place->GetWindowRect(&rect);
    ScreenToClient(&rect);
    m_grid.Create(WS_CHILD | WS_BORDER | WS_TABSTOP | WS_HSCROLL | WS_VSCROLL, rect, this, IDC_MEMBER_TABLE);
    m_grid.SetWindowPos(place, 0, 0, 0, 0, SWP_NOMOVE | SWP_NOSIZE | SWP_NOACTIVATE);
    m_grid.SetFont(GetFont());
    place->DestroyWindow();

    m_grid.SetTrackingCols(true);
    m_grid.SetTrackingRows(false);
    m_grid.SetExcelSelectionFrame(true);
    m_grid.SetNumberedColHeader(false);
    m_grid.SetNumberedRowHeader(true);
    m_grid.SetAllowMoveCols(false);
    m_grid.SetAllowMoveRows(false);
    m_grid.SetActivateCellMode(CGXGridParam::ByClickOnCurrentCell);
    m_grid.SetDisplayHorzLines(true);
    m_grid.SetDisplayVertLines(true);
    m_grid.Initialize();
}

CGXFont QVxPlaceDeselDlg::GetTableFont() const
{
    CGXFont font;
    if (JAxUtil::UserFontEnabled()) {
        const VOxDisplayPreferences* display = KAxUtil::GetPreferences()->GetDisplayPreferences();
        font.SetFaceName(display->GetApplicationFont());
        font.SetSize(JAxUtil::UserFontSizeEnabled() ? int(display->GetApplicationFontSize())
                                                    : JAxUtil::DefaultFontSize());
    }
    return font;
}

bool QVxPlaceDeselDlg::PassesFilter(int row) const
{
    // Without whole values a beginning is enough, so 60 lets 600 mm pass; with them the cell must
    // equal one of them, so the value 60 mm keeps 600 mm out. An empty text lets each row pass.
    const auto fits = [&](const auto& typed) {
        const auto& [column, cell] = typed;
        const std::wstring& text = m_members.GetCell(row, column);
        return cell.values.empty() ? text.starts_with(cell.text) : cell.values.contains(text);
    };
    if (m_modifiedCell && !fits(*m_modifiedCell))
        return false;
    return std::ranges::all_of(m_typedCells, [&](const auto& typed) {
        // The cell being edited replaces what was typed in the same column before; otherwise the
        // older text would go on hiding rows.
        return (m_modifiedCell && m_modifiedCell->first == typed.first) || fits(typed);
    });
}

// As wide as their texts, but not too narrow. A label of two lines makes the first row higher.
void QVxPlaceDeselDlg::FitColumns(bool hasBrokenLabel)
{
    constexpr int kNarrowest = 40, kHeaderWidth = 20;
    const uint32_t columns = m_grid.GetColCount();
    m_grid.ResizeColWidthsToFit(CGXRange(0, 0, m_grid.GetRowCount(), columns));
    // A quarter wider than the text, but at least 40: a fitted 100 becomes 125, and 30 becomes 37
    // and then 40.
    for (uint32_t column = 1; column <= columns; ++column)
        m_grid.SetColWidth(column, column, std::max(kNarrowest, m_grid.GetColWidth(column) * 5 / 4));
    m_grid.SetColWidth(0, 0, std::max(kHeaderWidth, m_grid.GetColWidth(0)));
    if (hasBrokenLabel)
        m_grid.ResizeRowHeightsToFit(CGXRange(0, 0, 0, columns));
}

bool QVxPlaceDeselDlg::FillTable(bool filter)
{
    const bool wasLocked = m_grid.LockUpdate(true);
    const CGXFont font = GetTableFont();
    const int columns = m_members.CountColumns();
    m_shownRows.clear();
    for (int row = 1; row < m_members.CountRows(); ++row)
        if (!filter || PassesFilter(row))
            m_shownRows.push_back(row);
    // The grid rows before this one are the labels and, with m_isTableOnly, the line of the new
    // member. If it is 2 and members 3 and 7 are shown, the row count is 2 - 1 + 2 = 3 and member
    // 7 is in grid row 3.
    const uint32_t first = GetGridRow(1);
    m_grid.SetColCount(uint32_t(columns));
    m_grid.SetRowCount(first - 1 + uint32_t(m_shownRows.size()));

    const auto set = [&](uint32_t row, uint32_t column, std::wstring_view text, std::optional<COLORREF> interior = {},
                         std::optional<bool> isEnabled = {}) {
        CGXStyle style;
        style.SetValue(text);
        style.font = font;
        style.interior = interior;
        style.isEnabled = isEnabled;
        m_grid.SetStyleRange(CGXRange(row, column), style, GX_REPLACE);
    };
    bool hasBrokenLabel = false;
    for (int column = 0; column < columns; ++column) {
        CString label = GetColumnLabel(column);
        // The break goes behind the last colon, so A:B:C becomes A:B: with C below it.
        if (const int colon = label.ReverseFind(L':'); colon >= 0) {
            label.Insert(colon + 1, L"\n");
            hasBrokenLabel = true;
        }
        set(0, uint32_t(column) + 1, label);
    }
    if (m_isTableOnly)
        set(kNewRow, 0, JAxUtil::LoadJAxMessage(MSG_MEMBER_NEW));
    for (size_t index = 0; index < m_shownRows.size(); ++index) {
        const int row = m_shownRows[index];
        const uint32_t gridRow = first + uint32_t(index);
        set(gridRow, 0, std::to_wstring(row));
        const std::vector<int>& custom = m_members.GetFreeColumns(row);
        for (int column = 0; column < columns; ++column) {
            // The free columns of a member get their own colour and can be edited, but not with
            // m_isTableOnly or while the row is locked.
            const bool isCustom = std::ranges::count(custom, column) != 0;
            set(gridRow, uint32_t(column) + 1, m_members.GetCell(row, column), isCustom ? kCustomColor : kFixedColor,
                isCustom && !m_isTableOnly && !m_isRowLocked);
        }
    }
    if (!filter) // while the user types, the columns stay where they are
        FitColumns(hasBrokenLabel);
    // Restoring the former state instead of unlocking lets a caller keep a lock of its own.
    m_grid.LockUpdate(wasLocked);
    m_grid.Redraw();
    m_isTableFilled = true;
    return !m_shownRows.empty();
}

void QVxPlaceDeselDlg::DrawTable()
{
    // Typed text belongs to the line that is about to start anew; if kept, it would go on
    // filtering and TakeTypedRow would still act on it.
    m_typedCells.clear();
    m_modifiedCell.reset();
    FillTable(false);
    if (!m_isTableOnly)
        return;
    struct Columns : QVxPartDeselUIUtil::ColumnIndexConverter
    {
        // Shifted by one because column 0 of the grid is the row header.
        uint32_t ToGrid(int column) const override { return uint32_t(column) + 1; }
        int ToTable(uint32_t column) const override { return int(column) - 1; }
    };
    QVxPartDeselUIUtil::DeselUIInitializeDropdowns(m_data->GetTable(), m_data->GetComponent(), m_grid, kNewRow, kNewRow,
                                                   Columns(),
                                                   QVxPartDeselUIUtil::GetDropDownType(m_data->GetComponent()));
    SetNewRowWithSchemedStrings();
    m_grid.Redraw();
}

// --- Selecting -------------------------------------------------------------------------------------------------------

void QVxPlaceDeselDlg::SelectRowInTable(int gridRow, bool clearFirst)
{
    const uint32_t columns = m_grid.GetGridColCount();
    if (clearFirst)
        m_grid.SelectRange(CGXRange(0, 0, m_grid.GetGridRowCount(), columns), false);
    if (gridRow < 0)
        return;
    const CGXRange range(uint32_t(gridRow), 0, uint32_t(gridRow), columns);
    m_grid.SelectRange(range);
    OnChangedSelection(&range);
}

void QVxPlaceDeselDlg::SelectMember(int row)
{
    if (!m_isTableFilled)
        return;
    const auto found = std::ranges::find(m_shownRows, row);
    // A member that the filter hides gives -1, which clears the selection and selects nothing.
    const int gridRow = found == m_shownRows.end() ? -1 : int(GetGridRow(1) + uint32_t(found - m_shownRows.begin()));
    SelectRowInTable(gridRow, true);
    if (gridRow >= 0)
        m_grid.ScrollCellInView(uint32_t(gridRow), 0);
}

// The new member begins as the selected one.
void QVxPlaceDeselDlg::OnChangedSelection(const CGXRange* range)
{
    if (!m_isTableOnly || !m_honoursTableSelection || !range || range->top != range->bottom || range->top <= kNewRow)
        return;
    for (int column = 0; column < m_members.CountColumns(); ++column)
        SetNewRowText(column, m_grid.GetValueRowCol(range->top, uint32_t(column) + 1));
    // The texts were copied, not typed, so TakeTypedRow must not act on them. The schemed strings
    // come after the copying because they replace the name and the part number of the selected
    // member.
    m_typedCells.clear();
    SetNewRowWithSchemedStrings();
}

bool QVxPlaceDeselDlg::OnLButtonClickedRowCol(uint32_t row, uint32_t)
{
    if (m_isRowLocked)
        return true;
    if (!m_isTableOnly)
        m_customList.EndEditCell(TRUE);
    const uint32_t first = GetGridRow(1);
    // The rows are unsigned, so this test has to come before row - first, which would wrap round.
    // A click on the labels selects the chosen member again.
    if (row < first) {
        if (row == 0)
            SelectMember(m_data->CurRowSelected());
        return true;
    }
    if (row - first >= m_shownRows.size())
        return true;
    const int member = m_shownRows[row - first];
    if (m_isTableOnly)
        m_grid.ResetCurrentCell();
    ChooseMember(member);
    return true;
}

void QVxPlaceDeselDlg::ChooseMember(int row)
{
    // For the member that is already chosen, the keys stay as they are and just the selection in
    // the table is restored.
    if (row != m_data->CurRowSelected()) {
        SelectRow(row);
        UpdateAllKeys(row);
        SetChosenRow(row);
        RedrawLists();
    }
    SelectMember(row);
}

bool QVxPlaceDeselDlg::OnRButtonClickedRowCol(uint32_t, uint32_t column, CPoint point)
{
    if (column == 0)
        return false;
    CMenu menu;
    menu.LoadMenu(IDM_MEMBER_COLUMN);
    m_grid.ClientToScreen(&point);
    // TPM_RETURNCMD returns the chosen command instead of sending it; it is 0 if the user closes
    // the menu.
    const UINT command = menu.TrackPopupMenu(TPM_RETURNCMD | TPM_NONOTIFY, point.x, point.y, this);
    if (command == ID_MEMBER_SORT_UP || command == ID_MEMBER_SORT_DOWN)
        SortTable(int(column) - 1, command == ID_MEMBER_SORT_UP);
    return true;
}

void QVxPlaceDeselDlg::SortTable(int column, bool isAscending)
{
    // Sorting moves rows, so a row number from before may stand for another member, and the dialog
    // has to follow the table. After an error it stays as it is.
    if (!QVxPartDeselUtil::SortTable(m_data->GetTable(), column, isAscending).IsError())
        FollowTable();
}

// --- New members -----------------------------------------------------------------------------------------------------

void QVxPlaceDeselDlg::GetSchemedStrings()
{
    m_schemedName.clear();
    m_schemedPartNumber.clear();
    if (!m_isTableOnly)
        return;
    const TQuRef<KYxDeselTable>& table = m_data->GetTable();
    // For the family parts/bolt.x and the name bolt-03 this looks for parts/bolt/bolt-03.x. With
    // the error code a failure counts as not found instead of throwing.
    const auto wasMember = [this](const std::wstring& name) { // assemblies may still hold it
        const std::filesystem::path family = ToPath(GetFamily()->GetPathName());
        std::error_code error;
        return std::filesystem::exists(
            family.parent_path() / family.stem() / ToPath(name + FromPath(family.extension())), error);
    };
    if (const KYxDeselNamingScheme* scheme = table->GetNamingScheme())
        scheme->GetStrings(*table, m_schemedPartNumber, m_schemedName, wasMember);
    std::wstring ignored;
    // Used if the table has no scheme or its scheme gave no name. The part number of this fallback
    // is dropped, so one from the table's own scheme stays.
    if (m_schemedName.empty()) // no two members have one name
        KYxDeselNamingScheme{.memberName = GetFamily()->GetTitle() + L"-", .digits = 2}.GetStrings(
            *table, ignored, m_schemedName, wasMember);
}

void QVxPlaceDeselDlg::SetNewRowText(int column, const std::wstring& text)
{
    // A negative column stands for one that the table lacks. An empty text leaves the cell as it
    // is.
    if (column >= 0 && !text.empty())
        m_grid.SetValueRange(CGXRange(kNewRow, uint32_t(column) + 1), text);
}

void QVxPlaceDeselDlg::SetNewRowWithSchemedStrings()
{
    SetNewRowText(QVxPartDeselUtil::GetMemberNameCol(m_data->GetTable()), m_schemedName);
    SetNewRowText(QVxPartDeselUtil::GetPartNumberCol(m_data->GetTable()), m_schemedPartNumber);
}

// A beginning is enough to find members. What the cell offers is a whole value, though, and so is what a member has
// once the user has left the cell: M doesn't mean MH then, nor 60 the 600 mm.
QVxPlaceDeselDlg::TypedCell QVxPlaceDeselDlg::ReadTypedCell(int column, const std::wstring& text, bool isLeft) const
{
    TypedCell typed{text, {}};
    if (text.empty())
        return typed;
    CGXStyle style;
    m_grid.ComposeStyleRowCol(kNewRow, uint32_t(column) + 1, style);
    // The choices are separated by line breaks. With a break on both sides just whole entries are
    // found: among M and MH, M is found but H is not.
    if ((L'\n' + style.choices.value_or(L"") + L'\n').find(L'\n' + text + L'\n') != std::wstring::npos)
        typed.values.insert(text);
    // Keeps the member's own text, not the typed one, because PassesFilter compares cells
    // literally: a typed 60 may stand for 60 mm.
    for (int row = 1; isLeft && row < m_members.CountRows(); ++row)
        if (const std::wstring& other = m_members.GetCell(row, column);
            QVxPartDeselUtil::IsSameText(*m_data->GetComponent(), *m_data->GetTable(), column, text, other))
            typed.values.insert(other);
    return typed;
}

void QVxPlaceDeselDlg::FilterTable()
{
    // A new member is allowed just when no existing one fits what was typed.
    m_isNewRowAllowed = !FillTable(true);
    GetDlgItem(IDC_MEMBER_NEW_ROW)->EnableWindow(m_isNewRowAllowed);
}

void QVxPlaceDeselDlg::OnModifyCell(uint32_t row, uint32_t gridColumn)
{
    if (!m_isTableOnly || row != kNewRow)
        return;
    const int column = int(gridColumn) - 1;
    // The text is still in the control, not in the cell. It is held apart from m_typedCells, so
    // that OnCanceledEditing can drop it and the filter falls back to what was typed before.
    m_modifiedCell.emplace(column, ReadTypedCell(column, m_grid.GetControlCurrentText(row, gridColumn), false));
    FilterTable();
}

void QVxPlaceDeselDlg::OnCanceledEditing(uint32_t, uint32_t)
{
    if (!m_modifiedCell)
        return;
    m_modifiedCell.reset();
    FilterTable();
}

// Who has typed a new member, or enough of one to find it, means that one and not the last chosen.
bool QVxPlaceDeselDlg::TakeTypedRow()
{
    if (m_tab != TableTab || m_typedCells.empty())
        return true;
    // Filtered again so that m_shownRows reflects the typed cells. A chosen member among the
    // matches stays chosen; otherwise no match adds a new member, one match is chosen, and with
    // several the result is false and the caller can't go on.
    FilterTable();
    if (std::ranges::count(m_shownRows, m_data->CurRowSelected()))
        return true;
    if (m_shownRows.empty())
        return AddTypedRow();
    if (m_shownRows.size() == 1) {
        ChooseMember(m_shownRows.front());
        return true;
    }
    ZOxUIUtil::MessageBoxDummy(JAxUtil::LoadJAxMessage(MSG_MEMBER_SEVERAL));
    return false;
}

bool QVxPlaceDeselDlg::AddTypedRow()
{
    // Puts the text of an open cell editor into the grid, from where it is read below.
    m_grid.EndEditing();
    const TQuRef<KYxDeselTable>& table = m_data->GetTable();
    ZOxSceneDoc* const family = GetFamily();
    if (!m_isTableOnly || !table || !family)
        return false;
    const int row = table->NumRows(), standard = QVxPartDeselUtil::GetDefaultRow(table);
    const int nameColumn = QVxPartDeselUtil::GetMemberNameCol(table);
    const int numberColumn = QVxPartDeselUtil::GetPartNumberCol(table);

    // The new row is built and verified in a transient copy, so a faulty one never reaches the
    // family's table. The request that changes the document runs after that.
    const TQuOwned copy(TQuNew<KYxXLSDeselTable>(family->GetTQuDb().TransientSegment()));
    copy->CopyDataFrom(*table);
    copy->InsertRow(row);
    for (int column = 0; column < table->NumCols(); ++column) {
        std::wstring text = m_grid.GetValueRowCol(kNewRow, uint32_t(column) + 1);
        // An empty cell takes the schemed name or part number; in other columns the value of the
        // default row stays.
        if (text.empty())
            text = column == nameColumn ? m_schemedName : column == numberColumn ? m_schemedPartNumber : text;
        YAZxTableField field = table->GetField(standard, column); // with what the user may type into the member
        if (!text.empty())
            field.SetData(text);
        copy->SetField(row, column, field);
    }
    if (!QVxPartDeselUtil::VerifyTable(copy) ||
        family->ProcessChangeRequest(*MakeCounted<QVxAddTableRowRequest>(copy->GetFields(row))).IsError())
        return false;

    // The order counts. The members are read first because the rest uses them; the keys are
    // rebuilt before SelectRow gives them values; the next schemed name is found before DrawTable
    // writes it into the new line; and SelectMember needs the rows that DrawTable filled.
    m_members.Read(table);
    InitializeKeyLabels();
    SelectRow(row);
    UpdateAllKeys(row);
    UpdateAllAllKeys();
    m_keyTree.DeleteAllItems();
    // The old items know nothing of the new row, so the tree has to be built anew.
    m_isTreeBuilt = false;
    SetChosenRow(row);
    GetSchemedStrings();
    DrawTable();
    SelectMember(row);
    UpdateUI();
    return true;
}
