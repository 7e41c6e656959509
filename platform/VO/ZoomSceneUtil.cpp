/*
 * Fits cameras to boxes. ComputeZoomAllCamera moves the target to the middle of the box, pads the
 * box and leaves the field to SetFOV, which measures the box across the view and corrects for
 * perspective. GetWholeExtent runs that fit several times on the view's own camera, because
 * annotations change size with it, and puts the camera back. FitFirstModel applies it to views
 * that had nothing to show before a change.
 */
#include "VO/ZoomSceneUtil.h"

#include "QvVoObjects/3DAnnotationNode.h"
#include "QvVoObjects/DimensionItem.h"
#include "VO/SceneExtent.h"
#include "VO/SceneView.h"
#include "VOData/SceneContext.h"
#include "VOData/SceneNode.h"
#include "ZOSrv/SceneDoc.h"

BBox VOxZoomSceneUtil::ComputeBBox(VOxGraphicsContext* context, const TQuRef<VOxSceneNode>& root)
{
    return root ? VOxSceneExtent::Find(*root, VOxSceneExtent::Everything, context) : BBox();
}

BBox VOxZoomSceneUtil::GetSceneExtent(VOxSceneView* view, const TQuRef<VOxSceneNode>& root)
{
    return view ? ComputeBBox(view->GetGraphicsContext(), root) : BBox();
}

void VOxZoomSceneUtil::PadSceneExtent(BBox& box, double pad)
{
    if (box.IsEmpty())
        return;
    // The border goes on both ends, so a pad of 0.1 makes a box of length 10 into one of 12 with
    // the same middle.
    const PkGeVector3d border = (box.Max() - box.Min()) * pad;
    box = BBox(box.Min() - border, box.Max() + border);
}

// What lies before the middle of the box looks larger than that: so many times the field is needed to show it all.
static double FindEnlargement(const JOxWorldCamera& camera, const BBox& box)
{
    double width, height;
    camera.GetFieldOfView(width, height);
    // Only the directions of this transform are used, so the size passed in is of no account.
    const JOxViewTransform view = camera.GetTransform(1, 1);
    double enlargement = 1;
    const PkGeVector3d half = (box.Max() - box.Min()) * 0.5;
    // The three bits of the number choose the signs of the half sizes, which gives the eight
    // corners as seen from the middle. This works only if the camera's target is that middle.
    for (int corner = 0; corner < 8; ++corner) {
        const PkGeVector3d way(corner & 1 ? half.x : -half.x, corner & 2 ? half.y : -half.y,
                               corner & 4 ? half.z : -half.z);
        // How much nearer than the target the corner is, as a part of the distance. The eye moves
        // back as the field grows, so this part is added, not multiplied. For a cube of side 10,
        // seen straight on from 20 away with a field of 10, the near corners need 1 + 5 / 20 =
        // 1.25 times the field.
        const double nearer = -way.dotProduct(view.direction) / camera.GetDistance();
        enlargement = std::max({enlargement, 2 * std::abs(way.dotProduct(view.right)) / width + nearer,
                                2 * std::abs(way.dotProduct(view.up)) / height + nearer});
    }
    return enlargement;
}

void VOxZoomSceneUtil::SetFOV(JOxWorldCamera& camera, const BBox& box)
{
    if (box.IsEmpty() || !std::isfinite(box.Diagonal()))
        return;
    const BBox seen = camera.FromWorld(box);
    const double width = seen.Max().x - seen.Min().x, height = seen.Max().y - seen.Min().y;
    // Compared with the size of the box, so that the test works for tiny and huge models alike.
    if (std::max(width, height) <= box.Diagonal() * 1e-9)
        return; // a point, or a line seen from its end
    if (camera.GetProjectionType() != JOxCamera::Perspective)
        return camera.SetFieldOfView(width, height);
    // The field has to be set first without enlargement: FindEnlargement reads the field and the
    // distance that result from it.
    camera.SetPerspectiveFieldOfView(width, height);
    const double enlargement = FindEnlargement(camera, box);
    camera.SetPerspectiveFieldOfView(width * enlargement, height * enlargement);
}

