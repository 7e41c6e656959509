/*
 * Registers custom graphics as a kind that can be picked by name.
 */
#include "Areas.h"
#include "Scene/Special/CustomGraphicsFilter.h"

namespace {
const PickKind s_graphics(L"graphics",
                          []() -> SmartPtr<ZOxFilterItem> { return MakeCounted<VOxCustomGraphicsFilter>(); });
} // namespace
