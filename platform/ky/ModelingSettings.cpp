/*
 * Keeps a document's snap settings as a helper of its main segment, where Of looks and Need adds
 * them only if missing.
 */
#include "ky/ModelingSettings.h"
#include "tqu/ValueImpl.h"

TQU_HELPER_META_IMPL(KYxModelingSettings, TQuIDed)

KYxModelingSettings::KYxModelingSettings() = default;

TQuRef<KYxModelingSettings> KYxModelingSettings::Of(const TQuDatabase& database)
{
    return database.MainSegment().FindHelper<KYxModelingSettings>();
}

void KYxModelingSettings::Need(TQuDatabase& database)
{
    if (!Of(database))
        TQuNew<KYxModelingSettings>(database.MainSegment());
}
