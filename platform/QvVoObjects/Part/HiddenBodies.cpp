/*
 * Hides bodies by giving their nodes an attribute made for their path in the document's scene.
 * Update compares what the active design view hides with what the last call left: entries that
 * still fit are kept, new ones get an attribute, and the rest lose theirs. Without a document or
 * an active view nothing is to be hidden, so all earlier entries are undone.
 */
#include "QvVoObjects/Part/HiddenBodies.h"

#include "QvVoObjects/Assembly/AssmNode.h"
#include "QvVoObjects/Part/BodyNode.h"
#include "VOData/DataUtil.h"
#include "ZOSrv/DocUtil.h"
#include "ZOSrv/SceneDoc.h"

namespace {
// From the root of the document's scene down to the node of the body; empty while it isn't shown.
VOxScenePath FindBody(QVxComponentNode& component, const ZOxSceneDoc& document, const ZOxBodyPlace& place)
{
    // Right for a body of the component itself; a place with an occurrence path replaces it by the
    // way down through the assembly.
    VOxScenePath below{TQuRef<VOxSceneNode>(&component)};
    TQuRef<KYxComponent> part = component.GetComponent();
    if (!place.path.IsEmpty()) {
        const auto* assembly = dynamic_cast<WOxAssmNode*>(&component);
        const KYxOccurrencePath occurrence = KYxOccurrenceUtil::GetPath(part, place.path);
        below = assembly && !occurrence.IsEmpty() ? assembly->GetInstanceScenePath(occurrence) : VOxScenePath();
        part = KYxOccurrenceUtil::GetComponent(occurrence);
    }
    const TQuRef<KYxNode> body = part ? part->GetFragment()->GetNode(place.bodyId) : nullptr;
    const auto node = VOxDataUtil::GetSceneTagMap().GetScene<QIxBodyNode>(body);
    if (below.IsEmpty() || !node)
        return {};
    VOxScenePath path{TQuRef<VOxSceneNode>(document.GetSceneRoot())};
    for (const TQuRef<VOxSceneNode>& each : below)
        path.Push(each);
    // The body's node goes on last, because Update puts the attribute on the top of the path.
    path.Push(node);
    return path;
}
} // namespace

void QVxHiddenBodies::Update(QVxComponentNode& component)
{
    const ZOxSceneDoc* document = KAxDocUtil::DocumentOf(component.GetComponent());
    const TQuRef<ZOxDesignView> view = document ? ZOxDesignView::GetActiveDesignView(*document) : nullptr;
    std::vector<Hidden> before = std::exchange(m_hidden, {});
    for (const ZOxBodyPlace& place : view ? view->GetHiddenBodies() : std::vector<ZOxBodyPlace>()) {
        const VOxScenePath path = FindBody(component, *document, place);
        if (path.IsEmpty())
            continue;
        const auto known = std::ranges::find(before, place, &Hidden::place);
        // The same place may lead to another node or path after the scene has changed. The old
        // entry then stays in the earlier list, to be undone below, and a new one is made.
        if (known != before.end() && known->node == path.Top() && known->attribute->GetPath() == path) {
            m_hidden.push_back(*known);
            before.erase(known);
            continue;
        }
        m_hidden.push_back({place, path.Top(), MakeCounted<VOxSceneStandInAttr>(path, false)});
        path.Top()->PushAttribute(m_hidden.back().attribute);
    }
    for (const Hidden& shown : before)
        if (shown.node && shown.node->GetAttributeStack()) {
            shown.node->GetAttributeStack()->Remove(shown.attribute);
            shown.node->Invalidate(false, VOxSceneNode::Display);
        }
}
