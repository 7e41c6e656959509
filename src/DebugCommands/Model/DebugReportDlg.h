// The window in which developer tools show a report. Whoever opens it keeps it, and may show it again with a new text.
//
//     QVxDebugReportDlg m_report;
//     m_report.Show(text);
#pragma once

#include "MFC/Dialog.h"

#include <functional>

class QVxDebugReportDlg : public CDialog
{
    DECLARE_MESSAGE_MAP()

public:
    // Of a command that has drawn something beside the report, `onOK` takes that away again.
    explicit QVxDebugReportDlg(std::function<void()> onOK = {}, CWnd* parent = nullptr);

    void Show(const CString& text); // makes the window when there is none yet
    CWnd* GetReportEdit() const;    // null without a window

    BOOL OnInitDialog() override;

protected:
    void DoDataExchange(CDataExchange* exchange) override;
    void OnOK() override;

private:
    void OnCopy();

    std::function<void()> m_onOK;
    CString m_report;
};
