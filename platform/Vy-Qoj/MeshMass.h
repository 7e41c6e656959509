// What a mesh encloses.
#pragma once

#include "Vy-Qoj/Geometry.h"
#include "Vy-Qoj/MeshBody.h"

#include <optional>

namespace vyx {
std::optional<MassProperties> get_mass_properties(const VYxMeshBody& body); // none of one with gaps, as of a scan
}
