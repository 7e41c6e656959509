/*
 * Edits the tolerance of a value in a modal dialog, opened from a value edit or from a tolerance
 * request alone. Both forms of EditTolerance() end in Edit(), which puts the former tolerance back
 * unless the user confirms. The controls are the business of m_tolerance, to which the dialog
 * passes initialization, data exchange and commands.
 */
#include "Control/Dimension/RVECToleranceDlg.h"

#include "Control/Dimension/Resources.h"
#include "WyKernel/Fragment.h"

// The edit must have a tolerance request, since it is dereferenced here without a test.
QVxRVECToleranceDlg::QVxRVECToleranceDlg(const QVxRealEditCtrlBase& edit)
    : QVxDialog(IDD_TOLERANCE),
      m_tolerance(*this, *edit.GetToleranceRequest(), edit.GetUnitManager(), edit.GetExpectedUnit(), edit.GetEType())
{
}

namespace {
QVxRealEditCtrlBase::EValueType TypeOf(const KYxReal& parameter)
{
    // Comparing base types makes degrees an angle as well as radians; whatever isn't an angle is
    // treated as a length.
    const bool isAngle = parameter.GetUnit().BaseType() == KYxUnitComplex(KYxUnitSimple::Radian).BaseType();
    return isAngle ? QVxRealEditCtrlBase::Angle : QVxRealEditCtrlBase::Length;
}
} // namespace

QVxRVECToleranceDlg::QVxRVECToleranceDlg(RVECModifyToleranceReq& request)
    : QVxDialog(IDD_TOLERANCE), m_tolerance(*this, request, request.GetReal()->GetFragment()->GetUnitManager(),
                                            request.GetReal()->GetUnit(), TypeOf(*request.GetReal()))
{
}

bool QVxRVECToleranceDlg::EditTolerance(const QVxRealEditCtrlBase& edit)
{
    return QVxRVECToleranceDlg(edit).Edit(*edit.GetToleranceRequest());
}

bool QVxRVECToleranceDlg::EditTolerance(RVECModifyToleranceReq& request)
{
    return QVxRVECToleranceDlg(request).Edit(request);
}

bool QVxRVECToleranceDlg::Edit(RVECModifyToleranceReq& request)
{
    // Copied before the dialog opens, so that Cancel can undo what was set in the request
    // meanwhile.
    const KYxRealToleranceInfo before = request.GetTolerance();
    if (DoModal() == IDOK)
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
    // Handling the command may destroy the window, after which its controls can't be reached;
    // hence the handle is taken beforehand.
    if (IsWindow(self))
        m_tolerance.OnCommand(LOWORD(wParam), HIWORD(wParam));
    return isHandled;
}

void QVxRVECToleranceDlg::OnOK()
{
    // Apply() comes only after both tests. If one fails, the base class isn't called and the
    // dialog stays open.
    if (!UpdateData(TRUE) || !m_tolerance.Check())
        return;
    m_tolerance.Apply();
    QVxDialog::OnOK();
}
