/*
 * Keeps what bills of materials need of a document; the parameter that measures a piece is held as
 * the node's dependency and not as a value of its own.
 */
#include "ky/Assembly/BOMSettings.h"

#include "tqu/Database.h"
#include "tqu/ValueImpl.h"

TQU_HELPER_META_IMPL(KYxBOMSettings, KYxNode)
TQU_HELPER_META_IMPL(WoRxVirtualComponent, KYxBOMSettings)
TQU_HELPER_META_IMPL(KYxVirtualComponent, KYxNode)

KYxBOMSettings::KYxBOMSettings() = default;
WoRxVirtualComponent::WoRxVirtualComponent() = default;

TQuRef<KYxBOMSettings> KYxBOMSettings::Of(const TQuDatabase& database)
{
    return database.MainSegment().FindHelper<KYxBOMSettings>();
}

TQuRef<KYxReal> KYxBOMSettings::GetBaseQuantity() const
{
    return GetDependencies().empty() ? nullptr : TQuRefCast<KYxReal>(GetDependencies().front());
}

void KYxBOMSettings::SetBaseQuantity(const TQuRef<KYxReal>& parameter, const std::wstring& unit)
{
    // Replaces the whole list, so that front() in GetBaseQuantity finds this parameter. Without
    // one the unit goes too.
    SetDependencies(parameter ? std::vector<TQuRef<KYxNode>>{parameter} : std::vector<TQuRef<KYxNode>>());
    m_baseUnit = parameter ? unit : std::wstring();
}

KYxVirtualComponent::KYxVirtualComponent(const TQuRef<WoRxVirtualComponent>& component)
    : m_component(this, component, "component")
{
}
