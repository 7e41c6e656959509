/*
 * Draws and measures a plane from the display list of the node on top of the scene path, and gives
 * its geometry. Without such a node there is no drawing and a default box, but AllocPkGeRep still
 * returns a plane.
 */
#include "QvSrv/Selection/TransientWorkplaneSelection.h"

#include "QvSrv/Selection/Resources.h"
#include "VO/GraphicsContext.h"

constinit const VOxSelectionRecord QVxTransientWorkplaneSelection::kRecord{
    .type = 650, .name = MSG_QV_WORK_PLANE, .rank = Face};

void QVxTransientWorkplaneSelection::Draw(VOxGraphicsContext* context, bool)
{
    const TQuRef<QVxTransientWorkplaneNode> node = GetNode();
    if (!node)
        return;
    JOxDrawTarget* target = context->GetDrawTarget();
    target->Push(0, 0);
    target->SetModelingMatrix(NetXform());
    node->GetDisplayList()->Draw(context, context->GetPrimAttrCtx());
    target->Pop(0);
}

BBox QVxTransientWorkplaneSelection::BoundingBox() const
{
    const TQuRef<QVxTransientWorkplaneNode> node = GetNode();
    return node ? node->GetDisplayList()->BoundingBox(nullptr).TransformedBy(NetXform()) : BBox();
}

std::unique_ptr<PkGeEntity3d> QVxTransientWorkplaneSelection::AllocPkGeRep() const
{
    auto plane = std::make_unique<PkGePlane>(PkGePlane::kXYPlane);
    // The right factor acts first: NetXform places the plane, then the inverse takes the
    // occurrence's part out again. With shifts of 5 and 2 along z, the plane ends at z = 3.
    plane->transformBy(GetOccNetXForm().inverse() * NetXform());
    return plane;
}
