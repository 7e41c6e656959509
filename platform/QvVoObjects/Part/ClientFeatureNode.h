// Shows the graphics that an application has made for one of its features. They are seen and picked while the feature
// exists, and belong to the application.
#pragma once

#include "VOData/GroupNode.h"
#include "ky/Part/Feature.h"

class QVxClientFeatureNode : public VOxGroupNode
{
    TQU_META(QVxClientFeatureNode)

public:
    // The feature's node stands below that of its component, and is made when it is first asked for.
    static TQuRef<QVxClientFeatureNode> GetNodeOf(const TQuRef<KYxFeature>& feature);

    explicit QVxClientFeatureNode(const TQuRef<KYxFeature>& feature);

    const TQuRef<KYxFeature>& GetFeature() const { return m_feature; }
    const TQuRef<VOxGroupNode>& GetGraphics() const { return m_graphics; } // to which they are added

    void Select(VOxSelectionContextBase* context) override;
    void Render(VOxRenderContext* context) override;

private:
    TQuRef<KYxFeature> m_feature;
    TQuRef<VOxGroupNode> m_graphics;
};
