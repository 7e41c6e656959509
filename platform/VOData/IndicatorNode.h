// Marks a place in the scene by a cross, which keeps its size on the screen and stands along the axes of the node.
#pragma once

#include "VOData/DisplayListNode.h"

class VOx3DIndicatorNode : public VOxDisplayListNode
{
    TQU_META(VOx3DIndicatorNode)

public:
    explicit VOx3DIndicatorNode(double pixels);

    void SetPlacement(const PkGeMatrix3d& placement); // whose scale doesn't count

private:
    double m_pixels;
};
