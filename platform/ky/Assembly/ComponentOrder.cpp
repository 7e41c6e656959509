#include "ky/Assembly/ComponentOrder.h"

#include <algorithm>

namespace kyx {

namespace {
using Links = std::map<size_t, std::set<size_t>>; // between components; 0 is all that can't move
using Numbers = std::map<size_t, size_t>;

void Link(Links& links, size_t first, size_t second)
{
    links[first].insert(second);
    links[second].insert(first);
}

// From what stays to its neighbours and on, the lower ones before others.
Numbers Spread(Links& links, size_t coming = 0)
{
    Numbers numbers;
    const auto spreadFrom = [&](size_t start) {
        if (!numbers.emplace(start, 0).second)
            return;
        std::set<size_t> next = links[start];
        while (!next.empty()) {
            const size_t each = next.extract(next.begin()).value();
            if (numbers.emplace(each, numbers.size()).second)
                next.insert(links[each].begin(), links[each].end());
        }
    };
    spreadFrom(0);
    for (const auto& [each, linked] : links)
        if (each != coming)
            spreadFrom(each);
    return numbers;
}

size_t GetId(const TQuRef<KYxComponentInstance>& instance)
{
    return instance && !instance->IsGrounded() ? instance->GetId() : 0;
}
} // namespace

ComponentOrder::ComponentOrder(const std::vector<TQuRef<KYxAssyConstraint>>& constraints, bool hasNew)
{
    Links links;
    size_t coming = 0;
    for (const TQuRef<KYxAssyConstraint>& constraint : constraints) {
        const size_t first = GetId(constraint->GetHolder()), second = GetId(constraint->GetMoved());
        if (hasNew && constraint == constraints.back() && !links.contains(second))
            coming = second;
        Link(links, first, second);
    }
    m_numbers = Spread(links, coming);
    FindMovingFirst(constraints);
}

size_t ComponentOrder::GetNumber(const TQuRef<KYxComponentInstance>& instance) const
{
    const auto known = m_numbers.find(GetId(instance));
    return known == m_numbers.end() ? 0 : known->second;
}

void ComponentOrder::FindMovingFirst(const std::vector<TQuRef<KYxAssyConstraint>>& constraints)
{
    struct Hold
    {
        const KYxAssyConstraint* constraint;
        size_t holder, moved;
        KYxAssyRule rule;
        KYxAssyGeometry first, second;
        PkGeVector3d way; // of a distance between planes
    };
    std::vector<Hold> holds;
    for (const TQuRef<KYxAssyConstraint>& constraint : constraints) {
        Hold hold{.constraint = constraint.get(), .holder = GetNumber(constraint->GetHolder()), .moved = GetNumber(constraint->GetMoved()), .rule = constraint->GetRule()};
        if (constraint->GetGeometry(hold.first, hold.second) && hold.rule.kind == KYxAssyRule::Kind::Mate && hold.first.IsPlane() && hold.second.IsPlane())
            hold.way = hold.first.direction;
        holds.push_back(hold);
    }
    std::vector<std::pair<PkGeVector3d, Numbers>> ways;
    for (const Hold& hold : holds) {
        if (hold.way.isZeroLength()) {
            if (hold.holder > hold.moved)
                m_movingFirst.insert(hold.constraint);
            continue;
        }
        auto way = std::ranges::find_if(ways, [&](const auto& each) { return each.first.isParallelTo(hold.way); });
        if (way == ways.end()) {
            Links links;
            for (const Hold& other : holds)
                if (other.rule.HoldsAlong(hold.way, other.first, other.second))
                    Link(links, other.holder, other.moved);
            way = ways.insert(ways.end(), {hold.way, Spread(links)});
        }
        if (way->second.at(hold.holder) > way->second.at(hold.moved))
            m_movingFirst.insert(hold.constraint);
    }
}

} // namespace kyx
