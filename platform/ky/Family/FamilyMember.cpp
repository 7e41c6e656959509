#include "ky/Family/FamilyMember.h"

#include "ky/Component/Component.h"
#include "tqu/ValueImpl.h"

#include <algorithm>

TQU_META_IMPL(KYxFamilyMember, TQuIDed)

KYxFamilyMember::KYxFamilyMember() = default;

const std::wstring* KYxFamilyMember::Origin::FindValue(const std::wstring& label) const
{
    const auto found = std::ranges::find(names, label);
    const auto index = size_t(found - names.begin());
    return index < values.size() ? &values[index] : nullptr;
}

TQuRef<KYxFamilyMember> KYxFamilyMember::Of(const TQuDatabase& database)
{
    const TQuRef<KYxComponent> component = KYxComponent::Of(database);
    return component ? TQu::FindAttribute<KYxFamilyMember>(*component) : nullptr;
}
