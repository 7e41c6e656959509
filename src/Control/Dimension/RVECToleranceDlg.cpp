#include "Control/Dimension/RVECToleranceDlg.h"

#include "Control/Dimension/Resources.h"

QVxRVECToleranceDlg::QVxRVECToleranceDlg(const QVxRealEditCtrlBase& edit)
    : QVxDialog(IDD_TOLERANCE),
      m_tolerance(*this, *edit.GetToleranceRequest(), edit.GetUnitManager(), edit.GetExpectedUnit(), edit.GetEType())
{
}

bool QVxRVECToleranceDlg::EditTolerance(const QVxRealEditCtrlBase& edit)
{
    RVECModifyToleranceReq& request = *edit.GetToleranceRequest();
    const KYxRealToleranceInfo before = request.GetTolerance();
    if (QVxRVECToleranceDlg(edit).DoModal() == IDOK)
        return true;
    request.SetTolerance(before);
    return false;
}

BOOL QVxRVECToleranceDlg::OnInitDialog()
{
    QVxDialog::OnInitDialog();
    m_tolerance.Initialize();
    return TRUE;
}

void QVxRVECToleranceDlg::DoDataExchange(CDataExchange* exchange)
{
    QVxDialog::DoDataExchange(exchange);
    m_tolerance.DoDataExchange(exchange);
}

BOOL QVxRVECToleranceDlg::OnCommand(WPARAM wParam, LPARAM lParam)
{
    const HWND self = m_hWnd;
    const BOOL isHandled = QVxDialog::OnCommand(wParam, lParam);
    if (IsWindow(self))
        m_tolerance.OnCommand(LOWORD(wParam), HIWORD(wParam));
    return isHandled;
}

void QVxRVECToleranceDlg::OnOK()
{
    if (!UpdateData(TRUE) || !m_tolerance.CheckFitSize())
        return;
    m_tolerance.Apply();
    QVxDialog::OnOK();
}
