// Shows the dimensions of a part's features: those that the user has asked to see.
#pragma once

#include "QvVoObjects/DimensionStateAttr.h"
#include "VOData/DisplayListNode.h"
#include "VOData/NodeExtension.h"

class QVxFeatureDimNode : public VOxDisplayListNode
{
    TQU_META(QVxFeatureDimNode)

public:
    // Says how the node is picked.
    class Extra : public VOxNodeExtension
    {
    public:
        Extra() : VOxNodeExtension(QVxFeatureDimNode::_GetMeta()) {}
    };

    void Add(const TQuRef<QVxFeatureDimensionStateAttr>& attribute);
};
