#include "Scene/Work/COGFilter.h"

#include "Scene/Work/Resources.h"

namespace {
constexpr QVxNamedFilterItem::Texts kPlaneTexts{MSG_WORK_PLANES, {}};
constexpr QVxNamedFilterItem::Texts kPointTexts{MSG_CENTER_POINTS, {}};
} // namespace

QVxCOGWorkplaneFilter::QVxCOGWorkplaneFilter() : QVxFilterItemFor(kPlaneTexts, 0) {}

QVxCOGWorkpointFilter::QVxCOGWorkpointFilter() : QVxFilterItemFor(kPointTexts, 0) {}
