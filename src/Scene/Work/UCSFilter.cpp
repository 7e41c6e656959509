/*
 * Gives the filter item for coordinate systems its texts and passes the subtypes on.
 */
#include "Scene/Work/UCSFilter.h"

namespace {
constexpr QVxNamedFilterItem::Texts kUCSTexts{L"UCS", {L"UCS"}};
}

QVxUCSFilter::QVxUCSFilter(uint32_t subtypes) : QVxFilterItemFor(kUCSTexts, subtypes) {}
