// The list that drops from a key's cell: the values among which the user can choose.
#pragma once

#include "Control/ValueEntry/ParamAutoCompleteDropDown.h"
#include "Pravik/Button.h"
#include "WJ/Dialog.h"

class QVxSelectKeyDlg : public QVxDialog
{
    DECLARE_MESSAGE_MAP()

public:
    // The offered values go with the other keys that the user has chosen; a tick shows all that there are.
    QVxSelectKeyDlg(std::vector<CString> offered, std::vector<CString> all, CString value, CWnd* parent);

    void SetPosRect(const CRect& cell) { m_cell = cell; } // on the screen
    const CString& GetValueStr() const { return m_value; }

    BOOL OnInitDialog() override;
    void OnGetMinMaxInfo(MINMAXINFO* info);
    void OnSize(UINT type, int width, int height);

protected:
    void DoDataExchange(CDataExchange* exchange) override;
    WindowSavedPosOption GetWindowSavedPosOptions() const override { return SavesNothing; }

private:
    void Fill(const std::vector<CString>& values);
    int GetHeightFor(size_t values) const;
    void OnShowAll();
    void OnChosen();

    QVxParamAutoCompleteListBox m_list;
    QojButton m_showsAll;
    CRect m_cell;
    CString m_value;
    const std::vector<CString> m_offered, m_all;
    CSize m_client;  // when the controls were placed last
    CSize m_minimum; // the largest that the window has been
};
