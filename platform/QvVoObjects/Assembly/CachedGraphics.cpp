/*
 * Builds a second scene tree whose nodes stand for those of the model, keeps it up to date, and
 * maps paths through it back to the model's nodes. ShowCachedGraphics hangs the root under the
 * scene root; after that, Render calls Build, which works only when the builder has a change
 * pending. A pass goes from a component to its children and on through instances to further
 * components and blocks. The builder holds each component and block once, and instance nodes show
 * it in its places.
 */
#include "QvVoObjects/Assembly/CachedGraphics.h"

#include "QvVoObjects/Assembly/CutBodyNode.h"
#include "QvVoObjects/DimensionStateAttr.h"
#include "QvVoObjects/Part/BodyNode.h"
#include "QvVoObjects/Sketch/SketchNode.h"
#include "QvVoObjects/Sketch3d/Sketch3dNode.h"
#include "QvVoObjects/WorkFeature/WorkFeatureNode.h"
#include "Vy-Qoj/GeRep.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/SceneDoc.h"

TQU_TRANSIENT_META_IMPL(QVxCachedGraphicsGeometrySceneNode, VOxCachedGraphicsSceneNode)
TQU_TRANSIENT_META_IMPL(J4xCachedGraphicsSketch3dNode, QVxCachedGraphicsGeometrySceneNode)
TQU_TRANSIENT_META_IMPL(QVxCachedGraphicsMeshBodyNode, QVxCachedGraphicsGeometrySceneNode)
TQU_TRANSIENT_META_IMPL(QVxCachedGraphicsGroupNode, VOxGroupNode)
TQU_TRANSIENT_META_IMPL(WUxCachedGraphicsSketchNode, QVxCachedGraphicsGeometrySceneNode)
TQU_TRANSIENT_META_IMPL(WUxCachedGraphicsSketchRigidInstanceNode, VOxInstanceNode)
TQU_TRANSIENT_META_IMPL(QVxCachedGraphicsInstanceNode, VOxInstanceNode)
TQU_TRANSIENT_META_IMPL(QVxCachedGraphicsComponentNode, QVxCachedGraphicsGroupNode)
TQU_TRANSIENT_META_IMPL(WOxCachedGraphicsRootComponentNode, QVxCachedGraphicsComponentNode)

// --- The index -------------------------------------------------------------------------------------------------------

VOxCachedRenderItem::EPrimitive QVxCachedGraphicsIndex::GetPrimitive(VOxDisplayListItem& item) const
{
    const VOxBodyDLEntity* entity = VOxBodyDLEntity::GetEntityItem(&item);
    return !entity            ? VOxCachedRenderItem::NoPrimitive
           : entity->IsFace() ? VOxCachedRenderItem::Face
                              : VOxCachedRenderItem::Edge;
}

// Planar and spatial proxies fall into the same kind. An item without a proxy ends at NoGeometry,
// as dynamic_cast of a null pointer gives null.
VOxCachedRenderItem::EGeometry QVxCachedGraphicsIndex::GetGeometry(VOxDisplayListItem& item) const
{
    const VOxModelProxy* proxy = item.GetModelProxy().get();
    if (dynamic_cast<const QVxPoint2ModelProxy*>(proxy) || dynamic_cast<const J4xPoint3ModelProxy*>(proxy))
        return VOxCachedRenderItem::Point;
    if (dynamic_cast<const QVxCurve2ModelProxy*>(proxy) || dynamic_cast<const J4xCurve3ModelProxy*>(proxy))
        return VOxCachedRenderItem::Curve;
    if (dynamic_cast<const QVxDimensionModelProxy*>(proxy) || dynamic_cast<const QVxFeatureDimensionModelProxy*>(proxy))
        return VOxCachedRenderItem::Annotation;
    return VOxCachedRenderItem::NoGeometry;
}

