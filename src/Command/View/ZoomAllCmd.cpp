/*
 * Fits the camera to the whole extent of the scene and moves it there from the old view. OnExecute
 * gets the box, ExecuteCommon does the rest and at last tells the navigation tool, if there is
 * one.
 */
#include "Command/View/ZoomAllCmd.h"

#include "Command/View/Resources.h"
#include "VO/SceneView.h"
#include "VO/ZoomSceneUtil.h"
#include "VO/ZorloNavTool.h"

BEGIN_MESSAGE_MAP(QVxZoomAllCmd, QVxZoomViewCmd)
ON_COMMAND(ID_ZOOM_ALL, OnCommand)
ON_UPDATE_COMMAND_UI(ID_ZOOM_ALL, OnUpdateCommand)
END_MESSAGE_MAP()

int QVxZoomAllCmd::OnExecute()
{
    VOxSceneView* view = GetSceneView();
    return view && ExecuteCommon(VOxZoomSceneUtil::GetWholeExtent(*view));
}

bool QVxZoomAllCmd::ExecuteCommon(const BBox& box)
{
    // There must be a scene view by now, as OnExecute has checked.
    VOxSceneView& view = *GetSceneView();
    view.RememberCurrentCamera();
    JOxWorldCamera before(2, 2);
    PkGePoint3d target;
    const JOxWorldCamera* camera =
        VOxZoomSceneUtil::ComputeZoomAllCamera(view.GetGraphicsContext(), box, before, target);
    if (!camera)
        return false;
    view.AnimateCameraTransition(before, *camera);
    if (VOxZorloNavTool* tool = view.GetZorloNavTool())
        tool->OnZoomAll(box, target);
    return true;
}
