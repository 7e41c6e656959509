/*
 * Two commands that act on the running process: one shows its working set limits in a dialog and
 * sets new ones, the other writes a crash report on demand. The dialog reads the limits in its
 * constructor, passes them to its fields and back through DoDataExchange, and hands them to the
 * process in OnOK. It counts in kilobytes but the process functions in bytes, so each crossing
 * divides or multiplies by 1024.
 */
#include "DebugCommands/ProcessCommands.h"

#include "DebugCommands/Group/DebugCmdGroup.h"
#include "DebugCommands/Resources.h"
#include "JAxShared/TempFolder.h"
#include "MFC/App.h"
#include "Windows/System/Path.h"
#include "Windows/System/Process.h"
#include "ZOUI/Frame/MainFrame.h"
#include "ZOUI/UIUtil.h"
#include "ZOUI/Util.h"

static const QVxDebugTool<QVxDebugAdjustWorkingSetCmd> s_workingSet(4);
static const QVxDebugTool<QVxCrashReportCmd> s_crashReport(8);

BEGIN_MESSAGE_MAP(QVxDebugAdjustWorkingSetCmd, ZOxDocCmd)
ON_COMMAND(ID_ADJUST_WORKING_SET, OnCommand)
ON_UPDATE_COMMAND_UI(ID_ADJUST_WORKING_SET, OnUpdateCommand)
END_MESSAGE_MAP()

BEGIN_MESSAGE_MAP(QVxCrashReportCmd, ZOxDocCmd)
ON_COMMAND(ID_CRASH_REPORT, OnCommand)
ON_UPDATE_COMMAND_UI(ID_CRASH_REPORT, OnUpdateCommand)
END_MESSAGE_MAP()

void QVxDebugAdjustWorkingSetCmd::OnActivate()
{
    ZOxDocCmd::OnActivate();
    AdjustWorkingSetDlg(ZOxUtil::GetMainFrameWindow()).DoModal();
}

void QVxCrashReportCmd::OnActivate()
{
    ZOxDocCmd::OnActivate();
    const std::filesystem::path file = JAxGetTempFolder() / "CrashReport.txt";
    const std::wstring name = FromPath(file);
    AfxMessageBox(((WriteCrashReport(file) ? L"A test report was written to " : L"Unable to write ") + name).c_str());
}

AdjustWorkingSetDlg::AdjustWorkingSetDlg(CWnd* parent) : CDialog(IDD_WORKING_SET, parent)
{
    size_t minimum, maximum;
    GetProcessWorkingSetSize(minimum, maximum);
    // The division drops what is below a kilobyte: 205000 bytes show as 200, and OK would then ask
    // for 204800.
    m_minimum = UINT(minimum / 1024);
    m_maximum = UINT(maximum / 1024);
    m_now = UINT(GetWorkingSetSize() / 1024);
}

BOOL AdjustWorkingSetDlg::OnInitDialog()
{
    CDialog::OnInitDialog();
    ZOxUIUtil::InitDialog(this);
    return TRUE;
}

void AdjustWorkingSetDlg::DoDataExchange(CDataExchange* exchange)
{
    CDialog::DoDataExchange(exchange);
    DDX_Text(exchange, IDC_WORKING_SET_MINIMUM, m_minimum);
    DDX_Text(exchange, IDC_WORKING_SET_MAXIMUM, m_maximum);
    DDX_Text(exchange, IDC_WORKING_SET_NOW, m_now);
}

void AdjustWorkingSetDlg::OnOK()
{
    // Text that is no number makes UpdateData tell the user and return false; the dialog then
    // stays open and nothing is set.
    if (!UpdateData(TRUE))
        return;
    // Widened before the product: 4194304 KB times 1024 would wrap to 0 in a 32-bit UINT.
    if (!SetProcessWorkingSetSize(size_t(m_minimum) * 1024, size_t(m_maximum) * 1024))
        AfxMessageBox(
            L"Failed to set working set size: probably you do not have rights to do so or there is not enough "
            L"memory on the computer");
    CDialog::OnOK();
}
