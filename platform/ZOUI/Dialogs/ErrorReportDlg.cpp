/*
 * Shows the name of the operation in a dialog that the Ignore command ends with IDIGNORE; Cancel
 * is left to the base class.
 */
#include "ZOUI/Dialogs/ErrorReportDlg.h"

#include "ZOUI/Resources.h"

BEGIN_MESSAGE_MAP(ZOxErrorReportCancelIgnoreDlg, CDialog)
ON_COMMAND(IDIGNORE, OnIgnore)
END_MESSAGE_MAP()

ZOxErrorReportCancelIgnoreDlg::ZOxErrorReportCancelIgnoreDlg(std::wstring operation, CWnd* parent)
    : CDialog(IDD_ERROR_REPORT, parent), m_operation(std::move(operation))
{
}

BOOL ZOxErrorReportCancelIgnoreDlg::OnInitDialog()
{
    SetDlgItemText(IDC_ERROR_OPERATION, m_operation);
    return CDialog::OnInitDialog();
}
