/*
 * Shows two sliders for the density and scale of the combs and passes each change on to the
 * command's state, which draws the preview. The dialog keeps no values of its own: the sliders
 * start from the state and write back into it. OK and Apply can be used only after a slider has
 * moved, and Apply locks them again once the request has succeeded.
 */
#include "Command/Analysis/ModifyCurvatureDlg.h"

#include "Command/Analysis/Curvature/Resources.h"
#include "Command/Analysis/ModifyCurvatureCmd.h"
#include "JAx/Message.h"

BEGIN_MESSAGE_MAP(QVxModifyCurvatureDialog, QVxDialog)
ON_WM_HSCROLL()
ON_BN_CLICKED(IDC_MODIFY_APPLY, OnApply)
END_MESSAGE_MAP()

QVxModifyCurvatureDialog::QVxModifyCurvatureDialog(QVxModifyCurvatureCmdState& state)
    : QVxDialog(IDD_MODIFY_CURVATURE, &state), m_state(state)
{
}

void QVxModifyCurvatureDialog::DoDataExchange(CDataExchange* exchange)
{
    QVxDialog::DoDataExchange(exchange);
    DDX_Control(exchange, IDC_MODIFY_DENSITY, m_sliders.density);
    DDX_Control(exchange, IDC_MODIFY_SCALE, m_sliders.scale);
    DDX_Control(exchange, IDC_MODIFY_DENSITY_PICTURE, m_densityPicture);
    DDX_Control(exchange, IDC_MODIFY_SCALE_PICTURE, m_scalePicture);
}

BOOL QVxModifyCurvatureDialog::OnInitDialog()
{
    QVxDialog::OnInitDialog();
    m_sliders.Init(1, m_state.density, m_state.scale);
    // Nothing differs from the stored values yet; OnHScroll enables the buttons.
    EnableButtons(false);
    m_densityPicture.SetBitmap(IDB_COMB_DENSITY);
    m_scalePicture.SetBitmap(IDB_COMB_SCALE);
    GetToolTip().AddTool(&m_densityPicture, JAxUtil::LoadJAxMessage(MSG_COMB_DENSITY));
    GetToolTip().AddTool(&m_scalePicture, JAxUtil::LoadJAxMessage(MSG_COMB_SCALE));
    return TRUE;
}

std::span<const QVxDialogContextualCommandPair> QVxModifyCurvatureDialog::GetContextualCommands() const
{
    static constexpr QVxDialogContextualCommandPair kCommands[]{
        {IDOK, ZOX_CONTEXTUAL_OK, false, IDOK},
        {IDCANCEL, ZOX_CONTEXTUAL_CANCEL, false, IDCANCEL},
        {IDC_MODIFY_APPLY, ZOX_CONTEXTUAL_APPLY, false, IDC_MODIFY_APPLY}};
    return kCommands;
}

void QVxModifyCurvatureDialog::EnableButtons(bool areEnabled)
{
    // Cancel is left out, so the dialog can be closed at any time.
    GetDlgItem(IDOK)->EnableWindow(areEnabled);
    GetDlgItem(IDC_MODIFY_APPLY)->EnableWindow(areEnabled);
}

void QVxModifyCurvatureDialog::StayOpen()
{
    QVxDialog::StayOpen();
    // The refused Apply has cleared the preview, while the sliders still show the values that were
    // tried.
    m_state.Preview(m_state.density, m_state.scale);
}

void QVxModifyCurvatureDialog::OnHScroll(UINT, UINT, CWnd* bar)
{
    // Take gets the state's own density and scale, so the preview that follows already uses the
    // new values.
    if (m_sliders.Take(bar, m_state.density, m_state.scale))
        m_state.Preview(m_state.density, m_state.scale);
    EnableButtons(true);
    Default();
}

void QVxModifyCurvatureDialog::OnApply()
{
    // After success there is nothing left to apply until a slider moves. After a refusal the
    // buttons stay enabled and the preview that Apply removed is built again.
    if (m_state.Apply())
        EnableButtons(false);
    else
        m_state.Preview(m_state.density, m_state.scale);
}
