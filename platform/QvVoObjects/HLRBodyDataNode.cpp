#include "QvVoObjects/HLRBodyDataNode.h"

TQU_TRANSIENT_META_IMPL(WIxHLRBodyDataNode, VOxGroupNode)

WIxHLRBodyDataNode::WIxHLRBodyDataNode(const TQuRef<VOxGroupNode>& modelRoot, const TQuRef<VOxSceneNode>& tessellation,
                                       const PkGeMatrix3d& transform)
    : m_modelRoot(modelRoot), m_tessellation(tessellation), m_transform(transform)
{
    AddChild(tessellation);
}
