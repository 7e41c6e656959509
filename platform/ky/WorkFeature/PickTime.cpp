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

void KYxPickTimes::Note(const KYxNode& owner, std::span<const KYxWorkReference> picks,
                        std::span<const KYxWorkReference> known)
{
    std::vector<KYxPickTime> times;
    for (size_t i = 0; i < picks.size(); ++i) {
        const KYxWorkReference& pick = picks[i];
        const auto elsewhere = TQuRefCast<KYxOccurrenceNode>(pick.node);
        const auto body = TQuRefCast<KYxBody>(elsewhere ? elsewhere->GetNode() : pick.node);
        const auto* before = elsewhere ? nullptr : dynamic_cast<const KYxFeature*>(&owner);
        if (i < known.size() && known[i] == pick)
            times.push_back(Get(owner, i));
        else if (body) {
            const VYxENTITY piece = body->FindEntity(pick.entity, before);
            const auto all = vyx::find_pieces(vyx::find_owning_entity(piece), vyx::get_whole(pick.entity));
            times.push_back({body->GetSegment()->GetNextId(), kyx::GetPlace(piece, all)});
        } else
            times.emplace_back();
    }
    TQuRef<KYxPickTimes> all = TQu::FindAttribute<KYxPickTimes>(owner);
    if (!all && std::ranges::count(times, KYxPickTime()) == std::ssize(times))
        return;
    if (!all)
        all = KYxNewAttribute<KYxPickTimes>(const_cast<KYxNode&>(owner), *owner.GetSegment());
    all->m_times = times;
}

bool KYxPickTimes::GetGeometry(const KYxFeature& owner, size_t pick, const KYxWorkReference& reference,
                               std::vector<std::unique_ptr<PkGeEntity3d>>& geometry)
{
    return reference.node && reference.node->GetFragment() == owner.GetFragment() &&
           kyx::GetPickedGeometry(reference, Get(owner, pick), &owner, geometry);
}

KYxPickTime KYxPickTimes::Get(const KYxNode& owner, size_t pick)
{
    const auto all = TQu::FindAttribute<KYxPickTimes>(owner);
    return all && pick < all->m_times->size() ? all->m_times.Get()[pick] : KYxPickTime();
}

std::vector<VYxENTITY> kyx::FindPickedOnBody(const KYxWorkReference& pick, const KYxPickTime& time,
                                             const KYxFeature* before)
{
    auto body = TQuRefCast<KYxBody>(pick.node);
    const auto find = [&](const KYxFeature* end) {
        const VYxENTITY found = body ? body->FindEntity(pick.entity, end, &body) : VYxENTITY();
        if (found && found.GetId() == pick.entity)
            return std::vector{found};
        const VYxBODY shape = vyx::find_owning_entity(found);
        return time.place.IsEmpty() ? vyx::find_pieces(shape, pick.entity)
                                    : kyx::FindAt(time.place, vyx::find_pieces(shape, vyx::get_whole(pick.entity)));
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
        const auto isBehind = [&](const KYxFeature& other) { return step->GetChronoId() >= other.GetChronoId(); };
        if (!step || step->GetNodeId() < time.firstLater || (before && isBehind(*before)))
            continue;
        const bool isMade = std::ranges::none_of(makers, [&](uint32_t maker) {
            const TQuRef<KYxFeature> feature = part->GetFeature(maker);
            return feature && !isBehind(*feature);
        });
        if (std::vector<VYxENTITY> picked = isMade ? find(step.get()) : std::vector<VYxENTITY>(); !picked.empty())
            return picked;
    }
    return present;
}
