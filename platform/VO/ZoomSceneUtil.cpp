#include "VO/ZoomSceneUtil.h"

#include "VO/SceneView.h"
#include "VOData/SceneContext.h"
#include "VOData/SceneNode.h"

BBox VOxZoomSceneUtil::ComputeBBox(VOxGraphicsContext* context, const TQuRef<VOxSceneNode>& root)
{
    if (!root)
        return {};
    VOxSceneContext scene(context);
    return root->BoundingBox(&scene).TransformedBy(root->Matrix(&scene));
}

BBox VOxZoomSceneUtil::GetSceneExtent(VOxSceneView* view, const TQuRef<VOxSceneNode>& root)
{
    return view ? ComputeBBox(view->GetGraphicsContext(), root) : BBox();
}

void VOxZoomSceneUtil::PadSceneExtent(BBox& box, double pad)
{
    if (box.IsEmpty())
        return;
    const PkGeVector3d border = (box.Max() - box.Min()) * pad;
    box = BBox(box.Min() - border, box.Max() + border);
}

void VOxZoomSceneUtil::SetFOV(JOxWorldCamera& camera, const BBox& box)
{
    if (box.IsEmpty() || !std::isfinite(box.Diagonal()))
        return;
    const BBox seen = camera.FromWorld(box);
    const double width = seen.Max().x - seen.Min().x, height = seen.Max().y - seen.Min().y;
    if (std::max(width, height) <= box.Diagonal() * 1e-9)
        return; // a point, or a line seen from its end
    if (camera.GetProjectionType() == JOxCamera::Perspective)
        camera.SetPerspectiveFieldOfView(width, height);
    else
        camera.SetFieldOfView(width, height);
}

JOxWorldCamera* VOxZoomSceneUtil::ComputeZoomAllCamera(VOxGraphicsContext* context, BBox box, JOxWorldCamera& before,
                                                       PkGePoint3d& target)
{
    if (!context || box.IsEmpty() || !std::isfinite(box.Diagonal()) || box.Diagonal() == 0)
        return nullptr;
    JOxWorldCamera* camera = context->GetCamera();
    before = *camera;
    target = box.Center();
    camera->Dolly(target - camera->GetTarget());
    PadSceneExtent(box, kScenePad);
    SetFOV(*camera, box);
    return camera;
}
