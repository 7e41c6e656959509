#include "QvVoObjects/ComponentNode.h"

#include "QvVoObjects/AssmNode.h"
#include "QvVoObjects/PartNode.h"
#include "QvVoObjects/PelmEntityNode.h"
#include "QvVoObjects/UCSNode.h"
#include "QvVoObjects/WorkFeatureNode.h"
#include "VOData/DataUtil.h"

TQU_TRANSIENT_META_IMPL(QVxComponentNode, VOxGroupNode)

TQuRef<QVxComponentNode> QVxComponentNode::GetNodeOf(const TQuRef<KYxComponent>& component)
{
    auto node = VOxDataUtil::GetSceneTagMap().GetScene<QVxComponentNode>(component);
    if (node || !component)
        return node;
    TQuSegment& segment = TQu::DatabaseOf(component)->TransientSegment();
    if (const auto part = TQuRefCast<KYxPart>(component))
        node = TQuNew<QIxPartNode>(segment, part);
    else if (const auto assembly = TQuRefCast<KYxAssembly>(component))
        node = TQuNew<WOxAssmNode>(segment, assembly);
    if (node)
        node->Update();
    return node;
}

QVxComponentNode::QVxComponentNode(const TQuRef<KYxComponent>& component) : m_component(component), m_hasChanged(true)
{
    VOxDataUtil::GetSceneTagMap().AttachScene(component, TQuRef<VOxSceneNode>(this));
    for (const TQuRef<KYxGeometry3>& feature : component->GetWorkFeatures())
        m_workFeatures.insert(feature);
    for (const TQuRef<KYxFeature>& feature : component->GetAllFeatures())
        if (const auto system = TQuRefCast<KYxUCS>(feature))
            m_coordinateSystems.insert(system);
        else if (const auto underlay = TQuRefCast<KYxKdrUnderlayGenerator>(feature))
            m_underlays.insert(underlay);
    constexpr uint64_t events =
        TQuEventMask(KYxNodeEvent::Added) | TQuEventMask(KYxNodeEvent::Removed) | TQuEventMask(KYxNodeEvent::Changed);
    TQuNotifier::NotifyOnEventTo(component, *this, events & kAfterChange);
}

bool QVxComponentNode::OnEvent(TQuEvent& event)
{
    KYxNode& node = static_cast<KYxNodeEvent&>(event).GetNode();
    m_hasChanged = true;
    if (auto* geometry = dynamic_cast<KYxGeometry3*>(&node); geometry && !geometry->IsSketched())
        m_workFeatures.insert(TQuRef<KYxGeometry3>(geometry));
    else if (auto* system = dynamic_cast<KYxUCS*>(&node))
        m_coordinateSystems.insert(TQuRef<KYxUCS>(system));
    else if (auto* underlay = dynamic_cast<KYxKdrUnderlayGenerator*>(&node))
        m_underlays.insert(TQuRef<KYxKdrUnderlayGenerator>(underlay));
    else
        OnNodeChanged(node);
    return false;
}

void QVxComponentNode::Update()
{
    // Undo may have taken this node away, with the component that it shows.
    if (!TQuRef<QVxComponentNode>(this) || !m_component)
        return;
    const uint32_t hiddenKinds = m_component->GetHiddenKinds();
    const bool haveHiddenKindsChanged = std::exchange(m_hiddenKinds, hiddenKinds) != hiddenKinds;
    m_hasChanged |= haveHiddenKindsChanged;
    UpdateContent(haveHiddenKindsChanged);
    if (!std::exchange(m_hasChanged, false))
        return;
    UpdateWorkFeatures();
    UpdateCoordinateSystems();
    UpdateUnderlays();
    OnWorkFeaturesUpdated();
}

namespace {
uint32_t KindOf(const KYxGeometry3& feature)
{
    const bool isOrigin = feature.IsOfOrigin(), isOfSystem = feature.HasState(KYxGeometry3::OfOrigin);
    if (dynamic_cast<const KYxPlane*>(&feature))
        return isOrigin ? KYX_ORIGIN_PLANES : isOfSystem ? KYX_UCS_PLANES : KYX_USER_PLANES;
    if (dynamic_cast<const KYxLine3*>(&feature))
        return isOrigin ? KYX_ORIGIN_AXES : isOfSystem ? KYX_UCS_AXES : KYX_USER_AXES;
    return isOrigin ? KYX_ORIGIN_POINT : isOfSystem ? KYX_UCS_POINTS : KYX_USER_POINTS;
}
} // namespace

// All of them, because they are as large as the component.
void QVxComponentNode::UpdateWorkFeatures()
{
    // What is drawn in a space sketch was not known to belong there when it was made.
    std::erase_if(m_workFeatures, [](const TQuRef<KYxGeometry3>& each) { return each && each->IsSketched(); });
    for (const TQuRef<KYxGeometry3>& feature : m_workFeatures) {
        auto node = VOxDataUtil::GetSceneTagMap().GetScene<QVxWorkFeatureNode>(feature);
        if (!feature) {
            Remove(feature, node);
            continue;
        }
        if (!node) {
            node = QVxWorkFeatureNode::Create(*GetSegment(), GetComponent(), feature);
            Add(feature, node);
        }
        node->SetVisible(feature->IsVisible() && !feature->IsTruncated() && !IsHidden(KindOf(*feature)));
        node->Update();
    }
}

void QVxComponentNode::UpdateCoordinateSystems()
{
    for (const TQuRef<KYxUCS>& system : m_coordinateSystems) {
        auto node = VOxDataUtil::GetSceneTagMap().GetScene<QVxUCSNode>(system);
        if (!system) {
            Remove(system, node);
            continue;
        }
        if (!node) {
            node = TQuNew<QVxUCSNode>(*GetSegment(), GetComponent(), system);
            Add(system, node);
        }
        node->SetVisible(system->IsVisible() && !system->IsTruncated() && !IsHidden(KYX_UCS_TRIADS));
        node->Update();
    }
}

void QVxComponentNode::UpdateUnderlays()
{
    for (const TQuRef<KYxKdrUnderlayGenerator>& underlay : m_underlays) {
        auto node = VOxDataUtil::GetSceneTagMap().GetScene<QVxPelmEntityNode>(underlay);
        if (!underlay) {
            Remove(underlay, node);
            continue;
        }
        if (!node) {
            node = TQuNew<QVxPelmEntityNode>(*GetSegment(), QVxPelmEntityNode::Underlay, underlay);
            Add(underlay, node);
        }
        node->SetVisible(underlay->IsVisible());
        node->Update();
    }
}

void QVxComponentNode::Add(const TQuRef<TQuIDed>& object, const TQuRef<VOxSceneNode>& node)
{
    VOxDataUtil::GetSceneTagMap().AttachScene(object, node);
    AddChild(node);
}

void QVxComponentNode::Remove(const TQuRef<TQuIDed>& object, const TQuRef<VOxSceneNode>& node)
{
    if (!node)
        return;
    VOxDataUtil::GetSceneTagMap().DetachScene(object, node);
    RemoveChild(node);
    TQuRefDeleteTarget(node);
}
