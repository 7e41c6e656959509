// Which of two components moves when a constraint holds them: the one that is farther from what stays. So it doesn't
// matter in which order and direction somebody has put an assembly together.
#pragma once

#include "ky/Assembly/AssyConstraint.h"
#include "ky/Assembly/ComponentInstance.h"

#include <map>
#include <set>
#include <vector>

namespace kyx {

class ComponentOrder
{
public:
    // What is grounded stays, or else the component that was placed first among those that hang together. But what the
    // newest constraint is the first to hold comes to the other one.
    // Where nothing has to turn, distances between planes count in their direction alone: the sides of a rack don't
    // hold the heights of its shelves, so there the first shelf stays.
    ComponentOrder(const std::vector<TQuRef<KYxAssyConstraint>>& constraints, bool hasNew);

    bool Stays(const TQuRef<KYxComponentInstance>& instance) const; // in all directions
    bool MovesFirst(const KYxAssyConstraint& constraint) const      // and not the second one
    {
        return m_movingFirst.contains(&constraint);
    }

private:
    std::map<uint32_t, size_t> m_numbers; // of the components, by id, from 0 of what stays
    std::set<const KYxAssyConstraint*> m_movingFirst;
};

} // namespace kyx
