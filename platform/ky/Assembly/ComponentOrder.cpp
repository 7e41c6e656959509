#include "ky/Assembly/ComponentOrder.h"

#include <algorithm>

namespace kyx {

namespace {
using Numbers = std::map<uint32_t, size_t>;

struct Link
{
    const KYxAssyConstraint* constraint;
    uint32_t holder, moved; // by id; 0 is all that can't move
    KYxAssyRule rule;
    KYxAssyGeometry first{}, second{};

    // In which it holds a distance; null when that isn't a single one.
    PkGeVector3d GetDirection() const
    {
        const bool isDistance = rule.kind == KYxAssyRule::Kind::Mate && first.IsPlane() && second.IsPlane();
        return isDistance ? first.direction : PkGeVector3d();
    }
    bool HasToTurn() const
    {
        return (rule.FindPlace(first, second).direction - second.direction).length() > KYxAssyGeometry::kFit;
    }
};

uint32_t GetId(const TQuRef<KYxComponentInstance>& instance)
{
    return instance && !instance->IsGrounded() ? instance->GetId() : 0;
}

// From what stays to its neighbours and on, those that were placed first before others.
Numbers Spread(const std::vector<Link>& links, uint32_t coming)
{
    std::map<uint32_t, std::set<uint32_t>> neighbours;
    for (const Link& link : links) {
        neighbours[link.holder].insert(link.moved);
        neighbours[link.moved].insert(link.holder);
    }
    Numbers numbers;
    const auto spreadFrom = [&](uint32_t start) {
        if (!numbers.emplace(start, 0).second)
            return;
        std::set<uint32_t> next = neighbours[start];
        while (!next.empty()) {
            const uint32_t id = next.extract(next.begin()).value();
            if (numbers.emplace(id, numbers.size()).second)
                next.insert(neighbours[id].begin(), neighbours[id].end());
        }
    };
    spreadFrom(0);
    for (const auto& [id, next] : neighbours)
        if (id != coming)
            spreadFrom(id);
    return numbers;
}
} // namespace

ComponentOrder::ComponentOrder(const std::vector<TQuRef<KYxAssyConstraint>>& constraints, bool hasNew)
{
    std::vector<Link> links;
    std::set<uint32_t> held;
    uint32_t coming = 0;
    for (const TQuRef<KYxAssyConstraint>& each : constraints) {
        Link link{each.get(), GetId(each->GetHolder()), GetId(each->GetMoved()), each->GetRule()};
        each->GetGeometry(link.first, link.second);
        if (hasNew && each == constraints.back() && !held.contains(link.moved))
            coming = link.moved;
        held.insert({link.holder, link.moved});
        links.push_back(link);
    }
    m_numbers = Spread(links, coming);

    const bool areOnlyShifted = std::ranges::none_of(links, &Link::HasToTurn);
    std::vector<std::pair<PkGeVector3d, Numbers>> alongDirections;
    const auto getNumbers = [&](const PkGeVector3d& direction) -> const Numbers& {
        if (direction.isZeroLength() || !areOnlyShifted)
            return m_numbers;
        for (const auto& [known, numbers] : alongDirections)
            if (known.isParallelTo(direction))
                return numbers;
        std::vector<Link> along = links;
        std::erase_if(along,
                      [&](const Link& each) { return !each.rule.HoldsAlong(direction, each.first, each.second); });
        return alongDirections.emplace_back(direction, Spread(along, coming)).second;
    };
    for (const Link& link : links)
        if (const Numbers& numbers = getNumbers(link.GetDirection()); numbers.at(link.holder) > numbers.at(link.moved))
            m_movingFirst.insert(link.constraint);
}

bool ComponentOrder::Stays(const TQuRef<KYxComponentInstance>& instance) const
{
    const auto known = m_numbers.find(GetId(instance));
    return known == m_numbers.end() || known->second == 0;
}

} // namespace kyx
