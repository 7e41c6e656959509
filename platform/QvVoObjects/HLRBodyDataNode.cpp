#include "QvVoObjects/HLRBodyDataNode.h"

#include "VOData/SelectionContext.h"

TQU_TRANSIENT_META_IMPL(WIxHLRBodyDataNode, VOxGroupNode)

WIxHLRBodyDataNode::WIxHLRBodyDataNode(const TQuRef<VOxGroupNode>& modelRoot, const TQuRef<VOxSceneNode>& tessellation,
                                       const PkGeMatrix3d& transform)
    : m_modelRoot(modelRoot), m_tessellation(tessellation), m_transform(transform)
{
    AddChild(tessellation);
}

BBox WIxHLRBodyDataNode::BoundingBox(VOxSceneContext* context)
{
    return VOxGroupNode::BoundingBox(context).TransformedBy(m_transform);
}

// The tessellation doesn't know where the view shows it, so the pick looks at it wherever it goes.
void WIxHLRBodyDataNode::Select(VOxSelectionContextBase* context)
{
    if (m_tessellation)
        context->SelectNode(*m_tessellation, false);
}
