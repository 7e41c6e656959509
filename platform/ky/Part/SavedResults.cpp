#include "ky/Part/SavedResults.h"

#include "Vy-Qoj/BodyArchive.h"
#include "ky/Part/Part.h"
#include "ky/Part/BodyFeature.h"
#include "tqu/Stream.h"

const TQuMemberType KYxSavedResults::kType{Write, Read};

KYxSavedResults::KYxSavedResults(KYxPart* part) : TQuMember(part, kType, "results"), m_part(part) {}

void KYxSavedResults::Write(const TQuMember& member, TQuWriter& writer)
{
    const KYxPart& part = *static_cast<const KYxSavedResults&>(member).m_part;
    std::vector<uint32_t> ids;
    std::vector<VYxBODY> bodies;
    if (part.IsUpToDate())
        for (const TQuRef<KYxFeature>& each : part.GetAllFeatures())
            if (const auto feature = TQuRefCast<KYxBodyFeature>(each);
                feature && feature->SavesResult() && feature->GetResult()) {
                ids.push_back(feature->GetNodeId());
                bodies.push_back(feature->GetResult());
            }
    writer(ids, bodies.empty() ? std::string() : vyx::write_bodies(bodies));
}

void KYxSavedResults::Read(TQuMember& member, TQuReader& reader)
{
    KYxSavedResults& results = static_cast<KYxSavedResults&>(member);
    reader(results.m_ids, results.m_bodies);
}

void KYxSavedResults::Restore()
{
    const std::vector<uint32_t> ids = std::exchange(m_ids, {});
    const std::string bytes = std::exchange(m_bodies, {});
    std::vector<TQuRef<KYxBodyFeature>> features;
    std::vector<uint64_t> owners;
    for (const uint32_t id : ids) {
        features.push_back(TQuRefCast<KYxBodyFeature>(m_part->GetFeature(id)));
        if (!features.back())
            return;
        owners.push_back(features.back()->GetOutputBody().GetSerial());
    }
    const std::vector<VYxBODY> bodies = vyx::read_bodies(bytes, owners);
    for (size_t i = 0; i < bodies.size(); ++i)
        features[i]->m_result = bodies[i].GetData();
}
