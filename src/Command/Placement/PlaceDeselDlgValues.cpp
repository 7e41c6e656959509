// The values that the table leaves to the user: their list with its editors, and which of them a member can have.
#include "Command/Placement/PlaceDeselDlg.h"

#include "Command/Placement/PlaceDeselDlgState.h"
#include "Command/Placement/Resources.h"
#include "JAx/Message.h"
#include "QvSrv/Dimension/UnitUtil.h"
#include "QvSrv/Family/PartDeselUtil.h"
#include "ZOUI/UIUtil.h"
#include "ky/Component/Component.h"
#include "ky/Component/PartDeselUtil.h"

#include <cmath>

// --- Lists -----------------------------------------------------------------------------------------------------------

CString QVxPlaceDeselDlg::GetListText(bool isKey, int id, int column) const
{
    // The id is that of the row, not its position; in the list of free values it is the table's
    // column. Columns other than label and value get an empty text, and so does a free value that
    // has no record yet.
    if (column != QVxDeselListCtrl::LabelColumn && column != QVxDeselListCtrl::ValueColumn)
        return {};
    const bool isLabel = column == QVxDeselListCtrl::LabelColumn;
    if (isKey)
        return isLabel ? GetKeyLabel(id) : GetKeyCurValue(id);
    const QVxFreeData* value = m_data->FindFreeData(id);
    return !value ? CString() : isLabel ? value->label : value->currentValue;
}

static void Answer(NMHDR* header, const CString& text)
{
    LVITEM& item = reinterpret_cast<NMLVDISPINFO*>(header)->item;
    // The list can ask for things other than text, and then there may be no buffer to fill. One
    // character is kept back for the closing zero: with cchTextMax 4, "Width" arrives as "Wid".
    if (item.mask & LVIF_TEXT && item.pszText && item.cchTextMax > 0)
        item.pszText[text.copy(item.pszText, size_t(item.cchTextMax) - 1)] = 0;
}

void QVxPlaceDeselDlg::OnGetDispInfoPrimaryKey(NMHDR* header, LRESULT* result)
{
    *result = 0;
    const LVITEM& item = reinterpret_cast<NMLVDISPINFO*>(header)->item;
    // Positions shift when rows come and go, so the item's position is turned into its row id
    // before the text is looked up.
    Answer(header, GetListText(true, m_keyList.GetRowId(item.iItem), item.iSubItem));
}

void QVxPlaceDeselDlg::OnGetDispInfoSecondaryKey(NMHDR* header, LRESULT* result)
{
    *result = 0;
    const LVITEM& item = reinterpret_cast<NMLVDISPINFO*>(header)->item;
    Answer(header, GetListText(false, m_customList.GetRowId(item.iItem), item.iSubItem));
}

// --- What a column sets ----------------------------------------------------------------------------------------------

TQuRef<KYxScalar> QVxPlaceDeselDlg::FindParameter(int column) const
{
    // A column is tied to a parameter by its label alone. Null means that the column sets
    // something else, and GetContent then tells what.
    return KYxPartDeselUtil::IsParameter(GetFragment(), QVxPartDeselUtil::GetColumnLabel(m_data->GetTable(), column));
}

// Parameters are not recognized here, so callers try FindParameter first. A label that names
// neither a work feature nor a node counts as plain text.
QVxPlaceDeselDlg::Content QVxPlaceDeselDlg::GetContent(int column) const
{
    const std::wstring label = QVxPartDeselUtil::GetColumnLabel(m_data->GetTable(), column);
    return KYxPartDeselUtil::IsWorkFeature(GetFragment(), label)             ? Content::Inclusion
           : KYxPartDeselUtil::GetNodeWithBrowserLabel(GetFragment(), label) ? Content::Suppression
                                                                             : Content::Text;
}

bool QVxPlaceDeselDlg::ReadValue(const std::wstring& text, const KYxReal& parameter, double& value) const
{
    const TQuRef<KYxFragment> fragment = GetFragment();
    // Empty text is turned down before the equation is evaluated, so value keeps what the caller
    // put there. GetValueGrid relies on this for its defaults.
    return !text.empty() &&
           KYxUnitUtil::EqnIsDouble(text, value, fragment->GetUnitManager(), fragment, &parameter.GetUnit());
}

