// Tells the user that a command couldn't do all of its work, and asks whether the rest is to stay.
#pragma once

#include "MFC/Dialog.h"

// DoModal answers IDIGNORE or IDCANCEL.
class ZOxErrorReportCancelIgnoreDlg : public CDialog
{
    DECLARE_MESSAGE_MAP()

public:
    ZOxErrorReportCancelIgnoreDlg(std::wstring operation, CWnd* parent);

    BOOL OnInitDialog() override;
    void OnIgnore() { EndDialog(IDIGNORE); }

private:
    std::wstring m_operation; // what the user calls it
};
