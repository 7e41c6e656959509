// Names the faces and edges of collectors' bodies for analyses that no document holds.
#pragma once

#include "Vy-Qoj/Entity.h"

namespace QVxPieceBesideModel {
// Bodies of a collector may have faces with the same ids, so the body goes into the name. It is valid while that lives.
inline _GeomId GetName(const VYxENTITY& entity)
{
    return {entity.GetId().text + '@' + std::to_string(reinterpret_cast<uintptr_t>(entity.GetData().get()))};
}
} // namespace QVxPieceBesideModel