// Tries a spatial sketch curve, a planar one and an edge of a body, in that order. The first proxy
// found decides: if it yields no curve, the result is null and the later kinds aren't tried.
std::unique_ptr<PkGeCurve3d> QVxCachedGraphicsIndex::GetCurve(const VOxCachedRenderItem& item) const
{
    if (const auto inSpace = item.FindModelProxy<J4xCurve3ModelProxy>())
        return inSpace->GetCurve() ? inSpace->GetCurve()->GetCurve() : nullptr;
    if (const auto drawn = item.FindModelProxy<QVxCurve2ModelProxy>()) {
        std::unique_ptr<PkGeEntity3d> inPart = KYxSketchOccGeom(drawn->GetCurve()).GetGeometry3d();
        if (!dynamic_cast<PkGeCurve3d*>(inPart.get()) || !item.GetSource())
            return nullptr;
        // Takes the source's matrix out of the curve, so that applying this matrix again gives
        // back what GetGeometry3d returned.
        inPart->transformBy(item.GetSource()->Matrix().inverse());
        // The dynamic_cast above has proved the type, so the static_cast can hand the object over
        // without a second test.
        return std::unique_ptr<PkGeCurve3d>(static_cast<PkGeCurve3d*>(inPart.release()));
    }
    const auto node = TQuRefCast<QIxBodyNode>(item.GetSource());
    const VOxBodyDLEntity* entity = VOxBodyDLEntity::GetEntityItem(item.GetDisplayListItem().get());
    return node && entity && entity->IsEdge() ? vyx::make_curve3d(VYxEDGE(node->GetEntity(*entity))) : nullptr;
}

QVxCachedGraphicsMeshBodyNode::QVxCachedGraphicsMeshBodyNode(const TQuRef<VOxMeshFeatureNode>& feature)
    : QVxCachedGraphicsGeometrySceneNode(MeshBody, feature->GetBodyNode()), m_feature(feature)
{
}

void WUxCachedGraphicsSketchNode::Select(VOxSelectionContextBase* context)
{
    // The blocks hang in a group that isn't a child of this node, so they are picked only through
    // a call of their own.
    QVxCachedGraphicsGeometrySceneNode::Select(context);
    m_blocks->Select(context);
}

// --- Building --------------------------------------------------------------------------------------------------------

bool QVxCachedGraphicsSceneBuilder::Build(QVxCachedGraphicsComponentNode& top)
{
    // Reset before the work, so that a change reported during the pass sets it again and the next
    // Build takes it up.
    m_hasPending = false;
    m_segment = top.GetSegment();
    m_upToDate.clear();
    // An entry whose key has become empty stands for a model node that is gone, and nothing will
    // ask for it again.
    const auto isGone = [](const auto& each) { return !each.first; };
    std::erase_if(m_components, isGone);
    std::erase_if(m_blocks, isGone);
    Update(top);
    return bool(top.GetSource());
}

void QVxCachedGraphicsSceneBuilder::Update(QVxCachedGraphicsComponentNode& component)
{
    const TQuRef<QVxComponentNode>& source = component.GetSource();
    if (m_upToDate.insert(&component).second)
        UpdateChildren(component, source ? source->GetChildren() : std::vector<Node>(), [&source](const Node& child) {
            return TQuRefCast<WOxComponentInstanceNode>(child) || QVxCachedGraphicsUtil::IsCached(*source, child);
        });
}

void QVxCachedGraphicsSceneBuilder::Update(WUxCachedGraphicsSketchNode& sketch)
{
    const TQuRef<VOxDisplayListNode>& source = sketch.GetSource();
    if (m_upToDate.insert(&sketch).second)
        UpdateChildren(*sketch.m_blocks, source ? source->GetChildren() : std::vector<Node>(),
                       [](const Node& child) { return bool(TQuRefCast<WUxRigidSetInstanceNode>(child)); });
}

void QVxCachedGraphicsSceneBuilder::UpdateChildren(QVxCachedGraphicsGroupNode& group, const std::vector<Node>& present,
                                                   const std::function<bool(const Node&)>& isCached)
{
    if (group.m_shown != present) {
        const std::unordered_set<Node> kept(present.begin(), present.end());
        std::erase_if(group.m_standIns, [&](const auto& each) {
            if (kept.contains(each.first))
                return false;
            group.RemoveChild(each.second);
            return true;
        });
        for (const Node& node : present) {
            if (group.m_standIns.contains(node) || !isCached(node))
                continue;
            const Node standIn = MakeStandIn(node);
            group.m_standIns.emplace(node, standIn);
            group.AddChild(standIn);
        }
        group.m_shown = present;
    }
    // Runs even when the list is the same, because a child can have moved, been hidden or changed
    // inside. It walks a copy, so the loop doesn't depend on what Refresh does to the tree.
    for (const Node& child : std::vector(group.GetChildren()))
        Refresh(child);
}

