// Shows the dimensions of those features of a part whose dimensions the user has asked to see.
#pragma once

#include "QvVoObjects/DimensionStateAttr.h"
#include "VOData/DisplayListNode.h"
#include "VOData/NodeExtension.h"
#include "ky/Part/Feature.h"

class QVxFeatureDimNode : public VOxDisplayListNode
{
    TQU_META(QVxFeatureDimNode)

public:
    // Says how the dimensions are picked.
    class Extra : public VOxNodeExtension
    {
    public:
        Extra() : VOxNodeExtension(QVxFeatureDimNode::_GetMeta()) {}
    };

    void Show(const std::vector<TQuRef<KYxFeature>>& features); // instead of those before
    void Update();                                              // shows them as they are now

    // --- For other modules
    const std::vector<TQuRef<KYxFeature>>& GetFeatures() const { return m_features; }

private:
    std::vector<TQuRef<KYxFeature>> m_features;
};
