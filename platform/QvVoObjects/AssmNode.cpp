#include "QvVoObjects/AssmNode.h"

#include "VOData/DataUtil.h"

TQU_TRANSIENT_META_IMPL(WOxAssmNode, QVxComponentNode)

WOxAssmNode::WOxAssmNode(const TQuRef<KYxAssembly>& assembly) : QVxComponentNode(assembly)
{
    for (const TQuRef<KYxComponentInstance>& instance : assembly->GetInstances())
        m_changed.insert(instance);
}

TQuRef<WOxComponentInstanceNode> WOxAssmNode::GetInstanceNode(const TQuRef<KYxComponentInstance>& instance) const
{
    return VOxDataUtil::GetSceneTagMap().GetScene<WOxComponentInstanceNode>(instance);
}

VOxScenePath WOxAssmNode::GetInstanceScenePath(const KYxOccurrencePath& path) const
{
    VOxScenePath nodes(TQuRef<VOxSceneNode>(const_cast<WOxAssmNode*>(this)));
    for (const TQuRef<KYxComponentInstance>& instance : path) {
        const auto assembly = TQuRefCast<WOxAssmNode>(nodes.Top());
        const auto node = assembly ? assembly->GetInstanceNode(instance) : nullptr;
        if (!node || !node->GetComponentNode())
            return {};
        nodes.Push(node);
        nodes.Push(node->GetComponentNode());
    }
    return nodes;
}

void WOxAssmNode::OnNodeChanged(KYxNode& node)
{
    if (auto* instance = dynamic_cast<KYxComponentInstance*>(&node))
        m_changed.insert(TQuRef<KYxComponentInstance>(instance));
}

void WOxAssmNode::UpdateContent(bool)
{
    for (const TQuRef<KYxComponentInstance>& instance : std::exchange(m_changed, {})) {
        TQuRef<WOxComponentInstanceNode> node = GetInstanceNode(instance);
        if (!instance) {
            Remove(instance, node);
            continue;
        }
        if (!node) {
            node = TQuNew<WOxComponentInstanceNode>(*GetSegment(), instance);
            Add(instance, node);
        }
        node->Update();
    }
}
