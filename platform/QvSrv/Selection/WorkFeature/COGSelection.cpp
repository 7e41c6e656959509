/*
 * Draws the planes that mark a centre of gravity with grips at their corners, and gives the
 * geometry of the planes and the point. The grips follow a scale taken from the graphics context,
 * while the geometry has no such scale and is placed by GetMatrixInComponent.
 */
#include "QvSrv/Selection/WorkFeature/COGSelection.h"

#include "QvSrv/Selection/Resources.h"
#include "QvVoObjects/WorkFeature/COGNode.h"
#include "VOData/GraphicsContext.h"

constinit const VOxSelectionRecord QVxCOGWorkplaneSelection::kRecord{
    .type = 563, .name = MSG_QV_CENTER_PLANE, .rank = Face};

constinit const VOxSelectionRecord QVxCOGWorkpointSelection::kRecord{
    .type = 564, .name = MSG_QV_CENTER_POINT, .rank = Point};

void QVxCOGWorkplaneSelection::Draw(VOxGraphicsContext* context, bool isPreview)
{
    // Comes first, so the plane is drawn even when the node isn't of the kind that has corners.
    QVxCOGWorkFeatureSelection::Draw(context, isPreview);
    const auto node = TQuRefCast<QVxCOGWorkplaneNode>(GetSceneNode());
    if (!node)
        return;
    constexpr double kGripSize = 8; // pixels
    const PkGePoint3d &low = node->GetLowerLeft(), &high = node->GetUpperRight();
    JOxDrawTarget* target = context->GetDrawTarget();
    target->Push(0, 0);
    // The scale is the right factor, so it acts on the corners in the plane's own coordinates,
    // before NetXform places them.
    target->SetModelingMatrix(NetXform() * QVxCOGWorkplaneNode::GetScale(*context, NetXform()));
    target->SetAlwaysVisible(true);
    // Two corners give all four: from (-2, -1) and (2, 1) come (-2, 1) and (2, -1) as well, with z
    // = 0.
    for (const PkGePoint3d& corner : {low, PkGePoint3d(low.x, high.y, 0), high, PkGePoint3d(high.x, low.y, 0)})
        target->DrawMarker(corner, kGripSize);
    target->Pop(0);
}

std::unique_ptr<PkGeEntity3d> QVxCOGWorkplaneSelection::AllocPkGeRep() const
{
    auto plane = std::make_unique<PkGePlane>(PkGePlane::kXYPlane);
    plane->transformBy(GetMatrixInComponent());
    return plane;
}

std::unique_ptr<PkGeEntity3d> QVxCOGWorkpointSelection::AllocPkGeRep() const
{
    return std::make_unique<PkGePosition3d>(GetMatrixInComponent() * PkGePoint3d::kOrigin);
}