void QVxCachedGraphicsSceneBuilder::Refresh(const Node& standIn)
{
    // Instances are placed again and pointed at a component or block that is brought up to date
    // first. GetComponent leads back to Update, so this recursion is what carries a pass down
    // through subassemblies.
    if (const auto component = TQuRefCast<QVxCachedGraphicsInstanceNode>(standIn)) {
        const TQuRef<WOxComponentInstanceNode>& source = component->GetSource();
        Place(*component, source, source ? GetComponent(source->GetComponentNode()) : nullptr);
    } else if (const auto block = TQuRefCast<WUxCachedGraphicsSketchRigidInstanceNode>(standIn)) {
        const TQuRef<WUxRigidSetInstanceNode>& source = block->GetSource();
        Place(*block, source, source ? GetBlock(source->GetInstanced()) : nullptr);
    } else if (const auto leaf = TQuRefCast<VOxCachedGraphicsSceneNode>(standIn)) {
        leaf->Refresh();
        // A sketch's blocks hang apart from its own graphics and need their own update. A mesh
        // follows the visibility of the feature node around its body, and is hidden once that node
        // is gone.
        if (const auto sketch = TQuRefCast<WUxCachedGraphicsSketchNode>(leaf))
            Update(*sketch);
        else if (const auto mesh = TQuRefCast<QVxCachedGraphicsMeshBodyNode>(leaf))
            mesh->SetVisible(mesh->GetFeatureNode() && mesh->GetFeatureNode()->IsVisible());
    }
}

void QVxCachedGraphicsSceneBuilder::Place(VOxInstanceNode& instance, const Node& source, const Node& shown)
{
    // Without a source the matrix stays as it was. Refresh then passes no node to show either, and
    // the instance is hidden.
    if (source && !(instance.Matrix() == source->Matrix()))
        instance.SetMatrix(source->Matrix());
    instance.SetInstancedNode(shown);
    instance.SetVisible(source && source->IsVisible());
}

TQuRef<VOxSceneNode> QVxCachedGraphicsSceneBuilder::GetComponent(const TQuRef<QVxComponentNode>& source)
{
    if (!source)
        return {};
    TQuOwned<QVxCachedGraphicsComponentNode>& component = m_components[source];
    if (!component)
        component = TQuOwned(TQuNew<QVxCachedGraphicsComponentNode>(*m_segment, source));
    const TQuRef<QVxCachedGraphicsComponentNode> cached = component;
    Update(*cached);
    return cached;
}

TQuRef<VOxSceneNode> QVxCachedGraphicsSceneBuilder::GetBlock(const TQuRef<WUxSketchNode>& source)
{
    if (!source)
        return {};
    TQuOwned<VOxSceneNode>& block = m_blocks[source];
    if (!block)
        block = TQuOwned<VOxSceneNode>(
            MakeLeaf<WUxCachedGraphicsSketchNode>(VOxCachedGraphicsSceneNode::SketchBlock, source));
    const Node cached = block;
    // Refresh marks the block only after its leaf has been refreshed, so the test must come before
    // it; otherwise the leaf would be refreshed once for each place.
    if (!m_upToDate.contains(cached.get())) // it may have many places
        Refresh(cached);
    return cached;
}

namespace {
VOxCachedGraphicsSceneNode::ENodeType TypeOf(const TQuRef<VOxSceneNode>& node)
{
    using Node = VOxCachedGraphicsSceneNode;
    const struct
    {
        const TQuMetaType* source;
        Node::ENodeType type;
    } types[] = {
        {QIxBodyNode::_GetMeta(), Node::PartBody},     {QVxWorkpointNode::_GetMeta(), Node::WorkPoint},
        {QVxWorkaxisNode::_GetMeta(), Node::WorkAxis}, {QVxWorkplaneNode::_GetMeta(), Node::WorkPlane},
        {WUxSketchNode::_GetMeta(), Node::Sketch},     {J4xSketch3dNode::_GetMeta(), Node::Sketch3d},
    };
    // The first entry that fits wins, so a class derived from another one in the table would have
    // to stand before it. A node that fits none becomes Other.
    const auto found =
        std::ranges::find_if(types, [&](const auto& each) { return tqu::IsKindOf(node.get(), each.source); });
    return found == std::end(types) ? Node::Other : found->type;
}
} // namespace

