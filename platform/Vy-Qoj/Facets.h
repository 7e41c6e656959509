// How near meshes come to each other and to what the kernel knows, however many facets and places they have. Only the
// sources of this folder include this file.
#pragma once

#include "Vy-Qoj/MeshBody.h"
#include "Vy-Qoj/Shape.h"

#include <TopoDS_Shape.hxx>

struct VYxPlaced // a mesh where it stands, or a piece of the kernel: a solid, a face, an edge or a vertex
{
    BBox box;
    VYxMeshBody mesh{};
    PkGeMatrix3d place{};
    TopoDS_Shape piece{};
};

struct VYxNearest
{
    VYxShape::Distance distance{}; // as exact as triangles tell it
    TopoDS_Shape here{}, there{};  // between which the kernel finds the last digits; null where there are no more
};

// Leaves out what lies between two pieces of the kernel.
std::optional<VYxNearest> VYxFindNearest(const std::vector<VYxPlaced>& mine, const std::vector<VYxPlaced>& theirs);

namespace vyx {
double DistanceBetween(const BBox& one, const BBox& other);
}