JOxWorldCamera* VOxZoomSceneUtil::ComputeZoomAllCamera(VOxGraphicsContext* context, BBox box, JOxWorldCamera& before,
                                                       PkGePoint3d& target)
{
    // Checked before anything is written, so on null the camera and both output parameters are as
    // they were.
    if (!context || box.IsEmpty() || !std::isfinite(box.Diagonal()) || box.Diagonal() == 0)
        return nullptr;
    JOxWorldCamera* camera = context->GetCamera();
    before = *camera;
    target = box.Center();
    // Target and eye shift together, which keeps the direction. SetFOV relies on the target being
    // in the middle of the box.
    camera->Dolly(target - camera->GetTarget());
    PadSceneExtent(box, kScenePad);
    SetFOV(*camera, box);
    return camera;
}

namespace {
// As the camera shows them now. The extent of the scene lacks those whose size depends on it.
void ExtendByAnnotations(BBox& box, VOxSceneContext& scene, VOxSceneNode& node, const VOxGraphicsContext& graphics)
{
    // A node that doesn't depend on the view ends the descent, with everything below it.
    if (!node.IsViewDependent() || !scene.Shows(node))
        return;
    // Enter and Leave must stay paired around the children, since NetXform reads the transform of
    // the nodes entered so far.
    scene.Enter(node);
    if (auto* const annotation = dynamic_cast<QVx3DAnnotationNode*>(&node))
        box.Extend(annotation->GetDisplayList()->GetBoxInView(graphics, scene.NetXform()));
    else if (auto* const withList = dynamic_cast<VOxDisplayListNode*>(&node)) // such as a sketch
        for (const TQuRef<VOxDisplayListItem>& item : *withList->GetDisplayList())
            if (TQuRefCast<QVxBaseStateDimensionItem>(item))
                box.Extend(item->GetBoxInView(graphics, scene.NetXform()));
    if (const auto* const group = dynamic_cast<VOxGroupNode*>(&node))
        for (const TQuRef<VOxSceneNode>& child : group->GetChildren())
            if (child)
                ExtendByAnnotations(box, scene, *child, graphics);
    scene.Leave();
}
} // namespace

BBox VOxZoomSceneUtil::GetWholeExtent(VOxSceneView& view)
{
    const BBox model = GetSceneExtent(&view, view.GetSceneRoot());
    VOxGraphicsContext& graphics = *view.GetGraphicsContext();
    if (model.IsEmpty() || !graphics.GetDrawTarget())
        return model;
    // The nearer the camera, the less room the letters take of the model: a few steps come close enough.
    const JOxWorldCamera camera = *graphics.GetCamera();
    // The fits below work on the context's own camera, which is why a copy is kept and put back at
    // the end.
    BBox box = model;
    for (int step = 0; step < 4; ++step) {
        JOxWorldCamera before(2, 2);
        PkGePoint3d middle;
        ComputeZoomAllCamera(&graphics, box, before, middle);
        // Starts again from the bare model each time; otherwise annotations measured with an
        // earlier camera would stay in the box.
        box = model;
        VOxSceneContext scene(&graphics);
        ExtendByAnnotations(box, scene, *view.GetSceneRoot(), graphics);
    }
    *graphics.GetCamera() = camera;
    return box;
}

void VOxZoomSceneUtil::FitFirstModel(const ZOxSceneDoc& document, const std::function<void()>& change)
{
    std::vector<VOxSceneView*> empty;
    for (POSITION position = document.GetFirstViewPosition(); position;)
        if (auto* view = dynamic_cast<VOxSceneView*>(document.GetNextView(position));
            view && GetSceneExtent(view, view->GetSceneRoot()).IsEmpty())
            empty.push_back(view);
    // The empty views must be noted before this runs, as they can't be told apart afterwards. The
    // change must not destroy any of them, because their pointers are used below.
    change();
    for (VOxSceneView* view : empty) {
        JOxWorldCamera before(1, 1);
        PkGePoint3d target;
        // A view that is still empty keeps its camera: an empty box is turned down.
        ComputeZoomAllCamera(view->GetGraphicsContext(), GetSceneExtent(view, view->GetSceneRoot()), before, target);
    }
}
