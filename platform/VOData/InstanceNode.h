// Shows a node that stands elsewhere in the scene too. The node exists once, with all that it shows; what differs is
// the place, and the path that leads there.
#pragma once

#include "VOData/GroupNode.h"

class VOxInstanceNode : public VOxGroupNode
{
    TQU_META(VOxInstanceNode)

public:
    VOxInstanceNode();

    TQuRef<VOxSceneNode> InstancedNode() const { return GetChildren().empty() ? nullptr : GetChildren().front(); }
    void SetInstancedNode(const TQuRef<VOxSceneNode>& node); // empty: nothing is shown
};
