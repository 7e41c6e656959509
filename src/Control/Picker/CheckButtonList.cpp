/*
 * Shows checks as item pictures and keeps no other record of them: the state of an item is read
 * back from its picture index. Indexes 2 and 3 are checked, and the odd ones are the disabled
 * forms. A negative index marks a label, which the check methods leave alone. A click first makes
 * its item the one selected, and ToggleSelected or CheckRange then work on the selection.
 */
#include "Control/Picker/CheckButtonList.h"

#include "Control/Picker/Lists/Resources.h"
#include "MFC/Edit.h"
#include "MFC/ExtensionModule.h"
#include "Pravik/CommonUIUtil.h"
#include "Windows/Input.h"
#include "Windows/System/Resource.h"

BEGIN_MESSAGE_MAP(QVxCheckButtonList, CListCtrl)
ON_WM_LBUTTONDOWN()
ON_WM_LBUTTONDBLCLK()
ON_WM_KEYDOWN()
END_MESSAGE_MAP()

void QVxCheckButtonList::PreSubclassWindow()
{
    CListCtrl::PreSubclassWindow();
    InitImageList();
}

// Unchecked, checked; each with its disabled form behind it.
CImageList* QVxCheckButtonList::InitImageList()
{
    SetExtendedStyle(GetExtendedStyle() | LVS_EX_FULLROWSELECT);
    m_images = std::make_unique<ScalingImageListHelper>();
    m_images->Create(16, 16, ILC_COLOR16 | ILC_MASK, 2, 2);
    for (const UINT id : {IDI_LIST_UNCHECKED, IDI_LIST_CHECKED}) {
        const HICON icon = LoadIconW(AfxFindResourceHandle(id, RT_GROUP_ICON), id);
        const HICON disabled = CommonUIUtil::CreateDisabledIcon(icon);
        m_images->AddIcon(icon);
        // Without a disabled form the normal icon is added twice, because the indexes count on
        // pairs.
        m_images->AddIcon(disabled ? disabled : icon);
        if (disabled)
            DestroyIcon(disabled);
    }
    return SetImageList(m_images->GetImageList(), LVSIL_SMALL);
}

// --- Checks --------------------------------------------------------------------------------------------------------

int QVxCheckButtonList::GetImage(int index) const
{
    LVITEM item;
    item.mask = LVIF_IMAGE;
    item.iItem = index;
    return GetItem(&item) ? item.iImage : kNoImage;
}

int QVxCheckButtonList::FindText(const std::wstring& text) const
{
    LVFINDINFO find;
    find.flags = LVFI_STRING;
    find.psz = text.c_str();
    return FindItem(&find);
}

int QVxCheckButtonList::FindNextChecked(int after, std::wstring& text, LPARAM& data) const
{
    // Starting with -1 and passing each result back in walks through the checked items. At the
    // end, text and data keep what they had.
    for (int i = after + 1; i < GetItemCount(); ++i)
        if (IsChecked(i)) {
            text = GetItemText(i, 0);
            data = static_cast<LPARAM>(GetItemData(i));
            return i;
        }
    return -1;
}

bool QVxCheckButtonList::SetItemCheck(int index, int state, bool force)
{
    const int before = GetImage(index);
    // A state of -1 changes nothing, and a label can't be given a check this way.
    if (state == -1 || before < 0)
        return true;
    // Checked gives 2 * 1 + 0 = 2 in an enabled list and 3 in a disabled one. States other than 0
    // and 1 are taken as picture indexes.
    const int image = state == 0 || state == 1 ? 2 * state + !IsWindowEnabled() : state;
    if (image != before || force)
        SetItem(index, 0, LVIF_IMAGE, nullptr, image, 0, 0, 0);
    return true;
}

