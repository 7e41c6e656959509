/*
 * Starts the editing of the ground plane and decides when its menu entry is enabled. The execution
 * context is built on first use and then kept by the command.
 */
#include "Command/GroundPlane/GroundPlaneEditingCmd.h"

#include "Command/GroundPlane/GroundPlaneExecutionCtx.h"
#include "Command/GroundPlane/Resources.h"
#include "MFC/CmdUI.h"
#include "VO/SceneUtil.h"
#include "VO/SceneView.h"

BEGIN_MESSAGE_MAP(QVxGroundPlaneEditingCmd, ZOxDocStateCmd)
ON_COMMAND(ID_GROUND_PLANE_EDIT, OnGroundPlaneSettingCmd)
ON_UPDATE_COMMAND_UI(ID_GROUND_PLANE_EDIT, OnUpdate)
END_MESSAGE_MAP()

void QVxGroundPlaneEditingCmd::OnUpdate(CCmdUI* ui)
{
    if (!ui)
        return;
    OnUpdateCommand(ui);
    // The base class decides first; a view that isn't 3D can only disable the entry, never enable
    // it.
    if (const VOxSceneView* view = VOxSceneUtil::GetActiveView(); view && !view->Is3dView())
        ui->Enable(false);
}

YUxExecutionContext* QVxGroundPlaneEditingCmd::GetExecutionContext()
{
    if (!m_executionContext)
        m_executionContext = std::make_unique<QVxGroundPlaneExecutionCtx>(this, GetDocument());
    return m_executionContext.get();
}
