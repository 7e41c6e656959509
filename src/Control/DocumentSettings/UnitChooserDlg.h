// Composes the unit of a parameter: a click on a unit writes it where the caret stands.
#pragma once

#include "MFC/Edit.h"
#include "Pravik/TreeCtrl.h"
#include "WJ/Dialog.h"

class QVxUnitChooserDlg : public QVxDialog
{
    DECLARE_MESSAGE_MAP()

public:
    explicit QVxUnitChooserDlg(CWnd* parent = nullptr);

    // Before the dialog opens and when it has closed: only OK changes it. Whether it is a unit is the caller's matter.
    const CString& GetUnitText() const { return m_text; }
    void SetUnitText(const CString& text) { m_text = text; }

    BOOL OnInitDialog() override;

protected:
    void DoDataExchange(CDataExchange* exchange) override;

private:
    enum : UINT
    {
        WM_FOCUS_EDIT = WM_USER + 213,
    };

    void FillTree();
    void Insert(int index);
    bool CompletesPrefix(int selectionEnd) const { return m_prefixEnd >= 0 && m_prefixEnd == selectionEnd; }
    void OnTreeClick(NMHDR* header, LRESULT* result);
    void OnTreeUsed(NMHDR* header, LRESULT* result);
    void OnEditChanged();
    LRESULT OnFocusEdit(WPARAM, LPARAM);

    QojTreeCtrl m_tree;
    CEdit m_edit;
    CString m_text;
    int m_prefixEnd = -1; // behind the prefix that waits for its unit; typing ends the wait
    bool m_isInserting = false;
};
