// What a mesh encloses. The mesh itself remembers it: ask `VYxMeshBody::GetMassProperties`.
#pragma once

#include "Vy-Qoj/Geometry.h"
#include "Vy-Qoj/MeshBody.h"

#include <optional>

namespace vyx {
// For each facet 1, or −1 when it looks to the wrong side with all that hangs together there, as in some files. None
// when the mesh has gaps.
std::vector<int> FindSides(const VYxMeshBody& body);
std::optional<MassProperties> Measure(const VYxMeshBody& body);
} // namespace vyx
