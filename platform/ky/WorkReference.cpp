/*
 * Finds the geometry that a reference stands for, as it is just before a given feature in the
 * history. Another work feature and a sketch curve answer for themselves if they come earlier, and
 * anything else is searched by its name in the body's shape at that time.
 */
#include "ky/WorkReference.h"

#include "Vy-Qoj/GeRep.h"
#include "Vy-Qoj/Topology.h"
#include "ky/Body.h"
#include "ky/Line3.h"
#include "ky/PlanarSketch.h"

#include <algorithm>
#include <iterator>

bool KYxWorkReference::GetGeometry(const KYxFeature& before, std::vector<std::unique_ptr<PkGeEntity3d>>& geometry) const
{
    if (!node || node->GetFragment() != before.GetFragment())
        return false;
    if (const auto feature = TQuRefCast<KYxGeometry3>(node)) {
        // An equal id is refused as well, so a feature can't be made from itself.
        if (feature->GetChronoId() >= before.GetChronoId())
            return false;
        // An axis is shown as large as the part, but that is no matter of what is made from it.
        if (const auto axis = TQuRefCast<KYxLine3>(node); axis && !axis->IsSketched())
            geometry.push_back(std::make_unique<PkGeLine3d>(axis->GetRootPosition(), axis->GetDirection()));
        else
            geometry.push_back(feature->GetGeometry());
        return true;
    }
    // A sketch curve is as old as its sketch, whose id therefore decides.
    if (const auto sketched = TQuRefCast<KYxGeometry2>(node)) {
        const TQuRef<KYxPlanarSketch> sketch = sketched->GetPlanarSketch();
        if (!sketch || sketch->GetChronoId() >= before.GetChronoId())
            return false;
        geometry.push_back(sketched->GetGeometry());
        return true;
    }
    const auto body = TQuRefCast<KYxBody>(node);
    const VYxBODY shape = body ? body->GetGeometryBefore(before) : VYxBODY();
    const VYxENTITY found = vyx::find_entity({&shape, 1}, entity);
    // The found entity is taken for an edge here, so only references to edges may set isMidpoint.
    if (found && isMidpoint)
        geometry.push_back(std::make_unique<PkGePosition3d>(vyx::edge_mid_len_position(VYxEDGE(found))));
    else
        std::ranges::move(vyx::make_entities(found), std::back_inserter(geometry));
    return static_cast<bool>(found);
}