// The result tells whether the cell or its column has a range, not whether the grid was filled.
// Without a range the base and precision are still set, and MakeValueEditor uses them; with an
// invalid cell or header the grid stays as it came.
bool QVxPlaceDeselDlg::GetValueGrid(int row, int column, const KYxReal& parameter, ValueGrid& grid) const
{
    const KYxDeselTable& table = *m_data->GetTable();
    const KYxTableCellInfo cell(table, row, column);
    const KYxTableHeaderInfo head(table, column);
    if (!cell.IsValid() || !head.IsValid())
        return false;
    const auto read = [&](const std::wstring& (KYxTableCellInfo::*text)() const, double& value) {
        const std::wstring& own = (cell.*text)();
        // What the cell itself states comes before what its column states, separately for
        // increment, lower and upper. A cell with its own upper limit of 50 in a column with
        // limits 10 and 40 thus gets 10 to 50. If both are empty, the default of ValueGrid stays:
        // no increment, no limit.
        ReadValue(own.empty() ? (head.*text)() : own, parameter, value);
    };
    read(&KYxTableCellInfo::Increment, grid.increment);
    read(&KYxTableCellInfo::Lower, grid.lower);
    read(&KYxTableCellInfo::Upper, grid.upper);
    // Steps are counted from the value that the table gives this member, or from the parameter's
    // present value if that text can't be read as a number.
    if (!ReadValue(cell.Value(), parameter, grid.base))
        grid.base = parameter.GetValue();
    grid.precision = GetFragment()->GetUnitManager()->DisplaySettings().linearPrecision;
    return cell.IsRanged() || head.IsRanged();
}

CString QVxPlaceDeselDlg::SnapCustomCellValue(const CString& text, int row, int column) const
{
    const auto parameter = TQuRefCast<KYxReal>(FindParameter(column));
    ValueGrid grid;
    double value = 0;
    // The text comes back untouched if the column isn't a numeric parameter, if there is no range,
    // or if the text has no readable value. Refusing bad text is left to VerifyCustomValue.
    if (!parameter || !GetValueGrid(row, column, *parameter, grid) || !ReadValue(text, *parameter, value))
        return text;
    constexpr double kSame = 1e-6;
    const double snapped = SnapValueToGrid(value, grid);
    // A value that is on a step already keeps the user's own wording, such as an equation or
    // another unit. Otherwise the step is written out: with base 10 and increment 5, 12 becomes 10
    // and 13 becomes 15.
    return std::abs(snapped - value) <= kSame
               ? text
               : CString(QVxUnitUtil::WriteExactly(KYxUnitContext(GetFragment()->GetUnitManager()), snapped,
                                                   parameter->GetUnit(), kSame));
}

// --- Editors ---------------------------------------------------------------------------------------------------------

void QVxPlaceDeselDlg::OnGetCellEditorSecondaryKey(NMHDR* header, LRESULT* result)
{
    *result = 0;
    auto& request = *reinterpret_cast<NMLISTCELLEDITOR*>(header);
    // A result of 0 tells the list that the cell has no editor. Labels can't be edited, nor can
    // values while the row is locked.
    if (m_isRowLocked || request.iSubItem != QVxDeselListCtrl::ValueColumn)
        return;
    // The editors are members that are used again for every cell, and a window object can hold
    // just one window at a time. The old window must be gone before Create is called on the same
    // object.
    if (CWnd* old = std::exchange(m_activeEditor, nullptr))
        old->DestroyWindow();
    const int column = m_customList.GetRowId(request.iItem), row = m_data->CurRowSelected();
    const CRect cell = m_customList.GetCellRect(request.iItem, request.iSubItem);
    if (const TQuRef<KYxScalar> parameter = FindParameter(column)) {
        // Numeric parameters get an editor that knows units and limits. Other parameters are
        // edited as plain text, and VerifyCustomValue accepts whatever they contain.
        if (const auto real = TQuRefCast<KYxReal>(parameter))
            m_activeEditor = MakeValueEditor(real, row, column, cell);
        else
            m_activeEditor = MakeEdit(m_textEdit, m_members.GetCell(row, column), cell);
    } else if (GetContent(column) != Content::Text) {
        m_activeEditor = MakeChoiceEditor(row, column, cell);
    } else {
        m_activeEditor = MakeEdit(m_textEdit, m_members.GetCell(row, column), cell);
    }
    request.window = m_activeEditor->m_hWnd;
    *result = 1;
}

