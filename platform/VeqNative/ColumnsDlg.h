// The dialog in which the user says which columns of a tree list are shown, and in which order.
#pragma once

#include "MFC/Dialog.h"
#include "MFC/ListCtrl.h"

class VEQxXtraTreeList;

class VEQxColumnsDlg : public CDialog
{
    DECLARE_MESSAGE_MAP()

public:
    // Without a title it has its own. After OK the list has what was chosen.
    VEQxColumnsDlg(VEQxXtraTreeList& list, const std::wstring& title, CWnd* parent);

protected:
    void DoDataExchange(CDataExchange* exchange) override;
    BOOL OnInitDialog() override;
    void OnOK() override;

private:
    struct Row
    {
        int column;
        bool isShown;
    };

    std::vector<Row> GetRows() const;
    void ShowRows(const std::vector<Row>& rows, int selected);
    int GetSelected() const { return m_rows.GetNextItem(-1, LVNI_SELECTED); }
    void MoveBy(int places);
    void OnUp() { MoveBy(-1); }
    void OnDown() { MoveBy(1); }
    void OnRowChanged(NMHDR* header, LRESULT* result);
    void UpdateButtons();

    VEQxXtraTreeList& m_list;
    const std::wstring m_title;
    CListCtrl m_rows;
};
