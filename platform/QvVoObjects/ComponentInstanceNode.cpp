/*
 * Carries a component instance's position, suppression and visibility over to its scene node.
 */
#include "QvVoObjects/ComponentInstanceNode.h"

TQU_TRANSIENT_META_IMPL(WOxComponentInstanceNode, VOxInstanceNode)

WOxComponentInstanceNode::WOxComponentInstanceNode(const TQuRef<KYxComponentInstance>& instance) : m_instance(instance)
{
}

TQuRef<QVxComponentNode> WOxComponentInstanceNode::GetComponentNode() const
{
    return TQuRefCast<QVxComponentNode>(InstancedNode());
}

void WOxComponentInstanceNode::Update()
{
    SetMatrix(m_instance->GetPosition());
    // A suppressed instance gets no node below it, and its component's node isn't made on its
    // account.
    SetInstancedNode(m_instance->IsSuppressed() ? nullptr : QVxComponentNode::GetNodeOf(m_instance->GetComponent()));
    SetVisible(m_instance->IsVisible());
}
