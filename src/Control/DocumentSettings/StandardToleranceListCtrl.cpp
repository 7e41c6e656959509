/*
 * Shows tolerances as rows and lets the user edit them in place. Each row but the last carries a
 * plain pointer to a tolerance that m_data owns, so edits go straight into the page's data, and a
 * row must go before its tolerance does. The base class asks for an editor through one
 * notification and gives it back through another, where the input is checked and stored. A value
 * refused while the page is being confirmed is remembered in m_refusedRow, from which CommitEdit
 * brings the user back to it. Changes are reported through m_onChanged.
 */
#include "Control/DocumentSettings/StandardToleranceListCtrl.h"

#include "Control/DocumentSettings/Resources.h"
#include "JAx/ScopedFlag.h"
#include "MFC/DC.h"
#include "MFC/Menu.h"
#include "MFC/PropertySheet.h"
#include "Windows/Drawing/SystemColors.h"
#include "ZOUI/UIUtil.h"

namespace {
// The values are the column indexes, so they must follow the order in which Initialize inserts the
// columns.
enum EToleranceColumn
{
    ToleranceMarker,
    TolerancePrecision,
    ToleranceValue,
};
// Ids of the child windows that serve as editors. The message map uses that of the precision list
// to end the edit as soon as the list closes.
constexpr UINT kToleranceEditor = 4080, kPrecisionEditor = 4081;
} // namespace

// --- The header ------------------------------------------------------------------------------------------------------

bool QVxDimTextHeaderCtrl::SubclassHeaderCtrl(CHeaderCtrl* header)
{
    if (!SubclassWindow(header->m_hWnd))
        return false;
    // Marks the items that exist now, so the columns must have been inserted before. With
    // HDI_FORMAT as the mask, the format alone is read and written back, and titles and widths
    // stay as they are.
    for (int i = 0; i < GetItemCount(); ++i) {
        HDITEM item;
        item.mask = HDI_FORMAT;
        GetItem(i, &item);
        item.fmt |= HDF_OWNERDRAW;
        SetItem(i, &item);
    }
    return true;
}

void QVxDimTextHeaderCtrl::DrawItem(DRAWITEMSTRUCT* draw)
{
    wchar_t title[256] = {};
    HDITEM item;
    item.mask = HDI_TEXT;
    item.pszText = title;
    item.cchTextMax = int(std::size(title));
    GetItem(int(draw->itemID), &item);
    CDC* const dc = CDC::FromHandle(draw->hDC);
    CRect rect = draw->rcItem;
    dc->DrawFrameControl(rect, DFC_BUTTON, DFCS_BUTTONPUSH);
    // The header looks at its own enabled state, not at that of the list, so whoever disables the
    // list must disable the header too.
    const COLORREF before = dc->SetTextColor(GetSysColor(IsWindowEnabled() ? COLOR_BTNTEXT : COLOR_GRAYTEXT));
    dc->SetBkMode(TRANSPARENT);
    dc->DrawText(title, rect, DT_SINGLELINE | DT_CENTER | DT_VCENTER | DT_NOPREFIX);
    dc->SetTextColor(before);
}

// --- Rows ------------------------------------------------------------------------------------------------------------

BEGIN_MESSAGE_MAP(QVxStandardToleranceListCtrl, QVxListCtrlExtended)
ON_NOTIFY_REFLECT(LCN_GETCELLEDITOR, OnGetCellEditor)
ON_NOTIFY_REFLECT(LCN_RELEASECELLEDITOR, OnReleaseCellEditor)
ON_CBN_CLOSEUP(kPrecisionEditor, OnPrecisionChosen)
ON_COMMAND(MSG_DELETE_TOLERANCE, OnDeleteCommand)
ON_WM_RBUTTONDOWN()
END_MESSAGE_MAP()

QVxStandardToleranceListCtrl::QVxStandardToleranceListCtrl(const TQuRef<KYxUnitManager>& units,
                                                           QVxTolerancePageData& data, EKind kind,
                                                           std::function<void()> onChanged)
    : QVxListCtrlExtended(MSG_ADD_TOLERANCE), m_data(data), m_kind(kind), m_onChanged(std::move(onChanged)),
      m_value(units, kind == Linear ? QVxRealEditCtrlBase::Length : QVxRealEditCtrlBase::Angle, MSG_TOLERANCE_WRONG)
{
    m_value.SetFlyOutPresent(false);
}

std::wstring QVxStandardToleranceListCtrl::GetPrecisionSample(int decimals)
{
    // The 2 stands for the leading "0.", so 3 decimals give "0.123". From 8 decimals on the result
    // is the whole text, as substr stops at its end.
    return std::wstring(L"0.12345678").substr(0, size_t(decimals) + 2);
}

