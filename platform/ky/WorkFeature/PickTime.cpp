#include "ky/WorkFeature/PickTime.h"

#include "Vy-Qoj/NameUtil.h"
#include "ky/Assembly/OccurrenceNode.h"
#include "ky/Part/Part.h"
#include "tqu/ValueImpl.h"

#include <algorithm>

TQU_HELPER_META_IMPL(KYxPickTimes, KYxAttribute)

KYxPickTimes::KYxPickTimes() = default;

void KYxPickTimes::Note(const KYxNode& owner, std::span<const KYxWorkReference> picks,
                        std::span<const KYxWorkReference> known)
{
    std::vector<uint32_t> firstLater;
    for (size_t i = 0; i < picks.size(); ++i) {
        const TQuRef<KYxNode>& node = picks[i].node;
        const auto elsewhere = TQuRefCast<KYxOccurrenceNode>(node);
        const auto body = TQuRefCast<KYxBody>(elsewhere ? elsewhere->GetNode() : node);
        const bool isKnown = i < known.size() && known[i] == picks[i];
        firstLater.push_back(isKnown ? GetFirstLater(owner, i) : body ? body->GetSegment()->GetNextId() : 0);
    }
    TQuRef<KYxPickTimes> times = TQu::FindAttribute<KYxPickTimes>(owner);
    if (!times && std::ranges::count(firstLater, 0u) == std::ssize(firstLater))
        return;
    if (!times)
        times = KYxNewAttribute<KYxPickTimes>(const_cast<KYxNode&>(owner), *owner.GetSegment());
    times->m_firstLater = firstLater;
}

bool KYxPickTimes::GetGeometry(const KYxFeature& owner, size_t pick, const KYxWorkReference& reference,
                               std::vector<std::unique_ptr<PkGeEntity3d>>& geometry)
{
    return reference.node && reference.node->GetFragment() == owner.GetFragment() &&
           kyx::GetPickedGeometry(reference, GetFirstLater(owner, pick), &owner, geometry);
}

uint32_t KYxPickTimes::GetFirstLater(const KYxNode& owner, size_t pick)
{
    const auto times = TQu::FindAttribute<KYxPickTimes>(owner);
    return times && pick < times->m_firstLater->size() ? times->m_firstLater.Get()[pick] : 0;
}

VYxENTITY kyx::FindPickedOnBody(const KYxWorkReference& pick, uint32_t firstLater, const KYxFeature* before)
{
    auto body = TQuRefCast<KYxBody>(pick.node);
    const VYxENTITY present = body ? body->FindEntity(pick.entity, before, &body) : VYxENTITY();
    if (!present || !firstLater)
        return present;
    // Also those after which only pieces of it are called.
    std::string name = pick.entity.text;
    std::ranges::replace(name, '~', '|');
    const std::vector<uint32_t> makers = YIxNameUtil::GetMakers({name});
    const TQuRef<KYxPart> part = body->GetPart();
    for (const TQuRef<KYxFeature>& step : body->GetModifiers()) {
        const auto isBehind = [&](const KYxFeature& other) { return step->GetChronoId() >= other.GetChronoId(); };
        if (!step || step->GetNodeId() < firstLater || (before && isBehind(*before)))
            continue;
        const bool isMade = std::ranges::none_of(makers, [&](uint32_t maker) {
            const TQuRef<KYxFeature> feature = part->GetFeature(maker);
            return feature && !isBehind(*feature);
        });
        if (const VYxENTITY picked = isMade ? body->FindEntity(pick.entity, step.get()) : VYxENTITY())
            return picked;
    }
    return present;
}
