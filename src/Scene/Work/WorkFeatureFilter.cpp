/*
 * Gives the filter items for work planes, axes and points their texts, and decides which work
 * points pass. Planes and axes need only be in the model, but a point is also judged by the sketch
 * it belongs to.
 */
#include "Scene/Work/WorkFeatureFilter.h"

#include "Scene/Work/Resources.h"
#include "ky/Sketch3d/Sketch3d.h"

namespace {
constexpr QVxNamedFilterItem::Texts kWorkFeatureTexts{L"SingleBox", {L"SingleBox"}};
constexpr QVxNamedFilterItem::Texts kWorkFeaturePointTexts{MSG_WORK_POINTS, {MSG_SINGLE_WORK_POINT}};
} // namespace

QVxWorkplaneFilter::QVxWorkplaneFilter(uint32_t subtypes) : QVxFilterItemFor(kWorkFeatureTexts, subtypes) {}

QVxWorkaxisFilter::QVxWorkaxisFilter(uint32_t subtypes) : QVxFilterItemFor(kWorkFeatureTexts, subtypes) {}

QVxWorkpointFilter::QVxWorkpointFilter(uint32_t subtypes) : QVxFilterItemFor(kWorkFeaturePointTexts, subtypes) {}

bool QVxWorkpointFilter::Admits(const QVxWorkpointSelection& point)
{
    if (!point.IsInModel())
        return false;
    const TQuRef<KYxPoint3>& place = point.GetWorkpoint();
    // A selection without a work point is treated like a point without a sketch.
    const TQuRef<KYxSketch3d> sketch = place ? place->GetSketch3d() : nullptr;
    if (IsSelectable(OfNoSketch) && !sketch)
        return true;
    // With OfSketches on, a point that gets here needs a sketch in the edited state.
    return !IsSelectable(OfSketches) || (sketch && sketch->HasState(KYxSketch3d::Edited));
}
