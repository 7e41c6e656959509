// Asks for the file whose parameters the document takes: a workbook, with the cell where they start, or another
// document.
#pragma once

#include "ZOUI/Files/FileDialog.h"

class LinkParamFileOpenDlg : public ZOxFileDialog
{
    DECLARE_DYNAMIC(LinkParamFileOpenDlg)

public:
    LinkParamFileOpenDlg(); // shows the type of files that was chosen last

    // Of workbooks.
    bool GetLinkOption() const { return m_isLink; } // false: the document gets a copy
    const CString& GetStartCell() const { return m_startCell; }

    BOOL OnInitDialog() override;

protected:
    void DoDataExchange(CDataExchange* exchange) override;
    BOOL OnFileNameOK() override;
    void OnFileNameChange() override;
    void OnTypeChange() override;

private:
    void ShowOptions(bool show);

    bool m_isLink = true;
    CString m_startCell;
};