// The control stays a member of the dialog, and the pointer returned doesn't pass on ownership.
// The whole text is selected, so that typing replaces it.
CWnd* QVxPlaceDeselDlg::MakeEdit(CEdit& edit, const CString& text, const CRect& cell)
{
    constexpr UINT kMargin = 4;
    edit.Create(WS_CHILD | ES_AUTOHSCROLL, cell, &m_customList, IDC_MEMBER_CELL_EDITOR);
    edit.SetFont(m_customList.GetFont());
    edit.SetMargins(kMargin, 0);
    edit.SetWindowText(text);
    edit.SetSel(0, -1);
    return &edit;
}

CWnd* QVxPlaceDeselDlg::MakeValueEditor(const TQuRef<KYxReal>& parameter, int row, int column, const CRect& cell)
{
    ValueGrid grid;
    // The result is ignored on purpose of the defaults: without a range the increment stays 0
    // unless one was read, which leads to the plain value edit.
    GetValueGrid(row, column, *parameter, grid);
    QVxRealEditCtrl& edit = grid.increment > 0 ? static_cast<QVxRealEditCtrl&>(m_stepEdit) : m_valueEdit;
    edit.SetUnitManager(GetFragment()->GetUnitManager());
    edit.SetFragment(GetFragment());
    edit.SetExpectedUnit(parameter->GetUnit());
    edit.SetEType(QVxRealEditCtrlBase::Number);
    edit.SetAllowShowDimsCommand(false);
    edit.SetAllowMeasureCommand(false);
    edit.SetMRUNames({}, {});
    // An absent limit is still ±DBL_MAX and is passed as not inclusive, while a limit that was
    // read belongs to the range itself.
    edit.SetUpperRange(grid.upper, grid.upper != DBL_MAX);
    edit.SetLowerRange(grid.lower, grid.lower != -DBL_MAX);
    m_stepEdit.SetIncrement(grid.increment);
    m_stepEdit.SetBaseValue(grid.base);
    edit.SetValueText(m_members.GetCell(row, column));
    return MakeEdit(edit, m_members.GetCell(row, column), cell);
}

CWnd* QVxPlaceDeselDlg::MakeChoiceEditor(int row, int column, const CRect& cell)
{
    const std::wstring& text = m_members.GetCell(row, column);
    const bool isInclusion = GetContent(column) == Content::Inclusion;
    // The order matters: index 0 is the word that leaves the feature out, index 1 the one that
    // keeps it, and the selection below counts on this. The box is created without CBS_SORT, so
    // the words stay in this order.
    const std::wstring words[] = {isInclusion ? KYxPartDeselUtil::GetExcludeStr() : KYxPartDeselUtil::GetSuppressStr(),
                                  isInclusion ? KYxPartDeselUtil::GetIncludeStr()
                                              : KYxPartDeselUtil::GetUnSuppressStr()};
    const bool isFirst = isInclusion ? KYxPartDeselUtil::IsExclude(text) : KYxPartDeselUtil::IsSuppress(text);
    CRect dropped = cell;
    // The height given to a combo box includes its dropped list. Two words and two spare rows make
    // four cell heights, so a cell of 20 pixels gives 80.
    dropped.bottom = dropped.top + cell.Height() * int(std::size(words) + 2);
    m_choiceBox.Create(WS_CHILD | WS_VSCROLL | WS_TABSTOP | CBS_DROPDOWNLIST, dropped, &m_customList,
                       IDC_MEMBER_CELL_EDITOR);
    m_choiceBox.SetFont(m_customList.GetFont());
    for (const std::wstring& word : words)
        m_choiceBox.AddString(word);
    // Text that is neither of the two words, an empty one included, shows as included or
    // unsuppressed.
    m_choiceBox.SetCurSel(isFirst ? 0 : 1);
    return &m_choiceBox;
}

