/*
 * Shows the bodies of a collector in one display list and maps its faces and edges back to the
 * bodies they came from. A change of the collector only marks the list as out of date; drawing it,
 * looking up an item or asking for the analysis colours fills it again. YOxInstanceNode hangs one
 * such node for each collector below its root and finds it through the scene tag map, so that map
 * and the children must change together.
 */
#include "QvVoObjects/Part/MultiBodyNode.h"

#include "QvVoObjects/Part/PartNode.h"
#include "VOData/DataUtil.h"
#include "VOData/FaceColoring.h"
#include "Vy-Qoj/Geometry.h"

TQU_TRANSIENT_META_IMPL(YOxMultiBodyNode, VOxBodyDLNode)
TQU_TRANSIENT_META_IMPL(YOxInstanceNode, VOxGroupNode)

YOxMultiBodyNode::YOxMultiBodyNode(const TQuRef<QUxCollector>& collector) : m_collector(collector)
{
    TQuNotifier::NotifyOnEventTo(collector, *this, TQuEventMask(QUxCollector::Changed) & kAfterChange);
}

bool YOxMultiBodyNode::OnEvent(TQuEvent&)
{
    // Nothing is rebuilt here, so several changes in a row cost one filling.
    m_isPopulated = false;
    BoundsChanged();
    return false;
}

void YOxMultiBodyNode::PopulateBodyDL()
{
    VOxBodyDisplayList& list = GetBodyDisplayList();
    m_shown.clear();
    list.Clear();
    for (const VYxBODY& body : m_collector ? m_collector->GetAllGeometries() : std::vector<VYxBODY>()) {
        // Noted before the body is added, so that the sizes are the indices its first face and
        // edge will get. Bodies with 6 and 4 faces start at faces 0 and 6.
        m_shown.push_back({body, uint32_t(list.GetFaces().size()), uint32_t(list.GetEdges().size())});
        QIxAddToDisplayList(list, body);
    }
    m_isPopulated = true;
    // The state counts up from 0 and so differs from this, which makes GetAnalysisColoring work
    // out the colours for the new list.
    m_analyzedSince = UINT64_MAX;
}

VYxENTITY YOxMultiBodyNode::GetEntity(const VOxBodyDLEntity& item) const
{
    const auto first = item.IsFace() ? &Shown::firstFace : &Shown::firstEdge;
    // The item belongs to the last body that starts at or before its index. With starts 0 and 6,
    // index 7 falls to the second body, as its face 7 - 6 = 1. A body without edges shares its
    // start with the one after it, and the later one is rightly taken.
    const auto next = std::ranges::upper_bound(m_shown, item.GetIndex(), {}, first);
    if (next == m_shown.begin())
        return {};
    const Shown& shown = *std::prev(next);
    return {shown.body.GetData(), item.IsFace() ? VYxENTITY::Kind::Face : VYxENTITY::Kind::Edge,
            item.GetIndex() - shown.*first};
}

TQuRef<VOxBodyDLEntity> YOxMultiBodyNode::GetItem(const VYxENTITY& entity)
{
    if (!m_isPopulated)
        PopulateBodyDL();
    // Bodies are told apart by their data, not by shape. An entity of a body that isn't in the
    // list gives null.
    const auto shown =
        std::ranges::find(m_shown, entity.GetData(), [](const Shown& each) { return each.body.GetData(); });
    if (shown == m_shown.end())
        return {};
    if (entity.GetKind() == VYxENTITY::Kind::Face)
        return GetBodyDisplayList().GetFaceItem(shown->firstFace + entity.GetIndex());
    if (entity.GetKind() == VYxENTITY::Kind::Edge)
        return GetBodyDisplayList().GetEdgeItem(shown->firstEdge + entity.GetIndex());
    return {};
}

BBox YOxMultiBodyNode::BoundingBox(VOxSceneContext* context)
{
    // Before the first filling the bodies themselves give the box, so that asking for it doesn't
    // make any display entities.
    if (m_isPopulated)
        return VOxBodyDLNode::BoundingBox(context);
    BBox box;
    for (const VYxBODY& body : m_collector ? m_collector->GetAllGeometries() : std::vector<VYxBODY>())
        box.Extend(vyx::get_entity_box(body));
    return box;
}

