/*
 * Admits assembly features in two stages: PreQualify compares only the C++ type, then Qualify
 * looks at the picked feature itself. Both walk kKinds, whose position n belongs to subtype bit 1
 * << n. A separate filter for client features can also demand that they suit a pattern.
 */
#include "Scene/Part/AssemblyFeatureFilter.h"

#include "QvSrv/Assembly/AssemblyUtil.h"
#include "QvSrv/Selection/Part/ClientFeatureSelection.h"
#include "ky/Part/Pattern.h"

namespace {
// The bits in the order of the kinds.
struct Kind
{
    // A pointer, since type_info cannot be copied.
    const std::type_info* selection;
    int32_t number;
};

template <int... Kinds> std::array<Kind, sizeof...(Kinds)> MakeKinds(std::integer_sequence<int, Kinds...>)
{
    // Expands to one entry per kind in enumerator order; the loops below depend on that order.
    return {Kind{&typeid(QVxAssemblyFeatureSelectionOf<KYxAssemblyFeature::EKind(Kinds)>),
                 kQVxAssemblyFeatureTypes[Kinds]}...};
}
const std::array kKinds = MakeKinds(std::make_integer_sequence<int, KYxAssemblyFeature::KindCount>());
} // namespace

bool QVxAssemblyFeatureFilter::PreQualify(const std::type_info& type)
{
    if (!IsActive() || IsSelectable(AnyButMidSurfacesAndOffsets))
        return IsActive();
    // The entry at position 3, for example, counts only if bit 1u << 3, which is 8, is on.
    for (size_t kind = 0; kind < kKinds.size(); ++kind)
        if (IsSelectable(1u << kind) && *kKinds[kind].selection == type)
            return true;
    return false;
}

bool QVxAssemblyFeatureFilter::Qualify(const SmartPtr<VOxSelection>& selection)
{
    const auto picked = IsActive() ? DynamicCast<QVxAssemblyFeatureSelection>(selection) : nullptr;
    const TQuRef<KYxAssemblyFeature> feature = picked ? picked->Feature() : nullptr;
    if (!feature || feature->IsAfterEOFNode())
        return false;
    const auto* util = TQu::InterfaceSet(feature).Find<QOxFeatureUtils>(JAxGuidForQOxFeatureUtils);
    // A feature without this interface is not held back.
    if (util && util->IsKeptFromPicks(feature))
        return false;
    if (CanSelectAll())
        return true;
    for (size_t kind = 0; kind < kKinds.size(); ++kind)
        if (IsSelectable(1u << kind) && selection->IsKindOf(kKinds[kind].number))
            return true;
    return false;
}

QVxAssemblyClientFeatureFilter::QVxAssemblyClientFeatureFilter(uint32_t subtypes)
    : ZOxTypeFilterItem(typeid(QVxAssemblyClientFeatureSelection), subtypes, true)
{
}

bool QVxAssemblyClientFeatureFilter::Qualify(const SmartPtr<ZOxSelection>& selection)
{
    const auto picked = DynamicCast<QVxAssemblyClientFeatureSelection>(selection);
    // Without the pattern flag, any client feature passes.
    if (!picked || !IsSelectable(ValidForPattern))
        return bool(picked);
    return picked->GetClientFeature() &&
           PatternUtil::IsFeatureValidForPattern(*picked->GetClientFeature(), false) == PatternUtil::Valid;
}
