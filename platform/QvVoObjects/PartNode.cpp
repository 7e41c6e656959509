#include "QvVoObjects/PartNode.h"

#include "VOData/DataUtil.h"

TQU_TRANSIENT_META_IMPL(QVxComponentNode, VOxGroupNode)
TQU_TRANSIENT_META_IMPL(QIxPartNode, QVxComponentNode)

QVxComponentNode::QVxComponentNode(const TQuRef<KYxComponent>& component) : m_component(component)
{
    VOxDataUtil::GetSceneTagMap().AttachScene(component, TQuRef<VOxSceneNode>(this));
}

TQuRef<QIxPartNode> QIxPartNode::Create(const TQuRef<KYxPart>& part, VOxGroupNode& parent)
{
    const auto node = TQuNew<QIxPartNode>(TQu::DatabaseOf(part)->TransientSegment(), part);
    parent.AddChild(node);
    node->Update();
    return node;
}

QIxPartNode::QIxPartNode(const TQuRef<KYxPart>& part) : QVxComponentNode(part)
{
    for (const TQuRef<KYxBody>& body : part->GetBodies())
        m_changed.insert(body);
    constexpr uint64_t events =
        TQuEventMask(KYxNodeEvent::Added) | TQuEventMask(KYxNodeEvent::Removed) | TQuEventMask(KYxNodeEvent::Changed);
    TQuNotifier::NotifyOnEventTo(part, *this, events & kAfterChange);
}

TQuRef<QIxBodyNode> QIxPartNode::GetBodyNode(const TQuRef<KYxBody>& body) const
{
    return VOxDataUtil::GetSceneTagMap().GetScene<QIxBodyNode>(body);
}

bool QIxPartNode::OnEvent(TQuEvent& event)
{
    KYxNode& node = static_cast<KYxNodeEvent&>(event).GetNode();
    if (auto* body = dynamic_cast<KYxBody*>(&node))
        m_changed.insert(TQuRef<KYxBody>(body));
    else if (auto* feature = dynamic_cast<KYxFeature*>(&node))
        for (const TQuRef<KYxBody>& output : feature->GetOutputBodies())
            m_changed.insert(output);
    return false;
}

void QIxPartNode::Update()
{
    // Undo may have taken this node away, with the part that it shows.
    if (!TQuRef<QIxPartNode>(this) || !GetPart())
        return;
    VOxSceneTagMap& scenes = VOxDataUtil::GetSceneTagMap();
    for (const TQuRef<KYxBody>& body : std::exchange(m_changed, {})) {
        TQuRef<QIxBodyNode> node = GetBodyNode(body);
        if (!body || !body->GetGeometry()) {
            if (node) {
                scenes.DetachScene(body, node);
                RemoveChild(node);
                TQuRefDeleteTarget(node);
            }
            continue;
        }
        if (!node) {
            node = TQuNew<QIxBodyNode>(*GetSegment(), body);
            scenes.AttachScene(body, node);
            AddChild(node);
        }
        node->Update();
    }
}
