// How the values of the keys lead to a member, and the list and the tree in which the user chooses them.
#include "Command/Placement/PlaceDeselDlg.h"

#include "Command/Placement/Resources.h"
#include "Command/Placement/SelectKeyDlg.h"
#include "JAx/Message.h"
#include "QvSrv/Family/PartDeselUtil.h"

#include <unordered_set>

// Returned by reference for a key out of range, so it has to outlive the call.
static const CString kNoText;

std::wstring QVxPlaceDeselDlg::GetColumnLabel(int column) const
{
    const ZOxSceneDoc* const family = GetFamily();
    const std::wstring label = QVxPartDeselUtil::GetColumnLabel(m_data->GetTable(), column);
    std::wstring set, name, shown;
    return QVxPartDeselUtil::IsPropertyCombine(family, label, set, name) &&
                   QVxPartDeselUtil::PropertyTabNameToUIName(family, set, name, shown)
               ? shown
               : label;
}

const CString& QVxPlaceDeselDlg::GetKeyLabel(int key) const
{
    // The cast turns a negative key into a huge number, so one comparison covers both ends of the
    // range.
    return size_t(key) < m_keys.size() ? m_keys[size_t(key)].label : kNoText;
}

const CString& QVxPlaceDeselDlg::GetKeyCurValue(int key) const
{
    return size_t(key) < m_keys.size() ? m_keys[size_t(key)].value : kNoText;
}

void QVxPlaceDeselDlg::InitializeKeyLabels()
{
    m_keys.clear();
    m_keyList.DeleteAllItems();
    for (const int column : QVxPartDeselUtil::GetKeyList(m_data->GetTable())) {
        const int key = int(m_keys.size());
        // A key without a column (-1) keeps its place in m_keys but gets no row in the list. For
        // the columns 4, -1, 7 the list has two rows with the ids 0 and 2, so an item has to go
        // through GetRowId before it indexes m_keys.
        m_keys.push_back({column, column == -1 ? std::wstring() : GetColumnLabel(column)});
        if (column != -1)
            m_keyList.AddRow(key);
    }
}

// --- From keys to members --------------------------------------------------------------------------------------------

bool QVxPlaceDeselDlg::MatchesKeys(int row, bool onlyFixed) const
{
    // Keys without a column match anything. With onlyFixed just the fixed keys have to agree with
    // the row, which tells what is still possible; without it each key that has a value counts,
    // which finds the member.
    return std::ranges::all_of(m_keys, [&](const Key& key) {
        return key.column == -1 || (onlyFixed ? !key.isFixed : key.value.empty()) ||
               m_members.GetCell(row, key.column) == key.value;
    });
}

void QVxPlaceDeselDlg::UpdateAllAllKeys()
{
    // Collects the distinct values in the order of the rows, whatever the other keys say. Members
    // start at row 1.
    for (Key& key : m_keys) {
        key.all.clear();
        std::unordered_set<std::wstring> known;
        for (int row = 1; key.column != -1 && row < m_members.CountRows(); ++row)
            if (const std::wstring& value = m_members.GetCell(row, key.column); known.insert(value).second)
                key.all.push_back(value);
    }
}

int QVxPlaceDeselDlg::UpdateAllKeys()
{
    // Collected before a value changes: the loop below changes free keys and this test looks at
    // fixed ones, so the rows hold for all keys. Rows 1 (10, steel), 2 (10, brass) and 3 (20,
    // steel) with 20 fixed leave row 3: steel is the one material offered, a free value of brass
    // is cleared and replaced by steel, and 3 is returned.
    std::vector<int> matching;
    for (int row = 1; row < m_members.CountRows(); ++row)
        if (MatchesKeys(row, true))
            matching.push_back(row);
    for (Key& key : m_keys) {
        if (key.column == -1)
            continue;
        key.offered.clear();
        if (key.isFixed) {
            key.offered.push_back(key.value);
            continue;
        }
        std::unordered_set<std::wstring> known;
        for (const int row : matching)
            if (const std::wstring& value = m_members.GetCell(row, key.column); known.insert(value).second)
                key.offered.push_back(value);
        if (!known.contains(key.value))
            key.value.clear();
        if (key.offered.size() == 1)
            key.value = key.offered.front();
    }

    // The values that free keys kept are each possible, but not necessarily together in one row;
    // then the result is -1 and empty keys stay empty. Otherwise the first row that fits fills
    // them.
    int found = -1;
    for (int row = 1; row < m_members.CountRows() && found < 0; ++row)
        if (MatchesKeys(row, false))
            found = row;
    if (found > 0)
        for (Key& key : m_keys)
            if (key.column != -1 && key.value.empty())
                key.value = m_members.GetCell(found, key.column);
    UpdateFreeKeys(found);
    return found;
}

void QVxPlaceDeselDlg::SelectRow(int row)
{
    for (Key& key : m_keys) {
        key.isFixed = false;
        if (key.column != -1)
            key.value = m_members.GetCell(row, key.column);
    }
}

// --- List ------------------------------------------------------------------------------------------------------------

void QVxPlaceDeselDlg::OnLButtonDown(int item, int column)
{
    if (m_isRowLocked || column != QVxDeselListCtrl::ValueColumn)
        return;
    const int key = m_keyList.GetRowId(item);
    CRect cell = m_keyList.GetCellRect(item, column);
    m_keyList.ClientToScreen(&cell);
    QVxSelectKeyDlg list(m_keys[size_t(key)].offered, m_keys[size_t(key)].all, m_keys[size_t(key)].value, this);
    list.SetPosRect(cell);
    if (list.DoModal() == IDOK)
        ChooseKeyValue(key, list.GetValueStr());
}

