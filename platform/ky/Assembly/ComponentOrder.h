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
    // A distance between planes is kept by components that hang together in its direction. There, too, one stays: so
    // of shelves in a rack, whose sides don't hold their heights, all others follow the first.
    ComponentOrder(const std::vector<TQuRef<KYxAssyConstraint>>& constraints, bool hasNew);

    bool Stays(const TQuRef<KYxComponentInstance>& instance) const { return GetNumber(instance) == 0; }
    bool MovesFirst(const KYxAssyConstraint& constraint) const // and not the second one
    {
        return m_movingFirst.contains(&constraint);
    }

private:
    size_t GetNumber(const TQuRef<KYxComponentInstance>& instance) const;
    void FindMovingFirst(const std::vector<TQuRef<KYxAssyConstraint>>& constraints);

    std::map<size_t, size_t> m_numbers; // by id; 0 of what stays
    std::set<const KYxAssyConstraint*> m_movingFirst;
};

} // namespace kyx
