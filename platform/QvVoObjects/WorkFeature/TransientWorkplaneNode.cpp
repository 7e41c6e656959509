/*
 * Places the node with the plane's matrix and fills its list once, in the constructor, with the
 * work plane picture and its grips; no plane is passed, so the items lead to no model object.
 */
#include "QvVoObjects/WorkFeature/TransientWorkplaneNode.h"

TQU_TRANSIENT_META_IMPL(QVxTransientWorkplaneNode, VOxDisplayListNode)

QVxTransientWorkplaneNode::QVxTransientWorkplaneNode(const PkGeMatrix3d& plane, const PkGePoint3d& lowerLeft,
                                                     const PkGePoint3d& upperRight)
{
    SetMatrix(plane);
    QVxWorkplaneNode::BuildDisplayList(lowerLeft, upperRight, *GetDisplayList(), true);
}
