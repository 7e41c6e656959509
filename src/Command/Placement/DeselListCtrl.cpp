/*
 * Shows rows that hold no more than an id, and works in two ways depending on whether the list has
 * an owner. With an owner, clicks, F2 and space go to that dialog, which decides what happens;
 * without one the base list handles them. The texts of a row belong to the dialog, which is asked
 * for them again when the rows are sorted. The sort column and its direction are kept here, and
 * the arrow in the header must follow them.
 */
#include "Command/Placement/DeselListCtrl.h"

#include "Command/Placement/PlaceDeselDlg.h"
#include "Command/Placement/Resources.h"
#include "JAx/Message.h"
#include "MFC/DC.h"

BEGIN_MESSAGE_MAP(QVxDeselListCtrl, ZOxListCtrl)
ON_WM_ENABLE()
ON_WM_LBUTTONDOWN()
ON_WM_KEYDOWN()
ON_WM_SETFOCUS()
ON_NOTIFY_REFLECT(LVN_COLUMNCLICK, OnColumnClick)
END_MESSAGE_MAP()

static constexpr int kMarkWidth = 16;

void QVxDeselListCtrl::InsertColumns()
{
    InsertColumn(MarkColumn, L"", LVCFMT_LEFT, kMarkWidth);
    InsertColumn(LabelColumn, JAxUtil::LoadJAxMessage(MSG_MEMBER_KEY), LVCFMT_LEFT, 0, LabelColumn);
    InsertColumn(ValueColumn, JAxUtil::LoadJAxMessage(MSG_MEMBER_VALUE), LVCFMT_LEFT, 0, ValueColumn);
    FitColumns();
}

// With a client width of 233 pixels, 16 go to the marks and 17 stay free for a scroll bar, so both
// text columns get 100.
void QVxDeselListCtrl::FitColumns()
{
    constexpr int kScrollRoom = 17;
    CRect client;
    GetClientRect(&client);
    const int half = (client.Width() - kMarkWidth - kScrollRoom) / 2;
    SetColumnWidth(LabelColumn, half);
    SetColumnWidth(ValueColumn, half);
}

void QVxDeselListCtrl::AddRow(int id)
{
    const int row = InsertItem(GetItemCount(), L"");
    SetItemText(row, LabelColumn, LPSTR_TEXTCALLBACK);
    SetItemText(row, ValueColumn, LPSTR_TEXTCALLBACK);
    SetItemData(row, uintptr_t(id));
}

// --- Drawing ---------------------------------------------------------------------------------------------------------

int QVxDeselListCtrl::DrawRow(CDC* dc, int row)
{
    const COLORREF background = dc->GetBkColor();
    if (!IsWindowEnabled())
        dc->SetBkColor(GetSysColor(COLOR_BTNFACE));
    const int result = ZOxListCtrl::DrawRow(dc, row);
    dc->SetBkColor(background);
    return result;
}

// Of a disabled list the empty room is grey too.
void QVxDeselListCtrl::OnEnable(BOOL enable)
{
    ZOxListCtrl::OnEnable(enable);
    SendMessage(LVM_SETBKCOLOR, 0, LPARAM(enable ? CLR_DEFAULT : GetSysColor(COLOR_BTNFACE)));
}

// --- Clicks and keys -------------------------------------------------------------------------------------------------

void QVxDeselListCtrl::OnLButtonDown(UINT keys, CPoint point)
{
    if (!m_owner) {
        ZOxListCtrl::OnLButtonDown(keys, point);
        return;
    }
    LVHITTESTINFO hit;
    hit.pt = point;
    if (SubItemHitTest(&hit) < 0 || !(hit.flags & LVHT_ONITEM))
        return;
    // The focus is moved before the dialog hears of the click, so a control that the dialog then
    // gives the focus to keeps it.
    SetFocus(); // Tab goes on from here
    MarkRow(hit.iItem);
    m_owner->OnLButtonDown(hit.iItem, hit.iSubItem);
}

// Who comes by Tab sees where he is, and can type at once.
void QVxDeselListCtrl::OnSetFocus(CWnd* old)
{
    if (GetActiveRow() < 0)
        MarkRow(0);
    ZOxListCtrl::OnSetFocus(old);
}

// Sets the focused state alone and leaves the selection as it is. A list control has one focused
// item at most, so the mark leaves the former row by itself.
void QVxDeselListCtrl::MarkRow(int row)
{
    SetItemState(row, LVIS_FOCUSED, LVIS_FOCUSED);
}

// Who works without the mouse opens the values of the active key.
void QVxDeselListCtrl::OnKeyDown(UINT key, UINT repeats, UINT flags)
{
    if (m_owner && (key == VK_F2 || key == VK_SPACE) && GetActiveRow() >= 0)
        m_owner->OnLButtonDown(GetActiveRow(), ValueColumn);
    else
        ZOxListCtrl::OnKeyDown(key, repeats, flags);
}

void QVxDeselListCtrl::SetArrow(int column, int arrow)
{
    HDITEM item;
    item.mask = HDI_FORMAT;
    if (!GetHeaderCtrl()->GetItem(column, &item))
        return;
    // Both arrow bits are cleared first, so 0 takes the arrow away, while the other bits, such as
    // the alignment, stay.
    item.fmt = (item.fmt & ~(HDF_SORTUP | HDF_SORTDOWN)) | arrow;
    GetHeaderCtrl()->SetItem(column, &item);
}

void QVxDeselListCtrl::ShowSortArrow()
{
    SetArrow(m_sortColumn, m_isAscending ? HDF_SORTUP : HDF_SORTDOWN);
}

void QVxDeselListCtrl::OnColumnClick(NMHDR* header, LRESULT* result)
{
    *result = 0;
    const int column = reinterpret_cast<const NMLISTVIEW*>(header)->iSubItem;
    // The old arrow must go while m_sortColumn still names its column. The direction is worked out
    // before that field changes too: a second click on the same column turns ascending into
    // descending, another column starts ascending.
    SetArrow(m_sortColumn, 0);
    m_isAscending = column != m_sortColumn || !m_isAscending;
    m_sortColumn = column;
    ShowSortArrow();

    struct Order
    {
        const QVxPlaceDeselDlg* dialog;
        const QVxDeselListCtrl* list;
    } order{m_owner ? m_owner : dynamic_cast<QVxPlaceDeselDlg*>(GetParent()), this};
    if (!order.dialog)
        return;
    // SortItems passes the data of the items, which AddRow set to the ids, not row numbers. The
    // lambda captures nothing, as it must turn into a plain callback, so dialog and list come
    // through the argument. That may lie on the stack, because the sort is over when SortItems
    // returns.
    const auto compare = [](LPARAM first, LPARAM second, LPARAM argument) {
        const auto& [dialog, list] = *reinterpret_cast<const Order*>(argument);
        const bool areKeys = list->m_owner != nullptr;
        const CString a = dialog->GetListText(areKeys, int(first), list->m_sortColumn),
                      b = dialog->GetListText(areKeys, int(second), list->m_sortColumn);
        return list->m_isAscending ? a.CompareNoCase(b) : b.CompareNoCase(a);
    };
    SortItems(compare, reinterpret_cast<uintptr_t>(&order));
}
