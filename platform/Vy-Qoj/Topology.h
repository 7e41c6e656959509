// How the entities of a body hang together. Lists have the order of the body, the same in every process.
#pragma once

#include "KU/BodyType.h"
#include "Vy-Qoj/Entity.h"

#include <span>
#include <vector>

namespace vyx {
// All faces, edges, … of a body, or those that bound or meet at the entity.
std::vector<VYxFACE> get_all_faces(const VYxENTITY& entity);
std::vector<VYxEDGE> get_all_edges(const VYxENTITY& entity);
std::vector<VYxLOOP> get_all_loops(const VYxENTITY& entity);
std::vector<VYxVERTEX> get_all_vertices(const VYxENTITY& entity);

VYxFACE get_face_at(const VYxBODY& body, size_t index);
VYxEDGE get_edge_at(const VYxBODY& body, size_t index);

VYxBODY find_owning_entity(const VYxENTITY& entity);
VYxFACE get_face(const VYxLOOP& loop);
VYxVERTEX get_start_vertex(const VYxEDGE& edge); // a closed edge starts and ends at the same vertex
VYxVERTEX get_end_vertex(const VYxEDGE& edge);
// Whether the edge runs against the first face that it bounds: one goes around a face with its inside to the left.
bool runs_against_face(const VYxEDGE& edge);

inline bool is_BODY(const VYxENTITY& entity)
{
    return entity.GetKind() == VYxENTITY::Kind::Body;
}
inline bool is_FACE(const VYxENTITY& entity)
{
    return entity.GetKind() == VYxENTITY::Kind::Face;
}
inline bool is_EDGE(const VYxENTITY& entity)
{
    return entity.GetKind() == VYxENTITY::Kind::Edge;
}
inline bool is_VERTEX(const VYxENTITY& entity)
{
    return entity.GetKind() == VYxENTITY::Kind::Vertex;
}

KUx::BodyType GetBodyType(const VYxBODY& body);
bool is_SolidBody(const VYxBODY& body);
bool is_valid_body(const VYxBODY& body);    // its faces and edges fit together
bool is_WireBody(const VYxBODY& body);      // edges without faces
bool is_boundary_edge(const VYxEDGE& edge); // has a face on one side only: the rim of a surface body

// The entity that an id names; empty when no body has it. Of a face that was split since the id was written the first
// piece is found, and of one that has become a part of another, or is whole again, that.
VYxENTITY find_entity(std::span<const VYxBODY> bodies, const _GeomId& id);

// The feature that made a face, by the number that it gave the kernel; 0 when unknown.
uint32_t get_feature(const VYxFACE& face);
std::vector<uint32_t> get_features(const _GeomId& id); // those that made the faces by which the id names something
// Which of the copies that this feature made of others the face belongs to; 0 when it isn't one.
uint32_t get_copy(const VYxFACE& face);
// Whether the face was a bend of sheet metal before a feature laid it flat: its role is then "unfoldedBend".
bool is_unfolded_bend_face_entity(const VYxFACE& face);
} // namespace vyx
