#include "Command/Navigation/RotateAtAngleCmd.h"

#include "Command/Navigation/Resources.h"
#include "MFC/CmdUI.h"
#include "VO/SceneUtil.h"
#include "VO/SceneView.h"

BEGIN_MESSAGE_MAP(QVxRotateAtAngleDlgState, ZOxComplexState)
ON_FRAMEWORK_EVENT(DIALOG_CANCELLED, OnCancelled)
ON_FRAMEWORK_EVENT(DIALOG_CONFIRMED, OnConfirmed)
END_MESSAGE_MAP()

BEGIN_MESSAGE_MAP(QVxRotateAtAngleCmd, ZOxDocStateCmd)
ON_COMMAND(ID_ROTATE_AT_ANGLE, OnCommand)
ON_UPDATE_COMMAND_UI(ID_ROTATE_AT_ANGLE, OnUpdateRotateAtAngle)
END_MESSAGE_MAP()

YUxEventTarget* QVxRotateAtAngleDlgState::OnActivate()
{
    if (m_dialog)
        return nullptr;
    m_child = &m_waiting;
    m_dialog = std::make_unique<QVxRotateAtAngleDlg>(VOxSceneUtil::GetActiveView(), this, nullptr);
    m_dialog->Create(IDD_ROTATE_AT_ANGLE);
    m_dialog->ShowWindow(SW_SHOW);
    return nullptr;
}

void QVxRotateAtAngleDlgState::Finish(int64_t reason)
{
    m_child = nullptr;
    if (m_dialog)
        GetResolver()->ReActivate(this, reason);
}

void QVxRotateAtAngleDlgState::OnTerminate(int64_t)
{
    if (m_dialog)
        m_dialog->DestroyWindow();
    m_dialog.reset();
    m_child = nullptr;
}

void QVxRotateAtAngleCmd::OnUpdateRotateAtAngle(CCmdUI* ui)
{
    OnUpdateCommand(ui);
    const VOxSceneView* view = VOxSceneUtil::GetActiveView();
    if (!view || !view->Is3dView())
        ui->Enable(false);
}