void QVxStandardToleranceListCtrl::Initialize()
{
    constexpr int kMarkerWidth = 16, kRoomForValues = 100;
    InsertColumn(ToleranceMarker, CString(), LVCFMT_LEFT, kMarkerWidth);
    for (const uint32_t id : {MSG_TOLERANCE_PRECISION_COLUMN, MSG_TOLERANCE_VALUE_COLUMN}) {
        const CString title = JAxUtil::LoadJAxMessage(id);
        InsertColumn(GetColumnCount(), title, LVCFMT_LEFT, GetStringWidth(title) + kRoomForValues);
    }
    QVxListCtrlExtended::Initialize();
}

// Call it once, when the columns and the last row are there. It doesn't clear the list, so a
// second call would show the tolerances twice.
void QVxStandardToleranceListCtrl::ShowTolerances()
{
    m_header.SubclassHeaderCtrl(GetHeaderCtrl());
    for (const auto& tolerance : m_kind == Linear ? m_data.GetLinearTolerances() : m_data.GetAngularTolerances()) {
        // The last row asks for a new tolerance and has to stay last, so rows go in just before
        // it.
        const int row = InsertItem(GetItemCount() - 1, CString());
        SetItemData(row, uintptr_t(tolerance.get()));
        ShowRow(row);
    }
    SetActiveRow(0); // so that keys work from the start
}

void QVxStandardToleranceListCtrl::ShowRow(int row)
{
    const QVxStandardTolerance* const tolerance = GetTolerance(row);
    SetItemText(row, TolerancePrecision, GetPrecisionSample(tolerance->GetPrecision()));
    SetItemText(row, ToleranceValue, tolerance->GetTolerance());
}

// Hit tests and the editing cell may give a negative row, which yields null like the last row.
// Callers take null to mean that there is nothing to edit or delete.
QVxStandardTolerance* QVxStandardToleranceListCtrl::GetTolerance(int row) const
{
    return row < 0 ? nullptr : reinterpret_cast<QVxStandardTolerance*>(GetItemData(row));
}

bool QVxStandardToleranceListCtrl::Exists(int precision) const
{
    return m_kind == Linear ? m_data.StandardLinearToleranceExists(uint16_t(precision))
                            : m_data.StandardAngularToleranceExists(uint16_t(precision));
}

void QVxStandardToleranceListCtrl::OnMakeNewItem()
{
    SetFocus();
    // Ends a running edit before the data changes, so that its input is dealt with while its row
    // is still where it was.
    EndEditCell(TRUE);
    const QVxStandardTolerance* const tolerance =
        m_kind == Linear ? m_data.NewLinearTolerance(-1) : m_data.NewAngularTolerance(-1);
    // The data may refuse a further tolerance. The list then stays as it is and the page doesn't
    // count as changed.
    if (!tolerance)
        return;
    const int row = InsertItem(GetItemCount() - 1, CString());
    SetItemData(row, uintptr_t(tolerance));
    ShowRow(row);
    m_onChanged();
    BeginEditCell(row, TolerancePrecision);
}

void QVxStandardToleranceListCtrl::OnDeleteRow(int row)
{
    const QVxStandardTolerance* const tolerance = GetTolerance(row);
    if (!tolerance)
        return;
    // The row goes first, so that no row is left with a pointer to a removed tolerance.
    DeleteItem(row);
    m_data.RemoveTolerance(tolerance);
    m_onChanged();
    SetActiveRow(row); // that of the next one, or the last one
}

void QVxStandardToleranceListCtrl::OnRButtonDown(UINT keys, CPoint point)
{
    EndEditCell(TRUE);
    QVxListCtrlExtended::OnRButtonDown(keys, point);
    const int row = HitTest(point);
    if (!GetTolerance(row))
        return;
    SetFocus();
    // The menu's command carries no row: OnDeleteCommand deletes the active one. The row under the
    // mouse must therefore become active before the menu opens.
    SetActiveRow(row);
    CMenu menu;
    menu.CreatePopupMenu();
    menu.AppendMenu(MF_STRING, MSG_DELETE_TOLERANCE, JAxUtil::LoadJAxMessage(MSG_DELETE_TOLERANCE));
    // HitTest needed client coordinates, but the menu wants those of the screen, so the point is
    // converted only now.
    ClientToScreen(&point);
    menu.TrackPopupMenu(TPM_LEFTALIGN | TPM_RIGHTBUTTON, point.x, point.y, this);
}

// --- Editing ---------------------------------------------------------------------------------------------------------

void QVxStandardToleranceListCtrl::OnGetCellEditor(NMHDR* header, LRESULT* result)
{
    auto& ask = *reinterpret_cast<NMLISTCELLEDITOR*>(header);
    *result = 0;
    // A result of 0 means that the cell has no editor. That holds for the last row and for the
    // marker column.
    const QVxStandardTolerance* const tolerance = GetTolerance(ask.iItem);
    if (!tolerance || ask.iSubItem == ToleranceMarker)
        return;
    const CRect cell = GetCellRect(ask.iItem, ask.iSubItem);
    if (ask.iSubItem == TolerancePrecision) {
        CreatePrecisionEditor(cell, *tolerance);
        ask.window = m_precision.m_hWnd;
    } else {
        CreateValueEditor(cell, *tolerance);
        ask.window = m_value.m_hWnd;
    }
    *result = 1;
}

