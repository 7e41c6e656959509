/*
 * Looks up a document's dimension settings and passes their display mode on through an interface
 * that reads them afresh at each call.
 */
#include "ky/Component/DimensionSettings.h"

#include "tqu/ValueImpl.h"

TQU_HELPER_META_IMPL(KYxDimensionSettings, TQuIDed)

KYxDimensionSettings::KYxDimensionSettings() = default;

TQuRef<KYxDimensionSettings> KYxDimensionSettings::Of(const TQuDatabase& database)
{
    return database.MainSegment().FindHelper<KYxDimensionSettings>();
}

KYxDimensionUtil::KYxDimensionUtil(TQuDatabase& database)
    : TQuInterface(database, JAxGuidForQOxDimensionUtil), m_database(database)
{
}

KYxDimensionSettings::EDisplay KYxDimensionUtil::GetDimensionDisplay() const
{
    const TQuRef<KYxDimensionSettings> settings = KYxDimensionSettings::Of(m_database);
    // A document without settings shows values, which is also the default of new settings.
    return settings ? settings->GetDisplay() : KYxDimensionSettings::Value;
}
