// The base of tools with a tree, whose rows get their children once these are needed, and beside it a list of what is
// known of the selected row.
#pragma once

#include "MFC/Dialog.h"
#include "MFC/ListCtrl.h"
#include "MFC/TreeCtrl.h"

class QVxDebugTreeDlg : public CDialog
{
public:
    BOOL OnInitDialog() override;

protected:
    using Values = std::vector<std::pair<std::wstring, std::wstring>>;

    QVxDebugTreeDlg(UINT templateId, UINT treeId, UINT listId) : CDialog(templateId), m_treeId(treeId), m_listId(listId)
    {
    }

    // Rows are numbered in the order in which they come.
    void InsertRow(const std::wstring& text, HTREEITEM parent, int image = 0, int selectedImage = 0);
    void RemoveRows();
    virtual void InsertChildren(size_t row, HTREEITEM item) = 0;
    virtual Values GetValues(size_t row) = 0;

    static void AddColumns(CListCtrl& list, const wchar_t* first, const wchar_t* second); // a third, and the rest
    static void FitColumns(CListCtrl& list);                                              // after its size has changed
    CRect GetPlace(const CWnd& control) const;                                            // in the dialog
    void MoveTree(const CRect& place) { m_tree.MoveWindow(place); }
    void MoveList(const CRect& place); // the second column follows
    void ClearList() { m_list.DeleteAllItems(); }
    CTreeCtrl& GetTree() { return m_tree; }

    void DoDataExchange(CDataExchange* exchange) override;
    BOOL OnNotify(WPARAM wParam, LPARAM lParam, LRESULT* result) override;

private:
    UINT m_treeId, m_listId;
    CTreeCtrl m_tree;
    CListCtrl m_list;
    size_t m_count = 0;
};
