/*
 * Keeps for each model object a list of the nodes that show it, in the order in which they were
 * attached, and searches it from the front. Attaching also sweeps out lost entries once the map
 * has grown past a limit.
 */
#include "VOData/SceneTagMap.h"

void VOxSceneTagMap::AttachScene(const TQuRefBase& object, const TQuRef<VOxSceneNode>& node)
{
    std::vector<TQuRef<VOxSceneNode>>& nodes = m_nodes[object.GetSerial()];
    // A node that is attached again moves to the end, so it is never listed twice.
    std::erase_if(nodes, [&](const TQuRef<VOxSceneNode>& each) { return each == node || each.IsGone(); });
    nodes.push_back(node);
    if (m_nodes.size() > m_sizeToClean)
        ForgetLost();
}

void VOxSceneTagMap::DetachScene(const TQuRefBase& object, const TQuRef<VOxSceneNode>& node)
{
    if (const auto found = m_nodes.find(object.GetSerial()); found != m_nodes.end())
        std::erase(found->second, node);
}

TQuRef<VOxSceneNode> VOxSceneTagMap::GetScene(const TQuRefBase& object, const TQuMetaType* type) const
{
    if (const auto found = m_nodes.find(object.GetSerial()); found != m_nodes.end())
        for (const TQuRef<VOxSceneNode>& node : found->second)
            if (tqu::IsKindOf(node.get(), type))
                return node;
    return {};
}

// Nodes that are deleted for good leave their objects' entries behind.
void VOxSceneTagMap::ForgetLost()
{
    std::erase_if(m_nodes, [](const auto& entry) {
        // An empty list, as DetachScene can leave it, counts as lost too.
        return std::all_of(entry.second.begin(), entry.second.end(),
                           [](const TQuRef<VOxSceneNode>& node) { return node.IsGone(); });
    });
    // With 100 entries left, the next sweep waits until there are more than 264.
    m_sizeToClean = 2 * m_nodes.size() + 64;
}
