// The arrow that shows a direction in the scene, always of the same size on the screen.
#pragma once

#include "VOData/DisplayListNode.h"

class QVxVectorPreviewNode : public VOxDisplayListNode
{
    TQU_META(QVxVectorPreviewNode)

public:
    // An axis is a thick line through the point without heads; with two heads the arrow has its middle there.
    QVxVectorPreviewNode(const PkGePoint3d& point, const PkGeVector3d& direction, bool isAxis, bool isTwoHeaded);

    void UpdateVector(const PkGePoint3d& point, const PkGeVector3d& direction);
};
