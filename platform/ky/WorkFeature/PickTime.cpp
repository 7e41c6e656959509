/*
 * Remembers for the picks of an owner how far the history had come and which piece was meant, and
 * finds that geometry again after changes. Note stores the times in an attribute of the owner,
 * Follow renews them along with the names of the picks, and Get reads them for both and for
 * GetGeometry. The search itself is FindPickedOnBody, which goes back to the state of the body
 * before the first later step. Picks, times and steps belong together by their index.
 */
#include "ky/WorkFeature/PickTime.h"

#include "Vy-Qoj/Geometry.h"
#include "Vy-Qoj/NameUtil.h"
#include "Vy-Qoj/Pieces.h"
#include "Vy-Qoj/Topology.h"
#include "ky/Assembly/OccurrenceNode.h"
#include "ky/Part/Part.h"
#include "ky/Part/PlaceOnFace.h"
#include "tqu/ValueImpl.h"

#include <algorithm>

TQU_HELPER_META_IMPL(KYxPickTimes, KYxAttribute)

KYxPickTimes::KYxPickTimes() = default;

// A pick in an assembly names an occurrence; the search needs the node behind it. The entity stays
// the same.
static KYxWorkReference GetInItsPart(const KYxWorkReference& pick)
{
    const auto elsewhere = TQuRefCast<KYxOccurrenceNode>(pick.node);
    return {elsewhere ? elsewhere->GetNode() : pick.node, pick.entity};
}

void KYxPickTimes::Note(const KYxNode& owner, std::span<const KYxWorkReference> picks,
                        std::span<const KYxWorkReference> known)
{
    std::vector<KYxPickTime> times;
    for (size_t i = 0; i < picks.size(); ++i) {
        const auto body = TQuRefCast<KYxBody>(GetInItsPart(picks[i]).node);
        // Compared place by place: a known pick that has moved to another index counts as made
        // now.
        const bool isKnown = i < known.size() && known[i] == picks[i];
        // New nodes of the segment are numbered from GetNextId on. If that is 40, step 39 was
        // there at the pick and step 40 came later. Picks that aren't on a body get 0.
        times.push_back(isKnown ? Get(owner, i)
                                : KYxPickTime{.firstLater = body ? body->GetSegment()->GetNextId() : 0});
    }
    TQuRef<KYxPickTimes> all = TQu::FindAttribute<KYxPickTimes>(owner);
    // Nothing worth storing, so no attribute is made. One that exists is still overwritten, or it
    // would keep the times of earlier picks.
    if (!all && std::ranges::count(times, KYxPickTime()) == std::ssize(times))
        return;
    if (!all)
        all = KYxNewAttribute<KYxPickTimes>(const_cast<KYxNode&>(owner), *owner.GetSegment());
    all->Set(times);
}

std::vector<KYxWorkReference> KYxPickTimes::Follow(const KYxNode& owner, std::vector<KYxWorkReference> picks)
{
    const TQuRef<KYxPickTimes> all = TQu::FindAttribute<KYxPickTimes>(owner);
    const auto* feature = dynamic_cast<const KYxFeature*>(&owner);
    std::vector<KYxPickTime> times;
    std::vector<uint32_t> steps = all ? all->m_steps.Get() : std::vector<uint32_t>();
    // Picks without a stored step start with 0.
    steps.resize(picks.size());
    for (size_t i = 0; all && i < picks.size(); ++i) {
        times.push_back(Get(owner, i));
        const KYxWorkReference pick = GetInItsPart(picks[i]);
        // Refers into `times`, so a box changed below is what Set stores. The reference holds only
        // until the next push_back.
        BBox& place = times.back().place;
        // The owner limits the search only for a pick in its own component; the history behind an
        // occurrence is another one, with no order between the two.
        const auto found = kyx::FindPickedOnBody(pick, {feature ? times.back().firstLater : 0, place},
                                                 pick.node == picks[i].node ? feature : nullptr);
        // The pick keeps its name, box and step, so it can be found again once the geometry is
        // back.
        if (found.empty())
            continue;
        _GeomId whole = found.front().GetId(); // what was picked may have become a part of that
        // Without a box the name goes to a local copy, and the pick itself isn't renamed.
        KYxPieces(vyx::find_pieces(vyx::find_owning_entity(found.front()), vyx::get_whole(pick.entity)))
            .Follow(place.IsEmpty() ? whole : picks[i].entity, place, steps[i], feature ? times.back().firstLater : 0);
    }
    if (all) {
        all->Set(times);
        all->m_steps = steps;
    }
    return picks;
}

