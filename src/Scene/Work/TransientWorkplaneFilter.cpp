/*
 * Gives the filter item for planes of running commands its texts and no subtypes.
 */
#include "Scene/Work/TransientWorkplaneFilter.h"

#include "Scene/Work/Resources.h"

namespace {
constexpr QVxNamedFilterItem::Texts kTransientPlaneTexts{MSG_WORK_PLANES, {}};
}

QVxTransientWorkplaneFilter::QVxTransientWorkplaneFilter() : QVxFilterItemFor(kTransientPlaneTexts, 0) {}