CString QVxPlaceDeselDlg::TakeEditedText(int row, int column)
{
    auto* const edit = dynamic_cast<QVxRealEditCtrl*>(m_activeEditor);
    // The plain edit and the choice box have no units or limits to check; their window text is the
    // value.
    if (!edit) {
        CString text;
        m_activeEditor->GetWindowText(text);
        return text;
    }
    double value = 0;
    const bool hasValue = edit->AreUnitsValid(nullptr) && edit->GetValueAsReal(value);
    // Snapping comes before the text is read and the range is checked, so both see the value on
    // the step. Within 1e-6 of a step the typed text stays as it is.
    if (edit == &m_stepEdit && hasValue) {
        constexpr double kSame = 1e-6;
        if (const double snapped = m_stepEdit.SnapToIncrement(value); std::abs(snapped - value) > kSame)
            edit->SetValue(snapped);
    }
    const CString text = edit->GetValueText();
    // Who goes on to place the member is told then, and who leaves doesn't mind.
    const CWnd* const next = GetFocus();
    const bool staysHere = next && IsChild(next) && next != GetDlgItem(IDOK) && next != GetDlgItem(IDCANCEL);
    if (staysHere && (!hasValue || !edit->IsRangeValid()))
        WarningCustomValue(text, row, column);
    return text;
}

void QVxPlaceDeselDlg::OnReleaseCellEditorSecondaryKey(NMHDR* header, LRESULT* result)
{
    *result = 1;
    ZOxListCtrl::Cell cell;
    // The text is dropped if the list says that the edit isn't kept. The editor and the cell being
    // edited are both needed to know what was typed and where it belongs.
    if (!reinterpret_cast<const NMLISTCELLRELEASE*>(header)->isKept || !m_activeEditor ||
        !m_customList.GetEditingCell(cell))
        return;
    const int column = m_customList.GetRowId(cell.row);
    // Taking the text can bring up a warning, and the dialog may be closed meanwhile. The handle
    // is copied first, because members can't be relied on afterwards, and the value is stored if
    // that window still exists.
    const HWND self = m_hWnd;
    const CString text = TakeEditedText(m_data->CurRowSelected(), column);
    if (IsWindow(self))
        SetCustomValue(column, text);
}

void QVxPlaceDeselDlg::SetCustomValue(int column, const CString& text)
{
    const int row = m_data->CurRowSelected();
    // Members are counted from 1, so a lower row means that none is selected. Unchanged text stops
    // here and causes no further updates.
    if (row < 1 || m_members.GetCell(row, column) == text)
        return;
    // The typed text must be stored first, since InitFreeValue reads it back for the record. The
    // table's display comes after that, one column further right because its column 0 is not a
    // column of the family.
    m_members.Type(row, column, text);
    InitFreeValue(row, column);
    if (m_isTableFilled)
        m_grid.SetValueRange(CGXRange(GetGridRow(row), uint32_t(column) + 1), text);
    m_customList.Invalidate();
    SetChosenRow(row);
}

bool QVxPlaceDeselDlg::OnEndEditing(uint32_t row, uint32_t column)
{
    if (column == 0)
        return true;
    if (m_isTableOnly) {
        // The modified cell is cleared as it is taken, so ending the edit again doesn't read it
        // twice.
        if (const auto typed = std::exchange(m_modifiedCell, {}))
            m_typedCells[typed->first] = ReadTypedCell(typed->first, typed->second.text, true);
        return true;
    }
    const int member = int(row), tableColumn = int(column) - 1;
    const CString text = SnapCustomCellValue(m_grid.GetControlCurrentText(row, column), member, tableColumn);
    if (m_members.GetCell(member, tableColumn) != text) {
        // SetCustomValue writes to the selected row, so the member whose cell was edited has to be
        // selected before it.
        ChooseMember(member); // the keyboard leads to the cells of others too
        SetCustomValue(tableColumn, text);
    }
    // The cell is written even if nothing was stored. If 10 is stored, the step is 5 and the user
    // types 12, snapping leads back to 10; no change is found, yet the cell would go on showing
    // 12.
    m_grid.SetValueRange(CGXRange(row, column), m_members.GetCell(member, tableColumn));
    UpdateUI();
    return true;
}

