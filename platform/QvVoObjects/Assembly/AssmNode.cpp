/*
 * Finds the scene nodes that show an assembly's component instances, and keeps the list of cut
 * body nodes in step with the assembly's extrusion features. An occurrence path becomes a scene
 * path by going in turn through an instance node and the component node that it places. OnUpdated
 * resolves the path of each cut in this way, so a cut in an occurrence that isn't shown gets no
 * node.
 */
#include "QvVoObjects/Assembly/AssmNode.h"

#include "VOData/DataUtil.h"
#include "ky/Assembly/AssemblyFeature.h"

TQU_TRANSIENT_META_IMPL(WOxAssmNode, QVxComponentNode)

TQuRef<WOxComponentInstanceNode> WOxAssmNode::GetInstanceNode(const TQuRef<KYxComponentInstance>& instance) const
{
    return VOxDataUtil::GetSceneTagMap().GetScene<WOxComponentInstanceNode>(instance);
}

VOxScenePath WOxAssmNode::GetInstanceScenePath(const KYxOccurrencePath& path) const
{
    // Two instances give five nodes: this one, then an instance node and its component node for
    // each step. So Top() is a component node at the start of each round, and the path comes out
    // empty if that isn't an assembly.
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

void WOxAssmNode::OnUpdated()
{
    // The old nodes wait in before while the list is filled anew in the order of the features.
    // What is left there at the end belongs to cuts that are gone.
    std::vector<TQuRef<WOxCutBodyNode>> before = std::exchange(m_cutBodies, {});
    const auto take = [&](std::vector<TQuRef<WOxCutBodyNode>>& nodes, const auto& cut, const VOxScenePath& place) {
        const auto found = std::ranges::find_if(
            nodes, [&](const auto& node) { return node && node->Shows(cut.path, cut.body, place); });
        return found == nodes.end() ? nullptr : *found;
    };
    for (const TQuRef<KYxFeature>& feature : GetAssembly()->GetAllFeatures()) {
        const auto extrusion = TQuRefCast<KYxAssemblyFeatureExtrusion>(feature);
        if (!extrusion)
            continue;
        for (const KYxAssemblyFeatureExtrusion::Cut& cut : extrusion->GetCuts()) {
            const VOxScenePath place = GetInstanceScenePath(cut.path);
            if (place.IsEmpty() || take(m_cutBodies, cut, place)) // an earlier feature has cut it too
                continue;
            // A node that already shows this cut is kept, and leaves before so that the last loop
            // doesn't remove it.
            TQuRef<WOxCutBodyNode> node = take(before, cut, place);
            if (node)
                std::erase(before, node);
            else
                node = WOxCutBodyNode::Create(GetAssembly(), cut.path, cut.body, place);
            if (node)
                m_cutBodies.push_back(node);
        }
    }
    for (const TQuRef<WOxCutBodyNode>& node : m_cutBodies)
        node->Update();
    for (const TQuRef<WOxCutBodyNode>& node : before)
        if (node)
            node->Remove();
}
