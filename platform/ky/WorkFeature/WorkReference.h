// Geometry that a work feature is made from: of a body, or another work feature.
#pragma once

#include "Vy-Qoj/Entity.h"
#include "WyKernel/Node.h"
#include "pkge232/Curves3d.h"

#include <memory>
#include <set>
#include <vector>

class KYxFeature;

struct KYxWorkReference
{
    TQuRef<KYxNode> node{};  // the body or the work feature
    _GeomId entity{};        // a face, edge, loop or vertex of the body
    bool isMidpoint = false; // the middle of that edge is meant

    bool operator==(const KYxWorkReference&) const = default;

    TQuRef<KYxNode> GetSource(const KYxFeature& before) const; // whose changes may change it: of a body the last step
    bool IsLostWithout(const std::set<TQuRef<KYxFeature>>& gone) const;
    // It isn't there at present, since a step makes it that isn't computed now, as behind the end marker.
    bool IsWaiting() const;

    // Adds the geometry as it is when the history has come to the feature: one piece, and of a loop all its curves.
    // False when it doesn't exist then.
    bool GetGeometry(const KYxFeature& before, std::vector<std::unique_ptr<PkGeEntity3d>>& geometry) const;
};

template <class Archive> void TQuFields(Archive& archive, KYxWorkReference& reference)
{
    archive(reference.node, reference.entity, reference.isMidpoint);
}
