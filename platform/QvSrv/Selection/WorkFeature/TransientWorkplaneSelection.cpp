/*
 * Measures a plane that a command shows and gives its geometry, while drawing is left to the base
 * class.
 */
#include "QvSrv/Selection/WorkFeature/TransientWorkplaneSelection.h"

#include "QvSrv/Selection/Resources.h"
#include "QvVoObjects/WorkFeature/TransientWorkplaneNode.h"

constinit const VOxSelectionRecord QVxTransientWorkplaneSelection::kRecord{
    .type = 566, .name = MSG_QV_WORK_PLANE, .rank = Face};

BBox QVxTransientWorkplaneSelection::BoundingBox() const
{
    const auto node = TQuRefCast<QVxTransientWorkplaneNode>(GetPath().Top());
    // A path that ends in another kind of node gives a default box.
    return node ? node->GetDisplayList()->BoundingBox(nullptr).TransformedBy(NetXform()) : BBox();
}

std::unique_ptr<PkGeEntity3d> QVxTransientWorkplaneSelection::AllocPkGeRep() const
{
    auto plane = std::make_unique<PkGePlane>(PkGePlane::kXYPlane);
    // The unbounded XY plane is moved, so the shown plane's size is not in the result.
    plane->transformBy(GetMatrixInComponent());
    return plane;
}