// Offers the precisions that no other row has.
void QVxStandardToleranceListCtrl::CreatePrecisionEditor(const CRect& cell, const QVxStandardTolerance& tolerance)
{
    constexpr int kCount = QVxTolerancePageData::kMaxPrecision + 1;
    m_precision.DestroyWindow();
    // The height of a combo box includes its open list, so there is room for all precisions and a
    // little more. The closed part gets its height from SetItemHeight below, less the borders, to
    // fit the cell.
    m_precision.Create(WS_CHILD | WS_VSCROLL | WS_TABSTOP | CBS_DROPDOWNLIST,
                       {cell.left, cell.top, cell.right, cell.top + cell.Height() * (kCount + 2)}, this,
                       kPrecisionEditor);
    m_precision.SetFont(GetFont());
    constexpr int kBorders = 6;
    m_precision.SetItemHeight(-1, cell.Height() - kBorders);
    for (int precision = 0; precision < kCount; ++precision) {
        // The row's own precision exists already but must be offered, or the user couldn't keep
        // it. Skipped precisions shift the entries, so each carries its number: if other rows have
        // 0 and 1, entry 0 stands for 2.
        const bool isOwn = precision == tolerance.GetPrecision();
        if (!isOwn && Exists(precision))
            continue;
        const int entry = m_precision.AddString(GetPrecisionSample(precision));
        m_precision.SetItemData(entry, uintptr_t(precision));
        if (isOwn)
            m_precision.SetCurSel(entry);
    }
}

void QVxStandardToleranceListCtrl::CreateValueEditor(const CRect& cell, const QVxStandardTolerance& tolerance)
{
    m_value.DestroyWindow();
    m_value.Create(WS_CHILD | ES_AUTOHSCROLL, cell, this, kToleranceEditor);
    m_value.SetFont(GetFont());
    m_value.SetMargins(4, 0);
    m_value.Show(tolerance.GetTolerance());
    // With everything selected, typing replaces the old value.
    m_value.SetSel(0, -1);
}

void QVxStandardToleranceListCtrl::OnReleaseCellEditor(NMHDR* header, LRESULT* result)
{
    const auto& release = *reinterpret_cast<const NMLISTCELLRELEASE*>(header);
    *result = 1;
    // Forgets an earlier refusal, so that CommitEdit doesn't act on one that no longer matters.
    m_refusedRow = -1;
    Cell cell;
    GetEditingCell(cell);
    QVxStandardTolerance* const tolerance = GetTolerance(cell.row);
    if (!release.isKept || !tolerance)
        return;
    // Kept for comparison, so that an edit that changes nothing doesn't mark the page as modified.
    const KYxStandardTolerance before = tolerance->GetValue();
    if (cell.column == TolerancePrecision) {
        tolerance->SetPrecision(uint16_t(m_precision.GetItemData(m_precision.GetCurSel())));
    } else if (const std::wstring fault = m_value.FindFault(); fault.empty()) {
        tolerance->SetTolerance(m_value.GetSetting());
    } else {
        // The focus tells why the edit ended. On the way to Cancel the fault doesn't matter and no
        // message appears. OK, Apply and CommitEdit confirm the page, so the row is noted for
        // reopening. In each case the tolerance keeps its old value.
        const CWnd* const next = GetFocus();
        const int button = next ? next->GetDlgCtrlID() : 0;
        if (button == IDCANCEL)
            return;
        if (m_isCommitting || button == IDOK || button == ID_APPLY_NOW)
            m_refusedRow = cell.row;
        ZOxUIUtil::MessageBoxDummy(fault);
    }
    if (tolerance->GetValue() == before)
        return;
    ShowRow(cell.row);
    m_onChanged();
}

// Whoever clicks OK while he types hears of a fault when the list loses the focus. The click must not close the page
// then.
bool QVxStandardToleranceListCtrl::CommitEdit()
{
    {
        // The flag covers just the end of the edit and is down again before the editor is
        // reopened. If the edit has already ended because a click on OK took the focus,
        // m_refusedRow still holds the row from then.
        const JAxScopedFlag committing(m_isCommitting);
        EndEditCell(TRUE);
    }
    // Taking the row out resets it, so one refusal holds the page back once. If the editor can't
    // be opened again, the result is true and the user isn't stuck on the page.
    const int row = std::exchange(m_refusedRow, -1);
    return row < 0 || !BeginEditCell(row, ToleranceValue);
}
