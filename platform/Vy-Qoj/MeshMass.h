// What a mesh encloses, and how its facets look. It remembers both itself: ask `VYxMeshBody`.
#pragma once

#include "Vy-Qoj/Geometry.h"
#include "Vy-Qoj/MeshBody.h"

#include <optional>

namespace vyx {
// For each facet 1, or −1 when it looks to the wrong side, as some do in many files. None when the mesh has gaps.
std::vector<int> FindSides(const VYxMeshBody& body);
// As older versions saw it, which have placed things by faces that look so: only where all facets that hang together
// agree, and what lies in the box of another body is its hollow.
std::vector<int> FindSidesByBoxes(const VYxMeshBody& body);
std::optional<MassProperties> Measure(const VYxMeshBody& body);
// The first of the points that lies in the mesh where this stands. None when it has gaps.
std::optional<PkGePoint3d> FindEnclosed(const VYxMeshBody& body, const PkGeMatrix3d& place,
                                        const std::vector<PkGePoint3d>& points);
} // namespace vyx