// Needs m_segment, which is null until Build takes it from the top node, so leaves can be made
// only in the course of a pass. The leaf is compiled into the occurrence tree before it gets a
// parent.
template <class Leaf, class... Arguments>
TQuRef<VOxSceneNode> QVxCachedGraphicsSceneBuilder::MakeLeaf(const Arguments&... arguments)
{
    const auto leaf = TQuNew<Leaf>(*m_segment, arguments...);
    m_tree->Compile(leaf, leaf->GetSpatialDBBridgeNode());
    return leaf;
}

TQuRef<VOxSceneNode> QVxCachedGraphicsSceneBuilder::MakeStandIn(const Node& node)
{
    if (const auto component = TQuRefCast<WOxComponentInstanceNode>(node))
        return TQuNew<QVxCachedGraphicsInstanceNode>(*m_segment, component);
    if (const auto block = TQuRefCast<WUxRigidSetInstanceNode>(node))
        return TQuNew<WUxCachedGraphicsSketchRigidInstanceNode>(*m_segment, block);
    // A mesh feature is tested ahead of the display lists because its leaf needs the feature as
    // well as the body: the body is the source, the feature gives visibility and the extra step in
    // real paths.
    if (const auto mesh = TQuRefCast<VOxMeshFeatureNode>(node))
        return MakeLeaf<QVxCachedGraphicsMeshBodyNode>(mesh);
    // What gets this far has passed IsCached and is no mesh feature, so it is a display list node
    // and the cast finds it.
    const auto source = TQuRefCast<VOxDisplayListNode>(node);
    const VOxCachedGraphicsSceneNode::ENodeType type = TypeOf(node);
    if (type == VOxCachedGraphicsSceneNode::Sketch3d)
        return MakeLeaf<J4xCachedGraphicsSketch3dNode>(type, source);
    if (type == VOxCachedGraphicsSceneNode::Sketch)
        return MakeLeaf<WUxCachedGraphicsSketchNode>(type, source);
    return MakeLeaf<QVxCachedGraphicsGeometrySceneNode>(type, source);
}

// The builder starts with a change pending, so the first call outside a transaction builds
// everything. Inside one the flag stays set and a later Render does the work. When the source of
// the root is gone, Build returns false and the root stays dirty.
void WOxCachedGraphicsRootComponentNode::Build()
{
    // What is made inside an open transaction could be taken back with it.
    if (m_builder.HasPending() && !TQuTxnMgr::GetCurrentTxn())
        m_isDirty = !m_builder.Build(*this);
}

void WOxCachedGraphicsRootComponentNode::Render(VOxRenderContext* context)
{
    // Has to come before the drawing, or the picture would lag behind the last transaction.
    Build();
    QVxCachedGraphicsComponentNode::Render(context);
}

// --- Services --------------------------------------------------------------------------------------------------------

namespace {
// The instance that holds the cached graphics is known only by what it shows: any other instance,
// or another kind of node, gives null.
TQuRef<WOxCachedGraphicsRootComponentNode> GetCachedRoot(const TQuRef<VOxSceneNode>& node)
{
    const auto instance = TQuRefCast<VOxInstanceNode>(node);
    return instance ? TQuRefCast<WOxCachedGraphicsRootComponentNode>(instance->InstancedNode()) : nullptr;
}
} // namespace

