/*
 * Shows parameters in folders and keeps a mark for each row. A map from tree item to row holds the
 * parameter, the state and the place in the document, and a row without a parameter is a folder. A
 * change of marks goes from SetStateOfSelection through SetState to ShowState, and UpdateFolders
 * then works out the folders from what is below them. The item data points into the map, so an
 * item and its row must come and go together.
 */
#include "Command/Parameters/LPTreeCtrl.h"

#include "Command/Parameters/Links/Resources.h"
#include "JAx/Message.h"
#include "Util/Util.h"
#include "Windows/Input.h"
#include "ZOUI/Prompter.h"

namespace {
// In a tree control a state image index of 0 means no image, so the numbers start at 1 and
// ShowImages puts a filler in front.
enum LinkParamPicture : uint16_t // no item can show the first one
{
    FolderPicture = 1,
    ParameterPicture = 2,
    ExportedParameterPicture = 3,
};
constexpr COLORREF kTransparentMark = RGB(255, 0, 255);
} // namespace

void QVxLPTreeCtrl::ShowImages()
{
    m_marks.Create(17, 17, ILC_COLOR16 | ILC_MASK, 3, 0);
    // The order must be that of EState, whose values are used as image indices.
    for (const UINT id : {IDB_LINK_PARAM_CHOSEN, IDB_LINK_PARAM_NOT_CHOSEN, IDB_LINK_PARAM_PARTLY_CHOSEN})
        QVxUtil::AddBitmapToImageList(m_marks, id, kTransparentMark, false);
    m_pictures.Create(16, 16, ILC_COLOR16 | ILC_MASK, 4, 0);
    // The second folder is the one that is shown. The flag is true only for the fourth bitmap,
    // when the list already has 3 images, and so sets the exported parameter apart from the plain
    // one.
    for (const UINT id :
         {IDB_LINK_PARAM_FOLDER, IDB_LINK_PARAM_FOLDER, IDB_LINK_PARAM_PARAMETER, IDB_LINK_PARAM_PARAMETER})
        QVxUtil::AddBitmapToImageList(m_pictures, id, kTransparentMark, m_pictures.GetImageCount() == 3);
    SetImageList(&m_marks, TVSIL_NORMAL);
    SetImageList(&m_pictures, TVSIL_STATE);
}

// --- Rows ------------------------------------------------------------------------------------------------------------

HTREEITEM QVxLPTreeCtrl::AddRow(const std::wstring& text, uint16_t image, const Row& row, HTREEITEM parent)
{
    const HTREEITEM item = InsertTreeItem(text, image, parent, nullptr, TVI_LAST, true);
    const auto place = m_rows.emplace(item, row).first;
    // A std::map doesn't move its nodes, so this pointer holds until the row is erased, whatever
    // else is added.
    SetItemData(item, reinterpret_cast<uintptr_t>(&place->second)); // for the order
    ShowState(item, row.state);
    return item;
}

HTREEITEM QVxLPTreeCtrl::AddFolder(const std::wstring& name, HTREEITEM parent)
{
    return AddRow(name, FolderPicture, {}, parent);
}

void QVxLPTreeCtrl::AddParameter(const TQuRef<KYxScalar>& parameter, size_t index, bool isChosen, HTREEITEM folder)
{
    AddRow(parameter->GetName(), parameter->IsExportedParameter() ? ExportedParameterPicture : ParameterPicture,
           {parameter, isChosen ? Chosen : NotChosen, index}, folder);
}

HTREEITEM QVxLPTreeCtrl::FindParameter(const TQuRef<KYxScalar>& parameter) const
{
    const auto row = std::ranges::find_if(m_rows, [&](const auto& each) { return each.second.parameter == parameter; });
    return row == m_rows.end() ? nullptr : row->first;
}

void QVxLPTreeCtrl::RemoveParameter(HTREEITEM item)
{
    // The item goes first, because its data points at the row.
    DeleteItem(item);
    m_rows.erase(item);
}

void QVxLPTreeCtrl::OnRemoveAllItems()
{
    QVxTreeCtrl::OnRemoveAllItems();
    m_rows.clear();
}

void QVxLPTreeCtrl::Sort(HTREEITEM root, Order order)
{
    TVSORTCB sort{};
    sort.lParam = LPARAM(order);
    sort.lpfnCompare = [](LPARAM a, LPARAM b, LPARAM order) {
        const Row &first = *reinterpret_cast<const Row*>(a), &second = *reinterpret_cast<const Row*>(b);
        // The index decides without collation: 2 against 5 gives -1, 5 against 2 gives 1 and equal
        // ones give 0.
        if (Order(order) == Order::AsInDocument)
            return first.index < second.index ? -1 : first.index > second.index;
        const int byName = CString(first.parameter->GetName()).Collate(second.parameter->GetName());
        return Order(order) == Order::Ascending ? byName : -byName;
    };
    // The folders themselves keep their order. What is directly in them must be parameters, since
    // the comparison by name reads the parameter of both rows.
    for (HTREEITEM folder = GetChildItem(root); folder; folder = GetNextSiblingItem(folder)) {
        sort.hParent = folder;
        SortChildrenCB(&sort);
    }
}

