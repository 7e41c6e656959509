/*
 * Stores the compiled entries of scene nodes and looks them up. A context goes from the root of
 * its path to the tree among the root's attributes, and there asks for the node at the path's top;
 * null comes back if a step finds nothing.
 */
#include "VOData/OccurrenceTree.h"

#include "VOData/SceneContext.h"

TQU_TRANSIENT_META_IMPL(VOxOccurrenceTree, VOxAttribute)

VOxCompiledSceneNode& VOxOccurrenceTree::Compile(const TQuRef<VOxSceneNode>& node, const VOxSpatialDBBridgeNode& bridge)
{
    // Entries with an empty node reference are swept out at a threshold that then doubles the
    // survivors: 100 left means the next sweep at 200.
    if (m_nodes.size() >= m_sizeToClean) {
        std::erase_if(m_nodes, [](const auto& each) { return !each.first; });
        m_sizeToClean = std::max<size_t>(64, 2 * m_nodes.size());
    }
    std::unique_ptr<VOxCompiledSceneNode>& compiled = m_nodes[node];
    // Compiling a node again destroys its former entry, so pointers to that one end here.
    compiled = std::make_unique<VOxCompiledSceneNode>(*this, bridge);
    return *compiled;
}

VOxCompiledSceneNode* VOxOccurrenceTree::Find(const TQuRef<VOxSceneNode>& node) const
{
    const auto found = m_nodes.find(node);
    return found == m_nodes.end() ? nullptr : found->second.get();
}

SmartPtr<VOxOccurrenceTree> VOxGroupNode::GetOccurrenceTree() const
{
    const SmartPtr<VOxAttributeStack> attributes = GetAttributeStack();
    return attributes ? attributes->Find<VOxOccurrenceTree>() : nullptr;
}

VOxCompiledSceneNode* VOxSceneContext::GetCompiledNode() const
{
    const auto root = TQuRefCast<VOxGroupNode>(Path().Root());
    const SmartPtr<VOxOccurrenceTree> tree = root ? root->GetOccurrenceTree() : nullptr;
    return tree ? tree->Find(Path().Top()) : nullptr;
}
