#include "Command/Recover/RecoverExamineDlg.h"

#include "Command/Recover/Resources.h"
#include "ZOUI/UIUtil.h"

BEGIN_MESSAGE_MAP(QVxRecoverExamineDlg, QVxResizableDlg)
ON_BN_CLICKED(IDC_RECOVER_NEXT, OnNext)
END_MESSAGE_MAP()

QVxRecoverExamineDlg::QVxRecoverExamineDlg(const CString& text, CWnd* parent)
    : QVxResizableDlg(IDD_RECOVER_EXAMINE, nullptr, parent), m_text(text), m_parent(parent)
{
}

BOOL QVxRecoverExamineDlg::OnInitDialog()
{
    static constexpr Control kControls[]{
        {IDC_RECOVER_NEXT, 100, 100, 100, 100}, {IDC_RECOVER_EXAMINED_TEXT, 0, 0, 100, 100}, {}};
    if (!m_parent)
        return FALSE;
    EnableMinSizeCheck(kDivider, true);
    QVxResizableDlg::OnInitDialog();
    RegisterControlMap(kControls);
    CRect place;
    m_parent->GetWindowRect(place);
    MoveWindow(place, FALSE);
    if (m_parent->IsWindowVisible())
        m_parent->ShowWindow(SW_HIDE);
    m_steps.Attach(*this);
    m_steps.Activate(2);
    SetDlgItemText(IDC_RECOVER_EXAMINED_TEXT, m_text);
    ZOxUIUtil::InitDialog(this);
    return TRUE;
}

void QVxRecoverExamineDlg::OnNext()
{
    CRect place;
    GetWindowRect(place);
    m_parent->MoveWindow(place, FALSE);
    EndDialog(IDOK);
}
