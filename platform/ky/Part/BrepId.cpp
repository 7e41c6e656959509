/*
 * Resolves a feature's reference to a part of a body, and describes it for dumps. The reference
 * names either the body itself or an occurrence that leads to it, and GetBody and GetPath tell
 * these apart. GetEntity looks the name up in that body, and both IsLost and the name in the dump
 * follow from what it finds.
 */
#include "ky/Part/BrepId.h"

#include "JAx/String.h"
#include "Vy-Qoj/Topology.h"
#include "ky/Assembly/OccurrenceNode.h"
#include "ky/Part/Body.h"

TQuRef<KYxBody> KYxBrepId::GetBody() const
{
    const auto elsewhere = TQuRefCast<KYxOccurrenceNode>(m_reference.node);
    return TQuRefCast<KYxBody>(elsewhere ? elsewhere->GetNode() : m_reference.node);
}

KYxOccurrencePath KYxBrepId::GetPath() const
{
    const auto elsewhere = TQuRefCast<KYxOccurrenceNode>(m_reference.node);
    return elsewhere ? elsewhere->GetPath() : KYxOccurrencePath();
}

VYxENTITY KYxBrepId::GetEntity() const
{
    const TQuRef<KYxBody> body = GetBody();
    if (!body || !m_feature)
        return {};
    // Within one fragment the feature is passed along, so that the search takes the body as it was
    // before that feature and not what the feature made of it.
    const bool isOfComponent = body->GetFragment() != m_feature->GetFragment(); // as that is now
    return body->FindEntity(m_reference.entity, isOfComponent ? nullptr : m_feature.get());
}

// Points of a scan have names too, but are no part of a body.
bool KYxBrepId::IsLost() const
{
    std::vector<std::unique_ptr<PkGeEntity3d>> geometry;
    // Without the feature neither way finds anything, so the reference counts as lost.
    return !GetEntity() && !(m_feature && m_reference.GetGeometry(*m_feature, geometry));
}

std::vector<std::wstring> KYxBrepId::Dump_Name() const
{
    switch (GetEntity().GetKind()) {
    case VYxENTITY::Kind::Face:
        return {L"KYxFaceId"};
    case VYxENTITY::Kind::Edge:
        return {L"KYxEdgeId"};
    case VYxENTITY::Kind::Loop:
        return {L"KYxLoopId"};
    case VYxENTITY::Kind::Vertex:
        return {L"KYxVertexId"};
    default:
        return {IsLost() ? L"%FN5KYxBrepId" : L"KYxBrepId"};
    }
}

std::vector<TQuDumpRef> KYxBrepId::Dump_Children(int relation, std::wstring& label) const
{
    // For a body in a component this is the occurrence, not the body behind it.
    if (relation == Predecessors && m_reference.node) {
        label = L"Depends on";
        return {m_reference.node};
    }
    if (relation == Successors && m_feature) {
        label = L"Needed by";
        return {m_feature};
    }
    return {};
}

void KYxBrepId::Dump_Attributes(TQuDumpAttrs& attributes) const
{
    attributes.AddAttr(L"Name", FromUtf8(m_reference.entity.text));
    attributes.AddAttrBool(L"Midpoint", m_reference.isMidpoint);
}
