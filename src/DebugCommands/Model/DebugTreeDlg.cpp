/*
 * Fills a tree step by step and lists names and values for its selected row. A row's number,
 * counted from 0 in order of insertion, is stored in its item and handed to InsertChildren and
 * GetValues, so a derived class must keep its own data in that same order. The tree asks about
 * children through OnNotify, which has them inserted. RemoveRows starts the numbers again at 0, so
 * the derived class has to empty its data along with it.
 */
#include "DebugCommands/Model/DebugTreeDlg.h"

#include "Windows/Controls/TreeControl.h"

void QVxDebugTreeDlg::DoDataExchange(CDataExchange* exchange)
{
    CDialog::DoDataExchange(exchange);
    DDX_Control(exchange, int(m_treeId), m_tree);
    DDX_Control(exchange, int(m_listId), m_list);
}

BOOL QVxDebugTreeDlg::OnInitDialog()
{
    CDialog::OnInitDialog();
    AddColumns(m_list, L"Data", L"Value");
    return TRUE;
}

void QVxDebugTreeDlg::AddColumns(CListCtrl& list, const wchar_t* first, const wchar_t* second)
{
    CRect area;
    list.GetWindowRect(&area);
    list.InsertColumn(0, first, LVCFMT_LEFT, area.Width() / 3);
    // Needs no width here, since FitColumns sets it at once. In a list 300 wide the first column
    // gets 100, and with borders of 1 and a scroll bar of 17 the second gets 181.
    list.InsertColumn(1, second, LVCFMT_LEFT);
    FitColumns(list);
}

// Also when there are more rows than fit in.
void QVxDebugTreeDlg::FitColumns(CListCtrl& list)
{
    CRect area;
    list.GetWindowRect(&area);
    const int frame = 2 * GetSystemMetrics(SM_CXBORDER) + GetSystemMetrics(SM_CXVSCROLL);
    list.SetColumnWidth(1, area.Width() - frame - list.GetColumnWidth(0));
}

CRect QVxDebugTreeDlg::GetPlace(const CWnd& control) const
{
    CRect place;
    control.GetWindowRect(&place);
    // GetWindowRect gives screen coordinates, but MoveWindow expects those of the dialog for its
    // controls.
    ScreenToClient(&place);
    return place;
}

void QVxDebugTreeDlg::MoveList(const CRect& place)
{
    m_list.MoveWindow(place);
    FitColumns(m_list);
}

void QVxDebugTreeDlg::InsertRow(const std::wstring& text, HTREEITEM parent, int image, int selectedImage)
{
    TVINSERTSTRUCT insert;
    insert.hParent = parent;
    insert.hInsertAfter = TVI_LAST;
    insert.item.mask = TVIF_TEXT | TVIF_IMAGE | TVIF_SELECTEDIMAGE | TVIF_PARAM | TVIF_CHILDREN;
    insert.item.pszText = const_cast<wchar_t*>(text.c_str());
    insert.item.iImage = image;
    insert.item.iSelectedImage = selectedImage;
    // Makes the tree ask with TVN_GETDISPINFO once it needs to know whether the row has children.
    insert.item.cChildren = I_CHILDRENCALLBACK;
    insert.item.lParam = LPARAM(m_count++);
    m_tree.InsertItem(&insert);
}

void QVxDebugTreeDlg::RemoveRows()
{
    m_tree.DeleteAllItems();
    // Emptied after the tree, so that values listed by a selection change during the deletion go
    // as well.
    m_list.DeleteAllItems();
    m_count = 0;
}

BOOL QVxDebugTreeDlg::OnNotify(WPARAM wParam, LPARAM lParam, LRESULT* result)
{
    const auto& header = *reinterpret_cast<const NMHDR*>(lParam);
    if (header.hwndFrom != m_tree.m_hWnd)
        return CDialog::OnNotify(wParam, lParam, result);

    if (header.code == TVN_GETDISPINFO) {
        const TVITEM& asked = reinterpret_cast<const NMTVDISPINFO*>(lParam)->item;
        // Text and images were given on insertion, so only the question about children is answered
        // here.
        if (!(asked.mask & TVIF_CHILDREN))
            return FALSE;
        // Inserts one level only: the new rows have the callback, too, and get their children when
        // the tree asks about them.
        InsertChildren(size_t(asked.lParam), asked.hItem);
        TVITEM item;
        item.mask = TVIF_CHILDREN;
        item.hItem = asked.hItem;
        item.cChildren = m_tree.GetChildItem(asked.hItem) != nullptr;
        m_tree.SetItem(&item); // so it isn't asked again
        return TRUE;
    }
    if (header.code == TVN_SELCHANGED) {
        const TVITEM& selected = reinterpret_cast<const NMTREEVIEW*>(lParam)->itemNew;
        ClearList();
        // Without a newly selected item the list just stays empty.
        if (selected.hItem)
            for (const auto& [name, value] : GetValues(size_t(selected.lParam)))
                m_list.SetItemText(m_list.InsertItem(m_list.GetItemCount(), name), 1, value);
        return TRUE;
    }
    return CDialog::OnNotify(wParam, lParam, result);
}
