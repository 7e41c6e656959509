/*
 * Keeps the nodes of an assembly in step with its instances and with the cuts of its features.
 * Changes are just noted in OnNodeChanged; UpdateContent then works them off, first the instances
 * and after them the cuts, since the place of a cut body leads through the instance nodes.
 */
#include "QvVoObjects/AssmNode.h"

#include "VOData/DataUtil.h"
#include "ky/AssemblyFeature.h"

TQU_TRANSIENT_META_IMPL(WOxAssmNode, QVxComponentNode)

WOxAssmNode::WOxAssmNode(const TQuRef<KYxAssembly>& assembly) : QVxComponentNode(assembly)
{
    // Each instance counts as changed at first, so the first UpdateContent makes all the nodes.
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
    // Each step adds two nodes, that of the instance and that of its component: a path of two
    // instances gives five nodes with this one. A suppressed or missing component on the way makes
    // the result empty.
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
    m_haveCutsChanged = m_haveCutsChanged || dynamic_cast<KYxAssemblyFeature*>(&node);
}

void WOxAssmNode::UpdateContent(bool)
{
    // The set is emptied before the work starts, so a change that is noted meanwhile waits for the
    // next update and doesn't disturb this loop.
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
        // An instance that was suppressed, exchanged or brought back may change which cut places
        // are shown, so existing cut bodies are looked at again.
        m_haveCutsChanged = m_haveCutsChanged || !m_cutBodies.empty();
    }
    if (std::exchange(m_haveCutsChanged, false))
        UpdateCuts();
}

void WOxAssmNode::UpdateCuts()
{
    // Nodes that still fit are moved from the old list to the new one, and what remains in the old
    // list is removed at the end.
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
            // One node shows what all features of the assembly have left of a body, so two
            // extrusions through the same body at the same place need a single node. Cuts at
            // places that aren't shown are passed over.
            if (place.IsEmpty() || take(m_cutBodies, cut, place)) // an earlier feature has cut it too
                continue;
            TQuRef<WOxCutBodyNode> node = take(before, cut, place);
            if (node)
                std::erase(before, node);
            else
                node = WOxCutBodyNode::Create(GetAssembly(), cut.path, cut.body, place);
            if (node)
                m_cutBodies.push_back(node);
        }
    }
    // Nodes that were kept are updated too, as a feature may have changed its cut without changing
    // the place.
    for (const TQuRef<WOxCutBodyNode>& node : m_cutBodies)
        node->Update();
    for (const TQuRef<WOxCutBodyNode>& node : before)
        if (node)
            node->Remove();
}
