/*
 * While the filter item is active, lets through selections that pass the IsA test for feature
 * dimensions; a null selection is refused before it is dereferenced.
 */
#include "Scene/Dimension/FeatureDimensionFilter.h"

#include "Scene/Dimension/Resources.h"

namespace {
constexpr QVxNamedFilterItem::Texts kTexts{MSG_FEATURE_DIMENSIONS, {MSG_FEATURE_DIMENSIONS}};
} // namespace

QVxFeatureDimensionFilter::QVxFeatureDimensionFilter(const std::type_info& type, uint32_t subtypes)
    : QVxNamedFilterItem(kTexts, type, subtypes)
{
}

bool QVxFeatureDimensionFilter::Qualify(const SmartPtr<VOxSelection>& selection)
{
    return IsActive() && selection && selection->IsA<QVxFeatureDimensionSelection>();
}
