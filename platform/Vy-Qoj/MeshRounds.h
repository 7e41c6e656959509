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

namespace vyx {
// To which the edge or face belongs.
std::optional<VYxMeshArc> find_arc(const VYxMeshEDGE& edge);
std::optional<VYxMeshCylinder> find_cylinder(const VYxMeshFACE& face);
} // namespace vyx
