// Shows a plane that stands in no document, as long as a command needs it: a rectangle in the XY plane of the node.
#pragma once

#include "QvVoObjects/WorkFeatureNode.h"

class QVxTransientWorkplaneNode : public VOxDisplayListNode
{
    TQU_META(QVxTransientWorkplaneNode)

public:
    // The items have the numbers of those of work planes.
    QVxTransientWorkplaneNode(const PkGePoint3d& lowerLeft, const PkGePoint3d& upperRight)
    {
        QVxWorkplaneNode::BuildDisplayList(lowerLeft, upperRight, *GetDisplayList(), true);
    }
};
