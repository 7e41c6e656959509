#include "Scene/Work/UCSFilter.h"

namespace {
constexpr QVxNamedFilterItem::Texts kTexts{L"UCS", {L"UCS"}};
}

QVxUCSFilter::QVxUCSFilter(uint32_t subtypes) : QVxFilterItemFor(kTexts, subtypes) {}
