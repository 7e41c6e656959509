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
    ComponentOrder(const std::vector<TQuRef<KYxAssyConstraint>>& constraints, bool hasNew);

    bool Stays(const TQuRef<KYxComponentInstance>& instance) const { return GetNumber(instance) == 0; }
    bool MovesFirst(const KYxAssyConstraint& constraint) const; // and not the second one
    // As they were placed. What comes to others is the last.
    bool IsBefore(const TQuRef<KYxComponentInstance>& one, const TQuRef<KYxComponentInstance>& other) const;

private:
    size_t GetNumber(const TQuRef<KYxComponentInstance>& instance) const;
    void Spread(uint32_t start);

    uint32_t m_coming = 0;
    std::map<uint32_t, std::set<uint32_t>> m_links; // between components, by id; 0 is all that can't move
    std::map<uint32_t, size_t> m_numbers;           // 0 of what stays
};

} // namespace kyx
