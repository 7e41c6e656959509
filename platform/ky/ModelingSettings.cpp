#include "ky/ModelingSettings.h"
#include "tqu/ValueImpl.h"

TQU_META_IMPL(KYxModelingSettings, TQuIDed)

KYxModelingSettings::KYxModelingSettings() = default;

TQuRef<KYxModelingSettings> KYxModelingSettings::Of(const TQuDatabase& database)
{
    return database.MainSegment().FindFirst<KYxModelingSettings>();
}

// With a number of their own, because transcripts name objects by their numbers.
void KYxModelingSettings::Need(TQuDatabase& database)
{
    constexpr uint32_t kObjectId = TQuSegment::kFirstFixedId + 0x10;
    if (!Of(database))
        TQuNewFixed<KYxModelingSettings>(database.MainSegment(), kObjectId);
}
