// Views and transforms of QVxUIUtil.
#include "Util/IsometricView.h"
#include "Util/UIUtil.h"
#include "VO/SceneView.h"
#include "VOData/SceneContext.h"
#include "ZOSrv/EditContext.h"
#include "ZOSrv/SceneDoc.h"
#include "ZOUI/Command/DocCmd.h"
#include "ZOUI/Util.h"

void QVxUIUtil::SetToIsometricView(VOxSceneView* view, TQuRef<VOxSceneNode> node, double margin)
{
    // The root of the scene stands in for a missing node. If there is no root either, the camera
    // stays as it is.
    if (view && !node)
        node = view->GetSceneRoot();
    if (!view || !node)
        return;

    constexpr double kLargest = 1e15; // what goes on without end can't be framed
    VOxSceneContext context(view->GetGraphicsContext());
    const BBox bounds = node->BoundingBox(&context).TransformedBy(node->Matrix(&context));
    const double diagonal = bounds.Diagonal();
    if (bounds.IsEmpty() || diagonal > kLargest)
        return;
    // Added on both sides along every axis: a diagonal of 100 and a margin of 0.1 move each face
    // of the box out by 10.
    const PkGeVector3d grow = PkGeVector3d{1, 1, 1} * (diagonal * margin);
    const BBox box(bounds.Min() - grow, bounds.Max() + grow);

    const IsometricView isometric = IsometricView::DefaultOf(view->GetDocument());
    JOxWorldCamera& camera = *view->GetGraphicsContext()->GetCamera();
    // Turns the camera about the box's center but keeps its distance to the target. This must come
    // before the box is measured in camera coordinates below, as those depend on the direction.
    camera.SetPositionTargetUpVector(box.Center() + isometric.toEye * camera.GetDistance(), box.Center(), isometric.up);
    // A single point has no width to frame, so the camera is turned but keeps its extent.
    if (box.Min() == box.Max())
        return;
    const BBox seen = camera.FromWorld(box);
    camera.FrameExtent(seen.Max().x - seen.Min().x, seen.Max().y - seen.Min().y);
}

// Rounding can push a cosine slightly beyond 1 or -1, where acos would give NaN.
static double ArcCosine(double cosine)
{
    return std::acos(std::clamp(cosine, -1.0, 1.0));
}

void QVxUIUtil::CalcRotations(PkGeMatrix3d& transform, double* angles)
{
    constexpr double kNoDirection = 1e-6;
    // The Y and Z parts of where the Z axis goes. The first turn, about X, brings that direction
    // into the XZ plane, the second, about Y, onto Z; what remains is a turn about Z, read from
    // the X axis. For a transform that turns by 90 degrees about X, a is -1 and b is 0, so the
    // first angle is -90 degrees. If the direction lies along X, both are about 0 and there is
    // nothing to turn.
    const double a = transform(1, 2), b = transform(2, 2), length = std::hypot(a, b);
    angles[0] = length > kNoDirection ? std::copysign(ArcCosine(b / length), a < 0 ? -1 : 1) : 0;
    if (length > kNoDirection)
        transform.preMultBy(PkGeMatrix3d().setToRotation(angles[0], PkGeVector3d::kXAxis));

    angles[1] = std::copysign(ArcCosine(transform(2, 2)), transform(0, 2) > 0 ? -1 : 1);
    transform.preMultBy(PkGeMatrix3d().setToRotation(angles[1], PkGeVector3d::kYAxis));
    angles[2] = std::copysign(ArcCosine(transform(0, 0)), transform(1, 0) > 0 ? -1 : 1);
}

PkGeMatrix3d QVxUIUtil::GetOccurrenceTransform()
{
    const ZOxView* view = ZOxUtil::GetActiveView();
    const auto* command = view ? dynamic_cast<ZOxDocCmd*>(view->GetActiveCommand()) : nullptr;
    const ZOxEditContext* context = command ? command->GetEditContext() : nullptr;
    // Without a command that edits in place there is nothing to place, and the identity leaves
    // coordinates as they are.
    return context ? context->GetScenePath().NetXform() : PkGeMatrix3d::kIdentity;
}