void QVxPlaceDeselDlg::ChooseKeyValue(int key, const CString& value)
{
    // One that the other keys exclude is the first of a new choice.
    if (!std::ranges::count(m_keys[size_t(key)].offered, value))
        for (Key& other : m_keys)
            other.isFixed = false;
    // With 10 and steel both fixed, choosing 20 instead of 10 releases steel as well, because a
    // fixed key offers just its own value. Steel then stays only if a row with 20 has it.
    m_keys[size_t(key)].isFixed = true;
    m_keys[size_t(key)].value = value;
    const int row = UpdateAllKeys();
    SetChosenRow(row);
    SelectMember(row);
    RedrawLists();
    UpdateUI();
}

void QVxPlaceDeselDlg::OnGetCellEditorPrimaryKey(NMHDR*, LRESULT* result)
{
    *result = !m_isRowLocked; // there is none
}

// --- Tree ------------------------------------------------------------------------------------------------------------

// An item carries the first row that it stands for, and above that the key.
static constexpr int kRowBits = 32;

void QVxPlaceDeselDlg::InitKeyTree()
{
    const HTREEITEM root = m_keyTree.InsertItem(JAxUtil::LoadJAxMessage(MSG_MEMBER_ALL), TVI_ROOT, TVI_LAST);
    // Rows with the same value below the same parent share an item; having the parent in the
    // lookup keeps steel below 10 apart from steel below 20.
    std::map<std::pair<HTREEITEM, std::wstring>, HTREEITEM> items;
    for (int row = 1; row < m_members.CountRows(); ++row) {
        HTREEITEM item = root;
        for (size_t key = 0; key < m_keys.size(); ++key) {
            if (m_keys[key].column == -1)
                continue;
            HTREEITEM& child = items[{item, m_members.GetCell(row, m_keys[key].column)}];
            if (!child) {
                const std::wstring& value = m_members.GetCell(row, m_keys[key].column);
                child = m_keyTree.InsertItem(m_keys[key].label + L" = " + value, item, TVI_LAST);
                // Row 5 of key 1 gives 0x100000005, which takes a uintptr_t of 64 bits. Rows start
                // at 1, so this is not 0, while the root keeps 0; OnSelChangedKeyTree tells them
                // apart by that.
                m_keyTree.SetItemData(child, uintptr_t(row) | uintptr_t(key) << kRowBits);
            }
            item = child;
        }
    }
    m_keyTree.Expand(root, TVE_EXPAND);
    m_isTreeBuilt = true;
}

HTREEITEM QVxPlaceDeselDlg::FindRowItemInTree(HTREEITEM item, int row) const
{
    if (!item)
        return nullptr;
    HTREEITEM child = m_keyTree.GetChildItem(item);
    // Only a leaf is compared. An item above it carries the row of its first leaf and would end
    // the search too early.
    if (!child)
        return int(uint32_t(m_keyTree.GetItemData(item))) == row ? item : nullptr;
    for (; child; child = m_keyTree.GetNextSiblingItem(child))
        if (const HTREEITEM found = FindRowItemInTree(child, row))
            return found;
    return nullptr;
}

void QVxPlaceDeselDlg::SelectItemInTree(int row)
{
    // Of members with the same values of all keys the tree has only the first.
    for (int first = 1; first < row; ++first)
        if (std::ranges::all_of(m_keys, [&](const Key& key) {
                return m_members.GetCell(first, key.column) == m_members.GetCell(row, key.column);
            }))
            row = first;
    if (const HTREEITEM item = FindRowItemInTree(m_keyTree.GetRootItem(), row)) {
        // SelectItem sends its notification before it returns. Without the flag
        // OnSelChangedKeyTree would take it for a choice of the user and fix keys.
        m_isSelectingInTree = true;
        m_keyTree.SelectItem(item);
        m_isSelectingInTree = false;
    }
}

// What is above the item is fixed; its own key can still be changed in the list.
void QVxPlaceDeselDlg::OnSelChangedKeyTree(NMHDR* header, LRESULT* result)
{
    *result = 0;
    const HTREEITEM chosen = reinterpret_cast<const NMTREEVIEW*>(header)->itemNew.hItem;
    if (!chosen || m_isSelectingInTree || m_isRowLocked)
        return;
    // For steel (key 1) below 10 (key 0) the level is 1: 10 gets fixed, steel is set but free, and
    // deeper keys start empty for UpdateAllKeys to fill. The root has level 0 and fixes nothing.
    const size_t level = m_keyTree.GetItemData(chosen) >> kRowBits;
    for (size_t key = 0; key < m_keys.size(); ++key) {
        m_keys[key].isFixed = key < level;
        m_keys[key].value.clear();
    }
    for (HTREEITEM item = chosen; item; item = m_keyTree.GetParentItem(item))
        if (const uintptr_t data = m_keyTree.GetItemData(item)) {
            Key& key = m_keys[data >> kRowBits];
            key.value = m_members.GetCell(int(uint32_t(data)), key.column);
        }
    SetChosenRow(UpdateAllKeys());
    RedrawLists();
    UpdateUI();
}