void YOxMultiBodyNode::Render(VOxRenderContext* context)
{
    if (!m_isPopulated)
        PopulateBodyDL();
    // Called for its side effect: it leaves the colouring among the attributes of the list that is
    // drawn next.
    GetAnalysisColoring();
    VOxBodyDLNode::Render(context);
}

std::shared_ptr<const VOxFaceColoring> YOxMultiBodyNode::GetAnalysisColoring()
{
    if (!m_isPopulated)
        PopulateBodyDL();
    const SmartPtr<VOxPrimAttrStack> attributes = GetBodyDisplayList().GetAttributes(1, true);
    const uint64_t state = QIxPartNode::GetAnalysisState();
    // Stores the new state and compares it with the old one in one go, so repeated drawing skips
    // the analysis until something changes.
    if (std::exchange(m_analyzedSince, state) != state) {
        if (const SmartPtr<VOxPrimitiveAttr> old = attributes->Find(VOxFaceColoringPrimAttr::kType))
            attributes->Remove(old);
        const auto part =
            VOxDataUtil::GetSceneTagMap().GetScene<QIxPartNode>(m_collector ? m_collector->GetPart() : nullptr);
        // Each body's colouring is filed under its first face in the list. If all are null, no
        // attribute is pushed, and the result below is null.
        std::map<uint32_t, std::shared_ptr<const VOxFaceColoring>> bodies;
        if (part && part->GetShownAnalysis().GetSettings().isBesideModel)
            for (const Shown& shown : m_shown)
                bodies[shown.firstFace] = part->GetShownAnalysis().Color(shown.body);
        if (std::ranges::any_of(bodies, [](const auto& each) { return each.second != nullptr; }))
            attributes->Push(MakeCounted<VOxFaceColoringPrimAttr>(std::make_shared<VOxFaceColoring>(bodies)));
    }
    const SmartPtr<VOxPrimitiveAttr> shown = attributes->Find(VOxFaceColoringPrimAttr::kType);
    return shown ? static_cast<const VOxFaceColoringPrimAttr&>(*shown).coloring : nullptr;
}

TQuRef<VOxGroupNode> YOxInstanceNode::GetEERootNode()
{
    if (!m_root) {
        m_root = TQuNew<VOxGroupNode>(*GetSegment());
        AddChild(m_root);
    }
    return m_root;
}

TQuRef<YOxMultiBodyNode> YOxInstanceNode::Show(const TQuRef<QUxCollector>& collector)
{
    auto node = VOxDataUtil::GetSceneTagMap().GetScene<YOxMultiBodyNode>(collector);
    // One node serves each collector; showing it again returns the same one.
    if (!node) {
        node = TQuNew<YOxMultiBodyNode>(*GetSegment(), collector);
        VOxDataUtil::GetSceneTagMap().AttachScene(collector, node);
        GetEERootNode()->AddChild(node);
    }
    return node;
}

void YOxInstanceNode::Hide(const TQuRef<QUxCollector>& collector)
{
    const auto node = VOxDataUtil::GetSceneTagMap().GetScene<YOxMultiBodyNode>(collector);
    if (!node)
        return;
    // The node leaves the map and the tree before it is deleted, so that neither leads to a dead
    // one.
    VOxDataUtil::GetSceneTagMap().DetachScene(collector, node);
    GetEERootNode()->RemoveChild(node);
    TQuRefDeleteTarget(node);
}

std::vector<TQuRef<YOxMultiBodyNode>> YOxInstanceNode::GetMultiBodyNodes()
{
    std::vector<TQuRef<YOxMultiBodyNode>> nodes;
    for (const TQuRef<VOxSceneNode>& child : GetEERootNode()->GetChildren())
        if (const auto node = TQuRefCast<YOxMultiBodyNode>(child))
            nodes.push_back(node);
    return nodes;
}

std::vector<TQuRef<QUxCollector>> YOxInstanceNode::GetCollectors()
{
    std::vector<TQuRef<QUxCollector>> collectors;
    for (const TQuRef<YOxMultiBodyNode>& node : GetMultiBodyNodes())
        collectors.push_back(node->GetCollector());
    return collectors;
}
