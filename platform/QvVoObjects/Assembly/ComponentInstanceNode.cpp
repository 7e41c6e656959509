/*
 * Ties an assembly's instance to the scene: Update copies its position and visibility and picks
 * what hangs below, be it nothing, a shared display mesh or the component's node.
 */
#include "QvVoObjects/Assembly/ComponentInstanceNode.h"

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
    const auto& mesh = m_instance->GetDisplayMesh();
    // The former mesh node is held until Update returns, so it can't go while it is still the
    // instanced one.
    const QVxDisplayMeshNode::Shared before = std::exchange(
        m_displayMesh, mesh && !m_instance->GetComponent() ? QVxDisplayMeshNode::Get(*GetSegment(), mesh) : nullptr);
    if (m_instance->IsSuppressed())
        SetInstancedNode(nullptr);
    else if (m_displayMesh)
        SetInstancedNode(*m_displayMesh);
    else
        SetInstancedNode(QVxComponentNode::GetNodeOf(m_instance->GetComponent()));
    SetVisible(m_instance->IsVisible());
}
