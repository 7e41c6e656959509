/*
 * Answers a pick on cached graphics by looking it up in the spatial index of the model's
 * occurrence tree. The filter test comes first and looks at the path and at edges and faces.
 * OnSelection then finds the cached node and the bridge node for the index on one of two routes,
 * depending on whether the path starts at a hidden-line node or at a model group. The hits go to
 * QVxCacheHitContext, while the caller's selection stays null and the result is false on every
 * route.
 */
#include "Scene/Special/CachedGraphics/CachedGraphicsSceneNodeSelector.h"

#include "KU/SelectionFilter.h"
#include "QvSrv/Selection/Part/EdgeSelection.h"
#include "QvSrv/Selection/Part/FaceSelection.h"
#include "QvVoObjects/Assembly/CachedGraphics.h"
#include "QvVoObjects/HLRBodyDataNode.h"
#include "Scene/Special/CachedGraphics/CacheHitContext.h"

bool VOxCachedGraphicsSceneNodeSelector::OnSelectFilterTest(ZOxSelectionFilter* filter, const VOxScenePath& path)
{
    return filter->PreQualify(path) &&
           (filter->PreQualify(typeid(QIxEdgeSelection)) || filter->PreQualify(typeid(QIxFaceSelection)));
}

namespace {
// What is cached agrees with the model, or is about to.
bool IsReady(const VOxGroupNode& sceneRoot)
{
    const TQuRef<VOxInstanceNode> instance = QVxCachedGraphicsUtil::GetCachedGraphicsSceneRoot(sceneRoot);
    const auto root = instance ? TQuRefCast<WOxCachedGraphicsRootComponentNode>(instance->InstancedNode()) : nullptr;
    // Work that is still pending counts as ready even over a dirty cache; only a dirty cache with
    // nothing pending turns the pick away.
    return root && (root->GetSceneBuilder().HasPending() || !root->IsCacheDirty());
}

// Has the index find the node's content where a view with hidden lines shows it, for as long as this exists.
class PlacedForPick
{
public:
    PlacedForPick(WIxHLRBodyDataNode& root, VOxSpatialDBBridgeNode& bridge)
        : m_root(root), m_bridge(bridge), m_before(bridge.GetTransform()),
          m_isPlaced(!(bridge.GetTransform() == root.GetTransform()))
    {
        // When both transforms are equal nothing is set, so the destructor has nothing to put back
        // and the access flag keeps the value it had.
        if (!m_isPlaced)
            return;
        m_bridge.SetTransform(root.GetTransform());
        m_root.SetAccessFlag(VOxSceneNode::PlacedForPick, true);
    }
    PlacedForPick(const PlacedForPick&) = delete;
    PlacedForPick& operator=(const PlacedForPick&) = delete;
    ~PlacedForPick()
    {
        if (!m_isPlaced)
            return;
        m_bridge.SetTransform(m_before);
        m_root.SetAccessFlag(VOxSceneNode::PlacedForPick, false);
    }

private:
    WIxHLRBodyDataNode& m_root;
    VOxSpatialDBBridgeNode& m_bridge;
    const PkGeMatrix3d m_before;
    const bool m_isPlaced;
};
} // namespace

bool VOxCachedGraphicsSceneNodeSelector::OnSelection(SmartPtr<VOxSelection>& selection,
                                                     VOxSelectionContextBase& context)
{
    selection = nullptr;
    const VOxScenePath path = context.Path();
    const auto hiddenLines = TQuRefCast<WIxHLRBodyDataNode>(path.Root());
    const TQuRef<VOxGroupNode> modelRoot =
        hiddenLines ? hiddenLines->GetModelRoot() : TQuRefCast<VOxGroupNode>(path.Root());
    if (!modelRoot || (!hiddenLines && !IsReady(*modelRoot)))
        return false;
    const SmartPtr<VOxOccurrenceTree> tree = modelRoot->GetOccurrenceTree();
    if (!tree)
        return false;

    TQuRef<VOxCachedGraphicsSceneNode> node;
    VOxSpatialDBBridgeNode* bridge = nullptr;
    // Declared outside the branch so that the bridge keeps its placing through FindHits and
    // ProcessItems; inside it, the old transform would be back before the index is searched.
    std::optional<PlacedForPick> placed;
    if (hiddenLines) {
        node = TQuRefCast<VOxCachedGraphicsSceneNode>(hiddenLines->GetTessellation());
        if (!node)
            return false;
        bridge = &node->GetSpatialDBBridgeNode();
        placed.emplace(*hiddenLines, *bridge);
    } else {
        node = TQuRefCast<VOxCachedGraphicsSceneNode>(path.Top());
        VOxCompiledSceneNode* compiled = context.GetCompiledNode();
        if (!node || !compiled)
            return false;
        bridge = &compiled->GetSpatialDBBridgeNode();
    }

    std::vector<VOxCachedRenderItem> items;
    tree->GetSpatialDB().FindHits(*bridge, context, items);
    node->Refresh();
    if (!items.empty())
        QVxCacheHitContext(&context, tree->GetSpatialDB(), node).ProcessItems(items);
    return false;
}
