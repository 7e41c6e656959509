/*
 * Shows a list of parameters, each with a yes or no to purging it, and lets the user flip the
 * answers singly or all at once. Entries must be added before the dialog opens, because
 * OnInitDialog makes the rows from them. A row and its entry share their index, and Set changes
 * both together. The dialog purges nothing itself: GetChosen reports the answers, from the entries
 * and not from the list control.
 */
#include "Command/Parameters/PurgeParamsDialog.h"

#include "Command/Parameters/Groups/Resources.h"
#include "Command/Parameters/Resources.h"
#include "Control/Styles/Library/Resources.h"
#include "JAx/Message.h"

BEGIN_MESSAGE_MAP(QVxPurgeParamsDialog, QVxDialog)
ON_NOTIFY(LVN_ITEMCHANGING, IDC_PARAM_PURGE_LIST, OnItemChanging)
ON_NOTIFY(NM_CLICK, IDC_PARAM_PURGE_LIST, OnClick)
ON_BN_CLICKED(IDC_PARAM_PURGE_ALL, OnPurgeAll)
ON_BN_CLICKED(IDC_PARAM_PURGE_NONE, OnKeepAll)
END_MESSAGE_MAP()

QVxPurgeParamsDialog::QVxPurgeParamsDialog(CWnd* parent) : QVxDialog(IDD_PARAM_PURGE, nullptr, parent) {}

void QVxPurgeParamsDialog::DoDataExchange(CDataExchange* exchange)
{
    QVxDialog::DoDataExchange(exchange);
    DDX_Control(exchange, IDC_PARAM_PURGE_LIST, m_list);
}

void QVxPurgeParamsDialog::Add(const TQuRef<KYxScalar>& parameter, EState state)
{
    const Entry entry{parameter, state};
    // An entry equal to an earlier one is dropped; the others keep their order.
    if (std::ranges::find(m_entries, entry) == m_entries.end())
        m_entries.push_back(entry);
}

std::vector<TQuRef<KYxScalar>> QVxPurgeParamsDialog::GetChosen() const
{
    std::vector<TQuRef<KYxScalar>> chosen;
    for (const Entry& entry : m_entries)
        if (entry.state == Purge)
            chosen.push_back(entry.parameter);
    return chosen;
}

BOOL QVxPurgeParamsDialog::OnInitDialog()
{
    const BOOL setsFocus = QVxDialog::OnInitDialog();
    CRect client;
    m_list.GetClientRect(&client);
    // The second column gets what the division leaves: a width of 403 is split into 322 and 81.
    const int nameWidth = client.Width() * 4 / 5;
    m_list.InsertColumn(0, JAx::LoadJAxMessage(MSG_PARAM_COLUMN_NAME), LVCFMT_LEFT, nameWidth);
    m_list.InsertColumn(1, JAx::LoadJAxMessage(MSG_PURGE_STYLES_ACTION), LVCFMT_LEFT, client.Width() - nameWidth);
    for (size_t i = 0; i < m_entries.size(); ++i) {
        m_list.InsertItem(int(i), m_entries[i].parameter->GetName());
        // The row must exist by now, as Set writes into its second column.
        Set(int(i), m_entries[i].state);
    }
    return setsFocus;
}

void QVxPurgeParamsDialog::Set(int index, EState state)
{
    m_entries[size_t(index)].state = state;
    m_list.SetItemText(index, 1, JAx::LoadJAxMessage(state == Purge ? MSG_MANAGE_STYLES_YES : MSG_MANAGE_STYLES_NO));
}

// Rows are never selected: only the answers count.
void QVxPurgeParamsDialog::OnItemChanging(NMHDR* header, LRESULT* result)
{
    // A nonzero result forbids the change, here only for a row about to become selected.
    const auto& change = *reinterpret_cast<const NMLISTVIEW*>(header);
    *result = (change.uNewState & LVIS_SELECTED) && !(change.uOldState & LVIS_SELECTED);
}

void QVxPurgeParamsDialog::OnClick(NMHDR* header, LRESULT* result)
{
    *result = 0;
    LVHITTESTINFO test;
    test.pt = reinterpret_cast<const NMITEMACTIVATE*>(header)->ptAction;
    m_list.SubItemHitTest(&test);
    // A click outside the rows gives -1 as the item, and one on a name changes nothing.
    if (test.iItem >= 0 && test.iSubItem == 1)
        Set(test.iItem, m_entries[size_t(test.iItem)].state == Purge ? Keep : Purge);
}

void QVxPurgeParamsDialog::OnPurgeAll()
{
    for (size_t i = 0; i < m_entries.size(); ++i)
        Set(int(i), Purge);
}

void QVxPurgeParamsDialog::OnKeepAll()
{
    for (size_t i = 0; i < m_entries.size(); ++i)
        Set(int(i), Keep);
}
