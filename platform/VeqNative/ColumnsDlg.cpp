/*
 * Lets the user tick and reorder columns in a list control and hands the result to the tree list.
 * The control's rows are the working state: GetRows reads them out, MoveBy swaps two of them and
 * ShowRows fills the control again. The tree list is changed in OnOK alone, so cancelling leaves
 * it as it was.
 */
#include "VeqNative/ColumnsDlg.h"

#include "VeqNative/Resources.h"
#include "VeqNative/XtraTreeList.h"

#include <algorithm>

BEGIN_MESSAGE_MAP(VEQxColumnsDlg, CDialog)
ON_BN_CLICKED(IDC_COLUMNS_UP, OnUp)
ON_BN_CLICKED(IDC_COLUMNS_DOWN, OnDown)
ON_NOTIFY(LVN_ITEMCHANGED, IDC_COLUMNS_LIST, OnRowChanged)
END_MESSAGE_MAP()

VEQxColumnsDlg::VEQxColumnsDlg(VEQxXtraTreeList& list, const std::wstring& title, CWnd* parent)
    : CDialog(IDD_COLUMNS, parent), m_list(list), m_title(title)
{
}

void VEQxColumnsDlg::DoDataExchange(CDataExchange* exchange)
{
    CDialog::DoDataExchange(exchange);
    DDX_Control(exchange, IDC_COLUMNS_LIST, m_rows);
}

BOOL VEQxColumnsDlg::OnInitDialog()
{
    // Runs DoDataExchange, which ties m_rows to its control; m_rows can't be used before.
    CDialog::OnInitDialog();
    if (!m_title.empty())
        SetWindowText(m_title);
    m_rows.SetExtendedStyle(LVS_EX_CHECKBOXES);
    CRect client;
    m_rows.GetClientRect(client);
    // Leaves room for a vertical scroll bar, so that its coming doesn't bring a horizontal one.
    m_rows.InsertColumn(0, CString(), LVCFMT_LEFT, client.Width() - GetSystemMetrics(SM_CXVSCROLL));

    // The hidden ones come last, where they are out of the way.
    std::vector<Row> rows;
    for (const int column : m_list.GetColumnOrder())
        rows.push_back({column, m_list.GetColumn(column).isVisible});
    // Stable, so that the shown and the hidden columns each keep their order.
    std::ranges::stable_partition(rows, &Row::isShown);
    ShowRows(rows, 0);
    return TRUE;
}

std::vector<VEQxColumnsDlg::Row> VEQxColumnsDlg::GetRows() const
{
    std::vector<Row> rows;
    for (int row = 0; row < m_rows.GetItemCount(); ++row)
        rows.push_back({int(m_rows.GetItemData(row)), m_rows.GetCheck(row) != FALSE});
    return rows;
}

void VEQxColumnsDlg::ShowRows(const std::vector<Row>& rows, int selected)
{
    m_rows.DeleteAllItems();
    for (const Row& row : rows) {
        const int item = m_rows.InsertItem(m_rows.GetItemCount(), CString(m_list.GetColumn(row.column).caption));
        // A row's number changes when it moves, so the column travels along as item data.
        m_rows.SetItemData(item, row.column);
        m_rows.SetCheck(item, row.isShown);
    }
    m_rows.SetItemState(selected, LVIS_SELECTED | LVIS_FOCUSED, LVIS_SELECTED | LVIS_FOCUSED);
    m_rows.EnsureVisible(selected, FALSE);
    UpdateButtons();
}

void VEQxColumnsDlg::MoveBy(int places)
{
    const int selected = GetSelected();
    std::vector<Row> rows = GetRows();
    // Both places must exist, or at() throws. UpdateButtons sees to that: Up is disabled on the
    // first row, Down on the last, and both without a selection.
    std::swap(rows.at(selected), rows.at(selected + places));
    ShowRows(rows, selected + places);
}

void VEQxColumnsDlg::OnRowChanged(NMHDR*, LRESULT* result)
{
    *result = 0;
    UpdateButtons();
}

// A list without columns can't be told from a broken one.
void VEQxColumnsDlg::UpdateButtons()
{
    const int selected = GetSelected();
    GetDlgItem(IDC_COLUMNS_UP)->EnableWindow(selected > 0);
    GetDlgItem(IDC_COLUMNS_DOWN)->EnableWindow(selected >= 0 && selected + 1 < m_rows.GetItemCount());
    GetDlgItem(IDOK)->EnableWindow(std::ranges::any_of(GetRows(), &Row::isShown));
}

void VEQxColumnsDlg::OnOK()
{
    m_list.PushDisableRedraw();
    int place = 0;
    // Only shown columns are counted: with A shown, B hidden and C shown, A gets 0, B kNone and C
    // 1.
    for (const auto [column, isShown] : GetRows())
        m_list.SetColumnVisibleIndex(column, isShown ? place++ : VEQxXtraTreeList::kNone);
    m_list.PopDisableRedraw();
    CDialog::OnOK();
}