// --- Records ---------------------------------------------------------------------------------------------------------

void QVxPlaceDeselDlg::InitFreeValue(int row, int column)
{
    std::vector<std::unique_ptr<QVxFreeData>>& records = m_data->FreeData();
    // Records are found by column, with null for columns that have none. Setting column 3 when
    // there are two records makes four, and the one at index 2 is null.
    if (records.size() <= size_t(column))
        records.resize(size_t(column) + 1);
    std::unique_ptr<QVxFreeData>& record = records[size_t(column)];
    if (!record)
        record = std::make_unique<QVxFreeData>();
    *record = QVxFreeData();
    // The record starts afresh, so limits of the member chosen before don't stay behind when this
    // one has no range.
    record->row = row;
    record->column = column;
    record->label = GetColumnLabel(column);
    record->currentValue = m_members.GetCell(row, column);
    record->nominalValue = QVxPartDeselUtil::GetCellValue(m_data->GetTable(), row, column);
    ValueGrid grid;
    if (const auto parameter = TQuRefCast<KYxReal>(FindParameter(column));
        parameter && GetValueGrid(row, column, *parameter, grid)) {
        record->lowerLimit = grid.lower;
        record->upperLimit = grid.upper;
        // One limit is enough; the other side then keeps ±DBL_MAX.
        record->hasLimits = grid.lower != -DBL_MAX || grid.upper != DBL_MAX;
    }
}

void QVxPlaceDeselDlg::UpdateFreeKeys(int row)
{
    if (m_isTableOnly)
        return;
    const std::vector<int>& columns = m_members.GetFreeColumns(row);
    // Deleting a row moves up those below it, so the list is walked from its end and the positions
    // still to come stay right.
    for (int item = m_customList.GetItemCount() - 1; item >= 0; --item)
        if (!std::ranges::count(columns, m_customList.GetRowId(item)))
            m_customList.DeleteItem(item);
    for (const int column : columns) {
        InitFreeValue(row, column);
        LVFINDINFO find;
        find.flags = LVFI_PARAM;
        find.lParam = column;
        // Rows that are there already stay where they are, and their records were renewed just
        // above. The search goes by the column that is kept as the row's parameter.
        if (m_customList.FindItem(&find) < 0)
            m_customList.AddRow(column);
    }
    if (m_fileNameLock & Unlocked) {
        m_fileNameLock = Unlocked | (columns.empty() ? 0 : int(Visible));
        UpdateFileNameControls(true);
    }
    UpdateFileNameFromTable(row);
}

// --- Checks ----------------------------------------------------------------------------------------------------------

bool QVxPlaceDeselDlg::VerifyCustomValues(bool showWarnings) const
{
    const int row = m_data->CurRowSelected();
    // The check ends at the first value that fails, so later columns aren't looked at. A member
    // without free values passes.
    return m_isTableOnly || std::ranges::all_of(m_members.GetFreeColumns(row), [&](int column) {
               return VerifyCustomValue(row, column, showWarnings);
           });
}

