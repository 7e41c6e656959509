#include "ky/Assembly/OccurrenceNode.h"

#include "ky/Assembly/Assembly.h"
#include "ky/WorkFeature/WorkFeatures.h"
#include "tqu/ValueImpl.h"

TQU_META_IMPL(KYxOccurrenceNode, KYxNode)

KYxOccurrenceNode::KYxOccurrenceNode(const KYxOccurrencePath& path, const TQuRef<KYxNode>& node)
{
    m_path = path.MakePassiveOccPath();
    m_nodeId = node ? node->GetNodeId() : 0;
}

KYxOccurrencePath KYxOccurrenceNode::GetPath() const
{
    return KYxOccurrenceUtil::GetPath(TQuRefCast<KYxComponent>(GetFragment()->GetOwner()), m_path);
}

TQuRef<KYxNode> KYxOccurrenceNode::GetNode() const
{
    const TQuRef<KYxComponent> component = KYxOccurrenceUtil::GetComponent(GetPath());
    return component ? component->GetFragment()->GetNode(m_nodeId) : nullptr;
}

bool KYxOccurrenceNode::IsWaiting() const
{
    TQuRef<KYxComponent> component = TQuRefCast<KYxComponent>(GetFragment()->GetOwner());
    for (const uint32_t id : m_path->GetInstanceIds()) {
        const auto instance = TQuRefCast<KYxComponentInstance>(component->GetFragment()->GetNode(id));
        if (!instance)
            return false; // it was deleted
        component = instance->GetComponent();
        if (!component)
            return true;
    }
    return false;
}

bool KYxOccurrenceNode::GetGeometry(const _GeomId& entity, bool isMidpoint,
                                    std::vector<std::unique_ptr<PkGeEntity3d>>& geometry) const
{
    const KYxWorkReference there{GetNode(), entity, isMidpoint};
    const size_t first = geometry.size();
    if (!kyx::GetPresentGeometry(there, geometry))
        return false;
    const PkGeMatrix3d matrix = GetPath().EffectiveTransform();
    for (size_t i = first; i < geometry.size(); ++i)
        geometry[i]->transformBy(matrix);
    return true;
}
