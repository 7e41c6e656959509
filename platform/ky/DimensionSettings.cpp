/*
 * Keeps one settings object in a database's main segment under a fixed number, by which it is
 * found again.
 */
#include "ky/DimensionSettings.h"

#include "tqu/ValueImpl.h"

TQU_META_IMPL(KYxDimensionSettings, TQuIDed)

namespace {
// With another number, Of would miss objects made under this one, and Need would add a second.
constexpr uint32_t kObjectId = TQuSegment::kFirstFixedId + 0x11; // transcripts name objects by their numbers
}

KYxDimensionSettings::KYxDimensionSettings() = default;

TQuRef<KYxDimensionSettings> KYxDimensionSettings::Of(const TQuDatabase& database)
{
    return TQuRefCast<KYxDimensionSettings>(database.MainSegment().Find(kObjectId));
}

void KYxDimensionSettings::Need(TQuDatabase& database)
{
    if (!Of(database))
        TQuNewFixed<KYxDimensionSettings>(database.MainSegment(), kObjectId);
}
