// What commands ask about the solids of a component before they offer a change.
#pragma once

#include "Vy-Qoj/Topology.h"
#include "ky/Part/Part.h"

#include <algorithm>

struct QVxRequestUtil
{
    static size_t CountSolids(const TQuRef<KYxComponent>& component)
    {
        const auto part = TQuRefCast<KYxPart>(component);
        return part ? std::ranges::count_if(part->GetSolidModelerBodies(), vyx::is_SolidBody) : 0;
    }

    static bool DoBodiesExist(const TQuRef<KYxComponent>& component)
    {
        const auto part = TQuRefCast<KYxPart>(component);
        return part && !part->GetSolidModelerBodies().empty();
    }
    static bool IsOnlyOneSolid(const TQuRef<KYxComponent>& component) { return CountSolids(component) == 1; }
    // Whether the next feature is the one with which the component begins: there is nothing yet to join it to.
    static bool IsBaseFeature(const TQuRef<KYxComponent>& component) { return component && !DoBodiesExist(component); }
};
