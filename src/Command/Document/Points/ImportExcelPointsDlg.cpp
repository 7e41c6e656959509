/*
 * Lets the user pick a file and, through a button in the file dialog, how its points are used. The
 * choice lives in m_option of the file dialog, starts as the caller's value and is passed through
 * the options dialog and back. Callers read it with GetImportOption.
 */
#include "Command/Document/Points/ImportExcelPointsDlg.h"

#include "Command/Document/Points/Resources.h"
#include "ZOUI/UIUtil.h"

BEGIN_MESSAGE_MAP(QVxImportExcelPointsDlg, ZOxFileDialog)
ON_COMMAND(IDC_POINTS_OPTIONS, OnAdvanced)
END_MESSAGE_MAP()

QVxImportExcelPointsDlg::QVxImportExcelPointsDlg(const CString& filter, QVxPointImport::EImportOption option)
    : ZOxFileDialog(true, L"xls", {}, OFN_HIDEREADONLY | OFN_FILEMUSTEXIST, filter, IDD_POINTS_FILE), m_option(option)
{
}

void QVxImportExcelPointsDlg::OnFileNameChange()
{
    // The options can be reached once the file name changes.
    GetDlgItem(IDC_POINTS_OPTIONS)->EnableWindow(TRUE);
}

void QVxImportExcelPointsDlg::OnAdvanced()
{
    // The options dialog works on a copy, so cancelling it leaves the earlier choice in place.
    QVxImportFileOpenOptionsDlg dialog;
    dialog.SetImportOption(m_option);
    if (dialog.DoModal() == IDOK)
        m_option = dialog.GetImportOption();
}

// --- The options -----------------------------------------------------------------------------------------------------

QVxImportFileOpenOptionsDlg::QVxImportFileOpenOptionsDlg(CWnd* parent) : QVxDialog(IDD_POINTS_OPTIONS, nullptr, parent)
{
}

void QVxImportFileOpenOptionsDlg::DoDataExchange(CDataExchange* exchange)
{
    QVxDialog::DoDataExchange(exchange);
    DDX_Control(exchange, IDC_POINTS_ALONE, m_points);
    DDX_Control(exchange, IDC_POINTS_WITH_LINES, m_lines);
    DDX_Control(exchange, IDC_POINTS_WITH_SPLINE, m_spline);
}

BOOL QVxImportFileOpenOptionsDlg::OnInitDialog()
{
    QVxDialog::OnInitDialog();
    QojButton* const buttons[] = {&m_points, &m_lines, &m_spline}; // in the order of the options
    for (int i = 0; i < 3; ++i) {
        // The loop index is compared with the option itself: Lines is 1 and checks buttons[1],
        // m_lines.
        buttons[i]->SetCheck(i == m_option ? BST_CHECKED : BST_UNCHECKED);
        if (i == m_option)
            buttons[i]->SetFocus();
    }
    ZOxUIUtil::InitDialog(this);
    return TRUE;
}

void QVxImportFileOpenOptionsDlg::OnOK()
{
    // The buttons are read while their windows exist; GetImportOption then works after DoModal has
    // returned. Spline is what remains when neither of the others is checked.
    m_option = m_points.GetCheck()  ? QVxPointImport::Points
               : m_lines.GetCheck() ? QVxPointImport::Lines
                                    : QVxPointImport::Spline;
    QVxDialog::OnOK();
}
