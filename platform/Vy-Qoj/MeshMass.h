// What a mesh encloses, and how its facets look. It remembers both itself: ask `VYxMeshBody`.
#pragma once

#include "Vy-Qoj/Geometry.h"
#include "Vy-Qoj/MeshBody.h"

#include <optional>

namespace vyx {
struct MeshSides
{
    std::vector<int> facets; // for each 1, or −1 when it looks to the wrong side; none when the mesh has gaps
    bool areMixed = false;   // facets that hang together look to both sides, as in some files
};
MeshSides FindSides(const VYxMeshBody& body);
std::optional<MassProperties> Measure(const VYxMeshBody& body);
// The first of the points that lies in the mesh where this stands. None when it has gaps.
std::optional<PkGePoint3d> FindEnclosed(const VYxMeshBody& body, const PkGeMatrix3d& place,
                                        const std::vector<PkGePoint3d>& points);
} // namespace vyx
