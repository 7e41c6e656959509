/*
 * Goes through the instances that GetInstances returns, without descending further itself, and
 * needs one that is both unresolved and has a display mesh.
 */
#include "ky/Assembly/Lightweight.h"

#include "ky/Assembly/Assembly.h"

#include <algorithm>

bool kyx::IsLightweight(const KYxComponent& component)
{
    const auto* assembly = dynamic_cast<const KYxAssembly*>(&component);
    return assembly && std::ranges::any_of(assembly->GetInstances(), [](const TQuRef<KYxComponentInstance>& each) {
               return each->IsUnresolved() && each->GetDisplayMesh();
           });
}
