/*
 * Puts the cut version of a body beside the whole one and sees to it that just one of them shows
 * at a given place. Create finds the part's node at the end of the place, adds the new node there
 * and hides the whole body, then settles with the other cut nodes of that body which assembly is
 * the outer one. Remove undoes the hiding and deletes the node.
 */
#include "QvVoObjects/Assembly/CutBodyNode.h"

#include "QvVoObjects/Part/FaceColorAttr.h"
#include "QvVoObjects/Part/PartNode.h"
#include "VOData/OccurrenceAttr.h"
#include "ky/Assembly/AssemblyFeature.h"

#include <algorithm>

TQU_TRANSIENT_META_IMPL(WOxCutBodyNode, QIxBodyNode)

WOxCutBodyNode::WOxCutBodyNode(const TQuRef<KYxAssembly>& assembly, const KYxOccurrencePath& path,
                               const TQuRef<KYxBody>& body, const VOxScenePath& place)
    : QIxBodyNode(body), m_assembly(assembly), m_path(path), m_place(place)
{
}

TQuRef<WOxCutBodyNode> WOxCutBodyNode::Create(const TQuRef<KYxAssembly>& assembly, const KYxOccurrencePath& path,
                                              const TQuRef<KYxBody>& body, const VOxScenePath& place)
{
    const auto part = TQuRefCast<QIxPartNode>(place.Top());
    const TQuRef<QIxBodyNode> whole = part ? part->GetBodyNode(body) : nullptr;
    // Without a node of the whole body there is nothing to stand in for, and the caller gets an
    // empty reference.
    if (!whole)
        return {};
    const auto node = TQuNew<WOxCutBodyNode>(*part->GetSegment(), assembly, path, body, place);
    VOxScenePath toNode = place;
    toNode.Push(node);
    node->PushAttribute(MakeCounted<VOxSceneStandInAttr>(toNode, true));
    node->Hide(whole);
    // Assemblies at two levels may both have cut this body. Whichever was made first, the outer
    // one's node hides the inner one's.
    for (const TQuRef<VOxSceneNode>& child : part->GetChildren())
        if (const auto other = TQuRefCast<WOxCutBodyNode>(child); other && other->GetBody() == body) {
            if (node->IsAround(*other))
                node->Hide(other);
            if (other->IsAround(*node))
                other->Hide(node);
        }
    part->AddChild(node);
    return node;
}

void WOxCutBodyNode::Hide(const TQuRef<QIxBodyNode>& other)
{
    VOxScenePath path = m_place;
    path.Push(other);
    m_hidden.push_back({other, MakeCounted<VOxSceneStandInAttr>(path, false)});
    other->PushAttribute(m_hidden.back().attribute);
}

bool WOxCutBodyNode::IsAround(const WOxCutBodyNode& other) const
{
    // True when the other place is the tail of this longer one. With five nodes here and three
    // there, the last three here are compared; places of equal length don't count as around each
    // other.
    const size_t count = other.m_place.GetCount();
    return m_place.GetCount() > count &&
           std::equal(other.m_place.begin(), other.m_place.end(), m_place.end() - std::ptrdiff_t(count));
}

void WOxCutBodyNode::Remove()
{
    for (const Hidden& each : m_hidden)
        if (each.node && each.node->GetAttributeStack())
            each.node->GetAttributeStack()->Remove(each.attribute);
    if (const auto part = TQuRefCast<QIxPartNode>(m_place.Top()))
        part->RemoveChild(TQuRef<VOxSceneNode>(this));
    // The node deletes itself here, so nothing may use it after this call.
    TQuRefDeleteTarget(TQuRef<VOxSceneNode>(this));
}

TQuRef<KYxFeature> WOxCutBodyNode::GetFeature(uint32_t number) const
{
    // The mark bit tells the assembly's features from the part's own; it is taken off before the
    // assembly is asked.
    if (number & KYxAssemblyFeature::kMark)
        return m_assembly ? m_assembly->GetFeature(number & ~KYxAssemblyFeature::kMark) : nullptr;
    return QIxBodyNode::GetFeature(number);
}

VYxBODY WOxCutBodyNode::GetPresentGeometry() const
{
    return m_assembly && GetBody() ? m_assembly->GetCutBody(m_path, *GetBody()) : VYxBODY();
}
