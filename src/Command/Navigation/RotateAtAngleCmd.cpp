/*
 * Opens the dialog for turning by typed angles on the view that is active at that moment, and
 * offers the command only while a 3D view is active.
 */
#include "Command/Navigation/RotateAtAngleCmd.h"

#include "Command/Navigation/Resources.h"
#include "Command/Navigation/RotateAtAngleDlg.h"
#include "MFC/CmdUI.h"
#include "VO/SceneUtil.h"
#include "VO/SceneView.h"

BEGIN_MESSAGE_MAP(QVxRotateAtAngleCmd, ZOxDocStateCmd)
ON_COMMAND(ID_ROTATE_AT_ANGLE, OnCommand)
ON_UPDATE_COMMAND_UI(ID_ROTATE_AT_ANGLE, OnUpdateRotateAtAngle)
END_MESSAGE_MAP()

bool QVxRotateAtAngleDlgState::OnOpen()
{
    SetDialog(std::make_unique<QVxRotateAtAngleDlg>(VOxSceneUtil::GetActiveView(), this, nullptr));
    return true;
}

void QVxRotateAtAngleCmd::OnUpdateRotateAtAngle(CCmdUI* ui)
{
    // The base class decides first; the check below can only disable.
    OnUpdateCommand(ui);
    const VOxSceneView* view = VOxSceneUtil::GetActiveView();
    if (!view || !view->Is3dView())
        ui->Enable(false);
}
