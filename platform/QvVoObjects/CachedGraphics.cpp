#include "QvVoObjects/CachedGraphics.h"

#include "QvVoObjects/BodyNode.h"
#include "QvVoObjects/CutBodyNode.h"
#include "QvVoObjects/DimensionStateAttr.h"
#include "QvVoObjects/Sketch3dNode.h"
#include "QvVoObjects/SketchNode.h"
#include "QvVoObjects/WorkFeatureNode.h"
#include "Vy-Qoj/GeRep.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/SceneDoc.h"

TQU_TRANSIENT_META_IMPL(QVxCachedGraphicsGeometrySceneNode, VOxCachedGraphicsSceneNode)
TQU_TRANSIENT_META_IMPL(J4xCachedGraphicsSketch3dNode, QVxCachedGraphicsGeometrySceneNode)
TQU_TRANSIENT_META_IMPL(QVxCachedGraphicsMeshBodyNode, QVxCachedGraphicsGeometrySceneNode)
TQU_TRANSIENT_META_IMPL(QVxCachedGraphicsInstanceNode, VOxInstanceNode)
TQU_TRANSIENT_META_IMPL(QVxCachedGraphicsComponentNode, VOxGroupNode)
TQU_TRANSIENT_META_IMPL(WOxCachedGraphicsRootComponentNode, QVxCachedGraphicsComponentNode)

// --- The index -------------------------------------------------------------------------------------------------------

VOxCachedRenderItem::EPrimitive QVxCachedGraphicsIndex::GetPrimitive(VOxDisplayListItem& item) const
{
    // Items that don't belong to a body have no primitive; of those that do, whatever isn't a face
    // counts as an edge.
    const VOxBodyDLEntity* entity = VOxBodyDLEntity::GetEntityItem(&item);
    return !entity            ? VOxCachedRenderItem::NoPrimitive
           : entity->IsFace() ? VOxCachedRenderItem::Face
                              : VOxCachedRenderItem::Edge;
}

VOxCachedRenderItem::EGeometry QVxCachedGraphicsIndex::GetGeometry(VOxDisplayListItem& item) const
{
    // Here the proxy decides, not the item: points, curves and dimensions of sketches are told
    // apart by the model object behind them. Items without such a proxy, those of body edges among
    // them, have no geometry in this sense.
    const VOxModelProxy* proxy = item.GetModelProxy().get();
    if (dynamic_cast<const QVxPoint2ModelProxy*>(proxy) || dynamic_cast<const J4xPoint3ModelProxy*>(proxy))
        return VOxCachedRenderItem::Point;
    if (dynamic_cast<const QVxCurve2ModelProxy*>(proxy) || dynamic_cast<const J4xCurve3ModelProxy*>(proxy))
        return VOxCachedRenderItem::Curve;
    if (dynamic_cast<const QVxDimensionModelProxy*>(proxy) || dynamic_cast<const QVxFeatureDimensionModelProxy*>(proxy))
        return VOxCachedRenderItem::Annotation;
    return VOxCachedRenderItem::NoGeometry;
}

// Tries three origins in turn: a curve of a 3D sketch, a curve of a planar sketch, and an edge of
// a body. Null means that the item has no curve, or that its source is gone.
std::unique_ptr<PkGeCurve3d> QVxCachedGraphicsIndex::GetCurve(const VOxCachedRenderItem& item) const
{
    if (const auto inSpace = item.FindModelProxy<J4xCurve3ModelProxy>())
        return inSpace->GetCurve() ? inSpace->GetCurve()->GetCurve() : nullptr;
    if (const auto drawn = item.FindModelProxy<QVxCurve2ModelProxy>()) {
        std::unique_ptr<PkGeEntity3d> inPart = KYxSketchOccGeom(drawn->GetCurve()).GetGeometry3d();
        if (!dynamic_cast<PkGeCurve3d*>(inPart.get()) || !item.GetSource())
            return nullptr;
        // The sketch geometry comes in the coordinates of the part, while the item lies in those
        // of its node. If the node is moved by 10 along z, a line at z = 10 comes out at z = 0.
        inPart->transformBy(item.GetSource()->Matrix().inverse());
        // The cast has been checked above, and release hands the ownership on to the returned
        // pointer.
        return std::unique_ptr<PkGeCurve3d>(static_cast<PkGeCurve3d*>(inPart.release()));
    }
    const auto node = TQuRefCast<QIxBodyNode>(item.GetSource());
    const VOxBodyDLEntity* entity = VOxBodyDLEntity::GetEntityItem(item.GetDisplayListItem().get());
    return node && entity && entity->IsEdge() ? vyx::make_curve3d(VYxEDGE(node->GetEntity(*entity))) : nullptr;
}

// The source is the body node, not the feature node that was met among the children. The feature
// is kept as well, because a real path has to name both.
QVxCachedGraphicsMeshBodyNode::QVxCachedGraphicsMeshBodyNode(const TQuRef<VOxMeshFeatureNode>& feature)
    : QVxCachedGraphicsGeometrySceneNode(MeshBody, feature->GetBodyNode()), m_feature(feature)
{
}

