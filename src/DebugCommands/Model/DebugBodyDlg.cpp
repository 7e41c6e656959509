/*
 * Fills the list of operations, carries the fields between controls and members, and tells the
 * command's state when another operation is chosen. DoDataExchange ties each control to its
 * member, so the handlers call UpdateData(TRUE) before they rely on a member.
 */
#include "DebugCommands/Model/DebugBodyDlg.h"

#include "DebugCommands/Model/BodyOperation.h"
#include "DebugCommands/Model/DebugBodyCmd.h"
#include "DebugCommands/Model/Resources.h"
#include "Windows/System/Path.h"
#include "ZOUI/Files/FileDialog.h"
#include "ky/Util.h"

BEGIN_MESSAGE_MAP(QVxDebugBodyDlg, QVxDialog)
ON_BN_CLICKED(IDC_DEBUG_BODY_BROWSE, OnBrowse)
ON_LBN_SELCHANGE(IDC_DEBUG_BODY_OPERATION, OnSelChangeOperation)
END_MESSAGE_MAP()

QVxDebugBodyDlg::QVxDebugBodyDlg(QVxDebugBodyState& state)
    : QVxDialog(IDD_DEBUG_BODY, &state), m_state(state), m_outputFile(KYxUtil::GetDebugFile())
{
}

BOOL QVxDebugBodyDlg::OnInitDialog()
{
    const BOOL result = QVxDialog::OnInitDialog();
    for (const std::wstring& name : QVxBodyOperation::GetNames())
        m_operations.AddString(name);
    // Setting the selection from code sends no LBN_SELCHANGE, so the operation is read into its
    // member and the face fields are shown or hidden by the calls that follow.
    m_operations.SetCurSel(0);
    UpdateData(TRUE);
    OfferFaces();
    return result;
}

void QVxDebugBodyDlg::DoDataExchange(CDataExchange* exchange)
{
    QVxDialog::DoDataExchange(exchange);
    DDX_Control(exchange, IDC_DEBUG_BODY_OPERATION, m_operations);
    DDX_LBString(exchange, IDC_DEBUG_BODY_OPERATION, m_operation);
    DDX_Text(exchange, IDC_DEBUG_BODY_FILE, m_outputFile);
    DDX_Text(exchange, IDC_DEBUG_BODY_FACES, m_faceText);
    DDX_Check(exchange, IDC_DEBUG_BODY_SHOW_REPORT, m_showReport);
}

void QVxDebugBodyDlg::OnBrowse()
{
    // Saves what was typed into the other fields, since UpdateData(FALSE) further down writes all
    // members back to their controls and would undo it.
    UpdateData(TRUE);
    ZOxFileDialog prompt(false, L"txt", {}, OFN_OVERWRITEPROMPT | OFN_HIDEREADONLY, L"Text files(*.txt)|*.txt|");
    // The prompt opens in the folder of the default debug file, whatever path the field holds.
    prompt.SetInitialDir(FromPath(ToPath(KYxUtil::GetDebugFile()).parent_path()));
    if (prompt.DoModal() != IDOK)
        return;
    m_outputFile = prompt.GetPathName();
    UpdateData(FALSE);
}

void QVxDebugBodyDlg::OnSelChangeOperation()
{
    UpdateData(TRUE);
    m_state.OnOperationChanged(m_operation);
    OfferFaces();
}

void QVxDebugBodyDlg::OfferFaces()
{
    const int show = m_operation == L"Debug Imported Faces" ? SW_SHOW : SW_HIDE;
    for (const int id : {IDC_DEBUG_BODY_FACES, IDC_DEBUG_BODY_FACES_LABEL})
        GetDlgItem(id)->ShowWindow(show);
}
