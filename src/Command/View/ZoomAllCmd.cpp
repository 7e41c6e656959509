#include "Command/View/ZoomAllCmd.h"

#include "Command/View/Resources.h"
#include "QvVoObjects/3DAnnotationNode.h"
#include "VO/SceneView.h"
#include "VO/ZoomSceneUtil.h"
#include "VO/ZorloNavTool.h"
#include "VOData/SceneContext.h"

BEGIN_MESSAGE_MAP(QVxZoomAllCmd, QVxZoomViewCmd)
ON_COMMAND(ID_ZOOM_ALL, OnCommand)
ON_UPDATE_COMMAND_UI(ID_ZOOM_ALL, OnUpdateCommand)
END_MESSAGE_MAP()

namespace {
// As the camera shows them now. The extent of the scene lacks those whose size depends on it.
void ExtendByAnnotations(BBox& box, VOxSceneContext& scene, VOxSceneNode& node, const VOxGraphicsContext& graphics)
{
    if (!node.IsViewDependent() || !scene.Shows(node))
        return;
    scene.Enter(node);
    if (auto* const annotation = dynamic_cast<QVx3DAnnotationNode*>(&node))
        box.Extend(annotation->GetDisplayList()->GetBoxInView(graphics, scene.NetXform()));
    else if (const auto* const group = dynamic_cast<VOxGroupNode*>(&node))
        for (const TQuRef<VOxSceneNode>& child : group->GetChildren())
            if (child)
                ExtendByAnnotations(box, scene, *child, graphics);
    scene.Leave();
}

BBox GetExtentWithAnnotations(VOxSceneView& view)
{
    const BBox model = VOxZoomSceneUtil::GetSceneExtent(&view, view.GetSceneRoot());
    VOxGraphicsContext& graphics = *view.GetGraphicsContext();
    if (model.IsEmpty() || !graphics.GetDrawTarget())
        return model;
    // The nearer the camera, the less room the letters take of the model: a few steps come close enough.
    const JOxWorldCamera camera = *graphics.GetCamera();
    BBox box = model;
    for (int step = 0; step < 4; ++step) {
        JOxWorldCamera before(2, 2);
        PkGePoint3d middle;
        VOxZoomSceneUtil::ComputeZoomAllCamera(&graphics, box, before, middle);
        box = model;
        VOxSceneContext scene(&graphics);
        ExtendByAnnotations(box, scene, *view.GetSceneRoot(), graphics);
    }
    *graphics.GetCamera() = camera;
    return box;
}
} // namespace

int QVxZoomAllCmd::OnExecute()
{
    VOxSceneView* view = GetSceneView();
    return view && ExecuteCommon(GetExtentWithAnnotations(*view));
}

bool QVxZoomAllCmd::ExecuteCommon(const BBox& box)
{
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
