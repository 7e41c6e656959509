/*
 * Lets a developer change what the geometry kernel journals while the program runs. The dialog
 * copies the kernel's settings into its members when it is constructed, DoDataExchange carries
 * them to the controls and back, and OnApply alone writes them to the kernel, so leaving by the
 * close button changes nothing there.
 */
#include "DebugCommands/Profile/KernelJournalDlg.h"

#include "DebugCommands/Group/DebugCmdGroup.h"
#include "DebugCommands/Profile/Resources.h"
#include "MFC/App.h"
#include "MFC/Edit.h"
#include "Vy-Qoj/Journal.h"
#include "Windows/System/Path.h"
#include "ZOUI/Files/FileDialog.h"

static const QVxDebugTool<QVxDebugVKLOptionsCmd> s_kernelJournal(17);

BEGIN_MESSAGE_MAP(QVxDebugVKLOptionsCmd, ZOxDocCmd)
ON_COMMAND(ID_KERNEL_JOURNAL, OnCommand)
ON_UPDATE_COMMAND_UI(ID_KERNEL_JOURNAL, OnUpdateCommand)
END_MESSAGE_MAP()

BEGIN_MESSAGE_MAP(DebugVKLOptionsDlg, QVxDialog)
ON_BN_CLICKED(IDC_JOURNAL_APPLY, OnApply)
ON_BN_CLICKED(IDC_JOURNAL_CLOSE, OnClose)
ON_BN_CLICKED(IDC_JOURNAL_BROWSE, OnBrowse)
ON_WM_GETMINMAXINFO()
END_MESSAGE_MAP()

void QVxDebugVKLOptionsCmd::OnActivate()
{
    ZOxDocCmd::OnActivate();
    DebugVKLOptionsDlg().DoModal();
}

DebugVKLOptionsDlg::DebugVKLOptionsDlg()
    : QVxDialog(IDD_KERNEL_JOURNAL), m_isOn(vyx::get_journal_flag()), m_dumpsErrors(vyx::get_fatal_dump_flag()),
      m_folder(FromUtf8(vyx::get_journal_path()))
{
    // A bool of its own, since m_matches is a BOOL, an int, which a bool reference cannot bind to.
    bool matches = true;
    m_filter = FromUtf8(vyx::get_journal_filter(matches));
    m_matches = matches;
}

void DebugVKLOptionsDlg::DoDataExchange(CDataExchange* exchange)
{
    QVxDialog::DoDataExchange(exchange);
    DDX_Check(exchange, IDC_JOURNAL_ON, m_isOn);
    DDX_Text(exchange, IDC_JOURNAL_FOLDER, m_folder);
    DDX_Text(exchange, IDC_JOURNAL_FILTER, m_filter);
    DDX_Check(exchange, IDC_JOURNAL_MATCHES, m_matches);
    DDX_Check(exchange, IDC_JOURNAL_DUMP, m_dumpsErrors);
}

BOOL DebugVKLOptionsDlg::OnInitDialog()
{
    QVxDialog::OnInitDialog();
    constexpr int kLongestFolder = 255;
    GetDlgItem(IDC_JOURNAL_FOLDER)->SendMessage(EM_SETLIMITTEXT, kLongestFolder);
    CRect window;
    GetWindowRect(&window); // as the template says
    m_minimum = window.Size();
    GetToolTip().AddTool(GetDlgItem(IDC_JOURNAL_FILTER),
                         L"Regular expression to use for selective journaling. Empty to unset.");
    GetToolTip().AddTool(GetDlgItem(IDC_JOURNAL_MATCHES), L"Output journals only if regex matches/does not match.");
    return TRUE;
}

void DebugVKLOptionsDlg::OnGetMinMaxInfo(MINMAXINFO* info)
{
    QVxDialog::OnGetMinMaxInfo(info);
    // Windows also asks while the window is being made, before OnInitDialog has measured it; with
    // no width yet, the limits of the base stand.
    if (m_minimum.cx)
        info->ptMinTrackSize = {m_minimum.cx, m_minimum.cy};
}

void DebugVKLOptionsDlg::OnApply()
{
    UpdateData(TRUE);
    vyx::set_journal_flag(m_isOn);
    // With journaling off, the folder and the filter are not looked at: edits to them are dropped
    // and the kernel keeps its own.
    if (m_isOn) {
        std::error_code error;
        // An empty folder is passed on without the test. The overload with an error code returns
        // false where a path cannot be examined; the other one would throw.
        if (!m_folder.empty() && !std::filesystem::is_directory(ToPath(m_folder), error))
            AfxMessageBox(L"The journal path is invalid!");
        else
            vyx::set_journal_path(ToUtf8(m_folder));
        if (!vyx::set_journal_filter(ToUtf8(m_filter), m_matches))
            AfxMessageBox(L"The journal filter is invalid!");
    }
    vyx::set_fatal_dump_flag(m_dumpsErrors);
    EndDialog(IDOK);
}

// Changes only the text of the field; m_folder follows when OnApply calls UpdateData.
void DebugVKLOptionsDlg::OnBrowse()
{
    CString folder;
    GetDlgItemText(IDC_JOURNAL_FOLDER, folder);
    ZOxFolderDialog prompt(folder, {});
    if (prompt.DoModal() == IDOK)
        SetDlgItemText(IDC_JOURNAL_FOLDER, prompt.GetFolder());
}
