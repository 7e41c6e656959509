// Asks from which cell on a workbook holds parameters.
#pragma once

#include "MFC/Edit.h"
#include "Pravik/Button.h"
#include "WJ/Dialog.h"

class QVxEditStartCellDlg : public QVxDialog
{
    DECLARE_MESSAGE_MAP()

public:
    explicit QVxEditStartCellDlg(CString& startCell, CWnd* parent = nullptr); // gets what is typed, at once

    BOOL OnInitDialog() override;

protected:
    void DoDataExchange(CDataExchange* exchange) override;

private:
    void OnCellChanged();

    CEdit m_edit;
    QojButton m_okButton;
    CString& m_startCell;
};