// --- Building --------------------------------------------------------------------------------------------------------

void QVxCachedGraphicsInstanceNode::Refresh(const TQuRef<QVxCachedGraphicsComponentNode>& component)
{
    // Once the source is gone the last matrix stays, but the instance is hidden below.
    if (m_source && !(Matrix() == m_source->Matrix()))
        SetMatrix(m_source->Matrix());
    SetInstancedNode(component);
    SetVisible(m_source && m_source->IsVisible());
}

// Returns whether the top component still has its source; the root takes a false as a sign that it
// is still dirty.
bool QVxCachedGraphicsSceneBuilder::Build(QVxCachedGraphicsComponentNode& top)
{
    // Reset before the work and not after it, so that whatever is reported during the update
    // remains pending for the next build.
    m_hasPending = false;
    m_upToDate.clear();
    // Components whose source has been deleted go first, before the update looks anything up in
    // the map.
    std::erase_if(m_components, [](const auto& each) {
        if (each.first)
            return false;
        TQuRefDeleteTarget(each.second);
        return true;
    });
    Update(top);
    return bool(top.GetSource());
}

void QVxCachedGraphicsSceneBuilder::Update(QVxCachedGraphicsComponentNode& component)
{
    // A component is updated once in a build, however many places it has: a screw in 40 places
    // costs one update and 40 refreshed instances. As it is entered before its children are
    // visited, it can't be entered again from below either.
    if (!m_upToDate.insert(&component).second)
        return;
    UpdateChildren(component);
    // The loop runs over a copy, so it doesn't depend on the child list staying as it is while
    // components below are updated.
    for (const TQuRef<VOxSceneNode>& child : std::vector(component.GetChildren()))
        if (const auto instance = TQuRefCast<QVxCachedGraphicsInstanceNode>(child)) {
            const auto shown = instance->GetSource() ? instance->GetSource()->GetComponentNode() : nullptr;
            // Without a component node, as when the component is suppressed, the instance is
            // refreshed with nothing below it.
            const auto cached = shown ? GetComponent(*component.GetSegment(), shown) : nullptr;
            if (cached)
                Update(*cached);
            instance->Refresh(cached);
        } else if (const auto leaf = TQuRefCast<VOxCachedGraphicsSceneNode>(child))
            leaf->Refresh();
}

void QVxCachedGraphicsSceneBuilder::UpdateChildren(QVxCachedGraphicsComponentNode& component)
{
    const std::vector<TQuRef<VOxSceneNode>> present =
        component.m_source ? component.m_source->GetChildren() : std::vector<TQuRef<VOxSceneNode>>();
    // The order counts too. With the same nodes in the same order there is nothing to add or
    // remove; changes within the nodes are left to Refresh.
    if (component.m_shown == present)
        return;
    const std::unordered_set<TQuRef<VOxSceneNode>> kept(present.begin(), present.end());
    std::erase_if(component.m_standIns, [&](const auto& each) {
        if (kept.contains(each.first))
            return false;
        component.RemoveChild(each.second);
        TQuRefDeleteTarget(each.second);
        return true;
    });
    for (const TQuRef<VOxSceneNode>& node : present) {
        if (component.m_standIns.contains(node) ||
            !(TQuRefCast<WOxComponentInstanceNode>(node) || QVxCachedGraphicsUtil::IsCached(*component.m_source, node)))
            continue;
        const TQuRef<VOxSceneNode> standIn = MakeStandIn(*component.GetSegment(), node);
        component.m_standIns.emplace(node, standIn);
        component.AddChild(standIn);
    }
    component.m_shown = present;
}

TQuRef<QVxCachedGraphicsComponentNode>
QVxCachedGraphicsSceneBuilder::GetComponent(TQuSegment& segment, const TQuRef<QVxComponentNode>& source)
{
    // A reference into the map, so that assigning to it also stores the new component. All places
    // of the source find the same one there.
    TQuRef<QVxCachedGraphicsComponentNode>& component = m_components[source];
    if (!component)
        component = TQuNew<QVxCachedGraphicsComponentNode>(segment, source);
    return component;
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
    // Derived types match as well: the node of a cut body is a body node and thus becomes a
    // PartBody. A node that matches no row becomes Other.
    const auto found =
        std::ranges::find_if(types, [&](const auto& each) { return tqu::IsKindOf(node.get(), each.source); });
    return found == std::end(types) ? Node::Other : found->type;
}
} // namespace

TQuRef<VOxSceneNode> QVxCachedGraphicsSceneBuilder::MakeStandIn(TQuSegment& segment, const TQuRef<VOxSceneNode>& node)
{
    // An instance has no graphics of its own and returns here, so just leaves reach the tree.
    if (const auto instance = TQuRefCast<WOxComponentInstanceNode>(node))
        return TQuNew<QVxCachedGraphicsInstanceNode>(segment, instance);
    const auto mesh = TQuRefCast<VOxMeshFeatureNode>(node);
    const auto source = TQuRefCast<VOxDisplayListNode>(node);
    const VOxCachedGraphicsSceneNode::ENodeType type = TypeOf(node);
    TQuRef<VOxCachedGraphicsSceneNode> leaf;
    if (mesh)
        leaf = TQuNew<QVxCachedGraphicsMeshBodyNode>(segment, mesh);
    else if (type == VOxCachedGraphicsSceneNode::Sketch3d)
        leaf = TQuNew<J4xCachedGraphicsSketch3dNode>(segment, type, source);
    else
        leaf = TQuNew<QVxCachedGraphicsGeometrySceneNode>(segment, type, source);
    m_tree->Compile(leaf, leaf->GetSpatialDBBridgeNode());
    return leaf;
}

