#include "Command/View/ZoomAllCmd.h"

#include "Command/View/Resources.h"
#include "QvVoObjects/3DAnnotationNode.h"
#include "VO/SceneView.h"
#include "VO/ZoomSceneUtil.h"
#include "VO/ZorloNavTool.h"
#include "VOData/DisplayListText.h"
#include "VOData/SceneContext.h"

BEGIN_MESSAGE_MAP(QVxZoomAllCmd, QVxZoomViewCmd)
ON_COMMAND(ID_ZOOM_ALL, OnCommand)
ON_UPDATE_COMMAND_UI(ID_ZOOM_ALL, OnUpdateCommand)
END_MESSAGE_MAP()

namespace {
// Letters keep their size on the screen, whatever the camera shows.
void ExtendByTexts(BBox& box, const VOxDisplayList& list, const PkGeMatrix3d& toScene, const JOxDrawTarget& target)
{
    const PkGeMatrix3d inside = toScene * list.GetTransform();
    for (const TQuRef<VOxDisplayListItem>& each : list)
        if (const auto inner = TQuRefCast<VOxDisplayList>(each))
            ExtendByTexts(box, *inner, inside, target);
        else if (const auto text = TQuRefCast<VOxDisplayListText>(each)) {
            const PkGePoint3d middle = target.WorldToDevice(inside * text->GetPosition()), size = text->GetSize();
            for (const double right : {-0.5, 0.5})
                for (const double up : {-0.5, 0.5})
                    box.Extend(target.DeviceToWorld(middle + PkGeVector3d{right * size.x, up * size.y, 0}));
        }
}

// As the camera shows them now. The extent of the scene lacks those whose size depends on it.
void ExtendByAnnotations(BBox& box, VOxSceneContext& scene, VOxSceneNode& node, const JOxDrawTarget& target)
{
    if (!node.IsViewDependent() || !scene.Shows(node))
        return;
    scene.Enter(node);
    if (auto* const annotation = dynamic_cast<QVx3DAnnotationNode*>(&node)) {
        box.Extend(annotation->BoundingBox(&scene).TransformedBy(scene.NetXform()));
        ExtendByTexts(box, *annotation->GetDisplayList(), scene.NetXform(), target);
    } else if (const auto* const group = dynamic_cast<VOxGroupNode*>(&node))
        for (const TQuRef<VOxSceneNode>& child : group->GetChildren())
            if (child)
                ExtendByAnnotations(box, scene, *child, target);
    scene.Leave();
}

BBox GetExtentWithAnnotations(VOxSceneView& view)
{
    const BBox model = VOxZoomSceneUtil::GetSceneExtent(&view, view.GetSceneRoot());
    VOxGraphicsContext& graphics = *view.GetGraphicsContext();
    const JOxDrawTarget* const target = graphics.GetDrawTarget();
    if (model.IsEmpty() || !target)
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
        ExtendByAnnotations(box, scene, *view.GetSceneRoot(), *target);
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
