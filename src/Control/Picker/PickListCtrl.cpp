/*
 * Fills a report list with columns and rows, reports or sets its selection, and turns keyboard and
 * mouse input into picking. The value given to AddRow stays with the row as item data, by which
 * SelectData finds it again wherever it stands.
 */
#include "Control/Picker/PickListCtrl.h"

#include "JAx/Message.h"
#include "Util/DialogUtil.h"

void CPickListCtrl::AddColumns(std::span<const Column> columns)
{
    // Adds to the styles already set, such as check boxes, instead of replacing them.
    SetExtendedStyle(GetExtendedStyle() | LVS_EX_FULLROWSELECT);
    for (int index = 0; const Column& column : columns) {
        InsertColumn(index, JAxUtil::LoadJAxMessage(column.titleId), column.format, column.width, index);
        ++index;
    }
}

int CPickListCtrl::AddRow(std::initializer_list<std::wstring> texts, uintptr_t data)
{
    LVITEM item;
    item.mask = LVIF_PARAM;
    item.iItem = GetItemCount();
    item.lParam = static_cast<LPARAM>(data);
    const int row = InsertItem(&item);
    for (int column = 0; const std::wstring& text : texts)
        SetItemText(row, column++, CString(text));
    return row;
}

std::vector<int> CPickListCtrl::GetSelectedRows() const
{
    std::vector<int> rows;
    // Each search starts after the given row: with rows 1 and 4 selected it yields 1, 4 and then
    // −1, which ends the loop.
    for (int row = GetFirstSelectedRow(); row >= 0; row = GetNextItem(row, LVNI_SELECTED))
        rows.push_back(row);
    return rows;
}

void CPickListCtrl::SelectData(uintptr_t data)
{
    const int row = QVxDialogUtil::FindFirstData(*this, data);
    // Unknown data leaves the selection alone.
    if (row < 0)
        return;
    SetItemState(row, LVIS_SELECTED | LVIS_FOCUSED, LVIS_SELECTED | LVIS_FOCUSED);
    EnsureVisible(row, FALSE);
}

BOOL CPickListCtrl::PreTranslateMessage(MSG* message)
{
    constexpr wchar_t kControlA = 1;
    if (message->message == WM_CHAR && message->wParam == kControlA && !(GetStyle() & LVS_SINGLESEL)) {
        for (int row = 0; row < GetItemCount(); ++row)
            SetItemState(row, LVIS_SELECTED | LVIS_FOCUSED, LVIS_SELECTED | LVIS_FOCUSED);
        return TRUE;
    }
    if (message->message == WM_LBUTTONDBLCLK && message->hwnd == m_hWnd) {
        LVHITTESTINFO hit;
        hit.pt = PointOf(message->lParam);
        // A double click beside the rows, or in a column that a derived class excludes, goes on to
        // the base class.
        if (SubItemHitTest(&hit) >= 0 && IsPickedBy(hit.iSubItem)) {
            GetParent()->SendMessage(WM_COMMAND, IDOK);
            return TRUE;
        }
    }
    return CSortedListCtrl::PreTranslateMessage(message);
}

int CPickListCtrl::CompareTexts(const std::wstring& first, const std::wstring& second, bool isAscending)
{
    // Case is ignored: "dash" and "DOT" give a negative order, a positive one when descending,
    // while "DASH" and "dash" tie.
    const int order = CString(first).CompareNoCase(second);
    return isAscending ? order : -order;
}