// Called when the cache is switched on and before each rendering. With nothing pending it does
// nothing; in an open transaction the pending state is left as it is, and a later rendering tries
// again.
void WOxCachedGraphicsRootComponentNode::Build()
{
    // What is made inside an open transaction could be taken back with it.
    if (m_builder.HasPending() && !TQuTxnMgr::GetCurrentTxn())
        m_isDirty = !m_builder.Build(*this);
}

void WOxCachedGraphicsRootComponentNode::Render(VOxRenderContext* context)
{
    Build();
    QVxCachedGraphicsComponentNode::Render(context);
}

// --- Services --------------------------------------------------------------------------------------------------------

namespace {
TQuRef<WOxCachedGraphicsRootComponentNode> GetCachedRoot(const TQuRef<VOxSceneNode>& node)
{
    // The root component hangs below a plain instance in the scene, so the cache is recognised by
    // what that instance holds.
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
    // Nothing to do if the cache is already as wanted, or if the scene shows no component that
    // could be cached.
    if (isCached == bool(shown) || found == children.end())
        return;
    const auto top = TQuRefCast<QVxComponentNode>(*found);
    if (isCached) {
        // The tree belongs to the scene root and stays there when the cache is switched off, so
        // switching it on again finds the old one.
        SmartPtr<VOxOccurrenceTree> tree = sceneRoot.GetOccurrenceTree();
        if (!tree) {
            tree = MakeCounted<VOxOccurrenceTree>(std::make_unique<QVxCachedGraphicsIndex>());
            sceneRoot.PushAttribute(tree);
        }
        const auto instance = TQuNew<VOxInstanceNode>(*sceneRoot.GetSegment());
        const auto root = TQuNew<WOxCachedGraphicsRootComponentNode>(*sceneRoot.GetSegment(), top, *tree);
        instance->SetInstancedNode(root);
        // Fills the cache before it joins the scene. Inside a transaction this does nothing, and
        // the first rendering outside of one makes up for it.
        root->Build();
        sceneRoot.AddChild(instance);
    } else {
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
    // A cheap way out for the usual case that no cache exists, without a look at the children of
    // the scene.
    if (!WOxCachedGraphicsRootComponentNode::IsAnyThere())
        return false;
    const auto root = TQuRefCast<VOxGroupNode>(path.Root());
    return root && GetCachedGraphicsSceneRoot(*root);
}

bool QVxCachedGraphicsUtil::IsCached(const QVxComponentNode& component, const TQuRef<VOxSceneNode>& child)
{
    const bool canBe = TQuRefCast<VOxMeshFeatureNode>(child) || TQuRefCast<VOxDisplayListNode>(child);
    // Cut bodies count even if the component doesn't list them among the objects it shows, since
    // they are put beside its own nodes by an assembly.
    return canBe && (component.ShowsObject(child) || TQuRefCast<WOxCutBodyNode>(child));
}

bool QVxCachedGraphicsUtil::LeafInActiveDatabase(const VOxScenePath& path)
{
    const VOxScenePath real = CachePathToRealPath(path);
    const ZOxSceneDoc* edited = KAxDocUtil::GetActiveServerDocument();
    return edited && real.IsValid() && KAxDocUtil::DocumentOf(real.Top()) == edited;
}

VOxScenePath QVxCachedGraphicsUtil::CachePathToRealPath(const VOxScenePath& path)
{
    // Scene root, holding instance, root component, instance, component, leaf: these six nodes
    // become five, since the holding instance has no counterpart. A mesh leaf yields two nodes,
    // its feature and then its body, so positions in the two paths don't correspond.
    VOxScenePath real;
    for (const TQuRef<VOxSceneNode>& node : path) {
        if (GetCachedRoot(node))
            continue; // it only holds the cached graphics
        if (const auto component = TQuRefCast<QVxCachedGraphicsComponentNode>(node))
            real.Push(component->GetSource());
        else if (const auto instance = TQuRefCast<QVxCachedGraphicsInstanceNode>(node))
            real.Push(instance->GetSource());
        else if (const auto leaf = TQuRefCast<VOxCachedGraphicsSceneNode>(node)) {
            if (const auto mesh = TQuRefCast<QVxCachedGraphicsMeshBodyNode>(leaf))
                real.Push(mesh->GetFeatureNode());
            real.Push(leaf->GetSource());
        } else
            real.Push(node);
    }
    // Callers get a whole path or an empty one, not a path that is broken because a source is
    // gone.
    return real.IsValid() ? real : VOxScenePath();
}
