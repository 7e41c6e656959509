// What is round on a mesh: edges that go along a circle, piece by piece, and faces that are strips of a cylinder. Nuts
// and other shapes with few sides stay as they are.
#pragma once

#include "Vy-Qoj/MeshBody.h"

#include <optional>

struct VYxMeshArc
{
    PkGeCircArc3d curve;         // through the corners of the mesh
    std::vector<uint32_t> edges; // in their order
    std::vector<uint32_t> inner; // the vertices between them

    bool operator==(const VYxMeshArc& other) const { return edges == other.edges; }
};

struct VYxMeshCylinder
{
    PkGeLine3d axis;
    double radius = 0;
    std::vector<uint32_t> faces; // in their order

    bool operator==(const VYxMeshCylinder& other) const { return faces == other.faces; }
};

// All facets, with the normals of what is bent between sharp edges. Along these it has points of its own.
struct VYxSmoothFacets
{
    std::vector<PkGePoint3d> points;
    std::vector<PkGeVector3d> normals; // one for each point, of any length
    std::vector<uint32_t> corners;
};

namespace vyx {
// To which the edge or face belongs.
std::optional<VYxMeshArc> find_arc(const VYxMeshEDGE& edge);
std::optional<VYxMeshCylinder> find_cylinder(const VYxMeshFACE& face);
std::unique_ptr<PkGeEntity3d> make_surface(const VYxMeshCylinder& cylinder);

// Not between the strips of a cylinder, or within what is bent in another way.
bool is_sharp(const VYxMeshEDGE& edge);
std::vector<std::array<PkGePoint3d, 2>> get_sharp_edges(const VYxMeshBody& body);
VYxSmoothFacets get_smooth_facets(const VYxMeshBody& body);

// The name of one of its pieces also names the whole, and `find_entity` then finds that piece.
_GeomId get_round_id(const VYxMeshENTITY& piece);
bool is_round_id(const _GeomId& id);
std::unique_ptr<PkGeEntity3d> make_round(const VYxMeshENTITY& piece); // null when it belongs to none
} // namespace vyx
