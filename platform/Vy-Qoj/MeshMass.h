// What a mesh encloses. The mesh itself remembers it: ask `VYxMeshBody::GetMassProperties`.
#pragma once

#include "Vy-Qoj/Geometry.h"
#include "Vy-Qoj/MeshBody.h"

#include <optional>

namespace vyx {
std::optional<MassProperties> Measure(const VYxMeshBody& body);
}
