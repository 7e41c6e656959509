/*
 * Refers to a node inside a component by the instance ids that lead there, the node's id and the
 * births noted at construction. Instances and node are looked up anew on each request, so the
 * members keep numbers rather than references into other files. GetPath finds the instances,
 * GetNode adds the check of births, and Shows and GetGeometry build on both.
 */
#include "ky/Assembly/OccurrenceNode.h"

#include "WyKernel/Births.h"
#include "ky/Assembly/Assembly.h"
#include "ky/WorkFeature/PickTime.h"
#include "tqu/ValueImpl.h"

TQU_META_IMPL(KYxOccurrenceNode, KYxNode)

KYxOccurrenceNode::KYxOccurrenceNode(const KYxOccurrencePath& path, const TQuRef<KYxNode>& node, uint32_t newestId)
{
    m_path = path.MakePassiveOccPath();
    m_nodeId = node ? node->GetNodeId() : 0;
    m_newestId = newestId;
    // The last birth is that of newestId, not of the node's own id, so GetNode has to check with
    // m_newestId too.
    m_births = GetBirths(path, newestId);
}

KYxOccurrencePath KYxOccurrenceNode::GetPath() const
{
    return KYxOccurrenceUtil::GetPath(TQuRefCast<KYxComponent>(GetFragment()->GetOwner()), m_path);
}

TQuRef<KYxNode> KYxOccurrenceNode::GetNode() const
{
    const KYxOccurrencePath path = GetPath();
    const TQuRef<KYxComponent> component = KYxOccurrenceUtil::GetComponent(path);
    return component && HasBirths(path, m_newestId, m_births) ? component->GetFragment()->GetNode(m_nodeId) : nullptr;
}

bool KYxOccurrenceNode::Shows(const KYxOccurrencePath& path, const TQuRef<KYxNode>& node) const
{
    return m_nodeId == node->GetNodeId() && m_path == path.MakePassiveOccPath() && GetNode() == node;
}

std::vector<JAxGUID> KYxOccurrenceNode::GetBirths(const KYxOccurrencePath& path, uint32_t nodeId)
{
    if (path.IsEmpty())
        return {};
    std::vector<JAxGUID> births;
    // Starts at 1, since path[0] is the assembly's own instance. Three instances give three
    // births: those of path[1], path[2] and the node.
    for (size_t i = 1; i < path.GetCount(); ++i)
        births.push_back(KYxBirths::Get(*path[i]->GetFragment(), path[i]->GetNodeId()));
    const TQuRef<KYxComponent> component = KYxOccurrenceUtil::GetComponent(path);
    births.push_back(component ? KYxBirths::Get(*component->GetFragment(), nodeId) : JAxGUID());
    return births;
}

bool KYxOccurrenceNode::HasBirths(const KYxOccurrencePath& path, uint32_t nodeId, const std::vector<JAxGUID>& births)
{
    // Births of another count can't be compared and pass as a match; equal counts also keep
    // births[i - 1] in range.
    if (births.size() != path.GetCount())
        return true;
    for (size_t i = 1; i < path.GetCount(); ++i)
        if (!KYxBirths::Has(*path[i]->GetFragment(), path[i]->GetNodeId(), births[i - 1]))
            return false;
    const TQuRef<KYxComponent> component = KYxOccurrenceUtil::GetComponent(path);
    // An empty path with no births ends at the first test, so back() isn't called on an empty
    // vector.
    return !component || !nodeId || KYxBirths::Has(*component->GetFragment(), nodeId, births.back());
}

// Walks the ids itself, because an empty GetPath doesn't tell a deleted instance from a component
// that isn't there.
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

bool KYxOccurrenceNode::GetGeometry(const KYxWorkReference& pick, const KYxPickTime& time,
                                    std::vector<std::unique_ptr<PkGeEntity3d>>& geometry) const
{
    const KYxWorkReference there{GetNode(), pick.entity, pick.isMidpoint};
    // The caller's vector may already hold entries in the assembly's coordinates. With two in it,
    // the loop below starts at index 2 and leaves those alone.
    const size_t first = geometry.size();
    if (!there.node || !kyx::GetPickedGeometry(there, time, nullptr, geometry))
        return false;
    const PkGeMatrix3d matrix = GetPath().EffectiveTransform();
    for (size_t i = first; i < geometry.size(); ++i)
        geometry[i]->transformBy(matrix);
    return true;
}
