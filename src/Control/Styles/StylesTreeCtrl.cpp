/*
 * Gives the icons of the tree their tips and lets assistive programs select a node by number.
 * OnMouseMove feeds m_tip, OnToolHitTest describes the icon under the mouse as a tool, and
 * OnNotify supplies the text when it is asked for. GetToolTip and SetValue both look up a record
 * in the editor, which owns the data behind the nodes.
 */
#include "Control/Styles/StylesTreeCtrl.h"

#include "Control/Styles/StylesEditorDialog.h"
#include "Windows/Input.h"

IMPLEMENT_DYNAMIC(QVxStylesTreeCtrl, QojTreeCtrl)

BEGIN_MESSAGE_MAP(QVxStylesTreeCtrl, QojTreeCtrl)
ON_WM_MOUSEMOVE()
END_MESSAGE_MAP()

// --- Tips ------------------------------------------------------------------------------------------------------------

void QVxStylesTreeCtrl::OnMouseMove(UINT keys, CPoint point)
{
    m_tip.OnMouseMove(*this, point);
    QojTreeCtrl::OnMouseMove(keys, point);
}

intptr_t QVxStylesTreeCtrl::OnToolHitTest(CPoint point, TOOLINFO* info) const
{
    constexpr int kGap = 2; // between icon and label
    UINT hit = 0;
    const HTREEITEM item = HitTest(point, &hit);
    const CImageList* images = GetImageList(TVSIL_NORMAL);
    CRect label;
    if (!item || !(hit & (TVHT_ONITEMICON | TVHT_ONITEMSTATEICON)) || !images || !GetItemRect(item, label, TRUE))
        return -1;
    IMAGEINFO image;
    images->GetImageInfo(0, &image);
    const int width = image.rcImage.right - image.rcImage.left;
    const int iconsBetween = hit & TVHT_ONITEMICON ? 0 : 1;
    info->hwnd = m_hWnd;
    info->uId = reinterpret_cast<uintptr_t>(item);
    info->lpszText = LPSTR_TEXTCALLBACK;
    info->rect = label;
    // With a label that starts at 60 and icons 16 wide, the icon beside the label spans 42 to 58
    // and the state icon, one further left, 26 to 42.
    info->rect.right = label.left - kGap - iconsBetween * width;
    info->rect.left = info->rect.right - width;
    // The state icon returns twice the id of the other one, so that moving between the two icons
    // of an item counts as reaching a new tool.
    return static_cast<intptr_t>(info->uId) * (1 + iconsBetween);
}

std::wstring QVxStylesTreeCtrl::GetToolTip(CPoint point) const
{
    UINT hit = 0;
    const HTREEITEM item = HitTest(point, &hit);
    QVxStylesEditorItemData data;
    if (!item || !(hit & TVHT_ONITEMICON) || !m_editor->FindItemData(static_cast<long>(GetItemData(item)), data))
        return {};
    return data.m_isCollection ? data.m_displayName : data.m_styleName;
}

BOOL QVxStylesTreeCtrl::OnNotify(WPARAM wParam, LPARAM lParam, LRESULT* result)
{
    auto* const header = reinterpret_cast<NMHDR*>(lParam);
    if (header->code != TTN_NEEDTEXT || !m_tip.IsFrom(*header))
        return QojTreeCtrl::OnNotify(wParam, lParam, result);
    CPoint point;
    GetCursorPos(&point);
    ScreenToClient(&point);
    m_tipText = GetToolTip(point);
    // The tooltip control reads the text after this method has returned, so it has to live in a
    // member. The next request overwrites it.
    reinterpret_cast<NMTTDISPINFO*>(header)->lpszText = m_tipText.data();
    *result = TRUE;
    return TRUE;
}

// --- The element -----------------------------------------------------------------------------------------------------

void QVxStylesEditorTreeListAccessible::SetValue(const std::wstring& record)
{
    QVxStylesTreeCtrl* const tree = GetControl();
    QVxStylesEditorItemData data;
    // Text that isn't a number becomes 0 and is looked up like any other record. If nothing is
    // found, the selection stays.
    if (!tree || !tree->GetEditor()->FindItemData(std::wcstol(record.c_str(), nullptr, 10), data))
        return;
    const QVxStylesEditorDialog& editor = *tree->GetEditor();
    const HTREEITEM collection = editor.FindStyleCollectionNode(nullptr, data.m_collectionName);
    // A style that has no node falls back to its collection.
    const HTREEITEM style = collection ? editor.FindStyleNode(collection, data.m_styleName) : nullptr;
    if (collection)
        tree->SelectItem(style ? style : collection);
}

void QVxStylesEditorTreeListAccessible::PostSelectionChanged(long record)
{
    UiaAccessible::PostPropertyChangedEvent(*this, UiaEvent::ValueProperty, {}, std::to_wstring(record));
}
