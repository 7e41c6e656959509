#include "Control/ValueEntry/VariableEditDlg.h"

#include "Control/ValueEntry/Resources.h"
#include "MFC/Menu.h"
#include "ZOUI/Frame/MainFrame.h"
#include "ZOUI/Util.h"

BEGIN_MESSAGE_MAP(QVxVariableEditDlg, QVxDialog)
ON_EN_CHANGE(IDC_VARIABLE_VALUE, OnEditChange)
ON_WM_GETMINMAXINFO()
ON_WM_SIZE()
END_MESSAGE_MAP()

QVxVariableEditDlg::QVxVariableEditDlg(const TQuRef<KYxFragment>& fragment, CString& name, CString& valueText,
                                       CWnd* parent, CCmdTarget* notifyTarget,
                                       const TQuRef<KYxUnitManager>& unitManager, const KYxUnitComplex& expectedUnit)
    : QVxDialog(IDD_VARIABLE_EDIT, notifyTarget, parent), m_edit(fragment, name, valueText, unitManager, expectedUnit),
      m_name(name), m_initialText(valueText)
{
    m_edit.SetAllowParamRename(true);
}

BOOL QVxVariableEditDlg::Create()
{
    return QVxDialog::Create(IDD_VARIABLE_EDIT, ZOxUtil::GetMainFrameWindow());
}

void QVxVariableEditDlg::DoDataExchange(CDataExchange* exchange)
{
    QVxDialog::DoDataExchange(exchange);
    ExchangeValue(exchange);
    DDX_Control(exchange, IDOK, m_okButton);
}

void QVxVariableEditDlg::ExchangeValue(CDataExchange* exchange)
{
    DDX_Control(exchange, IDC_VARIABLE_VALUE, m_edit);
}

BOOL QVxVariableEditDlg::OnInitDialog()
{
    CRect window, client;
    GetWindowRect(&window);
    GetClientRect(&client);
    m_smallest = window.Size();
    m_clientWidth = client.Width();
    QVxDialog::OnInitDialog();

    m_edit.SetValue(m_initialText);
    m_okButton.SetIcon(IDI_CONFIRM);
    CString caption;
    GetWindowText(caption);
    SetWindowText(caption + L" : " + m_name);
    if (!m_edit.GetToolTipState())
        GetToolTip().AddTool(&m_edit, m_edit.GetTooltipString());
    // Its narrow title bar has no place for what these do.
    if (CMenu* menu = GetStyle() & WS_THICKFRAME && GetExStyle() & WS_EX_TOOLWINDOW ? GetSystemMenu() : nullptr)
        for (const UINT command : {SC_RESTORE, SC_MINIMIZE, SC_MAXIMIZE})
            menu->EnableMenuItem(command, MF_BYCOMMAND | MF_GRAYED);
    m_edit.SetFocus();
    m_edit.SetSel(0, -1);
    return FALSE;
}

void QVxVariableEditDlg::SetValue(double value)
{
    m_edit.SetValue(value);
    m_edit.SetSel(0, -1);
}

void QVxVariableEditDlg::OnEditChange()
{
    GetToolTip().UpdateTipText(m_edit.GetTooltipString(), &m_edit);
}

// Only sideways.
void QVxVariableEditDlg::OnGetMinMaxInfo(MINMAXINFO* info)
{
    QVxDialog::OnGetMinMaxInfo(info);
    if (!m_smallest.cy)
        return;
    info->ptMinTrackSize = {m_smallest.cx, m_smallest.cy};
    info->ptMaxTrackSize = {GetSystemMetrics(SM_CXSCREEN), m_smallest.cy};
}

void QVxVariableEditDlg::OnSize(UINT type, int width, int height)
{
    QVxDialog::OnSize(type, width, height);
    if (!m_edit.m_hWnd || !m_okButton.m_hWnd || !width)
        return;
    const int growth = width - std::exchange(m_clientWidth, width);
    const auto placeOf = [this](const CWnd& control) {
        CRect place;
        control.GetWindowRect(&place);
        ScreenToClient(&place);
        return place;
    };
    CRect edit = placeOf(m_edit), button = placeOf(m_okButton);
    edit.right += growth;
    button.OffsetRect(growth, 0);
    m_edit.MoveWindow(edit);
    m_okButton.MoveWindow(button);
}
