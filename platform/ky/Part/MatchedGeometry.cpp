/*
 * Finds listed faces, edges and loops again by asking their body for the stored id at each call.
 * No found entity is kept, so the answer follows the body as it is now.
 */
#include "ky/Part/MatchedGeometry.h"

#include "Vy-Qoj/Topology.h"
#include "tqu/ValueImpl.h"

TQU_META_IMPL(KYxMatchedEntity, KYxNode)
TQU_META_IMPL(KYxMatchedFace, KYxMatchedEntity)
TQU_META_IMPL(KYxMatchedEdge, KYxMatchedEntity)
TQU_META_IMPL(KYxMatchedLoop, KYxMatchedEntity)

KYxMatchedEntity::KYxMatchedEntity(const TQuRef<KYxBody>& body, const _GeomId& entity)
{
    m_body = body;
    m_entity = entity;
}

VYxENTITY KYxMatchedEntity::Find() const
{
    return m_body ? m_body->FindEntity(m_entity) : VYxENTITY();
}

KYxMatchedFace::KYxMatchedFace(const TQuRef<KYxBody>& body, const _GeomId& entity) : KYxMatchedEntity(body, entity) {}
KYxMatchedEdge::KYxMatchedEdge(const TQuRef<KYxBody>& body, const _GeomId& entity) : KYxMatchedEntity(body, entity) {}

// A loop takes its body from its face. Without a face it has no body, and Find returns an empty
// entity.
KYxMatchedLoop::KYxMatchedLoop(const TQuRef<KYxMatchedFace>& face, const _GeomId& entity)
    : KYxMatchedEntity(face ? face->GetBody() : nullptr, entity)
{
    m_face = face;
}

namespace {
// The list has one entry, or none when nothing was found or the conversion to the wanted kind
// gives nothing.
template <class Entity> std::vector<Entity> AsList(const VYxENTITY& found)
{
    const Entity entity(found);
    return entity ? std::vector{entity} : std::vector<Entity>();
}
} // namespace

std::vector<VYxFACE> KYxMatchedFace::GetFaces() const
{
    return AsList<VYxFACE>(Find());
}

std::vector<VYxEDGE> KYxMatchedEdge::GetEdges() const
{
    return AsList<VYxEDGE>(Find());
}

std::vector<VYxLOOP> KYxMatchedLoop::GetLoops() const
{
    return AsList<VYxLOOP>(Find());
}
