#include "ky/Part/BrepId.h"

#include "JAx/String.h"
#include "Vy-Qoj/Topology.h"
#include "ky/Part/Body.h"

#include <array>

TQuRef<KYxBody> KYxBrepId::GetBody() const
{
    return TQuRefCast<KYxBody>(m_reference.node);
}

VYxENTITY KYxBrepId::GetEntity() const
{
    const TQuRef<KYxBody> body = GetBody();
    if (!body || !m_feature)
        return {};
    const VYxBODY before = body->GetGeometryBefore(*m_feature);
    return before ? vyx::find_entity(std::array{before}, m_reference.entity) : VYxENTITY();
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
        return {L"%FN5KYxBrepId"}; // lost
    }
}

std::vector<TQuDumpRef> KYxBrepId::Dump_Children(int relation, std::wstring& label) const
{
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
