/*
 * Toggles the ground plane of the active view and opens its settings. Each menu handler passes a
 * static function to Start, which stores it and executes the command; OnActivate takes it out and
 * runs it. The settings reach the document as a request.
 */
#include "Command/GroundPlane/GroundPlaneCmd.h"

#include "Command/GroundPlane/GroundPlaneSettingDlg.h"
#include "Command/GroundPlane/Resources.h"
#include "Command/View/ViewRecording.h"
#include "MFC/CmdUI.h"
#include "Request/GroundPlaneRequests.h"
#include "VO/GroundPlane.h"
#include "VO/SceneUtil.h"
#include "VO/SceneView.h"
#include "ZOSrv/SceneDoc.h"

BEGIN_MESSAGE_MAP(QVxGroundPlaneCmd, ZOxDocCmd)
ON_COMMAND(ID_GROUND_PLANE_SHOW, OnToggle)
ON_UPDATE_COMMAND_UI(ID_GROUND_PLANE_SHOW, OnGroundPlaneToggleUpdate)
ON_COMMAND(ID_GROUND_PLANE_SETTINGS, OnSettings)
ON_UPDATE_COMMAND_UI(ID_GROUND_PLANE_SETTINGS, OnUpdateSettings)
END_MESSAGE_MAP()

void QVxGroundPlaneCmd::Start(Action action)
{
    m_action = action;
    Execute();
}

void QVxGroundPlaneCmd::OnActivate()
{
    // Taking the action out also clears it, so an activation that doesn't come through Start does
    // nothing instead of repeating the last action.
    if (const Action action = std::exchange(m_action, nullptr))
        action();
}

void QVxGroundPlaneCmd::OnGroundPlaneToggleUpdate(CCmdUI* ui)
{
    const VOxSceneView* view = VOxSceneUtil::GetActiveView();
    if (!ui || !view)
        return;
    ui->Enable(view->Is3dView());
    ui->SetCheck(view->IsGroundPlaneEnabled());
}

void QVxGroundPlaneCmd::OnUpdateSettings(CCmdUI* ui)
{
    VOxSceneView* view = VOxSceneUtil::GetActiveView();
    // The entry is also disabled while the plane is being edited, as EditSettings would return at
    // once then.
    ui->Enable(view && view->Is3dView() && !view->GetGroundPlane()->IsEditing());
}

void QVxGroundPlaneCmd::Toggle()
{
    if (VOxSceneView* view = VOxSceneUtil::GetActiveView())
        SetGroundPlaneShown(*view, !view->IsGroundPlaneEnabled());
}

void QVxGroundPlaneCmd::EditSettings()
{
    VOxSceneView* view = VOxSceneUtil::GetActiveView();
    const VOxGroundPlane* plane = view ? view->GetGroundPlane() : nullptr;
    if (!plane || plane->IsEditing()) // whose settings are open already
        return;
    GroundPlaneSetting settings = plane->GetPreference();
    QVxGroundPlaneSettingDlg dialog(settings);
    const bool isConfirmed = dialog.DoModal() == IDOK;
    // OK sends the settings as they stand, Cancel only what was applied before. After Apply, a
    // further change and Cancel, the applied state is sent without that change.
    if (isConfirmed || dialog.GetApplied())
        view->GetDocument()->ProcessChangeRequest(
            *MakeCounted<QVxGroundPlaneSettingReq>(isConfirmed ? settings : *dialog.GetApplied()));
}

void SetGroundPlaneShown(VOxSceneView& view, bool show)
{
    if (IsViewRecordingOn())
        view.GetDocument()->ProcessNoTxnRequest(*MakeCounted<QVxGroundPlaneShowReq>(show));
    else
        view.SetGroundPlaneEnabled(show);
}
