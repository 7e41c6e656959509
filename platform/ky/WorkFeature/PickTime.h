// When and where the geometry was picked from which something is made. It stays as it was then, with the values that
// its steps have now: what is cut off or joined later leaves it as it is, wherever that stands in the history.
#pragma once

#include "ky/Part/Feature.h"
#include "ky/WorkFeature/WorkReference.h"
#include "pkge232/BBox.h"

#include <span>

struct KYxPickTime
{
    uint32_t firstLater = 0; // from this number on the steps of the component came later; 0: nobody knows
    BBox place{};            // around the piece; empty: nobody knows

    bool operator==(const KYxPickTime&) const = default;
};
template <class Archive> void TQuFields(Archive& archive, KYxPickTime& time)
{
    archive(time.firstLater, time.place);
}

class KYxPickTimes : public KYxAttribute
{
    TQU_META(KYxPickTimes)

public:
    KYxPickTimes();

    // That were made now, but for those that the owner already had at their places.
    static void Note(const KYxNode& owner, std::span<const KYxWorkReference> picks,
                     std::span<const KYxWorkReference> known = {});
    // The model has changed: gives the picks as they are called now.
    static std::vector<KYxWorkReference> Follow(const KYxNode& owner, std::vector<KYxWorkReference> picks);
    static KYxPickTime Get(const KYxNode& owner, size_t pick);
    // As KYxWorkReference::GetGeometry, of one of the owner's picks.
    static bool GetGeometry(const KYxFeature& owner, size_t pick, const KYxWorkReference& reference,
                            std::vector<std::unique_ptr<PkGeEntity3d>>& geometry);

private:
    void Set(const std::vector<KYxPickTime>& times);

    TQuValue<std::vector<KYxPickTime>> m_times{this, {}, "times"};
    TQuValue<std::vector<uint32_t>> m_steps{this, {}, "steps"};           // see KYxPieces
    TQuValue<std::vector<uint32_t>> m_firstLater{this, {}, "firstLater"}; // in older files, which have no places
};

namespace kyx {
// Adds the geometry as it was picked, as long as it is there when the history has come to the feature, or to its end.
bool GetPickedGeometry(const KYxWorkReference& pick, const KYxPickTime& time, const KYxFeature* before,
                       std::vector<std::unique_ptr<PkGeEntity3d>>& geometry);
// What there is of it: more than one piece when it was cut since, and nobody knows by what.
std::vector<VYxENTITY> FindPickedOnBody(const KYxWorkReference& pick, const KYxPickTime& time,
                                        const KYxFeature* before);
} // namespace kyx