bool QVxPlaceDeselDlg::VerifyCustomValue(int row, int column, bool showWarnings) const
{
    const std::wstring& text = m_members.GetCell(row, column);
    const auto refuse = [&](uint32_t message, const std::wstring& detail = {}) {
        ZOxUIUtil::MessageBoxDummy(GetColumnLabel(column) + L" : " + JAxUtil::LoadJAxMessage(message) + detail);
        return false;
    };
    const TQuRef<KYxScalar> scalar = FindParameter(column);
    if (!scalar) {
        switch (GetContent(column)) {
        case Content::Inclusion:
            return KYxPartDeselUtil::IsInclude(text) || KYxPartDeselUtil::IsExclude(text) ||
                   refuse(MSG_MEMBER_BAD_INCLUSION);
        case Content::Suppression:
            return KYxPartDeselUtil::IsSuppress(text) || KYxPartDeselUtil::IsUnSuppress(text) ||
                   refuse(MSG_MEMBER_BAD_SUPPRESSION);
        case Content::Text:
            return true;
        }
    }
    const auto parameter = TQuRefCast<KYxReal>(scalar);
    if (!parameter)
        return true;

    const TQuRef<KYxFragment> fragment = GetFragment();
    ValueGrid grid;
    // The grid is filled by this call and used below, so it must come before the test for empty
    // text. In a cell with a range, empty text is refused further down.
    if (!GetValueGrid(row, column, *parameter, grid) && text.empty())
        return true; // as the family has it
    double value = 0;
    KYxUnitComplex unit;
    const bool isValue = KYxUnitUtil::IsValidEqn(text, value, fragment->GetUnitManager(), fragment,
                                                 &parameter->GetUnit(), &unit, false) != KYxUnitUtil::NotAnEquation;
    constexpr double kTolerance = 1e-9; // 7' 6" and 90 in differ in their last digit
    // Limits are part of the range, with a little room for rounding: with an upper limit of 10,
    // 10.0000000005 passes and 10.00000001 doesn't.
    if (text.empty() || !isValue || value < grid.lower - kTolerance || value > grid.upper + kTolerance) {
        if (showWarnings)
            WarningCustomValue(text, row, column);
        return false;
    }
    if (IsCircular(text, *parameter))
        return refuse(MSG_MEMBER_CIRCLE);
    std::wstring message;
    const QVxValueContext context{KYxUnitContext(fragment->GetUnitManager()), fragment, parameter->GetUnit()};
    if (QVxRealEditCtrlBase::AreUnitsValid(text, context, &message))
        return true;
    if (showWarnings)
        refuse(0, message);
    return false;
}

// Whether the text names the parameter itself, or one that is computed from it.
bool QVxPlaceDeselDlg::IsCircular(const CString& text, const KYxReal& parameter) const
{
    struct Names
    {
        TQuRef<KYxFragment> fragment;
        std::vector<TQuRef<KYxNode>> found;
    } names{GetFragment(), {}};
    KYxUnitContext context(names.fragment->GetUnitManager());
    // Evaluating the text calls this for the names in it, which is how they are collected. It
    // takes no captures, so the list reaches it through the data pointer, and names must outlive
    // the evaluation.
    context.SetLookupFnCtx({[](const std::wstring& name, void* data) {
                                auto& all = *static_cast<Names*>(data);
                                const auto real = TQuRefCast<KYxReal>(all.fragment->FindVariable(name));
                                all.found.push_back(real);
                                return real.get();
                            },
                            &names});
    double value = 0;
    // The computed value isn't used; the call is made for the names that it looks up.
    KYxUnitUtil::IsValidEqn(text, value, context, &parameter.GetUnit(), nullptr, false);
    const std::vector<TQuRef<KYxNode>> dependents = KYxFragment::GetAllDependents(parameter);
    return std::ranges::any_of(names.found, [&](const TQuRef<KYxNode>& named) {
        // If d1 is to be "d2 * 2" while d2 is computed from d1, d2 is among the dependents of d1
        // and the text is refused. "d1 + 1" is caught by the first test.
        return named.get() == &parameter || std::ranges::count(dependents, named);
    });
}

void QVxPlaceDeselDlg::WarningCustomValue(const CString& value, int row, int column) const
{
    std::wstring text = GetColumnLabel(column) + L" : " + JAxUtil::LoadJAxMessage(MSG_MEMBER_BAD_VALUE);
    std::wstring nominal, lower, upper;
    // Limits of 5 and 10 with a value of 12 add "[ 5 <= 12 <= 10 ]". A side without a limit is
    // left out along with its sign.
    if (QVxPartDeselUtil::GetMinMax(m_data->GetTable(), row, column, nominal, lower, upper))
        text += L"   [ " + (lower.empty() ? lower : lower + L" <= ") + value +
                (upper.empty() ? upper : L" <= " + upper) + L" ]";
    ZOxUIUtil::MessageBoxDummy(text);
}