void KYxPickTimes::Set(const std::vector<KYxPickTime>& times)
{
    m_times = times;
    // Get turns to these numbers for picks beyond the end of m_times, so old ones must not remain.
    m_firstLater = std::vector<uint32_t>();
}

bool KYxPickTimes::GetGeometry(const KYxFeature& owner, size_t pick, const KYxWorkReference& reference,
                               std::vector<std::unique_ptr<PkGeEntity3d>>& geometry)
{
    // Chronological order means something only within one fragment; picks from elsewhere, or
    // without a node, give false.
    return reference.node && reference.node->GetFragment() == owner.GetFragment() &&
           kyx::GetPickedGeometry(reference, Get(owner, pick), &owner, geometry);
}

KYxPickTime KYxPickTimes::Get(const KYxNode& owner, size_t pick)
{
    const auto all = TQu::FindAttribute<KYxPickTimes>(owner);
    if (all && pick < all->m_times->size())
        return all->m_times.Get()[pick];
    // With old numbers {12} and no times, pick 0 gets 12 and an empty box, pick 1 gets 0.
    return {.firstLater = all && pick < all->m_firstLater->size() ? all->m_firstLater.Get()[pick] : 0};
}

std::vector<VYxENTITY> kyx::FindPickedOnBody(const KYxWorkReference& pick, const KYxPickTime& time,
                                             const KYxFeature* before)
{
    auto body = TQuRefCast<KYxBody>(pick.node);
    // Searches the body as it was before `end`. FindEntity gets the address of `body`, so the
    // history walked below is that of the body it leaves there.
    const auto find = [&](const KYxFeature* end) {
        const VYxENTITY found = body ? body->FindEntity(pick.entity, end, &body) : VYxENTITY();
        const auto all = vyx::find_pieces(vyx::find_owning_entity(found),
                                          time.place.IsEmpty() ? pick.entity : vyx::get_whole(pick.entity));
        return found && all.empty() ? std::vector{found} : KYxPieces(all).Find(pick.entity, time.place);
    };
    std::vector<VYxENTITY> present = find(before);
    if (!body || !time.firstLater)
        return present;
    // Also those after which only pieces of it are called.
    std::string name = pick.entity.text;
    std::ranges::replace(name, '~', '|');
    const std::vector<uint32_t> makers = YIxNameUtil::GetMakers({name});
    const TQuRef<KYxPart> part = body->GetPart();
    for (const TQuRef<KYxFeature>& step : body->GetModifiers()) {
        // A step counts as behind itself. Call it only after the test for null below, since it
        // reads `step`.
        const auto isBehind = [&](const KYxFeature& other) { return step->GetChronoId() >= other.GetChronoId(); };
        if (!step || step->GetNodeId() < time.firstLater || (before && isBehind(*before)))
            continue;
        // Skips states in which the geometry isn't finished: with makers at 3 and 8, a step at 5
        // is passed over and one at 9 is searched. Makers that the part no longer has don't count.
        const bool isMade = std::ranges::none_of(makers, [&](uint32_t maker) {
            const TQuRef<KYxFeature> feature = part->GetFeature(maker);
            return feature && !isBehind(*feature);
        });
        // The first hit wins, as it is nearest to the moment of the pick, before later steps cut
        // or joined anything.
        if (std::vector<VYxENTITY> picked = isMade ? find(step.get()) : std::vector<VYxENTITY>(); !picked.empty())
            return picked;
    }
    return present;
}
