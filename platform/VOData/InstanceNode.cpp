/*
 * Keeps the instanced node as the group's child and leaves the children alone when nothing
 * changes.
 */
#include "VOData/InstanceNode.h"

TQU_TRANSIENT_META_IMPL(VOxInstanceNode, VOxGroupNode)

VOxInstanceNode::VOxInstanceNode() = default;

void VOxInstanceNode::SetInstancedNode(const TQuRef<VOxSceneNode>& node)
{
    if (InstancedNode() == node && GetChildren().empty() == !node)
        return;
    RemoveAllChildren();
    AddChild(node);
}