int QVxCheckButtonList::AddItem(const std::wstring& text, LPARAM data, int position, int state)
{
    // A text that is already listed keeps its data and its position, and at most its check
    // changes.
    if (const int found = FindText(text); found >= 0) {
        SetItemCheck(found, state);
        return found;
    }
    LVITEM item;
    item.mask = LVIF_TEXT | LVIF_IMAGE | LVIF_PARAM;
    item.iItem = position;
    item.pszText = const_cast<wchar_t*>(text.c_str());
    item.iImage = state;
    item.lParam = data;
    const int added = InsertItem(&item);
    // The item went in with the bare state as its picture, where 1 would be the disabled unchecked
    // one. This puts 2 or 3 there instead. With -1 it stays a label.
    SetItemCheck(added, state, true);
    return added;
}

int QVxCheckButtonList::GetItemCheck(const std::wstring& text, bool& isChecked) const
{
    const int found = FindText(text);
    isChecked = found >= 0 && IsChecked(found);
    return found;
}

bool QVxCheckButtonList::ToggleSelected()
{
    // If no checkable item is selected, CheckRange() is left without an anchor.
    m_anchor = -1;
    for (int i = GetNextItem(-1, LVNI_SELECTED); i >= 0; i = GetNextItem(i, LVNI_SELECTED))
        if (GetImage(i) >= 0) {
            SetItemCheck(i, !IsChecked(i));
            m_anchor = i;
            break;
        }
    return true;
}

bool QVxCheckButtonList::CheckRange()
{
    // Without an anchor a range acts as a plain toggle, which sets one.
    if (m_anchor < 0)
        return ToggleSelected();
    const int selected = GetNextItem(-1, LVNI_SELECTED);
    if (selected == m_anchor || selected < 0 || GetImage(m_anchor) < 0)
        return true;
    // With the anchor at 2 and item 5 selected, items 2 to 5 take the check of item 2. The anchor
    // stays, so the next range starts there again.
    auto [first, last] = std::minmax(m_anchor, selected);
    for (int i = first; i <= last && i < GetItemCount(); ++i)
        SetItemCheck(i, IsChecked(m_anchor)); // labels stay labels
    return true;
}

void QVxCheckButtonList::OnChangeEnabledState()
{
    for (int i = 0; i < GetItemCount(); ++i) {
        if (!IsWindowEnabled())
            SetItemState(i, 0, LVIS_SELECTED | LVIS_FOCUSED);
        // The check stays but its picture changes, from 2 to 3 for a checked item when the list is
        // disabled.
        if (GetImage(i) >= 0)
            SetItemCheck(i, IsChecked(i), true);
    }
}

// --- Input ---------------------------------------------------------------------------------------------------------

void QVxCheckButtonList::EditEmptyLabel(int item)
{
    if (CEdit* edit = EditLabel(item))
        edit->SetWindowText({});
}

void QVxCheckButtonList::OnLButtonDown(UINT keys, CPoint point)
{
    UINT hit = 0;
    const int item = HitTest(point, &hit);
    if (item < 0 || !(hit & LVHT_ONITEM))
        return;
    SetFocus(); // for the keys that follow
    // ToggleSelected() and CheckRange() start from the first selected item, so the others have to
    // be deselected before they run.
    for (int i = GetNextItem(-1, LVNI_SELECTED); i >= 0; i = GetNextItem(i, LVNI_SELECTED))
        if (i != item)
            SetItemState(i, 0, LVIS_SELECTED);
    SetItemState(item, LVIS_SELECTED | LVIS_FOCUSED, LVIS_SELECTED | LVIS_FOCUSED);
    m_isChangedByUser = true;
    if (GetImage(item) < 0)
        EditEmptyLabel(item);
    else if (keys & MK_SHIFT)
        CheckRange();
    else
        ToggleSelected();
}

void QVxCheckButtonList::OnLButtonDblClk(UINT keys, CPoint point)
{
    const int item = HitTest(point);
    if (item >= 0 && GetImage(item) < 0)
        EditEmptyLabel(item);
    else
        CListCtrl::OnLButtonDblClk(keys, point);
}

void QVxCheckButtonList::OnKeyDown(UINT key, UINT repeats, UINT flags)
{
    if (key == VK_SPACE) {
        ToggleSelected();
        m_isChangedByUser = true;
    }
    CListCtrl::OnKeyDown(key, repeats, flags);
}
