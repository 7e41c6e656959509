/*
 * Edits an ordered list of names with buttons to add, delete and move them. The editor receives
 * the button clicks and label edits and passes them to the list control, which changes the items
 * and notes that they were modified. The item counts that it returns tell the editor which buttons
 * to switch. The names are kept only as item texts, and GetNames reads them back in their order.
 */
#include "Command/CompInterface/MatchListCtrl.h"

#include "Command/CompInterface/Dialog/Resources.h"
#include "JAx/Message.h"
#include "MFC/App.h"
#include "MFC/Dialog.h"
#include "MFC/Edit.h"
#include "MFC/ToolTipCtrl.h"

// --- The list --------------------------------------------------------------------------------------------------------

int QVxJoinpinMatchListCtrl::AddNewItem()
{
    const CString base = JAx::LoadJAxMessage(MSG_MATCH_NEW_NAME);
    CString name;
    // Counts up until a name is free: if the base with 1 and with 2 is taken, the new item gets 3.
    // The empty name starts the first round, and -1 leaves no item out of the comparison.
    for (int number = 1; name.IsEmpty() || HasItemNamed(name, -1); ++number)
        name = base + std::to_wstring(number);
    if (const int index = InsertItem(GetItemCount(), name); index >= 0) {
        m_isModified = true;
        SelectItem(index);
        EditItem(index);
    }
    return GetItemCount();
}

// Names that differ only in case count as equal. An item that is being renamed passes its own
// index, so it doesn't clash with itself.
bool QVxJoinpinMatchListCtrl::HasItemNamed(const CString& name, int exceptIndex) const
{
    for (int i = 0; i < GetItemCount(); ++i)
        if (i != exceptIndex && name.CompareNoCase(GetItemText(i, 0)) == 0)
            return true;
    return false;
}

int QVxJoinpinMatchListCtrl::DeleteSelectedItem()
{
    SetFocus();
    const int index = GetNextItem(-1, LVNI_SELECTED);
    if (index >= 0) {
        m_isModified = true;
        DeleteItem(index);
        // Selects the item that moved into the gap, or else the new last one: after deleting index
        // 2 of three items it is index 1. For an emptied list this gives -1, which SelectItem
        // ignores.
        SelectItem(std::min(index, GetItemCount() - 1));
    }
    return GetItemCount();
}

void QVxJoinpinMatchListCtrl::MoveSelectedItem(int by)
{
    SetFocus();
    const int index = GetNextItem(-1, LVNI_SELECTED), next = index + by;
    if (index < 0 || next < 0 || next >= GetItemCount())
        return;
    m_isModified = true;
    const CString name = GetItemText(index, 0);
    DeleteItem(index);
    // The target index holds for the shortened list as well: moving A in A, B, C by 1 leaves B, C,
    // and inserting at 1 gives B, A, C. Only the text is carried over to the new item.
    SelectItem(InsertItem(next, name));
}

void QVxJoinpinMatchListCtrl::RenameItem(int index, const CString& newName)
{
    // A name that another item has is refused, and the label opens again for a new try. An empty
    // one passes this test but never replaces the old text.
    if (!newName.IsEmpty() && HasItemNamed(newName, index)) {
        AfxMessageBox(JAx::LoadJAxMessage(MSG_MATCH_NAME_TAKEN));
        EditItem(index);
        return;
    }
    m_isModified = true;
    if (!newName.IsEmpty())
        SetItemText(index, 0, newName);
}

int QVxJoinpinMatchListCtrl::GetItemNames(std::vector<std::wstring>& names) const
{
    const int count = GetItemCount();
    // Appends to what the vector already holds.
    for (int i = 0; i < count; ++i)
        names.push_back(GetItemText(i, 0));
    return count;
}

void QVxJoinpinMatchListCtrl::SelectItem(int index)
{
    if (index < 0)
        return;
    constexpr UINT kState = LVIS_SELECTED | LVIS_FOCUSED;
    SetItemState(index, kState, kState);
    EnsureVisible(index, FALSE);
}

void QVxJoinpinMatchListCtrl::EditItem(int index)
{
    SetFocus();
    EnsureVisible(index, FALSE);
    EditLabel(index);
}

// --- The list with its buttons ---------------------------------------------------------------------------------------

void QVxMatchListEditor::DoDataExchange(CDataExchange* exchange)
{
    DDX_Control(exchange, IDC_MATCH_LIST, m_list);
    DDX_Control(exchange, IDC_MATCH_ADD, m_add);
    DDX_Control(exchange, IDC_MATCH_DELETE, m_delete);
    DDX_Control(exchange, IDC_MATCH_UP, m_up);
    DDX_Control(exchange, IDC_MATCH_DOWN, m_down);
}

void QVxMatchListEditor::Init(CToolTipCtrl& toolTip)
{
    const auto init = [&](QojButton& button, UINT icon, uint32_t tip) {
        button.SetIcon(icon);
        toolTip.AddTool(&button, CString(JAx::LoadJAxMessage(tip)));
    };
    init(m_add, IDI_MATCH_ADD, MSG_MATCH_ADD);
    init(m_delete, IDI_MATCH_DELETE, MSG_MATCH_DELETE);
    init(m_up, IDI_MATCH_UP, MSG_MATCH_UP);
    init(m_down, IDI_MATCH_DOWN, MSG_MATCH_DOWN);
}

void QVxMatchListEditor::SetNames(const std::vector<std::wstring>& names, bool isEditable)
{
    m_list.DeleteAllItems();
    for (const std::wstring& name : names)
        m_list.InsertItem(m_list.GetItemCount(), CString(name));
    m_list.SelectItem(m_list.GetItemCount() - 1);
    m_list.EnableWindow(isEditable);
    m_add.EnableWindow(isEditable);
    for (QojButton* button : {&m_delete, &m_up, &m_down})
        button->EnableWindow(isEditable && !names.empty());
}

void QVxMatchListEditor::Show(bool shows)
{
    for (CWnd* control : {static_cast<CWnd*>(&m_list), static_cast<CWnd*>(&m_add), static_cast<CWnd*>(&m_delete),
                          static_cast<CWnd*>(&m_up), static_cast<CWnd*>(&m_down)})
        control->ShowWindow(shows ? SW_SHOW : SW_HIDE);
}

std::vector<std::wstring> QVxMatchListEditor::GetNames() const
{
    std::vector<std::wstring> names;
    m_list.GetItemNames(names);
    return names;
}

void QVxMatchListEditor::OnAddButton()
{
    const int count = m_list.AddNewItem();
    m_delete.EnableWindow(TRUE);
    // Moving starts to make sense with the second item; beyond that the two buttons are on
    // already.
    if (count == 2) {
        m_up.EnableWindow(TRUE);
        m_down.EnableWindow(TRUE);
    }
}

void QVxMatchListEditor::OnDeleteButton()
{
    const int count = m_list.DeleteSelectedItem();
    if (count == 0)
        m_delete.EnableWindow(FALSE);
    if (count <= 1) {
        m_up.EnableWindow(FALSE);
        m_down.EnableWindow(FALSE);
    }
}

// The list never takes the text by itself.
void QVxMatchListEditor::OnEndLabelEdit(NMHDR* header, LRESULT* result)
{
    const LVITEM& item = reinterpret_cast<const NMLVDISPINFO*>(header)->item;
    *result = 0;
    // Windows passes a null text when the user cancels the edit. CString makes an empty one of it,
    // so the item keeps its name.
    m_list.RenameItem(item.iItem, CString(item.pszText));
}
