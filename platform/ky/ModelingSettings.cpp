#include "ky/ModelingSettings.h"
#include "tqu/ValueImpl.h"

TQU_META_IMPL(KYxModelingSettings, TQuIDed)

KYxModelingSettings::KYxModelingSettings() = default;

TQuRef<KYxModelingSettings> KYxModelingSettings::Of(const TQuDatabase& database)
{
    return database.MainSegment().FindFirst<KYxModelingSettings>();
}