void QVxCachedGraphicsUtil::ShowCachedGraphics(ZOxSceneDoc& document, bool isCached)
{
    VOxGroupNode& sceneRoot = *document.GetSceneRoot();
    const TQuRef<VOxInstanceNode> shown = GetCachedGraphicsSceneRoot(sceneRoot);
    const auto& children = sceneRoot.GetChildren();
    const auto found =
        std::ranges::find_if(children, [](const auto& each) { return bool(TQuRefCast<QVxComponentNode>(each)); });
    if (isCached == bool(shown) || found == children.end())
        return;
    const auto top = TQuRefCast<QVxComponentNode>(*found);
    if (isCached) {
        // The occurrence tree stays on the scene root when cached graphics are switched off, so
        // switching them on again finds it there instead of making a second one.
        SmartPtr<VOxOccurrenceTree> tree = sceneRoot.GetOccurrenceTree();
        if (!tree) {
            tree = MakeCounted<VOxOccurrenceTree>(std::make_unique<QVxCachedGraphicsIndex>());
            sceneRoot.PushAttribute(tree);
        }
        const auto instance = TQuNew<VOxInstanceNode>(*sceneRoot.GetSegment());
        const auto root = TQuNew<WOxCachedGraphicsRootComponentNode>(*sceneRoot.GetSegment(), top, *tree);
        instance->SetInstancedNode(root);
        // Fills the tree before it joins the scene. Inside an open transaction this does nothing,
        // and the first Render after it builds instead.
        root->Build();
        sceneRoot.AddChild(instance);
    } else {
        // Taken out first, so that the scene root never has a destroyed child.
        sceneRoot.RemoveChild(shown);
        shown->Destroy();
    }
    document.UpdateAllViews();
}

TQuRef<VOxInstanceNode> QVxCachedGraphicsUtil::GetCachedGraphicsSceneRoot(const VOxGroupNode& sceneRoot)
{
    for (const TQuRef<VOxSceneNode>& child : sceneRoot.GetChildren())
        if (GetCachedRoot(child))
            return TQuRefCast<VOxInstanceNode>(child);
    return {};
}

bool QVxCachedGraphicsUtil::HasCachedGraphics(const VOxScenePath& path)
{
    // The count covers the roots of all scenes. Zero settles the question at once, but a positive
    // count says nothing about this scene, so its own root still has to be searched.
    if (!WOxCachedGraphicsRootComponentNode::IsAnyThere())
        return false;
    const auto root = TQuRefCast<VOxGroupNode>(path.Root());
    return root && GetCachedGraphicsSceneRoot(*root);
}

bool QVxCachedGraphicsUtil::IsCached(const QVxComponentNode& component, const TQuRef<VOxSceneNode>& child)
{
    // These are the two kinds from which MakeStandIn can make a leaf; a kind added here needs a
    // branch there too. A cut body counts even if the component doesn't report it as shown.
    const bool canBe = TQuRefCast<VOxMeshFeatureNode>(child) || TQuRefCast<VOxDisplayListNode>(child);
    return canBe && (component.ShowsObject(child) || TQuRefCast<WOxCutBodyNode>(child));
}

bool QVxCachedGraphicsUtil::LeafInActiveDatabase(const VOxScenePath& path)
{
    // Paths of the model pass through the mapping unchanged, so both sorts can be asked about. A
    // path that has lost a node gives false.
    const VOxScenePath real = CachePathToRealPath(path);
    const ZOxSceneDoc* edited = KAxDocUtil::GetActiveServerDocument();
    return edited && real.IsValid() && KAxDocUtil::DocumentOf(real.Top()) == edited;
}

VOxScenePath QVxCachedGraphicsUtil::CachePathToRealPath(const VOxScenePath& path)
{
    VOxScenePath real;
    for (const TQuRef<VOxSceneNode>& node : path) {
        if (GetCachedRoot(node))
            continue; // it only holds the cached graphics
        if (const auto component = TQuRefCast<QVxCachedGraphicsComponentNode>(node))
            real.Push(component->GetSource());
        else if (const auto instance = TQuRefCast<QVxCachedGraphicsInstanceNode>(node))
            real.Push(instance->GetSource());
        else if (const auto block = TQuRefCast<WUxCachedGraphicsSketchRigidInstanceNode>(node))
            real.Push(block->GetSource());
        else if (const auto leaf = TQuRefCast<VOxCachedGraphicsSceneNode>(node)) {
            // One mesh leaf becomes two nodes. The path of scene root, holding instance, root
            // component and mesh leaf turns into scene root, component, feature and body: the
            // holder is skipped and the feature is put in.
            if (const auto mesh = TQuRefCast<QVxCachedGraphicsMeshBodyNode>(leaf))
                real.Push(mesh->GetFeatureNode());
            real.Push(leaf->GetSource());
        } else
            real.Push(node);
    }
    // One source that is gone spoils the whole path, so callers get a complete path or an empty
    // one, never one with a gap.
    return real.IsValid() ? real : VOxScenePath();
}
