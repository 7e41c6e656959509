/*
 * Keeps one modeless window for a report: the first Show creates it, later ones put a new text
 * into its edit control, and Copy takes what stands there at that moment.
 */
#include "DebugCommands/Model/DebugReportDlg.h"

#include "DebugCommands/Model/Resources.h"
#include "ZOUI/Frame/MainFrame.h"
#include "ZOUI/UIUtil.h"
#include "ZOUI/Util.h"

BEGIN_MESSAGE_MAP(QVxDebugReportDlg, CDialog)
ON_BN_CLICKED(IDC_DEBUG_REPORT_COPY, OnCopy)
END_MESSAGE_MAP()

QVxDebugReportDlg::QVxDebugReportDlg(std::function<void()> onOK, CWnd* parent)
    : CDialog(IDD_DEBUG_REPORT, parent), m_onOK(std::move(onOK))
{
}

void QVxDebugReportDlg::Show(const CString& text)
{
    if (!m_hWnd)
        Create(IDD_DEBUG_REPORT, ZOxUtil::GetMainFrameWindow());
    GetReportEdit()->SetWindowText(text);
    // Closing with OK only hides a modeless dialog, so a window that exists already has to be
    // shown again, too.
    ShowWindow(SW_SHOW);
}

CWnd* QVxDebugReportDlg::GetReportEdit() const
{
    return m_hWnd ? GetDlgItem(IDC_DEBUG_REPORT_TEXT) : nullptr;
}

BOOL QVxDebugReportDlg::OnInitDialog()
{
    CDialog::OnInitDialog();
    ZOxUIUtil::InitDialog(this);
    return TRUE;
}

void QVxDebugReportDlg::DoDataExchange(CDataExchange* exchange)
{
    CDialog::DoDataExchange(exchange);
    DDX_Text(exchange, IDC_DEBUG_REPORT_TEXT, m_report);
}

void QVxDebugReportDlg::OnOK()
{
    // An empty std::function would throw when called, and the callback is optional.
    if (m_onOK)
        m_onOK();
    CDialog::OnOK();
}

void QVxDebugReportDlg::OnCopy()
{
    CString text;
    GetReportEdit()->GetWindowText(text);
    ZOxUtil::CopyToClipboard(text);
}