// --- What is chosen --------------------------------------------------------------------------------------------------

int QVxLPTreeCtrl::GetTreeItemState(HTREEITEM item) const
{
    const auto row = m_rows.find(item);
    return row == m_rows.end() ? NotChosen : row->second.state;
}

void QVxLPTreeCtrl::ShowState(HTREEITEM item, EState state)
{
    m_rows[item].state = state;
    SetTreeItemImage(item, uint16_t(state), true);
}

void QVxLPTreeCtrl::UpdateFolders(HTREEITEM item)
{
    if (m_rows[item].parameter)
        return;
    // One chosen and one unchosen child set both flags and give PartlyChosen, and so does a single
    // child that is itself partly chosen. With no child that counts the folder is NotChosen.
    bool hasChosen = false, hasOthers = false;
    for (HTREEITEM child = GetChildItem(item); child; child = GetNextSiblingItem(child)) {
        UpdateFolders(child);
        if (!m_rows[child].parameter && !ItemHasChildren(child))
            continue; // there is nothing in it to choose
        const int state = GetTreeItemState(child);
        hasChosen |= state != NotChosen;
        hasOthers |= state != Chosen;
    }
    ShowState(item, !hasChosen ? NotChosen : hasOthers ? PartlyChosen : Chosen);
}

bool QVxLPTreeCtrl::SetState(HTREEITEM item, EState state)
{
    const Row& row = m_rows[item];
    // A folder only passes the state on. Its own mark is out of date until UpdateFolders runs.
    if (!row.parameter) {
        for (HTREEITEM child = GetChildItem(item); child; child = GetNextSiblingItem(child))
            if (!SetState(child, state))
                return false;
        return true;
    }
    if (row.state == state)
        return true;
    // Taking a mark away asks as well. After a refusal m_warns stays set, so the next attempt asks
    // again.
    if (!row.parameter->IsExportedParameter() && m_warns) {
        if (ZOxPrompter::PromptEx(L"qi_DA_UNSHAREDITEMCHANGE", this, row.parameter->GetName()) != IDOK)
            return false;
        m_warns = false;
    }
    ShowState(item, state);
    return true;
}

void QVxLPTreeCtrl::SetStateOfSelection(EState state)
{
    // The arrow keys move only the native selection.
    const HTREEITEM current = GetSelectedItem();
    const std::vector<HTREEITEM> items =
        current && !IsItemSelected(current) ? std::vector{current} : std::vector(GetSelSet());
    // What was changed before a refusal stays changed, so the folders are updated in either case.
    for (const HTREEITEM item : items)
        if (!SetState(item, state))
            break;
    UpdateFolders(GetRootItem());
}

void QVxLPTreeCtrl::OnStateClicked(HTREEITEM item, Keys)
{
    // The clicked item only gives the direction, and the selection takes the new state. A partly
    // chosen folder isn't Chosen, so a click on it chooses all that is in it.
    SetStateOfSelection(IsChosen(item) ? NotChosen : Chosen);
}

// --- Selection -------------------------------------------------------------------------------------------------------

bool QVxLPTreeCtrl::OnHighlight(HTREEITEM item, bool on, Keys keys)
{
    return !on || !item || !keys || IsValidForSiblingSelect(item, keys);
}

bool QVxLPTreeCtrl::OnSelect(HTREEITEM item, bool on, Keys keys)
{
    // Ctrl is added to the keys, so with Shift alone the item must pass the test for both.
    return !on || !item || !keys || IsValidForSiblingSelect(item, keys | ControlKey);
}

void QVxLPTreeCtrl::OnKeyChanged(bool isPressed)
{
    // A pressed key can only take a highlight away. A released one can only bring it back, for the
    // item under the mouse, and only if nothing is highlighted.
    if (const HTREEITEM item = GetHighlightItem()) {
        if (isPressed && !IsValidForSiblingSelect(item, GetKeyState()))
            HighlightItem(item, false);
        return;
    }
    CPoint mouse;
    if (isPressed || !GetCursorPos(&mouse))
        return;
    ScreenToClient(&mouse);
    UINT hit = 0;
    if (const HTREEITEM item = HitTest(mouse, &hit); item && hit & TVHT_ONITEM)
        HighlightItem(item, true);
}

bool QVxLPTreeCtrl::OnToolTip(HTREEITEM item, UINT hitFlags, std::wstring& text)
{
    if (!(hitFlags & (TVHT_ONITEMSTATEICON | TVHT_ONITEMICON)))
        return QVxTreeCtrl::OnToolTip(item, hitFlags, text);
    text = JAx::LoadJAxMessage(MSG_LINK_PARAM_TOGGLE);
    return true;
}
