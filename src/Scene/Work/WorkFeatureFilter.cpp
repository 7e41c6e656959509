#include "Scene/Work/WorkFeatureFilter.h"

#include "Scene/Work/Resources.h"
#include "ky/Sketch3d.h"

namespace {
constexpr QVxNamedFilterItem::Texts kTexts{L"SingleBox", {L"SingleBox"}};
constexpr QVxNamedFilterItem::Texts kPointTexts{MSG_WORK_POINTS, {MSG_SINGLE_WORK_POINT}};
constexpr QVxNamedFilterItem::Texts kUCSTexts{L"UCS", {L"UCS"}};
constexpr QVxNamedFilterItem::Texts kTransientPlaneTexts{MSG_WORK_PLANES, {}};
} // namespace

QVxWorkplaneFilter::QVxWorkplaneFilter(uint32_t subtypes) : QVxFilterItemFor(kTexts, subtypes) {}

QVxWorkaxisFilter::QVxWorkaxisFilter(uint32_t subtypes) : QVxFilterItemFor(kTexts, subtypes) {}

QVxWorkpointFilter::QVxWorkpointFilter(uint32_t subtypes) : QVxFilterItemFor(kPointTexts, subtypes) {}

bool QVxWorkpointFilter::Admits(const QVxWorkpointSelection& point)
{
    if (!point.IsInModel())
        return false;
    const TQuRef<KYxPoint3>& place = point.GetWorkpoint();
    const TQuRef<KYxSketch3d> sketch = place ? place->GetSketch3d() : nullptr;
    if (IsSelectable(OfNoSketch) && !sketch)
        return true;
    return !IsSelectable(OfSketches) || (sketch && sketch->HasState(KYxSketch3d::Edited));
}

QVxUCSFilter::QVxUCSFilter(uint32_t subtypes) : QVxFilterItemFor(kUCSTexts, subtypes) {}

QVxTransientWorkplaneFilter::QVxTransientWorkplaneFilter() : QVxFilterItemFor(kTransientPlaneTexts, 0) {}
