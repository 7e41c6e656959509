/*
 * Copies the error's text on construction and puts it into its control before the base class
 * initializes the dialog.
 */
#include "ZOUI/Errors/ErrorReportCancelDlg.h"

#include "ZOUI/Errors/Resources.h"

ZOxErrorReportCancelDlg::ZOxErrorReportCancelDlg(const JAxResult& error, CWnd* parent)
    : CDialog(IDD_ERROR_REPORT_CANCEL, parent), m_text(error.GetString())
{
}

BOOL ZOxErrorReportCancelDlg::OnInitDialog()
{
    SetDlgItemText(IDC_ERROR_TEXT, m_text);
    return CDialog::OnInitDialog();
}
