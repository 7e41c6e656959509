/*
 * A small dialog with one field that writes each edit straight into the caller's string. It holds
 * only a reference, so that string has to outlive the dialog.
 */
#include "Command/Parameters/EditStartCellDlg.h"

#include "Command/Parameters/Links/Resources.h"
#include "Control/ValueEntry/Resources.h"
#include "Windows/Input.h"

BEGIN_MESSAGE_MAP(QVxEditStartCellDlg, QVxDialog)
ON_EN_CHANGE(IDC_START_CELL, OnCellChanged)
END_MESSAGE_MAP()

QVxEditStartCellDlg::QVxEditStartCellDlg(CString& startCell, CWnd* parent)
    : QVxDialog(IDD_START_CELL, nullptr, parent), m_startCell(startCell)
{
}

void QVxEditStartCellDlg::DoDataExchange(CDataExchange* exchange)
{
    QVxDialog::DoDataExchange(exchange);
    DDX_Control(exchange, IDC_START_CELL, m_edit);
    DDX_Control(exchange, IDOK, m_okButton);
}

BOOL QVxEditStartCellDlg::OnInitDialog()
{
    QVxDialog::OnInitDialog();
    m_edit.SetWindowText(CString(m_startCell)); // the original changes with it
    m_okButton.SetIcon(IDI_CONFIRM);
    m_edit.SetFocus();
    m_edit.SetSel(0, -1);
    // Puts the corner just up and left of the pointer: a mouse at (400, 300) gives (395, 290).
    if (CPoint mouse; GetCursorPos(&mouse))
        SetWindowPos(nullptr, mouse.x - 5, mouse.y - 10, 0, 0, SWP_NOSIZE | SWP_NOZORDER);
    // FALSE keeps the focus that was set above; TRUE would let Windows choose the control.
    return FALSE;
}

void QVxEditStartCellDlg::OnCellChanged()
{
    // Runs for changes made by the program too, such as the first filling in OnInitDialog.
    m_edit.GetWindowText(m_startCell);
}
