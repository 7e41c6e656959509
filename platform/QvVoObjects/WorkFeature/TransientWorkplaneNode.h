// Shows a plane that a command needs while it runs, and that no model has.
#pragma once

#include "QvVoObjects/WorkFeature/WorkFeatureNode.h"

// A rectangle in the XY plane of the node. Its items have the numbers of those of work planes.
class QVxTransientWorkplaneNode : public VOxDisplayListNode
{
    TQU_META(QVxTransientWorkplaneNode)

public:
    QVxTransientWorkplaneNode(const PkGeMatrix3d& plane, const PkGePoint3d& lowerLeft, const PkGePoint3d& upperRight);
};
