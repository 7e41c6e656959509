/*
 * Holds the helpers that need no template: one replaces the text of an item, one searches a list
 * control by data, and the others wrap check boxes, visibility and the loading of pictures from
 * resources.
 */
#include "Util/DialogUtil.h"

#include "MFC/App.h"
#include "MFC/Button.h"
#include "MFC/ExtensionModule.h"
#include "Util/Resources.h"
#include "Windows/Drawing/Icon.h"
#include "Windows/System/Resource.h"

bool QVxDialogUtil::ChangeString(CComboBox& box, const CString& oldText, const CString& newText)
{
    const int index = box.FindStringExact(-1, oldText);
    if (index < 0)
        return false;
    // A combo box can't change a text in place, so the item is deleted and inserted again at its
    // index. Data and selection have to be read before that, because both go with the deleted
    // item.
    const uintptr_t data = box.GetItemData(index);
    const bool isSelected = box.GetCurSel() == index;
    if (box.DeleteString(index) < 0 || !InsertStringWithData(box, index, newText, data))
        return false;
    if (isSelected)
        box.SetCurSel(index);
    return true;
}

int QVxDialogUtil::FindFirstData(const CListCtrl& list, uintptr_t data)
{
    for (int i = 0; i < list.GetItemCount(); ++i)
        if (list.GetItemData(i) == data)
            return i;
    return -1;
}

bool QVxDialogUtil::GetChecked(const CButton& button)
{
    return button.GetCheck() == BST_CHECKED;
}

void QVxDialogUtil::SetCheck(CButton& button, bool check)
{
    button.SetCheck(check ? BST_CHECKED : BST_UNCHECKED);
}

void QVxDialogUtil::ShowWindow(CWnd& window, bool show)
{
    window.ShowWindow(show ? SW_SHOW : SW_HIDE);
}

HBITMAP QVxDialogUtil::GetBitmap(UINT id)
{
    constexpr UINT flags = LR_SHARED | LR_LOADMAP3DCOLORS | LR_LOADTRANSPARENT;
    // The handle is looked up by ID and type, since the picture may lie in another module than the
    // program itself.
    return static_cast<HBITMAP>(LoadImageW(AfxFindResourceHandle(id, RT_BITMAP), id, IMAGE_BITMAP, 0, 0, flags));
}

HICON QVxDialogUtil::GetIcon(UINT id)
{
    return AfxGetApp() ? LoadIconW(AfxFindResourceHandle(id, RT_GROUP_ICON), id) : nullptr;
}

HICON QVxDialogUtil::GetShowPreviewIcon()
{
    return GetIcon(IDI_SHOW_PREVIEW);
}
