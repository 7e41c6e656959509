/*
 * Writes the computed bodies of a part's features along with the part and hands them back after
 * reading. Write stores a list of ids beside one block of bodies; Read only keeps both, and
 * Restore looks up the ids later and gives each body to its feature. The ids alone tell which body
 * belongs where, so Write and Restore must agree on their order.
 */
#include "ky/Part/SavedResults.h"

#include "Vy-Qoj/BodyArchive.h"
#include "ky/Part/BodyFeature.h"
#include "ky/Part/Part.h"
#include "tqu/Stream.h"

const TQuMemberType KYxSavedResults::kType{Write, Read};

KYxSavedResults::KYxSavedResults(KYxPart* part) : TQuMember(part, kType, "results"), m_part(part) {}

void KYxSavedResults::Write(const TQuMember& member, TQuWriter& writer)
{
    const KYxPart& part = *static_cast<const KYxSavedResults&>(member).m_part;
    std::vector<uint32_t> ids;
    std::vector<VYxBODY> bodies;
    // What wasn't computed yet is noted again when the part is opened.
    const auto add = [&](const KYxBodyResult::Ptr& result, std::initializer_list<uint32_t> names) {
        if (!result || !result->IsComputed() || !result->Get())
            return;
        ids.insert(ids.end(), names);
        bodies.push_back(result->Get());
    };
    if (part.IsUpToDate())
        for (const TQuRef<KYxFeature>& each : part.GetAllFeatures())
            if (const auto feature = TQuRefCast<KYxBodyFeature>(each); feature && feature->SavesResult()) {
                add(feature->m_result, {feature->GetNodeId()});
                for (const TQuRef<KYxBody>& other : feature->m_others)
                    if (other)
                        add(feature->GetResultOf(*other), {feature->GetNodeId(), other->GetNodeId()});
            }
    writer(ids, bodies.empty() ? std::string() : vyx::write_bodies(bodies));
    // The flag is written only when it is true, and Read takes a missing one as not behind.
    if (!part.IsUpToDate())
        writer(true);
}

void KYxSavedResults::Read(TQuMember& member, TQuReader& reader)
{
    KYxSavedResults& results = static_cast<KYxSavedResults&>(member);
    reader(results.m_ids, results.m_bodies);
    if (!reader.IsAtEnd())
        reader(results.m_isBehind);
}

void KYxSavedResults::Restore()
{
    const std::vector<uint32_t> ids = std::exchange(m_ids, {});
    const std::string bytes = std::exchange(m_bodies, {});
    std::vector<std::pair<TQuRef<KYxBodyFeature>, TQuRef<KYxBody>>> places;
    std::vector<uint64_t> owners;
    for (const uint32_t id : ids) {
        // The id of a body refines the entry before it: with ids 12, 12, 40, where 40 is a body,
        // the first result is that of feature 12 for its output body, the second that of feature
        // 12 for body 40.
        if (const auto other = TQuRefCast<KYxBody>(m_part->GetFragment()->GetNode(id)); other && !places.empty()) {
            places.back().second = other;
            owners.back() = other.GetSerial();
            continue;
        }
        const auto feature = TQuRefCast<KYxBodyFeature>(m_part->GetFeature(id));
        // One unknown feature gives up the whole restore, before any body is handed out, since the
        // later ones are matched by position.
        if (!feature)
            return;
        places.emplace_back(feature, feature->GetOutputBody());
        owners.push_back(places.back().second.GetSerial());
    }
    const std::vector<VYxBODY> bodies = vyx::read_bodies(bytes, owners);
    for (size_t i = 0; i < bodies.size(); ++i)
        if (places[i].second) // a damaged file may have lost it
            places[i].first->Restore(*places[i].second, bodies[i]);
}
