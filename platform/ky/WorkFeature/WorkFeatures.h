// Work features of any component, and geometry from anywhere in it.
#pragma once

#include "ky/Sketch3d/Geometry3.h"

class KYxComponent;

namespace kyx {
// Adds a plane, axis or point to the component, whichever the method makes.
JAxResult CreateWorkFeature(const TQuRef<KYxComponent>& component, const KYxGeometry3::Definition& definition,
                            TQuRef<KYxGeometry3>* created = nullptr);

// Adds the geometry as it is when the history has come to its end. False when it doesn't exist then. In an assembly the
// reference may name a KYxOccurrenceNode.
bool GetPresentGeometry(const KYxWorkReference& reference, std::vector<std::unique_ptr<PkGeEntity3d>>& geometry);
} // namespace kyx
