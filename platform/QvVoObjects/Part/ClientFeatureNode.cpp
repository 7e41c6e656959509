/*
 * Gives a feature one group node in the scene, below the node of its component, with a further
 * group in it for graphics. GetNodeOf makes the node at the first request and finds it again
 * through the scene tag map. A node without a feature is neither drawn nor picked.
 */
#include "QvVoObjects/Part/ClientFeatureNode.h"

#include "QvVoObjects/ComponentNode.h"
#include "VOData/DataUtil.h"

TQU_TRANSIENT_META_IMPL(QVxClientFeatureNode, VOxGroupNode)

TQuRef<QVxClientFeatureNode> QVxClientFeatureNode::GetNodeOf(const TQuRef<KYxFeature>& feature)
{
    VOxSceneTagMap& shown = VOxDataUtil::GetSceneTagMap();
    if (const auto made = shown.GetScene<QVxClientFeatureNode>(feature))
        return made;
    TQuSegment& segment = TQu::DatabaseOf(feature)->TransientSegment();
    const auto node = TQuNew<QVxClientFeatureNode>(segment, feature);
    node->m_graphics = TQuNew<VOxGroupNode>(segment);
    node->AddChild(node->m_graphics);
    QVxComponentNode::GetNodeOf(KYxComponent::Of(*feature))->AddChild(node);
    // From now on GetNodeOf finds this node; without the entry each call would add another.
    shown.AttachScene(feature, node);
    return node;
}

QVxClientFeatureNode::QVxClientFeatureNode(const TQuRef<KYxFeature>& feature) : m_feature(feature) {}

void QVxClientFeatureNode::Select(VOxSelectionContextBase* context)
{
    if (m_feature)
        VOxGroupNode::Select(context);
}

void QVxClientFeatureNode::Render(VOxRenderContext* context)
{
    if (m_feature)
        VOxGroupNode::Render(context);
}
