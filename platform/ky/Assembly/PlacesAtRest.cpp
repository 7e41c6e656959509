#include "ky/Assembly/PlacesAtRest.h"

#include "ky/Assembly/RigidPlace.h"
#include "ky/Component/Component.h"
#include "tqu/ValueImpl.h"

#include <algorithm>
#include <optional>
#include <ranges>

TQU_HELPER_META_IMPL(KYxPlacesAtRest, TQuIDed)

KYxPlacesAtRest::KYxPlacesAtRest() = default;

namespace {
using Number = std::pair<uint32_t, size_t>; // of a constraint, and which

// The only one that differs. Nothing when several do.
std::optional<Number> FindChanged(const KYxPlacesAtRest::Values& from, const KYxPlacesAtRest::Values& to)
{
    std::optional<Number> changed;
    for (const auto& [constraint, values] : to) {
        const auto before = from.find(constraint);
        if (before == from.end() || before->second.size() != values.size())
            return {};
        for (size_t i = 0; i < values.size(); ++i)
            if (values[i] != before->second[i] && std::exchange(changed, Number(constraint, i)))
                return {};
    }
    return changed;
}
} // namespace

// A dead centre is the end of what a value can be, and from there both sides are equally near. So who goes back from
// the outermost value starts at the next one that lies further inside.
const KYxPlacesAtRest::State* KYxPlacesAtRest::FindNeighbour(const Values& before, const Values& now) const
{
    const std::optional<Number> changed = FindChanged(before, now);
    if (!changed)
        return nullptr;
    const auto getValue = [&](const Values& values) { return values.at(changed->first)[changed->second]; };
    std::map<double, const State*> line;
    for (const State& each : m_known)
        if (FindChanged(each.values, now) == changed)
            line.emplace(getValue(each.values), &each);
    if (line.size() < 2)
        return nullptr;
    const double from = getValue(before), to = getValue(now);
    const auto least = line.begin(), most = std::prev(line.end());
    if (from == least->first && to > from)
        return std::next(least)->second;
    return from == most->first && to < from ? std::prev(most)->second : nullptr;
}

bool KYxPlacesAtRest::Find(TQuDatabase& database, const Values& before, const Values& now, Places& places)
{
    TQuRef<KYxPlacesAtRest> rest = database.MainSegment().FindHelper<KYxPlacesAtRest>();
    if (!rest)
        rest = TQuNew<KYxPlacesAtRest>(database.MainSegment());
    if (rest->m_known.empty() || !(rest->m_found == places) ||
        !std::ranges::equal(rest->m_known.front().values | std::views::keys, now | std::views::keys)) {
        rest->m_known = {{before, places}};
        return false;
    }
    const auto same = std::ranges::find(rest->m_known, now, &State::values);
    const bool isKnown = same != rest->m_known.end();
    if (const State* const start = isKnown ? &*same : rest->FindNeighbour(before, now))
        places = start->places;
    return isKnown;
}

void KYxPlacesAtRest::NoteFound(const TQuDatabase& database, const Values& now, const Places& places)
{
    constexpr size_t kMost = 50; // so that no file grows with each value that somebody tries
    const TQuRef<KYxPlacesAtRest> rest = database.MainSegment().FindHelper<KYxPlacesAtRest>();
    if (!rest)
        return;
    rest->m_found = places;
    if (rest->m_known.size() < kMost && !std::ranges::count(rest->m_known, now, &State::values))
        rest->m_known.push_back({now, places});
}

bool KYxPlacesAtRest::IsWhole() const
{
    return TQuIDed::IsWhole() && std::ranges::all_of(m_known, [](const State& each) {
               return std::ranges::all_of(each.places | std::views::values, kyx::IsRigid);
           });
}
