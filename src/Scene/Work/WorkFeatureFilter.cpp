#include "Scene/Work/WorkFeatureFilter.h"

#include "Scene/Work/Resources.h"

namespace {
constexpr QVxNamedFilterItem::Texts kTexts{L"SingleBox", {L"SingleBox"}};
constexpr QVxNamedFilterItem::Texts kPointTexts{MSG_WORK_POINTS, {MSG_SINGLE_WORK_POINT}};
} // namespace

QVxWorkplaneFilter::QVxWorkplaneFilter(uint32_t subtypes) : QVxFilterItemFor(kTexts, subtypes) {}

QVxWorkaxisFilter::QVxWorkaxisFilter(uint32_t subtypes) : QVxFilterItemFor(kTexts, subtypes) {}

QVxWorkpointFilter::QVxWorkpointFilter(uint32_t subtypes) : QVxFilterItemFor(kPointTexts, subtypes) {}

bool QVxWorkpointFilter::Admits(const QVxWorkpointSelection& point)
{
    // The model has no 3D sketches yet, so every work point lies in none.
    return point.IsInModel() && (IsSelectable(OfNoSketch) || !IsSelectable(OfSketches));
}
