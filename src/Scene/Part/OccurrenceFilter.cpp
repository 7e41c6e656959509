/*
 * Names the component filter; its empty list leaves it without subtypes to name.
 */
#include "Scene/Part/OccurrenceFilter.h"

#include "QvSrv/Assembly/Resources.h"

namespace {
constexpr QVxNamedFilterItem::Texts kOccurrenceTexts{MSG_QV_COMPONENT, {}};
} // namespace

WOxOccurrenceFilter::WOxOccurrenceFilter(uint32_t subtypes) : QVxFilterItemFor(kOccurrenceTexts, subtypes) {}
