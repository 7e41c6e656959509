// The window in which developer tools show a report. Whoever opens it keeps it, and may show it again with a new text.
//
//     QVxDebugReportDlg report;
//     report.Create(IDD_DEBUG_REPORT, ZOxUtil::GetMainFrameWindow()); // hidden
//     report.GetReportEdit()->SetWindowText(text);
//     report.ShowWindow(SW_SHOW);
#pragma once

#include "MFC/Dialog.h"

class QVxDebugReportDlg : public CDialog
{
    DECLARE_MESSAGE_MAP()

public:
    explicit QVxDebugReportDlg(CWnd* parent = nullptr);

    CWnd* GetReportEdit() const; // null without a window

    BOOL OnInitDialog() override;

protected:
    void DoDataExchange(CDataExchange* exchange) override;

private:
    void OnCopy();

    CString m_report;
};
