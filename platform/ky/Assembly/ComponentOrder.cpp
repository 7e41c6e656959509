#include "ky/Assembly/ComponentOrder.h"

#include <utility>

namespace kyx {

static uint32_t GetId(const TQuRef<KYxComponentInstance>& instance)
{
    return instance && !instance->IsGrounded() ? instance->GetId() : 0;
}

ComponentOrder::ComponentOrder(const std::vector<TQuRef<KYxAssyConstraint>>& constraints, bool hasNew)
{
    for (const TQuRef<KYxAssyConstraint>& constraint : constraints) {
        const uint32_t first = GetId(constraint->GetHolder()), second = GetId(constraint->GetMoved());
        if (hasNew && constraint == constraints.back() && !m_links.contains(second))
            m_coming = second;
        m_links[first].insert(second);
        m_links[second].insert(first);
    }
    Spread(0);
    for (const auto& [id, links] : m_links)
        if (id != m_coming)
            Spread(id);
}

// To its neighbours and on, those that were placed first before others.
void ComponentOrder::Spread(uint32_t start)
{
    if (!m_numbers.emplace(start, 0).second)
        return;
    std::set<uint32_t> next = m_links[start];
    while (!next.empty()) {
        const uint32_t id = next.extract(next.begin()).value();
        if (m_numbers.emplace(id, m_numbers.size()).second)
            next.insert(m_links[id].begin(), m_links[id].end());
    }
}

size_t ComponentOrder::GetNumber(const TQuRef<KYxComponentInstance>& instance) const
{
    const auto known = m_numbers.find(GetId(instance));
    return known == m_numbers.end() ? 0 : known->second;
}

bool ComponentOrder::MovesFirst(const KYxAssyConstraint& constraint) const
{
    return GetNumber(constraint.GetHolder()) > GetNumber(constraint.GetMoved());
}

bool ComponentOrder::IsBefore(const TQuRef<KYxComponentInstance>& one, const TQuRef<KYxComponentInstance>& other) const
{
    const auto getPlace = [this](uint32_t id) { return std::pair(id == m_coming, id); };
    return getPlace(one->GetId()) < getPlace(other->GetId());
}

} // namespace kyx
