#include "Scene/Work/TransientWorkplaneFilter.h"

#include "Scene/Work/Resources.h"

namespace {
constexpr QVxNamedFilterItem::Texts kTexts{MSG_WORK_PLANES, {}};
}

QVxTransientWorkplaneFilter::QVxTransientWorkplaneFilter() : QVxFilterItemFor(kTexts, 0) {}
